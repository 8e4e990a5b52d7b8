// The points of the long chart: one's own snapshots, today, and what movements tell of the months without one.

import { reparto, valoresPorMes } from '../../../nucleo/dinero/cartera';
import {
  mesDeISO,
  mesMenos,
  type PuntoPatrimonio,
  reconstruirPatrimonio,
  reconstruirPorClase,
  rellenarMesesPatrimonio,
} from '../../../nucleo/dinero/finanzas';
import { hoyISO } from '../../../nucleo/fechas';
import { porIso } from '../../../nucleo/listas';
import { mesesEntre, mesesHasta } from '../../../nucleo/meses';
import type { Instantanea, Movimiento } from '../../../nucleo/tipos/dinero';
import { catsGasto, clasesActivo, fin, movimientos, tramoConDatos } from '../../finanzas/servicios';
import { abiertas, cotiz, posiciones } from '../comun';

export type PuntoGrafico = PuntoPatrimonio & { deHoy?: boolean };

/** Today's value; never stored. */
function puntoDeHoy(): (Instantanea & { deHoy: true }) | null {
  const iso = hoyISO();
  const { total, clases } = reparto(abiertas(), cotiz(), clasesActivo(), iso);
  if (!total) return null;
  return { iso, total, clases: Object.fromEntries(clases.map(({ id, cents }) => [id, cents])), deHoy: true };
}

/** The snapshots that are one, the oldest first. */
const fotosGuardadas = (): Instantanea[] =>
  (fin().instantaneas ?? []).filter(f => f?.iso && Number.isFinite(f.total)).sort(porIso);

/** What went over to one's savings is cash still where another account is noted too: that of the savings. */
function losQueCuentan(): readonly Movimiento[] {
  const enEfectivo = abiertas().filter(({ clase }) => clase === 'efectivo');
  return enEfectivo.length > 1 ? movimientos().filter(({ sub }) => sub !== 'ahorro-cta') : movimientos();
}

/** What paid for securities that are still held: also what was set aside to invest in a month of purchases. */
function pagosDeValores(): Movimiento[] {
  const isines = abiertas().flatMap(({ isin }) => isin || []);
  const deCompras = new Set(abiertas().flatMap(({ lotes = [] }) => lotes.map(({ iso }) => mesDeISO(iso))));
  return movimientos().filter(({ sub, concepto, fecha }) =>
    sub === 'valores'
      ? isines.some(isin => concepto?.includes(isin))
      : sub === 'aportacion' && deCompras.has(mesDeISO(fecha)),
  );
}

/** The months before the first point, back from it as far as the movements reach. */
function reconstruidas([primero]: readonly PuntoGrafico[]): PuntoGrafico[] {
  const tramo = tramoConDatos();
  if (!primero || !tramo.meses) return [];
  const mes = mesDeISO(primero.iso);
  const meses = mesesEntre(mesMenos(tramo.hasta, tramo.meses - 1), mes) + 1;
  if (meses < 2) return [];
  const hasta = `${mes}-28`;
  const valores = valoresPorMes(posiciones(), cotiz(), mesesHasta(mes, meses), {
    hoyMes: mesDeISO(hoyISO()),
  });
  const pagos = new Set(valores.clases.some(id => primero.clases?.[id]) ? pagosDeValores() : []);
  const pagado: Record<string, number> = {};
  for (const { fecha, cents } of pagos) pagado[mesDeISO(fecha)] = (pagado[mesDeISO(fecha)] ?? 0) - cents;
  const losDemas = losQueCuentan().filter(m => !pagos.has(m));
  const porClase = reconstruirPorClase(primero, losDemas, hasta, meses, catsGasto(), clasesActivo(), {
    valores: { ...valores, pagado },
  });
  const puntos: PuntoGrafico[] = porClase.length
    ? porClase.map(({ mes, total, clases }) => ({ iso: `${mes}-28`, total, clases, estimado: true }))
    : reconstruirPatrimonio(primero.total, movimientos(), hasta, meses, catsGasto()).map(
        ({ mes, cents }) => ({ iso: `${mes}-28`, total: cents, estimado: true }),
      );
  return puntos.slice(0, -1);
}

export function losPuntos({ sinEstimar = false } = {}): PuntoGrafico[] {
  const hoy = puntoDeHoy();
  const fotos = fotosGuardadas().filter(({ iso }) => !hoy || mesDeISO(iso) !== mesDeISO(hoy.iso));
  const mensuales = rellenarMesesPatrimonio(
    hoy ? [...fotos, hoy] : fotos,
    losQueCuentan(),
    catsGasto(),
    clasesActivo(),
  );
  return [...(sinEstimar ? [] : reconstruidas(mensuales)), ...mensuales];
}

/** The latest so many months of them; 0 for all. */
export function enVentana(puntos: readonly PuntoGrafico[], meses: number): PuntoGrafico[] {
  const ultimo = puntos.at(-1);
  if (!meses || !ultimo) return [...puntos];
  const desde = mesMenos(mesDeISO(ultimo.iso), meses - 1);
  return puntos.filter(({ iso }) => mesDeISO(iso) >= desde);
}
