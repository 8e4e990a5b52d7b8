import { beforeEach, expect, it } from 'vitest';
import { escalon, PILA, ponerS, recordar, S } from '../../cascara';
import { enEsteMovil, S_VACIO } from '../../estado';
import type { Sincro } from '../../nucleo/tipos/hogar';
import { conLoDelHogar, ponHogar, seguirAlHogar } from './mudanza';

const en = (codigo: string) => ({ codigo, nombre: '', miembros: 2 });
const apuntes = [
  { id: 'g', iso: '2026-03-01', cents: 900, quien: 'ana', entre: [], que: '', cat: '' },
] as never;

beforeEach(() => {
  ponerS({ ...S_VACIO(), cuenta: { uid: 'ana', email: '', nombre: 'Ana', foto: '', hogar: null } });
  ponHogar(en('CASA22'));
  S.bote = { apuntes };
  S.asignaciones = { bano: 'luis' };
});

it('finds the same home as one left it, and begins another one with nothing of the last', () => {
  S.hogar.miembros = [
    { uid: 'ana', nombre: '', desde: '' },
    { uid: 'luis', nombre: '', desde: '' },
  ];
  S.hogar.dominios = { menu: true };
  S.perfil.comensales = 2;
  expect(escalon()).toBe('pareja');
  ponHogar(null);
  expect([escalon(), S.asignaciones, S.perfil.comensales]).toEqual(['solo', {}, 1]);
  ponHogar(en('CASA22'));
  expect(S.bote).toEqual({ apuntes });
  ponHogar(null);
  ponHogar(en('OTRA33'));
  expect(S.bote).toEqual({ apuntes: [] });
});

it('follows into the home that one has entered on another device, and out of it', () => {
  S.hogar = { ...S.hogar, codigo: 'OTRA33', dominios: { compra: true } };
  recordar('quitar un gasto', ['bote'], []);
  expect(seguirAlHogar()).toBe(true);
  expect(PILA).toEqual([]);
  expect(S.cuenta?.hogar?.codigo).toBe('OTRA33');
  expect(S.hogar.dominios).toEqual({ compra: true });
  expect(S.bote).toEqual({ apuntes: [] });
  S.hogar.dentro = false;
  seguirAlHogar();
  expect(S.cuenta?.hogar).toBeNull();
  expect(seguirAlHogar()).toBe(false);
});

it('keeps account and home of this phone when a copy of somebody else comes in', () => {
  const sincro = { tiene: { casa: 'v1' }, codigoSinGuardar: true } as unknown as Sincro;
  S.cuenta = { ...S.cuenta!, acordado: { compra: {} }, sincro };
  const copia = { ...S_VACIO(), tema: 'oscuro' as const, asignaciones: { bano: 'eva' } };
  copia.cuenta = { ...S.cuenta, uid: 'eva', hogar: en('SUYA44') };
  copia.hogar = { ...copia.hogar, de: 'eva', codigo: 'SUYA44', dentro: true };
  const doc = enEsteMovil(copia, S);
  expect(doc).toMatchObject({
    tema: 'oscuro',
    asignaciones: { bano: 'luis' },
    bote: { apuntes },
    hogar: S.hogar,
  });
  expect(doc.cuenta).toEqual({
    uid: 'ana',
    email: '',
    nombre: 'Ana',
    foto: '',
    hogar: en('CASA22'),
    // Its settings still go up encrypted or not at all.
    sincro: { codigoSinGuardar: true },
  });
  // A new phone takes the copy for what it is.
  expect(enEsteMovil(copia, S_VACIO())).toMatchObject({ cuenta: null, hogar: { de: 'eva' } });
});

it('takes from another device all but what goes through the home', () => {
  S.hogar.dominios = { compra: true, cuidados: true };
  const linea = (p: string) => ({ p, nombre: p, cant: 1, u: 'ud', hecho: false });
  S.compra = [linea('leche')];
  const eva = { id: 'c', nombre: 'Eva', dia: 3, mes: 4, anio: null, regalo: '', notas: '' };
  S.cumples.personas = [eva];
  const unido = {
    ...S,
    tema: 'oscuro' as const,
    compra: [linea('pan'), linea('leche')],
    cumples: { ...S.cumples, personas: [{ ...eva, dia: 1, regalo: 'Un libro' }] },
  };
  const doc = conLoDelHogar(unido, S);
  expect(doc.compra.map(({ p }) => p)).toEqual(['leche']);
  expect(doc).toMatchObject({ tema: 'oscuro', cumples: { personas: [{ dia: 3, regalo: 'Un libro' }] } });
});
