// Sport in the agenda: events whose title names a sport, and the plan's own events.

import { sinTildes } from '../../formato';
import type { EventoDia } from '../../tipos/casa';
import type { DatosDeportes, DeporteConocido, Sesion } from '../../tipos/cuidados';

/** "7:05" as minutes after midnight; null for what tells no hour. */
export function minutosHora(hora: string | null | undefined): number | null {
  const [, h, m] = /^(\d{1,2}):(\d{2})/.exec(hora ?? '') ?? [];
  return h ? Number(h) * 60 + Number(m) : null;
}

/** Between blanks, so that only whole words are found. */
const entreBlancos = (texto: string) =>
  ` ${sinTildes(texto)
    .replace(/[^a-z0-9]+/g, ' ')
    .trim()} `;

/** A match of what? Of football, unless the title names another sport. */
const VAGA = ' partido ';

type Pista = readonly [palabra: string, deporte: DeporteConocido];
const pistas = new WeakMap<DatosDeportes, Pista[]>();

/** The words that reveal a sport: phrases first ("paddle surf" is not "paddle"), what says little last. */
function pistasDe(catalogo: DatosDeportes): Pista[] {
  let lista = pistas.get(catalogo);
  if (!lista) {
    const turno = ([palabra]: Pista) => (palabra === VAGA ? 2 : palabra.trim().includes(' ') ? 0 : 1);
    lista = catalogo.deportes
      .flatMap(deporte => deporte.palabras.map(palabra => [entreBlancos(palabra), deporte] as const))
      .sort((a, b) => turno(a) - turno(b));
    pistas.set(catalogo, lista);
  }
  return lista;
}

/** What may stand before what the title is about: "Ir al gimnasio", "Clase de pesas". */
const DELANTE = new Set(
  'ir voy salir salgo toca hoy clase sesion entreno entrenar entrenamiento a al de en el'.split(' '),
);
const primeraPalabra = (titulo: string): string =>
  sinTildes(titulo)
    .split(/[^a-z0-9]+/)
    .find(palabra => palabra && !DELANTE.has(palabra)) ?? '';

const RECADOS = new Set(
  (
    'llevar traer recoger buscar dejar apuntar comprar vender reparar arreglar limpiar pagar reservar ver llamar ' +
    'cena comida reunion cumple cumpleanos festival entradas revision seguro'
  ).split(' '),
);
/** "Judo niños" is theirs; "Bici con los niños", one's own as well. */
const DE_NINOS =
  / (cole|colegio|extraescolar|extraescolares|infantil) |(?<! con( el| la| los| las| mis?)?) (nin[oa]s?|peques?|hij[oa]s?) /;
/** Whether a title names a sport that one does not do: who takes a child to the pool, or has the bike repaired, rests. */
export const noSeEntrena = ({ que }: Pick<EventoDia, 'que'>): boolean =>
  RECADOS.has(primeraPalabra(que)) || DE_NINOS.test(entreBlancos(que));

/** The sport that the title of an event names. */
export function deporteDeEvento(
  ev: EventoDia | null | undefined,
  catalogo: DatosDeportes,
): DeporteConocido | null {
  if (!ev || ev.deporte || ev.todoElDia || ev.cumple) return null;
  const titulo = entreBlancos(ev.que);
  return pistasDe(catalogo).find(([palabra]) => titulo.includes(palabra))?.[1] ?? null;
}

const MAX_EVENTO = 480;

/** How long it takes: as the event says, else as long as that sport usually does. */
export function minutosDeEvento(
  { hora, hasta }: Pick<EventoDia, 'hora' | 'hasta'>,
  deporte: Pick<DeporteConocido, 'min'>,
): number {
  const min = (minutosHora(hasta) ?? Number.NaN) - (minutosHora(hora) ?? Number.NaN);
  return min > 0 && min <= MAX_EVENTO ? min : deporte.min || 60;
}

/** The day's events that are sport, as sessions. */
export const sesionesDeAgenda = (
  eventos: readonly EventoDia[],
  iso: string,
  catalogo: DatosDeportes,
): Sesion[] =>
  eventos.flatMap(ev => {
    const deporte = deporteDeEvento(ev, catalogo);
    if (!deporte) return [];
    const { id, nombre, met, hc } = deporte;
    const hora = ev.hora ?? '';
    return {
      id: `ag|${iso}|${hora}|${id}`,
      iso,
      tipo: id,
      nombre,
      que: ev.que,
      hora,
      min: minutosDeEvento(ev, deporte),
      met,
      hc: hc ?? null,
      deAgenda: true as const,
    };
  });

const PALABRAS_PLAN: readonly (readonly [comienzo: string, palabras: readonly string[]])[] = [
  ['Gimnasio', ['gimnasio', 'gym', 'gim', 'pesas']],
  ['Correr', ['correr', 'running', 'run', 'rodaje', 'trote']],
];

/** The day's events with the plan's: who wrote "Gimnasio" at 19:00 sees that session once, at that hour. */
export function fundirConAgenda<E extends EventoDia, P extends EventoDia>(
  base: readonly E[],
  delPlan: readonly P[],
): (E | P)[] {
  const quedan = [...base];
  const plan = delPlan.map(sesion => {
    const palabras = PALABRAS_PLAN.find(([comienzo]) => sesion.que.startsWith(comienzo))?.[1];
    const indice = quedan.findIndex(
      ev => !ev.deporte && !ev.todoElDia && !ev.continua && palabras?.includes(primeraPalabra(ev.que)),
    );
    if (indice < 0) return sesion;
    const ev = quedan.splice(indice, 1)[0]!;
    const { id, google, avisos } = ev;
    const nota = [ev.nota, sesion.nota].filter(Boolean).join(' · ');
    return {
      ...sesion,
      // Who wrote it down said when.
      ...(ev.hora && (id || !sesion.hora) && { hora: ev.hora, hasta: ev.hasta ?? null }),
      ...(id && !google && { id, avisos, nota }),
    };
  });
  return [...quedan, ...plan];
}
