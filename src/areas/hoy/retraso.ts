// The line above Today for what is urgent: of what is overdue, the part that cannot wait.

import { fila, pon, toque } from '../../cascara';
import { ico } from '../../iconos';
import { esc } from '../../nucleo/formato';
import { html, NADA } from '../../nucleo/html';
import { recordatoriosActivos } from '../recordatorios/servicios';
import { tareasOrdenadas } from '../tareas/servicios';
import { viajeDe } from '../viajes/servicios';

const urgente = ({ e }: { e: { estado: string } }): boolean => e.estado === 'urgente';

export function renderAviso() {
  // Away from home nothing is asked of the house.
  const tareas = viajeDe() ? [] : tareasOrdenadas().filter(urgente);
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
