// The sheets that tell how the months went.

import { reparto } from '../../../nucleo/dinero/cartera';
import { patrimonioNeto } from '../../../nucleo/dinero/deuda';
import {
  evolucionPorCategoria,
  flujoNeto,
  mesDeISO,
  mesesEntre,
  nombreMesLargo,
  resumenMes,
  tasaAhorro,
} from '../../../nucleo/dinero/finanzas';
import { agregados } from '../../../nucleo/dinero/flujo';
import { hoyISO } from '../../../nucleo/fechas';
import { cuantos } from '../../../nucleo/formato';
import {
  catsGasto,
  clasesActivo,
  fin,
  mesActual,
  movimientos,
  movimientosTodos,
} from '../../finanzas/servicios';
import { eurosDe, type Fila, fraccion, type HojaDinero } from './celdas';

function loQueHay(hoy: string): Fila[] {
  const { posiciones, cotiz, deudas } = fin();
  const { total, completo } = reparto(posiciones, cotiz ?? {}, clasesActivo(), hoy);
  const { debe, neto } = patrimonioNeto(total, deudas, hoy, { completo });
  return [
    ['Lo que tienes', eurosDe(total), completo ? '' : 'faltan precios de alguna posición'],
    ['Lo que debes', eurosDe(debe)],
    ['Patrimonio neto', eurosDe(neto), neto === null ? 'no se sabe: falta algún precio' : ''],
  ];
}

function delMes(mes: string): Fila[] {
  const { n, ingresos, gastos, ahorro, tasa } = resumenMes(movimientos(), mes, catsGasto());
  const con = (cents: number) => (n ? eurosDe(cents) : null);
  const nombreMes = nombreMesLargo(mes);
  return [
    [`Ingresos de ${nombreMes}`, con(ingresos)],
    [`Gastos de ${nombreMes}`, con(gastos)],
    [`Ahorro de ${nombreMes}`, con(ahorro)],
    [
      'Tasa de ahorro',
      fraccion(tasa),
      tasa === null ? 'sin ingresos apuntados no se sabe' : 'parte de lo que entra que no se va',
    ],
  ];
}

function medias(hoy: string): Fila[] {
  const filas = flujoNeto(movimientos(), hoy, 12, catsGasto());
  const de = (campo: 'entra' | 'sale' | 'neto') => agregados(filas.map(f => [f.mes, f[campo]] as const));
  const entra = de('entra');
  return [
    ['Ingresos, media de 12 meses', eurosDe(entra.media), `${cuantos(entra.n, 'mes', 'meses')} con datos`],
    ['Gastos, media de 12 meses', eurosDe(de('sale').media)],
    ['Ahorro, media de 12 meses', eurosDe(de('neto').media)],
  ];
}

export function hojaResumen(): HojaDinero {
  const hoy = hoyISO();
  return {
    nombre: 'Resumen',
    anchos: [34, 16, 46],
    filas: [
      ['Concepto', 'Valor', 'Nota'],
      ['Fecha de este resumen', hoy],
      [],
      ...loQueHay(hoy),
      [],
      ...delMes(mesActual()),
      [],
      ...medias(hoy),
      [],
      ['Movimientos apuntados', movimientosTodos().length],
      ['Nóminas guardadas', fin().nominas?.length ?? 0],
      ['Fotos del patrimonio', fin().instantaneas?.length ?? 0],
    ],
  };
}

const TOPE_MESES = 240;
/** From the month of the oldest movement to the one in view. */
function cuantosMeses(): number {
  const meses = movimientosTodos().flatMap(m => (m.fecha ? mesDeISO(m.fecha) : []));
  const primero = meses.reduce((a, b) => (b < a ? b : a), mesActual());
  return Math.min(TOPE_MESES, mesesEntre(primero, mesActual()) + 1);
}

export function hojaMeses(): HojaDinero {
  const tramo = [movimientos(), mesActual(), cuantosMeses(), catsGasto()] as const;
  const tasas = new Map(tasaAhorro(...tramo));
  return {
    nombre: 'Mes a mes',
    anchos: [10, 12, 12, 12, 12, 14],
    filas: [
      ['Mes', 'Entra', 'Sale', 'A inversión', 'Ahorro', 'Tasa de ahorro'],
      ...flujoNeto(...tramo).map(
        ({ mes, entra, sale, invertido, neto }): Fila => [
          ...[mes, eurosDe(entra), eurosDe(sale), eurosDe(invertido), eurosDe(neto)],
          fraccion(tasas.get(mes)),
        ],
      ),
    ],
  };
}

export function hojaCategorias(): HojaDinero {
  const { meses, categorias, totalMes } = evolucionPorCategoria(
    movimientos(),
    mesActual(),
    cuantosMeses(),
    catsGasto(),
  );
  return {
    nombre: 'Por categoría',
    filas: [
      ['Mes', ...categorias.map(c => c.nombre), 'Total'],
      ...meses.map(
        (mes, i): Fila => [mes, ...categorias.map(c => eurosDe(c.cents[i])), eurosDe(totalMes[i])],
      ),
    ],
  };
}
