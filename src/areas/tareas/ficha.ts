// The sheet of a task: all there is to know of it, and every way out.

import { boton, campo, D, hayCasa, hoja, nombreMiembro, S, toque } from '../../cascara';
import { ico } from '../../iconos';
import { type EstadoViva, padresDe, textoFrec } from '../../nucleo/casa/tareas';
import { fechaClara, hoyISO } from '../../nucleo/fechas';
import { cuantos, esc, mayuscula } from '../../nucleo/formato';
import { type Html, html, NADA } from '../../nucleo/html';
import type { Tarea } from '../../nucleo/tipos/casa';
import { selectorEspera } from './esperas';
import { horaDeTarea } from './servicios/avisos';
import { estadoTarea, frecDe, hechaEl, ritmoDe, tareaDe } from './servicios/estado';
import { deQuienSale, detras, nombreZona, textoPlazo, vieneDe } from './textos';

function cuandoToca(t: Tarea): string {
  const e = estadoTarea(t);
  if (e.dormida) return t.encadenada ? 'Ahora mismo no toca: nace cuando hagas la de antes.' : '';
  if (e.nunca) return 'Todavía no la has hecho ninguna vez.';
  return e.dias < 0 ? `Lleva ${textoPlazo(e)}.` : `${mayuscula(textoPlazo(e))}.`;
}

/** All that is known of when it comes, in sentences. */
function frases(t: Tarea): string {
  const e = estadoTarea(t);
  const hora = horaDeTarea(t.id);
  const veces = e.dormida ? 0 : e.pospuesta;
  const sale = !e.dormida && e.porCadena && deQuienSale(t.id);
  return [
    `${mayuscula(t.encadenada ? vieneDe(t) : textoFrec(frecDe(t.id)))}${hora ? ` · a las ${hora}` : ''}.`,
    cuandoToca(t),
    veces > 0 && `La has aplazado ${cuantos(veces, 'vez', 'veces')}.`,
    sale && `Sale de ${sale}.`,
    detras(t) && `Y detrás, ${detras(t)}.`,
  ]
    .filter(Boolean)
    .join(' ');
}

/** How often it is really done, and what to do when that is slower than it asks. */
export function ritmoDeLaTarea(t: Tarea): Html {
  const ritmo = ritmoDe(t);
  if (!ritmo) return NADA;
  const { cada, veces, holgado } = ritmo;
  return html`
    <p class="hint">
      Las últimas ${veces} veces la has hecho <b>${esc(cada === 1 ? 'cada día' : `cada ${cada} días`)}</b>
      ${
        holgado
          ? html`
            , y toca cada ${esc(frecDe(t.id))}. Si ese es tu ritmo de verdad, puedes cambiarle la frecuencia en Frecuencias y dejar de verla en rojo.
          `
          : esc('.')
      }
    </p>
  `;
}

export function historialDeLaTarea({ id }: Tarea): Html {
  const dias = [...new Set(S.tareas[id]?.hechas)].sort().reverse().slice(0, 6);
  if (!dias.length) return NADA;
  const quien = (dia: string) => {
    const uid = hayCasa() && S.hechasPor[id]?.[dia];
    return uid ? ` (${nombreMiembro(uid)})` : '';
  };
  return html`
    <p class="hint">Hecha ${esc(dias.map(dia => `el ${fechaClara(dia)}${quien(dia)}`).join(', '))}.</p>
  `;
}

/** What can be done with a task that is awake: another day, the tick, tomorrow, not this time. */
function salidas({ id, encadenada }: Tarea, e: EstadoViva): Html {
  const hoy = hoyISO();
  return html`
    <section class="card">
      <h3>Moverla</h3>
      ${campo(
        'tarea-dia',
        'Que toque el…',
        html`
          <input
            type="date"
            id="tarea-dia"
            min="${esc(hoy)}"
            max="9999-12-31"
            value="${esc(e.vence < hoy ? hoy : e.vence)}"
          >
        `,
        // What comes after another task has no count of its own.
        encadenada
          ? esc('Elige el día. No cuenta como hacerla.')
          : html`
            Elige el día y la cuenta atrás empieza ahí: si esta toca ${esc(textoFrec(frecDe(id)))}, la siguiente saldrá esa misma cuenta después. No cuenta como hacerla.
          `,
      )}
      ${boton('Moverla a ese día', toque('mover-tarea', { id }), { clase: 'suave ancho' })}
    </section>
    ${boton(hechaEl(id) ? 'Quitar el hecho' : 'Marcarla hecha', toque('hacer-tarea-hoja', { id }), { clase: 'ancho', icono: 'check' })}
    ${
      e.dias <= 0 &&
      html`
        <div class="acciones">
          ${!e.esperando && boton('Dejarla para mañana', toque('posponer-tarea', { id }), { clase: 'suave mini' })}
          ${boton('Saltar esta vez', toque('saltar-tarea', { id }), { clase: 'suave mini' })}
        </div>
      `
    }
  `;
}

const trucos = ({ consejos = [] }: Tarea): Html =>
  consejos.length
    ? html`
      <section class="card">
        <h3>${ico('info', { tam: 20 })}Que salga bien</h3>
        ${consejos.map(consejo => html`<p>${esc(consejo)}</p>`)}
      </section>
    `
    : html`<p class="hint">Esta no tiene trucos apuntados.</p>`;

export function hojaTarea(id: string) {
  const t = tareaDe(id);
  if (!t) return;
  const e = estadoTarea(t);
  hoja(
    t.nombre,
    `${t.minutos} min · ${nombreZona(t)}`,
    html`
      <section class="card">
        <h3>${ico('reloj', { tam: 20 })}Cuándo</h3>
        <p>${esc(frases(t))}</p>
        ${ritmoDeLaTarea(t)}
        ${historialDeLaTarea(t)}
        ${padresDe(id, D.tareas.tareas).length > 0 && html`<h4>Cuánto después</h4>${selectorEspera(t)}`}
      </section>
      ${trucos(t)}
      ${!e.dormida && salidas(t, e)}
      ${
        t.propia
          ? boton('Cambiar esta tarea', toque('editar-tarea', { id }), { clase: 'ghost ancho' })
          : boton('Ajustar esta tarea', toque('ajustar-tarea', { id }), { clase: 'ghost ancho' })
      }
    `,
  );
}
