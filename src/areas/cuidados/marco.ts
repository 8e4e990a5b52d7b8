// The cares: a chip for each, while its module is on.

import {
  guardar,
  invalidar,
  modulo,
  pantallaConSubtabs,
  parteQueSale,
  subtabDeModulo,
  V,
} from '../../cascara';
import { acabados } from '../../nucleo/salud/botiquin';
import { renderBotiquinItems } from './botiquin/cajon';
import { botiquin, resumenBotiquin, tratamientosDe } from './botiquin/estado';
import { resumenCiclo } from './ciclo/estado';
import { renderCicloVista } from './ciclo/tarjeta';
import { resumenHabitos } from './habitos/estado';
import { renderHabitos } from './habitos/pantalla';
import { renderMedico } from './medico';
import { renderSuplementos, resumenSuplementos } from './suplementos/pantalla';
import { diaDeLaNoche } from './tomas';
import { renderTratamientos } from './tratamientos/pantalla';

const SUBTABS_CUIDADOS = [
  subtabDeModulo('habitos', 'habitos', 'Hábitos', renderHabitos, resumenHabitos),
  subtabDeModulo(
    'suplementos',
    'suplementos',
    'Suplementos',
    renderSuplementos,
    resumenSuplementos,
    'suplementos',
  ),
  subtabDeModulo('botiquin', 'botiquin', 'Botiquín', renderBotiquinItems, resumenBotiquin),
  subtabDeModulo('botiquin', 'tratamientos', 'Tratamientos', renderTratamientos, resumenBotiquin),
  subtabDeModulo('botiquin', 'medico', 'Médico', renderMedico, resumenBotiquin),
  subtabDeModulo('ciclo', 'ciclo', 'Ciclo', renderCicloVista, resumenCiclo),
];

/** Whoever is under treatment comes for that, until another chip is chosen. */
const cuales = () => ({
  permitidas: SUBTABS_CUIDADOS.filter(una => modulo(una.modulo)),
  elegida: V.cuidadosTab,
  ...(tratamientosDe().length > 0 && { porDefecto: 'tratamientos' }),
});

/** The header is painted first, and speaks of the chip that will show. */
export const resumenCuidados = (): string => parteQueSale(cuales())?.resumen() ?? '';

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
    pantalla: 'cx-cuidados',
    nombre: 'Cuidados',
    tabsId: 'cuidados-tabs',
    todas: SUBTABS_CUIDADOS,
    ...cuales(),
  });
}

export function elegirCuidado(clave: string) {
  V.cuidadosTab = clave;
  invalidar('cuidados', 'cabecera');
}
