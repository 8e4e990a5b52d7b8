// Detectors that read the whole ledger take long: what they found holds until the ledger changes.

import { unaVezPorPasada } from '../../../cascara';
import type { Movimiento } from '../../../nucleo/tipos/dinero';
import { catsGasto, cuentas, fin, movimientosTodos } from './libro';

/** What is read of a movement. */
const CAMPOS: readonly (keyof Movimiento)[] = [
  'fecha',
  'cents',
  'concepto',
  'cuenta',
  'sub',
  'subManual',
  'origen',
  'delBanco',
  'deCaptura',
  'provisional',
  'caducada',
  'padre',
  'sinCat',
  'comercio',
];

const visto: unknown[] = [];
let version = 0;

/**
 * A number that changes with the ledger. Many places change records where they stand, so each is compared with what
 * it was; the records themselves too, since undo brings others.
 */
function versionDelLibro(): number {
  let i = 0;
  let cambia = false;
  const mira = (valor: unknown) => {
    if (i >= visto.length || visto[i] !== valor) {
      visto[i] = valor;
      cambia = true;
    }
    i++;
  };
  mira(catsGasto());
  for (const m of movimientosTodos()) {
    mira(m);
    for (const campo of CAMPOS) mira(m[campo]);
  }
  for (const { id, nombre, iban, tipo } of cuentas()) [id, nombre, iban, tipo].forEach(mira);
  for (const mapa of [fin().reglas, fin().ignorados])
    for (const par of Object.entries(mapa ?? {})) par.forEach(mira);
  // Set on growing too: the last values may be undefined, and nothing was written for them.
  if (visto.length !== i) {
    visto.length = i;
    cambia = true;
  }
  if (cambia) version++;
  return version;
}

const hallado = new Map<string, { version: number; valor: unknown }>();

/** What `fn` makes of the ledger as it stands; it must read nothing else, save the day if that is in the key. */
export function mientrasNoCambie<T>(clave: string, fn: () => T): T {
  const ahora = unaVezPorPasada('version del libro', versionDelLibro);
  let guardado = hallado.get(clave);
  if (guardado?.version !== ahora) {
    guardado = { version: ahora, valor: fn() };
    hallado.set(clave, guardado);
  }
  return guardado!.valor as T;
}
