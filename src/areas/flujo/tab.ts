// The tab «Flujo»: one month in view, and everything else folded away until it is asked for.

import { boton, pliegues, toque } from '../../cascara';
import { ico } from '../../iconos';
import { evolucion, type FilaMes, nombreMesCorto } from '../../nucleo/dinero/finanzas';
import { esc, num } from '../../nucleo/formato';
import { barrasSVG, leyenda } from '../../nucleo/graficos/graficos';
import { type Html, html } from '../../nucleo/html';
import {
  apuntarGasto,
  catsGasto,
  finalDeTira,
  mesActual,
  movimientos,
  plegFin,
  tiraMeses,
  trozo,
} from '../finanzas/servicios';
import { parteGastos } from './gastos';
import { parteIngresos } from './ingresos';
import { bloqueLiquidacion } from './liquidacion';
import { tarjetaMes } from './mes';
import { bloqueSuper } from './super';
import { bloqueContraMedia, vistaTendencias } from './tendencias';

const alSuper = (): Html =>
  html`
    <section class="card">
      <h3>${ico('subir', { tam: 20 })}Cómo va el dinero</h3>
      <p class="hint">
        Lo que entra, lo que sale y lo que ahorras, mes a mes, y pudiendo abrir cualquiera de los tres. Vive en Al día.
      </p>
      ${boton('Ver el gráfico', html`${toque('fin-ir')} data-t="resumen"`, { clase: 'suave ancho' })}
    </section>
  `;

export const dibujaBarrasMes = (ev: readonly FilaMes[]): Html =>
  html`
    <section class="card">
      <h3>Los últimos meses</h3>
      ${barrasSVG(
        ev.map(({ mes, n, ingresos, gastos }) => ({
          etiqueta: esc(nombreMesCorto(mes)),
          valores: n ? [ingresos, gastos].map(cents => Math.round((cents ?? 0) / 100)) : [null, null],
        })),
        { valorTxt: euros => html`${num(euros)} €` },
      )}
      ${leyenda([esc('entra'), esc('sale')])}
      <p class="hint">Un mes con un guion es un mes del que no hay datos, no un mes sin gastos.</p>
    </section>
  `;

export function vistaFlujo(): Html {
  const mes = mesActual();
  return html`
    ${apuntarGasto()}
    ${trozo('alSuper', alSuper)}
    ${tiraMeses()}
    ${trozo('mes', () => tarjetaMes(mes))}
    ${pliegues(
      [
        plegFin(
          'fin-como-va',
          'Cómo va el mes',
          'Contra los cinco anteriores y contra tu media',
          () => html`
            <div class="tablero">
              ${dibujaBarrasMes(evolucion(movimientos(), finalDeTira(), 6, catsGasto()))}
              ${trozo('media', bloqueContraMedia)}
            </div>
          `,
        ),
        plegFin('fin-entra', 'Lo que entra', 'Los ingresos del mes, de dónde vienen', parteIngresos),
        plegFin('fin-sale', 'Lo que sale', 'En qué se ha ido, por categorías', parteGastos),
        plegFin('fin-super', 'El súper', 'Lo que costó la compra contra lo que estimé', bloqueSuper),
        plegFin('fin-tarjeta', 'La tarjeta de crédito', 'Lo aplazado y cuándo se liquida', bloqueLiquidacion),
        plegFin(
          'fin-tendencias',
          'Mes a mes',
          'En qué se te va, cuánto ahorras y cómo van tus cuentas',
          vistaTendencias,
        ),
      ],
      { ancha: true },
    )}
    <div class="acciones">
      ${boton('Pegar un extracto', toque('importar-extracto'), { clase: 'suave ancho' })}
      ${boton('De dónde sale esta cifra', html`${toque('explicar-mes')} data-mes="${esc(mes)}"`, { clase: 'suave ancho' })}
    </div>
  `;
}
