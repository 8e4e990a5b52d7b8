// One position: what it is called and quoted as, what it is worth, and below everything noted on it.

import {
  $,
  boton,
  type Campo,
  type Ctx,
  campoLista,
  campoNumero,
  campoTexto,
  cerrarHoja,
  delCatalogo,
  escrito,
  grave,
  hoja,
  plegable,
  pon,
  S,
  toast,
  toque,
} from '../../../cascara';
import { codigoDivisa, unidadesDe, unidadesVivas, valorDe } from '../../../nucleo/dinero/cartera';
import { aEuros } from '../../../nucleo/dinero/finanzas';
import { hoyISO } from '../../../nucleo/fechas';
import { cuantos, esc } from '../../../nucleo/formato';
import { html } from '../../../nucleo/html';
import { idNuevo } from '../../../nucleo/ids';
import type { Centimos, Posicion } from '../../../nucleo/tipos/dinero';
import { cambiar, clasesActivo } from '../../finanzas/servicios';
import { centsEscritos } from '../campos';
import { cotiz, hayPrecio, posicionPorId, signoDe } from '../comun';
import { refrescarPrecios } from '../precios/refrescar';
import { loApuntado } from './apuntado';

/** Whether the value is one's own to say: nothing quotes it, and it is not sold out. */
function seDiceAMano(pos: Posicion | undefined): boolean {
  // A position that does not exist yet has no quote, so the sheet for a new one asks for the
  // amount.
  if (!pos) return true;
  const { de, unidades } = valorDe(pos, cotiz(), hoyISO());
  // Having no units is not enough to count as sold out: there must be purchases too. With 10
  // bought and 10 sold the field goes away; with 0 units and no purchases it stays, because the
  // value can only come from what is typed.
  return de !== 'cotizacion' && !(unidades <= 0 && pos.lotes?.length);
}

/** What somebody said that it is worth, for the units of today. */
const valorDicho = (pos: Posicion | undefined): Centimos | null => {
  // A value that `valorDe` marks as said by hand wins over the stored `cents`, and null means that
  // nobody has said any. The sheet fills its field with this and `valorNuevo` compares against it,
  // so both must keep using the same function.
  const valor = pos && valorDe(pos, cotiz(), hoyISO());
  return valor?.de === 'mano' ? valor.cents : (pos?.cents ?? null);
};

/**
 * The sheet and the change handler below write the same label with this, so it reads the same
 * before and after the currency is changed.
 */
const cuantoHay = (divisa: string): string => `Cuánto hay ahora (${signoDe(divisa)})`;
/** The amount is asked for in the currency that stands above it. */
export const CAMBIOS: readonly Campo[] = [
  {
    campo: '#po-divisa',
    // The label follows the text as it is typed; the currency is checked on saving. A quoted or
    // sold out position has no amount field and so no label, hence the optional call.
    al: ({ value }) => $('label[for="po-cents"]')?.replaceChildren(cuantoHay(value)),
  },
];

/**
 * The count of units is in here, so noting or undoing a purchase makes this line stale and
 * `repintarApuntado` has to write it again.
 */
const subtitulo = (pos: Posicion | undefined): string =>
  pos?.simbolo
    ? `${pos.simbolo} · ${cuantos(unidadesDe(pos), 'participación', 'participaciones', 4)}`
    : 'Lo que no cotiza lo apuntas tú';

/**
 * Opens the sheet of a position, or an empty one for a new position when none is found. The new
 * one has no block of noted operations, as there is nothing yet to note them on.
 */
export function hojaPosicion(id?: string) {
  const pos = posicionPorId(id);
  const divisa = codigoDivisa(pos?.divisa);
  const dicho = valorDicho(pos);
  // A new position starts as cash, while an existing one that lacks its class is shown as "otro",
  // so that saving it does not quietly turn it into cash.
  const clase = pos ? pos.clase || 'otro' : 'efectivo';
  hoja(
    pos?.nombre ?? 'Dónde tienes dinero',
    subtitulo(pos),
    html`
      ${campoTexto('po-nombre', 'Cómo lo llamas', pos?.nombre, 'Fondo indexado')}
      ${campoLista('po-clase', 'Qué es', delCatalogo(clasesActivo(), clase, 'Otra cosa'), clase)}
      ${plegable({
        clave: `po-cotiza-${pos?.id ?? ''}`,
        etiqueta: 'Si cotiza',
        resumen: 'Su símbolo, su divisa y su ISIN',
        abierto: !!pos?.simbolo || !!pos?.isin || divisa !== 'EUR',
        html: html`
          <div class="campos">
            ${campoTexto('po-simbolo', 'Símbolo (opcional)', pos?.simbolo, 'IWDA.L')}
            ${campoTexto('po-divisa', 'Divisa', divisa, 'EUR')}
          </div>
          ${campoTexto('po-isin', 'ISIN (opcional)', pos?.isin, 'IE00B53SZB19')}
          <p class="hint">
            El ISIN es como lo llama tu bróker y es lo que permite que volver a pegar un extracto <b>actualice</b> esta posición en vez de duplicarla. El símbolo es otra cosa: es como lo llama la fuente de precios.
          </p>
          <p class="hint">
            Con símbolo, el precio se actualiza solo y el valor sale de lo que tengas comprado. Sin símbolo, lo apuntas tú aquí abajo. El símbolo lleva su mercado detrás: <code>IWDA.L</code> en Londres, <code>SAN.MC</code> en Madrid, <code>AAPL</code> a secas en Nasdaq.
          </p>
        `,
      })}
      ${
        seDiceAMano(pos) &&
        campoNumero({
          id: 'po-cents',
          etiqueta: cuantoHay(divisa),
          valor: dicho === null ? null : aEuros(dicho),
        })
      }
      ${boton('Guardar', toque('guardar-posicion', { id: pos?.id }), { clase: 'ancho' })}
      ${pos && html`<div class="pila" id="po-apuntado" data-id="${esc(pos.id)}">${loApuntado(pos)}</div>`}
    `,
  );
}

/** The sheet follows what is noted, also when it is undone; what is being typed above stays. */
export function repintarApuntado() {
  // The box carries the id of its position, so this can be called without knowing what is open.
  // With the sheet closed, or open for a new position, there is no box and nothing is painted.
  const caja = $('#po-apuntado');
  const pos = posicionPorId(caja?.dataset.id);
  if (!caja || !pos) return;
  pon(caja, loApuntado(pos));
  pon('hoja-sub', esc(subtitulo(pos)));
}

/** The amount with its day, when it is another one; the broker's units come along to that day. */
function valorNuevo(pos: Posicion | undefined): Partial<Posicion> {
  // No field means that the value was not asked for. The empty object leaves `cents` and `visto`
  // out of the merge, so the stored ones survive.
  if (!$('#po-cents')) return {};
  const cents = centsEscritos('po-cents');
  // An amount that was not touched must not be dated today: editing just the name of a position
  // valued last month leaves its `visto` in last month.
  if (cents === valorDicho(pos)) return {};
  return {
    cents,
    visto: hoyISO(),
    ...(pos?.unidades && { unidades: unidadesVivas(pos) }),
  };
}

/**
 * Everything is read and checked before anything is changed: a missing name or a bad currency
 * stops here with the sheet still open and the data as it was.
 */
function guardarPosicion({ id }: Ctx) {
  const nombre = escrito('po-nombre');
  if (!nombre) return grave('Ponle un nombre', 'po-nombre');
  const divisa = codigoDivisa(escrito('po-divisa'));
  if (!/^[A-Z]{3}$/.test(divisa)) return grave('La divisa son tres letras: EUR, USD, GBP…', 'po-divisa');
  const pos = posicionPorId(id);
  const mayusculas = (campo: string) => escrito(campo).toUpperCase() || null;
  const datos = {
    nombre,
    clase: escrito('po-clase'),
    divisa,
    simbolo: mayusculas('po-simbolo'),
    isin: mayusculas('po-isin'),
    ...valorNuevo(pos),
  };
  // An existing position is merged into, so its purchases, sales and payments stay, being absent
  // from `datos`. A new one gets its id and empty lists first. `datos` was read from the fields
  // earlier, as they go away with the sheet.
  cambiar(pos ? 'editar dónde tienes dinero' : 'añadir dónde tienes dinero', () => {
    if (pos) Object.assign(pos, datos);
    else
      S.fin.posiciones = [
        ...(S.fin.posiciones ?? []),
        { id: idNuevo('po'), lotes: [], ventas: [], ...datos },
      ];
  });
  cerrarHoja();
  toast('Guardado', { conDeshacer: true });
  // Prices are fetched just for a symbol that has none yet. Nobody waits for the answer: the
  // position is saved and the sheet closed by then, whatever comes back.
  if (datos.simbolo && !hayPrecio(datos.simbolo)) void refrescarPrecios({ aMano: true, callado: true });
}

/**
 * Closing stamps the day and deletes nothing: the position and what is noted on it stay in the
 * data.
 */
function cerrarPosicion({ id }: Ctx) {
  const pos = posicionPorId(id);
  if (!pos) return;
  cambiar('cerrar la cuenta', () => {
    pos.cerrada = hoyISO();
  });
  cerrarHoja();
  toast(`${pos.nombre}: cerrada`, { conDeshacer: true });
}

/**
 * The first action is wrapped so that the context of the press is not taken for an id.
 */
export const acciones = {
  'nueva-posicion': () => hojaPosicion(),
  'ver-posicion': ({ id }: Ctx) => hojaPosicion(id),
  'guardar-posicion': guardarPosicion,
  'cerrar-posicion': cerrarPosicion,
};
