// Whose movements a statement tells: its account when the document or the ledger says so, else what the user answers.

import { S } from '../../cascara';
import { esDeOtra, finalDeIban, novedades, VENTANA_DUPLICADOS } from '../../nucleo/dinero/finanzas';
import { conSignoDeCompras } from '../../nucleo/documentos/extracto_tarjeta';
import type { Html } from '../../nucleo/html';
import { idNuevo } from '../../nucleo/ids';
import type { Cuenta, Movimiento } from '../../nucleo/tipos/dinero';
import { cuentaPorId, cuentas, cuentasConocidas, movimientos, registrarCuenta } from '../finanzas/servicios';
import { cuentaDeEtiqueta, elegirCuenta, NUEVA, nombreLibre, sinDigitos } from './cuentas';
import { sinCuentaAun } from './remate';
import type { Extracto } from './vista';

type Leido = Extracto['leido'];

const cuentaQueDice = (leido: Leido) => cuentaPorId(cuentaDeEtiqueta(leido.cuenta));
const posibles = (leido: Leido): Cuenta[] => (leido.cuenta ? sinDigitos() : cuentasConocidas());

/** What it tells of the account that it goes into. */
export const filasDe = ({ leido, cuenta }: Pick<Extracto, 'leido' | 'cuenta'>): Leido['movimientos'] =>
  cuentaPorId(cuenta)?.tipo === 'credito' ? [...conSignoDeCompras(leido.movimientos)] : leido.movimientos;

/** Of those accounts, the one that holds most of its rows already; one or two may be chance. */
function dondeYaEsta(leido: Leido): string | undefined {
  let mejor = {
    id: undefined as string | undefined,
    n: Math.max(0, Math.min(2, leido.movimientos.length - 1)),
  };
  for (const { id } of posibles(leido)) {
    const guardados = movimientos().filter(m => m.cuenta === id);
    const filas = filasDe({ leido, cuenta: id });
    const n = novedades(guardados, filas, { dias: VENTANA_DUPLICADOS }).repes.length;
    if (n > mejor.n && !esDeOtra(filas, guardados)) mejor = { id, n };
  }
  return mejor.id;
}

/** A statement as it was read, with the account that it speaks of. */
export const extractoDe = (leido: Leido, texto: string | null, fichero: File | null): Extracto => ({
  leido,
  texto,
  fichero,
  cuenta: cuentaQueDice(leido)?.id ?? dondeYaEsta(leido) ?? leido.cuenta ?? '',
});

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
      ]);
export const ponSuCuenta = (extracto: Extracto, elegida: string) => {
  extracto.cuenta = elegida || (extracto.leido.cuenta ?? '');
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

/** The chosen account, made or with the digits of the document from now on. */
function cuentaSuya({ leido, cuenta }: Extracto): string {
  if (cuenta === NUEVA) {
    const nueva = { id: idNuevo('ct'), nombre: nombreLibre() };
    S.fin.cuentas = [...cuentas(), nueva];
    return nueva.id;
  }
  const elegida = cuentaPorId(cuenta);
  if (elegida && !finalDeIban(elegida) && /\d{4}$/.test(leido.cuenta ?? ''))
    registrarCuenta(cuenta, { iban: leido.cuenta!.slice(-4) });
  // While the sheet was open, another device may have taken it away.
  return cuentasConocidas().some(c => c.id === cuenta) ? cuenta : (leido.cuenta ?? '');
}
