// The money on Today: at most three things that need the user now. Never how much there is.

import { $, enPasada, fila, lista, modulo, toque } from '../../cascara';
import { ico } from '../../iconos';
import { mesAnterior } from '../../nucleo/dinero/cierre';
import { cuando } from '../../nucleo/fechas';
import { cts, ctsCorto, cuantos, esc } from '../../nucleo/formato';
import { type Html, html, NADA } from '../../nucleo/html';
import { mesEnFrase } from '../../nucleo/meses';
import { intenta } from '../../nucleo/registro';
import { respiro } from '../../nucleo/respiro';
import {
  adelantarCargos,
  comoVaElMes,
  esteMes,
  faltaPorVer,
  loQueViene,
  movimientos,
} from '../finanzas/servicios';

interface Asunto {
  que: string;
  detalle: string;
  ir: 'resumen' | 'cierre' | 'agenda';
  mes?: string;
}

function sinClasificar(): Asunto | null {
  const n = movimientos().filter(m => m.sinCat).length;
  if (!n) return null;
  const detalle = n === 1 ? 'un pago que no he sabido colocar' : 'pagos que no he sabido colocar';
  return { que: `${n} sin clasificar`, detalle, ir: 'resumen' };
}

function cierre(): Asunto | null {
  const mes = mesAnterior(esteMes());
  const n = faltaPorVer(mes).length;
  if (!n) return null;
  return {
    que: `Cierra ${mesEnFrase(mes)}`,
    detalle: `${n === 1 ? 'falta' : 'faltan'} ${cuantos(n, 'cosa', 'cosas')} por traer`,
    ir: 'cierre',
    mes,
  };
}

function proximoPago(): Asunto | null {
  const proximo = loQueViene(3).find(({ tocaba }) => !tocaba);
  if (!proximo) return null;
  const { que, iso, cents, seguro } = proximo;
  const partes = [cuando(iso), ctsCorto(Math.abs(cents)), seguro === 'estimado' && 'estimado'];
  return {
    // Banks add to a salary the month of which it was.
    que: /^n[oó]mina\b/i.test(que) ? 'La nómina' : que,
    detalle: partes.filter(Boolean).join(' · '),
    ir: 'agenda',
  };
}

function gastado(): Asunto | null {
  const { n, gastos, disponible: queda } = comoVaElMes();
  if (!n) return null;
  return {
    que: `${ctsCorto(gastos)} gastados este mes`,
    detalle:
      queda === null
        ? cuantos(n, 'movimiento', 'movimientos')
        : `quedan ${cts(queda)} de lo que sueles tener`,
    ir: 'resumen',
  };
}

const ASUNTOS = { sinClasificar, cierre, proximoPago, gastado };

/** The first three, none worked out in vain; one that fails is left out. */
function asuntos(): Asunto[] {
  const hay: Asunto[] = [];
  for (const [nombre, mira] of Object.entries(ASUNTOS)) {
    if (hay.length === 3) break;
    const asunto = intenta(`hoy:${nombre}`, mira);
    if (asunto) hay.push(asunto);
  }
  return hay;
}

const hayDinero = () => modulo('finanzas') && movimientos().length > 0;

/** Looks through a long ledger before Today is painted: taps are answered in between. */
export async function adelantarDinero() {
  for (const mira of [adelantarCargos, loQueViene, asuntos]) {
    await respiro();
    // Whoever has gone elsewhere by now waits for none of it.
    if (!$('#p-hoy.on > #y-hoy.on')) return;
    try {
      await enPasada(() => hayDinero() && mira());
    } catch {
      // It fails again in its card, which says so.
    }
  }
}

export function tarjetaDineroHoy(): Html {
  const hay = hayDinero() ? asuntos() : [];
  if (!hay.length) return NADA;
  return html`
    <section class="card">
      <h3>${ico('dinero', { tam: 20 })}El dinero</h3>
      ${lista(
        hay.map(({ que, detalle, ir, mes }) =>
          fila(esc(que), {
            tap: html`${toque('ir-dinero')} data-t="${esc(ir)}"${mes && html` data-mes="${esc(mes)}"`}`,
            detalle: esc(detalle),
            abre: true,
          }),
        ),
      )}
    </section>
  `;
}
