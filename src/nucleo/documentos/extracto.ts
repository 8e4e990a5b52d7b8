// The text of a bank statement, read into movements, and what could not be read.

export { conceptoLimpio } from '../dinero/finanzas/conceptoLimpio';
export { aCentsTxt, aISOFecha } from './extracto/celdas';
export { buscaCabecera, proponerColumnas } from './extracto/columnas';
export { leerExtractoPdf, pareceExtractoPdf } from './extracto/listado';
export { leer, partirLinea, saldoFinal, separadorDe } from './extracto/tabla';
export type { Columnas, Leido, MovimientoLeido } from './extracto/tipos';
