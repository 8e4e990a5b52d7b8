// What an area hands over to the shell. See src/areas/LEEME.md.

import type { ClaseAviso } from '../nucleo/avisos/familias';
import type { Html } from '../nucleo/html';
import type { ModuloId } from '../nucleo/modulos';
import type { FamiliaAvisos } from './avisos';
import type { Modulo } from './modulos';
import type { Vista } from './mundo';
import type { Vecinos } from './vecinos';
import type { GrupoVence } from './vence';

/** One tap on an element that carries `data-accion`. The parameters are that element's own, all of them texts. */
export interface Ctx {
  e: Event;
  /** What is under the finger, often an icon inside the button. Never read parameters from it. */
  t: Element;
  /** The element that carries `data-accion`: read any further attribute here. */
  b: HTMLElement;
  accion: string;
  id?: string;
  iso?: string;
  h?: string;
  d?: string;
  n?: string;
  k?: string;
}

export type Manejador = (ctx: Ctx) => unknown;
/** Action name → handler. Names are unique over all areas: joining two equal ones fails at once. */
export type Acciones = Readonly<Record<string, Manejador>>;

export type Panel = 'hoy' | 'salud' | 'casa' | 'finanzas' | 'todo';
/** The strips of fixed sub-tabs: the tabs that have halves, and the halves of Casa. */
export type Tira = 'hoy' | 'salud' | 'casa' | 'finanzas' | 'cocina' | 'compra' | 'tareas';

/** The parts of the page that `invalidar` repaints. `comida` is Casa → Cocina and `casa` is Casa → Tareas. */
export type Seccion =
  | 'cabecera'
  | 'hoy'
  | 'comida'
  | 'casa'
  | 'compra'
  | 'agenda'
  | 'todo'
  | 'mod-finanzas'
  | 'mod-cuerpo'
  | 'cuidados'
  | 'mod-botiquin'
  | 'mod-papeles'
  | 'mod-suministros'
  | 'mod-coche';

/** The stacked screens. */
export type Pantalla =
  | 'ajustes'
  | 'aj-salud'
  | 'aj-comida'
  | 'aj-compra'
  | 'aj-avisos'
  | 'aj-perfil'
  | 'mod-calendario'
  | 'mod-seres'
  | 'mod-hogar'
  | 'mod-asistente'
  | 'aj-asistente'
  | 'mod-ocio'
  | 'mod-cumples'
  | 'mod-fuera'
  | 'mod-armario'
  | 'aj-presencia'
  | 'aj-datos'
  | 'aj-creditos';

/** Old screens that live inside a tab now; `abrirPantalla` still takes them there. */
export type Embebida = 'mod-cuerpo' | 'mod-botiquin' | 'mod-papeles' | 'mod-suministros' | 'mod-coche';

export type Repintable = Seccion | Pantalla;
export type Pintor = () => void;

/** A painter with its own place for the retry card; needed when several areas paint parts of one section. */
export interface PintorPropio {
  pinta: Pintor;
  /** Id of the element that takes the retry card. */
  ancla: string;
  /** How the card names it: "la sesión de cocina". */
  nombre: string;
  /** For painters that cost: runs only while its place is in view, and each time that it comes into view. */
  soloALaVista?: true;
}

/** The sections that take a painter; the other keys repaint one of these. */
export type SeccionPintada = Exclude<Seccion, 'mod-botiquin' | 'mod-suministros' | 'mod-coche'>;

/** A segmented control or a group of chips. It matches only inside its own container. */
export interface Grupo {
  /** Id of the container. */
  caja: string;
  /** What marks its buttons and carries the value. */
  atributo: `data-${string}`;
  /** Shows the tapped button alone as chosen and writes the value into the form field with this id. */
  campo?: string;
  /** Any number of them may be on: a tap flips the button and leaves the others. */
  varios?: boolean;
  /** What else happens, after the above. Groups that set something in `V` or `S` need only this. */
  al?: (valor: string, boton: HTMLElement) => unknown;
}

/** A form field that does something while typing or when it changes. */
export interface Campo {
  /** Selector that the field itself matches: '#perfil-nacimiento', 'select[data-frec]'. */
  campo: string;
  al: (campo: HTMLInputElement, e: Event) => unknown;
}

export interface Area {
  /** For messages to developers only. */
  nombre: string;
  /** The optional modules that live in it. */
  modulos?: Partial<Record<ModuloId, Modulo>>;
  /** What its fields of `V` begin with. */
  vista?: Partial<Vista>;
  acciones?: Acciones;
  secciones?: Partial<Record<SeccionPintada, Pintor | PintorPropio | readonly PintorPropio[]>>;
  pantallas?: Partial<Record<Pantalla, Pintor>>;
  /** What ends when one of its stacked screens is covered by another, or closed. */
  alTaparse?: Partial<Record<Pantalla, () => unknown>>;
  /** Fixed markup, written once at start into the element with that id (of a stacked screen, into its body). */
  bloques?: Readonly<Record<string, Html>>;
  grupos?: readonly Grupo[];
  /** Fields that act when their value has changed (selects, checkboxes, fields left after editing). */
  cambios?: readonly Campo[];
  /** Fields that act on every keystroke. */
  entradas?: readonly Campo[];
  /** Fields that act on Enter. */
  intros?: readonly Campo[];
  /** What a drag over a long chart does, by the chart's `data-rango`: it brings the first and the last point. */
  tramos?: Readonly<Record<string, (desde: number, hasta: number) => void>>;
  /** What rings on the phone, by kind: each has its own ids (`RANGOS_AVISO`). */
  avisos?: Partial<Record<ClaseAviso, FamiliaAvisos>>;
  /** What of it is about to be missed. */
  vence?: readonly GrupoVence[];
  /** What is asked of it from where it cannot be imported: see `vecinos.ts`. */
  vecinos?: Partial<Vecinos>;
  /** Runs at each start once `D` is filled and before anything is painted. */
  alCargarDatos?: () => void;
  /**
   * Runs once, right after the first paint: fetches the code and the drawings that later screens need. An
   * update may remove the old files from under an open page, so nothing is fetched on its first use.
   */
  trasPintar?: () => unknown;
  /**
   * Its part in the life of the app. Each step runs inside its own guard, in the order of the areas, and nothing
   * waits for it: at each start, once all is painted; on coming back into sight, before anything is painted; on
   * going out of sight, perhaps for the last time; after each change that is fit to be saved;
   * when records came by another way than the area's own actions (a start, undo, an import, another window or device,
   * the switch of a module), to bring in line what it works out from them.
   */
  alArrancar?: () => unknown;
  alVolver?: () => unknown;
  alIrse?: () => unknown;
  alGuardar?: () => unknown;
  alRehacer?: () => unknown;
  /** What it adds to `__olva`, the object that opens the running app to the console on the local host. */
  inspeccion?: Readonly<Record<string, unknown>>;
}
