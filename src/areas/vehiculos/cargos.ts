// The charges at a station: which refuel each one paid, and those whose litres nobody has told yet.

import { memoPintado, modulo } from '../../cascara';
import { difDias, hoyISO } from '../../nucleo/fechas';
import { casarConPago } from '../../nucleo/hogar/repostajes';
import { gastosDe, diasSinLitros as sinLitrosDe } from '../../nucleo/hogar/vehiculos';
import { compara } from '../../nucleo/orden';
import type { Movimiento } from '../../nucleo/tipos/dinero';
import type { Vehiculo } from '../../nucleo/tipos/modulos';
import { movimientoPorId, movimientos, movimientosTodos } from '../finanzas/servicios';
import { vehiculos } from './estado';

export const unico = (): boolean => vehiculos().length === 1;
const enGasolineras = ({ id }: Vehiculo): Movimiento[] =>
  modulo('finanzas')
    ? gastosDe(movimientos(), id, { unico: unico() }).filter(({ sub }) => sub === 'gasolina')
    : [];

/** The days of the charges whose litres nobody remembers, or has told yet. */
export const diasSinLitros = (v: Vehiculo): string[] =>
  memoPintado(`coche:olvidados ${v.id}`, () => sinLitrosDe(enGasolineras(v)));

export const repostajesSinLitros = (v: Vehiculo): Movimiento[] =>
  enGasolineras(v)
    .filter(m => !m.repostaje && !m.sinLitros)
    .sort((a, b) => (a.fecha < b.fecha ? 1 : -1));

/** Those of the last days, for Today to ask about while one still remembers. */
export const repostajesRecientes = ({ dias = 4 } = {}): (Movimiento & { vid: string })[] =>
  modulo('coche') && modulo('finanzas')
    ? vehiculos()
        .flatMap(v => repostajesSinLitros(v).map(m => ({ ...m, vid: v.id })))
        .filter(m => Math.abs(difDias(m.fecha, hoyISO())) <= dias)
        .sort((a, b) => compara(b.fecha, a.fecha))
        .slice(0, 3)
    : [];

/** Links whose other end is gone, expired or tied elsewhere: their charges would be asked for again for ever. */
function soltarPerdidos() {
  const vivos = new Map(movimientos().map(m => [m.id, m]));
  for (const v of vehiculos())
    for (const r of v.repostajes ?? []) if (r.movId && vivos.get(r.movId)?.repostaje !== r.id) r.movId = null;
  const atados = new Set(
    vehiculos().flatMap(v => (v.repostajes ?? []).flatMap(r => (r.movId ? [`${r.movId} ${r.id}`] : []))),
  );
  for (const m of movimientosTodos())
    if (m.repostaje && !atados.has(`${m.id} ${m.repostaje}`)) delete m.repostaje;
}

/** Ties the refuels noted by hand to the charges of the bank, whose amount wins; how many it tied. Whoever calls saves. */
export function coserRepostajes(): number {
  if (!modulo('coche') || !modulo('finanzas') || !vehiculos().length) return 0;
  soltarPerdidos();
  let cosidos = 0;
  for (const v of vehiculos()) {
    if (!v.repostajes?.some(({ movId }) => !movId)) continue;
    for (const { repostaje, movimiento, cambiaImporte } of casarConPago(v.repostajes, enGasolineras(v))) {
      const [r, m] = [v.repostajes.find(({ id }) => id === repostaje.id), movimientoPorId(movimiento.id)];
      if (!r || !m) continue;
      r.movId = m.id;
      if (cambiaImporte !== null) r.cents = cambiaImporte;
      m.repostaje = r.id;
      m.vehiculo ||= v.id;
      delete m.sinLitros;
      cosidos++;
    }
  }
  return cosidos;
}
