import { difDias } from '../fechas';
import type { Antojo } from '../tipos/compra';
import { type Centimos, centimos } from '../tipos/dinero';

type Antojos = readonly (Antojo | null | undefined)[] | null | undefined;

const presentes = (antojos: Antojos): Antojo[] =>
  Array.isArray(antojos) ? antojos.filter(antojo => !!antojo) : [];
export const pendientes = (antojos: Antojos): Antojo[] => presentes(antojos).filter(a => !a.comprado);
export const archivados = (antojos: Antojos): Antojo[] => presentes(antojos).filter(a => a.comprado);

const tienePrecio = ({ cents }: Antojo): boolean => Number.isFinite(cents) && cents > 0;

export interface TotalAntojos {
  cents: Centimos;
  n: number;
  sinPrecio: number;
}

/** What all that is still wanted would cost. */
export function total(antojos: Antojos): TotalAntojos {
  const lista = pendientes(antojos);
  const conPrecio = lista.filter(tienePrecio);
  return {
    cents: centimos(conPrecio.reduce((suma, { cents }) => suma + Math.round(cents), 0)),
    n: lista.length,
    sinPrecio: lista.length - conPrecio.length,
  };
}

/** Pending cravings whose price was set more than so many days ago. */
export const conPrecioViejo = (antojos: Antojos, hoy: string, dias = 90): number =>
  pendientes(antojos).filter(a => tienePrecio(a) && a.precioDesde && difDias(a.precioDesde, hoy) > dias)
    .length;

interface Encaje {
  cabe: boolean;
  disponible: Centimos;
  falta: Centimos;
  resta: Centimos;
}

/** Whether it fits in what is left of the month; null when that is not known. */
export function encaje(cents: number, disponible: number | null | undefined): Encaje | null {
  if (!Number.isFinite(disponible) || !Number.isFinite(cents)) return null;
  const resta = Number(disponible) - cents;
  return {
    cabe: resta >= 0,
    disponible: centimos(Number(disponible)),
    falta: centimos(Math.max(0, -resta)),
    resta: centimos(resta),
  };
}
