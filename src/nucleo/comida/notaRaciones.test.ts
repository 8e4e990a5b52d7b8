import { expect, it } from 'vitest';
import type { Receta } from '../tipos/comida';
import { notaDeRaciones } from './notaRaciones';
import { planDeRaciones } from './raciones';

const receta = (datos: Partial<Receta>): Receta => ({
  id: 'r',
  nombre: 'R',
  minutos: 10,
  equipo: [],
  momento: ['comida'],
  ingredientes: [],
  nutricion: { kcal: 0, prot: 0, carb: 0, gras: 0 },
  ...datos,
});
const guiso = { raciones: 3, sobras: true, aguanta: 3 };

it.each<[string, Partial<Receta>, number, number | undefined, string | undefined]>([
  ['one that fits', { raciones: 1 }, 1, undefined, undefined],
  [
    'cut down',
    guiso,
    2,
    undefined,
    'De sus 3 raciones se cocinan 2: una comida para 2, y aguanta 3 días en la nevera.',
  ],
  [
    'cut down, keeping for nothing',
    { raciones: 2 },
    1,
    undefined,
    'De sus 2 raciones se cocina 1: una comida para 1.',
  ],
  ['whole all the same', { ...guiso, congela: true }, 2, 3, 'Se cocinan 3 y sobra 1 ración — al congelador.'],
  [
    'whole batches only',
    { raciones: 2, divisible: false },
    3,
    undefined,
    'Esta no se puede partir: se cocinan 4 y sobra 1 ración, que hay que comerse aparte.',
  ],
  ['raised', { raciones: 1 }, 2, undefined, 'Da 1 ración y en casa sois 2, así que se cocina para 2.'],
  [
    'two whole batches',
    { raciones: 2, divisible: false },
    4,
    undefined,
    'Da 2 raciones y en casa sois 4, así que se cocinan 2 tandas.',
  ],
  ['more than one asked for', { raciones: 4, divisible: false }, 2, 8, undefined],
  ['too little for everyone: nothing is left over', { raciones: 2 }, 4, 2, undefined],
])('%s', (_, datos, comensales, elegidas, texto) => {
  const una = receta(datos);
  const plan = planDeRaciones(una, comensales);
  expect(notaDeRaciones(una, comensales, elegidas ?? plan.rac, plan)?.texto).toBe(texto);
});
