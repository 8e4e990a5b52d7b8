import { S } from '../../../cascara';
import type { Destino, Temporizador } from '../../../nucleo/tipos/casa';

/** The cooking session's screen: where a timer leads that belongs to no recipe. */
export const IR_SESION: Destino = { panel: 'comida', sub: 'cocina', cocina: 'domingo' };

export function temporizadores(): Temporizador[] {
  if (!Array.isArray(S.temporizadores)) S.temporizadores = [];
  return S.temporizadores;
}
export const temporizadorDe = (id: unknown): Temporizador | null =>
  temporizadores().find(t => t.id === Number(id)) ?? null;
export const temporizadorDePaso = (paso: string | null | undefined): Temporizador | null =>
  (paso && temporizadores().find(t => t.paso === paso)) || null;

export const nombreDe = ({ plato, etiqueta }: Temporizador): string => plato || etiqueta;
/** What the name leaves out: the step of a dish. */
export const detalleDe = ({ plato, etiqueta }: Temporizador): string =>
  plato && etiqueta !== 'Temporizador' ? etiqueta : '';
