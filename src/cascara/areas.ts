// Joins what the areas hand over into the tables that the shell works with.

import type { ClaseAviso } from '../nucleo/avisos/familias';
import { html } from '../nucleo/html';
import type { ModuloId } from '../nucleo/modulos';
import { anotar } from '../nucleo/registro';
import type { Area, Campo, Grupo, Manejador, Pantalla } from './area';
import { AVISOS } from './avisos';
import { leerDatos, ponerDatos } from './datos';
import { publicarInspeccion } from './inspeccion';
import { MODULOS } from './modulos';
import { apuntarMomentos } from './momentos';
import { hayDatos, V } from './mundo';
import { $, $$, pon } from './pagina';
import { PINTAR_PANTALLA, PINTORES, SECCIONES } from './pintar';
import { TRAMOS } from './rango';
import { toast } from './toast';
import { vecinos } from './vecinos';
import { VENCE } from './vence';

export const ACCIONES = new Map<string, Manejador>();
/** Whether somebody handles it: painted buttons of areas that may not be there ask first. */
export const hayAccion = (accion: string): boolean => ACCIONES.has(accion);
export const GRUPOS: Grupo[] = [];
export const CAMBIOS: Campo[] = [];
export const ENTRADAS: Campo[] = [];
export const INTROS: Campo[] = [];
let alCargar: (() => void)[] = [];
const trasPintar: (() => unknown)[] = [];
const bloques = new Set<string>();

function unico(cosa: string, repetido: boolean, area: Area) {
  if (repetido) throw new Error(`El área «${area.nombre}» repite ${cosa}`);
}

function unir(area: Area) {
  for (const [id, suyo] of Object.entries(area.modulos ?? {})) {
    unico(`el módulo «${id}»`, MODULOS.has(id as ModuloId), area);
    MODULOS.set(id as ModuloId, suyo);
  }
  for (const [accion, manejador] of Object.entries(area.acciones ?? {})) {
    unico(`la acción «${accion}»`, ACCIONES.has(accion), area);
    ACCIONES.set(accion, manejador);
  }
  for (const [clave, pintor] of Object.entries(area.secciones ?? {}))
    PINTORES.set(clave, [...(PINTORES.get(clave) ?? []), pintor].flat());
  for (const [id, pintor] of Object.entries(area.pantallas ?? {})) {
    unico(`la pantalla «${id}»`, PINTAR_PANTALLA.has(id as Pantalla), area);
    PINTAR_PANTALLA.set(id as Pantalla, pintor);
  }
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
  for (const [cual, al] of Object.entries(area.tramos ?? {})) {
    unico(`el tramo «${cual}»`, TRAMOS.has(cual), area);
    TRAMOS.set(cual, al);
  }
  for (const [clase, familia] of Object.entries(area.avisos ?? {})) {
    unico(`los avisos «${clase}»`, AVISOS.has(clase as ClaseAviso), area);
    AVISOS.set(clase as ClaseAviso, familia);
  }
  VENCE.push(...(area.vence ?? []));
  Object.assign(V, area.vista);
  CAMBIOS.push(...(area.cambios ?? []));
  ENTRADAS.push(...(area.entradas ?? []));
  INTROS.push(...(area.intros ?? []));
  for (const servicio of Object.keys(area.vecinos ?? {}))
    unico(`el servicio «${servicio}»`, Object.hasOwn(vecinos, servicio), area);
  Object.assign(vecinos, area.vecinos);
  if (area.alCargarDatos) alCargar.push(area.alCargarDatos);
  if (area.trasPintar) trasPintar.push(area.trasPintar);
  apuntarMomentos(area);
}

/** An element of the frame; of a stacked screen, its scrolling body. */
const sitioDe = (id: string) =>
  $(`#${CSS.escape(id)} > .pantalla-caja > .pantalla-cuerpo`) ?? document.getElementById(id);

export const unirAreas = (areas: readonly Area[]) => areas.forEach(unir);

export const alCargarDatos = () => {
  for (const paso of alCargar) paso();
};

export type Resto = () => Promise<readonly Area[]>;
let resto: Resto | undefined;
let llegando: Promise<void> | undefined;
export const dejarParaLuego = (areas: Resto) => {
  resto = areas;
};
/** Whether they have been asked for: a start that is tried again has them all. */
export const estanTodas = (): boolean => !!llegando;
/** Resolves once every area is joined: a tap on what is still on its way waits for it. */
export const todasLasAreas = (): Promise<void> => traerLoDemas();

/**
 * Brings what the first screen did without: the other areas, the rest of the typeface, what each area asks for. Fails
 * when they do not come; the next call tries again.
 */
export function traerLoDemas(): Promise<void> {
  for (const letra of document.fonts) letra.load().catch(() => {});
  llegando ??= unirResto();
  return llegando;
}

async function leerResto(): Promise<readonly Area[]> {
  try {
    return (await resto?.()) ?? [];
  } catch (error) {
    llegando = undefined;
    anotar('areas', error);
    throw new Error('No me ha llegado una parte de la app. Puede que sea la conexión.');
  }
}

async function unirResto() {
  if (resto) {
    const [areas, datos] = await Promise.all([leerResto(), hayDatos() && leerDatos(false)]);
    const deAntes = alCargar;
    alCargar = [];
    try {
      if (datos) ponerDatos(datos);
      unirAreas(areas);
      publicarInspeccion(areas);
      // After a failed start they come for its screen's buttons, and the next start has them all.
      if (hayDatos()) alCargarDatos();
    } catch (error) {
      anotar('areas', error);
      toast('No he podido cargar una parte de la app', { grave: true });
    }
    alCargar = [...deAntes, ...alCargar];
  }
  decirLoQueFalta();
  for (const paso of trasPintar.splice(0)) void paso();
}

/** Second names of a section that has its own row. */
const REPETIDAS = new Set<string>(['mod-botiquin', 'mod-suministros', 'mod-coche']);

/** What stands where no area paints yet. */
export const AUN_NO = html`<div class="vacio"><p>Esta parte aún no está en esta versión.</p></div>`;

/** Places that no area fills yet say so; buttons that would do nothing do not show, nor what speaks of them. */
function decirLoQueFalta() {
  const vacio = (el: Element | null) => !!el && !el.textContent?.trim() && !el.querySelector('input, button');
  for (const { clave, ancla } of SECCIONES) {
    const sitio = ancla ? document.getElementById(ancla) : null;
    const suyo = PINTORES.get(clave)?.some(uno => typeof uno === 'function' || uno.ancla === ancla);
    if (!REPETIDAS.has(clave) && !suyo && vacio(sitio)) pon(sitio, AUN_NO);
  }
  const anclas = new Set([...PINTORES.values()].flat().map(uno => typeof uno !== 'function' && uno.ancla));
  for (const bloque of $$('.sub'))
    if (!bloque.childElementCount && !anclas.has(bloque.id)) pon(bloque, AUN_NO);
  for (const cuerpo of $$('.pantalla-cuerpo')) {
    const id = cuerpo.closest('.pantalla')?.id as Pantalla;
    if (vacio(cuerpo) && !PINTAR_PANTALLA.has(id)) pon(cuerpo.firstElementChild ?? cuerpo, AUN_NO);
  }
  const hay = (quien = '') => PINTORES.has(quien) || ACCIONES.has(quien);
  for (const el of $$('[data-con]')) if (!hay(el.dataset.con)) el.hidden = true;
  for (const boton of $$('[data-accion]')) if (!hayAccion(boton.dataset.accion ?? '')) boton.hidden = true;
}
