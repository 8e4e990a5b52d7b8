// How the portfolio is split, and how far that is from what one wants.

import { boton, fila, icoSeguro, lista, toque } from '../../../cascara';
import { ico } from '../../../iconos';
import { desvioObjetivo, type FilaObjetivo, reparto } from '../../../nucleo/dinero/cartera';
import { hoyISO } from '../../../nucleo/fechas';
import { ctsCorto, cuantos, esc, num, pct } from '../../../nucleo/formato';
import { type Html, html, NADA, une } from '../../../nucleo/html';
import type { Cotizacion, Posicion } from '../../../nucleo/tipos/dinero';
import { clasesActivo, fin, tartaCategorias } from '../../finanzas/servicios';
import { claseDe } from '../comun';

/** From this share on, the weight of the largest position is worth knowing. */
const GORDO = 40;

export function bloqueReparto(valores: readonly Posicion[], cotiz: Record<string, Cotizacion>): Html {
  const { clases, divisas, concentracion } = reparto(valores, cotiz, clasesActivo(), hoyISO());
  if (!clases.length) return NADA;
  return html`
    ${tartaCategorias(clases, 'Cómo está repartido')}
    <section class="card">
      ${lista(
        clases.map(({ id, nombre, parte, n, cents }) =>
          fila(esc(nombre), {
            guia: icoSeguro(claseDe(id).icono, { tam: 20 }),
            detalle: html`${pct(parte)} · ${esc(cuantos(n, 'sitio', 'sitios'))}`,
            fin: html`<b class="importe">${ctsCorto(cents)}</b>`,
          }),
        ),
      )}
      ${
        divisas.length > 1 &&
        html`
          <p class="hint">
            En divisas: ${une(
              divisas.map(({ nombre, parte }) => html`${esc(nombre)} ${pct(parte)}`),
              esc(' · '),
            )}.
          </p>
        `
      }
      ${
        (concentracion ?? 0) >= GORDO &&
        html`
          <p class="hint">
            Lo más gordo pesa un ${pct(concentracion!)} del total. No es ni bueno ni malo: es un dato, y conviene saberlo.
          </p>
        `
      }
    </section>
  `;
}

function filaRumbo({ id, parte, quiero, desvio, comprar }: FilaObjetivo): Html {
  const como =
    Math.abs(desvio) < 1
      ? 'en su sitio'
      : `${num(Math.abs(desvio), 1)} puntos de ${desvio > 0 ? 'más' : 'menos'}`;
  return fila(esc(claseDe(id).nombre), {
    detalle: html`Tienes un ${pct(parte)} y quieres un ${pct(quiero)} · ${esc(como)}`,
    fin: comprar > 0 && html`<span class="pill verde">Mete aquí ${ctsCorto(comprar)}</span>`,
  });
}

export function bloqueRumbo(abiertas: readonly Posicion[], cotiz: Record<string, Cotizacion>): Html {
  const { _aporteMes: aporte = 0, ...objetivo } = fin().objetivoCartera ?? {};
  const desvio = desvioObjetivo(
    reparto(abiertas, cotiz, clasesActivo(), hoyISO()),
    objetivo,
    Number(aporte) || 0,
  );
  const abrir = (texto: string) => boton(texto, toque('hoja-objetivo-cartera'), { clase: 'suave ancho' });
  if (!desvio)
    return html`
      <section class="card">
        <h3>${ico('automatico', { tam: 20 })}Tu rumbo</h3>
        <p class="hint">
          Si dices qué reparto quieres —cuánta renta variable, cuánto efectivo—, te digo cuánto te has desviado y qué comprar con la próxima aportación para volver, <b>sin vender nada</b>.
        </p>
        ${abrir('Poner el reparto que quiero')}
      </section>
    `;
  return html`
    <section class="card">
      <div class="card-cab">
        <h3>${ico('automatico', { tam: 20 })}Tu rumbo</h3>
        <span class="pill">${num(desvio.desvioTotal, 1)} pts</span>
      </div>
      ${lista(desvio.filas.map(filaRumbo))}
      <p class="hint">
        ${
          desvio.reparte
            ? html`
              Así es cómo repartir los ${ctsCorto(aporte)} de la próxima aportación. No propongo vender nada: vender tiene coste fiscal y comisiones, y con una cartera que sigue creciendo casi nunca hace falta.
            `
            : esc('Dime cuánto metes al mes y te digo cómo repartirlo para volver al rumbo sin vender nada.')
        }
      </p>
      ${abrir('Cambiar el reparto')}
    </section>
  `;
}
