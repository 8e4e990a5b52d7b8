// The tab «Tengo»: all that the home owns less what it owes, and where it leads.

import { boton, fila, icoSeguro, lista, pliegues, toque } from '../../cascara';
import { ico } from '../../iconos';
import { type Reparto, reparto, type Trozo } from '../../nucleo/dinero/cartera';
import { evolucionPatrimonio, frescuraPatrimonio, variacionSaldo } from '../../nucleo/dinero/finanzas';
import { fechaClara, hoyISO } from '../../nucleo/fechas';
import { ctsCorto, cuantos, esc, pct } from '../../nucleo/formato';
import { type Html, html, NADA } from '../../nucleo/html';
import { propio } from '../../nucleo/listas';
import type { Posicion } from '../../nucleo/tipos/dinero';
import { clasesActivo, fin, plegFin, tarjetaNeto, trozo } from '../finanzas/servicios';
import { vistaCartera } from './cartera/vista';
import { abiertas, claseDe, cotiz, enTotal, faltanUnidades, mas, posicionPorId } from './comun';
import { bloqueSaldos, tarjetaCuentas } from './cuentas/tarjetas';
import { bloquePatrimonioLargo, dibujaBarrasPatrimonio } from './evolucion/tarjeta';
import { resumenProyeccion } from './proyeccion/contexto';
import { bloqueProyeccion } from './proyeccion/tarjeta';

const ANADIR = 'Añadir dónde tienes dinero';

const primerUso = (): Html =>
  html`
    <section class="card">
      <h3>${ico('despensa', { tam: 20 })}Sin nada apuntado</h3>
      <p class="hint">
        Apunta dónde tienes dinero. Lo que cotiza —un fondo, un ETF, unas acciones— puede llevar su símbolo y entonces el precio se actualiza solo; lo que no —el piso, el plan de pensiones— lo apuntas tú de vez en cuando.
      </p>
      <div class="acciones">
        ${boton(ANADIR, toque('nueva-posicion'), { clase: 'ancho' })}
        ${boton('Pegar el extracto del bróker', toque('importar-cartera'), { clase: 'suave ancho' })}
      </div>
    </section>
    ${trozo('cuentas', tarjetaCuentas)}
  `;

/** How the account behind a position went. */
function deSuCuenta({ cuenta }: Posicion): Html {
  const { dif, desde } = variacionSaldo(cuenta ? propio(fin().saldos, cuenta) : []);
  if (dif === null || !desde) return NADA;
  return html`<br>${mas(dif)}${ctsCorto(dif)} desde ${esc(fechaClara(desde))}`;
}

function queLeFalta(pos: Posicion | undefined): string {
  if (!pos?.simbolo) return 'Ponle el símbolo o apunta su valor';
  return faltanUnidades(pos)
    ? `Sé el precio de ${pos.simbolo}, pero no cuántas tienes: apunta la compra`
    : `Todavía no tengo precio de ${pos.simbolo}`;
}

function sinPrecio(ids: readonly { id: string }[]): Html {
  if (!ids.length) return NADA;
  return html`
    <section class="card">
      <h3>Sin precio</h3>
      <p class="hint">
        De estas no sé lo que valen hoy, así que <b>no entran en el total</b> de arriba. No las reparto entre las demás a ojo: eso movería todos los porcentajes.
      </p>
      ${lista(
        ids.map(({ id }) => {
          const pos = posicionPorId(id);
          return fila(esc(pos?.nombre), {
            tap: toque('ver-posicion', { id }),
            detalle: esc(queLeFalta(pos)),
            fin: esc('—'),
          });
        }),
      )}
    </section>
  `;
}

type Activo = Reparto['activos'][number];

function filaActivo({ id, nombre, parte, cents, simbolo, fresco }: Activo): Html {
  const pos = posicionPorId(id)!;
  return fila(esc(nombre), {
    tap: toque('ver-posicion', { id }),
    detalle: html`
      ${pct(parte)} de lo que tienes${pos.cuenta && esc(' · saldo de una cuenta')}
      ${!fresco && simbolo && esc(' · precio no reciente')}
      ${deSuCuenta(pos)}
    `,
    fin: html`<b class="importe">${enTotal(cents, pos)}</b>`,
  });
}

function tarjetaClase({ id, nombre, parte, cents }: Trozo, activos: readonly Activo[]): Html {
  const total = fila(esc('Total'), { clase: 'baja', fin: html`<b class="importe">${ctsCorto(cents)}</b>` });
  return html`
    <section class="card">
      <div class="card-cab">
        <h3>${icoSeguro(claseDe(id).icono, { tam: 20 })}${esc(nombre)}</h3>
        <span class="pill">${pct(parte)}</span>
      </div>
      ${lista([...activos.map(filaActivo), total])}
    </section>
  `;
}

function bloqueTodo(todas: readonly Posicion[]): Html {
  if (!todas.length) return NADA;
  const { clases, activos, sinValor } = reparto(todas, cotiz(), clasesActivo(), hoyISO());
  return html`
    <section class="pila ancha">
      <h3 class="grupo">Dónde está</h3>
      <div class="tablero">
        ${clases.map(clase =>
          tarjetaClase(
            clase,
            activos.filter(activo => activo.clase === clase.id),
          ),
        )}
        ${sinPrecio(sinValor)}
      </div>
    </section>
  `;
}

function cierre(): Html {
  const { dias } = frescuraPatrimonio(fin().instantaneas, hoyISO());
  return html`
    <section class="card">
      <p class="hint">
        ${esc(
          dias === null
            ? 'La foto de cada mes se hace sola al abrir la app, cuando todas las posiciones tienen precio.'
            : `La última foto del patrimonio es de ${dias > 0 ? `hace ${cuantos(dias, 'día', 'días')}` : 'hoy'}. La de cada mes se hace sola al abrir la app; una guardada a mano se queda tal cual.`,
        )}
      </p>
      <div class="acciones">
        ${boton('Guardar la foto de hoy', toque('foto-patrimonio'), { clase: 'suave ancho' })}
        ${boton(ANADIR, toque('nueva-posicion'), { clase: 'suave ancho' })}
      </div>
    </section>
  `;
}

export function vistaPatrimonio(): Html {
  const todas = abiertas();
  if (!todas.length && !fin().deudas?.some(deuda => !deuda.cerrada)) return primerUso();
  const { fotos } = evolucionPatrimonio(fin().instantaneas);
  return html`
    <div class="tablero">${trozo('neto', tarjetaNeto)}${trozo('evolucion', bloquePatrimonioLargo)}</div>
    ${trozo('todo', () => bloqueTodo(todas))}
    ${pliegues(
      [
        plegFin('fin-proyeccion', 'Dentro de unos años', resumenSeguro(), bloqueProyeccion),
        plegFin('fin-cartera', 'Cartera', 'Lo invertido, con sus lotes y su rentabilidad', vistaCartera),
        plegFin(
          'fin-cuentas',
          'Cuentas y saldos',
          'Lo que hay en cada cuenta, mes a mes',
          () => html`${trozo('saldos', bloqueSaldos)}${trozo('cuentas', tarjetaCuentas)}`,
        ),
        fotos.length > 1 &&
          plegFin('fin-fotos', 'Foto a foto', 'Las fotos del total que has ido guardando', () =>
            dibujaBarrasPatrimonio(fotos),
          ),
      ],
      { ancha: true },
    )}
    ${cierre()}
  `;
}

/** The line on the seam must not take the tab along. */
function resumenSeguro(): string {
  let resumen = '';
  trozo('proyeccion-resumen', () => {
    resumen = resumenProyeccion();
    return NADA;
  });
  return resumen;
}
