import { expect, test } from 'vitest';
import type { Congelado, Plan } from '../tipos/comida';
import {
  alComer,
  alNoComer,
  alPasarDias,
  caducidad,
  disponible,
  meter,
  porReceta,
  sacar,
  sinPrometidas,
  tirar,
  total,
} from './congelador';

const entrada = (r: string, raciones: number, de: string): Congelado => ({
  id: `${r}${de}`,
  r,
  raciones,
  de,
  desde: de,
});
const lista = [
  entrada('guiso', 2, '2026-03-05'),
  entrada('guiso', 2, '2026-03-01'),
  entrada('sopa', 1, '2025-11-01'),
];
const hoy = '2026-03-10';

test('portions join those of the same cooking day', () => {
  const mas = { r: 'guiso', raciones: 2, desde: '2026-03-08', azar: () => 0.5 };
  expect(meter(lista, { ...mas, de: '2026-03-01' })[1]).toMatchObject({ raciones: 4, desde: '2026-03-01' });
  expect(meter(lista, mas).at(-1)).toEqual({
    id: 'cg2026-03-08-guiso-i',
    r: 'guiso',
    raciones: 2,
    desde: '2026-03-08',
    de: '2026-03-08',
  });
  expect(meter(lista, { ...mas, raciones: 0 })).toEqual(lista);
});

test('the oldest leave first, and never more than there are', () => {
  expect(sacar(lista, 'guiso', 3)).toEqual([entrada('guiso', 1, '2026-03-05'), lista[2]]);
  expect(sacar(lista, 'guiso', 5)).toBeNull();
  expect(total(lista)).toBe(5);
});

test.each([
  ['2026-05-30', 0, 'pronto'],
  ['2026-05-31', -1, 'pasado'],
  ['2026-05-16', 14, 'pronto'],
  ['2026-05-15', 15, 'ok'],
])('cooked on 1 March, on %s it has %i days left', (dia, dias, estado) => {
  expect(caducidad({ de: '2026-03-01' }, dia)).toEqual({ vence: '2026-05-30', dias, estado });
});

test('what has expired is listed and thrown away, but never offered', () => {
  expect(porReceta(lista, hoy)).toEqual([
    { r: 'sopa', raciones: 1, de: '2025-11-01', pasadas: 1 },
    { r: 'guiso', raciones: 4, de: '2026-03-01', pasadas: 0 },
  ]);
  expect([...disponible(lista, hoy)]).toEqual([['guiso', { raciones: 4, de: '2026-03-01' }]]);
  expect(tirar(lista, 'sopa', hoy)).toEqual({ lista: lista.slice(0, 2), idas: 1 });
});

test('portions that the plan already holds are not free', () => {
  const puesta = { r: 'guiso', sobras: true, congelada: true, de: '2026-03-01' };
  const mesa = { hoy, comensalesDe: (iso: string) => (iso === '2026-03-12' ? 3 : 1) };
  const libres = (plan: Parameters<typeof sinPrometidas>[1]) =>
    sinPrometidas(disponible(lista, hoy), plan, mesa).get('guiso')?.raciones;
  expect(libres({ '2026-03-12': { cena: puesta } })).toBe(1);
  expect(libres({ '2026-03-12': { cena: puesta }, '2026-03-14': { cena: puesta } })).toBeUndefined();
  expect(libres({ '2026-03-12': { cena: { ...puesta, comido: true } } })).toBe(4);
});

test('what nobody ticked was eaten all the same, once, on whichever phone', () => {
  const [AYER, HACE_MUCHO] = ['2026-03-09', '2026-03-01'];
  const deFabrica = (): Plan => ({
    [AYER]: {
      comida: { r: 'caldo', congelar: 2 },
      cena: { r: 'guiso', sobras: true, congelada: true, de: HACE_MUCHO },
    },
    [HACE_MUCHO]: { cena: { r: 'guiso', sobras: true, congelada: true, de: '2026-02-01' } },
    [hoy]: { cena: { r: 'guiso', congelar: 2 } },
  });
  const mesa = { hoy, comensalesDe: () => 2 };
  const [plan, deOtro] = [deFabrica(), deFabrica()];
  const queda = alPasarDias(lista, plan, mesa);
  expect(porReceta(queda, hoy).map(({ r, raciones }) => [r, raciones])).toEqual([
    ['sopa', 1],
    ['guiso', 2],
    ['caldo', 2],
  ]);
  expect(sinPrometidas(disponible(queda, hoy), plan, mesa).get('guiso')?.raciones).toBe(2);
  expect(alPasarDias(queda, plan, mesa)).toBe(queda);
  expect(alComer(queda, plan[AYER]!.comida!, { iso: AYER, comensales: 2, hoy })).toEqual(queda);
  expect(alPasarDias(lista, deOtro, mesa)).toEqual(queda);
  expect(
    porReceta(alPasarDias(queda, { [AYER]: { comida: deFabrica()[AYER]!.comida! } }, mesa), hoy),
  ).toEqual(porReceta(queda, hoy));
  expect(alNoComer(queda, plan[AYER]!.comida!, { iso: AYER, comensales: 2, hoy })).toHaveLength(2);
});

test('taking an eaten mark back undoes what marking moved, whoever eats by then', () => {
  const dia = { iso: '2026-03-09', comensales: 3, hoy };
  const congelada = { r: 'guiso', sobras: true, congelada: true, de: '2026-03-01' };
  const comida = alComer(lista, congelada, dia);
  expect(total(comida)).toBe(2);
  const vuelta = alNoComer(comida, congelada, { ...dia, comensales: 1, hoy: '2026-03-11' });
  expect(porReceta(vuelta, hoy)).toEqual(porReceta(lista, hoy));
  expect(vuelta.filter(({ r }) => r === 'guiso').map(({ de, desde }) => [de, desde])).toContainEqual([
    '2026-03-01',
    '2026-03-01',
  ]);

  const sinBastante = { r: 'sopa', sobras: true, congelada: true };
  expect(alNoComer(alComer(lista, sinBastante, dia), sinBastante, dia)).toEqual(lista);

  // The portions of this very meal leave, not the oldest of the dish.
  const plato = { r: 'guiso', congelar: 2 };
  expect(alNoComer(alComer(lista, plato, dia), plato, dia)).toEqual(lista);
});
