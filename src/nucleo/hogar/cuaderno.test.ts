import { describe, expect, it, test } from 'vitest';
import {
  diasDelCuaderno,
  esqueleto,
  fechasDelCuaderno,
  type Hechos,
  porMeses,
  rangosSugeridos,
  resumen,
} from './cuaderno';

const diario = {
  '2026-01-31': { texto: 'Un día  largo', animo: 'bien', fotos: ['a.jpg', 'b.jpg'] },
  '2025-12-30': { texto: '', fotos: ['c.jpg'] },
  '2025-12-31': { texto: '  ', animo: 'mal', fotos: [] },
  '2025-01-02': { texto: 'Hola' },
};

test('a notebook holds the written days in order, by month and year, whichever way the range is given', () => {
  const dias = diasDelCuaderno(diario, '2026-02-01', '2025-01-01');
  expect(dias.map(({ fecha }) => fecha)).toEqual(['2025-01-02', '2025-12-30', '2026-01-31']);
  expect(porMeses(dias).map(({ etiqueta }) => etiqueta)).toEqual([
    'enero de 2025',
    'diciembre de 2025',
    'enero de 2026',
  ]);
  expect(resumen(diario, '2026-01-31', '2025-12-30')).toEqual({
    dias: 2,
    fotos: 3,
    palabras: 3,
    abarca: 33,
    vacios: 31,
    meses: 2,
    desde: '2025-12-30',
    hasta: '2026-01-31',
  });
});

test('a date that is empty or half typed counts as the first written day, or as today', () => {
  const fechas = (desde: string, hasta: string) => fechasDelCuaderno(diario, desde, hasta, '2026-02-01');
  expect(fechas('', '0002-01-01')).toEqual(['2025-01-02', '2026-02-01']);
  expect(fechas('2026-01-01', '2026-01-31')).toEqual(['2026-01-01', '2026-01-31']);
});

it.each([
  ['2026-01-15', '2025-12-01', '2025-12-31'],
  ['2024-03-10', '2024-02-01', '2024-02-29'],
])('on %s last month goes from %s to %s', (hoy, desde, hasta) => {
  expect(rangosSugeridos(hoy)[1]).toMatchObject({ desde, hasta });
});

describe('the skeleton of a day', () => {
  const todo: Hechos = {
    fuera: 'Lisboa',
    comidas: ['Sopa', 'Arroz', 'Fruta'],
    sueno: '7 h 05',
    energia: 0,
    tareas: 1,
    eventos: ['Dentista'],
    gasto: '12 €',
  };
  it.each<[string, Hechos, string]>([
    ['one fact says nothing', { sueno: '7 h 05' }, ''],
    [
      'five sentences at most',
      todo,
      'Fuera de casa, en Lisboa. Comiste Sopa, Arroz y Fruta. Dormiste 7 h 05. Energía 0. 1 tarea de casa.',
    ],
    ['what is missing is left out', { tareas: 2, eventos: ['A', 'B'] }, '2 tareas de casa. A y B.'],
  ])('%s', (_, hechos, texto) => expect(esqueleto(hechos)).toBe(texto));
});
