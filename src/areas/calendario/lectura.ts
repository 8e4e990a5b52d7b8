// Reading Google's calendars, and nothing but reading. Whoever calls decides what to keep.

import {
  cumplesVigentes,
  type EventoGoogle,
  normalizarTodos,
  ventana,
  ventanaCumples,
  vigentes,
} from '../../nucleo/agenda/calendario';
import type { Bajada } from '../../nucleo/agenda/leido';
import { conPlazo } from '../../nucleo/conPlazo';
import { hoyISO, sumaDias } from '../../nucleo/fechas';
import { anotar } from '../../nucleo/registro';
import type { Cal, CalendarioGoogle, EventoCal, PermisoCal } from '../../nucleo/tipos/casa';
import { disponible, tokenParaUsar } from './permiso';
import { red } from './red';

/** Between two passes that nobody asked for. */
const CADA = 30 * 60_000;
const PAGINAS = 6;

class FalloGoogle extends Error {
  constructor(
    readonly status: number,
    texto: string,
  ) {
    super(`Calendar ${status}: ${texto.slice(0, 200)}`);
  }
}
const contesto = (error: unknown, ...estados: number[]): boolean =>
  error instanceof FalloGoogle && estados.includes(error.status);
/** The permission itself was refused; not for having asked too often. */
const caducado = (error: unknown) =>
  contesto(error, 401) || (contesto(error, 403) && !/rate.?limit|quota|usageLimits/i.test(String(error)));

interface Pagina<T> {
  items?: T[];
  nextPageToken?: string;
}

/** A slow page is a failure, never an empty one. */
const pedir = <T>(accessToken: string, ruta: string): Promise<Pagina<T>> =>
  conPlazo(
    red.tiempo,
    async signal => {
      const headers = { Authorization: `Bearer ${accessToken}` };
      const respuesta = await fetch(red.google + ruta, { headers, signal });
      if (!respuesta.ok) throw new FalloGoogle(respuesta.status, await respuesta.text());
      return respuesta.json();
    },
    { tarde: new Error('Google no ha contestado a tiempo') },
  );

async function pedirTodo<T>(accessToken: string, ruta: string): Promise<T[]> {
  const todo: T[] = [];
  let sigue: string | undefined;
  for (let n = 0; n < PAGINAS && (n === 0 || sigue); n++) {
    const pagina = await pedir<T>(
      accessToken,
      ruta + (sigue ? `&pageToken=${encodeURIComponent(sigue)}` : ''),
    );
    todo.push(...(pagina.items ?? []));
    sigue = pagina.nextPageToken;
  }
  return todo;
}

interface EntradaCalendario {
  id: string;
  summaryOverride?: string;
  summary?: string;
  backgroundColor?: string;
  primary?: boolean;
}

export async function listarCalendarios(accessToken: string): Promise<CalendarioGoogle[]> {
  const { items = [] } = await pedir<EntradaCalendario>(accessToken, '/users/me/calendarList?maxResults=100');
  return items.map(({ id, summaryOverride, summary, backgroundColor, primary }) => ({
    id,
    nombre: summaryOverride || summary || id,
    color: backgroundColor ?? '',
    principal: !!primary,
  }));
}

interface Lectura {
  eventos: EventoCal[];
  leidos: string[];
  /** Those that failed, and those that are gone. */
  fallos: string[];
}

/** The events of some calendars between two days. One that fails leaves the others alone; a refused permission does not. */
async function bajar(
  accessToken: string,
  cals: readonly string[],
  { desde, hasta }: { desde: string; hasta: string },
  donde: string,
): Promise<Lectura> {
  const lectura: Lectura = { eventos: [], leidos: [], fallos: [] };
  const busca = new URLSearchParams({
    // Days are told in UTC here, and where one is they may start earlier.
    timeMin: `${sumaDias(desde, -1)}T00:00:00Z`,
    timeMax: `${hasta}T23:59:59Z`,
    singleEvents: 'true',
    orderBy: 'startTime',
    maxResults: '250',
  });
  for (const id of cals) {
    try {
      const items = await pedirTodo<EventoGoogle>(
        accessToken,
        `/calendars/${encodeURIComponent(id)}/events?${busca}`,
      );
      lectura.eventos.push(...normalizarTodos(items, id));
      lectura.leidos.push(id);
    } catch (error) {
      if (caducado(error)) throw error;
      anotar(donde, error, id);
      lectura.fallos.push(id);
      // One that is gone has nothing more to say.
      if (contesto(error, 404, 410)) lectura.leidos.push(id);
    }
  }
  return lectura;
}

export type Pasada =
  | { estado: 'apagado' | 'al-dia' | 'caducado' }
  | { estado: 'fallo'; token?: PermisoCal }
  | ({ estado: 'ok'; token: PermisoCal } & Pick<Lectura, 'fallos'> & Bajada);

/** Right after a good pass there is nothing to look for; after a failure there is. */
function reciente({ visto, fallo }: Cal): boolean {
  const hace = Date.now() - Date.parse(visto);
  return !fallo && hace >= 0 && hace < CADA;
}

/** One pass over the chosen calendars: the days to come, which `primero` gets at once, then the year. It never fails. */
export async function sincronizar(
  cal: Cal,
  {
    forzar = false,
    hoy = hoyISO(),
    primero,
  }: { forzar?: boolean; hoy?: string; primero?: (agenda: Pasada) => void } = {},
): Promise<Pasada> {
  if (!disponible().ok || !cal.cals?.length) return { estado: 'apagado' };
  if (!forzar && reciente(cal)) return { estado: 'al-dia' };
  const cals = [...cal.cals];
  try {
    const token = await tokenParaUsar(cal);
    if (!token) return { estado: 'caducado' };
    const agenda = await bajar(token.accessToken, cals, ventana(hoy), 'calendario:bajar');
    if (!agenda.leidos.length) return { estado: 'fallo', token };
    const proximos = {
      estado: 'ok' as const,
      token,
      eventos: vigentes(agenda.eventos, hoy),
      leidos: agenda.leidos,
      fallos: agenda.fallos,
    };
    primero?.({ ...proximos, cumples: null, leidosLargo: [] });
    const largo = await bajarCumples(token.accessToken, cals, hoy);
    return {
      ...proximos,
      cumples: largo && cumplesVigentes(largo.eventos, hoy),
      leidosLargo: largo?.leidos ?? [],
    };
  } catch (error) {
    if (caducado(error)) return { estado: 'caducado' };
    anotar('calendario:sincronizar', error);
    return { estado: 'fallo' };
  }
}

/** The costly pass comes last: whatever happens to it, the days to come are in. */
async function bajarCumples(accessToken: string, cals: string[], hoy: string): Promise<Lectura | null> {
  try {
    const largo = await bajar(accessToken, cals, ventanaCumples(hoy), 'calendario:cumples');
    return largo.leidos.length ? largo : null;
  } catch {
    // The permission ran out half way.
    return null;
  }
}
