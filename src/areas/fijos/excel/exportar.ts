// All of Money in one workbook: the way out of the app.

import { grave, guardarFichero, mimeDe, toast } from '../../../cascara';
import { suma } from '../../../nucleo/dinero/finanzas';
import { hoyISO } from '../../../nucleo/fechas';
import { crearXlsx } from '../../../nucleo/ficheros/xlsx';
import { cuantos } from '../../../nucleo/formato';
import type { HojaDinero } from './celdas';
import {
  hojaCartera,
  hojaCuentas,
  hojaDeudas,
  hojaFijos,
  hojaIngresos,
  hojaMovimientos,
  hojaNominas,
  hojaPatrimonio,
} from './libro';
import { hojaCategorias, hojaMeses, hojaResumen } from './meses';

/** In the order in which the screens answer; one that would hold only its header is left out. */
export const hojasDelExcel = (): HojaDinero[] =>
  [
    hojaResumen(),
    hojaMeses(),
    hojaCategorias(),
    hojaMovimientos(),
    hojaIngresos(),
    hojaNominas(),
    hojaPatrimonio(),
    hojaCartera(),
    hojaCuentas(),
    hojaFijos(),
    hojaDeudas(),
  ].filter(({ filas }) => filas.length > 1);

export async function exportarExcel() {
  const hojas = hojasDelExcel();
  const bytes = crearXlsx(hojas);
  if (!bytes) return grave('No hay nada que exportar todavía');
  const hoy = `olva-dinero-${hoyISO()}.xlsx`;
  const nombre = await guardarFichero(new Blob([bytes as BlobPart], { type: mimeDe(hoy) }), hoy);
  if (!nombre) return;
  const filas = suma(hojas, hoja => hoja.filas.length - 1);
  toast(`${cuantos(hojas.length, 'hoja', 'hojas')} y ${cuantos(filas, 'fila', 'filas')} en ${nombre}`);
}

export const acciones = {
  'exportar-excel': () => {
    toast('Armando el Excel…');
    return exportarExcel();
  },
};
