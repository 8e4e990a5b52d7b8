// The cares: a chip for each, while its module is on.

import { $, guardar, invalidar, modulo, pantallaConSubtabs, type Subtab, V } from '../../cascara';
import { acabados } from '../../nucleo/salud/botiquin';
import { renderBotiquinItems } from './botiquin/cajon';
import { botiquin, tratamientosDe } from './botiquin/estado';
import { renderCicloVista } from './ciclo/tarjeta';
import { renderHabitos } from './habitos/pantalla';
import { renderMedico } from './medico';
import { renderSuplementos } from './suplementos/pantalla';
import { diaDeLaNoche } from './tomas';
import { renderTratamientos } from './tratamientos/pantalla';

const SUBTABS_CUIDADOS: readonly (Subtab & { modulo: string })[] = [
  { clave: 'habitos', etiqueta: 'Hábitos', caja: 'habitos-cuerpo', modulo: 'habitos', pinta: renderHabitos },
  {
    ...{ clave: 'suplementos', etiqueta: 'Suplementos', caja: 'suplementos' },
    ...{ modulo: 'suplementos', pinta: renderSuplementos },
  },
  {
    ...{ clave: 'botiquin', etiqueta: 'Botiquín', caja: 'botiquin-cuerpo' },
    ...{ modulo: 'botiquin', pinta: renderBotiquinItems },
  },
  {
    ...{ clave: 'tratamientos', etiqueta: 'Tratamientos', caja: 'tratamientos-cuerpo' },
    ...{ modulo: 'botiquin', pinta: renderTratamientos },
  },
  { clave: 'medico', etiqueta: 'Médico', caja: 'medico-cuerpo', modulo: 'botiquin', pinta: renderMedico },
  { clave: 'ciclo', etiqueta: 'Ciclo', caja: 'ciclo-cuerpo', modulo: 'ciclo', pinta: renderCicloVista },
];

/** Treatments that are over archive themselves. After midnight their last dose may still be taken. */
function archivarAcabados() {
  const unos = modulo('botiquin') ? acabados(botiquin().tratamientos, diaDeLaNoche()) : [];
  if (!unos.length) return;
  for (const t of unos) t.archivado = true;
  guardar();
}

export function renderCuidados() {
  archivarAcabados();
  V.cuidadosTab = pantallaConSubtabs({
    ...{ donde: 'cx-cuidados', tira: 'cuidados-tabs', todas: SUBTABS_CUIDADOS },
    permitidas: SUBTABS_CUIDADOS.filter(una => modulo(una.modulo)),
    elegida: V.cuidadosTab,
    ...(tratamientosDe().length > 0 && { defecto: 'tratamientos' }),
  });
  const cajon = $('#mod-botiquin');
  if (cajon) cajon.hidden = !$(':scope > :not([hidden])', cajon);
}

export function elegirCuidado(clave: string) {
  V.cuidadosTab = clave;
  invalidar('cuidados', 'cabecera');
}
