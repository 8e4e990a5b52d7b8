import { boton, modulo, toque } from '../../cascara';
import { ico } from '../../iconos';
import { hoyISO } from '../../nucleo/fechas';
import { esc } from '../../nucleo/formato';
import { type Html, html, NADA } from '../../nucleo/html';
import { contextoDeHoy, prendas, propuestas } from './estado';
import { botonPonerse } from './piezas';

/** What to wear, on Today. */
export function tarjetaArmario(dia = hoyISO()): Html {
  if (!modulo('armario') || !prendas().length) return NADA;
  const {
    propuestas: [una],
    falta,
  } = propuestas(dia, 1);
  return html`
    <section class="card">
      <div class="card-cab">
        <h3>${ico('armario', { tam: 20 })}Hoy podrías ponerte…</h3>
        ${una && html`<span class="hint">${contextoDeHoy(dia).temperatura}°</span>`}
      </div>
      ${
        una
          ? html`
            <p>
              <b>${esc(una.piezas.map(p => p.nombre).join(' · '))}</b>
              ${una.razones.length > 0 && html`<br><span class="hint">${esc(una.razones.join(' · '))}</span>`}
            </p>
            <div class="acciones">
              ${botonPonerse(una.piezas, 'suave')}
              ${boton('Otra idea', toque('otra-idea'), { clase: 'ghost' })}
            </div>
          `
          : html`
            <p class="hint">
              ${esc(`No puedo componer nada: no tienes ${falta.join(' ni ')} disponible. Mira si hay algo por lavar.`)}
            </p>
            ${boton('Abrir el armario', html`data-pantalla="mod-armario"`, { clase: 'suave' })}
          `
      }
    </section>
  `;
}
