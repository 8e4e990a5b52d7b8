import { expect, test } from 'vitest';
import type { DelHogar } from '../tipos/hogar';
import { fusionarHogar, paraElHogar } from './fusion';
import { clavesDeHogar, DOMINIOS } from './hogar';
import { partir, unir } from './sincro';

const HOY = '2026-10-06';
const TODO = { dominios: Object.fromEntries(DOMINIOS.map(({ id }) => [id, true])) };
const leche = (mas: object) => ({ p: 'leche', nombre: 'Leche', cant: 1, hecho: false, ...mas });
const hecha = { ultima: HOY, hechas: [HOY, '2026-09-01'] };

test.each<[string, keyof DelHogar, unknown, unknown, unknown, unknown]>([
  [
    'enough milk is bought, and what for is known',
    'compra',
    [leche({ cant: 2, sinMenu: 1, necesito: 2 })],
    [leche({ cant: 1 })],
    [leche({ cant: 5, sinMenu: 1, necesito: 5 })],
    [leche({ cant: 5, sinMenu: 1, necesito: 5 })],
  ],
  [
    'what was put back on the shelf says nothing of a purchase',
    'compra',
    [leche({ hecho: true, compro: { euros: 1 } })],
    [leche({ hecho: true, compro: { euros: 2 } })],
    [leche({})],
    [leche({})],
  ],
  [
    'of two cartons the one that is left is not the one that was cleared away',
    'compra',
    [leche({ hecho: true }), leche({})],
    [leche({})],
    [leche({ hecho: true }), leche({ hecho: true })],
    [leche({ hecho: true })],
  ],
  [
    'a task done today is done, whoever had put it off',
    'tareas',
    { bano: { ultima: '2026-09-01', hechas: ['2026-09-01'] } },
    { bano: { ultima: '2026-09-20', hechas: ['2026-09-01'], movida: true } },
    { bano: hecha },
    { bano: hecha },
  ],
  [
    'new packages were not counted yesterday',
    'despensa',
    { arroz: { n: 1, desde: '2026-09-01' } },
    { arroz: { n: 1, desde: '2026-09-01', contado: '2026-10-05', min: 60 } },
    { arroz: { n: 3, desde: HOY } },
    { arroz: { n: 3, desde: HOY } },
  ],
  [
    'the parts make a whole',
    'reparto',
    { cuando: '1', partes: { a: 34, b: 33, c: 33 } },
    { cuando: '3', partes: { a: 34, b: 40, c: 26 } },
    { cuando: '2', partes: { a: 50, b: 25, c: 25 } },
    { cuando: '3', partes: { a: 34, b: 40, c: 26 } },
  ],
  [
    'what was eaten was eaten, whatever was chosen instead',
    'plan',
    { [HOY]: { cena: { r: 'pollo' } } },
    { [HOY]: { cena: { r: 'sopa', fijo: true } } },
    { [HOY]: { cena: { r: 'pollo', comido: true } } },
    { [HOY]: { cena: { r: 'pollo', comido: true } } },
  ],
  [
    'a dinner is both, cooked as one phone says and eaten as the other does',
    'plan',
    { [HOY]: { cena: { r: 'pollo' } } },
    { [HOY]: { cena: { r: 'pollo', cocinado: true } } },
    { [HOY]: { cena: { r: 'pollo', comido: true } } },
    { [HOY]: { cena: { r: 'pollo', cocinado: true, comido: true } } },
  ],
  [
    'nobody eats the leftovers of a dish that somebody has eaten out instead of cooking',
    'plan',
    { [HOY]: { cena: { r: 'pollo' } }, '2026-10-07': { cena: { r: 'pasta' } } },
    { [HOY]: { cena: { fuera: true } }, '2026-10-07': { cena: { r: 'pasta' } } },
    {
      [HOY]: { cena: { r: 'pollo', restantes: 1 } },
      '2026-10-07': { cena: { r: 'pollo', sobras: true, de: HOY } },
    },
    { [HOY]: { cena: { fuera: true } }, '2026-10-07': {} },
  ],
  ['an old week never comes back', 'semana', '2026-09-21', '2026-10-05', '2026-09-28', '2026-10-05'],
])('%s, through either cloud', (_, clave, antes, uno, otro, queda) => {
  const de = (valor: unknown) => ({ [clave]: valor });
  for (const [aqui, alli] of [
    [uno, otro],
    [otro, uno],
  ]) {
    const { huellas } = paraElHogar(de(antes), {}, TODO);
    const casa = fusionarHogar(de(aqui), de(alli), clavesDeHogar(TODO), {
      hoy: HOY,
      remotoGana: true,
      acordado: huellas,
    });
    expect(casa.cambios).toEqual(de(queda));
    for (const posterior of [true, false]) {
      const [base, valor] = [antes, alli].map(x => Object.entries(partir(de(x)))[0]!);
      const llega = { [valor![0]]: { valor: valor![1], base: base![1], posterior } };
      expect(unir(de(aqui), llega)).toEqual({ S: de(queda), conflictos: [] });
    }
  }
});
