import { expect, test } from 'vitest';
import { aCentsTxt, aISOFecha } from './extracto';

test.each([
  ['1.234,56', 123456],
  ['1,234.56', 123456],
  ['1.234', 123400],
  ['1,5', 150],
  ['-12,5', -1250],
  ['12,00-', -1200],
  ['(3,10)', -310],
  ['+7', 700],
  ['1\u00a0234,5', 123450],
  ['12,00 €', 1200],
  [',', 0],
  ['-0,00', 0],
  ['12,00 EUR', null],
  ['abc', null],
  ['', null],
  ['-', null],
])('amount %j', (texto, cents) => expect(aCentsTxt(texto)).toBe(cents));

test.each([
  ['2026-1-5', '2026-01-05'],
  ['2026/01/05 10:00', '2026-01-05'],
  ['5/1/26', '2026-01-05'],
  ['05.01.2026', '2026-01-05'],
  ['13/13/2025', null],
  ['0/1/2025', null],
  ['2026.01.05', null],
  ['Fecha', null],
])('date %j', (texto, dia) => expect(aISOFecha(texto)).toBe(dia));
