// The sub-tab "Entrenar": the week's routine, session by session.

import { boton, botonIcono, type Ctx, fila, invalidar, lista, toque, V, vacio } from '../../cascara';
import { ico } from '../../iconos';
import { DIAS } from '../../nucleo/fechas';
import { esc, mayuscula, num } from '../../nucleo/formato';
import { type Html, html } from '../../nucleo/html';
import { minutosDeSesion, NIVELES_GIM, objetivoGim } from '../../nucleo/salud/deporte';
import type { Entrada, Rutina, SesionGim } from '../../nucleo/tipos/gimnasio';
import { depGim } from '../deporte/servicios';
import {
  catalogo,
  dibujoEjercicio,
  dosisTexto,
  ejercicioDeCatalogo,
  nombreDe,
  nombreMaterial,
  nombrePatron,
} from './catalogo';

interface Donde {
  si: number;
  ei: number;
  editable?: boolean;
}

/** A tap on one exercise of the routine. */
const toqueEn = (accion: string, { si, ei }: Donde, d?: number): Html =>
  html`${toque(accion, d === undefined ? {} : { d: String(d) })} data-si="${si}" data-ei="${ei}"`;

const herramientas = (donde: Donde, { id, fijo }: Entrada): Html =>
  html`
    <div class="acciones">
      ${boton('Cómo se hace', toque('dep-ver-ejercicio', { id }), { clase: 'mini suave' })}
      ${boton('Cambiar', toqueEn('dep-cambiar', donde), { clase: 'mini suave' })}
      ${boton(fijo ? 'Fijado' : 'Fijar', html`${toqueEn('dep-fijar', donde)} aria-pressed="${esc(!!fijo)}"`, { clase: 'mini suave' })}
      ${botonIcono('subir', 'Subir', toqueEn('dep-mover', donde, -1))}
      ${botonIcono('abajo', 'Bajar', toqueEn('dep-mover', donde, 1))}
      ${boton('Quitar', toqueEn('dep-quitar', donde), { clase: 'mini ghost' })}
    </div>
  `;

/** One exercise of the routine; a tap brings its tools out. */
export function lineaEjercicio(entrada: Entrada, { si, ei, editable = false }: Donde): Html {
  const clave = `${si}:${ei}`;
  const abierta = editable && V.gimAbierto === clave;
  return fila(
    html`${esc(nombreDe(entrada.id))}${entrada.fijo && html` <span class="pill verde">fijo</span>`}`,
    {
      guia: dibujoEjercicio(ejercicioDeCatalogo(entrada.id)),
      detalle: html`
        ${esc(dosisTexto(entrada))} · ${num(Math.round(entrada.descanso / 30) / 2, 1)} min de descanso
      `,
      ...(editable && { tap: html`${toque('dep-abrir', { k: clave })} aria-expanded="${esc(abierta)}"` }),
      bajo: abierta && herramientas({ si, ei }, entrada),
    },
  );
}

export function abrirEjercicio({ k }: Ctx) {
  if (V.gimAbierto === k) delete V.gimAbierto;
  else if (k) V.gimAbierto = k;
  invalidar('mod-cuerpo');
}

const tarjetaSesion = (sesion: SesionGim, si: number): Html =>
  html`
    <section>
      <h3 class="grupo">
        ${esc([mayuscula(DIAS[sesion.dia ?? -1] ?? ''), sesion.nombre].filter(Boolean).join(' · '))}
      </h3>
      <div class="card">
        ${lista(sesion.ejercicios.map((entrada, ei) => lineaEjercicio(entrada, { si, ei, editable: true })))}
        <p class="hint">Unos ${num(minutosDeSesion(sesion))} minutos.</p>
        ${boton('Añadir un ejercicio', html`${toque('dep-anadir')} data-si="${si}"`, { clase: 'mini suave' })}
      </div>
    </section>
  `;

function loQueFalta({ faltan }: Rutina): Html | '' {
  if (!faltan?.length) return '';
  const patrones = [...new Set(faltan.map(({ patron }) => nombrePatron(patron)))].join(', ');
  const cuantos = faltan.length === 1 ? 'un hueco' : `${num(faltan.length)} huecos`;
  return html`
    <div class="nota">
      ${ico('info', { tam: 20 })}
      <span>
        ${esc(`Con este material y tu nivel no hay con qué cubrir ${cuantos}: ${patrones}. Se han dejado fuera, no rellenos con cualquier cosa.`)}
      </span>
    </div>
  `;
}

function comoEntrenas(): Html {
  const { dias, hora, objetivo, nivel, material, rutina } = depGim();
  const cuando = dias.map(dia => DIAS[dia]).join(', ') || 'sin días';
  const cuandoYComo = [
    `${cuando}${hora && ` a las ${hora}`}`,
    objetivoGim(objetivo).nombre,
    NIVELES_GIM[nivel] ?? '',
  ];
  return html`
    <section class="card">
      <h3>${ico('ajustes', { tam: 20 })}Cómo entrenas</h3>
      <p class="hint">${esc(cuandoYComo.join(' · '))}<br>${esc(material.map(nombreMaterial).join(', '))}</p>
      <button type="button" class="btn${rutina && html` mini suave`}" data-accion="dep-gim-ajustes">
        ${rutina ? esc('Cambiar') : esc('Decir qué tienes y cuándo vas')}
      </button>
    </section>
  `;
}

function laRutina(rutina: Rutina): Html {
  const { nombre, de } = objetivoGim(rutina.objetivo);
  return html`
    ${loQueFalta(rutina)}
    <div class="tablero">${rutina.sesiones.map(tarjetaSesion)}</div>
    <p class="hint">
      Sube el peso cuando saques el máximo de repeticiones en todas las series con buena técnica: la app te lo dice en la sesión de cada día. Con ${esc(nombre.toLowerCase())}: ${esc(de)}. Lo que fijes se queda al proponer otra rutina.
    </p>
    ${boton('Proponer otra rutina', toque('dep-gim-regenerar'), { clase: 'suave' })}
  `;
}

const SIN_RUTINA = vacio(
  'entreno',
  'Sin rutina todavía',
  html`
    Con el material y los días, la app la monta: compuestos primero, dos veces por semana cada grupo, y sin rellenar con cualquier cosa lo que tu material no permite. Después puedes cambiar, fijar o quitar cada ejercicio.
  `,
);

/** What stands before the finding. */
const cita = (fuente: string): string => fuente.split(' · ')[0] ?? '';

export function vistaGimnasio(): Html {
  const { rutina } = depGim();
  const fuentes = catalogo().fuentes_generales.slice(0, 3).map(cita).join('; ');
  return html`
    ${comoEntrenas()}
    ${rutina ? laRutina(rutina) : SIN_RUTINA}
    <p class="hint">De dónde sale: ${esc(fuentes)}. Cada ejercicio lleva sus fuentes en su ficha.</p>
  `;
}
