// How a movement shows in every list of the money, and how its category is chosen.

import { chip, fila, icoSeguro, toque } from '../../../cascara';
import { candidatasPara, origenDe } from '../../../nucleo/dinero/finanzas';
import { fechaClara, hoyISO } from '../../../nucleo/fechas';
import { cts, esc } from '../../../nucleo/formato';
import { type Html, html, une } from '../../../nucleo/html';
import type { Movimiento, Origen } from '../../../nucleo/tipos/dinero';
import { catsGasto, fin, movimientos, nombreCuenta, subDe } from './libro';

export const ET_ORIGEN: Readonly<Record<Origen, string>> = {
  banco: 'del banco',
  extracto: 'de un extracto',
  captura: 'cazado al vuelo',
  ticket: 'del ticket',
  mano: 'a mano',
};
export const origenDeMov = (m: Movimiento): string | undefined => ET_ORIGEN[origenDe(m)];

export const nombreSub = (id: string | undefined): string => subDe(id)?.nombre ?? 'sin clasificar';

/** An amount at the end of a row: what comes in stands out. */
export const importe = (cents: number): Html =>
  html`<b class="importe${cents >= 0 && esc(' entra')}">${cts(cents)}</b>`;

/** What is not settled yet about a movement. */
const pendiente = (m: Movimiento): Html[] =>
  [
    m.provisional &&
      (m.deTicket
        ? 'Del ticket · pendiente de que baje el cargo del banco'
        : 'Cazado al vuelo · sin confirmar con el extracto'),
    m.sinCat && 'Sin categoría: elige una en Al día',
  ].flatMap(texto => (texto ? html`<br><em class="urge">${esc(texto)}</em>` : []));

/** The row of a movement: it opens its sheet. */
export const filaMovimiento = (m: Movimiento): Html =>
  fila(esc(m.concepto), {
    tap: toque('ver-movimiento', { id: m.id }),
    guia: icoSeguro(subDe(m.sub)?.icono, { tam: 20 }),
    detalle: html`
      ${une(
        [
          esc(fechaClara(m.fecha)),
          esc(nombreSub(m.sub)),
          m.cuenta && esc(nombreCuenta(m.cuenta)),
          esc(origenDeMov(m)),
          m.padre && esc('parte de un cargo repartido'),
        ],
        esc(' · '),
      )}
      ${pendiente(m)}
    `,
    fin: importe(m.cents),
  });

/** The chips that place an undecided movement with one tap. */
export function chipsCategoria(m: Movimiento): Html {
  const { subs } = candidatasPara(m, fin().reglas, catsGasto(), movimientos(), { hoy: hoyISO() });
  return html`
    <div class="strip">
      ${subs.map(id => {
        const sub = subDe(id);
        return chip(
          html`${icoSeguro(sub?.icono, { tam: 16 })}${esc(sub?.nombre ?? id)}`,
          html`${toque('cat-directa', { id: m.id })} data-sub="${esc(id)}"`,
        );
      })}
      ${chip(esc('Otra…'), toque('ver-movimiento', { id: m.id }))}
    </div>
  `;
}

export const comercioDe = (m: Movimiento): string => m.comercio || m.concepto || '';

/** A movement that nobody has placed, with the chips that do it. */
export const filaPorPoner = (m: Movimiento, nota = ''): Html =>
  fila(esc(comercioDe(m)), {
    detalle: html`${esc(fechaClara(m.fecha))} · ${cts(m.cents)}${nota && esc(` · ${nota}`)}`,
    bajo: chipsCategoria(m),
  });

export interface SelectCategoria {
  id: string;
  /** The chosen one; what the tree lacks is offered as it is stored. */
  sel?: string;
  /** Only what comes in, or all but that; absent, every category. */
  soloIngresos?: boolean;
}
export function selectCategoria({ id, sel = '', soloIngresos }: SelectCategoria): Html {
  const cats = catsGasto().filter(
    ({ signo, traspaso }) => soloIngresos === undefined || traspaso || (signo === '+') === soloIngresos,
  );
  const esta = cats.some(({ sub }) => sub?.some(s => s.id === sel));
  return html`
    <div class="campo">
      <label for="${esc(id)}">En qué va</label>
      <select id="${esc(id)}">
        ${!esta && html`<option value="${esc(sel)}" selected>${esc(sel || 'Sin elegir')}</option>`}
        ${cats.map(
          ({ nombre, sub }) =>
            html`
              <optgroup label="${esc(nombre)}">
                ${(sub ?? []).map(
                  s =>
                    html`
                      <option value="${esc(s.id)}"${s.id === sel && html` selected`}>${esc(s.nombre)}</option>
                    `,
                )}
              </optgroup>
            `,
        )}
      </select>
    </div>
  `;
}
