// How two versions of a slice become one when nobody knows what either side has changed: the first is this device's.
// Given two equal versions, each of these rules returns that version.

import { combinaDietas, unionVetos } from '../../comida/dieta';
import type { Mapa } from '../../mapa';
import { compara } from '../../orden';
import type { HechaTarea } from '../../tipos/casa';
import type { Congelado, VetosDia } from '../../tipos/comida';
import type { Despensa, EntradaDespensa, LineaCompra } from '../../tipos/compra';
import type { DelHogar, Mesa } from '../../tipos/hogar';
import type { Cumples, Persona, Planta, Vehiculo } from '../../tipos/modulos';
import { quienLosDa } from '../ambos';
import { claveCompra, idDe, porNombre } from './entradas';

type Lista<T> = readonly T[] | null | undefined;
type Registro<T> = Readonly<Record<string, T>> | null | undefined;

/** What both sides have, the other's first; of what both know, what `junta` makes of it. */
function unir<T>(
  locales: Iterable<readonly [string, T]>,
  remotos: Iterable<readonly [string, T]>,
  junta: (local: T, remoto: T) => T,
): Map<string, T> {
  const todos = new Map(remotos);
  for (const [clave, local] of locales) {
    const remoto = todos.get(clave);
    todos.set(clave, remoto === undefined ? local : junta(local, remoto));
  }
  return todos;
}

const unirRegistros = <T>(locales: Registro<T>, remotos: Registro<T>, junta: (local: T, remoto: T) => T) =>
  unir(Object.entries(locales ?? {}), Object.entries(remotos ?? {}), junta);

const unirListas = <T>(
  locales: Lista<T>,
  remotos: Lista<T>,
  clave: (registro: T) => string,
  junta: (local: T, remoto: T) => T = local => local,
): T[] => {
  // Others have written the remote one: it may be no list at all.
  const conClave = (lista: Lista<T>) =>
    (Array.isArray(lista) ? (lista as T[]) : []).flatMap(registro =>
      registro && clave(registro) ? [[clave(registro), registro] as const] : [],
    );
  return [...unir(conClave(locales), conClave(remotos), junta).values()];
};

export const fusionarPorId = <T extends { id: string }>(locales: Lista<T>, remotos: Lista<T>): T[] =>
  unirListas(locales, remotos, idDe);

const juntaVetos = (local: VetosDia, remoto: VetosDia): VetosDia => ({
  alergias: unionVetos(local.alergias, remoto.alergias),
  dieta: combinaDietas(local.dieta, remoto.dieta),
});

/** Where two have invited for one day, what is cooked is enough, and fit for the guests of both. */
export const fusionarMesa = (local: Mesa, remota: Mesa): Mesa => ({
  ...remota,
  ...local,
  comensalesDia: Object.fromEntries(unirRegistros(local.comensalesDia, remota.comensalesDia, Math.max)),
  vetosDia: Object.fromEntries(unirRegistros(local.vetosDia, remota.vetosDia, juntaVetos)),
});

/** Days of both, the newest first. */
const dias = (cuantos: number, ...listas: Lista<string>[]): string[] =>
  [...new Set(listas.flatMap(lista => lista ?? []))].sort((a, b) => compara(b, a)).slice(0, cuantos);

/** Whoever knows of more gives the fields; what was done to it, its refuels and its readings are those of both. */
export const fusionarVehiculos = (locales: Lista<Vehiculo>, remotos: Lista<Vehiculo>): Vehiculo[] =>
  unirListas(locales, remotos, idDe, (local, remoto) => {
    const repostajes = fusionarPorId(local.repostajes, remoto.repostajes);
    const lecturas = unirListas(local.lecturas, remoto.lecturas, ({ fecha }) => fecha);
    return {
      ...((local.hitos?.length ?? 0) >= (remoto.hitos?.length ?? 0) ? local : remoto),
      hitos: fusionarPorId(local.hitos, remoto.hitos),
      ...(repostajes.length && { repostajes }),
      ...(lecturas.length && { lecturas }),
    };
  });

/** As many as a plant remembers. */
const RIEGOS = 20;

export const fusionarPlantas = (locales: Lista<Planta>, remotas: Lista<Planta>): Planta[] =>
  unirListas(locales, remotas, idDe, (local, remota) => {
    const riegos = dias(RIEGOS, local.riegos, remota.riegos);
    /** Days that say something of a watering go with it. */
    const deRiegos = (clave: 'visperas' | 'olvidos') => {
      const quedan = dias(RIEGOS, local[clave], remota[clave]).filter(dia => riegos.includes(dia));
      return quedan.length && { [clave]: quedan };
    };
    const abonos = dias(RIEGOS, local.abonos, remota.abonos);
    return { ...remota, ...local, riegos, abonos, ...deRiegos('visperas'), ...deRiegos('olvidos') };
  });

/** As many days as a task remembers. */
const HECHAS = 12;

/** A first date that a new home gave the task by itself: nobody has done it, nor chosen when it is due. */
const esSemilla = ({ hechas }: HechaTarea) => !hechas;

/** The fields of both, this device's where they differ, but for what the other one knows better. */
function juntaCampos<T extends object>(clave: string, local: T, remoto: T): T {
  const unido = { ...remoto, ...local } as Mapa;
  for (const [campo, lado] of quienLosDa(clave, local as Mapa, remoto as Mapa))
    if (lado[campo] === undefined) delete unido[campo];
    else unido[campo] = lado[campo];
  return unido as T;
}

function juntaTarea(local: HechaTarea, remota: HechaTarea): HechaTarea {
  if (esSemilla(local) !== esSemilla(remota)) return esSemilla(local) ? remota : local;
  const hechas = dias(HECHAS, local.hechas, remota.hechas);
  return { ...juntaCampos('tareas', local, remota), ...(hechas.length && { hechas }) };
}

export const fusionarTareasHogar = (
  locales: Registro<HechaTarea>,
  remotas: Registro<HechaTarea>,
): DelHogar['tareas'] => Object.fromEntries(unirRegistros(locales, remotas, juntaTarea));

export function fusionarHechasPor(
  locales: Registro<Record<string, string>>,
  remotas: Registro<Record<string, string>>,
): DelHogar['hechasPor'] {
  const todas = unirRegistros(locales, remotas, (local, remota) => ({ ...remota, ...local }));
  return Object.fromEntries(
    [...todas].flatMap(([id, quien]) => {
      const ultimos = dias(HECHAS, Object.keys(quien)).map(dia => [dia, quien[dia]!]);
      return ultimos.length ? [[id, Object.fromEntries(ultimos)]] : [];
    }),
  );
}

const juntaLinea = (local: LineaCompra, remota: LineaCompra): LineaCompra =>
  juntaCampos('compra', local, remota);

export const fusionarCompra = (locales: Lista<LineaCompra>, remotas: Lista<LineaCompra>): LineaCompra[] => [
  ...unir(porNombre(locales ?? [], claveCompra), porNombre(remotas ?? [], claveCompra), juntaLinea).values(),
];

/** The packages that came last are those that are there. */
export const fusionarDespensa = (
  locales: Registro<EntradaDespensa>,
  remotas: Registro<EntradaDespensa>,
): Despensa =>
  Object.fromEntries(
    unirRegistros(locales, remotas, (local, remota) =>
      (remota.desde ?? '') > (local.desde ?? '') ? remota : local,
    ),
  );

export const fusionarCongelador = (locales: Lista<Congelado>, remotos: Lista<Congelado>): Congelado[] =>
  fusionarPorId(locales, remotos);

interface ConApuntes {
  apuntes: { id: string; iso: string }[];
}

/** Joins two versions of the kitty, or of the twigs. */
export function fusionarBote<T extends ConApuntes>(
  local: T | null | undefined,
  remoto: T | null | undefined,
): T {
  const apuntes = unirListas<T['apuntes'][number]>(local?.apuntes, remoto?.apuntes, idDe, (aqui, alli) => ({
    ...alli,
    ...aqui,
  }));
  apuntes.sort((a, b) => `${a.iso}`.localeCompare(`${b.iso}`) || `${a.id}`.localeCompare(`${b.id}`));
  return { ...remoto, ...local, apuntes } as ConApuntes as T;
}

export const fusionarCumples = (
  local: Partial<Cumples> | null | undefined,
  remoto: Partial<Cumples> | null | undefined,
): Partial<Cumples> & { personas: Persona[] } => ({
  ...remoto,
  ...local,
  personas: fusionarPorId(local?.personas, remoto?.personas),
});

/** The vehicles of this person, as they are, then those of the home. What is private here never comes back as shared. */
export function fusionarVehiculosHogar(locales: Lista<Vehiculo>, remotos: Lista<Vehiculo>): Vehiculo[] {
  const propios = (locales ?? []).filter(({ compartido }) => !compartido);
  const deCasa = (lista: Lista<Vehiculo>) =>
    (lista ?? []).filter(v => v.compartido && !propios.some(({ id }) => id === v.id));
  return [...propios, ...fusionarVehiculos(deCasa(locales), deCasa(remotos))];
}
