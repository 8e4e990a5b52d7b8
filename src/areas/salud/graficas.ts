// The range of days in view, and the shapes that all blocks of readings share.

import { fila, V } from '../../cascara';
import { ico } from '../../iconos';
import { DIAS3, diaSemana, hoyISO, sumaDias } from '../../nucleo/fechas';
import { cuantos, esc, num } from '../../nucleo/formato';
import { barrasSVG, lineaSVG } from '../../nucleo/graficos/graficos';
import { type Html, html, NADA } from '../../nucleo/html';
import { type Par, rango, resumen, soloConDato, tendencia } from '../../nucleo/salud/series';
import type { DatosSalud, PorDia } from '../../nucleo/tipos/cuidados';
import { saludDatos } from './datos';
import './vista';

export interface Rango {
  dias: number;
  desde: string;
  hasta: string;
}
export function rangoSalud(): Rango {
  const dias = V.salud?.rango ?? 7;
  const hasta = hoyISO();
  return { dias, hasta, desde: sumaDias(hasta, 1 - dias) };
}

/** The readings of one kind, one pair a day of the range. */
export function serieSalud<T = number>(clave: keyof DatosSalud): Par<T>[] {
  const { hasta, dias } = rangoSalud();
  return rango(saludDatos()?.[clave] as unknown as PorDia<T> | undefined, hasta, dias);
}

export const linea = (puntos: readonly Par<number>[]): Html =>
  lineaSVG([{ puntos }], { alto: 44, clase: 'linea-peso' });

/** Longer ranges show their last two weeks. */
const BARRAS = 14;

/** A bar a day; a day without a reading has none. */
export const barrasDias = (
  pares: readonly Par<number>[],
  { max, fmt = num }: { max: number; fmt?: (valor: number) => string },
): Html =>
  barrasSVG(
    pares.slice(-BARRAS).map(([dia, valor]) => ({
      valores: [valor],
      etiqueta: esc(DIAS3[diaSemana(dia)]),
      valorTexto: esc(valor === null ? '—' : fmt(valor)),
    })),
    { tope: max },
  );

export interface Metrica {
  clave: keyof DatosSalud;
  et: string;
  icono: string;
  unidad: string;
  /** Decimals shown. */
  dec?: number;
  ayuda?: string;
}
/** Half a unit of the last decimal shown: less than that is no movement. */
const direccion = (porSemana: number | null, dec: number): string => {
  if (porSemana === null || Math.abs(porSemana) < 0.5 / 10 ** dec) return '';
  return porSemana > 0 ? '\u00a0· subiendo' : '\u00a0· bajando';
};

/** One measure over the range; nothing without any reading in it. */
export function tarjetaMetrica({ clave, et, icono, unidad, dec = 0, ayuda }: Metrica): Html {
  const { dias } = rangoSalud();
  const pares = serieSalud(clave);
  const { n, ultimo, media, min, max } = resumen(pares);
  if (ultimo === null) return NADA;
  const varios = dias > 1;
  const cifra = (valor: number | null) => num(valor ?? 0, dec);
  return html`
    <section class="card">
      <div class="card-cab">
        <h3>${ico(icono, { tam: 20 })}${esc(et)}</h3>
        ${varios && html`<small class="hint">${esc(cuantos(n, 'día', 'días'))}</small>`}
      </div>
      ${fila(html`<span class="cifra media">${cifra(ultimo)}<small>${esc(unidad)}</small></span>`, {
        detalle: varios
          ? html`
            Media ${cifra(media)} · de ${cifra(min)} a ${cifra(max)}
            ${esc(direccion(tendencia(pares), dec))}
          `
          : html`hoy`,
        fin: varios && linea(soloConDato(pares)),
      })}
      ${ayuda && html`<p class="hint">${esc(ayuda)}</p>`}
    </section>
  `;
}
