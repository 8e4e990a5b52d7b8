// Keys and fields. Each listener is registered once for the whole page and looks its rows up by selector.

import type { Campo } from './area';
import { CAMBIOS, ENTRADAS, INTROS } from './areas';
import { atras } from './atras';
import { aMano } from './mano';
import { $, $$ } from './pagina';

const sirve = (filas: readonly Campo[], e: Event): boolean => {
  const campo = e.target;
  const fila = campo instanceof Element && filas.find(una => campo.matches(una.campo));
  if (fila) void aMano(() => fila.al(campo as HTMLInputElement, e));
  return !!fila;
};

function alTeclear(e: KeyboardEvent) {
  const el = e.target;
  if (e.isComposing || !(el instanceof Element)) return;
  if (e.key === 'Escape') {
    // The first one empties a search.
    if (el instanceof HTMLInputElement && el.type === 'search' && el.value) {
      e.preventDefault();
      el.value = '';
      el.dispatchEvent(new Event('input', { bubbles: true }));
      return;
    }
    // Else the browser takes it for the back button too.
    e.preventDefault();
    atras();
    return;
  }
  // Shift and Enter write a line break where the field takes one.
  if (e.key === 'Enter' && !(e.shiftKey && el.matches('textarea')) && sirve(INTROS, e)) {
    e.preventDefault();
    return;
  }
  if (e.key === 'z' && (e.ctrlKey || e.metaKey) && !el.matches('input, textarea')) {
    $('#toast.on [data-accion="deshacer"]')?.click();
    return;
  }
  // With Alt they go back and forth in the browser.
  const paso = e.altKey || e.ctrlKey || e.metaKey ? 0 : { ArrowLeft: -1, ArrowRight: 1 }[e.key];
  const tira = paso && (['[role="tab"]', '.graf-zona'] as const).find(una => el.matches(una));
  if (paso && tira) {
    const hermanos = $$(tira, el.parentElement ?? undefined).filter(uno => !uno.hidden);
    const otro = hermanos[hermanos.indexOf(el as HTMLElement) + paso];
    otro?.focus();
    // What is drawn has no click of its own.
    otro?.dispatchEvent(new MouseEvent('click', { bubbles: true, cancelable: true }));
    return;
  }
  if (e.key !== 'Enter' && e.key !== ' ') return;
  // Chips inside a larger button cannot be buttons themselves: the keyboard presses them here.
  const chip = el.closest<HTMLElement>('[role="button"][data-accion]');
  if (!chip) return;
  e.preventDefault();
  e.stopPropagation();
  chip.dispatchEvent(new MouseEvent('click', { bubbles: true, cancelable: true }));
}

/** Like the browsers' own number fields, those for a figure take no letters: "36 meses" would read as no figure at all. */
function soloCifras(e: InputEvent) {
  const esCifra = (e.target as Element).matches('input:is([inputmode="decimal"], [inputmode="numeric"])');
  if (!esCifra || !/[^\d\s.,+−–€%-]/.test(e.data ?? '')) return;
  e.preventDefault();
  // Of what is pasted the one figure stays: "1.234,56 EUR".
  const [cifra, otra] = e.data?.match(/[-+−–]?\d[\d.,]*/g) ?? [];
  if (e.inputType === 'insertFromPaste' && cifra && !otra) document.execCommand('insertText', false, cifra);
}

export function escucharTeclado() {
  document.addEventListener('keydown', alTeclear);
  document.addEventListener('beforeinput', soloCifras);
  document.addEventListener('input', e => sirve(ENTRADAS, e));
  document.addEventListener('change', e => sirve(CAMBIOS, e));
}
