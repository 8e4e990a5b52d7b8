// Spanish payslips: read from their text, matched to their bank income, stored and summed.

export * from '../dinero/nominas';
export { mesMenos } from '../meses';
export { compactar, legible } from './nomina/compacto';
export { esNomina } from './nomina/esNomina';
export { conceptosDe, leerNomina } from './nomina/lectura';
export { conMesDelNombre } from './nomina/nombre';
export { periodoDe } from './nomina/periodo';
export { claseDeNomina, tipoDeClase } from './nomina/tipo';
