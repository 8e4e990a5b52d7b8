// The three views of the long chart: all of it, where the money comes from, and where it goes.

import { type Lista, porClave, presentes } from '../../listas';
import type { Categoria, Movimiento, Nomina } from '../../tipos/dinero';
import { ladoDe, mapaSubs, padreDe, SIN_CAT } from '../finanzas/catalogo';
import {
  conResto,
  type Evolucion,
  evolucionPor,
  evolucionPorCategoria,
  mesesExtra,
  type Punto,
  type SerieCategoria,
  type Ventana,
  ventanaMovil,
} from '../finanzas/evolucion';
import { suma } from '../finanzas/importes';
import { type FilaFlujo, flujoNeto } from '../finanzas/meses';
import { apiladoConceptos, type Banda } from '../salario';
import { type SerieFlujo, totalDe, type VistaFlujo } from './series';

/** How a payslip's income arrives. */
export const SUB_NOMINA = 'nomina';
/** The key of the band that gathers the smallest ones. */
export const RESTO = '__resto';
const TOPE = 6;

/** Salary is what is filed as such, and what a payslip is linked to, whatever it is filed under. */
export function deSueldo(nominas: Lista<Nomina>): (m: Movimiento) => boolean {
  const enlazados = new Set(presentes(nominas).map(n => n.movId));
  return m => m.sub === SUB_NOMINA || enlazados.has(m.id);
}

/** What the payslips of a month say was paid; null without any. */
export function netosPorMes(nominas: Lista<Nomina>): (mes: string) => number | null {
  const porMes = porClave(presentes(nominas), n => n.mes);
  return mes => {
    const delMes = porMes.get(mes);
    return delMes ? suma(delMes, n => n.netoCents) : null;
  };
}

export function serieFlujo(
  movs: Lista<Movimiento>,
  hasta: string,
  meses: number,
  cats: Lista<Categoria>,
  ventana: Ventana = {},
): VistaFlujo {
  const extra = mesesExtra(ventana);
  const filas = flujoNeto(movs, hasta, meses + extra, cats);
  const puntos = (de: Exclude<keyof FilaFlujo, 'mes'>): Punto[] =>
    ventanaMovil(
      filas.map((fila): Punto => [fila.mes, fila[de]]),
      ventana,
    ).slice(extra);
  return {
    vista: 'total',
    nivel: null,
    meses: filas.slice(extra).map(({ mes }) => mes),
    series: [
      { clave: 'entra', nombre: 'Entra', familia: 'frio', puntos: puntos('entra') },
      { clave: 'sale', nombre: 'Sale', familia: 'calido', puntos: puntos('sale') },
    ],
    // What is set aside to invest is still one's own: it does not pull the line down.
    linea: { clave: 'ahorro', nombre: 'Ahorras', puntos: puntos('ahorro') },
    extras: { invertido: puntos('invertido') },
  };
}

const conPuntos = (meses: readonly string[], cents: readonly (number | null)[]): Punto[] =>
  meses.map((mes, i) => [mes, cents[i] ?? null]);

export interface OpcionesIngresos extends Ventana {
  abierta?: string | null;
  tope?: number;
}

export function serieIngresos(
  movs: Lista<Movimiento>,
  nominas: Lista<Nomina>,
  hasta: string,
  meses: number,
  cats: Lista<Categoria>,
  { abierta = null, tope = TOPE, ...ventana }: OpcionesIngresos = {},
): VistaFlujo {
  if (abierta === 'sueldo') return dentroDelSueldo(nominas, hasta, meses, { tope, ...ventana });
  const subs = mapaSubs(cats);
  const esSueldo = deSueldo(nominas);
  const entra = (grupo: (m: Movimiento) => Omit<SerieCategoria, 'cents'> | null): Evolucion =>
    evolucionPor(movs, hasta, meses, m => ladoDe(m, subs), 'entra', grupo, ventana);

  if (abierta === 'otros') {
    const { meses: vistos, categorias } = entra(m => {
      const { nombre, icono } = padreDe(m, subs);
      return esSueldo(m) ? null : { id: m.sub || SIN_CAT.id, nombre, icono };
    });
    const series = categorias.slice(0, tope).map(
      ({ id, nombre, cents, total }): SerieFlujo => ({
        clave: id,
        nombre,
        familia: 'frio',
        puntos: conPuntos(vistos, cents),
        total,
      }),
    );
    const linea = { clave: 'total', nombre: 'Todo lo demás', puntos: totalDe(series) };
    return { vista: 'ingresos', nivel: abierta, meses: vistos, series, linea, extras: {} };
  }

  const { meses: vistos, categorias } = entra(m => ({
    id: esSueldo(m) ? 'sueldo' : 'otros',
    nombre: '',
    icono: '',
  }));
  // A side that nothing fell on is zero in the months with data, like any other band.
  const conDatos = serieFlujo(movs, hasta, meses, cats, ventana).series[0]!.puntos;
  const banda = (clave: string, nombre: string): SerieFlujo => {
    const cents = categorias.find(({ id }) => id === clave)?.cents;
    const puntos = cents ? conPuntos(vistos, cents) : conDatos.map(([mes, v]): Punto => [mes, v && 0]);
    return { clave, nombre, familia: 'frio', puntos };
  };
  const series = [banda('sueldo', 'Sueldo'), banda('otros', 'Otros ingresos')];
  const neto = netosPorMes(nominas);
  return {
    vista: 'ingresos',
    nivel: null,
    meses: vistos,
    series,
    linea: { clave: 'total', nombre: 'Todo lo que entra', puntos: totalDe(series) },
    extras: { netoRecibo: vistos.map(mes => [mes, neto(mes)]) },
  };
}

/** The salary as its payslips tell it. The line is the net that they state, which need not be the difference. */
function dentroDelSueldo(
  nominas: Lista<Nomina>,
  hasta: string,
  cuantos: number,
  opciones: Ventana & { tope: number },
): VistaFlujo {
  const linea = netosPorMes(nominas);
  const {
    meses,
    suman,
    restan,
    linea: neto,
  } = apiladoConceptos(nominas, hasta, cuantos, { ...opciones, linea });
  const serie =
    (familia: SerieFlujo['familia']) =>
    ({ codigo, nombre, puntos, estimado }: Banda): SerieFlujo => ({
      clave: codigo,
      nombre,
      familia,
      puntos,
      ...(estimado && { estimado }),
    });
  return {
    vista: 'ingresos',
    nivel: 'sueldo',
    meses,
    series: [...suman.map(serie('frio')), ...restan.map(serie('calido'))],
    linea: { clave: 'neto', nombre: 'Neto', puntos: neto ?? [] },
    extras: { deBruto: true, retenciones: restan.length },
  };
}

/** The spending of one parent by subcategory: month by month it adds up to the parent's own. */
export function porSubcategoria(
  movs: Lista<Movimiento>,
  hasta: string,
  meses: number,
  cats: Lista<Categoria>,
  { padre = null, ...ventana }: Ventana & { padre?: string | null } = {},
): Evolucion {
  const subs = mapaSubs(cats);
  const grupo = (m: Movimiento) => {
    const { padre: suPadre, nombre, icono } = padreDe(m, subs);
    return suPadre === padre ? { id: m.sub || SIN_CAT.id, nombre, icono } : null;
  };
  return evolucionPor(movs, hasta, meses, m => ladoDe(m, subs), 'sale', grupo, ventana);
}

export function serieGastos(
  movs: Lista<Movimiento>,
  hasta: string,
  meses: number,
  cats: Lista<Categoria>,
  { padre = null, tope = TOPE, ...ventana }: Ventana & { padre?: string | null; tope?: number } = {},
): VistaFlujo {
  const { meses: vistos, categorias } = padre
    ? porSubcategoria(movs, hasta, meses, cats, { padre, ...ventana })
    : evolucionPorCategoria(movs, hasta, meses, cats, ventana);
  const dejadas = Math.max(0, categorias.length - tope);
  const series = conResto(categorias, tope).map(
    ({ id, nombre, icono, cents }, i): SerieFlujo => ({
      clave: i < tope ? id : RESTO,
      nombre,
      icono,
      familia: 'calido',
      puntos: conPuntos(vistos, cents),
      ...(i >= tope && { resto: true }),
    }),
  );
  // It runs where the bands are, below zero.
  const puntos = totalDe(series).map(([mes, v]): Punto => [mes, v === null ? null : 0 - v]);
  return {
    vista: 'gastos',
    nivel: padre,
    meses: vistos,
    series,
    linea: { clave: 'total', nombre: 'Todo lo que sale', puntos },
    extras: { dejadas },
  };
}
