// What bringing documents in, and the rest of the money, ask of payslips.

export { conMesDelNombre } from '../../nucleo/documentos/nomina';
export { apuntarNominaLeida, fundirNominas } from './apuntar';
export { hojaPrevisualizarNomina } from './previa';
export { vistaSueldo } from './sueldo/tab';
