import { expect, it } from 'vitest';
import type { Antojo } from '../tipos/compra';
import { centimos } from '../tipos/dinero';
import { archivados, conPrecioViejo, encaje, pendientes, total } from './antojos';

const antojo = (cents: number, datos: Partial<Antojo> = {}): Antojo => ({
  id: 'an1',
  nombre: 'Zapatillas',
  nota: '',
  cents: centimos(cents),
  enlace: '',
  iso: '2026-01-01',
  comprado: false,
  ...datos,
});

it('adds up what is still wanted, and says what has no price', () => {
  const lista = [
    antojo(2000),
    antojo(3550),
    antojo(0),
    antojo(Number.NaN),
    null,
    antojo(999, { comprado: true }),
  ];
  expect(total(lista)).toEqual({ cents: 5550, n: 4, sinPrecio: 2 });
  expect([pendientes(lista).length, archivados(lista).length, pendientes(undefined).length]).toEqual([
    4, 1, 0,
  ]);
});

it.each([
  [5550, { cabe: true, falta: 0, resta: 0 }],
  [5000, { cabe: false, falta: 550, resta: -550 }],
])('5550 cents against %d left', (queda, resultado) => {
  expect(encaje(5550, queda)).toMatchObject(resultado);
});

it('does not say whether it fits when nobody knows what is left', () => {
  expect([encaje(100, null), encaje(100, Number.NaN), encaje(Number.NaN, 100)]).toEqual([null, null, null]);
});

it('notices prices more than ninety days old', () => {
  const lista = ['2025-12-10', '2025-12-09'].map(precioDesde => antojo(100, { precioDesde }));
  expect(conPrecioViejo(lista, '2026-03-10')).toBe(1);
});
