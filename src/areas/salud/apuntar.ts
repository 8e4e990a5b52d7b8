// What the app notes in the phone's health records: meals, water, weight. It counts here all the same without them.

import {
  $,
  botonGuardar,
  campoNumero,
  cerrarHoja,
  grave,
  guardar,
  hoja,
  invalidar,
  numeroDe,
  S,
  toast,
  toque,
} from '../../cascara';
import { hoyISO } from '../../nucleo/fechas';
import { html } from '../../nucleo/html';
import { esPeso } from '../../nucleo/salud/lectura';
import { movil } from '../../plataforma';
import { pesoActual } from './datos';
import * as registros from './movil';

let pidiendo: Promise<boolean> | undefined;
/** One dialog at a time, however many glasses of water wait for its answer. */
const pedirUnaVez = () =>
  (pidiendo ??= registros.pedirEscritura().finally(() => {
    pidiendo = undefined;
  }));

/** Writes, and asks once for the permission that may be missing. `que` as it reads in "no puedo apuntar el agua". */
async function apuntarEnSalud(escribe: () => Promise<boolean>, que: string): Promise<boolean> {
  if (!S.salud?.on || !movil.salud) return false;
  if (await escribe()) return true;
  if (!S.salud?.on || S.salud.escrituraNegada) return false;
  const dado = await pedirUnaVez();
  if (!S.salud?.on) return false;
  S.salud.escritura = dado;
  S.salud.escrituraNegada = !dado;
  guardar();
  if (dado) return escribe();
  toast(`Sin permiso no puedo apuntar ${que} en Health Connect`);
  return false;
}

/** The energy of a meal; false when it could not be written. */
export const apuntarComida = (kcal: number): Promise<boolean> =>
  apuntarEnSalud(() => registros.apuntarComida(kcal), 'las comidas');

const VASO = 0.25;
export const vasosDe = (iso: string): number => S.salud?.agua?.[iso] ?? 0;
export const litrosDe = (iso: string): number => vasosDe(iso) * VASO;

function ponerVasos(n: number) {
  const hoy = hoyISO();
  S.salud.agua ??= {};
  if (n > 0) S.salud.agua[hoy] = n;
  else delete S.salud.agua[hoy];
  guardar();
  invalidar('hoy', 'agenda', 'mod-cuerpo');
}
export async function masAgua() {
  ponerVasos(vasosDe(hoyISO()) + 1);
  await apuntarEnSalud(() => registros.apuntarAgua(VASO), 'el agua');
}
export const menosAgua = () => ponerVasos(vasosDe(hoyISO()) - 1);

export function hojaPeso() {
  hoja(
    'Apuntar el peso',
    `${S.salud?.on && movil.salud ? 'Va a Health Connect, y de ahí a Samsung Health. ' : ''}Los objetivos del día se recalculan solos.`,
    html`
      ${campoNumero({ id: 'peso-kg', etiqueta: 'Cuánto pesas', valor: pesoActual() ?? S.pesoManual, unidad: 'kg', ejemplo: '80' })}
      ${botonGuardar(toque('guardar-peso'))}
    `,
  );
  // The new figure takes the place of the old one.
  $<HTMLInputElement>('#peso-kg')?.select();
}

export async function guardarPeso() {
  const kg = numeroDe('peso-kg', { puntoDecimal: true });
  if (kg === null || !esPeso(kg)) return grave('Ese peso no vale', 'peso-kg');
  S.pesoManual = kg;
  // Today's, or an older one of the phone's records would still count.
  const { datos } = S.salud ?? {};
  if (datos) datos.peso = { ...datos.peso, [hoyISO()]: kg };
  guardar();
  cerrarHoja();
  invalidar('hoy', 'comida', 'agenda', 'mod-cuerpo', 'aj-comida');
  const escrito = await apuntarEnSalud(() => registros.apuntarPeso(kg), 'el peso');
  toast(escrito ? 'Apuntado en Health Connect' : 'Guardado');
}
