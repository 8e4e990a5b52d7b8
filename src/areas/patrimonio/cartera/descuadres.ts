// The units that the operations give against those of the broker, and what may explain the difference.

import { boton, chip, fila, lista, toque } from '../../../cascara';
import { ico } from '../../../iconos';
import { claveDeDescuadres, type Descuadre, descuadres, unidadesDe } from '../../../nucleo/dinero/cartera';
import { firmaCorta } from '../../../nucleo/dinero/finanzas';
import { cuantos, esc, num } from '../../../nucleo/formato';
import { type Html, html, NADA } from '../../../nucleo/html';
import type { Posicion } from '../../../nucleo/tipos/dinero';
import { estaIgnorado } from '../../finanzas/servicios';
import { splitQueParece } from '../comun';

const QUEBRADOS: readonly (readonly [factor: number, texto: string])[] = [
  [1.5, '3 por 2'],
  [2.5, '5 por 2'],
  [4 / 3, '4 por 3'],
];
const ES = 0.001;
/** "10 por 1", "3 por 2"; for fewer shares, the other way round. */
export function textoFactor(factor: number): string {
  if (factor < 1)
    return textoFactor(1 / factor)
      .split(' ')
      .reverse()
      .join(' ');
  const quebrado = QUEBRADOS.find(([f]) => Math.abs(f - factor) < ES);
  return quebrado?.[1] ?? `${num(factor, 2)} por 1`;
}

export const titulos = (n: number, decimales = 6): string => cuantos(n, 'título', 'títulos', decimales);

const yaMirado = (k: string): Html =>
  boton('Ya lo he mirado, está bien', toque('aviso-ignorar', { k }), { clase: 'mini ghost' });
const apuntar = (id: string, texto: string, nombre: string): Html =>
  chip(esc(texto), toque('hoja-societaria', { id }), undefined, `${texto}: ${nombre}`);

function tarjetaSospechas(posiciones: readonly Posicion[]): Html {
  const sospechas = posiciones.flatMap(pos => {
    const sospecha = splitQueParece(pos);
    return sospecha ? [{ pos, ...sospecha }] : [];
  });
  const clave = `split:${firmaCorta(sospechas.map(({ pos, porque }) => `${pos.id || pos.nombre}:${porque}`))}`;
  if (!sospechas.length || estaIgnorado(clave)) return NADA;
  return html`
    <section class="card alerta">
      <h3>Parece un split</h3>
      ${lista(
        sospechas.map(({ pos: { id, nombre }, porque }) =>
          fila(esc(nombre), {
            guia: ico('aviso', { tam: 20 }),
            detalle: esc(porque),
            bajo: apuntar(id, 'Apuntarlo', nombre),
          }),
        ),
      )}
      <p class="hint">
        Sin la foto del bróker no lo puedo confirmar: lo apuntas tú con su fecha y el coste no cambia ni un céntimo.
      </p>
      ${yaMirado(clave)}
    </section>
  `;
}

function porque({ split }: Descuadre): Html {
  if (split === null)
    return html`
      <em class="urge">
        No es un múltiplo redondo, así que no es un split: falta apuntar alguna compra o venta
      </em>
    `;
  return esc(
    `Es un split de ${textoFactor(split)}: los mismos euros repartidos en ${split >= 1 ? 'más' : 'menos'} títulos`,
  );
}

const filaDescuadre = (descuadre: Descuadre & { id: string; nombre: string }): Html =>
  fila(esc(descuadre.nombre), {
    guia: ico('aviso', { tam: 20 }),
    detalle: html`
      De tus operaciones salen ${esc(titulos(descuadre.calculadas))} y tu bróker dice ${num(descuadre.broker, 6)}.<br>
      ${porque(descuadre)}
    `,
    bajo: apuntar(descuadre.id, descuadre.split === null ? 'Apuntar' : 'Ajustar', descuadre.nombre),
  });

const filaVendida = (pos: Posicion): Html =>
  fila(esc(pos.nombre), {
    guia: ico('aviso', { tam: 20 }),
    detalle: esc(
      `Has vendido ${titulos(-unidadesDe(pos))} más de lo que consta que compraste: falta apuntar una compra, y hasta entonces cuenta como 0 €.`,
    ),
    bajo: chip(
      esc('Apuntar la compra'),
      toque('hoja-lote', { id: pos.id, n: 'c' }),
      undefined,
      `Apuntar la compra: ${pos.nombre}`,
    ),
  });

export function bloqueDescuadres(posiciones: readonly Posicion[]): Html {
  const todas = descuadres(posiciones);
  const clave = claveDeDescuadres(todas);
  const mal = estaIgnorado(clave) ? [] : todas;
  const deMas = posiciones.filter(pos => unidadesDe(pos) < 0 && !todas.some(uno => uno.id === pos.id));
  const claveDeMas = `vendidas:${firmaCorta(deMas.map(pos => `${pos.id}:${unidadesDe(pos)}`))}`;
  const vendidas = estaIgnorado(claveDeMas) ? [] : deMas;
  if (!mal.length && !vendidas.length) return tarjetaSospechas(posiciones);
  return html`
    <section class="card alerta">
      <h3>Títulos que no cuadran</h3>
      ${lista([...mal.map(filaDescuadre), ...vendidas.map(filaVendida)])}
      ${
        mal.length > 0 &&
        html`
          <p class="hint">
            ${esc(
              mal.some(({ split }) => split !== null)
                ? 'Un split no cambia lo que vale tu posición ni lo que te costó: solo reparte los mismos euros en otro número de títulos. Al ajustarlo se multiplican los títulos y se divide el precio de compra, y el importe que pagaste no se toca.'
                : 'Mientras no cuadre, el valor sale de lo que dice tu bróker y la rentabilidad de lo que hayas apuntado: son dos cosas distintas y una de las dos está incompleta.',
            )}
          </p>
        `
      }
      ${yaMirado(mal.length ? clave : claveDeMas)}
    </section>
  `;
}
