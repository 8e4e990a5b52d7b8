export { alternarModulo } from './modulos';
