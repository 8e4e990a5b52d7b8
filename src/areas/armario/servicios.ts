export { CARPETA_ROPA, prenda } from './estado';
export { hojaPrenda } from './hojas';
export { tarjetaArmario } from './hoy';
export { fotoDeLaHoja } from './piezas';
