import { expect, test } from 'vitest';
import * as R from './reparto';

const tareas = [
  { id: 'larga', minutos: 30 },
  { id: 'media', minutos: 20 },
  { id: 'corta', minutos: 10 },
  { id: 'suya', minutos: 20 },
];
const DOS = ['A', 'B'];
const TRES = ['A', 'B', 'C'];

test.each<[R.PorUid, string[], R.PorUid, boolean]>([
  [{ A: 60, B: 40 }, DOS, { A: 60, B: 40 }, false],
  [{ A: 3, B: 2 }, DOS, { A: 60, B: 40 }, false],
  [{ A: 60 }, DOS, { A: 50, B: 50 }, true],
  [{ A: 2, B: 1, C: 1 }, TRES, { A: 50, B: 25, C: 25 }, false],
  [{}, TRES, { A: 34, B: 33, C: 33 }, true],
  [{ A: 34, B: 33, C: 33 }, TRES, { A: 34, B: 33, C: 33 }, false],
  [{ A: -5, B: Number.NaN }, DOS, { A: 50, B: 50 }, true],
])('shares %o', (partes, uids, cientos, iguales) => {
  expect(R.porcentajes(partes, uids)).toEqual(cientos);
  expect(R.aPartesIguales(partes, uids)).toBe(iguales);
});

test('what each carries is measured against their part', () => {
  const asignaciones = { larga: 'A', suya: 'A', corta: 'B', media: 'se fue' };
  const carga = R.cargaPorPersona(tareas, asignaciones, DOS);
  expect(carga).toEqual({ porUid: { A: 50, B: 10 }, sinDuenio: 20 });
  expect(R.balance(carga)).toMatchObject({ desvio: { A: 20, B: -20 }, diferencia: 40 });
  expect(R.balance(carga, { A: 5, B: 1 })).toMatchObject({ desvio: { A: 0, B: 0 } });
  expect(R.cargaPorPersona(tareas, { media: 'se fue' }, DOS)).toBeNull();
});

test.each<[string, Partial<R.OpcionesReparto>, Record<string, string> | null]>([
  ['to whoever carries least', {}, { larga: 'B', media: 'A', corta: 'B' }],
  ['what was done yesterday counts', { compensa: { A: 0, B: 50 } }, { larga: 'A', media: 'A', corta: 'B' }],
  ['by parts', { partes: { A: 3, B: 1 } }, { larga: 'B', media: 'A', corta: 'A' }],
  ['nobody to share with', { fuera: ['A'] }, null],
  [
    'whoever left owns nothing',
    { asignaciones: { larga: 'se fue', media: 'B', corta: 'A', suya: 'A' } },
    { larga: 'B' },
  ],
])('proposal: %s', (_, opciones, esperado) =>
  expect(R.sugerirReparto(tareas, DOS, { asignaciones: { suya: 'A', larga: '' }, ...opciones })).toEqual(
    esperado,
  ),
);

test('who did what: the last twelve days, and those who live here', () => {
  const dia = (n: number) => `2026-03-${String(n).padStart(2, '0')}`;
  let hechas: R.HechasPor = { larga: { [dia(3)]: 'B', [dia(4)]: 'se fue' } };
  for (let n = 5; n <= 16; n++) hechas = R.apuntaQuien(hechas, 'corta', dia(n), 'A');
  hechas = R.apuntaQuien(hechas, 'corta', dia(17), 'B');
  expect(Object.keys(hechas.corta!)).toHaveLength(12);
  expect(hechas.corta).not.toHaveProperty(dia(5));
  expect(R.minutosHechos(tareas, hechas, TRES, { desde: dia(3), hasta: dia(7) })).toEqual({
    A: 20,
    B: 30,
    C: 0,
  });
  expect(R.quitaQuien({ corta: { [dia(5)]: 'A' } }, 'corta', dia(5))).toEqual({});
  expect(R.quitaQuien(hechas, 'corta', dia(1))).toBe(hechas);
});
