import type { Area } from '../../cascara';
import { acciones } from './acciones';
import { chipTemporizador } from './chip';
import {
  arrancarTictac,
  atenderTemporizador,
  temporizadores as enMarcha,
  estadoTemporizadores,
  pararTictac,
  pintarTira,
  ponerAlDia,
  ponerTemporizador,
  quitarTemporizador,
  reprogramarTemporizadores,
} from './servicios';
import { prepararVoz } from './servicios/sonido';
import './vista';

/** The document may have come from elsewhere: the strip follows it. */
function seguir() {
  arrancarTictac();
  pintarTira();
}

export const temporizadores: Area = {
  nombre: 'temporizadores',
  acciones,
  secciones: { comida: { pinta: seguir, ancla: 'tira-temp', nombre: 'los temporizadores' } },
  avisos: {
    temporizadores: { tipo: 'temporizador', botones: 'TEMPORIZADOR', alPulsar: atenderTemporizador },
  },
  vecinos: {
    arrancarTictac,
    pararTictac,
    pintarTira,
    chipTemporizador,
    reprogramarTemporizadores,
    estadoTemporizadores,
  },
  alCargarDatos: () => {
    ponerAlDia();
    seguir();
  },
  trasPintar: prepararVoz,
  inspeccion: { ponerTemporizador, quitarTemporizador, temporizadores: enMarcha },
};
