// What the phone knows of one day, and the water drunk on it.

import { contador, fila, lista, toque, vecinos } from '../../cascara';
import { ico } from '../../iconos';
import { cuantos, esc, num } from '../../nucleo/formato';
import { type Html, html, NADA } from '../../nucleo/html';
import { nombreEntreno } from '../../nucleo/salud/entrenos';
import { horasMin } from '../../nucleo/salud/sueno';
import type { Noche } from '../../nucleo/tipos/cuidados';
import { litrosDe, vasosDe } from './apuntar';
import { pasosDe, pesoActual, saludDatos, suenoDe } from './datos';
import { notaCasa } from './despertar';
import { anilloEnergia, energia } from './energia';

export function filaAgua(iso: string): Html {
  const vasos = vasosDe(iso);
  return fila(esc('Agua'), {
    guia: ico('gota', { tam: 20 }),
    detalle: esc(
      vasos ? `${cuantos(vasos, 'vaso', 'vasos')} · ${num(litrosDe(iso), 2)} l` : 'todavía ninguno',
    ),
    mandos: contador(
      vasos,
      { etiqueta: 'Un vaso menos', tap: toque('agua-menos'), tope: !vasos },
      { etiqueta: 'Un vaso más', tap: toque('agua') },
    ),
  });
}

export const filaNoche = ({ min = 0, profundo, rem }: Noche): Html =>
  fila(esc(`${horasMin(min)} de sueño`), {
    guia: ico('cama', { tam: 20 }),
    detalle: esc(
      (profundo ? `${num(profundo)} min de profundo · ` : '') +
        (rem ? `${num(rem)} min de REM` : 'sin desglose de fases'),
    ),
  });

function filaEnergia(iso: string): Html {
  const hoy = energia(iso);
  if (!hoy) return NADA;
  const casa = notaCasa(iso, 'Hoy te pido menos casa.', 'Hoy cabe algo más de casa.');
  return fila(esc('Energía'), {
    detalle: html`${esc(hoy.razon)}${casa && html`<br>${esc(casa)}`}`,
    fin: anilloEnergia(hoy, { dec: 2 }),
  });
}

/** The card "Tu día"; nothing on a day that the phone tells nothing of. */
export function tarjetaSaludHoy(iso: string): Html {
  if (!saludDatos()) return NADA;
  const noche = suenoDe(iso);
  const entrenos = vecinos.ejercicioDe?.(iso) ?? [];
  const pasos = pasosDe(iso);
  const peso = pesoActual();
  if (!noche && !entrenos.length && !pasos && peso === null) return NADA;
  return html`
    <section class="card">
      <div class="card-cab">
        <h3>${ico('salud', { tam: 20 })}Tu día</h3>
        ${peso !== null && html`<b class="importe">${num(peso, 2)} kg</b>`}
      </div>
      ${lista([
        filaEnergia(iso),
        !!noche?.min && filaNoche(noche),
        ...entrenos.map(({ tipo, hora, min, kcal, km }) =>
          fila(esc(`${nombreEntreno(tipo)} · ${num(min ?? 0)} min`), {
            guia: ico('entreno', { tam: 20 }),
            detalle: esc(
              [hora, kcal && `${num(kcal)} kcal`, km && `${num(km, 1)} km`].filter(Boolean).join(' · '),
            ),
          }),
        ),
        !!pasos && fila(esc(`${num(pasos)} pasos`), { guia: ico('pasos', { tam: 20 }) }),
        filaAgua(iso),
      ])}
    </section>
  `;
}
