import { expect, test } from 'vitest';
import { mesMenos } from '../documentos/nomina';
import { type ClaseConcepto, centimos, type Nomina } from '../tipos/dinero';
import { CATS, mv } from './finanzas/muestras';
import {
  apiladoConceptos,
  cascadaAnual,
  cascadaNomina,
  cascadaVentana,
  destinoDelNeto,
  evolucionConcepto,
  proyeccionAnual,
  recorridoDelMes,
} from './salario';

const nomina = (mes: string, cifras: Record<string, number>, mas: Nomina = {}): Nomina =>
  ({ mes, ...cifras, ...mas }) as Nomina;
const linea = (codigo: string, cents: number, clase: ClaseConcepto = 'retribucion') => ({
  codigo,
  nombre: codigo,
  cents: centimos(cents),
  clase,
});
const BASE = { brutoCents: 200000, irpfCents: 30000, ssCents: 10000 };

test.each([
  [160000, 0, undefined],
  [159900, 0, undefined],
  [159800, 200, { etiqueta: 'Sin identificar', cents: 200, tipo: 'resta' }],
  [160200, -200, { etiqueta: 'De más', cents: 200, tipo: 'suma' }],
])('a net of %d leaves a mismatch of %d', (netoCents, descuadre, tramo) => {
  const cascada = cascadaNomina({ ...BASE, netoCents } as Nomina)!;
  expect(cascada.descuadre).toBe(descuadre);
  const etiquetas = ['Bruto', 'IRPF', 'Seguridad Social', ...(tramo ? [tramo.etiqueta] : []), 'Neto'];
  expect(cascada.tramos.map(t => t.etiqueta)).toEqual(etiquetas);
  if (tramo) expect(cascada.tramos.at(-2)).toMatchObject(tramo);
});

test('no cascade without a gross or a net', () => {
  expect(cascadaNomina({ ...BASE, netoCents: null } as Nomina)).toBeNull();
  expect(cascadaNomina({ brutoCents: centimos(0), netoCents: centimos(1) })).toBeNull();
});

test('other deductions are a mismatch of the year; its monthly mean is that of the months with a payslip', () => {
  const lista = ['2026-01', '2026-02', '2026-04'].map(mes =>
    nomina(mes, { ...BASE, netoCents: 159000, otrasCents: 1000 }),
  );
  expect(cascadaAnual(lista, '2026')!.tramos.map(t => t.etiqueta)).toContain('Sin identificar');
  expect(cascadaVentana(lista, '2026-12', 12, { media: true })).toMatchObject({
    bruto: 200000,
    neto: 159000,
    n: 3,
  });
});

test('an earning and a deduction of the same code are two', () => {
  const conceptos = [linea('01', 100), linea('01', 30, 'ss')];
  const { suman } = apiladoConceptos([nomina('2026-01', { brutoCents: 100 }, { conceptos })], '2026-01', 1);
  expect(suman.map(b => b.puntos[0]![1])).toEqual([100]);
});

test('earnings stack up to the gross, with what was cut in one band', () => {
  const conceptos = [10, 20, 30, 40, 50, 60, 70, 80].map(c => linea(`c${c}`, c));
  const lista = [nomina('2026-01', { brutoCents: 400, deduccionesCents: 90, ssCents: 30 }, { conceptos })];
  const { meses, suman, restan } = apiladoConceptos(lista, '2026-02', 2);
  expect(meses).toEqual(['2026-01', '2026-02']);
  expect(suman.map(b => [b.codigo, b.puntos[0]![1]])).toEqual([
    ['c80', 80],
    ['c70', 70],
    ['c60', 60],
    ['c50', 50],
    ['c40', 40],
    ['__bruto', 100],
  ]);
  expect(suman.every(b => b.puntos[1]![1] === null)).toBe(true);
  expect(restan).toMatchObject([
    {
      codigo: '__ss',
      nombre: 'Seguridad Social',
      puntos: [
        ['2026-01', 30],
        ['2026-02', null],
      ],
    },
    {
      codigo: '__ded',
      nombre: 'IRPF (estimado)',
      clase: 'resto',
      estimado: 'irpf',
      puntos: [
        ['2026-01', 60],
        ['2026-02', null],
      ],
    },
  ]);
});

test('a payslip without a line of its withholding adds the figure to that of the others; one with a net alone is a gap', () => {
  const lista = [
    nomina('2026-01', { irpfCents: 50, deduccionesCents: 50 }),
    nomina('2026-02', { irpfCents: 40, deduccionesCents: 60 }, { conceptos: [linea('70', 40, 'irpf')] }),
    nomina('2026-03', { netoCents: 900 }),
  ];
  const { suman, restan } = apiladoConceptos(lista, '2026-03', 3);
  expect(suman).toEqual([]);
  expect(restan.map(b => [b.nombre, ...b.puntos.map(p => p[1])])).toEqual([
    ['70', 50, 40, null],
    ['Otras deducciones', 0, 20, null],
  ]);
});

test('rolling bands need the months behind them; the line goes with them', () => {
  const lista = Array.from({ length: 13 }, (_, i) => nomina(mesMenos('2026-12', i), { brutoCents: 100 }));
  const { suman, linea: neto } = apiladoConceptos(lista, '2026-12', 3, { modo: 'suma12', linea: () => 1 });
  expect(suman[0]).toMatchObject({ codigo: '__bruto', nombre: 'Bruto', clase: 'total' });
  expect(suman[0]!.puntos.map(p => p[1])).toEqual([null, 1200, 1200]);
  expect(neto!.map(p => p[1])).toEqual([12, 12, 12]);
});

test('where the net went, as the money moved', () => {
  const movs = [
    mv('2026-03-28', 190000, 'EMPRESA', { sub: 'nomina' }),
    mv('2026-03-02', -80000, 'ALQUILER', { sub: 'hipoteca' }),
    mv('2026-03-05', -130000, 'LIDL', { sub: 'super' }),
    mv('2026-03-06', 10000, 'LIDL', { sub: 'super' }),
    mv('2026-03-07', -20000, 'FONDO', { sub: 'aportacion' }),
  ];
  const destino = destinoDelNeto(movs, '2026-03', CATS, { neto: 200000, fijos: [{ huella: 'alquiler' }] });
  expect(destino).toMatchObject({
    referencia: 200000,
    otrosIngresos: -10000,
    fijo: 80000,
    variable: 130000,
    gasto: 200000,
    invertido: 20000,
    queda: -20000,
    pct: { fijo: 40, variable: 65, invertido: 10, queda: -10 },
  });
  expect(destinoDelNeto(movs, '2026-03', CATS)).toMatchObject({
    referencia: 190000,
    deLaNomina: null,
    otrosIngresos: 0,
  });
  const conAlquiler = [...movs, mv('2026-03-10', 100000, 'INQUILINO', { sub: 'alquiler-ing' })];
  expect(destinoDelNeto(conAlquiler, '2026-03', CATS, { neto: 190000 })?.pct?.queda).toBe(36.8);

  const una = [nomina('2026-02', { ...BASE, netoCents: 160000 })];
  expect(recorridoDelMes(una, movs, '2026-02', CATS)).toMatchObject({ nominas: 1, destino: null });
  expect(recorridoDelMes(una, movs, '2026-03', CATS)).toMatchObject({ nominas: 0, cascada: null });
  expect(recorridoDelMes(una, movs, '2026-04', CATS)).toBeNull();
});

test('a concept not paid in a month is a gap', () => {
  const lista = [
    nomina('2026-01', {}, { conceptos: [linea('01', 5), linea('01', 6)] }),
    nomina('2026-02', {}),
  ];
  expect(evolucionConcepto(lista, '01', '2026-02', 2).map(p => p.cents)).toEqual([11, null]);
});

test('the projection counts on ordinary months only', () => {
  const mes = (m: string, mas = {}) => nomina(m, { brutoCents: 200000, netoCents: 150000 }, mas);
  const lista = [mes('2026-01'), mes('2026-02'), mes('2026-03'), mes('2026-03', { tipo: 'extra' })];
  expect(proyeccionAnual(lista, '2026-04-01')).toMatchObject({
    brutoHasta: 800000,
    brutoProyectado: 2600000,
    mesesVistos: 3,
    conExtras: true,
    estimado: true,
  });
  expect(proyeccionAnual(lista.slice(1), '2026-04-01')).toBeNull();
});
