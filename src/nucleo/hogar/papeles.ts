// What the home has signed and until when it binds. What it costs is the bank's business.

import type { Recurrente } from '../dinero/finanzas/recurrentes';
import { difDias, esDia } from '../fechas';
import { cuantos, sinTildes } from '../formato';
import { sumaMeses } from '../meses';
import type { Movimiento } from '../tipos/dinero';
import type { Contrato, Garantia } from '../tipos/modulos';

export interface TipoContrato {
  id: string;
  nombre: string;
  icono: string;
  renueva: 'mes' | 'trimestre' | 'anio' | null;
  permanencia: boolean;
  /** Where its bill falls in the ledger. */
  subs: readonly string[];
}

/** Months of each renewal period. */
export const RENUEVA: Readonly<Record<string, number | undefined>> = { mes: 1, trimestre: 3, anio: 12 };
export const ET_RENUEVA: Readonly<Record<string, string>> = {
  mes: 'cada mes',
  trimestre: 'cada trimestre',
  anio: 'cada año',
};
/** Enough for fifty years of months. */
const PASOS = 600;

export function proximaRenovacion(
  { renueva, renuevaEl, desde }: Pick<Contrato, 'renueva' | 'renuevaEl' | 'desde'>,
  hoy: string,
): string | null {
  const cada = RENUEVA[renueva];
  const base = [renuevaEl, desde].find(esDia);
  if (!cada || !base) return null;
  for (let k = 0; k <= PASOS; k++) {
    const dia = sumaMeses(base, cada * k);
    if (dia >= hoy) return dia;
  }
  return null;
}

export function mesesDesde(desde: string | null | undefined, hoy: string): number | null {
  if (!esDia(desde) || desde > hoy) return null;
  const parte = (dia: string, de: number, a: number) => Number(dia.slice(de, a));
  const meses = (parte(hoy, 0, 4) - parte(desde, 0, 4)) * 12 + parte(hoy, 5, 7) - parte(desde, 5, 7);
  return Math.max(0, meses - (parte(hoy, 8, 10) < parte(desde, 8, 10) ? 1 : 0));
}

export function antiguedadTexto(meses: number | null): string {
  if (meses === null) return '';
  const [anios, resto] = [Math.floor(meses / 12), meses % 12];
  const deMeses = cuantos(resto, 'mes', 'meses');
  if (!anios) return resto ? `desde hace ${deMeses}` : 'desde este mes';
  return `desde hace ${cuantos(anios, 'año', 'años')}${resto ? ` y ${deMeses}` : ''}`;
}

export interface EstadoContrato {
  permanencia: { fecha: string; dias: number; pasada: boolean } | null;
  renueva: { fecha: string; dias: number } | null;
  meses: number | null;
}
export function estadoContrato(c: Contrato, hoy: string): EstadoContrato {
  const fin = c.permanenciaHasta;
  const renueva = proximaRenovacion(c, hoy);
  return {
    permanencia: esDia(fin) ? { fecha: fin, dias: difDias(hoy, fin), pasada: fin < hoy } : null,
    renueva: renueva ? { fecha: renueva, dias: difDias(hoy, renueva) } : null,
    meses: mesesDesde(c.desde, hoy),
  };
}

export const finGarantia = ({ comprado, meses }: Pick<Garantia, 'comprado' | 'meses'>): string | null =>
  esDia(comprado) && meses > 0 ? sumaMeses(comprado, meses) : null;

export interface EstadoGarantia {
  fin: string | null;
  dias: number | null;
  vigente: boolean | null;
}
export function estadoGarantia(g: Pick<Garantia, 'comprado' | 'meses'>, hoy: string): EstadoGarantia {
  const fin = finGarantia(g);
  return fin ? { fin, dias: difDias(hoy, fin), vigente: fin >= hoy } : { fin, dias: null, vigente: null };
}

export interface VencePapel {
  clase: 'permanencia' | 'renovacion' | 'garantia';
  id: string;
  nombre: string;
  fecha: string;
  dias: number;
}
/** Only yearly renewals: the monthly ones would never be silent. */
export function loQueVence(
  { contratos, garantias }: { contratos?: readonly Contrato[]; garantias?: readonly Garantia[] },
  hoy: string,
  { dias: ventana = 30 } = {},
): VencePapel[] {
  const cosas = [
    ...(contratos ?? [])
      .filter(({ baja }) => !baja)
      .flatMap(c => {
        const { permanencia, renueva } = estadoContrato(c, hoy);
        const anual = c.renueva === 'anio' && renueva;
        return [
          permanencia && { clase: 'permanencia' as const, id: c.id, nombre: c.nombre, ...permanencia },
          anual && { clase: 'renovacion' as const, id: c.id, nombre: c.nombre, ...anual },
        ];
      }),
    ...(garantias ?? []).map(g => {
      const { fin, dias } = estadoGarantia(g, hoy);
      return (
        fin !== null &&
        dias !== null && { clase: 'garantia' as const, id: g.id, nombre: g.que, fecha: fin, dias }
      );
    }),
  ];
  return cosas
    .flatMap(cosa => (cosa && cosa.dias >= 0 && cosa.dias <= ventana ? [cosa] : []))
    .map(({ clase, id, nombre, fecha, dias }) => ({ clase, id, nombre, fecha, dias }))
    .sort((a, b) => a.dias - b.dias || `${a.nombre}`.localeCompare(`${b.nombre}`, 'es'));
}

export const fijoDe = (
  { huella }: Pick<Contrato, 'huella'>,
  fijos: readonly Recurrente[],
): Recurrente | null => (huella && fijos.find(fijo => fijo.huella === huella)) || null;

export const tipoParaSub = (tipos: readonly TipoContrato[], sub: string | undefined): TipoContrato | null =>
  (sub && tipos.find(({ subs }) => subs?.includes(sub))) || null;

const DE_VIVIR = ['alquiler', 'hipoteca', 'seguro-hogar'];
/**
 * What a standing charge pays. The bank's categories put the rent with the mortgage and the home's insurance with the
 * owners' fees, so there its own words go first.
 */
export function tipoDelCargo(
  tipos: readonly TipoContrato[],
  { sub, concepto }: Pick<Recurrente, 'sub' | 'concepto'>,
): TipoContrato | null {
  const tipo = tipoParaSub(tipos, sub);
  if (!tipo || !DE_VIVIR.includes(tipo.id)) return tipo;
  const texto = sinTildes(concepto);
  const dicho = tipos.find(
    ({ id, nombre }) =>
      DE_VIVIR.includes(id) &&
      sinTildes(nombre)
        .split(' ')
        .every(palabra => palabra === 'del' || texto.includes(palabra)),
  );
  const deVecinos = /\b(comunidad|propietarios|fincas)\b/.test(texto);
  return dicho ?? (deVecinos ? tipos.find(({ id }) => id === 'otro') : undefined) ?? tipo;
}

type Ignora = Readonly<Record<string, string>>;

/** Standing charges that look like a contract nobody has noted. */
export function candidatosContrato(
  fijos: readonly Recurrente[],
  contratos: readonly Contrato[],
  tipos: readonly TipoContrato[],
  { ignora = {} }: { ignora?: Ignora } = {},
): { rec: Recurrente; tipo: TipoContrato }[] {
  const atadas = new Set(contratos.map(({ huella }) => huella));
  return fijos
    .filter(({ vigente, huella }) => vigente && !atadas.has(huella) && !Object.hasOwn(ignora, huella))
    .flatMap(rec => {
      const tipo = tipoDelCargo(tipos, rec);
      return tipo ? [{ rec, tipo }] : [];
    })
    .sort((a, b) => b.rec.cents - a.rec.cents);
}

export interface OpcionesGarantia {
  /** Shops that sell what has a warranty. */
  pistas?: readonly string[];
  minCents?: number;
  dias?: number;
  ignora?: Ignora;
}
/** Large recent charges at those shops. */
export function candidatosGarantia(
  movimientos: readonly Movimiento[],
  garantias: readonly Garantia[],
  hoy: string,
  { pistas = [], minCents = 15_000, dias = 45, ignora = {} }: OpcionesGarantia = {},
): Movimiento[] {
  const buscadas = pistas.map(sinTildes);
  const apuntados = new Set(garantias.map(({ movId }) => movId));
  return movimientos
    .filter(({ id, fecha, cents, concepto }) => {
      if (!id || !fecha || cents > -minCents || apuntados.has(id) || Object.hasOwn(ignora, id)) return false;
      const hace = difDias(fecha, hoy);
      const texto = sinTildes(concepto);
      return hace >= 0 && hace <= dias && buscadas.some(pista => texto.includes(pista));
    })
    .sort((a, b) => a.cents - b.cents)
    .slice(0, 3);
}
