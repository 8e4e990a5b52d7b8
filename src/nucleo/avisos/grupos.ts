// What the notices of a family and a day fold under in the phone's tray.

import { aISOMadrid } from '../fechas';
import type { Destino } from '../tipos/casa';
import { destinoDe } from './destinos';
import { FAM_RESUMEN, FAMILIAS, type Familia, familiaDe, ID_RESUMEN } from './familias';

export interface ResumenDeGrupo {
  id: number;
  familia: Familia;
  iso: string;
  /** How many it folds. */
  n: number;
  title: string;
  body: string;
  at: Date;
  ir: Destino;
}

const DIAS_RESUMEN = 7;
type Resumida = (typeof FAM_RESUMEN)[number];

/**
 * Under what the notices of one family and one day fold in the tray. Only the nearest seven days have room for it;
 * fewer while `enBandeja`, the ids of what rang and stays there, has some of its own.
 */
export function resumenDeGrupo(
  avisos: readonly { id: number; at: Date }[],
  enBandeja: readonly number[] = [],
): ResumenDeGrupo[] {
  const grupos = new Map<string, { familia: Resumida; iso: string; ids: number[]; ats: Date[] }>();
  for (const { id, at } of avisos) {
    const familia = familiaDe(id);
    if (familia === 'diario' || familia === 'cocina') continue;
    const iso = aISOMadrid(at);
    const clave = `${familia}|${iso}`;
    const grupo = grupos.get(clave) ?? { familia, iso, ids: [], ats: [] };
    grupo.ids.push(id);
    grupo.ats.push(at);
    grupos.set(clave, grupo);
  }
  const dias = [...new Set([...grupos.values()].map(({ iso }) => iso))].sort();
  const idsDe = (familia: Resumida) =>
    Array.from({ length: DIAS_RESUMEN }, (_, i) => ID_RESUMEN[familia] + FAM_RESUMEN.length * i).filter(
      id => !enBandeja.includes(id),
    );
  return [...grupos.values()]
    .flatMap(({ familia, iso, ids, ats }) => {
      const id = idsDe(familia)[dias.indexOf(iso)];
      if (!id || ats.length < 2) return [];
      return {
        id,
        familia,
        iso,
        n: ats.length,
        title: FAMILIAS[familia].nombre,
        body: `${ats.length} avisos`,
        at: new Date(Math.min(...ats.map(Number))),
        ir: destinoDe(familia, [...ids, ...enBandeja.filter(otro => familiaDe(otro) === familia)]),
      };
    })
    .sort((a, b) => Number(a.at) - Number(b.at));
}
