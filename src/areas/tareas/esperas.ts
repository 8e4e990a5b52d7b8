// How long after another task a chained one comes, and the control that changes it.

import { D, desplegable, S } from '../../cascara';
import {
  ESPERAS_MIN,
  colaDe as enlacesDe,
  esperaEnTexto,
  padresDe,
  textoEspera,
} from '../../nucleo/casa/tareas';
import { esc } from '../../nucleo/formato';
import { type Html, html } from '../../nucleo/html';
import type { Tarea } from '../../nucleo/tipos/casa';
import { tareasPropias } from './servicios/lista';
import { enFrase } from './textos';

/** The wait before the user changed it; null when that parent never led to the task. */
export function esperaDeFabrica(padre: string, hijo: string): { min: number; verano: number | null } | null {
  const deSerie = [...D.tareasBase, ...tareasPropias()];
  const enlace = enlacesDe(deSerie.find(({ id }) => id === padre)).find(({ tarea }) => tarea === hijo);
  if (enlace) return { min: enlace.minutos ?? 0, verano: enlace.minutos_verano ?? null };
  const tras = deSerie.find(({ id }) => id === hijo)?.trasDe;
  return tras?.tarea === padre ? { min: tras.minutos, verano: null } : null;
}

/** One choice for each task that this one may come after. The wait as it comes has an empty value. */
export function selectorEspera({ id }: Tarea): Html {
  const padres = padresDe(id, D.tareas.tareas);
  if (!padres.length) return html`<p class="hint">sin enganchar</p>`;
  return html`
    ${padres.map(({ tarea: padre, minutos }) => {
      const { min, verano } = esperaDeFabrica(padre, id) ?? { min: minutos, verano: null };
      const elegida = S.cadenasProp[padre]?.[id];
      const esperas = [...new Set([...ESPERAS_MIN, min, elegida ?? min])].sort((a, b) => a - b);
      const comoViene = verano === null ? '(como viene)' : `(como viene: ${esperaEnTexto(verano)} en verano)`;
      return html`
        <div class="campo">
          ${desplegable(
            html`
              data-espera="${esc(id)}" data-padre="${esc(padre)}" aria-label="Cuánto después de ${esc(enFrase(padre))}"
            `,
            esperas.map(m => [
              m === min ? '' : m,
              m === min ? `${textoEspera(m)} ${comoViene}` : textoEspera(m),
            ]),
            elegida === undefined || elegida === min ? '' : elegida,
          )}
          <p class="hint">tras ${esc(enFrase(padre))}</p>
        </div>
      `;
    })}
  `;
}
