// The stopwatch that walks a session step by step. It lives in the sheet and stores nothing.

import { $, type Acciones, boton, type Ctx, hoja, lista, pon, toast, toque, V } from '../../cascara';
import { fechaClara } from '../../nucleo/fechas';
import { esc, num } from '../../nucleo/formato';
import { html } from '../../nucleo/html';
import {
  kmDeTramos,
  type PasoGuia,
  pasosDeGuia,
  rangoTexto,
  type SesionDelDia,
} from '../../nucleo/salud/carrera';
import { vibrar } from '../temporizadores/servicios';
import { nombreTipo, nombreTramo, sesionDelPlan, tramosDeSesion } from './estado';

const cuanto = ({ km, seg }: PasoGuia, min = ' min'): string =>
  km ? `${num(km, 1)} km` : `${Math.round(seg / 60)}${min}`;

let despierta: Promise<WakeLockSentinel | null> | null = null;
/** Asleep, a phone neither ticks nor vibrates. Some cannot be kept awake; the others forget it while one looks elsewhere. */
const noTeDuermas = () => {
  if (despierta || document.hidden) return;
  const esta = navigator.wakeLock?.request('screen').catch(() => null) ?? null;
  despierta = esta;
  void esta?.then(cual =>
    cual?.addEventListener('release', () => {
      if (despierta === esta) despierta = null;
    }),
  );
};
const duerme = () => {
  void despierta?.then(cual => cual?.release()).catch(() => {});
  despierta = null;
};

export function pararGuia() {
  if (V.guiaTimer) clearInterval(V.guiaTimer);
  V.guiaTimer = null;
  if (V.guia) V.guia.marcha = false;
  duerme();
}

export function hojaGuia(sesion: SesionDelDia | null) {
  if (!sesion) return;
  const tramos = tramosDeSesion(sesion);
  const pasos = pasosDeGuia(tramos);
  const km = kmDeTramos(tramos);
  const nombre = nombreTipo(sesion.tipo);
  pararGuia();
  hoja(
    `Guía · ${nombre}`,
    [
      fechaClara(sesion.iso),
      `${sesion.min} min`,
      km && `${num(km, 1)} km`,
      sesion.tipo === 'caminar' && sesion.nota,
    ]
      .filter(Boolean)
      .join(' · '),
    html`
      <div id="guia-ahora" aria-live="polite"></div>
      <div class="acciones">
        ${boton('Empezar', html`id="guia-btn" ${toque('guia-marcha')}`)}
        ${boton('Siguiente tramo', toque('guia-siguiente'), { clase: 'suave' })}
        ${boton('Reiniciar', toque('guia-reiniciar'), { clase: 'ghost' })}
      </div>
      <h3 class="grupo">Todos los tramos</h3>
      <div id="guia-lista"></div>
      <p class="hint">
        ${
          pasos.some(paso => paso.km) &&
          esc(
            'Los tramos en kilómetros van aquí por el tiempo que les toca a tu ritmo: el reloj o el móvil no miden distancia desde esta pantalla. En el reloj, márcalos por la distancia.',
          )
        }Vibra al cambiar de tramo. Se puede compartir la sesión en texto para el reloj o para quien quieras: Strava no admite subir entrenos planificados sin su API de pago.
      </p>
      ${boton('Compartir la sesión', toque('dep-compartir-sesion', { iso: sesion.iso }), { clase: 'suave ancho' })}
    `,
  );
  V.guia = { pasos, nombre, sesion, i: 0, seg: 0, marcha: false, t0: null };
  pintarGuia();
}

/** In minutes, however long the step: "75:00". */
function queda({ seg }: PasoGuia, van: number): string {
  const quedan = Math.max(0, Math.floor(seg - van));
  return `${Math.floor(quedan / 60)}:${String(quedan % 60).padStart(2, '0')}`;
}

export function pintarGuia() {
  const [g, ahora] = [V.guia, $('#guia-ahora')];
  if (!g || !ahora) return;
  const [paso, luego] = [g.pasos[g.i], g.pasos[g.i + 1]];
  pon(
    'guia-ahora',
    paso
      ? html`
        <section class="card toca">
          <p class="hint">
            ${esc(`Tramo ${g.i + 1} de ${g.pasos.length}${paso.etiqueta && ` · ${paso.etiqueta}`}`)}
          </p>
          <h3>${esc(nombreTramo(paso.que) + (paso.km ? ` · ${num(paso.km, 1)} km` : ''))}</h3>
          <p class="cifra" id="guia-queda" role="timer">${esc(queda(paso, g.seg))}</p>
          ${paso.ritmo && html`<p>a <b>${esc(rangoTexto(paso.ritmo))}</b> min/km</p>`}
          ${
            luego &&
            html`
              <p class="hint">
                ${esc(`Luego: ${nombreTramo(luego.que)} ${cuanto(luego)}${luego.ritmo ? ` a ${rangoTexto(luego.ritmo)}` : ''}`)}
              </p>
            `
          }
        </section>
      `
      : html`
        <section class="card toca">
          <h3>Hecho</h3>
          <p class="hint">Sesión completa. Marca «He salido» en Hoy cuando apuntes la salida.</p>
        </section>
      `,
  );
  const boton = $('#guia-btn');
  if (boton) boton.textContent = !paso ? 'Hecho' : g.marcha ? 'Pausa' : g.seg > 0 ? 'Seguir' : 'Empezar';
  pon(
    'guia-lista',
    lista(
      g.pasos.map(
        (uno, i) => html`
          <div class="fila${i < g.i && esc(' hecha')}"${i === g.i && html` aria-current="step"`}>
            <span class="fila-t">
              <b>${esc(cuanto(uno, '′'))}</b>
              <small>${esc(nombreTramo(uno.que) + (uno.etiqueta && ` (${uno.etiqueta})`))}</small>
            </span>
            ${uno.ritmo && html`<span class="fila-f"><i>${esc(rangoTexto(uno.ritmo))}</i></span>`}
          </div>
        `,
      ),
    ),
  );
}

/** Where the clock is, however long the phone has slept. */
export function tictacGuia(ahora = Date.now()) {
  const g = V.guia;
  if (!g?.marcha) return;
  noTeDuermas();
  const antes = g.i;
  g.seg = (ahora - (g.t0 ?? ahora)) / 1000;
  while (g.i < g.pasos.length && g.seg >= g.pasos[g.i]!.seg) {
    const { seg } = g.pasos[g.i]!;
    g.seg -= seg;
    g.t0 = (g.t0 ?? ahora) + seg * 1000;
    g.i++;
  }
  const acabada = g.i >= g.pasos.length;
  if (g.i === antes) {
    // Only the time: a screen reader tells each new stretch, not each second.
    const [paso, cifra] = [g.pasos[g.i], $('#guia-queda')];
    if (paso && cifra) cifra.textContent = queda(paso, g.seg);
    return;
  }
  vibrar(acabada ? [300, 100, 300, 100, 300] : [200, 100, 200]);
  if (acabada) {
    g.seg = 0;
    pararGuia();
  }
  pintarGuia();
}

function marcha() {
  const g = V.guia;
  if (!g || g.i >= g.pasos.length) return;
  if (g.marcha) pararGuia();
  else {
    g.marcha = true;
    g.t0 = Date.now() - g.seg * 1000;
    V.guiaTimer = setInterval(() => tictacGuia(), 500);
    noTeDuermas();
  }
  pintarGuia();
}

function siguiente() {
  const g = V.guia;
  if (!g || g.i >= g.pasos.length) return;
  Object.assign(g, { i: g.i + 1, seg: 0, t0: Date.now() });
  if (g.i >= g.pasos.length) pararGuia();
  pintarGuia();
}

function reiniciar() {
  if (!V.guia) return;
  pararGuia();
  Object.assign(V.guia, { i: 0, seg: 0, t0: null });
  pintarGuia();
}

/** The session that a button names; says so when that day has none. */
export function sesionDe({ iso, b }: Ctx): SesionDelDia | null {
  const sesion = sesionDelPlan({ iso, semana: b.dataset.semana, dia: b.dataset.dia });
  if (!sesion) toast('Ese día no hay sesión en el plan');
  return sesion;
}

export const accionesGuia: Acciones = {
  'dep-guia': ctx => hojaGuia(sesionDe(ctx)),
  'guia-marcha': marcha,
  'guia-siguiente': siguiente,
  'guia-reiniciar': reiniciar,
};
