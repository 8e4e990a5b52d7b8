// The screen "Al llegar a casa".

import { boton, botonIcono, fila, filaInterruptor, lista, pon, S, toque } from '../../cascara';
import { HORA_DIARIO } from '../../estado';
import { ico } from '../../iconos';
import { cuantos, esc } from '../../nucleo/formato';
import { type Html, html, NADA } from '../../nucleo/html';
import { enApp, movil } from '../../plataforma';
import { horaDeAlarma } from '../avisos/servicios';
import { horaDespertar } from '../salud/servicios';
import { redesDeCasa } from './redes';

interface Motivo {
  corto: string;
  largo: Html;
  boton?: readonly [accion: string, texto: string];
}
const PERMISOS = ['abrir-ajustes-app', 'Abrir los permisos de la app'] as const;
/** Why the phone does not tell the name of its network. */
const MOTIVO_SSID: Readonly<Record<string, Motivo>> = {
  'sin-permiso': {
    corto: 'Falta el permiso de ubicación',
    largo: html`
      Android no deja leer el nombre de la red sin permiso de ubicación. Dáselo y vuelve a probar; si ya lo diste y sigue saliendo esto, es que se concedió «solo mientras se usa» y hace falta «permitir siempre».
    `,
    boton: PERMISOS,
  },
  'ubicacion-apagada': {
    corto: 'Tienes la ubicación apagada',
    largo: html`
      Esta es la que despista: <b>el permiso no basta si el interruptor de Ubicación del móvil está apagado</b>. Con la ubicación apagada Android devuelve «red desconocida» por mucho permiso que le hayas dado, y desde la app se ve igual que si faltara el permiso.
    `,
    boton: ['abrir-ajustes-ubicacion', 'Abrir los ajustes de Ubicación'],
  },
  'sin-wifi': {
    corto: 'No estás conectado a ninguna wifi',
    largo: html`
      El móvil no ve ninguna red wifi conectada ahora mismo. Conéctate a la de casa y vuelve a darle al botón.
    `,
  },
  'no-legible': {
    corto: 'Android no me deja leer el nombre',
    largo: html`
      Hay wifi y los permisos parecen estar, pero el sistema devuelve la red como desconocida. Suele arreglarse apagando y encendiendo la wifi, o volviendo a dar el permiso de ubicación como «permitir siempre».
    `,
    boton: PERMISOS,
  },
};
export const motivoDe = (codigo: string): Motivo =>
  (Object.hasOwn(MOTIVO_SSID, codigo) && MOTIVO_SSID[codigo]) || MOTIVO_SSID['no-legible']!;

/** The network as the phone last told it: its name, or why there is none. */
export interface RedLeida {
  nombre: string;
  motivo: string;
}
let leida: RedLeida | null = null;
export const recordarRed = (red: RedLeida) => {
  leida = red;
};

function redDeAhora(): Html {
  if (!leida) return NADA;
  if (leida.nombre) return html`<p class="hint">Ahora estás en <b>${esc(leida.nombre)}</b>.</p>`;
  const { corto, largo, boton: remedio } = motivoDe(leida.motivo);
  return html`
    <div class="nota">${ico('aviso', { tam: 20 })}<span><b>${esc(corto)}.</b> ${largo}</span></div>
    ${remedio && boton(remedio[1], toque(remedio[0]), { clase: 'suave' })}
  `;
}

function alLlegar(): Html {
  const redes = redesDeCasa();
  const sinApp = !movil.presencia && html` disabled`;
  return html`
    <section class="card">
      <h3>Avisarme al llegar</h3>
      <p class="hint">
        Cuando el móvil se conecte al wifi de casa, un aviso con lo que toca: qué comer si es la hora, qué se te va a estropear o una tarea corta. <b>Si no hay nada útil que decir, no te avisa.</b>
      </p>
      ${
        sinApp &&
        html`
          <div class="nota">
            ${ico('info', { tam: 20 })}
            <span>
              ${
                enApp()
                  ? html`<b>Esta versión de la app todavía no sabe vigilar el wifi.</b>`
                  : html`
                    <b>Esto solo funciona en la app instalada.</b> En el navegador no hay wifi que vigilar.
                  `
              }
            </span>
          </div>
        `
      }
      ${lista([
        filaInterruptor(
          html`${toque('presencia-on')}${sinApp}`,
          S.avisos.llegada,
          'Avisos al llegar',
          redes.length
            ? cuantos(redes.length, 'red de casa', 'redes de casa')
            : 'Falta decir cuál es la red de casa',
        ),
        ...redes.map(red =>
          fila(esc(red), {
            guia: ico('casa', { tam: 20 }),
            mandos: botonIcono('basura', `Quitar la red ${red}`, toque('quitar-red', { id: red })),
          }),
        ),
      ])}
      <button type="button" class="btn suave" ${toque('anadir-esta-red')}${sinApp}>
        ${ico('mas', { tam: 18 })}Añadir la red de ahora
      </button>
      ${redDeAhora()}
      <p class="hint">
        Puedes añadir varias: la de 5 GHz, la de 2,4, el extensor. Cualquiera de ellas cuenta como estar en casa.
      </p>
    </section>
  `;
}

function cuandoTeLevantas(): Html {
  const alarma = horaDeAlarma();
  if (alarma)
    return html`
      Tu próxima alarma suena antes de las <b>${esc(alarma)}</b>, y el aviso del día va justo después.
    `;
  const hora = horaDespertar();
  return hora
    ? html`Tu hora habitual son las <b>${esc(hora)}</b>.`
    : html`Todavía no tiene noches suficientes para saber tu hora habitual.`;
}

function alDespertarte(): Html {
  const { hora, despertar } = S.avisos;
  const conSamsung = !!S.salud?.samsungOk;
  const como = conSamsung
    ? html`
      Samsung cierra la noche y calcula tu energía al despertarte, así que <b>eso</b> es lo que se vigila. Android mira cada cuarto de hora —es su mínimo—, así que el aviso puede llegar hasta quince minutos después.
    `
    : html`
      <b>Sin el SDK de Samsung, la app no puede saber que te has despertado en ese momento</b>: Health Connect no avisa a nadie y solo se puede leer con la app abierta. Lo que sí hace es aprender a qué hora te levantas y poner ahí el aviso del día.
    `;
  return html`
    <section class="card">
      <h3>Al despertarte</h3>
      <p class="hint">
        ${como} ${cuandoTeLevantas()}
        ${S.avisos.tareas && html` Y <b>hacer la cama</b> toca a esa misma hora, dentro del mismo aviso.`}
      </p>
      ${filaInterruptor(
        toque('presencia-despertar'),
        despertar,
        'Avisarme al despertarme',
        `${conSamsung ? 'En cuanto Samsung cierre la noche' : 'A tu hora de levantarte'}, no a las ${hora || HORA_DIARIO}`,
      )}
    </section>
  `;
}

const PORQUE = html`
  <section class="card">
    <h3>Por qué pide la ubicación</h3>
    <p class="hint">
      Android no deja saber a qué wifi estás conectado sin permiso de ubicación, y para saberlo con la app cerrada pide además el de segundo plano. No es un capricho suyo: saber tu red es saber dónde estás. <b>Olva no usa la ubicación para nada más</b> —no guarda dónde has estado, no lo envía a ninguna parte y el nombre de la red no sale de este móvil—. Y para vigilar el wifi con la app cerrada, Android obliga a enseñar una notificación permanente: es incómoda y es honesta, porque la app está mirando algo.
    </p>
  </section>
`;

export const renderPresencia = () =>
  pon('presencia-cuerpo', html`<div class="tablero">${alLlegar()}${alDespertarte()}${PORQUE}</div>`);
