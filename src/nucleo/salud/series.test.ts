import { expect, test } from 'vitest';
import type { DatosSalud, EntrenoHC } from '../tipos/cuidados';
import * as series from './series';

const dias = (...valores: (number | null)[]) =>
  valores.map((valor, i) => [`2026-03-${String(i + 1).padStart(2, '0')}`, valor] as const);

test('a day without a reading is a gap, and nothing is made of gaps', () => {
  expect(series.rango({ '2026-03-02': 0, '2026-03-04': 7 }, '2026-03-04', 3)).toEqual([
    ['2026-03-02', 0],
    ['2026-03-03', null],
    ['2026-03-04', 7],
  ]);
  expect(series.resumen(dias(4, null, 0))).toEqual({ media: 2, min: 0, max: 4, n: 2, ultimo: 0, suma: 4 });
  expect(series.resumen(dias(null))).toMatchObject({ media: null, n: 0, suma: 0 });
  expect(series.racha(dias(9000, 8500, null), 8000)).toBe(0);
  expect(series.racha(dias(9000, null, 8500, 8000), 8000)).toBe(2);
  expect(series.racha(dias(9000, 8000), 8000)).toBe(2);
});

test('a trend needs four values, regularity five', () => {
  const semanal = [80, 79.5, 79, 78.5].map(
    (kg, i) => [`2026-03-${String(1 + 7 * i).padStart(2, '0')}`, kg] as const,
  );
  expect(series.tendencia(semanal)).toBeCloseTo(-2 / 3);
  expect(series.tendencia(semanal.slice(1))).toBeNull();
  expect(series.regularidad(dias(7, 7, 7, 7))).toBeNull();
  expect(series.regularidad(dias(7, null, 7, 7, 7, 7))).toBe(0);
});

test('the phases of a night add up to what was slept', () => {
  expect(series.fases({ min: 420, profundo: 80, rem: 90, despierto: 12 })).toEqual({
    total: 420,
    tramos: [
      { id: 'profundo', et: 'Profundo', min: 80, pct: 19 },
      { id: 'rem', et: 'REM', min: 90, pct: 21.4 },
      { id: 'ligero', et: 'Ligero', min: 250, pct: 59.5 },
    ],
    despierto: 12,
  });
  expect(series.fases({ score: 80 })).toBeNull();
});

const entreno = (dia: string, hora: string, inicio: string, min = 30) =>
  ({ dia, hora, inicio, min, tipo: 'running' }) as EntrenoHC;

test('a new reading keeps the days that it does not reach, and what it tells again replaces itself', () => {
  const antes = {
    cuando: 'antes',
    pasos: { '2025-01-01': 1, '2026-01-01': 2, '2026-03-01': 3 },
    grasa: { '2025-01-01': 20, '2026-01-01': 21 },
    ejercicio: [
      entreno('2026-03-01', '19:00', '2026-03-01T18:00:00Z'),
      entreno('2026-03-01', '08:00', '2026-03-01T07:00:00Z'),
    ],
  } as unknown as DatosSalud;
  const nuevo = {
    cuando: 'ahora',
    pasos: { '2026-03-01': 4 },
    hrv: { '2025-01-01': 40 },
    // The same run under the clock of another place, and one that lasted longer than told at first.
    ejercicio: [
      entreno('2026-03-02', '03:00', '2026-03-01T18:00:00Z'),
      entreno('2026-03-01', '08:00', '2026-03-01T07:00:00Z', 50),
    ],
  } as unknown as DatosSalud;
  expect(series.fundirHistorico(antes, nuevo, '2025-02-01')).toEqual({
    cuando: 'ahora',
    pasos: { '2026-01-01': 2, '2026-03-01': 4 },
    hrv: nuevo.hrv,
    grasa: { '2026-01-01': 21 },
    ejercicio: [nuevo.ejercicio[1], nuevo.ejercicio[0]],
  });
});
