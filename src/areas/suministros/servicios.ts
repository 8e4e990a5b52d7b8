export { renderSuministros } from './pantalla';
