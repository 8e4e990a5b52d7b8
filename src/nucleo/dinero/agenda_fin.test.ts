import { expect, test } from 'vitest';
import { centimos, type Deuda, type Suscripcion } from '../tipos/dinero';
import { agendaFinanciera, type DatosAgenda, porDia, saldoPrevisto, siguienteFecha } from './agenda_fin';
import type { EstadoNomina, Recurrente } from './finanzas';
import { mv } from './finanzas/muestras';

const recibo = (ultimo: string, mas: Partial<Recurrente> = {}): Recurrente => ({
  huella: 'gimnasio',
  concepto: 'GIMNASIO',
  cents: centimos(3000),
  veces: 9,
  meses: 9,
  ultimo,
  signo: '-',
  periodo: 'mes',
  vigente: true,
  ...mas,
});
const sus = (proxima: string, mas: Partial<Suscripcion> = {}): Suscripcion => ({
  id: 's',
  nombre: 'Gimnasio',
  cents: centimos(2900),
  periodo: 'mes',
  proxima,
  ...mas,
});
const nomina = (dia: number, ultima: string, mas: Partial<EstadoNomina> = {}): EstadoNomina => ({
  importe: centimos(200000),
  normal: centimos(200000),
  dia,
  ultima,
  concepto: 'EMPRESA',
  variacion: null,
  retrasada: false,
  veces: 6,
  confianza: 'alta',
  ...mas,
});
const prestamo: Deuda = { id: 'd', nombre: 'Coche', cuotaCents: centimos(20000), diaPago: 31 };
const HOY = '2026-03-12';

test.each<[string, DatosAgenda, string[]]>([
  ['a bill, a month after its last charge', { recurrentes: [recibo('2026-03-09')] }, ['2026-04-09 GIMNASIO']],
  ['a bill due today, one period later', { recurrentes: [recibo('2026-02-12')] }, ['2026-04-12 GIMNASIO']],
  ['what was given up', { recurrentes: [recibo('2026-03-09')], bajas: ['gimnasio'] }, []],
  [
    'a subscription that stands for the bill',
    { recurrentes: [recibo('2026-02-20')], suscripciones: [sus('2025-12-20')] },
    ['2026-03-20 Gimnasio'],
  ],
  [
    'a subscription paid ahead of its day',
    {
      recurrentes: [recibo('2026-03-10')],
      suscripciones: [sus('2025-12-14')],
      movimientos: [mv('2026-03-10', -2900, 'GIMNASIO')],
    },
    ['2026-04-14 Gimnasio'],
  ],
  ['a subscription that renews today', { suscripciones: [sus('2026-03-12')] }, ['2026-03-12 Gimnasio']],
  ['a stopped subscription', { suscripciones: [sus('2026-03-20', { activa: false })] }, []],
  [
    'a weekly charge after the one of last week',
    {
      recurrentes: [recibo('2026-03-10', { periodo: 'semana' })],
      movimientos: [mv('2026-03-10', -3000, 'GIMNASIO')],
    },
    ['2026-03-17 GIMNASIO'],
  ],
  ['a loan of the end of the month', { deudas: [prestamo] }, ['2026-03-28 Coche']],
  ['a loan that has ended', { deudas: [{ ...prestamo, fin: '2026-03-15' }] }, []],
  ['a salary of the 30th', { nomina: nomina(30, '2026-02-27') }, ['2026-03-28 EMPRESA']],
  ['a salary that has come', { nomina: nomina(12, '2026-03-11') }, ['2026-04-12 EMPRESA']],
])('%s', (_, datos, lineas) => {
  expect(agendaFinanciera(datos, HOY, { dias: 60 }).map(l => `${l.iso} ${l.que}`)).toEqual(lineas);
});

test('the end of a month is not carried on, and a broken date leads nowhere', () => {
  expect(siguienteFecha('2026-01-31', 'mes', '2026-02-28')).toBe('2026-03-31');
  expect(siguienteFecha('2026-01-08', 'bimestre', '2026-01-08')).toBe('2026-03-08');
  expect(siguienteFecha('1900-01-01', 'semana', HOY)).toBeNull();
  expect(siguienteFecha('ayer', 'mes', HOY)).toBeNull();
});

test('by day, the larger amount first; the rest of the month adds up, and nothing expected is no zero', () => {
  const agenda = agendaFinanciera(
    {
      recurrentes: [recibo('2026-02-28'), recibo('2026-02-28', { huella: 'luz', cents: centimos(5000) })],
      nomina: nomina(28, '2026-02-27'),
    },
    HOY,
  );
  expect(porDia(agenda, HOY)).toMatchObject([
    { iso: '2026-03-28', dias: 16, lineas: [{ cents: 200000 }, { cents: -5000 }, { cents: -3000 }] },
  ]);
  expect(saldoPrevisto(agenda, HOY)).toEqual({ sale: 8000, entra: 200000, neto: 192000, n: 3 });
  expect(saldoPrevisto(agenda, '2026-02-20')).toBeNull();
});
