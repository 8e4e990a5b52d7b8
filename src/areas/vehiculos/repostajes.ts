// Refuels: the price of a litre, and what the vehicle burns from one full tank to the next.

import { boton, destelloDe, fila, lista, toque } from '../../cascara';
import { ico } from '../../iconos';
import { nombreMesCorto } from '../../nucleo/dinero/finanzas';
import { fechaClara } from '../../nucleo/fechas';
import { cts, esc, num } from '../../nucleo/formato';
import { despejadas, lineaConEjes } from '../../nucleo/graficos/graficos';
import {
  conConsumo,
  consumoMedio,
  consumoSeVa,
  extremosPrecio,
  type RepostajeMedido,
  serieConsumo,
  seriePrecio,
} from '../../nucleo/hogar/repostajes';
import { type Html, html } from '../../nucleo/html';
import type { Vehiculo } from '../../nucleo/tipos/modulos';
import { diasSinLitros } from './cargos';

const litro = (euros: number): string => `${num(euros, 3)} €`;

function linea(puntos: readonly (readonly [dia: string, valor: number])[], titulo: string): Html {
  const cadaX = Math.max(1, Math.ceil(puntos.length / 5));
  // Weekdays would not tell where a point of years lies.
  const dias = puntos.map(([dia]) => esc(`${Number(dia.slice(8))} ${nombreMesCorto(dia)}`));
  return lineaConEjes([{ puntos }], {
    alto: 56,
    relleno: true,
    titulo: esc(titulo),
    cadaX,
    etiquetas: despejadas(dias, cadaX),
  });
}

function avisoConsumo(v: Vehiculo, sinLitros: readonly string[]): Html | false {
  const cambio = consumoSeVa(v, { n: 3, umbral: 0.12, sinLitros });
  if (!cambio) return false;
  const { antes, ahora, pct, sube } = cambio;
  return html`
    <section class="card alerta">
      <h3>${ico('aviso', { tam: 20 })}${esc(`El consumo ha ${sube ? 'subido' : 'bajado'}`)}</h3>
      <p>
        ${esc(
          `De ${num(antes, 1)} a ${num(ahora, 1)} l/100 km en los últimos tres llenos, un ${num(Math.abs(pct))} % ${sube ? 'más' : 'menos'}.`,
        )}
        ${esc(
          sube
            ? ' Puede ser el invierno o el maletero lleno, pero también un filtro, la presión de los neumáticos o algo que empieza a ir mal: es de las pocas señales que se tienen sin llevarlo al taller.'
            : ' Buena señal: algo va mejor que antes.',
        )}
      </p>
    </section>
  `;
}

function tarjetaPrecio(v: Vehiculo): Html | false {
  const extremos = extremosPrecio(v);
  if (!extremos) return false;
  const { barato, caro, ultimo } = extremos;
  const ahora =
    ultimo.precio <= barato.precio * 1.02
      ? 'Lo de ahora está entre lo mejor que has pagado.'
      : ultimo.precio >= caro.precio * 0.98
        ? 'Lo de ahora es de lo más caro que has pagado.'
        : '';
  return html`
    <section class="card">
      <div class="card-cab">
        <h3>Lo que te cuesta el litro</h3>
        <b class="importe">${esc(litro(ultimo.precio))}</b>
      </div>
      ${linea(
        seriePrecio(v).map(({ fecha, precio }) => [fecha, precio]),
        'Precio del litro en cada repostaje',
      )}
      <p class="hint">
        ${esc(
          `Tu más barato fue ${litro(barato.precio)} el ${fechaClara(barato.fecha)} y el más caro ${litro(caro.precio)} el ${fechaClara(caro.fecha)}. ${ahora}`,
        )}
      </p>
    </section>
  `;
}

function tarjetaConsumo(v: Vehiculo, sinLitros: readonly string[]): Html {
  const serie = serieConsumo(v, { sinLitros });
  const media = consumoMedio(v, { sinLitros });
  const llenos = v.repostajes?.filter(({ lleno, km }) => lleno && km > 0) ?? [];
  if (!media || serie.length < 2)
    return html`
      <section class="card">
        <p class="hint">
          ${
            serie.length
              ? html`Con un solo ciclo cerrado todavía no hay una media de consumo: al próximo lleno la habrá.`
              : llenos.length > 1 && sinLitros.length
                ? html`
                  Entre tus repostajes llenos hay algún cargo de gasolinera sin sus litros, y sin ellos no se sabe cuánto consume.
                `
                : html`
                  El consumo necesita <b>dos</b> repostajes llenos con sus kilómetros. En cuanto los haya, sale aquí.
                `
          }
        </p>
      </section>
    `;
  const ultimo = media.ultimo === media.consumo ? '' : `; en el último lleno, ${num(media.ultimo, 1)}`;
  return html`
    <section class="card">
      <div class="card-cab">
        <h3>Lo que consume</h3>
        <b class="importe">${esc(`${num(media.consumo, 1)} l/100`)}</b>
      </div>
      ${linea(
        serie.map(({ fecha, consumo }) => [fecha, consumo]),
        'Litros por cien kilómetros, de lleno a lleno',
      )}
      <p class="hint">
        ${esc(
          `Media de ${num(media.consumo, 1)} l/100 km sobre ${num(media.km)} km medidos${ultimo}. Se mide de lleno a lleno, que es la única forma que no miente.`,
        )}
      </p>
    </section>
  `;
}

function filaRepostaje(v: Vehiculo, r: RepostajeMedido): Html {
  const que = [
    r.litros ? `${num(r.litros, 2)} l` : '—',
    r.precio !== null && `${num(r.precio / 100, 3)} €/l`,
    r.parcial && 'a medias',
  ];
  const detalle = [
    fechaClara(r.fecha),
    r.km && `${num(r.km)} km`,
    r.consumo !== null && `${num(r.consumo, 1)} l/100`,
    r.donde,
    r.movId && 'cuadrado con el cargo',
  ];
  return fila(esc(que.filter(Boolean).join(' · ')), {
    tap: toque('ver-repostaje', { id: v.id, k: r.id }),
    guia: ico('gota', { tam: 20 }),
    detalle: esc(detalle.filter(Boolean).join(' · ')),
    fin: html`<b class="importe">${esc(r.cents ? cts(r.cents) : '—')}</b>`,
    clase: destelloDe(`re:${r.id}`),
  });
}

const VISTOS = 8;
export function bloqueRepostajes(v: Vehiculo): Html {
  const sinLitros = diasSinLitros(v);
  const todos = conConsumo(v, { sinLitros }).reverse();
  const apuntar = (texto: string): Html =>
    boton(texto, toque('nuevo-repostaje', { id: v.id }), { clase: 'suave', de: v.nombre });
  return html`
    <section class="pila">
      <h3 class="grupo">Repostajes</h3>
      ${
        todos.length
          ? html`
            ${avisoConsumo(v, sinLitros)} ${tarjetaPrecio(v)} ${tarjetaConsumo(v, sinLitros)}
            <div class="card">
              ${lista(todos.slice(0, VISTOS).map(r => filaRepostaje(v, r)))}
              ${todos.length > VISTOS && html`<p class="hint">Y ${todos.length - VISTOS} más.</p>`}
              ${apuntar('Apuntar un repostaje')}
            </div>
          `
          : html`
            <div class="card">
              <p class="hint">
                Apunta los litros y los kilómetros cada vez que llenes y esta app te dirá tres cosas que tu banco no sabe: a cómo te sale el litro, cuánto consume el coche de verdad y cuánto te cuesta cada kilómetro. Hacen falta <b>dos</b> repostajes llenos para el primer consumo.
              </p>
              ${apuntar('Apuntar uno')}
            </div>
          `
      }
    </section>
  `;
}
