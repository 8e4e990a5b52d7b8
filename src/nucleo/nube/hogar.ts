// The shared home: what it can carry and what it never does, its tiers, its members and who owns a task.

import type { Receta } from '../tipos/comida';
import type { DelHogar, Hogar, Miembro } from '../tipos/hogar';
import type { Perfil } from '../tipos/perfil';
import { cumplesDelHogar, mesaDelHogar, planDelHogar, vehiculosDelHogar } from './hogar/sale';

export type ClaveHogar = keyof DelHogar;
/** A document, as far as a home can carry it; own recipes lend the menu their names, and the profile its diners. */
export type Compartible = Partial<DelHogar> & { recetas?: readonly Receta[]; perfil?: Perfil };

export interface Dominio {
  id: string;
  nombre: string;
  /** On for who has not decided. */
  defecto: boolean;
  que: string;
  claves: readonly ClaveHogar[];
  /** What of the value of one of its keys may leave the device. */
  filtra?: (S: Compartible, clave: ClaveHogar) => unknown;
}

export const DOMINIOS: readonly Dominio[] = [
  {
    id: 'tareas',
    nombre: 'Las tareas de casa',
    defecto: true,
    que: 'Qué toca, qué se ha hecho ya, quién la hizo y de quién es cada cosa',
    claves: ['tareas', 'asignaciones', 'hechasPor', 'reparto'],
  },
  {
    id: 'compra',
    nombre: 'La compra y la despensa',
    defecto: false,
    que: 'La lista del súper y lo que hay en casa',
    claves: ['compra', 'despensa', 'congelador'],
  },
  {
    id: 'menu',
    nombre: 'El menú de la semana',
    defecto: false,
    que: 'Qué se come cada día',
    claves: ['plan', 'semana', 'mesa'],
    filtra: ({ plan = {}, recetas = [], perfil, semana }, clave) => {
      if (clave === 'plan') return planDelHogar(plan, recetas);
      return clave === 'mesa' ? perfil && mesaDelHogar(perfil) : semana;
    },
  },
  {
    id: 'cuidados',
    nombre: 'Plantas, animales y cumpleaños',
    defecto: false,
    que: 'Quién ha regado, quién ha sacado al perro y de quién es el cumpleaños',
    claves: ['plantas', 'mascotas', 'cumples'],
    filtra: (S, clave) => (clave === 'cumples' && S.cumples ? cumplesDelHogar(S.cumples) : S[clave]),
  },
  {
    id: 'bote',
    nombre: 'Los gastos comunes',
    defecto: false,
    que: 'El bote de la casa: quién ha pagado qué y quién le debe cuánto a quién',
    claves: ['bote'],
  },
  {
    id: 'vehiculos',
    nombre: 'Los vehículos de la casa',
    defecto: false,
    que: 'Solo los que marques como de la casa, uno a uno',
    claves: ['vehiculos'],
    filtra: ({ vehiculos }) => vehiculosDelHogar(vehiculos ?? []),
  },
  {
    id: 'ramitas',
    nombre: 'Las ramitas',
    defecto: false,
    que: 'Puntos por hacer más de tu parte, y qué te puedes canjear. Sin rachas ni ranking',
    claves: ['ramitas'],
  },
];

/** What belongs to a person and not to a home: no domain may carry it. */
export const PROHIBIDAS: readonly string[] = [
  ...['fin', 'salud', 'obj', 'perfil', 'supl', 'asistente', 'diario', 'ciclo', 'armario'],
  ...['codigos', 'precios', 'cal', 'gasto', 'compras', 'pesoManual', 'antojos', 'papeles', 'botiquin'],
];

export interface Arranque {
  id: string;
  nombre: string;
  recomendado: boolean;
  que: string;
  dominios: readonly string[];
}

/** With what a new or joined home begins. The twigs have no door but their own switch. */
export const ARRANQUES: readonly Arranque[] = [
  {
    id: 'compra',
    nombre: 'Solo la compra',
    recomendado: false,
    que: 'La lista del súper y lo que hay en casa. Lo demás sigue siendo tuyo.',
    dominios: ['compra'],
  },
  {
    id: 'casa',
    nombre: 'La compra y las tareas',
    recomendado: true,
    que: 'Lo anterior, más qué toca limpiar, qué se ha hecho ya y de quién es cada cosa.',
    dominios: ['compra', 'tareas'],
  },
  {
    id: 'todo',
    nombre: 'Todo lo que se puede compartir',
    recomendado: false,
    que: 'También el menú de la semana, las plantas y los animales, los cumpleaños, el bote y los vehículos que marques.',
    dominios: ['compra', 'tareas', 'menu', 'cuidados', 'bote', 'vehiculos'],
  },
];

type Interruptores = Pick<Hogar, 'dominios'>;

export const dominiosActivos = (
  { dominios }: Interruptores,
  todos: readonly Dominio[] = DOMINIOS,
): Dominio[] =>
  todos.filter(({ id, defecto }) => (Object.hasOwn(dominios, id) ? dominios[id] === true : defecto));

export const comparte = (hogar: Interruptores, dominio: string): boolean =>
  dominiosActivos(hogar).some(({ id }) => id === dominio);

/** The active domains with their keys. Fails over one that would carry what belongs to a person. */
function queLlevan(hogar: Interruptores, todos?: readonly Dominio[]): [Dominio, ClaveHogar][] {
  return dominiosActivos(hogar, todos).flatMap(dominio =>
    dominio.claves.map((clave): [Dominio, ClaveHogar] => {
      if (PROHIBIDAS.includes(clave))
        throw new Error(`el dominio «${dominio.id}» quiere subir «${clave}», que no sale del móvil`);
      return [dominio, clave];
    }),
  );
}

/** The keys of the document that this device shares. */
export const clavesDeHogar = (hogar: Interruptores, todos?: readonly Dominio[]): ClaveHogar[] => [
  ...new Set(queLlevan(hogar, todos).map(([, clave]) => clave)),
];

const sale = ({ filtra }: Dominio, S: Compartible, clave: ClaveHogar): unknown =>
  filtra ? filtra(S, clave) : S[clave];

/** What of a slice may leave this device for the home. */
export function loQueSale(S: Compartible, clave: ClaveHogar): unknown {
  const dominio = DOMINIOS.find(({ claves }) => claves.includes(clave));
  return dominio && sale(dominio, S, clave);
}

/** What this device shares of its document, as it may leave it. */
export const paraSubir = (
  S: Compartible,
  hogar: Interruptores,
  todos?: readonly Dominio[],
): Record<string, unknown> =>
  Object.fromEntries(
    queLlevan(hogar, todos).map(([dominio, clave]) => [clave, sale(dominio, S, clave) ?? null]),
  );

/** The switches of a way to begin; null when there is no such way. */
export function dominiosDeArranque(id: string): Record<string, boolean> | null {
  const arranque = ARRANQUES.find(a => a.id === id);
  return arranque ? Object.fromEntries(DOMINIOS.map(({ id }) => [id, arranque.dominios.includes(id)])) : null;
}

export type Escalon = 'solo' | 'pareja' | 'piso';

/** From the members, or from how many they are. */
export function escalon(miembros: readonly unknown[] | number): Escalon {
  const cuantos = typeof miembros === 'number' ? miembros : miembros.length;
  if (cuantos >= 3) return 'piso';
  return cuantos === 2 ? 'pareja' : 'solo';
}

/**
 * The owner that stands for the whole home. A task that somebody had is given back to all with this value, not by
 * dropping its entry: the other phones cannot tell a missing one from one that they have yet to send.
 */
export const DE_TODOS = '';
/** How old versions wrote "not me". */
export const OTRO = 'otro';

/** What one calls a member; `yo` is who asks. */
export function nombreDe(
  miembros: readonly Pick<Miembro, 'uid' | 'nombre'>[],
  uid: string | null | undefined,
  yo: string | null | undefined,
): string {
  const piso = escalon(miembros) === 'piso';
  if (!uid) return piso ? 'de la casa' : 'de los dos';
  if (uid === yo) return 'tú';
  if (!piso) return 'la otra persona';
  return miembros.find(m => m.uid === uid)?.nombre || 'alguien de la casa';
}

/** What nobody owns is everybody's. */
export const esMia = (asignacion: string | null | undefined, uid: string | null | undefined): boolean =>
  !asignacion || asignacion === uid;

/** To whom a task goes next: everybody, oneself, the others; those of `orden` in that order. */
export function siguienteDuenio(
  actual: string | null | undefined,
  uid: string,
  uids: readonly string[],
  { orden = [] }: { orden?: readonly string[] } = {},
): string {
  const puesto = (otro: string) => (orden.includes(otro) ? orden.indexOf(otro) : Number.POSITIVE_INFINITY);
  const otros = uids.filter(otro => otro && otro !== uid);
  // Infinity less infinity is no number, and leaves such a pair as it is.
  otros.sort((a, b) => puesto(a) - puesto(b) || 0);
  const vuelta = [DE_TODOS, uid, ...(otros.length ? otros : [OTRO])];
  const duenio = actual === OTRO && otros.length === 1 ? otros[0]! : actual || DE_TODOS;
  // Who has left is in no turn: -1, and everybody is next.
  return vuelta[(vuelta.indexOf(duenio) + 1) % vuelta.length]!;
}
