// Noting a purchase, a sale or a payment.

import {
  botonGuardar,
  type Ctx,
  campoDia,
  campoLista,
  campoNumero,
  cerrarHoja,
  escrito,
  grave,
  hoja,
  numeroDe,
  toast,
  toque,
} from '../../../cascara';
import { conCompra, unidadesDe, unidadesVivas, valorSinCompras } from '../../../nucleo/dinero/cartera';
import { hoyISO } from '../../../nucleo/fechas';
import { cuantos, esc } from '../../../nucleo/formato';
import { type Html, html, NADA } from '../../../nucleo/html';
import { porIso } from '../../../nucleo/listas';
import { redondeoA } from '../../../nucleo/redondeo';
import { centimos, type Operacion, type Posicion } from '../../../nucleo/tipos/dinero';
import { cambiar } from '../../finanzas/servicios';
import { centsEscritos, diaEscrito, esFuturo } from '../campos';
import { importeEn, posicionPorId, signoDe } from '../comun';
import { CLASES_COBRO } from './apuntado';

/**
 * The value of the option in `loQueHabia` that `guardarOperacion` looks for; the empty one stands
 * for the other answer.
 */
const APARTE = 'aparte';

/**
 * The day field has the same id as in the form for purchases and sales, so `guardarLote` can check
 * it before it looks at which form was sent.
 */
const camposCobro = (pos: Posicion): Html =>
  html`
    <div class="campos">
      ${campoNumero({ id: 'lo-cobro', etiqueta: `Cuánto has cobrado (${signoDe(pos.divisa)})`, ejemplo: '42,78' })}
      ${campoDia('lo-fecha', 'Cuándo')}
    </div>
    ${campoLista('lo-clase', 'Qué es', CLASES_COBRO)}
    <p class="hint">
      Ponlo <b>neto</b>, como te llegó a la cuenta. Los dividendos son la mitad de la rentabilidad de media cartera y no salen en ningún sitio: al pagarlos, el precio de la acción se ajusta, así que un dividendo cobrado y gastado desaparece de la cuenta si nadie lo apunta.
    </p>
    ${botonGuardar(toque('guardar-lote', { id: pos.id, n: 'd' }))}
  `;

/** Whether the first purchase that is noted is the one that the known value comes from. */
function loQueHabia(pos: Posicion): Html {
  // Null means that there is no earlier value to place, and then the question is not asked.
  // Otherwise the likelier answer comes chosen: a value seen before today, or without a day, is
  // taken as older money, and one said today as including this purchase.
  const cents = valorSinCompras(pos);
  if (cents === null) return NADA;
  return campoLista(
    'lo-habia',
    `Los ${importeEn(cents, pos.divisa)} que ya había`,
    [
      ['', 'Son de esta y otras que apuntaré'],
      [APARTE, 'Son de antes: esta es nueva'],
    ],
    (pos.visto ?? '') < hoyISO() ? APARTE : '',
  );
}

function camposOperacion(pos: Posicion, venta: boolean): Html {
  // For a bond only the words and the examples change. The fields are the same and
  // `guardarOperacion` does the same sums with them.
  const bono = pos.clase === 'rf';
  const moneda = signoDe(pos.divisa);
  return html`
    <div class="campos">
      ${campoNumero({ id: 'lo-unidades', etiqueta: bono ? 'Nominal' : 'Participaciones', ejemplo: '10' })}
      ${campoDia('lo-fecha', 'Cuándo')}
    </div>
    <div class="campos">
      ${campoNumero({
        id: 'lo-precio',
        etiqueta: `Precio por ${bono ? 'unidad' : 'título'} (${moneda})`,
        // Bonds are quoted in per cent: one unit of nominal costs the hundredth part.
        ejemplo: bono ? '0,9842' : '98,42',
      })}
      ${campoNumero({ id: 'lo-comision', etiqueta: `Comisión (${moneda})`, ejemplo: '0' })}
    </div>
    ${campoNumero({
      id: 'lo-importe',
      etiqueta: `Importe total (${moneda}) — opcional`,
      ejemplo: venta ? 'lo que entró en la cuenta' : 'lo que salió de la cuenta',
    })}
    ${!venta && loQueHabia(pos)}
    <p class="hint">
      ${esc(
        venta
          ? 'Las ventas se llevan por delante lo que compraste primero, que es el criterio de Hacienda y el que menos sorprende.'
          : 'Si pones el importe total, mando ese para el coste: es el número exacto que salió de tu cuenta, y multiplicar un precio redondeado a céntimos por los títulos desvía unos céntimos en cada operación.',
      )}
    </p>
    ${botonGuardar(toque('guardar-lote', { id: pos.id, n: venta ? 'v' : 'c' }))}
  `;
}

/**
 * `n` says which form opens: "d" a payment, "v" a sale, and anything else a purchase. The form's
 * save button sends it on, so that `guardarLote` branches in the same way.
 */
function hojaLote({ id, n }: Ctx) {
  const pos = posicionPorId(id);
  if (!pos) return;
  if (n === 'd') return hoja('Apuntar un cobro', pos.nombre, camposCobro(pos));
  const venta = n === 'v';
  hoja(venta ? 'Apuntar una venta' : 'Apuntar una compra', pos.nombre, camposOperacion(pos, venta));
}

function guardarCobro(pos: Posicion) {
  // An empty field counts as 0 and is refused along with negative amounts, so a payment noted here
  // is above zero.
  const cents = centsEscritos('lo-cobro') ?? 0;
  if (cents <= 0) return grave('¿Cuánto has cobrado?', 'lo-cobro');
  const renta = {
    iso: diaEscrito('lo-fecha') ?? hoyISO(),
    cents: centimos(cents),
    clase: escrito('lo-clase'),
  };
  // The list is kept in order of date, also when an old payment is noted late. `cobros` relies on
  // this: it shows the end of the list as the latest payments and sends indices into it. The sort
  // works on the fresh copy, not on the stored array.
  cambiar('apuntar un cobro', () => {
    pos.rentas = [...(pos.rentas ?? []), renta].sort(porIso);
  });
  cerrarHoja();
  toast('Cobro apuntado', { conDeshacer: true });
}

function guardarOperacion(pos: Posicion, venta: boolean) {
  const unidades = numeroDe('lo-unidades') ?? 0;
  // Funds and bonds are priced in fractions of a cent.
  const precioCents = redondeoA((numeroDe('lo-precio') ?? 0) * 100, 4);
  // A price of 98,42 is 9842 cents by now, and 0,98425 is 98.425, with its decimals kept. Empty
  // fields have become 0, so they are refused here too.
  if (unidades <= 0) return grave('¿Cuántas participaciones?', 'lo-unidades');
  if (precioCents <= 0) return grave('¿A qué precio?', 'lo-precio');
  // The units counted in the two ways may differ, and the larger count is the limit: with 12 and
  // 10, a sale of 11 passes and one of 13 is refused.
  const enCartera = Math.max(unidadesDe(pos), unidadesVivas(pos));
  if (venta && unidades > enCartera)
    return grave(`Solo tienes ${cuantos(enCartera, 'participación', 'participaciones', 6)}`, 'lo-unidades');
  // An empty commission is 0 and a negative one is raised to 0, as it would turn round the sum
  // below.
  const comisionCents = centimos(Math.max(0, centsEscritos('lo-comision') ?? 0));
  // What left or reached the account has the commission in it, which is kept apart.
  const total = centsEscritos('lo-importe') ?? 0;
  // Gives the amount without the commission. A purchase that took 1.000 € with 2 € of commission
  // gives 99800 cents; a sale that brought in 998 € after the same 2 € gives 100000.
  const importeCents = centimos(total + (venta ? comisionCents : -comisionCents));
  // The amount is stored only when a total was written and something is left of it. Without that
  // test, a purchase with no total and 2 € of commission would be stored with an amount of -200
  // cents.
  const operacion: Operacion = {
    iso: diaEscrito('lo-fecha') ?? hoyISO(),
    unidades,
    precioCents,
    comisionCents,
    ...(total > 0 && importeCents > 0 && { importeCents }),
  };
  // Has to be read while the sheet is open. It matters for purchases only, as a sale does not ask
  // the question.
  const aparte = escrito('lo-habia') === APARTE;
  // A sale is just added to its list. A purchase may also change what the position was known to be
  // worth, so `conCompra` works out the fields and they are merged into the position.
  cambiar(venta ? 'apuntar una venta' : 'apuntar una compra', () => {
    if (venta) pos.ventas = [...(pos.ventas ?? []), operacion];
    else Object.assign(pos, conCompra(pos, operacion, { aparte }));
  });
  cerrarHoja();
  toast(venta ? 'Venta apuntada' : 'Compra apuntada', { conDeshacer: true });
}

/**
 * The day is checked here for the three kinds, before any of them is read. A blank one passes, and
 * the functions that save put today in its place.
 */
function guardarLote({ id, n }: Ctx) {
  const pos = posicionPorId(id);
  if (!pos || esFuturo('lo-fecha')) return;
  if (n === 'd') guardarCobro(pos);
  else guardarOperacion(pos, n === 'v');
}

export const acciones = { 'hoja-lote': hojaLote, 'guardar-lote': guardarLote };
