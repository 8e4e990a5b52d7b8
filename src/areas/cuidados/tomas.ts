// Doses as the cards show them: by moment, each a row that one tap ticks.

import { CASILLA, destelloDe, fila, icoSeguro, lista } from '../../cascara';
import { horaAhora, hoyISO, instanteEn, sumaDias } from '../../nucleo/fechas';
import { esc } from '../../nucleo/formato';
import { type Html, html } from '../../nucleo/html';
import type { GrupoTomas } from '../../nucleo/salud/tomas';
import * as nucleo from '../../nucleo/salud/tomas';
import { zonaDeDia } from '../viajes/servicios';

export type { GrupoDelDia } from '../../nucleo/salud/tomas';

/** Until five, what is taken at bedtime is still that of yesterday. */
export const diaDeLaNoche = (): string => nucleo.diaDeLaNoche(hoyISO(), horaAhora());
export const comoSeVive = <G extends GrupoTomas<unknown>>(
  gruposDe: (iso: string) => readonly G[],
  iso: string,
) => nucleo.comoSeVive(gruposDe, iso, hoyISO(), horaAhora());

/** What the last notice that the phone holds says of those after it. */
export const ABRE_PARA_SEGUIR = 'Abre Olva para que siga avisándote';

/** When a dose is due, by the clock of the place where one is then: its notice rings at that instant. */
export function cuandoToca(iso: string, momento: string, hora: string): number {
  const dia = nucleo.trasMedianoche(momento, hora) ? sumaDias(iso, 1) : iso;
  return Number(instanteEn(dia, hora, zonaDeDia(dia, hora)));
}

/** The moment with its hour, in amber once something of it is late. */
export const grupoDeTomas = (
  { m, hora }: GrupoTomas<unknown>,
  tarde: boolean,
  filas: readonly Html[],
): Html =>
  html`
    <section class="pila" role="group" aria-label="${esc(`${m.nombre}, ${hora}`)}">
      <h4 class="grupo">
        ${icoSeguro(m.icono, { tam: 18 })}
        ${esc(m.nombre)}
        <span class="hint${esc(tarde ? ' pronto' : '')}">${esc(hora)}</span>
      </h4>
      ${lista(filas)}
    </section>
  `;

export interface FilaToma {
  nombre: string;
  hecha: boolean;
  tap: Html;
  detalle?: Html | '' | false;
  mandos?: Html;
  /** By which a tap on its notice finds it. */
  destello: string;
}
export const filaToma = ({ nombre, hecha, tap, detalle, mandos, destello }: FilaToma): Html =>
  fila(esc(nombre), {
    guia: CASILLA,
    detalle,
    mandos,
    tap: html`${tap} aria-pressed="${esc(hecha)}"`,
    clase: `${hecha ? 'hecha' : ''}${destelloDe(destello)}`,
  });
