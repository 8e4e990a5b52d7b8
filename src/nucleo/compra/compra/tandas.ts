// The list is bought on several days. What is needed goes to the shop that reaches it in time; what would
// spoil waits for a later one, or is bought frozen.

import { NO_CADUCA, seEstropea } from '../../comida/caducidad';
import { sumaDias } from '../../fechas';
import { compara } from '../../orden';
import { paquetesPara, redondeoA } from '../../redondeo';
import type { BuscaProducto, Producto } from '../../tipos/comida';
import type { AmpliacionCompra, LineaCalculada, LineaCompra } from '../../tipos/compra';
import { formatoDe, tengoDe } from '../despensa/existencias';
import { type EnCasa, sinCubrir } from './enCasa';
import { lineaPara, loQueFalta, marcaDe, paraDe, pendienteDe } from './lineas';
import type { Necesidades, Uso } from './necesidades';

export interface Tanda {
  /** The shopping day. */
  compra: string;
  cant: number;
  usos: string[];
  /** These uses come after it has spoiled. */
  noLlega?: true;
  antes?: number;
  tarde?: true;
}

const ordenados = (dias: readonly string[]): string[] => [...new Set(dias)].sort();
const ultimoHasta = (dias: readonly string[], tope: string): string | undefined =>
  dias.findLast(dia => dia <= tope);

/** Spreads the uses of one product over the shopping days. */
export function repartirEnTandas({
  usos,
  dura,
  diasDeCompra,
  grandes = [],
}: {
  usos: readonly Uso[];
  dura?: number;
  diasDeCompra: readonly string[];
  grandes?: readonly string[];
}): Tanda[] {
  const dias = ordenados(diasDeCompra);
  const primero = dias[0];
  if (!primero) return [];
  const dadas = ordenados(grandes).filter(dia => dias.includes(dia));
  const diasGrandes = dadas.length ? dadas : [primero];

  const destino = ({ iso, antes }: Uso): { compra: string; noLlega?: true; tarde?: true } => {
    if (antes) {
      const aTiempo = ultimoHasta(dias, sumaDias(iso, -antes));
      return aTiempo ? { compra: aTiempo } : { compra: primero, tarde: true };
    }
    const grande = ultimoHasta(diasGrandes, iso);
    if (!dura || dura >= NO_CADUCA) return { compra: grande ?? primero };
    if (grande && sumaDias(grande, dura) >= iso) return { compra: grande };
    const compra = ultimoHasta(dias, iso);
    if (!compra) return { compra: primero };
    return sumaDias(compra, dura) < iso ? { compra, noLlega: true } : { compra };
  };

  const tandas = new Map<string, Tanda>();
  for (const uso of usos) {
    const donde = destino(uso);
    const clave = `${donde.compra} ${donde.noLlega ? 'noLlega' : donde.tarde ? 'tarde' : ''}`;
    let tanda = tandas.get(clave);
    if (!tanda) tandas.set(clave, (tanda = { ...donde, cant: 0, usos: [] }));
    tanda.cant += uso.cant;
    tanda.usos.push(uso.iso);
    if (uso.antes) tanda.antes = Math.max(tanda.antes ?? 0, uso.antes);
  }
  return [...tandas.values()].sort(
    (a, b) => compara(a.compra, b.compra) || Number(!!a.noLlega) - Number(!!b.noLlega),
  );
}

/** What the lines of a home may take into account besides its needs. */
export interface Miramientos {
  previas?: Necesidades;
  /** Whether those who eat that day can eat that product: its frozen twin may carry what the fresh one does not. */
  sirve?: (p: string, iso: string) => boolean;
  /** What a shop leaves over serves the next one. */
  aprovecha?: boolean;
  /** Fresh products that were bought frozen for meals to come. */
  helados?: readonly string[];
  /** What stood on the list before. */
  estaba?: readonly LineaCompra[];
  /** Whether one still shops on that day. */
  seCompraEl?: (dia: string) => boolean;
}

interface Opciones extends EnCasa, Miramientos {
  producto: BuscaProducto;
  compra: readonly LineaCompra[];
  diasDeCompra: readonly string[];
  grandes?: readonly string[];
}

/** What one batch asks for of a product, in its unit and not yet in packages. */
interface Pedido extends Omit<AmpliacionCompra, 'ampliar' | 'para' | 'necesito'> {
  tanda: string;
}
interface Partida {
  pedido: Pedido;
  producto: Producto;
  usos: Uso[];
}

/** Asks for `cant` more of it, for the uses of one more batch. */
function pideTambien(pedido: Pedido, { usos, antes, tarde, noLlega }: Tanda, cant: number): void {
  pedido.cant += cant;
  for (const iso of usos) if (!pedido.hasta || iso > pedido.hasta) pedido.hasta = iso;
  if (antes) pedido.antes = Math.max(pedido.antes ?? 0, antes);
  if (tarde) pedido.tarde = true;
  if (noLlega && !pedido.porFresco) pedido.noLlega = true;
}

/** What was to wait for a later shop still does, if that reaches it in time: passing the menu is not yet going shopping. */
function comoEstaba(
  pedido: Pick<LineaCompra, 'p' | 'porFresco' | 'antes'> & { tanda: string },
  usos: readonly string[],
  { estaba = [], seCompraEl = () => true }: Miramientos,
): string {
  const suyas = estaba.filter(linea => linea.p === pedido.p && marcaDe(linea) === marcaDe(pedido));
  const llega = (dia: string) => usos.every(iso => sumaDias(iso, -(pedido.antes ?? 0)) >= dia);
  const espera = ({ luego, tanda = '' }: LineaCompra) =>
    luego && tanda > pedido.tanda && seCompraEl(tanda) && llega(tanda);
  return (!suyas.some(({ tanda }) => tanda === pedido.tanda) && suyas.find(espera)?.tanda) || pedido.tanda;
}

/** The needs beyond the pantry, each in the batch that reaches it in time: fresh, or frozen where fresh would not last. */
function partidasDe(suma: Necesidades, opciones: Opciones, primero: string): Partida[] {
  const { producto, diasDeCompra, grandes, sirve = () => true, helados = [], ...casa } = opciones;
  const partidas = new Map<string, Partida>();
  const gemelosEnCasa = new Map<string, number>();

  /** What has to be bought of a frozen twin: some may be at home that the menu does not ask for by name. */
  const faltaGemelo = (id: string, gemelo: Producto, cant: number): number => {
    const pedido = (suma[id]?.cant ?? 0) + (casa.previas?.[id]?.cant ?? 0);
    const hay = gemelosEnCasa.get(id) ?? loQueFalta(tengoDe(casa.despensa, id, gemelo), pedido);
    gemelosEnCasa.set(id, Math.max(0, hay - cant));
    return loQueFalta(cant, hay);
  };

  for (const [id, { u, usos }] of Object.entries(suma)) {
    const fresco = producto(id);
    if (!fresco) continue;
    const helado = fresco.congelado;
    // What was bought frozen in its place is there for it, also where fresh would last by now.
    const faltan = sinCubrir(usos, id, fresco, casa).flatMap(uso => {
      if (!helado || !helados.includes(id) || !sirve(helado, uso.iso)) return uso;
      const cant = faltaGemelo(helado, producto(helado)!, uso.cant);
      return cant ? { ...uso, cant } : [];
    });
    for (const tanda of repartirEnTandas({ usos: faltan, dura: fresco.dura, diasDeCompra, grandes })) {
      const gemelo =
        tanda.noLlega && helado && tanda.usos.every(iso => sirve(helado, iso)) ? producto(helado) : null;
      const p = gemelo ? helado! : id;
      const cant = gemelo ? faltaGemelo(p, gemelo, tanda.cant) : tanda.cant;
      if (!cant) continue;

      const porFresco = gemelo ? id : undefined;
      const { antes } = tanda;
      const suDia = { p, porFresco, antes, tanda: gemelo ? primero : tanda.compra };
      const dia = comoEstaba(suDia, tanda.usos, opciones);
      const clave = `${p} ${dia} ${marcaDe(suDia)}`;
      let partida = partidas.get(clave);
      if (!partida) {
        const pedido = { p, u, tanda: dia, cant: 0, ...(porFresco && { porFresco }) };
        partidas.set(clave, (partida = { pedido, producto: gemelo ?? fresco, usos: [] }));
      }
      partida.usos.push(...faltan.filter(uso => tanda.usos.includes(uso.iso)));
      pideTambien(partida.pedido, tanda, cant);
    }
  }
  return [...partidas.values()];
}

/** What an earlier shop leaves of its packages, and until when it keeps. */
interface Resto {
  cant: number;
  vence: string;
}

/** How much of some uses it still reaches. */
function delResto(resto: Resto | undefined, usos: readonly Uso[], pedido: number): number {
  if (!resto) return 0;
  const aTiempo = usos.filter(({ iso }) => iso <= resto.vence).reduce((suma, { cant }) => suma + cant, 0);
  return Math.min(resto.cant, aTiempo, pedido);
}

/** The lines that the needs ask for beyond the pantry, each in its batch and in whole packages. */
export function lineasEnTandas(suma: Necesidades, opciones: Opciones): LineaCalculada[] {
  const { compra, aprovecha, hoy } = opciones;
  const [primero = hoy] = ordenados(opciones.diasDeCompra);
  const lineas: LineaCalculada[] = [];
  const cogidas = new Set<LineaCompra>();
  const restos = new Map<string, Resto>();
  for (const { pedido, producto, usos } of partidasDe(suma, opciones, primero)) {
    const formato = formatoDe(producto);
    let paquetes = paquetesPara(pedido.cant, formato);
    if (aprovecha && !pedido.antes) {
      const resto = restos.get(pedido.p);
      const cogido = delResto(resto, usos, pedido.cant);
      pedido.cant = loQueFalta(pedido.cant, cogido);
      if (resto && !pedido.cant) {
        resto.cant -= cogido;
        continue;
      }
      paquetes = paquetesPara(pedido.cant, formato);
      const sobra = Math.max(0, paquetes * formato - pedido.cant);
      restos.set(pedido.p, { cant: sobra, vence: sumaDias(pedido.tanda, producto.dura ?? NO_CADUCA) });
    }
    if (!paquetes) continue;
    const pendiente = pendienteDe(compra, pedido, { valeSinTanda: pedido.tanda === primero });
    const libre = pendiente && !cogidas.has(pendiente) ? pendiente : undefined;
    if (libre) cogidas.add(libre);
    const calculo = {
      ...pedido,
      cant: paquetes * formato,
      necesito: redondeoA(pedido.cant, 1),
      para: paraDe(usos),
    };
    const linea = lineaPara(calculo, producto, libre);
    if (linea) lineas.push(linea);
  }
  return lineas;
}

/**
 * The first day on which something fresh would have spoiled, bought on the last of `dias` before it; null when
 * all lasts.
 */
export function diaDeFresco({
  suma,
  producto,
  primera,
  dias,
  ...casa
}: EnCasa & { suma: Necesidades; producto: BuscaProducto; primera?: string; dias?: readonly string[] }):
  | string
  | null {
  const compras = dias ?? [primera ?? casa.hoy];
  let dia: string | null = null;
  for (const [id, { usos }] of Object.entries(suma)) {
    const prod = producto(id);
    if (!prod || !seEstropea(prod)) continue;
    const aguanta = (iso: string) => sumaDias(ultimoHasta(compras, iso) ?? compras[0]!, prod.dura!);
    const uso = sinCubrir(usos, id, prod, casa).find(u => !u.antes && u.iso > aguanta(u.iso));
    if (uso && (!dia || uso.iso < dia)) dia = uso.iso;
  }
  return dia;
}

export interface GrupoTanda {
  /** The empty text for lines without a batch. */
  tanda: string;
  lineas: LineaCompra[];
}

/** The list by shopping day; lines without one go first in the first of them. */
export function agrupaPorTandas(lineas: readonly LineaCompra[]): GrupoTanda[] {
  const dias = [...new Set(lineas.flatMap(l => l.tanda || []))].sort();
  const de = (tanda: string) => lineas.filter(l => (l.tanda ?? '') === tanda);
  const sueltas = de('');
  if (!dias.length) return sueltas.length ? [{ tanda: '', lineas: sueltas }] : [];
  return dias.map((tanda, i) => ({ tanda, lineas: i === 0 ? [...sueltas, ...de(tanda)] : de(tanda) }));
}
