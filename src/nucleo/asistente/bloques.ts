// An answer cut into what it holds: text, charts to draw, images to ask for, proposals.

import { esMapa } from '../mapa';
import { type Grafico, graficoValido } from './graficoValido';
import { textoDe } from './json';
import { accionValida, type Propuesta } from './propuestas';

export type Bloque =
  | { tipo: 'texto'; texto: string }
  | { tipo: 'grafico'; grafico: Grafico }
  | { tipo: 'imagen'; imagen: { descripcion: string } }
  | { tipo: 'accion'; accion: Propuesta };

type Clase = Exclude<Bloque['tipo'], 'texto'>;

const MAX_DESCRIPCION = 600;

export function imagenPedida(x: unknown): { descripcion: string } | null {
  if (!esMapa(x)) return null;
  const descripcion = textoDe(x.descripcion).trim() || textoDe(x.prompt).trim();
  return descripcion ? { descripcion: descripcion.slice(0, MAX_DESCRIPCION) } : null;
}

const VALIDA: Record<Clase, (x: unknown) => unknown> = {
  grafico: graficoValido,
  imagen: imagenPedida,
  accion: accionValida,
};

function leido(tipo: Clase, cuerpo: string): Bloque | null {
  try {
    const valor = VALIDA[tipo](JSON.parse(cuerpo));
    return valor ? ({ tipo, [tipo]: valor } as Bloque) : null;
  } catch {
    return null;
  }
}

const BLOQUE = /```[ \t]*olva-(grafico|imagen|accion)[ \t]*\r?\n([\s\S]*?)```/g;

/** In their order. Data that makes no chart is still worth reading; a proposal that makes no sense is not. */
export function bloquesDe(texto: string): Bloque[] {
  const bloques: Bloque[] = [];
  const escribe = (trozo: string) => trozo.trim() && bloques.push({ tipo: 'texto', texto: trozo });
  let desde = 0;
  for (const { 0: entero, 1: tipo, 2: cuerpo = '', index } of texto.matchAll(BLOQUE)) {
    escribe(texto.slice(desde, index));
    const bloque = leido(tipo as Clase, cuerpo);
    if (bloque) bloques.push(bloque);
    else if (tipo !== 'accion') escribe(cuerpo);
    desde = index + entero.length;
  }
  escribe(texto.slice(desde));
  return bloques;
}

const A_MEDIAS = /```[ \t]*(?:olva-(?:(?!```)[\s\S])*|o?l?v?a?)$/;

/** Without a block that is still being written, or was cut: nobody reads half a block. */
export function sinBloqueAMedias(texto: string): string {
  // Fences that are closed do not count: one's end would look like another's beginning.
  const cerrados = texto.replace(BLOQUE, entero => ' '.repeat(entero.length));
  const abierto = A_MEDIAS.exec(cerrados);
  return abierto ? texto.slice(0, abierto.index) : texto;
}
