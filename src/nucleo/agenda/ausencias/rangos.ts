// Runs of days with both ends included.

import { difDias } from '../../fechas';
import { compara } from '../../orden';
import type { Viaje } from '../../tipos/casa';
import { diasDeRango } from '../jornada';

export type Rango = Pick<Viaje, 'desde' | 'hasta'>;
export type Viajes = readonly Viaje[] | null | undefined;

export const porDesde = <T extends Rango>(lista: readonly T[]): T[] =>
  lista.toSorted((a, b) => compara(a.desde, b.desde));
export const hayRango = (rango: Partial<Rango> | null | undefined): rango is Rango =>
  !!rango?.desde && !!rango.hasta;

export const diaDentro = (rango: Partial<Rango> | null | undefined, dia: string): boolean =>
  hayRango(rango) && rango.desde <= dia && dia <= rango.hasta;

export const rangoDe = (viajes: Viajes, dia: string): Viaje | null =>
  viajes?.find(viaje => diaDentro(viaje, dia)) ?? null;

export const estaFuera = (viajes: Viajes, dia: string): boolean => !!rangoDe(viajes, dia);

/** Days of the range, both ends included. */
export const cuantosDias = (rango: Partial<Rango> | null | undefined): number =>
  hayRango(rango) ? Math.max(0, difDias(rango.desde, rango.hasta) + 1) : 0;

export const diasDe = (rango: Partial<Rango> | null | undefined, tope = 60): string[] =>
  hayRango(rango) ? diasDeRango(rango.desde, rango.hasta).slice(0, tope) : [];

export const vigentes = (viajes: Viajes, hoy: string): Viaje[] =>
  porDesde((viajes ?? []).filter(({ hasta }) => hasta >= hoy));
