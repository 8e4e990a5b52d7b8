// How the pantry words amounts and dates.

import type { Caducidad } from '../../comida/caducidad';
import { fechaClara, sumaDias } from '../../fechas';
import { num } from '../../formato';
import { paquetesPara, redondeoA } from '../../redondeo';
import type { Producto } from '../../tipos/comida';
import { cantidad } from '../compra/texto';
import { FRACCIONES, formatoDe } from './existencias';

type Medido = Pick<Producto, 'unidad' | 'formato'>;

const piezas = (n: number): string => {
  const cuantas = num(n, 1);
  return `${cuantas} ${cuantas === '1' ? 'unidad' : 'unidades'}`;
};

/** "11 unidades", "1,5 kg". */
export const textoQueda = (n: number, { unidad }: Medido): string =>
  unidad === 'ud' ? piezas(n) : cantidad({ cant: n, u: unidad });

/** "11", "1,5 kg". */
export const textoCorto = (n: number, { unidad }: Medido): string =>
  unidad === 'ud' ? num(n, 1) : cantidad({ cant: n, u: unidad });

/** What one tap on ± moves, in words. */
export function textoPaso(paso: number, producto: Medido): string {
  if (producto.unidad === 'ud') return paso === 1 ? 'una unidad' : piezas(paso);
  return paso === formatoDe(producto) / 2 ? 'medio paquete' : cantidad({ cant: paso, u: producto.unidad });
}

export function textoCad(cad: Caducidad | null): string {
  if (!cad) return 'Poner fecha';
  const { dias, vence } = cad;
  if (dias < 0) return `caducó hace ${-dias} d`;
  if (dias === 0) return 'caduca hoy';
  return dias <= 7 ? `caduca en ${dias} d` : fechaClara(vence, sumaDias(vence, -dias));
}

/** What there would be with each fraction of the open package left; the closed ones stay as they are. */
export function quedaria(
  queda: number,
  producto: Medido,
): { cerrados: number; opciones: { texto: string; total: number }[] } {
  const paquete = formatoDe(producto);
  const cerrados = Math.max(0, paquetesPara(queda, paquete) - 1);
  const opciones = FRACCIONES.map(({ parte, texto }) => ({
    texto,
    total: parte && redondeoA((cerrados + parte) * paquete, 3),
  }));
  return { cerrados, opciones };
}
