import { type Area, basePuente, S } from '../../cascara';
import { acciones } from './acciones';
import { avisosGoogle } from './eventos';
import { renderCalendario, resumenCalendario } from './pantalla';
import { sincronizarCalendario } from './pasada';
import { usarBase } from './red';
import { aceptarSemanaReal } from './semanaReal';

export const calendario: Area = {
  nombre: 'calendario',
  modulos: {
    calendario: {
      icono: 'agenda',
      nombre: 'Google Calendar',
      de: 'Trae tus eventos a la agenda. Solo lee: no cambia nada en tu calendario.',
      palabras: 'calendario agenda google eventos',
      enMapa: () => ({
        destino: 'mod-calendario',
        familia: 'vida',
        resumen: resumenCalendario(),
        vacia: !S.cal.cals.length,
      }),
    },
  },
  acciones: { ...acciones, 'semana-real-ok': aceptarSemanaReal },
  pantallas: { 'mod-calendario': renderCalendario },
  alArrancar: () => sincronizarCalendario(),
  alVolver: () => sincronizarCalendario(),
  avisos: { google: avisosGoogle },
  alCargarDatos: () => usarBase(basePuente()),
};
