// Detectors that read the whole ledger take long: what they found holds until the ledger changes.

import { enRepintado, invalidar, unaVezPorPasada } from '../../../cascara';
import { respiro } from '../../../nucleo/respiro';
import type { Movimiento } from '../../../nucleo/tipos/dinero';
import { catsGasto, cuentas, fin, movimientosTodos } from './libro';

/** What is read of a movement. Written out, it takes a quarter of the time that a list of fields would. */
const leido = (m: Movimiento): unknown[] => [
  m,
  m.fecha,
  m.cents,
  m.concepto,
  m.cuenta,
  m.sub,
  m.subManual,
  m.origen,
  m.delBanco,
  m.deCaptura,
  m.provisional,
  m.caducada,
  m.padre,
  m.sinCat,
  m.comercio,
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
  for (const m of movimientosTodos()) for (const valor of leido(m)) mira(valor);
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

let haciendo = false;

/** What `fn` makes of the ledger as it stands; it must read nothing else, save the day if that is in the key. */
export function mientrasNoCambie<T>(clave: string, fn: () => T): T {
  const ahora = unaVezPorPasada('version del libro', versionDelLibro);
  let guardado = hallado.get(clave);
  if (guardado?.version !== ahora) {
    const deFuera = haciendo;
    haciendo = true;
    try {
      guardado = { version: ahora, valor: fn() };
    } finally {
      haciendo = deFuera;
    }
    hallado.set(clave, guardado);
  }
  return guardado!.valor as T;
}

/** With this many movements, looking through all of them is felt in a tap. */
const MUCHOS = 3000;
const porMirar = new Map<string, () => unknown>();

/**
 * The same, for what takes long. In the repaint that follows a change of a long ledger, what was found before stands for
 * a moment more: the tap is answered first.
 */
export function conCalma<T>(clave: string, fn: () => T): T {
  const antes = hallado.get(clave);
  const espera = antes && enRepintado() && !haciendo && movimientosTodos().length > MUCHOS;
  if (!espera || antes.version === unaVezPorPasada('version del libro', versionDelLibro))
    return mientrasNoCambie(clave, fn);
  if (!porMirar.size) void mirar();
  porMirar.set(clave, fn);
  return antes.valor as T;
}

async function mirar() {
  await respiro();
  for (const [clave, fn] of porMirar) {
    // What fails now fails again in its card, which says so.
    hallado.delete(clave);
    try {
      mientrasNoCambie(clave, fn);
    } catch {}
    await respiro();
  }
  porMirar.clear();
  invalidar('cabecera', 'hoy', 'mod-finanzas', 'todo');
}
