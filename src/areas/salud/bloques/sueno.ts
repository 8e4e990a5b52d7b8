import { cabeceraDato, dato, fila, lista } from '../../../cascara';
import { ico } from '../../../iconos';
import { fechaClara, hoyISO } from '../../../nucleo/fechas';
import { esc, num } from '../../../nucleo/formato';
import { barrasHSVG } from '../../../nucleo/graficos/graficos';
import { type Html, html, une } from '../../../nucleo/html';
import { fases, type Par, resumen, soloConDato } from '../../../nucleo/salud/series';
import { hhmm, horaDormirDe, horaLevantarseDe, horasMin } from '../../../nucleo/salud/sueno';
import type { Noche } from '../../../nucleo/tipos/cuidados';
import { baseSalud } from '../energia';
import { barrasDias, rangoSalud, serieSalud } from '../graficas';

/** The top of the scale: nine hours. */
const TOPE = 540;
const NOCHES = 10;

export const minutosDormidos = (): Par<number>[] =>
  serieSalud<Noche>('sueno').map(([dia, noche]) => [dia, noche?.min || null]);

const hora = (min: number | null) => esc(min === null ? '—' : hhmm(min));
/** Without a reading of this morning it is an older one, and says so. */
function laUltima([dia, noche]: readonly [string, Noche]): Html {
  // Some apps write no phases: all of it would pass for light sleep.
  const partes = noche.profundo || noche.rem ? fases(noche) : null;
  return html`
    <section class="card">
      <div class="card-cab">
        <h3>
          ${ico('cama', { tam: 20 })}La última noche${esc(dia === hoyISO() ? '' : ` · ${fechaClara(dia)}`)}
        </h3>
        ${noche.min ? html`<p class="cifra media">${esc(horasMin(noche.min))}</p>` : ''}
      </div>
      ${
        partes &&
        barrasHSVG(
          partes.tramos.map(({ et, min, pct }) => ({
            etiqueta: esc(et),
            valor: pct,
            valorTexto: html`${esc(horasMin(min))} · ${num(pct)} %`,
          })),
          { tope: 100 },
        )
      }
      <div class="datos">
        ${dato(hora(horaDormirDe(noche)), 'te acostaste')}
        ${dato(hora(horaLevantarseDe(noche)), 'te levantaste')}
        ${dato(noche.despierto ? html`${num(noche.despierto)}′` : esc('—'), 'despierto')}
      </div>
      ${
        noche.score &&
        html`<p class="hint">Samsung le da ${num(noche.score)}/100. Esa puntuación solo llega por su SDK.</p>`
      }
    </section>
  `;
}

function lasNoches(): Html {
  const { dias } = rangoSalud();
  const pares = minutosDormidos();
  const { ultimo, media, min, max, n } = resumen(pares);
  return html`
    <section class="card">
      <div class="card-cab"><h3>Las noches</h3>${cabeceraDato({ ultimo, media, fmt: horasMin })}</div>
      ${barrasDias(pares, { max: TOPE, fmt: valor => `${Math.floor(valor / 60)}h` })}
      <div class="datos">
        ${dato(esc(horasMin(max ?? 0)), 'la mejor')}
        ${dato(esc(horasMin(min ?? 0)), 'la peor')}
        ${dato(num(n), n === 1 ? 'noche' : 'noches')}
      </div>
      ${
        dias > 14 &&
        html`
          <p class="hint">
            Las barras enseñan las catorce últimas; las medias y los extremos van sobre los ${dias} días.
          </p>
        `
      }
    </section>
  `;
}

function filaRegularidad(que: string, minutos: number | null): Html {
  const como =
    (minutos === null && 'hacen falta cinco noches') ||
    (minutos! > 90 && 'muy irregular') ||
    (minutos! > 60 && 'algo irregular') ||
    'bien';
  return fila(esc(que), {
    detalle: esc(como),
    fin: minutos === null ? esc('aún no lo sé') : html`<b class="importe">± ${num(minutos)} min</b>`,
  });
}

const regularidad = (): Html =>
  html`
    <section class="card">
      <h3>Regularidad</h3>
      <p class="hint">
        Son dos cosas distintas, y Samsung las cuenta por separado: dormir siete horas todos los días no es lo mismo que cinco un día y nueve al siguiente, aunque la media salga igual.
      </p>
      ${lista([
        filaRegularidad('Cuánto bailan tus noches', baseSalud().regDuracion),
        filaRegularidad('Cuánto baila tu horario', baseSalud().regHorario),
      ])}
    </section>
  `;

function filaNoche([dia, noche]: readonly [string, Noche]): Html {
  const { min = 0, profundo } = noche;
  const de = horaDormirDe(noche);
  const detalle = [
    de !== null && html`de ${hora(de)} a ${hora(horaLevantarseDe(noche))}`,
    !!profundo && html`${num(profundo)} min profundo`,
  ];
  return fila(esc(fechaClara(dia)), {
    detalle: une(detalle, ' · ' as Html),
    fin: html`<b class="importe">${esc(horasMin(min))}</b>`,
    bajo: html`
      <div class="barra" aria-hidden="true">
        <i style="width:${Math.min(100, Math.round((min / TOPE) * 100))}%"></i>
      </div>
    `,
  });
}

export function bloqueSueno(): Html {
  const noches = soloConDato(serieSalud<Noche>('sueno'));
  const ultima = noches.at(-1);
  if (!ultima)
    return html`
      <section class="card">
        <p class="hint">
          Ninguna noche registrada en este rango. El sueño lo vuelca Samsung Health a Health Connect; si ahí está apagado, aquí no llega nada.
        </p>
      </section>
    `;
  if (rangoSalud().dias === 1) return laUltima(ultima);
  return html`
    ${laUltima(ultima)}
    ${lasNoches()}
    ${regularidad()}
    <section class="card">
      <h3>Noche a noche</h3>
      ${lista(noches.slice(-NOCHES).reverse().map(filaNoche))}
    </section>
  `;
}
