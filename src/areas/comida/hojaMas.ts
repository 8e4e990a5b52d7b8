// What goes beside a dish: the chips in the sheet of its meal, and the sheet that adds one.

import { chip, fila, hoja, lista, pon, producto, receta, recetas, S, toque, V } from '../../cascara';
import { ico } from '../../iconos';
import { elHueco, esComponente, MAX_MAS, macrosDe } from '../../nucleo/comida/planificador';
import { fechaCorta } from '../../nucleo/fechas';
import { esc, num, sinTildes, tras } from '../../nucleo/formato';
import { type Html, html } from '../../nucleo/html';
import { porRacion } from '../../nucleo/similitud';
import type { HuecoId, HuecoPlan, Receta } from '../../nucleo/tipos/comida';
import { componentesDe, conMas, ET_PAPEL, hayConQue, loComenTodos } from './hogar';
import { objetivosDia, REPARTO } from './objetivos';

/** The most accompaniments one can add by hand. */
const TOPE_MAS = MAX_MAS + 2;

/** What goes beside the dish. */
export function bloqueMas(iso: string, h: HuecoId, celda: HuecoPlan): Html {
  const puestas = (celda.mas ?? []).flatMap(({ r }, n) => {
    const plato = receta(r);
    return plato ? [{ plato, n }] : [];
  });
  return html`
    <h3 class="grupo">Además</h3>
    <div class="chips">
      ${puestas.map(({ plato, n }) =>
        chip(
          html`${esc(plato.nombre)} ${ico('cerrar', { tam: 12 })}`,
          toque('quitar-mas', { iso, h, n: String(n) }),
          undefined,
          `Quitar ${plato.nombre}`,
        ),
      )}
      ${
        puestas.length < TOPE_MAS &&
        chip(html`${ico('mas', { tam: 12 })} Añadir algo`, toque('anadir-mas', { iso, h }))
      }
    </div>
    <p class="hint">
      ${
        puestas.length
          ? html`${num(macrosDe(celda, receta).kcal)} kcal en total, ${esc(conMas(celda))}.`
          : esc('Una ensalada, una pieza de fruta, el pan: lo que va al lado del plato.')
      }
    </p>
  `;
}

/** What could be added beside the dish of a slot. */
export function hojaAnadirMas(iso: string, h: HuecoId) {
  const celda = S.plan[iso]?.[h];
  const plato = receta(celda?.r);
  if (!celda || !plato) return;
  const yaEstan = new Set([plato.id, ...(celda.mas ?? []).map(({ r }) => r)]);
  const cabe = (r: Receta) =>
    !yaEstan.has(r.id) && !r.base && !S.gustos[r.id]?.no && loComenTodos(r, iso) && hayConQue(r);
  const acompanan = componentesDe(h).filter(cabe);
  const otras = recetas()
    .filter(r => !esComponente(r) && cabe(r))
    .sort((a, b) => a.nombre.localeCompare(b.nombre, 'es'));
  const ahora = macrosDe(celda, receta).kcal;
  const pide = objetivosDia(iso).kcal * (REPARTO()[h] ?? 0.25);
  const filaMas = (r: Receta): Html => {
    const kcal = Math.round(porRacion(r).kcal);
    const suma = html`+${num(kcal)} kcal`;
    const que = esComponente(r) ? r.papel && ET_PAPEL[r.papel] : `${r.minutos} min`;
    return fila(esc(r.nombre), {
      tap: toque('poner-mas', { iso, h, id: r.id }),
      detalle: html`
        ${ahora + kcal <= 1.1 * pide ? html`<span class="valor">${suma}</span>` : suma}
        ${que && esc(` · ${que}`)}
      `,
    });
  };
  const con = conMas(celda);
  hoja(
    `Añadir ${tras('a', elHueco(h))} del ${fechaCorta(iso)}`,
    `${plato.nombre}${con && ` ${con}`}: ${num(ahora)} kcal. ${pide ? `El hueco pide unas ${num(pide)}.` : ''}`,
    html`
      ${!!acompanan.length && html`<h3 class="grupo">Acompañamientos</h3>${lista(acompanan.map(filaMas))}`}
      <h3 class="grupo">Cualquier receta</h3>
      <div class="busca">
        ${ico('lupa', { tam: 20 })}
        <input
          type="search"
          id="busca-mas"
          placeholder="Buscar en el recetario"
          aria-label="Buscar en el recetario"
          autocomplete="off"
        >
      </div>
      <div class="lista" id="lista-mas">
        ${otras.slice(0, 15).map(filaMas)}
        ${otras.length > 15 && html`<p class="hint">Y ${otras.length - 15} más: busca por nombre.</p>`}
      </div>
    `,
  );
  V.listaMas = { otras, fila: filaMas };
}

/** Typing in the search of that sheet. */
export function buscarMas({ value }: HTMLInputElement) {
  if (!V.listaMas) return;
  const { otras, fila: filaMas } = V.listaMas;
  const texto = sinTildes(value).trim();
  const tiene = (nombre: string) => sinTildes(nombre).includes(texto);
  const halladas = otras.filter(
    r => tiene(r.nombre) || r.ingredientes.some(({ p }) => tiene(producto(p).nombre)),
  );
  pon(
    'lista-mas',
    halladas.length
      ? html`
        ${halladas.slice(0, 30).map(filaMas)}
        ${halladas.length > 30 && html`<p class="hint">Y ${halladas.length - 30} más: afina la búsqueda.</p>`}
      `
      : html`<p class="hint">Nada con eso.</p>`,
  );
}
