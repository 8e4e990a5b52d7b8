import type { Area } from '../../cascara';
import { comidas } from './acciones/comidas';
import { platos } from './acciones/platos';
import { semanas } from './acciones/semanas';
import { candidatas, ctxPlanificador } from './contexto';
import { buscarMas } from './hojaMas';
import { objetivos } from './objetivos';
import { aseguraSemana, generarSemana } from './plan';
import { lunesBase } from './planeado';
import { bloqueSemana, renderSemana } from './semana';

export const comida: Area = {
  nombre: 'comida',
  acciones: { ...platos, ...semanas, ...comidas },
  secciones: { comida: { pinta: renderSemana, ancla: 'semana', nombre: 'la comida', soloALaVista: true } },
  bloques: { 'c-semana': bloqueSemana },
  entradas: [{ campo: '#busca-mas', al: buscarMas }],
  vecinos: { aseguraSemana, objetivos },
  inspeccion: { generarSemana, ctxPlanificador, candidatas, lunesBase },
};
