// The box under the month: what is due now, and everything else that comes back.

import { boton, claseVence, destelloDe, fila, icoSeguro, lista, plegable, pon, toque } from '../../cascara';
import { ico } from '../../iconos';
import type { EstadoRecordatorio } from '../../nucleo/agenda/recordatorios';
import { esc } from '../../nucleo/formato';
import { type Html, html } from '../../nucleo/html';
import type { Recordatorio } from '../../nucleo/tipos/casa';
import { estadoRecordatorio, recordatorios } from './estado';
import { desdeCuando, frecuenciaYNota, textoVence } from './textos';

interface Visto {
  r: Recordatorio;
  e: EstadoRecordatorio;
}

/** To say that it is done, and when it is due. */
export function botonesRecordatorio({ r, e }: Visto): Html {
  const suBoton = (texto: string, accion: string, clase = 'mini ghost') =>
    boton(texto, toque(accion, { id: r.id }), { clase, de: r.nombre });
  return html`
    <div class="acciones">
      ${suBoton('Ya está hecho', 'hecho-rec', 'mini suave')}
      ${e.vence === null ? suBoton('Poner fecha', 'fecha-rec') : suBoton('Cuándo toca', 'mover-rec')}
    </div>
  `;
}

/** A reminder that leads to its sheet, or, with its buttons, one that is due. */
function filaRecordatorio(visto: Visto, { botones = false } = {}): Html {
  const { r, e } = visto;
  return fila(esc(r.nombre), {
    guia: icoSeguro(r.icono, { tam: 20 }),
    detalle: html`
      ${esc(frecuenciaYNota(r))}
      <br>
      <span class="${claseVence(e)}">${esc(textoVence(e) + desdeCuando(r))}</span>
    `,
    clase: destelloDe(`r:${r.id}`),
    ...(botones
      ? { bajo: botonesRecordatorio(visto) }
      : { tap: toque('ver-recordatorio', { id: r.id }), abre: true }),
  });
}

const tocaYa = ({ e }: Visto) => e.estado !== 'ok';

function resumen(todos: readonly Visto[], tocan: number): string {
  const [proximo] = todos;
  if (!proximo) return 'Todavía no hay ninguno';
  return `${todos.length} en total · ${
    tocan ? `${tocan} ${tocan === 1 ? 'toca' : 'tocan'} ya` : `lo próximo, ${textoVence(proximo.e)}`
  }`;
}

const nadaPendiente = (proximo: Visto | undefined): Html =>
  html`
    <section class="card">
      <h3>${ico('check', { tam: 20 })}Nada pendiente</h3>
      <p class="hint">
        ${esc(
          proximo
            ? `Lo próximo es ${proximo.r.nombre.toLowerCase()}, ${textoVence(proximo.e)}.`
            : 'Todavía no hay recordatorios.',
        )}
      </p>
    </section>
  `;

const grupo = (titulo: string, vistos: readonly Visto[], botones: boolean): Html =>
  html`
    <section class="pila">
      <h3 class="grupo">${esc(titulo)}</h3>
      <div class="card">${lista(vistos.map(visto => filaRecordatorio(visto, { botones })))}</div>
    </section>
  `;

export function renderRecordatorios() {
  const orden = ({ e }: Visto) => e.dias ?? 9999;
  const todos = recordatorios()
    .map((r): Visto => ({ r, e: estadoRecordatorio(r) }))
    .sort((a, b) => orden(a) - orden(b));
  const [tocan, otros] = [todos.filter(tocaYa), todos.filter(visto => !tocaYa(visto))];
  pon(
    'recordatorios',
    plegable({
      clave: 'mes-recordatorios',
      etiqueta: 'Recordatorios',
      icono: 'campana',
      seccion: 'agenda',
      resumen: resumen(todos, tocan.length),
      html: () => html`
        <div class="pila">
          ${tocan.length ? grupo('Toca ya', tocan, true) : nadaPendiente(todos[0])}
          ${otros.length > 0 && grupo(`Todos (${todos.length})`, otros, false)}
          <button type="button" class="btn suave" data-accion="nuevo-recordatorio">
            ${ico('mas', { tam: 18 })}Añadir un recordatorio
          </button>
        </div>
      `,
    }),
  );
}
