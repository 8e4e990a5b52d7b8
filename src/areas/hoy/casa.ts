// The household on Today, and the events of the day.

import { fila, lista, rotulo } from '../../cascara';
import { hoyISO } from '../../nucleo/fechas';
import { esc } from '../../nucleo/formato';
import { type Html, html, NADA } from '../../nucleo/html';
import type { EventoDia } from '../../nucleo/tipos/casa';
import { eventosDe } from '../mes/servicios';
import { lineaPresupuesto, pintaTareas, presupuestoCasa, tareasDeHoy } from '../tareas/servicios';
import { lineaModoHoy, viajeDe } from '../viajes/servicios';
import { tarjeta } from './tarjeta';

function lasTareas(hoy: string): Html {
  const tareas = tareasDeHoy(hoy);
  const deViaje = !!viajeDe(hoy);
  if (!tareas.length)
    return html`
      <p class="hint">
        ${esc(deViaje ? 'Estás fuera: hoy no hay nada de casa.' : 'Nada que hacer hoy. Aprovecha.')}
      </p>
    `;
  return html`
    ${!deViaje && lineaPresupuesto(presupuestoCasa(hoy, tareas))}
    ${pintaTareas(tareas, { deHoy: true })}
  `;
}

export function tarjetaCasa(): Html {
  const hoy = hoyISO();
  const tareas = tareasDeHoy(hoy);
  const hechas = tareas.filter(({ hecha }) => hecha).length;
  return tarjeta('casa', 'Casa', `${hechas}/${tareas.length}`, [lineaModoHoy(hoy), lasTareas(hoy)]);
}

function aQueHora({ todoElDia, continua, hora }: EventoDia): string {
  if (todoElDia) return 'todo el día';
  return continua ? 'sigue' : (hora ?? '');
}

export function tarjetaAgenda(): Html {
  const eventos = eventosDe(hoyISO());
  if (!eventos.length) return NADA;
  return tarjeta(
    'agenda',
    'Hoy en la agenda',
    eventos.length,
    lista(
      eventos.map(ev =>
        fila(esc(ev.que), {
          guia: rotulo(aQueHora(ev)),
          detalle: esc([ev.nota, ev.hasta && `hasta las ${ev.hasta}`].filter(Boolean).join(' · ')),
        }),
      ),
    ),
  );
}
