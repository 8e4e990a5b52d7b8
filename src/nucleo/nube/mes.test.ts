import { expect, test } from 'vitest';
import { sumaDias } from '../fechas';
import type { Tarea } from '../tipos/casa';
import type { Plan, Receta } from '../tipos/comida';
import * as M from './mes';

const HOY = '2026-05-20';
/** Done that many times, so many days apart. */
const cada = (dias: number, veces = 4) => Array.from({ length: veces }, (_, i) => sumaDias(HOY, -i * dias));

test.each<[string, Record<string, string[]>, string | null]>([
  ['a third slower than asked', { suelo: cada(10) }, 'suelo cada 10 de 7'],
  ['a little slower', { suelo: cada(9) }, null],
  ['the one that lags most', { suelo: cada(10), horno: cada(60) }, 'horno cada 60 de 30'],
  ['a chained task has no frequency', { tender: cada(9) }, null],
  [
    'nobody does in winter what is for summer',
    { riego: ['2025-08-25', '2025-08-28', '2025-08-31', '2026-05-02', '2026-05-05'] },
    null,
  ],
])('the slowest task: %s', (_, hechas, esperado) => {
  const tareas = [
    { id: 'suelo', frecuencia: 7 },
    { id: 'horno', frecuencia: 30 },
    { id: 'tender', frecuencia: 1, encadenada: true },
    { id: 'riego', frecuencia: 3, meses: [5, 6, 7, 8] },
  ] as Tarea[];
  const lenta = M.laMasLenta(tareas, {
    hechasDe: id => hechas[id],
    frecDe: id => tareas.find(t => t.id === id)!.frecuencia,
  });
  expect(lenta && `${lenta.t.id} cada ${lenta.cada} de ${lenta.frec}`).toBe(esperado);
});

const recetas = ['a', 'b', 'c', 'd', 'e', 'f', 'g'].map(id => ({ id })) as Receta[];
test.each([
  [60, recetas, 6],
  [59, recetas, null],
  [60, recetas.slice(0, 5), null],
  [60, [...recetas, { id: 'pan', componente: true }, { id: 'sofrito', base: true }] as Receta[], 6],
])('with %i days of menu, dishes left out', (dias, carta, faltan) => {
  // The oldest counts no more.
  const plan: Plan = { [sumaDias(HOY, -91)]: { cena: { r: 'b' } } };
  for (const iso of cada(1, dias)) plan[iso] = { cena: { r: 'a' } };
  expect(M.sinCocinar(carta, plan, HOY)).toBe(faltan);
});

test('nights without a reading are gaps', () => {
  const sueno = {
    [HOY]: { min: 400 },
    '2026-05-18': {},
    '2026-04-21': { min: 360 },
    '2026-04-20': { min: 60 },
  };
  expect(M.suenoDelMes(sueno, HOY)).toEqual({ media: 380, noches: 2 });
  expect(M.suenoDelMes({}, HOY)).toBeNull();
});
