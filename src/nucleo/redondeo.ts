/** To that many decimals; never minus zero. */
export const redondeoA = (n: number, decimales: number): number =>
  Math.round(n * 10 ** decimales) / 10 ** decimales + 0;

/** Below this share of a package a difference is only the noise of the sums. */
const RUIDO = 1e-9;

/** Whole packages that an amount takes, none for a remainder that is only noise. */
export const paquetesPara = (cantidad: number, formato: number): number =>
  Math.max(0, Math.ceil(cantidad / (formato || 1) - RUIDO));

/** The nearest whole number when only noise sets them apart. */
export const encajaEntero = (n: number): number =>
  Math.abs(n - Math.round(n)) < RUIDO ? Math.round(n) + 0 : n;
