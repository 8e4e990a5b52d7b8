// The long series that tell whether a figure is large.

import { type Ctx, cabeceraDato, fila, icoSeguro, lista, V } from '../../cascara';
import { ico } from '../../iconos';
import {
  conResto,
  evolucionPorCategoria,
  type Modo,
  modoDe,
  nombreMesCorto,
  type Punto,
  serieSaldo,
  TASA_MINIMA,
  tasaAhorro,
  tituloModo,
  variacionSaldo,
} from '../../nucleo/dinero/finanzas';
import { agregados } from '../../nucleo/dinero/flujo';
import { hoyISO } from '../../nucleo/fechas';
import { ctsCorto, cuantos, esc, num, pct } from '../../nucleo/formato';
import {
  areasConEjes,
  barrasSVG,
  leyenda,
  leyendaAreas,
  lineaConEjes,
  sparkline,
} from '../../nucleo/graficos/graficos';
import { type Html, html, NADA } from '../../nucleo/html';
import type { Categoria } from '../../nucleo/tipos/dinero';
import {
  alterna,
  catsGasto,
  chipsModo,
  comparativa,
  fin,
  mesActual,
  movimientos,
  puntosEnEuros,
  seDibuja,
  seriesParaGraf,
  sinApagadas,
  trozo,
} from '../finanzas/servicios';
import { hace } from './grafico/textos';

/** How many categories are drawn one by one before the rest is folded into one. */
const COLORES_GRAF = 5;
const MESES = 12;
const mesesCortos = (puntos: readonly Punto[]): Html[] => puntos.map(([mes]) => esc(nombreMesCorto(mes)));

/** The balance of each position that hangs from an account. */
export function bloqueLineaSaldo(): Html {
  const { posiciones, saldos } = fin();
  return html`
    ${(posiciones ?? []).map(({ cerrada, cuenta, nombre }) => {
      const fotos = (cuenta && Object.hasOwn(saldos ?? {}, cuenta) && saldos[cuenta]) || [];
      if (cerrada || fotos.length < 2) return NADA;
      const { dif } = variacionSaldo(fotos);
      const puntos = puntosEnEuros(serieSaldo(fotos, hoyISO(), MESES).map(({ mes, cents }) => [mes, cents]));
      return html`
        <section class="card">
          <div class="card-cab">
            <h3>${ico('ahorro', { tam: 20 })}${esc(nombre)}</h3>
            ${dif !== null && html`<span class="pill">${dif > 0 && esc('+')}${ctsCorto(dif)}</span>`}
          </div>
          ${lineaConEjes([{ puntos }], { alto: 60, relleno: true, ceroVisible: true, clase: 'graf-euros', etiquetas: mesesCortos(puntos) })}
        </section>
      `;
    })}
  `;
}

/** Why there is no line. `meses`: the known single months; `puntos`: those of the line. */
function porQueNada(modo: Modo, meses: number, puntos: number, todasApagadas: boolean): Html {
  if (todasApagadas) return esc('Las has quitado todas: enciende alguna en la leyenda.');
  if (puntos === 1) return esc('De momento solo hay un punto: con un mes más saldrá la línea.');
  if (modo === 'mes') return esc('Todavía no hay meses con gasto que pintar.');
  const faltan = MESES - meses;
  if (faltan > 0)
    return html`
      Para esta vista hacen falta doce meses seguidos con gasto y ${esc(faltan === 1 ? 'falta uno' : `faltan ${faltan}`)}: cada punto ${hace(modo)} los doce anteriores.
    `;
  return esc('Los doce meses que hay tienen algún hueco por el medio, y un hueco no es un cero.');
}

export function bloqueEvolucionCategorias(hasta: string, cats: readonly Categoria[]): Html {
  const modo = modoDe(V.finCatModo);
  const { meses, categorias, totalMes } = evolucionPorCategoria(movimientos(), hasta, MESES, cats, { modo });
  if (!categorias.length)
    return html`
      <section class="card"><p class="hint">Todavía no hay gastos de doce meses que pintar.</p></section>
    `;
  const sueltos =
    modo === 'mes' ? { categorias, totalMes } : evolucionPorCategoria(movimientos(), hasta, MESES, cats);
  const conDatos = sueltos.totalMes.filter(v => v !== null).length;

  const puntosDe = (cents: readonly (number | null)[]): Punto[] =>
    meses.map((mes, i) => [mes, cents[i] ?? null]);
  const series = seriesParaGraf(
    conResto(categorias, COLORES_GRAF).map(({ id, nombre, cents }) => ({
      clave: id,
      nombre,
      familia: 'frio',
      puntos: puntosDe(cents),
    })),
    true,
  );
  const activas = series.filter(s => !V.finSinCat.includes(s.clave ?? ''));
  const titulo = tituloModo('En qué se va', modo);
  const total = puntosDe(totalMes);
  const dibujo =
    seDibuja(total) &&
    areasConEjes(sinApagadas(series, V.finSinCat), {
      alto: 92,
      titulo: esc(titulo),
      etiquetas: mesesCortos(total),
    });
  const { ultimo, media, n } = agregados(total);
  return html`
    <section class="card">
      <div class="card-cab">
        <h3>${ico('ahorro', { tam: 20 })}${esc(titulo)}</h3>
        ${
          activas.length < series.length
            ? html`<span class="pill">${activas.length} de ${series.length}</span>`
            : cabeceraDato({ ultimo, media, fmt: ctsCorto })
        }
      </div>
      ${chipsModo('cat-modo', modo, 'seg-cat-modo')}
      ${dibujo || html`<p class="hint">${porQueNada(modo, conDatos, n, !activas.length)}</p>`}
      ${leyendaAreas(series, { accion: 'fin-cat', apagadas: V.finSinCat })}
      ${
        dibujo &&
        html`
          <p class="hint">
            ${
              modo === 'mes'
                ? esc('Toca una categoría de la leyenda para quitarla y comparar las demás.')
                : html`
                  Cada punto ${hace(modo)} los doce meses anteriores, así que un punto solo sale cuando esos doce están enteros.
                `
            }
          </p>
        `
      }
      ${lista(
        categorias.slice(0, 8).map(({ id, nombre, icono, cents }) => {
          // The year's total, whatever a point counts.
          const delAnio = sueltos.categorias.find(c => c.id === id);
          return fila(esc(nombre), {
            guia: icoSeguro(icono, { tam: 20 }) || ico('info', { tam: 20 }),
            detalle: html`${ctsCorto(delAnio?.total ?? 0)} en ${esc(cuantos(conDatos, 'mes', 'meses'))}`,
            fin: sparkline(puntosDe(cents).map(([mes, v]) => [mes, v === null ? null : v / 100])),
          });
        }),
      )}
    </section>
  `;
}

const enTasa = (tasa: number): Html => (tasa < TASA_MINIMA ? html`menos de ${pct(TASA_MINIMA)}` : pct(tasa));

export function bloqueTasaAhorro(hasta: string, cats: readonly Categoria[]): Html {
  const tasas = tasaAhorro(movimientos(), hasta, MESES, [...cats]);
  const { ultimo, media, n } = agregados(tasas);
  if (n < 2) return NADA;
  // One month in which next to nothing came in would decide the mean, and make all others look alike.
  const deMedia = (media ?? 0) < TASA_MINIMA ? null : media;
  return html`
    <section class="card">
      <div class="card-cab">
        <h3>${ico('subir', { tam: 20 })}Cuánto ahorras</h3>
        ${cabeceraDato({ ultimo, media: deMedia, fmt: enTasa, urg: (ultimo ?? 0) < 0 })}
      </div>
      ${barrasSVG(
        tasas.map(([mes, tasa]) => ({
          etiqueta: esc(nombreMesCorto(mes)),
          valores: [tasa && Math.max(TASA_MINIMA - 1, tasa)],
        })),
        { negativo: true, tope: 100, valorTxt: enTasa },
      )}
      <p class="hint">
        Parte de lo que entra que no se va, contando lo invertido como ahorrado. Un mes sin ingresos apuntados no cuenta: no es que ahorres cero, es que no se sabe.
      </p>
    </section>
  `;
}

export function vistaTendencias(): Html {
  const hasta = `${mesActual()}-28`;
  const cats = catsGasto();
  return html`
    <div class="tablero">
      ${trozo('saldo', bloqueLineaSaldo)}
      ${trozo('categorias', () => bloqueEvolucionCategorias(hasta, cats))}
      ${trozo('ahorro', () => bloqueTasaAhorro(hasta, cats))}
    </div>
    <p class="hint">
      Doce meses hacia atrás desde el mes que miras. Un mes sin extracto es un hueco, no un cero: no se pinta y no entra en ninguna media.
    </p>
  `;
}

/** From this difference on a month is not like the others. */
const DISTINTO = 8;

/** The month's spending against what is usual. */
export function bloqueContraMedia(): Html {
  const filas = comparativa()
    .filter(f => f.media !== null)
    .slice(0, 6);
  if (!filas.length) return NADA;
  const clase = ({ parte, dif }: (typeof filas)[number]) => {
    if (Math.abs(parte ?? (dif ? 100 : 0)) < DISTINTO) return undefined;
    return (dif ?? 0) > 0 ? 'peor' : 'mejor';
  };
  return html`
    <section class="card">
      <h3>${ico('ahorro', { tam: 20 })}Contra lo normal</h3>
      ${barrasSVG(
        filas.map(f => ({
          etiqueta: esc(f.nombre.length > 9 ? `${f.nombre.slice(0, 8)}…` : f.nombre),
          valores: [Math.round(f.cents / 100), Math.round((f.media ?? 0) / 100)],
          clase: clase(f),
        })),
        { clase: 'palabras', valorTxt: euros => html`${num(euros)} €` },
      )}
      ${leyenda([esc('este mes'), html`media de ${filas[0]!.refs} meses`])}
    </section>
  `;
}

/** What these controls change of the view. */
export const CONTROLES_TENDENCIAS = {
  'fin-cat': ({ k }: Ctx) => ({ finSinCat: alterna(V.finSinCat, k) }),
  'cat-modo': ({ k }: Ctx) => ({ finCatModo: k ?? 'mes' }),
};
