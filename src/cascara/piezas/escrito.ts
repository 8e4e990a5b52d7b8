// What somebody has typed into a field.

import { leerNumero } from '../../nucleo/formato';
import { $$ } from '../pagina';

/** What a field holds, without the blanks around it; empty when the form has no such field. */
export function escrito(id: string): string {
  const campo = document.querySelector<HTMLInputElement | HTMLSelectElement>(`#${id}`);
  const valor = campo?.value.trim() ?? '';
  // To the browser, a year typed as "26" is the year 26. In fields for the past, "85" was 1985.
  if (campo?.type !== 'date' || !valor.startsWith('00')) return valor;
  const deEsteSiglo = `20${valor.slice(2)}`;
  const { max } = campo as HTMLInputElement;
  return max && deEsteSiglo > max ? `19${valor.slice(2)}` : deEsteSiglo;
}

/** The figure typed into a field; null when it is empty or holds none. */
export const numeroDe = (id: string, opciones?: { puntoDecimal?: boolean }): number | null =>
  leerNumero((document.getElementById(id) as HTMLInputElement | null)?.value, opciones);

/** Fields for a figure. */
export const CIFRAS = 'input:is([inputmode="decimal"], [inputmode="numeric"])';

/** A field of the open sheet that holds something, and no figure: whoever reads it takes it for empty. */
export const cifraIlegible = (): HTMLInputElement | undefined =>
  $$<HTMLInputElement>(`#hoja ${CIFRAS}`).find(({ value }) => !!value.trim() && leerNumero(value) === null);

/** What is marked in a group of chips or boxes, by their data attribute `dato`. */
export const marcados = (caja: string, dato: string): string[] =>
  $$(`#${caja} :is([aria-pressed="true"], [aria-checked="true"])`).map(({ dataset }) => dataset[dato] ?? '');

/** Whether a switch of the form is on. */
export const encendido = (id: string): boolean =>
  document.getElementById(id)?.getAttribute('aria-checked') === 'true';
