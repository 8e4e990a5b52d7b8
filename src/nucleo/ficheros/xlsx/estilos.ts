// Which cells are days: a workbook stores them as numbers, and only the style tells them from amounts.

import { deXml } from '../referencias';
import { etiquetas } from './xml';

const DIA = 86_400_000;
const ULTIMA = 60_000;

const SON_FECHA = new Set([14, 15, 16, 17, 18, 19, 20, 21, 22, 45, 46, 47]);

const esFormatoFecha = (formato: string): boolean => {
  const letras = formato.replace(/\[[^\][]*\]|"[^"]*"|(?<=s)\.0+/gi, '');
  return /[dmyhs]/i.test(letras) && !/[#0]/.test(letras);
};

/** The positions of the cell formats that show a date. A cell's `s` is such a position. */
export function estilosDeFecha(xml: string): Set<number> {
  const fechas = new Set(SON_FECHA);
  const formatos: number[] = [];
  const e = etiquetas(xml);
  let lista: 'antes' | 'dentro' | 'pasada' = 'antes';
  while (e.siguiente()) {
    if (e.nombre === 'numFmt' && !e.cierra) {
      const id = e.atributo('numFmtId');
      if (id && esFormatoFecha(deXml(e.atributo('formatCode') ?? ''))) fechas.add(Number(id));
    } else if (e.nombre === 'cellXfs') {
      if (lista === 'antes' && !e.cierra) lista = e.vacia ? 'pasada' : 'dentro';
      else if (e.cierra) lista = 'pasada';
    } else if (e.nombre === 'xf' && lista === 'dentro' && !e.cierra) {
      formatos.push(Number(e.atributo('numFmtId') ?? -1));
    }
  }
  const posiciones = new Set<number>();
  formatos.forEach((id, posicion) => {
    if (fechas.has(id)) posiciones.add(posicion);
  });
  return posiciones;
}

/** A workbook repeats its days row after row. */
const vistos = new Map<number, string>();

/** The day of a serial number; its fraction is the time of day. */
export function fechaDeSerie(valor: unknown): string {
  const v = typeof valor === 'number' ? valor : Number(String(valor ?? '').trim() || Number.NaN);
  if (!(v > 0 && v <= ULTIMA)) return '';
  // Serial 60 is 29 February 1900, a day that never was.
  const dias = Math.floor(v > 59 ? v - 2 : v - 1);
  let dia = vistos.get(dias);
  if (!dia) {
    dia = new Date(Date.UTC(1900, 0, 1) + dias * DIA).toISOString().slice(0, 10);
    vistos.set(dias, dia);
  }
  return dia;
}
