// Who lives here: the shared home as this device knows it. What changes it stands in the area `cuenta`.

import { S_VACIO } from '../estado';
import { esMapa } from '../nucleo/mapa';
import * as hogar from '../nucleo/nube/hogar';
import type { Hogar, Miembro } from '../nucleo/tipos/hogar';
import { S } from './mundo';

/** An old copy may have brought another shape. */
export function elHogar(): Hogar {
  if (!esMapa(S.hogar)) S.hogar = S_VACIO().hogar;
  if (!esMapa(S.hogar.dominios)) S.hogar.dominios = {};
  if (!Array.isArray(S.hogar.miembros)) S.hogar.miembros = [];
  return S.hogar;
}

export const miembros = (): Miembro[] => elHogar().miembros;
/** In the order of the list, which breaks every tie. */
export const uids = (): string[] =>
  miembros()
    .map(({ uid }) => uid)
    .filter(Boolean);

export const escalon = (): hogar.Escalon => (S.cuenta?.hogar?.codigo ? hogar.escalon(miembros()) : 'solo');
/** Whether one lives with somebody. Alone, nothing of the home shows. */
export const hayCasa = (): boolean => escalon() !== 'solo';
/** "tú", "la otra persona", a name; who has left keeps theirs. */
export function nombreMiembro(uid: string | null | undefined): string {
  const yo = S.cuenta?.uid;
  const seFue = uid && uid !== yo && uid !== hogar.OTRO && uids().length > 0 && !uids().includes(uid);
  return seFue ? elHogar().nombres?.[uid] || 'alguien de la casa' : hogar.nombreDe(miembros(), uid, yo);
}
/** Whether one lives in a home, alone or not, and shares that with it. */
export const comparte = (dominio: string): boolean =>
  !!S.cuenta?.hogar?.codigo && hogar.comparte(elHogar(), dominio);
export const dominios = () => ({
  activos: hogar.dominiosActivos(elHogar()).length,
  total: hogar.DOMINIOS.length,
});
