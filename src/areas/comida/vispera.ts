// What tomorrow's menu asks for this evening.

import { receta, S } from '../../cascara';
import { diaDeSesion } from '../../nucleo/cocina/sesion';
import { HUECOS, origenDe } from '../../nucleo/comida/planificador';
import { cabeLaSobra } from '../../nucleo/comida/raciones';
import { hoyISO, sumaDias } from '../../nucleo/fechas';
import type { HuecoId, HuecoPlan, Receta } from '../../nucleo/tipos/comida';
import { esTupper } from './jornada';

export interface DeManana {
  /** The date on which it is eaten. */
  iso: string;
  h: HuecoId;
  r: Receta;
}

const platosDe = (iso: string, sirve: (celda: HuecoPlan, plato: Receta) => boolean): DeManana[] =>
  HUECOS.flatMap(h => {
    const celda = S.plan[iso]?.[h];
    const r = celda?.comido ? undefined : receta(celda?.r);
    return celda && r && sirve(celda, r) ? { iso, h, r } : [];
  });

/** Whether a session still to come makes it ahead. */
export const haraLaSesion = (iso: string, { enSesion }: HuecoPlan): boolean =>
  !!enSesion && diaDeSesion(S.sesion?.dia, hoyISO()) < iso;

/** What is cooked for its meal on a date. */
const porHacer = (iso: string): DeManana[] =>
  platosDe(iso, celda => !celda.sobras && !celda.fuera && !celda.cocinado && !haraLaSesion(iso, celda));
/** Lunch, when it travels: it is cooked the evening before. */
const tupperDe = (iso: string): DeManana[] =>
  esTupper(iso, 'comida') ? porHacer(iso).filter(({ h }) => h === 'comida') : [];
/** The lunchbox of tomorrow, still to be cooked. */
export const tupperParaManana = (): DeManana[] => tupperDe(sumaDias(hoyISO(), 1));

/** What is cooked on a date: tomorrow's lunchbox too. */
function seCocinaEl(iso: string): DeManana[] {
  const deTupper = tupperDe(iso).map(({ h }) => h);
  return [...porHacer(iso).filter(({ h }) => !deTupper.includes(h)), ...tupperDe(sumaDias(iso, 1))];
}

/** The dishes cooked on a date that need something done the evening before. */
export const visperaDe = (iso: string): DeManana[] => seCocinaEl(iso).filter(({ r }) => !!r.vispera);
export const visperaParaManana = (): DeManana[] => visperaDe(sumaDias(hoyISO(), 1));

/**
 * Whether a cooking session made it for a date up to which it only keeps frozen. Of leftovers, `para` is the date of their
 * dish.
 */
function congeloLaSesion(plato: Receta, iso: string, para = iso): boolean {
  const sesion = diaDeSesion(S.sesion?.dia, sumaDias(para, -7));
  return !!plato.congela && !cabeLaSobra(sesion, iso, plato);
}
/** What a date takes from the freezer, to be eaten or cooked with: it comes out the evening before. */
export const sacarPara = (iso: string): DeManana[] => [
  ...platosDe(iso, (celda, r) => {
    const hecho = celda.sobras ? origenDe(S.plan, celda) : celda;
    return !!celda.congelada || (!!hecho?.cocinado && congeloLaSesion(r, iso, celda.de));
  }),
  ...seCocinaEl(iso).flatMap(({ iso: delDia, h }) =>
    (S.plan[delDia]?.[h]?.bases ?? [])
      .flatMap(id => receta(id) ?? [])
      .filter(base => congeloLaSesion(base, delDia))
      .map(r => ({ iso: delDia, h, r })),
  ),
];
export const sacarParaManana = (): DeManana[] => sacarPara(sumaDias(hoyISO(), 1));
