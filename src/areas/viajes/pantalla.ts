// The screen of the days away: the trip in course, what the calendar proposes, what is to come.

import { boton, botonAnadir, fila, lista, pon, toque, vacio } from '../../cascara';
import { ico } from '../../iconos';
import { cuantosDias, type SugerenciaViaje, vigentes } from '../../nucleo/agenda/ausencias';
import { elCuando, fechaClara, hoyISO } from '../../nucleo/fechas';
import { cuantos, esc } from '../../nucleo/formato';
import { type Html, html } from '../../nucleo/html';
import type { Viaje } from '../../nucleo/tipos/casa';
import { sugerenciasViaje, vuelveEl } from './propuestas';
import { viajeDe, viajes } from './zona';

const dias = (n: number) => cuantos(n, 'día', 'días');

/** The line of the map. */
export function resumenFuera(): string {
  const hoy = hoyISO();
  const enCurso = viajeDe(hoy);
  if (enCurso) return `Estás fuera · vuelves ${elCuando(vuelveEl(enCurso), hoy)}`;
  const [proximo] = vigentes(viajes(), hoy);
  if (proximo) {
    const { que, desde } = proximo;
    return `${que || 'Fuera'}, ${elCuando(desde, hoy)} · ${dias(cuantosDias(proximo))}`;
  }
  const n = sugerenciasViaje().length;
  return n ? `${n} en tu calendario sin confirmar` : 'Nada apuntado';
}

function deCuandoACuando({ desde, hasta }: Pick<Viaje, 'desde' | 'hasta'>): string {
  const cuandoEs = desde === hasta ? fechaClara(desde) : `${fechaClara(desde)} — ${fechaClara(hasta)}`;
  return `${cuandoEs} · ${dias(cuantosDias({ desde, hasta }))}`;
}

function filaPropuesta(sug: SugerenciaViaje): Html {
  const { clave, que, deVuelo, sinVuelta } = sug;
  const con = { id: clave };
  return fila(esc(que), {
    guia: ico(deVuelo ? 'fuera' : 'agenda', { tam: 20 }),
    detalle: html`
      ${esc(deCuandoACuando(sug) + (deVuelo ? ' · de un vuelo' : ''))}
      ${
        sinVuelta &&
        html`<br><em class="urge">No veo el vuelo de vuelta, así que no sé hasta cuándo. Ponlo tú.</em>`
      }
    `,
    bajo: html`
      <div class="acciones">
        ${
          sinVuelta
            ? boton('Poner las fechas', toque('fuera-desde-sug', con), { clase: 'mini suave' })
            : html`
              ${boton('Sí, estaré fuera', toque('fuera-aceptar', con), { clase: 'mini suave' })}
              ${boton('Cambiar', toque('fuera-desde-sug', con), { clase: 'mini ghost' })}
            `
        }
        ${boton('No', toque('fuera-ignorar', con), { clase: 'mini ghost' })}
      </div>
    `,
  });
}

function filaViaje(viaje: Viaje, hoy: string): Html {
  const { id, que, desde } = viaje;
  return fila(esc(que || 'Fuera de casa'), {
    guia: ico('fuera', { tam: 20 }),
    detalle: html`
      ${esc(deCuandoACuando(viaje))}
      ${desde > hoy && html`<br>Empieza ${esc(elCuando(desde, hoy))}`}
    `,
    fin:
      desde <= hoy &&
      html`<span class="pill ambar">${esc(`Vuelves ${elCuando(vuelveEl(viaje), hoy)}`)}</span>`,
    bajo: html`
      <div class="acciones">
        ${boton('Cambiar', toque('editar-viaje', { id }), { clase: 'mini suave' })}
        ${boton('Quitar', toque('quitar-viaje', { id }), { clase: 'mini ghost' })}
      </div>
    `,
  });
}

const APUNTAR = boton('Apuntar unos días fuera', toque('nuevo-viaje'));

export function renderFuera() {
  const hoy = hoyISO();
  const enCurso = viajeDe(hoy);
  const propuestas = sugerenciasViaje();
  const vienen = vigentes(viajes(), hoy);
  pon(
    'fuera-cuerpo',
    html`
      ${vienen.length > 0 && botonAnadir('Apuntar unos días fuera', toque('nuevo-viaje'))}
      ${
        enCurso &&
        html`
          <section class="card">
            <h3>Estás fuera</h3>
            <p>
              ${esc(enCurso.que || 'De viaje')} · vuelves ${esc(elCuando(vuelveEl(enCurso), hoy))}. Mientras tanto no te propongo tareas de casa y el plazo de todas está parado: al volver seguirán donde las dejaste, no con los días del viaje de retraso.
            </p>
          </section>
        `
      }
      ${
        propuestas.length > 0 &&
        html`
          <section class="pila">
            <h3 class="grupo">De tu calendario</h3>
            <p class="hint">
              Esto parecen viajes. Lo digo, no lo marco: que un evento de la agenda te vacíe la nevera sin preguntar sería pasarse.
            </p>
            <div class="card">${lista(propuestas.map(filaPropuesta))}</div>
          </section>
        `
      }
      ${
        vienen.length > 0 &&
        html`
          <section class="pila">
            <h3 class="grupo">Lo que viene</h3>
            <div class="card">${lista(vienen.map(viaje => filaViaje(viaje, hoy)))}</div>
          </section>
        `
      }
      ${
        !vienen.length &&
        vacio(
          'fuera',
          'Todavía nada',
          esc(
            'Cuando apuntes unos días fuera, la app deja de pedirte tareas, no cuenta esos días en ningún plazo y quita esas comidas del menú. Se puede apuntar con toda la antelación que quieras.',
          ),
          APUNTAR,
        )
      }
    `,
  );
}
