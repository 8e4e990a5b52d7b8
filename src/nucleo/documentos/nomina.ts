// Spanish payslips: read from their text, matched to their bank income, stored and summed.

export { mesMenos } from '../dinero/finanzas/calendario';
export * from '../dinero/nominas';
export { compactar, legible } from './nomina/compacto';
export {
  type ConceptoLeido,
  claseDeNomina,
  conceptosDe,
  esNomina,
  type LecturaNomina,
  leerNomina,
  tipoDeClase,
} from './nomina/lectura';
export { conMesDelNombre } from './nomina/nombre';
export { type PeriodoNomina, periodoDe } from './nomina/periodo';
