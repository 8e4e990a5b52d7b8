import { expect, test } from 'vitest';
import { type ContextoLlegada, ficheroPresencia } from './presencia';

const fichero = (ctx: ContextoLlegada, { plato, ...comida }: ContextoLlegada = {}) =>
  ficheroPresencia('2026-03-02', ({ hueco }) =>
    hueco === 'comida' ? { ...ctx, ...comida, plato } : ctx,
  ).franjas.map(({ desde, titulo, cuerpo }) => `${desde} ${titulo}: ${cuerpo}`);

const TAREAS = [
  { nombre: 'Fregar', minutos: 20 },
  { nombre: 'Barrer', minutos: 10 },
];

test.each<[string, string[], ContextoLlegada, ContextoLlegada?]>([
  [
    'a lunch made from a base',
    ['13 Toca comer: Lentejas · 40 min · sale de la base del domingo'],
    {},
    { plato: 'Lentejas', minutos: 40, base: true },
  ],
  [
    'the shortest task, for whom little energy is left, from the morning on',
    ['7 Si te queda cuerpo: Barrer · 10 min (y 1 más)', '16 Si te queda cuerpo: Barrer · 10 min (y 1 más)'],
    { tareas: TAREAS, energia: 42 },
  ],
  [
    'what spoils goes before tasks',
    [
      '7 Gasta esto: Se te va pollo y nata. Y hay 2 tareas',
      '16 Gasta esto: Se te va pollo y nata. Y hay 2 tareas',
    ],
    { tareas: TAREAS, caducan: ['pollo', 'nata', 'queso'] },
  ],
  ['two things to buy are no news', [], { compra: 2 }],
])('%s', (_, dice, ctx, comida) => {
  expect(fichero(ctx, comida)).toEqual(dice);
});
