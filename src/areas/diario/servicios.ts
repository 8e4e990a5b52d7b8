export { montarPDF } from './pdf';
