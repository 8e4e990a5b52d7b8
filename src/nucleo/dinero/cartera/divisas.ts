// Currencies: the euro is the pivot of every conversion, at the rates of the stored quotes.

import { propio } from '../../listas';
import { type Centimos, type Cotizacion, centimos } from '../../tipos/dinero';
import { redondea } from '../finanzas/importes';
import { cifra } from './operaciones';

export type Cotizaciones = Record<string, Cotizacion> | null | undefined;

/** Markets that quote in the hundredth part: pence are not pounds. */
const CENTESIMAS: Record<string, string> = { GBp: 'GBP', GBX: 'GBP', ZAc: 'ZAR', ILA: 'ILS' };

/** What people write for the commonest ones. */
const POR_SU_NOMBRE: readonly (readonly [codigo: string, nombres: RegExp])[] = [
  ['EUR', /^(?:€|euros?)?$/i],
  ['USD', /^(?:\$|us\$|d[oó]lar(?:es)?)$/i],
  ['GBP', /^(?:£|libras?)$/i],
];

/** A currency as typed or quoted, as its code. */
export function codigoDivisa(divisa: string | null | undefined): string {
  const texto = (divisa ?? '').trim();
  return POR_SU_NOMBRE.find(([, nombres]) => nombres.test(texto))?.[0] ?? texto.toUpperCase();
}

/** A quote's price and its currency, out of hundredths. */
export function precioDe(
  cents: number,
  moneda: string | null | undefined,
): { cents: number; moneda: string | null } {
  const entera = propio(CENTESIMAS, (moneda ?? '').trim());
  return entera ? { cents: cents / 100, moneda: entera } : { cents, moneda: moneda ?? null };
}

/** How many units of that currency one euro buys. */
function cambioDe(divisa: string, cotizaciones: Cotizaciones): number | null {
  if (divisa === 'EUR') return 1;
  const par = propio(cotizaciones, `EUR${divisa}=X`);
  const [exacto, redondo] = [cifra(par?.valor), cifra(par?.cents) / 100];
  return exacto > 0 ? exacto : redondo > 0 ? redondo : null;
}

export function aDivisa(
  cents: number | null | undefined,
  de: string | null | undefined,
  a: string | null | undefined,
  cotizaciones: Cotizaciones,
): Centimos | null {
  if (cents == null) return null;
  const [desde, hasta] = [codigoDivisa(de), codigoDivisa(a)];
  if (!de || desde === hasta) return centimos(cents);
  const [entra, sale] = [cambioDe(desde, cotizaciones), cambioDe(hasta, cotizaciones)];
  return entra && sale ? centimos(redondea((cents * sale) / entra)) : null;
}

/** In euros where the rate is known; else the amount as it stands. */
export const enEurosOTalCual = (
  cents: number,
  de: string | null | undefined,
  cotizaciones: Cotizaciones,
): Centimos => aDivisa(cents, de, 'EUR', cotizaciones) ?? centimos(cents);
