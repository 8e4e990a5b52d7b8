// The arithmetic of the ledger by month. A month in which no movement falls has no data: null, never zero.

import { type Lista, porClave, porFecha, presentes } from '../../listas';
import { mesDeISO, mesesHasta, mesMenos } from '../../meses';
import { compara } from '../../orden';
import { type Categoria, type Centimos, centimos, type Movimiento } from '../../tipos/dinero';
import {
  centsDeLado,
  haCaducado,
  type Lado,
  ladoDe,
  mapaSubs,
  padreDe,
  SIN_CAT,
  type Subs,
  subDe,
} from './catalogo';
import { huellaDe } from './concepto';
import type { Punto } from './evolucion';
import { mediana, porCiento, redondea, suma } from './importes';

export interface ResumenMes {
  mes: string;
  n: number;
  ingresos: Centimos;
  gastos: Centimos;
  /** Net money set aside to invest. */
  aInvertir: Centimos;
  interno: Centimos;
  ahorro: Centimos;
  ingresosFijos: Centimos;
  ingresosVariables: Centimos;
  /** Whole percent; what is set aside to invest counts as saved. */
  tasa: number | null;
}

/** No savings rate below this is told by its figure: before the salary comes, it is minus thousands per cent. */
export const TASA_MINIMA = -100;

type Vacio<T> = { [K in keyof T]: null };
/** A month summary, or its nulls when the month has no data. */
export type FilaMes = ResumenMes | ({ mes: string; n: 0 } & Vacio<Omit<ResumenMes, 'mes' | 'n'>>);

type ConHuella = Lista<{ huella: string }>;

const delMes = (movimientos: Lista<Movimiento>, mes: string): Movimiento[] =>
  presentes(movimientos).filter(m => mesDeISO(m.fecha) === mes);

function resume(movs: readonly Movimiento[], mes: string, subs: Subs, fijos?: ConHuella): ResumenMes {
  const huellas = new Set(fijos?.map(f => f.huella));
  let [n, ingresos, gastos, aInvertir, interno, ingresosFijos] = [0, 0, 0, 0, 0, 0];
  for (const m of movs) {
    if (haCaducado(m)) continue;
    n++;
    const sub = subDe(m, subs);
    const cents = m.cents ?? 0;
    if (sub?.interno) interno += Math.abs(cents);
    else if (sub?.traspaso) aInvertir -= cents;
    else {
      const lado = ladoDe(m, subs);
      if (lado === 'sale') gastos += centsDeLado(m, lado);
      if (lado !== 'entra') continue;
      ingresos += cents;
      if (huellas.size && huellas.has(huellaDe(m.concepto))) ingresosFijos += cents;
    }
  }
  return {
    mes,
    n,
    ingresos: centimos(ingresos),
    gastos: centimos(gastos),
    aInvertir: centimos(aInvertir),
    interno: centimos(interno),
    ahorro: centimos(ingresos - gastos - aInvertir),
    ingresosFijos: centimos(ingresosFijos),
    ingresosVariables: centimos(ingresos - ingresosFijos),
    tasa: ingresos > 0 ? porCiento(ingresos - gastos, ingresos) : null,
  };
}

export const resumenMes = (
  movimientos: Lista<Movimiento>,
  mes: string,
  cats: Lista<Categoria>,
  { fijos }: { fijos?: ConHuella } = {},
): ResumenMes => resume(delMes(movimientos, mes), mes, mapaSubs(cats), fijos);

export function evolucion(
  movimientos: Lista<Movimiento>,
  hasta: string,
  meses = 6,
  cats: Lista<Categoria> = [],
): FilaMes[] {
  const subs = mapaSubs(cats);
  const pedidos = mesesHasta(hasta, meses);
  const recientes = presentes(movimientos).filter(m => m.fecha >= pedidos[0]!);
  const porMes = porClave(recientes, m => mesDeISO(m.fecha));
  return pedidos.map(mes => {
    const fila = resume(porMes.get(mes) ?? [], mes, subs);
    if (fila.n) return fila;
    return {
      mes,
      n: 0,
      ingresos: null,
      gastos: null,
      aInvertir: null,
      interno: null,
      ahorro: null,
      ingresosFijos: null,
      ingresosVariables: null,
      tasa: null,
    };
  });
}

const tieneDatos = (fila: FilaMes): fila is ResumenMes => fila.n > 0;

/** The rows of a run that have data and an income. */
export const conIngresos = (filas: readonly FilaMes[]): ResumenMes[] =>
  filas.filter(tieneDatos).filter(f => f.ingresos > 0);

export interface FilaFlujo {
  mes: string;
  entra: Centimos | null;
  sale: Centimos | null;
  invertido: Centimos | null;
  /** Income minus spending; what was set aside to invest is not taken off. */
  ahorro: Centimos | null;
  /** What stayed in the current accounts. */
  neto: Centimos | null;
}

export const flujoNeto = (
  movimientos: Lista<Movimiento>,
  hasta: string,
  meses = 12,
  cats: Lista<Categoria> = [],
): FilaFlujo[] =>
  evolucion(movimientos, hasta, meses, cats).map(f => ({
    mes: f.mes,
    entra: f.ingresos,
    sale: f.gastos,
    invertido: f.aInvertir,
    ahorro: tieneDatos(f) ? centimos(f.ingresos - f.gastos) : null,
    neto: f.ahorro,
  }));

export const tasaAhorro = (
  movimientos: Lista<Movimiento>,
  hasta: string,
  meses = 12,
  cats: Lista<Categoria> = [],
): Punto[] => evolucion(movimientos, hasta, meses, cats).map(f => [f.mes, f.tasa]);

const porCents = (a: { cents: number }, b: { cents: number }): number => b.cents - a.cents;

export function ingresosMes(
  movimientos: Lista<Movimiento>,
  mes: string,
  cats: Lista<Categoria>,
  { fijos }: { fijos?: ConHuella } = {},
) {
  const subs = mapaSubs(cats);
  const movs = delMes(movimientos, mes);
  const { ingresos, n, ingresosFijos, ingresosVariables } = resume(movs, mes, subs, fijos);
  const entran = movs.filter(m => ladoDe(m, subs) === 'entra');
  const porSub = [...porClave(entran, m => m.sub || SIN_CAT.id)]
    .map(([id, deLaSub]) => ({
      id,
      nombre: subs.get(id)?.nombre ?? SIN_CAT.nombre,
      cents: suma(deLaSub, m => m.cents),
      n: deLaSub.length,
    }))
    .sort(porCents);
  return { mes, total: ingresos, n, fijos: ingresosFijos, variables: ingresosVariables, porSub };
}

export interface TotalCategoria {
  id: string;
  nombre: string;
  icono: string;
  cents: Centimos;
  n: number;
  /** Whole percent of the side's total. */
  parte: number;
  sub: { id: string; nombre: string; cents: Centimos }[];
}

export function porCategoria(
  movimientos: Lista<Movimiento>,
  desde: string,
  hasta: string,
  cats: Lista<Categoria>,
  { signo = '-' }: { signo?: string } = {},
): TotalCategoria[] {
  const subs = mapaSubs(cats);
  const lado: Lado = signo === '+' ? 'entra' : 'sale';
  const delLado = presentes(movimientos).filter(
    m => m.fecha && m.fecha >= desde && m.fecha <= hasta && ladoDe(m, subs) === lado,
  );
  const importe = (m: Movimiento): Centimos => centsDeLado(m, lado);
  const total = suma(delLado, importe);
  return [...porClave(delLado, m => padreDe(m, subs).padre)]
    .map(([id, movs]) => {
      const { padreNombre, icono } = padreDe(movs[0]!, subs);
      const cents = suma(movs, importe);
      const sub = [...porClave(movs, m => m.sub || SIN_CAT.id)]
        .map(([s, l]) => ({ id: s, nombre: subs.get(s)?.nombre ?? SIN_CAT.nombre, cents: suma(l, importe) }))
        .sort(porCents);
      const parte = total ? porCiento(cents, total) : 0;
      return { id, nombre: padreNombre, icono, cents, n: movs.length, parte, sub };
    })
    .sort(porCents);
}

export interface ComparaCategoria {
  id: string;
  nombre: string;
  icono: string;
  cents: Centimos;
  media: Centimos | null;
  dif: Centimos | null;
  parte: number | null;
  refs: number;
}

/** The month's spending by category against the months before it. Refunds are left out of this one. */
export function comparaConMedia(
  movimientos: Lista<Movimiento>,
  mes: string,
  cats: Lista<Categoria>,
  { meses = 3 }: { meses?: number } = {},
): ComparaCategoria[] {
  const subs = mapaSubs(cats);
  const movs = presentes(movimientos);
  const hayDatos = new Set(movs.map(m => mesDeISO(m.fecha)));
  const mirados = new Set([mes, ...mesesHasta(mesMenos(mes, 1), meses).filter(m => hayDatos.has(m))]);
  const refs = mirados.size - 1;
  const gastos = movs
    .filter(m => mirados.has(mesDeISO(m.fecha)))
    .filter(m => {
      const sub = subDe(m, subs);
      return sub && sub.signo !== '+' && !sub.traspaso && m.cents < 0;
    });
  return [...porClave(gastos, m => subDe(m, subs)!.padre)]
    .map(([id, delPadre]) => {
      const { padreNombre, icono } = subDe(delPadre[0]!, subs)!;
      const total = -suma(delPadre, m => m.cents);
      const cents = centimos(0 - suma(delPadre, m => (mesDeISO(m.fecha) === mes ? m.cents : 0)));
      const media = refs >= 2 ? centimos(redondea((total - cents) / refs)) : null;
      return {
        id,
        nombre: padreNombre,
        icono,
        cents,
        media,
        dif: media === null ? null : centimos(cents - media),
        parte: media ? porCiento(cents - media, media) : null,
        refs,
      };
    })
    .sort(porCents);
}

/** The months of a strip around the chosen one, with later ones to return to while there are any. */
export function ventanaMeses(
  elegido: string,
  ultimo = '',
  { n = 6, margen = 2 }: { n?: number; margen?: number } = {},
): string[] {
  const lejos = mesMenos(elegido, -margen);
  const fin = ultimo && ultimo < lejos ? ultimo : lejos;
  return mesesHasta(fin < elegido ? elegido : fin, n);
}

export interface GrupoMes {
  mes: string;
  movs: Movimiento[];
  n: number;
  cents: Centimos;
}

/** The movements of a subcategory, or of a whole parent when the catalogue is given, month by month. */
export function movimientosDe(
  movimientos: Lista<Movimiento>,
  id: string,
  { orden = 'fecha', cats = [] }: { orden?: string; cats?: Lista<Categoria> } = {},
): GrupoMes[] {
  const ids = new Set([id]);
  for (const s of mapaSubs(cats).values()) if (s.padre === id) ids.add(s.id);
  const deLaCategoria = presentes(movimientos).filter(m => m.sub && ids.has(m.sub));
  const ordena =
    orden === 'importe'
      ? (a: Movimiento, b: Movimiento) => Math.abs(b.cents) - Math.abs(a.cents)
      : (a: Movimiento, b: Movimiento) => porFecha(b, a);
  return [...porClave(deLaCategoria, m => mesDeISO(m.fecha))]
    .map(([mes, movs]) => ({ mes, movs: movs.sort(ordena), n: movs.length, cents: suma(movs, m => m.cents) }))
    .sort((a, b) => compara(b.mes, a.mes));
}

export interface MesAnomalo {
  mes: string;
  ingresos: Centimos;
  gastos: Centimos;
  porque: string;
}

export function mesesAnomalos(
  movimientos: Lista<Movimiento>,
  hasta: string,
  cats: Lista<Categoria>,
  { meses = 18, factor = 3 }: { meses?: number; factor?: number } = {},
): MesAnomalo[] {
  const filas = evolucion(movimientos, hasta, meses, cats).filter(tieneDatos);
  if (filas.length < 3) return [];
  const normalEntra = mediana(filas.map(f => f.ingresos));
  const normalSale = mediana(filas.map(f => f.gastos));
  return filas.flatMap(({ mes, ingresos, gastos }) => {
    const entra = ingresos > normalEntra * factor;
    const sale = gastos > normalSale * factor;
    if (!(entra && normalEntra > 0) && !(sale && normalSale > 0)) return [];
    const porque =
      entra && sale
        ? 'entra y sale mucho más de lo normal: huele a traspasos entre cuentas o a operaciones del bróker'
        : entra
          ? 'entra mucho más de lo normal'
          : 'sale mucho más de lo normal';
    return [{ mes, ingresos, gastos, porque }];
  });
}
