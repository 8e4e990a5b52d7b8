import { boton, fila, icoSeguro, toque } from '../../cascara';
import { ico } from '../../iconos';
import { cuantos, esc } from '../../nucleo/formato';
import { type Html, html } from '../../nucleo/html';
import type { Prenda } from '../../nucleo/tipos/modulos';
import { hayFotos } from '../fotos/servicios';
import { CARPETA_ROPA, nombreColor, tipoDeLaPrenda } from './estado';

/** Its photograph; without one, the icon of its kind. */
export const imagenDe = (p: Prenda, clase = 'foto mini'): Html =>
  p.foto && hayFotos()
    ? html`<img class="${esc(clase)}" alt="" data-foto="${esc(p.foto)}" data-carpeta="${esc(CARPETA_ROPA)}">`
    : icoSeguro(tipoDeLaPrenda(p).icono, { tam: 20 });

export const puestas = (n: number): string => cuantos(n, 'puesta', 'puestas');
export const queEs = (p: Prenda): string =>
  [tipoDeLaPrenda(p).nombre, p.color && nombreColor(p.color)].filter(Boolean).join(' · ');

export const botonPonerse = (piezas: readonly Prenda[], clase = ''): Html =>
  boton('Me lo pongo', toque('me-lo-pongo', { id: piezas.map(({ id }) => id).join() }), {
    clase,
    de: piezas.map(({ nombre }) => nombre).join(', '),
  });

export const filaPrenda = (p: Prenda, detalle: string, fin: Html | false = false, clase = ''): Html =>
  fila(esc(p.nombre), {
    tap: toque('ver-prenda', { id: p.id }),
    guia: imagenDe(p),
    detalle: esc(detalle),
    fin,
    clase,
  });

export const ESTRELLA: Html = ico('estrella', { tam: 18, lleno: true });

/** In the sheet where it is edited. */
export const fotoDeLaHoja = (p: Prenda): Html =>
  html`
    <div class="acciones">
      ${p.foto && hayFotos() && imagenDe(p, 'foto')}
      ${boton(p.foto ? 'Cambiar la foto' : 'Añadir una foto', toque('foto-prenda', { id: p.id }), { clase: 'suave' })}
    </div>
  `;
