import { boton, fila, lista, toque } from '../../cascara';
import { ico } from '../../iconos';
import { horario, type SugerenciaFuera } from '../../nucleo/agenda/calendario';
import { ET_HUECO } from '../../nucleo/comida/huecos';
import { cuando } from '../../nucleo/fechas';
import { esc } from '../../nucleo/formato';
import { type Html, html, NADA } from '../../nucleo/html';
import { sugerenciasFueraDe } from './eventos';

function filaPropuesta({ iso, hueco, ev }: SugerenciaFuera): Html {
  const clave = `${iso}:${hueco}:${ev.id}`;
  return fila(esc(ev.que), {
    guia: ico('agenda', { tam: 20 }),
    detalle: esc(`${cuando(iso)}, ${horario(ev)} · pisa ${ET_HUECO[hueco].toLowerCase()}`),
    bajo: html`
      <div class="acciones">
        ${boton('Marcar fuera', html`${toque('cal-fuera', { iso })} data-hueco="${esc(hueco)}"`, { clase: 'mini suave' })}
        ${boton('No', html`${toque('cal-no-fuera')} data-clave="${esc(clave)}"`, { clase: 'mini ghost' })}
      </div>
    `,
  });
}

/** The card of Today for what gets in the way of a meal. */
export function tarjetaComesFuera(): Html {
  const propuestas = sugerenciasFueraDe();
  if (!propuestas.length) return NADA;
  return html`
    <section class="card">
      <h3>${ico('fuera', { tam: 20 })}¿Comes fuera?</h3>
      ${lista(propuestas.map(filaPropuesta))}
    </section>
  `;
}
