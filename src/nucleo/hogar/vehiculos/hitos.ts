// What was done to each vehicle, how much it is driven, and what comes due by date, by distance or by both.

import { difDias, sumaDias } from '../../fechas';
import { sumaMeses } from '../../meses';
import { compara } from '../../orden';
import type { Hito, Proximo, Vehiculo } from '../../tipos/modulos';

export { sumaMeses };

export interface TipoHito {
  id: string;
  nombre: string;
  icono: string;
}
export const TIPOS: readonly TipoHito[] = [
  { id: 'itv', nombre: 'ITV', icono: 'escudo' },
  { id: 'revision', nombre: 'Revisión', icono: 'llave-inglesa' },
  { id: 'aceite', nombre: 'Cambio de aceite', icono: 'gota' },
  { id: 'neumaticos', nombre: 'Neumáticos', icono: 'rueda' },
  { id: 'frenos', nombre: 'Frenos', icono: 'rueda' },
  { id: 'bateria', nombre: 'Batería', icono: 'fuego' },
  { id: 'reparacion', nombre: 'Reparación', icono: 'llave-inglesa' },
  { id: 'averia', nombre: 'Avería', icono: 'aviso' },
  { id: 'seguro', nombre: 'Seguro', icono: 'escudo' },
  { id: 'impuesto', nombre: 'Impuesto de circulación', icono: 'info' },
];
/** Proposed time to the next one of each type, never a rule. */
export const INTERVALOS: Readonly<Record<string, { meses: number; km?: number } | undefined>> = {
  itv: { meses: 24 },
  revision: { meses: 12, km: 15_000 },
  aceite: { meses: 12, km: 15_000 },
  neumaticos: { meses: 48, km: 40_000 },
  frenos: { meses: 24, km: 30_000 },
  bateria: { meses: 48 },
  seguro: { meses: 12 },
  impuesto: { meses: 12 },
};
export const tipoDeHito = (id: string): TipoHito => TIPOS.find(tipo => tipo.id === id) ?? TIPOS.at(-1)!;

type ConAnio = Pick<Vehiculo, 'anio'> | null | undefined;

/** The first inspection comes at four years, then every two, from ten on every year. */
export function mesesDeItv(v: ConAnio, dia: string | null | undefined): number {
  const anio = Number(v?.anio) || 0;
  if (!anio || !dia) return 24;
  const edad = Number(dia.slice(0, 4)) - anio;
  return edad < 4 ? (4 - edad) * 12 : edad >= 10 ? 12 : 24;
}

export function siguienteDe(
  tipo: string,
  { fecha, km, v, hoy }: { fecha?: string | null; km?: number | null; v?: ConAnio; hoy: string },
): { fecha: string | null; km: number | null } {
  const { meses, km: cada } = INTERVALOS[tipo] ?? {};
  const plazo = tipo === 'itv' ? mesesDeItv(v, fecha || hoy) : meses;
  return {
    fecha: plazo && fecha ? sumaMeses(fecha, plazo) : null,
    km: cada && km && km > 0 ? Math.round(km) + cada : null,
  };
}

export const hitosOrdenados = (v: Vehiculo): Hito[] =>
  [...(v.hitos ?? [])].sort((a, b) => compara(b.fecha, a.fecha));

export interface Lectura {
  km: number;
  fecha: string;
}
const esLectura = ({ km, fecha }: { km?: number; fecha?: string }): boolean => Number(km) > 0 && !!fecha;

/** All that tells what the odometer showed, newest first. */
export const lecturasDeKm = (v: Vehiculo): Lectura[] =>
  [{ km: v.km, fecha: v.kmFecha }, ...(v.lecturas ?? []), ...(v.hitos ?? []), ...(v.repostajes ?? [])]
    .filter(esLectura)
    .map(({ km, fecha }) => ({ km: Number(km), fecha }))
    .sort((a, b) => compara(b.fecha, a.fecha) || b.km - a.km);

/** Three weeks are the least that tells how much one drives. */
const DIAS_MINIMOS = 21;

export function ritmoEntre(ultima: Lectura | undefined, primera: Lectura | undefined): number | null {
  if (!ultima || !primera) return null;
  const dias = difDias(primera.fecha, ultima.fecha);
  const km = ultima.km - primera.km;
  return dias < DIAS_MINIMOS || km <= 0 ? null : Math.round((km / dias) * 30);
}

export function kmMes(v: Vehiculo): number | null {
  const lecturas = lecturasDeKm(v);
  return ritmoEntre(lecturas[0], lecturas.at(-1));
}

export function kmHoy(v: Vehiculo, hoy: string): number | null {
  const [ultima] = lecturasDeKm(v);
  if (!ultima) return null;
  return Math.round(ultima.km + (difDias(ultima.fecha, hoy) / 30) * (kmMes(v) ?? 0));
}

export interface EstadoVence {
  estado: 'urgente' | 'pronto' | 'ok' | 'sin-fecha';
  dias: number | null;
  vence: string | null;
  por: 'fecha' | 'km' | null;
  /** Kilometres left; zero or less once passed. */
  faltanKm?: number;
  aviso?: number;
}

type Candidato = Pick<EstadoVence, 'dias' | 'vence' | 'por' | 'faltanKm'>;

function porKm(objetivo: number, v: Vehiculo, hoy: string): Candidato | null {
  const ahora = kmHoy(v, hoy);
  if (!(objetivo > 0) || ahora === null) return null;
  const faltanKm = objetivo - ahora;
  const ritmo = kmMes(v);
  if (!ritmo) return { dias: faltanKm <= 0 ? -1 : null, vence: null, por: 'km', faltanKm };
  const dias = Math.round((faltanKm / ritmo) * 30) + 0;
  return { dias, vence: sumaDias(hoy, dias), por: 'km', faltanKm };
}

const lejos = (dias: number | null): number => dias ?? 1e9;

export function estadoHito(p: Proximo, v: Vehiculo, hoy: string): EstadoVence {
  const candidatos: Candidato[] = p.fecha
    ? [{ dias: difDias(hoy, p.fecha), vence: p.fecha, por: 'fecha' }]
    : [];
  const km = porKm(Number(p.km) || 0, v, hoy);
  if (km) candidatos.push(km);
  const [primero] = candidatos.sort((a, b) => lejos(a.dias) - lejos(b.dias));
  if (!primero) return { estado: 'sin-fecha', dias: null, vence: null, por: null };
  const aviso = Number(p.aviso) || 30;
  const { dias } = primero;
  const estado = dias === null ? 'sin-fecha' : dias < 0 ? 'urgente' : dias <= aviso ? 'pronto' : 'ok';
  return { ...primero, estado, aviso };
}

export interface VenceVehiculo {
  v: Vehiculo;
  p: Proximo;
  e: EstadoVence;
  tipo: TipoHito;
}
export const loQueVence = (
  vehiculos: readonly Vehiculo[] | null | undefined,
  hoy: string,
  { soloAvisables = true } = {},
): VenceVehiculo[] =>
  (vehiculos ?? [])
    .flatMap(v => (v.proximos ?? []).map(p => ({ v, p, e: estadoHito(p, v, hoy), tipo: tipoDeHito(p.tipo) })))
    .filter(({ e }) => !soloAvisables || e.estado === 'urgente' || e.estado === 'pronto')
    .sort((a, b) => lejos(a.e.dias) - lejos(b.e.dias));
