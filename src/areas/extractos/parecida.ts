// The account that a statement most likely speaks of when it names none: by what is stored of its days, or of others.

import {
  esDeOtra,
  firmaDe,
  loDiceElBanco,
  novedades,
  sueltasDeOtra,
  VENTANA_DUPLICADOS,
} from '../../nucleo/dinero/finanzas';
import { conSignoDeCompras } from '../../nucleo/documentos/extracto_tarjeta';
import { type Cuenta, centimos, type Movimiento } from '../../nucleo/tipos/dinero';
import { cuentaPorId, cuentasConocidas, movimientos } from '../finanzas/servicios';
import { deBanco, NUEVA, sinDigitos } from './cuentas';
import type { Extracto } from './vista';

type Leido = Extracto['leido'];

export const posibles = (leido: Leido): Cuenta[] => (leido.cuenta ? sinDigitos() : cuentasConocidas());

const guardadosEn = (cuenta: string): Movimiento[] => movimientos().filter(m => (m.cuenta ?? '') === cuenta);

export const deTarjeta = (cuenta: string): boolean => cuentaPorId(cuenta)?.tipo === 'credito';

/** What it tells of the account that it goes into. */
export const filasDe = ({ leido, cuenta }: Pick<Extracto, 'leido' | 'cuenta'>): Leido['movimientos'] =>
  deTarjeta(cuenta) ? [...conSignoDeCompras(leido.movimientos)] : leido.movimientos;

/** Of those accounts, the one that holds most of its rows already; one or two may be chance. */
export function dondeYaEsta(leido: Leido): string | undefined {
  let mejor = {
    id: undefined as string | undefined,
    n: Math.max(0, Math.min(2, leido.movimientos.length - 1)),
  };
  for (const { id } of posibles(leido)) {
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
export const laQueParece = (leido: Leido): string =>
  laDeOtrosMeses(leido.movimientos, posibles(leido)) ?? (esDeUnaNueva(leido) ? NUEVA : '');
