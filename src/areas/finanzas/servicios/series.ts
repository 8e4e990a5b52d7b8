// Charts of the money whose bands can be switched off, and the controls that only change what they show.

import { type Acciones, type Ctx, pintaSeccion, V } from '../../../cascara';
import type { Punto } from '../../../nucleo/dinero/finanzas';
import type { SerieFlujo } from '../../../nucleo/dinero/flujo';
import { esc } from '../../../nucleo/formato';
import { type SerieArea, tokenSerie } from '../../../nucleo/graficos/graficos';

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

/** Takes a key out of a list, or puts it in. */
export const alterna = (lista: readonly string[] = [], clave = ''): string[] =>
  lista.includes(clave) ? lista.filter(una => una !== clave) : [...lista, clave];

/** What each control changes of the view. */
export type Controles = Readonly<Record<string, (ctx: Ctx) => Partial<typeof V>>>;
/** Controls that only change what is shown: nothing is saved, and there is nothing to undo. */
export const soloVista = (controles: Controles): Acciones =>
  Object.fromEntries(
    Object.entries(controles).map(([accion, cambio]) => [
      accion,
      (ctx: Ctx) => {
        Object.assign(V, cambio(ctx));
        pintaSeccion('mod-finanzas');
      },
    ]),
  );
