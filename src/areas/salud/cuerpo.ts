// The body screen: the half "Cuerpo" of the tab Salud. Each sub-tab is painted by its own area.

import {
  bloqueProtegido,
  boton,
  type Ctx,
  invalidar,
  irAEmbebida,
  modulo,
  ponCampos,
  subtabs,
  V,
} from '../../cascara';
import { num } from '../../nucleo/formato';
import { type Html, html } from '../../nucleo/html';
import { vistaCarrera } from '../carrera/servicios';
import { planDeHoy, tarjetaDeporteApagado, vistaPeso } from '../deporte/servicios';
import { vistaCuerpoHoy, vistaGimnasio } from '../gimnasio/servicios';
import { estadoSaludCorto } from './datos';
import { energia } from './energia';
import { vistaDatos } from './pantalla';

const botonAjustesCuerpo = boton('Ajustes del cuerpo', html`data-pantalla="aj-salud"`, {
  clase: 'suave ancho',
  icono: 'ajustes',
});

interface SubtabCuerpo {
  clave: string;
  etiqueta: string;
  vista: () => Html;
  /** Only with the sport module on. */
  deporte?: true;
}
const SUBTABS_CUERPO: readonly SubtabCuerpo[] = [
  {
    clave: 'hoy',
    etiqueta: 'Hoy',
    vista: () => html`${vistaCuerpoHoy()}${botonAjustesCuerpo}`,
  },
  {
    clave: 'entrenar',
    etiqueta: 'Entrenar',
    vista: vistaGimnasio,
    deporte: true,
  },
  { clave: 'correr', etiqueta: 'Correr', vista: vistaCarrera, deporte: true },
  { clave: 'salud', etiqueta: 'Datos', vista: vistaDatos },
  { clave: 'peso', etiqueta: 'Peso', vista: vistaPeso },
];
const PARES = SUBTABS_CUERPO.map(({ clave, etiqueta }) => [clave, etiqueta] as const);

export function renderCuerpo() {
  const cual = SUBTABS_CUERPO.find(({ clave }) => clave === V.cuerpoTab) ?? SUBTABS_CUERPO[0]!;
  V.cuerpoTab = cual.clave;
  const apagado = cual.deporte && !modulo('deporte');
  ponCampos(
    'cuerpo-cuerpo',
    html`
      ${subtabs('cuerpo-tabs', PARES, cual.clave, { etiqueta: 'Cuerpo', nivel: 2 })}
      <div id="cuerpo-vista">
        ${bloqueProtegido(`cuerpo:${cual.clave}`, apagado ? tarjetaDeporteApagado : cual.vista)}
      </div>
    `,
  );
}

export function elegirSubtab(clave: string) {
  V.cuerpoTab = clave;
  invalidar('mod-cuerpo');
}

/** Opens the body screen from elsewhere, on the sub-tab that the button names. */
export const abrirCuerpo = ({ b }: Ctx) => irAEmbebida('mod-cuerpo', b.dataset.t ?? 'hoy');

/** The line under "Salud". */
export function resumenCuerpo(): string {
  const hoy = energia();
  const partes = [hoy && `Energía ${num(hoy.valor)}`, ...planDeHoy()];
  return partes.filter(Boolean).join(' · ') || estadoSaludCorto();
}
