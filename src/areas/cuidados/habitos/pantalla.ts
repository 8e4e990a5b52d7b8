// Habits: their week in the cares, and those due in Today.

import {
  botonAnadir,
  botonIcono,
  CASILLA,
  chip,
  destelloDe,
  fila,
  icoSeguro,
  lista,
  modulo,
  pon,
  toque,
} from '../../../cascara';
import { ico } from '../../../iconos';
import { fechaClara, hoyISO } from '../../../nucleo/fechas';
import { esc } from '../../../nucleo/formato';
import { type Html, html, NADA } from '../../../nucleo/html';
import { avanceSemana, diasTexto, metaTexto, semana } from '../../../nucleo/salud/habitos';
import type { Habito } from '../../../nucleo/tipos/cuidados';
import { habitos, habitosDeHoy, habitosVivos, ocioDeHabito, sugerenciasHabito } from './estado';

/** The seven days of a week, to tick; those to come wait. */
export function semanaHabito(h: Habito, dia = hoyISO()): Html {
  const hoy = hoyISO();
  return html`
    <div class="chips semana" role="group" aria-label="${esc(h.nombre)}, esta semana">
      ${semana(h, habitos().hechos, dia, hoy).map(
        ({ iso, letra, toca, hecho, futuro }) => html`
          <button
            type="button"
            class="chip${esc(toca ? '' : ' apagado')}"
            aria-pressed="${esc(hecho)}"
            aria-label="${esc(letra)}, ${esc(fechaClara(iso))}${esc(hecho ? ', hecho' : '')}"
            ${iso === hoy && html`aria-current="date"`}
            ${toque('hab-dia', { id: h.id, iso })}
            ${futuro && esc('disabled')}
          >
            ${hecho ? ico('check', { tam: 16 }) : esc(letra)}
          </button>
        `,
      )}
    </div>
  `;
}

/** How many of this week's days are done; nothing where none is due. */
export function textoSemana(h: Habito): string {
  const { hechos, tocan } = avanceSemana(h, habitos().hechos, hoyISO(), hoyISO());
  return tocan ? `${hechos} de ${tocan} esta semana` : '';
}

const NINGUNO = { libro: 'ningún libro', serie: 'ninguna serie', peli: 'ninguna película' } as const;

function lineaOcio(h: Habito): Html {
  // Until something keeps the titles, there is nothing to say of them.
  if (!h.ocio || !modulo('ocio')) return NADA;
  const titulos = ocioDeHabito(h);
  if (!titulos.length)
    return html`<p class="hint">No tienes ${esc(NINGUNO[h.ocio])} a medias en Entretenimiento.</p>`;
  return html`
    <div class="chips">
      <span class="hint">${esc(h.ocio === 'libro' ? 'Leyendo' : 'Viendo')}:</span>
      ${titulos.map(({ id, nombre, progreso }) =>
        chip(esc([nombre, progreso].filter(Boolean).join(' · ')), toque('oc-ver', { id })),
      )}
    </div>
  `;
}

const filaHabito = (h: Habito): Html => {
  const cuanto = [metaTexto(h.meta), diasTexto(h.dias), h.hora && `hacia las ${h.hora}`].filter(Boolean);
  return fila(esc(h.nombre), {
    guia: icoSeguro(h.icono, { tam: 20 }),
    detalle: html`${esc(cuanto.join(' · '))}<br>${esc(textoSemana(h))}`,
    mandos: botonIcono('lapiz', `Cambiarlo: ${h.nombre}`, toque('hab-editar', { id: h.id }), 18),
    bajo: html`${semanaHabito(h)}${lineaOcio(h)}`,
  });
};

export function renderHabitos() {
  const vivos = habitosVivos();
  const puestos = new Set(vivos.map(({ nombre }) => nombre.toLowerCase()));
  const ideas = sugerenciasHabito().filter(({ nombre }) => !puestos.has(nombre.toLowerCase()));
  pon(
    'habitos-cuerpo',
    html`
      ${botonAnadir('Otro hábito', toque('hab-nuevo'))}
      ${
        vivos.length
          ? html`<section class="card">${lista(vivos.map(filaHabito))}</section>`
          : html`
            <section class="card">
              <h3>Lo que quieres hacer a menudo</h3>
              <p class="hint">
                Elige uno de abajo o apunta el tuyo. Se marca cada día que lo haces, aquí o en Hoy, y la semana dice cuántos llevas. Sin rachas: si un día no puedes, no pasa nada.
              </p>
            </section>
          `
      }
      ${
        ideas.length > 0 &&
        html`
          <section class="pila">
            <h3 class="grupo">Ideas</h3>
            <div class="chips">
              ${ideas.map(({ id, icono, nombre }) =>
                chip(html`${icoSeguro(icono, { tam: 16 })}${esc(nombre)}`, toque('hab-sugerencia', { id })),
              )}
            </div>
          </section>
        `
      }
    `,
  );
}

/** The card of Today; nothing on a day without any due. */
export function tarjetaHabitosHoy(iso: string): Html {
  const deHoy = habitosDeHoy(iso);
  const hechos = deHoy.filter(({ hecho }) => hecho).length;
  if (!modulo('habitos') || !deHoy.length) return NADA;
  return html`
    <section class="card">
      <div class="card-cab">
        <h3>${ico('repetir', { tam: 20 })}Hábitos</h3>
        <span class="hint">
          ${esc(hechos === deHoy.length ? 'todos hechos' : `${hechos} de ${deHoy.length}`)}
        </span>
      </div>
      ${lista(
        deHoy.map(({ h: { id, nombre, meta, icono }, hecho }) =>
          fila(esc(nombre), {
            tap: html`${toque('hab-dia', { id, iso })} aria-pressed="${esc(hecho)}"`,
            guia: CASILLA,
            detalle: esc(metaTexto(meta)),
            fin: icoSeguro(icono, { tam: 20 }),
            clase: `${hecho ? 'hecha' : ''}${destelloDe(`h:${id}`)}`,
          }),
        ),
      )}
    </section>
  `;
}
