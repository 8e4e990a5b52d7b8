// Which credit account a document of a card speaks of. Its listing prints the digits of the card and its settlement those
// of the contract, so one card may have been registered twice.

import { S } from '../../cascara';
import { esDeLaMisma, finalDeIban, novedades, VENTANA_DUPLICADOS } from '../../nucleo/dinero/finanzas';
import { idNuevo } from '../../nucleo/ids';
import { porClave } from '../../nucleo/listas';
import type { Cuenta, Movimiento } from '../../nucleo/tipos/dinero';
import { cuentaPorId, cuentas, movimientos, quitarCuenta } from '../finanzas/servicios';
import type { DeTarjeta } from './vista';

type Tarjeta = DeTarjeta['tj'];

const digitosDe = (tj: Tarjeta): string => tj.contrato || tj.cuentaCargo;
const susDigitos = (c: Cuenta): string[] => [finalDeIban(c), ...(c.otrosDigitos ?? [])].filter(Boolean);

export const repetidas = (tj: Tarjeta, filas: readonly Movimiento[]) =>
  novedades(filas, tj.movimientos, { dias: VENTANA_DUPLICADOS });

/** Stands for a credit card that no account is noted for yet. */
export const TARJETA_NUEVA = 'tarjeta ···';
/** Stands for a card that other documents of a batch are about to register. */
export const fichaPorVenir = (tj: Tarjeta): string => TARJETA_NUEVA + digitosDe(tj);
export const esPorVenir = (cuenta: string): boolean => cuenta.startsWith(TARJETA_NUEVA);

/** The accounts of that card: by its digits, and those that have its purchases already. */
export function fichasDe(tj: Tarjeta, filas: readonly Movimiento[]): Set<string> {
  const digitos = digitosDe(tj);
  const tarjetas = cuentas().filter(c => c.tipo === 'credito');
  const porDigitos = tarjetas
    .filter(c => !digitos || susDigitos(c).includes(digitos) || c.id === `tc${digitos}`)
    .map(c => c.id);

  const ids = new Set(tarjetas.map(c => c.id));
  const deTarjetas = filas.filter(({ cuenta }) => cuenta && (ids.has(cuenta) || esPorVenir(cuenta)));
  const porCompras = [...porClave(deTarjetas, m => m.cuenta!)].flatMap(([id, compras]) =>
    esDeLaMisma(tj.movimientos, compras) ? id : [],
  );
  return new Set(digitos ? [...porDigitos, ...porCompras] : [...porCompras, ...porDigitos]);
}

/** A name that the app gave: nobody misses it. */
export const sinNombrar = ({ nombre = '' }: Cuenta): boolean =>
  /^Tarjeta (?:···\d{4}|de crédito)$/.test(nombre);

const cuentasSuyas = (tj: Tarjeta): Cuenta[] =>
  [...fichasDe(tj, movimientos())].flatMap(id => cuentaPorId(id) ?? []);

/** What bringing it in changes in the list of cards. */
export function cambioDeFicha(tj: Tarjeta): string {
  const fichas = cuentasSuyas(tj);
  if (!fichas.length) return ' · doy de alta la tarjeta como cuenta';
  return digitosDe(tj) && fichas.slice(1).some(sinNombrar)
    ? ' · estaba dos veces en tus cuentas: la junto'
    : '';
}

export function registrarTarjeta(digitos = ''): Cuenta {
  const nueva: Cuenta = {
    id: idNuevo('tc'),
    tipo: 'credito',
    nombre: digitos ? `Tarjeta ···${digitos}` : 'Tarjeta de crédito',
    ...(digitos && { iban: digitos }),
  };
  S.fin.cuentas = [...cuentas(), nueva];
  return nueva;
}

/** The credit account of the card, registered the first time. If it has two, they become one. */
export function cuentaDeTarjeta(tj: Tarjeta): Cuenta {
  const digitos = digitosDe(tj);
  const fichas = cuentasSuyas(tj);
  const tarjeta = (digitos && fichas.find(c => !sinNombrar(c))) || fichas[0];
  if (!tarjeta) return registrarTarjeta(digitos);
  if (!digitos) return tarjeta;
  const deMas = fichas.filter(c => c !== tarjeta && sinNombrar(c));
  const [iban, ...otros] = new Set([...[tarjeta, ...deMas].flatMap(susDigitos), digitos]);
  for (const repetida of deMas) quitarCuenta(repetida, tarjeta);
  if (!finalDeIban(tarjeta)) tarjeta.iban = iban;
  if (otros.length) tarjeta.otrosDigitos = otros;
  return tarjeta;
}
