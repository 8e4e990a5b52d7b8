// Boards: cards in two columns, each as high as it needs. A card keeps its column while the board holds the same
// cards, so that nothing jumps when one of them grows.

import { $, $$ } from './pagina';
import { marcando } from './pon';

const ancho = () => matchMedia('(min-width: 720px)');
/** For each painted place and each board in it: which cards it holds, and which of them stand at the right. */
const repartos = new WeakMap<Element, Map<number, { cuales: string; derecha: readonly boolean[] }>>();

/** What a card is, whatever figures stand in its title: the tabs of a place paint their boards into it in turn. */
const cualEs = (tarjeta: HTMLElement): string =>
  /\p{L}+/u.exec($('h3', tarjeta)?.textContent ?? '')?.[0] ?? '';

/** Each card goes to the shorter column. One that spans both starts them anew. */
export function repartir(altos: readonly { alto: number; entero: boolean }[]): boolean[] {
  let [izquierda, derecha] = [0, 0];
  return altos.map(({ alto, entero }) => {
    if (entero) {
      izquierda = derecha = 0;
      return false;
    }
    const va = derecha < izquierda;
    if (va) derecha += alto;
    else izquierda += alto;
    return va;
  });
}

/** Which cards of a board stand at the right: the same as before while it holds the same ones. */
function repartoDe(tablero: HTMLElement, tarjetas: readonly HTMLElement[]): readonly boolean[] {
  const sitio = tablero.parentElement?.closest('[id]') ?? document.body;
  const deEseSitio = repartos.get(sitio) ?? new Map();
  repartos.set(sitio, deEseSitio);
  const numero = $$('.tablero', sitio).indexOf(tablero);
  const cuales = tarjetas.map(cualEs).join();
  const antes = deEseSitio.get(numero);
  if (antes?.cuales === cuales) return antes.derecha;
  const derecha = repartir(
    tarjetas.map(({ offsetHeight, classList }) => ({
      alto: offsetHeight,
      entero: classList.contains('entero'),
    })),
  );
  deEseSitio.set(numero, { cuales, derecha });
  return derecha;
}

/** Places the cards of the boards in view. */
export function acomodarTableros(raiz: ParentNode = document) {
  if (!ancho().matches) return;
  for (const tablero of $$('.tablero', raiz)) {
    const tarjetas = [...tablero.children] as HTMLElement[];
    if (tarjetas.length < 2 || !tablero.offsetWidth) continue;
    const derecha = repartoDe(tablero, tarjetas);
    marcando(() => {
      for (const [i, tarjeta] of tarjetas.entries()) tarjeta.classList.toggle('a-la-derecha', derecha[i]);
    });
  }
}

export const escucharAncho = () => ancho().addEventListener('change', () => acomodarTableros());
