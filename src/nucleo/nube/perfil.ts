// What of one's own document goes to the account's readable profile.

import { esMapa, type Mapa } from '../mapa';
import type { Perfil } from '../tipos/perfil';

export const CLAVES = [
  ...['obj', 'equipo', 'tema', 'avisos', 'tiendas', 'gustos', 'frec', 'recProp', 'rec', 'recetas'],
  ...['pesoManual', 'tipo', 'tipoDia', 'modos', 'trabajo', 'suministros', 'perfil', 'supl', 'vehiculos'],
  ...['horasTarea', 'cadenasProp', 'plantas', 'mascotas', 'cumples', 'antojos', 'ocio', 'deporte', 'cafe'],
  ...['prodProp', 'tareasProp', 'tareasAjustes'],
];
/** They go only where one has said so. */
export const CLAVES_SENSIBLES = ['diario', 'ciclo', 'armario', 'papeles', 'botiquin'];

interface ConPerfil {
  perfil?: Pick<Perfil, 'nubeSensible'> | null;
}
export const clavesDe = ({ perfil }: ConPerfil): string[] =>
  perfil?.nubeSensible ? [...CLAVES, ...CLAVES_SENSIBLES] : CLAVES;

const sin = (registro: Mapa, ...campos: string[]): Mapa =>
  Object.fromEntries(Object.entries(registro).filter(([campo]) => !campos.includes(campo)));

/** Without what the phone keeps there for itself. */
export const paraSubirAvisos = (avisos: unknown): unknown =>
  esMapa(avisos) ? sin(avisos, 'ultimos', 'puestos', 'ssids', 'alarma', 'registro') : avisos;

/** Sessions go without their splits and heartbeats: a few hundred whole ones would fill the document. */
export function paraSubirDeporte(deporte: unknown): unknown {
  if (!esMapa(deporte)) return deporte;
  const { sesiones, strava, ...resto } = sin(deporte, 'aviso');
  return {
    ...resto,
    ...(Array.isArray(sesiones) && {
      sesiones: sesiones.map(s => (esMapa(s) ? sin(s, 'tramos', 'pulso', 'pulsoMax', 'pulsoMedio') : s)),
    }),
    ...(esMapa(strava) && {
      strava: { on: !!strava.on, atleta: strava.atleta ?? null, visto: strava.visto ?? '' },
    }),
  };
}

const RECORTES: Readonly<Record<string, (trozo: unknown) => unknown>> = {
  avisos: paraSubirAvisos,
  deporte: paraSubirDeporte,
};

/** The fields of the profile document, in the order of the keys. */
export const paraSubirPerfil = (S: ConPerfil, claves: readonly string[] = clavesDe(S)): Mapa =>
  Object.fromEntries(
    claves.map(clave => {
      const trozo = (S as Mapa)[clave];
      return [clave, RECORTES[clave]?.(trozo) ?? trozo ?? null];
    }),
  );
