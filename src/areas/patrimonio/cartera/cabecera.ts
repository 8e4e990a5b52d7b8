// Whether what was invested makes money: value against cost, and the two returns side by side.

import { boton, fila, lista, toque } from '../../../cascara';
import { ico } from '../../../iconos';
import {
  cerradasConSalida,
  flujos,
  frescura,
  type Invertido,
  loInvertido,
  rentasTotales,
  reparto,
  type Twr,
  tir,
  twrCartera,
} from '../../../nucleo/dinero/cartera';
import { difDias, hoyISO } from '../../../nucleo/fechas';
import { cts, ctsCorto, cuantos, esc, listar, pct } from '../../../nucleo/formato';
import { type Html, html, NADA } from '../../../nucleo/html';
import type { Cotizacion, Posicion } from '../../../nucleo/tipos/dinero';
import { clasesActivo, fin } from '../../finanzas/servicios';
import { pastilla, posiciones, subida, tono } from '../comun';
import { configurado } from '../precios/cotizaciones';
import { sinSimbolo } from '../precios/refrescar';

type Cotiz = Record<string, Cotizacion>;
const ANIO = 365;

function sinCambio(valores: readonly Posicion[], cotiz: Cotiz): Html {
  const { cruzadas } = reparto(valores, cotiz, clasesActivo(), hoyISO());
  if (!cruzadas.length) return NADA;
  const divisas = [...new Set(cruzadas.map(({ cotiza }) => cotiza).filter(Boolean))].join(', ');
  return html`
    <p class="hint">
      ${esc(
        `De ${cruzadas.map(({ nombre }) => nombre).join(', ')} no tengo el cambio de ${divisas || 'su divisa'}, así que ${cruzadas.length === 1 ? 'vale' : 'valen'} lo que decía tu último extracto y no el precio de hoy. Toca actualizar los precios y lo pido.`,
      )}
    </p>
  `;
}

const filaGanado = ({ latente, coste, parte }: Invertido): Html | false =>
  latente !== null &&
  fila(esc('Lo que llevas ganado'), {
    detalle: html`Sobre ${ctsCorto(coste)} puestos · todavía sin vender`,
    fin: pastilla(latente, html`${cts(latente)}${parte !== null && html` (${subida(parte)})`}`),
  });

function filaCobros(invertidas: readonly Posicion[], cotiz: Cotiz): Html | false {
  const rentas = rentasTotales(invertidas, hoyISO(), cotiz);
  return (
    !!rentas &&
    fila(esc('Lo que te han pagado'), {
      detalle: html`
        ${esc(`${cuantos(rentas.veces, 'cobro', 'cobros')} de ${cuantos(rentas.posiciones, 'posición', 'posiciones')}`)}
        ${!!rentas.ultimoAnio && html` · ${ctsCorto(rentas.ultimoAnio)} en el último año`}
      `,
      fin: pastilla(rentas.total, cts(rentas.total)),
    })
  );
}

const filaTwr = (twr: Twr | null): Html | false =>
  !!twr &&
  fila(esc('Cómo lo ha hecho la inversión'), {
    detalle:
      twr.anual === null
        ? html`
          Un ${pct(twr.total)} en ${esc(cuantos(twr.dias, 'día', 'días'))} · menos de un año no se anualiza
        `
        : html`Un ${pct(twr.anual)} al año · esto es lo comparable con un índice`,
    fin: pastilla(twr.total, subida(twr.total)),
  });

/** The money-weighted return, or why there is none. A gain under a year is never annualised. */
function loRentado({ posiciones: invertidas }: Invertido, cotiz: Cotiz) {
  const hoy = hoyISO();
  // What came in on a day that nobody knows counts neither as money put in nor as value.
  const conFecha = (pos: Posicion) => !pos.lotes?.some(({ iso }) => !iso);
  const [fechadas, cerradas] = [invertidas, cerradasConSalida(posiciones())].map(todas =>
    todas.filter(conFecha),
  );
  const caja = flujos([...fechadas!, ...cerradas!], { cotizaciones: cotiz });
  const reciente = !!caja[0] && difDias(caja[0].iso, hoy) < ANIO;
  const anual = reciente ? null : tir(caja, loInvertido(fechadas, cotiz, hoy).valor, hoy);
  const sinFecha = invertidas.filter(pos => !conFecha(pos)).map(({ nombre }) => nombre);
  const porque = sinFecha.length
    ? ': hay compras sin fecha, y sin saber cuándo metiste el dinero no sale un número que signifique algo'
    : reciente && ': todavía no hace un año de la primera compra';
  return {
    fila:
      anual !== null &&
      fila(esc('Lo que te ha rentado a ti'), {
        detalle: esc('Anualizado, contando cuándo metiste cada euro'),
        fin: pastilla(anual, subida(anual)),
      }),
    nota:
      anual === null
        ? invertidas.length > 0 &&
          html`
            <p class="hint">
              Todavía no puedo calcularte la rentabilidad anualizada${porque && esc(porque)}.
            </p>
          `
        : sinFecha.length > 0 &&
          html`
            <p class="hint">
              «Lo que te ha rentado a ti» no cuenta ${esc(listar(sinFecha))}: hay compras sin fecha.
            </p>
          `,
  };
}

const seQueda = (n: number): string => (n === 1 ? 'posición se queda' : 'posiciones se quedan');
const fueraDeLaCuenta = ({ sinPrecio, descuadradas }: Invertido): Html[] => [
  ...(sinPrecio
    ? [
        html`
          <p class="hint">
            ${sinPrecio} ${esc(seQueda(sinPrecio))} fuera de la rentabilidad por no tener precio: contar lo que costó sin lo que vale daría una pérdida inventada.
          </p>
        `,
      ]
    : []),
  ...(descuadradas
    ? [
        html`
          <p class="hint">
            ${descuadradas} ${esc(seQueda(descuadradas))} fuera de la rentabilidad porque falta apuntar alguna compra o venta: lo que vale y lo que costó hablarían de títulos distintos.
          </p>
        `,
      ]
    : []),
];

function deLosPrecios(valores: readonly Posicion[], cotiz: Cotiz): Html {
  const { simbolos, faltan, dias } = frescura(valores, cotiz, hoyISO());
  if (dias !== null)
    return html`
      <p class="hint">
        Precios vistos ${esc(dias > 0 ? `hace ${cuantos(dias, 'día', 'días')}` : 'hoy')}
        ${faltan.length > 0 && esc(` · de ${[...new Set(faltan)].join(', ')} no tengo precio`)}.
      </p>
    `;
  if (!simbolos.length) return NADA;
  return html`
    <p class="hint">
      Todavía no tengo ningún precio. ${esc(
        configurado()
          ? 'Toca actualizar para pedirlos.'
          : 'Este despliegue no tiene el puente montado, así que los precios los pones tú.',
      )}
    </p>
  `;
}

function pedirPrecios(valores: readonly Posicion[]): Html {
  if (!configurado()) return NADA;
  const n = sinSimbolo().filter(({ id }) => valores.some(pos => pos.id === id)).length;
  return html`
    ${
      n > 0 &&
      html`
        <p class="hint">
          ${n} ${esc(n === 1 ? 'posición viene' : 'posiciones vienen')} con su ISIN y sin símbolo. El ISIN es como las llama tu bróker y el símbolo es como las llama la fuente de precios: <b>puedo traducirlo</b>, y con eso llegan solos el precio de hoy y la evolución.
        </p>
        ${boton('Buscar sus símbolos', toque('buscar-simbolos'), { clase: 'ancho' })}
      `
    }
    ${
      valores.some(({ simbolo }) => simbolo) &&
      boton('Actualizar los precios', toque('refrescar-precios'), { clase: 'suave ancho' })
    }
  `;
}

export function bloqueCartera(valores: readonly Posicion[], cotiz: Cotiz): Html {
  const invertido = loInvertido(valores, cotiz, hoyISO());
  const { valor, parte, posiciones: invertidas } = invertido;
  const rentado = loRentado(invertido, cotiz);
  return html`
    <section class="card">
      <div class="card-cab">
        <h3>${ico('subir', { tam: 22 })}<span class="cifra media">${ctsCorto(valor)}</span></h3>
        ${parte !== null && html`<b class="importe ${tono(parte)}">${subida(parte)}</b>`}
      </div>
      <p class="hint">
        Es <b>lo que tienes invertido</b> con compras apuntadas, que no es tu patrimonio: el piso y el efectivo están en «Dónde está». Aquí todo se mide contra lo que costó.
      </p>
      ${sinCambio(valores, cotiz)}
      ${lista([
        filaGanado(invertido),
        filaCobros(invertidas, cotiz),
        filaTwr(twrCartera(fin().instantaneas, posiciones(), cotiz)),
        rentado.fila,
      ])}
      ${rentado.nota}
      ${fueraDeLaCuenta(invertido)}
      ${deLosPrecios(valores, cotiz)}
      ${pedirPrecios(valores)}
    </section>
  `;
}
