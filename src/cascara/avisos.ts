// How an area makes its things ring on the phone: one entry for each kind of notice, in `avisos` of its record.

import type { TipoAccion } from '../nucleo/avisos/botones';
import type { CalendarioAvisos, ExtraAviso, Suena } from '../nucleo/avisos/cola';
import type { ClaseAviso } from '../nucleo/avisos/familias';
import type { Repintable } from './area';
import type { Clave } from './pila';

export type { CalendarioAvisos, Suena };

/** A button pressed on a notice, or a tap on it ("tap"). */
export interface Pulsacion {
  accion: string;
  extra: ExtraAviso;
  titulo: string;
  /** The instant of the press, which may be long before the app hears of it. */
  cuando: number;
  /** The day that the notice is about, to which what was done on it belongs; and the day of the press. */
  iso: string;
  pulsado: string;
  /** Pressed while the app was closed. */
  diferida: boolean;
}

/** What a button does. Recording, saving, repainting and telling are done for it, as with `mutar`. */
export interface CambioDeAviso {
  /** As it reads after "Deshecho: ". */
  etiqueta: string;
  /** Without any it cannot be undone. */
  claves: readonly Clave[];
  secciones: readonly Repintable[];
  hace: () => unknown;
  /** What was done: "Sacar la basura: hecha". */
  texto?: string;
  /** The row to flash. */
  destello?: string;
}

export interface FamiliaAvisos {
  /** By which its notices are known when they are answered. */
  tipo: string;
  botones?: TipoAccion;
  /** False: it always rings by itself, never inside the notice of the morning. */
  fundible?: false;
  /** What rang and is left undone rings once more after its notice was opened, or taken back because its words changed. */
  insiste?: true;
  /** What rings, the nearest first; nothing while its module is off. Ids, what was put off and what is past are seen to. */
  suenan?: (calendario: CalendarioAvisos) => Iterable<Suena>;
  /** Null when nothing changes: done already, gone, or a button of others. "En 1 hora" and taps need nothing. */
  alPulsar?: (pulsacion: Pulsacion) => CambioDeAviso | null;
}

/** What the areas handed over. */
export const AVISOS = new Map<ClaseAviso, FamiliaAvisos>();
