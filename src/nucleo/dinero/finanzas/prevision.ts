// What a month brings, and what is left of it once all that comes back is paid.

import { type Lista, presentes } from '../../listas';
import { diasDelMes, mesDeISO, mesMenos } from '../../meses';
import { type Categoria, type Centimos, centimos, type Movimiento } from '../../tipos/dinero';
import { huellaDe } from './concepto';
import { mediana, redondea, suma } from './importes';
import { conIngresos, evolucion, resumenMes } from './meses';
import { ultimoDelBanco } from './origen';
import { caeEnMes, nombreDe, type Recurrente } from './recurrentes';

export interface RentaDisponible {
  mediaMes: Centimos;
  mediana: Centimos;
  mesesConDatos: number;
  estable: boolean;
  minimo: Centimos;
  maximo: Centimos;
}

/** This month never counts: before the salary arrives it holds only a part. */
export function rentaDisponible(
  movimientos: Lista<Movimiento>,
  hoy: string,
  cats: Lista<Categoria>,
  { meses = 12 }: { meses?: number } = {},
): RentaDisponible | null {
  const filas = conIngresos(evolucion(movimientos, hoy, meses + 1, cats).slice(0, -1));
  if (filas.length < 3) return null;
  const ingresos = filas.map(f => f.ingresos);
  const media = redondea(suma(ingresos, x => x) / ingresos.length);
  const desvio = Math.sqrt(suma(ingresos, x => (x - media) ** 2) / ingresos.length);
  return {
    mediaMes: centimos(media),
    mediana: mediana(ingresos),
    mesesConDatos: ingresos.length,
    estable: media > 0 && desvio / media < 0.15,
    minimo: centimos(Math.min(...ingresos)),
    maximo: centimos(Math.max(...ingresos)),
  };
}

/**
 * What this month can be counted on to bring: the mean of the year, but no more than comes in by now. Where hardly anything
 * changes the last month tells it, else the middle one of three. Once a whole month has brought nothing, nobody knows.
 */
export function rentaHabitual(
  movimientos: Lista<Movimiento>,
  hoy: string,
  cats: Lista<Categoria>,
): Centimos | null {
  const renta = rentaDisponible(movimientos, hoy, cats);
  // In the last month that the bank has told of, more may still come.
  const visto = ultimoDelBanco(movimientos) || hoy;
  const entero = mesMenos(mesDeISO(visto < hoy ? visto : hoy), 1);
  const ultimos = evolucion(movimientos, entero, 3, cats).flatMap(f => f.ingresos ?? []);
  const ultimo = ultimos.at(-1);
  if (!renta || !ultimo) return null;
  return centimos(Math.min(renta.mediaMes, renta.estable ? ultimo : mediana(ultimos)));
}

export interface Prevision {
  dia: number;
  ultimo: number;
  quedan: number;
  gastado: Centimos;
  porVenir: Centimos;
  proyectado: Centimos;
  pendientes: Recurrente[];
  /** What has come in so far. */
  cobrado: Centimos;
  /** What the month is counted on to bring. */
  ingresos: Centimos;
  /** That is the usual income, because this month's has not come yet. */
  ingresoEstimado: boolean;
  disponible: Centimos | null;
  alDia: Centimos | null;
}

export function previsionMes(
  movimientos: Lista<Movimiento>,
  lista: Lista<Recurrente>,
  mes: string,
  hoy: string,
  cats: Lista<Categoria>,
  {
    porCobrar = centimos(0),
    apartado = centimos(0),
    habitual = rentaDisponible(movimientos, hoy, cats)?.mediaMes ?? null,
  }: {
    /** What is still expected to come in this month. */
    porCobrar?: Centimos;
    /** What it sets aside, and is not there to spend. */
    apartado?: Centimos;
    /** What a month brings, where more is known of it than the mean. */
    habitual?: Centimos | null;
  } = {},
): Prevision | null {
  const resumen = resumenMes(movimientos, mes, cats);
  if (!resumen.n) return null;
  const esteMes = mesDeISO(hoy) === mes;
  const ultimo = diasDelMes(mes);
  const dia = esteMes ? Number(hoy.slice(8, 10)) : ultimo;
  const quedan = Math.max(0, ultimo - dia);

  const vistas = new Set(
    presentes(movimientos)
      .filter(m => mesDeISO(m.fecha) === mes)
      .flatMap(m => [huellaDe(m.concepto), nombreDe(m)]),
  );
  const pendientes = presentes(lista).filter(r => r.vigente && !vistas.has(r.huella) && caeEnMes(r, mes));
  const porVenir = suma(pendientes, r => r.cents);
  const proyectado = centimos(resumen.gastos + porVenir);

  const cobrado = resumen.ingresos;
  const conLoQueFalta = centimos(cobrado + (esteMes ? porCobrar : 0));
  const ingresoEstimado =
    esteMes && habitual !== null && cobrado * 5 < habitual * 3 && habitual >= conLoQueFalta;
  const ingresos = ingresoEstimado ? habitual : conLoQueFalta;
  // Beyond what the month leaves, older savings only change places.
  const sobra = ingresos - proyectado;
  const disponible = ingresos ? centimos(Math.min(sobra, Math.max(0, sobra - apartado))) : null;
  return {
    dia,
    ultimo,
    quedan,
    gastado: resumen.gastos,
    porVenir,
    proyectado,
    pendientes,
    cobrado,
    ingresos,
    ingresoEstimado,
    disponible,
    alDia: disponible !== null && quedan ? centimos(redondea(disponible / quedan)) : null,
  };
}
