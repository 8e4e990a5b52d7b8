// The payments and incomes of the days to come.

import { agendaFinanciera, type LineaAgenda } from '../../../nucleo/dinero/agenda_fin';
import {
  conLosQueSeCuenta,
  diceBizum,
  type EstadoNomina,
  estadosNomina,
  haySueldo,
  LIQUIDACION,
  mesDeISO,
  otrosCobros,
  tocaCobrar,
} from '../../../nucleo/dinero/finanzas';
import { difDias, hoyISO, sumaDias } from '../../../nucleo/fechas';
import { deudasPorPagar, esPrestamo, sinRepetirCuotas } from './cuotas';
import { fin, movimientos } from './libro';
import { conCalma } from './memoria';
import { cargosDeHoy } from './meses';

/** What the bank will charge for a card is not estimated where the card's own statement tells it. */
function comoDiceLaTarjeta(agenda: LineaAgenda[]): LineaAgenda[] {
  const cargos = agenda.filter(({ sub }) => sub === LIQUIDACION);
  const [cargo] = cargos;
  // Of two, nobody knows which one the statement speaks of.
  if (!cargo || cargos.length > 1) return agenda;
  const extracto = fin().documentos?.find(
    ({ tipo, movId, importeCents, fecha }) =>
      tipo === 'tarjeta' && !movId && importeCents && fecha && Math.abs(difDias(fecha, cargo.iso)) <= 5,
  );
  const cents = extracto?.importeCents;
  return cents ? agenda.map(l => (l === cargo ? { ...cargo, cents, seguro: 'apuntado' } : l)) : agenda;
}

const sueldos = (hoy: string): EstadoNomina[] =>
  estadosNomina(movimientos(), hoy, { nominas: fin().nominas });

/** As far ahead as anybody looks: found once, for all of them. */
const HASTA = 60;

/** The nearest first. What moves to one's own savings leaves the account too. */
export function loQueViene(dias = HASTA): LineaAgenda[] {
  const hoy = hoyISO();
  const { suscripciones, bajas, nominas = [] } = fin();
  const deudas = deudasPorPagar(hoy);
  const pagadas = nominas.map(n => [n.pago, n.fecha, n.netoCents, n.movId, n.empresa]);
  // All that it reads beside the ledger is in the key.
  const agenda = conCalma(`agenda ${JSON.stringify([hoy, suscripciones, bajas, deudas, pagadas])}`, () =>
    agendaFinanciera(
      {
        suscripciones,
        bajas,
        ...sinRepetirCuotas(deudas, cargosDeHoy()),
        // The loans of one bank go by one name: that one is paid says nothing of the others.
        movimientos: movimientos().filter(m => !esPrestamo(m)),
        nomina: conLosQueSeCuenta([...sueldos(hoy), ...otrosCobros(movimientos(), hoy)], hoy),
      },
      hoy,
      { dias: HASTA },
    ),
  );
  const limite = sumaDias(hoy, dias);
  return comoDiceLaTarjeta(agenda.filter(({ iso }) => iso <= limite));
}

const DE_OTRA_COSA: ReadonlySet<string | undefined> = new Set(['otros-ing', 'autonomo', 'alquiler-ing']);
/** Who lives on a pension, on invoices or on a rent, and has no payslips to bring. */
export const viveSinNomina = (): boolean =>
  !haySueldo(movimientos(), fin().nominas, mesDeISO(hoyISO())) &&
  movimientos().some(m => m.cents > 0 && DE_OTRA_COSA.has(m.sub) && !diceBizum(m));

/** How each salary comes; where there is none, the pensions and rents. */
export const cobrosDeHoy = (): EstadoNomina[] =>
  viveSinNomina() ? otrosCobros(movimientos(), hoyISO()) : sueldos(hoyISO());

/** The salaries that are late, and the month in which the last of them was due. */
export function nominasTardias(hoy: string): { tardan: EstadoNomina[]; mes: string } {
  const tardan = sueldos(hoy).filter(e => e.retrasada);
  const meses = tardan.map(estado => mesDeISO(tocaCobrar(estado))).sort();
  return { tardan, mes: meses.at(-1) ?? '' };
}
