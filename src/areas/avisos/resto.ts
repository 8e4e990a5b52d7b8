import type { Area } from '../../cascara';
import { html } from '../../nucleo/html';
import { alternarAvisosDe, ponerAntelacion, ponerAvisos, ponerHora, renderAjustesAvisos } from './ajustes';
import { avisosPendientes } from './cola';
import { horaDeLevantarse } from './despertar';
import { irADestino } from './destino';
import { compartirDiagnostico, diagnostico } from './diagnostico';
import { escucharAvisos } from './escuchar';
import { avisoDelMesDeCasa } from './mirado';
import { programarAvisos } from './programar';
import { atenderAccionAviso } from './pulsar';
import { recogerAcciones } from './recoger';

export const avisosDelMovil: Area = {
  nombre: 'avisos del móvil',
  acciones: {
    'avisos-de': ({ id }) => alternarAvisosDe(id),
    diagnostico,
    'compartir-diagnostico': compartirDiagnostico,
  },
  pantallas: { 'aj-avisos': renderAjustesAvisos },
  bloques: { 'aj-avisos': html`<div id="avisos-ajustes"></div>` },
  grupos: [{ caja: 'seg-avisos', atributo: 'data-avisos', al: valor => ponerAvisos(valor === 'si') }],
  cambios: [
    { campo: '#hora-aviso', al: ponerHora },
    { campo: '#antes-evento', al: ponerAntelacion },
  ],
  avisos: { mesDeCasa: avisoDelMesDeCasa },
  vecinos: {
    escucharAvisos,
    recogerAcciones,
    programarAvisos,

    horaDeLevantarse,
  },
  // Almost anything may change what rings.
  alGuardar: programarAvisos,
  inspeccion: { avisosPendientes, atenderAccionAviso, recogerAcciones, irADestino },
};
