// Detectors that read the whole ledger take long: what they found holds until the ledger changes.

import { enRepintado, invalidar, unaVezPorPasada } from '../../../cascara';
import { pocoAPoco, respiro } from '../../../nucleo/respiro';
import type { Movimiento } from '../../../nucleo/tipos/dinero';
import { catsGasto, cuentas, fin, movimientosTodos } from './libro';

/** Whether all that is read of a movement is the same. Written out, it takes a tenth of the time of a list of fields. */
const igual = (a: Movimiento, b: Movimiento): boolean =>
  a.fecha === b.fecha &&
  a.cents === b.cents &&
  a.concepto === b.concepto &&
  a.cuenta === b.cuenta &&
  a.sub === b.sub &&
  a.subManual === b.subManual &&
  a.origen === b.origen &&
  a.delBanco === b.delBanco &&
  a.deCaptura === b.deCaptura &&
  a.provisional === b.provisional &&
  a.caducada === b.caducada &&
  a.padre === b.padre &&
  a.sinCat === b.sinCat &&
  a.comercio === b.comercio;

/** What else decides how a movement is filed. */
const criterios = (): unknown[] => [
  catsGasto(),
  ...cuentas().flatMap(({ id, nombre, iban, tipo }) => [id, nombre, iban, tipo]),
  ...[fin().reglas, fin().ignorados].flatMap(mapa => Object.entries(mapa ?? {}).flat()),
];

let version = 0;
let vistos: { movimientos: Movimiento[]; comoEran: Movimiento[]; criterios: unknown[] } | undefined;

/**
 * A number that changes with the ledger. Many places change records where they stand, so each is compared with what
 * it was; the records themselves too, since undo brings others.
 */
function versionDelLibro(): number {
  const ahora = { movimientos: movimientosTodos(), criterios: criterios() };
  const sigueIgual =
    vistos?.movimientos.length === ahora.movimientos.length &&
    vistos.criterios.length === ahora.criterios.length &&
    vistos.criterios.every((uno, i) => uno === ahora.criterios[i]) &&
    ahora.movimientos.every((m, i) => m === vistos!.movimientos[i] && igual(m, vistos!.comoEran[i]!));
  if (!sigueIgual) {
    const movimientos = [...ahora.movimientos];
    vistos = { movimientos, comoEran: movimientos.map(m => ({ ...m })), criterios: ahora.criterios };
    version++;
  }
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

/** Finds it ahead of time, little by little; in vain if the ledger changes meanwhile. */
export async function adelantar<T>(clave: string, trabajo: () => Iterator<unknown, T>) {
  const antes = versionDelLibro();
  await respiro();
  const valor = await pocoAPoco(trabajo());
  if (versionDelLibro() === antes) hallado.set(clave, { version: antes, valor });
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
