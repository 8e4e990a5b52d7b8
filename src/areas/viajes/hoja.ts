// The sheet of one trip.

import {
  botonGuardar,
  botonQuitar,
  campoCuando,
  campoLista,
  campoTexto,
  comparte,
  D,
  hoja,
  S,
  toque,
} from '../../cascara';
import { diasDeRango, esLaborable } from '../../nucleo/agenda/jornada';
import { hoyISO } from '../../nucleo/fechas';
import { esc } from '../../nucleo/formato';
import { html } from '../../nucleo/html';
import type { Viaje } from '../../nucleo/tipos/casa';
import { viajes } from './zona';

const ZONAS_VIAJE = [
  ['auto', 'La del móvil (cambia sola al aterrizar)'],
  ['', 'Sin cambio de hora'],
  ['Atlantic/Canary', 'Canarias'],
  ['Europe/London', 'Londres'],
  ['Europe/Lisbon', 'Lisboa'],
  ['America/New_York', 'Nueva York'],
  ['America/Mexico_City', 'Ciudad de México'],
  ['America/Bogota', 'Bogotá'],
  ['America/Lima', 'Lima'],
  ['America/Santiago', 'Santiago de Chile'],
  ['America/Argentina/Buenos_Aires', 'Buenos Aires'],
  ['America/Sao_Paulo', 'São Paulo'],
  ['America/Los_Angeles', 'Los Ángeles'],
  ['Asia/Dubai', 'Dubái'],
  ['Asia/Bangkok', 'Bangkok'],
  ['Asia/Tokyo', 'Tokio'],
  ['Australia/Sydney', 'Sídney'],
] as const;

/** A stored trip, one filled from a proposal, or an empty one. */
export function hojaViaje(id?: string, propuesta?: Pick<Viaje, 'desde' | 'hasta' | 'que'>) {
  const guardado = viajes().find(viaje => viaje.id === id);
  const viaje: Partial<Viaje> | undefined = guardado ?? propuesta;
  const { desde = hoyISO(), hasta = hoyISO(), que = '', salgo, vuelvo } = viaje ?? {};
  const zona = guardado ? (guardado.zona ?? '') : 'auto';
  const laborables = diasDeRango(desde, hasta).filter(iso => esLaborable(iso, D.festivos));
  const deVacaciones = laborables.length > 0 && laborables.every(iso => S.tipoDia[iso] === 'vacaciones');
  hoja(
    viaje ? que || 'Fuera de casa' : 'Unos días fuera',
    'Los dos días entran: del 3 al 7 son cinco días',
    html`
      <input type="hidden" id="vj-id" value="${esc(guardado?.id)}">
      ${campoTexto('vj-que', 'Qué es', que, 'Playa, la boda de Ana, mis padres')}
      <div class="campos">
        ${campoCuando('vj-desde', 'Desde', 'date', desde)}
        ${campoCuando('vj-hasta', 'Hasta', 'date', hasta)}
      </div>
      <div class="campos">
        ${campoCuando('vj-salgo', 'Salgo a las', 'time', salgo)}
        ${campoCuando('vj-vuelvo', 'Vuelvo a las', 'time', vuelvo)}
      </div>
      <p class="hint">
        Las horas son opcionales: en blanco, los dos días cuentan enteros. Con ellas solo quito las comidas que de verdad te pierdes —si sales a las cuatro, la comida del viernes sigue siendo en casa—.
      </p>
      <p class="hint">
        Esos días no te pido tareas de casa, <b>el plazo de todas se para</b> —al volver no tendrás una semana de retraso acumulado— y quito esas comidas del menú, así que tampoco entran en la compra.
      </p>
      ${campoLista('vj-zona', 'Cambio de hora', ZONAS_VIAJE, zona)}
      <p class="hint">
        Si el viaje cambia de hora, la app se pasa a la de allí mientras dure: el día, las horas de Hoy, los avisos y el sueño. «La del móvil» es lo normal —Android la cambia sola al aterrizar—; elige una si el móvil no la cambia.
      </p>
      ${
        comparte('menu') &&
        S.hogar.miembros.length > 1 &&
        html`
          <label>
            <input type="checkbox" id="vj-todos"${guardado?.todos && html` checked`}>
            <span class="fila-t">
              <b>Nos vamos todos</b>
              <small>
                En casa no come nadie: esas comidas se van también del menú que compartís y de la compra.
              </small>
            </span>
          </label>
        `
      }
      <label>
        <input type="checkbox" id="vj-vacaciones"${deVacaciones && html` checked`}>
        <span class="fila-t">
          <b>Son días de vacaciones</b>
          <small>
            Los laborables del viaje gastan vacaciones y cuentan en el saldo de Semana tipo → Tu trabajo.
          </small>
        </span>
      </label>
      ${guardado && botonQuitar('Quitarlo', toque('quitar-viaje', { id: guardado.id }))}
      ${botonGuardar(toque('guardar-viaje'))}
    `,
  );
}
