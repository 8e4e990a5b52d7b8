import { execFileSync } from 'node:child_process';
import { readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import { ingredienteDeLinea } from '../../src/nucleo/comida/ingredientes';
import {
  ALERGENOS,
  alergenosDeReceta,
  CATALOGO_HUECOS,
  candidatas,
  DIETAS,
  MINIMO_HUECO,
  PAPELES,
  type Reglas,
} from '../../src/nucleo/comida/planificador';
import { enTemporada } from '../../src/nucleo/comida/temporada';
import type { DatosProductos, DatosRecetas, HuecoId, Receta } from '../../src/nucleo/tipos/comida';
import type { DatosPasillos, DatosTiendas } from '../../src/nucleo/tipos/compra';

const lee = <T>(fichero: string): T =>
  JSON.parse(readFileSync(new URL(`../../public/data/${fichero}.json`, import.meta.url), 'utf8'));

const { recetas, alias } = lee<DatosRecetas>('recetas');
const { productos } = lee<DatosProductos>('productos');
const receta = new Map(recetas.map(r => [r.id, r]));
const producto = new Map(productos.map(p => [p.id, p]));
const alergenosDe = (p: string) => producto.get(p)?.alergenos;
const platos = recetas.filter(r => !r.base && !r.componente);
const principales = platos.filter(r => r.momento.some(m => m === 'comida' || m === 'cena'));

test('the data files are in step with their sources, whose figures add up', () => {
  execFileSync(process.execPath, ['herramientas/catalogo/construye.mjs', '--comprueba'], { stdio: 'pipe' });
});

test('every reference leads somewhere', () => {
  expect([receta.size, producto.size]).toEqual([recetas.length, productos.length]);
  const pasillos = new Set(lee<DatosPasillos>('pasillos').pasillos.map(p => p.id));
  const tiendas = new Set(lee<DatosTiendas>('tiendas').tiendas.map(t => t.id));
  const conocidos = new Set(ALERGENOS.map(a => a.id));
  const rotos: string[] = [];
  const debe = (vale: boolean, que: string) => vale || rotos.push(que);

  for (const r of recetas) {
    for (const { p, u } of r.ingredientes) debe(producto.get(p)?.unidad === u, `${r.id}: ${p} in ${u}`);
    for (const base of r.usa_base ?? []) debe(receta.get(base)?.base === true, `${r.id}: base ${base}`);
    debe(r.minutos >= 2 && r.minutos <= 75, `${r.id}: ${r.minutos} minutes`);
    debe(!!r.pasos?.length && r.ingredientes.length > 0, `${r.id}: nothing to do`);
  }
  for (const [viejo, nuevo] of Object.entries(alias)) {
    const destinos = typeof nuevo === 'string' ? [nuevo] : [nuevo.r, ...nuevo.mas];
    debe(!receta.has(viejo) && destinos.every(id => receta.has(id)), `alias ${viejo}`);
  }
  for (const p of productos) {
    debe(pasillos.has(p.pasillo) && tiendas.has(p.tienda), `${p.id}: ${p.pasillo}, ${p.tienda}`);
    debe(!p.alergenos || p.alergenos.every(a => conocidos.has(a)), `${p.id}: ${p.alergenos}`);
    const gemelo = p.congelado === undefined ? p : producto.get(p.congelado);
    debe(gemelo?.unidad === p.unidad && gemelo.peso === p.peso, `${p.id}: twin ${p.congelado}`);
  }
  expect(rotos).toEqual([]);
});

test.each([
  ['salsa-soja', 'gluten soja'],
  ['caldo-verduras', 'apio gluten soja'],
  ['caldo-ave', 'huevos lacteos soja'],
  ['caldo-pescado', 'apio crustaceos moluscos pescado'],
  ['curry', 'apio mostaza'],
  ['mayonesa', 'huevos mostaza'],
  ['parmesano', 'huevos lacteos'],
  ['pesto', 'frutos-cascara huevos lacteos'],
  ['pan-hamburguesa', 'gluten huevos lacteos sesamo soja'],
  ['carne-picada', 'gluten soja sulfitos'],
  ['hummus', 'sesamo'],
  ['pan', 'sesamo'],
  ['arroz-cocido', 'soja'],
  ['lentejas', 'gluten'],
  ['chocolate', 'frutos-cascara lacteos soja'],
  ['garbanzos', 'sulfitos'],
  ['avena', 'gluten'],
])('%s owns up to what nobody suspects in it: %s', (id, ocultos) => {
  expect(alergenosDe(id)).toEqual(expect.arrayContaining(ocultos.split(' ')));
});

test('a small kitchen finds enough dishes for every diet and for every allergen', () => {
  const escasos: string[] = [];
  const cuenta = (quien: string, filtro: Reglas) => {
    for (const hueco of CATALOGO_HUECOS) {
      const minutos = hueco === 'comida' || hueco === 'cena' ? 25 : 15;
      const n = candidatas(recetas, hueco, minutos, {
        ...filtro,
        alergenosDe,
        tieneEquipo: id => ['crudo', 'sarten', 'microondas'].includes(id),
      }).length;
      if (n < MINIMO_HUECO) escasos.push(`${quien}, ${hueco}: ${n}`);
    }
  };
  for (const dieta of DIETAS) cuenta(dieta, { dieta });
  for (const { id } of ALERGENOS) cuenta(`no ${id}`, { vetados: new Set([id]) });
  expect(escasos).toEqual([]);
});

test('there is something to cook in every month and on every kind of day', () => {
  const rapidas = (minutos: number) => principales.filter(r => r.minutos <= minutos).length;
  expect(rapidas(20)).toBeGreaterThanOrEqual(principales.length / 2);
  expect(rapidas(12)).toBeGreaterThanOrEqual(10);
  expect(recetas.filter(r => !r.base && !principales.includes(r) && r.minutos > 15)).toEqual([]);

  const deEseMes = (r: Receta, mes: number) =>
    r.ingredientes.every(i => enTemporada(producto.get(i.p), mes) !== false);
  for (let mes = 1; mes <= 12; mes++)
    expect(principales.filter(r => deEseMes(r, mes)).length).toBeGreaterThanOrEqual(20);
});

test('anybody can have each kind of accompaniment', () => {
  const huecos: HuecoId[] = ['comida', 'cena'];
  for (const papel of PAPELES) {
    const deTodos = recetas.filter(
      r => r.papel === papel && r.dieta === 'vegano' && !alergenosDeReceta(r, alergenosDe).length,
    );
    for (const hueco of huecos) expect(deTodos.filter(r => r.momento.includes(hueco))).not.toEqual([]);
  }
  expect(recetas.filter(r => r.componente && r.raciones !== 1)).toEqual([]);
});

test.each([
  ['1 bote de garbanzos', 'garbanzos', 400],
  ['200 g de pollo', 'pechuga-pollo', 200],
  ['2 latas de atún', 'atun', 2],
  ['3 huevos', 'huevos', 3],
  ['500 g de patatas', 'patata', 500],
  ['300 g de tomate', 'tomate', 2],
  ['1 paquete de espinacas', 'espinacas', 300],
  ['250 ml de leche', 'leche', 250],
  ['1 brick de caldo de verduras', 'caldo-verduras', 1000],
  ['100 g de arroz', 'arroz', 100],
  ['160 g de pan', 'pan', 2],
  ['50 g de queso', 'queso-curado', 50],
  ['150 g de pavo', 'pavo', 150],
  ['30 ml de aceite', 'aceite', 30],
])('"%s" finds the product usually meant', (linea, p, c) => {
  expect(ingredienteDeLinea(linea, productos)).toMatchObject({ p, c });
});
