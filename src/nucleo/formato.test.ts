import { expect, it } from 'vitest';
import { cts, cuantos, enEuros, esc, leerNumero, listar, num, pct, tras } from './formato';
import { html } from './html';

it.each([
  [4250, 0, '4.250'],
  [70, 2, '70'],
  [1234.567, 2, '1.234,57'],
  [2.5, 0, '3'],
  [-2.5, 0, '-3'],
  [-1234, 0, '-1.234'],
  [-0.04, 1, '0'],
  [999, 0, '999'],
])('num(%d, %d) is %s', (valor, dec, texto) => expect(num(valor, dec)).toBe(texto));

it.each([
  [cts(124050), '1.240,50 €'],
  [cts(-300), '-3,00 €'],
  [cts(undefined), '0,00 €'],
  [enEuros(1234.5, 0), '1.235 €'],
  [enEuros(-0.001), '0,00 €'],
])('writes amounts: %s', (texto, esperado) => expect(texto).toBe(esperado));

it('counts things', () =>
  expect([1, 2.5].map(n => cuantos(n, 'ración', 'raciones'))).toEqual(['1 ración', '2,5 raciones']));

it.each([
  [['pan', '', 'higos'], 'pan e higos'],
  [['Ana', 'Leo', 'Inés'], 'Ana, Leo e Inés'],
  [['agua', 'hielo'], 'agua y hielo'],
  [[], ''],
])('lists %j as one says it: %s', (textos, dicho) => expect(listar(textos)).toBe(dicho));

it.each([
  ['de', 'El coche', 'del coche'],
  ['a', 'el desayuno', 'al desayuno'],
  ['de', 'La boda de Inés', 'de la boda de Inés'],
  ['de', 'El Escorial', 'de El Escorial'],
] as const)('%s + %s: %s', (preposicion, nombre, dicho) => expect(tras(preposicion, nombre)).toBe(dicho));

it('writes percentages', () => {
  expect([
    pct(12.5),
    pct(12.5, 1, { signo: true }),
    pct(-3, 1, { signo: true }),
    pct(0, 1, { signo: true }),
    pct(0.04),
  ]).toEqual(['12,5 %', '+12,5 %', '-3 %', '0 %', '0 %']);
});

it('escapes each sign once, and writes nothing for nothing', () => {
  expect(esc(`&<>"'`)).toBe('&amp;&lt;&gt;&quot;&#39;');
  expect([esc(null), esc(undefined), esc(0)]).toEqual(['', '', '0']);
  const sin: string[] = [];
  expect(html`<b title="${esc('"')}">${[esc('<i>'), 3]}${sin.length > 0 && esc('x')}${null}</b>`).toBe(
    '<b title="&quot;">&lt;i&gt;3</b>',
  );
});

it('drops the line breaks of a template, and keeps the attributes apart', () =>
  expect(html`
    <i
      class="a"${esc(' hidden')}
      id="b"
    >
      ${esc('uno')} dos
    </i>
  `).toBe('<i class="a" hidden id="b" >uno dos</i>'));

it.each([
  ['12,50', 12.5],
  ['12.5', 12.5],
  ['120.000', 120000],
  ['1.234.567', 1234567],
  ['1.234,5 €', 1234.5],
  ['1,234.5', 1234.5],
  ['0.125', 0.125],
  ['−3', -3],
  [',5', 0.5],
  ["12'50 €", 12.5],
  ['12€50', 12.5],
  ["1'200", 1200],
  ["1.200'50", 1200.5],
  ['1\u00a0200,50', 1200.5],
  ["45'", 45],
  ['', null],
  ['12 de marzo', null],
  ['1-2', null],
  ['12 50', null],
  ['12,50.', null],
])('reads "%s" as %s', (texto, numero) => expect(leerNumero(texto)).toBe(numero));

it.each([
  ['38.512', 38.512],
  ['80 500', null],
])('reads "%s" litres as %s', (texto, numero) =>
  expect(leerNumero(texto, { puntoDecimal: true })).toBe(numero),
);
