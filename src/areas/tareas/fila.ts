// The row of a task, wherever a list of them shows.

import { botonIcono, CASILLA, destelloDe, fila, icoSeguro, lista, S, toque } from '../../cascara';
import { conParejas, type EstadoTarea, textoFrec } from '../../nucleo/casa/tareas';
import { hoyISO } from '../../nucleo/fechas';
import { cuantos, esc } from '../../nucleo/formato';
import { type Html, html, une } from '../../nucleo/html';
import type { Tarea } from '../../nucleo/tipos/casa';
import { chipDeQuien } from './quien';
import { horaDeTarea } from './servicios/avisos';
import { estadoTarea } from './servicios/estado';
import { deQuienSale, enFrase, nombreZona, textoPlazo } from './textos';

export interface ItemTarea {
  t: Tarea;
  hecha?: boolean;
  /** Worked out when missing. */
  e?: EstadoTarea;
}

/** In today's list nobody needs to be told that it is due today. */
function cuandoToca(e: EstadoTarea, deHoy: boolean): string {
  if (e.dormida || (deHoy && (e.nunca || e.dias === 0))) return '';
  return e.nunca ? textoFrec(e.frec) : textoPlazo(e);
}

const TONOS: Partial<Record<string, string>> = { urgente: 'urge', pronto: 'pronto' };
/** What is said of when it is due, in the colour of its urgency. */
export const conTono = ({ estado }: EstadoTarea, texto: string): Html =>
  texto && TONOS[estado] ? html`<span class="${esc(TONOS[estado])}">${esc(texto)}</span>` : esc(texto);

function deDonde({ id, con }: Tarea, e: EstadoTarea, colgada: boolean): string {
  const cadena = S.cadenas[id];
  if (!e.dormida && e.porCadena && cadena && deQuienSale(id))
    return `sale de ${deQuienSale(id)}${cadena.vence === hoyISO() && cadena.hora ? ` · ${cadena.hora}` : ''}`;
  return colgada ? `de paso, con ${enFrase(con) || 'la otra'}` : '';
}

function filaTarea(
  { t, hecha = false, e = estadoTarea(t) }: ItemTarea,
  colgada: boolean,
  deHoy: boolean,
): Html {
  const veces = e.dormida ? 0 : e.pospuesta;
  const hora = !e.dormida && e.porCadena ? null : horaDeTarea(t.id);
  const plazo = [cuandoToca(e, deHoy), veces > 0 && `pospuesta ${cuantos(veces, 'vez', 'veces')}`];
  return fila(esc(t.nombre), {
    tap: html`${toque('hacer-tarea', { id: t.id })} aria-pressed="${esc(hecha)}"`,
    guia: html`${CASILLA}${icoSeguro(t.icono, { tam: 20 })}`,
    detalle: une(
      [
        esc([`${t.minutos} min`, hora, nombreZona(t)].filter(Boolean).join(' · ')),
        !hecha && conTono(e, plazo.filter(Boolean).join(' · ')),
        !hecha && esc(deDonde(t, e, colgada)),
      ],
      html`<br>`,
    ),
    mandos: html`
      ${chipDeQuien(t.id)}
      ${
        !hecha &&
        !e.dormida &&
        e.dias <= 0 &&
        !e.esperando &&
        botonIcono('luna', `Posponer ${t.nombre} a mañana`, toque('posponer-tarea', { id: t.id }))
      }
      ${botonIcono('puntos', `Ver ${t.nombre}`, toque('ver-tarea', { id: t.id }))}
    `,
    clase: `${hecha ? 'hecha' : ''}${colgada ? ' colgada' : ''}${destelloDe(`t:${t.id}`)}`,
  });
}

/** The rows of a list, each paired task right after its partner. `deHoy`: it is the list of today. */
export const pintaTareas = (items: readonly ItemTarea[], { deHoy = false } = {}): Html =>
  lista(conParejas(items).map(({ x, colgada }) => filaTarea(x, colgada, deHoy)));
