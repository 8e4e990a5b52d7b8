// How the workbook writes what the app holds. What is not known leaves its cell empty, never a zero.

import type { HojaNueva, ValorCelda } from '../../../nucleo/ficheros/xlsx';
import { redondeoA } from '../../../nucleo/redondeo';

export type Fila = ValorCelda[];
export interface HojaDinero extends HojaNueva {
  nombre: string;
  filas: Fila[];
}

export const eurosDe = (cents: number | null | undefined): ValorCelda =>
  cents == null || !Number.isFinite(Number(cents)) ? null : Math.round(Number(cents)) / 100;

/** A percentage as the fraction that spreadsheets count with. */
export const fraccion = (pct: number | null | undefined): ValorCelda =>
  pct == null ? null : redondeoA(pct / 100, 6);

export const dia = (iso: string | null | undefined): ValorCelda => iso?.slice(0, 10);
