// The morning: the app notices that one is up, greets, and says what today's energy means for the day.

import { CASILLA, fila, icoSeguro, lista, modulo, receta, S, toque, vecinos } from '../../cascara';
import { ico } from '../../iconos';
import { hoyISO, minutosAhora } from '../../nucleo/fechas';
import { cuantos, esc, num } from '../../nucleo/formato';
import { type Html, html, NADA } from '../../nucleo/html';
import { notaPorQueNo } from '../comida/servicios';
import { factorCasa, tareasDeHoy } from '../tareas/servicios';
import { suenoDe } from './datos';
import { anilloEnergia, energia, energiaDeHoy, nombreEnergia } from './energia';

/** Who looks at the phone before that has not got up. */
const MADRUGADA = 4 * 60;

/** True once a day: when last night, or the score that Samsung works out on waking, has just come in. */
export function miraSiTeHasDespertado(): boolean {
  const hoy = hoyISO();
  if (!S.salud?.on || S.salud.despertado === hoy || minutosAhora() < MADRUGADA) return false;
  if (energiaDeHoy() === null && !suenoDe(hoy)?.min) return false;
  S.salud.despertado = hoy;
  return true;
}

/** Nobody is wished a good morning when the first reading of the day comes in the evening. */
export const esManana = (): boolean => minutosAhora() < 12 * 60;

export function saludoDespertar(): string {
  const hoy = energia();
  if (!hoy) return 'Buenos días';
  return `Buenos días · energía ${num(hoy.valor, 2)}${hoy.banda ? ` · ${hoy.banda}` : ''}`;
}

/** What the day's energy does to the house. */
export function notaCasa(iso: string, menos: string, mas: string): string {
  const factor = S.salud?.ajustaCasa ? factorCasa(iso) : 1;
  return factor < 1 ? menos : factor > 1 ? mas : '';
}

/** The morning's card. */
export function tarjetaDespertar(iso: string): Html {
  const hoy = energia(iso);
  if (!hoy) return NADA;
  const { razones, razon, escala } = hoy;
  const casa = notaCasa(
    iso,
    'Hoy te pido menos casa de lo normal.',
    'Hoy cabe algo más de casa de lo normal.',
  );
  const tratamiento =
    modulo('botiquin') && vecinos.tratamientosDe?.(iso).length
      ? 'Con tratamiento en curso: un día flojo puede ser eso.'
      : '';
  const nota = [casa, tratamiento].filter(Boolean).join(' ');
  const tareas = tareasDeHoy(iso);
  const quedan = tareas.filter(({ hecha }) => !hecha).length;
  const plato = receta(S.plan[iso]?.comida?.r);
  const pie = [
    plato && `Hoy comes ${plato.nombre}${notaPorQueNo(iso, 'comida')}`,
    quedan > 0 && cuantos(quedan, 'tarea', 'tareas'),
  ];
  return html`
    <section class="card">
      <h3>${ico('sol', { tam: 20 })}Buenos días</h3>
      ${fila(esc(nombreEnergia(hoy)), {
        detalle: html`${esc(razones?.slice(0, 2).join(' · ') || razon)}${nota && html`<br>${esc(nota)}`}`,
        fin: anilloEnergia(hoy, { dec: 2, de100: escala !== 'samsung' }),
      })}
      ${lista(
        tareas
          .filter(({ t }) => t.al_despertar)
          .map(({ t, hecha }) =>
            fila(esc(t.nombre), {
              tap: html`${toque('hacer-tarea', { id: t.id })} aria-pressed="${esc(hecha)}"`,
              guia: CASILLA,
              detalle: esc(hecha ? 'Hecha' : `${t.minutos} min · nada más levantarte`),
              fin: icoSeguro(t.icono, { tam: 20 }),
              clase: hecha ? 'hecha' : '',
            }),
          ),
      )}
      <p class="hint">${esc(pie.filter(Boolean).join(' · '))}</p>
    </section>
  `;
}
