// Where one writes. It is fixed markup: it keeps focus and cursor while answers come.

import { $, botonIcono, toque } from '../../cascara';
import { html } from '../../nucleo/html';
import { claveAsistente, porQueNoAsistente } from './estado';
import { _asistente } from './momento';

export const COMPOSITOR = html`
  <div class="compositor" id="as-compositor" hidden>
    ${botonIcono('micro', 'Dictar', html`id="as-micro" ${toque('as-micro')} hidden`, 22)}
    <textarea
      id="as-pregunta"
      rows="1"
      autocomplete="off"
      enterkeyhint="send"
      placeholder="Escribe aquí"
      aria-label="Escribe tu pregunta"
    ></textarea>
    ${botonIcono('subir', 'Enviar', html`id="as-enviar" ${toque('as-preguntar')}`, 22)}
  </div>
`;

export const campoPregunta = () => $<HTMLTextAreaElement>('#as-pregunta');

/** Some browsers lay the keyboard over the page, and what one writes with it. */
export function seguirAlTeclado() {
  const vista = globalThis.visualViewport;
  const mide = () => {
    const tapado = vista && vista.scale === 1 ? innerHeight - vista.height - vista.offsetTop : 0;
    document.documentElement.style.setProperty('--teclado', `${Math.max(0, Math.round(tapado))}px`);
  };
  for (const suceso of ['resize', 'scroll']) vista?.addEventListener(suceso, mide);
}

/** Whoever has a keyboard at hand writes at once. On a phone it would cover the talk. */
export function empezarAEscribir() {
  if (matchMedia('(pointer: fine)').matches) campoPregunta()?.focus({ preventScroll: true });
}
/** The same after an answer, for who has gone nowhere else meanwhile. */
export function seguirEscribiendo() {
  const otro = document.activeElement;
  if (!otro || otro === document.body || otro.closest('.compositor')) empezarAEscribir();
}

/** Grows with its text; the style sheet says how far. */
export function ajustarAlto(campo: HTMLElement) {
  if (CSS.supports('field-sizing', 'content')) return;
  campo.style.height = '';
  campo.style.height = `${campo.scrollHeight + 2}px`;
}

export function escribirPregunta(texto: string) {
  const campo = campoPregunta();
  if (!campo) return;
  campo.value = texto;
  ajustarAlto(campo);
  // What is dictated is written at its end.
  campo.scrollTop = campo.scrollHeight;
}

export function pintarCompositor() {
  const [caja, campo, micro, enviar] = ['#as-compositor', '#as-pregunta', '#as-micro', '#as-enviar'].map(
    cual => $<HTMLTextAreaElement & HTMLButtonElement>(cual),
  );
  if (!caja || !campo || !micro || !enviar) return;
  const { enviando, dictando, voz } = _asistente;
  const porQueNo = porQueNoAsistente();
  caja.hidden = !claveAsistente();
  for (const uno of [campo, micro, enviar]) uno.disabled = enviando || !!porQueNo;
  campo.placeholder = enviando ? 'Escribe aquí' : porQueNo || 'Escribe aquí';
  micro.hidden = !voz || !(voz.dictado || voz.motivo);
  micro.classList.toggle('apagado', !voz?.dictado);
  micro.classList.toggle('on', dictando);
  const etiqueta = dictando ? 'Dejar de dictar' : (!voz?.dictado && voz?.motivo) || 'Dictar';
  micro.setAttribute('aria-label', etiqueta);
}
