// What comes back every week, every so many months or every year, found from the movements alone.

import { difDias } from '../../fechas';
import { type Lista, porClave, porFecha, presentes } from '../../listas';
import { mesDeISO, mesesEntre } from '../../meses';
import { type Centimos, centimos, type Movimiento, type Periodo } from '../../tipos/dinero';
import { huellaDe, normaliza, sacaEfectivo } from './concepto';
import { conceptoLimpio } from './conceptoLimpio';
import { mediana, porCiento, redondea, suma } from './importes';
import { deUnaVez, deUnMes } from './unPago';

/** How often a charge comes: the periods that one can choose, and those that only bills have. */
export type Ritmo = Periodo | 'bimestre' | 'semestre';

const RITMOS: { id: Ritmo; de: number; a: number; alAnio: number; vivo: number }[] = [
  { id: 'semana', de: 5, a: 9, alAnio: 52, vivo: 45 },
  { id: 'mes', de: 25, a: 35, alAnio: 12, vivo: 45 },
  { id: 'bimestre', de: 55, a: 65, alAnio: 6, vivo: 75 },
  { id: 'trimestre', de: 80, a: 100, alAnio: 4, vivo: 110 },
  // The two parts of a yearly tax may lie four months apart, and eight.
  { id: 'semestre', de: 125, a: 240, alAnio: 2, vivo: 250 },
  { id: 'anio', de: 350, a: 380, alAnio: 1, vivo: 400 },
];

/** A charge that comes more often is a shop rather than a bill, unless it hardly misses a week. */
const SALTO_MENSUAL = 25;

type RitmoLeido = Ritmo | null | undefined;
const datosDe = (ritmo: RitmoLeido) => RITMOS.find(r => r.id === ritmo) ?? RITMOS[1]!;

/** What an amount charged once each period costs in a year and in a month; without a period, monthly. */
export const alAnio = (cents: number, periodo: RitmoLeido): Centimos =>
  centimos(cents * datosDe(periodo).alAnio);
export const alMes = (cents: number, periodo: RitmoLeido): Centimos =>
  centimos(redondea(alAnio(cents, periodo) / 12));

export interface Recurrente {
  /** The fingerprint of its concept, or its whole name where others share that. */
  huella: string;
  concepto?: string;
  sub?: string;
  /** Positive. */
  cents: Centimos;
  veces: number;
  meses: number;
  ultimo: string;
  signo: '-' | '+';
  periodo: Ritmo | null;
  /** Still alive today. */
  vigente: boolean;
}

const UN_LUNES = '2001-01-01';
/** How many days after that Monday each of them lies, the first first. */
const enDias = (fechas: Iterable<string>): number[] =>
  [...new Set(fechas)].sort().map(dia => difDias(UN_LUNES, dia));

/** The usual number of days from one to the next; 0 when there are no two. */
const saltoDe = (dias: readonly number[]): number => mediana(dias.slice(1).map((dia, i) => dia - dias[i]!));
const ritmoDe = (salto: number): Ritmo | null =>
  RITMOS.find(({ de, a }) => salto >= de && salto <= a)?.id ?? null;

export const periodoDe = (fechas: Lista<string>): Ritmo | null =>
  ritmoDe(saltoDe(enDias(presentes(fechas).filter(Boolean))));

/** Whether four weeks of five, from the first day to the last, have one of them. */
function cadaSemana(dias: readonly number[]): boolean {
  const semanas = dias.map(dia => Math.floor(dia / 7));
  return new Set(semanas).size * 5 >= (semanas.at(-1)! - semanas[0]! + 1) * 4;
}

const A_PLAZOS: ReadonlySet<string | undefined> = new Set(['hipoteca', 'prestamos']);
/** The whole name of a charge, where others begin alike. */
export const nombreDe = ({ concepto }: Movimiento): string => normaliza(concepto && conceptoLimpio(concepto));

/** What only begins alike, as what one payment service charges for several, is not one bill. */
function deUnRecibo(movs: readonly Movimiento[]): readonly Movimiento[] {
  if (A_PLAZOS.has(movs[0]?.sub)) return movs;
  const delMes = deUnMes(movs);
  const esOtro = (m: Movimiento) => m.sub !== movs[0]!.sub || nombreDe(m) !== nombreDe(movs[0]!);
  return delMes === movs || movs.some(esOtro) ? movs : delMes;
}

/** The light and the gas of one company, or what a bank calls «dinero enviado a» each: by their whole names. */
function porSuNombre(movs: readonly Movimiento[]): [string, readonly Movimiento[]][] {
  const recibos = movs.filter(m => !segunSeCompre(m.sub));
  return [...porClave(recibos, nombreDe)].filter(([, suyos]) => suyos.length < movs.length);
}

/** The loans of one bank go by one name: where several are paid each month, each is known by its instalment. */
function porPrestamo(movs: readonly Movimiento[]): (readonly Movimiento[])[] {
  if (!A_PLAZOS.has(movs.at(-1)?.sub)) return [movs];
  const alMes = [...porClave(movs, m => mesDeISO(m.fecha)).values()].map(delMes => delMes.length);
  if (mediana(alMes) < 2) return [movs];
  return movs.reduce<Movimiento[][]>((prestamos, m) => {
    const suyo = prestamos.find(p => Math.abs(p.at(-1)!.cents - m.cents) * 100 <= Math.abs(m.cents) * 15);
    if (suyo) suyo.push(m);
    else prestamos.push([m]);
    return prestamos;
  }, []);
}

/** What is paid each time. Of two loans that are paid on one day, each is known by itself. */
const importesDe = (movs: readonly Movimiento[]): number[] =>
  (A_PLAZOS.has(movs.at(-1)?.sub) ? movs : deUnaVez(movs)).map(m => Math.abs(m.cents));

interface Opciones {
  minMeses?: number;
  tolerancia?: number;
  signo?: '-' | '+';
  /** Until when the account that paid a charge is known. */
  visto?: (m: Movimiento) => string;
  /** Charges that only begin alike, and do not come back as one, may each come back by its whole name. */
  porNombre?: boolean;
}

/** How the charges of one payee come back, the oldest first; null when they do not. */
function comoVuelven(
  huella: string,
  cargos: readonly Movimiento[],
  { minMeses, tolerancia, signo, visto }: Required<Omit<Opciones, 'porNombre'>>,
): Recurrente | null {
  const meses = new Set(cargos.map(m => mesDeISO(m.fecha))).size;
  // Cheap tests first: most shops are met in a month or two, or now and then.
  if (meses < Math.min(minMeses, 2)) return null;
  const movs = deUnRecibo(cargos);
  const dias = enDias(movs.map(m => m.fecha));
  const salto = saltoDe(dias);
  const periodo = ritmoDe(salto);
  const anual = periodo === 'anio';
  if (meses < minMeses && !anual) return null;
  const aMenudo = salto < SALTO_MENSUAL;
  if (aMenudo && !cadaSemana(dias)) return null;

  const cerca = (ref: number) => (cents: number) => Math.abs(cents - ref) / ref <= tolerancia;
  const ultimo = movs.at(-1)!;
  const importes = importesDe(movs);
  const normal = mediana(importes);
  const ultimos = importes.slice(-minMeses);
  const reciente = mediana(ultimos);
  const parecidos = importes.filter(cerca(normal)).length;
  const estable = parecidos >= Math.max(minMeses, Math.ceil((importes.length * 3) / 5));
  // Keeps a charge whose price moved: its last ones agree among themselves.
  const cambiado = ultimos.length >= minMeses && ultimos.every(cerca(reciente));
  if (!estable && (aMenudo || !(cambiado || (anual && parecidos === importes.length)))) return null;

  return {
    huella,
    concepto: ultimo.concepto,
    sub: ultimo.sub,
    cents: cambiado ? reciente : normal,
    veces: movs.length,
    meses,
    ultimo: ultimo.fecha,
    signo,
    periodo,
    vigente: difDias(ultimo.fecha, visto(ultimo)) <= datosDe(periodo).vivo,
  };
}

/** Looks at one payee after the other, and stops after each: ten years hold twenty thousand charges. */
export function* buscaRecurrentes(
  movimientos: Lista<Movimiento>,
  hoy: string,
  { minMeses = 3, tolerancia = 0.15, signo = '-', visto = () => hoy, porNombre = false }: Opciones = {},
): Generator<void, Recurrente[]> {
  const lado = signo === '+' ? 1 : -1;
  const candidatos = presentes(movimientos).filter(m => m.fecha && m.cents * lado > 0);
  const grupos = porClave(candidatos, m => (sacaEfectivo(m) ? '' : huellaDe(m.concepto)));
  grupos.delete('');

  const halladas: Recurrente[] = [];
  const busca = (clave: string, cargos: readonly Movimiento[]): Recurrente[] =>
    porPrestamo(cargos).flatMap(
      suyos => comoVuelven(clave, suyos, { minMeses, tolerancia, signo, visto }) ?? [],
    );
  for (const [huella, cargos] of grupos) {
    yield;
    const juntos = busca(huella, cargos.sort(porFecha));
    const sueltos =
      juntos.length || !porNombre
        ? []
        : porSuNombre(cargos).flatMap(([nombre, suyos]) => busca(nombre, suyos));
    halladas.push(...juntos, ...sueltos);
  }
  return halladas.sort((a, b) => b.cents - a.cents);
}

/** The same in one go. */
export function recurrentes(...datos: Parameters<typeof buscaRecurrentes>): Recurrente[] {
  const busca = buscaRecurrentes(...datos);
  for (;;) {
    const { done, value } = busca.next();
    if (done) return value;
  }
}

export interface Subida extends Recurrente {
  antes: Centimos;
  ahora: Centimos;
  dif: Centimos;
  /** Whole percent of what it was. */
  parte: number;
  /** What the rise adds up to in a year. */
  alAnio: Centimos;
}

const COMPRAS: ReadonlySet<string | undefined> = new Set(
  'super mercado restaurante domicilio gasolina'.split(' '),
);
/** One buys more or less of it, and when one likes: a larger bill is no higher price. */
const segunSeCompre = (sub: string | undefined): boolean => COMPRAS.has(sub);

export function subidasDe(
  lista: Lista<Recurrente>,
  movimientos: Lista<Movimiento>,
  { minimo = 0.1 }: { minimo?: number } = {},
): Subida[] {
  const cargos = presentes(movimientos).filter(m => m.fecha && m.cents < 0);
  const porHuella = porClave(cargos, m => huellaDe(m.concepto));
  let porNombre: typeof porHuella | undefined;
  const cargosDe = (huella: string) =>
    porHuella.get(huella) ?? (porNombre ??= porClave(cargos, nombreDe)).get(huella) ?? [];
  return presentes(lista)
    .flatMap((r): Subida[] => {
      const importes = importesDe(deUnRecibo(cargosDe(r.huella).sort(porFecha)));
      if (!r.vigente || segunSeCompre(r.sub) || importes.length < 6) return [];
      const [viejos, nuevos] = [importes.slice(-6, -3), importes.slice(-3)];
      const [antes, ahora] = [mediana(viejos), mediana(nuevos)];
      // Where amounts come as they will, there is no price to rise.
      const deAcuerdo = (cobrados: readonly number[], ref: number) =>
        cobrados.filter(c => Math.abs(c - ref) * 100 <= ref * 15).length;
      if (deAcuerdo(viejos, antes) < 3 || deAcuerdo(nuevos, ahora) < 2) return [];
      const dif = centimos(ahora - antes);
      if (!antes || dif / antes < minimo) return [];
      return [{ ...r, antes, ahora, dif, parte: porCiento(dif, antes), alAnio: alAnio(dif, r.periodo) }];
    })
    .sort((a, b) => b.dif - a.dif);
}

/** The months from one to the next, of those that do not come in each. */
export const MESES_DEL_PERIODO: Readonly<Partial<Record<Ritmo, number>>> = {
  bimestre: 2,
  trimestre: 3,
  semestre: 6,
  anio: 12,
};
/** Whether the charge falls due in that month; monthly and weekly ones always do. */
export function caeEnMes(r: Pick<Recurrente, 'periodo' | 'ultimo'>, mes: string): boolean {
  const cada = r.periodo && MESES_DEL_PERIODO[r.periodo];
  if (!cada || !r.ultimo) return true;
  const van = mesesEntre(r.ultimo, mes);
  return van > 0 && van % cada === 0;
}

export const costeFijoMensual = (lista: Lista<Recurrente>): Centimos =>
  suma(
    presentes(lista).filter(r => r.vigente),
    r => alMes(r.cents, r.periodo),
  );

export const costeFijoAnual = (lista: Lista<Recurrente>): Centimos => centimos(costeFijoMensual(lista) * 12);
