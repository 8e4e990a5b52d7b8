import { type Area, type Ctx, empiezaLimpio, type Pintor, type PintorPropio, pulsa, V } from '../../cascara';
import { cambiosFrecuencias } from './acciones/frecuencias';
import { accionesTarea } from './acciones/tarea';
import { accionesAjustar } from './ajustar';
import { avisosDeTareas } from './avisos';
import { accionesEstancias, renderEstancias } from './estancias';
import { hojaTarea } from './ficha';
import { renderFrecuencias } from './frecuencias';
import { accionesListas, renderListas } from './listas';
import { renderPendientes } from './pendientes';
import { accionesPropia, gruposPropia } from './propia';
import { pasar } from './quien';
import { refrescarTareas, sembrarTareas, tareasDeHoy } from './servicios';
import { renderTrucos } from './trucos';
import './vista';

/** A tap on a task in Today paints none of them. */
const parte = (ancla: string, nombre: string, pinta: Pintor): PintorPropio => ({
  ancla,
  nombre,
  pinta,
  soloALaVista: true,
});

export const tareas: Area = {
  nombre: 'tareas',
  vista: { deQuien: 'todas', tpMeses: new Set() },
  acciones: {
    ...accionesTarea,
    ...accionesAjustar,
    ...accionesPropia,
    ...accionesEstancias,
    ...accionesListas,
    'ver-tarea': ({ id = '' }: Ctx) => hojaTarea(id),
    'pasar-tarea': pasar,
  },
  secciones: {
    casa: [
      parte('tareas', 'las tareas', renderPendientes),
      parte('k-estancias', 'las estancias', renderEstancias),
      parte('k-listas', 'las listas', renderListas),
      parte('k-frecuencias', 'las frecuencias', renderFrecuencias),
      parte('k-consejos', 'los trucos', renderTrucos),
    ],
  },
  grupos: [
    ...gruposPropia,
    {
      caja: 'seg-dequien',
      atributo: 'data-dequien',
      al: deQuien => {
        V.deQuien = deQuien;
        renderPendientes();
      },
    },
  ],
  cambios: cambiosFrecuencias,
  intros: [
    { campo: '.add-lista', al: ({ dataset }) => pulsa('lista-add', dataset.id) },
    {
      campo: '#lista-nombre',
      al: () => {
        // Its sheet has one of the two.
        pulsa('lista-nueva-ok');
        pulsa('lista-renombrar');
      },
    },
  ],
  avisos: { tareas: avisosDeTareas },
  vecinos: { refrescarTareas, sembrarTareas, tareasDeHoy },
  // The list comes first, then the first dates of a home that has none.
  alCargarDatos: () => {
    refrescarTareas();
    if (!empiezaLimpio()) sembrarTareas();
  },
};
