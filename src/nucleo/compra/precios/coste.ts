import { HUECOS, platosDe } from '../../comida/huecos';
import { cantidadDe } from '../../comida/ingredientes';
import { sumaDias } from '../../fechas';
import { paquetesPara, redondeoA } from '../../redondeo';
import type { BuscaProducto, BuscaReceta, Plan, Receta } from '../../tipos/comida';
import type { LineaCompra } from '../../tipos/compra';
import type { BuscaPrecio } from './precio';

/** A list line that knows the package size of its product. */
type LineaConFormato = Pick<LineaCompra, 'p' | 'cant'> & { formatoProducto?: number };

/** What list lines cost. The price is for a package, and one cannot buy a part of one. */
export function costeDeLineas(
  lineas: readonly LineaConFormato[],
  precioPara: BuscaPrecio,
): { euros: number; contadas: number; sinPrecio: (string | null)[] } {
  let euros = 0;
  let contadas = 0;
  const sinPrecio: (string | null)[] = [];
  for (const { p, cant, formatoProducto = 0 } of lineas) {
    const precio = p ? precioPara(p)?.precio : undefined;
    if (!precio || !(formatoProducto > 0)) {
      sinPrecio.push(p);
      continue;
    }
    euros += precio * Math.max(1, paquetesPara(cant, formatoProducto));
    contadas++;
  }
  return { euros: redondeoA(euros, 2), contadas, sinPrecio };
}

interface Tarifas {
  producto: BuscaProducto;
  precioPara: BuscaPrecio;
}

/** Euros of one unit of a product; null when it cannot be priced. */
function precioUnidad(id: string, { producto, precioPara }: Tarifas): number | null {
  const precio = precioPara(id)?.precio;
  const formato = producto(id)?.formato;
  return precio && formato ? precio / formato : null;
}

export interface CostePlan {
  euros: number;
  /** Products priced, and those without a price. */
  contados: number;
  sin: number;
  /** The part of it that is already at home. */
  enCasa: number;
}

/** What a week's menu takes, counted by the share of each package that it uses. */
export function costeDelPlan({
  lunes,
  plan,
  receta,
  tengo,
  ...tarifas
}: Tarifas & {
  lunes: string;
  plan: Plan;
  receta: BuscaReceta;
  tengo?: (id: string) => number;
}): CostePlan {
  const suma = new Map<string, number>();
  for (let d = 0; d < 7; d++) {
    const dia = plan[sumaDias(lunes, d)];
    for (const hueco of HUECOS) {
      for (const { r, factor, sobra } of platosDe(dia?.[hueco], receta)) {
        if (sobra) continue;
        for (const ing of r.ingredientes) suma.set(ing.p, (suma.get(ing.p) ?? 0) + cantidadDe(ing, factor));
      }
    }
  }
  const coste: CostePlan = { euros: 0, contados: 0, sin: 0, enCasa: 0 };
  for (const [id, cant] of suma) {
    const precio = precioUnidad(id, tarifas);
    if (precio === null) {
      coste.sin++;
      continue;
    }
    coste.contados++;
    coste.euros += precio * cant;
    if (tengo) coste.enCasa += precio * Math.min(cant, tengo(id));
  }
  return { ...coste, euros: redondeoA(coste.euros, 2), enCasa: redondeoA(coste.enCasa, 2) };
}

/** Euros of one portion; null when too little of the recipe has a price. */
export function costeDeReceta(receta: Receta, tarifas: Tarifas): number | null {
  let euros = 0;
  let con = 0;
  for (const ingrediente of receta.ingredientes) {
    const precio = precioUnidad(ingrediente.p, tarifas);
    if (precio === null) continue;
    euros += precio * cantidadDe(ingrediente);
    con++;
  }
  if (!con || receta.ingredientes.length - con > con) return null;
  return redondeoA(euros / (receta.raciones || 1), 2);
}

/** The middle portion cost of the recipes that have one; null when they are too few to compare with. */
export function costeReferencia(
  recetas: readonly Receta[],
  coste: (receta: Receta) => number | null | undefined,
  { minimo = 10 } = {},
): number | null {
  const costes = recetas.flatMap(receta => coste(receta) || []).filter(c => c > 0);
  costes.sort((a, b) => a - b);
  return costes.length < minimo ? null : (costes[Math.floor(costes.length / 2)] ?? null);
}
