// Documents as the extractor of PDF text gives them, with invented people, for the tests.

/** A bank statement: one cell a line. */
export const EXTRACTO_PDF = `Banco Santander
ES00 1111 2222 3333 4444 5678
HOJA
03/02/2026
03/02/2026
COMPRA
EN
Bar
Luna,
Sevilla
−12,30 EUR
1.234,56 EUR
04/02/2026
RETIRADA DE EFECTIVO EL
04/02/2026
-50,00 EUR
1.184,56 EUR
05/02/2026
Sin importe
06/02/2026
Panadería
07/02/2026
ABONO
7,00 €
08/02/2026
NADA
0,00 EUR
13/13/2026
Perdido
9,00 EUR
09/02/2026
Cola`;

export const CERTIFICADO_MOVIMIENTOS = `Movimientos de tu cuenta
12 sept 2026
F. valor: 12 sept 2026
Compra Bar,
Sevilla 1.234,56
−27,40€
1.234,56€
13 sept 2026
Devolución
27,40¬
1.261,96¬
14 sept 2026
Sin importe
15 sept 2026
a
b
c
d
e
f
g
9,00€
16 sept 2026
9,00€`;

export const certificadoSaldo = (texto: string): string =>
  `Certificado de\nsaldo ES12 3456 7890 1234 5678 9012\n${texto}`;

/** Trade Republic's cash account: what stands above its rows, and some rows. */
export const CABECERA_CUENTA = `Eva Sur
IBAN
DE00111122223333445678
FECHA
01 ago 2026 - 31 ago 2026
RESUMEN DE ESTADO DE CUENTA
PRODUCTO
BALANCE INICIAL
BALANCE FINAL
Cuenta corriente
1.000,00 €
500,00 €
205,00 €
1.295,00 €
TRANSACCIONES DE CUENTA
`;

export const FILAS_CUENTA = `01 ago 2026
Transferencia
De Luis Mar
500,00 €
1.500,00 €
03 ago 2026
Sin importes
15 ago 2026
Comercio con tarjeta
−200,02 €
1.300,00 €
16 ago 2026
Interés
5,00 €
1.300,00 €
20 ago 2026
5,01 €
1.295,00 €
Trade Republic Bank GmbH
7,00 €`;

export const extractoRevolut = (
  periodo: string,
  filas: string,
  resumen = '100,00€\n45,00€\n3.200,00€\n3.255,00€',
) =>
  `Revolut Bank UAB
ES0011112222333344445678
Cuenta (Cuenta corriente)
${resumen}
Transacciones de la cuenta desde el ${periodo}
Fecha
${filas}
Revertidas desde el 1 de enero de 2024
9 ene 2024
9 ene 2024
No es de la cuenta
1,00€
1,00€`;

export const FILAS_REVOLUT = `30 ene 2024
30 ene 2024
Luis Mar
Alquiler
3.200,00€
3.300,00€
ES9900000000000000001111 Luis Mar
Referencia: enero
1 feb 2024
comisión suelta
31 ene 2024
1 feb 2024
Hotel
45,00€
3.255,00€
$NZD 80,00
Comisión: 1,00€`;

/** The monthly settlement of a Santander card. */
export const liquidacion = ({
  pagar = 'IMPORTE A PAGAR¹\n110,00 €',
  periodo = '21/11/2025 A 20/12/2025',
  cargo = '02 DE ENERO',
} = {}) => `Extracto de movimientos
Periodo de liquidación
${periodo}
${pagar}
Cuenta de cargo ES00 **** **** 1234
Contrato número 0049 1111 5678
Fecha de cargo ${cargo}
22-11-202524-11-2025Bar  Luna 12 120,00 €
23-11-202523-11-2025Devolución Sol −10,00
Total 110,00`;

/** The operations of a broker; " / " stands for a line break. */
export const OPERACIONES_BROKER =
  `Certificado / 02 feb 2026 / Buy trade XS1234567890 Acme / Corp, quantity: 10 / 452,00 € / 548,00 €
03 feb / 2026 / Sell trade XS1234567890 Acme Corp, quantity: 2 / 90,00 € / 638,00 €
04 feb 2026 / Algo / 7,00 € / 100,00 €
05 feb 2026 / Your interest payment / 1,00 € / 101,00 €
06 feb 2026 / Interest Payment for ISIN XS1234567891 / 2,00 € / 103,00 €
07 feb 2026 / Cash Dividend XS1234567890 / 3,00 € / 106,00 €
08 feb 2026 / Cash Dividend XS1234567890 / 3,00 € / 103,00 €
09 feb 2026 / Cash Dividend XS1234567890 / 3,00 € / 106,00 €
10 feb 2026 / Final Maturity XS1234567891 / 50,00 € / 156,00 €
11 feb 2026 / Cancellation Final Maturity XS1234567891 / 50,00 € / 106,00 €
12 feb 2026 / Final Maturity XS1234567892 / 10,00 € / 116,00 €
13 feb 2026 / Buy trade XS1234567892 Raro, quantity: 1 / 4,00 € / 120,00 €
14 feb 2026 / Tarjeta / 5,00 € / 115,00 € / RESUMEN DEL BALANCE / 9,00 € / 9,00 €`.replaceAll(' / ', '\n');

export const CABECERA_CSV =
  'transaction_id,date,type,category,symbol,name,shares,amount,fee,tax,asset_class,counterparty_name';
