import { $$ } from './pagina';

/** Presses the button of an action, as Enter does in the field beside it. */
export const pulsa = (accion: string, id?: string) =>
  $$(`[data-accion="${CSS.escape(accion)}"]`)
    .find(boton => id === undefined || boton.dataset.id === id)
    ?.click();

/**
 * The second tap that destructive buttons ask for: false on the first, which relabels the button for four
 * seconds ("Toca otra vez para …"), true on the next.
 */
export function seguro(boton: HTMLElement, aviso: string): boolean {
  if (boton.dataset.seguro) return true;
  const antes = [...boton.childNodes];
  boton.dataset.seguro = '1';
  boton.classList.add('armado');
  boton.replaceChildren(aviso);
  setTimeout(() => {
    delete boton.dataset.seguro;
    boton.classList.remove('armado');
    boton.replaceChildren(...antes);
  }, 4000);
  return false;
}
