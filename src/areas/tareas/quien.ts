// Who does what in a shared home: the chip of a row, the filter above the lists, and passing a task on.

import {
  type Ctx,
  comparte,
  escalon,
  guardar,
  hayCasa,
  invalidar,
  nombreMiembro,
  opcionesDeGrupo,
  S,
  toast,
  toque,
  V,
} from '../../cascara';
import { esc } from '../../nucleo/formato';
import { type Html, html, NADA } from '../../nucleo/html';
import { duenioDe, esTareaMia, pasarTarea, sePuedePasar } from './servicios/duenios';

const nadie = () => (escalon() === 'piso' ? 'de la casa' : 'de los dos');

/** Whose the task is; a tap hands it to the next. */
export function chipDeQuien(id: string): Html {
  if (!hayCasa() || !sePuedePasar(id)) return NADA;
  const duenio = duenioDe(id);
  const nombre = nombreMiembro(duenio);
  const clase = !duenio ? ' apagado' : duenio === S.cuenta?.uid ? ' on' : '';
  return html`
    <button
      type="button"
      class="chip mini${esc(clase)}"
      aria-label="${esc(nombre)}. De quién es esta tarea"
      ${toque('pasar-tarea', { id })}
    >
      ${esc(nombre)}
    </button>
  `;
}

/** Above the lists: those of the whole home, or one's own with what nobody owns. */
export const filtroDeQuien = (): Html =>
  hayCasa() && comparte('tareas')
    ? html`
      <div class="seg" id="seg-dequien" role="group" aria-label="De quién son las tareas">
        ${opcionesDeGrupo(
          'data-dequien',
          [
            ['todas', escalon() === 'piso' ? 'De la casa' : 'De los dos'],
            ['mias', 'Mías'],
          ],
          V.deQuien,
        )}
      </div>
    `
    : NADA;

export const seVe = ({ t }: { t: { id: string } }): boolean =>
  V.deQuien !== 'mias' || !hayCasa() || esTareaMia(t.id);

export function pasar({ id = '' }: Ctx) {
  const nuevo = pasarTarea(id);
  guardar();
  invalidar('casa', 'hoy', 'mod-hogar');
  const de = nuevo === S.cuenta?.uid ? 'tuya' : nuevo ? `de ${nombreMiembro(nuevo)}` : nadie();
  toast(`Ahora es ${de}`);
}
