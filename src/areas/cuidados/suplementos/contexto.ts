// What the app already knows of who asks, for the recommendations.

import { modulo, receta, S } from '../../../cascara';
import { HUECOS } from '../../../nucleo/comida/huecos';
import { diasSeguidos, hoyISO, mesDe, sumaDias } from '../../../nucleo/fechas';
import { media } from '../../../nucleo/salud/series';
import type { ContextoSupl } from '../../../nucleo/salud/suplementos';
import type { Sesion } from '../../../nucleo/tipos/cuidados';
import { alergiasVetadas, lunesBase, nutriDia, objetivos } from '../../comida/servicios';
import { todasLasSesiones } from '../../deporte/servicios';
import { suenoDe } from '../../salud/servicios';

const SESIONES = 30;
const LARGA = 75;
const NOCHES = 14;
/** Strength, as the phone names it. */
const FUERZA = [
  ...['strengthTraining', 'traditionalStrengthTraining', 'functionalStrengthTraining'],
  ...['weightlifting', 'calisthenics', 'crossTraining'],
];

const esFuerza = ({ tipo, hc, nombre = '', deSalud }: Sesion): boolean =>
  tipo === 'gimnasio' || FUERZA.includes(hc ?? '') || (!!deSalud && FUERZA.includes(nombre));

/** A meal away of which nobody knows what it was says nothing. */
const seSabeEntero = (iso: string): boolean =>
  HUECOS.every(hueco => {
    const celda = S.plan[iso]?.[hueco];
    return celda?.fuera ? typeof celda.nutricion?.prot === 'number' : !!receta(celda?.r);
  });

function horasDeSueno(hoy: string): number | null {
  const noches = diasSeguidos(sumaDias(hoy, 1 - NOCHES), NOCHES).flatMap(iso => suenoDe(iso)?.min || []);
  const min = media(noches);
  return min === null ? null : min / 60;
}

export function ctxSuplementos(): ContextoSupl {
  const hoy = hoyISO();
  const sesiones = todasLasSesiones().slice(0, SESIONES);
  const { dieta } = S.perfil;
  return {
    mes: mesDe(hoy),
    entrena: sesiones.length > 0,
    fuerza: sesiones.some(esFuerza),
    sesionesLargas: sesiones.some(({ min }) => min >= LARGA),
    sueno: horasDeSueno(hoy),
    proteinaPlan: media(
      diasSeguidos(lunesBase(), 7)
        .filter(seSabeEntero)
        .map(iso => nutriDia(iso).prot),
    ),
    proteinaObjetivo: objetivos().proteina,
    reglas: modulo('ciclo') && !!S.ciclo?.reglas?.length,
    vegetariano: !!dieta && dieta !== 'todo',
    vegano: dieta === 'vegano',
    vetados: alergiasVetadas(),
  };
}
