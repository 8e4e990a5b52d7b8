// The money beside the securities: what the broker's cash account moved, and what it holds.

import { campoLista } from '../../../cascara';
import { ico } from '../../../iconos';
import {
  type FotoBroker,
  factorDeSplit,
  type PosicionLeida,
  type SplitLeido,
} from '../../../nucleo/documentos/extracto_cartera';
import { fechaClara } from '../../../nucleo/fechas';
import { cts, ctsCorto, cuantos, esc, listar, num } from '../../../nucleo/formato';
import { type Html, html, NADA } from '../../../nucleo/html';
import { cuentasConocidas, nombreCuenta } from '../../finanzas/servicios';
import { cuentaDelBroker, deBanco } from '../cuentas';
import { aviso, largo } from '../piezas';
import type { Cartera } from '../vista';
import { cuentaDelCsv, guardadaDe, movimientosNuevos, splitsNuevos } from './lectura';

/** Whether the cash is noted unless one chooses otherwise: where no account looks like the broker's, it is not. */
export const seApuntaElEfectivo = ({ efectivoCents, fecha }: FotoBroker): boolean =>
  efectivoCents !== null && !!fecha && (!!cuentaDelBroker() || !deBanco(cuentasConocidas()).length);

export function bloqueEfectivoBroker({ efectivoCents, fecha }: FotoBroker): Html {
  if (efectivoCents === null || !fecha) return NADA;
  const posibles = deBanco(cuentasConocidas());
  return html`
    <section class="card">
      <div class="card-cab">
        <h3>${ico('ahorro', { tam: 20 })}Y el efectivo</h3>
        <b class="importe">${cts(efectivoCents)}</b>
      </div>
      <p class="hint">
        El extracto dice que a ${esc(largo(fecha))} tenías eso en metálico en el bróker. Es el saldo que te pido para cerrar el mes: si lo apunto aquí, deja de hacer falta traerlo aparte.
      </p>
      ${
        posibles.length
          ? campoLista(
              'ef-cuenta',
              '¿De qué cuenta?',
              [['', 'No apuntarlo'], ...posibles.map(({ id, nombre }) => [id, nombre || id] as const)],
              cuentaDelBroker()?.id ?? '',
            )
          : html`
            <p class="hint">
              Todavía no tienes ninguna cuenta apuntada, así que la creo con el nombre del bróker.
            </p>
          `
      }
    </section>
  `;
}

/** Securities that were split although nothing says that they were ever bought. */
function sinCompras(splits: readonly SplitLeido[]): Html {
  const nombres = [...new Set(splits.map(split => split.nombre))];
  if (!nombres.length) return NADA;
  return aviso(
    `De ${listar(nombres)} no encuentro compras anteriores a su split, así que no lo puedo aplicar. Trae el fichero donde están y, después, vuelve a traer este.`,
  );
}

export function elDinero(cartera: Cartera, posiciones: readonly PosicionLeida[]): Html {
  const { csv } = cartera;
  if (!csv) return NADA;
  const { entran, repes } = movimientosNuevos(csv);
  const nuevos = splitsNuevos(cartera).map(split => {
    const pos = posiciones.find(p => p.isin === split.isin) ?? guardadaDe(split.isin);
    return { split, factor: pos ? factorDeSplit(pos, split) : null };
  });
  const splits = nuevos.flatMap(({ split: { nombre, fecha }, factor }) =>
    factor && factor !== 1 ? `${nombre}: ${num(factor, 2)} por 1 el ${fechaClara(fecha)}` : [],
  );
  return html`
    <section class="card">
      <h3>${ico('ahorro', { tam: 20 })}Y el dinero de la cuenta</h3>
      <p class="hint">
        El CSV trae también lo que pasa por la cuenta de Trade Republic: ${esc(cuantos(entran.length, 'movimiento', 'movimientos'))}
        ${
          repes.length > 0 && esc(` (y ${repes.length} que ya tenías)`)
        } —lo que metiste, las compras, los dividendos, los intereses y los impuestos—. Entran como cuenta «${esc(nombreCuenta(cuentaDelCsv()))}», y las transferencias se emparejan solas con las de tu banco para no contar el dinero dos veces.
      </p>
      ${
        splits.length > 0 &&
        html`
          <p class="hint">
            ${esc(splits.length === 1 ? 'Y un split que el CSV sí apunta: ' : 'Y splits que el CSV sí apunta: ')}
            ${esc(splits.join(' · '))}. Lo aplico a los lotes de antes de esa fecha, sin tocar los euros.
          </p>
        `
      }
      ${
        csv.ignoradas > 0 &&
        html`
          <p class="hint">
            ${esc(cuantos(csv.ignoradas, 'fila', 'filas'))} de migración de custodia sin efecto: salen y entran el mismo día.
          </p>
        `
      }
    </section>
    ${sinCompras(nuevos.flatMap(({ split, factor }) => (factor === null ? split : [])))}
  `;
}

export function laCaja({ ops, csv }: Cartera): Html {
  const { intereses, bonificaciones, impuestos } = ops.caja;
  const partes = [
    intereses && `${ctsCorto(intereses)} de intereses del efectivo`,
    bonificaciones && `${ctsCorto(bonificaciones)} en bonificaciones`,
    impuestos && `${ctsCorto(Math.abs(impuestos))} de impuestos`,
  ].filter(Boolean);
  if (csv || !partes.length) return NADA;
  return html`
    <p class="hint">
      En el extracto hay además ${esc(partes.join(', '))}. No son de ningún valor —son de la cuenta— así que no entran en la cartera. Si los quieres en tus ingresos, apúntalos desde Flujo.
    </p>
  `;
}
