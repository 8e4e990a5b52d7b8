export { avisarAPresencia } from './fichero';
