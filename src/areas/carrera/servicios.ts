export { carreraDe, evaluar, plan, propuestaNivel, ritmoDeSalida, textoVeredicto } from './estado';
export { vistaCarrera } from './pantalla';
export { tarjetaCarreraHoy, tarjetaPropuestaNivel } from './piezas';
