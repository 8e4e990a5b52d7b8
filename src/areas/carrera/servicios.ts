export { evaluar, plan, propuestaNivel, textoVeredicto } from './estado';
export { tarjetaCarreraHoy, tarjetaPropuestaNivel } from './piezas';
