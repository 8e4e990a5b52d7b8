// Pieces that screens are built from, as markup. Their taps are actions like any other.

export * from './campos';
export * from './cifras';
export * from './eleccion';
export * from './escrito';
export * from './estados';
export * from './filas';
export * from './indice';
export * from './mandos';
export * from './toque';
