// The text of a bank statement, read into movements, and what could not be read.

export { aCentsTxt, aISOFecha } from './extracto/celdas';
export { conceptoLimpio } from './extracto/concepto';
export { leerExtractoPdf, pareceExtractoPdf } from './extracto/listado';
export {
  buscaCabecera,
  leer,
  type OpcionesLectura,
  partirLinea,
  proponerColumnas,
  separadorDe,
} from './extracto/tabla';
export type { ColumnaExtracto, Columnas, Leido, MovimientoLeido } from './extracto/tipos';
