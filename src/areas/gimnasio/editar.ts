// Changes to the routine, exercise by exercise: swap, pin, move, remove, add.

import {
  type Ctx,
  cerrarHoja,
  fila,
  grave,
  guardar,
  hoja,
  invalidar,
  lista,
  mutar,
  pintaSeccion,
  toast,
  V,
} from '../../cascara';
import { cuantos, esc, mayuscula } from '../../nucleo/formato';
import { html } from '../../nucleo/html';
import * as nucleo from '../../nucleo/salud/deporte';
import type { Rutina } from '../../nucleo/tipos/gimnasio';
import { depGim } from '../deporte/servicios';
import { CON_RUTINA } from './ajustes';
import {
  catalogo,
  dibujoEjercicio,
  ejercicioDeCatalogo,
  nombreDe,
  nombreGrupo,
  nombrePatron,
} from './catalogo';

/** Which exercise a tap means. */
const donde = ({ b }: Ctx) => ({ si: Number(b.dataset.si), ei: Number(b.dataset.ei) });
const entradaEn = (si: number, ei: number) => depGim().rutina?.sesiones[si]?.ejercicios[ei];

function cambiarRutina(etiqueta: string, cambia: (rut: Rutina) => Rutina) {
  const { rutina } = depGim();
  if (!rutina) return;
  mutar(etiqueta, ['deporte'], CON_RUTINA, () => {
    depGim().rutina = cambia(rutina);
  });
}
/** Small moves that one takes back with the same button: no step to undo. */
function ajustar(cambia: (rut: Rutina) => Rutina) {
  const gim = depGim();
  if (!gim.rutina) return;
  gim.rutina = cambia(gim.rutina);
  guardar();
  invalidar(...CON_RUTINA);
  // At once: the next tap means the place that the exercise has now.
  pintaSeccion('mod-cuerpo');
}

export function hojaCambiar(si: number, ei: number) {
  const { rutina, material, nivel } = depGim();
  const entrada = entradaEn(si, ei);
  if (!rutina || !entrada) return;
  const otros = nucleo.sustitutos(catalogo(), rutina, si, ei, { material, nivel });
  hoja(
    `Cambiar ${ejercicioDeCatalogo(entrada.id)?.nombre ?? ''}`,
    'Del mismo patrón, con el material que tienes',
    otros.length
      ? lista(
          otros.map(ej =>
            fila(esc(ej.nombre), {
              tap: html`data-accion="dep-cambiar-por" data-si="${si}" data-ei="${ei}" data-id="${esc(ej.id)}"`,
              guia: dibujoEjercicio(ej),
              detalle: esc(
                `${nombreGrupo(ej.grupo)} · nivel ${nucleo.nivelDe(ej)}${ej.compuesto ? ' · compuesto' : ''} · ${ej.como}`,
              ),
            }),
          ),
        )
      : html`
        <p class="hint">
          No hay otro ejercicio de este patrón con tu material y tu nivel. Puedes añadir material en «Cómo entrenas».
        </p>
      `,
  );
}

export const cambiar = (ctx: Ctx) => hojaCambiar(donde(ctx).si, donde(ctx).ei);

export function cambiarPor(ctx: Ctx) {
  const { si, ei } = donde(ctx);
  const { id = '' } = ctx;
  cambiarRutina('el cambio', rut => nucleo.sustituir(catalogo(), rut, si, ei, id));
  cerrarHoja();
  toast(`${ejercicioDeCatalogo(id)?.nombre ?? 'Cambiado'}: fijado en la rutina`, { conDeshacer: true });
}

export function fijar(ctx: Ctx) {
  const { si, ei } = donde(ctx);
  const entrada = entradaEn(si, ei);
  if (entrada) ajustar(rut => nucleo.fijar(rut, si, ei, !entrada.fijo));
}

export function mover(ctx: Ctx) {
  const { si, ei } = donde(ctx);
  const delta = Number(ctx.d);
  // Its tools go with it: one moves an exercise by several places with as many taps.
  if (entradaEn(si, ei + delta)) V.gimAbierto = `${si}:${ei + delta}`;
  ajustar(rut => nucleo.mover(rut, si, ei, delta));
}

export function quitar(ctx: Ctx) {
  const { si, ei } = donde(ctx);
  delete V.gimAbierto;
  cambiarRutina('el ejercicio', rut => nucleo.quitar(rut, si, ei));
  toast('Quitado de la sesión', { conDeshacer: true });
}

export function hojaAnadir(si: number) {
  const { rutina, material, nivel } = depGim();
  const sesion = rutina?.sesiones[si];
  if (!sesion) return;
  const patrones = [...new Set(catalogo().ejercicios.map(({ patron }) => patron))];
  hoja(
    `Añadir a ${sesion.nombre}`,
    'Un hueco más, por patrón; la app elige el mejor ejercicio que quepa',
    lista(
      patrones.map(patron => {
        const n = nucleo.candidatos(catalogo(), { patron, material, nivel }).length;
        return fila(esc(mayuscula(nombrePatron(patron))), {
          tap: html`
            data-accion="dep-anadir-patron" data-si="${si}" data-p="${esc(patron)}"${!n && html` disabled`}
          `,
          detalle: esc(`${n ? cuantos(n, 'ejercicio', 'ejercicios') : 'nada'} con tu material`),
        });
      }),
    ),
  );
}

export const anadir = (ctx: Ctx) => hojaAnadir(donde(ctx).si);

export function anadirPatron(ctx: Ctx) {
  const { rutina, material, nivel } = depGim();
  if (!rutina) return;
  const patron = ctx.b.dataset.p ?? '';
  const nueva = nucleo.anadir(catalogo(), rutina, donde(ctx).si, patron, { material, nivel });
  if (!nueva.id) return grave('No hay ejercicio de ese patrón con tu material');
  cambiarRutina('el hueco', () => nueva.rutina);
  cerrarHoja();
  toast(`${nombreDe(nueva.id)}: añadido`, { conDeshacer: true });
}
