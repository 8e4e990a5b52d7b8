import { expect, it } from 'vitest';
import datosCafe from '../../../public/data/cafe.json';
import { sumaDias } from '../fechas';
import type { CafeTiro, DatosCafe } from '../tipos/casa';
import * as cafe from './cafe';

const DATOS = datosCafe as DatosCafe;
const HOY = '2026-03-02';
const GRANO = { id: 'g1', tueste: '' };
const tiro = (campos: Partial<CafeTiro>): CafeTiro =>
  cafe.nuevoTiro({ grano: 'g1', molienda: 12, dosis: 18, ...campos }, { id: 't', iso: HOY, hora: '08:00' });

it.each([
  [{ tiempo: 29, valor: 'bien' }, 'Salió bien: no toques nada.', null],
  [{ valor: 'bien' }, 'Salió bien: no toques nada.', null],
  [{ tiempo: 22, valor: 'bien' }, 'Salió en 22 s, corto: un punto más fino en el molino.', 11],
  [
    { tiempo: 21, valor: 'amargo' },
    'Salió en 21 s, corto: un punto más fino en el molino, aunque te supiera amargo: primero el tiempo, luego el sabor.',
    11,
  ],
  [{ tiempo: 32.1 }, 'Tardó 32.1 s, largo: un punto más grueso.', 13],
  [
    { tiempo: 25, valor: 'amargo' },
    'El tiempo está bien y sabe amargo: un punto más grueso, o un gramo menos de café.',
    13,
  ],
  [{ tiempo: 32 }, 'El tiempo está en su sitio. Di cómo salió y afino.', null],
  [{}, 'Apunta el tiempo del siguiente y te digo algo.', null],
] as [Partial<CafeTiro>, string, number | null][])('after %o', (campos, texto, molienda) => {
  const tiros = [tiro(campos)];
  expect(cafe.propuesta(tiros, GRANO, DATOS, HOY)).toMatchObject({ texto, molienda });
  expect(cafe.siguiente(tiros, GRANO, DATOS, HOY)).toEqual({
    molienda: molienda ?? 12,
    dosis: 18,
    salida: null,
    tiempo: null,
  });
});

it('keeps the mill on its own notches', () => {
  expect(cafe.propuesta([tiro({ molienda: 4.1, tiempo: 20 })], GRANO, DATOS, HOY)?.molienda).toBe(3.1);
});

it('minds the roast', () => {
  const nota = (dias: number) =>
    cafe.propuesta([tiro({})], { id: 'g1', tueste: sumaDias(HOY, -dias) }, DATOS, HOY)!.tueste;
  expect(nota(50)).toMatch(/^El tueste tiene 50 días: es normal/);
  expect(nota(1)).toMatch(/^El tueste tiene 1 día: aún suelta gas/);
  expect([nota(20), nota(-1)]).toEqual(['', '']);
});

it('finds the shot that nails it, and the newest of two in a minute', () => {
  const buena = tiro({ id: 'a', tiempo: 28, valor: 'bien', iso: '2026-02-01' });
  const larga = tiro({ id: 'b', tiempo: 35, valor: 'bien' });
  const clava = (...tiros: CafeTiro[]) => cafe.laQueClava(tiros, 'g1', DATOS);
  expect([clava(buena, larga), clava(larga), clava(tiro({}))]).toEqual([buena, larga, null]);
  const otra = { ...larga, nota: 'segunda' };
  expect(cafe.tirosDe([buena, larga, otra])).toEqual([otra, larga, buena]);
  expect(cafe.propuesta([], GRANO, DATOS, HOY)).toBeNull();
});

it('keeps no zeros nor tastes of its own', () => {
  expect(
    cafe.nuevoTiro(
      { dosis: '0', salida: '36.5', tiempo: 'x', valor: 'rico' },
      { id: null, iso: HOY, hora: '08:00' },
    ),
  ).toMatchObject({
    dosis: null,
    salida: 36.5,
    tiempo: null,
    valor: null,
  });
});
