// The cloud documents keep the type of each value beside it.

import { esObjeto } from '../mapa';

export type ValorNube =
  | { nullValue: null }
  | { booleanValue: boolean }
  | { integerValue: string }
  | { doubleValue: number }
  | { stringValue: string }
  | { arrayValue: { values?: ValorNube[] } }
  | { mapValue: { fields?: Record<string, ValorNube> } };

export function aValor(v: unknown, dentroDeArray = false): ValorNube {
  if (typeof v === 'boolean') return { booleanValue: v };
  if (typeof v === 'string') return { stringValue: v };
  // `BigInt` writes the great ones in full, where `String` says "1e+21". A document with one beyond 64 bits is refused.
  if (Number.isInteger(v) && Math.abs(v as number) < 2 ** 63)
    return { integerValue: String(BigInt(v as number)) };
  if (Number.isFinite(v)) return { doubleValue: v as number };
  if (Array.isArray(v)) {
    if (dentroDeArray) throw new Error('Firestore no admite arrays anidados');
    return { arrayValue: { values: v.map(x => aValor(x, true)) } };
  }
  return esObjeto(v) ? { mapValue: { fields: aCampos(v) } } : { nullValue: null };
}

export const aCampos = (datos: Record<string, unknown>): Record<string, ValorNube> =>
  Object.fromEntries(Object.entries(datos).map(([nombre, v]) => [nombre, aValor(v)]));

/** The plain value of whatever the cloud holds: others write there too. */
export function deValor(v: unknown): unknown {
  if (!esObjeto(v) || 'nullValue' in v) return null;
  if ('booleanValue' in v) return v.booleanValue;
  if ('integerValue' in v) return Number(v.integerValue);
  if ('doubleValue' in v) return v.doubleValue;
  if ('stringValue' in v) return v.stringValue;
  if ('timestampValue' in v) return v.timestampValue;
  if ('arrayValue' in v) {
    const { values } = (esObjeto(v.arrayValue) ? v.arrayValue : {}) as { values?: unknown };
    return Array.isArray(values) ? values.map(deValor) : [];
  }
  if ('mapValue' in v) return deCampos(esObjeto(v.mapValue) ? v.mapValue.fields : undefined);
  return null;
}

/** Nobody's data: whoever copies such a record would hand it another prototype, and whoever reads it as a text would fail. */
const AJENOS = ['__proto__', 'toString', 'valueOf'];

export const deCampos = (campos: unknown): Record<string, unknown> =>
  Object.fromEntries(
    Object.entries(esObjeto(campos) ? campos : {}).flatMap(([nombre, v]) =>
      AJENOS.includes(nombre) ? [] : [[nombre, deValor(v)]],
    ),
  );
