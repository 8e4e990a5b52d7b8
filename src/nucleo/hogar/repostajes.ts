// Litres, euros and kilometres: the price of a litre, and what a car really burns from one full tank to the next.

import { difDias } from '../fechas';
import { type Lista, porClave, presentes } from '../listas';
import { mesDeISO, mesesHasta } from '../meses';
import { compara } from '../orden';
import { redondeoA } from '../redondeo';
import { type Centimos, centimos, type Movimiento } from '../tipos/dinero';
import type { Repostaje, Vehiculo } from '../tipos/modulos';
import { ritmoEntre } from './vehiculos/hitos';

type ConRepostajes = Pick<Vehiculo, 'repostajes'>;
const cifra = (n: unknown): number => Number(n) || 0;

export const ordenados = ({ repostajes }: ConRepostajes): Repostaje[] =>
  presentes(repostajes)
    .filter(({ fecha }) => fecha)
    .sort((a, b) => compara(a.fecha, b.fecha) || cifra(a.km) - cifra(b.km));

/** Cents a litre. */
export const precioLitro = ({ cents, litros }: Pick<Repostaje, 'cents' | 'litros'>): number | null =>
  cifra(cents) > 0 && cifra(litros) > 0 ? redondeoA(cents / litros, 2) : null;

export interface RepostajeMedido extends Repostaje {
  precio: number | null;
  parcial: boolean;
  /** Of the cycle that this refuel closes. */
  kmTramo: number | null;
  consumo: number | null;
  centsKm: number | null;
  /** Full, with an odometer that did not go beyond the previous full one's. */
  kmDudoso?: boolean;
}

/** What went into the tank since a full one; null once some of it is unknown. */
interface Lleno {
  km: number;
  fecha: string;
  litros: number | null;
  cents: number | null;
}
const mas = (suma: number | null, n: number): number | null => (suma === null || n <= 0 ? null : suma + n);

/** `sinLitros`: the days of charges at a station whose litres nobody remembers. */
export function conConsumo(
  v: ConRepostajes,
  { sinLitros = [] }: { sinLitros?: readonly string[] } = {},
): RepostajeMedido[] {
  let referencia: Lleno | null = null;
  let dudoso: Lleno | null = null;
  return ordenados(v).map(r => {
    const [litros, cents, km] = [cifra(r.litros), cifra(r.cents), cifra(r.km)];
    const medido: RepostajeMedido = {
      ...r,
      precio: precioLitro(r),
      parcial: !r.lleno,
      kmTramo: null,
      consumo: null,
      centsKm: null,
    };
    for (const lleno of [referencia, dudoso])
      if (lleno) {
        lleno.litros = mas(lleno.litros, litros);
        lleno.cents = mas(lleno.cents, cents);
      }
    if (!r.lleno || km <= 0) return medido;

    const aqui: Lleno = { km, fecha: r.fecha, litros: 0, cents: 0 };
    // The odometer went back: either this figure or the reference is a slip, and the next one tells which.
    const desde = [referencia, dudoso].find(lleno => lleno && km > lleno.km);
    if (referencia && !desde) {
      dudoso = aqui;
      return { ...medido, kmDudoso: true };
    }
    if (desde) {
      const tramo = km - desde.km;
      const olvidado = sinLitros.some(dia => dia > desde.fecha && dia <= r.fecha);
      medido.kmTramo = tramo;
      if (desde.litros && !olvidado) medido.consumo = redondeoA((desde.litros / tramo) * 100, 2);
      if (desde.cents && !olvidado) medido.centsKm = redondeoA(desde.cents / tramo, 2);
    }
    referencia = aqui;
    dudoso = null;
    return medido;
  });
}

interface Opciones {
  /** The last ones only; 0 for all. */
  ultimos?: number;
  sinLitros?: readonly string[];
}
const ciclos = (v: ConRepostajes, campo: 'consumo' | 'centsKm', { ultimos = 0, sinLitros }: Opciones) =>
  conConsumo(v, { sinLitros })
    .filter(r => r[campo] !== null)
    .slice(-ultimos)
    .map(r => ({ valor: r[campo]!, km: r.kmTramo! }));

/** By kilometres: a short cycle weighs little. */
function media(lista: readonly { valor: number; km: number }[]): { valor: number; km: number } | null {
  const km = lista.reduce((total, uno) => total + uno.km, 0);
  const valor = lista.reduce((total, uno) => total + uno.valor * uno.km, 0) / km;
  return km ? { valor: redondeoA(valor, 2), km } : null;
}

export function consumoMedio(
  v: ConRepostajes,
  opciones: Opciones = {},
): { consumo: number; km: number; ciclos: number; ultimo: number } | null {
  const medidos = ciclos(v, 'consumo', opciones);
  const medio = media(medidos);
  return (
    medio && { consumo: medio.valor, km: medio.km, ciclos: medidos.length, ultimo: medidos.at(-1)!.valor }
  );
}

export const centsPorKm = (v: ConRepostajes, opciones: Opciones = {}): number | null =>
  media(ciclos(v, 'centsKm', opciones))?.valor ?? null;

export interface PrecioDeDia {
  fecha: string;
  /** Euros a litre. */
  precio: number;
}
export const seriePrecio = (v: ConRepostajes): PrecioDeDia[] =>
  ordenados(v).flatMap(r => {
    const precio = precioLitro(r);
    return precio === null ? [] : [{ fecha: r.fecha, precio: Math.round(precio) / 100 }];
  });

export const serieConsumo = (v: ConRepostajes, opciones: Pick<Opciones, 'sinLitros'> = {}) =>
  conConsumo(v, opciones).flatMap(({ fecha, consumo }) => (consumo === null ? [] : [{ fecha, consumo }]));

export function extremosPrecio(
  v: ConRepostajes,
): { barato: PrecioDeDia; caro: PrecioDeDia; ultimo: PrecioDeDia } | null {
  const serie = seriePrecio(v);
  if (serie.length < 2) return null;
  return {
    barato: serie.reduce((a, b) => (b.precio < a.precio ? b : a)),
    caro: serie.reduce((a, b) => (b.precio >= a.precio ? b : a)),
    ultimo: serie.at(-1)!,
  };
}

export function porMes(
  v: ConRepostajes,
  hasta: string,
  meses = 12,
): { mes: string; cents: Centimos | null; litros: number | null; n: number }[] {
  const repostajes = porClave(ordenados(v), r => mesDeISO(r.fecha));
  return mesesHasta(hasta, meses).map(mes => {
    const delMes = repostajes.get(mes);
    if (!delMes) return { mes, cents: null, litros: null, n: 0 };
    const total = (campo: 'cents' | 'litros') => delMes.reduce((t, r) => t + cifra(r[campo]), 0);
    return { mes, cents: centimos(total('cents')), litros: redondeoA(total('litros'), 2), n: delMes.length };
  });
}

export function kmMesDeRepostajes(v: ConRepostajes): number | null {
  const con = ordenados(v).filter(({ km }) => cifra(km) > 0);
  return ritmoEntre(con.at(-1), con[0]);
}

/** Whether the car has begun to burn more, or less, than it used to. */
export function consumoSeVa(
  v: ConRepostajes,
  { n = 3, umbral = 0.12, sinLitros }: { n?: number; umbral?: number; sinLitros?: readonly string[] } = {},
): { antes: number; ahora: number; pct: number; sube: boolean } | null {
  const serie = ciclos(v, 'consumo', { sinLitros }).map(({ valor }) => valor);
  if (serie.length < 2 * n) return null;
  const de = (lista: readonly number[]) => lista.reduce((a, b) => a + b, 0) / lista.length;
  const [antes, ahora] = [de(serie.slice(0, -n)), de(serie.slice(-n))];
  const cambio = antes > 0 ? (ahora - antes) / antes : 0;
  if (Math.abs(cambio) < umbral) return null;
  return {
    antes: redondeoA(antes, 2),
    ahora: redondeoA(ahora, 2),
    pct: redondeoA(cambio * 100, 1),
    sube: cambio > 0,
  };
}

export interface ParejaRepostaje {
  repostaje: Repostaje;
  movimiento: Movimiento;
  /** The bank's amount, where it differs. */
  cambiaImporte: Centimos | null;
}

/** Which charge paid which refuel. What fits nothing stays as it is. */
export function casarConPago(
  repostajes: Lista<Repostaje>,
  movimientos: Lista<Movimiento>,
  { dias = 4, tolerancia = 0.15, minimo = 200 } = {},
): ParejaRepostaje[] {
  const libres = new Set(presentes(movimientos).filter(m => m.fecha && m.cents < 0 && !m.repostaje));
  return ordenados({ repostajes: presentes(repostajes) })
    .filter(({ movId }) => !movId)
    .reverse()
    .flatMap(repostaje => {
      const cents = cifra(repostaje.cents);
      const lejos = (m: Movimiento) => Math.abs(difDias(repostaje.fecha, m.fecha));
      const dif = (m: Movimiento) => (cents ? Math.abs(-m.cents - cents) : 0);
      const caben = [...libres]
        .filter(m => lejos(m) <= dias && dif(m) <= Math.max(minimo, tolerancia * cents))
        .sort((a, b) => dif(a) - dif(b) || lejos(a) - lejos(b));
      const [movimiento] = caben;
      if (!movimiento || (!cents && caben.length > 1)) return [];
      libres.delete(movimiento);
      const importe = centimos(-movimiento.cents);
      return [{ repostaje, movimiento, cambiaImporte: importe === cents ? null : importe }];
    });
}
