// Splits and reverse splits: the same euros in another number of shares.

import {
  boton,
  type Ctx,
  campoDia,
  campoLista,
  cerrarHoja,
  chip,
  escrito,
  fila,
  grave,
  hoja,
  lista,
  opcionesDeGrupo,
  S,
  toast,
  toque,
} from '../../../cascara';
import {
  apuntarSocietaria,
  descuadre,
  deshacerSocietaria,
  FACTORES_SPLIT,
} from '../../../nucleo/dinero/cartera';
import { fechaClara, hoyISO, sumaDias } from '../../../nucleo/fechas';
import { esc, num } from '../../../nucleo/formato';
import { type Html, html, NADA } from '../../../nucleo/html';
import { idNuevo } from '../../../nucleo/ids';
import type { Posicion, Societaria } from '../../../nucleo/tipos/dinero';
import { cambiar, fin } from '../../finanzas/servicios';
import { diaEscrito, esFuturo } from '../campos';
import { textoFactor, titulos } from '../cartera/descuadres';
import { posicionPorId, splitQueParece } from '../comun';

/**
 * The ids are what is stored in `tipo` and what the pair of buttons writes into the hidden field
 * `so-tipo`.
 */
const TIPOS = [
  ['split', 'Split'],
  ['contrasplit', 'Contrasplit'],
] as const;
const nombreTipo = (tipo: string): string => TIPOS.find(([id]) => id === tipo)?.[1] ?? '';

/**
 * The splits of all positions live in one list of the finances, each pointing to its own through
 * `posId`. Without any for this position the section is left out.
 */
function apuntadas({ id }: Posicion): Html {
  const splits = (fin().societarias ?? []).filter(split => split.posId === id);
  if (!splits.length) return NADA;
  return html`
    <section>
      <h3 class="grupo">Apuntadas</h3>
      ${lista(
        splits.map(split => {
          const que = `${nombreTipo(split.tipo)} ${textoFactor(split.factor)}`;
          return fila(esc(que), {
            detalle: esc(fechaClara(split.iso) + (split.deCsv ? ' · del CSV del bróker' : '')),
            mandos: chip(
              esc('Quitar'),
              toque('quitar-societaria', { id: split.id }),
              undefined,
              `Quitar: ${que}`,
            ),
          });
        }),
      )}
      <p class="hint">
        Quitar una deshace exactamente su ajuste: los lotes vuelven a los títulos y al precio que tenían.
      </p>
    </section>
  `;
}

function hojaSocietaria({ id }: Ctx) {
  const pos = posicionPorId(id);
  if (!pos) return;
  const hoy = hoyISO();
  // Two independent hints that a split is missing: one from `splitQueParece`, and one from the
  // broker's figure not matching what was bought.
  const sospecha = splitQueParece(pos);
  const mal = descuadre(pos);
  // The mismatch with the broker comes first, then the suspicion, and 10 when there is neither,
  // just to have something chosen. It only fills in the form: what is applied is what the fields
  // say on saving.
  const factor = mal?.split ?? sospecha?.factor ?? 10;
  const porque = mal?.split
    ? `Tu bróker dice ${titulos(mal.broker, 4)} y de tus compras salen ${num(mal.calculadas, 4)}: un split de ${textoFactor(mal.split)}.`
    : 'Un split multiplica los títulos y divide el precio de compra; un contrasplit, al revés. El importe que pagaste no se toca, así que el coste no cambia ni un céntimo.';
  // Purchases made since the broker's figure came in new shares already.
  const despuesDe = sospecha?.iso ?? (mal?.split ? pos.visto?.slice(0, 10) : null);
  // The day after, because only what is earlier than the date gets adjusted: with a broker's
  // figure from the 10th, the 11th is proposed and the purchases of the 10th are still included.
  // The form caps it at today, as a future day would be refused.
  const siguiente = despuesDe ? sumaDias(despuesDe, 1) : hoy;
  const tipo = factor >= 1 ? 'split' : 'contrasplit';
  // The list is searched by size alone, since the direction is in `tipo`: a factor of 0.1 is
  // looked up as 10. The margin is there because 1 / factor seldom comes out exact. With no match,
  // no factor is passed as chosen.
  const conocido = FACTORES_SPLIT.find(f => Math.abs(f - Math.max(factor, 1 / factor)) < 0.001);
  hoja(
    `Split de ${pos.nombre}`,
    'Los mismos euros, en otro número de títulos',
    html`
      <p class="hint">${esc(sospecha?.porque ?? porque)}</p>
      <div class="seg" id="seg-so-tipo" role="group" aria-label="Qué fue">
        ${opcionesDeGrupo('data-sotipo', TIPOS, tipo)}
      </div>
      <input type="hidden" id="so-tipo" value="${esc(tipo)}">
      <div class="campos">
        ${campoDia('so-fecha', 'Fecha', siguiente < hoy ? siguiente : hoy)}
        ${campoLista(
          'so-factor',
          'Factor',
          FACTORES_SPLIT.map(f => [f, textoFactor(f)] as const),
          conocido,
        )}
      </div>
      <p class="hint">
        Solo se ajustan las compras y ventas <b>anteriores</b> a esa fecha: lo de después ya vino en títulos nuevos.
      </p>
      ${boton('Aplicar', toque('guardar-societaria', { id: pos.id }), { clase: 'ancho' })}
      ${apuntadas(pos)}
    `,
  );
}

/**
 * The day is required here, with no falling back to today as for purchases: it decides which
 * operations are adjusted, so a guessed one would give wrong shares.
 */
function guardarSocietaria({ id }: Ctx) {
  const pos = posicionPorId(id);
  if (!pos) return;
  const iso = diaEscrito('so-fecha');
  if (!iso) return grave('¿Cuándo fue?', 'so-fecha');
  if (esFuturo('so-fecha')) return;
  // Anything other than "contrasplit" counts as a split, so the stored type is one of the two.
  const tipo = escrito('so-tipo') === 'contrasplit' ? 'contrasplit' : 'split';
  const elegido = Number(escrito('so-factor'));
  // The list gives the size and the type its direction. For a reverse split of 10 the factor is
  // 0.1, and 100 shares become 10.
  const factor = tipo === 'split' ? elegido : 1 / elegido;
  // The adjusted lists are obtained first and put on the position later, inside `cambiar`. Without
  // a result nothing is stored and the sheet stays open.
  const hecho = apuntarSocietaria(pos, { iso, factor });
  if (!hecho) return;
  const { tocoUnidades } = hecho;
  const split: Societaria = {
    id: idNuevo('so'),
    posId: pos.id,
    iso,
    factor,
    tipo,
    tocoUnidades,
  };
  // Position and record change together, so that one undo takes back both. Adjusted lots without
  // their record would have no row from which to take the split away.
  cambiar('el split', () => {
    ajusta(pos, hecho);
    S.fin.societarias = [...(S.fin.societarias ?? []), split];
  });
  cerrarHoja();
  toast('Ajustado: los mismos euros en otro número de títulos', { conDeshacer: true });
}

/**
 * Used for applying a split and for taking it away. Null `unidades` means that the position's own
 * count is to be left alone: the condition is then false, which `Object.assign` skips.
 */
function ajusta(pos: Posicion, { lotes, ventas, unidades }: Pick<Posicion, 'lotes' | 'ventas' | 'unidades'>) {
  Object.assign(pos, { lotes, ventas }, unidades !== null && { unidades });
}

/**
 * Gets the id of the split, not of the position, which is found through `posId`. If either is
 * missing, or the split cannot be reversed, nothing changes.
 */
function quitarSocietaria({ id }: Ctx) {
  const split = fin().societarias?.find(s => s.id === id);
  const pos = posicionPorId(split?.posId);
  const hecho = split && pos && deshacerSocietaria(pos, split);
  if (!hecho) return;
  // The lots go back and the record leaves in the same step: a record left behind could be
  // reversed a second time. It is compared as an object, so `split` must be the very one held in
  // the list.
  cambiar('quitar el split', () => {
    ajusta(pos, hecho);
    S.fin.societarias = S.fin.societarias.filter(s => s !== split);
  });
  cerrarHoja();
  toast('Quitado: los lotes vuelven a como estaban', { conDeshacer: true });
}

export const acciones = {
  'hoja-societaria': hojaSocietaria,
  'guardar-societaria': guardarSocietaria,
  'quitar-societaria': quitarSocietaria,
};
