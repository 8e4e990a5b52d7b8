import type { BuscaProducto, Producto, Receta } from '../tipos/comida';

const A_FAVOR = 8;
const EN_CONTRA = 6;
export const TOPE_TEMPORADA = 24;

/** Whether it is in season that month; null when it has no calendar, which is never "out of season". */
export function enTemporada(producto: Producto | null | undefined, mes: number): boolean | null {
  return producto?.meses?.length ? producto.meses.includes(mes) : null;
}

interface CtxTemporada {
  mes?: number | null;
  producto?: BuscaProducto | null;
}

export function puntosTemporada(receta: Receta, { mes, producto }: CtxTemporada): number {
  if (!mes || !producto) return 0;
  let puntos = 0;
  for (const { p } of receta.ingredientes) {
    const dentro = enTemporada(producto(p), mes);
    if (dentro !== null) puntos += dentro ? A_FAVOR : -EN_CONTRA;
  }
  return Math.max(-TOPE_TEMPORADA, Math.min(TOPE_TEMPORADA, puntos));
}

/** In season this month and not the month before. */
export const entraEsteMes = (producto: Producto, mes: number): boolean =>
  enTemporada(producto, mes) === true && enTemporada(producto, ((mes + 10) % 12) + 1) === false;

/** The products in season, those that have just come in first, then by name. */
export function deTemporada(productos: readonly Producto[], mes: number): Producto[] {
  return productos
    .filter(producto => enTemporada(producto, mes))
    .sort(
      (a, b) =>
        Number(entraEsteMes(b, mes)) - Number(entraEsteMes(a, mes)) || a.nombre.localeCompare(b.nombre, 'es'),
    );
}
