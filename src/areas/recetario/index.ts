import type { Area } from '../../cascara';
import { acciones } from './acciones';
import { renderMesDeComer } from './comer';
import { congeladorFijo, renderCongelador } from './congelador';
import { buscarReceta, elegirFiltro, libroFijo, renderRecetario } from './libro';
import { renderTemporada } from './temporada';

const comer = {
  pinta: renderMesDeComer,
  ancla: 'mes-comer',
  nombre: 'lo que cuesta comer',
  soloALaVista: true,
} as const;

export const recetario: Area = {
  nombre: 'recetario',
  vista: { filtro: 'todas', busca: '' },
  acciones,
  secciones: {
    comida: [
      comer,
      { pinta: renderTemporada, ancla: 'temporada', nombre: 'lo de temporada', soloALaVista: true },
      // Painted ahead: three hundred recipes at once would be felt on coming to them.
      { pinta: renderRecetario, ancla: 'recetas', nombre: 'el recetario' },
    ],
    // Prices and the pantry change what the card says.
    compra: [
      { pinta: renderCongelador, ancla: 'congelador', nombre: 'el congelador', soloALaVista: true },
      comer,
    ],
  },
  bloques: { 'c-recetario': libroFijo, 'q-congelador': congeladorFijo },
  grupos: [{ caja: 'filtros-receta', atributo: 'data-filtro', al: elegirFiltro }],
  entradas: [{ campo: '#busca-receta', al: buscarReceta }],
};
