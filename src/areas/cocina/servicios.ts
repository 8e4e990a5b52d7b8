export { tarjetaSesionCasa } from './hoy';
