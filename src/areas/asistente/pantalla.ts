// The chat screen: what stands around the conversation.

import { boton, chip, pon, toque } from '../../cascara';
import { ico } from '../../iconos';
import { fichaDe } from '../../nucleo/asistente/asistente';
import { horaMadrid } from '../../nucleo/fechas';
import { cuantos, esc, num } from '../../nucleo/formato';
import { type Html, html, NADA } from '../../nucleo/html';
import { charlaAsistente } from './almacen';
import { pintarCharla } from './charla';
import { COMPOSITOR, pintarCompositor } from './compositor';
import {
  asist,
  casillasPuestas,
  claveAsistente,
  enElTope,
  paradaAsistente,
  proveedorAsist,
  usoAsistenteMes,
} from './estado';

export const bloquesAsistente: Readonly<Record<string, Html>> = {
  'asistente-cuerpo': html`
    <div id="as-avisos"></div>
    <div id="as-charla" class="charla" role="log"></div>
    <div id="as-parcial" class="charla"></div>
    <div id="as-sugerido"></div>
    <div id="as-mandos" class="chips"></div>
  `,
  'asistente-pie': COMPOSITOR,
};

const sinClave = (): Html => html`
  <section class="card">
    <h3>${ico('info', { tam: 20 })}Falta la clave</h3>
    <p>
      Elige quién responde y pon su clave en Ajustes. Hay proveedores con capa gratuita; la clave se queda en este móvil.
    </p>
    ${boton('Configurar el asistente', html`data-pantalla="aj-asistente"`, { clase: 'ancho' })}
  </section>
`;

function avisos(): Html {
  const parada = paradaAsistente();
  const { tope = 0 } = asist();
  return html`
    ${
      parada &&
      html`
        <section class="card alerta">
          <h3>${ico('aviso', { tam: 20 })}Parado</h3>
          <p>
            ${esc(parada.texto)}
            ${parada.hasta !== null && html` Hasta las ${esc(horaMadrid(parada.hasta))}.`}
          </p>
          <div class="acciones">
            ${boton('Volver a intentarlo', toque('as-reintentar'))}
            ${boton('Ajustes', html`data-pantalla="aj-asistente"`, { clase: 'ghost' })}
          </div>
        </section>
      `
    }
    ${
      enElTope() &&
      html`
        <section class="card alerta">
          <h3>${ico('aviso', { tam: 20 })}Tope del mes alcanzado</h3>
          <p>
            Llevas ${num(usoAsistenteMes())} tokens este mes y el tope son ${num(tope)}. Súbelo en Ajustes o espera al mes que viene.
          </p>
        </section>
      `
    }
  `;
}

function mandos(): Html {
  const [sabe, { tope = 0 }] = [casillasPuestas().length, asist()];
  const cosas = sabe ? `sabe ${cuantos(sabe, 'cosa', 'cosas')}` : 'sabe solo la siguiente comida';
  return html`
    ${chip(
      html`${ico('ajustes', { tam: 16 })}${esc(fichaDe(proveedorAsist()).nombre)} · ${esc(cosas)}`,
      html`data-pantalla="aj-asistente"`,
    )}
    ${charlaAsistente().length > 0 && chip(html`Nueva conversación`, toque('as-nueva'))}
    ${tope > 0 && html`<span class="pill">${num(usoAsistenteMes())} de ${num(tope)} tokens</span>`}
  `;
}

export function renderAsistente() {
  const lista = !!claveAsistente();
  pon('as-avisos', lista ? avisos() : sinClave());
  pon('as-mandos', lista ? mandos() : NADA);
  pintarCharla();
  pintarCompositor();
}
