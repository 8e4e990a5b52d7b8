// Series of months: as they are, or rolling over the twelve that end at each one. A gap is null, never zero.

import { type Lista, porClave, presentes } from '../../listas';
import { mesDeISO, mesesHasta } from '../../meses';
import type { Categoria, Centimos, Movimiento } from '../../tipos/dinero';
import { centsDeLado, haCaducado, type Lado, ladoDe, mapaSubs, padreDe } from './catalogo';
import { redondea, suma } from './importes';

export type Punto = [string, number | null];

export type Modo = 'mes' | 'suma12' | 'media12';
export interface Ventana {
  modo?: Modo;
  ventana?: number;
}

/** Rolling sum or mean over the `ventana` points that end at each one; null where the window is not whole. */
export function ventanaMovil(
  puntos: readonly Punto[],
  { modo = 'mes', ventana = 12 }: Ventana = {},
): Punto[] {
  if (modo === 'mes') return [...puntos];
  return puntos.map(([etiqueta], i) => {
    const valores = puntos.slice(Math.max(0, i + 1 - ventana), i + 1).map(([, v]) => v);
    if (valores.length < ventana || valores.includes(null)) return [etiqueta, null];
    const total = suma(valores, v => v);
    return [etiqueta, modo === 'media12' ? redondea(total / ventana) : total];
  });
}

/** How many months a rolling series needs behind the first one shown. */
export const mesesExtra = ({ modo = 'mes', ventana = 12 }: Ventana = {}): number =>
  modo === 'mes' ? 0 : ventana - 1;

export interface SerieCategoria {
  id: string;
  nombre: string;
  icono: string;
  cents: (Centimos | null)[];
  total?: Centimos;
}

/** Sum of several series at one position, null where none has a value. */
const sumaEn = (series: readonly SerieCategoria[], i: number): Centimos | null =>
  series.some(s => s.cents[i] != null) ? suma(series, s => s.cents[i]) : null;

type Grupo = Pick<SerieCategoria, 'id' | 'nombre' | 'icono'>;
export interface Evolucion {
  meses: string[];
  /** Largest first. */
  categorias: Required<SerieCategoria>[];
  totalMes: (Centimos | null)[];
}

/** One side of the books month by month, in groups; a movement without a group is left out. */
export function evolucionPor(
  movimientos: Lista<Movimiento>,
  hasta: string,
  meses: number,
  lado: (m: Movimiento) => Lado | null,
  cual: Lado,
  grupoDe: (m: Movimiento) => Grupo | null,
  opciones: Ventana = {},
): Evolucion {
  const extra = mesesExtra(opciones);
  const leidos = mesesHasta(hasta, meses + extra);
  const enTramo = new Set(leidos);
  const movs = presentes(movimientos).filter(m => !haCaducado(m) && enTramo.has(mesDeISO(m.fecha)));
  const hayDatos = new Set(movs.map(m => mesDeISO(m.fecha)));
  const conGrupo = movs.flatMap(m => {
    const grupo = lado(m) === cual ? grupoDe(m) : null;
    return grupo ? [{ m, grupo }] : [];
  });

  const categorias = [...porClave(conGrupo, ({ grupo }) => grupo.id)]
    .map(([id, lista]) => {
      const { nombre, icono } = lista[0]!.grupo;
      const porMes = porClave(lista, ({ m }) => mesDeISO(m.fecha));
      const puntos = leidos.map(
        (mes): Punto => [
          mes,
          hayDatos.has(mes) ? suma(porMes.get(mes) ?? [], ({ m }) => centsDeLado(m, cual)) : null,
        ],
      );
      return {
        id,
        nombre,
        icono,
        cents: ventanaMovil(puntos, opciones)
          .slice(extra)
          .map(([, v]) => v as Centimos | null),
        total: suma(puntos.slice(extra), ([, v]) => v),
      };
    })
    .sort((a, b) => b.total - a.total);
  const vistos = leidos.slice(extra);
  return { meses: vistos, categorias, totalMes: vistos.map((_, i) => sumaEn(categorias, i)) };
}

export function evolucionPorCategoria(
  movimientos: Lista<Movimiento>,
  hasta: string,
  meses = 12,
  cats: Lista<Categoria> = [],
  opciones: Ventana = {},
): Evolucion {
  const subs = mapaSubs(cats);
  const grupo = (m: Movimiento): Grupo => {
    const { padre, padreNombre, icono } = padreDe(m, subs);
    return { id: padre, nombre: padreNombre, icono };
  };
  return evolucionPor(movimientos, hasta, meses, m => ladoDe(m, subs), 'sale', grupo, opciones);
}

/** The first `n` series, and one more with everything else. */
export function conResto(series: readonly SerieCategoria[], n: number): SerieCategoria[] {
  const resto = series.slice(n);
  if (!resto.length) return [...series];
  const cents = series[0]!.cents.map((_, i) => sumaEn(resto, i));
  return [...series.slice(0, n), { id: 'resto', nombre: 'Lo demás', icono: 'info', cents }];
}
