import { NADA } from '../nucleo/html';
import { anotar, mensajeDe } from '../nucleo/registro';
import { abrirCapa, cerrarCapa } from './capas';
import { $, pintarIconos, pon } from './pagina';

/** The one place that says that start-up did not finish. */
export function mostrarFallo(error: unknown) {
  anotar('arranque', error);
  const capa = $('#fallo');
  if (!capa) return;
  const que = $('#fallo-que');
  if (que) que.textContent = mensajeDe(error, 'Algo ha ido mal al arrancar y no sé decirte qué.');
  pon('fallo-rescate', NADA);
  capa.hidden = false;
  pintarIconos(capa);
  abrirCapa(capa);
}

export const hayFallo = (): boolean => $('#fallo')?.hidden === false;

export function ocultarFallo() {
  const capa = $('#fallo');
  if (!capa) return;
  capa.hidden = true;
  cerrarCapa(capa);
}
