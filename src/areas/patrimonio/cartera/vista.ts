// The portfolio: only what carries purchases, measured against what it cost.

import { boton, toque } from '../../../cascara';
import { ico } from '../../../iconos';
import { unidadesDe } from '../../../nucleo/dinero/cartera';
import { type Html, html } from '../../../nucleo/html';
import type { Posicion } from '../../../nucleo/tipos/dinero';
import { trozo } from '../../finanzas/servicios';
import { abiertas, cotiz } from '../comun';
import { bloqueRiesgo } from '../precios/riesgo';
import { bloqueCartera } from './cabecera';
import { bloqueDescuadres } from './descuadres';
import { bloqueReparto, bloqueRumbo } from './reparto';
import { bloqueValores } from './valores';

const esValor = (pos: Posicion): boolean => unidadesDe(pos) > 0 || !!pos.lotes?.length;

const sinCartera = (): Html =>
  html`
    <section class="card">
      <h3>${ico('subir', { tam: 20 })}Sin cartera todavía</h3>
      <p class="hint">
        Aquí va lo que cotiza: acciones, fondos, ETF, bonos. Con sus compras apuntadas sale lo único que importa de una inversión —si gana dinero—, y con su símbolo el precio llega solo.
      </p>
      <p class="hint">
        Lo que no cotiza —el piso, el efectivo, el plan de pensiones— vive en <b>Patrimonio</b>: son dos totales distintos y mezclarlos da porcentajes absurdos.
      </p>
      <div class="acciones">
        ${boton('Traer el extracto del bróker', toque('importar-cartera'), { clase: 'ancho' })}
        ${boton('Apuntar una posición', toque('nueva-posicion'), { clase: 'suave ancho' })}
      </div>
    </section>
  `;

export function vistaCartera(): Html {
  const todas = abiertas();
  const valores = todas.filter(esValor);
  if (!valores.length) return sinCartera();
  const precios = cotiz();
  return html`
    <div class="tablero">
      ${trozo('cabecera', () => bloqueCartera(valores, precios))}
      ${trozo('descuadres', () => bloqueDescuadres(todas))}
      ${trozo('valores', () => bloqueValores(valores, precios))}
      ${trozo('reparto', () => bloqueReparto(valores, precios))}
      ${trozo('riesgo', () => bloqueRiesgo(valores, precios))}
      ${trozo('rumbo', () => bloqueRumbo(todas, precios))}
    </div>
  `;
}
