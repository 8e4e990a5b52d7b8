// The review of a receipt: what was understood of each line, to be corrected before anything is applied.

import {
  $,
  boton,
  botonIcono,
  campoNumero,
  chip,
  contador,
  cuandoHojaLibre,
  fila,
  grave,
  hoja,
  invalidar,
  lista,
  producto,
  productos,
  quitarToast,
  rehacerHoja,
  S,
  toast,
  toque,
  V,
} from '../../cascara';
import { ico } from '../../iconos';
import { cantidad, textoPaquete } from '../../nucleo/compra/compra';
import {
  casarTicket,
  cuentaDudosa,
  leerTicket,
  pareceTicket,
  recuentaTicket,
} from '../../nucleo/compra/ticket';
import { fechaClara, hoyISO } from '../../nucleo/fechas';
import { cts, cuantos, esc, num } from '../../nucleo/formato';
import { type Html, html, NADA } from '../../nucleo/html';
import type { LineaTicket, TicketCasado } from '../../nucleo/tipos/compra';
import { movil } from '../../plataforma';
import { listaProductos } from '../despensa/servicios';
import { type Lectura, leerFoto, porQueNo } from './foto';

let leyendo = false;

/** Photographs a receipt, reads it and opens its review. */
export async function traerTicket() {
  const no = porQueNo();
  if (no) return grave(no);
  if (leyendo) return;
  leyendo = true;
  try {
    toast('Enfoca el ticket entero, de arriba abajo');
    revisar(await leerFoto({ alLeer: () => toast('Leyendo el ticket…', { mientras: true }) }));
  } finally {
    leyendo = false;
  }
}

/** The photograph during which the phone ended the app. Of all that are taken, only a receipt's comes as a file. */
export function rescatarFoto() {
  movil.app?.addListener?.('appRestoredResult', async ({ pluginId, data }) => {
    if (pluginId !== 'Camera' || !data?.path) return;
    const leido = await leerFoto({ ya: data });
    cuandoHojaLibre(() => revisar(leido));
  });
}

function revisar({ texto, error }: Lectura) {
  if (error) return grave(error);
  quitarToast();
  if (!texto) return;
  // On equal points the first one wins: "ATUN" is tuna before it is fresh tuna.
  const porLargo = [...productos()].sort((a, b) => a.nombre.length - b.nombre.length);
  const leido = leerTicket(texto, { hoy: hoyISO() });
  const ticket = casarTicket(leido, { productos: porLargo, aprendidas: S.ticketAprendidas });
  if (pareceTicket(texto, ticket)) hojaTicket(ticket);
  else grave('Esto no parece un ticket. Prueba con más luz y el papel estirado');
}

const enMayuscula = (palabra: string): string => palabra.charAt(0) + palabra.slice(1).toLowerCase();
const textoLinea = ({ texto, descripcion }: LineaTicket): string => texto || descripcion;

function subtitulo({ fecha, lineas }: TicketCasado): string {
  const quitadas = lineas.filter(l => l.quitada).length;
  return [
    fecha ? fechaClara(fecha, hoyISO(), { larga: true }) : 'sin fecha',
    cuantos(lineas.length - quitadas, 'línea', 'líneas'),
    ...(quitadas ? [cuantos(quitadas, 'quitada', 'quitadas')] : []),
  ].join(' · ');
}

function cuenta({ total, suma, cuadra, diferencia, lineas }: TicketCasado): Html {
  if (total === null || diferencia === null)
    return html`
      <p class="hint">
        Este ticket no trae un total que haya sabido leer, así que no puedo decirte si se ha leído entero. Repasa las líneas —${boton('ponlo tú', toque('ticket-total'), { clase: 'mini ghost en-texto' })} si lo tienes delante—.
      </p>
    `;
  const vivas = lineas.filter(l => !l.quitada).length;
  const suman = vivas === 1 ? 'La línea suma' : `Las ${vivas} líneas suman`;
  const dicho = cuadra
    ? diferencia === 0
      ? esc(`${suman} exactamente lo que pone el ticket, así que no se ha perdido ninguna.`)
      : html`
        ${esc(suman)} lo que pone el ticket, con ${cts(Math.abs(diferencia))} de diferencia: será el redondeo.
      `
    : html`
      El ticket pone ${cts(total)} y las líneas suman ${cts(suma)}: ${esc(diferencia > 0 ? 'faltan' : 'sobran')} ${cts(Math.abs(diferencia))}. Falta alguna línea por leer o hay alguna de más — repásalas antes de aplicarlo.
    `;
  return html`
    <section class="card${!cuadra && esc(' alerta')}">
      <div class="card-cab">
        <h3>
          ${ico(cuadra ? 'check' : 'aviso', { tam: 20 })}
          ${esc(cuadra ? 'Cuadra con el total' : 'No cuadra con el total')}
        </h3>
        ${chip(cts(total), toque('ticket-total'), undefined, 'Corregir el total del ticket')}
      </div>
      <p class="hint">${dicho}</p>
      <p class="hint">
        Toca el total para corregirlo, el precio de una línea para cambiarlo, o la × para quitar una que no estaba en el ticket.
      </p>
    </section>
  `;
}

function cuanto({ pesado, cantidad: cant, unidad }: LineaTicket): string {
  if (pesado) return ` · ${cantidad({ cant, u: unidad })}`;
  return cant > 1 ? ` · ×${num(cant)}` : '';
}

function filaTicket(linea: LineaTicket, i: number): Html {
  const n = String(i);
  const { casa, descuento, quitada, cents } = linea;
  if (quitada)
    return fila(esc(textoLinea(linea)), {
      tap: toque('ticket-volver', { n }),
      guia: ico('cerrar', { tam: 20 }),
      detalle: esc('Quitada · tócala para devolverla'),
      fin: cts(cents),
      clase: 'vacia',
    });
  const nombre = casa ? producto(casa.id).nombre : descuento ? 'Descuento' : 'Sin casar';
  const duda = casa
    ? (!casa.seguro && 'No estoy seguro: míralo') ||
      (cuentaDudosa(linea) && `¿Son ${linea.cantidad} paquetes? Míralo`)
    : !descuento && 'Tócalo para decir qué es';
  return fila(esc(nombre + cuanto(linea)), {
    tap: toque('ticket-linea', { n }),
    guia: ico(descuento ? 'menos' : casa ? 'check' : 'aviso', { tam: 20 }),
    detalle: html`${esc(textoLinea(linea))}${duda && html` <span class="pill ambar">${esc(duda)}</span>`}`,
    mandos: html`
      <button
        type="button"
        class="precio${!descuento && esc(' mio')}"
        ${toque('ticket-precio', { n })}
        aria-label="${cts(cents)}: cambiar el precio de esta línea"
      >
        ${cts(cents)}
      </button>
      ${botonIcono('cerrar', 'Quitar esta línea', toque('ticket-quitar', { n }), 18)}
    `,
  });
}

function loQueFalta({ sinCasar, dudosas }: TicketCasado): string {
  const sin = sinCasar
    ? `${sinCasar === 1 ? '1 línea no sé qué es' : `${sinCasar} líneas no sé qué son`}: ${sinCasar === 1 ? 'tócala para decírmelo' : 'tócalas para decírmelo'} y no te lo vuelvo a preguntar. Lo que dejes sin casar no entra en la despensa.`
    : 'Todas las líneas tienen producto.';
  if (!dudosas) return sin;
  return `${sin} Y ${dudosas} ${dudosas === 1 ? 'está marcada' : 'están marcadas'} porque no estoy seguro.`;
}

/** Shows a receipt, which from now on is the one under review. */
export function hojaTicket(ticket: TicketCasado) {
  // The pantry offers the way back to a review that was closed halfway.
  if (!V.ticket) invalidar('compra');
  V.ticket = ticket;
  const { tienda, lineas, descartadas, casadas } = ticket;
  hoja(
    `Ticket de ${tienda ? enMayuscula(tienda) : 'el súper'}`,
    subtitulo(ticket),
    html`
      ${cuenta(ticket)}
      <h3 class="grupo">Lo que he entendido</h3>
      ${lineas.length ? lista(lineas.map(filaTicket)) : html`<p class="hint">Ni una línea.</p>`}
      ${
        descartadas.length > 0 &&
        html`
          <h3 class="grupo">Esto no lo he entendido</h3>
          <div class="card">
            ${descartadas.slice(0, 6).map(linea => html`<p class="hint">${esc(linea)}</p>`)}
          </div>
        `
      }
      <p class="hint">${esc(loQueFalta(ticket))}</p>
      ${boton(casadas ? `Meter ${cuantos(casadas, 'cosa', 'cosas')} en la despensa` : 'No hay nada que meter', toque('aplicar-ticket'), { clase: 'ancho' })}
    `,
  );
}

/** Shows the receipt again after an edit; back from another sheet, at the line that was edited. */
export function repasar(ticket: TicketCasado, n?: string) {
  const abre = () => hojaTicket(recuentaTicket(ticket));
  if (n === undefined) rehacerHoja(abre);
  else {
    abre();
    const suya = $(`#hoja [data-accion="ticket-linea"][data-n="${CSS.escape(n)}"]`);
    suya?.scrollIntoView({ block: 'center' });
    suya?.focus({ preventScroll: true });
  }
}

const VOLVER = boton('Volver al ticket', toque('ticket-seguir'), { clase: 'ghost ancho' });

/** How many packages the line is, when it is not weighed. */
const cuantosPaquetes = ({ casa, cantidad: cant }: LineaTicket, n: string): Html =>
  fila(esc(casa ? `Paquetes de ${textoPaquete(producto(casa.id), 'una unidad')}` : 'Paquetes'), {
    mandos: contador(
      cant,
      { etiqueta: 'Un paquete menos', tap: toque('ticket-cuantos', { n, d: '-1' }) },
      { etiqueta: 'Un paquete más', tap: toque('ticket-cuantos', { n, d: '1' }) },
    ),
  });

export function hojaLinea(linea: LineaTicket, n: string) {
  const { casa } = linea;
  const cerca = casa ? [casa.id, ...(casa.otros ?? [])].map(producto) : [];
  hoja(
    '¿Qué es esto?',
    textoLinea(linea),
    html`
      ${boton('Dejar esta línea fuera', toque('ticket-fuera', { n }), { clase: 'suave ancho' })}
      ${VOLVER}
      ${!linea.pesado && !linea.descuento && cuantosPaquetes(linea, n)}
      ${listaProductos(cerca, id => toque('ticket-es', { id, n }))}
    `,
  );
}

interface Importe {
  titulo: string;
  sub: string;
  campo: string;
  etiqueta: string;
  cents: number | null;
  pista?: string;
  conSigno?: boolean;
  tap: Html;
}
const hojaImporte = ({ titulo, sub, campo, etiqueta, cents, pista, conSigno, tap }: Importe) =>
  hoja(
    titulo,
    sub,
    html`
      ${campoNumero({ id: campo, etiqueta, valor: cents === null ? null : cents / 100, unidad: '€', decimales: 2, conSigno, ejemplo: '0,00' })}
      ${pista ? html`<p class="hint">${esc(pista)}</p>` : NADA}
      ${boton('Guardar', tap, { clase: 'ancho' })}
      ${VOLVER}
    `,
  );

export const hojaPrecioLinea = (linea: LineaTicket, n: string) =>
  hojaImporte({
    titulo: '¿Cuánto costó?',
    sub: textoLinea(linea),
    campo: 'ticket-cents',
    etiqueta: 'Lo que pone el ticket',
    cents: linea.cents,
    pista: 'Un descuento va en negativo.',
    conSigno: true,
    tap: toque('ticket-precio-ok', { n }),
  });

export const hojaTotal = ({ total }: TicketCasado) =>
  hojaImporte({
    titulo: 'El total del ticket',
    sub: 'El de abajo del todo, el que pagaste.',
    campo: 'ticket-total',
    etiqueta: 'Total',
    cents: total,
    tap: toque('ticket-total-ok'),
  });
