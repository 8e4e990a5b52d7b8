export { evaluar, plan, propuestaNivel, ritmoDeSalida, textoVeredicto } from './estado';
export { tarjetaCarreraHoy, tarjetaPropuestaNivel } from './piezas';
