// The payments and incomes of the days to come.

import { agendaFinanciera, type LineaAgenda } from '../../../nucleo/dinero/agenda_fin';
import { estadoDeuda, SUBS_DEUDA } from '../../../nucleo/dinero/deuda';
import {
  conLosQueSeCuenta,
  diceBizum,
  type EstadoNomina,
  estadosNomina,
  haySueldo,
  LIQUIDACION,
  mesDeISO,
  otrosCobros,
  type Recurrente,
  tocaCobrar,
} from '../../../nucleo/dinero/finanzas';
import { difDias, hoyISO, sumaDias } from '../../../nucleo/fechas';
import { sumaMeses } from '../../../nucleo/meses';
import { centimos, type Deuda } from '../../../nucleo/tipos/dinero';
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

const esPrestamo = ({ sub = '' }: { sub?: string }) => SUBS_DEUDA.includes(sub);

/** By how much a review may change an instalment: a larger step is another charge. */
const REVISION = 0.15;

/** The charge by which the bank tells of a loan: monthly, about its day, and of the amount nearest to its own. */
function cargoDe({ cuotaCents = centimos(0), diaPago = 0 }: Deuda, cargos: readonly Recurrente[]) {
  const lejos = ({ cents }: Recurrente) => Math.abs(cents - cuotaCents);
  return cargos
    .filter(r => {
      const dias = Math.abs(Number(r.ultimo.slice(8)) - diaPago);
      const margen = esPrestamo(r) ? REVISION : 0.05;
      return (
        r.vigente && r.periodo === 'mes' && lejos(r) <= cuotaCents * margen && Math.min(dias, 30 - dias) <= 5
      );
    })
    .sort((a, b) => lejos(a) - lejos(b))[0];
}

/** Each instalment once: of what the bank charges now, on the day that was noted. */
function sinRepetirCuotas(deudas: readonly Deuda[], cargos: readonly Recurrente[]) {
  const suyos = deudas.map(deuda => cargoDe(deuda, cargos));
  return {
    deudas: deudas.map((deuda, i) => ({ ...deuda, cuotaCents: suyos[i]?.cents ?? deuda.cuotaCents })),
    recurrentes: cargos.filter(cargo => !suyos.includes(cargo)),
  };
}

/** The nearest first. What moves to one's own savings leaves the account too. */
export function loQueViene(dias = HASTA): LineaAgenda[] {
  const hoy = hoyISO();
  const { suscripciones, bajas, nominas = [] } = fin();
  const deudas = (fin().deudas ?? []).flatMap(deuda => {
    const quedan = deuda.cerrada ? 0 : estadoDeuda(deuda, hoy)?.quedan;
    if (quedan === 0) return [];
    // As many as were left when somebody last counted them.
    return { ...deuda, ...(quedan && deuda.pagadasEl && { fin: sumaMeses(deuda.pagadasEl, quedan) }) };
  });
  const pagadas = nominas.map(n => [n.pago, n.fecha, n.netoCents, n.movId, n.tipo, n.empresa]);
  // All that it reads beside the ledger is in the key.
  const agenda = conCalma(`agenda ${JSON.stringify([hoy, suscripciones, bajas, deudas, pagadas])}`, () =>
    agendaFinanciera(
      {
        suscripciones,
        bajas,
        ...sinRepetirCuotas(deudas, cargosDeHoy()),
        // The loans of one bank go by one name: that one is paid says nothing of the others.
        movimientos: movimientos().filter(m => !esPrestamo(m)),
        nominas,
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
