import { type Area, basePuente } from '../../cascara';
import { acciones } from './acciones';
import { avisosGoogle } from './eventos';
import { renderCalendario, resumenCalendario } from './pantalla';
import { usarBase } from './red';
import { aceptarSemanaReal } from './semanaReal';
import { sincronizarCalendario } from './sincro';

export const calendario: Area = {
  nombre: 'calendario',
  acciones: { ...acciones, 'semana-real-ok': aceptarSemanaReal },
  pantallas: { 'mod-calendario': renderCalendario },
  alArrancar: () => sincronizarCalendario(),
  alVolver: () => sincronizarCalendario(),
  vecinos: { sincronizarCalendario, resumenCalendario },
  avisos: { google: avisosGoogle },
  alCargarDatos: () => usarBase(basePuente()),
};
