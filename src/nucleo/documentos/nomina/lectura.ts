// From the text of a payslip to its figures. What is not found is null, never zero, and a doubt says so.

import { redondea, suma } from '../../dinero/finanzas/importes';
import { descuadreDe, dudasDe, SIN_COTIZACION } from '../../dinero/nominas';
import { MESES } from '../../fechas';
import { cts } from '../../formato';
import {
  type Centimos,
  type ClaseConcepto,
  type ConceptoNomina,
  centimos,
  type Nomina,
  type TipoNomina,
} from '../../tipos/dinero';
import {
  type CodigoYNombre,
  claseDe,
  codigoYNombre,
  compactar,
  conCortes,
  importesDe,
  legible,
  llevaPuntos,
  signoDeTasa,
  sinCortes,
  valorDe,
} from './compacto';
import { pasaDeUnMes, periodoDe } from './periodo';

// In Catalan, too, where a payslip may have no word in Spanish.
const PISTAS = [
  /LIQUIDO?(?:TOTAL)?APER(?:CIBIR|CEBRE)/,
  /TOTALDEVENGADO|TOTALMERITAT|RETRIBUCIONES/,
  /I\.?R\.?P\.?F/,
  /SEGURIDADSOCIAL|SEGURETATSOCIAL|R\.?G\.?S\.?S|COTIZACION|MUFACE/,
  /RECIBOINDIVIDUALNOMINA|RECIBOINDIVIDUALSALARIOS|RECIBODENOMINA|RECIBODESALARIOS|NOMINAORDINARIA|PAGAEXTRA/,
];
const DE_BANCO =
  /SALDOANTERIOR|SALDOFINAL|SALDODISPONIBLE|EXTRACTODECUENTA|EXTRACTODEPATRIMONIO|MOVIMIENTOSDELACUENTA/;
/** Brokers write of quotes ("cotización") and IRPF too. A word of its own only while the spaces are there. */
const DE_BROKER = /\bISIN\b/i;

export function esNomina(texto: unknown): boolean {
  const compacto = compactar(texto);
  const ajena = DE_BANCO.test(compacto) || DE_BROKER.test(String(texto ?? ''));
  return !ajena && PISTAS.filter(pista => pista.test(compacto)).length >= 2;
}

const MES = MESES.map(m => m.slice(0, 3).toUpperCase()).join('|');
/** Totals, headings, days and what the year has come to are no concepts. */
const NO_CONCEPTO = new RegExp(
  `^(?:RETRIBUCIONES|DEDUCCIONES|DEVENGOS|TOTAL|LIQUIDO|IMPORTE|BASE|TIPO|DATOS|PAG|REFERENCIA|EUROS|CODIGO|CONCEPTO|CUANTIA|CANTIDAD|UNIDADES|(?:DE)?(?:${MES})[A-Z]{0,7}\\d)|ACUMULAD`,
);
/** What may stand between the amounts of one row. */
const MISMA_FILA = /^[\d/.,\-A-Z]{0,3}$/;

interface ConceptoLeido extends ConceptoNomina {
  /** The amounts glued behind the line's own: a repeated total, a base, a rate. */
  siguientes: string[];
  /** Written with a minus: beside others without one, it gives back. */
  menos: boolean;
}

export function conceptosDe(texto: unknown): ConceptoLeido[] {
  const compacto = compactar(conCortes(String(texto ?? '')));
  const conceptos: ConceptoLeido[] = [];
  const vistos = new Set<string>();
  let actual: ConceptoLeido | null = null;
  /** A line of which only the rate has come: the next amount of its row is its own. */
  let pendiente: CodigoYNombre | null = null;
  let fin = 0;
  const importes = importesDe(compacto, llevaPuntos(compacto));
  const bruto = importeTras(compacto, BRUTO, 20);
  for (const importe of importes) {
    const escrita = compacto.slice(fin, importe.desde).replace(/\|$/, '').replace(/^.*\|/, '');
    const etiqueta = escrita.replace(/-$/, '');
    const tasa = signoDeTasa(compacto.slice(importe.hasta, importe.hasta + 3));
    fin = importe.hasta + tasa.length;
    const seguido = MISMA_FILA.test(etiqueta);
    const propia = codigoYNombre(tasa ? etiqueta.replace(/\($/, '') : etiqueta);
    const linea: CodigoYNombre | null =
      propia && propia.nombre.length <= 45 && !NO_CONCEPTO.test(propia.nombre)
        ? propia
        : seguido
          ? pendiente
          : null;
    pendiente = tasa ? linea : null;

    if (!linea) {
      if (seguido) actual?.siguientes.push(importe.texto);
      else actual = null;
      continue;
    }
    actual = null;
    if (tasa) continue;
    let cents = valorDe(importe.texto);
    // "30" and "1.353,60" were drawn as one: nobody earns ten times the gross.
    while (bruto && cents > bruto * 10) cents = centimos(Number(String(cents).slice(1)));
    const clave = `${linea.codigo}|${linea.nombre}|${cents}`;
    if (vistos.has(clave)) continue;
    vistos.add(clave);
    actual = {
      codigo: linea.codigo,
      nombre: legible(linea.nombre),
      cents,
      clase: claseDe(linea.nombre),
      siguientes: [],
      menos: etiqueta !== escrita || /^-(?!\d[\d.]*,)/.test(compacto.slice(fin, fin + 12)),
    };
    conceptos.push(actual);
  }
  const impresos = importes.map(i => valorDe(i.texto));
  return conCantidadDelante(conTasaDelante(conceptos, bruto ?? suma(conceptos, ganado), impresos), bruto);
}

const ganado = (c: ConceptoLeido): Centimos => (c.clase === 'retribucion' ? c.cents : centimos(0));

/** In hundredths of a percent. Nobody is withheld 60 %: a 100,00 before the gross is an amount and its base. */
const puedeSerTasa = (valor: number): boolean => valor > 0 && valor < 6000;

/** Whether it is, to the cent, that rate of an amount that the document prints. */
const esTasaDe = (impresos: readonly Centimos[], tasa: number, cents: number): boolean =>
  puedeSerTasa(tasa) && impresos.some(base => Math.abs((base * tasa) / 10_000 - cents) <= 1);

/**
 * Some forms print the rate without its sign, and the amount behind it. It is one when each such line speaks of the
 * gross, of what another line speaks of, or of an amount that is printed.
 */
function conTasaDelante(
  conceptos: ConceptoLeido[],
  bruto: Centimos,
  impresos: readonly Centimos[],
): ConceptoLeido[] {
  const dobles = conceptos.filter(
    c => (c.clase === 'irpf' || c.clase === 'ss') && c.siguientes.length === 1 && puedeSerTasa(c.cents),
  );
  const importeDe = (c: ConceptoLeido) => valorDe(c.siguientes[0]!);
  const baseDe = (c: ConceptoLeido) => (importeDe(c) / c.cents) * 10_000;
  const esTasa = (c: ConceptoLeido): boolean =>
    esTasaDe(impresos, c.cents, importeDe(c)) ||
    [bruto, ...dobles.filter(otra => otra !== c).map(baseDe)].some(
      base => base >= 10_000 && Math.abs(baseDe(c) - base) <= base * 0.02,
    );
  if (!dobles.every(esTasa)) return conceptos;
  return conceptos.map(c =>
    dobles.includes(c)
      ? { ...c, cents: importeDe(c), siguientes: [(c.cents / 100).toFixed(2).replace('.', ',')] }
      : c,
  );
}

/**
 * Others print the days or hours before what they earned, and perhaps their price. It is so when the two multiply to
 * the last amount, or when all the last amounts add up to the gross.
 */
function conCantidadDelante(conceptos: ConceptoLeido[], bruto: Centimos | null): ConceptoLeido[] {
  const conUltimo = (c: ConceptoLeido): ConceptoLeido =>
    c.clase === 'retribucion' && c.siguientes.length
      ? { ...c, cents: valorDe(c.siguientes.at(-1)!), siguientes: [] }
      : c;
  const conPrecio = conceptos.map(c => {
    const [precio, importe, ...mas] = c.siguientes.map(valorDe);
    const esProducto = precio && importe && !mas.length && Math.abs((c.cents * precio) / 100 - importe) <= 1;
    return esProducto ? conUltimo(c) : c;
  });
  const ultimos = conPrecio.map(conUltimo);
  return suma(conPrecio, ganado) !== bruto && suma(ultimos, ganado) === bruto ? ultimos : conPrecio;
}

interface Etiquetado {
  /** The label, and where it stands. */
  que: string;
  en: number;
  /** The amounts behind it, up to the next word. */
  importes: { cents: Centimos; fin: number }[];
}

/**
 * The labels with an amount, rates aside, within reach. A label may stand where no amount follows, or as a heading
 * above the rows: those are passed over.
 */
function etiquetados(compacto: string, etiquetas: RegExp, alcance: number): Etiquetado[] {
  const conPuntos = llevaPuntos(compacto);
  return [...compacto.matchAll(etiquetas)].flatMap(({ 0: que, index: en }) => {
    const inicio = en + que.length;
    const tramo = compacto.slice(inicio, inicio + alcance);
    const primero = importesDe(tramo, conPuntos).find(i => !signoDeTasa(tramo.slice(i.hasta)));
    if (!primero || codigoYNombre(tramo.slice(0, primero.desde))) return [];
    const desde = inicio + primero.desde;
    const seguidos = /^(?:[^A-Z]|EUR(?:OS)?)*/.exec(compacto.slice(desde, desde + 400))![0];
    const importes = importesDe(seguidos, conPuntos).map(i => ({
      cents: valorDe(i.texto),
      fin: desde + i.hasta,
    }));
    return [{ que, en, importes }];
  });
}

/** From this many amounts without a word between them, the first is any of a column. */
const COLUMNA = 4;
const importeTras = (compacto: string, etiquetas: RegExp, alcance: number): Centimos | null =>
  etiquetados(compacto, etiquetas, alcance).find(e => e.importes.length < COLUMNA)?.importes[0]?.cents ??
  null;

type Totales = [bruto: Centimos, deducido: Centimos, neto: Centimos];

interface Liquido extends Omit<Etiquetado, 'importes'> {
  /** The end of its amount. */
  fin: number;
  cents: Centimos;
  /** Headings side by side, and their amounts in the row below: the gross, less what is deducted, is the net. */
  fila: Totales | null;
}

/** Side by side, the gross and what is deducted, by what they leave: some print them under no label that is known. */
function totalesDe(compacto: string): ReadonlyMap<number, [bruto: Centimos, deducido: Centimos]> {
  const cents = importesDe(compacto, llevaPuntos(compacto))
    .filter(i => !signoDeTasa(compacto.slice(i.hasta, i.hasta + 2)))
    .map(i => valorDe(i.texto));
  return new Map(
    cents.flatMap((bruto, k) => {
      const deducido = cents[k + 1];
      return deducido ? [[bruto - deducido, [bruto, deducido]]] : [];
    }),
  );
}

function liquidosDe(compacto: string): Liquido[] {
  const totales = totalesDe(compacto);
  const queda = (importeTras(compacto, BRUTO, 20) ?? 0) - (importeTras(compacto, DEDUCIDO, 20) ?? 0);
  return etiquetados(compacto, NETO, 40).flatMap(({ que, en, importes }): Liquido[] => {
    const cents = importes.map(i => i.cents);
    const i = cents.findIndex((v, k) => cents[k + 1] && cents[k + 2] && v - cents[k + 1]! === cents[k + 2]);
    if (i >= 0) return [{ que, en, ...importes[i + 2]!, fila: cents.slice(i, i + 3) as Totales }];
    const esSuyo = cents.length < COLUMNA || cents[0] === queda || totales.has(cents[0]!);
    return esSuyo ? [{ que, en, ...importes[0]!, fila: null }] : [];
  });
}

/** "I.R.P.F. 12,50 201,15": the second amount is the first one's percentage of the gross. */
function irpfTrasSuTasa(compacto: string, bruto: Centimos | null): { tasa: string; cents: Centimos } | null {
  const conPuntos = llevaPuntos(compacto);
  for (const m of compacto.matchAll(IRPF)) {
    const inicio = m.index + m[0].length;
    const [tasa, importe] = importesDe(compacto.slice(inicio, inicio + 30), conPuntos).map(i => i.texto);
    const cents = importe && valorDe(importe);
    const esperado = tasa && bruto ? (valorDe(tasa) * bruto) / 10_000 : 0;
    if (tasa && cents && puedeSerTasa(valorDe(tasa)) && Math.abs(cents - esperado) <= esperado * 0.02)
      return { tasa, cents };
  }
  return null;
}

// Any of these words may come glued to the next.
const LINEA_CLASE = /clase ?de ?n[oó]mina/i;
const OTRA_ETIQUETA = /^(?:n[uú]mero|periodo|tipo|clase)\b/i;
const ES_CLASE =
  /^n[oó]mina(?:\b|ordinaria|atraso|incidencias|extra|acci[oó]n)|^pagaextra|\b(?:ordinaria|atrasos?|incidencias|extra|acci[oó]n ?social)\b/i;

/** The class that the document declares. Labels and values may interleave: it is looked for further down. */
export function claseDeNomina(texto: unknown): string | null {
  const lineas = String(texto ?? '')
    .normalize('NFC')
    .split(/\r\n|\r|\n/)
    .map(l => l.trim());
  const i = lineas.findIndex(l => LINEA_CLASE.test(l));
  if (i < 0) return null;
  const clase = lineas.slice(i + 1, i + 8).find(l => !OTRA_ETIQUETA.test(l) && ES_CLASE.test(l));
  return clase?.replace(/\s+/g, ' ') ?? null;
}

const TIPOS: [RegExp, TipoNomina][] = [
  [/ATRASO|INCIDENCIA/, 'atrasos'],
  [/ACCI[OÓ]N ?SOCIAL/, 'social'],
  [/EXTRA/, 'extra'],
  [/ORDINARIA/, 'ordinaria'],
];

/** Ordinary payslips print overtime (the plural) and the extra pay's monthly share: neither makes an extra. */
const diceExtra = (compacto: string): boolean =>
  [...compacto.matchAll(/PAGAEXTRA(?:ORDINARIAS?)?|EXTRAORDINARIAS?/g)].some(
    m =>
      !m[0].endsWith('ORDINARIAS') &&
      !/(?:PRORR[A-Z./()-]{0,12}|P\.?P\.?)$/.test(compacto.slice(Math.max(0, m.index - 20), m.index)) &&
      !/^[^0-9A-Z]{0,2}PRORR/.test(compacto.slice(m.index + m[0].length)),
  );

export function tipoDeClase(clase: string | null | undefined, compacto = ''): TipoNomina {
  const declarado = clase && TIPOS.find(([patron]) => patron.test(clase.toUpperCase()));
  if (declarado) return declarado[1];
  return diceExtra(compacto) && !compacto.includes('NOMINAORDINARIA') ? 'extra' : 'ordinaria';
}

/** The text that stands behind a label, on its line or the next. */
function valorTras(plano: string, patron: RegExp): string | null {
  // The next label may come glued to it.
  const valor = (patron.exec(plano)?.[1] ?? '').replace(/(?:\p{Lu}\p{Ll}+(?:\/a)?|[CN]IF):.*/u, '').trim();
  return !valor.endsWith(':') && valor.replace(/[^a-z]/gi, '').length >= 3 ? valor : null;
}

const NETO =
  /LIQUIDO?(?:TOTAL)?APER(?:CIBIR|CEBRE)|IMPORTEDEPAGO|NETOAPERCIBIR|TOTALAPERCIBIR|IMPORTELIQUIDO/g;
const BRUTO = /TOTALDEVENGADO|TOTALDEVENGOS|TOTALMERITAT|SALARIOBRUTO(?!ANUAL)|BRUTOTOTAL/g;
const DEDUCIDO = /TOTALDEDUCCIONE?S|TOTALADEDUC?IR/g;
// These two head the columns too: they are tried last.
const RETRIBUCIONES = /RETRIBUCIONES(?!\.)/g;
const DEDUCCIONES = /DEDUCCIONES(?!\.)/g;
const IRPF =
  /(?<!ACUMULAD[OA])(?:IMPUESTOSOBRELARENTADELASPERSONASFISICAS|RETENCION(?:ES)?I\.?R\.?P\.?F|I\.?R\.?P\.?F\.?(?:\(?\d{1,2}(?:[.,]\d{1,2})?%\)?)?)/g;
const TASA_IRPF = /(?:I\.?R\.?P\.?F\.?|PERSONASFISICAS)[^A-Z]{0,30}?(\d{1,2})[.,](\d{2})%/;
// Not as a heading above the contributions: the first of them is not their sum.
const COTIZADO =
  /(?:TOTALAPORTACIONE?S|(?:TOTAL)?(?:APORTACION|COTIZACION)(?:ES)?(?:DEL)?(?:TRABAJADOR|ALASEGURIDADSOCIAL)|SEGURIDADSOCIALTRABAJADOR|TOTALDEDUCCIONESS\.?S)(?!\W*CONTINGENCIAS)/g;
/** The employer's may head a row whose other headings come before its values. */
const EMPRESA =
  /(?:Ministerio\/Organismo|(?<!(?:sello|aportaci[oó]n)(?:\sde\sla)?\s)Empresa|Raz[oó]n ?social|Empleador)[:\s]+(?:(?:Domicilio|Trabajador(?:\/a)?|Persona|Empleado|[CN]\.?I\.?F\.?|N[º°].*|\/ ?Empresa)[^\S\n]*\n\s*)*(.{3,80})/i;
const PUESTO = /(?:Puesto ?de ?trabajo|Categor[ií]a)[:\s]+(.{3,60})/i;

interface LecturaNomina extends Required<Omit<Nomina, 'id' | 'docId' | 'movId' | 'cuando'>> {}

/** How much of the beginning of a document tells that another payslip begins with the same words. */
const CABECERA = 12;

/**
 * The first of the payslips that one document holds, and the net of the next: they are two when the very label comes
 * again with another amount.
 */
function laPrimera(entero: string): { texto: string; otroNeto: Centimos | null } {
  const compacto = compactar(entero);
  const netos = liquidosDe(compacto);
  const [primero] = netos;
  const segundo = netos.find(n => n.que === primero?.que && n.cents !== primero.cents);
  if (!primero || !segundo) return { texto: entero, otroNeto: null };
  const cabecera = compacto.indexOf(compacto.slice(0, CABECERA), primero.en);
  const hasta = cabecera > 0 && cabecera < segundo.en ? cabecera : primero.fin;
  let van = 0;
  const letras = [...entero];
  const corte = letras.findIndex(letra => {
    if (van >= hasta) return true;
    van += compactar(letra).length;
    return false;
  });
  return { texto: letras.slice(0, corte).join(''), otroNeto: segundo.cents };
}

/** The figures of a payslip, or null when the text is not one. */
export function leerNomina(documento: unknown): LecturaNomina | null {
  if (!esNomina(documento)) return null;
  const { texto, otroNeto } = laPrimera(conCortes(String(documento)));
  const compacto = compactar(texto);
  const suelto = sinCortes(texto);
  const plano = suelto.normalize('NFC').replace(/[ \t\u00a0]+/g, ' ');
  const conceptos = conceptosDe(texto);
  const sumaDe = (...clases: ClaseConcepto[]): Centimos | null => {
    const lineas = conceptos.filter(c => clases.includes(c.clase));
    return lineas.length ? centimos(Math.abs(suma(lineas, c => (c.menos ? -c.cents : c.cents)))) : null;
  };
  const tras = (etiquetas: RegExp, alcance: number) => importeTras(compacto, etiquetas, alcance);

  const liquidos = liquidosDe(compacto);
  const [enBruto, enDeducido, enNeto] = liquidos.find(l => l.fila)?.fila ?? [];
  const neto = enNeto ?? liquidos[0]?.cents ?? null;
  const [suBruto, suDeducido] = (neto && totalesDe(compacto).get(neto)) || [];
  const bruto = enBruto ?? tras(BRUTO, 20) ?? suBruto ?? tras(RETRIBUCIONES, 20) ?? sumaDe('retribucion');
  const deducciones =
    enDeducido ??
    tras(DEDUCIDO, 20) ??
    suDeducido ??
    tras(DEDUCCIONES, 20) ??
    sumaDe('irpf', 'ss', 'mutualidad', 'otra') ??
    (neto !== null && bruto !== null && bruto >= neto ? centimos(bruto - neto) : null);
  const conTasa = irpfTrasSuTasa(compacto, bruto);
  const irpf = sumaDe('irpf') ?? conTasa?.cents ?? tras(IRPF, 30);
  const ss = sumaDe('ss') ?? tras(COTIZADO, 30);
  const mutualidad = sumaDe('mutualidad');

  const lineaIrpf = conceptos.find(c => c.clase === 'irpf');
  const siguientes = lineaIrpf?.siguientes ?? [];
  const tasa =
    (siguientes.find(s => /^\d{1,2},\d{2}$/.test(s)) ?? conTasa?.tasa)?.replace(',', '.') ??
    TASA_IRPF.exec(compacto)?.slice(1, 3).join('.');
  const base = Math.max(0, ...siguientes.map(valorDe));

  const periodo = periodoDe(suelto);
  const clase = claseDeNomina(suelto);
  const suTipo = tipoDeClase(clase, compacto);
  // Else it would take the place of its last month's payslip.
  const tipo = suTipo === 'ordinaria' && !clase && periodo && pasaDeUnMes(periodo) ? 'atrasos' : suTipo;
  const descuadre = descuadreDe({ brutoCents: bruto, deduccionesCents: deducciones, netoCents: neto });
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
    deduccionesCents: deducciones,
    irpfCents: irpf,
    irpfPct: tasa === undefined ? null : redondea(Number(tasa) * 100) / 100,
    baseIrpfCents: lineaIrpf && base > lineaIrpf.cents ? centimos(base) : null,
    ssCents: ss,
    mutualidadCents: mutualidad,
    otrasCents: sumaDe('otra'),
    conceptos: conceptos.map(({ codigo, nombre, cents, clase }) => ({ codigo, nombre, cents, clase })),
    empresa: valorTras(plano, EMPRESA),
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
