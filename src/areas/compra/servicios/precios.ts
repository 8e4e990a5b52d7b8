import { D, memoPintado, modulo, producto, receta, S } from '../../../cascara';
import * as precios from '../../../nucleo/compra/precios';
import { hoyISO } from '../../../nucleo/fechas';
import { enEuros } from '../../../nucleo/formato';
import type { Html } from '../../../nucleo/html';
import { diasDelMes } from '../../../nucleo/meses';
import type { Receta } from '../../../nucleo/tipos/comida';
import type { LineaCompra, PreciosPropios } from '../../../nucleo/tipos/compra';
import type { Movimiento } from '../../../nucleo/tipos/dinero';
import { lunesVista } from '../../comida/servicios';
import { tengoEnCasa } from '../../despensa/servicios';
import { catsGasto, movimientos } from '../../finanzas/servicios';

/** The money subcategories that count as supermarket and as eating out. */
export const SUBS_SUPER: readonly string[] = ['super'];
export const SUBS_FUERA: readonly string[] = ['restaurante', 'domicilio'];
/** The money category whose monthly budget is the one for food. */
export const CAT_COMIDA = 'comida';

/** Euros as a price reads: no cents from a hundred on. */
export const eur = (euros: number): Html => enEuros(euros, Math.abs(euros) < 100 ? 2 : 0);

export const mios = (): PreciosPropios => (S.precios ??= {});
export const fuentesPrecio = (): precios.FuentesPrecio => ({
  deFuera: D.precios?.precios ?? {},
  mios: mios(),
});

/** Euros for one package: the user's own price, else the indicative one; null when there is none. */
export const precioPara = (id: string | null | undefined) => precios.precioDe(id, fuentesPrecio());
/** The only writer of own prices. The caller saves. */
export const apuntarPrecio = (id: string, precio: number, tienda: string | null) =>
  precios.apuntarPrecio(mios(), id, precio, tienda, hoyISO());
/** The shop where the user's own recent prices make a product clearly cheaper. */
export const masBarataDe = (id: string) => precios.masBarataDe(id, { mios: mios(), hoy: hoyISO() });

/** Euros of one portion; null when too little of the recipe has a price. Kept until the next change. */
export function costeRacion(plato: Receta): number | null {
  const costes = memoPintado('coste-racion', () => new Map<string, number | null>());
  let coste = costes.get(plato.id);
  if (coste === undefined) {
    coste = precios.costeDeReceta(plato, { producto, precioPara });
    costes.set(plato.id, coste);
  }
  return coste;
}

/** What the menu of a week takes, and how much of that is at home already. */
export const costeSemana = (lunes = lunesVista()): precios.CostePlan =>
  precios.costeDelPlan({ lunes, plan: S.plan, receta, producto, precioPara, tengo: tengoEnCasa });

/** A list line that knows the package size of its product. */
export const conFormato = (linea: LineaCompra): LineaCompra & { formatoProducto: number } => ({
  ...linea,
  formatoProducto: linea.p ? producto(linea.p).formato || 1 : 1,
});
/** What lines cost, those of the list by default. */
export const costeLista = (soloPendientes = true, lineas: readonly LineaCompra[] = S.compra) =>
  precios.costeDeLineas(lineas.filter(l => !soloPendientes || !l.hecho).map(conFormato), precioPara);

/** Euros spent on the shopping in the month of a day. */
export const gastoDelMes = (dia = hoyISO()): number => S.gasto?.[precios.claveMes(dia)] ?? 0;

const cuentas = () =>
  memoPintado('acierto', () => {
    const cuadradas = precios.cuadrarCompra(S.compras ?? [], movimientos(), { subs: SUBS_SUPER });
    return { cuadradas, acierto: precios.acierto(cuadradas) };
  });
/** The closed lists with what the bank charged for them, newest first. */
export const compraCuadradas = (): precios.CompraCuadrada[] =>
  modulo('finanzas') ? cuentas().cuadradas : [];
/** How far off the estimates are; null with the money module off or too few closings to tell. */
export const aciertoPrecios = (): precios.Acierto | null => (modulo('finanzas') ? cuentas().acierto : null);

/** How tight the month's food budget is, from 0 to 1; null when nobody asked for it or there is no budget. */
export function aprietoSuper(): number | null {
  const tope = S.fin?.presupuesto?.[CAT_COMIDA];
  if (!S.perfil?.menuPrecio || !modulo('finanzas') || !tope || tope <= 0) return null;
  const hoy = hoyISO();
  const mes = precios.claveMes(hoy);
  const subs =
    catsGasto()
      .find(c => c.id === CAT_COMIDA)
      ?.sub?.map(s => s.id) ?? [];
  const gastado = precios.gastoDelSuper(movimientos(), mes, { subs })?.cents ?? 0;
  return precios.aprieto({ gastado, tope, dia: Number(hoy.slice(8)), diasDelMes: diasDelMes(mes) });
}

/** The one restaurant charge of a day that no meal of the plan has taken; none when there are several. */
export function cargoDeFuera(iso: string): Movimiento | undefined {
  if (!modulo('finanzas')) return undefined;
  const tomados = new Set(
    Object.values(S.plan).flatMap(dia => Object.values(dia ?? {}).map(hueco => hueco?.movId)),
  );
  const cargos = movimientos().filter(
    mv => mv.fecha === iso && mv.cents < 0 && SUBS_FUERA.includes(mv.sub ?? '') && !tomados.has(mv.id),
  );
  return cargos.length === 1 ? cargos[0] : undefined;
}
