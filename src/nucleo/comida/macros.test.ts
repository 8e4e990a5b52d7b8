import { expect, it, test } from 'vitest';
import { enlaceSeguro } from '../enlaces';
import { barrasMacros, etiquetaPorcion, fraseMacros } from './macros';

const meta = { kcal: 2400, proteina: 120, carb: 300, gras: 0 };

it.each([
  [95, 2400, false, 'Te faltan 25 g de proteína. Un yogur skyr son 15.'],
  [96, 2640, false, 'Objetivo de proteína cubierto.'],
  [
    120,
    3100,
    false,
    'Objetivo de proteína cubierto. Vas 700 kcal por encima del objetivo: el «algo más» puede ser una pieza de fruta.',
  ],
  [95, 2400, true, 'De media te quedas en 95 g de proteína, por debajo de los 120 del objetivo.'],
  [102, 2400, true, 'Objetivo de 120 g de proteína cubierto de media.'],
])('with %i g of protein and %i kcal (average: %s)', (prot, kcal, media, frase) => {
  expect(fraseMacros({ prot, kcal }, meta, { media })).toBe(frase);
});

test('whoever cannot have yogurt is not told to make up for protein with it', () => {
  expect(fraseMacros({ prot: 95, kcal: 2400 }, meta, { yogur: false })).toBe('Te faltan 25 g de proteína.');
});

test('a bar warns of short protein, shows what is over, and stays empty without a target', () => {
  const [kcal, prot, , gras] = barrasMacros({ kcal: 3100, prot: 95, carb: 0, gras: 90 }, meta)
    .split('class="dato"')
    .slice(1);
  expect(kcal).toContain('29 % por encima');
  expect(prot).toContain('barra terracota');
  expect(gras).toMatch(/de 0<.*width:0\.0%/);
  expect(gras).not.toContain('exceso');
});

it.each([
  [1.5, 'ración y media'],
  [3, '×3 de ración'],
  [0.75, '×0,75 de ración'],
])('a portion of %f is "%s"', (factor, texto) => expect(etiquetaPorcion(factor)).toBe(texto));

it.each([
  [' https://ejemplo.es/a b ', 'https://ejemplo.es/a b'],
  ['javascript:alert(1)', ''],
  ['ftp://ejemplo.es', ''],
  ['ejemplo.es', ''],
])('the link %j opens as %j', (enlace, seguro) => expect(enlaceSeguro(enlace)).toBe(seguro));
