// The text of a PDF statement: a line with the day, the concept over one or more lines, and the amount.

import { conceptoLimpio } from '../../dinero/finanzas/conceptoLimpio';
import { porFecha } from '../../listas';
import {
  aCentsTxt,
  aISOFecha,
  DIA,
  esSaldo,
  finalDeCuenta,
  finalDeIbanTapado,
  finalDeTarjeta,
  MENOS,
  MONTO,
  PIDE_FECHA,
  SIGNO,
} from './celdas';
import { conTitulos } from './pagina';
import type { Leido, MovimientoLeido } from './tipos';

const FECHA = '\\d{2}[/.-]\\d{2}[/.-]\\d{4}';
const ES_FECHA = new RegExp(`^${FECHA}$`);
const CIFRA = `${SIGNO}\\d{1,3}(?:\\.\\d{3})*,\\d{2}(?: ?${MENOS})?`;
const ES_IMPORTE_EUR = new RegExp(`^(${CIFRA})\\s*(?:EUR|€)$`, 'i');
/** A fee of nothing, or the empty one of two columns, before the amount or the balance. */
export const NADA = '0,00(?: ?(?:EUR|€))?';
/**
 * A whole row: its days, the concept, the amount and the balance; without this one, the amount stands in a column. A
 * loan's have no concept, and a table has tabs.
 */
const FILA = new RegExp(
  `^ *(${DIA}) +(?:(${DIA}) +)?(?! |${MONTO} )([^\\t\\n]*?\\S)(?: +(?:${NADA} +)?(${MONTO}) +(?:${NADA} +)?(${MONTO})| {2,}(${MONTO}))[ \\r]*$`,
  'gim',
);

/** An amount further than this from its day is not its own. */
const ALCANCE = 39;
const BASTAN = 3;

/** "1,234.56", where the whole text writes its amounts so. */
const conComas = (texto: string): string =>
  /\d,\d{2}(?!\d)/.test(texto)
    ? texto
    : texto.replace(/(?<![\d.,/])\d{1,3}(?:,?\d{3})*\.\d{2}(?![\d.])/g, cifra =>
        cifra.replace(/[.,]/g, marca => (marca === '.' ? ',' : '.')),
      );

/** Each cell on a line of its own. Some programs draw each word by itself, the currency too, and others a whole row. */
export const enLineas = (texto: string): string[] =>
  conTitulos(conComas(texto.replace(/\u00a0/g, ' ')))
    .replace(FILA, (_, ...celdas: (string | undefined)[]) => celdas.slice(0, 6).filter(Boolean).join('\n'))
    .replace(/(?<=\S) {2,}/g, '\n')
    .replace(/(\d,\d{2})[^\S\n]*\n[^\S\n]*(?=(?:EUR|€)[^\S\n]*(?:\n|$))/g, '$1 ')
    .split(/\r?\n/)
    .map(linea => linea.trim());

/**
 * Whether the text has days each followed by its amount, every one on a line of its own. In a quiet month one is
 * enough, under the number of an account and with the balance after it; a bill prints more amounts in a row.
 */
export function pareceExtractoPdf(texto: string): boolean {
  let pares = 0;
  let conSaldo = 0;
  let desdeFecha = ALCANCE + 1;
  const lineas = enLineas(texto);
  for (const [i, linea] of lineas.entries()) {
    desdeFecha++;
    if (ES_FECHA.test(linea)) {
      desdeFecha = 0;
    } else if (desdeFecha <= ALCANCE && ES_IMPORTE_EUR.test(linea)) {
      if (++pares === BASTAN) return true;
      const [saldo, otro] = [1, 2].map(n => ES_IMPORTE_EUR.test(lineas[i + n] ?? ''));
      if (saldo && !otro) conSaldo++;
      desdeFecha = ALCANCE + 1;
    }
  }
  // Else the only whole day may be that of the document.
  const sinAnio = lineas.some(linea => /^\d{2}[/.-]\d{2}$/.test(linea));
  return pares > 0 && conSaldo === pares && etiquetaDeCuenta(texto) !== '' && !sinAnio;
}

/** A Spanish IBAN has a fixed length: otherwise a word behind the number would be taken for part of it. */
const IBAN = /\b(?:ES\d{2}(?:\s?\d{4}){5}|[A-Z]{2}\d{2}(?:\s?[A-Z\d]{4}){4,7})\b/;

export function etiquetaDeCuenta(texto: string): string {
  const iban = IBAN.exec(texto)?.[0].replace(/\s/g, '');
  return iban ? `···${iban.slice(-4)}` : '';
}

export const bancoEn = (texto: string): string => (/santander/i.test(texto) ? 'Santander' : '');

/** Above its headings a bank may say whose movements they are; below them stand the accounts of others. */
export function cuentaEn(texto: string): string {
  const digitos = finalDeCuenta(texto) || finalDeIbanTapado(texto);
  return etiquetaDeCuenta(texto) || (digitos ? `···${digitos}` : '');
}

/** At the foot of every page, where no other one is named. */
export function cuentaDelPie(texto: string): string {
  const todos = texto.match(new RegExp(IBAN, 'g')) ?? [];
  return todos.length > 1 && new Set(todos).size === 1 ? etiquetaDeCuenta(texto) : '';
}

/** An amount that cannot be read, such as "(47,83 €)": what follows it is the balance. */
const OTRO_IMPORTE = /^[^\p{L}€]*\d,\d{2}(?:[^\p{L}\d]|[DH]\b)*(?:EUR|€)(?:\W|[DH]\b)*$/iu;

export function leerExtractoPdf(texto: string): Leido {
  const cuenta = etiquetaDeCuenta(texto);
  const movimientos: MovimientoLeido[] = [];
  const descartadas: string[] = [];
  let fecha: string | null = null;
  let trozos: string[] = [];

  const sinImporte = () => {
    if (fecha && trozos.length) descartadas.push(`${fecha} ${trozos.join(' ')}`);
  };

  const lineas = enLineas(texto).filter(Boolean);
  const encima = lineas
    .slice(
      0,
      lineas.findIndex(linea => ES_FECHA.test(linea)),
    )
    .join('\n');
  // A card's bill also names the account that pays it. That one would tell its balance.
  const tarjeta = !(cuenta && /\bsaldo\b/i.test(encima)) && finalDeTarjeta(encima);
  for (const linea of lineas) {
    if (ES_FECHA.test(linea) && !(fecha && PIDE_FECHA.test(trozos.at(-1) ?? ''))) {
      sinImporte();
      fecha = aISOFecha(linea);
      trozos = [];
      continue;
    }
    if (!fecha) continue;
    const importe = ES_IMPORTE_EUR.exec(linea)?.[1];
    if (!importe) {
      trozos.push(linea);
      if (!OTRO_IMPORTE.test(linea)) continue;
      sinImporte();
      fecha = null;
      continue;
    }
    const cents = aCentsTxt(importe);
    const detalle = trozos.join(' ').replace(/\s+/g, ' ').trim();
    if (cents && detalle && ![detalle, trozos.at(-1)!].some(esSaldo))
      movimientos.push({
        fecha,
        concepto: conceptoLimpio(detalle),
        detalle,
        cents,
        ...(cuenta && { cuenta }),
      });
    else descartadas.push([fecha, detalle, importe].filter(Boolean).join(' '));
    fecha = null;
  }
  sinImporte();

  movimientos.sort(porFecha);
  return {
    movimientos,
    descartadas,
    cabecera: [],
    cols: {},
    sep: null,
    desde: movimientos[0]?.fecha ?? null,
    hasta: movimientos.at(-1)?.fecha ?? null,
    pdf: true,
    banco: bancoEn(texto),
    cuenta,
    ...(tarjeta && { tarjeta }),
  };
}
