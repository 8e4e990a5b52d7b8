// A credit card is settled by one charge for the purchases of a period. Here each charge finds its purchases,
// or is split into categories when the card has no account of its own.

import { sumaDias } from '../../fechas';
import { type Lista, porClave, porFecha, presentes } from '../../listas';
import { diasDelMes, mesDeISO, mesMenos, sumaMeses } from '../../meses';
import { compara } from '../../orden';
import { type Centimos, centimos, type Movimiento } from '../../tipos/dinero';
import { LIQUIDACION } from './catalogo';
import { pareceDevolucion } from './categorias';
import { huellaDe, normaliza, sacaEfectivo } from './concepto';
import { enCents, suma } from './importes';

/** Many banks name the card and not what they charge: «ADEUDO VISA ORO». A purchase with it is no «adeudo». */
export const ES_LIQUIDACION =
  /liquidacion (?:mensual |de las? |de |la )?tarjeta|pago tarjeta|tarjeta de credito|recibo tarjeta|\b(?:adeudo|recibo|liquidacion) (?:(?:de|la|tarjeta) )*(?:visa|mastercard|american express|amex)\b/;

/** The largest combination that counts as an explanation, and the most purchases tried. */
const MAX_PIEZAS = 3;
const MAX_CANDIDATOS = 24;
/** Days before a card's first known charge, and days around a period in which a purchase may have strayed. */
const PRIMER_PERIODO = 45;
const VECINDAD = 7;
/** One or two purchases may well have cost as much as some bill. */
const VARIAS = 3;

export const pareceLiquidacion = (m: Movimiento): boolean =>
  m.sub === LIQUIDACION || ES_LIQUIDACION.test(normaliza(m.concepto));

export type Pieza = Movimiento & { valor: Centimos };

/** The first combination that adds up to the target: the shortest, then the earliest in the list. */
export function combinaQueSuma<T extends { valor: number }>(
  items: readonly T[],
  objetivo: number,
  maximo = MAX_PIEZAS,
): T[] | null {
  if (!(objetivo > 0)) return null;
  const candidatos = items.slice(0, MAX_CANDIDATOS);
  const busca = (desde: number, piezas: number, falta: number): T[] | null => {
    if (!piezas) return falta === 0 ? [] : null;
    for (let i = desde; i < candidatos.length; i++) {
      const item = candidatos[i]!;
      if (item.valor > falta) continue;
      const resto = busca(i + 1, piezas - 1, falta - item.valor);
      if (resto) return [item, ...resto];
    }
    return null;
  };
  for (let piezas = 1; piezas <= maximo; piezas++) {
    const combinacion = busca(0, piezas, objetivo);
    if (combinacion) return combinacion;
  }
  return null;
}

export type Explicacion =
  | { tipo: 'exacta'; quitar: string[]; anadir: string[] }
  | { tipo: 'combinacion'; quitar: string[]; anadir: string[]; piezas: Pieza[]; dif: Centimos };

/** Which few purchases, taken out or brought in, make the period add up to the charge. */
export function explicaDescuadre(
  cargoCents: number,
  gastos: Lista<Movimiento>,
  cercanos: Lista<Movimiento> = [],
): Explicacion | null {
  const delPeriodo = presentes(gastos);
  const total = -suma(delPeriodo, m => m.cents);
  const dif = centimos(total - Math.abs(cargoCents));
  if (dif === 0) return { tipo: 'exacta', quitar: [], anadir: [] };
  if (!total) return null;
  const sobra = dif > 0;
  const candidatos = (sobra ? delPeriodo : presentes(cercanos))
    .map((m): Pieza => ({ ...m, valor: centimos(-m.cents) }))
    .sort((a, b) => porFecha(b, a));
  const piezas = combinaQueSuma(candidatos, Math.abs(dif));
  if (!piezas) return null;
  const ids = piezas.map(p => p.id);
  return { tipo: 'combinacion', quitar: sobra ? ids : [], anadir: sobra ? [] : ids, piezas, dif };
}

const CONFIANZA = ['exacta', 'combinacion', 'cerca', 'floja'] as const;

export interface Liquidacion {
  cargo: Movimiento;
  /** Opens the period; excluded. */
  desde: string;
  hasta: string;
  suma: Centimos;
  /** Positive when the charge is larger than its purchases. */
  dif: Centimos;
  n: number;
  gastos: string[];
  ajuste: Explicacion | null;
  confianza: (typeof CONFIANZA)[number];
}

/** The purchases just outside a period. */
function vecinas(compras: readonly Movimiento[], desde: string, hasta: string): Movimiento[] {
  const [antes, despues] = [sumaDias(desde, -VECINDAD), sumaDias(hasta, VECINDAD)];
  return compras.filter(
    m => (m.fecha > antes && m.fecha <= desde) || (m.fecha > hasta && m.fecha <= despues),
  );
}

export function casarUno(
  cargo: Movimiento,
  desde: string,
  compras: Lista<Movimiento>,
  tolerancia = 0.02,
): Liquidacion | null {
  const hasta = cargo.fecha;
  const todas = presentes(compras);
  const gastos = todas.filter(m => m.fecha > desde && m.fecha <= hasta);
  const total = centimos(0 - suma(gastos, m => m.cents));
  if (!total) return null;
  const dif = centimos(Math.abs(cargo.cents) - total);
  const ajuste = dif ? explicaDescuadre(cargo.cents, gastos, vecinas(todas, desde, hasta)) : null;
  const confianza = !dif
    ? 'exacta'
    : ajuste
      ? 'combinacion'
      : Math.abs(dif) / total <= tolerancia
        ? 'cerca'
        : 'floja';
  return {
    cargo,
    desde,
    hasta,
    suma: total,
    dif,
    n: gastos.length,
    gastos: gastos.map(m => m.id),
    ajuste,
    confianza,
  };
}

interface MesDeTarjeta {
  desde: string;
  hasta: string;
  compras: Movimiento[];
}
/** The purchases of a month, whatever day it ends on, by what they add up to. */
function mesesPorSuma(compras: readonly Movimiento[]): Map<number, MesDeTarjeta[]> {
  const porMes = porClave(compras, m => mesDeISO(m.fecha));
  const acaban = new Set([...porMes.keys()].flatMap(mes => [mes, mesMenos(mes, -1)]));
  const meses = [...acaban].flatMap(mes => {
    const cercanas = [mesMenos(mes, 1), mes].flatMap(m => porMes.get(m) ?? []);
    const dias = diasDelMes(mes);
    return Array.from({ length: dias }, (_, i): MesDeTarjeta => {
      const hasta = `${mes}-${String(i + 1).padStart(2, '0')}`;
      const desde = sumaMeses(hasta, -1, i + 1 === dias ? 31 : undefined);
      return { desde, hasta, compras: cercanas.filter(m => m.fecha > desde && m.fecha <= hasta) };
    });
  });
  return porClave(meses, mes => suma(mes.compras, m => m.cents));
}

/** A card's month ends this many days before its charge, at most. */
const RETRASO = 31;
/** The earlier month whose purchases add up to the charge, to the cent: many banks close it weeks before they charge it. */
function mesCerradoAntes(cargo: Movimiento, meses: Map<number, MesDeTarjeta[]>): Liquidacion | null {
  const antes = sumaDias(cargo.fecha, -RETRASO);
  const [mes] = (meses.get(cargo.cents) ?? [])
    .filter(({ hasta }) => hasta >= antes && hasta < cargo.fecha)
    .sort((a, b) => compara(b.hasta, a.hasta));
  const casada = mes && casarUno({ ...cargo, fecha: mes.hasta }, mes.desde, mes.compras);
  return casada ? { ...casada, cargo } : null;
}

const mejorQue = (a: Liquidacion, b: Liquidacion): boolean => {
  const rango = CONFIANZA.indexOf(a.confianza) - CONFIANZA.indexOf(b.confianza);
  return rango ? rango < 0 : Math.abs(a.dif) < Math.abs(b.dif);
};

/** The card's own words for it, whatever the bank has told so far. */
const PAGO_RECIBIDO = /\b(?:pago recibido|su pago(?! en\b)|recibo domiciliado|gracias|(?<!card )payment)\b/;

/** So it is called among what came into a card. */
const COBRADO = /\b(?:pago(?! en\b| con tarjeta)|recibo|cobro|adeudo|liquid)\b/;

/** Many cards print plain what they paid, and with a minus what came back or paid them. */
export function vanSinSigno(filas: readonly Pick<Movimiento, 'concepto' | 'cents'>[]): boolean {
  // Cash taken out is spent, though the word for it also stands for a refund.
  const vuelve = ({ concepto }: { concepto?: string }) =>
    PAGO_RECIBIDO.test(normaliza(concepto)) ||
    (pareceDevolucion(concepto) && !sacaEfectivo({ concepto, cents: -1 }));
  return filas.filter(m => (vuelve(m) ? m.cents < 0 : m.cents > 0)).length * 2 > filas.length;
}

/** Tells what pays a card from what a shop gives back to it. */
export function entradasDeTarjeta(movimientos: Lista<Movimiento>): {
  paga: (m: Movimiento) => boolean;
  vuelve: (m: Movimiento) => boolean;
} {
  const salidas = presentes(movimientos).filter(m => m.cents < 0);
  const cargos = new Set(salidas.filter(pareceLiquidacion).map(m => -m.cents));
  const comercios = new Set(salidas.map(m => huellaDe(m.concepto)));
  const deComercio = (m: Movimiento) => pareceDevolucion(m.concepto) || comercios.has(huellaDe(m.concepto));
  const paga = (m: Movimiento) =>
    pareceLiquidacion(m) ||
    m.sub === 'entre-cuentas' ||
    PAGO_RECIBIDO.test(normaliza(m.concepto)) ||
    (m.cents > 0 && COBRADO.test(normaliza(m.concepto)) && !deComercio(m)) ||
    (cargos.has(m.cents) && !deComercio(m));
  return { paga, vuelve: m => deComercio(m) && !paga(m) };
}

export function casarLiquidacion(
  movimientos: Lista<Movimiento>,
  tarjetas: Lista<string>,
  {
    tolerancia = 0.02,
    alCentimo,
    quizas = () => false,
  }: {
    tolerancia?: number;
    /** An earlier month that adds up to the charge goes before one that a few purchases explain: these may be chance. */
    alCentimo?: boolean;
    /** What else may be a charge, whatever it is called: it is one where a month of purchases adds up to it, to the cent. */
    quizas?: (m: Movimiento) => boolean;
  } = {},
): (Liquidacion & { tarjeta: string })[] {
  const ids = presentes(tarjetas);
  if (!ids.length) return [];
  const todos = presentes(movimientos).filter(m => m.fecha && m.cents);
  const salidas = todos.filter(m => m.cents < 0);
  // What comes back to the card is taken off the charge; what pays the card is not.
  const { paga } = entradasDeTarjeta(todos);
  const esCompra = (m: Movimiento): boolean => m.cents < 0 || !paga(m);
  const compras = new Map(ids.map(id => [id, todos.filter(m => m.cuenta === id && esCompra(m))]));
  const meses = new Map<string, ReturnType<typeof mesesPorSuma>>();
  const ultimoCargo = new Map<string, string>();
  return salidas
    .filter(m => !(m.cuenta && compras.has(m.cuenta)) && (pareceLiquidacion(m) || quizas(m)))
    .sort(porFecha)
    .flatMap(cargo => {
      const loDice = pareceLiquidacion(cargo);
      let mejor: (Liquidacion & { tarjeta: string }) | undefined;
      for (const [tarjeta, deLaTarjeta] of compras) {
        const desde = ultimoCargo.get(tarjeta) ?? sumaDias(cargo.fecha, -PRIMER_PERIODO);
        let casada = loDice ? casarUno(cargo, desde, deLaTarjeta, tolerancia) : null;
        if (!casada || casada.confianza === 'floja' || (alCentimo && casada.confianza !== 'exacta')) {
          if (!meses.has(tarjeta)) meses.set(tarjeta, mesesPorSuma(deLaTarjeta));
          casada = mesCerradoAntes(cargo, meses.get(tarjeta)!) ?? casada;
        }
        if (!loDice && casada && casada.n < VARIAS) continue;
        if (casada && (!mejor || mejorQue(casada, mejor))) mejor = { ...casada, tarjeta };
      }
      // With a single card, the charge closes its period even when it matched nothing.
      const cerrada = mejor?.tarjeta ?? (loDice && ids.length === 1 ? ids[0] : undefined);
      if (cerrada) ultimoCargo.set(cerrada, cargo.fecha);
      return mejor ? [mejor] : [];
    });
}

export interface Parte {
  cents: number;
  sub?: string;
  concepto?: string;
}

/** Splits a charge into parts. The pieces always add up to it; giving out too much is reported, not mended. */
export function desglosar(
  cargo: Movimiento,
  partes: Lista<Parte>,
  { sinClasificar = 'otros' }: { sinClasificar?: string } = {},
): { padre: Movimiento; hijos: Movimiento[]; repartido: Centimos; resto: Centimos; pasado: Centimos } {
  const total = Math.abs(cargo.cents);
  const hijo = (sufijo: string, cents: number, sub: string, concepto: string): Movimiento => ({
    id: `${cargo.id}-${sufijo}`,
    padre: cargo.id,
    fecha: cargo.fecha,
    concepto,
    cents: centimos(-cents),
    sub,
    ...(cargo.cuenta ? { cuenta: cargo.cuenta } : {}),
  });
  const { sinCat: _, ...entero } = cargo;
  const concepto = cargo.concepto ?? '';
  const limpias = presentes(partes)
    .map(p => ({ ...p, cents: Math.abs(enCents(p.cents)) }))
    .filter(p => p.cents);
  const hijos = limpias.map((p, i) =>
    hijo(`d${i + 1}`, p.cents, p.sub || sinClasificar, p.concepto || concepto),
  );
  const repartido = suma(limpias, p => p.cents);
  const resto = centimos(Math.max(0, total - repartido));
  if (resto) hijos.push(hijo('resto', resto, sinClasificar, `${concepto} · lo que falta por repartir`));
  return {
    padre: { ...entero, ...(cargo.sub ? { subEntero: cargo.sub } : {}), sub: LIQUIDACION, desglosado: true },
    hijos,
    repartido,
    resto,
    pasado: centimos(Math.max(0, repartido - total)),
  };
}
