// Doses as the cards show them: by moment, each a row that one tap ticks.

import { CASILLA, destelloDe, fila, icoSeguro, lista } from '../../cascara';
import { horaAhora, hoyISO, sumaDias } from '../../nucleo/fechas';
import { esc } from '../../nucleo/formato';
import { type Html, html } from '../../nucleo/html';
import { AMANECE, type GrupoTomas, trasMedianoche } from '../../nucleo/salud/tomas';

/** Until five, what is taken at bedtime is still that of yesterday. */
export const diaDeLaNoche = (): string => (horaAhora() < AMANECE ? sumaDias(hoyISO(), -1) : hoyISO());

export type GrupoDelDia<G> = G & { iso: string };

/** The doses that a day asks for as one lives it, each group with the day on which it counts. */
export function comoSeVive<G extends GrupoTomas<unknown>>(
  gruposDe: (iso: string) => readonly G[],
  iso: string,
): GrupoDelDia<G>[] {
  const noche = iso === hoyISO() ? diaDeLaNoche() : iso;
  const de = (dia: string, cuales: (g: G) => boolean) =>
    gruposDe(dia)
      .filter(cuales)
      .map(g => ({ ...g, iso: dia }));
  return noche === iso
    ? de(iso, () => true)
    : [...de(noche, ({ m }) => m.id === 'noche'), ...de(iso, ({ m }) => m.id !== 'noche')];
}

/** Whether its hour is over. */
export const yaPaso = (iso: string, momento: string, hora: string): boolean =>
  `${trasMedianoche(momento, hora) ? sumaDias(iso, 1) : iso}T${hora}` < `${hoyISO()}T${horaAhora()}`;

/** The moment with its hour, in amber once something of it is late. */
export const grupoDeTomas = (
  { m, hora }: GrupoTomas<unknown>,
  tarde: boolean,
  filas: readonly Html[],
): Html =>
  html`
    <section class="pila">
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
    ...{ guia: CASILLA, detalle, mandos },
    tap: html`${tap} aria-pressed="${esc(hecha)}"`,
    clase: `${hecha ? 'hecha' : ''}${destelloDe(destello)}`,
  });
