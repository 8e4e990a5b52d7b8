// The session's screen: what to leave ready, in which order, and how it goes. All of it follows the menu.

import { boton, D, guardar, icoSeguro, pon, S, toque, V } from '../../cascara';
import { ico } from '../../iconos';
import { DIAS_SESION, type PasoSesion } from '../../nucleo/cocina/sesion';
import { estadoGuiado } from '../../nucleo/cocina/temporizador';
import { hoyISO } from '../../nucleo/fechas';
import { esc, num } from '../../nucleo/formato';
import { type Html, html, NADA } from '../../nucleo/html';
import type { SesionEnCurso } from '../../nucleo/tipos/casa';
import { bloqueAdelantar } from './adelantar';
import { bloqueBases, bloqueRecetas } from './bases';
import { notaVispera, paraCuando } from './hoy';
import { botonHecho, iconoDePaso, type Marcha, relojDePaso, tarjetaAhora } from './marcha';
import {
  basesSesion,
  type CoreografiaSesion,
  coreografiaSesion,
  deAhora,
  diasSinMenu,
  firmaSesion,
  marcarSesionVista,
  sesionS,
} from './sesion';

/** Looking at the screen sees the menu of a new session, and ends one that was left running. */
function ponerseAlDia(): SesionEnCurso | null {
  const sesion = sesionS();
  const { iso, enCurso } = deAhora();
  const { visto, vistoDe = '' } = sesion;
  if (!visto || (vistoDe < hoyISO() && vistoDe !== iso)) marcarSesionVista();
  if (sesion.enCurso && !enCurso) {
    sesion.enCurso = null;
    guardar();
  }
  return enCurso;
}

function resumenHorno({ horno: { encendidos, tandas } }: CoreografiaSesion): Html {
  if (!encendidos) return NADA;
  const cuales = tandas.map(({ temp, platos }) => ` (${temp} °C: ${platos.join(', ').toLowerCase()})`);
  const veces = encendidos === 1 ? 'una vez' : `${encendidos} veces`;
  const texto = html`El horno se enciende <b>${esc(veces)}</b>${esc(cuales.join(''))}.`;
  return html`<p class="hint con-ico">${ico('horno', { tam: 20 })}<span>${texto}</span></p>`;
}

function filaPaso(paso: PasoSesion, marcha: Marcha | null): Html {
  const { id, min, que, plato, clave, pasivo, sintetico } = paso;
  const icono = icoSeguro(iconoDePaso(paso), { tam: 18 });
  const hecho = !!marcha?.hechos.has(id);
  const toca = !!marcha?.ahora.includes(paso);
  const reloj = clave !== 'cola' && !hecho && relojDePaso(paso);
  const hacer = marcha && !hecho && botonHecho(paso, 'mini suave');
  return html`
    <li data-min="${esc(min)}′" class="${esc([hecho && 'hecha', toca && 'toca'].filter(Boolean).join(' '))}">
      ${plato && html`<small>${icono}${esc(plato)}</small>`}
      <b>${!plato && icono}${esc(que)}</b>
      ${pasivo && !sintetico && html`<small>Mientras tanto, libre</small>`}
      ${(reloj || hacer) && html`<div class="chips">${hacer}${reloj}</div>`}
    </li>
  `;
}

const cambio = (): Html => html`
  <div class="nota">
    ${ico('aviso', { tam: 20 })}
    <span><b>El menú de estos días ha cambiado</b><br>Esta sesión ya está recalculada con lo nuevo.</span>
    ${boton('Vale', toque('sesion-vista'), { clase: 'mini suave' })}
  </div>
`;

/** Days without a menu: the session cannot know yet what they will need. */
function faltaMenu(sinMenu: number, nada: boolean): Html | false {
  if (!sinMenu) return false;
  return html`
    <p class="hint">
      ${
        nada
          ? html`
            <b>Todavía no hay menú para esos días</b>, así que no sé qué bases te van a hacer falta. Prefiero decirlo a mandarte cocer cinco cosas por si acaso.
          `
          : html`
            ${sinMenu} de esos ${DIAS_SESION} días aún no ${esc(sinMenu === 1 ? 'tiene' : 'tienen')} menú, así que esta cuenta se va a quedar corta.
          `
      }
    </p>
    ${boton('Hacer el menú de esos días', toque('planear-sesion'), { clase: nada ? 'ancho' : 'ancho suave' })}
  `;
}

export function renderDomingo() {
  const enCurso = ponerseAlDia();
  const coreo = coreografiaSesion();
  const { dias, pasos, minutos } = coreo;
  V.pasosSesion = pasos;

  const sinMenu = diasSinMenu();
  const nada = sinMenu > 0 && !basesSesion().size && !pasos.length;
  const hay = !nada && pasos.length > 0;
  const marcha = hay && enCurso ? estadoGuiado(pasos, enCurso, Date.now()) : null;
  const { titulo = '', resumen = '' } = D.platos_base.sesion ?? {};

  pon(
    'sesion-cocina',
    html`
      <div class="tablero">
        <section class="card">
          <div class="card-cab">
            <h3>${ico('olla', { tam: 20 })}${esc(titulo)}</h3>
            ${!nada && minutos > 0 && html`<span class="pill">${num(minutos)}′</span>`}
          </div>
          <p class="hint">${paraCuando(dias)}. ${esc(resumen)}</p>
          ${S.sesion.visto !== firmaSesion() && cambio()}
          ${faltaMenu(sinMenu, nada)}
          ${!nada && resumenHorno(coreo)}
          ${marcha && tarjetaAhora(coreo, marcha)}
          ${hay && html`<ol class="pasos de-sesion">${pasos.map(paso => filaPaso(paso, marcha))}</ol>`}
          ${notaVispera(coreo)}
          ${
            hay &&
            !marcha &&
            html`
              <div class="acciones">
                ${boton('Empezar la sesión', toque('sesion-empezar'))}
                ${boton('Un temporizador', toque('temp-hoja'), { clase: 'suave' })}
              </div>
            `
          }
        </section>
        ${!nada && bloqueAdelantar(coreo)}
        ${!nada && bloqueBases(coreo)}
        ${bloqueRecetas()}
      </div>
    `,
  );
}
