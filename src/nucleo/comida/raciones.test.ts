import { expect, test } from 'vitest';
import type { Receta } from '../tipos/comida';
import {
  aguantaDe,
  cabeLaSobra,
  comensalesDe,
  type OpcionesRaciones,
  planDeRaciones,
  porcionDe,
} from './raciones';

const receta = (resto: Partial<Receta>): Receta => resto as Receta;

test.each([
  [0, 1],
  ['', 1],
  ['dos', 1],
  [undefined, 1],
  [9, 8],
  [2.4, 2],
  [2.5, 3],
])('%j diners are %i', (valor, n) => {
  expect(comensalesDe(valor)).toBe(n);
});

test.each([
  [{ aguanta: 5 }, 0],
  [{ sobras: true }, 3],
  [{ sobras: true, aguanta: 0 }, 3],
  [{ sobras: true, aguanta: '2' as unknown as number }, 2],
  [{ sobras: true, aguanta: -1 }, 1],
])('%j keeps %i days', (resto, dias) => {
  expect(aguantaDe(receta(resto))).toBe(dias);
});

const guiso = { raciones: 4, sobras: true, aguanta: 3 };
const entera = { raciones: 4, divisible: false, congela: true };
test.each<[number, Partial<Receta>, OpcionesRaciones, number, number, number, boolean, boolean, number]>([
  // diners, recipe, options: portions, meals, left over, freezes, reduced, batches
  [1, { raciones: 1 }, {}, 1, 1, 0, false, false, 1],
  [2, guiso, {}, 4, 2, 0, false, false, 1],
  [1, guiso, { tope: 2 }, 2, 2, 0, false, true, 1],
  [1, guiso, { tope: 0 }, 1, 1, 0, false, true, 1],
  [3, { raciones: 2 }, {}, 3, 1, 0, false, false, 1],
  [8, { raciones: 1 }, { porcion: 1.5 }, 12, 1, 0, false, false, 1],
  [1, { raciones: 2, sobras: true, congela: true }, { congela: true }, 4, 2, 2, true, false, 1],
  [1, { raciones: 2, congela: true }, { congela: true }, 1, 1, 0, false, true, 1],
  [3, entera, {}, 4, 1, 1, true, false, 1],
  [5, entera, {}, 8, 1, 3, true, false, 2],
  [4, entera, {}, 4, 1, 0, false, false, 1],
  [2, guiso, { porcion: 1.5 }, 3, 1, 0, false, true, 1],
])('%i diners, %j, %j', (n, resto, opciones, rac, comidas, sobrantes, congelar, reducida, tandas) => {
  expect(planDeRaciones(receta(resto), n, opciones)).toEqual({
    rac,
    comidas,
    sobrantes,
    congelar,
    reducida,
    tandas,
  });
});

test.each([
  ['2026-03-05', '2026-03-05', { sobras: true }, false, true],
  ['2026-03-05', '2026-03-04', { sobras: true }, false, false],
  ['2026-03-05', '2026-03-06', { sobras: true, aguanta: 1 }, false, true],
  ['2026-03-05', '2026-03-07', { sobras: true, aguanta: 1 }, false, false],
  ['2026-03-05', '2026-06-03', { sobras: true, congela: true }, true, true],
  ['2026-03-05', '2026-06-04', { sobras: true, congela: true }, true, false],
  ['2026-03-05', '2026-03-06', { sobras: true }, true, false],
  ['2026-03-05', '2026-03-05', { aguanta: 5 }, false, false],
])('cooked on %s, eaten on %s: %j, frozen %j', (origen, destino, resto, congelada, cabe) => {
  expect(cabeLaSobra(origen, destino, receta(resto), { congelada })).toBe(cabe);
});

test.each([
  [399, 'comida', 1],
  [400, 'comida', 1.25],
  [900, 'cena', 1.5],
  [900, 'desayuno', 1],
  [undefined, 'comida', 1],
] as const)('%j kcal more at %s is a serving of %d', (extraKcal, hueco, factor) => {
  const escalones = [
    { desde: 700, factor: 1.5 },
    { desde: 400, factor: 1.25 },
  ];
  expect(porcionDe({ extraKcal }, { huecos: ['comida', 'cena'], escalones }, hueco)).toBe(factor);
});
