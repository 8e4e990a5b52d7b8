// The kitty of a shared home: what each paid for it, and who owes whom. Whole cents from end to end, and its entries
// are facts: settling a debt is one more of them. Nothing known is null, never zero.

import { idNuevo } from '../ids';
import { compara } from '../orden';
import { type Centimos, centimos } from '../tipos/dinero';
import type { ApunteBote } from '../tipos/hogar';

/** Days, both included. */
export interface Rango {
  desde?: string;
  hasta?: string;
}

export type Importes = Record<string, Centimos>;

export interface Pago {
  de: string;
  a: string;
  cents: Centimos;
}

export interface ResumenBote {
  /** Entries that count. */
  n: number;
  total: Centimos;
  puesto: Importes;
  saldos: Importes;
  deudas: Pago[];
  desde: string;
}

/** Without repeats and sorted by their characters: the order in which the cents of a remainder fall. */
const enOrden = (uids: readonly string[]): string[] => [...new Set(uids.filter(Boolean))].sort(compara);

const enteros = (cents: unknown): number => (Number.isFinite(cents) ? Math.trunc(Number(cents)) : 0);

/** Whole parts that add up to the amount; the first ones take the cents that are left over. */
export function repartirCents(cents: number, n: number): Centimos[] {
  const partes = Math.max(1, Math.trunc(n) || 1);
  const total = enteros(cents);
  const base = Math.trunc(total / partes);
  const resto = total - base * partes;
  return Array.from({ length: partes }, (_, i) =>
    centimos(base + (i < Math.abs(resto) ? Math.sign(resto) : 0)),
  );
}

export const apuntesValidos = (
  apuntes: readonly ApunteBote[],
  { desde = '', hasta }: Rango = {},
): ApunteBote[] =>
  apuntes.filter(
    apunte =>
      apunte?.quien &&
      enteros(apunte.cents) !== 0 &&
      (apunte.iso ?? '') >= desde &&
      (!hasta || (apunte.iso ?? '') <= hasta),
  );

const aCero = (personas: readonly string[]): Importes =>
  Object.fromEntries(personas.map(uid => [uid, centimos(0)]));
const suma = (importes: Importes, uid: string, cents: number) => {
  importes[uid] = centimos(importes[uid]! + cents);
};

/**
 * Who shares what was paid for the whole home: those who lived there when it was written down, and whoever has come
 * since. Once a debt was settled it stays as it was then: nobody who comes or goes opens it again.
 */
function todoElHogar(validos: readonly ApunteBote[], miembros: readonly string[]) {
  const liquidaciones = validos
    .filter(apunte => esLiquidacion(apunte) && apunte.casa)
    .sort((a, b) => compara(a.iso, b.iso) || compara(a.id, b.id));
  return ({ iso, casa = [] }: ApunteBote): string[] => {
    const siguiente = liquidaciones.find(liquidacion => liquidacion.iso >= iso);
    return enOrden([...casa, ...(siguiente?.casa ?? miembros)]);
  };
}

/**
 * What each has paid less what fell to them: they always add up to 0. Who has left is still there until even. Null
 * without anything to count, or with nobody to share it with.
 */
export function saldos(
  apuntes: readonly ApunteBote[],
  uids: readonly string[],
  rango?: Rango,
): Importes | null {
  const validos = apuntesValidos(apuntes, rango);
  const miembros = enOrden(uids);
  if (!validos.length || !miembros.length) return null;
  const personas = enOrden([...miembros, ...validos.flatMap(({ casa = [] }) => casa)]);
  const deTodos = todoElHogar(validos, miembros);
  const saldo = aCero(personas);
  for (const apunte of validos) {
    const { quien, cents, entre } = apunte;
    const participan = entre?.length ? enOrden(entre).filter(uid => personas.includes(uid)) : deTodos(apunte);
    // Sharing out what nobody known has paid would leave the balances at odds.
    if (!participan.length || !personas.includes(quien)) continue;
    suma(saldo, quien, enteros(cents));
    repartirCents(cents, participan.length).forEach((parte, i) => {
      suma(saldo, participan[i]!, -parte);
    });
  }
  const cuentan = Object.entries(saldo).filter(([uid, cents]) => cents !== 0 || miembros.includes(uid));
  return cuentan.length < 2 ? null : Object.fromEntries(cuentan);
}

/** The payments that leave everybody even: whoever owes most pays whoever is owed most. */
export function deudas(saldo: Importes | null): Pago[] | null {
  if (!saldo) return null;
  const lado = (signo: 1 | -1) =>
    Object.entries(saldo)
      .map(([uid, cents]) => ({ uid, cents: cents * signo }))
      .filter(({ cents }) => cents > 0)
      .sort((a, b) => b.cents - a.cents || a.uid.localeCompare(b.uid, 'es'));
  const [deben, cobran] = [lado(-1), lado(1)];
  const pagos: Pago[] = [];
  for (let i = 0, j = 0; i < deben.length && j < cobran.length; ) {
    const [de, a] = [deben[i]!, cobran[j]!];
    const cents = Math.min(de.cents, a.cents);
    pagos.push({ de: de.uid, a: a.uid, cents: centimos(cents) });
    if (!(de.cents -= cents)) i++;
    if (!(a.cents -= cents)) j++;
  }
  return pagos;
}

export function puestoPorPersona(
  apuntes: readonly ApunteBote[],
  uids: readonly string[],
  rango?: Rango,
): Importes | null {
  const personas = enOrden(uids);
  const validos = apuntesValidos(apuntes, rango);
  if (personas.length < 2 || !validos.length) return null;
  const puesto = aCero(personas);
  for (const { quien, cents } of validos) if (personas.includes(quien)) suma(puesto, quien, enteros(cents));
  return puesto;
}

export function resumen(
  apuntes: readonly ApunteBote[],
  uids: readonly string[],
  rango?: Rango,
): ResumenBote | null {
  const saldo = saldos(apuntes, uids, rango);
  if (!saldo) return null;
  const validos = apuntesValidos(apuntes, rango);
  return {
    n: validos.length,
    total: centimos(validos.reduce((total, { cents }) => total + enteros(cents), 0)),
    puesto: puestoPorPersona(apuntes, Object.keys(saldo), rango)!,
    saldos: saldo,
    deudas: deudas(saldo)!,
    desde: validos.map(({ iso }) => iso ?? '').sort(compara)[0]!,
  };
}

/** An entry made of what was typed; null when the amount, the payer or the day is missing. */
export function apunteNuevo({
  id = idNuevo('b'),
  iso = '',
  cents,
  quien = '',
  entre = [],
  que = '',
  cat = '',
}: Partial<ApunteBote>): ApunteBote | null {
  const importe = enteros(cents);
  if (importe <= 0 || !quien || !iso) return null;
  return { id, iso, cents: centimos(importe), quien, entre: enOrden(entre), que, cat };
}

const LIQUIDACION = 'liquidacion';
export const esLiquidacion = ({ cat }: Pick<ApunteBote, 'cat'>): boolean => cat === LIQUIDACION;

/**
 * What `de` pays `a` back. Its id names the debt: who, to whom, how much and after which expense. Two phones that
 * settle the same debt write the same entry.
 */
export function apunteLiquidacion(
  de: string,
  a: string,
  cents: number,
  iso: string,
  apuntes: readonly ApunteBote[] = [],
): ApunteBote | null {
  const gastos = apuntes.filter(
    apunte =>
      !esLiquidacion(apunte) && (apunte.quien === de || !apunte.entre?.length || apunte.entre.includes(de)),
  );
  const ultimo = gastos
    .map(apunte => `${apunte.iso}|${apunte.id}`)
    .sort(compara)
    .at(-1);
  const deuda = ['salda', de, a, enteros(cents), ultimo].join('|');
  let id = deuda;
  for (let vez = 2; apuntes.some(apunte => apunte.id === id); vez++) id = `${deuda}|${vez}`;
  return apunteNuevo({
    id,
    iso,
    cents: centimos(cents),
    quien: de,
    entre: [a],
    que: 'Liquidación',
    cat: LIQUIDACION,
  });
}
