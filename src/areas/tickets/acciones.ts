import {
  type Acciones,
  type Ctx,
  grave,
  guardar,
  numeroDe,
  producto,
  rehacerHoja,
  S,
  V,
} from '../../cascara';
import {
  conProducto,
  huellaTicket,
  precioCorregido,
  recuentaTicket,
  SIN_NOMBRE,
} from '../../nucleo/compra/ticket';
import { aCents } from '../../nucleo/dinero/finanzas';
import type { LineaTicket, TicketCasado } from '../../nucleo/tipos/compra';
import { aplicarTicket } from './aplicar';
import { hojaLinea, hojaPrecioLinea, hojaTicket, hojaTotal, repasar, traerTicket } from './revision';

/** The receipt under review and the line that was tapped; nothing when there is no such line. */
function tocada({ n }: Ctx): { ticket: TicketCasado; linea: LineaTicket; n: string } | null {
  const ticket = V.ticket;
  const linea = ticket?.lineas[Number(n)];
  return ticket && linea && n ? { ticket, linea, n } : null;
}

/** Changes one line and shows the receipt again, counted anew. */
const cambia =
  (cambio: Partial<LineaTicket>, vuelve = false) =>
  (ctx: Ctx) => {
    const toca = tocada(ctx);
    if (!toca) return;
    Object.assign(toca.linea, cambio);
    repasar(toca.ticket, vuelve ? toca.n : undefined);
  };

function esEsto(ctx: Ctx) {
  const toca = tocada(ctx);
  const id = ctx.id;
  if (!toca || !id) return;
  const { descripcion } = toca.linea;
  const huella = descripcion === SIN_NOMBRE ? '' : huellaTicket(descripcion);
  if (huella) {
    S.ticketAprendidas = { ...S.ticketAprendidas, [huella]: id };
    guardar();
  }
  Object.assign(toca.linea, conProducto(toca.linea, producto(id)));
  cambia({ casa: { id, como: 'amano', seguro: true }, fuera: false }, true)(ctx);
}

/** Corrects how many packages a line is, in its own sheet. */
function cambiarCuantos(ctx: Ctx) {
  const toca = tocada(ctx);
  if (!toca) return;
  const cantidad = Math.min(999, Math.max(1, toca.linea.cantidad + Number(ctx.d)));
  Object.assign(toca.linea, { cantidad, cantidadAMano: true, precioUnidad: null });
  V.ticket = recuentaTicket(toca.ticket);
  rehacerHoja(() => hojaLinea(toca.linea, toca.n));
}

const euros = (campo: string) => numeroDe(campo, { puntoDecimal: true });

function guardarPrecio(ctx: Ctx) {
  const toca = tocada(ctx);
  const escrito = euros('ticket-cents');
  if (!toca || escrito === null) return grave('Ese precio no vale', 'ticket-cents');
  cambia(precioCorregido(toca.linea, aCents(escrito)), true)(ctx);
}

function guardarTotal() {
  const escrito = euros('ticket-total');
  if (!V.ticket || escrito === null || escrito < 0) return grave('Ese total no vale', 'ticket-total');
  repasar({ ...V.ticket, total: aCents(escrito), totalAMano: true });
}

export const acciones: Acciones = {
  'traer-ticket': traerTicket,
  'ticket-seguir': () => V.ticket && hojaTicket(V.ticket),
  'ticket-linea': ctx => {
    const toca = tocada(ctx);
    if (toca) hojaLinea(toca.linea, toca.n);
  },
  'ticket-es': esEsto,
  'ticket-cuantos': cambiarCuantos,
  'ticket-fuera': cambia({ casa: null, fuera: true }, true),
  'ticket-quitar': cambia({ quitada: true }),
  'ticket-volver': cambia({ quitada: false }),
  'ticket-precio': ctx => {
    const toca = tocada(ctx);
    if (toca) hojaPrecioLinea(toca.linea, toca.n);
  },
  'ticket-precio-ok': guardarPrecio,
  'ticket-total': () => V.ticket && hojaTotal(V.ticket),
  'ticket-total-ok': guardarTotal,
  'aplicar-ticket': ({ b }) => aplicarTicket(b),
};
