// From the text of a payslip to its figures. What is not found is null, never zero, and a doubt says so.

import { redondea } from '../../dinero/finanzas/importes';
import { descuadreDe, dudasDe, SIN_COTIZACION } from '../../dinero/nominas';
import { cts } from '../../formato';
import { type Centimos, type ConceptoNomina, centimos, type Nomina } from '../../tipos/dinero';
import { compactar, conCortes, legible, sinCortes } from './compacto';
import { conSigno, desglose, type Linea, sumaDe } from './desglose';
import { esNomina } from './esNomina';
import { filasDe } from './filas';
import { empresaDe, hojaDe, rotuladoEn } from './hoja';
import { pasaDeUnMes, periodoDe } from './periodo';
import { claseDeNomina, tipoDeClase, tipoDeFilas, tipoPorCifras } from './tipo';
import { cuentasDe, importeTras, liquidosDe, resta, rotuladosDe } from './totales';

const TASA_IRPF =
  /(?:I\.?R\.?P\.?F\.?|PERSON?ASFISICAS)[^A-Z]{0,30}?(?<!\d|\d[.,])(\d{1,2})(?:[.,](\d{1,2}))?%/;
// Not as a heading above the contributions: the first of them is not their sum.
const COTIZADO =
  /(?<!BASEDE)(?:TOTALAPORTACIONE?S|(?:TOTAL)?(?:APORTACION|COTIZACION)(?:ES)?(?:DEL)?(?:TRABAJADOR|ALASEGURIDADSOCIAL)|SEGURIDADSOCIALTRABAJADOR|TOTALDEDUCCIONESS\.?S)(?!\W*(?:CONTINGENCIAS|EMPRESA))/g;
const PUESTO = 'Puesto ?de ?trabajo|Categor[ií]a';

/** Days not worked are a row of what was earned, with a minus. */
function aConcepto(linea: Linea): ConceptoNomina[] {
  const { codigo, nombre, clase, importe } = linea;
  if (!importe) return [];
  const cents = clase === 'retribucion' ? centimos(conSigno(linea)) : importe.cents;
  return [{ codigo, nombre: legible(nombre), cents, clase }];
}

/** The rows that have a code, each with the other numbers of its row as they are printed. */
export function conceptosDe(texto: unknown): (ConceptoNomina & { siguientes: string[] })[] {
  const filas = filasDe(conCortes(String(texto ?? '')));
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
 * again with another amount, or without one the beginning.
 */
function laPrimera(entero: string): { texto: string; otroNeto: Centimos | null } {
  const compacto = compactar(entero);
  const netos = liquidosDe(filasDe(entero));
  const [primero] = netos;
  const cabecera = primero ? compacto.indexOf(compacto.slice(0, CABECERA), primero.en) : -1;
  const otraVez = (en: number) => cabecera > 0 && cabecera < en;
  const segundo = netos.find(
    n => n.que === primero?.que && n.cents !== primero.cents && (n.que || otraVez(n.en)),
  );
  if (!primero || !segundo) return { texto: entero, otroNeto: null };
  const hasta = otraVez(segundo.en) ? cabecera : primero.hasta;
  let van = 0;
  const letras = [...entero];
  const corte = letras.findIndex(letra => {
    if (van >= hasta) return true;
    van += compactar(letra).length;
    return false;
  });
  return { texto: letras.slice(0, corte).join(''), otroNeto: segundo.cents };
}

/** A rate is printed with two decimals, and its amount worked out with more. */
const esTasaDe = (tasa: number, base: Centimos, importe = centimos(0)): boolean =>
  importe > 0 && Math.abs((base * tasa) / 100 - importe) <= 1 + base / 20_000;

/** The figures of a payslip, or null when the text is not one. */
export function leerNomina(documento: unknown): LecturaNomina | null {
  if (!esNomina(documento)) return null;
  const { texto, otroNeto } = laPrimera(conCortes(String(documento)));
  const compacto = compactar(texto);
  const hoja = hojaDe(texto.replaceAll('|', ' '));
  const suelto = sinCortes(texto).replace(/[^\S\n]{2,}/g, '\n');

  const filas = filasDe(texto);
  const { neto, bruto: impreso, deducido } = cuentasDe(filas);
  const { conceptos, deducciones, ganado, irpfSuelto } = desglose(
    filas,
    impreso,
    deducido ?? resta(impreso, neto),
  );
  const lineas = deducciones ?? conceptos;
  const bruto = impreso ?? sumaDe(conceptos, 'retribucion');
  const todo = deducido ?? resta(bruto, neto);
  const sumado = sumaDe(lineas, 'irpf', 'ss', 'mutualidad', 'otra');
  const retenido = deducido ?? sumado ?? todo;

  const lineaIrpf = lineas.find(c => c.clase === 'irpf') ?? irpfSuelto;
  // Unless the rows make up the total, what exceeds it is no part of it.
  const parte = (sumado: Centimos | null, suelto: Centimos | null, maximo = todo): Centimos | null => {
    if (deducciones && sumado !== null) return sumado;
    const cents = sumado ?? suelto;
    return cents !== null && maximo !== null && cents > maximo ? null : cents;
  };
  const irpfAparte = irpfSuelto?.importe?.cents ?? null;
  const irpf = parte(sumaDe(lineas, 'irpf'), irpfAparte, deducciones ? centimos(0) : todo);
  const aportado = importeTras(filas, COTIZADO);
  // Of several rows some may be missing, when they do not make up the total with the contributions told apart.
  const completas = deducido === null || (aportado && resta(deducido, sumado) === aportado);
  const enteras = deducciones || completas ? lineas : [];
  const cotizado = enteras.every(l => l.importe) ? sumaDe(enteras, 'ss') : null;
  const ss = parte(cotizado, aportado);
  const mutualidad = sumaDe(lineas, 'mutualidad');
  const otros = lineaIrpf?.numeros.filter(n => n !== lineaIrpf.importe) ?? [];
  const bases = filas.flatMap(f => f.numeros.map(n => n.cents));
  const tasas = otros.flatMap(n => (/^\d{1,2},\d{2}$/.test(n.texto) ? n.texto.replace(',', '.') : []));
  const tasa =
    tasas.find(t => bases.some(b => esTasaDe(Number(t), b, lineaIrpf?.importe?.cents))) ??
    tasas[0] ??
    TASA_IRPF.exec(compacto)?.slice(1, 3).join('.');
  const base = otros.find(n => esTasaDe(Number(tasa), n.cents, lineaIrpf?.importe?.cents));

  const periodo = periodoDe(suelto);
  const clase = claseDeNomina(suelto);
  const suTipo = tipoDeClase(clase, compacto);
  const cotiza = Boolean(ss) || (deducciones ? false : null);
  const deFilas = tipoDeFilas(ganado.map(l => l.nombre)) ?? suTipo;
  const tipo = clase ? suTipo : tipoPorCifras(deFilas, !!periodo && pasaDeUnMes(periodo), cotiza);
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
    baseIrpfCents: base?.cents ?? null,
    ssCents: ss,
    mutualidadCents: mutualidad,
    otrasCents: sumaDe(enteras, 'otra'),
    conceptos: conceptos.flatMap(aConcepto),
    empresa: empresaDe(hoja),
    puesto: rotuladoEn(hoja, PUESTO, { conDosPuntos: true }) ?? rotuladoEn(hoja, PUESTO),
    tipo,
    clase,
    mes: periodo?.mes ?? null,
    fecha: periodo?.fecha ?? null,
    periodo: periodo && { de: periodo.de, a: periodo.a },
    pago: periodo?.pago ?? null,
    dudas: dudasDe({ dudas, tipo }),
  };
}
