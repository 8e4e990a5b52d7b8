// Writing markup into the page. Painters build theirs anew on every pass, and most of it comes out as it was:
// a large block that nobody has touched since is then left alone, which is most of what a pass would cost.

import type { Html } from '../nucleo/html';
import { injertar } from './injerto';

/** Below this, writing is cheaper than watching. */
const GRANDE = 1000;
/** What each block was written with, for as long as it stands just so. */
const escrito = new WeakMap<Node, Html>();
let vigia: MutationObserver | undefined;

function olvidar(cambios: readonly MutationRecord[] = [], menos?: Node) {
  for (const tocado of new Set(cambios.map(cambio => cambio.target)))
    for (let nodo: Node | null = tocado; nodo; nodo = nodo.parentNode)
      if (nodo !== menos) escrito.delete(nodo);
}

/** Something typed or chosen does not show in the markup. */
const conAlgoTecleado = (caja: Element) =>
  [...caja.querySelectorAll<HTMLInputElement>('input, textarea')].some(
    ({ value, defaultValue, checked, defaultChecked, validity }) =>
      value !== defaultValue || checked !== defaultChecked || validity.badInput,
  ) ||
  [...caja.querySelectorAll('option')].some(({ selected, defaultSelected }) => selected !== defaultSelected);

/** No line ends between an amount and its sign. What somebody wrote, in a field or an attribute, stays as it is. */
const sinPartir = (contenido: Html): Html =>
  contenido.replace(/(?<=\d) (?=€(?:[^<>]*<(?!\/textarea)|[^<>]*$))/g, '\u00a0') as Html;

function escribir(caja: Element, contenido: Html, tecleado: boolean) {
  // What is written anew into a log is read out anew.
  const breve = contenido.length < GRANDE && !caja.matches('[role="log"]');
  // Templates hold what no comparison sees.
  if (breve || tecleado || !caja.firstChild || contenido.includes('<template')) {
    caja.innerHTML = contenido;
    return;
  }
  const molde = document.createElement('template');
  molde.innerHTML = contenido;
  injertar(caja, molde.content);
}

/** The one way to write markup into the page: by id or element. Without that element nothing happens. */
export function pon(donde: string | Element | null, contenido: Html): HTMLElement | null {
  const caja = typeof donde === 'string' ? document.getElementById(donde) : (donde as HTMLElement | null);
  if (!caja) return null;
  vigia ??= new MutationObserver(cambios => olvidar(cambios));
  olvidar(vigia.takeRecords());
  const tecleado = conAlgoTecleado(caja);
  if (escrito.get(caja) === contenido && !tecleado) return caja;
  escribir(caja, sinPartir(contenido), tecleado);
  if (contenido.length > GRANDE) {
    vigia.observe(caja, { subtree: true, childList: true, attributes: true, characterData: true });
    escrito.set(caja, contenido);
  } else escrito.delete(caja);
  olvidar(vigia.takeRecords(), caja);
  return caja;
}

/**
 * Like `pon`, for a place with fields that repaints may reach at any moment: what is typed and not stored yet stays.
 * A field for which something new was stored shows that.
 */
export function ponCampos(donde: string, contenido: Html): HTMLElement | null {
  const campos = document
    .getElementById(donde)
    ?.querySelectorAll<HTMLInputElement>('input[id], textarea[id]');
  const aMedias = [...(campos ?? [])].filter(({ value, defaultValue }) => value !== defaultValue);
  const caja = pon(donde, contenido);
  for (const viejo of aMedias) {
    const nuevo = document.getElementById(viejo.id) as HTMLInputElement | null;
    if (!nuevo || nuevo === viejo || nuevo.defaultValue !== viejo.defaultValue) continue;
    // The name of a chosen file cannot be written, the file itself can.
    if (viejo.files) nuevo.files = viejo.files;
    else nuevo.value = viejo.value;
    if (viejo.selectionStart !== null) nuevo.setSelectionRange(viejo.selectionStart, viejo.selectionEnd);
  }
  return caja;
}

/** Adds marks of the shell (overflow, icons) that follow from the markup: they do not count as touching it. */
export function marcando(paso: () => void) {
  olvidar(vigia?.takeRecords());
  paso();
  vigia?.takeRecords();
}
