import type { Area } from '../../cascara';
import { alternarAviso } from './ajustes';
import { avisosDeDeporte } from './avisos';
import { alternarAjuste, conObjetivoDePeso, ponerObjetivo, ponerRitmo } from './peso';
import { ejercicioDe, gastoPrevistoDe } from './sesiones';
import { borrarSesion, guardarSesion, hojaSesionManual } from './sesionManual';

export const deporte: Area = {
  nombre: 'deporte',
  modulos: {
    deporte: {
      icono: 'entreno',
      nombre: 'Deporte',
      de: 'Gimnasio y carrera: una rutina para tu material y tus días, un plan para tu objetivo, y lo que eso cambia en la comida.',
      palabras: 'gimnasio correr entrenar',
    },
  },
  acciones: {
    'dep-sesion-nueva': () => hojaSesionManual(),
    'dep-carrera-hecha': () => hojaSesionManual('correr'),
    'dep-sesion-guardar': guardarSesion,
    'dep-sesion-borrar': borrarSesion,
    'dep-peso-ajusta': alternarAjuste,
    'dep-aviso': alternarAviso,
  },
  grupos: [{ caja: 'seg-dep-stipo', atributo: 'data-stipo', campo: 'dep-stipo' }],
  cambios: [
    { campo: '#dep-obj-kg', al: ponerObjetivo },
    { campo: '#dep-obj-ritmo', al: ponerRitmo },
  ],
  avisos: { deporte: avisosDeDeporte },
  vecinos: { ejercicioDe, gastoPrevistoDe, conObjetivoDePeso },
};
