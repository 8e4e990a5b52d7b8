import type { Area } from '../../cascara';
import { accionesBotiquin } from './botiquin/acciones';
import { tomasPorDar, tratamientosDe } from './botiquin/estado';
import { accionesCiclo } from './ciclo/acciones';
import { factorCicloDe, sangraEl } from './ciclo/estado';
import { habitosDeHoy } from './habitos/estado';
import { accionesHabitos } from './habitos/hoja';
import { elegirCuidado, renderCuidados, resumenCuidados } from './marco';
import { accionesMedico } from './medico';
import { modulos } from './modulos';
import { accionesSupl, cambiosSupl, grupoMomento } from './suplementos/acciones';
import { avisosDeSuplementos } from './suplementos/avisos';
import { suplQueCuentan } from './suplementos/estado';
import { accionesTratamientos } from './tratamientos/acciones';
import { avisosDeTratamientos } from './tratamientos/avisos';

export const cuidados: Area = {
  nombre: 'cuidados',
  modulos,
  acciones: {
    ...accionesBotiquin,
    ...accionesCiclo,
    ...accionesHabitos,
    ...accionesMedico,
    ...accionesSupl,
    ...accionesTratamientos,
  },
  secciones: { cuidados: renderCuidados },
  grupos: [
    { caja: 'cuidados-tabs-seg', atributo: 'data-t', al: elegirCuidado },
    { caja: 'tr-momentos', atributo: 'data-momento', varios: true },
    grupoMomento,
  ],
  cambios: cambiosSupl,
  avisos: { suplementos: avisosDeSuplementos, tratamientos: avisosDeTratamientos },
  vecinos: {
    factorCicloDe,
    habitosDeHoy,
    tomasPorDar,
    resumenCuidados,
    sangraEl,
    suplDeHoy: suplQueCuentan,
    tratamientosDe,
  },
};
