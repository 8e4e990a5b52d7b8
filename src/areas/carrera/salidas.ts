// The runs themselves: the last weeks in figures, each run, and its kilometres.

import { boton, botonQuitar, dato, fila, hoja, lista, toque } from '../../cascara';
import { ico } from '../../iconos';
import { fechaClara, hoyISO, MESES } from '../../nucleo/fechas';
import { cuantos, esc, mayuscula, num } from '../../nucleo/formato';
import { barrasSVG, lineaConEjes } from '../../nucleo/graficos/graficos';
import { type Html, html, NADA } from '../../nucleo/html';
import { porClave } from '../../nucleo/listas';
import { mesDeISO } from '../../nucleo/meses';
import {
  type Parcial,
  type ResumenSalidas,
  type Ritmos,
  resumenSalidas,
  ritmoTexto,
  sesionCarreraDe,
  VEREDICTO,
} from '../../nucleo/salud/carrera';
import { nombreSesion } from '../../nucleo/salud/entrenos';
import type { Sesion } from '../../nucleo/tipos/cuidados';
import { evaluar, nombreTipo, plan, pulsoMaxDeHoy, ritmoDeSalida, ritmosActuales, salidas } from './estado';
import { delDia } from './piezas';

const SUBE = 50;
/** Who told of it, the surest first. */
const origenDe = (s: Sesion): 'salud' | 'fichero' | 'strava' | 'agenda' | 'mano' =>
  s.deSalud ? 'salud' : s.origen ? 'fichero' : s.deStrava ? 'strava' : s.deAgenda ? 'agenda' : 'mano';
const ORIGEN = { salud: 'Health Connect', fichero: 'fichero', strava: 'Strava', agenda: 'agenda', mano: '' };

export function filaSalida(s: Sesion): Html {
  const ritmo = ritmoDeSalida(s);
  const que = [
    s.km && `${num(s.km, 1)} km`,
    `${s.min} min`,
    ritmo && `${ritmo}/km`,
    s.pulsoMedio && `${Math.round(s.pulsoMedio)} ppm`,
    (s.desnivel ?? 0) >= SUBE && `${num(s.desnivel!)} m↑`,
    s.tramos?.length && cuantos(s.tramos.length, 'parcial', 'parciales'),
    ORIGEN[origenDe(s)],
  ];
  return fila(esc(`${fechaClara(s.iso)} · ${nombreSesion(s)}`), {
    tap: toque('dep-ver-salida', { id: s.id }),
    guia: ico('pasos', { tam: 20 }),
    detalle: esc(que.filter(Boolean).join(' · ')),
    abre: true,
  });
}

export function hojaTodasLasSalidas() {
  const todas = salidas();
  hoja(
    'Todas las salidas',
    `${todas.length} en total`,
    html`
      ${[...porClave(todas, s => mesDeISO(s.iso))].map(([mes, delMes]) => {
        const km = delMes.reduce((total, s) => total + (Number(s.km) || 0), 0);
        const nombre = `${mayuscula(MESES[Number(mes.slice(5)) - 1] ?? '')} ${mes.slice(0, 4)}`;
        return html`
          <section class="pila">
            <h3 class="grupo">${esc(`${nombre} · ${delMes.length} · ${num(km)} km`)}</h3>
            ${lista(delMes.map(filaSalida))}
          </section>
        `;
      })}
    `,
  );
}

const ritmoDe = ({ km, seg }: Parcial): number => seg / km;

function parciales(todos: readonly Parcial[]): Html {
  const ritmos = todos.map(ritmoDe);
  const [rapido, lento] = [Math.min(...ritmos), Math.max(...ritmos)];
  const suave = ritmosActuales()?.suave;
  const esFuerte = (ritmo: number) => !!suave && ritmo < suave.a - 10;
  const pulsos = todos.flatMap(({ pulso }) => (pulso ? [pulso] : []));
  return html`
    <section class="card">
      <h3>Parciales por kilómetro</h3>
      ${barrasSVG(
        ritmos.map((ritmo, i) => ({
          etiqueta: todos.length <= 12 || i % 5 === 0 ? html`${i + 1}` : '',
          valores: [Math.max(1, lento - ritmo + (lento - rapido) * 0.15 + 5)],
          ...(todos.length <= 12 && { valorTexto: esc(ritmoTexto(ritmo)) }),
          ...(esFuerte(ritmo) && { clase: 'fuerte' }),
        })),
      )}
      <p class="hint">
        ${esc(
          `Más alto es más rápido${suave ? '; en terracota, los que bajan de tu ritmo suave' : ''}. Del ${ritmoTexto(lento)} al ${ritmoTexto(rapido)}.`,
        )}
      </p>
      ${
        pulsos.length >= 3 &&
        html`
          ${lineaConEjes([{ puntos: todos.map(({ pulso }, i) => [String(i + 1), pulso ?? null]) }], {
            alto: 44,
            relleno: true,
          })}
          <p class="hint">
            El pulso medio de cada kilómetro: de ${num(Math.min(...pulsos))} a ${num(Math.max(...pulsos))} ppm.
          </p>
        `
      }
      <div class="chips">
        ${todos.map(
          (uno, i) => html`
            <span class="pill${esFuerte(ritmoDe(uno)) && esc(' rojo')}" title="km ${i + 1}">
              ${esc(
                [
                  ritmoTexto(ritmoDe(uno)),
                  uno.pulso,
                  (uno.desnivel ?? 0) > 8 && `${Math.round(uno.desnivel!)}m↑`,
                ]
                  .filter(Boolean)
                  .join('·'),
              )}
            </span>
          `,
        )}
      </div>
      <p class="hint">Cada parcial: ritmo · pulso · subida.</p>
    </section>
  `;
}

const VIENE = {
  salud: 'de Health Connect',
  fichero: 'del fichero (GPX, TCX o FIT)',
  strava: 'de Strava',
  agenda: 'de la agenda',
  mano: 'apuntada a mano',
};

export function hojaSalida(id: string | undefined) {
  const s = salidas().find(una => una.id === id);
  if (!s) return;
  const sesion = sesionCarreraDe(plan(), s.iso);
  const ev = evaluar(sesion, s);
  const tramos = (s.tramos ?? []).filter(uno => uno.km > 0 && uno.seg > 0);
  const [ritmo, maximo, origen] = [ritmoDeSalida(s), pulsoMaxDeHoy(), origenDe(s)];
  const cabecera = [
    s.km && `${num(s.km, 2)} km`,
    `${s.min} min`,
    ritmo && `${ritmo}/km`,
    s.hora && `a las ${s.hora}`,
  ];
  const pulso = s.pulsoMedio
    ? html`${num(s.pulsoMedio)}${s.pulsoMax && html`<small>/${num(s.pulsoMax)}</small>`}`
    : esc('–');
  const deMaximo = s.pulsoMedio && maximo ? ` · ${Math.round((s.pulsoMedio / maximo) * 100)} %` : '';
  hoja(
    `${nombreSesion(s)} · ${fechaClara(s.iso)}`,
    cabecera.filter(Boolean).join(' · '),
    html`
      <div class="datos">
        ${dato(s.km ? num(s.km, 2) : esc('–'), 'km')} ${dato(esc(ritmo || '–'), 'min/km')}
        ${dato(pulso, `ppm${deMaximo}`)} ${dato(s.desnivel ? num(s.desnivel) : esc('–'), 'm subida')}
      </div>
      ${
        ev &&
        sesion &&
        html`
          <section class="card">
            <p>
              <b>
                ${esc(`Tocaba ${nombreTipo(sesion.tipo)} · ${VEREDICTO[ev.veredicto]}.`)}
              </b>
              ${esc(` ${ev.porque}`)}
            </p>
          </section>
        `
      }
      ${
        tramos.length
          ? parciales(tramos)
          : origen !== 'fichero' &&
            html`
              <p class="hint">
                ${esc(
                  `Sin parciales: esta salida viene ${origen === 'salud' ? 'de Health Connect, que solo trae el total' : 'sin el fichero'}. Con el GPX de Strava cada kilómetro se vería aquí.`,
                )}
              </p>
            `
      }
      <p class="hint">
        ${!!s.kcal && esc(`${num(s.kcal)} kcal${origen === 'salud' ? ' medidas por el reloj' : ''}. `)}
        ${esc(`Viene ${VIENE[origen]}.`)}
      </p>
      ${origen === 'mano' && botonQuitar('Quitar esta salida', toque('dep-sesion-borrar', { id: s.id }))}
    `,
  );
}

function reparto({ reparto: r }: ResumenSalidas): Html {
  if (!r) return NADA;
  const dicho =
    r.fuerte > 30
      ? 'Más de lo que toca: cuatro de cada cinco kilómetros deberían ir suaves, o la calidad se hace con las piernas cansadas.'
      : r.fuerte < 10
        ? 'Casi todo suave: hay margen para una sesión de calidad más.'
        : 'Cerca del 80/20, que es lo que funciona.';
  return html`
    <p class="hint">
      <b>${r.suave} % suave, ${r.fuerte} % fuerte</b> de ${num(r.km, 1)} km con parciales. ${esc(dicho)}
    </p>
  `;
}
function eficiencia({ eficiencia: e }: ResumenSalidas): Html {
  if (!e) return NADA;
  const dicho =
    e.cambioPct > 2
      ? 'Vas a más: el mismo ritmo cuesta menos pulso.'
      : e.cambioPct < -2
        ? 'Vas a menos: cansancio, calor o falta de descanso.'
        : 'Igual que hace unas semanas.';
  return html`
    <p class="hint">
      <b>Eficiencia ${e.cambioPct > 0 && esc('+')}${num(e.cambioPct, 1)} %</b>: metros por latido, la segunda mitad de estas salidas contra la primera. ${esc(dicho)}
    </p>
  `;
}

const ULTIMAS = 5;
export function tarjetaSalidasHechas(ritmos: Ritmos | null): Html {
  const todas = salidas();
  if (!todas.length) return NADA;
  const r = resumenSalidas(todas, { hoy: hoyISO(), ritmos });
  const larga = r.masLarga?.km ? `La más larga: ${num(r.masLarga.km, 1)} km ${delDia(r.masLarga.iso)}.` : '';
  const subida = r.desnivel >= 200 ? `${num(r.desnivel)} m de subida en total.` : '';
  return html`
    <section class="card">
      <div class="card-cab">
        <h3>${ico('pasos', { tam: 20 })}Tus carreras</h3>
        <span class="hint">${r.salidas} en 12 semanas</span>
      </div>
      <div class="datos">
        ${dato(num(r.km), 'km')} ${dato(r.kmSemana ? num(r.kmSemana) : esc('–'), 'km/semana')}
        ${dato(esc(r.ritmoMedio ? ritmoTexto(r.ritmoMedio) : '–'), 'ritmo medio')}
        ${dato(r.pulsoMedio ? num(r.pulsoMedio) : esc('–'), 'ppm medio')}
      </div>
      ${barrasSVG(
        r.porSemana.map(({ desde, km }, i) => ({
          etiqueta:
            i % 3 === 0 || i === r.porSemana.length - 1 ? esc(fechaClara(desde, desde, { tramo: true })) : '',
          valores: [km || null],
          ...(km && { valorTexto: num(km) }),
        })),
        { valorTxt: km => html`${num(km, 1)} km` },
      )}
      <p class="hint">${esc(['Kilómetros por semana.', larga, subida].filter(Boolean).join(' '))}</p>
      ${reparto(r)} ${eficiencia(r)}
      <h4>Las últimas</h4>
      ${lista(todas.slice(0, ULTIMAS).map(filaSalida))}
      ${
        todas.length > ULTIMAS &&
        boton(`Todas las salidas (${todas.length})`, toque('dep-todas-salidas'), { clase: 'suave ancho' })
      }
    </section>
  `;
}

export const cuantasSalidas = (n: number): string => cuantos(n, 'salida', 'salidas');
