// The slice `deporte` of the document. Each accessor gives the live value, to change in place and then save; what
// is missing is made with its defaults.

import { S } from '../../cascara';
import { esMapa } from '../../nucleo/mapa';
import type { Carrera, Deporte, Gimnasio, ObjetivoPeso, Sesion, Strava } from '../../nucleo/tipos/cuidados';
import type { RegistroGim } from '../../nucleo/tipos/gimnasio';

export function dep(): Deporte {
  if (!esMapa(S.deporte)) S.deporte = {};
  return S.deporte as Deporte;
}

const GIM: Gimnasio = {
  dias: [1, 3, 5],
  material: ['cuerpo'],
  objetivo: 'hipertrofia',
  nivel: 1,
  rutina: null,
  hora: '',
};
/** A stored record may lack any field: what is missing takes its default. */
export function depGim(): Gimnasio {
  dep().gim = Object.assign(dep().gim ?? ({} as Gimnasio), { ...structuredClone(GIM), ...dep().gim });
  return dep().gim as Gimnasio;
}

const CARRERA: Carrera = {
  objetivo: '5k',
  nivel: 'novato',
  dias: [2, 4, 6],
  desde: '',
  plan: null,
  marca: null,
  vdot: null,
  cuestas: false,
  hora: '',
};
export function depCarrera(): Carrera {
  dep().carrera = Object.assign(dep().carrera ?? ({} as Carrera), {
    ...structuredClone(CARRERA),
    ...dep().carrera,
  });
  return dep().carrera as Carrera;
}

export const depPeso = (): ObjetivoPeso => (dep().peso ||= { objetivoKg: null, ritmo: 0.5, ajusta: false });

/** The sets logged, by day. */
export function depRegistro(): RegistroGim {
  if (!esMapa(dep().registro)) dep().registro = {};
  return dep().registro as RegistroGim;
}

/** The sessions entered by hand, oldest first. */
export function sesionesDeporte(): Sesion[] {
  if (!Array.isArray(dep().sesiones)) dep().sesiones = [];
  return dep().sesiones as Sesion[];
}

export function depStrava(): Strava {
  if (!esMapa(dep().strava)) dep().strava = { on: false, atleta: null, visto: '', sesiones: [] };
  const strava = dep().strava as Strava;
  if (!Array.isArray(strava.sesiones)) strava.sesiones = [];
  return strava;
}
