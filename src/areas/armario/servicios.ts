export { tarjetaArmario } from './hoy';
