// What a vehicle costs, from the charges of the bank that are its own.

import { subcategorias } from '../../dinero/finanzas/catalogo';
import { suma } from '../../dinero/finanzas/importes';
import { type Lista, porClave, presentes } from '../../listas';
import { mesesHasta, sumaMeses } from '../../meses';
import { compara } from '../../orden';
import { type Categoria, type Centimos, centimos, type Movimiento } from '../../tipos/dinero';
import type { Vehiculo } from '../../tipos/modulos';
import { centsPorKm } from '../repostajes';
import { lecturasDeKm } from './hitos';

/** Subcategories that are a car's own costs. */
export const SUBS_COCHE: ReadonlySet<string> = new Set(['gasolina', 'coche-gasto', 'parking']);
/** Subcategories that are a car's own only when somebody says so. */
export const SUBS_QUIZA: ReadonlySet<string> = new Set(['comunidad', 'impuestos', 'prestamos']);

interface Unico {
  /** There is one vehicle: a car's charge that names none is its own. */
  unico?: boolean;
}

export const gastosDe = (
  movimientos: Lista<Movimiento>,
  vehiculo: string,
  { unico = false }: Unico = {},
): Movimiento[] =>
  presentes(movimientos).filter(
    m =>
      m.fecha &&
      m.cents < 0 &&
      (m.vehiculo ? m.vehiculo === vehiculo : unico && !m.noEsDelCoche && SUBS_COCHE.has(m.sub ?? '')),
  );

/** Less than this buys a coffee at the station, not fuel. */
const CAFE = 500;
/** The days of refuels whose litres nobody remembers, or has told yet. */
export const diasSinLitros = (gastos: readonly Movimiento[]): string[] =>
  gastos
    .filter(m => m.sub === 'gasolina' && !m.repostaje && (m.sinLitros || -m.cents >= CAFE))
    .map(({ fecha }) => fecha);

const pagado = (movs: readonly Movimiento[]): Centimos => suma(movs, m => -m.cents);
const subDe = (m: Movimiento): string => m.sub || 'otros';

export function gastoPorAnio(v: Vehiculo): { anio: string; total: number }[] {
  const pagados = (v.hitos ?? []).filter(({ fecha, coste }) => fecha && Number(coste));
  return [...porClave(pagados, ({ fecha }) => fecha.slice(0, 4))]
    .map(([anio, hitos]) => ({ anio, total: Math.round(hitos.reduce((t, h) => t + Number(h.coste), 0)) }))
    .sort((a, b) => compara(b.anio, a.anio));
}

export interface MesDeCoche {
  mes: string;
  /** Null for a month without charges: its statement may be missing. */
  cents: Centimos | null;
  n: number;
  porSub: Record<string, Centimos>;
}
export function costePorMes(
  movimientos: Lista<Movimiento>,
  vehiculo: string,
  hasta: string,
  meses = 12,
  opciones: Unico = {},
): MesDeCoche[] {
  const porMes = porClave(gastosDe(movimientos, vehiculo, opciones), m => m.fecha.slice(0, 7));
  return mesesHasta(hasta, meses).map(mes => {
    const gastos = porMes.get(mes) ?? [];
    return {
      mes,
      cents: gastos.length ? pagado(gastos) : null,
      n: gastos.length,
      porSub: Object.fromEntries([...porClave(gastos, subDe)].map(([sub, deSub]) => [sub, pagado(deSub)])),
    };
  });
}

export function costePorConcepto(
  movimientos: Lista<Movimiento>,
  vehiculo: string,
  desde: string,
  hasta: string,
  cats: Lista<Categoria>,
  opciones: Unico = {},
): { id: string; nombre: string; cents: Centimos; n: number }[] {
  const nombres = new Map(subcategorias(cats).map(({ id, nombre }) => [id, nombre]));
  const gastos = gastosDe(movimientos, vehiculo, opciones).filter(m => m.fecha >= desde && m.fecha <= hasta);
  return [...porClave(gastos, subDe)]
    .map(([id, deSub]) => ({
      id,
      nombre: nombres.get(id) ?? 'Sin clasificar',
      cents: pagado(deSub),
      n: deSub.length,
    }))
    .sort((a, b) => b.cents - a.cents);
}

export interface CosteKm {
  /** Fuel alone, in cents a km. */
  combustible: number | null;
  /** Everything, in cents a km. */
  total: number | null;
  /** Mean of the months with a charge. */
  mensual: Centimos | null;
  gastado: Centimos | null;
  km: number | null;
  desde: string;
  meses: number;
}
interface OpcionesKm extends Unico {
  meses?: number;
  /** Only what was paid while those kilometres were driven: some weeks of them did not cost what a year did. */
  entreLecturas?: boolean;
}
export function costeKm(
  v: Vehiculo,
  movimientos: Lista<Movimiento>,
  hoy: string,
  { meses = 12, unico = false, entreLecturas = false }: OpcionesKm = {},
): CosteKm {
  const desde = `${sumaMeses(`${hoy.slice(0, 7)}-01`, -meses).slice(0, 7)}-01`;
  const todos = gastosDe(movimientos, v.id, { unico });
  const recientes = todos.filter(m => m.fecha >= desde && m.fecha <= hoy);
  const sinLitros = diasSinLitros(todos);
  const gastado = pagado(recientes);
  const lecturas = lecturasDeKm(v).filter(({ fecha }) => fecha >= desde);
  const cifras = lecturas.map(({ km }) => km);
  const km = lecturas.length > 1 ? Math.max(...cifras) - Math.min(...cifras) : null;
  const [ultima, primera] = [lecturas[0]?.fecha ?? '', lecturas.at(-1)?.fecha ?? ''];
  const conKm = entreLecturas
    ? pagado(recientes.filter(m => m.fecha >= primera && m.fecha <= ultima))
    : gastado;
  const mesesConGasto = new Set(recientes.map(m => m.fecha.slice(0, 7))).size;
  return {
    combustible: centsPorKm(v, { sinLitros }),
    total: km && conKm ? Math.round((conKm / km) * 100) / 100 : null,
    mensual: mesesConGasto ? centimos(Math.round(gastado / mesesConGasto)) : null,
    gastado: gastado || null,
    km,
    desde,
    meses,
  };
}
