import { expect, test } from 'vitest';
import { revertirTrozo } from './diferencia';
import type { Documento } from './documento';

const linea = (p: string, mas = {}) => ({ p, nombre: p, hecho: false, ...mas });
const plato = (r: string, mas = {}) => ({ '2026-03-01': { comida: { r, ...mas } } });

test.each<[string, keyof Documento, unknown, unknown, unknown, unknown]>([
  [
    'a veto set after the diners stays',
    'perfil',
    { comensalesDia: {}, vetosDia: {} },
    { comensalesDia: { d1: 4 }, vetosDia: {} },
    { comensalesDia: { d1: 4 }, vetosDia: { d1: { alergias: ['gluten'] } } },
    { comensalesDia: {}, vetosDia: { d1: { alergias: ['gluten'] } } },
  ],
  [
    'a record goes by its id, field by field',
    'eventos',
    [{ id: 'a', hora: '10:00' }, { id: 'b' }],
    [{ id: 'a', hora: '11:00' }, { id: 'b' }, { id: 'c' }],
    [{ id: 'd' }, { id: 'a', hora: '11:00', visto: true }, { id: 'c', visto: true }],
    [{ id: 'a', hora: '10:00', visto: true }, { id: 'd' }],
  ],
  [
    'what was removed comes back to its place, unless it is back already',
    'eventos',
    [{ id: 'a' }, { id: 'b' }, { id: 'c' }, { id: 'd' }],
    [{ id: 'c' }],
    [{ id: 'c', visto: true }, { id: 'e' }, { id: 'a', visto: true }],
    [{ id: 'a', visto: true }, { id: 'b' }, { id: 'c', visto: true }, { id: 'd' }, { id: 'e' }],
  ],
  [
    'shopping lines have no id, and twins are two',
    'compra',
    [linea('pan'), linea('pan')],
    [linea('pan'), linea('pan', { tienda: 'lidl' }), linea('sal')],
    [
      linea('pan', { hecho: true }),
      linea('pan', { tienda: 'lidl', hecho: true }),
      linea('sal'),
      linea('ajo'),
    ],
    [linea('pan', { hecho: true }), linea('pan', { hecho: true }), linea('ajo')],
  ],
  [
    'a weight corrected on both sides is one weight',
    'mascotas',
    [{ id: 'm', pesos: [{ iso: '2026-03-01', kg: 9 }] }],
    [{ id: 'm', pesos: [{ iso: '2026-03-01', kg: 10 }] }],
    [{ id: 'm', pesos: [{ iso: '2026-03-01', kg: 11 }] }],
    [{ id: 'm', pesos: [{ iso: '2026-03-01', kg: 9 }] }],
  ],
  ['texts go by what they say', 'noRepongo', ['a'], ['a', 'b'], ['c', 'b', 'a'], ['a', 'c']],
  ['what others have spent stays spent', 'gasto', {}, { m: 1.2 }, { m: 3.3 }, { m: 2.1 }],
  [
    'a page keeps what was written on it since',
    'diario',
    { d: { texto: 'Playa.' } },
    { d: { texto: 'Playa.\n\nTren.' } },
    { d: { texto: 'Playa.\n\nTren.\n\nCena.' } },
    { d: { texto: 'Playa.\n\nCena.' } },
  ],
  [
    'a dose taken since stays taken',
    'botiquin',
    { tratamientos: [{ id: 'a', hecho: {} }] },
    { tratamientos: [{ id: 'a', hecho: { d: ['comida'] } }] },
    { tratamientos: [{ id: 'a', hecho: { d: ['cena', 'comida'] } }] },
    { tratamientos: [{ id: 'a', hecho: { d: ['cena'] } }] },
  ],
  [
    'a meal goes back whole, and those of other days stay',
    'plan',
    plato('a', { rac: 2 }),
    plato('b'),
    { '2026-03-01': { comida: { fuera: true }, cena: { r: 'c' } }, '2026-03-02': {} },
    { '2026-03-01': { comida: { r: 'a', rac: 2 }, cena: { r: 'c' } }, '2026-03-02': {} },
  ],
  [
    'who takes back a new day of the menu leaves the dinner that another has put there',
    'plan',
    {},
    plato('a'),
    { '2026-03-01': { comida: { r: 'a' }, cena: { r: 'c' } } },
    { '2026-03-01': { cena: { r: 'c' } } },
  ],
  ['what was not there is gone again', 'deporte', undefined, { gim: 1 }, { gim: 1 }, undefined],
])('%s', (_, clave, antes, despues, ahora, queda) => {
  const S = { [clave]: ahora } as unknown as Documento;
  revertirTrozo(S, clave, antes, despues);
  expect(S).toStrictEqual(queda === undefined ? {} : { [clave]: queda });
});
