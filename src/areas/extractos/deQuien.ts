// Whose movements a statement tells: its account when the document or the ledger says so, else what the user answers.

import { S } from '../../cascara';
import { finalDeIban, sueltasDeOtra } from '../../nucleo/dinero/finanzas';
import { type Html, html } from '../../nucleo/html';
import { idNuevo } from '../../nucleo/ids';
import type { Movimiento } from '../../nucleo/tipos/dinero';
import { cuentaPorId, cuentas, cuentasConocidas, movimientos, registrarCuenta } from '../finanzas/servicios';
import { cuentaDeEtiqueta, deBanco, elegirCuenta, NUEVA, nombreLibre, sinDigitos } from './cuentas';
import { registrarTarjeta, TARJETA_NUEVA } from './fichas';
import {
  deTarjeta,
  dondeYaEsta,
  filasDe,
  laDeOtrosMeses,
  laQueParece,
  noEsDeTarjeta,
  posibles,
  sonCompras,
} from './parecida';
import { sinCuentaAun } from './remate';
import type { Extracto } from './vista';

type Leido = Extracto['leido'];

const cuentaQueDice = (leido: Leido) => cuentaPorId(cuentaDeEtiqueta(leido.cuenta));

/** A statement as it was read, with the account that it speaks of. */
export function extractoDe(leido: Leido, texto: string | null, fichero: File | null): Extracto {
  // The account that a list of purchases names is the one that pays the card.
  const { cuenta: pagadora, ...lista } = leido;
  if (pagadora && sonCompras(leido)) return extractoDe(lista, texto, fichero);
  const cuenta = cuentaQueDice(leido)?.id || dondeYaEsta(leido) || leido.cuenta || laQueParece(leido);
  return { leido, texto, fichero, cuenta, supuesta: !leido.cuenta };
}

/**
 * Whether the user has to say whose movements these are: the document does not, or nobody has noted its digits. Once
 * they have an account of their own, only what another one holds already brings the question back.
 */
export function sinCuenta({ leido }: Extracto): boolean {
  if (cuentaQueDice(leido) || !leido.movimientos.length) return false;
  if (!leido.cuenta) return true;
  const yaTiene = movimientos().some(m => m.cuenta === leido.cuenta);
  return yaTiene ? dondeYaEsta(leido) !== undefined : sinDigitos().length > 0;
}

export const elegirSuCuenta = (atributos: Html, { leido, cuenta }: Extracto): Html =>
  leido.cuenta
    ? elegirCuenta(
        atributos,
        `Crear una cuenta nueva (${leido.cuenta})`,
        cuenta === leido.cuenta ? '' : cuenta,
        posibles(leido),
      )
    : elegirCuenta(atributos, 'No lo sé', cuenta, [
        ...posibles(leido),
        { id: NUEVA, nombre: 'Crear una cuenta nueva' },
        ...(noEsDeTarjeta(leido) ? [] : [{ id: TARJETA_NUEVA, nombre: 'Crear una tarjeta de crédito' }]),
      ]);

/** Why a card is among the answers. */
export const parecenCompras = ({ leido }: Extracto): Html | '' =>
  sonCompras(leido)
    ? html`Parecen compras de una tarjeta: con ella cuentan como gasto, y no como dinero que entra.`
    : '';

export const ponSuCuenta = (extracto: Extracto, elegida: string) => {
  extracto.cuenta = elegida || (extracto.leido.cuenta ?? '');
  extracto.supuesta = false;
};

/** The stored rows of this statement that have no account yet. */
const sueltos = (extracto: Extracto): Movimiento[] =>
  extracto.cuenta ? sinCuentaAun(filasDe(extracto), extracto.cuenta) : [];

/** Whether there is something to note although no row is new: whose they are. */
export const hayCuentaQueApuntar = (extracto: Extracto): boolean => {
  const elegida = cuentaPorId(extracto.cuenta);
  return sueltos(extracto).length > 0 || (!!extracto.leido.cuenta && !!elegida && !finalDeIban(elegida));
};

/** Says whose they are, of the stored rows too that nobody knew it of; gives the account. */
export function asegurar(extracto: Extracto): string {
  const deNadie = sueltos(extracto);
  const cuenta = cuentaSuya(extracto);
  if (cuenta) for (const m of deNadie) m.cuenta = cuenta;
  return cuenta;
}

/**
 * Stored rows without an account that are not of this one get one of their own: what went from one to the other is known
 * then.
 */
export function apartarDeOtra(filas: Leido['movimientos'], cuenta: string) {
  const suyos = cuenta && !deTarjeta(cuenta) ? sueltasDeOtra(filas, movimientos()) : [];
  if (!suyos.length) return;
  const otras = deBanco(cuentasConocidas()).filter(({ id }) => id !== cuenta);
  const otra = laDeOtrosMeses(suyos, otras) ?? registrarNueva();
  for (const m of suyos) m.cuenta = otra;
}

/** The other files of a batch come first, for they may tell of them. */
export const apartarLosDeOtra = (extracto: Extracto) => apartarDeOtra(filasDe(extracto), extracto.cuenta);

function registrarNueva(): string {
  const nueva = { id: idNuevo('ct'), nombre: nombreLibre() };
  S.fin.cuentas = [...cuentas(), nueva];
  return nueva.id;
}

/** The chosen account, made or with the digits of the document from now on. */
function cuentaSuya({ leido, cuenta }: Extracto): string {
  if (cuenta === NUEVA) return registrarNueva();
  if (cuenta === TARJETA_NUEVA) return registrarTarjeta().id;
  const elegida = cuentaPorId(cuenta);
  if (elegida && !finalDeIban(elegida) && /\d{4}$/.test(leido.cuenta ?? ''))
    registrarCuenta(cuenta, { iban: leido.cuenta!.slice(-4) });
  // While the sheet was open, another device may have taken it away.
  return cuentasConocidas().some(c => c.id === cuenta) ? cuenta : (leido.cuenta ?? '');
}
