// What the screens tell of an exercise, of its dose and of the sets done.

import { D } from '../../cascara';
import { esc, num } from '../../nucleo/formato';
import { type Html, html, NADA } from '../../nucleo/html';
import type { CatalogoGim, EjercicioFuerza, Entrada, Intervalo, Serie } from '../../nucleo/tipos/gimnasio';
import './vista';

const VACIO: CatalogoGim = { fuentes_generales: [], materiales: [], grupos: [], ejercicios: [] };
export const catalogo = (): CatalogoGim => D.ejercicios ?? VACIO;

export const ejercicioDeCatalogo = (id: string | undefined): EjercicioFuerza | undefined =>
  catalogo().ejercicios.find(ej => ej.id === id);
export const nombreDe = (id: string): string => ejercicioDeCatalogo(id)?.nombre ?? id;

const enLista = (lista: readonly { id: string; nombre: string }[], id: string): string =>
  lista.find(uno => uno.id === id)?.nombre ?? id;
export const nombreMaterial = (id: string): string => enLista(catalogo().materiales, id);
export const nombreGrupo = (id: string): string => enLista(catalogo().grupos, id);
/** "empuje_horizontal" as one reads it. */
export const nombrePatron = (patron: string): string =>
  patron.replaceAll('_', ' ').replace(/^tiron\b/, 'tirón');

/** The two postures of the movement. */
export const dibujoEjercicio = (ej: EjercicioFuerza | undefined, grande = false): Html =>
  ej?.dibujo
    ? html`<img class="gesto${grande && html` grande`}" src="dibujos/${esc(ej.dibujo)}" alt="" loading="lazy">`
    : NADA;

/** "3-4", or "2" where both are the same. */
export const intervalo = ([min, max]: Intervalo): string => (min === max ? `${min}` : `${min}-${max}`);
export const dosisTexto = ({ series, reps }: Entrada): string =>
  `${intervalo(series)} series × ${intervalo(reps)}`;

/** "10×22,5 · 9×22,5 · 8" */
export const seriesTexto = (series: readonly Serie[]): string =>
  series.map(({ reps, kg }) => (kg ? `${reps}×${num(kg, 1)}` : `${reps}`)).join(' · ');
