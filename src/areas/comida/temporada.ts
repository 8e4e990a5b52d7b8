import { producto } from '../../cascara';
import { ico } from '../../iconos';
import { enTemporada } from '../../nucleo/comida/temporada';
import { hoyISO, mesDe } from '../../nucleo/fechas';
import { type Html, html, NADA } from '../../nucleo/html';

/** Whether a product is in season. The short form only marks what is, for lists. */
export function chipTemporada(id: string, mes = mesDe(hoyISO()), { corto = false } = {}): Html {
  const dentro = enTemporada(producto(id), mes);
  if (dentro === null || (corto && !dentro)) return NADA;
  if (corto)
    return html`
      <span class="pill temporada" role="img" aria-label="De temporada" title="De temporada">
        ${ico('hoja', { tam: 12 })}
      </span>
    `;
  return dentro
    ? html`<span class="pill temporada">${ico('hoja', { tam: 12 })}de temporada</span>`
    : html`<span class="pill fuera-temp">fuera de temporada</span>`;
}
