// The sheet of an exercise: how it is done, what goes wrong, and how one gets on with it.

import { boton, type Ctx, fila, hoja, lista, toque } from '../../cascara';
import { fechaClara, hoyISO, sumaDias } from '../../nucleo/fechas';
import { esc, listar } from '../../nucleo/formato';
import { lineaSVG } from '../../nucleo/graficos/graficos';
import { type Html, html } from '../../nucleo/html';
import { historialDe, progresoDe } from '../../nucleo/salud/deporte';
import type { EjercicioFuerza } from '../../nucleo/tipos/gimnasio';
import { depRegistro } from '../deporte/servicios';
import {
  catalogo,
  dibujoEjercicio,
  ejercicioDeCatalogo,
  nombreGrupo,
  nombreMaterial,
  seriesTexto,
} from './catalogo';

const DIAS_PROGRESO = 120;

function progreso(id: string): Html | '' {
  const ultimos = historialDe(depRegistro(), id).slice(-3).reverse();
  const ultimo = ultimos[0];
  if (!ultimo) return '';
  const puntos = progresoDe(depRegistro(), id, sumaDias(hoyISO(), -DIAS_PROGRESO));
  const conCarga = ultimo.series.some(({ kg }) => kg);
  return html`
    <section>
      <h3 class="grupo">Tu progreso</h3>
      <div class="card">
        ${
          puntos.length > 1 &&
          html`
            <div class="graf-caja">${lineaSVG([{ puntos }], { alto: 50, ancho: 320, relleno: true })}</div>
            <p class="hint">
              ${
                conCarga
                  ? esc('Mejor serie de cada sesión, estimada a una repetición (Epley).')
                  : esc('Repeticiones de la mejor serie de cada sesión.')
              }
            </p>
          `
        }
        ${lista(
          ultimos.map(({ iso, series }) =>
            fila(esc(fechaClara(iso)), { fin: esc(seriesTexto(series)), clase: 'baja' }),
          ),
        )}
      </div>
    </section>
  `;
}

function musculos({ musculos: trabaja }: EjercicioFuerza): Html | '' {
  if (!trabaja) return '';
  const nombres = (ids: readonly string[]) => listar(ids.map(nombreGrupo)).toLowerCase();
  const tambien = trabaja.secundario.length ? `; también ${nombres(trabaja.secundario)}` : '';
  return html`<p>${esc(`Trabaja sobre todo ${nombres(trabaja.principal)}${tambien}.`)}</p>`;
}

function variantes({ progresion = {} }: EjercicioFuerza): Html | '' {
  const botones = [
    ['Más fácil', progresion.mas_facil],
    ['Más difícil', progresion.mas_dificil],
  ].flatMap(([como, id]) => {
    const otro = ejercicioDeCatalogo(id);
    if (!otro) return [];
    return boton(`${como}: ${otro.nombre}`, toque('dep-ver-ejercicio', { id: otro.id }), { clase: 'suave' });
  });
  return botones.length ? html`<div class="acciones">${botones}</div>` : '';
}

export function hojaEjercicio(id: string | undefined) {
  const ej = ejercicioDeCatalogo(id);
  if (!ej) return;
  const material = ej.material.map(nombreMaterial).join(' + ');
  hoja(
    ej.nombre,
    `${nombreGrupo(ej.grupo)} · ${material} · nivel ${ej.nivel ?? 1}`,
    html`
      ${dibujoEjercicio(ej, true)}
      <p>${esc(ej.como)}</p>
      <section class="pila">
        <h3 class="grupo">Paso a paso</h3>
        <ol class="pila">${ej.pasos.map(paso => html`<li>${esc(paso)}</li>`)}</ol>
        ${ej.respiracion && html`<p class="hint"><b>Respiración.</b> ${esc(ej.respiracion)}</p>`}
      </section>
      <section class="pila">
        <h3 class="grupo">Lo que se ve mal</h3>
        <ul class="pila">${ej.errores.map(error => html`<li>${esc(error)}</li>`)}</ul>
      </section>
      ${musculos(ej)}
      ${variantes(ej)}
      ${progreso(ej.id)}
      <section>
        <h3 class="grupo">De dónde sale</h3>
        ${lista(
          ej.fuentes.map(fuente => {
            const [cita = '', ...dice] = fuente.split(' · ');
            return fila(esc(cita), { detalle: esc(dice.join(' · ')) });
          }),
        )}
      </section>
      <p class="hint">${esc(catalogo().aviso)}</p>
    `,
  );
}

export const verEjercicio = ({ id }: Ctx) => hojaEjercicio(id);
