// Spanish payslips: read from their text, matched to their bank income, stored and summed.

export * from '../dinero/nominas';
export { mesMenos } from '../meses';
export { compactar, legible } from './nomina/compacto';
export {
  claseDeNomina,
  conceptosDe,
  esNomina,
  leerNomina,
  tipoDeClase,
} from './nomina/lectura';
export { conMesDelNombre } from './nomina/nombre';
export { periodoDe } from './nomina/periodo';
