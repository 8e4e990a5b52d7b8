// Which open layer holds the keyboard: the newest; on closing it, the one below takes it back.

import { atrapar, recordarFoco, soltar } from '../nucleo/foco';

interface Capa {
  caja: HTMLElement;
  /** Gives the focus back to what opened it. */
  volver: () => void;
}
const capas: Capa[] = [];

export function abrirCapa(caja: HTMLElement) {
  const vieja = capas.findIndex(capa => capa.caja === caja);
  const [capa = { caja, volver: recordarFoco() }] = vieja < 0 ? [] : capas.splice(vieja, 1);
  capas.push(capa);
  atrapar(caja);
}

let alCerrar = () => {};
/** What to do each time that a layer has closed. */
export const trasCerrar = (hace: () => void) => {
  alCerrar = hace;
};

export function cerrarCapa(caja: HTMLElement) {
  alCerrar();
  const i = capas.findIndex(capa => capa.caja === caja);
  const encima = i === capas.length - 1;
  const [capa] = i < 0 ? [] : capas.splice(i, 1);
  if (!encima || !capa) return;
  soltar({ devolver: false });
  capa.volver();
  const debajo = capas.at(-1)?.caja;
  if (!debajo) return;
  const volvio = document.activeElement;
  atrapar(debajo);
  if (volvio instanceof HTMLElement && debajo.contains(volvio)) volvio.focus({ preventScroll: true });
}
