// From the text of a payslip to its figures. What is not found is null, never zero, and a doubt says so.

import { redondea } from '../../dinero/finanzas/importes';
import { descuadreDe, dudasDe, SIN_COTIZACION } from '../../dinero/nominas';
import { cts } from '../../formato';
import { type Centimos, type ConceptoNomina, centimos, type Nomina } from '../../tipos/dinero';
import { compactar, conCortes, legible, sinCortes } from './compacto';
import { desglose, type Etiquetada, etiquetadas, type Fila, filasDe, type Linea, sumaDe } from './filas';
import { pasaDeUnMes, periodoDe } from './periodo';
import { claseDeNomina, tipoDeClase } from './tipo';

// How each thing is written, in the compact text. Some payslips have no word in Spanish, but in Catalan.
const NETO =
  /LIQUIDO?(?:TOTAL)?APER(?:CIBIR|CEBRE)|IMPORTEDEPAGO|NETOAPERCIBIR|TOTALAPERCIBIR|(?:IMPORTE|TOTAL)LIQUIDO|TOTALNETO|LIQUIDO(?=:?$)/g;
const BRUTO =
  /TOTALDEVENGADO|TOTALDEVENGOS|TOTALMERITAT|SALARIOBRUTO(?!ANUAL)|BRUTOTOTAL|TOTAL(?:BRUTO|INTEGRO)/g;
const DEDUCIDO = /TOTALDEDUCCIONE?S|TOTALADEDUC?IR|TOTALDESCUENTOS/g;
// These two head the columns too: then more words follow.
const RETRIBUCIONES = /RETRIBUCIONES(?![.A-Z])/g;
const DEDUCCIONES = /DEDUCCIONES(?![.A-Z])/g;
const TASA_IRPF =
  /(?:I\.?R\.?P\.?F\.?|PERSONASFISICAS)[^A-Z]{0,30}?(?<!\d|\d[.,])(\d{1,2})(?:[.,](\d{1,2}))?%/;
// Not as a heading above the contributions: the first of them is not their sum.
const COTIZADO =
  /(?:TOTALAPORTACIONE?S|(?:TOTAL)?(?:APORTACION|COTIZACION)(?:ES)?(?:DEL)?(?:TRABAJADOR|ALASEGURIDADSOCIAL)|SEGURIDADSOCIALTRABAJADOR|TOTALDEDUCCIONESS\.?S)(?!\W*CONTINGENCIAS)/g;
const ROTULO_EMPRESA = 'Ministerio/Organismo|Empresa|Raz[oó]n ?social|Empleador(?:/a)?';
const OTROS_ROTULOS =
  'Domicilio|Per[ií]odo|Trabajador|Persona\\b|Empleado|L[ií]quido\\b|Concepto|[CN]\\.?I\\.?F\\b|N[º°]|/ ?Empresa';
/** On a line of its own, or with a colon: sentences speak of "la empresa". Other headings may come before its name. */
const EMPRESA = new RegExp(
  `(?:^ ?(?:${ROTULO_EMPRESA})(?! ?(?:de|usuaria|cliente)\\b)\\s|(?:${ROTULO_EMPRESA}) ?:)[:\\s]*(?:(?:${OTROS_ROTULOS}).*\\n\\s*)*(.{3,80})`,
  'im',
);
const ORGANISMO =
  'Ayuntamiento|Gobierno|Junta|Generalitat|Xunta|Diputaci[oó]n|Consejer[ií]a|Ministerio|Universidad|Instituto Nacional|Servicio(?= P[uú]blico|.* Salud)';
/** Else the first line that begins or ends as such names do, and is no bank that the pay goes to. */
const SIN_ROTULO = new RegExp(
  `^(?!.*(?:banc|caja|caixa))((?:${ORGANISMO}) [^:\\n]{3,70}|[^:\\n]{3,70}[ ,]S\\.? ?(?:[LAC]\\.?(?:[LPU]\\.?)?|A\\.?T\\.?|Coop\\.?))\\s*$`,
  'im',
);
const PUESTO = /(?:Puesto ?de ?trabajo|Categor[ií]a)[:\s]+(.{3,60})/i;

const PISTAS = [
  /(?:LIQUIDO?(?:TOTAL)?|NETO)APER(?:CIBIR|CEBRE)/,
  /TOTALDEVENG(?:AD)?OS?|TOTALMERITAT|RETRIBUCIONES/,
  /I\.?R\.?P\.?F/,
  /SEGURIDADSOCIAL|SEGURETATSOCIAL|R\.?G\.?S\.?S|COTIZACION|MUFACE/,
  /RECIBOINDIVIDUALNOMINA|RECIBOINDIVIDUALSALARIOS|RECIBODENOMINA|RECIBODESALARIOS|NOMINAORDINARIA|PAGAEXTRA/,
];
const DE_BANCO =
  /SALDOANTERIOR|SALDOFINAL|SALDODISPONIBLE|EXTRACTODECUENTA|EXTRACTODEPATRIMONIO|MOVIMIENTOSDELACUENTA/;
/** Brokers write of quotes ("cotización") and IRPF too. A word of its own only while the spaces are there. */
const DE_BROKER = /\bISIN\b/i;
/** Who works for himself has IRPF withheld on his invoices. */
const DE_FACTURA = [/\bfactura\b/i, /\bI\.?V\.?A(?![a-z])/i];

export function esNomina(documento: unknown): boolean {
  const texto = String(documento ?? '');
  const compacto = compactar(texto);
  const ajena =
    DE_BANCO.test(compacto) || DE_BROKER.test(texto) || DE_FACTURA.every(palabra => palabra.test(texto));
  return !ajena && PISTAS.filter(pista => pista.test(compacto)).length >= 2;
}

/** The text that stands behind a label, on its line or the next. */
function valorTras(plano: string, patron: RegExp): string | null {
  // The next label may come glued to it.
  const valor = (patron.exec(plano)?.[1] ?? '')
    .replace(/(?:(?:\p{Lu}\p{Ll}+(?:\/a)?|[CN]IF):| [CN]\.?I\.?F\.? ).*/u, '')
    .trim();
  const esNombre =
    !valor.endsWith(':') && !/\d[,/]\d/.test(valor) && valor.replace(/[^a-z]/gi, '').length >= 3;
  return esNombre ? valor : null;
}

const importeTras = (filas: readonly Fila[], etiquetas: RegExp): Centimos | null =>
  etiquetadas(filas, etiquetas, 20)[0]?.importes[0]?.cents ?? null;

type Totales = [bruto: Centimos | null, deducido: Centimos | null];
const rotuladosDe = (filas: readonly Fila[]): Totales => [
  importeTras(filas, BRUTO),
  importeTras(filas, DEDUCIDO),
];

/** The gross and what is deducted, by what they leave: under their labels, or side by side under any others. */
function totalesDe(filas: readonly Fila[]): ReadonlyMap<number, Totales> {
  const cents = filas.flatMap(f => f.numeros.flatMap(n => (n.tasa ? [] : [n.cents])));
  const pares = cents.flatMap((bruto, i): Totales[] => (cents[i + 1] ? [[bruto, cents[i + 1]!]] : []));
  const rotulados = rotuladosDe(filas);
  return new Map(
    [...pares, rotulados].flatMap(par =>
      par[0] === null || par[1] === null ? [] : [[par[0] - par[1], par]],
    ),
  );
}

interface Liquido extends Omit<Etiquetada, 'importes'> {
  cents: Centimos;
  hasta: number;
}

/** Of the amounts behind its label, the net is what some gross leaves. It may be owed, and not paid. */
function liquidosDe(filas: readonly Fila[], totales = totalesDe(filas)): Liquido[] {
  const [ganado, deducido] = rotuladosDe(filas);
  if (ganado !== null && deducido !== null && ganado < deducido) return [];
  return etiquetadas(filas, NETO, 40).flatMap(({ que, en, importes }) => {
    const [primero] = importes;
    const suyo =
      importes.find((n, i) => i > 1 && importes[i - 2]!.cents - importes[i - 1]!.cents === n.cents) ??
      importes.find(n => n.cents && totales.has(n.cents)) ??
      (importes.length === 1 && !primero!.menos ? primero : undefined);
    return suyo ? [{ que, en, cents: suyo.cents, hasta: suyo.hasta }] : [];
  });
}

const aConcepto = ({ codigo, nombre, clase, importe }: Linea): ConceptoNomina[] =>
  importe ? [{ codigo, nombre: legible(nombre), cents: importe.cents, clase }] : [];

/** The rows that have a code, each with the other numbers of its row as they are printed. */
export function conceptosDe(texto: unknown): (ConceptoNomina & { siguientes: string[] })[] {
  const filas = filasDe(compactar(conCortes(String(texto ?? ''))));
  return desglose(filas, ...rotuladosDe(filas)).conceptos.flatMap(linea => {
    const siguientes = linea.numeros.filter(n => n !== linea.importe).map(n => n.texto);
    return aConcepto(linea).map(concepto => ({ ...concepto, siguientes }));
  });
}

interface LecturaNomina extends Required<Omit<Nomina, 'id' | 'docId' | 'movId' | 'cuando'>> {}

/** How much of the beginning of a document tells that another payslip begins with the same words. */
const CABECERA = 12;

/**
 * The first of the payslips that one document holds, and the net of the next: they are two when the very label comes
 * again with another amount.
 */
function laPrimera(entero: string): { texto: string; otroNeto: Centimos | null } {
  const compacto = compactar(entero);
  const netos = liquidosDe(filasDe(compacto));
  const [primero] = netos;
  const segundo = netos.find(n => n.que === primero?.que && n.cents !== primero.cents);
  if (!primero || !segundo) return { texto: entero, otroNeto: null };
  const cabecera = compacto.indexOf(compacto.slice(0, CABECERA), primero.en);
  const hasta = cabecera > 0 && cabecera < segundo.en ? cabecera : primero.hasta;
  let van = 0;
  const letras = [...entero];
  const corte = letras.findIndex(letra => {
    if (van >= hasta) return true;
    van += compactar(letra).length;
    return false;
  });
  return { texto: letras.slice(0, corte).join(''), otroNeto: segundo.cents };
}

const resta = (bruto: Centimos | null, menos: Centimos | null): Centimos | null =>
  bruto !== null && menos !== null && bruto >= menos ? centimos(bruto - menos) : null;

/** The figures of a payslip, or null when the text is not one. */
export function leerNomina(documento: unknown): LecturaNomina | null {
  if (!esNomina(documento)) return null;
  const { texto, otroNeto } = laPrimera(conCortes(String(documento)));
  const compacto = compactar(texto);
  const suelto = sinCortes(texto);
  const plano = suelto.normalize('NFC').replace(/[ \t\u00a0]+/g, ' ');

  const filas = filasDe(compacto);
  const totales = totalesDe(filas);
  const neto = liquidosDe(filas, totales)[0]?.cents ?? null;
  const [suBruto, suDeducido] = (neto && totales.get(neto)) || rotuladosDe(filas);
  const impreso = suBruto ?? importeTras(filas, RETRIBUCIONES);
  const deducido = suDeducido ?? importeTras(filas, DEDUCCIONES);
  const { conceptos, deducciones, irpfSuelto } = desglose(filas, impreso, deducido ?? resta(impreso, neto));
  const lineas = deducciones ?? conceptos;
  const bruto = impreso ?? sumaDe(conceptos, 'retribucion');
  const retenido = deducido ?? sumaDe(lineas, 'irpf', 'ss', 'mutualidad', 'otra') ?? resta(bruto, neto);

  const lineaIrpf = lineas.find(c => c.clase === 'irpf') ?? irpfSuelto;
  const irpf = sumaDe(lineas, 'irpf') ?? irpfSuelto?.importe?.cents ?? null;
  // Of several rows some may be missing, when they do not make up the total.
  const enteras = deducciones || deducido === null ? lineas : [];
  const ss = sumaDe(enteras, 'ss') ?? importeTras(filas, COTIZADO);
  const mutualidad = sumaDe(lineas, 'mutualidad');
  const otros = lineaIrpf?.numeros.filter(n => n !== lineaIrpf.importe) ?? [];
  const tasa =
    otros.find(n => /^\d{1,2},\d{2}$/.test(n.texto))?.texto.replace(',', '.') ??
    TASA_IRPF.exec(compacto)?.slice(1, 3).join('.');
  const base = Math.max(0, ...otros.map(n => n.cents));

  const periodo = periodoDe(suelto);
  const clase = claseDeNomina(suelto);
  const suTipo = tipoDeClase(clase, compacto);
  // Else it would take the place of its last month's payslip.
  const tipo = suTipo === 'ordinaria' && !clase && periodo && pasaDeUnMes(periodo) ? 'atrasos' : suTipo;
  const descuadre = descuadreDe({ brutoCents: bruto, deduccionesCents: retenido, netoCents: neto });
  const dudas = [
    neto === null && 'no encuentro el líquido a percibir',
    bruto === null && 'no encuentro el total devengado ni los conceptos de retribución',
    irpf === null && 'no encuentro la retención de IRPF',
    ss === null && mutualidad === null && SIN_COTIZACION,
    !periodo && 'no encuentro el mes de la nómina',
    neto !== null && bruto !== null && neto > bruto && 'el líquido sale mayor que el devengado: mira los dos',
    descuadre > 100 && `el devengado menos las deducciones no da el líquido (difieren ${descuadre / 100} €)`,
    otroNeto && `en este documento hay otra nómina, con un líquido de ${cts(otroNeto)}: tráela aparte`,
  ].filter((duda): duda is string => Boolean(duda));

  return {
    netoCents: neto,
    brutoCents: bruto,
    deduccionesCents: retenido,
    irpfCents: irpf,
    irpfPct: tasa === undefined ? null : redondea(Number(tasa) * 100) / 100,
    baseIrpfCents: lineaIrpf?.importe && base > lineaIrpf.importe.cents ? centimos(base) : null,
    ssCents: ss,
    mutualidadCents: mutualidad,
    otrasCents: sumaDe(enteras, 'otra'),
    conceptos: conceptos.flatMap(aConcepto),
    empresa: valorTras(plano, EMPRESA) ?? valorTras(plano, SIN_ROTULO),
    puesto: valorTras(plano, PUESTO),
    tipo,
    clase,
    mes: periodo?.mes ?? null,
    fecha: periodo?.fecha ?? null,
    periodo: periodo && { de: periodo.de, a: periodo.a },
    pago: periodo?.pago ?? null,
    dudas: dudasDe({ dudas, tipo }),
  };
}
