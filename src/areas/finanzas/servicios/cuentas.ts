// What changes the accounts of the home: their balances, which are money that one has, and joining two of them. Undo,
// saving and repainting are the caller's.

import { S } from '../../../cascara';
import { codigoDivisa } from '../../../nucleo/dinero/cartera';
import {
  apuntaSaldo,
  type Duplicado,
  finalDeIban,
  firmaDe,
  fusionCuentas,
} from '../../../nucleo/dinero/finanzas';
import { hoyISO } from '../../../nucleo/fechas';
import { sinTildes } from '../../../nucleo/formato';
import { idNuevo } from '../../../nucleo/ids';
import { porClave, propio } from '../../../nucleo/listas';
import type { Centimos, Cuenta, Posicion } from '../../../nucleo/tipos/dinero';
import { quitarRepetidos } from './cambios';
import { cuentaPorId, cuentas, cuentasConocidas } from './libro';

/** The position of an account, an open one first. */
const deLaCuenta = (id: string): Posicion | undefined => {
  const posiciones = (S.fin.posiciones ?? []).filter(p => p.cuenta === id);
  return posiciones.find(p => !p.cerrada) ?? posiciones[0];
};

/** Cash in euros, as balances are, that somebody noted and that belongs to no account. */
export const efectivoSuelto = (): Posicion[] =>
  (S.fin.posiciones ?? []).filter(
    p => p.clase === 'efectivo' && codigoDivisa(p.divisa) === 'EUR' && !p.cuenta && !p.cerrada,
  );

const tocaya = (nombre: string): Posicion | undefined =>
  efectivoSuelto().find(p => sinTildes(p.nombre) === sinTildes(nombre));
const cuentaConocida = (id: string): Cuenta => cuentasConocidas().find(c => c.id === id) ?? { id };

function abrirPosicion(id: string): Posicion {
  const { nombre = id } = cuentaConocida(id);
  const nueva: Posicion = {
    id: idNuevo('po'),
    nombre,
    clase: 'efectivo',
    divisa: 'EUR',
    cuenta: id,
    lotes: [],
    ventas: [],
  };
  S.fin.posiciones = [...(S.fin.posiciones ?? []), nueva];
  return nueva;
}

/**
 * The latest balance of an account is money: the position of that account takes it, unless it knows better of a later
 * day. None is made where cash is noted that belongs to no account, for it may be the same; a card holds none.
 */
export function contarSaldo(id: string) {
  const ultimo = propio(S.fin.saldos, id)?.at(-1);
  const { nombre = id, tipo } = cuentaConocida(id);
  const atada = deLaCuenta(id);
  if (tipo === 'credito') {
    if (atada) atada.cerrada ??= hoyISO();
    return;
  }
  if (!ultimo) return;
  const posicion = atada ?? tocaya(nombre) ?? (efectivoSuelto().length ? undefined : abrirPosicion(id));
  if (!posicion) return;
  delete posicion.cerrada;
  posicion.cuenta = id;
  if ((posicion.visto ?? '') <= ultimo.iso)
    Object.assign(posicion, { cents: ultimo.cents, visto: ultimo.iso });
}

/** The accounts whose balance counts nowhere, because it may be cash that is noted under another name. */
export const saldosSinContar = (): Cuenta[] =>
  cuentasConocidas().filter(
    ({ id, nombre = id, tipo }) =>
      tipo !== 'credito' && propio(S.fin.saldos, id)?.at(-1)?.cents && !deLaCuenta(id) && !tocaya(nombre),
  );

/** Somebody said what such a balance is: the cash of that position, or else money apart. */
export function situarSaldo(id: string, posicion: Posicion | undefined) {
  (posicion ?? abrirPosicion(id)).cuenta = id;
  contarSaldo(id);
}

/** The balance of an account on a day. */
export function ponerSaldo(id: string, dia: string, cents: Centimos) {
  const fotos = apuntaSaldo(propio(S.fin.saldos, id), dia, cents);
  S.fin.saldos = { ...S.fin.saldos, [id]: fotos };
  if (fotos.at(-1)?.iso === dia) contarSaldo(id);
}

/**
 * An account known only from movements keeps its id when it is registered: they stay its own. With new digits, it takes
 * over what statements brought under them.
 */
export function registrarCuenta(id: string, datos: Partial<Cuenta>) {
  const cuenta = cuentaPorId(id) ?? { id };
  if (!cuentaPorId(id)) S.fin.cuentas = [...cuentas(), cuenta];
  Object.assign(cuenta, datos);
  const suelta = `···${finalDeIban(cuenta)}`;
  if (
    datos.iban &&
    cuenta.tipo !== 'credito' &&
    S.fin.movimientos.some(m => m.cuenta === suelta && suelta !== id)
  )
    quitarCuenta({ id: suelta }, cuenta);
}

/** What both records of one account have, one for one. */
function yaEnLaOtra(de: string, a: string): Duplicado[] {
  const iguales = porClave(
    S.fin.movimientos.filter(m => m.cuenta === a && !m.padre),
    firmaDe,
  );
  return S.fin.movimientos.flatMap(sobrar => {
    const quedar = sobrar.cuenta === de && !sobrar.padre && iguales.get(firmaDe(sobrar))?.shift();
    return quedar ? [{ quedar, sobrar }] : [];
  });
}

/** When two accounts become one, one position stays. That of an account that goes is money all the same. */
function soltarPosicion(de: string, a?: string) {
  const posicion = deLaCuenta(de);
  if (!posicion || posicion.cerrada) return;
  if (!a) {
    delete posicion.cuenta;
    return;
  }
  if (deLaCuenta(a)) posicion.cerrada = hoyISO();
  else posicion.cuenta = a;
  contarSaldo(a);
}

/**
 * Takes an account away, and all that is its own over to another. How many movements changed, and how many the other
 * one had already.
 */
export function quitarCuenta(cuenta: Cuenta, destino?: Cuenta): { n: number; repetidos: number } {
  const repetidos = destino ? yaEnLaOtra(cuenta.id, destino.id) : [];
  quitarRepetidos(repetidos);
  const { n, ...listas } = fusionCuentas(S.fin, cuenta.id, destino?.id);
  Object.assign(S.fin, listas, {
    cuentas: cuentas().filter(c => c.id !== cuenta.id),
    cuentasEsperadas: S.fin.cuentasEsperadas?.filter(c => c.cuenta !== cuenta.id),
  });
  soltarPosicion(cuenta.id, destino?.id);
  // The next statement names the digits of the one that went; never those of a card.
  const deOtraClase = cuenta.tipo === 'credito' && destino?.tipo !== 'credito';
  const digitos = finalDeIban(cuenta) || /···(\d{4})$/.exec(cuenta.nombre || cuenta.id)?.[1];
  if (destino && digitos && !deOtraClase && !finalDeIban(destino))
    registrarCuenta(destino.id, { nombre: destino.nombre || destino.id, iban: digitos });
  return { n, repetidos: repetidos.length };
}
