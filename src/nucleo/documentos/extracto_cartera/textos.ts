// How the broker writes days and figures.

import { redondea } from '../../dinero/finanzas/importes';
import { type Centimos, centimos } from '../../tipos/dinero';
import { aISOFecha, diaEscrito } from '../extracto/celdas';

export const ISIN = '[A-Z]{2}[A-Z\\d]{9}\\d';
export const ES_ISIN = new RegExp(`^${ISIN}$`);

/** Plain blanks, and each day on one line even when the page cut it before its year. */
export const normalizar = (texto: string): string =>
  texto
    .replace(/[\u00a0\u202f\u2009]/g, ' ')
    .replace(/\r/g, '')
    .replace(/[ \t]+/g, ' ')
    .replace(/(\d{1,2} [a-zñ]{3,4}\.?)(\s+)(?=\d{4})/gi, (todo, dia: string, hueco: string) =>
      hueco.includes('\n') ? `${dia} ` : todo,
    );

/** A text that is wholly a day: "31.03.2026" or "03 ene 2025". */
export function aISO(txt: string): string | null {
  const texto = txt.trim().toLowerCase();
  if (/^\d{1,2}[./]\d{1,2}[./]\d{4}$/.test(texto)) return aISOFecha(texto);
  const partes = /^(\d{1,2}) ([a-zñ]{3,4})\.? (\d{4})$/.exec(texto);
  return partes && diaEscrito(partes[1]!, partes[2]!, partes[3]!);
}

const CIFRA = /[-−–]?(?:\d{1,3}(?:\.\d{3})*,\d{2}|\d+,\d{2}|\d+(?:\.\d+)?)/;

/** The first amount of the text. A point is always a thousands mark here. */
export function aCents(txt: string): Centimos | null {
  const cifra = CIFRA.exec(txt)?.[0];
  if (!cifra) return null;
  return centimos(redondea(Number(cifra.replaceAll('.', '').replace(',', '.').replace(/[−–]/, '-')) * 100));
}

/** Units above 0. A point is the decimal mark here. */
export function aNumero(txt: string): number | null {
  const n = Number(txt.trim().replace(',', '.') || Number.NaN);
  return Number.isFinite(n) && n > 0 ? n : null;
}
