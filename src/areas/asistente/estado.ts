// How the assistant is set, and whether it may be asked now.

import { modulo, S } from '../../cascara';
import {
  CASILLAS_DEFECTO,
  fichaDe,
  haceImagenes,
  IDS_CASILLAS,
  type IdCasilla,
  type IdProveedor,
  parado,
  proveedorDe,
  topeAlcanzado,
  usoDelMes,
} from '../../nucleo/asistente/asistente';
import { hoyISO } from '../../nucleo/fechas';
import { mesDeISO } from '../../nucleo/meses';
import type { Asistente, ParadaAsistente } from '../../nucleo/tipos/hogar';
import { clavesAsistente } from './almacen';

/** The settings, with the boxes that nobody has touched at their default. */
export function asist(): Asistente {
  if (typeof S.asistente !== 'object' || S.asistente === null) S.asistente = {};
  const asistente = S.asistente;
  for (const id of IDS_CASILLAS) if (typeof asistente[id] !== 'boolean') asistente[id] = CASILLAS_DEFECTO[id];
  return asistente;
}

/** What may leave the device. */
export const casillasPuestas = (): IdCasilla[] => IDS_CASILLAS.filter(id => asist()[id]);

export const proveedorAsist = (): IdProveedor => proveedorDe(S.asistente?.proveedor);
export const claveAsistente = (proveedor: string = proveedorAsist()): string =>
  clavesAsistente()[proveedor] ?? '';
export const modeloAsist = (): string =>
  asist().modelos?.[proveedorAsist()] || fichaDe(proveedorAsist()).modelo;

/** Every door to the assistant shows only while this holds. */
export const asistenteListo = (): boolean => modulo('asistente') && !!claveAsistente();
export const quienAsiste = () =>
  claveAsistente() ? { proveedor: fichaDe(proveedorAsist()).nombre, modelo: modeloAsist() } : null;

export const claveMesAsist = (): string => mesDeISO(hoyISO());
export const usoAsistenteMes = (): number => usoDelMes(asist().uso, claveMesAsist());
export const enElTope = (): boolean => topeAlcanzado(asist().uso, claveMesAsist(), asist().tope);

export function paradaAsistente(): ParadaAsistente | null {
  const { parada } = asist();
  return parada && parado(parada) ? parada : null;
}

/** Why no question can be asked now; empty when one can. */
export function porQueNoAsistente(): string {
  if (!claveAsistente()) return 'Falta la clave: ponla en Ajustes → Asistente';
  if (paradaAsistente()) return 'El asistente está parado: arriba dice por qué';
  return enElTope() ? 'Tope del mes alcanzado' : '';
}

export const imagenesListas = (): boolean => haceImagenes(proveedorAsist()) && !!asist().modeloImagen?.trim();
export const manosLibres = (): boolean => asist().manosLibres === true;
export const proponeCosas = (): boolean => asist().acciones !== false;
