import { expect, test } from 'vitest';
import { deTemporada, enTemporada, entraEsteMes, puntosTemporada } from './comida/temporada';
import { desvioLegible, distanciaMacros } from './similitud';
import type { Producto, Receta } from './tipos/comida';

const plato = (kcal: number, prot = 0, carb = 0): Receta =>
  ({ raciones: 3, nutricion: { kcal: kcal * 3, prot: prot * 3, carb: carb * 3, gras: 0 } }) as Receta;

test('dishes are compared by the portion', () => {
  expect(distanciaMacros(plato(600), { kcal: 600 })).toBe(0);
  expect(distanciaMacros(plato(600), plato(350))).toBe(1);
  expect(distanciaMacros(plato(600, 0, 40), plato(600))).toBeCloseTo(0.35);
});

test.each([
  [40, 5, 'casi lo mismo'],
  [41, 0, '+41 kcal'],
  [-60, 6, '−60 kcal · +6 g prot.'],
  [1200, 0, '+1.200 kcal'],
  [0, -8, '−8 g prot.'],
])('%i kcal and %i g more read "%s"', (kcal, prot, texto) => {
  expect(desvioLegible(plato(2000 + kcal, 50 + prot), plato(2000, 50))).toBe(texto);
});

const producto = (nombre: string, meses?: number[]): Producto => ({ id: nombre, nombre, meses }) as Producto;

test('a product without a calendar is neither in season nor out of it', () => {
  const [tomate, sal, uva] = [producto('tomate', [6, 7, 8]), producto('sal', []), producto('Uva', [1, 7])];
  expect([tomate, sal].map(p => enTemporada(p, 7))).toEqual([true, null]);
  expect(enTemporada(tomate, 1)).toBe(false);
  expect([6, 7].map(mes => entraEsteMes(tomate, mes))).toEqual([true, false]);
  expect(entraEsteMes(uva, 1)).toBe(true);
  expect(deTemporada([tomate, sal, uva], 7).map(p => p.nombre)).toEqual(['Uva', 'tomate']);

  const receta = (...ids: string[]) => ({ ingredientes: ids.map(p => ({ p })) }) as Receta;
  const ctx = { mes: 7, producto: (id: string) => producto(id, { t: [7], f: [1] }[id]) };
  expect(puntosTemporada(receta('t', 't', 'f', 'sal'), ctx)).toBe(10);
  expect(puntosTemporada(receta('t', 't', 't', 't', 't'), ctx)).toBe(24);
  expect(puntosTemporada(receta('t'), { producto: ctx.producto })).toBe(0);
});
