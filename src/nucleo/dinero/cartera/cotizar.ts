// Which quotes the portfolio needs, what of an answer from outside is taken, and how old the prices are.

import { difDias } from '../../fechas';
import { type Lista, presentes, propio } from '../../listas';
import type { Cotizacion, Posicion } from '../../tipos/dinero';
import { type Cotizaciones, codigoDivisa, precioDe } from './divisas';

/** The exchange pairs without which these positions cannot be told in euros. */
export function divisasQueFaltan(posiciones: Lista<Posicion>, cotizaciones: Cotizaciones): string[] {
  const codigos = presentes(posiciones)
    .filter(pos => !pos.cerrada)
    .flatMap(pos => {
      const cotizacion = propio(cotizaciones, pos.simbolo ?? '');
      return [precioDe(0, cotizacion?.moneda).moneda, pos.divisa].map(codigoDivisa);
    });
  return [...new Set(codigos.filter(codigo => codigo !== 'EUR'))].map(codigo => `EUR${codigo}=X`);
}

const esDia = (valor: unknown): valor is string =>
  typeof valor === 'string' && /^\d{4}-\d{2}-\d{2}/.test(valor);
const esCifra = (valor: unknown): valor is number => typeof valor === 'number' && Number.isFinite(valor);

/** A quote as it came, or null when it has no price. */
export function leerCotizacion(valor: unknown, hoy: string): Cotizacion | null {
  const { cents, valor: exacto, cuando, moneda } = (valor ?? {}) as Record<string, unknown>;
  if (!esCifra(cents) || cents < 0) return null;
  return {
    // Funds have four decimals, and some coins cost millionths of a euro: only the noise of the product goes.
    cents: esCifra(exacto) ? Number((exacto * 100).toPrecision(12)) : cents,
    ...(esCifra(exacto) && { valor: exacto }),
    cuando: esDia(cuando) ? cuando : hoy,
    moneda: typeof moneda === 'string' && moneda ? moneda : null,
  };
}

/** The daily prices of an answer; what is none is left out. */
export const leerHistorico = (serie: unknown): NonNullable<Cotizacion['historico']> =>
  (Array.isArray(serie) ? serie : []).flatMap(punto => {
    const { iso, cents } = (punto ?? {}) as Record<string, unknown>;
    return esDia(iso) && esCifra(cents) ? [{ iso: iso.slice(0, 10), cents }] : [];
  });

export interface Frescura {
  simbolos: string[];
  /** Those without any price. */
  faltan: string[];
  /** Day of the oldest price. */
  ultima: string | null;
  dias: number | null;
}
export function frescura(posiciones: Lista<Posicion>, cotizaciones: Cotizaciones, hoy: string): Frescura {
  const simbolos = presentes(posiciones).flatMap(({ cerrada, simbolo }) =>
    !cerrada && simbolo ? [simbolo] : [],
  );
  const precio = (simbolo: string) => propio(cotizaciones, simbolo);
  const faltan = simbolos.filter(simbolo => (precio(simbolo)?.cents ?? null) === null);
  const dias = simbolos
    .filter(simbolo => !faltan.includes(simbolo))
    .flatMap(simbolo => precio(simbolo)?.cuando?.slice(0, 10) || [])
    .sort();
  const ultima = dias[0] ?? null;
  return {
    simbolos: [...new Set(simbolos)],
    faltan,
    ultima,
    dias: ultima === null ? null : difDias(ultima, hoy),
  };
}
