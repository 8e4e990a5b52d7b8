// The body screen: the half "Cuerpo" of the tab Salud. Each sub-tab is painted by its own area.

import {
  AUN_NO,
  type Ctx,
  invalidar,
  irAEmbebida,
  modulo,
  pon,
  subtabs,
  trozo,
  V,
  vecinos,
} from '../../cascara';
import { type Html, html } from '../../nucleo/html';
import { planDeHoy, tarjetaDeporteApagado } from '../deporte/servicios';
import { estadoSaludCorto } from './datos';

interface SubtabCuerpo {
  clave: string;
  etiqueta: string;
  vista: () => Html | undefined;
  /** Only with the sport module on. */
  deporte?: true;
}
const SUBTABS_CUERPO: readonly SubtabCuerpo[] = [
  { clave: 'hoy', etiqueta: 'Hoy', vista: () => vecinos.vistaCuerpoHoy?.() },
  { clave: 'entrenar', etiqueta: 'Entrenar', vista: () => vecinos.vistaGimnasio?.(), deporte: true },
  { clave: 'correr', etiqueta: 'Correr', vista: () => vecinos.vistaCarrera?.(), deporte: true },
  { clave: 'salud', etiqueta: 'Datos', vista: () => undefined },
  { clave: 'peso', etiqueta: 'Peso', vista: () => undefined },
];
const PARES = SUBTABS_CUERPO.map(({ clave, etiqueta }) => [clave, etiqueta] as const);

export function renderCuerpo() {
  const cual = SUBTABS_CUERPO.find(({ clave }) => clave === V.cuerpoTab) ?? SUBTABS_CUERPO[0]!;
  V.cuerpoTab = cual.clave;
  const apagado = cual.deporte && !modulo('deporte');
  const vista = apagado ? tarjetaDeporteApagado : () => cual.vista() ?? AUN_NO;
  pon(
    'cuerpo-cuerpo',
    html`
      ${subtabs('cuerpo-tabs', PARES, cual.clave, { etiqueta: 'Cuerpo' })}
      <div id="cuerpo-vista">${trozo(`cuerpo:${cual.clave}`, vista)}</div>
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
export const resumenCuerpo = (): string => planDeHoy().join(' · ') || estadoSaludCorto();
