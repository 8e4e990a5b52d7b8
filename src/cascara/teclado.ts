// Keys and fields. Each listener is registered once for the whole page and looks its rows up by selector.

import type { Campo } from './area';
import { CAMBIOS, ENTRADAS, INTROS } from './areas';
import { atras } from './atras';

const sirve = (filas: readonly Campo[], e: Event): boolean => {
  const campo = e.target;
  const fila = campo instanceof Element && filas.find(una => campo.matches(una.campo));
  if (fila) fila.al(campo as HTMLInputElement, e);
  return !!fila;
};

function alTeclear(e: KeyboardEvent) {
  const el = e.target;
  if (e.isComposing || !(el instanceof Element)) return;
  if (e.key === 'Escape') {
    atras();
    return;
  }
  // Shift and Enter write a line break where the field takes one.
  if (e.key === 'Enter' && !(e.shiftKey && el.matches('textarea')) && sirve(INTROS, e)) {
    e.preventDefault();
    return;
  }
  if (e.key !== 'Enter' && e.key !== ' ') return;
  // Chips inside a larger button cannot be buttons themselves: the keyboard presses them here.
  const chip = el.closest<HTMLElement>('[role="button"][data-accion]');
  if (!chip) return;
  e.preventDefault();
  e.stopPropagation();
  chip.click();
}

/** Like the browsers' own number fields, those for a figure take no letters: "36 meses" would read as no figure at all. */
function soloCifras(e: InputEvent) {
  const esCifra = (e.target as Element).matches('input:is([inputmode="decimal"], [inputmode="numeric"])');
  if (esCifra && /[^\d\s.,+−–€%-]/.test(e.data ?? '')) e.preventDefault();
}

export function escucharTeclado() {
  document.addEventListener('keydown', alTeclear);
  document.addEventListener('beforeinput', soloCifras);
  document.addEventListener('input', e => sirve(ENTRADAS, e));
  document.addEventListener('change', e => sirve(CAMBIOS, e));
}
