import type { Area } from '../../cascara';
import { acciones } from './acciones';
import * as servicios from './servicios';
import './vista';

const { arrancarTictac, pintarTira, recogerTemporizadores } = servicios;

/** The document may have come from elsewhere: the strip follows it. */
function seguir() {
  arrancarTictac();
  pintarTira();
}

/** At each start, once the buttons pressed while the app was closed are applied. */
function reprogramarTemporizadores(): Promise<void> {
  recogerTemporizadores();
  seguir();
  return servicios.reprogramarAlarmas();
}

export const temporizadores: Area = {
  nombre: 'temporizadores',
  acciones,
  secciones: { comida: { pinta: seguir, ancla: 'tira-temp', nombre: 'los temporizadores' } },
  avisos: {
    temporizadores: {
      tipo: 'temporizador',
      botones: 'TEMPORIZADOR',
      alPulsar: servicios.atenderTemporizador,
    },
  },
  alVolver: () => {
    recogerTemporizadores();
    seguir();
  },
  alIrse: servicios.pararTictac,
  vecinos: { reprogramarTemporizadores },
  // The strip does not wait for the notices, whose buttons may still move what has ended.
  alCargarDatos: () => {
    servicios.callarVencidos();
    seguir();
  },
  inspeccion: {
    ponerTemporizador: servicios.ponerTemporizador,
    quitarTemporizador: servicios.quitarTemporizador,
    temporizadores: servicios.temporizadores,
  },
};
