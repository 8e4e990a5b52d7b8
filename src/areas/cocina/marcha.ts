// The session while it runs: what is due now by the clock, and the timers that start by themselves.

import { boton, type Ctx, guardar, icoSeguro, invalidar, S, toast, toque, V } from '../../cascara';
import { ICO_EQUIPO_PASO, type PasoSesion } from '../../nucleo/cocina/sesion';
import { arrancanCon, type estadoGuiado, minutosDePaso, restante } from '../../nucleo/cocina/temporizador';
import { esc, minuscula, num } from '../../nucleo/formato';
import { type Html, html } from '../../nucleo/html';
import type { Temporizador } from '../../nucleo/tipos/casa';
import {
  arrancarTictac,
  chipTemporizador,
  IR_SESION,
  pararTictac,
  ponerTemporizador,
  quitarTemporizador,
  temporizadorDePaso,
  temporizadores,
} from '../temporizadores/servicios';
import { type CoreografiaSesion, deAhora, sesionS } from './sesion';

export const iconoDePaso = ({ icono, equipo }: PasoSesion): string =>
  icono ?? ICO_EQUIPO_PASO[equipo] ?? 'comida';

export const relojDePaso = ({ id, min, fin, que, plato }: PasoSesion): Html | undefined =>
  chipTemporizador({ paso: id, min: fin - min, etiqueta: que, plato, ir: IR_SESION });

export const botonHecho = ({ id, que }: PasoSesion, clase: string): Html =>
  boton('Hecho', toque('sesion-paso-hecho', { k: id }), { clase, de: que });

const botonTerminar = (clase = ''): Html =>
  boton('Terminar la sesión', toque('sesion-terminar'), { clase: `ghost ${clase}` });

/** Where the run stands. */
export type Marcha = ReturnType<typeof estadoGuiado>;

export function tarjetaAhora({ pasos, minutos }: CoreografiaSesion, marcha: Marcha): Html {
  const { minuto, ahora, siguiente, atrasados, pendientes } = marcha;
  const cifra = html`Minuto <b data-sesion-min>${Math.max(0, Math.floor(minuto))}</b>`;
  if (!pendientes)
    return html`
      <div class="ahora">
        <small>${cifra}</small>
        <h4>Todo hecho</h4>
        <p>
          Los ${pasos.length} pasos. Marca la sesión como hecha para que lo adelantado cuente como cocinado.
        </p>
        <div class="acciones">${botonTerminar()}</div>
      </div>
    `;
  const retraso = atrasados.length ? minuto - Math.min(...atrasados.map(({ fin }) => fin)) : 0;
  return html`
    <div class="ahora">
      <small>${cifra} de ${num(minutos)} · ${pasos.length - pendientes} de ${pasos.length} pasos</small>
      ${ahora.map(
        paso => html`
          <div class="ahora-paso">
            ${paso.plato && html`<small>${icoSeguro(iconoDePaso(paso), { tam: 18 })}${esc(paso.plato)}</small>`}
            <p>${esc(paso.que)}</p>
            <div class="ahora-mandos">${botonHecho(paso, '')}${relojDePaso(paso)}</div>
          </div>
        `,
      )}
      ${
        siguiente &&
        html`
          <p class="hint">
            Luego: ${siguiente.plato && esc(`${minuscula(siguiente.plato)} · `)}
            ${esc(siguiente.que)}
          </p>
        `
      }
      ${
        atrasados.length > 0 &&
        html`<p class="hint">Vas ${num(retraso)} min por detrás del plan. No pasa nada: el plan orienta.</p>`
      }
      <div class="acciones">
        ${boton('Otro tiempo', toque('temp-hoja'), { clase: 'mini suave' })}
        ${botonTerminar('mini')}
      </div>
    </div>
  `;
}

/** How long the oven still has to heat. */
const faltaAlHorno = (): number =>
  Math.max(
    0,
    ...temporizadores().flatMap(t => (t.paso?.startsWith('horno#') ? restante(t, Date.now()) : [])),
  );

/** Starts the timer of a step, once: not again when someone started it by hand, or has stopped it. */
function lanzarPasoSesion(paso: PasoSesion): Temporizador | null {
  const { enCurso } = sesionS();
  if (!enCurso || enCurso.lanzados.includes(paso.id)) return null;
  enCurso.lanzados.push(paso.id);
  if (temporizadorDePaso(paso.id)) return null;
  const { id, min, fin, que, plato, equipo } = paso;
  const dura = fin - min;
  return ponerTemporizador({
    min: minutosDePaso(id, dura, S.tiemposPaso, S.plan),
    minReceta: dura,
    etiqueta: que,
    plato,
    paso: id,
    ir: IR_SESION,
    espera: equipo === 'horno' ? faltaAlHorno() : 0,
  });
}

/** Those that run by themselves from now on. What is done meanwhile does not come between them. */
const lanzar = (hecho?: string): Temporizador | undefined =>
  arrancanCon(V.pasosSesion?.filter(({ mientras }) => !mientras) ?? [], hecho).flatMap(
    paso => lanzarPasoSesion(paso) ?? [],
  )[0];

function empezar() {
  sesionS().enCurso = { t0: Date.now(), sesionIso: deAhora().iso, hechos: [], lanzados: [] };
  const t = lanzar();
  guardar();
  invalidar('comida');
  arrancarTictac();
  toast(t ? `Hora cero. ${t.etiqueta}: ${num(t.min, 2)} min` : 'Hora cero. Marca «Hecho» según vayas');
}

function pasoHecho({ k }: Ctx) {
  const { enCurso } = sesionS();
  if (!enCurso || !k || enCurso.hechos.includes(k)) return;
  enCurso.hechos.push(k);
  const temporizador = temporizadorDePaso(k);
  if (temporizador) quitarTemporizador(temporizador.id);
  const t = lanzar(k);
  guardar();
  invalidar('comida');
  if (!t) return;
  const desde = t.inicio > Date.now() ? ', contados desde que el horno esté caliente' : '';
  toast(`${t.plato}: ${num(t.min, 2)} min en marcha${desde}`);
}

function terminar() {
  const sesion = sesionS();
  if (!sesion.enCurso) return;
  sesion.enCurso = null;
  guardar();
  invalidar('comida');
  if (!temporizadores().length) pararTictac();
  toast('Sesión terminada. Los temporizadores que queden siguen');
}

export const accionesMarcha = {
  'sesion-empezar': empezar,
  'sesion-paso-hecho': pasoHecho,
  'sesion-terminar': terminar,
};
