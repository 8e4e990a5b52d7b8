// What comes from the cloud, joined with the document of this moment.

import { presentes } from '../../listas';
import type { Mapa } from '../../mapa';
import type { HuecoId, HuecoPlan, Plan } from '../../tipos/comida';
import type { Movimiento } from '../../tipos/dinero';
import { seQuiso } from '../ambos';
import { estaSuPlato, sinSobrasHuerfanas } from '../fusion/plan';
import { enElMismoAnio } from './anios';
import {
  aplicar,
  type Bloques,
  bloqueDe,
  conLoDesconocido,
  enBloques,
  esDeAnio,
  type Llegada,
} from './bloques';
import { fusionarBloque } from './fusion';
import { conOtrosIds, fundirGemelos, gemelos, type Libro } from './gemelos';

/**
 * For each device, when it made the last of its versions that went into one. It tells whether what comes was made
 * knowing what is here: a cloud that was emptied, or put back to an earlier day, has forgotten some.
 */
export type Linaje = Readonly<Record<string, number>>;
export const contiene = (linaje: Linaje, anterior: Linaje): boolean =>
  Object.entries(anterior).every(([quien, cuando]) => (linaje[quien] ?? 0) >= cuando);
/**
 * The version that `quien` makes now out of those. No two are alike, whatever the clock says: a device that went off may
 * have forgotten that it made one.
 */
export function siguiente(quien: string, ahora: number, ...de: readonly Linaje[]): Linaje {
  const todos: Record<string, number> = {};
  for (const [dispositivo, cuando] of de.flatMap(linaje => Object.entries(linaje)))
    todos[dispositivo] = Math.max(todos[dispositivo] ?? 0, cuando);
  return { ...todos, [quien]: Math.max((todos[quien] ?? 0) + 1, ahora) };
}

/** The slices whose records name the ledger's. */
const CON_DINERO = ['fin', 'papeles', 'compras', 'vehiculos', 'plan'];

/** What the ledger holds in those pieces. */
const libroDe = (bloques: Readonly<Record<string, Mapa | undefined>>): Libro => {
  const llenos = Object.entries(bloques).map(([bloque, valor]) => [bloque, valor ?? {}]);
  return aplicar({} as { fin?: Libro }, Object.fromEntries(llenos)).fin ?? {};
};

/** The document with the cloud's ids for the records that both have, and the movements among them, by piece. */
function conIdsDeLaNube(S: Mapa, llegan: Readonly<Record<string, Llegada>>): [Mapa, Bloques] {
  const bloques = enBloques(S);
  // The pieces that did not come hold no news of either side.
  const libro = (de: (bloque: string) => Mapa | undefined) =>
    libroDe(Object.fromEntries(Object.keys(llegan).map(bloque => [bloque, de(bloque)])));
  const aqui = libro(bloque => bloques[bloque]);
  const alli = libro(bloque => llegan[bloque]?.valor);
  const antes = libro(bloque => llegan[bloque]?.base);
  const cuentas = [...presentes((S.fin as Libro | undefined)?.cuentas), ...presentes(alli.cuentas)];
  const ids = gemelos(aqui, alli, antes, cuentas);
  if (!ids.size) return [S, {}];

  const nuevo = { ...S };
  for (const clave of CON_DINERO) if (clave in nuevo) nuevo[clave] = conOtrosIds(nuevo[clave], ids);
  const fin = nuevo.fin as Libro;
  const deAlli = presentes(alli.movimientos);
  nuevo.fin = { ...fin, movimientos: fundirGemelos(presentes(fin.movimientos), deAlli, ids) };
  const deLaNube = new Set(ids.values());
  const deAmbos: Movimiento[] = deAlli.filter(({ id }) => deLaNube.has(id));
  return [nuevo, enBloques({ fin: { movimientos: deAmbos } })];
}

/**
 * Each device plans a new week by itself. Where two have done so apart, this one's proposals count as known to both: else
 * the phone that woke last would change everybody's menu.
 */
function conPropuestas(base: Mapa, aqui: Mapa, alli: Mapa): Mapa {
  const [planAntes = {}, planAqui = {}, planAlli = {}] = [base, aqui, alli].map(
    ({ plan }) => plan as Plan | undefined,
  );
  const plan = { ...planAntes };
  for (const [iso, dia] of Object.entries(planAqui))
    for (const [id, celdaAqui] of Object.entries(dia)) {
      const hueco = id as HuecoId;
      const celdaAlli = planAlli[iso]?.[hueco];
      const esNueva = planAntes[iso]?.[hueco] === undefined;
      if (esNueva && celdaAlli && !seQuiso(celdaAlli) && !seQuiso(celdaAqui))
        plan[iso] = { ...plan[iso], [hueco]: celdaAqui };
    }
  return { ...base, plan };
}

/** Where both have touched the plan, one may have dropped a dish and the other kept its leftovers. */
function sinHuerfanas(unido: Mapa, versiones: readonly (Mapa | undefined)[]): Mapa {
  const planes = versiones.flatMap(version => (version?.plan ? [version.plan as Plan] : []));
  const plan = unido.plan as Plan | undefined;
  if (!plan || planes.includes(plan)) return unido;
  const loHabia = (sobra: HuecoPlan) => planes.some(uno => estaSuPlato(uno, sobra));
  return { ...unido, plan: sinSobrasHuerfanas(plan, loHabia) };
}

/** What counts as known to both: the last version, and what each has made by itself and is the same. */
function conocido(
  bloque: string,
  aqui: Mapa | undefined,
  { valor, base }: Llegada,
  deAmbos: Mapa | undefined,
): Mapa | undefined {
  if (base && aqui && bloque === bloqueDe('plan')) return conPropuestas(base, aqui, valor);
  if (!deAmbos || !esDeAnio(bloque)) return base;
  return { lista: [...presentes((base?.lista ?? []) as unknown[]), ...(deAmbos.lista as unknown[])] };
}

/** The document with all that in it, and the places where both had changed the same. */
export function unir<T extends object>(
  doc: T,
  vienen: Readonly<Record<string, Llegada>>,
): { S: T; conflictos: string[] } {
  const [S, llegan] = enElMismoAnio(doc as Mapa, vienen);
  const hayDinero = Object.keys(llegan).some(bloque => bloque === 'dinero' || esDeAnio(bloque));
  const [conSusIds, deAmbos] = hayDinero ? conIdsDeLaNube(S, llegan) : [S, {}];
  const bloques = enBloques(conSusIds);
  const conflictos: string[] = [];
  const unidos: Bloques = {};
  for (const [bloque, llega] of Object.entries(llegan)) {
    const aqui = enviable(bloque, bloques[bloque], llega.base);
    const base = conocido(bloque, aqui, llega, deAmbos[bloque]);
    const gana = !llega.base || llega.posterior ? 'remoto' : 'local';
    const unido = fusionarBloque(base, aqui, llega.valor, { gana });
    if (unido.valor) unidos[bloque] = sinHuerfanas(unido.valor, [aqui, llega.valor]);
    conflictos.push(...unido.conflictos.map(ruta => `${bloque}:${ruta}`));
  }
  return { S: aplicar(conSusIds, unidos) as T, conflictos };
}

/**
 * A piece as this device has it, to be compared with the last version that it knows: a year without movements is an
 * empty one, and what only a newer app understands stays.
 */
export function enviable(bloque: string, aqui: Mapa | undefined, visto: Mapa | undefined): Mapa | undefined {
  if (!visto) return aqui;
  return conLoDesconocido(bloque, aqui ?? (esDeAnio(bloque) ? { lista: [] } : {}), visto);
}
