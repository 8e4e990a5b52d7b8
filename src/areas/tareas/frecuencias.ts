// How often each task comes back, the user's own, and those switched off.

import {
  boton,
  chip,
  D,
  desplegable,
  fila,
  icoSeguro,
  lista,
  plegable,
  pliegues,
  pon,
  S,
  toque,
} from '../../cascara';
import { ico } from '../../iconos';
import { mesesTexto, textoFrec } from '../../nucleo/casa/tareas';
import { cuantos, esc } from '../../nucleo/formato';
import { type Html, html, NADA, une } from '../../nucleo/html';
import type { Tarea } from '../../nucleo/tipos/casa';
import { selectorEspera } from './esperas';
import { conTono } from './fila';
import { horaDeLevantarse } from './servicios/avisos';
import { estadoTarea, frecDe, ritmoDe } from './servicios/estado';
import { tareasPropias } from './servicios/lista';
import { colaDe, enFrase, nombreZona, textoPlazo, vieneDe } from './textos';

const FRECUENCIAS = [1, 2, 3, 4, 7, 10, 14, 21, 30, 45, 60, 90, 120, 180, 365];

const soloEn = ({ meses }: Tarea): string => (meses?.length ? ` · solo en ${mesesTexto(meses)}` : '');

const cuandoPropia = (t: Tarea): string => {
  if (t.encadenada) return vieneDe(t);
  return t.con ? `con ${enFrase(t.con)}` : textoFrec(frecDe(t.id));
};

function tusTareas(): Html {
  const propias = tareasPropias();
  return html`
    <section class="card">
      <div class="card-cab">
        <h3>${ico('mas', { tam: 20 })}Tus tareas</h3>
        ${propias.length > 0 && html`<span class="pill">${propias.length}</span>`}
      </div>
      <p class="hint">
        Puedes añadir las tuyas: entran en Casa con las demás, con su frecuencia, su hora y hasta colgadas de otra tarea.
      </p>
      ${lista(
        propias.map(t =>
          fila(esc(t.nombre), {
            tap: toque('editar-tarea', { id: t.id }),
            guia: icoSeguro(t.icono, { tam: 20 }),
            detalle: esc(`${t.minutos} min · ${nombreZona(t)} · ${cuandoPropia(t)}${soloEn(t)}`),
            abre: true,
          }),
        ),
      )}
      ${boton('Añadir una tarea', toque('nueva-tarea'), { clase: propias.length ? 'ancho ghost' : 'ancho' })}
    </section>
  `;
}

/** When it is due and how often it is really done. */
export function cuandoTocaTexto(t: Tarea): Html {
  const e = estadoTarea(t);
  const ritmo = ritmoDe(t);
  const plazo = () => {
    if (e.dormida) return t.encadenada ? 'nace cuando hagas la de antes' : '';
    return e.nunca ? 'sin hacer todavía' : textoPlazo(e);
  };
  return conTono(e, [plazo(), ritmo && `la haces cada ${ritmo.cada}`].filter(Boolean).join(' · '));
}

function selectorFrecuencia({ id, nombre }: Tarea): Html {
  const actual = frecDe(id);
  const dias = [...new Set([...FRECUENCIAS, actual])].sort((a, b) => a - b);
  return desplegable(
    html`id="frec-${esc(id)}" data-frec="${esc(id)}" aria-label="Cada cuánto ${esc(nombre)}"`,
    dias.map(n => [n, textoFrec(n)]),
    actual,
  );
}

/** When its notice rings; without notices of tasks there is nothing to set. */
function hora(t: Tarea): Html {
  const { id, nombre, al_despertar: alDespertar } = t;
  const puesta = S.horasTarea[id];
  const alLevantarte =
    !!alDespertar && !puesta && html`<span>al levantarte, ${esc(horaDeLevantarse())}</span>`;
  if (!S.avisos.tareas) return alLevantarte ? html`<p class="hint">${alLevantarte}</p>` : NADA;
  return html`
    <div class="hora-aviso">
      ${ico('campana', { tam: 16 })}
      <input
        type="time"
        id="hora-${esc(id)}"
        data-hora-tarea="${esc(id)}"
        aria-label="A qué hora avisar de ${esc(nombre)}"
        value="${esc(puesta || t.hora)}"
        ${alDespertar && html`title="Sin hora, toca al levantarte"`}
      >
      ${alLevantarte}
    </div>
  `;
}

const filaFrecuencia = (t: Tarea): Html =>
  fila(esc(t.nombre), {
    detalle: une(
      [
        esc(`${t.minutos} min por vez${colaDe(t)}${soloEn(t)}${t.ajustada ? ' · ajustada' : ''}`),
        cuandoTocaTexto(t),
      ],
      html`<br>`,
    ),
    mandos: !t.encadenada && selectorFrecuencia(t),
    bajo: t.encadenada ? selectorEspera(t) : hora(t),
  });

/** The catalogue's tasks that the user does not want to see proposed, and the way back. */
export function tarjetaApagadas(): Html {
  const apagadas = D.tareasBase.filter(({ id }) => S.tareasAjustes[id]?.off);
  if (!apagadas.length) return NADA;
  return pliegues([
    plegable({
      clave: 'frec-apagadas',
      etiqueta: 'Apagadas',
      icono: 'cerrar',
      seccion: 'casa',
      resumen: cuantos(apagadas.length, 'tarea que no se propone', 'tareas que no se proponen'),
      html: lista(
        apagadas.map(({ id, nombre, icono }) =>
          fila(esc(nombre), {
            guia: icoSeguro(icono, { tam: 20 }),
            detalle: html`No se propone`,
            mandos: chip(html`Volver a proponer`, toque('encender-tarea', { id })),
          }),
        ),
      ),
    }),
  ]);
}

export const renderFrecuencias = () =>
  pon(
    'k-frecuencias',
    html`
      <p class="hint">
        Cada tarea se repite cada tantos días. Ajusta aquí lo que no encaje con tu ritmo real: la app recalcula sola cuándo toca.
      </p>
      ${tusTareas()}
      ${pliegues(
        D.tareas.zonas.map(({ id, nombre, icono }) => {
          const tareas = D.tareas.tareas.filter(({ zona }) => zona === id);
          return plegable({
            clave: `frec-${id}`,
            etiqueta: nombre,
            icono,
            seccion: 'casa',
            resumen: cuantos(tareas.length, 'tarea', 'tareas'),
            html: tareas.length ? () => lista(tareas.map(filaFrecuencia)) : '',
          });
        }),
      )}
      ${tarjetaApagadas()}
    `,
  );
