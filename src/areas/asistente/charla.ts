// The conversation on the screen: what was said, and the answer while it comes.

import { $, botonIcono, cargando, chip, fila, pon, toque } from '../../cascara';
import { ico } from '../../iconos';
import {
  aHtml,
  type Bloque,
  bloquesDe,
  CASILLAS,
  fichaDe,
  type Mensaje,
  sinBloqueAMedias,
} from '../../nucleo/asistente/asistente';
import { esc } from '../../nucleo/formato';
import { type Html, html, NADA } from '../../nucleo/html';
import { charlaAsistente } from './almacen';
import { sugerenciasAsistente } from './datos';
import { dibujoDelAsistente, imagenDelAsistente } from './dibujos';
import { casillasPuestas, claveAsistente, proveedorAsist } from './estado';
import { _asistente } from './momento';
import { accionEjecutable, propuestaDe } from './propuestas';

const MAX_BOTONES = 3;
const ICONO = {
  abrir: 'fuera',
  'rehacer-dia': 'repetir',
  'a-la-compra': 'compra',
  'hacer-tarea': 'casa',
  'plan-comida': 'comida',
};

/** A proposal, with what the app says that it does under what the model says. */
function botonDeAccion(bloque: Extract<Bloque, { tipo: 'accion' }>, mensaje: Mensaje): Html {
  const viva = accionEjecutable(propuestaDe(bloque.accion, mensaje));
  if (!viva) return NADA;
  const { hace, ...sola } = viva;
  return fila(esc(viva.texto), {
    guia: ico(ICONO[viva.accion], { tam: 20 }),
    detalle: esc(hace),
    abre: true,
    tap: toque('as-hacer', { k: JSON.stringify(sola) }),
    clase: 'propuesta',
  });
}

function cuerpoDe(mensaje: Mensaje): Html {
  const texto = sinBloqueAMedias(mensaje.texto);
  const bloques = bloquesDe(mensaje.cortada ? `${texto.trimEnd()} (…)` : texto);
  const botones = bloques.filter(({ tipo }) => tipo === 'accion').slice(0, MAX_BOTONES);
  const pinta = (bloque: Bloque): Html => {
    if (bloque.tipo === 'texto') return aHtml(bloque.texto, esc);
    if (bloque.tipo === 'grafico') return dibujoDelAsistente(bloque.grafico);
    if (bloque.tipo === 'imagen') return imagenDelAsistente(bloque.imagen);
    return botones.includes(bloque) ? botonDeAccion(bloque, mensaje) : NADA;
  };
  return html`${bloques.map(pinta)}`;
}

function burbuja(mensaje: Mensaje, i: number, charla: readonly Mensaje[]): Html {
  if (mensaje.rol === 'user')
    return html`<div class="burbuja mia" role="group" aria-label="Tú">${esc(mensaje.texto)}</div>`;
  if (mensaje.error) return html`<div class="burbuja fallo">${esc(mensaje.texto)}</div>`;
  const { leyendo, voz } = _asistente;
  return html`
    <div class="burbuja" role="group" aria-label="Asistente">
      ${cuerpoDe(mensaje)}
      ${
        voz?.hablar &&
        botonIcono(
          leyendo ? 'cerrar' : 'altavoz',
          leyendo
            ? 'Parar la lectura'
            : ['Leer en voz alta', charla[i - 1]?.texto].filter(Boolean).join(': '),
          toque('as-leer', { id: String(i) }),
          18,
        )
      }
    </div>
  `;
}

function loQueSabe(): string {
  const nombres = casillasPuestas().map(id => CASILLAS[id].nombre.toLowerCase());
  return nombres.length
    ? `, y sabe ${nombres.join(', ')}`
    : ', sin más de la app que la siguiente comida: márcalo en Ajustes';
}

const empieza = (): Html => html`
  <p class="hint">
    Pregunta lo que quieras sobre el menú, la casa o lo que hayas marcado. Responde ${esc(fichaDe(proveedorAsist()).nombre)}
    ${esc(loQueSabe())}.
  </p>
  <div class="chips">
    ${sugerenciasAsistente().map(una => chip(esc(una), toque('as-sugerencia', { id: una })))}
  </div>
`;

/** Of an answer that is still being written one reads the text; its blocks come with its end. */
function pintarParcial() {
  const { parcial, enviando } = _asistente;
  const texto = sinBloqueAMedias(parcial);
  const leible = bloquesDe(texto).map(bloque => (bloque.tipo === 'texto' ? aHtml(bloque.texto, esc) : NADA));
  pon(
    'as-parcial',
    enviando
      ? html`<div class="burbuja">${leible}${(texto !== parcial || !texto.trim()) && cargando('…')}</div>`
      : NADA,
  );
}

let pedido = false;
/** Once a frame, however many pieces come. */
export function crecer() {
  if (pedido) return;
  pedido = true;
  requestAnimationFrame(() => {
    pedido = false;
    pintarParcial();
  });
}

export function pintarCharla() {
  if (!claveAsistente()) {
    for (const id of ['as-charla', 'as-parcial', 'as-sugerido']) pon(id, NADA);
    return;
  }
  const charla = charlaAsistente();
  pon('as-charla', charla.length || _asistente.enviando ? html`${charla.map(burbuja)}` : empieza());
  pintarParcial();
  pon(
    'as-sugerido',
    _asistente.sugerido
      ? chip(
          html`Cambiar el modelo a ${esc(_asistente.sugerido)}`,
          toque('as-modelo-sugerido', { id: _asistente.sugerido }),
        )
      : NADA,
  );
}

/** The end of the talk, which is where it is written. */
export const irAlFinal = () => $('#mod-asistente .pantalla-cuerpo')?.scrollTo({ top: 0 });
