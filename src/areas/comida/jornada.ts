// What a date is for this home: its time to cook, its mode, its lunchboxes.

import { D, S, semanaTipo } from '../../cascara';
import * as jornada from '../../nucleo/agenda/jornada';
import { HUECOS } from '../../nucleo/comida/huecos';
import type { DiaTipo, ModoId, Modos } from '../../nucleo/tipos/casa';
import type { HuecoId } from '../../nucleo/tipos/comida';
import { eventosQueDescargan } from '../calendario/servicios';

export const modosVivos = (): Modos => jornada.modosVivos(D.disponibilidad.modos, S.modos);
export const modoDelDia = (iso: string): ModoId | null => jornada.modoDe(S.tipoDia, iso, D.festivos);
export const etModo = (id: string): string =>
  Object.entries(modosVivos()).find(([modo]) => modo === id)?.[1]?.nombre ?? id;

const datos = (): jornada.Jornada => ({
  semana: semanaTipo(),
  modos: modosVivos(),
  marcas: S.tipoDia,
  festivos: D.festivos,
});

export const tipoDe = (iso: string): DiaTipo => jornada.tipoDe(iso, datos());

/** The same, with less time to cook on a day full of appointments. */
export const tipoConAgenda = (iso: string): DiaTipo =>
  jornada.tipoConAgenda(iso, datos(), eventosQueDescargan());

const enTupper = (iso: string, hueco: HuecoId, aMano?: boolean) =>
  jornada.esTupperCon(S.perfil.tupper?.[hueco], iso, tipoDe(iso).tupper, aMano);

/** Whether a slot is eaten from a lunchbox that date. */
export const esTupper = (iso: string, hueco: HuecoId): boolean =>
  enTupper(iso, hueco, S.perfil.tupperDia?.[iso]?.[hueco]);
/** The same, whatever was marked by hand for that very date. */
export const tupperPorDefecto = (iso: string, hueco: HuecoId): boolean => enTupper(iso, hueco);

export const esOficina = (iso: string): boolean =>
  jornada.esDiaDeOficina(modoDelDia(iso), jornada.diaDeSiempre(semanaTipo(), iso));

/** What a date is, in one line. It speaks of lunchboxes only where some meal travels. */
export function textoModoDia(iso: string): string {
  const alguno = HUECOS.some(hueco => S.perfil.tupper?.[hueco]?.length);
  return jornada.textoModoDia(tipoDe(iso), alguno ? HUECOS.some(hueco => esTupper(iso, hueco)) : null);
}
