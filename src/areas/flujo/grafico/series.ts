// From cents to what is drawn, and the small figures around it.

import { dato } from '../../../cascara';
import type { Punto } from '../../../nucleo/dinero/finanzas';
import { nombreMesCorto } from '../../../nucleo/dinero/finanzas';
import { type Agregados, agregados, type Pesos, type SerieFlujo } from '../../../nucleo/dinero/flujo';
import { ctsCorto, cuantos, esc, num } from '../../../nucleo/formato';
import { type SerieArea, tokenSerie } from '../../../nucleo/graficos/graficos';
import { type Html, html, NADA, une } from '../../../nucleo/html';

/** Only the drawing takes whole euros. */
export const puntosEnEuros = (puntos: readonly Punto[]): Punto[] =>
  puntos.map(([mes, cents]) => [mes, cents === null ? null : Math.round(cents / 100)]);

/** Bands as the chart takes them; with `conColor`, each in the colour of its place, counted from `desde`. */
export const seriesParaGraf = (
  bandas: readonly Pick<SerieFlujo, 'clave' | 'nombre' | 'familia' | 'puntos'>[],
  conColor = false,
  desde = 0,
): SerieArea[] =>
  bandas.map(({ clave, nombre, familia, puntos }, i) => ({
    clave,
    nombre: esc(nombre),
    familia,
    puntos: puntosEnEuros(puntos),
    ...(conColor && { token: tokenSerie(desde + i) }),
  }));

/** What is switched off stays as a band without values, so that the others keep the colours of the legend. */
export const sinApagadas = (series: readonly SerieArea[], apagadas: readonly string[]): SerieArea[] =>
  series.map(serie =>
    apagadas.includes(serie.clave ?? '')
      ? { ...serie, puntos: serie.puntos.map(([mes]) => [mes, null] as const) }
      : serie,
  );

/** Whether there is a line to draw: two known months side by side. */
export const seDibuja = (puntos: readonly Punto[]): boolean =>
  puntos.some(([, v], i) => i > 0 && v !== null && puntos[i - 1]![1] !== null);

/** A band's amount as it counts: what goes out is negative where both sides are drawn. */
export const conSigno = (cents: number, familia: SerieFlujo['familia'], ambas: boolean): number =>
  ambas && familia === 'calido' ? -cents : cents;

export function dosPesos({ deGastos, deIngresos }: Pesos): Html {
  const pesos = [
    deGastos !== null && html`${num(deGastos)} % de lo que sale`,
    deIngresos !== null && html`${num(deIngresos)} % de lo que entra`,
  ].filter((uno): uno is Html => !!uno);
  return pesos.length ? une(pesos, esc(' · ')) : NADA;
}

/** The share of an amount at a column of those drawn. */
export type PesoEn = (cents: number, columna: number) => Pesos;

export interface Panel {
  /** The last point, as it is drawn. */
  ultimo: Pick<Agregados, 'ultimo' | 'ultimoMes'>;
  /** The mean and the sum of the single months. */
  meses: Agregados;
  encendidas: readonly SerieFlujo[];
  pesoEn: PesoEn | null;
  ambas: boolean;
  /** The line runs below zero by nature: its sign says nothing. */
  sinSigno: boolean;
}
export function panelAgregados({ ultimo, meses, encendidas, pesoEn, ambas, sinSigno }: Panel): Html {
  if (ultimo.ultimo === null) return NADA;
  const cifra = (cents: number | null) => ctsCorto(sinSigno ? Math.abs(cents ?? 0) : (cents ?? 0));
  const filas = encendidas.flatMap(({ nombre, familia, puntos }) => {
    const columna = puntos.findLastIndex(([, v]) => v !== null);
    const cents = agregados(puntos).ultimo;
    if (!cents) return [];
    const peso = pesoEn ? dosPesos(pesoEn(cents, columna)) : NADA;
    return html`
      <dt>${esc(nombre)}${peso && html` <small>${peso}</small>`}</dt>
      <dd>${ctsCorto(conSigno(cents, familia, ambas))}</dd>
    `;
  });
  return html`
    <div class="datos">
      ${dato(cifra(ultimo.ultimo), `${nombreMesCorto(ultimo.ultimoMes ?? '')} · lo último`)}
      ${meses.n > 0 && dato(cifra(meses.media), 'de media al mes')}
      ${meses.n > 0 && dato(cifra(meses.suma), `en ${cuantos(meses.n, 'mes', 'meses')}`)}
    </div>
    ${encendidas.length > 1 && filas.length > 0 && html`<dl class="pares">${filas}</dl>`}
  `;
}
