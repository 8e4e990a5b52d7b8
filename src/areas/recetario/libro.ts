// The recipe book: every recipe in one list, with a search inside a filter.

import {
  $,
  $$,
  botonAnadir,
  chip,
  fila,
  marcar,
  pon,
  producto,
  recetas,
  S,
  toque,
  V,
  vacio,
} from '../../cascara';
import { ico } from '../../iconos';
import { enSuDia } from '../../nucleo/cocina/sesion';
import { iconoDePlato } from '../../nucleo/comida/clase';
import { nuncaSalieron } from '../../nucleo/comida/planificador';
import { hoyISO } from '../../nucleo/fechas';
import { cuantos, esc, num, sinTildes } from '../../nucleo/formato';
import { type Html, html, NADA, une } from '../../nucleo/html';
import { porRacion } from '../../nucleo/similitud';
import type { Receta } from '../../nucleo/tipos/comida';
import { cubreDespensa, urgeGastar } from '../despensa/servicios';
import { cargarFotos } from '../fotos/servicios';
import { fotoReceta } from './fotos';

interface Filtro {
  id: string;
  nombre: string;
  /** The test of a recipe, made afresh for each painting. */
  deja: () => (plato: Receta) => boolean;
}
const deCarne = (carne: Receta['carne']) => () => (plato: Receta) => plato.carne === carne;

const FILTROS: readonly Filtro[] = [
  { id: 'todas', nombre: 'Todas', deja: () => plato => !plato.base },
  { id: 'rapidas', nombre: 'Hasta 20 min', deja: () => plato => plato.minutos <= 20 && !plato.base },
  { id: 'mias', nombre: 'Mías', deja: () => plato => !!plato.mia },
  { id: 'veg', nombre: 'Sin carne', deja: deCarne('veg') },
  { id: 'pescado', nombre: 'Pescado', deja: deCarne('pescado') },
  { id: 'blanca', nombre: 'Pollo y cerdo', deja: deCarne('blanca') },
  { id: 'roja', nombre: 'Carne roja', deja: deCarne('roja') },
  { id: 'base', nombre: 'Bases', deja: () => plato => !!plato.base },
  { id: 'desayuno', nombre: 'Desayunos', deja: () => plato => plato.momento.includes('desayuno') },
  { id: 'hay', nombre: 'Con lo que hay', deja: cubreDespensa },
  {
    id: 'caduca',
    nombre: 'Gasta lo que caduca',
    deja: () => {
      const urge = urgeGastar();
      return plato => plato.ingredientes.some(({ p }) => Object.hasOwn(urge, p));
    },
  },
  { id: 'ademas', nombre: 'Acompañamientos', deja: () => plato => !!plato.componente },
  {
    id: 'nunca',
    nombre: 'Nunca salen',
    deja: () => {
      const nunca = new Set(nuncaSalieron(recetas(), S.plan, hoyISO()));
      return plato => nunca.has(plato.id) && !S.gustos[plato.id]?.no;
    },
  },
];
const [TODAS] = FILTROS as [Filtro, ...Filtro[]];

export const libroFijo = html`
  ${botonAnadir('Añadir una receta mía', toque('nueva-receta'))}
  <div class="busca">
    ${ico('lupa', { tam: 20 })}
    <input
      type="search"
      id="busca-receta"
      autocomplete="off"
      placeholder="Buscar receta o ingrediente"
      aria-label="Buscar receta o ingrediente"
    >
    <span class="solo-lector" id="recetas-dicen" role="status"></span>
  </div>
  <div class="strip" id="filtros-receta" role="group" aria-label="Qué recetas">
    ${FILTROS.map(({ id, nombre }) => chip(esc(nombre), html`data-filtro="${esc(id)}"`))}
  </div>
  <div id="recetas"></div>
`;

export function fichaReceta(plato: Receta): Html {
  const { id, nombre, minutos, raciones = 1, base, mia } = plato;
  const { kcal, prot } = porRacion(plato);
  const datos = [
    html`${ico('reloj', { tam: 13 })}${num(minutos)} min`,
    html`${num(prot)} g prot.`,
    html`${num(kcal)} kcal`,
    raciones > 1 && html`${num(raciones)} raciones`,
  ];
  const favorita =
    S.gustos[id]?.fav &&
    html` <span class="favorita" role="img" aria-label="Favorita">${ico('estrella', { tam: 15, lleno: true })}</span>`;
  return fila(html`${esc(nombre)}${favorita}`, {
    tap: toque('ver-receta', { id }),
    guia:
      fotoReceta(plato, 'foto mini') ||
      html`<span class="foto mini">${ico(iconoDePlato(plato), { tam: 24 })}</span>`,
    detalle: html`
      ${une(datos, esc(' · '))}
      ${base && html` <span class="pill">${esc(enSuDia('base del domingo', S.sesion?.dia))}</span>`}
      ${mia && html` <span class="pill verde">mía</span>`}
    `,
  });
}

const ayudaNunca = (n: number): Html =>
  html`
    <p class="hint">
      ${esc(
        n === 1 ? 'Esta receta no ha salido' : `Estas ${n} recetas no han salido`,
      )} en el plan en el último año. Abre una y toca «No repetir» si sobra —se esconde, no se borra— o ponla un día a mano.
    </p>
  `;

function sinNada(filtro: Filtro, pasaron: number): Html {
  if (!pasaron) return vacio('lupa', 'Nada con ese filtro');
  if (filtro === TODAS) return vacio('lupa', 'Nada con eso', esc('Prueba con el nombre de un ingrediente.'));
  return vacio(
    'lupa',
    `Nada con «${V.busca.trim()}» en ${filtro.nombre.toLowerCase()}`,
    esc('Prueba en «Todas».'),
  );
}

export function renderRecetario() {
  const filtro = FILTROS.find(({ id }) => id === V.filtro) ?? TODAS;
  marcar($$('#filtros-receta [data-filtro]'), boton => boton.dataset.filtro === filtro.id);
  const buscado = sinTildes(V.busca).trim();
  const tiene = (texto: string) => sinTildes(texto).includes(buscado);
  const filtradas = recetas().filter(filtro.deja());
  const halladas = buscado
    ? filtradas.filter(
        ({ nombre, etiquetas, ingredientes }) =>
          tiene(nombre) || etiquetas?.some(tiene) || ingredientes.some(({ p }) => tiene(producto(p).nombre)),
      )
    : filtradas;
  // Who does not see the dishes hears how many there are.
  pon('recetas-dicen', esc(cuantos(halladas.length, 'receta', 'recetas')));
  const caja = pon(
    'recetas',
    halladas.length
      ? html`
        ${filtro.id === 'nunca' ? ayudaNunca(halladas.length) : NADA}
        <div class="lista platos columnas ancha">${halladas.map(fichaReceta)}</div>
      `
      : sinNada(filtro, filtradas.length),
  );
  void cargarFotos(caja);
}

export function elegirFiltro(filtro: string) {
  V.filtro = filtro;
  renderRecetario();
}

export function buscarReceta({ value }: HTMLInputElement) {
  V.busca = value;
  renderRecetario();
}

/** Shows the book with a search, whatever filter was on. */
export function buscarEnRecetario(texto: string) {
  V.busca = texto;
  const campo = $<HTMLInputElement>('#busca-receta');
  if (campo) campo.value = texto;
  elegirFiltro(TODAS.id);
}
