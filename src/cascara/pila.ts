// The undo steps. A step knows what its change did: undoing it leaves what was written since.

import { type Documento, fotoDe } from '../estado';
import type { Repintable } from './area';
import { S } from './mundo';

export type Clave = keyof Documento;
type Fotos = Partial<Record<Clave, unknown>>;

export interface PasoDeshacer {
  /** Tells it from the others for as long as the app runs. */
  n: number;
  /** As it reads after "Deshecho: ". */
  etiqueta: string;
  claves: readonly Clave[];
  /** The slices before the change. */
  fotos: Fotos;
  /** Those that it changed, once it is over. */
  despues?: Fotos;
  secciones: readonly Repintable[];
  cuando: number;
  /** What the document does not hold and must come back too. */
  alDeshacer?: () => void;
}

export const TOPE_PILA = 20;
/** The undo steps, newest last. Never saved. */
export const PILA: PasoDeshacer[] = [];
let numero = 0;

/** Each shares with the newest one of its slice all that has not changed since. */
function fotografia(claves: readonly Clave[]): Fotos {
  const ultima = (clave: Clave) => {
    const paso = PILA.findLast(({ fotos }) => clave in fotos);
    return paso?.despues?.[clave] ?? paso?.fotos[clave];
  };
  return Object.fromEntries(claves.map(clave => [clave, fotoDe(S[clave], ultima(clave))]));
}

/** The newest change is over: what is written from now on is not part of it. */
export function cerrarPaso() {
  const paso = PILA.at(-1);
  if (!paso || paso.despues) return;
  paso.despues = fotografia(paso.claves);
}

/**
 * Records an undo step, with the top-level keys that the change will touch. Call it right before changing `S`:
 * the step ends with the next one or with the next save, whichever comes first.
 */
export function recordar(
  etiqueta: string,
  claves: readonly Clave[],
  secciones: readonly Repintable[],
): PasoDeshacer {
  cerrarPaso();
  const paso: PasoDeshacer = {
    n: ++numero,
    etiqueta,
    claves,
    secciones,
    fotos: fotografia(claves),
    cuando: Date.now(),
  };
  PILA.push(paso);
  if (PILA.length > TOPE_PILA) PILA.shift();
  return paso;
}

/** Several changes that are taken back as one: the first opens the step, the others have it cover theirs too. */
export function recordarJunto(
  paso: PasoDeshacer | undefined,
  etiqueta: string,
  claves: readonly Clave[],
  secciones: readonly Repintable[],
): PasoDeshacer {
  if (!paso) return recordar(etiqueta, claves, secciones);
  paso.fotos = { ...fotografia(claves), ...paso.fotos };
  paso.claves = [...new Set([...paso.claves, ...claves])];
  paso.secciones = [...new Set([...paso.secciones, ...secciones])];
  return paso;
}

/** What undoing the newest change must bring back besides the document, such as the sheet that showed it. */
export function alDeshacer(hace: () => void) {
  const paso = PILA.at(-1);
  if (paso) paso.alDeshacer = hace;
}

/** Drops the steps that touched any of those slices: what they would bring back is gone for good. */
export function olvidarPasos(claves: readonly string[]) {
  const quedan = PILA.filter(paso => !paso.claves.some(clave => claves.includes(clave)));
  PILA.splice(0, PILA.length, ...quedan);
}

/** Takes a step off: the one with that number, or the newest. */
export function sacarPaso(n?: string): PasoDeshacer | undefined {
  cerrarPaso();
  if (n === undefined) return PILA.pop();
  const indice = PILA.findIndex(paso => String(paso.n) === n);
  return indice < 0 ? undefined : PILA.splice(indice, 1)[0];
}
