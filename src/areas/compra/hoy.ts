// The shopping on Today.

import { boton, S, toque } from '../../cascara';
import { ico } from '../../iconos';
import * as compra from '../../nucleo/compra/compra';
import { DIAS3, diaSemana, hoyISO } from '../../nucleo/fechas';
import { esc } from '../../nucleo/formato';
import { type Html, html, NADA } from '../../nucleo/html';
import { comprasHasta, estanEnLista, faltanAntesDeCompra } from './servicios/dias';
import { nombreCorto } from './servicios/lineas';

/** The batch to buy today, with what is pending of it. */
export const tandaDeHoy = () => compra.tandaDeHoy(S.compra, hoyISO(), comprasHasta(hoyISO()));

/** The first names in a sentence, and how many more. */
const primeros = (nombres: readonly string[]): string =>
  `${nombres.slice(0, 5).join(', ')}${nombres.length > 5 ? ` y ${nombres.length - 5} más` : ''}.`;

const tarjeta = (icono: string, titulo: string, cuantas: number, texto: string, botones: Html): Html =>
  html`
    <section class="card">
      <div class="card-cab">
        <h3>${ico(icono, { tam: 20 })}${esc(titulo)}</h3>
        <span class="pill">${cuantas}</span>
      </div>
      <p class="hint">${esc(texto)}</p>
      <div class="acciones">${botones}</div>
    </section>
  `;

const VER_LISTA = boton('Ver la lista', toque('ir-compra'), { clase: 'mini suave' });

export const tarjetaFresco = ({ lineas, grande }: NonNullable<ReturnType<typeof tandaDeHoy>>): Html =>
  tarjeta(
    'compra',
    grande ? 'Hoy toca la compra' : 'Hoy toca la compra de fresco',
    lineas.length,
    `${grande ? 'En la lista: ' : 'Lo que no aguantaba desde la compra grande: '}${primeros(
      lineas.map(({ nombre, p }) => (nombre ? nombre.toLowerCase() : nombreCorto(p ?? ''))),
    )}`,
    VER_LISTA,
  );

/** What the menu needs before the next big shop; nothing when nothing is missing. */
export function tarjetaAntesDeCompra(): Html {
  const { compra: dia, faltan } = faltanAntesDeCompra();
  if (!faltan.length) return NADA;
  const enLista = estanEnLista();
  return tarjeta(
    'despensa',
    `Antes de la compra del ${DIAS3[diaSemana(dia)]}`,
    faltan.length,
    `El menú de hasta entonces pide lo que no hay en casa: ${primeros(faltan.map(({ p }) => nombreCorto(p)))}${
      enLista ? ' Ya está en la lista.' : ''
    }`,
    html`
      ${enLista ? VER_LISTA : boton('Añadirlo a la lista', toque('compra-antes'), { clase: 'mini suave' })}
      ${boton('Cambiar el día', toque('compra-dia-hoja'), { clase: 'mini ghost' })}
    `,
  );
}
