// Keys and fields. Each listener is registered once for the whole page and looks its rows up by selector.

import { hayFocoAtrapado } from '../nucleo/foco';
import { atras } from './atras';
import { aMano } from './mano';
import { AREAS } from './momentos';
import { $, $$ } from './pagina';
import { CIFRAS } from './piezas';
import { trasRepintar } from './pintar';

const sirve = (cuales: 'cambios' | 'entradas' | 'intros', e: Event): boolean => {
  const campo = e.target;
  const filas = AREAS.flatMap(area => area[cuales] ?? []);
  const fila = campo instanceof Element && filas.find(una => campo.matches(una.campo));
  if (fila) void aMano(() => fila.al(campo as HTMLInputElement, e));
  return !!fila;
};

/** The first one empties a search; any other is a step back, with nothing open to the tabs, which lie past all else. */
function alEscapar(e: KeyboardEvent, el: Element) {
  // The browser would take it for the back button too.
  e.preventDefault();
  if (el instanceof HTMLInputElement && el.type === 'search' && el.value) {
    el.value = '';
    el.dispatchEvent(new Event('input', { bubbles: true }));
    return;
  }
  const hayCapa = hayFocoAtrapado();
  atras();
  if (!hayCapa) trasRepintar(() => $('#nav [aria-selected="true"]')?.focus());
}

/** What is drawn has no click of its own. */
const pulsar = (el: HTMLElement) =>
  el.dispatchEvent(new MouseEvent('click', { bubbles: true, cancelable: true }));

const FLECHAS: Readonly<Record<string, number>> = { ArrowLeft: -1, ArrowRight: 1 };
/** What the arrows go along: the tabs of a strip, the points of a chart. */
const EN_FILA = ['[role="tab"]', '.graf-zona'];

function irAlDeAlLado(el: Element, paso: number) {
  const clase = EN_FILA.find(una => el.matches(una));
  if (!clase) return;
  const hermanos = $$(clase, el.parentElement ?? undefined).filter(uno => !uno.hidden);
  const vecino = hermanos[hermanos.indexOf(el as HTMLElement) + paso];
  vecino?.focus();
  if (vecino) pulsar(vecino);
}

function alTeclear(e: KeyboardEvent) {
  const el = e.target;
  if (e.isComposing || !(el instanceof Element)) return;
  // With these the keys are the browser's.
  const conOtra = e.altKey || e.ctrlKey || e.metaKey;
  if (e.key === 'Escape') alEscapar(e, el);
  // Shift and Enter write a line break where the field takes one.
  else if (e.key === 'Enter' && !(e.shiftKey && el.matches('textarea')) && sirve('intros', e))
    e.preventDefault();
  else if (e.key === 'z' && (e.ctrlKey || e.metaKey) && !el.matches('input, textarea'))
    $('#toast.on [data-accion="deshacer"]')?.click();
  else if (FLECHAS[e.key] && !conOtra) irAlDeAlLado(el, FLECHAS[e.key]!);
  else if (e.key === 'Enter' || e.key === ' ') {
    // Chips inside a larger button cannot be buttons themselves: the keyboard presses them here.
    const chip = el.closest<HTMLElement>('[role="button"][data-accion]');
    if (!chip) return;
    e.preventDefault();
    e.stopPropagation();
    pulsar(chip);
  }
}

/** Words that belong to the figure before them: without theirs, "120 mil" would be 120, and "8 y media" 8. */
const CIFRA_EN_LETRA = /\d\s*(y )?(mil|mill[oó]n(es)?|medi[oa]|cuarto)(?!\p{L})/iu;

/**
 * Like the browsers' own number fields, those for a figure take no letters: "36 meses" would read as no figure at all.
 * A blank keeps apart what stood on both sides: "1h30" is not 130.
 */
function soloCifras(e: InputEvent) {
  const campo = e.target as HTMLInputElement;
  if (!e.cancelable || !campo.matches(CIFRAS) || !/[^\d\s.,'’´`+−–—€%-]/.test(e.data ?? '')) return;
  // The form will ask for the whole figure.
  if (CIFRA_EN_LETRA.test(e.data ?? '')) return;
  e.preventDefault();
  // Of what is pasted or dictated the figure stays: "1.234,56 EUR".
  const cifras = e.data?.match(/[-+−–—]?\d[\d.,'’´`]*/g)?.join(' ');
  const trasCifra = /\d$/.test(campo.value.slice(0, campo.selectionStart ?? 0));
  if (cifras || trasCifra) document.execCommand('insertText', false, cifras ?? ' ');
}

export function escucharTeclado() {
  document.addEventListener('keydown', alTeclear);
  document.addEventListener('beforeinput', soloCifras);
  document.addEventListener('input', e => sirve('entradas', e));
  document.addEventListener('change', e => sirve('cambios', e));
}
