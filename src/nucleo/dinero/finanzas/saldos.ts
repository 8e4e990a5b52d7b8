// What an account held on the days its balance was noted. A month without a photo is a gap, never a zero.

import { type Lista, porIso, presentes } from '../../listas';
import { mesDeISO, mesesHasta } from '../../meses';
import type { Centimos, FotoSaldo } from '../../tipos/dinero';
import { centimos } from '../../tipos/dinero';
import { enCents } from './importes';

const conDia = (fotos: Lista<FotoSaldo>): FotoSaldo[] =>
  presentes(fotos)
    .filter(f => f.iso)
    .sort(porIso);

/** The list with this balance in it: one for each day, by day, the newest `tope`. */
export const apuntaSaldo = (fotos: Lista<FotoSaldo>, iso: string, cents: unknown, tope = 400): FotoSaldo[] =>
  [...presentes(fotos).filter(f => f.iso !== iso), { iso, cents: enCents(cents) }].sort(porIso).slice(-tope);

export function serieSaldo(
  fotos: Lista<FotoSaldo>,
  hasta: string,
  meses = 12,
): { mes: string; cents: Centimos | null; iso: string | null }[] {
  const porMes = new Map(conDia(fotos).map(f => [mesDeISO(f.iso), f]));
  return mesesHasta(hasta, meses).map(mes => {
    const foto = porMes.get(mes);
    return { mes, cents: foto?.cents ?? null, iso: foto?.iso ?? null };
  });
}

export function variacionSaldo(fotos: Lista<FotoSaldo>): {
  dif: Centimos | null;
  desde: string | null;
  fotos: number;
} {
  const lista = conDia(fotos);
  const [primera, ultima] = [lista[0], lista.at(-1)];
  const dif = lista.length > 1 ? centimos(ultima!.cents - primera!.cents) : null;
  return { dif, desde: primera?.iso ?? null, fotos: lista.length };
}
