// Applying a reviewed receipt: the pantry, the list, the month's spend, the prices and the money.

import {
  cerrarHoja,
  grave,
  guardar,
  invalidar,
  modulo,
  producto,
  recordar,
  S,
  toast,
  V,
} from '../../cascara';
import {
  conCierres,
  cruzaConLaLista,
  fecharCompra,
  sinLoDelTicket,
  sumaGasto,
} from '../../nucleo/compra/compra';
import { aDespensa, precioPorPaquete } from '../../nucleo/compra/ticket';
import { aEuros, candidatasPara, mesDeISO, porFecha } from '../../nucleo/dinero/finanzas';
import { fechaClara, hoyISO, sumaDias } from '../../nucleo/fechas';
import { cts, cuantos } from '../../nucleo/formato';
import { idNuevo } from '../../nucleo/ids';
import { redondeoA } from '../../nucleo/redondeo';
import { intenta } from '../../nucleo/registro';
import type { CompraCerrada, LineaCompra, LineaTicket, TicketCasado } from '../../nucleo/tipos/compra';
import { centimos, type Movimiento } from '../../nucleo/tipos/dinero';
import { apuntarPrecio, costeLista, lineaAMano, quienTacha, tiendaDelTicket } from '../compra/servicios';
import { llegaACasa } from '../despensa/servicios';
import { catsGasto, movimientos } from '../finanzas/servicios';
import { conciliarPagos } from '../pagos/servicios';

const CLAVES = ['despensa', 'precios', 'compra', 'compradoEl', 'compras', 'gasto', 'fin'] as const;
const SECCIONES = ['compra', 'cabecera', 'hoy', 'mod-finanzas'] as const;

const diaDe = ({ fecha }: TicketCasado): string => fecha ?? hoyISO();

/** The closing that this same receipt left, if it was applied before. */
const yaApuntado = (ticket: TicketCasado): CompraCerrada | undefined =>
  ticket.total === null
    ? undefined
    : S.compras.find(
        c =>
          c.ticket &&
          c.iso === diaDe(ticket) &&
          c.real === aEuros(ticket.total) &&
          (c.tienda ?? null) === tiendaDelTicket(ticket.tienda),
      );

/** Ticks what the receipt shows as bought. Its packages and its price come in with the receipt, not here. */
function tacharDeLaLista(lineas: readonly LineaCompra[], dia: string) {
  const por = quienTacha();
  for (const linea of lineas) {
    linea.hecho = true;
    linea.porTicket = true;
    linea.compro = { dia, euros: 0, cant: 0 };
    if (por) linea.por = por;
  }
}

function subDe(movimiento: Movimiento): string {
  try {
    const { subs, directa } = candidatasPara(movimiento, S.fin.reglas, catsGasto(), movimientos(), {
      hoy: hoyISO(),
    });
    return (directa && subs[0]) || 'super';
  } catch {
    return 'super';
  }
}

/** The expense, until the bank brings its own; paid in cash it stays. */
function apuntarEnDinero(
  { tienda }: TicketCasado,
  { iso, real = 0, tienda: id = null }: CompraCerrada,
): string {
  const movimiento: Movimiento = {
    id: idNuevo('tk'),
    fecha: iso,
    concepto: `Ticket · ${tienda ?? 'súper'}`,
    cents: centimos(-Math.round(real * 100)),
    provisional: true,
    deTicket: true,
    origen: 'ticket',
    comercio: tienda,
    ticketRef: { iso, tienda: id, real },
  };
  movimiento.sub = subDe(movimiento);
  S.fin.movimientos = [...S.fin.movimientos, movimiento].sort(porFecha);
  return movimiento.id;
}

/** What the receipt's things were thought to cost; of those without a price, what they did. */
function estimadoDe({ lineas, total }: TicketCasado, entra: Record<string, number>) {
  const cosas = Object.entries(entra).map(([p, cant]) => ({ ...lineaAMano(producto(p)), cant }));
  const { euros, sinPrecio } = costeLista(false, cosas);
  const sabidas = new Set(Object.keys(entra).filter(p => !sinPrecio.includes(p)));
  const impreso = lineas
    .filter(({ casa, quitada, fuera }) => !quitada && !fuera && casa && sabidas.has(casa.id))
    .reduce((suma, { cents }) => suma + cents, 0);
  return { estimado: euros ? redondeoA(euros + aEuros((total ?? 0) - impreso), 2) : null, sinPrecio };
}

/** Closes the purchase with what it really cost; true when the money has it too. */
function cerrarCompra(
  ticket: TicketCasado,
  entra: Record<string, number>,
  { contado, hasta, porFresco }: { contado: number } & Pick<CompraCerrada, 'hasta' | 'porFresco'>,
): boolean {
  const { estimado, sinPrecio } = estimadoDe(ticket, entra);
  const real = aEuros(ticket.total);
  const cierre: CompraCerrada = {
    iso: diaDe(ticket),
    estimado,
    real,
    lineas: ticket.casadas,
    sinPrecio: sinPrecio.length,
    tienda: tiendaDelTicket(ticket.tienda),
    ticket: true,
    ...(hasta && { hasta }),
    ...(porFresco && { porFresco }),
  };
  const enDinero = modulo('finanzas');
  if (enDinero) cierre.movId = apuntarEnDinero(ticket, cierre);
  S.compras = conCierres(S.compras, [cierre], hoyISO());
  sumaGasto(S.gasto, mesDeISO(cierre.iso), real - contado);
  return enDinero;
}

/** What things cost, as printed. A shop that was not read or is not known is no other one. */
function apuntarPrecios(lineas: readonly LineaTicket[], tienda: string | null): number {
  let n = 0;
  for (const linea of lineas) {
    const id = linea.casa?.id;
    const cents = id ? precioPorPaquete(linea, producto(id)) : null;
    if (!id || !cents) continue;
    apuntarPrecio(id, aEuros(cents), tiendaDelTicket(tienda));
    n++;
  }
  return n;
}

export function aplicarTicket(boton: HTMLElement) {
  const ticket = V.ticket;
  if (!ticket?.casadas) {
    toast('No hay ninguna línea con producto');
    return;
  }
  const antes = boton.dataset.forzar ? undefined : yaApuntado(ticket);
  if (antes) {
    grave(`Este ticket ya lo apuntaste el ${fechaClara(antes.iso)}`);
    boton.dataset.forzar = '1';
    boton.textContent = 'Apuntarlo otra vez';
    return;
  }
  const paso = recordar('aplicar el ticket', CLAVES, SECCIONES);
  paso.alDeshacer = () => {
    V.ticket = ticket;
  };

  const lineas = ticket.lineas.filter(l => !l.fuera);
  const sinConvertir: LineaTicket[] = [];
  const entra = aDespensa(lineas, producto, { sinConvertir });
  const cosas = Object.keys(entra).length;
  // What was ticked in the shop is at home and in the month's spend already.
  const dia = diaDe(ticket);
  const cruce = cruzaConLaLista(entra, dia, S, producto);
  const { tacha, aMano } = cruce;
  for (const [id, cantidad] of Object.entries(cruce.entra))
    if (cantidad > 0) llegaACasa(id, cantidad, { hoy: dia });
  for (const [id, cantidad] of Object.entries(entra)) {
    // Ticked at home the day after: one purchase, one day.
    if ((cruce.entra[id] ?? 0) < cantidad) fecharCompra(S.compradoEl, id, sumaDias(dia, 1), false);
    fecharCompra(S.compradoEl, id, dia);
  }
  tacharDeLaLista(tacha, dia);
  for (const linea of aMano) linea.porTicket = true;
  S.compras = sinLoDelTicket(S.compras, dia, entra, ticket.total !== null);
  const enDinero = ticket.total !== null && cosas > 0 && cerrarCompra(ticket, entra, cruce);
  const precios = apuntarPrecios(lineas, ticket.tienda);

  V.ticket = undefined;
  guardar();
  cerrarHoja();
  invalidar(...SECCIONES);
  if (enDinero) intenta('ticket-dinero', conciliarPagos);
  toast(
    [
      `${cuantos(cosas, 'cosa', 'cosas')} a la despensa`,
      tacha.length && `${cuantos(tacha.length, 'tachada', 'tachadas')} de la lista`,
      precios && cuantos(precios, 'precio de verdad', 'precios de verdad'),
      enDinero && `${cts(ticket.total)} apuntados en Dinero`,
      sinConvertir.length &&
        `${cuantos(sinConvertir.length, 'pesado', 'pesados')} sin meter: no sé cuánto pesa cada pieza`,
    ]
      .filter(Boolean)
      .join(' · '),
    { conDeshacer: paso },
  );
}
