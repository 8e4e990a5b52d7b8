// Every movement of the month in view that brought money, or that took it.

import { lista } from '../../cascara';
import { mesDeISO, porFecha } from '../../nucleo/dinero/finanzas';
import { cuantos } from '../../nucleo/formato';
import { type Html, html } from '../../nucleo/html';
import type { Movimiento } from '../../nucleo/tipos/dinero';
import { filaMovimiento, mesActual, movimientos, plegFin } from '../finanzas/servicios';

/** Newest first. */
export const losDelMes = (son: (m: Movimiento) => boolean): Movimiento[] => {
  const mes = mesActual();
  return movimientos()
    .filter(m => mesDeISO(m.fecha) === mes && son(m))
    .sort((a, b) => porFecha(b, a));
};

export function todosLosDelMes(que: 'ingresos' | 'gastos'): Html {
  const movs = losDelMes(m => (que === 'ingresos' ? m.cents > 0 : m.cents < 0));
  return plegFin(
    `fin-todos-${que}`,
    `Todos los ${que} del mes`,
    movs.length
      ? `${cuantos(movs.length, 'movimiento', 'movimientos')} · tócalos para verlos o quitarlos`
      : 'Nada este mes',
    () =>
      movs.length
        ? html`<section class="card densa">${lista(movs.map(filaMovimiento))}</section>`
        : html`<p class="hint">Nada este mes.</p>`,
  );
}
