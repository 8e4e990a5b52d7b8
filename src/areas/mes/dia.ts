// What happens on a date: the usual week, the user's own events, Google's calendar, birthdays and the training plan.

import { D, memoPintado, S } from '../../cascara';
import { expandir } from '../../nucleo/agenda/calendario';
import { caeEn, sinCumplesRepetidos } from '../../nucleo/agenda/eventos';
import { diaDeSesion } from '../../nucleo/cocina/sesion/dia';
import { delDia, ideaPara } from '../../nucleo/hogar/cumples';
import { compara } from '../../nucleo/orden';
import { fundirConAgenda } from '../../nucleo/salud/deporte/agenda';
import type { Bloque, EventoDia } from '../../nucleo/tipos/casa';
import { eventosCal } from '../calendario/servicios';
import { tipoDe } from '../comida/servicios';
import { todosLosCumples } from '../cumples/servicios';
import { dep, eventosDeporte } from '../deporte/servicios';
import { fueraHoy } from '../viajes/servicios';

/** What has no hour goes first. */
const porHora = (eventos: readonly EventoDia[]): EventoDia[] =>
  eventos.toSorted((a, b) => compara(a.hora ?? '', b.hora ?? ''));

/** The birthdays of a date. A saint's day is told by its own event. */
function cumplesDe(iso: string): EventoDia[] {
  const todos = memoPintado('cumples', todosLosCumples);
  return delDia(todos, iso)
    .filter(({ festivo }) => !festivo)
    .map(p => ({ que: `Cumpleaños de ${p.nombre}`, hora: null, nota: ideaPara(p, iso), cumple: true }));
}

/** Whether the app came with these hours. */
const deFabrica = ({ tipo, desde, hasta, que }: Bloque): boolean =>
  D.disponibilidad.dias.some(({ bloques }) =>
    bloques.some(b => b.tipo === tipo && b.desde === desde && b.hasta === hasta && b.que === que),
  );

/**
 * Hours that the app came with say nothing on a day marked as free, where one cooks ahead on another day or has a training
 * plan of one's own, nor is the kitchen or the gym at hand on a trip.
 */
function noDicenNada(iso: string, bloque: Bloque, libre: boolean, fuera: boolean): boolean {
  if (!deFabrica(bloque)) return false;
  if (bloque.tipo === 'trabajo') return libre;
  if (fuera) return true;
  if (bloque.tipo === 'cocina') return diaDeSesion(S.sesion?.dia, iso) !== iso;
  return bloque.tipo === 'entreno' && !!(dep().gim?.rutina || dep().carrera?.plan);
}

/** All but the training plan, which reads it to know the sports that one writes down. */
export const eventosBase = (iso: string): EventoDia[] =>
  memoPintado(`agenda-base-${iso}`, () => {
    const cumples = cumplesDe(iso);
    const { modo, libre, bloques } = tipoDe(iso);
    const fuera = fueraHoy(iso);
    return porHora([
      ...bloques
        .filter(
          bloque => !(modo && libre && bloque.tipo === 'trabajo') && !noDicenNada(iso, bloque, libre, fuera),
        )
        .map(({ desde, hasta, que, tipo }) => ({
          hora: desde,
          hasta,
          que,
          tipo,
          fijo: true,
        })),
      ...S.eventos.filter(ev => caeEn(ev, iso)),
      ...sinCumplesRepetidos(expandir(eventosCal(), iso), cumples),
      ...cumples,
    ]);
  });

/** Everything that happens on a date, by hour. */
export const eventosDe = (iso: string): EventoDia[] =>
  memoPintado(`agenda-${iso}`, () => porHora(fundirConAgenda(eventosBase(iso), eventosDeporte(iso))));

/** Whether it is one that the user wrote down here. */
export const esPropio = ({ id, google }: EventoDia): boolean => !!id && !google;

/** How many minutes before it rings; without an event, as a new one would. */
export const avisosDe = (ev?: Pick<EventoDia, 'avisos'>): readonly number[] =>
  Array.isArray(ev?.avisos) ? ev.avisos : [S.avisos.antesEvento ?? 15];

/** Whether it rings as an event that the user wrote down, even where it is a training session too. */
export const suenaComoEvento = (ev: EventoDia): boolean =>
  S.avisos.eventos !== false && esPropio(ev) && !!ev.hora && avisosDe(ev).length > 0;
