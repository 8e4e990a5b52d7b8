// What is noted on a position: purchases, sales and payments, each with the way to take it away.

import { boton, botonQuitar, type Ctx, chip, fila, lista, toast, toque } from '../../../cascara';
import { costeMedio, rentasDe, valorDe } from '../../../nucleo/dinero/cartera';
import { fechaClara, hoyISO } from '../../../nucleo/fechas';
import { cuantos, esc, num, pct } from '../../../nucleo/formato';
import { type Html, html, NADA } from '../../../nucleo/html';
import type { Operacion, Posicion } from '../../../nucleo/tipos/dinero';
import { cambiar } from '../../finanzas/servicios';
import { cotiz, importeEn, porUnidad, posicionPorId, precioEn, splitQueParece } from '../comun';

/**
 * The id is what gets stored on the payment and the name is what is read. The form for noting a
 * payment offers this same list, and a stored id that is not in it is shown simply as "cobro".
 */
export const CLASES_COBRO: readonly (readonly [id: string, nombre: string])[] = [
  ['dividendo', 'Dividendo'],
  ['cupon', 'Cupón de un bono'],
  ['otro', 'Otro cobro'],
];
/** How many payments are listed: the last ones noted. */
const COBROS = 8;

/**
 * From the action's name to the field of the position that it takes from. The type `Quitar` and
 * the exported actions come from these keys, so a new entry here is registered as an action as
 * well.
 */
const LISTAS = { 'quitar-lote': 'lotes', 'quitar-venta': 'ventas', 'quitar-renta': 'rentas' } as const;
type Quitar = keyof typeof LISTAS;

/**
 * Operations have no id: `n` is their place in the stored list, sent as text. It is right only as
 * long as the list has not changed since it was painted, which is why the sheet must be repainted
 * after each change.
 */
const quitar = (accion: Quitar, pos: Posicion, n: number, que: string): Html =>
  chip(esc('Quitar'), toque(accion, { id: pos.id, n: String(n) }), undefined, `Quitar: ${que}`);

/**
 * One row for purchases and sales alike. `n` has to be the index in the stored list, since the
 * button to take it away sends it back as it is.
 */
function filaOperacion(pos: Posicion, o: Operacion, n: number, accion: Quitar): Html {
  const que = html`${num(o.unidades, 4)} a ${precioEn(o.precioCents, pos.divisa)}`;
  // The warning about the return is given for purchases only; a sale without a date just says that
  // it has none.
  const sinFecha = accion === 'quitar-lote' ? 'sin fecha: no cuenta para la rentabilidad' : 'sin fecha';
  return fila(que, {
    detalle: html`
      ${esc(o.iso ? fechaClara(o.iso) : sinFecha)}
      ${!!o.comisionCents && html` · ${importeEn(o.comisionCents, pos.divisa)} de comisión`}
    `,
    mandos: quitar(accion, pos, n, que),
  });
}

/**
 * The heading stays when there are no purchases, with a hint in place of the list; sales and
 * payments leave out their whole section instead.
 */
function compras(pos: Posicion): Html {
  const lotes = pos.lotes ?? [];
  return html`
    <section>
      <h3 class="grupo">Lo que has comprado</h3>
      ${
        lotes.length
          ? lista(lotes.map((lote, n) => filaOperacion(pos, lote, n, 'quitar-lote')))
          : html`<p class="hint">Todavía no hay ninguna compra apuntada.</p>`
      }
    </section>
  `;
}

const ventas = (pos: Posicion): Html =>
  pos.ventas?.length
    ? html`
      <section>
        <h3 class="grupo">Lo que has vendido</h3>
        ${lista(pos.ventas.map((venta, n) => filaOperacion(pos, venta, n, 'quitar-venta')))}
      </section>
    `
    : NADA;

/**
 * The sums in the hint come from `rentasDe` and cover more than the rows below, which stop at the
 * last `COBROS` payments. The percentages are left out when they are null, and the one of the last
 * year also when nothing was paid in it.
 */
function cobros(pos: Posicion): Html {
  const rentas = rentasDe(pos, hoyISO());
  if (!rentas) return NADA;
  const { total, veces, sobreCoste, anualSobreCoste, ultimoAnio } = rentas;
  const todas = pos.rentas ?? [];
  // With 11 payments this is 3: rows 3 to 10 are shown, and the first of them sends 3 + 0 as its
  // index, not 0. With 5 payments the subtraction gives -3, and without the floor at 0 `slice(-3)`
  // would show three of the five, with wrong indices.
  const primera = Math.max(0, todas.length - COBROS);
  return html`
    <section>
      <h3 class="grupo">Lo que te ha pagado</h3>
      <p class="hint">
        ${importeEn(total, pos.divisa)} en ${esc(cuantos(veces, 'cobro', 'cobros'))}
        ${sobreCoste !== null && html` · un ${pct(sobreCoste)} de lo que pusiste`}
        ${anualSobreCoste !== null && !!ultimoAnio && html`, y un ${pct(anualSobreCoste)} en el último año`}.
      </p>
      ${lista(
        todas.slice(primera).map(({ iso, cents, clase }, i) => {
          const cuanto = importeEn(cents, pos.divisa);
          const que = CLASES_COBRO.find(([id]) => id === clase)?.[1] ?? 'cobro';
          return fila(cuanto, {
            detalle: esc(`${fechaClara(iso)} · ${que}${cents < 0 ? ' · retrocedido' : ''}`),
            mandos: quitar('quitar-renta', pos, primera + i, cuanto),
          });
        }),
      )}
    </section>
  `;
}

/** What one unit cost and is worth. */
function media(pos: Posicion): Html {
  // Cost and value are each divided by their own count of units: those that `costeMedio` gives for
  // the cost, and those that `valorDe` gives for today.
  const coste = costeMedio(pos);
  // Without units there is nothing to divide by, so the whole paragraph goes. When just the value
  // is unknown, the cost is still told and the second half of the sentence is dropped.
  if (coste.unidades <= 0) return NADA;
  const { cents, unidades } = valorDe(pos, cotiz(), hoyISO());
  return html`
    <p class="hint">
      Te ha costado ${porUnidad(coste.costeCents, coste.unidades, pos.divisa)} de media${
        cents !== null && unidades > 0 && html` y ahora vale ${porUnidad(cents, unidades, pos.divisa)}`
      }. La media lleva las comisiones dentro: es donde se va el dinero de las carteras de muchas operaciones pequeñas.
    </p>
  `;
}

/**
 * This only tells of the suspicion and changes nothing. The split is applied from its own sheet,
 * which starts from the same `splitQueParece`.
 */
function sospecha(pos: Posicion): Html {
  const split = splitQueParece(pos);
  return split
    ? html`<p class="hint"><b>Parece un split de ${num(split.factor, 2)}.</b> ${esc(split.porque)}</p>`
    : NADA;
}

/**
 * The part of the sheet that can be painted again on its own, so it must hold no field that
 * somebody may be typing in. Sales and splits are offered once there is a purchase, as both act on
 * what was bought.
 */
export function loApuntado(pos: Posicion): Html {
  const { id } = pos;
  const compradas = !!pos.lotes?.length;
  return html`
    ${compras(pos)}
    ${ventas(pos)}
    ${cobros(pos)}
    ${media(pos)}
    <div class="acciones">
      ${boton('Apuntar una compra', toque('hoja-lote', { id, n: 'c' }), { clase: 'suave ancho' })}
      ${compradas && boton('Apuntar una venta', toque('hoja-lote', { id, n: 'v' }), { clase: 'suave ancho' })}
      ${boton('Apuntar un dividendo o un cupón', toque('hoja-lote', { id, n: 'd' }), { clase: 'suave ancho' })}
      ${compradas && boton('Apuntar un split o contrasplit', toque('hoja-societaria', { id }), { clase: 'suave ancho' })}
    </div>
    ${sospecha(pos)}
    ${botonQuitar('Ya no tengo esto', toque('cerrar-posicion', { id }))}
  `;
}

/**
 * Serves the three actions of `LISTAS`; the name of the action that was pressed picks the list.
 */
function quitarOperacion({ accion, id, n }: Ctx) {
  const campo = LISTAS[accion as Quitar];
  const pos = posicionPorId(id);
  // A button painted before the last change may point past the end of the list, or its position
  // may be gone. Then nothing is changed and no undo is offered.
  if (!pos?.[campo]?.[Number(n)]) return;
  // The entry is cut out of the stored array itself, and that has to happen inside `cambiar` for
  // the undo offered below to bring it back.
  cambiar('quitar la operación', () => {
    pos[campo]?.splice(Number(n), 1);
  });
  toast('Quitada', { conDeshacer: true });
}

/**
 * Gives each key of `LISTAS` the same handler, which tells them apart by `accion`.
 */
export const acciones = Object.fromEntries(Object.keys(LISTAS).map(accion => [accion, quitarOperacion]));
