// The document of one's own account: a mirror of what the devices of one person hold. It removes nothing, and what is
// here stands, unless nobody has touched it yet.

import { esMapa, type Mapa } from '../../mapa';
import type { ModuloId } from '../../modulos';
import type { Ciclo, Deporte, Sesion } from '../../tipos/cuidados';
import type { Armario, Cumples } from '../../tipos/modulos';
import type { Perfil } from '../../tipos/perfil';
import { mismo, vacio } from './contenido';
import { idDe } from './entradas';
import { fusionarPlantas, fusionarPorId, fusionarVehiculos } from './reglas';

/** The fields of both; of what both have, this device's where anybody has touched it. */
function campos<T extends object>(local: T, remoto: object, deFabrica: unknown): T {
  const nuevo = esMapa(deFabrica) ? deFabrica : {};
  const sinTocar = (campo: string, aqui: unknown) => vacio(aqui) || mismo(aqui, nuevo[campo]);
  const llegan = Object.entries(remoto).filter(
    ([campo, alli]) => alli != null && sinTocar(campo, (local as Mapa)[campo]),
  );
  return { ...local, ...Object.fromEntries(llegan) };
}

export function fusionarPerfil(local: Perfil, remoto: unknown, deFabrica?: Partial<Perfil>): Perfil {
  if (!esMapa(remoto)) return local;
  const alli = remoto as unknown as Partial<Perfil>;
  const [deAqui, deAlli] = [local.modulos ?? {}, alli.modulos ?? {}];
  const ids = Object.keys({ ...deAlli, ...deAqui }) as ModuloId[];
  // An older document lacks the switches of later modules.
  const modulos = mismo({ ...deFabrica?.modulos, ...deAqui }, deFabrica?.modulos)
    ? { ...deAqui, ...deAlli }
    : Object.fromEntries(ids.map(id => [id, !!(deAqui[id] || deAlli[id])]));
  return {
    ...campos(local, remoto, deFabrica),
    genero: local.genero || alli.genero || '',
    nacimiento: local.nacimiento || alli.nacimiento || '',
    nubeSensible: !!(local.nubeSensible || alli.nubeSensible),
    modulos,
  };
}

type PorDia<T> = Record<string, T> | null | undefined;
export const fusionarPorDia = <T>(local: PorDia<T>, remoto: PorDia<T>): Record<string, T> => ({
  ...remoto,
  ...local,
});

export function fusionarCiclo(
  local: Partial<Ciclo> | null | undefined,
  remoto: Partial<Ciclo> | null | undefined,
  deFabrica?: Ciclo,
): Partial<Ciclo> {
  if (!remoto) return local ?? {};
  return {
    ...campos(local ?? {}, remoto, deFabrica),
    reglas: [...new Set([...(remoto.reglas ?? []), ...(local?.reglas ?? [])])].sort(),
    sintomas: { ...remoto.sintomas, ...local?.sintomas },
  };
}

/** The photographs stay on the device that took them. */
const fusionarArmario = (local: Armario, remoto: Partial<Armario>, deFabrica?: Armario): Armario => ({
  ...campos(local, remoto, deFabrica),
  prendas: fusionarPorId(
    local.prendas,
    remoto.prendas?.map(prenda => ({ ...prenda, foto: '' })),
  ),
});

const fusionarCumplesDeUno = (local: Cumples, remoto: Partial<Cumples>, deFabrica?: Cumples): Cumples => ({
  ...campos(local, remoto, deFabrica),
  personas: fusionarPorId(local.personas, remoto.personas),
});

/** What came from Strava stays on the device that fetched it. */
function fusionarDeporte(local: Deporte | undefined, remoto: Deporte): Deporte {
  const sesiones: Sesion[] = fusionarPorId(local?.sesiones, remoto.sesiones);
  const strava = remoto.strava && {
    ...remoto.strava,
    ...local?.strava,
    sesiones: local?.strava?.sesiones ?? [],
  };
  return { ...remoto, ...local, ...(sesiones.length && { sesiones }), ...(strava && { strava }) };
}

const conId = (v: unknown): v is { id: string }[] => Array.isArray(v) && v.every(uno => idDe(uno));

/** Records unite, and so do lists of them; of anything else this device's stands, once anybody has touched it. */
function loDemas(local: unknown, remoto: unknown, deFabrica: unknown): unknown {
  if (!esMapa(local) && (vacio(local) || mismo(local, deFabrica))) return remoto;
  if (conId(local) && conId(remoto)) return fusionarPorId(local, remoto);
  if (!esMapa(local) || !esMapa(remoto)) return local;
  const unido = campos({ ...remoto, ...local }, remoto, deFabrica) as Mapa;
  for (const [campo, lista] of Object.entries(remoto))
    if (conId(unido[campo]) && conId(lista)) unido[campo] = fusionarPorId(unido[campo], lista);
  return unido;
}

type Regla = (local: never, remoto: never, deFabrica: never) => unknown;
const REGLAS: Readonly<Record<string, Regla>> = {
  perfil: fusionarPerfil,
  vehiculos: fusionarVehiculos,
  plantas: fusionarPlantas,
  mascotas: fusionarPorId,
  recetas: fusionarPorId,
  cumples: fusionarCumplesDeUno,
  armario: fusionarArmario,
  diario: fusionarPorDia,
  ciclo: fusionarCiclo,
  deporte: fusionarDeporte,
  // One decision, whatever its parts.
  obj: (local: unknown, remoto: unknown) => local ?? remoto,
};

/**
 * What the document of the account changes here, by slice. `deFabrica` is a new document: what equals it, nobody has
 * written. Leave out the slices that stand in the cloud as this device last read or wrote them: what has been removed
 * here since is still there, and would come back.
 */
export function fusionar(
  local: object,
  remoto: Record<string, unknown>,
  claves: readonly string[],
  deFabrica: object = {},
): Record<string, unknown> {
  const cambios: Record<string, unknown> = {};
  for (const clave of claves) {
    if (remoto[clave] == null) continue;
    const aqui = (local as Mapa)[clave];
    const junta = (REGLAS[clave] ?? loDemas) as typeof loDemas;
    const unido = junta(aqui, remoto[clave], (deFabrica as Mapa)[clave]);
    if (!mismo(unido, aqui)) cambios[clave] = unido;
  }
  return cambios;
}
