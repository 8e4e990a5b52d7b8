// The coffee diary: its beans, its shots, and the numbers of the house.

import { D, S } from '../../cascara';
import type { Cafe, CafeGrano } from '../../nucleo/tipos/casa';

export function cafeS(): Cafe {
  if (!S.cafe || typeof S.cafe !== 'object') S.cafe = { granos: [], tiros: [] };
  return S.cafe;
}
export const cafeCfg = () => D.cafe ?? {};
export const estaAbierto = ({ abierto, acabado }: CafeGrano): boolean => !!abierto && !acabado;
export const granosAbiertos = (): CafeGrano[] => cafeS().granos.filter(estaAbierto);
export const granoCafe = (id: string | undefined): CafeGrano | undefined =>
  cafeS().granos.find(grano => grano.id === id);
/** Taste id → how it is called. */
export const ET_VALOR_CAFE = (): Record<string, string> =>
  Object.fromEntries((cafeCfg().valores ?? []).map(({ id, nombre }) => [id, nombre]));
