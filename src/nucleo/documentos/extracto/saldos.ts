// Statements that print an amount and the balance after it, but not whether the money came or went: the change of
// the balance says it, and checks the amount.

import { type Centimos, centimos } from '../../tipos/dinero';
import { conPunto } from './celdas';

interface MovimientoConSaldo {
  fecha: string;
  concepto: string;
  cents: Centimos;
  /** Of the account, after the movement. */
  balance: Centimos;
}

export interface ExtractoCuenta {
  desde: string;
  hasta: string;
  /** The last four digits of the IBAN, which is never kept whole. */
  cuenta: string;
  iban: string;
  movimientos: MovimientoConSaldo[];
  saldoInicial: Centimos | null;
  saldoFinal: Centimos | null;
  /** The day of the closing balance. */
  fechaSaldo: string;
  mes: string;
  /** What the user should know before storing anything. */
  dudas: string[];
  banco?: string;
}

export interface FilaConSaldo {
  fecha: string;
  texto: string;
  /** As printed. */
  cents: Centimos;
  balance: Centimos;
}

type Datos = Pick<ExtractoCuenta, 'desde' | 'hasta' | 'iban' | 'saldoInicial' | 'saldoFinal' | 'mes'>;

export function conSaldos(filas: Iterable<FilaConSaldo>, datos: Datos): ExtractoCuenta {
  const { hasta, saldoInicial, saldoFinal } = datos;
  const dudas: string[] = [];
  const movimientos: MovimientoConSaldo[] = [];
  let previo = saldoInicial;
  for (const { fecha, texto, cents, balance } of filas) {
    const salto = previo === null ? 0 : balance - previo;
    if (previo === null) dudas.push(`No sé si «${texto}» entró o salió: falta el saldo anterior.`);
    else if (!salto) dudas.push(`No sé si «${texto}» entró o salió: el saldo no cambia.`);
    else if (Math.abs(Math.abs(salto) - Math.abs(cents)) > 1)
      dudas.push(`«${texto}»: el saldo salta ${conPunto(salto)} y el importe dice ${conPunto(cents)}.`);
    const importe = centimos(salto > 0 ? Math.abs(cents) : 0 - Math.abs(cents));
    movimientos.push({ fecha, concepto: texto || 'Movimiento', cents: importe, balance });
    previo = balance;
  }

  const ultimo = movimientos.at(-1);
  if (!ultimo) dudas.push('No he encontrado ningún movimiento en este extracto.');
  else if (saldoFinal !== null && ultimo.balance !== saldoFinal)
    dudas.push(
      `El último saldo que leo es ${conPunto(ultimo.balance)} y el extracto dice ${conPunto(saldoFinal)}: puede faltar algún movimiento.`,
    );

  const cuenta = /\d{4}$/.exec(datos.iban)?.[0] ?? '';
  return { ...datos, iban: cuenta, cuenta, movimientos, fechaSaldo: hasta || (ultimo?.fecha ?? ''), dudas };
}
