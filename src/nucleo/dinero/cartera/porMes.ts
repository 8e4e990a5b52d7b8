// The securities at each month's end, for the long chart of what one owns.

import { type Lista, porIso, presentes, propio } from '../../listas';
import { type Centimos, centimos, type Operacion, type Posicion } from '../../tipos/dinero';
import { enCents, redondea } from '../finanzas/importes';
import type { ValoresPorMes } from '../finanzas/patrimonio';
import { type Cotizaciones, codigoDivisa, enEurosOTalCual, precioDe } from './divisas';
import { cifra, enOrden, enUnidades, sumaUnidades } from './operaciones';

/** `conPrecio`: whether every figure of the month came from a real price, none from what it cost. */
type ValoresDeCartera = ValoresPorMes & { conPrecio: Record<string, boolean> };

interface Precio {
  cents: number;
  moneda: string | null;
  real: boolean;
}

/** What is undated is the oldest. */
const hasta = (fin: string, operaciones: Lista<Operacion>): Operacion[] =>
  presentes(operaciones).filter(({ iso }) => (iso ?? '') <= fin);

/** Today's price in the current month, else the month's last known one, else what the latest purchase paid. */
function precioEn(pos: Posicion, cotizaciones: Cotizaciones, fin: string, esHoy: boolean): Precio | null {
  const cotizacion = pos.simbolo ? propio(cotizaciones, pos.simbolo) : undefined;
  const punto = presentes(cotizacion?.historico)
    .filter(({ iso }) => iso <= fin)
    .sort(porIso)
    .at(-1);
  const cents = (esHoy && cotizacion?.cents) || punto?.cents;
  if (cotizacion && cents) return { ...precioDe(cents, cotizacion.moneda), real: true };
  const compra = enOrden(hasta(fin, pos.lotes)).at(-1);
  if (!compra) return null;
  const pagado =
    compra.importeCents != null && cifra(compra.unidades)
      ? enCents(compra.importeCents) / compra.unidades
      : cifra(compra.precioCents);
  return pagado ? { cents: pagado, moneda: null, real: false } : null;
}

export function valoresPorMes(
  posiciones: Lista<Posicion>,
  cotizaciones: Cotizaciones,
  meses: readonly string[],
  { hoyMes = null }: { hoyMes?: string | null } = {},
): ValoresDeCartera {
  const porMes: Record<string, Record<string, Centimos>> = Object.fromEntries(meses.map(mes => [mes, {}]));
  const conPrecio = Object.fromEntries(meses.map(mes => [mes, true]));
  const clases = new Set<string>();
  for (const pos of presentes(posiciones)) {
    if (pos.cerrada || !pos.lotes?.some(({ iso }) => iso)) continue;
    const clase = pos.clase ?? 'otro';
    const divisa = codigoDivisa(pos.divisa);
    for (const mes of meses) {
      const fin = `${mes}-31`;
      const unidades = enUnidades(sumaUnidades(hasta(fin, pos.lotes)) - sumaUnidades(hasta(fin, pos.ventas)));
      const precio = unidades > 0 ? precioEn(pos, cotizaciones, fin, mes === hoyMes) : null;
      if (!precio) continue;
      const valor = enEurosOTalCual(redondea(unidades * precio.cents), precio.moneda ?? divisa, cotizaciones);
      const porClase = porMes[mes]!;
      porClase[clase] = centimos((porClase[clase] ?? 0) + valor);
      clases.add(clase);
      if (!precio.real) conPrecio[mes] = false;
    }
  }
  return { porMes, clases: [...clases], conPrecio };
}
