// Savings goals, and how long the cash would last without any income.

import { boton, fila, lista, toque } from '../../cascara';
import { ico } from '../../iconos';
import { type EstadoObjetivo, estadoObjetivo, mesCortoDe, mesDeISO } from '../../nucleo/dinero/finanzas';
import { mesParaMeta } from '../../nucleo/dinero/proyeccion';
import { hoyISO } from '../../nucleo/fechas';
import { cts, ctsCorto, cuantos, esc, num } from '../../nucleo/formato';
import { type Html, html, NADA } from '../../nucleo/html';
import { anotar } from '../../nucleo/registro';
import type { Objetivo } from '../../nucleo/tipos/dinero';
import { colchonDeHoy, fin } from '../finanzas/servicios';
import { contextoProyeccion } from '../patrimonio/servicios';

const enMeses = (n: number): string => cuantos(n, 'mes', 'meses');

function tarjetaColchon(): Html {
  const { efectivo, mensual, meses } = colchonDeHoy();
  return html`
    <section class="card">
      <div class="card-cab">
        <h3>El colchón</h3>
        ${meses !== null && html`<span class="pill">${esc(enMeses(meses))}</span>`}
      </div>
      <p class="hint">
        ${
          meses === null
            ? esc(
                'Para calcularlo hacen falta dos cosas: cuánto tienes en efectivo y cuánto se te va en fijos. Todavía falta alguna.',
              )
            : html`
              Con ${ctsCorto(efectivo ?? 0)} en efectivo y ${ctsCorto(mensual)} al mes de gastos fijos, aguantarías <b>${esc(enMeses(meses))}</b> sin ingresos. Lo que se suele recomendar son entre tres y seis${esc(meses < 3 ? ', así que este es el primer sitio donde poner dinero.' : '.')}
            `
        }
      </p>
    </section>
  `;
}

/** Where the goal stands, and whether that presses. */
function comoVa({ listo, llega, alRitmo, mesesQueFaltan, aporteNecesario }: EstadoObjetivo): [Html, boolean] {
  if (listo) return [esc('Ya está'), false];
  if (llega)
    return [
      esc(`Llegas: ${enMeses(alRitmo ?? 0)} a este ritmo, y tienes ${num(mesesQueFaltan ?? 0)}`),
      false,
    ];
  if (llega === false && (mesesQueFaltan ?? 0) <= 0) return [esc('La fecha ya ha pasado'), true];
  if (llega === false) return [html`No llegas: harían falta ${cts(aporteNecesario)} al mes`, true];
  if (alRitmo !== null)
    return [esc(`${enMeses(alRitmo)} a este ritmo · sin fecha no puedo decirte si llegas`), false];
  return [esc('Sin aporte mensual no puedo estimar cuándo'), false];
}

/** When the wealth, as it is projected, reaches what is missing; nothing while there is no projection. */
function segunProyeccion({ para }: Objetivo, { listo, falta }: EstadoObjetivo): Html {
  if (listo) return NADA;
  try {
    const contexto = contextoProyeccion();
    const serie = contexto.listo ? contexto.resultado?.central.serie : undefined;
    const ultimo = serie?.at(-1);
    if (!ultimo) return NADA;
    const mes = mesParaMeta(serie, falta);
    if (!mes)
      return esc(`Con tu escenario de «Dentro de unos años» no se llega antes de ${mesCortoDe(ultimo.mes)}.`);
    const tarde = para && mesDeISO(mes) > para ? ', después de la fecha' : '';
    return esc(
      `Con tu escenario de «Dentro de unos años», el ahorro llega a esta cifra en ${mesCortoDe(mes)}${tarde}.`,
    );
  } catch (error) {
    anotar('finanzas:meta', error);
    return NADA;
  }
}

function tarjetaMeta(meta: Objetivo): Html {
  const estado = estadoObjetivo(meta, hoyISO());
  const [texto, urge] = comoVa(estado);
  const segun = segunProyeccion(meta, estado);
  const parte = num(estado.parte, 1);
  return html`
    <section class="card">
      <div class="card-cab">
        <h3>${ico('estrella', { tam: 20, lleno: estado.listo })}${esc(meta.nombre)}</h3>
        <span class="pill${estado.listo && esc(' verde')}">${parte} %</span>
      </div>
      <div class="barra${urge && esc(' terracota')}" role="img" aria-label="${parte} %">
        <i style="width:${estado.parte}%"></i>
      </div>
      ${lista([
        fila(html`${cts(estado.lleva)} de ${cts(estado.meta)}`, {
          detalle: html`<span${urge && html` class="urge"`}>${texto}</span>${segun && html`<br>${segun}`}`,
        }),
      ])}
      <div class="acciones">
        ${boton('Meter dinero', toque('meta-aportar', { id: meta.id }), { clase: 'mini' })}
        ${boton('Cambiarla', toque('meta-editar', { id: meta.id }), { clase: 'mini ghost' })}
      </div>
    </section>
  `;
}

export function parteMetas(): Html {
  const metas = fin().objetivos ?? [];
  return html`
    <div class="tablero">
      ${tarjetaColchon()}
      ${metas.map(tarjetaMeta)}
      ${
        !metas.length &&
        html`
          <section class="card">
            <h3>Sin metas</h3>
            <p class="hint">
              Una meta es una cifra y una fecha: el viaje, el coche, el colchón. La app no te va a decir que vas bien si no vas bien.
            </p>
          </section>
        `
      }
    </div>
    ${boton('Nueva meta', toque('meta-nueva'), { clase: 'suave ancho' })}
  `;
}
