import { D, modulo, S } from '../../cascara';
import { elCuando, hoyISO } from '../../nucleo/fechas';
import { num } from '../../nucleo/formato';
import * as nucleo from '../../nucleo/hogar/mascotas';
import type { Tarea } from '../../nucleo/tipos/casa';
import type { Mascota } from '../../nucleo/tipos/modulos';

export const mascotas = (): Mascota[] => S.mascotas ?? [];
export const mascota = (id: string | undefined): Mascota | undefined => mascotas().find(m => m.id === id);
export const tiposMascota = (): nucleo.TipoMascota[] => D.mascotas_tipos?.tipos ?? [];
export const tipoDeLaMascota = ({ tipo }: Mascota): nucleo.TipoMascota =>
  nucleo.tipoDeMascota(tipo, tiposMascota());

export const tareasDeMascotas = (): Tarea[] =>
  modulo('mascotas') ? nucleo.tareasDeTodas(mascotas(), tiposMascota()) : [];

export const sanidadDeMascotas = (): nucleo.SanidadPendiente[] =>
  modulo('mascotas') ? nucleo.sanidadPendiente(mascotas(), tiposMascota(), hoyISO()) : [];

export function textoSanidad({ vence, dias }: nucleo.EstadoSanidad): string {
  if (vence === null || dias === null) return 'No consta';
  return `${dias < 0 ? 'Tocaba' : 'Toca'} ${elCuando(vence)}`;
}

export function resumenMascotas(): string {
  if (!mascotas().length) return 'Sin animales';
  const [primera] = sanidadDeMascotas();
  return primera
    ? `${primera.item.nombre}: ${textoSanidad(primera.e).toLowerCase()}`
    : mascotas()
        .map(({ nombre }) => nombre)
        .join(', ');
}

/** A hamster is weighed in grams. */
export const kilos = (kg: number, suyos = kg): string => `${num(kg, suyos < 1 ? 3 : 1)} kg`;

/** "Un perro", "Una tortuga". An aquarium is one thing, whatever swims in it. */
export function unArticulo(nombre: string): string {
  if (nombre.toLowerCase().includes('acuario')) return 'Un acuario';
  return `${/a$/i.test(nombre) ? 'Una' : 'Un'} ${nombre.toLowerCase() || 'animal'}`;
}
