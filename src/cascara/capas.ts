// Which open layer holds the keyboard: the newest; on closing it, the one below takes it back.

import { atrapar, recordarFoco, soltar } from '../nucleo/foco';

interface Capa {
  caja: HTMLElement;
  /** Gives the focus back to what opened it. */
  volver: () => void;
}
const capas: Capa[] = [];

/** Takes a layer off, wherever it lies. */
function sacar(caja: HTMLElement): Capa | undefined {
  const donde = capas.findIndex(capa => capa.caja === caja);
  return donde < 0 ? undefined : capas.splice(donde, 1)[0];
}

export function abrirCapa(caja: HTMLElement) {
  capas.push(sacar(caja) ?? { caja, volver: recordarFoco() });
  atrapar(caja);
}

let alCerrar = () => {};
/** What to do each time that a layer has closed. */
export const trasCerrar = (hace: () => void) => {
  alCerrar = hace;
};

export function cerrarCapa(caja: HTMLElement) {
  alCerrar();
  const estabaEncima = capas.at(-1)?.caja === caja;
  const capa = sacar(caja);
  if (!capa || !estabaEncima) return;
  soltar({ devolver: false });
  capa.volver();
  const debajo = capas.at(-1)?.caja;
  // Passing through its first field would bring up a phone's keyboard for a moment.
  if (debajo) atrapar(debajo, { entra: !debajo.contains(document.activeElement) });
}
