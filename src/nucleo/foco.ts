// Keeps keyboard and screen-reader focus where the user is: inside what is open, back where it was on
// closing, and on the same control after a repaint.

const ENFOCABLES = [
  'a[href]',
  'button:not([disabled])',
  'input:not([disabled]):not([type="hidden"])',
  'select:not([disabled])',
  'textarea:not([disabled])',
  '[tabindex]:not([tabindex="-1"])',
].join(',');
const CIERRES = '.hoja-x, [data-cerrar-hoja], [data-cerrar-cajon]';
const SENAS = [
  'data-accion',
  'data-pantalla',
  'data-t',
  'data-id',
  'data-iso',
  'data-h',
  'data-d',
  'data-n',
  'data-k',
  'data-mes',
  'data-tienda',
  'data-hueco',
  'data-clave',
];

interface Trampa {
  caja: HTMLElement;
  devolverA: Element | null;
  tecla: (e: KeyboardEvent) => void;
}
let trampa: Trampa | null = null;

const visibles = (caja: HTMLElement): HTMLElement[] =>
  [...caja.querySelectorAll<HTMLElement>(ENFOCABLES)].filter(
    el => !el.hidden && el.getClientRects().length > 0,
  );

/**
 * Traps focus in the box, releasing the trap in force without giving its focus back. `entra`: whether its first control
 * takes the focus.
 */
export function atrapar(
  caja: HTMLElement,
  { devolverA = document.activeElement, entra = true }: { devolverA?: Element | null; entra?: boolean } = {},
) {
  soltar({ devolver: false });
  const tecla = (e: KeyboardEvent) => {
    if (e.key !== 'Tab') return;
    const lista = visibles(caja);
    const primero = lista[0];
    const ultimo = lista.at(-1);
    if (!primero || !ultimo) return;
    const actual = document.activeElement;
    let destino: HTMLElement | null = null;
    if (!caja.contains(actual)) destino = primero;
    else if (e.shiftKey && actual === primero) destino = ultimo;
    else if (!e.shiftKey && actual === ultimo) destino = primero;
    if (!destino) return;
    e.preventDefault();
    destino.focus();
  };
  document.addEventListener('keydown', tecla, true);
  trampa = { caja, devolverA, tecla };
  if (!entra) return;
  const controles = visibles(caja);
  const primero = controles.find(el => !el.matches(CIERRES)) ?? controles[0];
  // What opens shows its beginning, wherever its first control stands.
  primero?.focus({ preventScroll: true });
}

export function soltar({ devolver = true } = {}) {
  if (!trampa) return;
  const { devolverA, tecla } = trampa;
  document.removeEventListener('keydown', tecla, true);
  trampa = null;
  if (devolver && devolverA instanceof HTMLElement && devolverA.isConnected)
    devolverA.focus({ preventScroll: true });
}

export const hayFocoAtrapado = (): boolean => trampa !== null;

/** A selector that finds the equivalent of this element after a repaint, or null. */
export function senaDe(elemento: Element | null): string | null {
  if (!elemento || elemento === document.body) return null;
  if (elemento.id) return `#${CSS.escape(elemento.id)}`;
  if (!elemento.matches('[data-accion], [data-pantalla], [data-t], [data-mes], [data-tienda]')) return null;
  return SENAS.filter(nombre => elemento.hasAttribute(nombre))
    .map(nombre => `[${nombre}="${CSS.escape(elemento.getAttribute(nombre) ?? '')}"]`)
    .join('');
}

/** False for what takes no focus: it is switched off, or folded away. */
function enfocar(elemento: HTMLElement | null): boolean {
  elemento?.focus({ preventScroll: true });
  return !!elemento && document.activeElement === elemento;
}

export const devolverFoco = (sena: string | null, raiz: ParentNode = document): boolean =>
  !!sena && enfocar(raiz.querySelector<HTMLElement>(sena));

/** The innermost tab that is chosen: it says where one is. */
export const pestanaALaVista = (raiz: ParentNode): HTMLElement | undefined =>
  [...raiz.querySelectorAll<HTMLElement>('[role="tab"][aria-selected="true"]')]
    .filter(una => una.getClientRects().length > 0)
    .at(-1);

/**
 * Remembers the control with the focus: the result gives it back, to its equivalent if it was painted anew. Where there is
 * none the focus goes to nobody: pressed once more, a key would do to the next one what was meant for this.
 */
export function recordarFoco(): () => void {
  const activo = document.activeElement as HTMLElement | null;
  if (!activo || activo === document.body) return () => {};
  // Not in the whole page: other panels may hold the same control, out of sight.
  const raiz = activo.closest('.panel, .pantalla, .hoja') ?? document;
  return () => {
    if (!activo.isConnected || !enfocar(activo)) devolverFoco(senaDe(activo), raiz);
  };
}
