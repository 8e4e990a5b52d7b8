// What changes the pantry, and what it lacks or wastes.

import {
  comparte,
  guardar,
  memoPintado,
  producto,
  receta,
  recetas,
  S,
  toque,
  vaciarMemo,
} from '../../cascara';
import { diasFueraEntre } from '../../nucleo/agenda/ausencias';
import { cubrePor } from '../../nucleo/comida/planificador';
import { tengoElDia } from '../../nucleo/compra/compra';
import * as despensa from '../../nucleo/compra/despensa';
import { loQueSeTiro, type Tirado } from '../../nucleo/compra/precios';
import { hoyISO, minutosAhora } from '../../nucleo/fechas';
import { esc } from '../../nucleo/formato';
import { type Html, html } from '../../nucleo/html';
import type { HuecoId, HuecoPlan } from '../../nucleo/tipos/comida';
import { despensaSupuesta, supuestaDe, tengoEnCasa } from './supuesta';

const fila = (id: string) => ({ producto: producto(id), hoy: hoyISO() });
const guardando = <T>(resultado: T): T => {
  guardar();
  return resultado;
};

/** All that one knows of the hour of a purchase once its day is over: breakfast did not wait for it. */
const TRAS_DESAYUNAR = 10 * 60;

/** Something comes home, in the product's unit: bought, unless one says that it was there. The caller saves. */
export function llegaACasa(
  id: string,
  cantidad: number,
  { hoy = hoyISO(), ...opciones }: { comprado?: boolean; hoy?: string } = {},
): void {
  // What has just come of its frozen twin counts too.
  if (S.despensa[producto(id).congelado ?? '']) vaciarMemo();
  const deAntes = hoy < hoyISO();
  const minutos = deAntes ? TRAS_DESAYUNAR : minutosAhora();
  // For a day gone by, count from what was left then: the meals since have taken of the old and of the new.
  const habia = deAntes
    ? memoPintado(`despensa-supuesta-${hoy}`, () => supuestaDe(S.despensa, hoy, minutos))
    : despensaSupuesta();
  const queda = (p: string) => despensa.tengoDe(habia, p, producto(p));
  despensa.llegaACasa(S.despensa, id, cantidad, { producto, hoy, minutos, queda, ...opciones });
}

/** Adds whole packages, or takes them away. */
export const moverDespensa = (id: string, paquetes: number): number =>
  guardando(despensa.mover(S.despensa, id, paquetes, hoyISO()));
/** Someone has looked, and says what is left in the product's unit. */
export function ponerEnDespensa(id: string, cantidad: number): number {
  const queda = despensa.ponerCantidad(S.despensa, id, cantidad, fila(id));
  despensa.darPorContado(S.despensa, id, hoyISO(), minutosAhora());
  return guardando(queda);
}
/** The same, as a difference to what is on record. */
export const ajustarDespensa = (id: string, delta: number): number =>
  ponerEnDespensa(id, tengoEnCasa(id) + delta);
/** Sets the date printed on the package; without one the catalogue counts again. */
export const fecharDespensa = (id: string, fecha: string | null): void =>
  guardando(despensa.ponCaduca(S.despensa, id, fecha, hoyISO()));

/** A third of an avocado, 10 g of cheese: what an estimate leaves over, and nobody finds in the kitchen. */
const esMiga = (id: string): boolean => {
  const { unidad, formato = 0 } = producto(id);
  const queda = despensa.restanPorVencer(despensaSupuesta()[id], producto(id));
  return queda < (unidad === 'ud' ? 1 : formato / 10);
};
/**
 * What spoils within some days, soonest first. What is past its date stays for three days, or if somebody typed it. Those
 * on which nobody was at home to see it do not count.
 */
export function caduquean(dias = 7, hoy = hoyISO()) {
  const vacia = S.fuera.filter(({ todos }) => todos || !comparte('menu'));
  const hace = ({ dias, vence }: despensa.PorCaducar) => -dias - diasFueraEntre(vacia, vence, hoy);
  return despensa
    .loQueCaduca(despensaSupuesta(), producto, hoy, dias)
    .filter(fila => fila.manual || (hace(fila) <= 3 && !esMiga(fila.id)));
}
/** The names of what to use up first: of what is still good, or somebody would eat a chicken that is past its date. */
export const porGastar = (dias: number, hoy?: string): string[] =>
  caduquean(dias, hoy)
    .filter(fila => fila.dias >= 0)
    .slice(0, 2)
    .map(({ id }) => producto(id).nombre.toLowerCase());
/** What is presumably still there past its date, starting with what the fewest recipes use. */
export function pasadosDeFecha(): Tirado[] {
  const hoy = hoyISO();
  const todas = recetas();
  return loQueSeTiro(despensaSupuesta(), {
    producto,
    caducado: (entrada, id) =>
      despensa.restanDe(entrada, producto(id)) > 0 &&
      (despensa.caducidad(entrada, producto(id), hoy)?.dias ?? 0) < 0,
    usadoPor: id => todas.filter(plato => plato.ingredientes.some(({ p }) => p === id)).length,
  });
}
/** Days left of each product that is about to spoil, and has not yet. */
export const urgeGastar = (): Record<string, number> =>
  Object.fromEntries(
    Object.entries(despensa.urgencias(despensaSupuesta(), producto, hoyISO())).filter(
      ([, dias]) => dias >= 0,
    ),
  );

/** Tells how much of a product there is that is still good, in its unit. */
export function enBuenEstado(): (id: string) => number {
  const [hoy, supuesta] = [hoyISO(), despensaSupuesta()];
  const sabido = new Map<string, number>();
  return id => {
    const hay = sabido.get(id) ?? tengoElDia(supuesta, id, producto(id), hoy, hoy);
    sabido.set(id, hay);
    return hay;
  };
}

/** A test of recipes: whether the pantry covers them. Basics never count against one. */
export const cubreDespensa = () => cubrePor(enBuenEstado(), id => !!producto(id).basico);

const cocina = () => ({
  despensa: S.despensa,
  dudas: (S.despensaFalto ??= {}),
  receta,
  producto,
  hoy: hoyISO(),
});
/** Takes what an eaten meal used out of the pantry, or gives it back with -1. The caller saves. */
export const gastarLoComido = (
  hueco: HuecoPlan | null | undefined,
  signo: 1 | -1 = 1,
  donde: { iso?: string; h?: HuecoId } = {},
) => despensa.gastarLoComido(hueco, { ...cocina(), ...donde }, signo);
/** Products that a recent meal needed more of than was recorded. */
export const loQueDeberiaEstarACero = () => despensa.loQueDeberiaEstarACero(cocina());

/** The tap that says how much of a product is left; 0 takes it out of the pantry. */
export const toqueCantidad = (id: string, cantidad: number): Html =>
  html`${toque('poner-cantidad', { id })} data-cant="${esc(cantidad)}"`;
