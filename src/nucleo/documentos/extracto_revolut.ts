// The statement in euros that Revolut exports as a PDF. Only its current account is read: payments sent back and
// pockets do not move that balance.

import { centimos } from '../tipos/dinero';
import { diaEscrito, enMayusculas, importeEn, lineasLlenas, MENOS } from './extracto/celdas';
import { conSaldos, type ExtractoCuenta, type FilaConSaldo } from './extracto/saldos';

export function esExtractoRevolut(texto: string): boolean {
  const limpio = enMayusculas(texto);
  return limpio.includes('REVOLUT BANK') && limpio.includes('TRANSACCIONES DE LA CUENTA');
}

/** A line that is wholly a short date: "27 sept 2026". */
export function fechaRevolut(linea: string): string {
  const partes = /^(\d{1,2})\s+([a-z]{3,4})\.?\s+(\d{4})$/.exec(linea.trim().toLowerCase());
  return (partes && diaEscrito(partes[1]!, partes[2]!, partes[3]!)) ?? '';
}

/** The first "28 de enero de 2024" of a text. */
function fechaLargaDe(texto: string): string {
  const partes = /(\d{1,2}) DE ([A-Z]+) DE (\d{4})/.exec(enMayusculas(texto));
  return (partes && diaEscrito(partes[1]!, partes[2]!, partes[3]!)) ?? '';
}

const ES_EUROS = new RegExp(`^${MENOS}?\\d[\\d.]*,\\d{2}\\s*€$`);
const enEuros = (linea: string | undefined): boolean => ES_EUROS.test(linea ?? '');

const DESCRIPCION_MAXIMA = 4;

/** The lines of the current account's section, its title first. */
function seccion(lineas: readonly string[]): { titulo: boolean; tramo: readonly string[] } {
  const inicio = lineas.findIndex(linea => /^transacciones de la cuenta/i.test(linea));
  const desde = Math.max(0, inicio);
  const fin = lineas.findIndex((linea, i) => i > inicio && /^(?:revertidas|transacciones de )/i.test(linea));
  return { titulo: inicio >= 0, tramo: lineas.slice(desde, fin < 0 ? undefined : fin) };
}

/** "Transacciones de la cuenta desde el 1 de enero de 2024 al 31 de enero de 2024", over two lines at most. */
function periodo(titulo: string): [string, string] {
  const desde = titulo.indexOf('desde el ');
  const al = titulo.indexOf(' al ', desde + 9);
  return desde < 0 || al < 0
    ? ['', '']
    : [fechaLargaDe(titulo.slice(desde, al)), fechaLargaDe(titulo.slice(al))];
}

function* filas(lineas: readonly string[]): Generator<FilaConSaldo> {
  const abre = (i: number) => !!fechaRevolut(lineas[i] ?? '') && !!fechaRevolut(lineas[i + 1] ?? '');
  for (let i = 0; i < lineas.length; i++) {
    if (!abre(i)) continue;
    const fecha = fechaRevolut(lineas[i]!);
    const descripcion: string[] = [];
    let k = i + 2;
    while (k < lineas.length && descripcion.length < DESCRIPCION_MAXIMA && !enEuros(lineas[k]) && !abre(k))
      descripcion.push(lineas[k++]!);
    const cents = enEuros(lineas[k]) ? importeEn(lineas[k]) : null;
    const balance = enEuros(lineas[k + 1]) ? importeEn(lineas[k + 1]) : null;
    if (cents === null || balance === null) continue;
    i = k + 1;
    // The details that follow belong to the row too.
    let referencia = '';
    for (let d = i + 1; d < lineas.length && !abre(d) && !referencia; d++)
      referencia = /^referencia:(.*)$/i.exec(lineas[d]!)?.[1]?.trim() ?? '';
    const texto = [descripcion.join(' '), referencia].filter(Boolean).join(' · ').replace(/\s+/g, ' ');
    yield { fecha, texto: texto || 'Movimiento', cents: centimos(Math.abs(cents)), balance };
  }
}

/** Null for any other text. */
export function leerRevolut(texto: string): ExtractoCuenta | null {
  if (!esExtractoRevolut(texto)) return null;
  const lineas = lineasLlenas(texto);
  const iban = lineas.find(linea => /^[A-Z]{2}\d{2}[A-Z\d]{10,30}$/.test(linea)) ?? '';
  const resumen = lineas.findIndex(linea => /^cuenta \(/i.test(linea));
  const cifras = resumen < 0 ? [] : lineas.slice(resumen + 1, resumen + 5);
  const conResumen = cifras.length === 4 && cifras.every(enEuros);
  const { titulo, tramo } = seccion(lineas);
  const [desde, hasta] = titulo ? periodo(tramo.slice(0, 2).join(' ')) : ['', ''];
  return {
    ...conSaldos(filas(tramo), {
      desde,
      hasta,
      iban,
      saldoInicial: conResumen ? importeEn(cifras[0]) : null,
      saldoFinal: conResumen ? importeEn(cifras[3]) : null,
      mes: desde.slice(0, 7) === hasta.slice(0, 7) ? hasta.slice(0, 7) : '',
    }),
    banco: 'Revolut',
  };
}
