import { expect, test } from 'vitest';
import { enMedidas, enPiezas } from './medidas';

const diente = { medida: { nombre: 'diente', cant: 5 } };
test.each([
  [1, 'Manzana', '1'],
  [2, 'Yogur', '2'],
  [0.1, 'Lechuga', 'un trozo'],
  [0.25, 'Lechuga', 'un cuarto'],
  [0.5, 'Lechuga', 'media'],
  [0.5, 'Tomate', 'medio'],
  [0.95, 'Tomate', '1'],
  [1.5, 'Tortillas de trigo', '1 y media'],
  [2.6, 'Pan (80 g)', '2 y medio'],
])('%d of "%s" is "%s"', (cantidad, nombre, texto) => {
  expect(enPiezas(cantidad, nombre)).toBe(texto);
});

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
