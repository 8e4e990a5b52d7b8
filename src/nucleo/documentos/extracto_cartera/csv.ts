// The file of all transactions, which is two things at once: what happened in the portfolio, and what it moved in
// the broker's cash account.

import { redondea } from '../../dinero/finanzas/importes';
import { esDia } from '../../fechas';
import { porFecha } from '../../listas';
import { redondeoA } from '../../redondeo';
import { type Centimos, centimos, type Operacion } from '../../tipos/dinero';
import { partirLinea } from '../extracto/tabla';
import { resumen } from './apuntes';
import { unidadesDe } from './posiciones';
import { ES_ISIN } from './textos';
import type { Apunte, ClaseApunte, LecturaOperaciones, OperacionLeida } from './tipos';

const BROKER = 'Trade Republic';

interface MovimientoBroker {
  fecha: string;
  cents: Centimos;
  concepto: string;
  cuenta: typeof BROKER;
}

export interface SplitLeido {
  fecha: string;
  isin: string;
  nombre: string;
  /** Negative when units are taken away. */
  unidadesExtra: number;
}

export interface LecturaCsv extends LecturaOperaciones {
  splits: SplitLeido[];
  movimientos: MovimientoBroker[];
  /** Rows without any effect. */
  ignoradas: number;
  desde: string | null;
  hasta: string | null;
}

const CABECERA_TR = ['transaction_id', 'asset_class', 'amount', 'type', 'category'];

const lineasDe = (texto: string): string[] =>
  texto
    .replace(/^\ufeff/, '')
    .split(/\r?\n/)
    .filter(linea => linea.trim());

export function esCsvTradeRepublic(texto: string): boolean {
  const [primera = ''] = lineasDe(texto);
  return CABECERA_TR.every(nombre => primera.includes(nombre));
}

const aDecimal = (txt: string): number => Number(txt.replace(/[−–]/, '-').replace(',', '.'));

/** An empty cell is 0; null for one that cannot be read. */
function centsDe(txt: string): number | null {
  const cents = redondea(aDecimal(txt) * 100);
  return Number.isFinite(cents) ? cents : null;
}

interface Fila {
  fecha: string;
  tipo: string;
  categoria: string;
  isin: string | null;
  nombre: string;
  /** Signed. */
  unidades: number;
  /** Amount, fee and tax together; null when the amount cannot be read. */
  cents: number | null;
  esBono: boolean;
  otraParte: string;
}

function filaDe(celda: (columna: string) => string): Fila | null {
  const fecha = (celda('date') || celda('datetime')).slice(0, 10);
  if (!esDia(fecha)) return null;
  const importe = centsDe(celda('amount'));
  const costes = (centsDe(celda('fee')) ?? 0) + (centsDe(celda('tax')) ?? 0);
  const isin = ES_ISIN.test(celda('symbol')) ? celda('symbol') : null;
  return {
    fecha,
    tipo: celda('type').toUpperCase(),
    categoria: celda('category').toUpperCase(),
    isin,
    nombre: celda('name') || isin || '',
    unidades: aDecimal(celda('shares')) || 0,
    cents: importe === null ? null : importe + costes,
    esBono: celda('asset_class').toUpperCase() === 'BOND',
    otraParte: celda('counterparty_name'),
  };
}

const ES_TRANSFERENCIA = /INBOUND|OUTBOUND|TRANSFER|WITHDRAWAL|DEPOSIT/;

function claseDeFila({ tipo, isin }: Fila): ClaseApunte | null {
  if (tipo === 'DIVIDEND') return 'dividendo';
  if (tipo === 'INTEREST_PAYMENT') return isin ? 'cupon' : 'interes';
  if (tipo === 'TAX_OPTIMIZATION') return 'impuesto';
  if (tipo === 'BONUS') return 'bonificacion';
  return ES_TRANSFERENCIA.test(tipo) ? 'efectivo' : null;
}

function conceptoDeApunte(clase: ClaseApunte, { nombre, isin, otraParte }: Fila, entra: boolean): string {
  switch (clase) {
    case 'dividendo':
      return `Dividendo ${nombre}`;
    case 'cupon':
      return `Cupón ${nombre} (${isin})`;
    case 'interes':
      return `Intereses de la cuenta ${BROKER}`;
    case 'impuesto':
      return `Ajuste fiscal ${BROKER}`;
    case 'bonificacion':
      return `Bonificación ${BROKER}`;
    case 'efectivo':
      return `Transferencia ${entra ? 'recibida de' : 'enviada a'} ${otraParte || nombre || 'otra cuenta'}`;
    default:
      return `Vencimiento ${nombre} (${isin})`;
  }
}

/** A plain decimal number, however small. */
const enDecimal = (n: number): string =>
  String(n).includes('e') ? n.toFixed(12).replace(/0+$/, '') : String(n);

export function leerCsvTradeRepublic(texto: string): LecturaCsv {
  const operaciones: OperacionLeida[] = [];
  const otros: Apunte[] = [];
  const descartadas: string[] = [];
  const splits: SplitLeido[] = [];
  const movimientos: MovimientoBroker[] = [];
  let ignoradas = 0;

  const [primera = '', ...lineas] = lineasDe(texto);
  const sep = primera.split(';').length > primera.split(',').length ? ';' : ',';
  const columnas = new Map(partirLinea(primera.toLowerCase(), sep).map((nombre, i) => [nombre, i]));
  const esSuyo = ['amount', 'type', 'date'].every(nombre => columnas.has(nombre));

  const mueve = ({ fecha, cents }: Fila, concepto: string) => {
    if (cents) movimientos.push({ fecha, cents: centimos(cents), concepto, cuenta: BROKER });
  };
  const apunta = (fila: Fila, clase: ClaseApunte, importe: number) =>
    otros.push({
      fecha: fila.fecha,
      clase,
      importeCents: centimos(Math.abs(importe)),
      signo: importe < 0 ? -1 : 1,
      isin: fila.isin,
      saldo: null,
    });

  /** False when the row cannot be read; the same below. */
  function leeCompraventa(fila: Fila): boolean {
    const { fecha, isin, nombre, cents } = fila;
    const unidades = Math.abs(fila.unidades);
    if (!isin || !unidades || !cents) return false;
    const venta = fila.tipo === 'SELL';
    const importeCents = centimos(Math.abs(cents));
    operaciones.push({
      fecha,
      isin,
      venta,
      unidades,
      importeCents,
      precioCents: centimos(redondea(importeCents / unidades)),
      nombre,
      saldo: null,
      raro: cents > 0 !== venta,
      clase: fila.esBono ? 'rf' : null,
    });
    mueve(fila, `${venta ? 'Venta' : 'Compra'} ${enDecimal(unidades)} ${nombre} (${isin})`);
    return true;
  }

  function lee(fila: Fila): boolean {
    const { fecha, tipo, categoria, isin, nombre, cents } = fila;
    if (categoria === 'TRADING' && (tipo === 'BUY' || tipo === 'SELL')) return leeCompraventa(fila);
    if (tipo === 'SPLIT') {
      if (isin && fila.unidades) splits.push({ fecha, isin, nombre, unidadesExtra: fila.unidades });
      return true;
    }
    // A change of custody leaves and comes back on the same day.
    if (tipo === 'MIGRATION') {
      ignoradas++;
      return true;
    }
    // The other row of a maturity moves the units, not the money.
    if (tipo === 'FINAL_MATURITY' && categoria !== 'CASH') return true;
    if (cents === null) return false;
    if (tipo === 'FINAL_MATURITY_CANCELLED') {
      apunta(fila, 'anula-vencimiento', cents);
      return true;
    }
    if (tipo === 'FINAL_MATURITY') {
      apunta(fila, cents < 0 ? 'anula-vencimiento' : 'vencimiento', cents);
      mueve(fila, conceptoDeApunte('vencimiento', fila, true));
      return true;
    }
    if (!cents && tipo !== 'TAX_OPTIMIZATION') {
      ignoradas++;
      return true;
    }
    const clase = claseDeFila(fila);
    if (!clase) {
      // Whatever it is called: money that went to somebody, or came from there.
      const quien = fila.otraParte || nombre;
      if (categoria !== 'CASH' || !quien) return false;
      mueve(fila, quien);
      return true;
    }
    apunta(fila, clase, cents);
    mueve(fila, conceptoDeApunte(clase, fila, cents > 0));
    return true;
  }

  for (const linea of esSuyo ? lineas : []) {
    const celdas = partirLinea(linea, sep);
    const fila = filaDe(columna => celdas[columnas.get(columna) ?? -1] ?? '');
    if (!fila || !lee(fila)) descartadas.push(linea.slice(0, 90));
  }
  operaciones.sort(porFecha);
  movimientos.sort(porFecha);
  return {
    ...resumen(operaciones, otros, descartadas),
    splits,
    movimientos,
    ignoradas,
    desde: movimientos[0]?.fecha ?? null,
    hasta: movimientos.at(-1)?.fecha ?? null,
  };
}

/** By how much a split multiplied the units held before its day; null when there were none, or none were left. */
export function factorDeSplit(
  pos: { lotes?: readonly Operacion[]; ventas?: readonly Operacion[] },
  { fecha, unidadesExtra }: Pick<SplitLeido, 'fecha' | 'unidadesExtra'>,
): number | null {
  const antes = (lineas: readonly Operacion[] = []) =>
    unidadesDe(lineas.filter(l => !l.iso || l.iso < fecha));
  const tenia = redondeoA(antes(pos.lotes) - antes(pos.ventas), 6);
  const factor = (tenia + unidadesExtra) / tenia;
  if (tenia <= 0 || !(factor > 0)) return null;
  const entero = Math.round(factor);
  return (entero && Math.abs(factor - entero) < 0.001 ? entero : redondeoA(factor, 4)) || null;
}
