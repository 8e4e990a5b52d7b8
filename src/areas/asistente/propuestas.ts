// Which proposals of an answer can be carried out now, judged by the home and never by what the model says of them.

import { memoPintado, receta, recetas, S } from '../../cascara';
import { bloquesDe, type Cambio, type Mensaje, type Propuesta } from '../../nucleo/asistente/asistente';
import { ET_HUECO, HUECOS } from '../../nucleo/comida/huecos';
import { candidatas } from '../../nucleo/comida/planificador';
import { aISOMadrid, esDia, fechaCorta, hoyISO } from '../../nucleo/fechas';
import { cuantos, sinTildes } from '../../nucleo/formato';
import type { Tarea } from '../../nucleo/tipos/casa';
import type { Habitual, HuecoId, Receta } from '../../nucleo/tipos/comida';
import type { LineaCompra } from '../../nucleo/tipos/compra';
import { alergenosDeProducto, dietaDelDia, habId, porRehacer, vetadosDelDia } from '../comida/servicios';
import { lineaEscrita } from '../compra/servicios';
import { tareasDeHoy } from '../tareas/servicios';
import { proponeCosas } from './estado';

/** Where a proposal may lead, and how the app says so. */
const DESTINOS_ASISTENTE = {
  hoy: 'Abrir Hoy',
  comida: 'Abrir la cocina',
  casa: 'Abrir Casa',
  compra: 'Abrir la lista de la compra',
  agenda: 'Abrir la agenda',
} as const;
type DestinoAsistente = keyof typeof DESTINOS_ASISTENTE;

export function destinoDe(texto: string): DestinoAsistente | null {
  const destino = texto.toLowerCase();
  return Object.hasOwn(DESTINOS_ASISTENTE, destino) ? (destino as DestinoAsistente) : null;
}

/* By name */

const palabras = (texto: string): string =>
  sinTildes(texto)
    .replace(/[^\p{L}\p{N}]+/gu, ' ')
    .trim();
/** Whole words: "nada" is no part of "gratinada". */
const dice = (largo: string, corto: string): boolean => ` ${largo} `.includes(` ${corto} `);

interface Nombrado<T> {
  una: T;
  suyo: string;
}
const conNombre = <T extends { nombre: string }>(lista: readonly T[]): Nombrado<T>[] =>
  lista.map(una => ({ una, suyo: palabras(una.nombre) }));

/** The one that goes by that name, or else has it in its own. */
const porNombre = <T>(lista: readonly Nombrado<T>[], buscado: string): Nombrado<T> | undefined =>
  lista.find(({ suyo }) => suyo === buscado) ?? lista.find(({ suyo }) => dice(suyo, buscado));

/** An invented dish is none. */
export function recetaPorNombre(nombre: string): Receta | null {
  const buscado = palabras(nombre);
  // A talk may name hundreds of dishes, and is painted at each tap.
  const platos = memoPintado('platos-por-nombre', () => conNombre(recetas().filter(({ base }) => !base)));
  const uno = buscado && (porNombre(platos, buscado) ?? platos.find(({ suyo }) => dice(buscado, suyo)));
  return uno ? uno.una : null;
}

/** Only today's tasks go by name to the model. */
export function tareaPorNombre(nombre: string): Tarea | null {
  const buscado = palabras(nombre);
  const pendientes = conNombre(tareasDeHoy().flatMap(({ t, hecha }) => (hecha ? [] : t)));
  return (buscado && porNombre(pendientes, buscado)?.una) || null;
}

/** The tasks that an answer means now: by tomorrow the same name is another one's. */
export function tareasNombradas(texto: string): Record<string, string> {
  const suyas = bloquesDe(texto).flatMap(bloque =>
    bloque.tipo === 'accion' && bloque.accion.accion === 'hacer-tarea' ? bloque.accion.tarea : [],
  );
  return Object.fromEntries(
    suyas.flatMap(nombre => {
      const tarea = tareaPorNombre(nombre);
      return tarea ? [[nombre, tarea.id]] : [];
    }),
  );
}

/* Changes of the menu */

/** Neither time nor a missing oven rules out a dish that somebody asked for. What one cannot eat always does. */
export const platoCabeEn = (una: Receta, hueco: string, iso = hoyISO()): hueco is HuecoId =>
  HUECOS.includes(hueco as HuecoId) &&
  candidatas([una], hueco as HuecoId, 999, {
    gustos: S.gustos,
    dieta: dietaDelDia(iso),
    vetados: vetadosDelDia(iso),
    alergenosDe: alergenosDeProducto,
  }).length > 0;

export type CambioEjecutable = { et: string } & (
  | { que: 'poner'; dia: string; hueco: HuecoId; plato: string; id: string; sale: string | null }
  | { que: 'siempre'; hueco: HuecoId; platos: string[]; ids: string[] }
  | { que: 'rehacer'; dia: string }
);

export const esFuera = (entrada: Habitual): boolean => typeof entrada !== 'string' && !!entrada.fuera;
const deSiempreEnCasa = (hueco: HuecoId): string[] =>
  (S.habituales[hueco] ?? []).filter(uno => !esFuera(uno)).map(habId);

const enElPlan = (dia: string): boolean => esDia(dia) && !!S.plan[dia] && dia >= hoyISO();
/** Late in the evening, or with all of it eaten or pinned, nothing of a day would change. */
const seRehace = (dia: string): boolean => enElPlan(dia) && porRehacer(dia).length > 0;

/** Null when it cannot be made; "ya" when the menu is so already, and stays so where one of `rehechos` is made anew. */
function cambioDe(cambio: Cambio, rehechos: readonly string[]): CambioEjecutable | 'ya' | null {
  if (cambio.que === 'rehacer') {
    const { que, dia } = cambio;
    return seRehace(dia) ? { que, dia, et: `Rehacer el menú del ${fechaCorta(dia)}` } : null;
  }
  if (cambio.que === 'siempre') {
    const { que, hueco, platos } = cambio;
    const suyos = platos
      .flatMap(plato => recetaPorNombre(plato) ?? [])
      .filter(una => platoCabeEn(una, hueco));
    const ids = [...new Set(suyos.map(({ id }) => id))];
    if (!ids.length) return null;
    const suyo = hueco as HuecoId;
    if (deSiempreEnCasa(suyo).join() === ids.join()) return 'ya';
    const nombres = ids.map(id => receta(id)!.nombre).join(', ');
    return { que, hueco: suyo, platos, ids, et: `${ET_HUECO[suyo]} de siempre: ${nombres}` };
  }
  const { que, dia, hueco, plato } = cambio;
  const una = enElPlan(dia) ? recetaPorNombre(plato) : null;
  if (!una || !platoCabeEn(una, hueco, dia)) return null;
  const celda = S.plan[dia]?.[hueco];
  const esta = celda?.r === una.id && !celda.fuera;
  if (esta && !(rehechos.includes(dia) && porRehacer(dia).includes(hueco))) return 'ya';
  // A trip has decided it already, and what was eaten was eaten.
  if (celda?.fuera || celda?.comido) return null;
  return {
    que,
    dia,
    hueco,
    plato,
    id: una.id,
    sale: (!esta && receta(celda?.r)?.nombre) || null,
    et: `${fechaCorta(dia)} · ${ET_HUECO[hueco]}: ${una.nombre}`,
  };
}

function cambiosDe(cambios: readonly Cambio[]) {
  const rehechos = cambios.flatMap(cambio => (cambio.que === 'rehacer' ? cambio.dia : []));
  return cambios.map(cambio => cambioDe(cambio, rehechos));
}

/** Those that can be made now, in their order. */
export const cambiosEjecutables = (cambios: readonly Cambio[]): CambioEjecutable[] =>
  cambiosDe(cambios).filter(uno => uno !== null && uno !== 'ya');

/* Proposals */

/** With the task that was meant when the answer came: by that name, tomorrow's is another one. */
export type Nombrada = Propuesta & { id?: string; cuando?: number };
/** Its label is the model's: `hace` says what a tap does. */
export type Ejecutable = Nombrada & { hace: string };

/** The open line that stands for a name on the shopping list, whichever way it was written. */
export function yaEnLista({ p, nombre }: LineaCompra): boolean {
  return S.compra.some(
    linea => !linea.hecho && (p ? linea.p === p : palabras(linea.nombre ?? '') === palabras(nombre)),
  );
}
export const lineaDe = (nombre: string): LineaCompra => lineaEscrita(nombre.trim());

const tareaDe = ({ id, cuando = 0 }: Nombrada) =>
  aISOMadrid(cuando) === hoyISO() ? tareasDeHoy().find(({ t }) => t.id === id) : undefined;

/** The proposal with what a tap on it would do now; null when it would do nothing. */
export function accionEjecutable(p: Nombrada): Ejecutable | null {
  if (p.accion === 'abrir') {
    const destino = destinoDe(p.destino);
    return destino && { ...p, hace: DESTINOS_ASISTENTE[destino] };
  }
  if (!proponeCosas()) return null;
  switch (p.accion) {
    case 'rehacer-dia':
      return seRehace(p.dia) ? { ...p, hace: `Rehacer el menú del ${fechaCorta(p.dia)}` } : null;
    case 'a-la-compra':
      return { ...p, hace: `Añadir a la lista: ${lineaDe(p.nombre).nombre}` };
    case 'hacer-tarea': {
      const suya = tareaDe(p);
      return suya && !suya.hecha ? { ...p, hace: `Marcar como hecha: ${suya.t.nombre}` } : null;
    }
    case 'plan-comida': {
      const n = cambiosEjecutables(p.cambios).length;
      return n
        ? { ...p, hace: cuantos(n, 'cambio en el menú; lo ves antes', 'cambios en el menú; los ves antes') }
        : null;
    }
  }
}

/** What a proposal asked for and the home has by now, in words; empty while it is still to be done. */
export function yaHecha(p: Nombrada): string {
  if (!proponeCosas()) return '';
  if (p.accion === 'a-la-compra') return yaEnLista(lineaDe(p.nombre)) ? 'Está en la lista de la compra' : '';
  if (p.accion === 'hacer-tarea') return tareaDe(p)?.hecha ? 'Hecha hoy' : '';
  if (p.accion !== 'plan-comida') return '';
  const cambios = cambiosDe(p.cambios).filter(Boolean);
  return cambios.length && cambios.every(uno => uno === 'ya') ? 'Ya está en el menú' : '';
}

export const propuestaDe = (p: Propuesta, { cuando, tareas }: Mensaje): Nombrada =>
  p.accion === 'hacer-tarea' ? { ...p, id: tareas?.[p.tarea], cuando } : p;
