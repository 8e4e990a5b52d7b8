// The money that normally comes in. Fewer than three of anything says nothing.

import { difDias, sumaDias } from '../../fechas';
import { type Lista, porClave, porFecha, presentes } from '../../listas';
import { diasDelMes, mesDeISO, mesMenos } from '../../meses';
import { type Categoria, type Centimos, centimos, type Movimiento, type Nomina } from '../../tipos/dinero';
import { diceBizum, pagadorDe } from './concepto';
import { mediana, porCiento, redondea, suma } from './importes';
import { conIngresos, evolucion } from './meses';
import { ultimoDelBanco } from './origen';

export interface RentaDisponible {
  mediaMes: Centimos;
  mediana: Centimos;
  mesesConDatos: number;
  estable: boolean;
  minimo: Centimos;
  maximo: Centimos;
}

/** This month never counts: before the salary arrives it holds only a part. */
export function rentaDisponible(
  movimientos: Lista<Movimiento>,
  hoy: string,
  cats: Lista<Categoria>,
  { meses = 12 }: { meses?: number } = {},
): RentaDisponible | null {
  const filas = conIngresos(evolucion(movimientos, hoy, meses + 1, cats).slice(0, -1));
  if (filas.length < 3) return null;
  const ingresos = filas.map(f => f.ingresos);
  const media = redondea(suma(ingresos, x => x) / ingresos.length);
  const desvio = Math.sqrt(suma(ingresos, x => (x - media) ** 2) / ingresos.length);
  return {
    mediaMes: centimos(media),
    mediana: mediana(ingresos),
    mesesConDatos: ingresos.length,
    estable: media > 0 && desvio / media < 0.15,
    minimo: centimos(Math.min(...ingresos)),
    maximo: centimos(Math.max(...ingresos)),
  };
}

/**
 * What this month can be counted on to bring: the mean of the year, but no more than comes in by now. Where hardly anything
 * changes the last month tells it, else the middle one of three. Once a whole month has brought nothing, nobody knows.
 */
export function rentaHabitual(
  movimientos: Lista<Movimiento>,
  hoy: string,
  cats: Lista<Categoria>,
): Centimos | null {
  const renta = rentaDisponible(movimientos, hoy, cats);
  // In the last month that the bank has told of, more may still come.
  const visto = ultimoDelBanco(movimientos) || hoy;
  const entero = mesMenos(mesDeISO(visto < hoy ? visto : hoy), 1);
  const ultimos = evolucion(movimientos, entero, 3, cats).flatMap(f => f.ingresos ?? []);
  const ultimo = ultimos.at(-1);
  if (!renta || !ultimo) return null;
  return centimos(Math.min(renta.mediaMes, renta.estable ? ultimo : mediana(ultimos)));
}

interface Pago {
  fecha: string;
  cents: number;
  concepto?: string;
  cuenta?: string;
}
const diaDe = (p: Pick<Pago, 'fecha'>): number => Number(p.fecha.slice(8, 10));
/** Days of the month between two: the 30th and the 1st are neighbours. */
const lejos = (a: number, b: number): number => Math.min(Math.abs(a - b), 30 - Math.abs(a - b));

/** The salary without the extra pay, which comes on a day of its own; all of them when there is no usual day. */
function deSuDia(pagos: readonly Pago[]): readonly Pago[] {
  const dia = mediana(pagos.map(diaDe));
  const deEseDia = pagos.filter(p => lejos(diaDe(p), dia) <= 6);
  return deEseDia.length >= 3 && deEseDia.length * 4 >= pagos.length * 3 ? deEseDia : pagos;
}

/**
 * Whether one of another day is the salary all the same, as before Christmas or from a new employer: its month brought
 * no other, and as much as a year ago.
 */
function esElSueldo(p: Pago, pagos: readonly Pago[], deEseDia: readonly Pago[]): boolean {
  const mes = mesDeISO(p.fecha);
  const cuantos = (de: readonly Pago[], cual: string) => de.filter(x => mesDeISO(x.fecha) === cual).length;
  const haceUnAnio = cuantos(pagos, mesMenos(mes, 12));
  return haceUnAnio > 0 && cuantos(pagos, mes) >= haceUnAnio && !cuantos(deEseDia, mes);
}

/** A payment larger than the ones before by more than this part has an extra pay in it. */
const CON_EXTRA = 1.25;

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

type Opciones = { sub?: string; nominas?: Lista<Nomina> };

/** What the bank shows, joined by the payslips that are not linked to it yet. */
function cobros(movimientos: Lista<Movimiento>, { sub = 'nomina', nominas = [] }: Opciones): Pago[] {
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

function estadoDe(todos: readonly Pago[], hoy: string): EstadoNomina | null {
  if (todos.length < 3) return null;
  const pagos = deSuDia(todos);
  const sueldos = todos.filter(p => pagos.includes(p) || esElSueldo(p, todos, pagos));

  const ultima = sueldos.at(-1)!;
  const ultimosDias = pagos.slice(-6).map(diaDe);
  const dispersa = Math.max(...ultimosDias) - Math.min(...ultimosDias) > 6;
  const referencia = mediana(sueldos.slice(-4, -1).map(p => p.cents));
  return {
    importe: centimos(ultima.cents),
    normal: referencia && ultima.cents > referencia * CON_EXTRA ? referencia : centimos(ultima.cents),
    dia: mediana(pagos.map(diaDe)),
    ultima: ultima.fecha,
    concepto: ultima.concepto ?? '',
    variacion: referencia ? porCiento(ultima.cents - referencia, referencia) : null,
    retrasada: !dispersa && difDias(ultima.fecha, hoy) > 33,
    veces: pagos.length,
    confianza: dispersa ? 'irregular' : pagos.length >= 6 ? 'alta' : 'media',
  };
}

export const estadoNomina = (
  movimientos: Lista<Movimiento>,
  hoy: string,
  opciones: Opciones = {},
): EstadoNomina | null => estadoDe(cobros(movimientos, opciones), hoy);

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

/** A payer that has been silent for longer pays no more. */
const SIGUE_PAGANDO = 62;
/** Three payments further apart are no salary: an extra pay comes twice a year. */
const TRES_SEGUIDOS = 100;

const sigue = (pagos: readonly Pago[], hoy: string): boolean =>
  new Set(pagos.map(p => mesDeISO(p.fecha))).size >= 3 &&
  difDias(pagos.at(-3)!.fecha, pagos.at(-1)!.fecha) <= TRES_SEGUIDOS &&
  difDias(pagos.at(-1)!.fecha, hoy) <= SIGUE_PAGANDO;

/** What each payer pays, of those that do so month after month; two people at home may have the same one. */
const porPagador = (pagos: readonly Pago[], hoy: string): Pago[][] =>
  [...porClave(pagos, p => pagadorDe(p.concepto ?? '')).values()].flatMap(delPagador => {
    const porCuenta = [...porClave(delPagador, p => p.cuenta)].flatMap(([cuenta, suyos]) =>
      cuenta && sigue(suyos, hoy) ? [suyos] : [],
    );
    return porCuenta.length > 1 ? porCuenta : [delPagador].filter(suyos => sigue(suyos, hoy));
  });

/** How each pays. None is late before the bank has told of later days: its statement may be brought once a month. */
const estadosDe = (
  pagos: readonly (readonly Pago[])[],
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

/** One for each payer that pays month after month; the one of all where there is none, or the last pay is of another. */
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

/** What comes on one day counts as one, as two pensions, or the fees of two flats. */
export function deUnaVez<P extends Pick<Pago, 'fecha' | 'cents'>>(pagos: readonly P[]): P[] {
  const dias = [...porClave(pagos, p => p.fecha).values()];
  const habitual = mediana(dias.map(delDia => delDia.length));
  const normal = mediana(pagos.map(p => p.cents));
  const desvio = (p: P): number => Math.abs(p.cents - normal);
  // On a day with more than usual an extra pay is among them, a charge made twice, or something else bought there.
  const elDeSiempre = (delDia: P[]): P => delDia.reduce((a, b) => (desvio(b) < desvio(a) ? b : a));
  const juntos = (delDia: P[]): P => {
    const parte = Math.min(1, habitual / delDia.length);
    return { ...delDia[0]!, cents: redondea(suma(delDia, p => p.cents) * parte) };
  };
  return dias.map(habitual === 1 ? elDeSiempre : juntos);
}

/** Two or three bills of one company, each on its own day of the month, count as one a month. The oldest comes first. */
export function deUnMes<P extends Pick<Pago, 'fecha' | 'cents'>>(pagos: readonly P[]): readonly P[] {
  const meses = [...porClave(pagos, p => mesDeISO(p.fecha)).values()];
  const dias = mediana(meses.map(delMes => (delMes.length > 1 ? new Set(delMes.map(diaDe)).size : 1)));
  if (dias < 2 || dias > 3) return pagos;
  // Most come again a month later, but for a weekend; those of a shop do not.
  const guardanSuDia = meses
    .slice(1)
    .flatMap((delMes, i) => delMes.map(p => meses[i]!.some(otro => lejos(diaDe(otro), diaDe(p)) <= 2)));
  if (guardanSuDia.filter(Boolean).length * 5 < guardanSuDia.length * 4) return pagos;
  return meses.map(delMes => ({ ...delMes[0]!, cents: suma(delMes, p => p.cents) }));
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

/** Once a payment is so many days late by what the bank has told, neither it nor the next one is counted on. */
const SE_ESPERA = 7;
/** What nobody has told of for so long has not come. */
const SIN_SABER = 45;
/** The payments to count on: none that has stopped, nor again the extra pay that came with the last one. */
export const conLosQueSeCuenta = (cobros: readonly EstadoNomina[], hoy: string): EstadoNomina[] =>
  cobros.flatMap(cobro => {
    const sabido = [cobro.visto ?? '', sumaDias(hoy, -SIN_SABER)].sort().at(-1)!;
    return difDias(tocaCobrar(cobro), sabido) > SE_ESPERA ? [] : [{ ...cobro, importe: cobro.normal }];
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
  const deEntonces = (suyo: string): boolean => !!mes && suyo >= mesMenos(mes, 3) && suyo <= mes;
  return movs.some(m => deEntonces(mesDeISO(m.fecha))) ? sueldos.some(deEntonces) : sueldos.length > 0;
}
