// «Lo que viene»: what is expected to come in and go out, by day. Its title is the fold that it stands in.

import { fila, icoSeguro, lista } from '../../cascara';
import { ET_TIPO_AGENDA, type LineaAgenda, porDia, saldoPrevisto } from '../../nucleo/dinero/agenda_fin';
import { LIQUIDACION } from '../../nucleo/dinero/finanzas';
import { fechaClara, hoyISO } from '../../nucleo/fechas';
import { cts, esc } from '../../nucleo/formato';
import { type Html, html, NADA } from '../../nucleo/html';
import { cobrosDeHoy, loQueViene, movimientos, tarjetasDeCredito } from '../finanzas/servicios';

const cuandoEs = (dias: number): string => ['hoy', 'mañana'][dias] ?? `en ${dias} días`;

const filaLinea = ({ tipo, que, seguro, cents }: LineaAgenda): Html =>
  fila(esc(que), {
    guia: icoSeguro(ET_TIPO_AGENDA[tipo] ?? 'info', { tam: 20 }),
    detalle: esc(seguro === 'apuntado' ? 'lo tienes apuntado' : 'estimado por lo que se repite'),
    fin: html`<b class="importe${cents >= 0 && esc(' entra')}">${cts(cents)}</b>`,
  });

/**
 * Not what goes to another account of one's own, as to the broker that then invests it, nor a card's settlement where its
 * purchases are there.
 */
const cuenta = ({ sub, cents }: LineaAgenda, _: number, agenda: readonly LineaAgenda[]): boolean =>
  sub !== 'entre-cuentas' &&
  !(sub === 'aportacion' && agenda.some(otra => otra.sub === 'valores' && otra.cents === cents)) &&
  !(sub === LIQUIDACION && tarjetasDeCredito().size);

function loQueQueda(agenda: readonly LineaAgenda[], hoy: string): Html {
  const saldo = saldoPrevisto(agenda.filter(cuenta), hoy);
  if (!saldo) return NADA;
  const { entra, sale } = saldo;
  // Nobody knows what will come in where nothing comes in regularly.
  const cobro =
    entra || cobrosDeHoy().length
      ? html`${entra ? html`<b>${cts(entra)}</b> de entrada` : esc('no cobrar nada')} y `
      : NADA;
  return html`<p class="hint">Hasta fin de mes esperas ${cobro}<b>${cts(-sale)}</b> de salida.</p>`;
}

export function tarjetaAgendaFin(): Html {
  if (!movimientos().length) return NADA;
  const hoy = hoyISO();
  const agenda = loQueViene();
  if (!agenda.length)
    return html`
      <section class="card">
        <p class="hint">
          Todavía no sé qué esperar. Hacen falta unos meses de movimientos para reconocer lo que se repite, o puedes apuntarlos en «Fijos».
        </p>
      </section>
    `;
  return html`
    <section class="card ancha">
      <div class="card-cab">
        ${loQueQueda(agenda, hoy) || html`<p class="hint">Los próximos dos meses</p>`}
        <span class="pill">${agenda.length}</span>
      </div>
      <div class="tablero">
        ${porDia(agenda, hoy).map(
          ({ iso, dias, lineas }) =>
            html`
              <section>
                <h3 class="grupo">${esc(`${fechaClara(iso)} · ${cuandoEs(dias)}`)}</h3>
                ${lista(lineas.map(filaLinea))}
              </section>
            `,
        )}
      </div>
    </section>
  `;
}
