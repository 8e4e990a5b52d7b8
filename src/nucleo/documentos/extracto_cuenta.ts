// The statement of a Trade Republic cash account, as the text of its PDF.

import { diaEscrito, enMayusculas, IMPORTE, importeEn, lineasLlenas, MENOS } from './extracto/celdas';
import { conSaldos, type ExtractoCuenta, type FilaConSaldo } from './extracto/saldos';

export type { ExtractoCuenta } from './extracto/saldos';

export function esExtractoCuenta(texto: string): boolean {
  const limpio = enMayusculas(texto);
  return (
    limpio.includes('TRANSACCIONES DE CUENTA') ||
    (limpio.includes('RESUMEN DE ESTADO DE CUENTA') && limpio.includes('BALANCE FINAL'))
  );
}

/** A text that is wholly a short date: "01 ago 2026". */
export function fechaTR(txt: string): string {
  const partes = /^(\d{1,2})\s+([a-z]{3,4})\.?\s+(\d{4})$/.exec(enMayusculas(txt).trim().toLowerCase());
  return (partes && diaEscrito(partes[1]!, partes[2]!, partes[3]!)) ?? '';
}

function periodo(limpio: string): [string, string] {
  const dia = '(\\d{1,2} [A-Z]{3,4}\\.? \\d{4})';
  const partes = new RegExp(`${dia}\\s*${MENOS}\\s*${dia}`).exec(limpio);
  return [fechaTR(partes?.[1] ?? ''), fechaTR(partes?.[2] ?? '')];
}

const RESUMEN = 200;

/** What the summary prints under "BALANCE FINAL": opening balance, total in, total out, closing balance. */
function cifrasDelResumen(limpio: string): string[] {
  for (const titulo of limpio.matchAll(/BALANCE FINAL\s+/g)) {
    const inicio = titulo.index + titulo[0].length;
    const cierre = limpio.slice(inicio, inicio + RESUMEN + 5).search(/\n[A-Z]{4}/);
    if (cierre >= 0 || inicio + RESUMEN >= limpio.length)
      return (
        limpio.slice(inicio, cierre < 0 ? undefined : inicio + cierre).match(new RegExp(IMPORTE, 'g')) ?? []
      );
  }
  return [];
}

const ES_IMPORTE = new RegExp(`^${IMPORTE}\\s*€?$`);
const ES_TITULO = /^\p{Lu}[\p{Lu}\s]{9,}$/u;

/** In a narrow column the year falls on a line of its own. */
const ANIO_DEBAJO = /^(\d{1,2} [a-z]{3,4}\.?)\n(?=\d{4}$)/gim;

function* filas(texto: string): Generator<FilaConSaldo> {
  const lineas = lineasLlenas(texto).join('\n').replace(ANIO_DEBAJO, '$1 ').split('\n');
  // A shop may be in capitals too, but its amount follows.
  const esTitulo = (k: number) =>
    ES_TITULO.test(lineas[k]!) &&
    !ES_IMPORTE.test(lineas.slice(k, k + 4).find(linea => !ES_TITULO.test(linea)) ?? '');
  for (let i = 0; i < lineas.length; i++) {
    const fecha = fechaTR(lineas[i]!);
    if (!fecha) continue;
    const importes: string[] = [];
    const textos: string[] = [];
    let k = i + 1;
    for (; k < lineas.length && importes.length < 2; k++) {
      const linea = lineas[k]!;
      if (fechaTR(linea) || esTitulo(k)) break;
      (ES_IMPORTE.test(linea) ? importes : textos).push(linea);
    }
    const [cents, balance] = importes.map(importeEn);
    if (typeof cents !== 'number' || typeof balance !== 'number') continue;
    yield { fecha, texto: textos.join(' · '), cents, balance };
    i = k - 1;
  }
}

/** Null for any other text. What the document does not say is left empty. */
export function leerCuenta(texto: string): ExtractoCuenta | null {
  if (!esExtractoCuenta(texto)) return null;
  const limpio = enMayusculas(texto);
  const iban = /IBAN[^A-Z\d]{0,4}([A-Z]{2}\d{2}[A-Z\d]{8,28})/.exec(limpio)?.[1] ?? '';
  const [desde, hasta] = periodo(limpio);
  const cifras = cifrasDelResumen(limpio);
  return conSaldos(filas(texto), {
    desde,
    hasta,
    iban,
    saldoInicial: cifras.length >= 4 ? importeEn(cifras[0]) : null,
    saldoFinal: cifras.length >= 4 ? importeEn(cifras[3]) : null,
    mes: hasta.slice(0, 7),
  });
}
