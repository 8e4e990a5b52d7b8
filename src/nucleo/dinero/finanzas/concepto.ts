// What is left of a bank concept once card numbers, dates and filler are gone.

import { MESES } from '../../fechas';

const RELLENO = new Set(
  (
    'compra pago recibo tarjeta transferencia de del la el en con por a adeudo cargo domiciliado operacion ' +
    'bizum movimiento efectivo cajero comercio online internet recibido emitido concepto movil transaccion ' +
    'contactless favor inmediata anul app tarj comision mandato ref devolucion tarjetas contrato liquidacion ' +
    'enviado'
  ).split(' '),
);

const CON_ACENTO = 'áàäâãéèëêíìïîóòöôõúùüû';
const LIMPIAS = 'aaaaaeeeeiiiiooooouuuu';

/** Lower case without accents. The ñ stays: "peña" and "pena" are two words. */
export const sinAcentos = (texto: string): string =>
  texto
    .normalize('NFC')
    .toLowerCase()
    .replace(/[à-ü]/g, letra => LIMPIAS[CON_ACENTO.indexOf(letra)] ?? letra);

const TOPE = 50_000;

/** Remembers a function of a text by that text: one repaint asks for the same concepts many times. */
export function conMemoria(f: (texto: string) => string): (texto: string) => string {
  const vistos = new Map<string, string>();
  return texto => {
    let valor = vistos.get(texto);
    if (valor === undefined) {
      valor = f(texto);
      if (vistos.size >= TOPE) vistos.clear();
      vistos.set(texto, valor);
    }
    return valor;
  };
}

const normalizaTexto = conMemoria(texto =>
  sinAcentos(texto)
    .replace(/ç/g, 'c')
    .replace(/[^a-z0-9ñ&.\s]/g, ' ')
    .replace(/\b\d[\d.]*\b/g, ' ')
    .replace(/\s+/g, ' ')
    .trim(),
);

/** They say what kind of charge it is, not whose. */
export const GENERICAS = new Set('cuota seguro transf abono recibida realizada enviada emitida'.split(' '));
const NO_DICEN_QUIEN = new Set([...GENERICAS, 'nomina', ...MESES, 'mes', 'mensual']);

const palabrasDe = (limpio: string): string[] =>
  limpio
    .split(' ')
    .map(palabra => palabra.replace(/(?<!\.)\.+$/, ''))
    .filter(palabra => palabra.length > 2 && !RELLENO.has(palabra) && !/^\d/.test(palabra));
const quienEn = (palabras: readonly string[]): string =>
  palabras.find(palabra => !NO_DICEN_QUIEN.has(palabra) && !/\d/.test(palabra)) ?? '';

const huellaDeTexto = conMemoria(texto => {
  const limpio = normalizaTexto(texto);
  const palabras = palabrasDe(limpio);
  const [primera, segunda] = palabras;
  if (!primera) return limpio.slice(0, 24);
  if (GENERICAS.has(primera)) return `${primera} ${quienEn(palabras)}`.trim();
  return primera.length >= 5 || !segunda ? primera : `${primera} ${segunda}`;
});

/** Who pays a salary or a pension: its fingerprint only says that it is one. */
export const pagadorDe = (concepto: string): string =>
  quienEn(palabrasDe(normalizaTexto(concepto)).filter(p => p !== 'pension'));

/** What a text says of whom and of what, beside the words of every bank. */
export const palabrasPropias = (concepto: string): string[] =>
  palabrasDe(normalizaTexto(concepto)).filter(palabra => !NO_DICEN_QUIEN.has(palabra));

export const normaliza = (concepto: unknown): string => (concepto ? normalizaTexto(String(concepto)) : '');

/** Between people: what comes back is one's part of a shared cost. */
export const diceBizum = ({ concepto }: { concepto?: string }): boolean => /bizum/i.test(concepto ?? '');

/** Cash taken out has only changed place: what it pays for is not known yet. */
export const sacaEfectivo = ({ cents, concepto }: { cents: number; concepto?: unknown }): boolean =>
  cents < 0 && /\b(reintegro|cajero)\b/.test(normaliza(concepto));

/** The short text by which two concepts of one shop are known to be the same. */
export const huellaDe = (concepto: unknown): string => (concepto ? huellaDeTexto(String(concepto)) : '');
