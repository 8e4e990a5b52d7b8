// The securities account: one line each, which unfolds into all its figures.

import { boton, fila, icoSeguro, lista, toque, V } from '../../../cascara';
import {
  costeMedio,
  gananciaConocida,
  plusvalia,
  type Reparto,
  rentasDe,
  reparto,
  unidadesDe,
  valorDe,
} from '../../../nucleo/dinero/cartera';
import { fechaClara, hoyISO } from '../../../nucleo/fechas';
import { cuantos, esc, num, pct } from '../../../nucleo/formato';
import { type Html, html } from '../../../nucleo/html';
import type { Cotizacion, Posicion } from '../../../nucleo/tipos/dinero';
import { type Controles, clasesActivo } from '../../finanzas/servicios';
import { claseDe, enTotal, importeEn, mas, porUnidad, precioEn, subida, tono } from '../comun';

export const CONTROLES_VALORES: Controles = {
  'valor-abrir': ({ id = '' }) => {
    const abiertas = new Set(V.finVal);
    if (!abiertas.delete(id)) abiertas.add(id);
    return { finVal: abiertas };
  },
};

const RAYA = esc('—');
type Activo = Reparto['activos'][number];

function titulos(pos: Posicion): string {
  const n = unidadesDe(pos);
  if (n <= 0) return claseDe(pos.clase).nombre;
  return pos.clase === 'rf' ? `${num(n, 4)} de nominal` : cuantos(n, 'título', 'títulos', 4);
}

function detalle(pos: Posicion, cotiz: Record<string, Cotizacion>, activo: Activo | undefined): Html {
  const hoy = hoyISO();
  const { divisa, isin, simbolo } = pos;
  const valor = valorDe(pos, cotiz, hoy);
  const { costeCents, unidades } = costeMedio(pos);
  const { latenteCents, realizadaCents } = gananciaConocida(pos, cotiz, hoy);
  const rentas = rentasDe(pos, hoy);
  const ganado = (cents: number) =>
    html`<span class="${tono(cents)}">${mas(cents)}${importeEn(cents, divisa)}</span>`;
  const pares: [string, Html | '' | false | null | undefined][] = [
    ['Títulos', unidadesDe(pos) > 0 && num(unidadesDe(pos), 6)],
    ['Precio medio', unidades > 0 && porUnidad(costeCents, unidades, divisa)],
    ['Precio hoy', valor.precio !== null && precioEn(valor.precio, valor.moneda)],
    ['Coste', costeCents > 0 && importeEn(costeCents, divisa)],
    ['Valor', valor.cents !== null && importeEn(valor.cents, divisa)],
    ['No realizado', latenteCents !== null && ganado(latenteCents)],
    ['Realizado', !!realizadaCents && ganado(realizadaCents)],
    ['Peso', activo && pct(activo.parte)],
    [
      'Cobros',
      rentas &&
        html`
          ${importeEn(rentas.total, divisa)}
          ${rentas.sobreCoste !== null && html` · ${pct(rentas.sobreCoste)}`}
        `,
    ],
  ];
  const textos = [
    ['Clase', claseDe(pos.clase).nombre],
    ['Símbolo', simbolo],
    ['ISIN', isin],
  ];
  if (valor.cuando)
    textos.push(['Visto', fechaClara(valor.cuando.slice(0, 10)) + (valor.fresco ? '' : ' · no reciente')]);
  return html`
    <dl class="pares">
      ${pares.map(([que, cuanto]) => html`<dt>${esc(que)}</dt><dd>${cuanto || RAYA}</dd>`)}
    </dl>
    <dl class="pares">
      ${textos.map(([que, texto]) => html`<dt>${esc(que)}</dt><dd class="texto">${esc(texto || '—')}</dd>`)}
    </dl>
    <div class="acciones">
      ${boton('Ficha y lotes', toque('ver-posicion', { id: pos.id }), { clase: 'mini suave' })}
      ${
        simbolo &&
        boton('Traer el histórico', toque('traer-historico', { id: pos.id }), { clase: 'mini suave' })
      }
    </div>
  `;
}

function ojo(pos: Posicion, activo: Activo | undefined): string {
  if (!activo)
    return `Sin precio${pos.simbolo ? '' : ' · ponle el símbolo o su valor'}: no entra en el total`;
  return activo.divisaDistinta
    ? `Sin el cambio de ${activo.moneda || 'su divisa'}: vale lo de tu último extracto`
    : '';
}

function filaValor(pos: Posicion, cotiz: Record<string, Cotizacion>, activo: Activo | undefined): Html {
  const abierta = V.finVal?.has(pos.id) ?? false;
  const { parte } = plusvalia(pos, cotiz, hoyISO());
  const aviso = ojo(pos, activo);
  return fila(esc(pos.nombre), {
    tap: html`${toque('valor-abrir', { id: pos.id })} aria-expanded="${esc(abierta)}"`,
    guia: icoSeguro(claseDe(pos.clase).icono, { tam: 20 }),
    detalle: html`
      ${esc(titulos(pos))}
      ${activo && html` · ${pct(activo.parte)} de la cartera`}
      ${aviso && html`<br><span class="pronto">${esc(aviso)}</span>`}
    `,
    fin: html`
      <b class="importe">${activo ? enTotal(activo.cents, pos) : RAYA}</b>
      <small>
        ${
          parte === null
            ? esc(activo ? 'sin coste' : 'sin precio')
            : html`<span class="${tono(parte)}">${subida(parte)}</span>`
        }
      </small>
    `,
    bajo: abierta && detalle(pos, cotiz, activo),
  });
}

export function bloqueValores(valores: readonly Posicion[], cotiz: Record<string, Cotizacion>): Html {
  const { activos } = reparto(valores, cotiz, clasesActivo(), hoyISO());
  const porId = new Map(activos.map(activo => [activo.id, activo]));
  const cuanto = ({ id }: Posicion) => porId.get(id)?.cents ?? -1;
  const sin = valores.filter(({ id }) => !porId.has(id)).length;
  return html`
    <section class="card">
      <h3>Cuenta de valores</h3>
      ${lista([...valores].sort((a, b) => cuanto(b) - cuanto(a)).map(pos => filaValor(pos, cotiz, porId.get(pos.id))))}
      <p class="hint">
        Toca una para ver lo que costó, lo que vale y lo que ha pagado.${
          sin > 0 &&
          esc(` De ${sin} no tengo precio, así que no ${sin === 1 ? 'cuenta' : 'cuentan'} en el total.`)
        }
      </p>
      <div class="acciones">
        ${boton('Traer el extracto del bróker', toque('importar-cartera'), { clase: 'suave ancho' })}
        ${boton('Apuntar una posición', toque('nueva-posicion'), { clase: 'suave ancho' })}
      </div>
    </section>
  `;
}
