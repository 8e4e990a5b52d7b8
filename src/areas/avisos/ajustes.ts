// The settings of the notices, and those that have already rung.

import {
  boton,
  campoCuando,
  campoNumero,
  fila,
  filaInterruptor,
  guardar,
  invalidar,
  lista,
  opcionesDeGrupo,
  ponCampos,
  S,
  toast,
  toque,
} from '../../cascara';
import { ico } from '../../iconos';
import { FAMILIAS, type Familia } from '../../nucleo/avisos/familias';
import { conTiempo } from '../../nucleo/conTiempo';
import { aISOMadrid, fechaClara, horaMadrid, hoyISO } from '../../nucleo/fechas';
import { esc, leerNumero } from '../../nucleo/formato';
import { type Html, html, NADA } from '../../nucleo/html';
import { enApp, movil } from '../../plataforma';
import { tratamientosDe } from '../cuidados/servicios';
import { hayBotones } from './estados';
import { volverAPedirPermiso } from './programar';
import { anotarPermiso, dejaSonar } from './suena';

async function mirarPermiso() {
  const dicho = movil.avisos && (await conTiempo(movil.avisos.checkPermissions(), 2000).catch(() => null));
  if (dicho) anotarPermiso(dicho.display);
}

/** Settings that change nothing here say so. */
function siNoSuena(): Html {
  if (movil.avisos && dejaSonar()) return NADA;
  const texto = movil.avisos
    ? html`
      <b>El móvil no deja que Olva te avise.</b>Dale el permiso de notificaciones en los ajustes del móvil: hasta entonces no suena nada.
    `
    : html`<b>Los avisos solo suenan en la app instalada.</b> En el navegador no hay nada que los haga sonar.`;
  return html`
    <div class="nota">${ico('info', { tam: 20 })}<span>${texto}</span></div>
    ${movil.avisos && boton('Abrir los permisos de la app', toque('abrir-ajustes-app'), { clase: 'suave' })}
  `;
}

const AVISAR = [
  ['si', 'Activados'],
  ['no', 'Desactivados'],
] as const;

const tarjetaDiario = (): Html =>
  html`
    <section class="card">
      <h3>Aviso diario</h3>
      <p class="hint">
        Un aviso al día con lo que toca comer, las tareas pendientes y lo que se te va a echar a perder.
      </p>
      ${siNoSuena()}
      <div class="seg" id="seg-avisos" role="group" aria-label="Aviso diario">
        ${opcionesDeGrupo('data-avisos', AVISAR, S.avisos.on ? 'si' : 'no')}
      </div>
      ${campoCuando('hora-aviso', 'A qué hora', 'time', S.avisos.hora)}
    </section>
  `;

const tarjetaConHora = (): Html =>
  html`
    <section class="card">
      <h3>A la hora concreta</h3>
      <p class="hint">
        Además del aviso diario, un recordatorio justo antes de cada cosa que tenga hora puesta.${
          !S.avisos.on &&
          html` <b>Ahora están desactivados:</b> tampoco suenan estos ni los de las medicinas.`
        }
      </p>
      ${lista([
        filaInterruptor(
          toque('avisos-de', { id: 'eventos' }),
          S.avisos.eventos,
          'Eventos de la agenda',
          'Solo los que tú apuntas. Los bloques fijos de tu semana —el trabajo, el entreno de siempre— no avisan.',
        ),
      ])}
      ${campoNumero({
        id: 'antes-evento',
        etiqueta: 'Con cuánta antelación (minutos)',
        valor: S.avisos.antesEvento ?? 15,
        entero: true,
      })}
      ${lista([
        filaInterruptor(
          toque('avisos-de', { id: 'tareas' }),
          S.avisos.tareas,
          'Tareas de casa con hora',
          'Para lo que se hace a una hora y no a otra: poner la lavadora, sacar la basura. La hora se pone en Casa, en la lista de frecuencias.',
        ),
      ])}
      <p class="hint">
        Las de tareas llevan dos botones, <b>Hecho</b> y <b>Mañana</b>
        ${(!enApp() || hayBotones()) && esc(', que valen sin abrir la app')}. Y lo que caiga a la hora del aviso diario entra en él en vez de sonar aparte.
      </p>
    </section>
  `;

const tarjetaFamilias = (): Html =>
  html`
    <section class="card">
      <h3>Por familias</h3>
      <p class="hint">
        Cada familia de avisos —el día, la casa, la agenda, los cuidados, el dinero y lo demás— es un canal de Android: manteniendo pulsado un aviso se silencia solo su familia, sin tocar las otras.
      </p>
    </section>
  `;

const SE_VEN = 15;

function tarjetaUltimos(): Html {
  const ultimos = (S.avisos.ultimos ?? []).slice(0, SE_VEN);
  const detalle = (at: number, familia: string, body: string) =>
    [
      `${fechaClara(aISOMadrid(at))}, ${horaMadrid(at)}`,
      FAMILIAS[familia as Familia]?.nombre ?? '',
      ...(body ? [body] : []),
    ].join(' · ');
  return html`
    <section class="card">
      <h3>Últimos avisos</h3>
      ${
        ultimos.length
          ? lista(
              ultimos.map(({ title, at, familia, body }) =>
                fila(esc(title), { detalle: esc(detalle(at, familia, body)) }),
              ),
            )
          : html`
            <p class="hint">
              Todavía ninguno. Aquí quedan los que ya han sonado, con su familia, para poder comprobar que avisó de verdad.
            </p>
          `
      }
    </section>
  `;
}

export function renderAjustesAvisos() {
  void mirarPermiso();
  ponCampos(
    'avisos-ajustes',
    html`
      <div class="tablero">${tarjetaDiario()}${tarjetaConHora()}${tarjetaFamilias()}${tarjetaUltimos()}</div>
    `,
  );
}

export function ponerAvisos(on: boolean) {
  S.avisos.on = on;
  if (on) volverAPedirPermiso();
  guardar();
  invalidar('aj-avisos', 'ajustes');
  const medicinas = tratamientosDe(hoyISO()).some(({ aviso }) => aviso);
  toast(on ? 'Avisos activados' : `Avisos desactivados${medicinas ? ', también los de tus medicinas' : ''}`);
}

export function alternarAvisosDe(cual = '') {
  if (cual !== 'eventos' && cual !== 'tareas') return;
  S.avisos[cual] = !S.avisos[cual];
  guardar();
  invalidar('aj-avisos');
  // The frequencies show the hours of the tasks only while these ring.
  if (cual === 'tareas') invalidar('casa');
}

export function ponerHora(campo: HTMLInputElement) {
  // One that was emptied says nothing of when.
  if (!campo.value) {
    campo.value = S.avisos.hora;
    return;
  }
  S.avisos.hora = campo.value;
  guardar();
  invalidar('ajustes');
}

export function ponerAntelacion({ value }: HTMLInputElement) {
  S.avisos.antesEvento = Math.max(0, Math.round(leerNumero(value) ?? 0));
  guardar();
}
