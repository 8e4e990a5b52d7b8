// Changing what stands in the page into what was painted anew, touching only what differs: rows that stay the same
// are neither styled nor laid out again, and a switch glides from one state to the other.

import { senaDe } from '../nucleo/foco';

/** Classes that the shell adds once a block is laid out; it takes them off itself. */
const MARCAS = ['a-la-derecha', 'desborda-der', 'desborda-izq'];
/** These keep a state of their own, which their markup does not show. */
const CON_ESTADO = new Set(['INPUT', 'TEXTAREA', 'SELECT', 'AUDIO', 'VIDEO', 'IFRAME']);

const mismo = (a: Element, b: Element): boolean =>
  a.tagName === b.tagName &&
  a.id === b.id &&
  a.getAttribute('data-accion') === b.getAttribute('data-accion') &&
  senaDe(a) === senaDe(b) &&
  !CON_ESTADO.has(a.tagName);

function cambiarAtributos(viejo: Element, nuevo: Element) {
  const marcas = MARCAS.filter(marca => viejo.classList.contains(marca));
  for (const nombre of viejo.getAttributeNames())
    if (!nuevo.hasAttribute(nombre) && !(nombre === 'class' && marcas.length)) viejo.removeAttribute(nombre);
  for (const { name, value } of nuevo.attributes) {
    const queda = name === 'class' ? [value, ...marcas].join(' ').trim() : value;
    if (viejo.getAttribute(name) !== queda) viejo.setAttribute(name, queda);
  }
}

function cambiar(viejo: ChildNode, nuevo: ChildNode) {
  if (viejo.isEqualNode(nuevo)) return;
  if (viejo instanceof Element && nuevo instanceof Element && mismo(viejo, nuevo)) {
    cambiarAtributos(viejo, nuevo);
    injertar(viejo, nuevo);
  } else viejo.replaceWith(nuevo);
}

/** Gives a box the children of another, which loses them. */
export function injertar(caja: ParentNode, nueva: ParentNode) {
  const viejos = [...caja.childNodes];
  const nuevos = [...nueva.childNodes];
  const menos = Math.min(viejos.length, nuevos.length);
  let antes = 0;
  while (antes < menos && viejos[antes]!.isEqualNode(nuevos[antes]!)) antes++;
  let despues = 0;
  while (despues < menos - antes && viejos.at(-1 - despues)!.isEqualNode(nuevos.at(-1 - despues)!)) despues++;
  const salen = viejos.slice(antes, viejos.length - despues);
  const entran = nuevos.slice(antes, nuevos.length - despues);
  if (salen.length === entran.length) {
    salen.forEach((viejo, i) => {
      cambiar(viejo, entran[i]!);
    });
    return;
  }
  const siguiente = viejos[viejos.length - despues] ?? null;
  for (const viejo of salen) viejo.remove();
  for (const nuevo of entran) caja.insertBefore(nuevo, siguiente);
}
