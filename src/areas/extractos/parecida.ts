// The account that a statement most likely speaks of when it names none: by what is stored of its days, or of others.

import {
  type Apunte,
  BASTAN,
  conocidos,
  esDeOtra,
  sueltasDeOtra,
  yaContadas,
} from '../../nucleo/dinero/finanzas';
import { conSignoDeCompras } from '../../nucleo/documentos/extracto_tarjeta';
import { elMayor } from '../../nucleo/listas';
import type { Cuenta, Movimiento } from '../../nucleo/tipos/dinero';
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
/** An account tells of what its cards pay, but also of its balance and its salary: it is none of them. */
export const noEsDeTarjeta = ({ cols, movimientos }: Leido): boolean =>
  cols.saldo !== undefined || esDeCuenta(movimientos);
const probables = (leido: Leido): Cuenta[] =>
  noEsDeTarjeta(leido) ? deBanco(posibles(leido)) : posibles(leido);

/** A card's purchases: its headings say so, or they are told without a sign. */
export function sonCompras(leido: Leido): boolean {
  const { cols, compras, movimientos } = leido;
  if (cols.debe !== undefined || cols.haber !== undefined || noEsDeTarjeta(leido)) return false;
  return !!compras || sonComprasSinSigno(movimientos);
}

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

/** The likely account that already has most of its rows. */
export const dondeYaEsta = (leido: Leido): string | undefined =>
  elMayor(probables(leido), ({ id }) => yaContadas(filasDe({ leido, cuenta: id }), guardadosEn(id)))?.id;

/** Among the accounts that do not contradict it, the one that pays and receives most of the same in other months. */
export function laDeOtrosMeses(filas: readonly Apunte[], entre: readonly Cuenta[]): string | undefined {
  // Where there are few payments, half of them are enough.
  const bastan = Math.min(BASTAN, conocidos(filas, filas) / 2);
  return elMayor(entre, ({ id }) => {
    const guardados = guardadosEn(id);
    const n = conocidos(filas, guardados);
    return n >= bastan && !esDeOtra(filas, guardados) ? n : 0;
  })?.id;
}

/** Whether what is stored of the same days is another account's: this one is not there yet. */
const esDeUnaNueva = ({ movimientos: filas }: Leido): boolean =>
  sueltasDeOtra(filas, movimientos()).length > 0 ||
  deBanco(cuentasConocidas()).some(({ id }) => esDeOtra(filas, guardadosEn(id)));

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
