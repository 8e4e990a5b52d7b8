import { expect, test } from 'vitest';
import { enMedidas } from './medidas';

const diente = { medida: { nombre: 'diente', cant: 5 } };
const cucharada = { medida: { nombre: 'cucharada', cant: 15 } };

test.each([
  [10, diente, '2 dientes'],
  [2.5, diente, 'medio diente'],
  [8, diente, '1 diente y medio'],
  [0.5, diente, 'una pizca'],
  [25, cucharada, '1 cucharada y media'],
  [150, cucharada, ''],
  [150, {}, ''],
])('%d of %j is "%s"', (cantidad, producto, texto) => {
  expect(enMedidas(cantidad, producto)).toBe(texto);
});
