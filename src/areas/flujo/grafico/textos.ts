// How the long chart is read, by what it shows.

import type { Modo } from '../../../nucleo/dinero/finanzas';
import type { CualVista, EstadoFlujo, SuperVista } from '../../../nucleo/dinero/flujo';
import { esc } from '../../../nucleo/formato';
import { type Html, html } from '../../../nucleo/html';

export const ET_VISTA: Readonly<Record<CualVista, string>> = {
  total: 'Todo',
  ingresos: 'Lo que entra',
  gastos: 'Lo que sale',
};
export const TITULO_VISTA: Readonly<Record<CualVista, string>> = {
  total: 'Lo que entra, lo que sale y lo que queda',
  ingresos: 'De dónde viene lo que entra',
  gastos: 'En qué se va lo que sale',
};

/** What a point does with its twelve months. */
export const hace = (modo: Modo): Html => esc(modo === 'media12' ? 'promedia' : 'suma');

function queEs({ vista, nivel }: EstadoFlujo, { series, extras }: SuperVista): Html {
  if (vista === 'total')
    return html`
      Arriba lo que entra, abajo lo que se va, y la línea es lo que queda: <strong>todo lo que entra y no se gasta es ahorro</strong>, lo dejes en la cuenta o lo apartes a invertir.
    `;
  if (vista === 'gastos' && nivel) return esc('Dentro de esta categoría, mes a mes.');
  if (vista === 'gastos')
    return html`
      Cada franja es una categoría, y la altura es cuánto se va en ella.${
        !!extras.dejadas &&
        esc(
          extras.dejadas === 1
            ? ' La más pequeña va en «Lo demás».'
            : ` Las ${extras.dejadas} más pequeñas van juntas en «Lo demás».`,
        )
      }
    `;
  if (nivel === 'otros') return esc('Todo lo que entra y no es la nómina, por categorías.');
  if (!nivel)
    return html`
      Cuánto de lo que entra en esta casa es la nómina y cuánto no. Cuenta como sueldo lo que esté clasificado como nómina <strong>y lo que esté enlazado con un recibo</strong>.
    `;
  const estimado =
    series.some(s => s.estimado) &&
    html`
      El IRPF que ves sale de <strong>restar lo demás del total de deducciones</strong> del recibo, porque tu nómina no lo trae como línea suelta: es una estimación, y si lleva dentro alguna otra deducción que tampoco he sabido leer, ahí estará.
    `;
  return html`
    ${estimado && html`${estimado} `}Arriba lo que te pagan, abajo <strong>lo que se queda por el camino</strong> —el IRPF y las cotizaciones—, y la línea es el neto que te llega. La suma de arriba es el <strong>bruto</strong>, así que es mayor que las dos franjas de «Lo que entra»: esas son netas.
  `;
}

export const pieSuper = (estado: EstadoFlujo, vista: SuperVista): Html =>
  html`
    ${queEs(estado, vista)} ${
      estado.modo === 'mes'
        ? esc(
            'Toca un mes para ver su desglose y los apuntes que lo componen, o arrastra sobre el gráfico para acercarte a un tramo.',
          )
        : html`
          Cada punto ${hace(estado.modo)} los doce meses anteriores, así que un punto solo sale cuando esos doce están enteros.
        `
    }
  `;

/** Why nothing is drawn. `meses`: how many there are from the first to the last with data. */
export function porQueNada({ modo, tramo }: EstadoFlujo, meses: number, todasApagadas: boolean): Html {
  if (todasApagadas) return esc('Las has quitado todas: enciende alguna en la leyenda.');
  if (tramo) return esc('En este tramo no hay meses suficientes que pintar.');
  if (modo === 'mes') return esc('Todavía no hay meses suficientes que pintar.');
  const cada = html`
    Cada punto ${hace(modo)} los doce meses anteriores, y para eso los doce tienen que estar enteros.
  `;
  return meses > 12
    ? html`${cada} Aquí hay ${meses} meses pero con algún hueco por medio, y un hueco no es un cero.`
    : html`${cada} Para una línea hacen falta trece meses seguidos, y aquí hay ${meses}.`;
}
