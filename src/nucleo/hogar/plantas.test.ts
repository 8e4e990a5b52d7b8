import { expect, test } from 'vitest';
import catalogo from '../../../public/data/plantas_tipos.json';
import { sumaDias } from '../fechas';
import type { Planta } from '../tipos/modulos';
import * as P from './plantas';

const POTOS = P.tipoDePlanta('potos', catalogo.tipos);
/** Noted on 1 January 2026. */
const planta = (riegos: string[], mas: Partial<Planta> = {}): Planta => ({
  id: 'plmjve7pc0',
  nombre: 'Potos',
  tipo: 'potos',
  sitio: '',
  desde: '',
  riegos,
  abonos: [],
  notas: '',
  ...mas,
});
const JULIO = ['2026-07-01', '2026-07-09', '2026-07-05'];

test.each([
  [JULIO, '2026-07-12', { cada: 4, origen: 'propio', vence: '2026-07-13', estado: 'pronto' }],
  [JULIO, '2026-07-14', { estado: 'urgente', dias: -1 }],
  [JULIO, '2026-10-12', { cada: 12, origen: 'catalogo', estado: 'urgente' }],
  [['2025-06-01', '2025-09-09', '2025-09-12'], '2025-09-12', { cada: 7, origen: 'catalogo' }],
  [['2026-07-01', '2026-07-03', '2026-07-20'], '2026-07-20', { cada: 10 }],
  [[], '2026-07-01', { estado: 'sin-fecha', dias: null, cada: 7 }],
])('watered on %j, seen on %s', (riegos, hoy, esperado) =>
  expect(P.estadoRiego(planta(riegos), POTOS, hoy)).toMatchObject(esperado),
);

test('one that is always watered on the eve keeps its week', () => {
  let suya = planta(['2026-06-01']);
  for (let dia = '2026-06-02'; dia < '2026-09-15'; dia = sumaDias(dia, 1))
    if (P.estadoRiego(suya, POTOS, dia).estado !== 'ok') suya = P.regar(suya, POTOS, dia);
  expect(P.cadaCuanto(suya, POTOS, '2026-09-15')).toEqual({ dias: 7, origen: 'propio' });
});

test('waterings that nobody noted teach no rhythm', () => {
  const helecho = P.tipoDePlanta('helecho', catalogo.tipos);
  const suya = ['2026-02-16', '2026-03-12', '2026-04-12'].reduce(
    (p, dia) => P.regar(p, helecho, dia),
    planta([]),
  );
  expect(P.estadoRiego(suya, helecho, '2026-04-12')).toMatchObject({ cada: 6, vence: '2026-04-18' });
});

test('twice in a day is once, and only the last twenty are kept', () => {
  const muchos = Array.from({ length: 25 }, (_, i) => sumaDias('2026-01-01', i));
  const riegos = P.apuntarRiego({ riegos: muchos }, '2026-01-25');
  expect([riegos.length, riegos[0], riegos.at(-1)]).toEqual([20, '2026-01-25', '2026-01-06']);
});

test('the list has what is due, and fertiliser only where it has begun', () => {
  const plantas = [planta([]), planta(['2026-07-01']), planta(['2026-06-20'], { abonos: ['2026-06-13'] })];
  expect(P.porRegar(plantas, catalogo.tipos, '2026-07-07').map(({ e }) => e.dias)).toEqual([-10, 1]);
  expect(P.porAbonar(plantas, catalogo.tipos, '2026-07-08').map(({ e }) => e.dias)).toEqual([5]);
  expect(P.estadoAbono(planta([]), P.tipoDePlanta('cactus', catalogo.tipos), '2026-07-08')).toBeNull();
});
