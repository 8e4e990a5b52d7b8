// The screens that hold several areas behind a strip of their own: plants and animals, and the house.

import { $, AUN_NO, marcarDesbordes, modulo, type Pantalla, pon, subtabs, V, vecinos } from '../../cascara';
import { anotar } from '../../nucleo/registro';
import { hayBote } from './destinos';

interface Subtab {
  clave: string;
  etiqueta: string;
  /** The area keeps painting into its own container. */
  caja: string;
  pinta: () => void;
}

const SUBTABS_SERES: Readonly<Record<'plantas' | 'animales', Subtab>> = {
  plantas: {
    clave: 'plantas',
    etiqueta: 'Plantas',
    caja: 'plantas-cuerpo',
    pinta: () => vecinos.renderPlantas?.(),
  },
  animales: {
    clave: 'animales',
    etiqueta: 'Animales',
    caja: 'mascotas-cuerpo',
    pinta: () => vecinos.renderMascotas?.(),
  },
};
const SUBTABS_HOGAR: Readonly<Record<'casa' | 'bote' | 'mes', Subtab>> = {
  casa: {
    clave: 'casa',
    etiqueta: 'La casa',
    caja: 'casa-cuerpo',
    pinta: () => vecinos.renderCasaHogar?.(),
  },
  bote: { clave: 'bote', etiqueta: 'El bote', caja: 'bote-cuerpo', pinta: () => vecinos.renderBote?.() },
  mes: { clave: 'mes', etiqueta: 'El mes', caja: 'mes-cuerpo', pinta: () => vecinos.renderElMes?.() },
};

function pantallaConSubtabs(
  pantalla: Pantalla,
  tira: string,
  todas: readonly Subtab[],
  permitidas: readonly Subtab[],
  enV: 'seresTab' | 'hogarTab',
  defecto: string,
) {
  const elegida =
    permitidas.find(({ clave }) => clave === V[enV]) ?? permitidas.find(({ clave }) => clave === defecto);
  if (!elegida) return;
  V[enV] = elegida.clave;
  const pares = permitidas.map(({ clave, etiqueta }) => [clave, etiqueta] as const);
  if (!pon(tira, subtabs(`${tira}-seg`, pares, elegida.clave))) return;
  for (const { caja } of todas) {
    const sitio = document.getElementById(caja);
    if (sitio) sitio.hidden = caja !== elegida.caja;
  }
  try {
    elegida.pinta();
    const sitio = document.getElementById(elegida.caja);
    if (!sitio?.childElementCount) pon(sitio, AUN_NO);
  } catch (error) {
    anotar(`${pantalla}:${elegida.clave}`, error);
  }
  marcarDesbordes($(`#${pantalla}`) ?? undefined);
}

export function renderSeres() {
  const { plantas, animales } = SUBTABS_SERES;
  const permitidas = [...(modulo('plantas') ? [plantas] : []), ...(modulo('mascotas') ? [animales] : [])];
  pantallaConSubtabs(
    'mod-seres',
    'seres-tabs',
    [plantas, animales],
    permitidas,
    'seresTab',
    permitidas[0]?.clave ?? '',
  );
}

export function renderHogarTodo() {
  const { casa, bote, mes } = SUBTABS_HOGAR;
  pantallaConSubtabs(
    'mod-hogar',
    'hogar-tabs',
    [casa, bote, mes],
    [casa, ...(hayBote() ? [bote] : []), mes],
    'hogarTab',
    vecinos.hayCasa?.() ? 'casa' : 'mes',
  );
}
