import { expect, test } from 'vitest';
import { sumaDias } from '../../fechas';
import type { Plan, Receta } from '../../tipos/comida';
import { cansancioDe } from './equilibrio';

const LUNES = '2026-06-01';
const [ayer, hace3, hace20, nunca] = ['sopa', 'arroz', 'pisto', 'fabada'].map(id => ({ id }) as Receta);
const cena = (semanas: number, { id }: Receta): Plan => ({
  [sumaDias(LUNES, -7 * semanas)]: { cena: { r: id } },
});

test('one is tired of what one has just had, and misses what has not been on the table for long', () => {
  const puntos = (plan: Plan, { id }: Receta) =>
    cansancioDe(plan, LUNES, [ayer!, hace3!, hace20!, nunca!]).get(id) ?? 0;
  const nueva = { ...cena(1, ayer!), ...cena(3, hace3!) };
  expect(puntos(nueva, ayer!)).toBeGreaterThan(puntos(nueva, hace3!));
  expect(puntos(nueva, hace3!)).toBeGreaterThan(0);
  // In a new home nobody has missed anything yet.
  expect(puntos(nueva, nunca!)).toBe(0);
  const vieja = { ...nueva, ...cena(20, hace20!) };
  expect(puntos(vieja, hace20!)).toBeLessThan(0);
  expect(puntos(vieja, nunca!)).toBeLessThan(0);
});
