/*
 * Joins the area's sheets, cards and start-up work into the one object that the shell takes. The
 * modules bring tables from action name to handler, and these are spread into a single table, so a
 * name used twice would go to the later one. Handlers that change just what is shown pass through
 * `soloVista`. Loading the data sets the base address of the quotes, and starting up takes the
 * automatic snapshot.
 */
import { type Area, basePuente, pintaSeccion } from '../../cascara';
import { soloVista } from '../finanzas/servicios';
import { CONTROLES_VALORES } from './cartera/valores';
import { acciones as deLasCuentas } from './cuentas/hojas';
import { acciones as deLosSaldos } from './cuentas/sinContar';
import { acciones as deLasDeudas } from './deudas/hoja';
import { CONTROLES as DEL_GRAFICO, estrechar } from './evolucion/tarjeta';
import { acciones as deLasFotos } from './fotoAMano';
import { fotoAutomatica } from './fotos';
import { acciones as deLoApuntado } from './posiciones/apuntado';
import { CAMBIOS, acciones as deLaPosicion, repintarApuntado } from './posiciones/hoja';
import { acciones as delObjetivo } from './posiciones/objetivo';
import { acciones as deLaOperacion } from './posiciones/operacion';
import { acciones as delSplit } from './posiciones/societaria';
import { usarBase } from './precios/cotizaciones';
import { acciones as deLosPrecios } from './precios/refrescar';
import { acciones as delEscenario } from './proyeccion/hojas';
import { acciones as deLosMandos } from './proyeccion/mandos';
import { acciones as deLaProyeccion } from './proyeccion/tarjeta';
import './vista';

export const patrimonio: Area = {
  nombre: 'patrimonio',
  acciones: {
    ...soloVista({ ...DEL_GRAFICO, ...CONTROLES_VALORES }),
    ...deLasCuentas,
    ...deLosSaldos,
    ...deLasDeudas,
    ...deLasFotos,
    ...deLaPosicion,
    ...deLoApuntado,
    ...deLaOperacion,
    ...delSplit,
    ...delObjetivo,
    ...deLosPrecios,
    ...delEscenario,
    ...deLosMandos,
    ...deLaProyeccion,
  },
  secciones: {
    'mod-finanzas': { pinta: repintarApuntado, ancla: 'po-apuntado', nombre: 'lo apuntado' },
  },
  cambios: CAMBIOS,
  grupos: [{ caja: 'seg-so-tipo', atributo: 'data-sotipo', campo: 'so-tipo' }],
  tramos: {
    // The range has to be narrowed before the section is painted: the other way round, the
    // painting would still use the old range.
    patrim: (desde, hasta) => {
      estrechar(desde, hasta);
      pintaSeccion('mod-finanzas');
    },
  },
  // Until this has run with an address, `precios`, `historico` and `simbolosDe` answer empty
  // without asking the network.
  alCargarDatos: () => usarBase(basePuente()),
  alArrancar: fotoAutomatica,
};
