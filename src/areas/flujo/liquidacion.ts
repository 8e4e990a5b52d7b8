// The monthly charge of a credit card: the same money as its purchases, when these are there.

import { boton, type Ctx, chip, fila, lista, toast, toque } from '../../cascara';
import { ico } from '../../iconos';
import {
  casarLiquidacion,
  LIQUIDACION,
  type Liquidacion,
  pareceLiquidacion,
  porFecha,
} from '../../nucleo/dinero/finanzas';
import { fechaClara } from '../../nucleo/fechas';
import { cts, ctsCorto, esc } from '../../nucleo/formato';
import { type Html, html, NADA } from '../../nucleo/html';
import type { Movimiento } from '../../nucleo/tipos/dinero';
import { cambiar, ficha, importe, movimientos, tarjetasDeCredito } from '../finanzas/servicios';

/** The last two, newest first. */
const ultimos = <T>(lista: readonly T[]): T[] => lista.slice(-2).reverse();

const filaCargo = (m: Movimiento): Html =>
  fila(esc(m.concepto), {
    tap: toque('ver-movimiento', { id: m.id }),
    detalle: esc(fechaClara(m.fecha)),
    fin: importe(m.cents),
  });

const repartir = (m: Movimiento): Html =>
  boton('Repartir el cargo', toque('hoja-desglose', { id: m.id }), { clase: 'mini suave' });

const cabecera = (titulo: string, n?: number): Html => html`
  <div class="card-cab">
    <h3>${ico('tienda', { tam: 20 })}${esc(titulo)}</h3>
    ${!!n && html`<span class="pill">${n}</span>`}
  </div>
`;

/** Without an account of the card nothing can be matched: the ways out are told. */
function sinCuenta(cargos: readonly Movimiento[]): Html {
  const [nuevo] = cargos;
  if (!nuevo) return NADA;
  return html`
    <section class="card alerta">
      ${cabecera('La tarjeta de crédito', cargos.length)}
      <p class="hint">
        Esto parece el cargo que hace el banco a fin de mes con todo lo pagado con la tarjeta. <b>Si esas compras también están en tus movimientos, el mes está contando el mismo dinero dos veces.</b>
      </p>
      ${lista(cargos.map(filaCargo))}
      <p class="hint">
        Dos salidas: si el banco te da la cuenta de la tarjeta aparte, <b>márcala como tarjeta de crédito</b> y cuadro yo el cargo con sus compras. Si no, reparte el cargo en las categorías que lo componen desde su ficha.
      </p>
      <div class="acciones">
        ${boton('Marcar la cuenta', html`${toque('fin-ir')} data-t="patrimonio"`, { clase: 'mini suave' })}
        ${repartir(nuevo)}
      </div>
    </section>
  `;
}

/** Charges that came in as settlements and whose purchases are nowhere: that money is missing from the month. */
function noCuentan(cargos: readonly Movimiento[]): Html {
  const [nuevo] = cargos;
  if (!nuevo) return NADA;
  return html`
    <section class="card alerta">
      ${cabecera('Cargos de la tarjeta que no cuentan', cargos.length)}
      <p class="hint">
        Están apartados como liquidación, y <b>no cuentan como gasto</b>. Pero no veo todas las compras que pagan, así que ese dinero falta en el mes. Trae el extracto de la tarjeta o reparte el cargo en sus categorías.
      </p>
      ${lista(cargos.map(filaCargo))}
      <div class="acciones">${repartir(nuevo)}</div>
    </section>
  `;
}

function cuadra({ confianza, n, suma, ajuste }: Liquidacion): Html {
  const uno = n === 1;
  const suman = html`${esc(uno ? 'suma' : 'suman')} ${ctsCorto(suma)}`;
  if (confianza === 'floja')
    return html`${esc(uno ? 'El cargo' : `Los ${n} cargos`)} de la tarjeta de ese periodo ${suman}: no cuadra`;
  if (ajuste?.tipo !== 'combinacion')
    return html`Cuadra con ${esc(uno ? 'el cargo' : `los ${n} cargos`)} de la tarjeta de ese periodo`;
  const piezas = ajuste.piezas.length;
  return html`
    ${esc(uno ? 'El' : `Los ${n}`)} de ese periodo ${suman}, y cuadra al céntimo ${esc(ajuste.quitar.length ? 'dejando fuera' : 'contando también')} ${esc(piezas === 1 ? 'una compra' : `${piezas} compras`)}
  `;
}

const AL_FINAL: Readonly<Record<Liquidacion['confianza'], string>> = {
  floja:
    'Cuando no cuadra suele ser que falta bajar algún día de la cuenta de la tarjeta. Prefiero decírtelo a marcarlo igual y hacer desaparecer un gasto.',
  combinacion:
    'No cuadra por poco, y lo de arriba es lo que explicaría la diferencia —normalmente una compra que el banco se llevó al otro mes—. Míralo: si es eso, márcalo y dejará de contar dos veces.',
  exacta:
    'Este cargo es el mismo dinero que ya está contado en los cargos de la tarjeta. Marcarlo hace que deje de contar dos veces.',
  cerca:
    'Este cargo es el mismo dinero que ya está contado en los cargos de la tarjeta. Marcarlo hace que deje de contar dos veces.',
};

function filaPropuesta(propuesta: Liquidacion): Html {
  const { cargo, confianza, ajuste } = propuesta;
  const piezas = ajuste?.tipo === 'combinacion' ? ajuste.piezas : [];
  return fila(html`${esc(fechaClara(cargo.fecha))} · ${cts(cargo.cents)}`, {
    detalle: cuadra(propuesta),
    bajo: html`
      <div class="chips">
        ${piezas.map(
          p =>
            html`<span class="pill">${esc(p.concepto)} · ${esc(fechaClara(p.fecha))} · ${cts(p.cents)}</span>`,
        )}
        ${confianza !== 'floja' && chip(esc('No es un gasto'), toque('casar-liquidacion', { id: cargo.id }))}
      </div>
    `,
  });
}

function conCuenta(propuestas: readonly Liquidacion[]): Html {
  const [nueva] = propuestas;
  if (!nueva) return NADA;
  return html`
    <section class="card">
      ${cabecera('La tarjeta de crédito')}
      ${lista(propuestas.map(filaPropuesta))}
      <p class="hint">${esc(AL_FINAL[nueva.confianza])}</p>
    </section>
  `;
}

export function bloqueLiquidacion(): Html {
  const tarjetas = [...tarjetasDeCredito()];
  const cargos = movimientos()
    .filter(m => m.cents < 0 && pareceLiquidacion(m) && !m.desglosado)
    .sort(porFecha);
  const propuestas = casarLiquidacion(movimientos(), tarjetas);
  const casados = new Set(propuestas.filter(p => p.confianza !== 'floja').map(p => p.cargo.id));
  return html`
    ${
      tarjetas.length
        ? conCuenta(ultimos(propuestas.filter(p => p.cargo.sub !== LIQUIDACION)))
        : sinCuenta(ultimos(cargos.filter(m => m.sub !== LIQUIDACION)))
    }
    ${noCuentan(ultimos(cargos.filter(m => m.sub === LIQUIDACION && !m.subManual && !casados.has(m.id))))}
  `;
}

/** Nothing is learned: the words of a charge are those of purchases too, and the next one is matched anew. */
function casar({ id }: Ctx) {
  const m = movimientos().find(uno => uno.id === id);
  if (!m) return;
  cambiar('marcar la liquidación', () => ficha(m, LIQUIDACION));
  toast('Ya no cuenta como gasto: cuentan los cargos de la tarjeta', { conDeshacer: true });
}

export const acciones = { 'casar-liquidacion': casar };
