import { beforeEach, expect, it } from 'vitest';
import { ponerS, S } from '../../cascara';
import { S_VACIO } from '../../estado';
import { mv } from '../../nucleo/dinero/finanzas/muestras';
import { centimos, type Nomina } from '../../nucleo/tipos/dinero';
import { apuntarNomina, apuntarNominaLeida, fundirNominas } from './apuntar';

beforeEach(() => ponerS(S_VACIO()));

const nomina = (euros: number, mas: Partial<Nomina> = {}): Nomina => ({
  mes: '2026-05',
  pago: '2026-05-28',
  empresa: 'TALLERES ALBA, S.L.',
  netoCents: centimos(euros * 100),
  ...mas,
});
const banco = (fecha: string, euros: number) =>
  mv(fecha, euros * 100, 'ABONO', { origen: 'extracto', sub: 'otros-ing' });
const ingresos = () => S.fin.movimientos.map(m => [m.cents / 100, m.sub, m.deNomina ?? false]);

it('a payslip brought twice and told by the bank later is one income, with one document', () => {
  apuntarNominaLeida(nomina(1500));
  const { docId } = S.fin.nominas[0]!;
  expect(apuntarNominaLeida(nomina(1500, { empresa: 'Talleres Alba' })).corrige).toBe(true);
  expect(ingresos()).toEqual([[1500, 'nomina', true]]);
  const delBanco = banco('2026-05-29', 1500);
  S.fin.movimientos.push(delBanco);
  expect(fundirNominas()).toBe(1);
  expect(ingresos()).toEqual([[1500, 'nomina', false]]);
  expect(S.fin.nominas).toMatchObject([{ docId, movId: delBanco.id }]);
  expect(S.fin.documentos).toMatchObject([{ id: docId, movId: delBanco.id, nominaId: S.fin.nominas[0]!.id }]);
  expect(fundirNominas()).toBe(0);
});

it.each(['2026-12-18', '2027-01-10'])('a payslip that names only its month finds its pay of %s', dia => {
  S.fin.movimientos = [banco(dia, 1500)];
  const periodo = { de: '2026-12-01', a: '2026-12-31' };
  apuntarNominaLeida(nomina(1500, { mes: '2026-12', pago: undefined, fecha: periodo.a, periodo }));
  expect(ingresos()).toEqual([[1500, 'nomina', false]]);
});

it('movements deleted and brought in again find their payslips', () => {
  S.fin.movimientos = [banco('2026-05-28', 1500)];
  apuntarNominaLeida(nomina(1500));
  const otraVez = { ...banco('2026-05-28', 1500), id: 'otra vez' };
  S.fin.movimientos = [otraVez];
  expect(fundirNominas()).toBe(1);
  expect(S.fin.nominas).toMatchObject([{ movId: otraVez.id }]);
  expect(S.fin.documentos).toMatchObject([{ movId: otraVez.id }]);
  expect(ingresos()).toEqual([[1500, 'nomina', false]]);
});

it('two payslips of one week take two incomes; without a second one it is made', () => {
  S.fin.movimientos = [banco('2026-05-28', 1500)];
  apuntarNominaLeida(nomina(1500));
  apuntarNominaLeida(nomina(1495, { tipo: 'extra' }));
  expect(ingresos()).toEqual([
    [1500, 'nomina', false],
    [1495, 'nomina', true],
  ]);
});

it('a salary and an extra pay that come in one transfer are that one income', () => {
  apuntarNominaLeida(nomina(1500));
  S.fin.movimientos.push(banco('2026-05-29', 2700));
  apuntarNominaLeida(nomina(1200, { tipo: 'extra' }));
  expect(ingresos()).toEqual([[2700, 'nomina', false]]);
  const { id } = S.fin.movimientos[0]!;
  expect(S.fin.nominas).toMatchObject([{ movId: id }, { movId: id }]);
});

it('one of many whose net was misread takes the salary of those days, and keeps its doubt', () => {
  S.fin.movimientos = [{ ...banco('2026-05-28', 1305), sub: 'nomina' }];
  const mal = {
    brutoCents: centimos(160900),
    deduccionesCents: centimos(30400),
    dudas: ['no da el líquido'],
  };
  apuntarNominaLeida(nomina(1609, mal));
  expect(ingresos()).toEqual([[1305, 'nomina', false]]);
  expect(S.fin.nominas).toMatchObject([{ movId: S.fin.movimientos[0]!.id, dudas: mal.dudas }]);
});

it.each<[string, Partial<Nomina>, Partial<Nomina>]>([
  ['two employers', {}, { empresa: 'ESCUELA DEL OLMO' }],
  ['two employers, one without its name', {}, { empresa: null }],
  [
    'two jobs without an employer',
    { empresa: null, puesto: 'Camarera' },
    { empresa: null, puesto: 'Monitora' },
  ],
  [
    'two fortnights',
    { periodo: { de: '2026-05-01', a: '2026-05-15' } },
    { periodo: { de: '2026-05-16', a: '2026-05-31' } },
  ],
])('the payslips of one month for %s both stay, and each is known again', (_, una, otra) => {
  for (const vez of [1, 2]) {
    expect(apuntarNominaLeida(nomina(900, una)).corrige).toBe(vez === 2);
    expect(apuntarNominaLeida(nomina(700, otra)).corrige).toBe(vez === 2);
  }
  expect(S.fin.nominas.map(n => n.netoCents)).toEqual([70000, 90000]);
  expect(ingresos()).toHaveLength(2);
});

it('a payslip corrected into the place of another takes that one away with the income that it had made', () => {
  apuntarNominaLeida(nomina(900));
  apuntarNominaLeida(nomina(1000, { mes: '2026-06', pago: '2026-06-28' }));
  const junio = S.fin.nominas[1]!;
  apuntarNomina({ ...junio, mes: '2026-05', pago: '2026-05-28', netoCents: centimos(95000) });
  expect(S.fin.nominas).toMatchObject([{ id: junio.id, mes: '2026-05' }]);
  expect(ingresos()).toEqual([[950, 'nomina', true]]);
});
