// The charts and pictures of an answer.

import { type Ctx, chip, deB64, grave, guardarFichero, toque } from '../../cascara';
import {
  bloquesDe,
  type Grafico,
  type Imagen,
  leerImagenDe,
  llamadaImagen,
} from '../../nucleo/asistente/asistente';
import { conPlazo } from '../../nucleo/conPlazo';
import { hoyISO } from '../../nucleo/fechas';
import { esc, num } from '../../nucleo/formato';
import { barrasSVG, donutSVG, leyenda, lineaConEjes } from '../../nucleo/graficos/graficos';
import { type Html, html, marcado, NADA } from '../../nucleo/html';
import { anotar } from '../../nucleo/registro';
import { asist, claveAsistente, imagenesListas, proveedorAsist } from './estado';
import { _imagenes } from './momento';
import { envia } from './red';

/** So many labels fit under a line, and under bars. */
const [MARCAS, CABEN] = [6, 8];

const trazo: Record<Grafico['tipo'], (grafico: Grafico) => Html> = {
  donut: ({ titulo, etiquetas, series: [primera] }) =>
    donutSVG(
      (primera?.datos ?? []).map((cents, i) => ({ nombre: esc(etiquetas[i]), cents })),
      { etiqueta: esc(titulo) },
    ),
  linea: ({ titulo, etiquetas, series }) =>
    lineaConEjes(
      series.map(({ datos }) => ({ puntos: datos.map((valor, i) => [etiquetas[i] ?? '', valor] as const) })),
      {
        titulo: esc(titulo),
        etiquetas: etiquetas.map(esc),
        cadaX: Math.ceil(etiquetas.length / MARCAS),
      },
    ),
  barras: ({ titulo, unidad, etiquetas, series }) => {
    const grupos = Math.max(...series.map(({ datos }) => datos.length));
    const denso = grupos > CABEN;
    const valorTexto = (valor: number | null | undefined) =>
      series.length === 1 && !denso && typeof valor === 'number'
        ? html`${num(valor, 2)}${unidad && html` ${esc(unidad)}`}`
        : NADA;
    return barrasSVG(
      Array.from({ length: grupos }, (_, i) => ({
        // Under more bars than that, every few of them is named.
        etiqueta: denso && i % Math.ceil(grupos / 5) ? NADA : esc(etiquetas[i]),
        valores: series.map(({ datos }) => datos[i] ?? null),
        valorTexto: valorTexto(series[0]?.datos[i]),
      })),
      { titulo: esc(titulo), clase: denso ? 'denso' : '' },
    );
  },
};

/** Nothing at all, not even its title, when there is too little to draw. */
export function dibujoDelAsistente(grafico: Grafico): Html {
  const dibujo = trazo[grafico.tipo](grafico);
  if (!dibujo) return NADA;
  const nombres = grafico.tipo === 'donut' ? [] : grafico.series.map(({ nombre }) => esc(nombre));
  return html`
    <div class="dibujo">
      ${grafico.titulo && html`<b>${esc(grafico.titulo)}</b>`}
      ${dibujo}
      ${nombres.filter(Boolean).length > 1 && leyenda(nombres)}
    </div>
  `;
}

export function imagenDelAsistente({ descripcion }: { descripcion: string }): Html {
  const imagen = _imagenes.get(descripcion);
  const dice = (texto: string) => html`<p class="hint">${esc(texto)}</p>`;
  if (typeof imagen === 'object') {
    if (imagen.error !== undefined) return dice(`No he podido dibujarlo: ${imagen.error}.`);
    return html`
      <figure>
        <img src="data:${esc(imagen.mime)};base64,${esc(imagen.datos)}" alt="${esc(descripcion)}">
        <figcaption>${esc(descripcion)}</figcaption>
        ${chip(html`Guardar`, toque('as-guardar-imagen', { id: descripcion }), undefined, `Guardar: ${descripcion}`)}
      </figure>
    `;
  }
  if (!imagenesListas())
    return html`
      <p class="hint">
        Para dibujar esto hace falta un modelo de imagen: se elige en${marcado(' ')}
        <button type="button" class="enlace" data-pantalla="aj-asistente">Ajustes</button>.
      </p>
    `;
  return dice(imagen ? `Dibujando: ${descripcion}…` : `Aquí iba un dibujo: ${descripcion}`);
}

const TIEMPO_IMAGEN = 60_000;

async function pedir(descripcion: string): Promise<Imagen> {
  const proveedor = proveedorAsist();
  const peticion = llamadaImagen({
    proveedor,
    descripcion,
    clave: claveAsistente(),
    modelo: asist().modeloImagen?.trim(),
  });
  if (!peticion) return { error: 'no hay modelo de imagen' };
  const tarde = new Error('tardaba demasiado');
  try {
    return await conPlazo(
      TIEMPO_IMAGEN,
      async signal => {
        const respuesta = await envia(peticion, signal);
        return leerImagenDe(proveedor, await respuesta.json().catch(() => null));
      },
      { tarde },
    );
  } catch (error) {
    anotar('asistente:imagen', error);
    return { error: error === tarde ? tarde.message : 'sin red' };
  }
}

/** Fetches the first picture that an answer asks for, once. */
export async function pedirImagenesDe(texto: string, pinta: () => void) {
  const bloque = bloquesDe(texto).find(uno => uno.tipo === 'imagen');
  if (!bloque || !imagenesListas() || _imagenes.has(bloque.imagen.descripcion)) return;
  const { descripcion } = bloque.imagen;
  _imagenes.set(descripcion, 'pidiendo');
  pinta();
  _imagenes.set(descripcion, await pedir(descripcion));
  pinta();
}

export async function guardarImagen({ id = '' }: Ctx) {
  const imagen = _imagenes.get(id);
  if (typeof imagen !== 'object' || !('datos' in imagen)) return grave('Esa imagen ya no está');
  const extension = imagen.mime.replace('image/', '').replace('jpeg', 'jpg');
  await guardarFichero(deB64(imagen.datos, imagen.mime), `asistente-${hoyISO()}.${extension}`);
}
