// The tabs of Money, and every name by which a place inside them is asked for.

import type { Html } from '../../nucleo/html';
import { vistaFijosMetas } from '../fijos/servicios';
import { vistaFlujo } from '../flujo/servicios';
import { vistaSueldo } from '../nominas/servicios';
import { vistaPatrimonio } from '../patrimonio/servicios';
import { vistaAlDia } from './alDia';

export type Tab = 'aldia' | 'flujo' | 'sueldo' | 'fijos' | 'patrim';

/** The tabs in their order; other areas bring most of them. */
export const SUBTABS_FIN: readonly { clave: Tab; etiqueta: string; vista: () => Html }[] = [
  { clave: 'aldia', etiqueta: 'Al día', vista: vistaAlDia },
  { clave: 'flujo', etiqueta: 'Flujo', vista: vistaFlujo },
  { clave: 'sueldo', etiqueta: 'Sueldo', vista: vistaSueldo },
  { clave: 'fijos', etiqueta: 'Fijos', vista: vistaFijosMetas },
  { clave: 'patrim', etiqueta: 'Tengo', vista: vistaPatrimonio },
];

/** Every name that a caller may ask for: its tab, and the folding section that opens there. */
const FIN_ALIAS: Readonly<Record<string, readonly [tab: Tab, seccion?: string]>> = {
  resumen: ['aldia'],
  mes: ['flujo'],
  ahorro: ['fijos'],
  tendencias: ['flujo', 'fin-tendencias'],
  categorias: ['flujo', 'fin-tendencias'],
  cierre: ['aldia', 'fin-cierre'],
  prevision: ['aldia', 'fin-prevision'],
  agenda: ['aldia', 'fin-agenda'],
  fijos: ['fijos'],
  presupuesto: ['fijos', 'fin-presupuesto'],
  suscripciones: ['fijos', 'fin-fijos'],
  metas: ['fijos', 'fin-metas'],
  deuda: ['fijos', 'fin-deuda'],
  cartera: ['patrim', 'fin-cartera'],
  patrimonio: ['patrim'],
  cuentas: ['patrim', 'fin-cuentas'],
  nomina: ['sueldo'],
  proyeccion: ['patrim', 'fin-proyeccion'],
  futuro: ['patrim', 'fin-proyeccion'],
  jubilacion: ['patrim', 'fin-proyeccion'],
};

export function finDestino(nombre = ''): readonly [tab: Tab, seccion?: string] {
  if (Object.hasOwn(FIN_ALIAS, nombre)) return FIN_ALIAS[nombre]!;
  return [SUBTABS_FIN.find(({ clave }) => clave === nombre)?.clave ?? 'aldia'];
}
