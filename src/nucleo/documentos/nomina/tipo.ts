// Whether a payslip is the month's, an extra pay, arrears or a social aid.

import type { TipoNomina } from '../../tipos/dinero';

// Any of these words may come glued to the next.
const LINEA_CLASE = /clase ?de ?n[oó]mina/i;
const OTRA_ETIQUETA = /^(?:n[uú]mero|periodo|tipo|clase)\b/i;
const ES_CLASE =
  /^n[oó]mina(?:\b|ordinaria|atraso|incidencias|extra|acci[oó]n)|^pagaextra|\b(?:ordinaria|atrasos?|incidencias|extra|acci[oó]n ?social)\b/i;

/** The class that the document declares. Labels and values may interleave: it is looked for further down. */
export function claseDeNomina(texto: unknown): string | null {
  const lineas = String(texto ?? '')
    .normalize('NFC')
    .split(/\r\n|\r|\n/)
    .map(l => l.trim());
  const i = lineas.findIndex(l => LINEA_CLASE.test(l));
  if (i < 0) return null;
  const clase = lineas.slice(i + 1, i + 8).find(l => !OTRA_ETIQUETA.test(l) && ES_CLASE.test(l));
  return clase?.replace(/\s+/g, ' ') ?? null;
}

const TIPOS: [RegExp, TipoNomina][] = [
  [/ATRASO|INCIDENCIA/, 'atrasos'],
  [/ACCI[OÓ]N ?SOCIAL/, 'social'],
  [/EXTRA/, 'extra'],
  [/ORDINARIA/, 'ordinaria'],
];

/** In its title: an ordinary payslip may have them as a row. */
const TITULO = '(?:NOMINA|SALARIOS|LIQUIDACION|RECIBO|PAGA|TIPO|CLASE)[^A-Z0-9]{0,3}(?:DE)?';
const ATRASOS = new RegExp(`${TITULO}(?:ATRASOS|COMPLEMENTARIA)`);

/** Ordinary payslips print overtime and the extra pay's monthly share: neither makes an extra. */
const EXTRA = new RegExp(
  String.raw`(?<!(?:PRORR|PROPORC|PROP\.)[A-Z./()-]{0,20}|P\.?P\.?|HORA)(?:${TITULO}EXTRA(?:ORDINARIA|(?!ORDINARIA))|EXTRAORDINARIA(?!S))(?![^0-9A-Z]{0,2}(?:PRORR|P\.?P))`,
);

export function tipoDeClase(clase: string | null | undefined, compacto = ''): TipoNomina {
  const declarado = clase && TIPOS.find(([patron]) => patron.test(clase.toUpperCase()));
  if (declarado) return declarado[1];
  if (ATRASOS.test(compacto)) return 'atrasos';
  return EXTRA.test(compacto) && !compacto.includes('NOMINAORDINARIA') ? 'extra' : 'ordinaria';
}

const TIPOS_DE_FILA: [RegExp, TipoNomina][] = [
  [/ATRASO|DIFERENCIA|REGULARIZA/, 'atrasos'],
  [/^(?!.*(?:P\.?P\.|PRORR|PROP)).*(?:PAGA|EXTRA(?!S)|GRATIFICACION)/, 'extra'],
];

/** What all rows of what was earned say. */
export const tipoDeFilas = (nombres: readonly string[]): TipoNomina | undefined =>
  TIPOS_DE_FILA.find(([patron]) => nombres.length && nombres.every(n => patron.test(n)))?.[1];

/**
 * An extra pay has no contributions (`cotiza` is null while that is not known). Other pay for more than a month is
 * arrears, which would take the place of its last month's payslip.
 */
export function tipoPorCifras(tipo: TipoNomina, pasaDeUnMes: boolean, cotiza: boolean | null): TipoNomina {
  if (tipo === 'atrasos') return tipo;
  if (cotiza === false && pasaDeUnMes) return 'extra';
  const suyo = cotiza ? 'ordinaria' : tipo;
  return suyo === 'ordinaria' && pasaDeUnMes ? 'atrasos' : suyo;
}
