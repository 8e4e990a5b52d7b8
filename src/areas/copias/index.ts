import type { Area } from '../../cascara';
import { alElegirFichero, empezarDeCero, exportar, importar, ofrecerCopias, restaurar } from './acciones';
import { misDatos } from './pantalla';
import { deCero, rescatar } from './rescate';

export const copias: Area = {
  nombre: 'copias',
  acciones: {
    exportar,
    importar,
    'restaurar-copia': ofrecerCopias,
    'fallo-restaurar': ofrecerCopias,
    'fallo-de-cero': deCero,
    'restaurar-esta': restaurar,
    'borrar-todo': empezarDeCero,
  },
  bloques: { 'aj-datos': misDatos },
  vecinos: { rescatar },
  cambios: [{ campo: '#pickjson', al: alElegirFichero }],
};
