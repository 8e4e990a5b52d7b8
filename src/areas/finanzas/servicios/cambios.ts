// What writes the ledger on behalf of several screens. Save for `cambiar`, undo, saving and repainting are the caller's.

import { type Clave, mutar, rehacerDerivados, S } from '../../../cascara';
import {
  aprender,
  categoriza,
  conceptoDeLaApp,
  type Duplicado,
  esInterno,
} from '../../../nucleo/dinero/finanzas';
import { hoyISO } from '../../../nucleo/fechas';
import { centimos, type Movimiento } from '../../../nucleo/tipos/dinero';
import { catsGasto, movimientoPorId, subsGasto } from './libro';

/** One undoable change of the ledger, and of all that shows its figures. */
export const cambiar = <T>(etiqueta: string, fn: () => T, claves: readonly Clave[] = ['fin']): T =>
  mutar(etiqueta, claves, ['hoy', 'mod-finanzas', 'todo', 'cabecera'], () => {
    const hecho = fn();
    rehacerDerivados(claves);
    return hecho;
  });

/** The concept as it came: a person may have renamed it. */
export const delBanco = (m: Movimiento): string | undefined => m.comoVino?.concepto ?? m.concepto;

/** What the app took for half of a transfer is none: the other half counts again. */
export function separar(m: Movimiento) {
  const par = movimientoPorId(m.parAuto);
  if (par?.parAuto !== m.id || par.subManual) return;
  par.sub = categoriza(par, S.fin.reglas, catsGasto()).sub;
  delete par.parAuto;
  delete m.parAuto;
}

/** Files a movement where a person said. The next ones of the same shop will follow, if the concept names one. */
export function ponerCategoriaAMano(m: Movimiento | undefined, sub: string | undefined): boolean {
  if (!m || !sub) return false;
  // What a split charge paid for is told by its parts: with a category of its own it would count beside them.
  if (m.desglosado) {
    delete m.sinCat;
    return false;
  }
  if (!conceptoDeLaApp(m))
    for (const concepto of [delBanco(m), m.concepto]) S.fin.reglas = aprender(S.fin.reglas, concepto, sub);
  if (!esInterno({ ...m, sub }, subsGasto())) separar(m);
  ficha(m, sub);
  return true;
}

/** Files a movement by a decision about it alone: nothing is learned. */
export function ficha(m: Movimiento, sub: string) {
  m.sub = sub;
  m.subManual = true;
  delete m.sinCat;
}

/** The parts of a split charge go, and it counts whole again. */
export function juntar(m: Movimiento) {
  S.fin.movimientos = S.fin.movimientos.filter(({ padre }) => padre !== m.id);
  delete m.desglosado;
  m.sub = m.subEntero ?? categoriza(m, S.fin.reglas, catsGasto()).sub;
  delete m.subEntero;
}

/** The slices whose records may name a movement: an undo step that takes repeated ones away covers them all. */
export const CON_MOVIMIENTOS = ['fin', 'papeles', 'compras', 'vehiculos', 'plan'] as const;

const losQueCitan = (): { movId?: unknown }[] => [
  ...(S.fin.nominas ?? []),
  ...(S.fin.documentos ?? []),
  ...(S.papeles?.garantias ?? []),
  ...(S.compras ?? []),
  ...(S.vehiculos ?? []).flatMap(v => v.repostajes ?? []),
  ...Object.values(S.plan ?? {}).flatMap(dia => Object.values(dia ?? {}).flatMap(hueco => hueco ?? [])),
];

/** What a person said of the one that goes holds for the one that stays. */
function hereda(quedar: Movimiento, sobrar: Movimiento) {
  if (sobrar.desglosado && !quedar.desglosado) {
    const partes = S.fin.movimientos.filter(m => m.padre === sobrar.id);
    for (const m of partes) m.padre = quedar.id;
    // Noted by hand it may be rounded: the parts still add up to the charge.
    const [mayor] = partes.sort((a, b) => a.cents - b.cents);
    if (mayor) mayor.cents = centimos(mayor.cents + quedar.cents - sobrar.cents);
    quedar.desglosado = true;
    quedar.subEntero = sobrar.subEntero ?? quedar.sub;
    quedar.sub = sobrar.sub;
  } else if (sobrar.subManual && sobrar.sub && !quedar.subManual && !quedar.desglosado)
    ficha(quedar, sobrar.sub);
  // Half of a transfer that the app paired: left alone, the other half would stop counting without it.
  const par = movimientoPorId(sobrar.parAuto);
  if (par?.parAuto === sobrar.id && !quedar.subManual && !quedar.parAuto) {
    quedar.sub = sobrar.sub;
    quedar.parAuto = par.id;
    par.parAuto = quedar.id;
  }
  for (const campo of ['cuenta', 'vehiculo', 'noEsDelCoche', 'repostaje'] as const)
    if (sobrar[campo] !== undefined && quedar[campo] === undefined)
      Object.assign(quedar, { [campo]: sobrar[campo] });
}

/**
 * Takes away the movements that are there twice. Whatever named them (a payslip, a warranty, a purchase, a meal) names
 * the one that stays from now on.
 */
export function quitarRepetidos(pares: readonly Duplicado[]) {
  const queda = new Map(pares.map(({ quedar, sobrar }) => [sobrar.id, quedar]));
  for (const cita of losQueCitan()) {
    const otro = queda.get(String(cita.movId));
    if (otro) cita.movId = otro.id;
  }
  for (const { quedar, sobrar } of pares) hereda(quedar, sobrar);
  // Where both copies were split, only one keeps its parts.
  S.fin.movimientos = S.fin.movimientos.filter(m => !queda.has(m.id) && !queda.has(m.padre ?? ''));
}

/** Gives up an alert or a proposal, until what its key names changes. */
export function ignora(clave: string) {
  S.fin.ignorados = { ...S.fin.ignorados, [clave]: hoyISO() };
}
