import { redondeoA } from '../../redondeo';
import type { BuscaProducto, Nutrientes, Producto } from '../../tipos/comida';
import type { Despensa } from '../../tipos/compra';
import { restanDe } from './existencias';

const NUTRIENTES = ['kcal', 'prot', 'carb', 'gras', 'azucar', 'sal', 'fibra'] as const;
type Valores = Partial<Record<keyof Nutrientes, number>>;

/** A millilitre counts as a gram; a piece of unknown weight cannot be weighed. */
function gramosDe(cantidad: number, producto: Producto): number | null {
  if (producto.unidad !== 'ud') return cantidad;
  return producto.peso && producto.peso > 0 ? cantidad * producto.peso : null;
}

/** What an amount of a product feeds, with its weight; null when nothing is known. */
export function aporteDe(
  cantidad: number,
  producto: Producto | null | undefined,
): (Valores & { gramos: number }) | null {
  if (!producto?.nutrientes || !(cantidad > 0)) return null;
  const gramos = gramosDe(cantidad, producto);
  if (gramos === null) return null;
  const valores: Valores = {};
  for (const clave of NUTRIENTES) {
    const cada100 = producto.nutrientes[clave];
    if (cada100 != null) valores[clave] = redondeoA((cada100 * gramos) / 100, 2);
  }
  return Object.keys(valores).length ? { ...valores, gramos } : null;
}

interface NutricionDespensa {
  total: Valores;
  /** Products counted, and those in stock that nothing is known about. */
  con: number;
  sin: number;
  sinDato: string[];
  gramos: number;
  por100: Partial<Record<keyof Nutrientes, number | null>>;
}

export function nutricionDe(
  despensa: Despensa,
  producto: BuscaProducto,
  { ids = Object.keys(despensa) }: { ids?: readonly string[] } = {},
): NutricionDespensa | null {
  const suma: Valores = {};
  const sinDato: string[] = [];
  let con = 0;
  let gramos = 0;
  for (const id of ids) {
    const p = producto(id);
    if (!p) continue;
    const queda = restanDe(despensa[id], p);
    const aporte = aporteDe(queda, p);
    if (!aporte) {
      if (queda > 0) sinDato.push(id);
      continue;
    }
    con++;
    gramos += aporte.gramos;
    for (const clave of NUTRIENTES) {
      const valor = aporte[clave];
      if (valor !== undefined) suma[clave] = (suma[clave] ?? 0) + valor;
    }
  }
  if (!con) return null;

  const total: Valores = {};
  const por100: NutricionDespensa['por100'] = {};
  for (const clave of NUTRIENTES) {
    const valor = suma[clave];
    if (valor === undefined) continue;
    const redondo = redondeoA(valor, 1);
    total[clave] = redondo;
    por100[clave] = gramos > 0 ? redondeoA((redondo / gramos) * 100, 1) : null;
  }
  return { total, con, sin: sinDato.length, sinDato, gramos: Math.round(gramos), por100 };
}

interface Procesado {
  conNova: number;
  ultra: number;
  /** Per cent of the products, and of their weight. */
  pct: number;
  pctPeso: number | null;
}

export function procesadoDe(despensa: Despensa, producto: BuscaProducto): Procesado | null {
  let conNova = 0;
  let ultra = 0;
  let peso = 0;
  let pesoUltra = 0;
  for (const [id, entrada] of Object.entries(despensa)) {
    const p = producto(id);
    if (!p?.nova) continue;
    const gramos = gramosDe(restanDe(entrada, p), p) ?? 0;
    conNova++;
    peso += gramos;
    if (p.nova === 4) {
      ultra++;
      pesoUltra += gramos;
    }
  }
  if (!conNova) return null;
  return {
    conNova,
    ultra,
    pct: redondeoA((ultra / conNova) * 100, 1),
    pctPeso: peso > 0 ? redondeoA((pesoUltra / peso) * 100, 1) : null,
  };
}
