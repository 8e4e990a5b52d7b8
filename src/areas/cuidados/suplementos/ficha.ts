// The sheet of one supplement: whether it makes sense, when it rests, what to know first, when it is taken.

import { boton, campoCuando, D, fila, hoja, lista, toque } from '../../../cascara';
import { ico } from '../../../iconos';
import { cuantos, esc, mayuscula } from '../../../nucleo/formato';
import { type Html, html, NADA } from '../../../nucleo/html';
import { avisosDe, type EstadoCiclo, evaluar, type TipoAviso } from '../../../nucleo/salud/suplementos';
import { MOMENTOS_SUPL } from '../../../nucleo/salud/tomas';
import type { Suplemento } from '../../../nucleo/tipos/cuidados';
import { porQueNoSuena } from '../../avisos/servicios';
import { ctxSuplementos } from './contexto';
import { adherenciaDe, esPuntual, estadoCicloDe, pautaDe, suplDe, toma } from './estado';
import { evidenciaDe } from './pantalla';

const ET_AVISO: Readonly<Record<TipoAviso, readonly [texto: string, icono: string]>> = {
  no_si: ['Con esto, no', 'aviso'],
  interacciones: ['Choca con', 'info'],
  para_si: ['Para si notas', 'aviso'],
  techo: ['Techo de dosis', 'info'],
};

const puntos = (textos: readonly string[]): Html =>
  html`<ul>${textos.map(texto => html`<li>${esc(texto)}</li>`)}</ul>`;

const bloque = (titulo: string, textos: readonly string[]): Html =>
  textos.length ? html`<section class="card"><h3>${esc(titulo)}</h3>${puntos(textos)}</section>` : NADA;

export function bloqueLimites(s: Suplemento): Html {
  const avisos = avisosDe(s);
  if (!avisos.length) return NADA;
  const tipos = [...new Set(avisos.map(({ tipo }) => tipo))];
  return html`
    <section class="card">
      <h3>Lo que hay que saber</h3>
      ${tipos.map(
        tipo => html`
          <h4 class="grupo">${ico(ET_AVISO[tipo][1], { tam: 18 })}${esc(ET_AVISO[tipo][0])}</h4>
          ${puntos(avisos.filter(uno => uno.tipo === tipo).map(({ texto }) => texto))}
        `,
      )}
    </section>
  `;
}

const dias = (n: number) => cuantos(n, 'día', 'días');
const semanas = (n: number | null) => cuantos(n ?? 0, 'semana', 'semanas');

function loQueQuedaDeDescanso(quedan: number, descanso: number | null): string {
  if (quedan <= 0) return 'El descanso ya está cumplido: puedes volver cuando quieras.';
  const entero =
    descanso === 1 ? 'la semana que se recomienda' : `las ${semanas(descanso)} que se recomiendan`;
  return `${quedan === 1 ? 'Queda' : 'Quedan'} ${dias(quedan)} de ${entero}.`;
}
const loQueQuedaHastaElDescanso = (quedan: number, e: EstadoCiclo): string =>
  quedan > 0
    ? `Descanso en ${dias(quedan)}, para completar ${semanas(e.semanas)}.`
    : `Ya has pasado las ${semanas(e.semanas)}: toca descansar ${semanas(e.descanso)}.`;

/** Where the phase stands, in a heading and a line below it. */
function textosDeCiclo(e: EstadoCiclo, seToma: boolean): [titulo: string, detalle: string] {
  const llevas = e.dias ?? 0;
  const quedan = e.faltan ?? 0;
  const descansa = seToma && e.fase === 'descansando' && `De descanso${llevas ? `, ${dias(llevas)}` : ''}`;
  if (e.tipo === 'ciclar' && seToma && e.desde)
    return descansa
      ? [descansa, loQueQuedaDeDescanso(quedan, e.descanso)]
      : [`Llevas ${dias(llevas)} tomándolo`, loQueQuedaHastaElDescanso(quedan, e)];
  if (e.tipo === 'ciclar')
    return [`Se cicla: ${semanas(e.semanas)} y ${semanas(e.descanso)} de descanso`, ''];
  if (e.tipo === 'puntual') return ['No es de tomar todos los días', ''];
  if (e.tipo === 'con-analitica') return ['La pauta la marca un análisis, no esta app', ''];
  if (descansa) return [descansa, 'No necesita descanso'];
  return [`No necesita descanso${seToma && llevas ? ` · llevas ${dias(llevas)}` : ''}`, ''];
}

export function tarjetaAdherencia(id: string): Html {
  const { tomados, posibles, racha, parte } = adherenciaDe(id);
  if (parte === null) return NADA;
  return fila(esc(`${parte} % de los días que tocaba`), {
    guia: ico('check', { tam: 20 }),
    detalle: esc(`${tomados} de ${posibles} en el último mes${racha > 1 ? ` · ${racha} días seguidos` : ''}`),
  });
}

export function bloqueCiclo({ id }: Suplemento, seToma: boolean): Html {
  const e = estadoCicloDe(id);
  const descansa = seToma && e.fase === 'descansando';
  const [titulo, detalle] = textosDeCiclo(e, seToma);
  const toca = seToma && e.toca;
  const adherencia = seToma && tarjetaAdherencia(id);
  return html`
    <section class="card">
      <h3>Descansos</h3>
      ${lista([
        fila(esc(titulo), {
          guia: ico(descansa ? 'luna' : 'reloj', { tam: 20 }),
          detalle: html`
            ${esc(detalle)}
            ${
              toca &&
              html`
                <br>
                <b class="urge">
                  ${esc(toca === 'volver' ? 'El descanso ha terminado' : 'Toca empezar el descanso')}
                </b>
              `
            }
          `,
          bajo:
            seToma &&
            e.parte !== null &&
            html`
              <div
                class="barra${esc(toca ? ' terracota' : '')}"
                role="img"
                aria-label="${e.parte} % de la fase"
              >
                <i style="width:${e.parte}%"></i>
              </div>
            `,
        }),
      ])}
      ${e.porque && html`<p class="hint">${esc(e.porque)}</p>`}
      ${
        e.mito &&
        html`
          <div class="nota">
            ${ico('info', { tam: 20 })}
            <span><b>Lo que dice el bote:</b> ${esc(e.mito)}</span>
          </div>
        `
      }
      ${
        seToma &&
        boton(
          descansa ? 'Volver a tomarlo' : 'Empezar el descanso',
          toque('supl-fase', { id, k: descansa ? 'tomando' : 'descansando' }),
          { clase: 'mini suave' },
        )
      }
      ${adherencia && lista([adherencia])}
    </section>
  `;
}

/** Where it is sold; never for what only a test can ask for. */
export function tiendasDeSuplemento({ busca, nombre, ciclado }: Suplemento): Html {
  const que = busca || nombre;
  const tiendas = D.tiendas.tiendas.filter(
    ({ busca: patron, solo, id }) => patron && (solo === 'suplementos' || id === 'amazon'),
  );
  if (!tiendas.length || ciclado?.tipo === 'con-analitica') return NADA;
  return html`
    <section class="card">
      <h3>Buscarlo</h3>
      ${lista(
        tiendas.map(
          ({ busca: patron, nombre: tienda }) => html`
            <a
              class="fila"
              href="${esc(patron!.replace('{q}', () => encodeURIComponent(que)))}"
              target="_blank"
              rel="noopener noreferrer"
            >
              ${ico('tienda', { tam: 20 })}
              <span class="fila-t"><b>${esc(tienda)}</b><small>Buscar «${esc(que)}»</small></span>
              ${ico('adelante', { tam: 18 })}
            </a>
          `,
        ),
      )}
    </section>
  `;
}

/** When it is taken. The fields act at once. */
const cuandoLoTomas = (s: Suplemento): Html => {
  const { id } = s;
  const { momento, hora } = pautaDe(id);
  const callado = esPuntual(s) ? 'Este no avisa: es para cuando haga falta.' : porQueNoSuena();
  return html`
    <section class="card">
      <h3>Cuándo lo tomas</h3>
      <div class="seg columna" id="seg-momento" role="group" aria-label="Cuándo lo tomas">
        ${MOMENTOS_SUPL.map(m => {
          const es = m.id === momento;
          return html`
            <button
              type="button"${es && html` class="on"`}
              aria-pressed="${esc(es)}"
              data-momento="${esc(m.id)}"
              data-sid="${esc(id)}"
            >
              ${ico(m.icono, { tam: 18 })} ${esc(m.nombre)}
            </button>
          `;
        })}
      </div>
      ${campoCuando('supl-hora', 'A qué hora te aviso', 'time', hora)}
      ${callado && html`<p class="hint">${esc(callado)}</p>`}
    </section>
  `;
};

export function hojaSuplemento(id: string | undefined) {
  const s = suplDe(id);
  if (!s) return;
  const { prescindible, porque } = evaluar(s, ctxSuplementos());
  const seToma = toma().includes(s.id);
  const dato = (nombre: string, texto: string) => html`<h4>${esc(nombre)}</h4><p>${esc(texto)}</p>`;
  hoja(
    s.nombre,
    [s.dosis, evidenciaDe(s.evidencia)].join(' · '),
    html`
      <section class="card">
        ${dato('Cuándo', s.cuando)}
        ${dato(prescindible ? 'Por qué NO te hace falta' : 'Por qué encaja contigo', mayuscula(porque) || '—')}
        ${s.prescinde_si && dato('Puedes prescindir si…', s.prescinde_si)}
      </section>
      ${bloqueCiclo(s, seToma)}
      ${bloque('Lo que aporta', s.ventajas)}
      ${bloque('Las pegas', s.inconvenientes)}
      ${bloque('Ojo con esto', s.ojo)}
      ${bloqueLimites(s)}
      ${seToma && cuandoLoTomas(s)}
      ${boton(seToma ? 'Ya no lo tomo' : 'Lo tomo', toque('tomo-suplemento', { id: s.id }), { clase: seToma ? 'ancho suave' : 'ancho' })}
      ${tiendasDeSuplemento(s)}
    `,
  );
}
