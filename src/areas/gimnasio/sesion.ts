// Today's session in the gym: what to lift, and the sets as they are done.

import {
  boton,
  botonIcono,
  type Ctx,
  chip,
  escrito,
  fila,
  grave,
  lista,
  mutar,
  numeroDe,
  toast,
  toque,
  V,
} from '../../cascara';
import { ico } from '../../iconos';
import { diaSemana, fechaClara, horaAhora, hoyISO } from '../../nucleo/fechas';
import { enCampo, esc, num } from '../../nucleo/formato';
import { type Html, html } from '../../nucleo/html';
import * as nucleo from '../../nucleo/salud/deporte';
import type { Sesion } from '../../nucleo/tipos/cuidados';
import type { Entrada, SesionGim } from '../../nucleo/tipos/gimnasio';
import { apuntarSesion, dep, depRegistro, sesionesDeporte } from '../deporte/servicios';
import { dibujoEjercicio, ejercicioDeCatalogo, intervalo, nombreDe, seriesTexto } from './catalogo';

/** What the routine asks of a date. */
export const sesionGimDe = (iso: string): SesionGim | null =>
  nucleo.sesionDelDia(dep().gim?.rutina, diaSemana(iso));

export function gimDe(iso: string) {
  const sesion = sesionGimDe(iso);
  return (
    sesion && {
      nombre: sesion.nombre,
      min: nucleo.minutosDeSesion(sesion),
      ejercicios: sesion.ejercicios.map(({ id }) => nombreDe(id)),
    }
  );
}

const tecleado = (id: string): string | undefined =>
  V.gimTecleado?.iso === hoyISO() ? V.gimTecleado.campos[id] : undefined;

/** What is typed and not logged yet outlives every repaint. */
export function recordarTecleado({ id, value }: HTMLInputElement) {
  const iso = hoyISO();
  if (V.gimTecleado?.iso !== iso) V.gimTecleado = { iso, campos: {} };
  V.gimTecleado.campos[id] = value;
}
/** Once logged, it gives way to what is proposed for the next set. */
function olvidarTecleado(id: string) {
  for (const clave of [`reps-${id}`, `kg-${id}`]) {
    delete V.gimTecleado?.campos[clave];
    const campo = document.getElementById(clave) as HTMLInputElement | null;
    if (campo) campo.value = campo.defaultValue;
  }
}

const campoSerie = (id: string, etiqueta: string, unidad: string, valor: number | null): Html =>
  html`
    <div class="con-unidad">
      <input
        type="text"
        id="${esc(id)}"
        aria-label="${esc(`${unidad} de ${etiqueta}`)}"
        inputmode="${unidad === 'reps' ? esc('numeric') : esc('decimal')}"
        autocomplete="off"
        value="${esc(tecleado(id) ?? enCampo(valor))}"
        placeholder="—"
      >
      <span aria-hidden="true">${esc(unidad)}</span>
    </div>
  `;

const TONO = { subir: 'verde', bajar: 'ambar', repetir: 'gris' } as const;

function filaEjercicio(iso: string, entrada: Entrada, abierta: boolean): Html {
  const { id } = entrada;
  const ej = ejercicioDeCatalogo(id);
  const historial = nucleo.historialDe(depRegistro(), id, iso);
  const ultima = historial.at(-1);
  const sugerida = nucleo.sugerenciaCarga(historial, entrada, ej, iso);
  const series = depRegistro()[iso]?.[id]?.series ?? [];
  const anterior = series.at(-1) ?? ultima?.series.at(-1);
  const kg = sugerida?.kg ?? anterior?.kg ?? null;
  const reps = sugerida?.reps ?? anterior?.reps ?? entrada.reps[1];
  return fila(esc(nombreDe(id)), {
    guia: dibujoEjercicio(ej),
    detalle: html`
      ${esc(`${intervalo(entrada.series)} × ${intervalo(entrada.reps)}`)}
      ${ultima && esc(` · última vez ${fechaClara(ultima.iso)}: ${seriesTexto(ultima.series)}`)}
    `,
    mandos: botonIcono('info', `Cómo se hace: ${nombreDe(id)}`, toque('dep-ver-ejercicio', { id })),
    bajo: html`
      ${
        sugerida &&
        html`<p class="hint"><i class="punto ${esc(TONO[sugerida.sentido])}"></i> ${esc(sugerida.porque)}</p>`
      }
      ${
        series.length > 0 &&
        html`
          <div class="chips">
            ${series.map((serie, k) =>
              chip(
                html`
                  ${k + 1} · ${esc(serie.reps)} rep${serie.kg && html` × ${num(serie.kg, 2)} kg`}
                  ${ico('cerrar', { tam: 14 })}
                `,
                toque('dep-serie-quitar', { id, k: String(k) }),
                undefined,
                `Quitar la serie ${k + 1}`,
              ),
            )}
          </div>
        `
      }
      ${
        abierta &&
        html`
          <div class="serie">
            ${campoSerie(`reps-${id}`, nombreDe(id), 'reps', reps)}
            ${campoSerie(`kg-${id}`, nombreDe(id), 'kg', kg)}
            ${boton(`Serie ${series.length + 1}`, toque('dep-serie', { id }), { clase: 'suave' })}
          </div>
        `
      }
    `,
  });
}

/** The session that the user entered by hand says that it is over; one that a watch measured does not. */
const cerradaAMano = (iso: string): boolean =>
  sesionesDeporte().some(s => s.iso === iso && s.tipo === 'gimnasio');

/** `gHecha`: the gym session done that day, whatever told of it. */
export function tarjetaGimHoy(iso: string, g: SesionGim, gHecha?: Sesion | null): Html {
  const resumen = nucleo.resumenSesion(depRegistro(), iso, g);
  const { hechas, previstas, minutos, completa } = resumen;
  const abierta = !gHecha || !(cerradaAMano(iso) || completa);
  const estado = gHecha
    ? `hecha · ${num(gHecha.min)} min`
    : hechas
      ? `${hechas}/${previstas} series`
      : `${num(nucleo.minutosDeSesion(g))} min`;
  return html`
    <section class="card${!gHecha && html` toca`}">
      <div class="card-cab">
        <h3>${ico('entreno', { tam: 20 })}${esc(g.nombre)}</h3>
        <span class="hint">${esc(estado)}</span>
      </div>
      ${lista(g.ejercicios.map(entrada => filaEjercicio(iso, entrada, abierta)))}
      ${
        !gHecha &&
        html`
          <button type="button" class="btn ancho" data-accion="dep-gim-hecha">
            Sesión hecha${hechas > 0 && minutos !== null && html` · ${num(nucleo.minutosReales(resumen, g))} min`}
          </button>
          ${
            hechas > 0 &&
            !completa &&
            html`
              <p class="hint">
                ${esc(hechas === 1 ? 'Va 1 serie' : `Van ${hechas} series`)} de ${esc(previstas)}. Lo que no se hizo no se arrastra.
              </p>
            `
          }
        `
      }
    </section>
  `;
}

const CON_SERIES = ['hoy', 'comida', 'cabecera', 'mod-cuerpo'] as const;

export function apuntarSerie({ id = '' }: Ctx) {
  const reps = numeroDe(`reps-${id}`) ?? 0;
  if (Math.round(reps) < 1) return grave('¿Cuántas repeticiones?', `reps-${id}`);
  const kg = numeroDe(`kg-${id}`, { puntoDecimal: true });
  if (kg === null && escrito(`kg-${id}`)) return grave('¿Cuántos kilos?', `kg-${id}`);
  olvidarTecleado(id);
  mutar('la serie', ['deporte'], CON_SERIES, () => {
    dep().registro = nucleo.apuntarSerie(depRegistro(), hoyISO(), id, { reps, kg, hora: horaAhora() });
  });
}

export function quitarSerie({ id = '', k }: Ctx) {
  mutar('la serie', ['deporte'], CON_SERIES, () => {
    dep().registro = nucleo.quitarSerie(depRegistro(), hoyISO(), id, Number(k));
  });
  toast('Serie quitada', { conDeshacer: true });
}

export function cerrarSesion() {
  const iso = hoyISO();
  const sesion = sesionGimDe(iso);
  if (!sesion) return;
  const resumen = nucleo.resumenSesion(depRegistro(), iso, sesion);
  const min = nucleo.minutosReales(resumen, sesion);
  const hora = resumen.empezo ?? horaAhora();
  apuntarSesion({ iso, tipo: 'gimnasio', nombre: sesion.nombre, min, hora });
}
