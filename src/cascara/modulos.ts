// The optional modules, as the areas describe them: settings switch them on, the map leads to them.

import { MODULO_IDS, type ModuloId } from '../nucleo/modulos';
import { S } from './mundo';
import type { FilaIndice } from './piezas';

export interface Modulo {
  icono: string;
  nombre: string;
  /** What it does, in a sentence or two. */
  de: string;
  /** What else people look for it with, without accents. */
  palabras?: string;
  /** Whether it is offered, by the profile's gender. */
  solo?: (genero: string) => boolean;
  /** What else must know that it was switched on or off. */
  alCambiar?: () => unknown;
  /** Its row on the map while it is on, under its own name and icon; none for what lives in a tab. */
  enMapa?: () => Omit<FilaIndice, 'icono' | 'etiqueta'> & { icono?: string; familia: 'casa' | 'vida' };
}

export const MODULOS = new Map<ModuloId, Modulo>();

/** Whether the user switched an optional module on. Safe before the document is loaded. */
export const modulo = (id: ModuloId): boolean => {
  const modulos = S?.perfil?.modulos as Record<string, unknown> | undefined;
  return !!modulos && Object.hasOwn(modulos, id) && !!modulos[id];
};

/** Those that this user is offered. */
export const modulosVisibles = (): (Modulo & { id: ModuloId })[] =>
  MODULO_IDS.flatMap(id => {
    const datos = MODULOS.get(id);
    return datos && (datos.solo?.(S.perfil?.genero ?? '') ?? true) ? { id, ...datos } : [];
  });
