// What keeps the ledger single. Two equal payments that really happened stay two.

import { difDias } from '../../fechas';
import { frecuencias, type Lista, porClave, porFecha, presentes, propio } from '../../listas';
import { mesDeISO } from '../../meses';
import { compara } from '../../orden';
import type { Documento, Movimiento, Saldos } from '../../tipos/dinero';
import { conceptoDeLaApp } from './categorias';
import { huellaDe, normaliza } from './concepto';
import { conceptoLimpio } from './conceptoLimpio';
import { enCents } from './importes';
import { mandaMas, origenDe } from './origen';
import { apuntaSaldo } from './saldos';

/** What a document tells of a movement. */
export type Apunte = Pick<Movimiento, 'fecha' | 'cents' | 'concepto'>;

/** A bank tells of one purchase with its card and town in a table, and by its shop alone in a PDF. */
export const importeYHuella = (m: Apunte): string =>
  `${enCents(m.cents)}|${huellaDe(conceptoLimpio(m.concepto ?? ''))}`;

export const firmaDe = (m: Apunte): string => `${m.fecha}|${importeYHuella(m)}`;

/** The day nearest to `fecha`, at most `tope` days away; on equal distance, the first of the list. */
function masCercano(fecha: string, dias: readonly string[], tope: number): string | undefined {
  let mejor: string | undefined;
  let cerca = tope + 1;
  for (const dia of dias) {
    const lejos = Math.abs(difDias(fecha, dia));
    if (lejos < cerca) [mejor, cerca] = [dia, lejos];
  }
  return mejor;
}

const SEGUIDO = 14;
/** Whether one pays it again and again within days, as a coffee; not once a month. */
const esDeCostumbre = (pagos: readonly Apunte[] = []): boolean => {
  const dias = pagos.map(m => m.fecha).sort();
  return dias.some((dia, i) => i > 0 && difDias(dias[i - 1]!, dia) <= SEGUIDO);
};

/**
 * Tells the rows of a file that are new from those already stored. Each stored movement excuses one row only.
 * Exact matches go first for the whole file; then, within `dias`, a charge shown on one day and booked on
 * another. A stored movement from outside the file's own days may excuse a row only when the file has no
 * other like it; one that is paid every few days, only when something else has changed its day too: otherwise
 * daily tickets would swallow one another at the borders of the file. What the bank has not confirmed, or only a
 * payslip tells of, is not compared: its own bank row has yet to come. Nor are the parts of a split charge, which
 * has one row.
 */
export function novedades<N extends Apunte>(
  existentes: Lista<Apunte & Partial<Movimiento>>,
  nuevos: Lista<N>,
  { dias = 0 }: { dias?: number } = {},
): { entran: N[]; repes: N[] } {
  const filas = presentes(nuevos).map(fila => ({
    fila,
    fecha: fila.fecha,
    clave: importeYHuella(fila),
    repetida: false,
  }));
  const fechas = filas.map(({ fecha }) => fecha).sort();
  const [primera = '', ultima = ''] = [fechas[0], fechas.at(-1)];

  const delBanco = presentes(existentes).filter(m => !m.provisional && !m.deNomina && !m.padre);
  const cercanos = delBanco
    // What a person corrected comes again as the bank wrote it.
    .map(m => m.comoVino ?? m)
    .filter(m => difDias(m.fecha, primera) <= dias && difDias(ultima, m.fecha) <= dias);
  // The days of the stored movements that no row has been found to be yet.
  const libres = new Map(
    [...porClave(cercanos, importeYHuella)].map(([clave, iguales]) => [clave, iguales.map(m => m.fecha)]),
  );
  const diasLibres = (clave: string): string[] => libres.get(clave) ?? [];
  const casa = (fila: (typeof filas)[number], dia: string) => {
    const posibles = diasLibres(fila.clave);
    posibles.splice(posibles.lastIndexOf(dia), 1);
    fila.repetida = true;
  };

  for (const fila of filas) if (diasLibres(fila.clave).includes(fila.fecha)) casa(fila, fila.fecha);

  if (dias > 0) {
    const quedan = filas.filter(({ clave, repetida }) => !repetida && diasLibres(clave).length);
    const importes = new Set(quedan.map(({ fila }) => fila.cents));
    const pagos = porClave(
      delBanco.filter(m => importes.has(m.cents)),
      importeYHuella,
    );
    const habituales = new Set(quedan.filter(({ clave }) => esDeCostumbre(pagos.get(clave))));
    const veces = new Map(frecuencias(filas.map(({ clave }) => clave)));
    let algoCambioDeDia = false;
    for (const fila of [...quedan.filter(una => !habituales.has(una)), ...habituales]) {
      const habitual = habituales.has(fila);
      const valeDeFuera = veces.get(fila.clave) === 1 && (algoCambioDeDia || !habitual);
      const posibles = diasLibres(fila.clave).filter(dia => valeDeFuera || (dia >= primera && dia <= ultima));
      const dia = masCercano(fila.fecha, posibles, dias);
      if (dia === undefined) continue;
      casa(fila, dia);
      algoCambioDeDia ||= !habitual;
    }
  }
  const las = (repetidas: boolean): N[] =>
    filas.flatMap(({ fila, repetida }) => (repetida === repetidas ? [fila] : []));
  return { entran: las(false), repes: las(true) };
}

export interface Parecido {
  /** Share of the amount by which two sources may differ: a hold is settled for a little more or less. */
  tolerancia?: number;
  /** The least margin, in cents. */
  minimo?: number;
}

const conceptosParecidos = (a: Movimiento, b: Movimiento): boolean => {
  const [x, y] = [normaliza(a.concepto), normaliza(b.concepto)];
  return Boolean(x && y && (x.includes(y) || y.includes(x))) || huellaDe(a.concepto) === huellaDe(b.concepto);
};

/** Whether two movements are, in all likelihood, one payment brought twice. */
export function sonElMismo(
  a: Movimiento,
  b: Movimiento,
  { tolerancia = 0.02, minimo = 100 }: Parecido = {},
): boolean {
  if (Math.sign(a.cents) !== Math.sign(b.cents)) return false;
  if (a.cuenta && b.cuenta && a.cuenta !== b.cuenta) return false;
  const importe = Math.abs(a.cents);
  const dif = Math.abs(importe - Math.abs(b.cents));
  if (origenDe(a) === origenDe(b)) {
    return dif === 0 && Boolean(a.cuenta) !== Boolean(b.cuenta) && conceptosParecidos(a, b);
  }
  if (dif > Math.max(minimo, importe * tolerancia)) return false;
  // A split charge was filed somewhere before.
  const mismaSub = (a.subEntero ?? a.sub) === (b.subEntero ?? b.sub);
  if (dif === 0 && importe >= 1000 && mismaSub && (conceptoDeLaApp(a) || conceptoDeLaApp(b))) return true;
  return (dif === 0 && importe >= 10_000) || conceptosParecidos(a, b);
}

const comparables = (movimientos: Lista<Movimiento>): Movimiento[] =>
  presentes(movimientos).filter(m => m.fecha && m.cents && !m.provisional && !m.padre);

export interface Duplicado {
  quedar: Movimiento;
  sobrar: Movimiento;
}

export function posiblesDuplicados(
  movimientos: Lista<Movimiento>,
  { dias = 1, ...parecido }: Parecido & { dias?: number } = {},
): Duplicado[] {
  const lista = comparables(movimientos).sort(porFecha);
  const usados = new Set<Movimiento>();
  return lista.flatMap((primero, i) => {
    if (usados.has(primero)) return [];
    const grupo = [primero];
    let dia = primero.fecha;
    for (let j = i + 1; j < lista.length; j++) {
      const candidato = lista[j]!;
      if (candidato.fecha !== dia) {
        dia = candidato.fecha;
        if (difDias(primero.fecha, dia) > dias) break;
      }
      if (usados.has(candidato) || !grupo.every(m => sonElMismo(m, candidato, parecido))) continue;
      grupo.push(candidato);
      usados.add(candidato);
    }
    if (grupo.length === 1) return [];
    const quedar = grupo.reduce(mandaMas);
    return grupo.filter(m => m !== quedar).map(sobrar => ({ quedar, sobrar }));
  });
}

export interface Tanda {
  mes: string;
  firmas: number;
  sobran: Movimiento[];
  /** Each copy in excess with the one that stays. */
  copias: Duplicado[];
}

/** The movements that share day and amount with another: only they can be copies. */
const conIgual = (movs: readonly Movimiento[]): Set<Movimiento> =>
  new Set(
    [...porClave(movs, m => m.fecha).values()].flatMap(delDia =>
      delDia.filter((m, i) => delDia.some((otro, j) => i !== j && otro.cents === m.cents)),
    ),
  );

/**
 * Of equal rows the first stays. What was brought again into another account had been in the wrong one, and goes from
 * there, one for one.
 */
function copiasDeMas(iguales: readonly Movimiento[]): Duplicado[] {
  const buena = iguales.at(-1)!.cuenta;
  const enOtra = iguales.filter(m => buena && m.cuenta && m.cuenta !== buena);
  if (!enOtra.length) return iguales.slice(1).map(sobrar => ({ quedar: iguales[0]!, sobrar }));
  const enLaBuena = iguales.filter(m => m.cuenta === buena);
  return enOtra.slice(0, enLaBuena.length).map((sobrar, i) => ({ quedar: enLaBuena[i]!, sobrar }));
}

/** Months in which a whole statement seems to have been imported twice. */
export function tandasRepetidas(
  movimientos: Lista<Movimiento>,
  { minimo = 5, minimoCopias = 8 }: { minimo?: number; minimoCopias?: number } = {},
): Tanda[] {
  const todos = comparables(movimientos);
  const iguales = conIgual(todos);
  return [...porClave(todos, m => mesDeISO(m.fecha))]
    .map(([mes, movs]) => {
      const grupos = [
        ...porClave(
          movs.filter(m => iguales.has(m)),
          m => `${origenDe(m)}|${firmaDe(m)}`,
        ).values(),
      ].filter(g => g.length > 1);
      const copias = grupos.flatMap(copiasDeMas);
      // A statement brought twice doubles all that it tells of its days; daily coffees stand among other rows.
      const dias = copias.map(c => c.sobrar.fecha).sort();
      const deEsosDias = movs.filter(m => m.fecha >= dias[0]! && m.fecha <= dias.at(-1)!).length;
      const entera = copias.length * 3 >= deEsosDias;
      return { mes, firmas: grupos.length, sobran: copias.map(c => c.sobrar), copias, entera };
    })
    .filter(({ firmas, sobran, entera }) => entera && (firmas >= minimo || sobran.length >= minimoCopias))
    .sort((a, b) => compara(a.mes, b.mes));
}

export interface LoDeLasCuentas {
  movimientos?: Lista<Movimiento>;
  saldos?: Saldos | null;
  documentos?: Lista<Documento>;
}

/** Merges the account `de` into `a`; without `a`, removes it and its movements keep no account. */
export function fusionCuentas(
  { movimientos, saldos, documentos }: LoDeLasCuentas,
  de: string,
  a?: string | null,
): { movimientos: Movimiento[]; saldos: Saldos; documentos: Documento[]; n: number } {
  const movs = presentes(movimientos);
  const docs = presentes(documentos);
  if (!de) return { movimientos: movs, saldos: { ...saldos }, documentos: docs, n: 0 };

  const fotos = propio(saldos, de) ?? [];
  const { [de]: _, ...resto } = saldos ?? {};
  if (a && fotos.length) {
    const delOtro = propio(resto, a) ?? [];
    const dias = new Set(delOtro.map(f => f.iso));
    resto[a] = fotos.filter(f => !dias.has(f.iso)).reduce((l, f) => apuntaSaldo(l, f.iso, f.cents), delOtro);
  }
  return {
    movimientos: movs.map(m => {
      if (m.cuenta !== de) return m;
      const { cuenta: _, ...sinCuenta } = m;
      return a ? { ...m, cuenta: a } : sinCuenta;
    }),
    saldos: resto,
    documentos: docs.map(d => (d.cuenta === de ? { ...d, cuenta: a || '' } : d)),
    n: movs.filter(m => m.cuenta === de).length,
  };
}
