// Which of the user's accounts a document speaks of.

import { desplegable, S } from '../../cascara';
import { aliasDeCuentas, finalDeIban, idDeCuenta } from '../../nucleo/dinero/finanzas';
import { sinTildes } from '../../nucleo/formato';
import type { Html } from '../../nucleo/html';
import { idNuevo } from '../../nucleo/ids';
import { palabras } from '../../nucleo/palabras';
import type { Cuenta } from '../../nucleo/tipos/dinero';
import { cuentas, cuentasConocidas } from '../finanzas/servicios';

export const BROKER = 'Trade Republic';

/** A card may go by the digits of the account that pays it: it is never what a bank's document speaks of. */
export const deBanco = (lista: readonly Cuenta[] = cuentas()): Cuenta[] =>
  lista.filter(c => c.tipo !== 'credito');

/** The registered account that a label such as "···1234" stands for; the label itself when there is none. */
export const cuentaDeEtiqueta = (etiqueta: string | undefined): string =>
  idDeCuenta(etiqueta, aliasDeCuentas(deBanco())) ?? '';

export const digitosDe = (c: Cuenta): string =>
  finalDeIban(c) || (/···(\d{4})$/.exec(c.nombre ?? '')?.[1] ?? '');

/** The accounts that a document may speak of although it names digits that nobody has noted. */
export const sinDigitos = (): Cuenta[] => deBanco().filter(c => !digitosDe(c));

/** Stands for an account that does not exist yet. */
export const NUEVA = '+';

/** For an account of which nothing is known: "Cuenta", "Cuenta 2"… */
export function nombreLibre(): string {
  const nombres = new Set(cuentas().map(c => c.nombre));
  let [nombre, n] = ['Cuenta', 1];
  while (nombres.has(nombre)) nombre = `Cuenta ${++n}`;
  return nombre;
}

/** The account with those last four digits, or else of that bank. One with other digits is another account. */
export function cuentaDe(digitos: string, banco: string): Cuenta | undefined {
  const conocidas = deBanco(cuentasConocidas());
  return (
    (digitos && conocidas.find(c => digitosDe(c) === digitos)) ||
    conocidas.find(c => !(digitos && digitosDe(c)) && sinTildes(c.nombre).includes(sinTildes(banco)))
  );
}

const DE_BROKER = palabras('broker|br[oó]ker|degiro|myinvestor|indexa|ib|interactive');

/** The account that holds the cash of the broker; nothing rather than a guess. */
export function cuentaDelBroker(digitos = ''): Cuenta | undefined {
  const posibles = deBanco(cuentasConocidas()).filter(c => DE_BROKER(c.nombre) && !(digitos && digitosDe(c)));
  return cuentaDe(digitos, BROKER) ?? posibles.find(c => S.fin.saldos?.[c.id]?.length) ?? posibles[0];
}

export interface CuentaNueva {
  nombre: string;
  digitos: string;
}
/** What would be a new account may be there already: the only one with those digits, or else one of that name. */
export function yaRegistrada({ nombre, digitos }: CuentaNueva): Cuenta | undefined {
  const conEsosDigitos = deBanco().filter(c => digitos && digitosDe(c) === digitos);
  return conEsosDigitos.length === 1 ? conEsosDigitos[0] : deBanco().find(c => c.nombre === nombre);
}

/** The account with that id, registered if only movements named it; without an id a new one, unless it is there already. */
export function asegurarCuenta(id: string, cuenta: CuentaNueva): Cuenta {
  const { nombre, digitos } = cuenta;
  // What comes before it in a batch may have joined that account to another.
  const conocida = cuentasConocidas().find(c => c.id === id) ?? yaRegistrada(cuenta);
  if (conocida && !conocida.suelta) return conocida;
  const nueva: Cuenta = {
    id: conocida?.id ?? idNuevo('ct'),
    nombre: conocida && !conocida.id.startsWith('···') ? conocida.nombre : nombre,
    ...(digitos && { iban: digitos }),
  };
  S.fin.cuentas = [...cuentas(), nueva];
  return nueva;
}

/** A choice among the known accounts, and one more answer. */
export const elegirCuenta = (
  atributos: Html,
  otraRespuesta: string,
  elegida: string,
  entre = cuentasConocidas(),
): Html =>
  desplegable(
    atributos,
    [...entre.map(c => [c.id, c.nombre || c.id] as const), ['', otraRespuesta] as const],
    elegida,
  );
