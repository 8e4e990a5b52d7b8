import { type Area, modulo } from '../../cascara';
import { sincronizarPagos } from '../pagos/servicios';
import { acciones as deAvisos } from './avisos';
import { acciones as deLaCola } from './cola';
import { acciones as deCuadrar } from './cuadrar/acciones';
import { acciones as delMes } from './cuadrar/delMes';
import { acciones as deDocumentos } from './documentos';
import { acciones as delDesglose } from './movimientos/desglose';
import { acciones as delMovimiento, hojaMovimiento } from './movimientos/hoja';
import { acciones as delGastoRapido } from './movimientos/rapido';
import {
  acciones as delMarco,
  elegirMes,
  elegirTab,
  irAFin,
  renderDinero,
  resumenFinanzas,
} from './pantalla';
import { ordenarTraspasos } from './servicios';

export const finanzas: Area = {
  nombre: 'finanzas',
  modulos: {
    finanzas: {
      icono: 'ahorro',
      nombre: 'Finanzas',
      de: 'En qué se va el mes y cuánto tienes. Del móvil solo sale cifrado, si sincronizas todo; a la casa compartida, nunca.',
      alCambiar: sincronizarPagos,
    },
  },
  acciones: {
    ...delMarco,
    ...deAvisos,
    ...deLaCola,
    ...deCuadrar,
    ...delMes,
    ...delMovimiento,
    ...delGastoRapido,
    ...delDesglose,
    ...deDocumentos,
  },
  secciones: { 'mod-finanzas': renderDinero },
  grupos: [
    { caja: 'fin-tabs', atributo: 'data-t', al: elegirTab },
    { caja: 'fin-meses', atributo: 'data-mes', al: elegirMes },
  ],
  alRehacer: () => modulo('finanzas') && ordenarTraspasos(),
  vecinos: { irAFin, resumenFinanzas, hojaMovimiento },
};
