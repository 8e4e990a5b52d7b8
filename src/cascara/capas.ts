// Which open layer holds the keyboard: the newest; on closing it, the one below takes it back.

import { atrapar, devolverFoco, senaDe, soltar } from '../nucleo/foco';

interface Capa {
  caja: HTMLElement;
  devolverA: Element | null;
  sena: string | null;
}
const capas: Capa[] = [];

export function abrirCapa(caja: HTMLElement) {
  const vieja = capas.findIndex(capa => capa.caja === caja);
  const activo = document.activeElement;
  const capa = vieja < 0 ? { caja, devolverA: activo, sena: senaDe(activo) } : capas.splice(vieja, 1)[0]!;
  capas.push(capa);
  atrapar(caja, { devolverA: capa.devolverA });
}

export function cerrarCapa(caja: HTMLElement) {
  const i = capas.findIndex(capa => capa.caja === caja);
  if (i < 0) return;
  const encima = i === capas.length - 1;
  const [capa] = capas.splice(i, 1);
  if (!encima || !capa) return;
  soltar();
  // What opened the layer may have been painted anew meanwhile.
  if (!capa.devolverA?.isConnected) devolverFoco(capa.sena);
  const debajo = capas.at(-1);
  if (!debajo) return;
  const volvio = document.activeElement;
  atrapar(debajo.caja, { devolverA: debajo.devolverA });
  if (volvio instanceof HTMLElement && debajo.caja.contains(volvio)) volvio.focus({ preventScroll: true });
}
