// Trips: runs of days away from home, both ends included. They stop the countdown of every chore.

import { difDias, sumaDias } from '../fechas';
import type { Viaje } from '../tipos/casa';
import { cuantosDias, diaDentro, hayRango, porDesde, type Rango, type Viajes } from './ausencias/rangos';

export * from './ausencias/plazos';
export * from './ausencias/propuestas';
export { cuantosDias, diaDentro, diasDe, estaFuera, rangoDe, vigentes } from './ausencias/rangos';

/** The trips in order, those that overlap or touch made one. */
export function fundir(viajes: Viajes): Viaje[] {
  const fundidos: Viaje[] = [];
  for (const viaje of porDesde((viajes ?? []).filter(v => hayRango(v) && v.hasta >= v.desde))) {
    const ultimo = fundidos.at(-1);
    if (!ultimo || viaje.desde > sumaDias(ultimo.hasta, 1)) {
      fundidos.push({ ...viaje });
      continue;
    }
    if (viaje.hasta > ultimo.hasta) {
      ultimo.hasta = viaje.hasta;
      // A return time speaks of the last day.
      if (viaje.vuelvo) ultimo.vuelvo = viaje.vuelvo;
      else delete ultimo.vuelvo;
    }
    if (!viaje.todos) delete ultimo.todos;
    if (!ultimo.zona && viaje.zona) ultimo.zona = viaje.zona;
    if (!ultimo.que) ultimo.que = viaje.que;
    else if (viaje.que && !ultimo.que.includes(viaje.que)) ultimo.que += ` · ${viaje.que}`;
    ultimo.ids = [...(ultimo.ids ?? [ultimo.id]), ...(viaje.ids ?? [viaje.id])];
    if (viaje.antes) ultimo.antes = { ...viaje.antes, ...ultimo.antes };
    if (viaje.vacaciones) ultimo.vacaciones = [...(ultimo.vacaciones ?? []), ...viaje.vacaciones];
  }
  return fundidos;
}

/**
 * The time zone a trip imposes; null when it does not change the hour. `cuando`: a day and time at home
 * ("2026-03-06 08:00"). One chosen by hand does not hold before leaving nor once back; the phone's always tells.
 */
export function zonaDeViaje(
  viaje: (Pick<Viaje, 'zona'> & Partial<Viaje>) | null | undefined,
  zonaMovil: string,
  zonaCasa: string,
  cuando?: string,
): string | null {
  const zona = viaje?.zona === 'auto' ? zonaMovil : viaje?.zona;
  if (!zona || zona === zonaCasa) return null;
  if (!cuando || viaje?.zona === 'auto') return zona;
  const { desde, hasta, salgo, vuelvo } = viaje!;
  const enCasa = (salgo && cuando < `${desde} ${salgo}`) || (vuelvo && cuando > `${hasta} ${vuelvo}`);
  return enCasa ? null : zona;
}

interface EstadoViaje {
  dias: number;
  /** Days to the first day away; negative once started. */
  faltan: number;
  /** Days to the last day away. */
  quedan: number;
  vuelve: string;
  estado: 'pasado' | 'por-venir' | 'en-curso';
}

export function estadoViaje(viaje: Rango | null | undefined, hoy: string): EstadoViaje | null {
  if (!viaje?.desde) return null;
  const hasta = viaje.hasta || viaje.desde;
  const faltan = difDias(hoy, viaje.desde);
  const quedan = difDias(hoy, hasta);
  return {
    dias: cuantosDias(viaje),
    faltan,
    quedan,
    vuelve: sumaDias(hasta, 1),
    estado: quedan < 0 ? 'pasado' : faltan > 0 ? 'por-venir' : 'en-curso',
  };
}

interface BotiquinDeViaje {
  tratamientos: readonly unknown[];
  llevar: readonly unknown[];
  faltan: readonly unknown[];
}

/** What to sort out before leaving: food that expires meanwhile, plants, medicines, a shop to skip. */
export function antesDeIrte<
  Caduca extends { vence?: string | null },
  Planta extends object,
  Botiquin extends BotiquinDeViaje,
>({
  viaje,
  hoy,
  caducaEn,
  plantas = [],
  riegoEn,
  compraEn = null,
  aviso = 2,
  botiquin = null,
}: {
  viaje: Rango | null | undefined;
  hoy: string;
  caducaEn?: () => readonly Caduca[];
  plantas?: readonly Planta[];
  riegoEn?: (planta: Planta) => string | null | undefined;
  compraEn?: string | null;
  aviso?: number;
  botiquin?: Botiquin | null;
}) {
  if (!hayRango(viaje)) return null;
  const { desde, hasta } = viaje;
  const faltan = difDias(hoy, desde);
  if (!(faltan >= 0 && faltan <= aviso)) return null;
  const mientras = (dia: string | null | undefined): dia is string => !!dia && diaDentro(viaje, dia);
  const caducan = (caducaEn?.() ?? []).filter(({ vence }) => mientras(vence));
  const sedientas = plantas.flatMap(planta => {
    const cuando = riegoEn?.(planta);
    return cuando && cuando <= hasta ? [{ ...planta, cuando }] : [];
  });
  const cura =
    botiquin && (botiquin.tratamientos.length || botiquin.llevar.length || botiquin.faltan.length)
      ? botiquin
      : null;
  const compra = mientras(compraEn) ? compraEn : null;
  return {
    dias: cuantosDias(viaje),
    faltan,
    desde,
    hasta,
    vuelve: sumaDias(hasta, 1),
    caducan,
    plantas: sedientas,
    botiquin: cura,
    compra,
    hayAlgo: !!(caducan.length || sedientas.length || cura || compra),
  };
}

/** The trip just come back from: the moment to redo the shopping and the menu. */
export function alVolver(
  viajes: Viajes,
  hoy: string,
  { dias = 1 }: { dias?: number } = {},
): { viaje: Viaje; vuelve: string; hace: number } | null {
  for (const viaje of viajes ?? []) {
    const hace = viaje.hasta ? difDias(viaje.hasta, hoy) : 0;
    if (hace >= 1 && hace <= dias + 1) return { viaje, vuelve: sumaDias(viaje.hasta, 1), hace };
  }
  return null;
}
