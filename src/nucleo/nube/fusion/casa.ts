// The document of the shared home: several write it, each phone from what it last read.

import type { HuecoId, HuecoPlan, Plan } from '../../tipos/comida';
import type { DeLaCasa, Huellas, HuellasDeCasa, Reparto } from '../../tipos/hogar';
import { type Compartible, clavesDeHogar } from '../hogar';
import { mismo } from './contenido';
import { type Corte, hija, huellasDe, iguales, ponerAlDia } from './entradas';
import { fusionarPlan, otroPlato, sinSobrasHuerfanas } from './plan';
import * as reglas from './reglas';
import {
  alSubir,
  type ClaveCasa,
  type Contexto,
  deVuelta,
  loQueLlega,
  soloLoDeTodos,
  vistaDe,
} from './vista';

interface Trato<T> extends Corte {
  /** What becomes of what both sides have touched. */
  junta: (local: T, remoto: T, opciones: { hoy: string; remotoGana: boolean }) => unknown;
  /** The first time, where that is not the same with the home in the place of this device. */
  estrena?: (casa: T, local: T) => unknown;
}

const elMasReciente = (local: Reparto, remoto: Reparto): Reparto =>
  (remoto.cuando ?? '') > (local.cuando ?? '') ? remoto : local;

const TRATOS: { [K in ClaveCasa]: Trato<DeLaCasa[K]> } = {
  tareas: { hondo: 1, nadieQuita: true, junta: reglas.fusionarTareasHogar },
  asignaciones: { hondo: 1, nadieQuita: true, junta: (local, remoto) => ({ ...remoto, ...local }) },
  hechasPor: { hondo: 2, junta: reglas.fusionarHechasPor },
  reparto: { hondo: 0, junta: elMasReciente },
  compra: { hondo: 2, junta: reglas.fusionarCompra },
  despensa: {
    ...{ hondo: 1, junta: reglas.fusionarDespensa },
    // What a new phone supposes to be at home is dated today.
    estrena: (casa, local) => ({ ...local, ...casa }),
  },
  congelador: { hondo: 1, junta: reglas.fusionarCongelador },
  plan: {
    ...{ hondo: 2, conNulos: true },
    junta: (local, remoto, o) => sinSobrasHuerfanas(fusionarPlan(local, remoto, o).plan, o.hoy),
  },
  // An old week never comes back.
  semana: { hondo: 0, junta: (local, remota) => (remota > local ? remota : local) },
  plantas: { hondo: 3, junta: reglas.fusionarPlantas },
  mascotas: { hondo: 3, junta: reglas.fusionarPorId },
  cumples: { hondo: 4, junta: reglas.fusionarCumples },
  bote: { hondo: 2, junta: reglas.fusionarBote },
  ramitas: { hondo: 2, junta: reglas.fusionarBote },
  vehiculos: { hondo: 3, nadieQuita: true, junta: reglas.fusionarVehiculos },
};

export interface OpcionesHogar {
  /** Days before it are left alone. */
  hoy?: string;
  /** Somebody else has written the document since this device last read or wrote it. */
  remotoGana?: boolean;
  /**
   * What was last agreed on: what one side alone has touched since follows that side. Of a key that is not in it the
   * home's entries win. Without it, nothing is known of either side.
   */
  acordado?: HuellasDeCasa;
  /** What a write held whose answer never came. */
  enviado?: HuellasDeCasa;
}

export interface AvisoMenu {
  que: 'menu';
  iso: string;
  hueco: HuecoId;
}

export interface FusionHogar {
  /** The slices to replace; one that stays as it is keeps its identity. */
  cambios: Partial<DeLaCasa>;
  /** The meals that are not what one had seen here. */
  avisos: AvisoMenu[];
  /** What is agreed on from now on: it is to be stored together with `cambios`. */
  acordado: HuellasDeCasa;
}

/**
 * A write without an answer may have arrived. It has where the home holds what it held, and has not where the home is as
 * before. Where somebody has written since, what stands here as it was sent is no newer than that.
 */
function conLoEnviado(
  acordado: Huellas | undefined,
  enviado: Huellas | undefined,
  aqui: Huellas | undefined,
  casa: Huellas | undefined,
): Huellas | undefined {
  if (iguales(casa, enviado)) return enviado;
  if (iguales(casa, acordado)) return acordado;
  const todas = [acordado, enviado, aqui, casa];
  if (typeof enviado !== 'object' || typeof casa !== 'object' || typeof aqui !== 'object')
    return iguales(aqui, enviado) ? enviado : acordado;
  const claves = new Set(todas.flatMap(huellas => Object.keys(Object(huellas))));
  return Object.fromEntries(
    [...claves].flatMap(clave => {
      const [a, e, l, c] = todas.map(huellas => hija(huellas, clave));
      const suya = conLoEnviado(a, e, l, c);
      return suya === undefined ? [] : [[clave, suya]];
    }),
  );
}

/**
 * Where both sides have touched a meal: what one of them did to the same dish counts too, one that somebody chose stands
 * against one that was only proposed, and an empty place replaces nothing.
 */
function respetaElegido(local: Plan, remoto: Plan): Plan {
  const plan = { ...remoto };
  for (const [iso, dia] of Object.entries(local)) {
    const suyo = { ...remoto[iso] };
    for (const [id, celda] of Object.entries(dia)) {
      const hueco = id as HuecoId;
      const otra = suyo[hueco];
      if (!otra || (celda?.fijo && !otra.fijo)) suyo[hueco] = celda;
      else if (celda && !otroPlato(celda, otra)) suyo[hueco] = { ...otra, ...celda };
    }
    plan[iso] = suyo;
  }
  return plan;
}

function unir(clave: ClaveCasa, vista: unknown, llega: unknown, opciones: Required<OpcionesHogar>): unknown {
  const { hoy, remotoGana, acordado, enviado } = opciones;
  const trato = TRATOS[clave] as Trato<unknown>;
  const [aqui, casa] = [huellasDe(vista, trato), huellasDe(llega, trato)];
  if (iguales(aqui, casa)) return vista;
  const base = enviado[clave] ? conLoEnviado(acordado[clave], enviado[clave], aqui, casa) : acordado[clave];
  // The first time the home's side has the say.
  if (base === undefined) return (trato.estrena ?? trato.junta)(llega, vista, { hoy, remotoGana: false });
  const [mia, suya] = ponerAlDia(base, vista, llega, trato);
  if (mia === suya) return mia;
  return trato.junta(mia, clave === 'plan' ? respetaElegido(mia as Plan, suya as Plan) : suya, {
    hoy,
    remotoGana,
  });
}

function avisosDe(antes: Plan, ahora: Plan, { hoy, acordado }: OpcionesHogar): AvisoMenu[] {
  const visto = (iso: string, hueco: string, celda: HuecoPlan | null) =>
    !acordado || celda?.fijo || hija(hija(acordado.plan, iso), hueco) !== undefined;
  return Object.keys(ahora)
    .filter(iso => iso >= (hoy ?? ''))
    .sort()
    .flatMap(iso =>
      Object.entries(antes[iso] ?? {}).flatMap(([id, celda]) => {
        const hueco = id as HuecoId;
        const cambia = otroPlato(celda, ahora[iso]?.[hueco]) && visto(iso, hueco, celda);
        return cambia ? [{ que: 'menu' as const, iso, hueco }] : [];
      }),
    );
}

/** Merges the home's document into this one, over the keys that this device shares. */
export function fusionarHogar(
  local: Compartible,
  remoto: Record<string, unknown>,
  claves: readonly ClaveCasa[],
  opciones: OpcionesHogar = {},
): FusionHogar {
  const { hoy = '', remotoGana = false, acordado, enviado = {} } = opciones;
  const ctx: Contexto = { S: local, hoy, acordado: acordado ?? {} };
  const hecho: FusionHogar = { cambios: {}, avisos: [], acordado: {} };
  for (const clave of claves) {
    const llega = loQueLlega(clave, remoto[clave]);
    if (llega === undefined) continue;
    const vista = vistaDe(clave, llega, ctx) ?? llega;
    const trato = TRATOS[clave] as Trato<unknown>;
    const unido = acordado
      ? unir(clave, vista, llega, { hoy, remotoGana, acordado, enviado })
      : trato.junta(vista, llega, { hoy, remotoGana });
    const valor = deVuelta(clave, unido, vista, ctx);
    Object.assign(hecho.cambios, { [clave]: mismo(valor, local[clave]) ? local[clave] : valor });
    Object.assign(hecho.acordado, { [clave]: soloLoDeTodos(clave, huellasDe(llega, trato), ctx) });
  }
  if (hecho.cambios.plan) hecho.avisos = avisosDe(local.plan ?? {}, hecho.cambios.plan, opciones);
  return hecho;
}

export interface Subida {
  /** The fields to write, each whole; none when the home knows all of it. */
  datos: Record<string, unknown>;
  /** To be stored as `enviado` before the write, and over `acordado` once it has arrived. */
  huellas: HuellasDeCasa;
}

/** What the home's document, as it was just read and merged, still lacks of this one. */
export function paraLaCasa(
  S: Compartible,
  remoto: Record<string, unknown>,
  hogar: Parameters<typeof clavesDeHogar>[0],
  { hoy = '', acordado = {} }: Pick<OpcionesHogar, 'hoy' | 'acordado'> = {},
): Subida {
  const ctx: Contexto = { S, hoy, acordado };
  const subida: Subida = { datos: {}, huellas: {} };
  for (const clave of clavesDeHogar(hogar)) {
    const llega = loQueLlega(clave, remoto[clave]);
    const vista = vistaDe(clave, llega, ctx);
    const huellas = huellasDe(vista, TRATOS[clave]);
    if (vista === undefined || (llega !== undefined && iguales(huellas, huellasDe(llega, TRATOS[clave]))))
      continue;
    subida.datos[clave] = alSubir(clave, vista, hoy);
    Object.assign(subida.huellas, { [clave]: soloLoDeTodos(clave, huellas, ctx) });
  }
  return subida;
}
