import { memoPintado, modulo, S } from '../../cascara';
import { elCuando, hoyISO } from '../../nucleo/fechas';
import { cuantos, num } from '../../nucleo/formato';
import * as nucleo from '../../nucleo/hogar/vehiculos';
import type { Proximo, Vehiculo } from '../../nucleo/tipos/modulos';

export const vehiculos = (): Vehiculo[] => S.vehiculos ?? [];
export const vehiculo = (id: string | undefined): Vehiculo | undefined => vehiculos().find(v => v.id === id);

/** Overdue, or due soon. */
export const venceDelCoche = (opciones?: { soloAvisables?: boolean }): nucleo.VenceVehiculo[] =>
  modulo('coche')
    ? memoPintado(`coche:vence ${opciones?.soloAvisables}`, () =>
        nucleo.loQueVence(vehiculos(), hoyISO(), opciones),
      )
    : [];

/** It never guesses a day without knowing how much one drives. */
export function textoVence(e: nucleo.EstadoVence, { km }: Pick<Proximo, 'km'>): string {
  if (e.estado === 'sin-fecha')
    return km ? `A los ${num(km)} km · aún no sé cuándo llegarás` : 'Sin fecha ni kilómetros';
  const quedan =
    e.por === 'km' && e.faltanKm !== undefined ? ` · te quedan ${num(Math.max(0, e.faltanKm))} km` : '';
  // What has gone by before one's pace is known has no day.
  return `${(e.dias ?? 0) < 0 ? 'Tocaba' : 'Toca'}${e.vence ? ` ${elCuando(e.vence)}` : ''}${quedan}`;
}

const FINAL: Readonly<Record<string, string>> = {
  aceite: 'o',
  seguro: 'o',
  impuesto: 'o',
  neumaticos: 'os',
  frenos: 'os',
};
/** How a word goes with the name of a type: «ITV, hecha», «Frenos, hechos». */
export const concuerda = (raiz: string, tipo: string): string => raiz + (FINAL[tipo] ?? 'a');

export function resumenCoche(): string {
  const n = vehiculos().length;
  if (!n) return 'Sin vehículos';
  const [primero] = venceDelCoche();
  if (!primero) return `${cuantos(n, 'vehículo', 'vehículos')} · nada a la vista`;
  return `${primero.tipo.nombre}: ${textoVence(primero.e, primero.p).toLowerCase()}`;
}
