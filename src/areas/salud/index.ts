import type { Area } from '../../cascara';
import { alternarAvisoDormir, ponerAjustaCasa, ponerHorasSueno, renderAjustesSalud } from './ajustes';
import { guardarPeso, hojaPeso, masAgua, menosAgua } from './apuntar';
import { avisosDeDormir } from './avisos';
import { accionesConexion } from './conexion';
import { abrirCuerpo, elegirSubtab, renderCuerpo, resumenCuerpo } from './cuerpo';
import { pesoActual } from './datos';
import { factorEnergiaDe } from './energia';
import { elegirBloque, elegirRango } from './pantalla';
import {
  alCambiarEnergia,
  alternarPregunta,
  energiaAuto,
  guardarEnergia,
  hojaEnergiaManual,
  marcarBanda,
  noPreguntarEnergia,
  saltarEnergia,
  tocaPreguntarEnergia,
} from './pregunta';
import { refrescarSalud } from './refresco';

export const salud: Area = {
  nombre: 'salud',
  acciones: {
    'abrir-cuerpo': abrirCuerpo,
    'cuerpo-tab': ({ b }) => elegirSubtab(b.dataset.t ?? 'hoy'),
    agua: masAgua,
    'agua-menos': menosAgua,
    'apuntar-peso': hojaPeso,
    'guardar-peso': guardarPeso,
    'energia-auto': energiaAuto,
    'guardar-energia': guardarEnergia,
    'saltar-energia': saltarEnergia,
    'no-preguntar-energia': noPreguntarEnergia,
    'preguntar-energia': alternarPregunta,
    'aviso-dormir': alternarAvisoDormir,
    ...accionesConexion,
  },
  secciones: { 'mod-cuerpo': renderCuerpo },
  pantallas: { 'aj-salud': renderAjustesSalud },
  grupos: [
    { caja: 'cuerpo-tabs', atributo: 'data-t', al: elegirSubtab },
    { caja: 'salud-tabs', atributo: 'data-t', al: elegirBloque },
    { caja: 'salud-rango', atributo: 'data-r', al: elegirRango },
    { caja: 'seg-banda', atributo: 'data-banda', campo: 'en-valor' },
    { caja: 'seg-casa-salud', atributo: 'data-casasalud', al: valor => ponerAjustaCasa(valor === 'si') },
  ],
  cambios: [
    { campo: '#energia-manual', al: alCambiarEnergia },
    { campo: '#horas-sueno', al: ponerHorasSueno },
  ],
  entradas: [{ campo: '#en-valor', al: marcarBanda }],
  avisos: { dormir: avisosDeDormir },
  alArrancar: () => refrescarSalud(),
  alVolver: () => refrescarSalud(),
  vecinos: {
    factorEnergiaDe,
    hojaEnergiaManual,
    pesoActual,
    resumenCuerpo,
    tocaPreguntarEnergia,
  },
  inspeccion: { renderCuerpo },
};
