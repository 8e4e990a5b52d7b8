// From cents to what is drawn, and the small figures around it.

import { dato } from '../../../cascara';
import { nombreMesCorto } from '../../../nucleo/dinero/finanzas';
import { type Agregados, agregados, type Pesos, type SerieFlujo } from '../../../nucleo/dinero/flujo';
import { ctsCorto, cuantos, esc, num } from '../../../nucleo/formato';
import { type Html, html, NADA, une } from '../../../nucleo/html';

/** A band's amount as it counts: what goes out is negative where both sides are drawn. */
export const conSigno = (cents: number, familia: SerieFlujo['familia'], ambas: boolean): number =>
  ambas && familia === 'calido' ? -cents : cents;

export function dosPesos({ deGastos, deIngresos }: Pesos): Html {
  const pesos = [
    deGastos !== null && html`${num(deGastos)} % de lo que sale`,
    // Before the salary comes, a rent would read as thousands per cent.
    deIngresos !== null && deIngresos <= 200 && html`${num(deIngresos)} % de lo que entra`,
  ];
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
