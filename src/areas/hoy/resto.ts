import type { Area } from '../../cascara';
import { alternarTambien, cuerpoDeHoy } from './cuerpo';
import { adelantarDinero } from './dinero';
import { renderAviso } from './retraso';

/** The rest of the day, which the first screen does without. */
export const restoDeHoy: Area = {
  nombre: 'el resto de hoy',
  vista: { tambien: false },
  acciones: { 'tambien-hoy': alternarTambien },
  secciones: {
    hoy: { pinta: renderAviso, ancla: 'aviso', nombre: 'lo urgente', soloALaVista: true },
  },
  vecinos: { cuerpoDeHoy, adelantarDinero },
};
