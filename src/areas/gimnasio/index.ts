import type { Area } from '../../cascara';
import { guardarAjustes, hojaGimAjustes, otraRutina } from './ajustes';
import { anadir, anadirPatron, cambiar, cambiarPor, fijar, mover, quitar } from './editar';
import { verEjercicio } from './ficha';
import { abrirEjercicio } from './rutina';
import { apuntarSerie, cerrarSesion, gimDe, quitarSerie, recordarTecleado } from './sesion';

export const gimnasio: Area = {
  nombre: 'gimnasio',
  acciones: {
    'dep-gim-ajustes': hojaGimAjustes,
    'dep-gim-guardar': guardarAjustes,
    'dep-gim-regenerar': otraRutina,
    'dep-ver-ejercicio': verEjercicio,
    'dep-abrir': abrirEjercicio,
    'dep-cambiar': cambiar,
    'dep-cambiar-por': cambiarPor,
    'dep-fijar': fijar,
    'dep-mover': mover,
    'dep-quitar': quitar,
    'dep-anadir': anadir,
    'dep-anadir-patron': anadirPatron,
    'dep-serie': apuntarSerie,
    'dep-serie-quitar': quitarSerie,
    'dep-gim-hecha': cerrarSesion,
  },
  grupos: [
    { caja: 'seg-dep-dias', atributo: 'data-dia', varios: true },
    { caja: 'seg-dep-material', atributo: 'data-material', varios: true },
    { caja: 'seg-dep-obj', atributo: 'data-obj', campo: 'dep-obj' },
    { caja: 'seg-dep-nivel', atributo: 'data-nivel', campo: 'dep-nivel' },
  ],
  entradas: [{ campo: '.serie input', al: recordarTecleado }],
  vecinos: { gimDe },
};
