// What other areas ask of the pantry. Those that change it save.

import { guardar, producto, receta, S, toque } from '../../cascara';
import { cubrePor } from '../../nucleo/comida/planificador';
import * as despensa from '../../nucleo/compra/despensa';
import { hoyISO } from '../../nucleo/fechas';
import { esc } from '../../nucleo/formato';
import { type Html, html } from '../../nucleo/html';
import type { HuecoPlan } from '../../nucleo/tipos/comida';

export { listaProductos } from './elegir';
export { tarjetaCaducan } from './hoy';

const fila = (id: string) => ({ producto: producto(id), hoy: hoyISO() });
const guardando = <T>(resultado: T): T => {
  guardar();
  return resultado;
};

export const enDespensa = (id: string): boolean => despensa.hayAlgo(S.despensa, id);
/** What is at home, in the product's unit. */
export const tengoEnCasa = (id: string): number => despensa.tengoDe(S.despensa, id, producto(id));

/** Adds whole packages, or takes them away. */
export const moverDespensa = (id: string, paquetes: number): number =>
  guardando(despensa.mover(S.despensa, id, paquetes, hoyISO()));
/** Adds an amount in the product's unit, or takes it away. */
export const ajustarDespensa = (id: string, delta: number): number =>
  guardando(despensa.ajustar(S.despensa, id, delta, fila(id)));
/** Sets what is left, in the product's unit. */
export const ponerEnDespensa = (id: string, cantidad: number): number =>
  guardando(despensa.ponerCantidad(S.despensa, id, cantidad, fila(id)));
/** Sets the date printed on the package; without one the catalogue counts again. */
export const fecharDespensa = (id: string, fecha: string | null): void =>
  guardando(despensa.ponCaduca(S.despensa, id, fecha));

/** What spoils within some days, soonest first; what is past its date included. */
export const caduquean = (dias = 7) => despensa.loQueCaduca(S.despensa, producto, hoyISO(), dias);
/** Days left of each product that is about to spoil. */
export const urgeGastar = () => despensa.urgencias(S.despensa, producto, hoyISO());

/** A test of recipes: whether the pantry covers them. Basics never count against one. */
export const cubreDespensa = () => cubrePor(tengoEnCasa, id => !!producto(id).basico);

const cocina = () => ({
  despensa: S.despensa,
  dudas: (S.despensaFalto ??= {}),
  receta,
  producto,
  hoy: hoyISO(),
});
/** Takes what an eaten meal used out of the pantry, or gives it back with -1. The caller saves. */
export const gastarLoComido = (hueco: HuecoPlan | null | undefined, signo: 1 | -1 = 1) =>
  despensa.gastarLoComido(hueco, cocina(), signo);
/** Products that a recent meal needed more of than was recorded. */
export const loQueDeberiaEstarACero = () => despensa.loQueDeberiaEstarACero(cocina());

/** The tap that says how much of a product is left; 0 takes it out of the pantry. */
export const toqueCantidad = (id: string, cantidad: number): Html =>
  html`${toque('poner-cantidad', { id })} data-cant="${esc(cantidad)}"`;
