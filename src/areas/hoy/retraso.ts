// The line above Today for what is urgent.

import { fila, pon, toque } from '../../cascara';
import { ico } from '../../iconos';
import { esc } from '../../nucleo/formato';
import { html, NADA } from '../../nucleo/html';
import { recordatoriosActivos } from '../recordatorios/servicios';
import { esTareaMia, tareasOrdenadas } from '../tareas/servicios';
import { viajeDe } from '../viajes/servicios';

const urgente = ({ e }: { e: { estado: string } }): boolean => e.estado === 'urgente';

export function renderAviso() {
  // Away from home nothing is asked of the house, and what others have to do is asked of them.
  const tareas = viajeDe() ? [] : tareasOrdenadas().filter(una => urgente(una) && esTareaMia(una.t.id));
  const recordatorios = recordatoriosActivos().filter(urgente);
  const total = tareas.length + recordatorios.length;
  const primero = tareas[0]?.t ?? recordatorios[0]?.r;
  if (!primero) {
    pon('aviso', NADA);
    return;
  }
  pon(
    'aviso',
    html`
      <div class="card alerta densa">
        ${fila(esc(total > 1 ? `${total} cosas urgentes` : 'Hay algo urgente'), {
          tap: tareas.length ? toque('ir-casa') : toque('ver-recordatorio', { id: primero.id }),
          guia: ico('aviso', { tam: 20 }),
          detalle: esc(primero.nombre + (total > 1 ? ` y ${total - 1} más` : '')),
          abre: true,
        })}
      </div>
    `,
  );
}
