// Where the two figures of a month come from, and what in them is neither income nor spending.

import { boton, type Ctx, fila, hoja, lista, toast, toque, V } from '../../../cascara';
import { ico } from '../../../iconos';
import { mesDeISO, porOrigen, resumenMes } from '../../../nucleo/dinero/finanzas';
import { cts, ctsCorto, cuantos, esc } from '../../../nucleo/formato';
import { type Html, html, NADA } from '../../../nucleo/html';
import { mesEnFrase } from '../../../nucleo/meses';
import type { Movimiento } from '../../../nucleo/tipos/dinero';
import { CON_MOVIMIENTOS, cambiar, catsGasto, mesActual, movimientos, quitarRepetidos } from '../servicios';
import { hojaViva } from '../viva';
import { loQueDescuadra } from './descuadres';
import { filaMuda } from './hoja';

const POR_DONDE: Readonly<Record<string, string>> = {
  banco: 'Del conector, cuando existía',
  extracto: 'De un extracto',
  captura: 'Cazados al vuelo',
  mano: 'Apuntados a mano',
};
/** How many of each kind are listed. */
const TOPE = 6;

interface Hallazgo {
  titulo: string;
  explica?: string;
  cosas: readonly Html[];
  remedio: string;
  accion: string;
  mes?: string;
}
function hallazgo({ titulo, explica, cosas, remedio, accion, mes }: Hallazgo): Html {
  if (!cosas.length) return NADA;
  const quedan = cosas.length - TOPE;
  return html`
    <h3 class="grupo">${esc(titulo)}</h3>
    ${explica && html`<p class="hint">${esc(explica)}</p>`}
    ${lista(cosas.slice(0, TOPE))}
    ${quedan > 0 && html`<p class="hint">Y ${quedan} más.</p>`}
    ${boton(remedio, html`${toque(accion)}${mes && html` data-mes="${esc(mes)}"`}`, { clase: 'ancho' })}
  `;
}

function porDonde(movs: readonly Movimiento[]): Html {
  const vias = Object.entries(porOrigen(movs));
  return html`
    <h3 class="grupo">Por dónde entraron</h3>
    ${
      vias.length
        ? lista(
            vias.map(([origen, { n, cents }]) =>
              fila(esc(POR_DONDE[origen] ?? origen), {
                detalle: esc(cuantos(n, 'movimiento', 'movimientos')),
                fin: html`<b class="importe">${ctsCorto(cents)}</b>`,
              }),
            ),
          )
        : html`<p class="hint">Ninguno.</p>`
    }
    ${
      vias.length > 1 &&
      html`
        <p class="hint">
          Dos vías con cifras parecidas el mismo mes suelen ser el mismo extracto traído dos veces por dos caminos.
        </p>
      `
    }
  `;
}

function hallazgos(mes: string): Html[] {
  const delMes = (m: Movimiento) => mesDeISO(m.fecha) === mes;
  const todo = loQueDescuadra();
  const tanda = todo.tandas.find(t => t.mes === mes);
  const pares = todo.pares.filter(({ sale, entra }) => delMes(sale) || delMes(entra));
  const valores = todo.valores.filter(delMes);
  const dobles = todo.dobles.filter(({ sobrar }) => delMes(sobrar));
  return [
    hallazgo({
      titulo: 'Parece el mismo extracto importado dos veces',
      explica: `${tanda?.firmas} conceptos distintos repetidos con la misma fecha y el mismo importe, todos por la misma vía. Dos pagos iguales pasan; ${tanda?.firmas} a la vez no. Se quita una copia de cada uno y se queda el original.`,
      cosas: (tanda?.sobran ?? []).map(m => filaMuda(m, 'copia')),
      remedio: `Quitar las ${tanda?.sobran.length} copias`,
      accion: 'quitar-tanda',
      mes,
    }),
    hallazgo({
      titulo: `Traspasos entre tus cuentas (${pares.length})`,
      explica:
        'Ni gasto ni ingreso: el mismo dinero cambiándose de sitio. Inflan las dos cifras de arriba a la vez.',
      cosas: pares.map(({ sale, entra }) => filaMuda(sale, '', filaMuda(entra))),
      remedio: 'Marcarlos',
      accion: 'cuadrar-traspasos',
    }),
    hallazgo({
      titulo: `Compras y ventas de valores (${valores.length})`,
      explica: 'Del bróker. El dinero cambia de forma, no de dueño.',
      cosas: valores.map(m => filaMuda(m)),
      remedio: 'Reclasificarlas',
      accion: 'cuadrar-valores',
    }),
    hallazgo({
      titulo: `Parecen traídos dos veces (${dobles.length})`,
      cosas: dobles.map(({ quedar, sobrar }) => filaMuda(quedar, 'se queda', filaMuda(sobrar, 'sobra'))),
      remedio: 'Quitar los repetidos',
      accion: 'cuadrar-duplicados',
    }),
  ].filter(Boolean);
}

function pinta() {
  const mes = V.finMesExplicado ?? mesActual();
  const movs = movimientos().filter(m => mesDeISO(m.fecha) === mes);
  const { ingresos, gastos } = resumenMes(movimientos(), mes, catsGasto());
  const hallados = hallazgos(mes);
  hoja(
    `De dónde sale ${mesEnFrase(mes)}`,
    cuantos(movs.length, 'movimiento', 'movimientos'),
    html`
      <section class="card">
        <h3>${ico('ahorro', { tam: 20 })}Las dos cifras</h3>
        <dl class="pares">
          <dt>Entra</dt>
          <dd class="entra">${cts(ingresos)}</dd>
          <dt>Sale</dt>
          <dd>${cts(-gastos)}</dd>
        </dl>
      </section>
      ${porDonde(movs)}
      ${
        hallados.length
          ? hallados
          : html`
            <p class="hint">
              No veo nada que distorsione este mes: ni traspasos, ni operaciones del bróker, ni nada traído dos veces. Si la cifra sigue pareciendo rara, será que el mes fue así.
            </p>
          `
      }
      ${boton('Ver el mes entero', html`${toque('fin-ir-mes')} data-mes="${esc(mes)}"`, { clase: 'suave ancho' })}
    `,
  );
}

export function hojaDelMes(mes: string) {
  V.finMesExplicado = mes;
  hojaViva(pinta);
}

function quitarTanda({ b }: Ctx) {
  const { mes } = b.dataset;
  const tanda = loQueDescuadra().tandas.find(t => t.mes === mes);
  if (!mes || !tanda) return;
  cambiar('las copias', () => quitarRepetidos(tanda.copias), CON_MOVIMIENTOS);
  hojaDelMes(mes);
  toast(cuantos(tanda.copias.length, 'copia quitada', 'copias quitadas'), { conDeshacer: true });
}

export const acciones = {
  'explicar-mes': ({ b }: Ctx) => hojaDelMes(b.dataset.mes || mesActual()),
  'quitar-tanda': quitarTanda,
};
