import type { Area } from '../../cascara';
import { acciones, elegirTipo } from './acciones';
import { resumenOcio, titulosOcio } from './estado';
import { renderOcio } from './pantalla';

export const ocio: Area = {
  nombre: 'ocio',
  modulos: {
    ocio: {
      icono: 'luna',
      nombre: 'Entretenimiento',
      de: 'Series, películas y libros: qué tienes a medias y qué ver esta noche, según la agenda.',
      palabras: 'series peliculas libros juegos tele noche',
      enMapa: () => ({
        destino: 'mod-ocio',
        familia: 'vida',
        resumen: resumenOcio(),
        vacia: !titulosOcio().length,
      }),
    },
  },
  acciones,
  pantallas: { 'mod-ocio': renderOcio },
  grupos: [
    { caja: 'seg-oc-tipo', atributo: 'data-tipo', campo: 'oc-tipo', al: elegirTipo },
    { caja: 'seg-oc-estado', atributo: 'data-estado', campo: 'oc-estado' },
  ],
};
