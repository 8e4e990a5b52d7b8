import { hayIcono, ico, type OpcionesIcono } from '../iconos';
import type { Html } from '../nucleo/html';
import { marcando, pon, ponCampos } from './pon';

export { pon, ponCampos };

export const $ = <E extends HTMLElement = HTMLElement>(
  selector: string,
  raiz: ParentNode = document,
): E | null => raiz.querySelector<E>(selector);
export const $$ = <E extends HTMLElement = HTMLElement>(
  selector: string,
  raiz: ParentNode = document,
): E[] => [...raiz.querySelectorAll<E>(selector)];

/** Shows which of some buttons are on, to those who see them and to those who hear them. */
export function marcar(botones: readonly HTMLElement[], puesto: (boton: HTMLElement) => boolean) {
  for (const boton of botones) {
    const es = puesto(boton);
    const marca = ['aria-checked', 'aria-selected'].find(uno => boton.hasAttribute(uno)) ?? 'aria-pressed';
    boton.classList.toggle('on', es);
    boton.setAttribute(marca, String(es));
  }
}
/** Flips a chip or a switch where it stands. */
export const conmutar = (boton: HTMLElement) =>
  marcar([boton], () => !boton.matches('.on, [aria-checked="true"], [aria-pressed="true"]'));

/** Someone asked their device for less movement: nothing glides. */
export const sinMovimiento = (): boolean => matchMedia('(prefers-reduced-motion: reduce)').matches;
export const desplazar = (): ScrollBehavior => (sinMovimiento() ? 'instant' : 'smooth');

/** An icon whose name comes from data: a name that the set lacks draws "info". */
export const icoSeguro = (nombre: string | undefined, opciones?: OpcionesIcono): Html =>
  ico(nombre && hayIcono(nombre) ? nombre : 'info', opciones);

/** Draws the icons of fixed markup (`data-ico`, `data-ico-tam`). Painted markup embeds its own with `ico`. */
export function pintarIconos(raiz: ParentNode = document) {
  marcando(() => {
    for (const hueco of $$('[data-ico]', raiz))
      hueco.innerHTML = ico(hueco.dataset.ico ?? '', { tam: Number(hueco.dataset.icoTam) || 24 });
  });
}

/** Stacked screens are opaque and would hide the page's watermark: each gets a copy, once. */
export function clonarMarcaEn(caja: Element | null) {
  const marca = $('body > .marca-agua');
  if (!caja || !marca || $('.marca-agua', caja)) return;
  caja.prepend(marca.cloneNode(true));
}
