// The second half of Finance: papers, supplies and vehicles, each chip while its module is on.

import { invalidar, modulo, pantallaConSubtabs, parteQueSale, subtabDeModulo, V } from '../../cascara';
import { renderSuministros, resumenSuministros } from '../suministros/servicios';
import { renderCoche, resumenCoche } from '../vehiculos/servicios';
import { renderContratos } from './contratos';
import { renderDocumentosPapeles } from './documentos';
import { resumenPapeles } from './estado';
import { renderGarantias } from './garantias';

const SUBTABS_PAPELES = [
  subtabDeModulo('papeles', 'contratos', 'Contratos', renderContratos, resumenPapeles),
  subtabDeModulo('papeles', 'garantias', 'Garantías', renderGarantias, resumenPapeles),
  subtabDeModulo('papeles', 'documentos', 'Documentos', renderDocumentosPapeles, resumenPapeles),
  subtabDeModulo('suministros', 'suministros', 'Suministros', renderSuministros, resumenSuministros),
  subtabDeModulo('coche', 'coche', 'Vehículos', renderCoche, resumenCoche),
];

const cuales = () => ({
  permitidas: SUBTABS_PAPELES.filter(una => modulo(una.modulo)),
  elegida: V.papelesTab,
});

/** The header is painted first, and speaks of the chip that will show. */
export const resumenDelChip = (): string => parteQueSale(cuales())?.resumen() ?? '';

export function renderPapeles() {
  V.papelesTab = pantallaConSubtabs({
    pantalla: 'cx-papeles',
    nombre: 'Papeles',
    tabsId: 'papeles-tabs',
    todas: SUBTABS_PAPELES,
    ...cuales(),
  });
}

export function elegirPapel(clave: string) {
  V.papelesTab = clave;
  invalidar('mod-papeles', 'cabecera');
}
