// Joins what the areas hand over into the tables that the shell works with.

import { anotar } from '../nucleo/registro';
import type { Area, Grupo, Manejador } from './area';
import { AVISOS } from './avisos';
import { leerDatos, ponerDatos } from './datos';
import { publicarInspeccion } from './inspeccion';
import { MODULOS } from './modulos';
import { AREAS } from './momentos';
import { hayDatos, V } from './mundo';
import { $, pon } from './pagina';
import { AL_TAPARSE } from './pantallas';
import { PINTAR_PANTALLA, PINTORES } from './pintar';
import { TRAMOS } from './rango';
import { toast } from './toast';
import { vecinos } from './vecinos';
import { VENCE } from './vence';

export const ACCIONES = new Map<string, Manejador>();
export const GRUPOS: Grupo[] = [];
const bloques = new Set<string>();

function unico(cosa: string, repetido: boolean, area: Area) {
  if (repetido) throw new Error(`El área «${area.nombre}» repite ${cosa}`);
}

function unir(area: Area) {
  const enTabla = <K extends string, T>(cosa: string, tabla: Map<K, T>, suyo?: Partial<Record<K, T>>) => {
    for (const [id, valor] of Object.entries(suyo ?? {}) as [K, T][]) {
      unico(`${cosa} «${id}»`, tabla.has(id), area);
      tabla.set(id, valor);
    }
  };
  enTabla('el módulo', MODULOS, area.modulos);
  enTabla('la acción', ACCIONES, area.acciones);
  enTabla('la pantalla', PINTAR_PANTALLA, area.pantallas);
  enTabla('lo que se hace al taparse la pantalla', AL_TAPARSE, area.alTaparse);
  enTabla('el tramo', TRAMOS, area.tramos);
  enTabla('los avisos', AVISOS, area.avisos);

  for (const [clave, pintor] of Object.entries(area.secciones ?? {}))
    PINTORES.set(clave, [...(PINTORES.get(clave) ?? []), pintor].flat());
  for (const [id, marcado] of Object.entries(area.bloques ?? {})) {
    unico(`el bloque «${id}»`, bloques.has(id), area);
    bloques.add(id);
    pon(sitioDe(id), marcado);
  }
  for (const grupo of area.grupos ?? []) {
    unico(
      `el grupo «${grupo.caja}»`,
      GRUPOS.some(g => g.caja === grupo.caja && g.atributo === grupo.atributo),
      area,
    );
    GRUPOS.push(grupo);
  }
  VENCE.push(...(area.vence ?? []));
  Object.assign(V, area.vista);
  for (const servicio of Object.keys(area.vecinos ?? {}))
    unico(`el servicio «${servicio}»`, Object.hasOwn(vecinos, servicio), area);
  Object.assign(vecinos, area.vecinos);
  AREAS.push(area);
}

/** An element of the frame; of a stacked screen, its scrolling body. */
const sitioDe = (id: string) =>
  $(`#${CSS.escape(id)} > .pantalla-caja > .pantalla-cuerpo`) ?? document.getElementById(id);

export const unirAreas = (areas: readonly Area[]) => areas.forEach(unir);

export const alCargarDatos = (areas: readonly Area[] = AREAS) => {
  for (const area of areas) area.alCargarDatos?.();
};

export type Resto = () => Promise<readonly Area[]>;
let resto: Resto | undefined;
let llegando: Promise<void> | undefined;
let relevada = false;
export const dejarParaLuego = (areas: Resto) => {
  resto = areas;
  navigator.serviceWorker?.addEventListener('controllerchange', () => {
    relevada = true;
  });
};
/** Whether they have been asked for: a start that is tried again has them all. */
export const estanTodas = (): boolean => !!llegando;
/** Resolves once every area is joined: a tap on what is still on its way waits for it. */
export const todasLasAreas = (): Promise<void> => traerLoDemas();

/**
 * Brings what the first screen did without: the other areas, what each area asks for. Fails when they do not come; the
 * next call tries again.
 */
export function traerLoDemas(): Promise<void> {
  llegando ??= unirResto();
  return llegando;
}

async function leerResto(): Promise<readonly Area[]> {
  try {
    return (await resto?.()) ?? [];
  } catch (error) {
    // A new version took over while this one was starting, and its files are gone: the page begins anew with that one.
    if (relevada) {
      location.reload();
      return new Promise(() => {});
    }
    llegando = undefined;
    anotar('areas', error);
    throw new Error('No me ha llegado una parte de la app. Puede que sea la conexión.');
  }
}

async function unirResto() {
  if (resto) {
    const [areas, datos] = await Promise.all([leerResto(), hayDatos() && leerDatos(false)]);
    try {
      if (datos) ponerDatos(datos);
      unirAreas(areas);
      publicarInspeccion(areas);
      // After a failed start they come for its screen's buttons, and the next start has them all.
      if (hayDatos()) alCargarDatos(areas);
    } catch (error) {
      anotar('areas', error);
      toast('No he podido cargar una parte de la app', { grave: true });
    }
  }
  for (const area of AREAS) void area.trasPintar?.();
}
