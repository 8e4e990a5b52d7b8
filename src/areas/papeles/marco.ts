// The second half of Finance: papers, supplies and vehicles, each chip while its module is on.

import { $, invalidar, modulo, pantallaConSubtabs, type Subtab, V } from '../../cascara';
import type { ModuloId } from '../../nucleo/modulos';
import { renderSuministros } from '../suministros/servicios';
import { renderCoche } from '../vehiculos/servicios';
import { renderContratos } from './contratos';
import { renderDocumentosPapeles } from './documentos';
import { renderGarantias } from './garantias';

export const SUBTABS_PAPELES: readonly (Subtab & { modulo: ModuloId })[] = [
  {
    clave: 'contratos',
    etiqueta: 'Contratos',
    caja: 'contratos-cuerpo',
    modulo: 'papeles',
    pinta: renderContratos,
  },
  {
    clave: 'garantias',
    etiqueta: 'Garantías',
    caja: 'garantias-cuerpo',
    modulo: 'papeles',
    pinta: renderGarantias,
  },
  {
    clave: 'documentos',
    etiqueta: 'Documentos',
    caja: 'documentos-cuerpo',
    modulo: 'papeles',
    pinta: renderDocumentosPapeles,
  },
  {
    clave: 'suministros',
    etiqueta: 'Suministros',
    caja: 'suministros-cuerpo',
    modulo: 'suministros',
    pinta: renderSuministros,
  },
  { clave: 'coche', etiqueta: 'Vehículos', caja: 'coche-cuerpo', modulo: 'coche', pinta: renderCoche },
];
const CAJONES = ['mod-papeles', 'mod-suministros', 'mod-coche'];

export function renderPapeles() {
  const permitidas = SUBTABS_PAPELES.filter(una => modulo(una.modulo));
  if (!permitidas.length || !$('#papeles-tabs')) return;
  const antes = V.papelesTab;
  V.papelesTab = pantallaConSubtabs({
    pantalla: 'cx-papeles',
    nombre: 'Papeles',
    tabsId: 'papeles-tabs',
    todas: SUBTABS_PAPELES,
    permitidas,
    elegida: antes,
  });
  for (const id of CAJONES) {
    const cajon = $(`#${id}`);
    if (cajon) cajon.hidden = !$(':scope > :not([hidden])', cajon);
  }
  // The header was painted before, and speaks of the chip.
  if (V.papelesTab !== antes) invalidar('cabecera');
}

export function elegirPapel(clave: string) {
  V.papelesTab = clave;
  invalidar('mod-papeles', 'cabecera');
}
