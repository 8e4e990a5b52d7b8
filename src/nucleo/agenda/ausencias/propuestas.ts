// Trips that the calendar seems to hold: flights, and several days in a row.

import { difDias, sumaDias } from '../../fechas';
import { compara } from '../../orden';
import { palabras } from '../../palabras';
import type { EventoCal, Viaje } from '../../tipos/casa';
import { ultimoDia } from '../calendario';
import { cuantosDias, diaDentro, porDesde, type Rango, rangoDe } from './rangos';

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

interface ViajeDeVuelos {
  desde: string;
  hasta: string;
  que: string;
  ida: EventoCal;
  vuelta: EventoCal | null;
  sinVuelta: boolean;
  ids: string[];
}

/** A flight that leaves this soon after landing is the same way there. */
const ESCALA = 8 * 3_600_000;

/** The last leg of a way there or back, and the flights after it. */
function hastaLlegar(primero: EventoCal, vuelos: readonly EventoCal[]): [EventoCal, EventoCal[]] {
  let llega = primero;
  const quedan = vuelos.filter(vuelo => {
    const espera = (vuelo.inicioMs ?? Number.NaN) - (llega.finMs ?? Number.NaN);
    // Without hours, those of the same day are connections.
    const enlace = Number.isNaN(espera) ? vuelo.fecha <= primero.fecha : espera < ESCALA;
    if (enlace) llega = vuelo;
    return !enlace;
  });
  return [llega, quedan];
}

export function viajesDeVuelos(
  eventos: readonly EventoCal[],
  hoy: string,
  { maxDias = 31, horizonte = 400 }: { maxDias?: number; horizonte?: number } = {},
): ViajeDeVuelos[] {
  const limite = sumaDias(hoy, horizonte);
  let quedan = eventos
    .filter(ev => ev.fecha && esVuelo(ev) && ultimoDia(ev) >= hoy && ev.fecha <= limite)
    .sort((a, b) => compara(a.fecha + (a.hora ?? ''), b.fecha + (b.hora ?? '')));
  const viajes: ViajeDeVuelos[] = [];
  while (quedan.length) {
    const ida = quedan[0]!;
    let ultimo = ida;
    [ultimo, quedan] = hastaLlegar(ida, quedan);
    const [siguiente] = quedan;
    const vuelta = siguiente && difDias(ida.fecha, siguiente.fecha) <= maxDias ? siguiente : null;
    // The way back may have several legs too.
    if (vuelta) [ultimo, quedan] = hastaLlegar(vuelta, quedan);
    const hasta = ultimoDia(ultimo);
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
    const dichaNo = Object.keys(ignora).some(una => una.startsWith('vuelo:') && una.endsWith(`+${ida.id}`));
    if (ignora[clave] || (sinVuelta && dichaNo) || cubre(ya, { desde, hasta })) continue;
    const dias = cuantosDias({ desde, hasta });
    propuestas.push({ clave, desde, hasta, que, dias, ev: ida, deVuelo: true, sinVuelta });
  }

  const limite = sumaDias(hoy, horizonte);
  for (const ev of eventos) {
    if (!ev.todoElDia || !ev.fecha || esVuelo(ev) || ev.cumple || ev.tipoEvento === 'birthday') continue;
    const rango = { desde: ev.fecha, hasta: ultimoDia(ev) };
    const dias = cuantosDias(rango);
    const clave = String(ev.id);
    if (rango.hasta < hoy || rango.desde > limite || dias < minDias || ignora[clave]) continue;
    if (cubre(ya, rango) || cubre(propuestas, rango)) continue;
    propuestas.push({ clave, ...rango, que: ev.que || 'Viaje', dias, ev });
  }
  return porDesde(propuestas);
}
