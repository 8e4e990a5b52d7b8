// The documents of a Trade Republic portfolio: the snapshot of its positions, the list of its operations, and the
// file of all its transactions.

export type { LecturaCsv, SplitLeido } from './extracto_cartera/csv';
export { esCsvTradeRepublic, factorDeSplit, leerCsvTradeRepublic } from './extracto_cartera/csv';
export { type FotoBroker, leerCartera, type PosicionFoto } from './extracto_cartera/foto';
export * from './extracto_cartera/fundir';
export { leerOperaciones } from './extracto_cartera/operaciones';
export {
  aPosiciones,
  type Cuadre,
  casarConFoto,
  claseDe,
  cuadrar,
  type FilaCuadre,
  type PosicionLeida,
} from './extracto_cartera/posiciones';
export { aCents, aISO, normalizar } from './extracto_cartera/textos';
export type { LecturaOperaciones, OperacionLeida } from './extracto_cartera/tipos';
