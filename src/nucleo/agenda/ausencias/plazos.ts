// Deadlines that stand still while one is away.

import { difDias, sumaDias } from '../../fechas';
import { diaDentro, hayRango, porDesde, type Rango, type Viajes } from './rangos';

/** No day further than this from the last time is looked at: a corrupt date must not hang the app. */
const TOPE_DIAS = 1830;

/** The days away as ranges that neither overlap nor touch, in order. */
function tramosFuera(viajes: Viajes): Rango[] {
  const tramos: Rango[] = [];
  for (const { desde, hasta } of porDesde((viajes ?? []).filter(v => hayRango(v) && v.hasta >= v.desde))) {
    const ultimo = tramos.at(-1);
    if (!ultimo || desde > sumaDias(ultimo.hasta, 1)) tramos.push({ desde, hasta });
    else if (hasta > ultimo.hasta) ultimo.hasta = hasta;
  }
  return tramos;
}

/** How many of the `cuantos` days after `dia` are spent away, by ranges that do not overlap. */
function fueraTras(tramos: readonly Rango[], dia: string, cuantos: number): number {
  const ultimo = Math.min(cuantos, TOPE_DIAS);
  let total = 0;
  for (const { desde, hasta } of tramos) {
    if (hasta <= dia) continue;
    const primero = Math.max(1, difDias(dia, desde));
    if (primero > ultimo) break;
    total += Math.min(ultimo, difDias(dia, hasta)) - primero + 1;
  }
  return total;
}

/** Days away after `desde`, up to and including `hasta`. */
export const diasFueraEntre = (
  viajes: Viajes,
  desde: string | null | undefined,
  hasta: string | null | undefined,
): number => (desde && hasta ? fueraTras(tramosFuera(viajes), desde, difDias(desde, hasta)) : 0);

export type Plazo = (ultima: string | null | undefined, frec: number) => string | null;

/**
 * When something done on a day and repeated every so many is due, without counting the days away. Build it
 * once for a whole list. Putting it off may bring more days away in between: it is looked at again, at most
 * `vueltas` times, until the day settles.
 */
export function plazoConAusencias(viajes: Viajes, vueltas = TOPE_DIAS): Plazo {
  const tramos = tramosFuera(viajes);
  return (ultima, frec) => {
    if (!ultima || !(frec > 0)) return null;
    let fuera = 0;
    for (let vuelta = 0; vuelta < vueltas; vuelta++) {
      const ahora = fueraTras(tramos, ultima, frec + fuera);
      if (ahora === fuera) break;
      fuera = ahora;
    }
    return sumaDias(ultima, frec + fuera);
  };
}

export type CuentaAtras = (vence: string, frec: number) => string;

/** The other way round: the last time that makes something due on a day; on the first day back, if that one is away. */
export function ultimaConAusencias(viajes: Viajes): CuentaAtras {
  const tramos = tramosFuera(viajes);
  return (dia, frec) => {
    const tramo = tramos.find(uno => diaDentro(uno, dia));
    const vence = tramo ? sumaDias(tramo.hasta, 1) : dia;
    let fuera = 0;
    for (let vuelta = 0; vuelta < TOPE_DIAS; vuelta++) {
      const ahora = fueraTras(tramos, sumaDias(vence, -frec - fuera), frec + fuera);
      if (ahora === fuera) break;
      fuera = ahora;
    }
    return sumaDias(vence, -frec - fuera);
  };
}

export const venceConAusencias = (
  viajes: Viajes,
  ultima: string | null | undefined,
  frec: number,
  vueltas?: number,
): string | null => plazoConAusencias(viajes, vueltas)(ultima, frec);
