// Spanish payslips: read from their text, matched to their bank income, stored and summed.

export { mesMenos } from './finanzas/calendario';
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
export * from './nomina/lista';
export { type PeriodoNomina, periodoDe } from './nomina/periodo';
