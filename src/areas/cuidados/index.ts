import type { Area } from '../../cascara';
import * as botiquin from './botiquin/estado';
import * as ciclo from './ciclo/estado';
import * as habitos from './habitos/estado';
import { suplQueCuentan } from './suplementos/estado';

export const cuidados: Area = {
  nombre: 'cuidados',
  vecinos: {
    diasDelCiclo: ciclo.diasDelCiclo,
    factorCicloDe: ciclo.factorCicloDe,
    habitosDeHoy: habitos.habitosDeHoy,
    sangraEl: ciclo.sangraEl,
    suplDeHoy: suplQueCuentan,
    tratamientosDe: botiquin.tratamientosDe,
  },
};
