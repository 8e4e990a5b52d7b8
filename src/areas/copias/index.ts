import type { Area } from '../../cascara';
import { alElegirFichero, empezarDeCero, exportar, importar, ofrecerCopias, restaurar } from './acciones';
import { copiaLegiblePDF, hojaCopiaLegible } from './legible';
import { misDatos } from './pantalla';
import { deCero, ofrecerVuelta, rescatar, volverDesdeBienvenida } from './rescate';

export const copias: Area = {
  nombre: 'copias',
  acciones: {
    exportar,
    importar,
    'restaurar-copia': ofrecerCopias,
    'fallo-restaurar': ofrecerCopias,
    'fallo-de-cero': deCero,
    'bien-volver': volverDesdeBienvenida,
    'restaurar-esta': restaurar,
    'borrar-todo': empezarDeCero,
    'copia-legible': hojaCopiaLegible,
    'copia-legible-ok': copiaLegiblePDF,
  },
  bloques: { 'aj-datos': misDatos },
  grupos: [{ caja: 'copia-dominios', atributo: 'data-dominio', varios: true }],
  vecinos: { rescatar, ofrecerVuelta },
  cambios: [{ campo: '#pickjson', al: alElegirFichero }],
};
