// Joins what two devices did since they last agreed. What only one of them touched follows that one, removals too.

import { esMapa, type Mapa } from '../../mapa';
import { esComida, quienLosDa, seGasta, sinPerdedor, sonOtraComida } from '../ambos';
import { fusionarListas } from './listas';
import { AUSENTE, iguales, type Ruta } from './valores';

export type Lado = 'local' | 'remoto';
export interface Contexto {
  /** Who has the last word where both changed the same. */
  gana?: Lado;
  /** Takes something back: what either side took away is gone, whatever the other has made of it. */
  deshace?: true;
  /** Each side may know already some of what the other has spent since the base: it is not added up. */
  aLaVez?: boolean;
  /** Where both changed the same. */
  conflictos: string[];
}

const campoDe = (de: unknown, clave: string, nada: unknown = AUSENTE): unknown =>
  esMapa(de) && Object.hasOwn(de, clave) && de[clave] !== undefined ? de[clave] : nada;

function fusionarMapas(base: unknown, local: Mapa, remoto: Mapa, ruta: Ruta, ctx: Contexto): Mapa {
  const claves = new Set([...Object.keys(local), ...Object.keys(remoto)]);
  const comoEra = (lado: Mapa, k: string) => iguales(campoDe(base, k), campoDe(lado, k));
  // No record with such fields lies deeper in its slice.
  const dan = quienLosDa((ruta.length < 3 && ruta[0]) || '', local, remoto, comoEra);
  // In a month that nobody has spent in, nothing was spent.
  const nada = seGasta(ruta) && esMapa(base) ? 0 : AUSENTE;
  return Object.fromEntries(
    [...claves].flatMap(k => {
      const [antes, aqui, alli] = [base, local, remoto].map(version => campoDe(version, k, nada));
      const valor = dan.has(k) ? campoDe(dan.get(k), k) : fusionar3(antes, aqui, alli, [...ruta, k], ctx);
      return valor === nada ? [] : [[k, valor]];
    }),
  );
}

/** Nothing; but a day of the menu keeps the meals that the other side has put there since. */
function trasQuitarlo(base: unknown, presente: unknown, ruta: Ruta, ctx: Contexto): unknown {
  const esDiaDelMenu = ruta[0] === 'plan' && ruta.length === 2;
  const queda = esDiaDelMenu && esMapa(presente) ? fusionarMapas(base, {}, presente, ruta, ctx) : {};
  return Object.keys(queda).length ? queda : AUSENTE;
}

/** Joins two versions of a value. `AUSENTE` stands for a missing one, given or returned. */
export function fusionar3(
  base: unknown,
  local: unknown,
  remoto: unknown,
  ruta: Ruta,
  ctx: Contexto,
): unknown {
  if (iguales(local, remoto)) return local;
  if (iguales(base, local)) return remoto;
  if (iguales(base, remoto)) return local;
  if (esMapa(local) && esMapa(remoto)) {
    if (!esComida(ruta) || !sonOtraComida(base, local, remoto))
      return fusionarMapas(base, local, remoto, ruta, ctx);
  } else if (Array.isArray(local) && Array.isArray(remoto)) {
    const juntas = fusionarListas(Array.isArray(base) ? base : [], local, remoto, ruta, (b, l, r, clave) =>
      fusionar3(b, l, r, [...ruta, clave], ctx),
    );
    if (juntas) return juntas;
  }
  // Who takes a dish back wants the one that there was.
  const deLosDos =
    ctx.deshace && esComida(ruta) ? undefined : sinPerdedor(base, local, remoto, ruta, ctx.aLaVez);
  if (deLosDos !== undefined) return deLosDos;
  ctx.conflictos.push(ruta.join('.'));
  if (local === AUSENTE || remoto === AUSENTE) {
    const presente = local === AUSENTE ? remoto : local;
    return ctx.deshace ? trasQuitarlo(base, presente, ruta, ctx) : presente;
  }
  return ctx.gana === 'remoto' ? remoto : local;
}

/** The same for a whole piece, where nothing stands for what is not there. */
export function fusionarBloque(
  base: Mapa | undefined,
  local: Mapa | undefined,
  remoto: Mapa | undefined,
  { gana }: { gana?: Lado } = {},
): { valor: Mapa | undefined; conflictos: string[] } {
  const ctx: Contexto = { gana, conflictos: [] };
  const valor = fusionar3(base ?? AUSENTE, local ?? AUSENTE, remoto ?? AUSENTE, [], ctx);
  return { valor: valor === AUSENTE ? undefined : (valor as Mapa), conflictos: ctx.conflictos };
}
