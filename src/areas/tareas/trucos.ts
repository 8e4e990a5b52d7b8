// The household's tips, and those of each task.

import { boton, D, plegable, pliegues, pon, toque } from '../../cascara';
import { ico } from '../../iconos';
import { cuando } from '../../nucleo/fechas';
import { cuantos, esc } from '../../nucleo/formato';
import { type Html, html } from '../../nucleo/html';
import type { Tarea } from '../../nucleo/tipos/casa';
import { estadoTarea } from './servicios/estado';

const lineas = (consejos: readonly string[]): Html =>
  html`${consejos.map(consejo => html`<p class="hint">${esc(consejo)}</p>`)}`;

function plazo(t: Tarea): string {
  const e = estadoTarea(t);
  if (e.dormida || e.nunca) return '';
  if (e.dias < 0) return ' · con retraso';
  return e.dias === 0 ? ' · toca hoy' : ` · ${cuando(e.vence)}`;
}

const deTarea = (t: Tarea & { consejos: string[] }): Html =>
  plegable({
    clave: `consejo-${t.id}`,
    etiqueta: t.nombre,
    icono: t.icono,
    seccion: 'casa',
    resumen: cuantos(t.consejos.length, 'truco', 'trucos'),
    html: () => html`
      ${lineas(t.consejos)}
      ${boton(`Ver la tarea${plazo(t)}`, toque('ver-tarea', { id: t.id }), { clase: 'mini suave', de: t.nombre })}
    `,
  });

export function renderTrucos() {
  const conTrucos = D.tareas.tareas.filter((t): t is Tarea & { consejos: string[] } => !!t.consejos?.length);
  pon(
    'k-consejos',
    html`
      <div class="tablero">
        ${D.consejos.bloques.map(
          ({ titulo, icono, consejos }) =>
            html`
              <section class="card">
                <h3>${ico(icono, { tam: 20 })}${esc(titulo)}</h3>
                ${lineas(consejos)}
              </section>
            `,
        )}
      </div>
      ${conTrucos.length > 0 && html`<h3 class="grupo">Truco por tarea</h3>${pliegues(conTrucos.map(deTarea))}`}
    `,
  );
}
