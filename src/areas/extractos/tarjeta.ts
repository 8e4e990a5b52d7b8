// The documents of a credit card: its purchases come in, and the bank's one charge for them stops counting beside them.

import { botonGuardar, cerrarHoja, fila, hoja, lista, toast, toque, V } from '../../cascara';
import { nombreMesLargo, suma } from '../../nucleo/dinero/finanzas';
import { cts, cuantos, esc } from '../../nucleo/formato';
import { type Html, html } from '../../nucleo/html';
import type { Movimiento } from '../../nucleo/tipos/dinero';
import { importe, movimientos, noEsGasto, nombreCuenta } from '../finanzas/servicios';
import { cuentaQuePaga } from './debito';
import { cambioDeFicha, cuentaDeTarjeta, fichasDe, repetidas } from './fichas';
import { aviso, delAl, largo, nota, primeros, yaEstaban } from './piezas';
import { reciboApartado, reciboDe } from './recibos';
import {
  anotarDocumento,
  apuntarMovimientos,
  fechado,
  nuevosDe,
  type Reparto,
  sinCuentaAun,
  traer,
} from './remate';
import type { DeTarjeta } from './vista';

type Tarjeta = DeTarjeta['tj'];

export interface PrevioTarjeta extends Reparto<Tarjeta['movimientos'][number]> {
  /** The bank's charge for these purchases. */
  cargo: Movimiento | undefined;
  /** One that has stopped counting already. */
  apartado: Movimiento | undefined;
  /** The purchases add up to it, to the cent. */
  consolidable: boolean;
  /** The account that pays them one by one: it is a debit card. */
  debito: string | undefined;
}

/** What bringing it in would do. `yaEntran`: what other documents are about to bring. */
export function previoTarjeta(tj: Tarjeta, yaEntran: readonly Movimiento[] = []): PrevioTarjeta {
  const cargo = reciboDe(tj);
  const filas = [...movimientos(), ...yaEntran];
  const debito = tj.listado && cuentaQuePaga(tj.movimientos, filas);
  const fichas = fichasDe(tj, filas);
  return {
    ...(debito
      ? nuevosDe(tj.movimientos, debito, { yaEntran, otrasPalabras: true })
      : repetidas(
          tj,
          // What another card paid on the same day is another purchase.
          filas.filter(m => !m.cuenta || fichas.has(m.cuenta)),
        )),
    cargo,
    apartado: reciboApartado(tj),
    consolidable: !!cargo && tj.dif === 0,
    debito: debito || undefined,
  };
}

export interface TarjetaTraida {
  n: number;
  consolidado: boolean;
}

/** Brings it in; the undo step is the caller's. */
export function traerTarjeta({ tj, fichero }: DeTarjeta): TarjetaTraida {
  const { entran, cargo, consolidable, debito } = previoTarjeta(tj);
  const cuenta = debito ?? cuentaDeTarjeta(tj).id;
  for (const m of sinCuentaAun(tj.movimientos, cuenta)) m.cuenta = cuenta;
  apuntarMovimientos(entran, cuenta);
  if (cargo && consolidable) noEsGasto(cargo);
  const { mes, fecha } = fechado(tj.fechaCargo || tj.hasta, entran);
  anotarDocumento(
    'tarjeta',
    {
      mes: tj.mes || mes,
      fecha,
      cuenta,
      n: entran.length,
      // By these its charge is known when the bank tells of it later.
      ...(tj.dif === 0 && { importeCents: tj.importeCents }),
      ...(cargo && consolidable && { movId: cargo.id }),
    },
    fichero,
  );
  return { n: entran.length, consolidado: consolidable };
}

export function textoTarjeta(traidas: readonly TarjetaTraida[]): string {
  const n = suma(traidas, t => t.n);
  const consolidado = traidas.some(t => t.consolidado);
  if (!n && !consolidado) return 'Eso ya estaba';
  return (
    cuantos(n, 'compra de la tarjeta', 'compras de la tarjeta') +
    (consolidado ? '. Y el recibo del banco ya no cuenta como gasto: el gasto son estas compras.' : '')
  );
}

function sobreElRecibo(tj: Tarjeta, { cargo, apartado, consolidable, debito }: PrevioTarjeta): Html {
  if (debito)
    return html`
      Es de débito: estas compras salen una a una de ${esc(nombreCuenta(debito))}. Van ahí, y no cuentan dos veces.
    `;
  if (cargo && consolidable)
    return html`
      He encontrado el recibo del banco del ${esc(largo(cargo.fecha))} por ${cts(Math.abs(cargo.cents))}, que es exactamente lo que suman estas compras. Dejará de contar como gasto: el gasto son las compras, y contar las dos cosas es contar el mismo dinero dos veces.
    `;
  if (cargo)
    return html`
      He encontrado el recibo del ${esc(largo(cargo.fecha))} por ${cts(Math.abs(cargo.cents))}, pero estas compras suman ${cts(Math.abs(tj.suma))}. Lo dejo como está y te lo digo: lo normal es que sean comisiones o intereses. Puedes marcarlo tú desde su ficha.
    `;
  if (apartado)
    return html`
      El recibo del banco del ${esc(largo(apartado.fecha))} ya está en tus movimientos, y no cuenta como gasto: el gasto son estas compras.
    `;
  if (tj.listado)
    return esc(
      'Esto es lo que llevas gastado con la tarjeta, no el recibo: aquí no hay nada que cuadrar todavía. Con estas compras apuntadas en su cuenta, cuando llegue el cargo del banco lo reconoceré solo y no contará dos veces.',
    );
  const falta = 'El recibo que te cargará el banco todavía no está en tus movimientos.';
  return esc(
    tj.dif
      ? `${falta} Como no es lo que suman estas compras, cuando llegue márcalo tú desde su ficha y no contará dos veces.`
      : `${falta} Cuando traigas el extracto de la cuenta corriente lo reconoceré solo y no contará dos veces.`,
  );
}

export function hojaTarjeta(tarjeta: DeTarjeta) {
  V.finTarjeta = tarjeta;
  const { tj, fichero } = tarjeta;
  const previo = previoTarjeta(tj);
  const { entran, repes, consolidable, debito } = previo;
  const alta = debito ? '' : cambioDeFicha(tj);
  const periodo = tj.desde && tj.hasta ? delAl(tj.desde, tj.hasta) : '';
  const boton = entran.length === 1 ? 'Traer la compra' : entran.length ? 'Traer las compras' : 'Traerlo';
  hoja(
    tj.listado ? 'Movimientos de la tarjeta' : 'Extracto de la tarjeta',
    tj.mes ? nombreMesLargo(tj.mes) : (fichero?.name ?? ''),
    html`
      <section class="card">
        ${lista([
          fila(esc(cuantos(entran.length, 'compra', 'compras')), {
            detalle: esc((periodo + yaEstaban(repes.length)).replace(/^ · /, '')),
            fin: importe(tj.suma),
          }),
          tj.importeCents === null
            ? !debito &&
              fila(esc('Sin liquidar todavía'), {
                detalle: esc(`Este listado es lo que llevas gastado, no el recibo${alta}`),
                fin: importe(tj.suma),
              })
            : fila(esc('Te cargan'), {
                detalle: esc((tj.fechaCargo ? `el ${largo(tj.fechaCargo)}` : 'según el extracto') + alta),
                fin: importe(tj.importeCents),
              }),
        ])}
      </section>
      ${nota(sobreElRecibo(tj, previo))}
      ${tj.dudas.map(duda => aviso(duda))}
      ${entran.length > 0 && primeros(entran)}
      ${botonGuardar(toque('confirmar-tarjeta'), boton + (consolidable ? ' y quitar el recibo del gasto' : ''))}
    `,
  );
}

function confirmar() {
  const tarjeta = V.finTarjeta;
  if (!tarjeta) return;
  V.finTarjeta = null;
  const traida = traer('traer el extracto de la tarjeta', () => traerTarjeta(tarjeta));
  cerrarHoja();
  toast(textoTarjeta([traida]), { conDeshacer: true });
}

export const acciones = { 'confirmar-tarjeta': confirmar };
