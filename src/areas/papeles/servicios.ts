export { filaDocumento } from './adjuntos';
