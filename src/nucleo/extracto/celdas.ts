// Dates and amounts as Spanish documents write them. What cannot be read is null, never a guess.

import { aCents } from '../finanzas/importes';
import type { Centimos } from '../tipos/dinero';

/** The day that the text begins with; whatever follows it (a time, say) is ignored. */
export function aISOFecha(txt: unknown): string | null {
  const texto = String(txt ?? '').trim();
  const delante = /^(\d{4})[-/](\d{1,2})[-/](\d{1,2})/.exec(texto);
  if (delante) return `${delante[1]}-${delante[2]!.padStart(2, '0')}-${delante[3]!.padStart(2, '0')}`;
  const detras = /^(\d{1,2})[-/.](\d{1,2})[-/.](\d{2,4})/.exec(texto);
  if (!detras) return null;
  const [, dia, mes, anio] = detras as unknown as [string, string, string, string];
  if (+mes < 1 || +mes > 12 || +dia < 1 || +dia > 31) return null;
  return `${anio.length === 2 ? `20${anio}` : anio}-${mes.padStart(2, '0')}-${dia.padStart(2, '0')}`;
}

export function aCentsTxt(txt: unknown): Centimos | null {
  const texto = String(txt ?? '').replace(/[€\s]/g, '');
  const negativo = /^-|-$|^\(.*\)$/.test(texto);
  let cifra = texto.replace(/[()+-]/g, '');
  if (!cifra) return null;
  const marca = Math.max(cifra.lastIndexOf(','), cifra.lastIndexOf('.'));
  const decimales = marca < 0 ? 0 : cifra.length - marca - 1;
  const enteros = (decimales === 1 || decimales === 2 ? cifra.slice(0, marca) : cifra).replace(/[.,]/g, '');
  cifra = decimales === 1 || decimales === 2 ? `${enteros}.${cifra.slice(marca + 1)}` : enteros;
  if (!/^\d*(\.\d+)?$/.test(cifra)) return null;
  return aCents(negativo ? -cifra : cifra);
}
