// Drawings, from the one provider that makes them through its text API.

import { esMapa } from '../mapa';
import { cabeceras, conModelo, partes, seNiega } from './formas/contenido';
import type { Peticion } from './formas/forma';
import { en, listaDe, textoDe } from './json';
import { motivoDe } from './llamada';
import { PROVEEDORES, proveedorDe } from './proveedores';

export const MODELOS_IMAGEN = {
  gemini: { modelo: 'gemini-3-pro-image', modelos: ['gemini-3-pro-image', 'gemini-2.5-flash-image'] },
} as const;

const filaDe = (proveedor: string) =>
  proveedorDe(proveedor) === 'gemini' ? MODELOS_IMAGEN.gemini : undefined;
export const haceImagenes = (proveedor: string): boolean => !!filaDe(proveedor);

export interface PideImagen {
  proveedor: string;
  clave: string;
  modelo?: string;
  descripcion: string;
}
/** Nothing but the description goes with it. */
export function llamadaImagen({ proveedor, clave, modelo, descripcion }: PideImagen): Peticion | null {
  const [fila, text] = [filaDe(proveedor), descripcion.trim()];
  if (!fila || !text) return null;
  return {
    url: conModelo(PROVEEDORES.gemini.url, modelo || fila.modelo),
    headers: cabeceras(clave),
    body: {
      contents: [{ role: 'user', parts: [{ text }] }],
      generationConfig: { responseModalities: ['IMAGE'] },
    },
  };
}

export type Imagen = { mime: string; datos: string; error?: undefined } | { error: string };

const TIPOS = ['image/png', 'image/jpeg', 'image/webp'];

export function leerImagenDe(_proveedor: string, json: unknown): Imagen {
  if (!esMapa(json)) return { error: 'respuesta vacía' };
  if (json.error) return { error: motivoDe(json.error) };
  if (seNiega(json)) return { error: 'no ha querido dibujar eso' };
  const imagen = listaDe(partes(json))
    .map(parte => en(parte, 'inlineData'))
    .find(suya => en(suya, 'data'));
  if (!imagen) return { error: 'no ha devuelto ninguna imagen' };
  const mime = textoDe(en(imagen, 'mimeType')) || 'image/png';
  return TIPOS.includes(mime)
    ? { mime, datos: textoDe(en(imagen, 'data')) }
    : { error: 'ha devuelto algo que no es una imagen' };
}
