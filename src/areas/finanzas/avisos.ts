// The card that gathers what should change a decision today, each thing with the way to where it is put right.

import { boton, type Ctx, chip, fila, icoSeguro, lista, S, toast, toque } from '../../cascara';
import { ico } from '../../iconos';
import type { Recurrente } from '../../nucleo/dinero/finanzas';
import { esc } from '../../nucleo/formato';
import { type Html, html, NADA } from '../../nucleo/html';
import { type Aviso, queMirar } from './queMirar';
import { cambiar, estaIgnorado, ignora } from './servicios';

const filaAviso = ({ ico: icono, k, n, d, accion = 'fin-ir', ir, mes }: Aviso): Html =>
  fila(esc(n), {
    tap: html`${toque(accion)}${ir && html` data-t="${esc(ir)}"`}${mes && html` data-mes="${esc(mes)}"`}`,
    guia: icoSeguro(icono, { tam: 20 }),
    detalle: esc(d),
    abre: true,
    bajo:
      k && chip(esc('Ya lo he mirado'), toque('aviso-ignorar', { k }), undefined, `Ya lo he mirado: ${n}`),
  });

const pie = (callados: number): Html =>
  callados
    ? html`
      <p class="hint">
        ${esc(
          callados === 1
            ? 'Y 1 aviso que diste por bueno. Volverá a salir si cambia lo que lo provoca.'
            : `Y ${callados} avisos que diste por buenos. Volverán a salir si cambia lo que los provoca.`,
        )}
      </p>
      ${boton(callados === 1 ? 'Volver a enseñarlo' : 'Volver a enseñarlos', toque('avisos-devolver'), { clase: 'mini ghost' })}
    `
    : NADA;

export function bloqueAlertas(recs: readonly Recurrente[]): Html {
  const todos = queMirar(recs);
  const vivos = todos.filter(({ k }) => !estaIgnorado(k));
  const callados = todos.length - vivos.length;
  if (!vivos.length)
    return html`
      <section class="card">
        <h3>${ico('check', { tam: 20 })}Nada que mirar</h3>
        <p class="hint">
          Ni recibos que hayan subido, ni topes pasados, ni títulos que no cuadren. Es una respuesta, y es la buena.
        </p>
        ${pie(callados)}
      </section>
    `;
  return html`
    <section class="card${vivos.some(a => a.urg) && esc(' alerta')}">
      <div class="card-cab">
        <h3>${ico('aviso', { tam: 20 })}Qué mirar</h3>
        <span class="pill">${vivos.length}</span>
      </div>
      ${lista(vivos.map(filaAviso))}
      ${pie(callados)}
    </section>
  `;
}

function darPorBueno({ k }: Ctx) {
  if (!k) return;
  cambiar('dar el aviso por bueno', () => ignora(k));
  toast('No vuelvo a sacarlo. Si cambia lo que lo provoca, volverá', { conDeshacer: true });
}

function devolver() {
  cambiar('volver a enseñar los avisos', () => {
    S.fin.ignorados = {};
  });
  toast('Vuelven a salir todos', { conDeshacer: true });
}

export const acciones = { 'aviso-ignorar': darPorBueno, 'avisos-devolver': devolver };
