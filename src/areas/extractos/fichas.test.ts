import { beforeEach, expect, it } from 'vitest';
import datos from '../../../public/data/categorias_gasto.json';
import { D, ponerS, S } from '../../cascara';
import { S_VACIO } from '../../estado';
import type { ExtractoTarjeta } from '../../nucleo/documentos/extracto_tarjeta';
import { centimos } from '../../nucleo/tipos/dinero';
import { ponAlmacenFalso } from '../../plataforma/almacenFalso';
import { apuntarExtracto } from './previa';
import { traerTarjeta } from './tarjeta';
import type { Extracto } from './vista';

beforeEach(() => {
  ponAlmacenFalso();
  ponerS(S_VACIO());
  Object.assign(D, { categorias_gasto: datos });
});

type Compra = [dia: string, concepto: string, euros: number];
const doc = (contrato: string, mes: string, compras: Compra[]): ExtractoTarjeta => ({
  contrato,
  cuentaCargo: '',
  fechaCargo: '',
  importeCents: null,
  dif: null,
  dudas: [],
  mes,
  desde: `${mes}-01`,
  hasta: `${mes}-28`,
  suma: centimos(0),
  movimientos: compras.map(([dia, concepto, euros]) => ({
    fecha: `${mes}-${dia}`,
    concepto,
    cents: centimos(-100 * euros),
  })),
});
const trae = (tj: ExtractoTarjeta) => traerTarjeta({ tj, fichero: null });
const tarjetas = () =>
  S.fin.cuentas.map(({ id }) => S.fin.movimientos.filter(m => m.cuenta === id).map(m => m.cents / -100));

const ENERO: Compra[] = [
  ['05', 'CORTE INGLES', 40],
  ['06', 'ZARA', 20],
  ['07', 'CINE SOL', 4],
];
const FEBRERO: Compra[] = [['05', 'FNAC', 30]];

it.each([
  ['0132', 'the listing first'],
  ['1032', 'the settlement first'],
  ['1203', 'each month from another side'],
  ['2130', 'the months crossed'],
])('listing and settlement of two months in the order %s are one card: %s', orden => {
  const docs = [
    doc('9999', '2026-01', ENERO),
    doc('5678', '2026-01', ENERO),
    doc('9999', '2026-02', FEBRERO),
    doc('5678', '2026-02', FEBRERO),
  ];
  for (const i of orden) trae(docs[Number(i)]!);
  expect(tarjetas().map(suyas => suyas.sort())).toEqual([[20, 30, 4, 40]]);
});

const CAFES: Compra[] = [
  ['12', 'BAR', 2],
  ['13', 'BAR', 2],
  ['14', 'BAR', 2],
];
it.each<[string, Compra[], Compra[]]>([
  ['one film', ENERO, [['07', 'CINE SOL', 4], ...FEBRERO]],
  [
    'the only film of one of them',
    [['07', 'CINE SOL', 4]],
    [
      ['07', 'CINE SOL', 4],
      ['08', 'IKEA', 50],
    ],
  ],
  ['their coffees', [...ENERO, ...CAFES], [['08', 'IKEA', 50], ['09', 'METRO', 3], ...FEBRERO, ...CAFES]],
])('what two people bought alike, each with a card of their own, is bought twice: %s', (_, una, otra) => {
  trae(doc('1111', '2026-01', una));
  trae(doc('2222', '2026-01', otra));
  expect(tarjetas()).toEqual([una, otra].map(compras => compras.map(([, , euros]) => euros)));
});

it('a coffee that an account paid too makes no debit card', () => {
  S.fin.cuentas = [{ id: 'cc', nombre: 'Corriente' }];
  const { movimientos } = doc('', '2026-01', [['07', 'CINE SOL', 4]]);
  const leido = { movimientos, descartadas: [], cabecera: [], cols: {}, hasta: '2026-01-07' };
  apuntarExtracto({ leido, texto: null, fichero: null, cuenta: 'cc' } as unknown as Extracto);
  trae({ ...doc('5678', '2026-01', ENERO), listado: true });
  expect(tarjetas()).toEqual([[4], [40, 20, 4]]);
});

it.each([
  ['its account first', 0],
  ['its listing first', 1],
])('what a debit card pays is told by its account too, and counts once: %s', (_, primero) => {
  S.fin.cuentas = [{ id: 'cc', nombre: 'Corriente' }];
  const listado = { ...doc('5678', '2026-01', [...ENERO, ['29', 'FNAC', 30]]), listado: true as const };
  // The account calls one of them otherwise, among as many bills.
  const recibos = [50, 51, 52, 53].map((euros): Compra => ['08', 'RECIBO', euros]);
  const { movimientos } = doc('', '2026-01', [...ENERO.slice(0, 2), ['07', 'ENTRADAS', 4], ...recibos]);
  const leido = { movimientos, descartadas: [], cabecera: [], cols: {}, hasta: '2026-01-28' };
  const extracto = { leido, texto: null, fichero: null, cuenta: 'cc' } as unknown as Extracto;
  const pasos = [() => apuntarExtracto(extracto), () => trae(listado)];
  pasos[primero]!();
  pasos[1 - primero]!();
  expect(tarjetas().map(suyas => suyas.sort())).toEqual([[20, 30, 4, 40, 50, 51, 52, 53]]);
});
