// The sub-tab "Hoy" of the body: how one woke up, what today's training is, and what it does to the meals.

import { boton, botonIcono, D, fila, icoSeguro, lista, modulo, S, toque } from '../../cascara';
import { ico } from '../../iconos';
import { ET_HUECO, HUECOS } from '../../nucleo/comida/huecos';
import { etiquetaPorcion } from '../../nucleo/comida/macros';
import { fechaClara, hoyISO, sumaDias } from '../../nucleo/fechas';
import { cuantos, esc, listar, num } from '../../nucleo/formato';
import { type Html, html, NADA } from '../../nucleo/html';
import { sesionCarreraDe } from '../../nucleo/salud/carrera';
import { cargaSemanal } from '../../nucleo/salud/deporte';
import { nombreSesion } from '../../nucleo/salud/entrenos';
import type { Sesion } from '../../nucleo/tipos/cuidados';
import {
  carreraDe,
  plan,
  propuestaNivel,
  ritmoDeSalida,
  tarjetaCarreraHoy,
  tarjetaPropuestaNivel,
} from '../carrera/servicios';
import { objetivosDia } from '../comida/servicios';
import {
  conPlan,
  ejercicioDe,
  sesionesDeAgenda,
  tarjetaDeporteApagado,
  todasLasSesiones,
} from '../deporte/servicios';
import {
  anilloEnergia,
  energia,
  filaNoche,
  saludDatos,
  suenoDe,
  tarjetaConectar,
  tarjetaSaludHoy,
} from '../salud/servicios';
import { sesionGimDe, tarjetaGimHoy } from './sesion';

/** How one woke up; nothing on a day without energy and without a night. */
export function cabeceraCuerpoHoy(iso: string): Html {
  const hoy = energia(iso);
  const noche = suenoDe(iso);
  if (!hoy && !noche?.min) return NADA;
  return html`
    <section class="card">
      ${lista([
        hoy &&
          fila(esc('Energía'), {
            detalle: esc([hoy.banda, hoy.razon].filter(Boolean).join(' · ')),
            fin: anilloEnergia(hoy),
          }),
        !!noche?.min && filaNoche(noche),
      ])}
    </section>
  `;
}

const sinPlan = () => html`
  <section class="card">
    <h3>
      ${ico('entreno', { tam: 20 })}
      ${esc(plan() ? 'El plan de carrera ha terminado' : 'Todavía sin plan')}
    </h3>
    <p class="hint">
      Dile qué material tienes y qué días vas, o qué quieres correr y cuántos días: la rutina y el plan salen de ahí, y aquí sale lo que toca cada día.
    </p>
    <button type="button" class="btn ancho" data-accion="cuerpo-tab" data-t="entrenar">
      Montar la rutina del gimnasio
    </button>
    <button type="button" class="btn suave ancho" data-accion="cuerpo-tab" data-t="correr">
      Montar el plan de carrera
    </button>
  </section>
`;

export const iconoDeporte = (tipo: string): Html =>
  icoSeguro(D.deportes?.deportes.find(({ id }) => id === tipo)?.icono, { tam: 20 });

const PROXIMOS = 5;

function otrosDeportes(iso: string, deHoy: readonly Sesion[]): Html {
  const proximos = [1, 2, 3, 4, 5, 6, 7]
    .flatMap(dias => sesionesDeAgenda(sumaDias(iso, dias)))
    .slice(0, PROXIMOS);
  if (!deHoy.length && !proximos.length) return NADA;
  const filaDe = (s: Sesion, cuando: string, detalle: string) =>
    fila(esc(`${cuando} · ${s.nombre}${s.hora && ` a las ${s.hora}`}`), {
      guia: iconoDeporte(s.tipo),
      detalle: esc(`${s.que}${detalle}`),
    });
  return html`
    <section class="card${deHoy.length > 0 && html` toca`}">
      <div class="card-cab">
        <h3>${ico('agenda', { tam: 20 })}Otros deportes</h3>
        <span class="hint">de la agenda</span>
      </div>
      ${lista([
        ...deHoy.map(s => filaDe(s, 'Hoy', ` · unos ${num(s.min)} min · cuenta en la comida de hoy`)),
        ...proximos.map(s => filaDe(s, fechaClara(s.iso), '')),
      ])}
      <p class="hint">
        Lo reconozco por el título del evento (pádel, natación, bici, partido…). Se cuenta como hecho cuando pasa la hora.
      </p>
    </section>
  `;
}

function seComeMas(iso: string): Html {
  const meta = objetivosDia(iso);
  if (!meta.extraKcal) return NADA;
  // A menu from before the training has its usual servings.
  const menu = S.plan[iso] ?? {};
  const mayores = HUECOS.filter(hueco => (menu[hueco]?.porcion ?? 1) > 1);
  const [primero] = mayores;
  return html`
    <section class="card">
      <h3>${ico('huevofrito', { tam: 20 })}Hoy se come más</h3>
      <p>
        ${esc(ejercicioDe(iso).length ? 'Lo entrenado hoy' : 'Lo que toca entrenar hoy')} sube el objetivo en <b>${num(meta.extraKcal)} kcal</b> y <b>${num(meta.extraProt ?? 0)} g</b> de proteína. Ya está contado en Cocina${
          primero &&
          html`
            : ${esc(listar(mayores.map(hueco => ET_HUECO[hueco].toLowerCase())))} a <b>${esc(
              etiquetaPorcion(menu[primero]?.porcion),
            )}</b>
          `
        }.
      </p>
    </section>
  `;
}

const origenDe = (s: Sesion): string =>
  (s.deSalud && 'de Health Connect') ||
  (s.deAgenda && 'de la agenda') ||
  (s.deStrava && (s.origen ? 'del fichero' : 'de Strava')) ||
  '';

const CUESTA = 50;

function filaSesion(s: Sesion): Html {
  const nombre = nombreSesion(s);
  const origen = origenDe(s);
  const detalle = [
    fechaClara(s.iso),
    `${num(s.min)} min`,
    s.km && `${num(s.km, 1)} km · ${ritmoDeSalida(s)}/km`,
    origen,
    s.desnivel && s.desnivel >= CUESTA && `${num(s.desnivel)} m de subida`,
    s.pulsoMedio && `${num(s.pulsoMedio)} ppm`,
  ];
  return fila(esc(nombre), {
    guia: ico(s.tipo === 'correr' ? 'pasos' : 'entreno', { tam: 20 }),
    detalle: esc(detalle.filter(Boolean).join(' · ')),
    ...(!origen && {
      mandos: botonIcono('cerrar', `Quitar: ${nombre}`, toque('dep-sesion-borrar', { id: s.id })),
    }),
  });
}

const ULTIMAS = 8;

function estaSemana(iso: string): Html {
  const todas = todasLasSesiones();
  const { n, min, km } = cargaSemanal(todas, sumaDias(iso, -6), iso);
  return html`
    <section class="card">
      <div class="card-cab">
        <h3>${ico('reloj', { tam: 20 })}Esta semana</h3>
        <span class="hint">${esc(cuantos(n, 'sesión', 'sesiones'))}</span>
      </div>
      <p>
        ${
          n
            ? esc(`${num(min)} minutos${km ? ` y ${num(km, 1)} km` : ''} en los últimos siete días.`)
            : esc('Nada apuntado en los últimos siete días.')
        }
      </p>
      ${todas.length > 0 && lista(todas.slice(0, ULTIMAS).map(filaSesion))}
      ${boton('Apuntar una sesión a mano', toque('dep-sesion-nueva'), { clase: 'mini suave' })}
    </section>
  `;
}

const DESCANSO = html`
  <section class="card"><p class="hint">Hoy no toca nada: el descanso también es parte del plan.</p></section>
`;

export function vistaCuerpoHoy(): Html {
  const iso = hoyISO();
  const conSalud = saludDatos();
  if (!modulo('deporte'))
    return html`
      <div class="tablero">
        ${cabeceraCuerpoHoy(iso)}
        ${tarjetaDeporteApagado()}
        ${conSalud ? tarjetaSaludHoy(iso) : tarjetaConectar()}
      </div>
    `;
  const hayPlan = conPlan();
  const sesion = sesionGimDe(iso);
  const carrera = carreraDe(iso) ? sesionCarreraDe(plan(), iso) : null;
  const deAgenda = sesionesDeAgenda(iso);
  const hecha = (tipo: string) => todasLasSesiones().find(s => s.iso === iso && s.tipo === tipo);
  return html`
    <div class="tablero">
      ${cabeceraCuerpoHoy(iso)}
      ${!hayPlan && sinPlan()}
      ${sesion && tarjetaGimHoy(iso, sesion, hecha('gimnasio'))}
      ${carrera && tarjetaCarreraHoy(carrera, hecha('correr'))}
      ${otrosDeportes(iso, deAgenda)}
      ${hayPlan && !sesion && !carrera && !deAgenda.length && DESCANSO}
      ${tarjetaPropuestaNivel(propuestaNivel())}
      ${seComeMas(iso)}
      ${estaSemana(iso)}
      ${conSalud && tarjetaSaludHoy(iso)}
    </div>
  `;
}
