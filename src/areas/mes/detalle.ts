// One day: what it is, what happens on it, what is eaten and what the house asks for.

import { boton, botonIcono, D, fila, lista, receta, rotulo, S, toque } from '../../cascara';
import { ico } from '../../iconos';
import { festivoDe } from '../../nucleo/agenda/jornada';
import { ET_HUECO, HUECOS } from '../../nucleo/comida/huecos';
import { DIAS, diaSemana, fechaClara } from '../../nucleo/fechas';
import { cuantos, esc, mayuscula } from '../../nucleo/formato';
import { type Html, html, une } from '../../nucleo/html';
import type { EventoDia } from '../../nucleo/tipos/casa';
import { avisoDe, conMas, etModo, modoDelDia, textoModoDia } from '../comida/servicios';
import { tareasDeHoy } from '../tareas/servicios';
import { viajeDe } from '../viajes/servicios';
import { avisosDe, esPropio, eventosDe } from './dia';

/** What the date is: like its weekday, or not, or spent away. */
function queDia(iso: string): Html {
  const modo = modoDelDia(iso);
  const festivo = festivoDe(D.festivos, iso);
  const viaje = viajeDe(iso);
  const deSiempre = viaje ? viaje.que || 'Fuera de casa' : `Un ${DIAS[diaSemana(iso)]} de los de siempre`;
  return fila(esc(modo ? etModo(modo) : deSiempre), {
    detalle: html`
      ${festivo && html`Festivo: ${esc(festivo)} · `}
      ${esc(viaje ? 'Fuera de casa: sin tareas' : textoModoDia(iso))}
    `,
    bajo: html`
      <div class="acciones">
        ${boton(modo ? 'Cambiarlo' : 'Este día es distinto', toque('abrir-modo-dia', { iso }), { clase: 'mini suave' })}
      </div>
    `,
  });
}

const horaDe = ({ todoElDia, continua, hora }: EventoDia): string =>
  todoElDia ? 'todo' : continua ? 'sigue' : hora || '—';

function mandosDe(ev: EventoDia): Html {
  const { id, que, deporte } = ev;
  const aCuerpo =
    deporte &&
    html`
      <button type="button" class="btn mini ghost" data-accion="abrir-cuerpo" data-t="hoy">
        ${ico('entreno', { tam: 16 })}Ver en Cuerpo
      </button>
    `;
  return html`
    ${aCuerpo}
    ${
      esPropio(ev) &&
      html`
        ${botonIcono('lapiz', `Cambiar ${que}`, toque('editar-evento', { id }))}
        ${botonIcono('cerrar', 'Borrar', toque('borrar-evento', { id }))}
      `
    }
  `;
}

function filaEvento(ev: EventoDia): Html {
  const avisos = esPropio(ev) && ev.hora ? avisosDe(ev).length : null;
  return fila(esc(ev.que), {
    guia: rotulo(horaDe(ev)),
    detalle: une(
      [
        esc(ev.nota),
        ev.hasta && html`hasta las ${esc(ev.hasta)}`,
        avisos !== null && esc(avisos ? cuantos(avisos, 'aviso', 'avisos') : 'sin avisos'),
        ev.fijo && html`semana tipo`,
        ev.google && html`calendario`,
      ],
      html` · `,
    ),
    mandos: mandosDe(ev),
  });
}

export function detalleDia(iso: string): Html {
  const eventos = eventosDe(iso);
  const comidas = HUECOS.flatMap(hueco => {
    const celda = S.plan[iso]?.[hueco];
    return celda?.r ? { hueco, celda } : [];
  });
  const tareas = tareasDeHoy(iso);
  return html`
    <h3>${esc(mayuscula(fechaClara(iso, undefined, { larga: true })))}</h3>
    ${lista([queDia(iso), ...eventos.map(filaEvento)])}
    ${!eventos.length && html`<p class="hint">Sin eventos.</p>`}
    ${
      comidas.length > 0 &&
      html`
        <div class="lista platos">
          ${comidas.map(({ hueco, celda }) =>
            fila(esc(receta(celda.r)?.nombre), {
              guia: rotulo(ET_HUECO[hueco]),
              detalle: html`${avisoDe(iso, hueco)}${esc(conMas(celda))}`,
            }),
          )}
        </div>
      `
    }
    ${
      tareas.length > 0 &&
      lista([
        fila(esc(cuantos(tareas.length, 'tarea de casa', 'tareas de casa')), {
          guia: ico('casa', { tam: 20 }),
          detalle: esc(tareas.map(({ t }) => t.nombre).join(', ')),
        }),
      ])
    }
  `;
}
