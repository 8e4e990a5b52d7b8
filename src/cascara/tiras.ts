// What only shows once it is laid out: strips that go on beyond their edge, and boards.

import { anotar } from '../nucleo/registro';
import { $, $$ } from './pagina';
import { marcando } from './pon';
import { acomodarTableros } from './tablero';

/** Fades the edges of a strip that has more to show beyond them. */
function marcarDesborde(tira: Element) {
  const { scrollWidth: sw, clientWidth: cw, scrollLeft: sl } = tira;
  const desborda = sw - cw > 2;
  marcando(() => {
    tira.classList.toggle('desborda-der', desborda && sl + cw < sw - 2);
    tira.classList.toggle('desborda-izq', desborda && sl > 2);
  });
}

/** What was chosen in each strip when it was last seen. */
const elegidas = new WeakMap<Element, string | null>();
/** As wide as the fading edge. */
const ORILLA = 32;

/** Brings a choice into view, once: from then on the strip stays where the finger leaves it. */
function mostrarElegida(tira: HTMLElement) {
  const elegida = $('.on', tira);
  if (!elegida || !tira.offsetWidth || elegidas.get(tira) === elegida.textContent) return;
  elegidas.set(tira, elegida.textContent);
  const [boton, caja] = [elegida.getBoundingClientRect(), tira.getBoundingClientRect()];
  const falta = boton.right - caja.right + ORILLA;
  const sobra = boton.left - caja.left - ORILLA;
  if (falta > 0) tira.scrollLeft += falta;
  else if (sobra < 0) tira.scrollLeft += sobra;
}

const TIRAS = '.subtabs, .strip';
export function acomodar(raiz: ParentNode = document) {
  try {
    for (const tira of $$(TIRAS, raiz)) {
      mostrarElegida(tira);
      marcarDesborde(tira);
    }
    acomodarTableros(raiz);
  } catch (error) {
    anotar('desborde', error);
  }
}

export const escucharTiras = () =>
  // Scroll events do not bubble: this one listens on the way down.
  document.addEventListener(
    'scroll',
    ({ target }) => target instanceof Element && target.matches(TIRAS) && marcarDesborde(target),
    { capture: true, passive: true },
  );
