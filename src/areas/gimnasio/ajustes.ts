// The sheet "Cómo entrenas": what the routine is built from. Only its button saves.

import {
  boton,
  CASILLA,
  campoCuando,
  campoSegmentos,
  cerrarHoja,
  escrito,
  fila,
  filaInterruptor,
  grave,
  hoja,
  lista,
  marcados,
  mutar,
  pieFijo,
  toast,
  toque,
  V,
} from '../../cascara';
import { esc } from '../../nucleo/formato';
import { html } from '../../nucleo/html';
import * as nucleo from '../../nucleo/salud/deporte';
import { chipsDeDias, depGim } from '../deporte/servicios';
import { catalogo } from './catalogo';

/** All that a change of the routine shows in: the meals count what is still to be burnt. */
export const CON_RUTINA = ['hoy', 'comida', 'agenda', 'cabecera', 'mod-cuerpo', 'todo'] as const;

const NIVELES = Object.entries(nucleo.NIVELES_GIM).map(([nivel, nombre]) => [Number(nivel), nombre] as const);

export function hojaGimAjustes() {
  const { dias, hora, material, objetivo, nivel, rutina } = depGim();
  hoja(
    'Cómo entrenas',
    'La rutina sale de esto, y se puede cambiar cuando quieras',
    html`
      <section class="pila" id="seg-dep-dias">
        <h3 class="grupo">Qué días vas</h3>
        <div class="chips semana" role="group" aria-label="Qué días vas">${chipsDeDias('dia', dias)}</div>
        <p class="hint">
          Entre dos y seis. Los días de verdad, no los que te gustaría: es lo primero de la pirámide.
        </p>
      </section>
      ${campoCuando('dep-hora', 'A qué hora (opcional: sale en la agenda y puede avisar)', 'time', hora)}
      <section id="seg-dep-material">
        <h3 class="grupo">Qué material hay</h3>
        ${lista(
          catalogo()
            .materiales.filter(({ id }) => id !== 'cuerpo')
            .map(({ id, nombre, de }) =>
              filaInterruptor(html`data-material="${esc(id)}"`, material.includes(id), nombre, de),
            ),
        )}
      </section>
      <section>
        <h3 class="grupo" id="dep-obj-et">Para qué</h3>
        <input type="hidden" id="dep-obj" value="${esc(objetivo)}">
        <div class="lista" id="seg-dep-obj" role="radiogroup" aria-labelledby="dep-obj-et">
          ${Object.entries(nucleo.OBJETIVOS_GIM).map(([clave, { nombre, de }]) =>
            fila(esc(nombre), {
              tap: html`role="radio" aria-checked="${esc(clave === objetivo)}" data-obj="${esc(clave)}"`,
              detalle: esc(de),
              fin: CASILLA,
            }),
          )}
        </div>
      </section>
      ${campoSegmentos('dep-nivel', 'Cuánto llevas', 'data-nivel', NIVELES, nivel)}
      ${rutina && html`<p class="hint">Lo que tengas fijado se conserva si la sesión sigue existiendo.</p>`}
      ${pieFijo(boton(rutina ? 'Guardar y rehacer la rutina' : 'Montar la rutina', toque('dep-gim-guardar'), { clase: 'ancho' }))}
    `,
  );
}

/** A new proposal from the settings of now; the ids of the pins that no longer fit. */
function proponer(): string[] {
  const gim = depGim();
  const { dias, material, objetivo, nivel } = gim;
  const opciones = { dias, material, objetivo, nivel, azar: Math.random };
  gim.rutina = nucleo.regenerar(catalogo(), gim.rutina, opciones);
  delete V.gimAbierto;
  return gim.rutina.perdidos ?? [];
}

export function guardarAjustes() {
  const dias = marcados('seg-dep-dias', 'dia').map(Number);
  if (dias.length < 2 || dias.length > 6) {
    const falta =
      dias.length < 2 ? 'Marca al menos dos días' : 'Como mucho seis: uno de descanso es parte del plan';
    grave(falta, 'seg-dep-dias');
    return;
  }
  const nuevo = {
    dias,
    material: ['cuerpo', ...marcados('seg-dep-material', 'material')],
    objetivo: escrito('dep-obj'),
    nivel: Number(escrito('dep-nivel')) || 1,
    hora: escrito('dep-hora'),
  };
  const perdidos = mutar('la rutina', ['deporte'], CON_RUTINA, () => {
    Object.assign(depGim(), nuevo);
    return proponer();
  });
  V.cuerpoTab = 'entrenar';
  cerrarHoja();
  const n = perdidos.length;
  const noCabian = n === 1 ? 'ejercicio fijo no cabía' : 'ejercicios fijos no cabían';
  toast(n ? `Rutina montada; ${n} ${noCabian}` : 'Rutina montada', { conDeshacer: true });
}

export function otraRutina() {
  const perdidos = mutar('la rutina de antes', ['deporte'], CON_RUTINA, proponer);
  toast(
    perdidos.length
      ? 'Otra rutina; lo fijo que no cabía se ha quitado'
      : 'Otra rutina, con lo fijo en su sitio',
    { conDeshacer: true },
  );
}
