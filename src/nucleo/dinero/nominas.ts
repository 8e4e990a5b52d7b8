// The stored payslips: their bank income, their place in the list and the sums over it.

import { difDias } from '../fechas';
import { sinTildes } from '../formato';
import { type Lista, presentes } from '../listas';
import { mesDeISO, mesesHasta, mesMenos } from '../meses';
import { compara } from '../orden';
import {
  type Centimos,
  type CifrasNomina,
  centimos,
  type Movimiento,
  type Nomina,
  type TipoNomina,
} from '../tipos/dinero';
import { diceBizum } from './finanzas/concepto';
import { porCientoFino, suma } from './finanzas/importes';

export const ET_TIPO_NOMINA: Readonly<Record<TipoNomina, string>> = {
  ordinaria: 'Nómina',
  extra: 'Paga extra',
  atrasos: 'Atrasos',
  social: 'Acción social',
};

export const nombreTipoNomina = (tipo: string | null | undefined): string =>
  tipo && Object.hasOwn(ET_TIPO_NOMINA, tipo) ? ET_TIPO_NOMINA[tipo as TipoNomina] : ET_TIPO_NOMINA.ordinaria;

/** At most one a month. The others are told apart by their net. */
const UNICA_POR_MES: ReadonlySet<TipoNomina> = new Set(['ordinaria', 'extra']);

const tipoDe = (n: Pick<Nomina, 'tipo'>): TipoNomina => n.tipo || 'ordinaria';
const netoDe = (n: CifrasNomina): number => Number(n.netoCents) || 0;

export const esOrdinaria = (n: Pick<Nomina, 'tipo'> | null | undefined): boolean =>
  !n || tipoDe(n) === 'ordinaria';

export const SIN_COTIZACION = 'no encuentro la cotización a la Seguridad Social ni la mutualidad';
/** What did not add up. An extra pay has no contributions of its own: they are spread over the year. */
export const dudasDe = ({ dudas, tipo }: Pick<Nomina, 'dudas' | 'tipo'>): string[] =>
  (dudas ?? []).filter(duda => !(tipo === 'extra' && duda === SIN_COTIZACION));

/** By how much the gross less what is deducted is not the net: one of the three was misread then. */
export const descuadreDe = ({ brutoCents, deduccionesCents, netoCents }: CifrasNomina): number =>
  brutoCents == null || deduccionesCents == null || netoCents == null
    ? 0
    : Math.abs(brutoCents - deduccionesCents - netoCents);

/** Only those whose gross was read: beside a net alone it would look like money given back. */
export const conBruto = (nominas: Lista<Nomina>): Nomina[] =>
  presentes(nominas).filter(n => Number(n.brutoCents) > 0);

type Pagada = Pick<Nomina, 'netoCents' | 'pago' | 'fecha' | 'mes' | 'periodo'>;

/** The confirmed incomes near the pay date; without one, in the payslip's month. */
function ingresosCerca(nomina: Pagada, movimientos: Lista<Movimiento>, dias: number): Movimiento[] {
  const dia = nomina.pago || nomina.fecha;
  return presentes(movimientos).filter(m => {
    if (!(m.cents > 0) || m.provisional) return false;
    if (dia) return Math.abs(difDias(dia, m.fecha)) <= dias;
    return !nomina.mes || mesDeISO(m.fecha) === nomina.mes;
  });
}

const lejosDe = (nomina: Pagada, m: Movimiento): number => {
  const dia = nomina.pago || nomina.fecha;
  return dia ? Math.abs(difDias(dia, m.fecha)) : 0;
};

interface Busqueda {
  dias?: number;
  tolerancia?: number;
  excluir?: Iterable<string>;
}

/** The bank income that is this payslip's. */
export function casarNomina(
  nomina: Pagada,
  movimientos: Lista<Movimiento>,
  { dias = 7, tolerancia = 0.01, excluir = [] }: Busqueda = {},
): { mov: Movimiento; exacto: boolean } | null {
  const neto = netoDe(nomina);
  if (!(neto > 0)) return null;
  const fuera = new Set(excluir);
  const dif = (m: Movimiento): number => Math.abs(m.cents - neto);
  const [mov] = ingresosCerca(nomina, movimientos, dias)
    .filter(m => !fuera.has(m.id) && dif(m) <= Math.max(100, neto * tolerancia))
    .sort((a, b) => dif(a) - dif(b) || lejosDe(nomina, a) - lejosDe(nomina, b));
  return mov ? { mov, exacto: mov.cents === neto } : null;
}

/** Some are paid well into the next month, others before Christmas or on the 20th, and their payslip does not say so. */
export function cobroDe(nomina: Pagada, movimientos: Lista<Movimiento>, busqueda: Busqueda = {}) {
  const suyo = casarNomina(nomina, movimientos, busqueda);
  const dia = nomina.pago || nomina.fecha;
  if (suyo || !dia || dia !== nomina.periodo?.a) return suyo;
  const otroDia = casarNomina(nomina, movimientos, { ...busqueda, dias: 15 });
  return otroDia?.exacto ? otroDia : null;
}

/** Whether an income may be its pay: a salary is; no friend's bizum, nor what one moved oneself or is of another size. */
export function puedeSerElPago({ netoCents, brutoCents }: CifrasNomina, m: Movimiento): boolean {
  const dice = Number(netoCents || brutoCents) || m.cents;
  return m.sub === 'nomina' || (!diceBizum(m) && !m.parAuto && m.cents * 2 >= dice && m.cents <= dice * 2);
}

/** The income of the pay date even when the amounts differ. It only proposes. */
export function pagoDeLaNomina(
  nomina: Pagada,
  movimientos: Lista<Movimiento>,
  { dias = 7 }: { dias?: number } = {},
): { mov: Movimiento; cuadra: boolean; diferencia: Centimos } | null {
  const casada = cobroDe(nomina, movimientos, { dias });
  if (casada) return { mov: casada.mov, cuadra: true, diferencia: centimos(0) };
  if (!nomina.pago && !nomina.fecha && !nomina.mes) return null;
  const cerca = ingresosCerca(nomina, movimientos, dias);
  const deSueldo = cerca.filter(m => m.sub === 'nomina');
  const [mov] = (deSueldo.length ? deSueldo : cerca).sort(
    (a, b) => lejosDe(nomina, a) - lejosDe(nomina, b) || b.cents - a.cents,
  );
  return mov ? { mov, cuadra: false, diferencia: centimos(mov.cents - netoDe(nomina)) } : null;
}

const letras = (texto: string | null | undefined): string => sinTildes(texto).replace(/[^a-z0-9]/g, '');
/** A name may have been read, or written, cut short. Without both names, the job and the net tell two employers. */
function otraEmpresa(a: Nomina, b: Nomina): boolean {
  const [una, otra] = [letras(a.empresa), letras(b.empresa)];
  return una && otra
    ? !una.includes(otra) && !otra.includes(una)
    : netoDe(a) !== netoDe(b) && letras(a.empresa || a.puesto) !== letras(b.empresa || b.puesto);
}

/** Some are paid by the fortnight, or leave and come back within the month. */
const acabaAntes = (a: Nomina, b: Nomina): boolean =>
  !!a.periodo?.a && !!b.periodo?.de && mesDeISO(b.periodo.de) === a.mes && a.periodo.a < b.periodo.de;

/** Whether one is the other, read or corrected anew. */
const esLaMisma = (n: Nomina, nueva: Nomina): boolean =>
  Boolean(nueva.id && n.id === nueva.id) ||
  (n.mes === nueva.mes &&
    tipoDe(n) === tipoDe(nueva) &&
    (UNICA_POR_MES.has(tipoDe(n)) || netoDe(n) === netoDe(nueva)) &&
    !otraEmpresa(n, nueva) &&
    !acabaAntes(n, nueva) &&
    !acabaAntes(nueva, n));

/** The stored payslip that this one corrects. */
export const nominaQueCorrige = (nominas: Lista<Nomina>, nueva: Nomina): Nomina | undefined =>
  presentes(nominas).find(n => nueva.id && n.id === nueva.id) ??
  presentes(nominas).find(n => esLaMisma(n, nueva));

/** The list with the payslip in it, in place of the one it corrects. */
export const guardarNomina = (nominas: Lista<Nomina>, nueva: Nomina): Nomina[] =>
  [...presentes(nominas).filter(n => !esLaMisma(n, nueva)), nueva].sort(
    (a, b) =>
      compara(a.mes ?? '', b.mes ?? '') || compara(a.tipo || '~', b.tipo || '~') || netoDe(a) - netoDe(b),
  );

/** The IRPF rate of the latest earlier ordinary payslip. */
export function irpfDeLaAnterior(
  nomina: Pick<Nomina, 'mes'>,
  nominas: Lista<Nomina>,
): { pct: number; mes: string } | null {
  const { mes } = nomina;
  if (!mes) return null;
  const [ultima] = presentes(nominas)
    .filter(
      n =>
        n.mes && n.mes < mes && esOrdinaria(n) && Number.isFinite(Number(n.irpfPct)) && Number(n.irpfPct) > 0,
    )
    .sort((a, b) => compara(b.mes!, a.mes!));
  return ultima ? { pct: Number(ultima.irpfPct), mes: ultima.mes! } : null;
}

function sumas(nominas: readonly Nomina[]) {
  const de = (clave: keyof CifrasNomina): Centimos => suma(nominas, n => n[clave]);
  const bruto = de('brutoCents');
  const neto = de('netoCents');
  const irpf = de('irpfCents');
  return {
    n: nominas.length,
    bruto,
    neto,
    irpf,
    ss: de('ssCents'),
    mutualidad: de('mutualidadCents'),
    extras: nominas.filter(n => !esOrdinaria(n)).length,
    pctIrpf: porCientoFino(irpf, bruto),
    pctTotal: porCientoFino(bruto - neto, bruto),
  };
}

export type ResumenNominas = ReturnType<typeof sumas>;

export function resumenVentana(
  nominas: Lista<Nomina>,
  hasta: string,
  meses = 12,
): (ResumenNominas & { desde: string; hasta: string; meses: number; ordinarias: number }) | null {
  const fin = mesDeISO(hasta);
  const desde = mesMenos(fin, meses - 1);
  const delTramo = presentes(nominas).filter(n => n.mes && n.mes >= desde && n.mes <= fin);
  if (!delTramo.length) return null;
  const total = sumas(delTramo);
  const conNomina = new Set(delTramo.map(n => n.mes)).size;
  return { desde, hasta: fin, meses: conNomina, ordinarias: total.n - total.extras, ...total };
}

export function resumenAnual<A extends string | number>(
  nominas: Lista<Nomina>,
  anio: A,
): (ResumenNominas & { anio: A }) | null {
  const delAnio = presentes(nominas).filter(n => n.mes?.startsWith(String(anio)));
  return delAnio.length ? { anio, ...sumas(delAnio) } : null;
}

export interface PuntoNominas {
  mes: string;
  bruto: Centimos | null;
  neto: Centimos | null;
  irpf: Centimos | null;
  /** Social security plus mutual fund. */
  ss: Centimos | null;
  n: number;
  pct: number | null;
}

export const serieNominas = (nominas: Lista<Nomina>, hasta: string, meses = 12): PuntoNominas[] =>
  mesesHasta(hasta, meses).map(mes => {
    const delMes = presentes(nominas).filter(n => n.mes === mes);
    if (!delMes.length) return { mes, bruto: null, neto: null, irpf: null, ss: null, n: 0, pct: null };
    const { bruto, neto, irpf, ss, mutualidad, n, pctTotal } = sumas(delMes);
    // What no payslip tells is a gap, and so is a gross that one of them lacks.
    const dicen = (...campos: (keyof CifrasNomina)[]) =>
      delMes.some(x => campos.some(campo => x[campo] != null));
    const entero = conBruto(delMes).length === n;
    return {
      mes,
      bruto: entero ? bruto : null,
      neto,
      irpf: dicen('irpfCents') ? irpf : null,
      ss: dicen('ssCents', 'mutualidadCents') ? centimos(ss + mutualidad) : null,
      n,
      pct: entero ? pctTotal : null,
    };
  });

/** Rolling sums; a window that lacks a month gives none. */
export const sumaMovil = (
  nominas: Lista<Nomina>,
  hasta: string,
  {
    meses = 12,
    ventana = 12,
    clave = 'brutoCents',
  }: { meses?: number; ventana?: number; clave?: keyof CifrasNomina } = {},
): { mes: string; cents: Centimos | null; cubiertos: number }[] =>
  mesesHasta(hasta, meses).map(mes => {
    const desde = mesMenos(mes, ventana - 1);
    const delTramo = presentes(nominas).filter(n => n.mes && n.mes >= desde && n.mes <= mes);
    const cubiertos = new Set(delTramo.map(n => n.mes)).size;
    return { mes, cents: cubiertos >= ventana ? suma(delTramo, n => n[clave]) : null, cubiertos };
  });
