// Entering and taking away a trip, with what that does to the menu, the shopping list and the holidays.

import { comparte, D, guardar, S } from '../../cascara';
import { diaDentro, diasDe, fundir } from '../../nucleo/agenda/ausencias';
import { conModo, diasDeRango, sinModo } from '../../nucleo/agenda/jornada';
import { HUECOS, huecosFuera } from '../../nucleo/comida/huecos';
import { hoyISO } from '../../nucleo/fechas';
import { idNuevo } from '../../nucleo/ids';
import { olvidaHuella } from '../../nucleo/nube/fusion';
import type { MarcaDia, Viaje } from '../../nucleo/tipos/casa';
import { comidaDeViaje, ponerEnHueco } from '../comida/servicios';
import { viajes } from './zona';

/** Writes a kind of day over some days. The caller saves. */
export function ponerModo(dias: readonly string[], modo: MarcaDia) {
  S.tipoDia = conModo(S.tipoDia, dias, modo, { festivos: D.festivos, hoy: hoyISO() });
}

export type ViajeNuevo = Pick<Viaje, 'desde' | 'hasta'> &
  Partial<Pick<Viaje, 'que' | 'origen' | 'salgo' | 'vuelvo' | 'zona' | 'todos'>> & {
    /** Whether its days are taken from one's holidays; a list when only some are. */
    deVacaciones?: boolean | readonly string[];
  };

export function apuntarViaje({
  desde,
  hasta,
  que = '',
  origen = 'mano',
  salgo,
  vuelvo,
  zona = 'auto',
  todos,
  deVacaciones,
}: ViajeNuevo): Viaje | null {
  if (!desde || !hasta || hasta < desde) return null;
  // A day that was a holiday before the trip remains one after it.
  const cuales = Array.isArray(deVacaciones) ? deVacaciones : null;
  const vacaciones = deVacaciones
    ? diasDeRango(desde, hasta).filter(
        iso => S.tipoDia[iso] !== 'vacaciones' && (!cuales || cuales.includes(iso)),
      )
    : [];
  const antes = Object.fromEntries(
    vacaciones.flatMap(iso => (S.tipoDia[iso] ? [[iso, S.tipoDia[iso]]] : [])),
  );
  const viaje: Viaje = {
    id: idNuevo('vj'),
    desde,
    hasta,
    que,
    origen,
    ...(salgo && { salgo }),
    ...(vuelvo && { vuelvo }),
    ...(zona && { zona }),
    ...(todos && { todos }),
    ...(vacaciones.length && { vacaciones }),
    ...(Object.keys(antes).length && { antes }),
  };
  ponerModo(vacaciones, 'vacaciones');
  S.fuera = fundir([...viajes(), viaje]);
  vaciarMenuDe(viaje);
  guardar();
  return viaje;
}

/** Takes the meals of a trip off the menu; tells how many they were. */
export function vaciarMenuDe(viaje: Viaje): number {
  const hoy = hoyISO();
  const comidas = diasDe(viaje)
    .filter(iso => iso >= hoy)
    .flatMap(iso => huecosFuera(iso, viaje).map(hueco => ({ iso, hueco, celda: S.plan[iso]?.[hueco] })))
    .filter(({ celda }) => !celda?.comido && (!celda?.fuera || celda.porHabitual));
  const fuera = comidaDeViaje(viaje);
  // The others who share the menu go on eating all of it, the leftovers too.
  if (comparte('menu') && !viaje.todos)
    for (const { iso, hueco } of comidas) (S.plan[iso] ??= {})[hueco] = { ...fuera };
  // Backwards: a dish takes its leftovers along, and those of the trip itself are away by then.
  else for (const { iso, hueco } of comidas.toReversed()) ponerEnHueco(iso, hueco, { ...fuera });
  return comidas.length;
}

/** Gives back the meals that it took, and only those, and the holidays that it marked. */
export function quitarViaje(id: string | undefined) {
  const viaje = viajes().find(uno => uno.id === id);
  if (!viaje) return;
  S.fuera = viajes().filter(uno => uno !== viaje);
  const marcados = (viaje.vacaciones ?? []).filter(iso => S.tipoDia[iso] === 'vacaciones');
  S.tipoDia = sinModo(S.tipoDia, marcados, 'vacaciones');
  for (const iso of marcados) if (viaje.antes?.[iso]) S.tipoDia[iso] = viaje.antes[iso];
  const hoy = hoyISO();
  for (const [iso, dia] of Object.entries(S.plan))
    if (iso >= hoy && diaDentro(viaje, iso))
      for (const hueco of HUECOS)
        if (dia[hueco]?.porViaje && !!dia[hueco].deTodos === !!viaje.todos) {
          delete dia[hueco];
          // What the others eat then comes back by itself: nobody has taken it off the menu.
          if (!viaje.todos) olvidaHuella(S.cuenta?.acordado?.plan, iso, hueco);
        }
  guardar();
}
