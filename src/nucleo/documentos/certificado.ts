// The two certificates that a bank issues about one account, as the text of their PDF: how much it held on a day,
// and everything that moved.

import type { Centimos } from '../tipos/dinero';
import {
  aCentsTxt,
  aISOFecha,
  diaEscrito,
  enMayusculas,
  finalDeCuenta,
  IMPORTE,
  importeEn,
  MENOS,
} from './extracto/celdas';
import type { MovimientoLeido } from './extracto/tipos';

export interface CertificadoSaldo {
  tipo: 'saldo';
  /** The last four characters: an IBAN is never kept whole. */
  iban: string;
  fecha: string;
  cents: Centimos;
}

export interface CertificadoMovimientos {
  iban: string;
  /** In the order of the document. */
  movimientos: MovimientoLeido[];
}

const limpio = (texto: string): string => enMayusculas(texto).replace(/\s+/g, ' ');

export const esCertificadoSaldo = (texto: string): boolean => limpio(texto).includes('CERTIFICADO DE SALDO');

export function esCertificadoMovimientos(texto: string): boolean {
  const t = limpio(texto);
  return t.includes('MOVIMIENTOS DE TU CUENTA') || (t.includes('FECHA OPERACION') && /F\. ?VALOR/.test(t));
}

export function ibanCorto(texto: string): string {
  for (const [tira] of texto.matchAll(/\b[A-Z]{2}\d{2}[\d ]{10,40}/g)) {
    const iban = tira.replaceAll(' ', '');
    if (iban.length >= 15 && iban.length <= 34) return iban.slice(-4);
  }
  return finalDeCuenta(texto);
}

/** A line that is wholly a day such as "12 sept 2026". */
export function fechaLarga(linea: string): string | null {
  const partes = /^(\d{1,2})\s+([a-záéíóú]+)\.?\s+(\d{4})$/.exec(linea.trim().toLowerCase());
  return partes && diaEscrito(partes[1]!, partes[2]!, partes[3]!);
}

export function leerCertificadoSaldo(texto: string): CertificadoSaldo | null {
  if (!esCertificadoSaldo(texto)) return null;
  // A date may go on in the next line.
  const t = texto.replace(/\s+/g, ' ').replace(/(\d-) (?=\d)/g, '$1');
  const importe = new RegExp(`de ?:? ?(${MENOS}?[\\d.,]+) ?(?:EUR|€)`, 'i').exec(t)?.[1];
  const cents = aCentsTxt(importe);
  const ceroEscrito = /^[.,]*0[0.,]*$/.test(importe ?? '');
  if (cents === null || (cents === 0 && !ceroEscrito)) return null;
  const fecha =
    aISOFecha(/fecha de (\d{2}-\d{2}-\d{4})/i.exec(t)?.[1]) ??
    aISOFecha(/fecha de (\d{4}-\d{2}-\d{2})/i.exec(t)?.[1]);
  return fecha ? { tipo: 'saldo', iban: ibanCorto(texto), fecha, cents } : null;
}

/** The symbol is required, but a euro sign badly encoded is another character. */
const ES_IMPORTE = new RegExp(`^${IMPORTE}\\s*(?:€|EUR|[^\\w\\s.,−–-])$`, 'iu');

/** The concept and the amount come this many lines after the day, at most. */
const ALCANCE = 7;

export function leerCertificadoMovimientos(texto: string): CertificadoMovimientos {
  const lineas = texto.split('\n').map(linea => linea.trim());
  const movimientos: MovimientoLeido[] = [];
  for (let i = 0; i < lineas.length; i++) {
    const fecha = fechaLarga(lineas[i]!);
    if (!fecha) continue;
    const concepto: string[] = [];
    for (let k = i + 1; k <= i + ALCANCE && k < lineas.length; k++) {
      const linea = lineas[k]!;
      if (!linea || /^f\.\s*valor/i.test(linea)) continue;
      if (fechaLarga(linea)) break;
      if (!ES_IMPORTE.test(linea)) {
        concepto.push(linea);
        continue;
      }
      const cents = importeEn(linea);
      if (cents !== null && concepto.length) {
        movimientos.push({ fecha, concepto: concepto.join(' ').replace(/\s+/g, ' '), cents });
        i = k;
      }
      break;
    }
  }
  return { iban: ibanCorto(texto), movimientos };
}

/** The one account that a document speaks of; null rather than a guess between two. */
export function cuentaDelCertificado<C extends { nombre?: string; iban?: string }>(
  { iban }: { iban?: string },
  cuentas: readonly C[],
): C | null {
  if (!iban) return null;
  const coinciden = cuentas.filter(c => c.iban?.endsWith(iban) || c.nombre?.includes(iban));
  return coinciden.length === 1 ? coinciden[0]! : null;
}
