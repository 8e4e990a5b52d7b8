// Dates and amounts as Spanish documents write them. What cannot be read is null, never a guess.

import { diasDelMes } from '../finanzas/calendario';
import { aCents } from '../finanzas/importes';
import type { Centimos } from '../tipos/dinero';

const ANIO_DELANTE = /^(?<anio>\d{4})[-/](?<mes>\d{1,2})[-/](?<dia>\d{1,2})/;
const DIA_DELANTE = /^(?<dia>\d{1,2})[-/.](?<mes>\d{1,2})[-/.](?<anio>\d{2,4})/;

/** The day that the text begins with, if the calendar has it; what follows (a time, say) is ignored. */
export function aISOFecha(txt: unknown): string | null {
  const texto = String(txt ?? '').trim();
  const partes = (ANIO_DELANTE.exec(texto) ?? DIA_DELANTE.exec(texto))?.groups;
  if (!partes) return null;
  const { anio = '', mes = '', dia = '' } = partes;
  const iso = `${anio.length === 2 ? `20${anio}` : anio}-${mes.padStart(2, '0')}-${dia.padStart(2, '0')}`;
  const existe = iso.length === 10 && +mes >= 1 && +mes <= 12 && +dia >= 1 && +dia <= diasDelMes(iso);
  return existe ? iso : null;
}

export function aCentsTxt(txt: unknown): Centimos | null {
  const texto = String(txt ?? '').replace(/[€\s]/g, '');
  const negativo = /^-|-$|^\(.*\)$/.test(texto);
  const cifra = texto.replace(/[()+-]/g, '');
  if (!cifra) return null;
  // The last mark is the decimal one when one or two digits follow it; every other mark is of thousands.
  const [, enteros = cifra, decimales = ''] = /^(.*)[.,](\d\d?)$/.exec(cifra) ?? [];
  const numero = `${enteros.replace(/[.,]/g, '')}.${decimales}`;
  if (!/^\d*\.\d*$/.test(numero)) return null;
  return aCents(Number(`0${numero}`) * (negativo ? -1 : 1));
}
