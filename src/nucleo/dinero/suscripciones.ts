// What renews by itself: its cost, its next day, and the fixed costs without counting anything twice.

import { difDias, sumaDias } from '../fechas';
import { type Lista, presentes, propio } from '../listas';
import { sumaMeses } from '../meses';
import { compara } from '../orden';
import { type Centimos, centimos, type Periodo, type Suscripcion } from '../tipos/dinero';
import { huellaDe, normaliza } from './finanzas/concepto';
import { suma } from './finanzas/importes';
import { alAnio, alMes, MESES_DEL_PERIODO, type Recurrente, type Ritmo } from './finanzas/recurrentes';

export { sumaMeses };

export const PERIODOS: Readonly<Record<Periodo, string>> = {
  semana: 'cada semana',
  mes: 'cada mes',
  trimestre: 'cada trimestre',
  anio: 'cada año',
};

/** Whether a subscription can say that it renews that often. */
export const elegible = (ritmo: string | null | undefined): ritmo is Periodo =>
  Object.hasOwn(PERIODOS, ritmo ?? '');

const RITMOS: Readonly<Record<string, string>> = {
  ...PERIODOS,
  bimestre: 'cada dos meses',
  semestre: 'cada seis meses',
};
/** How often a charge comes, in words; empty when nothing was made out. */
export const cadaCuanto = (ritmo: string | null | undefined): string => propio(RITMOS, ritmo ?? '') ?? '';

export const MESES_DE: Readonly<Record<string, number>> = { mes: 1, ...MESES_DEL_PERIODO };
const PASOS = 600;

export const idNuevo = (ahora = Date.now()): string => `su${ahora.toString(36)}`;

type Coste = { cents: Centimos; periodo?: Ritmo | null };
export const mensualDe = (s: Coste): Centimos => alMes(s.cents, s.periodo);
export const anualDe = (s: Coste): Centimos => alAnio(s.cents, s.periodo);

const activas = (suscripciones: Lista<Suscripcion>): Suscripcion[] =>
  presentes(suscripciones).filter(s => s.activa !== false);

export const costeMensual = (suscripciones: Lista<Suscripcion>): Centimos =>
  suma(activas(suscripciones), mensualDe);
export const costeAnual = (suscripciones: Lista<Suscripcion>): Centimos =>
  suma(activas(suscripciones), anualDe);

const avanza = (iso: string, periodo: Periodo | undefined, veces: number): string =>
  periodo === 'semana'
    ? sumaDias(iso, 7 * veces)
    : sumaMeses(iso, veces * (propio(MESES_DE, periodo ?? '') ?? 1));

/** The first renewal on or after today. Every step starts from the noted day, so that the 31st comes back. */
export function proximaRenovacion(
  s: Pick<Suscripcion, 'proxima' | 'periodo'>,
  hoy: string | null | undefined,
): string | null {
  if (!s.proxima || !hoy) return null;
  for (let k = 0; k < PASOS; k++) {
    const iso = avanza(s.proxima, s.periodo, k);
    if (iso >= hoy) return iso;
  }
  return null;
}

export interface Renovacion {
  s: Suscripcion;
  iso: string;
  dias: number;
}

export const renovaciones = (
  suscripciones: Lista<Suscripcion>,
  hoy: string,
  { dias = 30 }: { dias?: number } = {},
): Renovacion[] =>
  activas(suscripciones)
    .flatMap(s => {
      const iso = proximaRenovacion(s, hoy);
      return iso ? [{ s, iso, dias: difDias(hoy, iso) }] : [];
    })
    .filter(r => r.dias <= dias)
    .sort((a, b) => compara(a.iso, b.iso));

/** The nearest renewal, unless it was announced already. */
export function avisoRenovacion(
  suscripciones: Lista<Suscripcion>,
  hoy: string,
  { dias = 3, visto = '' }: { dias?: number; visto?: string } = {},
): Renovacion | null {
  const primera = renovaciones(suscripciones, hoy, { dias })[0];
  return primera && visto !== `${primera.s.id}|${primera.iso}` ? primera : null;
}

export function desdeRecurrente(
  r: Partial<Recurrente> | null | undefined,
  hoy: string,
): Required<Omit<Suscripcion, 'id'>> | null {
  if (!r) return null;
  const periodo = elegible(r.periodo) ? r.periodo : 'mes';
  const proxima = r.ultimo
    ? proximaRenovacion({ periodo, proxima: avanza(r.ultimo, periodo, 1) }, hoy)
    : null;
  return {
    nombre: r.concepto ?? '',
    cents: centimos(Math.abs(r.cents ?? 0)),
    periodo,
    proxima: proxima ?? hoy,
    cat: r.sub ?? '',
    huella: r.huella ?? '',
    activa: true,
    desde: r.ultimo || hoy,
    notas: '',
  };
}

const conNombre = (concepto: string | undefined, nombre: string): boolean =>
  nombre !== '' && ` ${normaliza(concepto)}`.includes(` ${nombre}`);

/**
 * The fingerprint under which the bank charges a subscription. One noted by hand has none of its own, and another charge
 * may share it since, or no longer: then it is known by its name and how often it comes.
 */
export function huellaDeSuscripcion(s: Suscripcion, recurrentes: Lista<Recurrente>): string {
  const lista = presentes(recurrentes);
  if (s.huella && lista.some(r => r.huella === s.huella)) return s.huella;
  const nombre = normaliza(s.nombre);
  const recurrente = lista.find(
    r =>
      (!s.huella || huellaDe(s.huella) === huellaDe(r.concepto)) &&
      (r.periodo ?? 'mes') === (s.periodo ?? 'mes') &&
      conNombre(r.concepto, nombre),
  );
  return recurrente?.huella ?? s.huella ?? '';
}

/** Fingerprints of the recurring charges that an active subscription already stands for. */
export function casadas(suscripciones: Lista<Suscripcion>, recurrentes: Lista<Recurrente>): Set<string> {
  const huellas = new Set(activas(suscripciones).map(s => huellaDeSuscripcion(s, recurrentes)));
  return new Set(
    presentes(recurrentes)
      .map(r => r.huella)
      .filter(h => h && huellas.has(h)),
  );
}

export function fijosCombinados(
  recurrentes: Lista<Recurrente>,
  suscripciones: Lista<Suscripcion>,
  bajas: Lista<string> = [],
): { vivos: Recurrente[]; mensual: Centimos; anual: Centimos } {
  const fuera = new Set([...presentes(bajas), ...casadas(suscripciones, recurrentes)]);
  const vivos = presentes(recurrentes).filter(r => r.vigente && !fuera.has(r.huella));
  const cents = (r: Recurrente): number => Math.abs(r.cents);
  return {
    vivos,
    mensual: centimos(suma(vivos, r => alMes(cents(r), r.periodo)) + costeMensual(suscripciones)),
    anual: centimos(suma(vivos, r => alAnio(cents(r), r.periodo)) + costeAnual(suscripciones)),
  };
}
