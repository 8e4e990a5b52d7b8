import { createServer, type Server } from 'node:http';
import type { AddressInfo } from 'node:net';
import { afterAll, beforeAll, describe, expect, it } from 'vitest';
import type { Producto } from '../tipos/comida';
import { aprender, conocido, marcaLegible, nombreDeOFF, parecidos, productoDeCodigo } from './codigos';

const FICHAS: Record<string, unknown> = {
  '1': {
    status: 1,
    product: {
      product_name_es: ' ',
      product_name: 'Garbanzos &quot;finos&quot;',
      brands: 'Huerta',
      quantity: '400 g',
      product_quantity: '400',
      product_quantity_unit: 'g',
      nutriments: { 'energy-kcal_100g': 120, salt_100g: '', fat_100g: null },
      nutriscore_grade: 'A',
      nova_group: 3,
      allergens_tags: ['en:milk', 'en:eggs', 'en:kiwi'],
    },
  },
  '2': {
    status: 1,
    product: { product_name: 'Pisto', product_quantity: 400, nutriments: {}, nova_group: 7 },
  },
  '3': { status: 1, product: { brands: 'Huerta' } },
  '4': { status: 0 },
};

describe('nombreDeOFF', () => {
  let red: Server;
  let servidor = '';
  beforeAll(async () => {
    red = createServer(({ url }, respuesta) => {
      const codigo = /product\/(.+)\.json\?fields=product_name,/.exec(url ?? '')?.[1] ?? '';
      if (codigo === 'lento') respuesta.write('{"status":1,');
      else if (codigo === 'roto') respuesta.end('<html>');
      else respuesta.end(JSON.stringify(FICHAS[codigo]));
    });
    await new Promise<void>(listo => red.listen(0, '127.0.0.1', listo));
    servidor = `http://127.0.0.1:${(red.address() as AddressInfo).port}`;
  });
  afterAll(() => {
    red.closeAllConnections();
    red.close();
  });

  it('reads what is known and leaves the rest unknown', async () => {
    const ficha = await nombreDeOFF('1', { servidor });
    expect(ficha).toEqual({
      nombre: 'Garbanzos "finos"',
      marca: 'Huerta',
      cuanto: '400 g',
      formato: 400,
      unidad: 'g',
      nutrientes: { kcal: 120, prot: null, carb: null, gras: null, azucar: null, sal: null, fibra: null },
      nutriscore: 'a',
      nova: 3,
      alergenos: ['lacteos', 'huevos'],
    });
    expect(marcaLegible(ficha!)).toBe('Huerta · 400 g');
    expect(productoDeCodigo(ficha!, '1', 36)).toMatchObject({
      id: 'pp-10',
      unidad: 'g',
      formato: 400,
      sinRevisar: true,
      nova: 3,
    });
  });

  it('does not take a size without unit for pieces', async () => {
    const ficha = (await nombreDeOFF('2', { servidor }))!;
    expect(ficha).toMatchObject({ unidad: null, nutrientes: null, nova: null, marca: '' });
    const producto = productoDeCodigo(ficha, '2');
    expect(producto).toMatchObject({ unidad: 'ud', formato: 1 });
    expect(producto).not.toHaveProperty('nova');
  });

  it.each(['3', '4', 'roto', 'lento'])('gives nothing for "%s"', async codigo => {
    expect(await nombreDeOFF(codigo, { servidor, tiempo: 300 })).toBeNull();
  });
});

it('remembers any code, and none that it was not taught', () => {
  const codigos = {};
  expect(conocido(codigos, 'constructor')).toBeNull();
  aprender(codigos, '__proto__', 'arroz', '2026-03-10');
  expect(conocido(codigos, '__proto__')).toEqual({ p: 'arroz', desde: '2026-03-10' });
});

it('proposes the products that share most words', () => {
  const productos = ['Arroz', 'Tomate frito', 'Tomates cherry', 'Ajo frito'].map(
    n => ({ nombre: n }) as Producto,
  );
  const nombres = (nombre: string, cuantos?: number) =>
    parecidos(nombre, productos, cuantos).map(p => p.nombre);
  expect(nombres('TOMATE FRITO casero')).toEqual(['Tomate frito', 'Tomates cherry', 'Ajo frito']);
  expect(nombres('tomate frito', 1)).toEqual(['Tomate frito']);
  expect(nombres('')).toEqual([]);
});
