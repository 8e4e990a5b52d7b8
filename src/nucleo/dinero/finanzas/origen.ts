// Where movements come from, the names an account goes by, and the signature of a set.

import { type Lista, porClave, presentes, propio } from '../../listas';
import { compara } from '../../orden';
import type {
  BancoConCuentas,
  Centimos,
  Cuenta,
  Documento,
  Movimiento,
  Origen,
  Saldos,
} from '../../tipos/dinero';
import { enCents, suma } from './importes';

/** Strongest first. */
export const PRELACION: readonly Origen[] = ['banco', 'extracto', 'ticket', 'captura', 'mano'];

export function origenDe(m: Movimiento | null | undefined): Origen {
  if (m?.origen) return m.origen;
  if (m?.delBanco) return 'banco';
  return m?.provisional || m?.deCaptura ? 'captura' : 'mano';
}

export const loDiceElBanco = (m: Movimiento): boolean => ['banco', 'extracto'].includes(origenDe(m));

/** The last day that the bank has told of: what should have come later may well have. */
export const ultimoDelBanco = (movimientos: Lista<Movimiento>): string =>
  presentes(movimientos).reduce((dia, m) => (m.fecha > dia && loDiceElBanco(m) ? m.fecha : dia), '');

const rango = (m: Movimiento): number => PRELACION.indexOf(origenDe(m));

/** The movement whose source is stronger; on equal sources, the first. */
export const mandaMas = <M extends Movimiento>(a: M, b: M): M => (rango(a) <= rango(b) ? a : b);

export function porOrigen(movimientos: Lista<Movimiento>): Record<string, { n: number; cents: Centimos }> {
  const grupos = porClave(presentes(movimientos), origenDe);
  return Object.fromEntries(
    [...grupos].map(([origen, movs]) => [
      origen,
      { n: movs.length, cents: suma(movs, m => Math.abs(enCents(m.cents))) },
    ]),
  );
}

export type CuentaOBanco = Cuenta | BancoConCuentas;

const conPrefijo = (cuentas: Lista<CuentaOBanco>): { cuenta: Cuenta; prefijo: string }[] =>
  presentes(cuentas).flatMap(entrada =>
    'cuentas' in entrada
      ? presentes(entrada.cuentas).map(cuenta => ({ cuenta, prefijo: entrada.nombre ?? '' }))
      : [{ cuenta: entrada, prefijo: '' }],
  );

/** The accounts themselves, those of an older bank entry included. */
export const cuentasPlanas = (cuentas: Lista<CuentaOBanco>): Cuenta[] =>
  conPrefijo(cuentas).map(({ cuenta }) => cuenta);

const ibanDe = (cuenta: Cuenta): string => (cuenta.iban ?? '').replace(/\s/g, '');

/** The last four digits by which a bank names the account, or nothing. */
export const finalDeIban = (cuenta: Cuenta): string => /\d{4}$/.exec(ibanDe(cuenta))?.[0] ?? '';

export type Alias = ReadonlyMap<string, string>;

/** Every name an account is known by, to its id. A later account wins a shared name. */
export function aliasDeCuentas(cuentas: Lista<CuentaOBanco>): Alias {
  const alias = new Map<string, string>();
  for (const { cuenta, prefijo } of conPrefijo(cuentas)) {
    const { id, nombre } = cuenta;
    if (!id) continue;
    alias.set(id, id);
    if (nombre) alias.set(nombre, id).set(`${prefijo} ${nombre}`.trim(), id);
    const iban = ibanDe(cuenta);
    if (iban.length >= 4) alias.set(iban, id).set(`···${iban.slice(-4)}`, id);
  }
  return alias;
}

export const idDeCuenta = <T extends string | null | undefined>(cuenta: T, alias: Alias): T | string =>
  cuenta ? (alias.get(cuenta) ?? cuenta) : cuenta;

/** What would be left hanging if the account went. */
export const loQueCuelga = (
  {
    movimientos,
    saldos,
    documentos,
  }: { movimientos?: Lista<Movimiento>; saldos?: Saldos | null; documentos?: Lista<Documento> },
  id: string,
): { movimientos: number; saldos: number; documentos: number } => ({
  movimientos: presentes(movimientos).filter(m => m.cuenta === id).length,
  saldos: propio(saldos, id)?.length ?? 0,
  documentos: presentes(documentos).filter(d => d.cuenta === id).length,
});

/**
 * Signature of a set of texts, whatever their order. It is stored inside the keys of dismissed alerts, so it
 * must never change.
 */
export function firmaCorta(cosas: Lista<unknown>): string {
  const textos = [...new Set((cosas ?? []).map(x => String(x ?? '')))].sort(compara);
  let h = 5381;
  const unidos = textos.join('|');
  for (let i = 0; i < unidos.length; i++) h = (((h * 33) >>> 0) ^ unidos.charCodeAt(i)) >>> 0;
  return `${textos.length}-${h.toString(36)}`;
}
