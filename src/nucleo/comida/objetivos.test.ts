import { expect, test } from 'vitest';
import type { Receta } from '../tipos/comida';
import { conEjercicio, gastoDeSesiones, kcalComidas, objetivosBase } from './objetivos';

const deFabrica = { kcal: 2400, proteina: 130, carne_roja_semana: 2 };

test.each([
  [80, '', null, { kcal: 2400, proteina: 128, gras: 72, carb: 310, carne_roja_semana: 2, dePeso: 80 }],
  [60, 'mujer', null, { kcal: 1680, proteina: 96, gras: 60, carb: 189, carne_roja_semana: 2, dePeso: 60 }],
  [null, 'mujer', null, { ...deFabrica, gras: 72, carb: 308 }],
  [null, '', { kcal: 2000, proteina: 100, gras: 0 }, { kcal: 2000, proteina: 100, gras: 0, carb: 400 }],
])('%j kg, "%s", typed %j', (peso, genero, guardados, objetivos) => {
  expect(objetivosBase({ peso, genero, guardados, deFabrica })).toEqual(objetivos);
});

test.each([
  [1000, { kcal: 3300, proteina: 155, carb: 500, extraKcal: 900, extraProt: 25 }],
  [100, { kcal: 2500, proteina: 140, carb: 315, extraKcal: 100, extraProt: 10 }],
  [0, { kcal: 2400, proteina: 130, carb: 300 }],
])('exercise of %i kcal', (gasto, objetivos) => {
  expect(conEjercicio({ kcal: 2400, proteina: 130, carb: 300 }, gasto)).toEqual(objetivos);
});

test('a session without a figure counts by its minutes', () => {
  expect(gastoDeSesiones([{ min: 30 }, { min: 30, kcal: 300 }])).toBe(510);
});

test('what was planned and not eaten does not count', () => {
  const receta = () => ({ nutricion: { kcal: 400, prot: 0, carb: 0, gras: 0 } }) as Receta;
  const trabajo = { r: 'a', fuera: true, porHabitual: true, nutricion: { kcal: 700 } };
  const dia = { desayuno: { r: 'a' }, comida: trabajo, cena: { r: 'a', porcion: 1.5, comido: true } };
  expect(kcalComidas(dia, receta)).toBe(600);
  expect(kcalComidas({ ...dia, comida: { ...trabajo, comido: true } }, receta)).toBe(1300);
  expect(kcalComidas({ cena: { fuera: true, nutricion: { kcal: 900 } } }, receta)).toBe(900);
});
