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
  sueltasDeOtra,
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
import { eranDeDebito } from './debito';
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

/** What is new in an account. `yaEntran`: what other documents are about to bring. */
export const nuevosDe = <M extends Leido>(
  leidos: readonly M[],
  cuenta = '',
  {
    yaEntran = [],
    otrasPalabras,
    supuesta,
  }: { yaEntran?: readonly Movimiento[]; otrasPalabras?: boolean; supuesta?: boolean } = {},
): Reparto<M> => {
  const alias = new Map(aliasDeCuentas(cuentas()));
  for (const { id } of eranDeDebito(leidos, cuenta)) alias.set(id, idDeCuenta(cuenta, alias));
  return novedadesDeCuenta([...movimientos(), ...yaEntran], leidos, {
    cuenta,
    alias,
    supuesta,
    otrasPalabras,
    deFichero: true,
  });
};

/** The stored rows of a document that have no account yet, beside those that its account has. */
export function sinCuentaAun(leidos: readonly Leido[], cuenta: string): Movimiento[] {
  const ajenos = new Set(sueltasDeOtra(leidos, movimientos()));
  const guardados = porClave(
    movimientos().filter(
      m => !m.provisional && !m.padre && (m.cuenta ? m.cuenta === cuenta : !ajenos.has(m)),
    ),
    m => firmaDe(m.comoVino ?? m),
  );
  return leidos.flatMap(fila => {
    const iguales = guardados.get(firmaDe(fila)) ?? [];
    const i = Math.max(
      0,
      iguales.findIndex(m => m.cuenta),
    );
    return iguales.splice(i, 1).filter(m => !m.cuenta);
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
