// An account's balance that may be cash noted under another name: one tap says so, or adds it.

import { type Ctx, cerrarHoja, fila, hoja, lista, toast, toque } from '../../../cascara';
import { cts, esc } from '../../../nucleo/formato';
import { html } from '../../../nucleo/html';
import { cambiar, efectivoSuelto, fin, nombreCuenta, situarSaldo } from '../../finanzas/servicios';
import { enTotal, posicionPorId } from '../comun';

function hojaSinContar({ id = '' }: Ctx) {
  const saldo = fin().saldos?.[id]?.at(-1);
  if (!saldo) return;
  hoja(
    `El saldo de ${nombreCuenta(id)}`,
    cts(saldo.cents),
    html`
      <p class="hint">
        ¿Lo tienes ya apuntado? Si es el mismo dinero, desde ahora irá con el saldo de la cuenta.
      </p>
      ${lista([
        ...efectivoSuelto().map(pos =>
          fila(html`Es «${esc(pos.nombre)}»`, {
            tap: toque('situar-saldo', { id, k: pos.id }),
            fin: pos.cents != null && html`<b class="importe">${enTotal(pos.cents, pos)}</b>`,
          }),
        ),
        fila(esc('Es otro dinero'), { tap: toque('situar-saldo', { id }), detalle: esc('Se suma aparte') }),
      ])}
    `,
  );
}

function situar({ id = '', k }: Ctx) {
  cambiar('el saldo', () => situarSaldo(id, posicionPorId(k)));
  cerrarHoja();
  toast('Contado en lo que tienes', { conDeshacer: true });
}

export const acciones = { 'saldo-sin-contar': hojaSinContar, 'situar-saldo': situar };
