import type { Area } from '../../cascara';
import { alElegirFichero, empezarDeCero, exportar, importar, ofrecerCopias, restaurar } from './acciones';
import { misDatos } from './pantalla';

export const copias: Area = {
  nombre: 'copias',
  acciones: {
    exportar,
    importar,
    'restaurar-copia': ofrecerCopias,
    'fallo-restaurar': ofrecerCopias,
    'restaurar-esta': restaurar,
    'borrar-todo': empezarDeCero,
  },
  bloques: { 'aj-datos': misDatos },
  cambios: [{ campo: '#pickjson', al: alElegirFichero }],
};
