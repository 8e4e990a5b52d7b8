import { compactar, conCortes } from './compacto';
import { filasDe, MES } from './filas';
import { A_PAGAR, rotuladosDe } from './totales';

/** What a payslip says of itself and of its totals, in the compact text. */
const SUYAS = [
  new RegExp(`(?:LIQUIDO?|NETO?)(?:TOTAL)?${A_PAGAR}`),
  /TOTALDEVENG(?:AD)?OS?|TOTALMERITAT|RETRIBUCIONES|HABERES|SALARIO(?:BRUTO|NETO)(?!ANUAL)/,
  /RECIBO(?:DE|INDIVIDUAL)NOMINA|NOMINA(?!CI|D[AO]|[LT])|SALARIO|SUELDO|PAGAEXTRA/,
];
/** These two alone also go together in a contract, or on what a benefit comes to. */
const RETENIDO = [
  /I\.?R\.?P\.?F/,
  /SEGURIDADSOCIAL|SEGURETATSOCIAL|R\.?G\.?S\.?S|COTIZACION|CONTINGENCIASCOMUNES|MUFACE/,
];

const DE_BANCO =
  /SALDOANTERIOR|SALDOFINAL|SALDODISPONIBLE|EXTRACTODECUENTA|EXTRACTODEPATRIMONIO|MOVIMIENTOSDELACUENTA/;
/** What was withheld in a whole year is certified in these words. */
const DE_HACIENDA = /RETENCIONESEINGRESOSACUENTA/;
/** Brokers write of quotes ("cotización") and IRPF too. A word of its own only while the spaces are there. */
const DE_BROKER = /\bISIN\b/i;
/** Who works for himself has IRPF withheld on his invoices, whatever he calls them. */
const DE_FACTURA = /\bI\.?V\.?A(?![a-z])/i;

const CON_DIA = new RegExp(`\\d[/.-]\\d\\d(?!\\d\\d)|\\d(?:DE)?(?:${MES})`);

/**
 * What goes through an account has its day before each amount, and a balance that it leaves, as the gross does a net.
 * It has no total of what was earned, nor one of what is deducted: below both, a payslip may list shifts or journeys.
 */
function sonMovimientos(texto: string): boolean {
  const filas = filasDe(conCortes(texto));
  if (rotuladosDe(filas).every(Boolean)) return false;
  const conDia = filas.filter(f => CON_DIA.test(f.etiqueta)).length;
  return conDia > 2 && conDia * 4 > filas.flatMap(f => f.numeros).length;
}

export function esNomina(documento: unknown): boolean {
  const texto = String(documento ?? '');
  const compacto = compactar(texto);
  const ajena =
    [DE_BANCO, DE_HACIENDA].some(p => p.test(compacto)) || [DE_BROKER, DE_FACTURA].some(p => p.test(texto));
  const cuantas = (pistas: RegExp[]) => pistas.filter(pista => pista.test(compacto)).length;
  const suyas = cuantas(SUYAS);
  return !ajena && suyas > 0 && suyas + cuantas(RETENIDO) >= 2 && !sonMovimientos(texto);
}
