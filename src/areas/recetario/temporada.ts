import { type Ctx, D, irASub, pon, toque } from '../../cascara';
import { ico } from '../../iconos';
import { deTemporada, entraEsteMes } from '../../nucleo/comida/temporada';
import { hoyISO, MESES, mesDe } from '../../nucleo/fechas';
import { esc } from '../../nucleo/formato';
import { html, NADA } from '../../nucleo/html';
import { buscarEnRecetario } from './libro';

/** What is in season this month, as ways into the recipe book. */
export function renderTemporada() {
  const mes = mesDe(hoyISO());
  const productos = deTemporada(D.productos.productos, mes);
  const entra = productos.some(uno => entraEsteMes(uno, mes));
  pon(
    'temporada',
    productos.length
      ? html`
        <section class="card">
          <h3>${ico('hoja', { tam: 20 })} De temporada en ${esc(MESES[mes - 1])}</h3>
          ${entra && html`<p class="hint">Lo que llega este mes va primero.</p>`}
          <div class="strip">
            ${productos.map(
              uno =>
                html`
                  <button
                    type="button"
                    class="chip${entraEsteMes(uno, mes) && esc(' nuevo')}"
                    aria-label="Ver recetas con ${esc(uno.nombre)}"
                    data-nombre="${esc(uno.nombre)}"
                    ${toque('buscar-ingrediente')}
                  >
                    ${esc(uno.nombre)}
                  </button>
                `,
            )}
          </div>
        </section>
      `
      : NADA,
  );
}

export function buscarIngrediente({ b }: Ctx) {
  const con = b.closest<HTMLElement>('[data-nombre]');
  irASub('cocina', 'recetario');
  buscarEnRecetario(con?.dataset.nombre ?? '');
  scrollTo({ top: 0, behavior: 'instant' });
}
