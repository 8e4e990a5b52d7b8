// What the screens of one's wealth share: the open positions, and amounts in the currency of each.

import { aDivisa, codigoDivisa, descuadreSinFoto, unidadesVivas } from '../../nucleo/dinero/cartera';
import { cts, ctsCorto, enEuros, esc, pct } from '../../nucleo/formato';
import { type Html, html } from '../../nucleo/html';
import { redondeoA } from '../../nucleo/redondeo';
import type { ClaseActivo, Cotizacion, Posicion } from '../../nucleo/tipos/dinero';
import { clasesActivo, fin } from '../finanzas/servicios';

export const posiciones = (): Posicion[] => fin().posiciones ?? [];
export const abiertas = (): Posicion[] => posiciones().filter(pos => !pos.cerrada);
export const posicionPorId = (id: string | undefined): Posicion | undefined =>
  posiciones().find(pos => pos.id === id);
export const cotiz = (): Record<string, Cotizacion> => fin().cotiz ?? {};
export const hayPrecio = (simbolo: string | null | undefined): boolean =>
  (cotiz()[simbolo ?? '']?.cents ?? null) !== null;
/** Whether all that it lacks to have a value is how many there are. */
export const faltanUnidades = (pos: Posicion): boolean => hayPrecio(pos.simbolo) && unidadesVivas(pos) <= 0;
export const claseDe = (id = 'otro'): Partial<ClaseActivo> & { nombre: string } =>
  clasesActivo().find(clase => clase.id === id) ?? { nombre: id };

/** How a field names the money that it asks for: "€", "USD". */
export const signoDe = (divisa: string | null | undefined): string =>
  codigoDivisa(divisa) === 'EUR' ? '€' : codigoDivisa(divisa);

/** An amount written in euros, under another code where it is not in euros. */
const conCodigo = (importe: Html, divisa: string | null | undefined): Html => {
  const codigo = codigoDivisa(divisa);
  return codigo === 'EUR' ? importe : html`${importe.slice(0, -1) as Html}${esc(codigo)}`;
};
export const importeEn = (cents: number, divisa: string | null | undefined): Html =>
  conCodigo(cts(cents), divisa);

/** A split that nobody noted, told in the money that the position was bought with. */
export const splitQueParece = (pos: Posicion) =>
  descuadreSinFoto(pos, cotiz(), { euros: cents => importeEn(cents, pos.divisa) });

/** The price of one unit, with the decimals that it has; two at least. */
export function precioEn(cents: number, divisa: string | null | undefined): Html {
  const precio = redondeoA(cents / 100, 4);
  const decimales = [2, 3].find(n => redondeoA(precio, n) === precio) ?? 4;
  return conCodigo(enEuros(precio, decimales), divisa);
}

/** What one of so many came to: in whole cents, save for what costs so little that they would hide it. */
export const porUnidad = (cents: number, unidades: number, divisa: string | null | undefined): Html => {
  const precio = cents / unidades;
  return precioEn(precio < 200 ? precio : Math.round(precio), divisa);
};

/** What a position counts in the totals: euros, or its own currency as it stands while the rate is missing. */
export const enTotal = (cents: number, { divisa }: Posicion): Html =>
  conCodigo(ctsCorto(cents), aDivisa(cents, divisa, 'EUR', cotiz()) === null ? divisa : 'EUR');

export const mas = (n: number): Html | false => n > 0 && esc('+');
/** How much it rose or fell: "+3,2 %". */
export const subida = (parte: number): Html => pct(parte, 1, { signo: true });
export const tono = (n: number): Html => esc(n > 0 ? 'entra' : n < 0 ? 'sale' : '');
export const pastilla = (n: number, texto: Html): Html =>
  html`<span class="pill ${esc(n < 0 ? 'rojo' : 'verde')}">${texto}</span>`;
