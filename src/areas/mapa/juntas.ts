// The screens that hold several areas behind a strip of their own: plants and animals, and the home.

import { hayCasa, modulo, pantallaConSubtabs, type Subtab, V } from '../../cascara';
import { hayBote, renderBote, renderCasaHogar, renderElMes } from '../hogar/servicios';
import { renderMascotas } from '../mascotas/servicios';
import { renderPlantas } from '../plantas/servicios';

const SUBTABS_SERES: Readonly<Record<'plantas' | 'animales', Subtab>> = {
  plantas: {
    clave: 'plantas',
    etiqueta: 'Plantas',
    caja: 'plantas-cuerpo',
    pinta: renderPlantas,
  },
  animales: {
    clave: 'animales',
    etiqueta: 'Animales',
    caja: 'mascotas-cuerpo',
    pinta: renderMascotas,
  },
};
const SUBTABS_HOGAR: Readonly<Record<'casa' | 'bote' | 'mes', Subtab>> = {
  casa: {
    clave: 'casa',
    etiqueta: 'La casa',
    caja: 'casa-cuerpo',
    pinta: renderCasaHogar,
  },
  bote: { clave: 'bote', etiqueta: 'El bote', caja: 'bote-cuerpo', pinta: renderBote },
  mes: { clave: 'mes', etiqueta: 'El mes', caja: 'mes-cuerpo', pinta: renderElMes },
};

export function renderSeres() {
  const { plantas, animales } = SUBTABS_SERES;
  const permitidas = [...(modulo('plantas') ? [plantas] : []), ...(modulo('mascotas') ? [animales] : [])];
  V.seresTab = pantallaConSubtabs({
    pantalla: 'mod-seres',
    nombre: 'Plantas y animales',
    tabsId: 'seres-tabs',
    todas: [plantas, animales],
    permitidas,
    elegida: V.seresTab,
  });
}

export function renderHogarTodo() {
  const { casa, bote, mes } = SUBTABS_HOGAR;
  V.hogarTab = pantallaConSubtabs({
    pantalla: 'mod-hogar',
    nombre: 'La casa',
    tabsId: 'hogar-tabs',
    todas: [casa, bote, mes],
    permitidas: [casa, ...(hayBote() ? [bote] : []), mes],
    elegida: V.hogarTab,
    porDefecto: hayCasa() ? 'casa' : 'mes',
  });
}
