// The salaries, pensions and rents that come in month after month: how each comes, and whether it still does. Fewer than
// three payments say nothing.

import { difDias } from '../../fechas';
import { type Lista, porClave, porFecha, presentes } from '../../listas';
import { diasDelMes, mesDeISO, mesMenos } from '../../meses';
import { type Centimos, centimos, type Movimiento, type Nomina } from '../../tipos/dinero';
import { diceBizum, pagadorDe } from './concepto';
import { mediana, porCiento } from './importes';
import { ultimoDelBanco } from './origen';
import { deUnaVez, diaDe, lejos, type Pago } from './unPago';

export interface EstadoNomina {
  importe: Centimos;
  /** What the next one will bring: an extra pay that came with the last one does not come again. */
  normal: Centimos;
  /** The usual day of the month. */
  dia: number;
  ultima: string;
  concepto: string;
  variacion: number | null;
  retrasada: boolean;
  veces: number;
  confianza: 'irregular' | 'alta' | 'media';
  /** The last day that the bank has told of the account that it comes to. */
  visto?: string;
}

interface Cobro extends Pago {
  concepto?: string;
  cuenta?: string;
}

type Opciones = { sub?: string; nominas?: Lista<Nomina> };

/** What the bank shows, joined by the payslips that are not linked to it yet. */
function cobros(movimientos: Lista<Movimiento>, { sub = 'nomina', nominas = [] }: Opciones): Cobro[] {
  const delBanco = presentes(movimientos).filter(m => m.fecha && m.cents > 0 && m.sub === sub);
  const ids = new Set(delBanco.map(m => m.id));
  const cobrado = new Set(delBanco.map(m => `${m.fecha}|${m.cents}`));
  const delPdf = presentes(nominas).flatMap(n => {
    const fecha = n.pago || n.fecha;
    const cents = n.netoCents ?? 0;
    const yaEsta = (n.movId && ids.has(n.movId)) || cobrado.has(`${fecha}|${cents}`);
    return fecha && cents > 0 && !yaEsta ? [{ fecha, cents, concepto: n.empresa || 'Nómina' }] : [];
  });
  return [...delBanco, ...delPdf].sort(porFecha);
}

/** The salary without the extra pay, which comes on a day of its own; all of them when there is no usual day. */
function deSuDia(pagos: readonly Cobro[]): readonly Cobro[] {
  const dia = mediana(pagos.map(diaDe));
  const deEseDia = pagos.filter(p => lejos(diaDe(p), dia) <= 6);
  return deEseDia.length >= 3 && deEseDia.length * 4 >= pagos.length * 3 ? deEseDia : pagos;
}

/**
 * Whether one of another day is the salary all the same, as before Christmas or from a new employer: its month brought
 * no other, and as much as a year ago.
 */
function esElSueldo(p: Cobro, pagos: readonly Cobro[], deEseDia: readonly Cobro[]): boolean {
  const mes = mesDeISO(p.fecha);
  const cuantos = (de: readonly Cobro[], cual: string) => de.filter(x => mesDeISO(x.fecha) === cual).length;
  const haceUnAnio = cuantos(pagos, mesMenos(mes, 12));
  return haceUnAnio > 0 && cuantos(pagos, mes) >= haceUnAnio && !cuantos(deEseDia, mes);
}

/** A payment larger than the ones before by more than this part has an extra pay in it. */
const CON_EXTRA = 1.25;

function estadoDe(todos: readonly Cobro[], hoy: string, pagos = deSuDia(todos)): EstadoNomina | null {
  if (todos.length < 3) return null;
  const sueldos = todos.filter(p => pagos.includes(p) || esElSueldo(p, todos, pagos));

  const ultima = sueldos.at(-1)!;
  const ultimosDias = pagos.slice(-6).map(diaDe);
  const dispersa = Math.max(...ultimosDias) - Math.min(...ultimosDias) > 6;
  const referencia = mediana(sueldos.slice(-4, -1).map(p => p.cents));
  return {
    importe: centimos(ultima.cents),
    normal: ultima.cents > referencia * CON_EXTRA ? referencia : centimos(ultima.cents),
    dia: mediana(pagos.map(diaDe)),
    ultima: ultima.fecha,
    concepto: ultima.concepto ?? '',
    variacion: referencia ? porCiento(ultima.cents - referencia, referencia) : null,
    retrasada: !dispersa && difDias(ultima.fecha, hoy) > 33,
    veces: pagos.length,
    confianza: dispersa ? 'irregular' : pagos.length >= 6 ? 'alta' : 'media',
  };
}

/** All salaries as one, whatever day each comes on. */
export function estadoNomina(
  movimientos: Lista<Movimiento>,
  hoy: string,
  opciones: Opciones = {},
): EstadoNomina | null {
  const todos = cobros(movimientos, opciones);
  return estadoDe(todos, hoy, todos);
}

/** From so many days on a payment is the next one, not the last one early. */
export const ENTRE_COBROS = 15;
/** The day on which the payment after the last one is due. */
export function tocaCobrar({ dia, ultima }: Pick<EstadoNomina, 'dia' | 'ultima'>): string {
  let mes = mesDeISO(ultima);
  for (;;) {
    const iso = `${mes}-${String(Math.min(dia, diasDelMes(mes))).padStart(2, '0')}`;
    if (difDias(ultima, iso) >= ENTRE_COBROS) return iso;
    mes = mesMenos(mes, -1);
  }
}

/** Who still pays has done so in three of the last four months; an extra pay comes twice a year. */
const sigue = (pagos: readonly Cobro[], hoy: string): boolean =>
  new Set(pagos.filter(p => difDias(p.fecha, hoy) <= 123).map(p => mesDeISO(p.fecha))).size >= 3;

/** What each payer pays, of those that do so month after month; two people at home may have the same one. */
const porPagador = (pagos: readonly Cobro[], hoy: string): Cobro[][] =>
  [...porClave(pagos, p => pagadorDe(p.concepto ?? '')).values()].flatMap(delPagador => {
    const porCuenta = [...porClave(delPagador, p => p.cuenta)].flatMap(([cuenta, suyos]) =>
      cuenta && sigue(suyos, hoy) ? [suyos] : [],
    );
    return porCuenta.length > 1 ? porCuenta : [delPagador].filter(suyos => sigue(suyos, hoy));
  });

/** How each pays. None is late before the bank has told of later days: its statement may be brought once a month. */
const estadosDe = (
  pagos: readonly (readonly Cobro[])[],
  movimientos: Lista<Movimiento>,
  hoy: string,
): EstadoNomina[] =>
  pagos.flatMap(delPagador => {
    const estado = estadoDe(delPagador, hoy);
    if (!estado) return [];
    const cuenta = delPagador.at(-1)?.cuenta;
    const visto = ultimoDelBanco(presentes(movimientos).filter(m => !cuenta || m.cuenta === cuenta));
    return [{ ...estado, visto, retrasada: estado.retrasada && visto > tocaCobrar(estado) }];
  });

/**
 * One for each payer that pays month after month. Where there is none, or the last pay came from another, a single one
 * for all of them.
 */
export function estadosNomina(
  movimientos: Lista<Movimiento>,
  hoy: string,
  opciones: Opciones = {},
): EstadoNomina[] {
  const todos = cobros(movimientos, opciones);
  const vivos = porPagador(todos, hoy);
  const solos = vivos.length > 1 || vivos[0]?.at(-1) === todos.at(-1);
  return estadosDe(solos ? vivos : [todos], movimientos, hoy);
}

/** A pension or a rent, which comes as surely as a salary. */
export const otrosCobros = (movimientos: Lista<Movimiento>, hoy: string): EstadoNomina[] =>
  estadosDe(
    ['otros-ing', 'alquiler-ing'].flatMap(sub =>
      porPagador(
        cobros(movimientos, { sub }).filter(pago => !diceBizum(pago)),
        hoy,
      ).map(deUnaVez),
    ),
    movimientos,
    hoy,
  ).filter(({ confianza }) => confianza !== 'irregular');

/**
 * The payments to count on, without the extra pay that came with the last one. One that is a week late by what the bank has
 * told, or six where it tells nothing, has stopped.
 */
export const conLosQueSeCuenta = (estados: readonly EstadoNomina[], hoy: string): EstadoNomina[] =>
  estados.flatMap(estado => {
    const toca = tocaCobrar(estado);
    const haParado = difDias(toca, estado.visto || toca) > 7 || difDias(toca, hoy) > 45;
    return haParado ? [] : [{ ...estado, importe: estado.normal }];
  });

/**
 * Whether somebody at home has a salary in that month, or ever: who lives on a pension or on invoices has no payslips to
 * bring, nor who has seen none come in for three months.
 */
export function haySueldo(
  movimientos: Lista<Movimiento>,
  nominas: Lista<{ mes?: string | null }>,
  mes = '',
): boolean {
  const movs = presentes(movimientos);
  const sueldos = [
    ...movs.filter(m => m.sub === 'nomina').map(m => mesDeISO(m.fecha)),
    ...presentes(nominas).map(n => n.mes ?? ''),
  ];
  const desde = mesMenos(mes, 3);
  const deEntonces = (suyo: string): boolean => !!mes && suyo >= desde && suyo <= mes;
  return sueldos.some(deEntonces) || (sueldos.length > 0 && !movs.some(m => deEntonces(mesDeISO(m.fecha))));
}
