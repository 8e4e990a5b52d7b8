// What a document of the broker adds to a portfolio that knows something already.

import { apuntarSocietaria, unidadesDe, unidadesVivas } from '../../dinero/cartera';
import { type Lista, porClave, porIso, presentes } from '../../listas';
import { compara } from '../../orden';
import type { Operacion, Posicion, Renta, Societaria } from '../../tipos/dinero';
import { factorDeSplit } from './csv';
import type { FotoBroker } from './foto';
import type { PosicionLeida } from './posiciones';
import type { LecturaOperaciones } from './tipos';

/** The payments of both, each once: a stored one takes in one that was read on its day with its amount. */
export function fundirRentas(viejas: Lista<Renta>, nuevas: Lista<Renta>): Renta[] {
  const clave = ({ iso, cents }: Renta) => `${iso}|${cents}`;
  const guardadas = presentes(viejas);
  const libres = porClave(guardadas, clave);
  return [...guardadas, ...presentes(nuevas).filter(renta => !libres.get(clave(renta))?.pop())].sort(porIso);
}

export interface Dias {
  desde: string;
  hasta: string;
}

/** The days that a document speaks of. */
export function diasDe({ operaciones, otros }: LecturaOperaciones): Dias {
  const dias = [...operaciones, ...otros].map(o => o.fecha).sort(compara);
  return { desde: dias[0] ?? '', hasta: dias.at(-1) ?? '' };
}

type Operaciones = Pick<Posicion, 'lotes' | 'ventas'>;
/** What was bought and sold, in the units that a split made of it. */
function partida({ lotes, ventas }: Operaciones, split: Pick<Societaria, 'iso' | 'factor'>): Operaciones {
  const hecho = apuntarSocietaria({ id: '', nombre: '', lotes, ventas }, split);
  return hecho ? { lotes: hecho.lotes, ventas: hecho.ventas } : { lotes, ventas };
}

export interface PosicionJunta extends PosicionLeida {
  /** Those noted before, each by the factor that it turns out to have. */
  splits: Societaria[];
}

/**
 * A position as it stands once its document is in. Of the days of the document only the document tells; the splits
 * that were noted before apply to what it brings too, since it prints the units of each day. The broker's file tells
 * how many units a split added: purchases from before it that come to be known later change by how much it multiplied.
 */
export function conLoGuardado(
  leida: PosicionLeida,
  guardada: Posicion | undefined,
  societarias: Lista<Societaria>,
  { desde, hasta }: Dias,
): PosicionJunta {
  const deSusDias = (o: Operacion) => !o.iso || (o.iso >= desde && o.iso <= hasta);
  const splits = presentes(societarias)
    .filter(s => s.posId === guardada?.id)
    .sort(porIso);
  let fresca: Operaciones = leida;
  for (const split of splits) fresca = partida(fresca, split);
  const junta = (campo: 'lotes' | 'ventas') =>
    [
      ...presentes(guardada?.[campo]).filter(o => !deSusDias(o)),
      ...presentes(fresca[campo]).map(o => ({ ...o, deDoc: true })),
    ].sort((a, b) => compara(a.iso ?? '', b.iso ?? '')) as PosicionLeida['lotes'];
  const pos: PosicionJunta = { ...leida, lotes: junta('lotes'), ventas: junta('ventas'), splits: [] };
  for (const [i, split] of splits.entries()) {
    const { iso, factor: antes, extra = 0 } = split;
    // All that is noted from before that day is in the units that this split and the later ones made.
    const unidadesExtra = splits.slice(i).reduce((unidades, s) => unidades * s.factor, extra);
    const segun = (una: Operaciones) => factorDeSplit(una, { fecha: iso, unidadesExtra });
    // Whoever has taken a purchase off since then keeps the factor.
    const factor = (guardada && segun(guardada) === antes && segun(pos)) || antes;
    if (factor !== antes) Object.assign(pos, partida(pos, { iso, factor: factor / antes }));
    pos.splits.push({ ...split, factor });
  }
  return pos;
}

const operacionesDe = (pos: Posicion): Operacion[] => [...presentes(pos.lotes), ...presentes(pos.ventas)];
const ultimaDe = (pos: Posicion): string =>
  operacionesDe(pos).reduce((ultima, { iso }) => (iso && iso > ultima ? iso : ultima), '');

/** Nothing is left of it: the latest word has the broker's own figure, or what was bought and sold since. */
export function vendida(pos: Posicion): boolean {
  if (pos.unidades === 0 && (pos.visto ?? '') >= ultimaDe(pos)) return true;
  if (!operacionesDe(pos).length) return false;
  return pos.unidades ? unidadesVivas(pos) <= 0 : unidadesDe(pos) === 0;
}

/** The open positions that the broker held, and that a later snapshot, read whole, does not list. */
export function noListadas(
  posiciones: readonly Posicion[],
  { posiciones: listadas, fecha, cuadra }: Pick<FotoBroker, 'posiciones' | 'fecha' | 'cuadra'>,
): Posicion[] {
  if (!cuadra || !fecha) return [];
  const isins = new Set(listadas.map(p => p.isin));
  return posiciones.filter(
    pos =>
      pos.isin &&
      !pos.cerrada &&
      !isins.has(pos.isin) &&
      (pos.unidades != null || operacionesDe(pos).some(o => o.deDoc)) &&
      [ultimaDe(pos), pos.visto ?? ''].every(dia => dia <= fecha),
  );
}
