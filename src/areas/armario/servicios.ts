export { CARPETA_ROPA, moverColada, prenda } from './estado';
export { tarjetaArmario } from './hoy';
export { fotoDeLaHoja } from './piezas';
