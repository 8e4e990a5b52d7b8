// Which proposals of an answer can be carried out now, judged by the home and never by what the model says of them.

import { memoPintado, receta, recetas, S } from '../../cascara';
import { bloquesDe, type Cambio, type Mensaje, type Propuesta } from '../../nucleo/asistente/asistente';
import { ET_HUECO, HUECOS } from '../../nucleo/comida/huecos';
import { candidatas } from '../../nucleo/comida/planificador';
import { esDia, fechaCorta, hoyISO } from '../../nucleo/fechas';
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
const contiene = (largo: string, corto: string): boolean => ` ${largo} `.includes(` ${corto} `);

interface Nombrado<T> {
  cosa: T;
  /** Its name as it is compared. */
  nombre: string;
}
const conNombre = <T extends { nombre: string }>(cosas: readonly T[]): Nombrado<T>[] =>
  cosas.map(cosa => ({ cosa, nombre: palabras(cosa.nombre) }));

/** The one that goes by that name, or else has it in its own. */
const porNombre = <T>(cosas: readonly Nombrado<T>[], buscado: string): Nombrado<T> | undefined =>
  cosas.find(({ nombre }) => nombre === buscado) ?? cosas.find(({ nombre }) => contiene(nombre, buscado));

/** An invented dish is none. */
export function recetaPorNombre(plato: string): Receta | null {
  const buscado = palabras(plato);
  if (!buscado) return null;
  // A talk may name hundreds of dishes, and is painted at each tap.
  const platos = memoPintado('platos-por-nombre', () => conNombre(recetas().filter(({ base }) => !base)));
  const hallado = porNombre(platos, buscado) ?? platos.find(({ nombre }) => contiene(buscado, nombre));
  return hallado?.cosa ?? null;
}

/** One of today that is still to be done. Some models repeat the minutes that they were told with it: "Barrer (15 min)". */
export function tareaPorNombre(tarea: string): Tarea | null {
  const buscado = palabras(tarea.replace(/\(\d+ min\b.*/, ''));
  if (!buscado) return null;
  const pendientes = tareasDeHoy().flatMap(({ t, hecha }) => (hecha ? [] : t));
  return porNombre(conNombre(pendientes), buscado)?.cosa ?? null;
}

/** The tasks that an answer means now: once one is done, the same name may be another one's. */
export function tareasNombradas(texto: string): Record<string, string> {
  const nombres = bloquesDe(texto).flatMap(bloque =>
    bloque.tipo === 'accion' && bloque.accion.accion === 'hacer-tarea' ? bloque.accion.tarea : [],
  );
  return Object.fromEntries(
    nombres.flatMap(nombre => {
      const tarea = tareaPorNombre(nombre);
      return tarea ? [[nombre, tarea.id]] : [];
    }),
  );
}

/* Changes of the menu */

/**
 * Neither time nor a missing oven rules out a dish that somebody asked for. What one cannot eat always does; what the
 * guests cannot, on their day alone.
 */
export const platoCabeEn = (plato: Receta, hueco: string, iso = ''): hueco is HuecoId =>
  HUECOS.includes(hueco as HuecoId) &&
  candidatas([plato], hueco as HuecoId, 999, {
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

/** Null when it cannot be made, or when the menu is so already. */
type Juicio = CambioEjecutable | null;
type Del<Q extends Cambio['que']> = Extract<Cambio, { que: Q }>;

const rehacer = ({ que, dia }: Del<'rehacer'>): Juicio =>
  seRehace(dia) ? { que, dia, et: `Rehacer el menú del ${fechaCorta(dia)}` } : null;

function fijar({ que, hueco: pedido, platos }: Del<'siempre'>): Juicio {
  const caben = platos.flatMap(plato => recetaPorNombre(plato) ?? []).filter(una => platoCabeEn(una, pedido));
  const ids = [...new Set(caben.map(({ id }) => id))];
  if (!ids.length) return null;
  const hueco = pedido as HuecoId;
  if (deSiempreEnCasa(hueco).join() === ids.join()) return null;
  const nombres = ids.map(id => receta(id)!.nombre).join(', ');
  return { que, hueco, platos, ids, et: `${ET_HUECO[hueco]} de siempre: ${nombres}` };
}

/** What is there stays as it is, unless its day is one of `rehechos` and would take it away. */
function poner({ que, dia, hueco, plato }: Del<'poner'>, rehechos: readonly string[]): Juicio {
  const nuevo = enElPlan(dia) ? recetaPorNombre(plato) : null;
  if (!nuevo || !platoCabeEn(nuevo, hueco, dia)) return null;
  const celda = S.plan[dia]?.[hueco];
  const yaEsta = celda?.r === nuevo.id && !celda.fuera;
  if (yaEsta && !(rehechos.includes(dia) && porRehacer(dia).includes(hueco))) return null;
  // A trip has decided it already, and what was eaten was eaten.
  if (celda?.fuera || celda?.comido) return null;
  return {
    que,
    dia,
    hueco,
    plato,
    id: nuevo.id,
    sale: (!yaEsta && receta(celda?.r)?.nombre) || null,
    et: `${fechaCorta(dia)} · ${ET_HUECO[hueco]}: ${nuevo.nombre}`,
  };
}

/** Those that can be made now, in their order. */
export function cambiosEjecutables(cambios: readonly Cambio[]): CambioEjecutable[] {
  const rehechos = cambios.flatMap(cambio => (cambio.que === 'rehacer' ? cambio.dia : []));
  return cambios.flatMap(cambio => {
    if (cambio.que === 'rehacer') return rehacer(cambio) ?? [];
    return (cambio.que === 'siempre' ? fijar(cambio) : poner(cambio, rehechos)) ?? [];
  });
}

/* Proposals */

/** With the task that was meant when the answer came: once it is done, that name may be another one's. */
export type Nombrada = Propuesta & { id?: string };
/** Its label is the model's: `hace` says what a tap does. */
export type Ejecutable = Nombrada & { hace: string };

/** Whether the open lines of the shopping list have as much of it, whichever way they were written. */
export function yaEnLista({ p, nombre, cant }: LineaCompra): boolean {
  const suyas = S.compra.filter(
    linea => !linea.hecho && (p ? linea.p === p : palabras(linea.nombre ?? '') === palabras(nombre)),
  );
  return suyas.length > 0 && suyas.reduce((suma, linea) => suma + linea.cant, 0) >= cant;
}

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
      return { ...p, hace: `Añadir a la lista: ${lineaEscrita(p.nombre).nombre}` };
    case 'hacer-tarea': {
      const id = p.id ?? tareaPorNombre(p.tarea)?.id;
      const tarea = tareasDeHoy().find(({ t }) => t.id === id);
      return tarea && !tarea.hecha ? { ...p, id, hace: `Marcar como hecha: ${tarea.t.nombre}` } : null;
    }
    case 'plan-comida': {
      const n = cambiosEjecutables(p.cambios).length;
      return n
        ? { ...p, hace: cuantos(n, 'cambio en el menú; lo ves antes', 'cambios en el menú; los ves antes') }
        : null;
    }
  }
}

export const propuestaDe = (p: Propuesta, { tareas }: Mensaje): Nombrada =>
  p.accion === 'hacer-tarea' ? { ...p, id: tareas?.[p.tarea] } : p;
