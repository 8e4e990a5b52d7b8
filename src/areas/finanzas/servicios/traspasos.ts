// Money of the home that only changes place, marked by itself. Undo, saving and repainting are the caller's.

import {
  type Apunte,
  casarLiquidacion,
  categoriza,
  compraAlgo,
  entradasDeTarjeta,
  firmaCorta,
  LIQUIDACION,
  ladoDe,
  loDiceElBanco,
  normaliza,
  type ParejaInterna,
  pareceLiquidacion,
  parejasInternas,
  seCobra,
} from '../../../nucleo/dinero/finanzas';
import { sumaDias } from '../../../nucleo/fechas';
import { centimos, type Movimiento } from '../../../nucleo/tipos/dinero';
import { juntar, separar } from './cambios';
import {
  catsGasto,
  cuentas,
  estaIgnorado,
  fin,
  movimientos,
  movimientosTodos,
  subDe,
  subsGasto,
} from './libro';
import { mientrasNoCambie } from './memoria';

export const tarjetasDeCredito = (): Set<string> =>
  new Set(cuentas().flatMap(c => (c.tipo === 'credito' ? [c.id] : [])));

/** The key under which two movements are known to be no pair. */
export const claveDePar = (a: { id: string }, b: { id: string }): string => `par:${firmaCorta([a.id, b.id])}`;

/** Neither was filed by a person, and nobody said that they are no pair. */
export const emparejables = (a: Movimiento, b: Movimiento): boolean =>
  !a.subManual && !b.subManual && !estaIgnorado(claveDePar(a, b));

/** What a shop gave back, filed where it was spent. */
const vuelveAlGasto = (m: Movimiento): boolean => m.cents > 0 && ladoDe(m, subsGasto()) === 'sale';

const DE_TARJETA_A_CUENTA = /\b(?:transf|traspaso|disposicion|efectivo)/;
/** What may be half of a transfer: neither what a card paid nor what a shop gave back. */
export function quizasTraspasos(movimientos: readonly Movimiento[]): Movimiento[] {
  const tarjetas = tarjetasDeCredito();
  const compra = (m: Movimiento) =>
    m.cents < 0 && tarjetas.has(m.cuenta ?? '') && !DE_TARJETA_A_CUENTA.test(normaliza(m.concepto));
  return movimientos.filter(m => !compra(m) && !vuelveAlGasto(m));
}

function dondeSeGasto(m: Movimiento): string {
  const { sub } = categoriza({ ...m, cents: centimos(-m.cents) }, fin().reglas, catsGasto());
  return vuelveAlGasto({ ...m, sub }) ? sub : 'otros';
}

/**
 * Nothing that comes into a credit card is income: a shop gives it back, which lowers what was spent there, or it pays
 * the card.
 */
function ordenarEntradasDeTarjeta() {
  if (!tarjetasDeCredito().size) return;
  const halladas = mientrasNoCambie('entradas de tarjeta', () => {
    const tarjetas = tarjetasDeCredito();
    const entran = movimientosTodos().filter(
      m => tarjetas.has(m.cuenta ?? '') && m.cents > 0 && !m.subManual && ladoDe(m, subsGasto()) === 'entra',
    );
    if (!entran.length) return [];
    const { paga, vuelve } = entradasDeTarjeta(movimientosTodos());
    return entran.flatMap(m => {
      if (categoriza(m, fin().reglas, catsGasto()).de === 'aprendida') return [];
      if (paga(m)) return { m, sub: LIQUIDACION };
      return vuelve(m) ? { m, sub: dondeSeGasto(m) } : [];
    });
  });
  for (const { m, sub } of halladas) m.sub = sub;
}

/** It teaches nothing: shops whose names hold the same words would count nowhere. */
export function noEsGasto(recibo: Movimiento) {
  if (recibo.desglosado) juntar(recibo);
  recibo.sub = LIQUIDACION;
  delete recibo.sinCat;
}

/** Banks call the bill of a card in many ways, or by who issued it. */
const NOMBRA_TARJETA = /\b(?:tarj|tarjetas?|credito|visa|mastercard)\b/;

/**
 * The charges of cards whose purchases add up to them, to the cent, stop counting beside these, however late they came:
 * the month would be spent twice. Gives the cards of which one still counts: what does not add up is for a person to
 * look at.
 */
export function apartarLiquidaciones(): Set<string> {
  const tarjetas = [...tarjetasDeCredito()];
  const pagadas = new Set<string>();
  const quedan = new Set<string>();
  // What one knows to come back, as the light, is no card's bill, though a month of purchases may cost as much. Whoever
  // lends money also issues cards.
  const quizas = (m: Movimiento) =>
    !m.subManual &&
    (m.sub === 'prestamos' || !subDe(m.sub)?.fijo) &&
    (seCobra(m) || (NOMBRA_TARJETA.test(normaliza(m.concepto)) && !compraAlgo(m, subsGasto())));
  const casadas = casarLiquidacion(movimientos(), tarjetas, { alCentimo: true, quizas });
  for (const { cargo, tarjeta, confianza, gastos } of casadas) {
    const cuadra = confianza === 'exacta' && !gastos.some(id => pagadas.has(id));
    if (cuadra) for (const id of gastos) pagadas.add(id);
    if (cargo.sub === LIQUIDACION || cargo.subManual) continue;
    if (cuadra) noEsGasto(cargo);
    else quedan.add(tarjeta);
  }
  return quedan;
}

/** The purchases of a charge are no older. */
const PERIODO = 45;
/**
 * What the bank calls the settlement of a card is apart only where a card's purchases are there: elsewhere it is all that
 * tells of them.
 */
export function contarLosQueVanSolos() {
  const tarjetas = tarjetasDeCredito();
  const compras = movimientos().filter(m => m.cents < 0 && tarjetas.has(m.cuenta ?? ''));
  for (const m of movimientos()) {
    if (m.cents >= 0 || m.subManual || m.desglosado || tarjetas.has(m.cuenta ?? '') || !pareceLiquidacion(m))
      continue;
    const { sub, de } = categoriza(m, fin().reglas, catsGasto());
    if (sub !== LIQUIDACION || de !== 'pista') continue;
    const desde = sumaDias(m.fecha, -PERIODO);
    if (compras.some(({ fecha }) => fecha >= desde && fecha <= m.fecha)) m.sub = LIQUIDACION;
    else if (m.sub === LIQUIDACION) m.sub = 'otros';
  }
}

const SOLO_EN_CUENTAS = /\b(?:nomina|pension|transf|traspaso|bizum|ingreso)/;
/** Whether money came in as it does into no card. */
export const esDeCuenta = (filas: readonly Apunte[]): boolean =>
  filas.some(m => m.cents > 0 && SOLO_EN_CUENTAS.test(normaliza(m.concepto)));

/** Whether these are purchases that a card tells without a sign: nearly all of it comes in, from shops among others. */
export function sonComprasSinSigno(filas: readonly Apunte[]): boolean {
  const entran = filas.filter(m => m.cents > 0);
  if (entran.length * 4 <= filas.length * 3 || esDeCuenta(filas)) return false;
  const deTienda = entran.filter(m => {
    const compra = { ...m, id: '', cents: centimos(-m.cents) };
    const { de, sub } = categoriza(compra, fin().reglas, catsGasto());
    return de !== 'nada' && ladoDe({ ...compra, sub }, subsGasto()) === 'sale';
  });
  return deTienda.length >= 3 && deTienda.length * 4 >= entran.length;
}

/** An account that is a card after all: what it told without a sign was spent. */
export function eraTarjeta(id: string) {
  const suyos = movimientosTodos().filter(m => m.cuenta === id && !m.padre && loDiceElBanco(m));
  if (!sonComprasSinSigno(suyos.map(m => m.comoVino ?? m))) return;
  for (const m of suyos) {
    const { comoVino } = m;
    // A person may have put its sign right already.
    if (!comoVino || comoVino.cents > 0 === m.cents > 0) {
      separar(m);
      m.cents = centimos(-m.cents);
    }
    if (comoVino) m.comoVino = { ...comoVino, cents: centimos(-comoVino.cents) };
    if (!m.subManual && !m.desglosado) m.sub = categoriza(m, fin().reglas, catsGasto()).sub;
  }
}

/** An account that is no card after all: what came into it is filed as in any other. */
export function noEraTarjeta(id: string) {
  for (const m of movimientosTodos())
    if (m.cuenta === id && m.cents > 0 && !m.subManual && !m.parAuto && ladoDe(m, subsGasto()) !== 'entra')
      m.sub = categoriza(m, fin().reglas, catsGasto()).sub;
}

/**
 * Marks the transfers between two accounts of the user that came in with different files, and says how many. Only
 * between accounts that are both known: a salary and a rent of one amount would otherwise cancel out.
 */
export function emparejarInternos(): number {
  const pares = mientrasNoCambie<ParejaInterna[]>('emparejar', () =>
    parejasInternas(
      quizasTraspasos(movimientosTodos()).filter(m => m.cuenta),
      catsGasto(),
    ).filter(({ sale, entra }) => emparejables(sale, entra)),
  );
  for (const { sale, entra } of pares) {
    for (const m of [sale, entra]) {
      m.sub = 'entre-cuentas';
      delete m.sinCat;
    }
    sale.parAuto = entra.id;
    entra.parAuto = sale.id;
  }
  return pares.length;
}

/** Whatever the ledger holds now, it counts each euro once. */
export function ordenarTraspasos() {
  ordenarEntradasDeTarjeta();
  emparejarInternos();
}
