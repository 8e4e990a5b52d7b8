export { CARPETA_ROPA, prenda } from './estado';
export { tarjetaArmario } from './hoy';
export { fotoDeLaHoja } from './piezas';
