import { expect, test } from 'vitest';
import { centimos, type Periodo, type Suscripcion } from '../tipos/dinero';
import type { Recurrente } from './finanzas';
import {
  anualDe,
  avisoRenovacion,
  desdeRecurrente,
  fijosCombinados,
  idNuevo,
  mensualDe,
  proximaRenovacion,
  renovaciones,
  sumaMeses,
} from './suscripciones';

const sus = (id: string, proxima: string, mas: Partial<Suscripcion> = {}): Suscripcion => ({
  id,
  nombre: id,
  cents: centimos(1000),
  periodo: 'mes',
  proxima,
  ...mas,
});
const recurrente = (huella: string, mas: Partial<Recurrente> = {}): Recurrente => ({
  huella,
  concepto: huella,
  cents: centimos(1200),
  veces: 3,
  meses: 3,
  ultimo: '2026-01-31',
  signo: '-',
  periodo: 'mes',
  vigente: true,
  ...mas,
});

test.each([
  ['mes', '2026-01-31', '2026-02-15', '2026-02-28'],
  ['mes', '2024-01-31', '2024-02-15', '2024-02-29'],
  ['mes', '2026-01-31', '2026-03-01', '2026-03-31'],
  ['trimestre', '2025-11-30', '2026-01-01', '2026-02-28'],
  ['anio', '2024-02-29', '2025-03-01', '2026-02-28'],
  ['semana', '2026-01-01', '2026-01-09', '2026-01-15'],
  ['semana', '2010-01-01', '2026-01-09', null],
  ['constructor', '2026-01-05', '2026-01-06', '2026-02-05'],
  ['mes', '2026-09-01', '2026-01-06', '2026-09-01'],
])('each %s from %s, on %s: %s', (periodo, proxima, hoy, iso) => {
  expect(proximaRenovacion({ periodo: periodo as Periodo, proxima }, hoy)).toBe(iso);
});

test('months go back over the year too', () => expect(sumaMeses('2026-01-15', -1, 15)).toBe('2025-12-15'));

test.each([
  ['anio', 12000, 1000, 12000],
  ['semana', 1000, 4333, 52000],
  ['trimestre', 1000, 333, 4000],
  [undefined, 1000, 1000, 12000],
])('%s: %d cents are %d a month and %d a year', (periodo, cents, mes, anio) => {
  const s = { periodo: periodo as Periodo, cents: centimos(cents) };
  expect([mensualDe(s), anualDe(s)]).toEqual([mes, anio]);
});

test('renewals within the window; once the nearest was announced there is no notice', () => {
  const [a, b] = [sus('a', '2026-01-12'), sus('b', '2026-01-13')];
  const lista = [
    b,
    a,
    sus('c', '2026-02-09'),
    sus('d', '2026-02-10'),
    sus('e', '2026-01-11', { activa: false }),
  ];
  expect(renovaciones(lista, '2026-01-10').map(r => [r.s.id, r.dias])).toEqual([
    ['a', 2],
    ['b', 3],
    ['c', 30],
  ]);
  expect(avisoRenovacion(lista, '2026-01-10')!.s).toBe(a);
  expect(avisoRenovacion(lista, '2026-01-10', { visto: 'a|2026-01-12' })).toBeNull();
});

test('a recurring charge becomes a subscription that renews after today', () => {
  expect(desdeRecurrente(recurrente('netflix', { sub: 'suscrip' }), '2026-04-10')).toEqual({
    nombre: 'netflix',
    cents: 1200,
    periodo: 'mes',
    proxima: '2026-04-28',
    cat: 'suscrip',
    huella: 'netflix',
    activa: true,
    desde: '2026-01-31',
    notas: '',
  });
  expect(idNuevo(46655)).toBe('suzzz');
});

test('fixed costs count a charge once, whoever stands for it', () => {
  const lista = ['netflix', 'gimnasio', 'luz'].map(h => recurrente(h));
  const suyas = [sus('a', '', { huella: 'netflix' }), sus('b', '', { huella: 'luz', activa: false })];
  const { vivos, mensual, anual } = fijosCombinados(lista, suyas, ['gimnasio']);
  expect(vivos.map(r => r.huella)).toEqual(['luz']);
  expect([mensual, anual]).toEqual([2200, 26400]);
});

test.each([
  ['Netflix', 'mes', true],
  ['netflix', 'anio', false],
  ['flix', 'mes', false],
])('%s, noted by hand and paid each %s, is the charge that the bank shows: %s', (nombre, periodo, es) => {
  const lista = [recurrente('netflix', { concepto: 'PAGO EN NETFLIX.COM 2231' })];
  const suya = sus('a', '', { nombre, periodo: periodo as Periodo });
  expect(fijosCombinados(lista, [suya]).vivos).toHaveLength(es ? 0 : 1);
});

test.each([
  [
    'paypal',
    { 'paypal spotify': 'PAYPAL *SPOTIFY', 'paypal netflix': 'PAYPAL *NETFLIX' },
    ['paypal spotify'],
  ],
  ['paypal netflix', { paypal: 'PAYPAL *NETFLIX' }, []],
  ['netflix', { paypal: 'PAYPAL *NETFLIX' }, ['paypal']],
])(
  'Netflix, noted when it was charged as %s, and what a service charges now: %j',
  (huella, cargos, quedan) => {
    const lista = Object.entries(cargos).map(([h, concepto]) => recurrente(h, { concepto }));
    const suya = sus('a', '', { nombre: 'Netflix', huella });
    expect(fijosCombinados(lista, [suya]).vivos.map(r => r.huella)).toEqual(quedan);
  },
);
