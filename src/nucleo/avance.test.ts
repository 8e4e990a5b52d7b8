import { expect, test } from 'vitest';
import { avanceDelDia, textoAvance } from './avance';

const parte = (que: string, hechos: number, total: number) => ({ que, hechos, total });

test.each([
  {
    partes: [parte('casa', 2, 4), parte('hábitos', 1, 3), parte('suplementos', 0, 0)],
    texto: '3 de 7 hechas · casa 2/4 · hábitos 1/3',
    pct: 43,
  },
  { partes: [parte('casa', 2, 3), parte('hábitos', 0, 0)], texto: '2 de 3 hechas', pct: 67 },
  { partes: [parte('casa', 9, 4)], texto: '4 de 4 hechas', pct: 100 },
  { partes: [parte('casa', 0, 0)], texto: '', pct: undefined },
])('$texto', ({ partes, texto, pct }) => {
  const avance = avanceDelDia(partes);
  expect(textoAvance(avance)).toBe(texto);
  expect(avance?.pct).toBe(pct);
});
