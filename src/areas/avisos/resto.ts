import type { Area } from '../../cascara';
import { destinoDeTexto } from '../../nucleo/avisos/destinos';
import { avisosPendientes } from './cola';
import { horaDeLevantarse } from './despertar';
import { irADestino } from './destino';
import { escucharAvisos } from './escuchar';
import { programarAvisos } from './programar';
import { atenderAccionAviso } from './pulsar';
import { recogerAcciones } from './recoger';

export const avisosDelMovil: Area = {
  nombre: 'avisos del móvil',
  vecinos: {
    escucharAvisos,
    recogerAcciones,
    programarAvisos,
    irADestino,
    destinoDeTexto,
    horaDeLevantarse,
  },
  inspeccion: { avisosPendientes, atenderAccionAviso, recogerAcciones, irADestino },
};
