// The salary concept by concept, month by month.

import { fila, lista, V } from '../../../cascara';
import { ico } from '../../../iconos';
import { ET_MODO, type Modo, modoDe, nombreMesCorto, nombreMesLargo } from '../../../nucleo/dinero/finanzas';
import { netosPorMes, totalDe } from '../../../nucleo/dinero/flujo';
import { type Apilado, apiladoConceptos, type Banda } from '../../../nucleo/dinero/salario';
import { cts, esc } from '../../../nucleo/formato';
import { areasConEjes, leyendaAreas } from '../../../nucleo/graficos/graficos';
import { type Html, html, NADA } from '../../../nucleo/html';
import { mesEnFrase } from '../../../nucleo/meses';
import {
  chipsModo,
  fin,
  puntosEnEuros,
  seDibuja,
  seriesParaGraf,
  sinApagadas,
} from '../../finanzas/servicios';

/** What rounding explains. */
const MARGEN = 100;

export function apilado(mes: string): Apilado & { modo: Modo } {
  const modo = modoDe(V.finConcModo);
  const nominas = fin().nominas ?? [];
  return { ...apiladoConceptos(nominas, mes, 12, { modo, linea: netosPorMes(nominas) }), modo };
}

/** One month in figures. What is switched off in the chart is listed all the same. */
function desglose({ meses, suman, restan, linea, modo }: ReturnType<typeof apilado>): Html {
  const i = meses.indexOf(V.finConcMes);
  if (i < 0) return NADA;
  const mes = V.finConcMes;
  const en = ({ puntos }: Pick<Banda, 'puntos'>): number => puntos[i]?.[1] ?? 0;
  const [masUno, menosUno] = [suman, restan].map(bandas => bandas.filter(b => en(b) !== 0)) as [
    Banda[],
    Banda[],
  ];
  if (!masUno.length && !menosUno.length)
    return html`<p class="hint">De ${esc(mesEnFrase(mes))} no hay nómina traída.</p>`;
  const neto = linea?.[i]?.[1] ?? 0;
  const suma = (bandas: readonly Banda[]) => bandas.reduce((total, b) => total + en(b), 0);
  const falta = neto - (suma(masUno) - suma(menosUno));
  const renglon = (nombre: string, cents: number) =>
    fila(esc(nombre), { fin: html`<b class="importe">${cts(cents)}</b>` });
  return html`
    <section>
      <div class="card-cab">
        <h3>${ico('lupa', { tam: 20 })}${esc(nombreMesLargo(mes))}</h3>
        <span class="pill">${cts(neto)}</span>
      </div>
      ${modo !== 'mes' && html`<p class="hint">${esc(ET_MODO[modo])}</p>`}
      ${lista([
        ...masUno.map(b => renglon(b.nombre, en(b))),
        ...menosUno.map(b => renglon(b.nombre, -en(b))),
        Math.abs(falta) > MARGEN &&
          renglon(
            falta > 0 ? 'Devengos que no he sabido leer' : 'Deducciones que no he sabido leer',
            Math.abs(falta),
          ),
      ])}
      <p class="hint">
        El neto es el que dice el recibo, y es la línea del gráfico.${
          V.finSinConcepto.length > 0 && esc(' Están fuera los conceptos que has apagado.')
        }
      </p>
    </section>
  `;
}

function porQueNada(modo: Modo, todos: boolean): string {
  if (todos) return 'Los has quitado todos: enciende alguno en la leyenda.';
  return modo === 'mes'
    ? 'Todavía no hay bastantes nóminas para componer la evolución.'
    : 'Hacen falta doce meses seguidos de nóminas para esta vista.';
}

export function bloqueConceptos(mes: string): Html {
  const todo = apilado(mes);
  const { meses, suman, restan, linea = [], modo } = todo;
  const serie = (familia: 'frio' | 'calido') => (b: Banda) => ({ ...b, clave: b.codigo, familia });
  const bandas = [...suman.map(serie('frio')), ...restan.map(serie('calido'))];
  if (bandas.length < 2) return NADA;
  const activas = bandas.filter(b => !V.finSinConcepto.includes(b.clave));
  const paraGraf = seriesParaGraf(bandas);
  const dibujo =
    seDibuja(totalDe(activas)) &&
    areasConEjes(sinApagadas(paraGraf, V.finSinConcepto), {
      alto: 92,
      titulo: esc('De qué se compone el sueldo'),
      linea: { puntos: puntosEnEuros(linea) },
      accion: 'conc-mes',
      marcado: meses.indexOf(V.finConcMes),
      etiquetas: meses.map(m => esc(nombreMesCorto(m))),
      nombres: meses.map(m => esc(nombreMesLargo(m))),
    });
  const leyenda = leyendaAreas(paraGraf, {
    accion: 'conc-tocar',
    apagadas: V.finSinConcepto,
    linea: !!dibujo && esc('Lo que queda'),
  });
  return html`
    <section class="card">
      <div class="card-cab">
        <h3>${ico('lupa', { tam: 20 })}Concepto a concepto</h3>
        ${activas.length < bandas.length && html`<span class="pill">${activas.length} de ${bandas.length}</span>`}
      </div>
      ${chipsModo('conc-modo', modo, 'seg-conc-modo')}
      ${
        dibujo
          ? html`
            ${dibujo}
            ${leyenda}
            <p class="hint">
              ${esc(
                modo === 'mes'
                  ? 'Arriba lo que suma al sueldo, abajo lo que se va, y la línea es lo que queda.'
                  : `Cada punto ${modo === 'media12' ? 'promedia' : 'suma'} los doce meses anteriores, así que hasta tener doce meses seguidos no hay línea que pintar.`,
              )} Toca un mes para ver su desglose, o un concepto de la leyenda para quitarlo.
            </p>
            ${desglose(todo)}
          `
          : html`<p class="hint">${esc(porQueNada(modo, !activas.length))}</p>${leyenda}`
      }
      <p class="hint">Un mes sin nómina traída es un hueco, no un cero.</p>
    </section>
  `;
}
