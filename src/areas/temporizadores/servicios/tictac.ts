// The one tick: it keeps the figures on screen live, and rings what ends. It repaints no section.

import { $$, guardar, invalidar, S, toast, V } from '../../../cascara';
import { formato, frase, restante, sanear, vencido } from '../../../nucleo/cocina/temporizador';
import type { Temporizador } from '../../../nucleo/tipos/casa';
import { hablar } from '../../voz/servicios';
import { temporizadorDe, temporizadores } from './lista';
import { vibrar } from './sonido';
import { pintarTira } from './tira';

const CADA = 500;

const hayQueContar = (): boolean => temporizadores().length > 0 || !!S.sesion?.enCurso;

export function arrancarTictac() {
  if (V.tictac || !hayQueContar() || document.visibilityState !== 'visible') return;
  V.tictac = setInterval(tictacTemporizadores, CADA);
  tictacTemporizadores();
}

export function pararTictac() {
  clearInterval(V.tictac ?? undefined);
  V.tictac = null;
}

function escribe(el: HTMLElement, texto: string) {
  if (el.textContent !== texto) el.textContent = texto;
}

function tictacTemporizadores() {
  const ahora = Date.now();
  if (!hayQueContar()) {
    pararTictac();
    pintarTira(ahora);
    return;
  }
  for (const cifra of $$('[data-temp-id]')) {
    const t = temporizadorDe(cifra.dataset.tempId);
    escribe(cifra, t ? formato(restante(t, ahora)) : '');
    cifra.classList.toggle('vencido', !!t && vencido(t, ahora));
  }
  const t0 = S.sesion?.enCurso?.t0;
  if (t0)
    for (const minuto of $$('[data-sesion-min]'))
      escribe(minuto, String(Math.max(0, Math.floor((ahora - t0) / 60_000))));
  pintarTira(ahora);
  for (const t of temporizadores()) if (vencido(t, ahora) && !t.avisado) sonar(t);
}

/** The phone's notice rings as well: the phone lies on the worktop with the app half open. */
function sonar(t: Temporizador) {
  t.avisado = true;
  guardar();
  vibrar([400, 150, 400, 150, 400]);
  void hablar(frase(t));
  toast(frase(t), { boton: { accion: 'temp-mas', texto: '+1 min', id: String(t.id) } });
  invalidar('comida');
}

/** What ended while the app was away has rung through its notice: coming back says nothing of it. */
export function callarVencidos() {
  const ahora = Date.now();
  const callados = temporizadores().filter(t => !t.avisado && vencido(t, ahora));
  for (const t of callados) t.avisado = true;
  if (callados.length) guardar();
}

/** The same, and those that nobody will look at any more go. */
export function recogerTemporizadores() {
  const antes = temporizadores();
  S.temporizadores = sanear(antes, Date.now());
  if (S.temporizadores !== antes) guardar();
  callarVencidos();
}
