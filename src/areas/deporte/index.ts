import type { Area } from '../../cascara';
import { ejercicioDe, gastoPrevistoDe } from './sesiones';
import { borrarSesion, guardarSesion, hojaSesionManual } from './sesionManual';

export const deporte: Area = {
  nombre: 'deporte',
  acciones: {
    'dep-sesion-nueva': () => hojaSesionManual(),
    'dep-carrera-hecha': () => hojaSesionManual('correr'),
    'dep-sesion-guardar': guardarSesion,
    'dep-sesion-borrar': borrarSesion,
  },
  grupos: [{ caja: 'seg-dep-stipo', atributo: 'data-stipo', campo: 'dep-stipo' }],
  vecinos: { ejercicioDe, gastoPrevistoDe },
};
