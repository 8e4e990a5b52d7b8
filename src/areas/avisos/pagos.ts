// The question under a card payment: what was it for?

import { guardar, invalidar, toast } from '../../cascara';
import { movimientoPorId, ponerCategoriaAMano, subDe } from '../finanzas/servicios';
import { abrirCapturaPendiente } from '../pagos/servicios';

/** "cat2" is the second category that the notice offered; anything else opens the payment. */
export function responderPago(accion: string, { pago, cats }: Readonly<Record<string, unknown>>) {
  const id = String(pago);
  const cual = /^cat(\d)$/.exec(accion)?.[1];
  const sub = cual && Array.isArray(cats) ? cats[Number(cual) - 1] : undefined;
  const m = movimientoPorId(id);
  if (!m || m.desglosado || typeof sub !== 'string') {
    abrirCapturaPendiente(id);
    return;
  }
  ponerCategoriaAMano(m, sub);
  guardar();
  invalidar('hoy', 'mod-finanzas');
  toast(`${m.comercio || m.concepto} → ${subDe(sub)?.nombre ?? sub}`);
}
