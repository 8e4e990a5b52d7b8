// Samsung's energy score, typed by hand: the question of the morning, and the field in the settings.

import {
  $$,
  boton,
  campoNumero,
  cerrarHoja,
  grave,
  guardar,
  hoja,
  invalidar,
  marcar,
  numeroDe,
  pieFijo,
  S,
  toast,
  toque,
} from '../../cascara';
import { hoyISO, minutosAhora } from '../../nucleo/fechas';
import { enCampo, esc, leerNumero } from '../../nucleo/formato';
import { html } from '../../nucleo/html';
import { BANDA_SAMSUNG } from '../../nucleo/salud/energia';
import { energiaDeHoy } from './energia';

export const preguntarEnergia = (): boolean => S.salud?.preguntarEnergia !== false;

const MANANA = { desde: 5 * 60, hasta: 12 * 60 };

export function tocaPreguntarEnergia(): boolean {
  const ahora = minutosAhora();
  return (
    !!S.salud?.on &&
    preguntarEnergia() &&
    energiaDeHoy() === null &&
    S.salud.preguntado !== hoyISO() &&
    ahora >= MANANA.desde &&
    ahora < MANANA.hasta
  );
}

/** A tap writes the middle of the band: its edge would soon be another one. */
const BANDAS = [
  ['85-100', 92],
  ['75-84', 80],
  ['60-74', 67],
  ['0-59', 45],
] as const;

export const hojaEnergiaManual = () =>
  hoja(
    'Tu energía de hoy',
    'La que te da Samsung Health, para los días que no llegue sola.',
    html`
      <p class="hint">
        Hoy no ha llegado sola, así que si la quieres exacta, ábrela en Samsung Health y escríbela. Si no te apetece, salta: la app calcula la suya con el sueño, el pulso y lo que hiciste ayer, y funciona igual.
      </p>
      ${campoNumero({ id: 'en-valor', etiqueta: 'Puntuación', entero: true, ejemplo: '72' })}
      <h3>O elige la banda</h3>
      <div class="seg columna" id="seg-banda" role="group" aria-label="La banda">
        ${BANDAS.map(
          ([rango, medio]) =>
            html`
              <button type="button" aria-pressed="false" data-banda="${medio}">
                ${esc(BANDA_SAMSUNG(medio).nombre)} <small>${esc(rango)}</small>
              </button>
            `,
        )}
      </div>
      ${pieFijo(
        html`
          ${boton('Guardar', toque('guardar-energia'))}
          ${boton('Hoy no', toque('saltar-energia'), { clase: 'ghost' })}
        `,
      )}
      ${boton('No volver a preguntar', toque('no-preguntar-energia'), { clase: 'mini ghost' })}
    `,
  );

/** The band that is marked follows the figure typed. */
export function marcarBanda({ value }: HTMLInputElement) {
  const valor = leerNumero(value);
  const es = valor !== null && BANDA_SAMSUNG(valor).id;
  marcar($$('#seg-banda [data-banda]'), ({ dataset }) => BANDA_SAMSUNG(Number(dataset.banda)).id === es);
}

/** A score that can be one: 1 to 100. */
const puntos = (valor: number | null): number | null => {
  const n = Math.round(valor ?? 0);
  return n > 0 && n <= 100 ? n : null;
};

/** Stores today's score, or takes it away. */
function ponerEnergiaManual(valor: number | null) {
  const hoy = hoyISO();
  S.salud.energiaManual ??= {};
  if (valor === null) delete S.salud.energiaManual[hoy];
  else S.salud.energiaManual[hoy] = valor;
  guardar();
  invalidar('hoy', 'casa', 'cabecera', 'mod-cuerpo', 'aj-salud');
}

export function guardarEnergia() {
  const valor = puntos(numeroDe('en-valor'));
  if (valor === null) return grave('Un número del 1 al 100', 'en-valor');
  S.salud.preguntado = hoyISO();
  ponerEnergiaManual(valor);
  cerrarHoja();
  toast(`Energía de hoy: ${valor} · ${BANDA_SAMSUNG(valor).nombre}`);
}

export function saltarEnergia() {
  S.salud.preguntado = hoyISO();
  guardar();
  cerrarHoja();
}

export function noPreguntarEnergia() {
  S.salud.preguntarEnergia = false;
  saltarEnergia();
  invalidar('mod-cuerpo', 'aj-salud');
  toast('No te lo vuelvo a preguntar. Se enciende en Ajustes → Salud');
}

export function alternarPregunta() {
  S.salud.preguntarEnergia = !preguntarEnergia();
  guardar();
  invalidar('mod-cuerpo', 'aj-salud');
  toast(preguntarEnergia() ? 'Te la preguntaré por la mañana' : 'No te la preguntaré');
}

export function energiaAuto() {
  ponerEnergiaManual(null);
  toast('Vuelve a mandar la que calcula la app');
}

/** The field in the settings: what cannot be a score takes away today's. */
export function alCambiarEnergia(campo: HTMLInputElement) {
  const valor = puntos(leerNumero(campo.value));
  campo.value = enCampo(valor);
  ponerEnergiaManual(valor);
}
