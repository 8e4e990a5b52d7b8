// How many units a position holds, and what those still held cost: first in, first out.

import { type Lista, presentes } from '../../listas';
import { compara } from '../../orden';
import { redondeoA } from '../../redondeo';
import { type Centimos, centimos, type Operacion, type Posicion } from '../../tipos/dinero';
import { enCents, redondea, suma } from '../finanzas/importes';

export const cifra = (valor: unknown): number => Number(valor) || 0;
export const enUnidades = (n: number): number => redondeoA(n, 8);

/** Statements give the amount and not the price, so a stored price is a rounded quotient: the amount wins. */
export const importeDe = (o: Operacion): Centimos =>
  o.importeCents == null
    ? centimos(redondea(cifra(o.unidades) * cifra(o.precioCents)))
    : enCents(o.importeCents);

export const costeLote = (lote: Operacion): Centimos =>
  centimos(importeDe(lote) + enCents(lote.comisionCents));
export const netoVenta = (venta: Operacion): Centimos =>
  centimos(importeDe(venta) - enCents(venta.comisionCents));

export const sumaUnidades = (operaciones: Lista<Operacion>): number =>
  presentes(operaciones).reduce((total, o) => total + cifra(o.unidades), 0);

/** Undated operations are the oldest holdings; equal dates keep their order. */
export const enOrden = (operaciones: Lista<Operacion>): Operacion[] =>
  presentes(operaciones).sort((a, b) => compara(a.iso ?? '', b.iso ?? ''));

const compradoMenosVendido = ({ lotes, ventas }: Pick<Posicion, 'lotes' | 'ventas'>): number =>
  enUnidades(sumaUnidades(lotes) - sumaUnidades(ventas));

export const hayOperaciones = ({ lotes, ventas }: Posicion): boolean =>
  presentes(lotes).length + presentes(ventas).length > 0;

export const unidadesDe = (pos: Posicion): number =>
  hayOperaciones(pos) ? compradoMenosVendido(pos) : cifra(pos.unidades);

/** What a position is worth that nobody has told any purchase of; null once there is one. */
export const valorSinCompras = (pos: Posicion): Centimos | null =>
  hayOperaciones(pos) || cifra(pos.unidades) ? null : pos.cents || null;

/**
 * What one more purchase changes. The value that was known before any is that of this one or, `aparte`, of earlier ones:
 * those stand as one without a day, at the same price, so that value, cost and units speak of the same.
 */
export function conCompra(pos: Posicion, compra: Operacion, { aparte = false } = {}): Partial<Posicion> {
  const habia = valorSinCompras(pos);
  const lotes = [...presentes(pos.lotes), compra];
  const nueva = despuesDeVisto(pos, compra);
  if (!habia) return { lotes };
  if (!aparte) return { lotes, ...(nueva && { visto: compra.iso! }) };
  const { precioCents } = compra;
  const previa = { iso: null, unidades: enUnidades(habia / precioCents), precioCents, importeCents: habia };
  return {
    lotes: [previa, ...lotes],
    ...(!nueva && { cents: centimos(habia + importeDe(compra)) }),
  };
}

/** Whether the position's known value, or the broker's figure, is older than that operation. */
export const despuesDeVisto = ({ visto }: Posicion, { iso }: Operacion): boolean =>
  !!visto && (iso ?? '') > visto.slice(0, 10);

/** Units bought minus sold up to the day of the broker's figure, and after it. */
export function alrededorDeVisto(pos: Posicion): { hasta: number; despues: number } {
  const son = (despues: boolean) => (o: Operacion) => despuesDeVisto(pos, o) === despues;
  const neto = (despues: boolean) =>
    compradoMenosVendido({
      lotes: presentes(pos.lotes).filter(son(despues)),
      ventas: presentes(pos.ventas).filter(son(despues)),
    });
  return { hasta: neto(false), despues: neto(true) };
}

/** The units that give the value: those that the broker declares, with what was bought or sold since. */
export function unidadesVivas(pos: Posicion): number {
  const broker = cifra(pos.unidades);
  return broker > 0 ? Math.max(0, enUnidades(broker + alrededorDeVisto(pos).despues)) : unidadesDe(pos);
}

/** The purchases still held once the sales, whatever their dates, have taken the oldest ones. */
export function lotesVivos(pos: Posicion): Operacion[] {
  let quedan = sumaUnidades(pos.ventas);
  const vivos: Operacion[] = [];
  for (const lote of enOrden(pos.lotes)) {
    const delLote = cifra(lote.unidades);
    if (quedan <= 0) vivos.push(lote);
    else if (quedan >= delLote) quedan = enUnidades(quedan - delLote);
    else {
      const unidades = enUnidades(delLote - quedan);
      const parte = (cents: unknown) => centimos(redondea((cifra(cents) * unidades) / delLote));
      vivos.push({
        ...lote,
        unidades,
        comisionCents: parte(lote.comisionCents),
        ...(lote.importeCents != null && { importeCents: parte(lote.importeCents) }),
      });
      quedan = 0;
    }
  }
  return vivos;
}

interface CosteMedio {
  unidades: number;
  costeCents: Centimos;
  /** Commissions included; null when nothing is held. */
  medioCents: Centimos | null;
}
export function costeMedio(pos: Posicion): CosteMedio {
  const vivos = lotesVivos(pos);
  const unidades = enUnidades(sumaUnidades(vivos));
  const costeCents = suma(vivos, costeLote);
  return {
    unidades,
    costeCents,
    medioCents: unidades > 0 ? centimos(redondea(costeCents / unidades)) : null,
  };
}

/** What the sales brought in over the cost of what they consumed. */
export function realizado(pos: Posicion): Centimos {
  const lotes = enOrden(pos.lotes);
  let i = 0;
  let quedan = cifra(lotes[0]?.unidades);
  let total = 0;
  for (const venta of enOrden(pos.ventas)) {
    let faltan = cifra(venta.unidades);
    let coste = 0;
    for (let lote = lotes[i]; faltan > 0 && lote; lote = lotes[i]) {
      const tomadas = Math.min(faltan, quedan);
      coste += redondea((costeLote(lote) * tomadas) / (cifra(lote.unidades) || 1));
      faltan = enUnidades(faltan - tomadas);
      quedan = enUnidades(quedan - tomadas);
      if (quedan <= 0) quedan = cifra(lotes[++i]?.unidades);
    }
    total += netoVenta(venta) - coste;
  }
  return centimos(total);
}
