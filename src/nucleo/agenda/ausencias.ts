// Trips: runs of days away from home, both ends included. They stop the countdown of every chore.

import { difDias, sumaDias } from '../fechas';
import { compara } from '../orden';
import { palabras } from '../palabras';
import type { EventoCal, Viaje } from '../tipos/casa';
import { diasDeRango, modoDeTitulo } from './jornada';

type Rango = Pick<Viaje, 'desde' | 'hasta'>;
type Viajes = readonly Viaje[] | null | undefined;

/** No day further than this from the last time is looked at: a corrupt date must not hang the app. */
const TOPE_DIAS = 1830;

const porDesde = <T extends Rango>(lista: readonly T[]): T[] =>
  lista.toSorted((a, b) => compara(a.desde, b.desde));
const hayRango = (rango: Partial<Rango> | null | undefined): rango is Rango =>
  !!rango?.desde && !!rango.hasta;

export const diaDentro = (rango: Partial<Rango> | null | undefined, dia: string): boolean =>
  hayRango(rango) && rango.desde <= dia && dia <= rango.hasta;

export const rangoDe = (viajes: Viajes, dia: string): Viaje | null =>
  viajes?.find(viaje => diaDentro(viaje, dia)) ?? null;

export const estaFuera = (viajes: Viajes, dia: string): boolean => !!rangoDe(viajes, dia);

/** Days of the range, both ends included. */
export const cuantosDias = (rango: Partial<Rango> | null | undefined): number =>
  hayRango(rango) ? Math.max(0, difDias(rango.desde, rango.hasta) + 1) : 0;

export const diasDe = (rango: Partial<Rango> | null | undefined, tope = 60): string[] =>
  hayRango(rango) ? diasDeRango(rango.desde, rango.hasta).slice(0, tope) : [];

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
    if (!ultimo.zona && viaje.zona) ultimo.zona = viaje.zona;
    if (!ultimo.que) ultimo.que = viaje.que;
    else if (viaje.que && !ultimo.que.includes(viaje.que)) ultimo.que += ` · ${viaje.que}`;
    ultimo.ids = [...(ultimo.ids ?? [ultimo.id]), ...(viaje.ids ?? [viaje.id])];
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

export const vigentes = (viajes: Viajes, hoy: string): Viaje[] =>
  porDesde((viajes ?? []).filter(({ hasta }) => hasta >= hoy));

export interface EstadoViaje {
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

/** Only the title tells: events taken from e-mail are restaurant bookings too. */
export const VUELO = palabras('vuelos?|flight|flug|volo');
export const esVuelo = (ev: Pick<EventoCal, 'que'> | null | undefined): boolean =>
  VUELO(ev?.que) || !!ev?.que?.includes('✈');

const DESTINO = /(?:vuelo|flight|flug|volo)s?\s*(?:a|to|hacia|para|nach|per)\s+(.*)/iu;

export function nombreDeVuelo(ev: Pick<EventoCal, 'que'> | null | undefined): string {
  const titulo = (ev?.que ?? '').trim();
  const destino = DESTINO.exec(titulo)?.[1]
    ?.split(/[·|(–—-]/u)[0]
    ?.trim();
  return destino ? `Viaje a ${destino}` : titulo || 'Viaje';
}

const ultimoDia = (ev: EventoCal): string => ev.hastaDia || ev.fecha;

export interface ViajeDeVuelos {
  desde: string;
  hasta: string;
  que: string;
  ida: EventoCal;
  vuelta: EventoCal | null;
  sinVuelta: boolean;
  ids: string[];
}

export function viajesDeVuelos(
  eventos: readonly EventoCal[],
  hoy: string,
  { maxDias = 31, horizonte = 400 }: { maxDias?: number; horizonte?: number } = {},
): ViajeDeVuelos[] {
  const limite = sumaDias(hoy, horizonte);
  let quedan = eventos
    .filter(ev => ev.fecha && esVuelo(ev) && ultimoDia(ev) >= hoy && ev.fecha <= limite)
    .sort((a, b) => compara(a.fecha, b.fecha));
  const viajes: ViajeDeVuelos[] = [];
  while (quedan.length) {
    const ida = quedan[0]!;
    // Other flights of the same day are connections.
    quedan = quedan.filter(({ fecha }) => fecha > ida.fecha);
    const [otro] = quedan;
    const vuelta = otro && difDias(ida.fecha, otro.fecha) <= maxDias ? otro : null;
    const hasta = ultimoDia(vuelta ?? ida);
    // The way back may have several legs too.
    if (vuelta) quedan = quedan.filter(({ fecha }) => fecha > hasta);
    viajes.push({
      desde: ida.fecha,
      hasta,
      que: nombreDeVuelo(ida),
      ida,
      vuelta,
      sinVuelta: !vuelta,
      ids: vuelta ? [ida.id, vuelta.id] : [ida.id],
    });
  }
  return viajes;
}

export interface SugerenciaViaje {
  /** Remembered when the proposal is dismissed. */
  clave: string;
  desde: string;
  hasta: string;
  que: string;
  dias: number;
  ev: EventoCal;
  deVuelo?: true;
  sinVuelta?: boolean;
}

export function sugerenciasDe(
  eventos: readonly EventoCal[],
  hoy: string,
  {
    ya = [],
    minDias = 2,
    horizonte = 400,
    ignora = {},
  }: { ya?: readonly Viaje[]; minDias?: number; horizonte?: number; ignora?: Record<string, unknown> } = {},
): SugerenciaViaje[] {
  const cubre = (rangos: readonly Rango[], rango: Rango) =>
    rangos.some(({ desde, hasta }) => desde <= rango.desde && hasta >= rango.hasta);

  // During a trip its outward flight is past, and the return would pair with the next trip's.
  const enCurso = rangoDe(ya, hoy);
  const vuelos = eventos.filter(ev => !diaDentro(enCurso, ev.fecha));
  const propuestas: SugerenciaViaje[] = [];
  for (const { desde, hasta, que, ida, sinVuelta, ids } of viajesDeVuelos(vuelos, hoy, { horizonte })) {
    const clave = `vuelo:${ids.join('+')}`;
    if (ignora[clave] || cubre(ya, { desde, hasta })) continue;
    const dias = cuantosDias({ desde, hasta });
    propuestas.push({ clave, desde, hasta, que, dias, ev: ida, deVuelo: true, sinVuelta });
  }

  const limite = sumaDias(hoy, horizonte);
  for (const ev of eventos) {
    if (!ev.todoElDia || !ev.fecha || esVuelo(ev) || ev.cumple || ev.tipoEvento === 'birthday') continue;
    // Working from home takes nobody away, however long.
    if (modoDeTitulo(ev.que) === 'teletrabajo') continue;
    const rango = { desde: ev.fecha, hasta: ultimoDia(ev) };
    const dias = cuantosDias(rango);
    const clave = String(ev.id);
    if (rango.hasta < hoy || rango.desde > limite || dias < minDias || ignora[clave]) continue;
    if (cubre(ya, rango) || cubre(propuestas, rango)) continue;
    propuestas.push({ clave, ...rango, que: ev.que || 'Viaje', dias, ev });
  }
  return porDesde(propuestas);
}

export interface BotiquinDeViaje {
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
