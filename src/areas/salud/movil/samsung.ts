// Samsung's layer, which brings what the health records lack and may be missing.

import { conTiempo } from '../../../nucleo/conTiempo';
import { mensajeDe } from '../../../nucleo/registro';
import type { RespuestaSamsung } from '../../../nucleo/salud/lectura';
import type { Salud } from '../../../nucleo/tipos/cuidados';
import { movil } from '../../../plataforma';
import { MS_PREGUNTA, pregunta } from './pregunta';

export async function samsungDisponible(): Promise<NonNullable<Salud['samsung']>> {
  if (!movil.samsung) return { ok: false, motivo: 'sin-sdk' };
  try {
    return (await conTiempo(movil.samsung.disponible(), MS_PREGUNTA)) ?? { ok: false, motivo: 'no contesta' };
  } catch (error) {
    return { ok: false, motivo: 'error', detalle: mensajeDe(error) };
  }
}
export const samsungPermisos = async (): Promise<boolean> =>
  !!(await pregunta(movil.samsung?.permisosDados(), null))?.ok;
/** Shows Samsung's own dialog, which may stay open for minutes. */
export async function samsungPedirPermisos(): Promise<boolean> {
  try {
    return !!(await movil.samsung?.pedirPermisos())?.ok;
  } catch {
    return false;
  }
}
/** Whether Samsung's layer will tell when the energy of the day is there. */
export const samsungVigilarDespertar = async (on: boolean): Promise<boolean> =>
  !!(await pregunta(movil.samsung?.vigilarDespertar({ on }), null))?.ok;

/** Null without the layer, or when it does not answer in time. */
export async function samsungTodo(dias = 14): Promise<RespuestaSamsung | null> {
  try {
    return movil.samsung ? await conTiempo(movil.samsung.leerTodo({ dias }), MS_PREGUNTA) : null;
  } catch (error) {
    return { fallos: { todo: mensajeDe(error) } };
  }
}
