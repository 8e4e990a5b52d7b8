// What was understood of the broker's documents.

import { boton, botonGuardar, desplegable, fila, hoja, lista, pieFijo, toque, V } from '../../../cascara';
import { ico } from '../../../iconos';
import { valorDe } from '../../../nucleo/dinero/cartera';
import { suma } from '../../../nucleo/dinero/finanzas';
import type { Cuadre, FilaCuadre, PosicionLeida } from '../../../nucleo/documentos/extracto_cartera';
import { hoyISO } from '../../../nucleo/fechas';
import { cts, ctsCorto, cuantos, esc, num } from '../../../nucleo/formato';
import { type Html, html, NADA } from '../../../nucleo/html';
import { clasesActivo, fin } from '../../finanzas/servicios';
import { aviso, filaIlegibles, nota } from '../piezas';
import type { Cartera } from '../vista';
import { bloqueEfectivoBroker, elDinero, laCaja, seApuntaElEfectivo } from './dinero';
import { cuadreDe, guardadaDe, posicionesDe } from './lectura';

const titulos = (n: number): Html => esc(cuantos(n, 'título', 'títulos', 6));

function soloFoto({ foto }: Cartera) {
  hoja(
    'Esto es lo que entiendo',
    `${cuantos(foto.posiciones.length, 'posición', 'posiciones')} · solo precios`,
    html`
      <p class="hint">
        Esto es el extracto de patrimonio neto: dice lo que tienes y lo que vale hoy, pero no a qué precio lo compraste, así que por sí solo no da rentabilidad.
      </p>
      <p class="hint">
        Le pongo el precio de hoy a lo que ya tengas y creo lo que falte. Para la rentabilidad, trae también el certificado de saldo y movimientos.
      </p>
      ${lista(
        foto.posiciones.map(p =>
          fila(esc(p.nombre), {
            detalle: html`${titulos(p.unidades)}${p.valorCents !== null && html` · ${cts(p.valorCents)}`}`,
          }),
        ),
      )}
      ${bloqueEfectivoBroker(foto)}
      ${pieFijo(boton(`Ponerles el precio${seApuntaElEfectivo(foto) ? ' y apuntar el saldo' : ''}`, toque('confirmar-cartera')))}
    `,
  );
}

const marcaDe = ({ vencida, split, cuadra }: FilaCuadre): string => {
  if (vencida) return 'Venció: se apunta como cerrada';
  if (split)
    return `Parece un split de ${Number(split.toFixed(4))} por 1. El extracto no los apunta, así que lo ajusto yo si me dices que sí`;
  return cuadra === false ? 'No cuadra: falta alguna operación anterior a este extracto' : '';
};

function filaPosicion(row: FilaCuadre, leida: PosicionLeida): Html {
  const { isin, nombre, calculadas, enFoto, cuadra } = row;
  const cobros = leida.rentas;
  const marca = marcaDe(row);
  return fila(esc(nombre), {
    guia: ico(cuadra === false ? 'aviso' : 'check', { tam: 20 }),
    detalle: html`
      ${titulos(calculadas)} de tus operaciones${enFoto !== null && html` · la foto dice ${num(enFoto, 6)}`}
      ${
        cobros.length > 0 &&
        html` · ${esc(cuantos(cobros.length, 'cobro', 'cobros'))} de ${ctsCorto(suma(cobros, r => r.cents))}`
      }
      ${marca && html`<br><span class="urge">${esc(marca)}</span>`}
    `,
    bajo: desplegable(
      html`class="ec-clase" data-isin="${esc(isin)}" aria-label="${esc(`Qué es ${nombre}`)}"`,
      clasesActivo().map(c => [c.id, c.nombre] as const),
      guardadaDe(isin)?.clase ?? leida.clase,
    ),
  });
}

/** Nobody has told what it is worth yet. */
function sinValor({ isin }: PosicionLeida): boolean {
  const guardada = guardadaDe(isin);
  return !guardada || valorDe(guardada, fin().cotiz, hoyISO()).cents === null;
}

/** What was bought is known, and not what it is worth. */
const faltaLaFoto = ({ csv }: Cartera): Html => html`
  <section class="card alerta">
    <h3>${ico('aviso', { tam: 20 })}Falta el otro documento</h3>
    <p class="hint">
      ${
        !csv &&
        esc(
          'Esto es el certificado de saldo y movimientos: trae lo que compraste y a qué precio, pero no lo que vale hoy. ',
        )
      }Sin el extracto de patrimonio neto las posiciones entran sin valor y el total sale a cero.
    </p>
    <p class="hint">
      Puedes elegir los dos a la vez, o traer este ahora y el otro después: volver a importar actualiza lo que ya hay, no lo duplica.
    </p>
  </section>
`;

function sinOperaciones({ sinOperaciones: posiciones }: Cuadre): Html {
  if (!posiciones.length) return NADA;
  const soloUna = posiciones.length === 1;
  return nota(html`
    ${posiciones.length} ${esc(soloUna ? 'posición está' : 'posiciones están')} en la foto y no en las operaciones (${esc(posiciones.map(p => p.nombre).join(', '))}): las compraste antes de que empiece este extracto. Las meto con su valor de hoy, pero sin precio de compra no van a dar rentabilidad hasta que lo pongas.
  `);
}

export function hojaPreviCartera() {
  const cartera = V.cartImport;
  if (!cartera) return;
  const { foto, ops, csv } = cartera;
  if (!cartera.pos.length && !csv) return soloFoto(cartera);
  const posiciones = posicionesDe(cartera);
  const cuadre = cuadreDe(cartera, posiciones);
  const hayFoto = foto.posiciones.length > 0;
  hoja(
    'Esto es lo que entiendo',
    `${cuantos(posiciones.length, 'posición', 'posiciones')} · ${cuantos(ops.operaciones.length, 'operación', 'operaciones')}`,
    html`
      ${!hayFoto && posiciones.some(sinValor) && faltaLaFoto(cartera)}
      ${
        hayFoto &&
        (cuadre.todoCuadra
          ? nota(
              html`
                Cuadra todo: los títulos que salen de tus compras y ventas son exactamente los que dice la foto de tu cartera.
              `,
            )
          : aviso(
              'Casi todo cuadra. Lo que no, está marcado abajo con el porqué — puedes importar igual, pero mejor sabiéndolo.',
            ))
      }
      ${
        posiciones.length > 0 &&
        html`
          ${lista(cuadre.filas.map((row, i) => filaPosicion(row, posiciones[i]!)))}
          <p class="hint">
            La clase la propongo por el nombre y acierto casi siempre, pero un ETF puede ser de renta fija y el nombre no lo dice. Corrígela aquí si hace falta: es lo que decide el reparto de riesgo.
          </p>
        `
      }
      ${sinOperaciones(cuadre)}
      ${elDinero(cartera, posiciones)}
      ${
        cuadre.filas.some(row => row.split) &&
        html`<label><input type="checkbox" id="ec-splits" checked> Ajustar los splits que he detectado</label>`
      }
      ${laCaja(cartera)}
      ${ops.descartadas.length > 0 && html`<section class="card">${lista([filaIlegibles(ops.descartadas)])}</section>`}
      ${bloqueEfectivoBroker(foto)}
      ${
        posiciones.length > 0 &&
        html`
          <p class="hint">
            Los precios en vivo no llegan solos: tu bróker identifica cada valor por ISIN y la fuente de precios usa símbolos. Cuando importes, abre cada posición y ponle el suyo — <code>IWDA.L</code>, <code>SAN.MC</code>, <code>AAPL</code>. Sin símbolo, la posición vale lo que diga la foto.
          </p>
        `
      }
      ${botonGuardar(toque('confirmar-cartera'), 'Traerlo todo')}
    `,
  );
}
