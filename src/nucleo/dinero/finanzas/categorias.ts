// Which category a movement goes to: what was learned, then the catalogue's hints, then nothing at all.

import { sumaDias } from '../../fechas';
import { frecuencias, type Lista, porClave, porFecha, presentes, propio } from '../../listas';
import type { Categoria, Centimos, Movimiento, Subcategoria } from '../../tipos/dinero';
import { LIQUIDACION, mapaSubs, type Subs } from './catalogo';
import { huellaDe, normaliza } from './concepto';
import { suma } from './importes';
import { loDiceElBanco } from './origen';

export type Reglas = Record<string, string>;

export interface Categorizado {
  sub: string;
  de: 'aprendida' | 'pista' | 'nada';
}

type Clasificable = Pick<Movimiento, 'concepto' | 'cents'>;

const entraDinero = (m: { cents?: unknown }): boolean => Number(m.cents) > 0;
const otrosDe = (ingreso: boolean): string => (ingreso ? 'otros-ing' : 'otros');

/** A new map of rules with this concept learned; the same one when there is nothing to learn. */
export function aprender(reglas: Reglas | null | undefined, concepto: unknown, sub: string): Reglas {
  const huella = huellaDe(concepto);
  return huella && sub ? { ...reglas, [huella]: sub } : (reglas ?? {});
}

/** The shape and the check digit: a shop name followed by a postal code has the shape too. */
export function esISIN(texto: unknown): boolean {
  const isin = String(texto ?? '').toUpperCase();
  if (!/^[A-Z]{2}[A-Z0-9]{9}\d$/.test(isin)) return false;
  const cifras = [...isin].map(c => Number.parseInt(c, 36)).join('');
  const total = [...cifras].reverse().reduce((t, cifra, i) => {
    const n = Number(cifra) * (i % 2 ? 2 : 1);
    return t + (n > 9 ? n - 9 : n);
  }, 0);
  return total % 10 === 0;
}

const PAGO_CON_TARJETA =
  /\b(pago movil|pago con tarjeta|compra tarj|tarj|contactless|apple pay|google pay|samsung pay)\b/;
/** What a security pays is income. */
const RENTA = /\b(dividend(?:os?|s)?|cupon|cupones|interes|intereses|interest)\b/;
const OPERACION = /\b(compra|venta|buy|sell|orden|ejecucion|suscripcion|reembolso)\b/;
const VALOR =
  /\b(accion|acciones|etf|fondo|fondos|participacion|participaciones|bono|bonos|valores|titulos|shares|stock)\b/;
const DEVOLUCION =
  /\b(devolucion|devuelto|anulacion|anulado|anulada|reverso|retrocesion|extorno|abono por|reintegro)\b/;

export function esOperacionDeValores(concepto: unknown): boolean {
  const limpio = normaliza(concepto);
  if (!limpio || PAGO_CON_TARJETA.test(limpio) || RENTA.test(limpio)) return false;
  const codigos = String(concepto).match(/\b[A-Z]{2}[A-Z0-9]{9}\d\b/gi) ?? [];
  return (
    codigos.some(codigo => esISIN(codigo.toUpperCase())) || (OPERACION.test(limpio) && VALOR.test(limpio))
  );
}

export const pareceDevolucion = (concepto: unknown): boolean => DEVOLUCION.test(normaliza(concepto));

const pistasLimpias = new WeakMap<string[], string[]>();

/** A subcategory's hints, cleaned like a concept; once for each catalogue, since a file brings thousands of rows. */
function pistasDe({ pistas }: Subcategoria): string[] {
  if (!pistas) return [];
  const limpias = pistasLimpias.get(pistas) ?? pistas.map(normaliza);
  pistasLimpias.set(pistas, limpias);
  return limpias;
}

/** Inside a word a hint says nothing: there is a «cine» in every «cocinero». */
const empiezaPalabra = (texto: string, pista: string): boolean => {
  for (let i = texto.indexOf(pista); i >= 0; i = texto.indexOf(pista, i + 1))
    if (!/[a-zñ]/.test(texto[i - 1] ?? ' ')) return true;
  return false;
};

/** A purchase that also names its fee, mostly of nothing, is no charge of the bank. */
const CON_COMISION = /,\s*comisi[oó]n\s+\d+,\d{2}/i;

function categorizaCon(mov: Clasificable, reglas: Reglas | null | undefined, subs: Subs): Categorizado {
  const ingreso = entraDinero(mov);
  const regla = propio(reglas, huellaDe(mov.concepto));
  if (regla && subs.has(regla)) return { sub: regla, de: 'aprendida' };
  if (subs.has('valores') && esOperacionDeValores(mov.concepto)) return { sub: 'valores', de: 'pista' };

  const limpio = normaliza(mov.concepto?.replace(CON_COMISION, ''));
  let mejor = '';
  let sub = '';
  for (const s of subs.values()) {
    if (!s.traspaso && (s.signo === '+') !== ingreso) continue;
    for (const pista of pistasDe(s)) {
      if (pista.length > mejor.length && empiezaPalabra(limpio, pista)) {
        mejor = pista;
        sub = s.id;
      }
    }
  }
  return sub ? { sub, de: 'pista' } : { sub: otrosDe(ingreso), de: 'nada' };
}

export const categoriza = (
  mov: Clasificable,
  reglas: Reglas | null | undefined,
  cats: Lista<Categoria>,
): Categorizado => categorizaCon(mov, reglas, mapaSubs(cats));

/** The day from which a movement is recent; without a today, every day is. */
const desdeHace = (hoy: string | undefined, dias: number): string => (hoy ? sumaDias(hoy, -dias) : '');

export function masUsadas(
  movimientos: Lista<Movimiento>,
  hoy?: string,
  { n = 4, dias = 90 }: { n?: number; dias?: number } = {},
): string[] {
  const desde = desdeHace(hoy, dias);
  const subs = presentes(movimientos).flatMap(m =>
    m.sub && m.fecha && m.cents < 0 && m.fecha >= desde ? [m.sub] : [],
  );
  return frecuencias(subs)
    .slice(0, n)
    .map(([sub]) => sub);
}

const seParece = (m: Movimiento, importe: number): boolean =>
  Math.abs(Math.abs(m.cents) - importe) * 5 <= importe;

export function candidatasPara(
  mov: Clasificable,
  reglas: Reglas | null | undefined,
  cats: Lista<Categoria>,
  movimientos: Lista<Movimiento>,
  { n = 3, hoy }: { n?: number; hoy?: string } = {},
): { subs: string[]; directa: boolean; de: Categorizado['de'] } {
  const subs = mapaSubs(cats);
  const ingreso = entraDinero(mov);
  const { sub, de } = categorizaCon(mov, reglas, subs);
  const huella = huellaDe(mov.concepto);
  const importe = Math.abs(Number(mov.cents) || 0);
  const desde = desdeHace(hoy, 90);
  const vistos = presentes(movimientos).filter(m => m.sub && !m.provisional && entraDinero(m) === ingreso);
  const frecuentes = (pasa: (m: Movimiento) => boolean): string[] =>
    frecuencias(vistos.filter(pasa).map(m => m.sub!)).map(([s]) => s);
  // What others were moved says nothing of this one.
  const esGasto = (s: string): boolean => !subs.get(s)?.traspaso;

  const orden = [
    ...(de === 'nada' ? [] : [sub]),
    ...frecuentes(m => huellaDe(m.concepto) === huella),
    ...(importe ? frecuentes(m => (m.fecha ?? '') >= desde && seParece(m, importe)).filter(esGasto) : []),
    ...(ingreso ? [] : masUsadas(movimientos, hoy, { n: Infinity }).filter(esGasto).slice(0, n)),
    otrosDe(ingreso),
  ];
  return {
    subs: [...new Set(orden)].filter(s => subs.has(s)).slice(0, n),
    directa: de === 'aprendida' || (de === 'pista' && !ingreso && sub !== 'otros'),
    de,
  };
}

export interface GrupoSinClasificar {
  huella: string;
  concepto: string;
  n: number;
  cents: Centimos;
  desde: string;
  hasta: string;
  ids: string[];
  movs: Movimiento[];
  sugerencias: { sub: string; porque: string }[];
}

const esOtros = (sub: string | undefined): boolean => !sub || sub === 'otros' || sub === 'otros-ing';

/** What nobody has classified. A rule or a hint may well say "otros": a pension is "Otros ingresos". */
export function sinClasificar(
  movimientos: Lista<Movimiento>,
  reglas: Reglas | null | undefined,
  cats: Lista<Categoria>,
): Movimiento[] {
  const subs = mapaSubs(cats);
  const seSabe = (m: Movimiento): boolean => {
    const { sub, de } = categorizaCon(m, reglas, subs);
    return de !== 'nada' && sub === m.sub;
  };
  return presentes(movimientos).filter(
    m => !m.subManual && (m.sinCat || (esOtros(m.sub) && !(m.sub && seSabe(m)))),
  );
}

/** Everything that nobody has classified, one group for each shop, with reasoned suggestions. */
export function colaSinClasificar(
  movimientos: Lista<Movimiento>,
  reglas: Reglas | null | undefined,
  cats: Lista<Categoria>,
  { hoy, dias = 90 }: { hoy?: string; dias?: number } = {},
): GrupoSinClasificar[] {
  const subs = mapaSubs(cats);
  const todos = presentes(movimientos);
  const cola = sinClasificar(todos, reglas, cats);
  const decididos = todos.filter(m => !m.sinCat && !esOtros(m.sub) && subs.has(m.sub!));
  const decididosPorHuella = porClave(decididos, m => huellaDe(m.concepto));
  const desde = desdeHace(hoy, dias);
  const gastos = decididos.filter(m => !subs.get(m.sub!)?.traspaso);
  const recientes = gastos.filter(m => (m.fecha ?? '') >= desde);
  const habituales = masUsadas(gastos, hoy, { n: 2, dias: 365 });

  const sugerenciasDe = (huella: string, movs: Movimiento[], cents: number) => {
    const ingreso = cents > 0;
    const medio = Math.abs(cents) / movs.length;
    const vistas = new Map<string, string>();
    const propon = (sub: string | undefined, porque: string) => {
      if (sub && !esOtros(sub) && subs.has(sub) && !vistas.has(sub)) vistas.set(sub, porque);
    };
    propon(propio(reglas, huella), 'ya lo clasificaste así');
    for (const [sub, n] of frecuencias((decididosPorHuella.get(huella) ?? []).map(m => m.sub!))) {
      propon(sub, `${n} ${n === 1 ? 'movimiento igual va' : 'movimientos iguales van'} ahí`);
    }
    const { sub, de } = categorizaCon(movs[0]!, null, subs);
    // Whether that counts is for its purchases to say.
    if (de === 'pista' && sub !== LIQUIDACION) propon(sub, 'por el nombre del comercio');
    if (medio) {
      const parecidos = recientes.filter(m => entraDinero(m) === ingreso && seParece(m, medio));
      for (const [s] of frecuencias(parecidos.map(m => m.sub!))) propon(s, 'importes parecidos van ahí');
    }
    if (!vistas.size && !ingreso) {
      for (const s of habituales) propon(s, 'es donde más sueles gastar');
    }
    return [...vistas].slice(0, 3).map(([s, porque]) => ({ sub: s, porque }));
  };

  return [...porClave(cola, m => huellaDe(m.concepto))]
    .map(([huella, grupo]) => {
      const movs = [...grupo].sort(porFecha);
      const cents = suma(movs, m => m.cents);
      return {
        huella,
        concepto: grupo[0]!.concepto ?? '',
        n: movs.length,
        cents,
        desde: movs[0]!.fecha ?? '',
        hasta: movs.at(-1)!.fecha ?? '',
        ids: movs.map(m => m.id),
        movs,
        sugerencias: sugerenciasDe(huella, movs, cents),
      };
    })
    .sort((a, b) => b.n - a.n || Math.abs(b.cents) - Math.abs(a.cents));
}

/**
 * Whether the app itself wrote the concept: a quick expense, a receipt, a payment whose shop could not be read, a part
 * of a split charge, a payslip. It names no shop, so nothing can be learned from it. A bank row that took one of these
 * in keeps their marks, and the bank's concept.
 */
export const conceptoDeLaApp = (m: Movimiento): boolean =>
  !m.renombrado &&
  Boolean(
    m.padre || (!loDiceElBanco(m) && (m.aMano || m.deTicket || m.deNomina || (m.deCaptura && !m.comercio))),
  );
