// What is left of the wording of a bank once card numbers, fees and references are gone.

import { conMemoria } from './concepto';

/** Each is removed once, in this order. */
const SOBRAS = [
  /,?\s*TARJETA\s+[\dX*]{8,}\s*,?/i,
  /,?\s*TARJ\.?\s*:?\*?\d{4}[\dX*]*\s*,?/i,
  /,?\s*COMISION\s+\d+,\d{2}/i,
  /(?<![\p{L}\p{N}])N[ºo]\s*RECIBO\s+[\d\s]+[\p{L}\p{N}]*/iu,
  /(?<![\p{L}\p{N}])REF\.?\s*MANDATO\s+[\p{L}\p{N}-]+\s*,?\s*(?:DE(?![\p{L}\p{N}]))?/iu,
];

const COMPRA =
  /^(?:(ANUL )?COMPRA(?: INTERNET| TARJ\.?)?(?: EN)?|PAGO MOVIL EN|TRANSACCION CONTACTLESS EN) (.+)$/i;

/** A country code and a payment reference, which always has some digit: "ES ABCD1234". */
const REFERENCIA = / [A-Z]{2} (?=[A-Za-z]*\d)[A-Za-z\d]{8,}$/;

const enUnaLinea = (texto: string): string => texto.replace(/\s+/g, ' ').trim();

function tienda(texto: string): string {
  const partes = texto
    .split(',')
    .map(parte => parte.trim())
    .filter(Boolean);
  const ultima = partes.at(-1) ?? '';
  const esPoblacion = partes.length > 1 && ultima.length <= 24 && !/\d{3}/.test(ultima);
  return partes
    .slice(0, esPoblacion ? -1 : undefined)
    .join(', ')
    .replace(REFERENCIA, '')
    .trim();
}

/** Never empty unless the concept was blank. */
export const conceptoLimpio = conMemoria(concepto => {
  const limpio = enUnaLinea(SOBRAS.reduce((texto, sobra) => texto.replace(sobra, ' '), enUnaLinea(concepto)))
    .replace(/ ?,(?: ?,)*/g, ',')
    .replace(/[, ]+$/, '');
  const compra = COMPRA.exec(limpio);
  if (!compra) return limpio || concepto.trim();
  return (compra[1] ? 'Devolución ' : '') + (tienda(compra[2]!) || limpio);
});
