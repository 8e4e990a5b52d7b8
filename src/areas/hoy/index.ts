import { type Area, type Ctx, invalidar, pon, protegida, V, vecinos } from '../../cascara';
import { html } from '../../nucleo/html';
import { tarjetaViaje, viajeDe } from '../viajes/servicios';
import { tarjetaComidas } from './comidas';

/** How much is done will stand here: the cards do not move when it comes. */
const LUGAR_DEL_AVANCE = html`
  <div class="avance-dia" aria-hidden="true"><p class="hint"> </p><div class="barra"></div></div>
`;

/** What the day opens with, while the other areas are on their way. */
const loPrimero = () =>
  html`
    ${!viajeDe() && LUGAR_DEL_AVANCE}
    <div class="tablero">
      ${protegida('hoy', 'el viaje', tarjetaViaje)}
      ${protegida('hoy', 'qué comer', tarjetaComidas)}
    </div>
  `;

const renderHoy = () => pon('hoy-cuerpo', vecinos.cuerpoDeHoy?.() ?? loPrimero());

function abrirHueco({ h }: Ctx) {
  const clave = `hueco-${h}`;
  V.abierto[clave] = !V.abierto[clave];
  invalidar('hoy');
}

export const hoy: Area = {
  nombre: 'hoy',
  acciones: { 'abrir-hueco': abrirHueco },
  secciones: { hoy: { pinta: renderHoy, ancla: 'hoy-cuerpo', nombre: 'lo de hoy', soloALaVista: true } },
};
