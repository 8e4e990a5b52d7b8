// The household's wealth month by month. Every estimated point says so, and a month without data stays a gap.

import { difDias } from '../../fechas';
import { type Lista, porClave, porIso, presentes } from '../../listas';
import { mesDeISO, mesesEntre, mesMenos } from '../../meses';
import {
  type Categoria,
  type Centimos,
  type ClaseActivo,
  centimos,
  type Instantanea,
  type Movimiento,
  type Posicion,
} from '../../tipos/dinero';
import { enCents, porCiento, redondea, suma } from './importes';
import { flujoNeto } from './meses';

/** The class that absorbs what is saved, and the one that no flow follows. */
const LIQUIDA = 'efectivo';
const INMUEBLE = 'inmueble';

type Clases = Record<string, Centimos>;

export interface PuntoPatrimonio {
  iso: string;
  total: Centimos | null;
  clases?: Clases | null;
  invertido?: Centimos;
  auto?: boolean;
  /** Computed, not photographed. */
  estimado?: boolean;
  /** A gap: no snapshot and no movements that month. */
  sinDatos?: boolean;
  /** The class split was borrowed from the nearest snapshot that has one. */
  heredado?: boolean;
}

const sumaClases = (clases: Clases): Centimos => suma(Object.values(clases), c => c);
const hayClases = (clases: Clases | null | undefined): clases is Clases =>
  Boolean(clases && Object.keys(clases).length);
const esNumero = (x: unknown): boolean => x != null && x !== '' && Number.isFinite(Number(x));

/** Class ids that what is set aside to invest goes to. */
const invertibles = (clases: Lista<ClaseActivo>): Set<string> =>
  new Set((clases ?? []).map(c => c.id).filter(id => id !== LIQUIDA && id !== INMUEBLE));

const pesosDe = (composicion: Clases, ids: ReadonlySet<string>): [string, number][] =>
  Object.entries(composicion).filter(([id, cents]) => ids.has(id) && cents > 0);

/** Moves a composition by one month's flow: forwards with `signo` 1, backwards with -1. */
function mueve(
  composicion: Clases,
  flujo: { ahorro: number; invertido: number | null },
  pesos: readonly [string, number][],
  signo: 1 | -1,
): Clases {
  const invertido = flujo.invertido ?? 0;
  const peso = suma(pesos, ([, p]) => p);
  const nueva: Clases = { ...composicion };
  const mete = (id: string, cents: number): void => {
    nueva[id] = centimos((nueva[id] ?? 0) + signo * cents);
  };
  mete(LIQUIDA, flujo.ahorro - invertido);
  if (peso > 0 && invertido) for (const [id, p] of pesos) mete(id, redondea((invertido * p) / peso));
  return nueva;
}

export interface GrupoPatrimonio {
  id: string;
  nombre: string;
  icono?: string;
  riesgo: number;
  cents: Centimos;
  n: number;
  parte: number;
}

export function patrimonio(
  posiciones: Lista<Posicion>,
  clases: Lista<ClaseActivo>,
): { total: Centimos; clases: GrupoPatrimonio[] } {
  const abiertas = presentes(posiciones).filter(p => !p.cerrada);
  const catalogo = new Map((clases ?? []).map(c => [c.id, c]));
  const total = suma(abiertas, p => p.cents);
  const grupos = [...porClave(abiertas, p => p.clase || 'otro')]
    .map(([id, deLaClase]) => {
      const clase = catalogo.get(id);
      const cents = suma(deLaClase, p => p.cents);
      return {
        id,
        nombre: clase?.nombre ?? id,
        icono: clase?.icono,
        riesgo: clase?.riesgo ?? 2,
        cents,
        n: deLaClase.length,
        parte: total ? porCiento(cents, total) : 0,
      };
    })
    .sort((a, b) => b.cents - a.cents);
  return { total, clases: grupos };
}

/** The last one of each month, months ascending. */
export const unaPorMes = <P extends { iso: string }>(fotos: Lista<P>): P[] => [
  ...new Map(
    presentes(fotos)
      .filter(f => f.iso)
      .sort(porIso)
      .map(f => [mesDeISO(f.iso), f]),
  ).values(),
];

/**
 * The list with this snapshot in it: one a day, by day. Beyond `tope`, those that are not the last of their month go
 * first: a month of daily ones must not push the years out.
 */
export function apuntaFoto(fotos: Lista<Instantanea>, foto: Instantanea, tope = 60): Instantanea[] {
  const lista = [...presentes(fotos).filter(f => f.iso !== foto.iso), foto].sort(porIso);
  while (lista.length > tope) {
    const deMas = lista.findIndex((f, i) => mesDeISO(f.iso) === mesDeISO(lista[i + 1]?.iso));
    lista.splice(Math.max(0, deMas), 1);
  }
  return lista;
}

export function evolucionPatrimonio<P extends { iso: string; total: Centimos | null }>(
  instantaneas: Lista<P>,
  meses = 12,
): { fotos: P[]; dif: Centimos | null; parte: number | null } {
  const fotos = unaPorMes(presentes(instantaneas).filter(f => esNumero(f.total))).slice(-meses);
  if (fotos.length < 2) return { fotos, dif: null, parte: null };
  const [a, b] = [Number(fotos[0]!.total), Number(fotos.at(-1)!.total)];
  return { fotos, dif: centimos(b - a), parte: a ? porCiento(b - a, Math.abs(a)) : null };
}

export function frescuraPatrimonio(
  instantaneas: Lista<{ iso: string }>,
  hoy: string,
): { ultima: string | null; dias: number | null; toca: boolean } {
  const ultima = presentes(instantaneas)
    .map(f => f.iso)
    .filter(Boolean)
    .sort()
    .at(-1);
  if (!ultima) return { ultima: null, dias: null, toca: true };
  const dias = difDias(ultima, hoy);
  return { ultima, dias, toca: dias >= 30 };
}

/**
 * Walks the months backwards from the newest, each step undoing that month's flow. Months without data at the
 * near end are passed over with the same value; a gap further back, or a value that cannot be, ends the walk.
 */
function haciaAtras<V, F extends { ahorro: Centimos | null }, R>(
  filas: readonly F[],
  inicio: V,
  fila: (flujo: F, valor: V) => R,
  anterior: (flujo: F & { ahorro: Centimos }, valor: V, i: number) => V | null,
): R[] {
  const salida: R[] = [];
  let valor = inicio;
  let andando = false;
  for (let i = filas.length - 1; i >= 0; i--) {
    const flujo = filas[i]!;
    salida.unshift(fila(flujo, valor));
    if (flujo.ahorro === null) {
      if (andando) break;
      continue;
    }
    andando = true;
    const previo = anterior(flujo as F & { ahorro: Centimos }, valor, i);
    if (previo === null) break;
    valor = previo;
  }
  return salida;
}

export interface MesReconstruido {
  mes: string;
  cents: Centimos;
  estimado: true;
}

/** The wealth at the end of each month, back from a known total with each month's savings. */
export function reconstruirPatrimonio(
  totalHoy: number | null | undefined,
  movimientos: Lista<Movimiento>,
  hasta: string,
  meses = 24,
  cats: Lista<Categoria> = [],
): MesReconstruido[] {
  if (!esNumero(totalHoy)) return [];
  return haciaAtras(
    flujoNeto(movimientos, hasta, meses, cats),
    enCents(totalHoy),
    ({ mes }, cents): MesReconstruido => ({ mes, cents, estimado: true }),
    ({ ahorro }, cents) => (cents - ahorro < 0 ? null : centimos(cents - ahorro)),
  );
}

export interface ValoresPorMes {
  clases: readonly string[];
  porMes: Readonly<Record<string, Readonly<Record<string, number>>>>;
  /** What one's accounts paid for them that month: it is no saving, and it was cash before. */
  pagado?: Readonly<Record<string, number>>;
}

export interface MesReconstruidoPorClase {
  mes: string;
  clases: Clases;
  total: Centimos;
  estimado: true;
}

/** The same by asset class; classes with dated lots follow their own month-end values. */
export function reconstruirPorClase(
  foto: Pick<PuntoPatrimonio, 'total' | 'clases'> | null | undefined,
  movimientos: Lista<Movimiento>,
  hasta: string,
  meses: number,
  cats: Lista<Categoria>,
  clases: Lista<ClaseActivo>,
  { valores = null }: { valores?: ValoresPorMes | null } = {},
): MesReconstruidoPorClase[] {
  if (!foto?.clases || !esNumero(foto.total)) return [];
  const inicio = foto.clases;
  const filas = flujoNeto(movimientos, hasta, meses, cats);
  const valorEn = (mes: string | undefined, id: string): number =>
    (mes && Number(valores?.porMes[mes]?.[id])) || 0;

  const factores = new Map<string, number>();
  for (const id of valores?.clases ?? []) {
    const bruto = valorEn(filas.at(-1)?.mes, id);
    const real = Number(inicio[id]) || 0;
    if (bruto > 0 && real > 0) factores.set(id, real / bruto);
  }
  const pesos = pesosDe(inicio, invertibles(clases)).filter(([id]) => !factores.has(id));

  return haciaAtras(
    filas,
    inicio,
    ({ mes }, actual): MesReconstruidoPorClase => ({
      mes,
      clases: { ...actual },
      total: sumaClases(actual),
      estimado: true,
    }),
    (flujo, actual, i) => {
      const previa = mueve(actual, flujo, pesos, -1);
      if (factores.size) previa[LIQUIDA] = centimos(previa[LIQUIDA]! + (valores?.pagado?.[flujo.mes] ?? 0));
      for (const [id, factor] of factores) {
        previa[id] = centimos(redondea(valorEn(filas[i - 1]?.mes, id) * factor));
      }
      return Object.values(previa).some(c => c < 0) ? null : previa;
    },
  );
}

/** One point for each month, those between two snapshots estimated with their flows. */
export function rellenarMesesPatrimonio(
  instantaneas: Lista<Instantanea>,
  movimientos: Lista<Movimiento>,
  cats: Lista<Categoria>,
  clases: Lista<ClaseActivo>,
): PuntoPatrimonio[] {
  const fotos = unaPorMes(instantaneas);
  const ids = invertibles(clases);
  return fotos.flatMap((foto, i): PuntoPatrimonio[] => {
    const siguiente = fotos[i + 1];
    const huecos = siguiente ? mesesEntre(foto.iso, siguiente.iso) - 1 : 0;
    if (huecos < 1) return [foto];
    const ultimo = mesMenos(mesDeISO(siguiente!.iso), 1);
    let total = Number(foto.total) || 0;
    let composicion = hayClases(foto.clases) ? foto.clases : null;
    const pesos = composicion ? pesosDe(composicion, ids) : [];
    let roto = false;
    const estimados = flujoNeto(movimientos, ultimo, huecos, cats).map((flujo): PuntoPatrimonio => {
      const iso = `${flujo.mes}-28`;
      roto ||= flujo.ahorro === null;
      if (roto || flujo.ahorro === null) {
        return { iso, total: null, clases: null, estimado: true, sinDatos: true };
      }
      total += flujo.ahorro;
      if (composicion) composicion = mueve(composicion, { ...flujo, ahorro: flujo.ahorro }, pesos, 1);
      return {
        iso,
        total: centimos(total),
        ...(composicion ? { clases: composicion } : {}),
        estimado: true,
      };
    });
    return [foto, ...estimados];
  });
}

/** Gives the points without a class split that of the nearest one that has it. */
export function heredarDesglose<P extends PuntoPatrimonio>(puntos: Lista<P>): P[] {
  const lista = presentes(puntos);
  const conClases = lista.filter(p => hayClases(p.clases));
  return lista.map(punto => {
    if (hayClases(punto.clases) || !esNumero(punto.total) || !conClases.length) return punto;
    const lejos = (p: P): number => Math.abs(difDias(p.iso, punto.iso));
    const referencia = conClases.reduce((mejor, p) => (lejos(p) < lejos(mejor) ? p : mejor)).clases!;
    const total = sumaClases(referencia);
    if (!total) return punto;
    const clases = Object.fromEntries(
      Object.entries(referencia).map(([id, c]) => [id, centimos(redondea((punto.total! * c) / total))]),
    );
    return { ...punto, clases, heredado: true };
  });
}
