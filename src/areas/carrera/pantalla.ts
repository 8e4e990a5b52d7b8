// The running view: what one prepares, what one has run, and the plan week by week.

import { boton, D, dato, fila, lista, rotulo, toque, vacio } from '../../cascara';
import { ico } from '../../iconos';
import { DIAS, DIAS3, fechaClara, sumaDias } from '../../nucleo/fechas';
import { esc, num } from '../../nucleo/formato';
import { type Html, html, NADA } from '../../nucleo/html';
import {
  esCalidad,
  kmDeTramos,
  objetivosRealistas,
  type PlanCarrera,
  rangoTexto,
  ritmoTexto,
  type SemanaPlan,
  type VeredictoTramos,
  type ZonaRitmo,
} from '../../nucleo/salud/carrera';
import { depCarrera } from '../deporte/servicios';
import {
  type Evaluada,
  enPalabras,
  esfuerzosDeSiempre,
  evaluacionesCarrera,
  horasMinSeg,
  nombreDistancia,
  nombreTipo,
  objetivo,
  plan,
  propuestaNivel,
  ritmosActuales,
  semanaActual,
  textoMarca,
  textoVeredicto,
  tramosDeSesion,
  vdotActual,
} from './estado';
import { delDia, tarjetaPropuestaNivel } from './piezas';
import { cuantasSalidas, tarjetaSalidasHechas } from './salidas';
import { tarjetaTraerSalida } from './traer';

const conCalidad = ({ semanas }: PlanCarrera): boolean =>
  semanas.some(({ sesiones }) => sesiones.some(({ tipo }) => esCalidad(tipo)));

/** What the button says that leads to the settings. */
const botonAjustes = (vigente: PlanCarrera | null): string =>
  vigente ? 'Cambiar' : 'Decir el objetivo y los días';

function queQuieres(vigente: PlanCarrera | null): Html {
  const { nivel, dias, hora } = depCarrera();
  const cual = [objetivo()?.nombre, D.carrera.niveles.find(({ id }) => id === nivel)?.nombre];
  const partes = [
    ...cual,
    // A goal may take fewer days than were offered.
    dias
      .filter(dia => !vigente || vigente.dias.includes(dia))
      .map(dia => DIAS[dia])
      .join(', ') + (hora && ` a las ${hora}`),
    vigente && `desde ${delDia(vigente.desde)}`,
    depCarrera().cuestas && 'con cuestas',
    !!vigente?.calidadSemana && conCalidad(vigente) && `${vigente.calidadSemana} de calidad por semana`,
    vigente?.sinLargo && 'sin largo',
  ];
  return html`
    <section class="card">
      <h3>${ico('ajustes', { tam: 20 })}Qué quieres correr</h3>
      <p class="hint">${esc(partes.filter(Boolean).join(' · '))}</p>
      <button type="button" class="btn${vigente && esc(' mini suave')}" data-accion="dep-carrera-ajustes">
        ${esc(botonAjustes(vigente))}
      </button>
    </section>
  `;
}

/** The tables know no slower runner. */
const DESDE_CUANDO = 'salen cuando hagas 5 km en menos de 42 minutos';

const puntos = (cuantos: number): string => {
  const dicho = num(cuantos, 1);
  return `${dicho} ${dicho === '1' ? 'punto' : 'puntos'}`;
};

export function tarjetaObjetivosRealistas(): Html {
  const [actual, esfuerzos, meta] = [vdotActual(), esfuerzosDeSiempre(), objetivo()];
  if (!actual && !esfuerzos.size) return NADA;
  const realistas = objetivosRealistas(actual?.vdot, { semanas: meta?.semanas ?? 12, catalogo: D.carrera });
  const mejores = [...esfuerzos].filter(([m]) => m <= 21_097).sort(([a], [b]) => a - b);
  const cinco = esfuerzos.get(5000);
  return html`
    <section class="card">
      <div class="card-cab">
        <h3>${ico('estrella', { tam: 20 })}Marcas y objetivos</h3>
        ${realistas && html`<span class="hint">a ${realistas.semanas} semanas</span>`}
      </div>
      ${
        mejores.length > 0 &&
        html`
          <h4>Lo mejor que has corrido</h4>
          <div class="datos">
            ${mejores.map(([m, { seg }]) => dato(esc(horasMinSeg(seg)), nombreDistancia(m)))}
          </div>
          <p class="hint">
            Del tramo más rápido de esa distancia dentro de tus salidas con parciales, o de la salida entera.${
              cinco && esc(` El 5 km fue ${delDia(cinco.iso)}.`)
            }
          </p>
        `
      }
      ${
        realistas
          ? html`
            <h4>Lo que es realista</h4>
            ${lista(
              realistas.distancias.map(({ id, nombre, ahora, objetivo: luego, ritmoAhora, ritmoObjetivo }) =>
                fila(esc(nombre), {
                  detalle: html`
                    Hoy: ${esc(`${horasMinSeg(ahora)} (${ritmoTexto(ritmoAhora)}/km) · en ${realistas.semanas} semanas:`)} <b>${esc(horasMinSeg(luego))}</b> ${esc(`(${ritmoTexto(ritmoObjetivo)}/km)`)}
                  `,
                  ...(id === meta?.id
                    ? { fin: html`<span class="pill">tu objetivo</span>` }
                    : {
                        mandos: html`
                          <button
                            type="button"
                            class="btn mini suave"
                            aria-label="${esc(`Preparar ${nombre}`)}"
                            ${toque('dep-objetivo-distancia', { id })}
                          >
                            Preparar
                          </button>
                        `,
                      }),
                }),
              ),
            )}
            <p class="hint">
              De las tablas de equivalencia sobre tu VDOT de hoy (${num(realistas.vdot, 1)}), y una mejora de ${esc(puntos(realistas.vdotObjetivo - realistas.vdot))} si entrenas las ${realistas.semanas} semanas: un décimo por semana, menos cuanto más alto estás, y con tope. El maratón y la media piden además la base de kilómetros: un tiempo equivalente no es una promesa.
            </p>
          `
          : html`
            <p class="hint">
              ${esc(
                actual
                  ? `Los objetivos por distancia ${DESDE_CUANDO}.`
                  : 'Con una marca o con tres salidas de más de tres kilómetros salen los objetivos por distancia.',
              )}
            </p>
          `
      }
    </section>
  `;
}

const ZONAS_VISTAS: readonly ZonaRitmo[] = ['suave', 'maraton', 'tempo', 'fuerte'];
function deDondeSale(): string {
  const actual = vdotActual();
  if (actual?.de === 'marca') return `De tu marca: ${textoMarca(depCarrera().marca)}.`;
  if (actual?.de === 'ajustado') return 'Ajustado con tus últimas sesiones.';
  if (actual?.de === 'esfuerzos') {
    const { d, seg, iso } = actual.esfuerzo;
    return `De lo que has corrido: ${textoMarca({ m: d, seg })} ${delDia(iso)}.`;
  }
  return 'Estimado con tus tres últimas salidas; con una marca real sería más fino.';
}
function tusRitmos(): Html {
  const ritmos = ritmosActuales();
  const actual = vdotActual();
  return html`
    <section class="card">
      <div class="card-cab">
        <h3>${ico('reloj', { tam: 20 })}Tus ritmos</h3>
        ${actual && html`<span class="hint">VDOT ${num(actual.vdot, 1)}</span>`}
      </div>
      ${
        ritmos
          ? html`
            <p class="hint">${esc(deDondeSale())}</p>
            <div class="datos">
              ${ZONAS_VISTAS.map(z => dato(esc(rangoTexto(ritmos[z])), ritmos[z].nombre))}
            </div>
            <p class="hint">Minutos por kilómetro. Cuatro de cada cinco salidas van en la primera columna.</p>
          `
          : html`
            <p class="hint">
              ${esc(
                actual
                  ? `A tu paso de ahora el plan va en minutos. Los ritmos ${DESDE_CUANDO}.`
                  : `Sin una marca reciente ni tres salidas de más de tres kilómetros no hay ritmos, y el plan va en minutos. Pon la marca en «${botonAjustes(plan())}»: con eso cada sesión lleva su ritmo.`,
              )}
            </p>
          `
      }
    </section>
  `;
}

const ICONO = {
  como_tocaba: 'check',
  sin_datos: 'info',
  mas_rapida: 'aviso',
  mas_lenta: 'aviso',
  corta: 'aviso',
};
/** The fast ones stand out. */
const kmAKm = ({ parciales }: VeredictoTramos): Html =>
  html`
    ${parciales.map(({ ritmo, fuerte }, i) => {
      const texto = esc(ritmoTexto(ritmo));
      return html`${i > 0 && esc(' · ')}${fuerte ? html`<b>${texto}</b>` : texto}`;
    })}
  `;
function comoHanIdo(todas: readonly Evaluada[]): Html {
  if (!todas.length) return NADA;
  return html`
    <section class="card">
      <div class="card-cab">
        <h3>Cómo han ido</h3>
        <span class="hint">${esc(cuantasSalidas(todas.length))}</span>
      </div>
      ${lista(
        todas.slice(0, 6).map(({ iso, sesion, hecha, ev }) => {
          const que = [
            textoVeredicto(ev),
            ev.ritmoObjetivo && `tocaba ${ritmoTexto(ev.ritmoObjetivo)}`,
            `${ev.min} min`,
            ev.km && `${num(ev.km, 1)} km`,
            hecha.pulsoMedio && `${num(hecha.pulsoMedio)} ppm`,
            hecha.origen ? 'del fichero' : hecha.deStrava && 'Strava',
          ];
          return fila(esc(`${fechaClara(iso)} · ${nombreTipo(sesion.tipo)}`), {
            guia: ico(ICONO[ev.veredicto], { tam: 20 }),
            detalle: html`
              ${esc(que.filter(Boolean).join(' · '))}
              <br>
              ${esc(ev.porque)}
              ${ev.tramos && html`<br>${kmAKm(ev.tramos)}`}
            `,
          });
        }),
      )}
    </section>
  `;
}

const enSemana = (dia: number): number => (dia + 6) % 7;

function semana({ desde }: PlanCarrera, s: SemanaPlan, actual: number): Html {
  // Sunday ends the week.
  const sesiones = s.sesiones
    .toSorted((a, b) => enSemana(a.dia) - enSemana(b.dia))
    .map(sesion => {
      const tramos = tramosDeSesion(sesion);
      return { sesion, tramos, km: kmDeTramos(tramos) };
    });
  const km = sesiones.every(una => una.km !== null) ? sesiones.reduce((t, una) => t + una.km!, 0) : 0;
  const abierta = s.n === actual || s.n === actual + 1 || s.n === 1;
  const titulo = `Semana ${s.n}${s.descarga ? ' · descarga' : s.puestaAPunto ? ' · puesta a punto' : ''}`;
  return html`
    <section class="card${s.n === actual && esc(' toca')}">
      <div class="card-cab">
        <h3>${esc(titulo)}</h3>
        <span class="hint">${esc(`${km ? `${num(km)} km · ` : ''}${s.total} min`)}</span>
      </div>
      ${
        abierta
          ? lista(
              sesiones.map(({ sesion, tramos, km: kmSesion }) => {
                const { dia, tipo, min } = sesion;
                const cual = { iso: sumaDias(desde, (s.n - 1) * 7 + enSemana(dia)) };
                const que = [nombreTipo(tipo), kmSesion && `${num(kmSesion, 1)} km`, `${min} min`];
                return fila(esc(que.filter(Boolean).join(' · ')), {
                  guia: rotulo(DIAS3[dia]!),
                  detalle: esc(enPalabras(sesion, tramos)),
                  bajo: html`
                    <div class="acciones">
                      ${boton('Guía', toque('dep-guia', cual), { clase: 'mini suave' })}
                      ${boton('Compartir', toque('dep-compartir-sesion', cual), { clase: 'mini ghost' })}
                    </div>
                  `,
                });
              }),
            )
          : html`
            <p class="hint">
              ${esc(
                sesiones
                  .map(
                    ({ sesion: { dia, tipo, min }, km: kmSesion }) =>
                      `${DIAS3[dia]} ${nombreTipo(tipo).toLowerCase()} ${kmSesion ? `${num(kmSesion)} km` : `${min}′`}`,
                  )
                  .join(' · '),
              )}
            </p>
          `
      }
    </section>
  `;
}

function elPlan(vigente: PlanCarrera): Html {
  const actual = semanaActual(vigente);
  // Whoever begins has neither a long run nor a race.
  const afina = vigente.semanas.some(({ puestaAPunto }) => puestaAPunto);
  // The shortest plans have weeks whose long run is neither the longest nor under a third of the week.
  const conTercio =
    afina &&
    vigente.semanas.every(({ sesiones, total }) =>
      sesiones.every(({ tipo, min }) => !tipo.startsWith('largo') || min <= total * 0.3 + 2.5),
    );
  return html`
    <div class="tablero">${vigente.semanas.map(s => semana(vigente, s, actual))}</div>
    <p class="hint">
      Lo que no se hizo no se recupera: se sigue con la semana que toca.${
        conTercio && esc(' El largo no pasa del 30 % de la semana;')
      } ${esc(conTercio ? 'cada' : 'Cada')} cuarta semana se baja para asimilar${afina && esc('; y las dos últimas afinan con una sesión corta y viva')}.
    </p>
    <p class="hint">
      Los ritmos salen del VDOT —de tu mejor 5 o 10 km reciente, o de una marca—, y suben o bajan un punto según cómo vayan las sesiones de calidad. En «Cambiar» eliges cuántas de calidad por semana y de qué tipo.
    </p>
  `;
}

export function vistaCarrera(): Html {
  const vigente = plan();
  const fuentes = D.carrera.fuentes.slice(0, 3).map(fuente => fuente.split(' · ')[0]);
  return html`
    ${queQuieres(vigente)}
    <div class="tablero">
      ${tarjetaSalidasHechas(ritmosActuales())} ${tarjetaObjetivosRealistas()} ${tusRitmos()}
      ${tarjetaPropuestaNivel(propuestaNivel())} ${tarjetaTraerSalida()} ${vigente && comoHanIdo(evaluacionesCarrera())}
    </div>
    ${
      vigente
        ? elPlan(vigente)
        : vacio(
            'pasos',
            'Sin plan todavía',
            html`
              Elige el objetivo, cuánto llevas corriendo y qué días sales: el plan sube despacio, descarga cada cuatro semanas y afina al final. Con una marca reciente, cada sesión lleva su ritmo.
            `,
          )
    }
    ${fuentes.length > 0 && html`<p class="hint">De dónde sale: ${esc(fuentes.join('; '))}.</p>`}
  `;
}
