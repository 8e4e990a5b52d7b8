import { expect, test } from 'vitest';
import { aTabulado, crearXlsx, leerXlsx } from '../../ficheros/xlsx';
import { esCertificadoMovimientos, esCertificadoSaldo } from '../certificado';
import { leer } from '../extracto';
import { esCsvTradeRepublic, leerOperaciones } from '../extracto_cartera';
import { esExtractoCuenta } from '../extracto_cuenta';
import { esExtractoRevolut } from '../extracto_revolut';
import { esExtractoTarjeta, leerListadoTarjeta } from '../extracto_tarjeta';
import { esNomina } from '../nomina';
import {
  CABECERA_CSV,
  CABECERA_CUENTA,
  CERTIFICADO_MOVIMIENTOS,
  certificadoSaldo,
  EXTRACTO_PDF,
  extractoRevolut,
  FILAS_CUENTA,
  FILAS_REVOLUT,
  liquidacion,
  OPERACIONES_BROKER,
} from './muestras';

/** An import asks them in this order, and the first that says yes reads the document. */
const RECONOCEN: [string, (texto: string) => boolean][] = [
  ['tarjeta', esExtractoTarjeta],
  ['revolut', esExtractoRevolut],
  ['cuenta', esExtractoCuenta],
  ['movimientos', esCertificadoMovimientos],
  ['saldo', esCertificadoSaldo],
  ['nomina', esNomina],
  ['csv', esCsvTradeRepublic],
  ['generico', texto => leer(texto).movimientos.length > 0],
  ['broker', texto => leerOperaciones(texto).operaciones.length > 0],
];

test.each([
  ['tarjeta', liquidacion()],
  ['revolut', extractoRevolut('1 de enero de 2024 al 31 de enero de 2024', FILAS_REVOLUT)],
  ['cuenta', CABECERA_CUENTA + FILAS_CUENTA],
  ['movimientos', CERTIFICADO_MOVIMIENTOS],
  ['saldo', certificadoSaldo('a fecha de 31-03-2026, saldo de 5,00 €')],
  ['nomina', 'NOMINA ORDINARIA\nRETRIBUCIONES\nTOTAL A DEDUCIR 281,70\nLíquido a percibir: 1.118,30'],
  ['csv', CABECERA_CSV],
  ['generico', EXTRACTO_PDF],
  ['generico', 'Fecha;Concepto;Importe\n05/01/2026;Nómina;1.200,00'],
  ['broker', OPERACIONES_BROKER],
])('%s is taken by its own reader', (cual, texto) => {
  expect(RECONOCEN.find(([, reconoce]) => reconoce(texto))?.[0]).toBe(cual);
});

test('the workbook of a current account is read as a table, not as a card', async () => {
  const filas = [
    ['Cuenta ···5678'],
    ['Fecha operación', 'Concepto', 'Importe', 'Saldo'],
    ['05/01/2026', 'Nómina', 1200.5, 1300],
    ['06/01/2026', 'Bar Luna; Málaga', -45.2 - 1e-14, 1254.8],
  ];
  const { hojas } = await leerXlsx(crearXlsx([{ filas }])!);
  expect(leerListadoTarjeta(hojas[0]!.filas)).toBeNull();
  expect(leer(aTabulado(hojas[0]!.filas)).movimientos).toEqual([
    { fecha: '2026-01-05', concepto: 'Nómina', cents: 120050 },
    { fecha: '2026-01-06', concepto: 'Bar Luna; Málaga', cents: -4520 },
  ]);
});
