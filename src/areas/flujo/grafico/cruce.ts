// Why the salary that reached the bank and the payslips differ, each reason with the way to put it right.

import { boton, chip, dato, fila, lista, toque } from '../../../cascara';
import { ico } from '../../../iconos';
import { nombreMesCorto, nombreMesLargo } from '../../../nucleo/dinero/finanzas';
import {
  type ContextoFlujo,
  cruceSueldo,
  type EstadoFlujo,
  type FilaCruce,
} from '../../../nucleo/dinero/flujo';
import { cts, ctsCorto, cuantos, esc } from '../../../nucleo/formato';
import { type Html, html, NADA } from '../../../nucleo/html';

const TOPE = 6;
/** What the payslips round away in a month. */
const REDONDEO = 100;

const ingresos = (n: number): string => cuantos(n, 'ingreso', 'ingresos');
const recibos = (n: number): string => cuantos(n, 'recibo', 'recibos');

const PORQUE_CRUCE: Readonly<Record<FilaCruce['falta'], (fila: FilaCruce) => string>> = {
  recibo: ({ nIngresos, nRecibos }) =>
    `${nIngresos} ingresos y ${recibos(nRecibos)}: te falta traer uno, y a estas alturas del año casi siempre es la paga extra`,
  ingreso: ({ nIngresos, nRecibos }) =>
    `${nRecibos} recibos y ${ingresos(nIngresos)}: uno de los recibos no tiene su cobro casado, o está clasificado en otra categoría`,
  importe: ({ nIngresos, nRecibos }) =>
    `${nIngresos === 1 ? 'Un ingreso' : ingresos(nIngresos)} y ${nRecibos === 1 ? 'un recibo' : recibos(nRecibos)}, y los importes no coinciden: un embargo, un anticipo o algo que leí mal del recibo`,
};

const ACCION_CRUCE: Readonly<
  Record<FilaCruce['falta'], (mes: string) => readonly [accion: string, texto: string, datos: Html]>
> = {
  recibo: () => ['importar-extracto', 'Traer el recibo que falta', NADA],
  ingreso: mes => ['fin-ir-mes', 'Ver los ingresos de ese mes', html` data-mes="${esc(mes)}"`],
  importe: () => ['fin-ir', 'Abrir el recibo', html` data-t="nomina"`],
};

export const verNominas = (): Html =>
  boton('Ver tus nóminas', html`${toque('fin-ir')} data-t="nomina"`, { clase: 'suave ancho' });

function filaMes(cruce: FilaCruce): Html {
  const [accion, texto, datos] = ACCION_CRUCE[cruce.falta](cruce.mes);
  return fila(esc(nombreMesLargo(cruce.mes)), {
    detalle: html`
      <b>${cts(cruce.banco)} · recibo ${cts(cruce.recibo)}</b>
      <br>
      ${esc(PORQUE_CRUCE[cruce.falta](cruce))}
    `,
    bajo: chip(esc(texto), html`${toque(accion)}${datos}`),
  });
}

const enumera = (que: string, meses: readonly string[]): Html | false =>
  meses.length > 0 &&
  html`
    <p class="hint">
      ${esc(que)}: ${esc(meses.slice(0, TOPE).map(nombreMesCorto).join(', '))}
      ${meses.length > TOPE && esc(' y más')}.
    </p>
  `;

export function bloqueCruceSueldo(estado: EstadoFlujo, ctx: ContextoFlujo, meses: number): Html {
  if (estado.vista !== 'ingresos' || estado.nivel !== 'sueldo' || !ctx.nominas?.length) return NADA;
  const { filas, sinRecibo, sinIngreso, distintos, banco, recibo, dif } = cruceSueldo(
    ctx.movimientos,
    ctx.nominas,
    ctx.hasta,
    meses,
    ctx.cats,
  );
  if (!filas.length || Math.abs(dif) <= REDONDEO * filas.length) return NADA;
  const mesesDe = (n: number) => cuantos(n, 'mes', 'meses');
  const motivos = [
    sinRecibo.length && `${mesesDe(sinRecibo.length)} con un ingreso del que no hay recibo traído`,
    sinIngreso.length &&
      `${recibos(sinIngreso.length)} sin su ingreso: o está clasificado en otra categoría y sin casar, o falta el extracto de ese mes`,
    distintos.length &&
      `${mesesDe(distintos.length)} en que las dos cifras existen y no coinciden, cada uno por su motivo`,
  ].filter(Boolean);
  return html`
    <section class="card alerta">
      <h3>${ico('aviso', { tam: 20 })}El banco y tus recibos no dicen lo mismo</h3>
      <div class="datos">
        ${dato(ctsCorto(banco), 'llegó al banco')}
        ${dato(ctsCorto(recibo), 'dicen los recibos')}
        ${dato(ctsCorto(Math.abs(dif)), 'de diferencia')}
      </div>
      <p class="hint">
        Mirando los ${esc(mesesDe(filas.length))} que se ven${
          motivos.length > 0 && esc(`, la diferencia sale de ${motivos.join('; de ')}`)
        }. Las dos cifras son ciertas: una es lo que llegó a tu cuenta y la otra lo que pone el recibo.
      </p>
      ${
        distintos.length > 0 &&
        html`
          <section>
            <h4 class="grupo">Los meses que no cuadran</h4>
            ${lista(distintos.slice(0, TOPE).map(filaMes))}
          </section>
        `
      }
      ${enumera('Sin ingreso', sinIngreso)}
      ${enumera('Sin recibo', sinRecibo)}
      ${verNominas()}
    </section>
  `;
}
