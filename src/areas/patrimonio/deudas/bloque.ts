// What one owes, and how much of each instalment is interest.

import { boton, fila, lista, toque } from '../../../cascara';
import { ico } from '../../../iconos';
import { estadoDeuda } from '../../../nucleo/dinero/deuda';
import { difDias, hoyISO } from '../../../nucleo/fechas';
import { cts, ctsCorto, cuantos, esc } from '../../../nucleo/formato';
import { type Html, html } from '../../../nucleo/html';
import { mesEnFrase } from '../../../nucleo/meses';
import type { Deuda } from '../../../nucleo/tipos/dinero';
import { fin } from '../../finanzas/servicios';

const MES = 31;
const SIN_DATOS = 'Le falta algún dato para poder calcularla: tócala y complétala';

/** The paid instalments are never guessed: a count that is old says of when it is. */
const contadasEn = ({ pagadasEl }: Deuda): string =>
  pagadasEl && difDias(pagadasEl, hoyISO()) > MES
    ? `Son las cuotas que llevabas en ${mesEnFrase(pagadasEl)}: pon las de hoy`
    : '';

function filaDeuda(deuda: Deuda): Html {
  const estado = estadoDeuda(deuda, hoyISO());
  const como = { tap: toque('hoja-deuda', { id: deuda.id }), guia: ico('casa', { tam: 20 }) };
  if (!estado)
    return fila(esc(deuda.nombre), {
      ...como,
      detalle: html`<em class="urge">${esc(SIN_DATOS)}</em>`,
      fin: esc('—'),
    });
  const contadas = contadasEn(deuda);
  const { quedan, cuota, parte, proxima, parteInteres, interesPorVenir, pendiente } = estado;
  return fila(esc(deuda.nombre), {
    ...como,
    detalle: html`
      Quedan ${esc(cuantos(quedan, 'cuota', 'cuotas'))} · ${cts(cuota)} al mes · llevas pagado el ${parte} %${proxima && html`<br>De la próxima cuota, ${cts(proxima.interes)} son intereses (${parteInteres} %)`}
      <br>Si no amortizas, te quedan ${ctsCorto(interesPorVenir)} de intereses por pagar${contadas && html`<br>${esc(contadas)}`}
    `,
    fin: html`<b class="importe">${ctsCorto(pendiente)}</b>`,
  });
}

const vivas = (): Deuda[] => (fin().deudas ?? []).filter(deuda => !deuda.cerrada);
const apuntar = (texto: string): Html => boton(texto, toque('hoja-deuda'), { clase: 'suave ancho' });

export function bloqueDeuda(): Html {
  const deudas = vivas();
  if (deudas.length)
    return html`<section class="card">${lista(deudas.map(filaDeuda))}${apuntar('Apuntar otra')}</section>`;
  return html`
    <section class="card">
      <p class="hint">
        Si tienes hipoteca o algún préstamo, apúntalo y lo resto del patrimonio. Mientras no esté, lo de arriba es lo que tienes sin contar lo que debes de ello, y eso es la mitad del dato.
      </p>
      ${apuntar('Apuntar una deuda')}
    </section>
  `;
}
