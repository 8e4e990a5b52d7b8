import { boton, fila, lista, toque } from '../../cascara';
import { ico } from '../../iconos';
import { fechaClara } from '../../nucleo/fechas';
import { esc, num } from '../../nucleo/formato';
import { type Html, html, NADA } from '../../nucleo/html';
import {
  esBloque,
  kmDeTramos,
  type PropuestaNivel,
  rangoTexto,
  type SesionDelDia,
  type Tramo,
  type Tramos,
  VEREDICTO,
} from '../../nucleo/salud/carrera';
import type { Sesion } from '../../nucleo/tipos/cuidados';
import { evaluar, nombreTipo, nombreTramo, tipoSesion, tramosDeSesion, vdotActual } from './estado';

const medida = ({ km, min }: Tramo): string => (km ? `${num(km, 1)} km` : `${Math.round(min)}′`);

/** What to run, stretch by stretch, each with its pace. */
export const tramosHtml = (tramos: Tramos): Html =>
  lista(
    tramos.map(uno =>
      esBloque(uno)
        ? fila(esc(`${uno.repite} ×`), {
            detalle: html`
              ${uno.de.map(
                (tramo, i) =>
                  html`
                    ${i > 0 && esc(' + ')}
                    ${esc(`${medida(tramo)} ${nombreTramo(tramo.que)}`)}
                    ${tramo.ritmo && esc(` ${rangoTexto(tramo.ritmo)}`)}
                  `,
              )}
            `,
          })
        : fila(esc(medida(uno)), {
            detalle: esc(
              nombreTramo(uno.que) + (uno.kmEstimados && !uno.km ? ` (${num(uno.kmEstimados, 1)} km)` : ''),
            ),
            fin: !!uno.ritmo && html`<i>${esc(rangoTexto(uno.ritmo))}</i>`,
          }),
    ),
  );

/** The run of today, and how it went once it is done. */
export function tarjetaCarreraHoy(c: SesionDelDia, hecha?: Sesion): Html {
  const tramos = tramosDeSesion(c);
  const km = kmDeTramos(tramos);
  const ev = hecha ? evaluar(c, hecha) : null;
  const titulo = [nombreTipo(c.tipo), km && `${num(km, 1)} km`, `${c.min} min`]
    .filter(Boolean)
    .join('\u00a0· ');
  const nota = c.nota || tipoSesion(c.tipo)?.de || '';
  return html`
    <section class="card${!hecha && esc(' toca')}">
      <div class="card-cab">
        <h3>${ico('pasos', { tam: 20 })}${esc(titulo)}</h3>
        <span class="hint">semana ${c.semana} de ${c.de}</span>
      </div>
      ${tramosHtml(tramos)}
      <p class="hint">
        ${esc(nota)}
        ${
          !vdotActual() &&
          html`
            ${/[^.]$/.test(nota) && esc('.')} Sin marca ni tres salidas no hay ritmos: el plan va en minutos.
          `
        }
      </p>
      ${
        ev
          ? html`<p><b>${esc(VEREDICTO[ev.veredicto])}.</b> ${esc(ev.porque)}</p>`
          : html`
            <div class="acciones">
              ${boton('Guía con cronómetro', toque('dep-guia', { iso: c.iso }), { clase: 'suave' })}
              ${boton('Compartir', toque('dep-compartir-sesion', { iso: c.iso }), { clase: 'ghost' })}
              ${boton('He salido', toque('dep-carrera-hecha'), { clase: 'ancho' })}
            </div>
          `
      }
    </section>
  `;
}

export const tarjetaPropuestaNivel = (p: PropuestaNivel | null): Html =>
  p
    ? html`
      <section class="card">
        <div class="card-cab">
          <h3>
            ${ico(p.sentido === 'subir' ? 'subir' : 'abajo', { tam: 20 })}
            ${esc(p.sentido === 'subir' ? 'Puedes subir de ritmo' : 'Mejor bajar un punto')}
          </h3>
          <span class="hint">VDOT ${num(p.propuesta, 1)}</span>
        </div>
        <p class="hint">${esc(p.porque)} Se propone, no se cambia solo.</p>
        ${boton('Aplicar', html`${toque('dep-vdot-aplicar')} data-v="${p.propuesta}"`, { clase: 'suave' })}
      </section>
    `
    : NADA;

export const delDia = (iso: string): string => `el ${fechaClara(iso)}`;
