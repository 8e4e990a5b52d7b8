// The session outside its own screen, on its eve and on its day.

import { boton, fila, icoSeguro, lista, toque } from '../../cascara';
import { ico } from '../../iconos';
import { fechaCorta, hoyISO } from '../../nucleo/fechas';
import { cuantos, esc, minuscula, num } from '../../nucleo/formato';
import { type Html, html, NADA } from '../../nucleo/html';
import { type CoreografiaSesion, sesionPendiente } from './sesion';

/** "Para lo que viene del lun 2 al dom 8" */
export const paraCuando = (dias: readonly string[]): Html =>
  html`Para lo que viene <b>del ${esc(fechaCorta(dias[0]!))} al ${esc(fechaCorta(dias.at(-1)!))}</b>`;

/** What has to be done the evening before the session. */
export const notaVispera = ({ vispera }: CoreografiaSesion): Html | false =>
  vispera.length > 0 &&
  html`
    <div class="nota">
      ${ico('luna', { tam: 20 })}
      <span>
        <b>La víspera:</b> ${esc(vispera.map(({ plato, que }) => `${minuscula(plato)}: ${minuscula(que)}`).join(' '))}
      </span>
    </div>
  `;

/** "curry de lentejas, ensalada y 2 más" */
function primeros(nombres: readonly string[]): string {
  const [dos, resto] = [nombres.slice(0, 2), nombres.length - 2];
  return dos.map(minuscula).join(', ') + (resto > 0 ? ` y ${resto} más` : '');
}

export function tarjetaSesionCasa(): Html {
  const sesion = sesionPendiente();
  if (!sesion) return NADA;
  const aparte = sesion.platos.flatMap(p =>
    p.base
      ? []
      : fila(esc(p.nombre), {
          guia: icoSeguro('comida', { tam: 22 }),
          detalle: esc(`para el ${fechaCorta(p.iso)}`),
        }),
  );
  const filas = sesion.bases.map(({ nombre, raciones, platos }) =>
    fila(esc(nombre), {
      guia: icoSeguro('olla', { tam: 22 }),
      detalle: esc(
        `${cuantos(raciones, 'ración', 'raciones')} · para ${primeros(platos.map(p => p.nombre))}`,
      ),
    }),
  );
  return html`
    <section class="card toca">
      <div class="card-cab">
        <h3>${ico('olla', { tam: 20 })}Sesión de cocina</h3>
        <span class="pill">${num(sesion.minutos)}′</span>
      </div>
      <p class="hint">${paraCuando(sesion.dias)}. Con esto hecho, entre semana solo hay que montar.</p>
      ${lista([...filas, ...aparte])}
      ${sesion.sesionIso > hoyISO() && notaVispera(sesion)}
      <div class="acciones">
        ${boton('Ver la coreografía', toque('ir-sesion'), { clase: 'suave' })}
        ${boton('Ya está hecha', toque('sesion-hecha'), { clase: 'ghost' })}
      </div>
    </section>
  `;
}
