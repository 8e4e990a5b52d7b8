import { expect, test } from 'vitest';
import type { Movimiento } from '../../tipos/dinero';
import {
  aCents,
  aliasDeCuentas,
  centsDeLado,
  firmaCorta,
  idDeCuenta,
  ladoDe,
  mandaMas,
  mapaSubs,
  origenDe,
} from '../finanzas';
import { CATS, mv } from './muestras';

test.each([
  [12.5, 1250],
  [' 12.5 ', 1250],
  ['12,50', 0],
  [1.005, 100],
  [0.005, 1],
  [-0.005, 0],
  [undefined, 0],
])('euros %j in cents', (euros, cents) => expect(aCents(euros)).toBe(cents));

test.each<[number | null, Partial<Movimiento>, string | null]>([
  [3000, { sub: 'super' }, 'sale'],
  [0, { sub: 'super' }, 'sale'],
  [-100, { sub: 'nomina' }, 'entra'],
  [-100, { sub: 'aportacion' }, null],
  [-100, { sub: 'entre-cuentas' }, null],
  [100, { sub: 'ya-no-existe' }, 'entra'],
  [-100, { sub: 'constructor' }, 'sale'],
  [0, {}, null],
  [null, { sub: 'super' }, null],
  [-100, { provisional: true }, 'sale'],
  [-100, { provisional: true, caducada: true, sub: 'super' }, null],
])('%j with %j falls on the side %j', (cents, mas, lado) => {
  expect(ladoDe({ ...mv('2026-01-01', 0), ...mas, cents } as Movimiento, mapaSubs(CATS))).toBe(lado);
});

test('a refund of groceries lowers the spending', () => {
  expect(centsDeLado(mv('2026-01-01', 3000), 'sale')).toBe(-3000);
});

test('the stronger source wins, and the first of two equals', () => {
  const [mano, otra] = [mv('2026-01-01', -1), mv('2026-01-01', -1)];
  const extracto = mv('2026-01-01', -1, 'X', { origen: 'extracto', deCaptura: true });
  expect(origenDe(extracto)).toBe('extracto');
  expect(mandaMas(mano, otra)).toBe(mano);
  expect(mandaMas(mano, extracto)).toBe(extracto);
});

test('an account is known by its id, its name, its bank and its last digits', () => {
  const alias = aliasDeCuentas([
    { id: 'a', nombre: 'Común', iban: 'ES91 2100 0418 4502 0005 3456' },
    { nombre: 'Banco Sur', cuentas: [{ id: 'b', nombre: 'Nómina' }] },
  ]);
  const ids = ['a', 'Común', '···3456', 'Banco Sur Nómina', 'constructor', ''].map(c => idDeCuenta(c, alias));
  expect(ids).toEqual(['a', 'a', 'a', 'b', 'constructor', '']);
});

// Stored inside the keys of dismissed alerts.
test.each([
  [[], '0-45h'],
  [['abc'], '1-375fut'],
  [['b', 'a', 'a'], '2-375gey'],
  [['a', 'b'], '2-375gey'],
  [[undefined], firmaCorta([''])],
])('the signature of %j never changes', (cosas, firma) => expect(firmaCorta(cosas)).toBe(firma));
