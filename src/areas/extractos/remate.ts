// What every document does once the user has said yes: its movements, its record, and what they complete of what was
// there, in one undo step. Nothing here waits, so a second tap finds the work done.

import { S } from '../../cascara';
import {
  aliasDeCuentas,
  categoriza,
  firmaDe,
  idDeCuenta,
  mesDeISO,
  novedadesDeCuenta,
  porFecha,
} from '../../nucleo/dinero/finanzas';
import type { MovimientoLeido } from '../../nucleo/documentos/extracto';
import { idNuevo } from '../../nucleo/ids';
import { porClave } from '../../nucleo/listas';
import type { Movimiento } from '../../nucleo/tipos/dinero';
import {
  apuntarDocumento,
  CON_MOVIMIENTOS,
  cambiar,
  catsGasto,
  cuentas,
  type DatosDoc,
  fin,
  movimientos,
} from '../finanzas/servicios';
import { fundirNominas } from '../nominas/servicios';
import { fundirPagos } from '../pagos/servicios';
import { reconocerRecibos } from './recibos';

/** One undoable import, with everything that it completes. */
export const traer = <T>(etiqueta: string, fn: () => T): T =>
  cambiar(
    etiqueta,
    () => {
      // Older documents may lack the list.
      S.fin.movimientos ??= [];
      const hecho = fn();
      S.fin.movimientos.sort(porFecha);
      fundirNominas();
      fundirPagos();
      reconocerRecibos();
      return hecho;
    },
    CON_MOVIMIENTOS,
  );

type Leido = Pick<MovimientoLeido, 'fecha' | 'concepto' | 'cents' | 'detalle'>;

export interface Reparto<M> {
  entran: M[];
  repes: M[];
}

const comoLoDijoElBanco = (m: Movimiento): string => firmaDe(m.comoVino ?? m);

/**
 * The account that a statement was brought into by mistake: it holds most of these rows, of the days of which it has
 * any. A fee that two accounts pay on one day is chance.
 */
function dondeNoEra(leidos: readonly Leido[], cuenta: string): string | undefined {
  if (!cuenta) return undefined;
  const [dias, firmas] = [new Set(leidos.map(fila => fila.fecha)), new Set(leidos.map(firmaDe))];
  const enOtra = movimientos()
    .filter(m => m.cuenta && m.cuenta !== cuenta && !m.provisional && !m.padre)
    .filter(m => dias.has((m.comoVino ?? m).fecha) && firmas.has(comoLoDijoElBanco(m)));
  return [...porClave(enOtra, m => m.cuenta)].find(([, iguales]) => {
    const fechas = iguales.map(m => m.fecha).sort();
    const deEsosDias = leidos.filter(fila => fila.fecha >= fechas[0]! && fila.fecha <= fechas.at(-1)!);
    return iguales.length >= 3 && iguales.length * 2 > deEsosDias.length;
  })?.[0];
}

/** What is new in an account. `yaEntran`: what other documents are about to bring. */
export function nuevosDe<M extends Leido>(
  leidos: readonly M[],
  cuenta = '',
  { yaEntran = [], otrasPalabras }: { yaEntran?: readonly Movimiento[]; otrasPalabras?: boolean } = {},
): Reparto<M> {
  const alias = new Map(aliasDeCuentas(cuentas()));
  const otra = dondeNoEra(leidos, cuenta);
  if (otra) alias.set(otra, idDeCuenta(cuenta, alias));
  return novedadesDeCuenta([...movimientos(), ...yaEntran], leidos, { cuenta, alias, otrasPalabras });
}

/** The stored rows of a document that its account lacks: they have none yet, or were brought into another one. */
export function porRecolocar(leidos: readonly Leido[], cuenta: string): Movimiento[] {
  const otra = dondeNoEra(leidos, cuenta);
  const guardados = porClave(
    movimientos().filter(
      m => !m.provisional && !m.padre && (!m.cuenta || m.cuenta === cuenta || m.cuenta === otra),
    ),
    comoLoDijoElBanco,
  );
  return leidos.flatMap(fila => {
    const iguales = guardados.get(firmaDe(fila)) ?? [];
    const enSuSitio = iguales.findIndex(m => m.cuenta === cuenta);
    return iguales.splice(Math.max(0, enSuSitio), 1).filter(m => m.cuenta !== cuenta);
  });
}

/** Adds them to the ledger, each in its category. */
export function apuntarMovimientos(entran: readonly Leido[], cuenta = '') {
  const { reglas } = S.fin;
  const cats = catsGasto();
  for (const { fecha, concepto, cents, detalle } of entran)
    S.fin.movimientos.push({
      id: idNuevo('mv'),
      fecha,
      concepto,
      cents,
      ...(detalle && { detalle }),
      sub: categoriza({ concepto, cents }, reglas, cats).sub,
      origen: 'extracto',
      ...(cuenta && { cuenta }),
    });
}

/** The month and the day of a document: its last day, or that of the last movement that it brought. */
export const fechado = (hasta: string | null | undefined, entran: readonly Leido[]): DatosDoc => ({
  mes: mesDeISO(hasta || entran.at(-1)?.fecha || ''),
  fecha: hasta || null,
});

export const sinExtension = (fichero: File | null): string => fichero?.name.replace(/\.[a-z]+$/i, '') ?? '';

/** The record of a document that was brought in. The same one again keeps its place, and adds nothing by itself. */
export function anotarDocumento(tipo: string, datos: DatosDoc, fichero: File | null) {
  const igual = fin().documentos?.find(
    doc =>
      doc.tipo === tipo &&
      (doc.fecha ?? null) === (datos.fecha ?? null) &&
      doc.cuenta === datos.cuenta &&
      (!fichero || doc.nombre === fichero.name),
  );
  if (igual && datos.n === 0) return;
  const n = datos.n === undefined ? {} : { n: datos.n + (igual?.n ?? 0) };
  apuntarDocumento(tipo, { ...datos, ...n }, fichero, { enLugarDe: igual?.id });
}
