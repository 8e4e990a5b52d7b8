export * from '../comida/caducidad';
export * from './despensa/comido';
export * from './despensa/existencias';
export * from './despensa/nutricion';
export * from './despensa/supuesta';
export * from './despensa/texto';
