// Snapshots of what one owns: the past cannot be valued afterwards.

import { guardar, modulo, S } from '../../cascara';
import {
  codigoDivisa,
  enEurosOTalCual,
  loInvertido,
  reparto,
  valorAntesDeHoy,
} from '../../nucleo/dinero/cartera';
import { apuntaFoto } from '../../nucleo/dinero/finanzas';
import { hoyISO } from '../../nucleo/fechas';
import { anotar } from '../../nucleo/registro';
import type { Instantanea } from '../../nucleo/tipos/dinero';
import { clasesActivo } from '../finanzas/servicios';
import { abiertas, cotiz } from './comun';

/** What the open positions are worth on that day; null when that is nothing. */
export function fotoDe(iso: string, auto: boolean): Instantanea | null {
  const vivas = abiertas();
  const { total, clases } = reparto(vivas, cotiz(), clasesActivo(), iso);
  if (!total) return null;
  const { posiciones, valor } = loInvertido(vivas, cotiz(), iso);
  const antes = posiciones.flatMap(pos => {
    const cents = valorAntesDeHoy(pos, cotiz(), iso);
    return cents === null ? [] : [[pos.id, enEurosOTalCual(cents, codigoDivisa(pos.divisa), cotiz())]];
  });
  return {
    iso,
    total,
    clases: Object.fromEntries(clases.map(({ id, cents }) => [id, cents])),
    ...(posiciones.length > 0 && { invertido: valor, posiciones: Object.fromEntries(antes) }),
    ...(auto && { auto }),
  };
}

/** Stores the snapshot of that day in place of the one there was. Undo and saving are the caller's. */
export function fotoDePatrimonio(iso: string, { auto = false } = {}): Instantanea | null {
  const foto = fotoDe(iso, auto);
  if (foto) S.fin.instantaneas = apuntaFoto(S.fin.instantaneas, foto);
  return foto;
}

/** This month's snapshot, taken anew each day that the app is opened; those taken by hand stay. */
export function fotoAutomatica() {
  try {
    if (!modulo('finanzas') || !S.fin || !abiertas().length) return;
    const hoy = hoyISO();
    if (!reparto(abiertas(), cotiz(), clasesActivo(), hoy).completo) return;
    const mes = hoy.slice(0, 7);
    const fotos = S.fin.instantaneas ?? [];
    if (fotos.some(({ iso, auto }) => !auto && iso >= hoy && iso.startsWith(mes))) return;
    const nueva = fotoDe(hoy, true);
    // Automatic ones of this month, or of a month to come: a clock that ran ahead left those.
    const antes = fotos.filter(({ iso, auto }) => auto && iso >= mes);
    if (!nueva || JSON.stringify(antes) === JSON.stringify([nueva])) return;
    S.fin.instantaneas = apuntaFoto(
      S.fin.instantaneas?.filter(foto => !antes.includes(foto)),
      nueva,
    );
    guardar();
  } catch (error) {
    anotar('foto-automatica', error);
  }
}
