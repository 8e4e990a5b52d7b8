// The account that a statement most likely speaks of when it names none: by what is stored of its days, or of others.

import {
  esDeOtra,
  firmaDe,
  loDiceElBanco,
  novedades,
  sueltasDeOtra,
  VENTANA_DUPLICADOS,
  yaContadas,
} from '../../nucleo/dinero/finanzas';
import { conSignoDeCompras } from '../../nucleo/documentos/extracto_tarjeta';
import { type Cuenta, centimos, type Movimiento } from '../../nucleo/tipos/dinero';
import {
  cuentaPorId,
  cuentasConocidas,
  esDeCuenta,
  movimientos,
  sonComprasSinSigno,
} from '../finanzas/servicios';
import { deBanco, NUEVA, sinDigitos } from './cuentas';
import { TARJETA_NUEVA } from './fichas';
import type { Extracto } from './vista';

type Leido = Extracto['leido'];

/** Whether that stands for an account, or a card, that the statement will have made. */
export const esNueva = (cuenta: string): boolean => cuenta === NUEVA || cuenta === TARJETA_NUEVA;

export const posibles = (leido: Leido): Cuenta[] => (leido.cuenta ? sinDigitos() : cuentasConocidas());
/** An account tells of what its cards pay, and of its salary too: it is none of them. */
const probables = (leido: Leido): Cuenta[] =>
  esDeCuenta(leido.movimientos) ? deBanco(posibles(leido)) : posibles(leido);

/** A card's purchases, told without a sign. The table of an account has its balance beside them. */
export const sonCompras = ({ cols, pdf, movimientos }: Leido): boolean =>
  !pdf && [cols.saldo, cols.debe, cols.haber].every(n => n === undefined) && sonComprasSinSigno(movimientos);

const guardadosEn = (cuenta: string): Movimiento[] => movimientos().filter(m => (m.cuenta ?? '') === cuenta);

/** Whether that account tells of these purchases too, one by one: the card is a debit card. */
const lasPaga = (compras: Leido['movimientos'], cuenta: string): boolean =>
  yaContadas(compras, guardadosEn(cuenta)) > 0;

export const deTarjeta = (cuenta: string): boolean =>
  cuenta === TARJETA_NUEVA || cuentaPorId(cuenta)?.tipo === 'credito';

/** What it tells of the account that it goes into. Purchases were spent, unless an account is said to have received them. */
export function filasDe({ leido, cuenta }: Pick<Extracto, 'leido' | 'cuenta'>): Leido['movimientos'] {
  const compras = [...conSignoDeCompras(leido.movimientos)];
  const gastadas = deTarjeta(cuenta) || (sonCompras(leido) && (!cuenta || lasPaga(compras, cuenta)));
  return gastadas ? compras : leido.movimientos;
}

/** Of those accounts, the one that holds most of its rows already; one or two may be chance. */
export function dondeYaEsta(leido: Leido): string | undefined {
  let mejor = {
    id: undefined as string | undefined,
    n: Math.max(0, Math.min(2, leido.movimientos.length - 1)),
  };
  for (const { id } of probables(leido)) {
    const guardados = guardadosEn(id);
    const filas = filasDe({ leido, cuenta: id });
    const n = novedades(guardados, filas, { dias: VENTANA_DUPLICADOS }).repes.length;
    if (n > mejor.n && !esDeOtra(filas, guardados)) mejor = { id, n };
  }
  return mejor.id;
}

/** One or two may be chance. */
const BASTAN = 3;

type Apunte = Pick<Movimiento, 'fecha' | 'concepto' | 'cents'>;

const pagos = (filas: readonly Apunte[]): string[] => filas.map(m => firmaDe({ ...m, fecha: '' }));
const quienes = (filas: readonly Apunte[]): string[] => pagos(filas.map(m => ({ ...m, cents: centimos(0) })));

/**
 * Of those accounts, the one that pays and receives most of the same in other months. Of a small one that may be little:
 * half of all, or only with whom it was.
 */
export function laDeOtrosMeses(filas: readonly Apunte[], entre: readonly Cuenta[]): string | undefined {
  if (filas.length < BASTAN) return undefined;
  const [mejor, otra] = entre
    .flatMap(({ id }) => {
      const guardados = guardadosEn(id);
      if (esDeOtra(filas, guardados)) return [];
      const [suyos, conocidos] = [new Set(pagos(guardados)), new Set(quienes(guardados))];
      const iguales = pagos(filas).filter(pago => suyos.has(pago));
      const n = new Set(iguales).size;
      const esSuya =
        n >= BASTAN ||
        iguales.length * 2 >= filas.length ||
        quienes(filas).every(quien => conocidos.has(quien));
      return esSuya ? { id, n } : [];
    })
    .sort((a, b) => b.n - a.n);
  return mejor && mejor.n > (otra?.n ?? -1) ? mejor.id : undefined;
}

/** Whether what is stored of the same days is another account's: this one is not there yet. */
const esDeUnaNueva = ({ movimientos: filas }: Leido): boolean =>
  movimientos().some(m => !m.cuenta && loDiceElBanco(m))
    ? sueltasDeOtra(filas, movimientos()).length > 0
    : deBanco(cuentasConocidas()).some(({ id }) => esDeOtra(filas, guardadosEn(id)));

/** The account that it most likely speaks of, when neither it nor what is stored says so. */
export function laQueParece(leido: Leido): string {
  if (!sonCompras(leido))
    return laDeOtrosMeses(leido.movimientos, probables(leido)) ?? (esDeUnaNueva(leido) ? NUEVA : '');
  const compras = filasDe({ leido, cuenta: TARJETA_NUEVA });
  if (lasPaga(compras, '')) return '';
  const tarjetas = posibles(leido).filter(({ id }) => deTarjeta(id));
  const libre = tarjetas.find(({ id }) => !esDeOtra(compras, guardadosEn(id)));
  return laDeOtrosMeses(compras, tarjetas) ?? libre?.id ?? TARJETA_NUEVA;
}
