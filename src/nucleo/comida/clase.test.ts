import { expect, it } from 'vitest';
import type { Receta } from '../tipos/comida';
import { iconoDePlato } from './clase';

it.each([
  ['Tostada de salmón ahumado', 'pescado', ['pescado'], 'pan'],
  ['Café con leche', 'veg', [], 'bebida'],
  ['Atún encebollado', 'pescado', ['pescado'], 'pescado'],
  ['Lentejas con verduras', 'veg', ['verdura', 'legumbre'], 'cuenco'],
  ['Plátano con crema de cacahuete', 'veg', ['fruta'], 'fruta'],
  ['Un puñado de nueces', 'veg', [], 'comida'],
])('%s', (nombre, carne, etiquetas, icono) => {
  expect(iconoDePlato({ nombre, carne, etiquetas } as unknown as Receta)).toBe(icono);
});
