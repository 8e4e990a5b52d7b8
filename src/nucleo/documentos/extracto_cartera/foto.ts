// The snapshot: what the broker holds for you on one day, at that day's prices.

import type { Centimos } from '../../tipos/dinero';
import { aCents, aISO, aNumero, ISIN, normalizar } from './textos';

export interface PosicionFoto {
  isin: string;
  nombre: string;
  unidades: number;
  precioCents: Centimos;
  valorCents: Centimos | null;
  fecha: string | null;
}

/** A figure that the document does not state is null, never 0. */
export interface FotoBroker {
  posiciones: PosicionFoto[];
  descartadas: string[];
  fecha: string | null;
  /** How many positions the document says that it has. */
  declaradas: number | null;
  totalDeclarado: Centimos | null;
  efectivoCents: Centimos | null;
  totalCents: Centimos | null;
  /** Whether all that were declared were read. */
  cuadra: boolean | null;
}

const LINEA_ISIN = new RegExp(`^ISIN: ?(${ISIN})$`);
const UNIDADES = /^([\d.,]+) ?unidades ?(.*)$/;
const ES_CIFRA = /^[\d.]+,\d{2}$/;
const ARRIBA = 5;
const ABAJO = 6;

const esIsin = (linea: string | undefined): boolean => linea === undefined || LINEA_ISIN.test(linea);

/** "12,5 unidades Acme", which a line break may have cut after the number. */
const unidadesEn = (lineas: readonly string[], i: number): RegExpExecArray | null =>
  UNIDADES.exec(lineas[i]!) ?? UNIDADES.exec(`${lineas[i]} ${lineas[i + 1] ?? ''}`);

/** They stand above the ISIN. */
function unidadesYNombre(
  lineas: readonly string[],
  ancla: number,
): { unidades: number | null; nombre: string } {
  for (let i = ancla - 1; i >= ancla - ARRIBA && !esIsin(lineas[i]); i--) {
    const [, cifra, resto] = unidadesEn(lineas, i) ?? [];
    if (!cifra) continue;
    const debajo = lineas[i + 1] === 'unidades' ? lineas[i + 2] : lineas[i + 1];
    const nombre = resto?.trim() || debajo || '';
    return { unidades: aNumero(cifra.replaceAll('.', '')), nombre: esIsin(nombre) ? '' : nombre };
  }
  return { unidades: null, nombre: '' };
}

/** They stand below the ISIN, before the next position, with the day between them. */
function precioYValor(lineas: readonly string[], ancla: number) {
  let fecha: string | null = null;
  const cifras: (Centimos | null)[] = [];
  for (let i = ancla + 1; i <= ancla + ABAJO && cifras.length < 2; i++) {
    if (esIsin(lineas[i]) || unidadesEn(lineas, i)) break;
    if (ES_CIFRA.test(lineas[i]!)) cifras.push(aCents(lineas[i]!));
    else fecha = aISO(lineas[i]!) ?? fecha;
  }
  return { precioCents: cifras[0] ?? null, valorCents: cifras[1] ?? null, fecha };
}

export function leerCartera(texto: string): FotoBroker {
  const limpio = normalizar(texto);
  const lineas = limpio.split('\n').map(linea => linea.trim());
  const posiciones: PosicionFoto[] = [];
  const descartadas: string[] = [];
  for (const [i, linea] of lineas.entries()) {
    const isin = LINEA_ISIN.exec(linea)?.[1];
    if (!isin) continue;
    const { unidades, nombre } = unidadesYNombre(lineas, i);
    const { precioCents, ...resto } = precioYValor(lineas, i);
    if (unidades === null || precioCents === null) descartadas.push(linea);
    else posiciones.push({ isin, nombre: nombre || isin, unidades, precioCents, ...resto });
  }

  const [, cuantas, total] =
    /N[ÚU]MERO DE POSICIONES: ?(\d+)(?:\s+(\d[\d.,]*)\s*EUR)?/i.exec(limpio.normalize('NFC')) ?? [];
  // The figure stands on the line of its label or opens the next one. The pattern takes in the labels without any,
  // so that no stretch is read twice.
  const cifraTras = (etiqueta: string, moneda: string) => {
    const patron = new RegExp(`\\b${etiqueta}\\b[^\\d\\n]*(?:\\n\\s*)?(?:(\\d[\\d.,]*)${moneda})?`, 'gi');
    for (const [, cifra] of limpio.matchAll(patron)) if (cifra) return aCents(cifra);
    return null;
  };
  const declaradas = cuantas ? Number(cuantas) : null;
  return {
    posiciones,
    descartadas,
    fecha: aISO(/a (\d\d\.\d\d\.\d{4})/.exec(limpio)?.[1] ?? ''),
    declaradas,
    totalDeclarado: total ? aCents(total) : null,
    efectivoCents: cifraTras('EFECTIVO', ''),
    totalCents: cifraTras('TOTAL', '\\s*EUR'),
    cuadra: declaradas === null ? null : declaradas === posiciones.length,
  };
}
