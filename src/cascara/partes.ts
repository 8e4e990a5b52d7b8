import type { Html } from '../nucleo/html';
import { pon } from './pagina';

/** The frame that stands in a place, known by its first element. */
const marcos = new WeakMap<Element, Html>();

/**
 * Writes a long block of which little changes at a time: a frame, and by id what goes into the places that the
 * frame leaves. What is the same as before stays in the page as it is.
 */
export function ponPartes(donde: string, marco: Html, partes: Iterable<readonly [id: string, parte: Html]>) {
  const caja = document.getElementById(donde);
  if (!caja) return;
  const puesto = caja.firstElementChild;
  if (!puesto || marcos.get(puesto) !== marco) {
    pon(caja, marco);
    if (caja.firstElementChild) marcos.set(caja.firstElementChild, marco);
  }
  for (const [id, parte] of partes) pon(id, parte);
}
