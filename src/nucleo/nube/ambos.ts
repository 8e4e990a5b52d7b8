// What becomes of what two devices have both changed since they last agreed. The shared home and the encrypted copy go by
// it, and so do undo and the tabs of a browser.

import { alRehacer } from '../comida/huecos';
import type { Mapa } from '../mapa';
import { redondeoA } from '../redondeo';
import type { HuecoPlan } from '../tipos/comida';
import { AUSENTE, type Ruta } from './sincro/valores';

const HECHA = ['ultima', 'movida'];

/**
 * By slice, the fields of its records that say one thing together: half of what one device says and half of what another
 * does is true of nothing. Two versions are compared by the first field of a group.
 */
const JUNTOS: ReadonlyMap<string, readonly string[][]> = new Map([
  [
    'compra',
    [
      ['cant', 'sinMenu', 'necesito', 'para', 'hasta'],
      ['hecho', 'compro', 'por', 'porTicket'],
    ],
  ],
  ['despensa', [['desde', 'n', 'usado', 'caduca', 'congelado', 'contado', 'min', 'perdido', 'viejo']]],
  ['hogar', [['codigo', 'dentro']]],
  ['reparto', [['cuando', 'partes']]],
  ['tareas', [HECHA]],
  ['rec', [HECHA]],
  ['recProp', [HECHA]],
]);

/**
 * Which of two versions of a record gives those fields, where they differ in the first: the one that has changed it. Of
 * two changes the larger stands: what happened last, what was bought, what is enough. `comoEra` tells what nobody changed.
 */
export function quienLosDa(
  clave: string,
  local: Mapa,
  remoto: Mapa,
  comoEra: (uno: Mapa, campo: string) => boolean = () => false,
): ReadonlyMap<string, Mapa> {
  const dan = new Map<string, Mapa>();
  for (const grupo of JUNTOS.get(clave) ?? []) {
    const cual = grupo[0]!;
    const [aqui = '', alli = ''] = [local[cual], remoto[cual]] as (string | undefined)[];
    if (aqui === alli) continue;
    const gana = comoEra(local, cual) || (!comoEra(remoto, cual) && alli > aqui) ? remoto : local;
    for (const campo of grupo) dan.set(campo, gana);
  }
  return dan;
}

/** Additions on either side stay, and a removal on either side holds. */
export function fusionarConjunto<T>(base: readonly T[], local: readonly T[], remoto: readonly T[]): T[] {
  const [antes, aqui, alli] = [new Set(base), new Set(local), new Set(remoto)];
  return [...new Set([...local, ...remoto])].filter(
    uno => !antes.has(uno) || (aqui.has(uno) && alli.has(uno)),
  );
}

export const esComida = (ruta: Ruta): boolean => ruta[0] === 'plan' && ruta.length === 3;
/** What a meal is. Half of one dish and half of another is none, nor are two of the same that were planned apart. */
const QUE_ES = ['r', 'fuera', 'sobras', 'de'] as const;
type QueEs = { readonly [campo in (typeof QUE_ES)[number]]?: unknown };
export const esLaMisma = (una: QueEs, otra: QueEs): boolean =>
  QUE_ES.every(campo => una[campo] === otra[campo]);
export const sonOtraComida = (base: unknown, a: Mapa, b: Mapa): boolean =>
  (base === AUSENTE && !!a.r) || !esLaMisma(a, b);

/** Whether somebody had a hand in a meal: left it blank, pinned it, eats out, or has cooked or eaten it. */
export const seQuiso = (celda: HuecoPlan | null): boolean => !celda || !!alRehacer(celda);
/** Of two meals, the one that stands: what was eaten was eaten, and a mere proposal gives way to what somebody wanted. */
export function laQueQueda<T extends HuecoPlan | null>(una: T, otra: T): T | undefined {
  const peso = (celda: T) => (celda?.comido ? 2 : Number(seQuiso(celda)));
  if (peso(una) === peso(otra)) return undefined;
  return peso(una) > peso(otra) ? una : otra;
}

/** Money, and what the assistant has used of its cap. */
export const seGasta = ([clave, dentro]: Ruta): boolean =>
  clave === 'gasto' || (clave === 'asistente' && dentro === 'uso');

const SEPARA = '\n\n';
const parrafos = (texto: unknown): string[] =>
  typeof texto === 'string' ? texto.split(SEPARA).filter(Boolean) : [];
const tomas = (delDia: unknown): string[] => (Array.isArray(delDia) ? delDia : []);

/**
 * Where neither side need lose: what was spent on both adds up, an old week never comes back, a file that one has is
 * there, a page of the diary holds what was written on either, and a day the doses that were taken. Nothing where one of
 * them must.
 */
export function sinPerdedor(
  base: unknown,
  local: unknown,
  remoto: unknown,
  ruta: Ruta,
  aLaVez = false,
): unknown {
  if (esComida(ruta))
    return local === AUSENTE || remoto === AUSENTE
      ? undefined
      : laQueQueda(local as HuecoPlan | null, remoto as HuecoPlan | null);
  if (seGasta(ruta) && [base, local, remoto].every(Number.isFinite)) {
    const [antes, aqui, alli] = [base, local, remoto] as [number, number, number];
    return aLaVez ? Math.max(aqui, alli) : redondeoA(aqui + alli - antes, 2);
  }
  if (ruta.at(-1) === 'ruta' && (local === null || remoto === null)) return local ?? remoto;
  // No home tells what one will give for a birthday: of one that is new here it may have told the rest.
  if (ruta.at(-1) === 'regalo' && base === AUSENTE && (local === '' || remoto === '')) return local || remoto;
  if (ruta[0] === 'semana' && typeof local === 'string' && typeof remoto === 'string')
    return local > remoto ? local : remoto;
  if (ruta[0] === 'diario' && ruta.at(-1) === 'texto' && local !== AUSENTE && remoto !== AUSENTE)
    return fusionarConjunto(parrafos(base), parrafos(remoto), parrafos(local)).join(SEPARA);
  // The last dose of a day that is taken back takes its day away, and none of the others.
  if (ruta.at(-2) === 'hecho' && Array.isArray(base)) {
    const quedan = fusionarConjunto(tomas(base), tomas(local), tomas(remoto));
    return quedan.length ? quedan : AUSENTE;
  }
  return undefined;
}
