// The salary's way from gross pay to what the month did with it. A mismatch is shown, never absorbed, and
// what is not known is a gap, not a zero.

import { type Lista, porClave, presentes } from '../listas';
import { mesDeISO, mesesHasta } from '../meses';
import {
  type Categoria,
  type Centimos,
  type CifrasNomina,
  type ClaseConcepto,
  centimos,
  type Movimiento,
  type Nomina,
} from '../tipos/dinero';
import { mapaSubs, subDe } from './finanzas/catalogo';
import { huellaDe } from './finanzas/concepto';
import { mesesExtra, type Punto, type Ventana, ventanaMovil } from './finanzas/evolucion';
import { porCientoFino, redondea, suma } from './finanzas/importes';
import { porCategoria, resumenMes, type TotalCategoria } from './finanzas/meses';
import { recurrentes } from './finanzas/recurrentes';
import { conBruto, esOrdinaria, resumenAnual, resumenVentana } from './nominas';

/** A difference that rounding explains. */
const MARGEN = 100;

export interface Tramo {
  etiqueta: string;
  clave: string;
  cents: Centimos;
  pct: number | null;
  /** How it is drawn: from the floor, going down, going up, or from the floor again. */
  tipo: 'base' | 'resta' | 'suma' | 'total';
}

export interface Cascada {
  bruto: Centimos;
  neto: Centimos;
  deducciones: Centimos;
  pctDeducido: number | null;
  descuadre: Centimos;
  tramos: Tramo[];
}

const DEDUCCIONES: [etiqueta: string, clave: string, campo: keyof CifrasNomina][] = [
  ['IRPF', 'irpf', 'irpfCents'],
  ['Seguridad Social', 'ss', 'ssCents'],
  ['Mutualidad', 'mutualidad', 'mutualidadCents'],
  ['Otras deducciones', 'otras', 'otrasCents'],
];

export function cascadaNomina(nomina: CifrasNomina | null | undefined): Cascada | null {
  const bruto = centimos(Number(nomina?.brutoCents ?? 0));
  const neto = centimos(Number(nomina?.netoCents ?? Number.NaN));
  if (!nomina || !(bruto > 0) || !Number.isFinite(neto)) return null;
  const tramo = (etiqueta: string, clave: string, cents: number, tipo: Tramo['tipo']): Tramo => ({
    etiqueta,
    clave,
    cents: centimos(cents),
    pct: porCientoFino(cents, bruto),
    tipo,
  });
  const restas = DEDUCCIONES.map(([etiqueta, clave, campo]) =>
    tramo(etiqueta, clave, Number(nomina[campo]) || 0, 'resta'),
  ).filter(t => t.cents > 0);
  const dif = bruto - suma(restas, t => t.cents) - neto;
  const descuadre = Math.abs(dif) > MARGEN ? dif : 0;
  const tramos = [tramo('Bruto', 'bruto', bruto, 'base'), ...restas];
  if (descuadre > 0) tramos.push(tramo('Sin identificar', 'descuadre', descuadre, 'resta'));
  if (descuadre < 0) tramos.push(tramo('De más', 'descuadre', -descuadre, 'suma'));
  tramos.push(tramo('Neto', 'neto', neto, 'total'));
  return {
    bruto,
    neto,
    deducciones: centimos(bruto - neto),
    pctDeducido: porCientoFino(bruto - neto, bruto),
    descuadre: centimos(descuadre),
    tramos,
  };
}

type Sumas = { bruto: number; neto: number; irpf: number; ss: number; mutualidad: number };

/** The cascade of a sum of payslips; other deductions are not summed and show as a mismatch. */
const cascadaDe = (s: Sumas, entre = 1): Cascada | null => {
  const parte = (cents: number): Centimos => centimos(redondea(cents / entre));
  return cascadaNomina({
    brutoCents: parte(s.bruto),
    netoCents: parte(s.neto),
    irpfCents: parte(s.irpf),
    ssCents: parte(s.ss),
    mutualidadCents: parte(s.mutualidad),
  });
};

export function cascadaAnual(nominas: Lista<Nomina>, anio: string) {
  const resumen = resumenAnual(conBruto(nominas), anio);
  const cascada = resumen && cascadaDe(resumen);
  if (!cascada) return null;
  const { n, extras, pctIrpf } = resumen;
  return { ...cascada, anio, n, extras, pctIrpf };
}

export function cascadaVentana(
  nominas: Lista<Nomina>,
  hasta: string,
  meses = 12,
  { media = false }: { media?: boolean } = {},
) {
  const resumen = resumenVentana(conBruto(nominas), hasta, meses);
  // A mean over months without a payslip would tell of a salary that nobody has.
  const cascada = resumen && cascadaDe(resumen, media ? resumen.meses : 1);
  if (!cascada) return null;
  const { desde, hasta: fin, n, ordinarias, extras, pctIrpf } = resumen;
  return { ...cascada, desde, hasta: fin, n, media, ordinarias, extras, pctIrpf };
}

export interface ConceptoVisto {
  codigo: string;
  nombre: string;
  clase: ClaseConcepto;
  cents: Centimos;
  veces: number;
}

export function conceptosVistos(
  nominas: Lista<Nomina>,
  { clase }: { clase?: ClaseConcepto | null } = {},
): ConceptoVisto[] {
  const lineas = presentes(nominas)
    .flatMap(n => presentes(n.conceptos))
    .filter(c => !clase || c.clase === clase);
  return [...porClave(lineas, c => c.codigo)]
    .map(([codigo, delCodigo]) => ({
      codigo,
      nombre: delCodigo[0]!.nombre,
      clase: delCodigo[0]!.clase,
      cents: suma(delCodigo, c => c.cents),
      veces: delCodigo.length,
    }))
    .sort((a, b) => b.cents - a.cents);
}

export interface Banda {
  codigo: string;
  nombre: string;
  clase: ClaseConcepto | 'resto' | 'total';
  puntos: Punto[];
  estimado?: 'irpf';
}

export interface Apilado {
  meses: string[];
  suman: Banda[];
  restan: Banda[];
  linea?: Punto[];
}

/** Deductions taken from the payslip's own fields when no line tells them. */
const DEDUCCIONES_FICHA: [codigo: string, nombre: string, clase: ClaseConcepto, campo: keyof CifrasNomina][] =
  [
    ['__irpf', 'IRPF', 'irpf', 'irpfCents'],
    ['__ss', 'Seguridad Social', 'ss', 'ssCents'],
    ['__mutualidad', 'Mutualidad', 'mutualidad', 'mutualidadCents'],
    ['__otras', 'Otras deducciones', 'otra', 'otrasCents'],
  ];

/** A payslip of which only the net is known has nothing to stack. */
const diceAlgoMas = (n: Nomina): boolean =>
  !!n.conceptos?.length ||
  !!n.brutoCents ||
  !!n.deduccionesCents ||
  DEDUCCIONES_FICHA.some(([, , , campo]) => !!n[campo]);

type Valor = (nominas: readonly Nomina[]) => number;

const deCampo =
  (campo: keyof CifrasNomina): Valor =>
  nominas =>
    suma(nominas, n => n[campo]);

/** What the lines of a concept add up to. `campo`: where a payslip without lines of its kind tells it all the same. */
const deConcepto =
  ({ codigo, clase }: ConceptoVisto, campo?: keyof CifrasNomina): Valor =>
  nominas =>
    suma(nominas, n => {
      const lineas = presentes(n.conceptos);
      if (campo && !lineas.some(c => c.clase === clase)) return n[campo];
      return suma(
        lineas.filter(c => c.codigo === codigo && c.clase === clase),
        c => c.cents,
      );
    });

interface Serie extends Omit<Banda, 'puntos'> {
  /** One a month; null without a payslip. */
  valores: (number | null)[];
}

/** What is left of a month's total above the bands drawn; nothing when there is no month with a rest. */
function resto(total: Serie, bandas: readonly Serie[]): Serie[] {
  const valores = total.valores.map((v, i) =>
    v === null ? null : Math.max(0, v - suma(bandas, banda => banda.valores[i])),
  );
  return valores.some(v => v) ? [{ ...total, valores }] : [];
}

/** The salary month by month in bands: earnings that stack up to the gross, deductions up to their total. */
export function apiladoConceptos(
  nominas: Lista<Nomina>,
  hasta: string,
  meses = 12,
  {
    tope = 5,
    linea,
    ...ventana
  }: Ventana & { tope?: number; linea?: ((mes: string) => number | null) | null } = {},
): Apilado {
  const todas = presentes(nominas);
  const extra = mesesExtra(ventana);
  const leidos = mesesHasta(hasta, meses + extra);
  const porMes = porClave(todas.filter(diceAlgoMas), n => n.mes);
  const serie = (datos: Omit<Banda, 'puntos'>, valor: Valor): Serie => ({
    ...datos,
    valores: leidos.map(mes => {
      const delMes = porMes.get(mes);
      return delMes ? valor(delMes) : null;
    }),
  });
  const [irpf] = conceptosVistos(todas, { clase: 'irpf' });
  const deLinea = (concepto: ConceptoVisto): Serie => {
    const { codigo, nombre, clase } = concepto;
    return serie(
      { codigo, nombre, clase },
      deConcepto(concepto, codigo === irpf?.codigo ? 'irpfCents' : undefined),
    );
  };

  const suman = conceptosVistos(todas, { clase: 'retribucion' })
    .filter(c => c.cents > 0)
    .slice(0, tope)
    .map(deLinea);
  const bruto = serie(
    {
      codigo: '__bruto',
      nombre: suman.length ? 'Otras retribuciones' : 'Bruto',
      clase: suman.length ? 'resto' : 'total',
    },
    deCampo('brutoCents'),
  );

  const lineas = todas.flatMap(n => presentes(n.conceptos));
  const enLineas = new Set(lineas.filter(c => c.cents > 0).map(c => c.clase));
  const deFicha = DEDUCCIONES_FICHA.map(([codigo, nombre, clase, campo]) => ({
    total: deCampo(campo)(todas),
    banda: serie({ codigo, nombre, clase }, deCampo(campo)),
  })).filter(({ total, banda }) => total > 0 && !enLineas.has(banda.clase as ClaseConcepto));
  const deTabla = conceptosVistos(todas)
    .filter(c => c.clase !== 'retribucion' && c.cents > 0)
    .map(c => ({ total: c.cents, banda: deLinea(c) }));
  const restan = [...deFicha, ...deTabla]
    .sort((a, b) => b.total - a.total)
    .slice(0, tope + deFicha.length)
    .map(({ banda }) => banda);

  const hayIrpf = enLineas.has('irpf') || deCampo('irpfCents')(todas) > 0;
  const deducciones = serie(
    {
      codigo: '__ded',
      nombre: !hayIrpf ? 'IRPF (estimado)' : restan.length ? 'Otras deducciones' : 'Deducciones',
      clase: restan.length ? 'resto' : 'total',
      ...(!hayIrpf && { estimado: 'irpf' }),
    },
    deCampo('deduccionesCents'),
  );

  const puntos = (valores: readonly (number | null)[]): Punto[] =>
    ventanaMovil(
      valores.map((v, i): Punto => [leidos[i]!, v]),
      ventana,
    ).slice(extra);
  const conPuntos = ({ valores, ...datos }: Serie): Banda => ({ ...datos, puntos: puntos(valores) });
  return {
    meses: leidos.slice(extra),
    suman: [...suman, ...resto(bruto, suman)].map(conPuntos),
    restan: [...restan, ...resto(deducciones, restan)].map(conPuntos),
    ...(linea && { linea: puntos(leidos.map(linea)) }),
  };
}

export interface Destino {
  mes: string;
  referencia: Centimos;
  deLaNomina: Centimos | null;
  otrosIngresos: Centimos;
  fijo: Centimos;
  variable: Centimos;
  gasto: Centimos;
  invertido: Centimos;
  /** Negative in a month that drew on savings. */
  queda: Centimos;
  pct: Record<'fijo' | 'variable' | 'invertido' | 'queda', number | null> | null;
  categorias: TotalCategoria[];
  tasa: number | null;
}

/** Where the month's net went, as the money moved. */
export function destinoDelNeto(
  movimientos: Lista<Movimiento>,
  mes: string,
  cats: Lista<Categoria>,
  { neto = null, fijos }: { neto?: number | null; fijos?: Lista<{ huella: string }> } = {},
): Destino | null {
  const recibos = fijos ?? recurrentes(movimientos, `${mes}-28`);
  const resumen = resumenMes(movimientos, mes, cats, { fijos: recibos });
  if (!resumen.n) return null;
  const subs = mapaSubs(cats);
  const huellas = new Set(recibos.map(r => r.huella));
  const salidas = presentes(movimientos).filter(m => {
    const sub = subDe(m, subs);
    return mesDeISO(m.fecha) === mes && m.cents < 0 && !sub?.interno && !sub?.traspaso;
  });
  const fijo = suma(salidas, m => (huellas.has(huellaDe(m.concepto)) ? -m.cents : 0));
  const variable = centimos(suma(salidas, m => -m.cents) - fijo);

  const deLaNomina = neto && neto > 0 ? centimos(neto) : null;
  const referencia = deLaNomina ?? resumen.ingresos;
  const otros = resumen.ingresos - referencia;
  const { gastos: gasto, aInvertir: invertido, tasa } = resumen;
  const queda = centimos(referencia + Math.max(0, otros) - gasto - invertido);
  const parte = (cents: number): number | null => porCientoFino(cents, referencia);
  return {
    mes,
    referencia,
    deLaNomina,
    otrosIngresos: centimos(otros),
    fijo,
    variable,
    gasto,
    invertido,
    queda,
    pct:
      referencia > 0
        ? { fijo: parte(fijo), variable: parte(variable), invertido: parte(invertido), queda: parte(queda) }
        : null,
    categorias: porCategoria(movimientos, `${mes}-01`, `${mes}-31`, cats),
    tasa,
  };
}

export interface Recorrido {
  mes: string;
  /** How many payslips the month has. */
  nominas: number;
  cascada: Cascada | null;
  destino: Destino | null;
}

export function recorridoDelMes(
  nominas: Lista<Nomina>,
  movimientos: Lista<Movimiento>,
  mes: string,
  cats: Lista<Categoria>,
  { fijos }: { fijos?: Lista<{ huella: string }> } = {},
): Recorrido | null {
  const delMes = presentes(nominas).filter(n => n.mes === mes);
  const total = (campo: keyof CifrasNomina): Centimos => suma(conBruto(delMes), n => n[campo]);
  const neto = suma(delMes, n => n.netoCents) || null;
  const cascada = cascadaNomina({
    brutoCents: total('brutoCents'),
    netoCents: total('netoCents') || null,
    irpfCents: total('irpfCents'),
    ssCents: total('ssCents'),
    mutualidadCents: total('mutualidadCents'),
    otrasCents: total('otrasCents'),
  });
  const destino = destinoDelNeto(movimientos, mes, cats, { neto, fijos });
  return cascada || destino ? { mes, nominas: delMes.length, cascada, destino } : null;
}

/** One concept month by month, by its code; null where it was not paid. */
export const evolucionConcepto = (
  nominas: Lista<Nomina>,
  codigo: string,
  hasta: string,
  meses = 12,
): { mes: string; cents: Centimos | null }[] =>
  mesesHasta(hasta, meses).map(mes => {
    const lineas = presentes(nominas)
      .filter(n => n.mes === mes)
      .flatMap(n => presentes(n.conceptos))
      .filter(c => c.codigo === codigo);
    return { mes, cents: lineas.length ? suma(lineas, c => c.cents) : null };
  });

/** The year's gross if the months to come pay like the ordinary ones so far. Extra pays to come are not in it. */
export function proyeccionAnual(
  nominas: Lista<Nomina>,
  hoy: string,
  { minimo = 3 }: { minimo?: number } = {},
) {
  const anio = hoy.slice(0, 4);
  const ordinarias = conBruto(nominas).filter(n => n.mes?.startsWith(anio) && esOrdinaria(n));
  const resumen = resumenAnual(conBruto(nominas), anio);
  if (ordinarias.length < minimo || !resumen || !(resumen.bruto > 0)) return null;
  const media = suma(ordinarias, n => n.brutoCents) / ordinarias.length;
  const mesesVistos = new Set(ordinarias.map(n => n.mes)).size;
  return {
    anio,
    mesesVistos,
    extras: resumen.extras,
    brutoHasta: resumen.bruto,
    brutoProyectado: resumen.bruto + Math.max(0, 12 - mesesVistos) * media,
    netoHasta: resumen.neto,
    irpfHasta: resumen.irpf,
    cotizacionesHasta: centimos(resumen.ss + resumen.mutualidad),
    tipoEfectivo: resumen.pctIrpf,
    pctTotal: resumen.pctTotal,
    estimado: mesesVistos < 12,
    conExtras: resumen.extras > 0,
  };
}
