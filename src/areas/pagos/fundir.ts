// What was noted before the bank knew of it, joined to the bank's own movements. Undo and repainting are the caller's.

import { S } from '../../cascara';
import { caducar, esDelBanco } from '../../nucleo/dinero/cierre';
import { type Conciliacion, casarConRecibos, conciliar } from '../../nucleo/dinero/pagos';
import { hoyISO } from '../../nucleo/fechas';
import type { Movimiento } from '../../nucleo/tipos/dinero';
import { movimientosTodos, quitarRepetidos } from '../finanzas/servicios';

function heredaCategoria(queda: Movimiento, sobra: Movimiento) {
  const decidido = !!sobra.sub && !sobra.sinCat;
  if (decidido && (sobra.subManual || !queda.subManual)) {
    queda.sub = sobra.sub;
    if (sobra.subManual) queda.subManual = true;
    delete queda.sinCat;
  } else if (!decidido && queda.sub === 'otros' && !queda.subManual) queda.sinCat = true;
}

/** The one that stays takes over what somebody decided of the other, and remembers what it took in. */
function hereda(queda: Movimiento, sobra: Movimiento) {
  // What a split charge paid for is told by its parts.
  if (!queda.desglosado) heredaCategoria(queda, sobra);
  if (sobra.deTicket) Object.assign(queda, { deTicket: true, ticketRef: sobra.ticketRef });
  if (!sobra.deTicket || sobra.deCaptura) queda.deCaptura = true;
  // By these a second app is known to tell of the same payment.
  for (const campo of ['paquete', 'otrasApps', 'cuando'] as const)
    if (sobra[campo] != null) Object.assign(queda, { [campo]: sobra[campo] });
}

function funde(parejas: Conciliacion['fundidas']): number {
  for (const { captura, movimiento } of parejas) hereda(movimiento, captura);
  if (parejas.length)
    quitarRepetidos(parejas.map(({ captura, movimiento }) => ({ quedar: movimiento, sobrar: captura })));
  return parejas.length;
}

/** Gives up old payments, and joins the others to their receipt and to their bank movement; how many changed. */
export function fundirPagos(): number {
  const { movimientos, n } = caducar(movimientosTodos(), hoyISO(), S.fin.caducidadCapturas || undefined);
  if (n) S.fin.movimientos = movimientos;
  const conRecibo = funde(casarConRecibos(movimientosTodos()));
  const todos = movimientosTodos();
  // Also those given up, once the others have chosen: who brings a statement every three months finds them after all.
  const pendientes = todos
    .filter(m => m.provisional)
    .sort((a, b) => Number(!!a.caducada) - Number(!!b.caducada));
  const delBanco = pendientes.length ? todos.filter(m => !m.provisional && !m.padre) : [];
  const { fundidas, pendientes: sueltos } = conciliar(pendientes, delBanco);
  const exactos = funde(fundidas);
  const cambiados = conciliar(sueltos.filter(esDelBanco), delBanco, { tolerancia: 0.2 });
  return n + conRecibo + exactos + funde(cambiados.fundidas);
}
