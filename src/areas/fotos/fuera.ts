// The photograph of a meal eaten out. It waits in `V` until the meal is noted.

import {
  $,
  botonIcono,
  type Ctx,
  guardar,
  invalidar,
  pon,
  recordar,
  S,
  soltarFichero,
  tirarFichero,
  toast,
  toque,
  V,
} from '../../cascara';
import { esc } from '../../nucleo/formato';
import { ficheroDeFoto } from '../../nucleo/fotos';
import { type Html, html, NADA } from '../../nucleo/html';
import type { HuecoId } from '../../nucleo/tipos/comida';
import { hazFoto } from './camara';
import { cargarFotos, hayFotos } from './cargar';

const CARPETA_FUERA = 'fuera';
const clave = (iso: string, h: string): string => `${iso}:${h}`;
const pendiente = (iso: string, h: string): string =>
  V.fotoFuera?.k === clave(iso, h) ? V.fotoFuera.nombre : '';

/** Nothing but `V` names it, so no undo can ask for its file. */
export const olvidarFotoFuera = () => {
  const nombre = V.fotoFuera?.nombre;
  V.fotoFuera = null;
  if (nombre) tirarFichero(`${CARPETA_FUERA}/${nombre}`);
};
export const borrarFotoFuera = (nombre: string | undefined) => {
  if (nombre) soltarFichero(`${CARPETA_FUERA}/${nombre}`);
};

export function pintaFotoFuera(iso: string, h: HuecoId): Html {
  const nombre = pendiente(iso, h) || ficheroDeFoto(S.plan[iso]?.[h]?.foto);
  if (!nombre || !hayFotos()) return NADA;
  return html`
    <figure class="con-quitar">
      <img
        class="foto portada"
        alt="Lo que comiste"
        data-foto="${esc(nombre)}"
        data-carpeta="${esc(CARPETA_FUERA)}"
      >
      ${botonIcono('cerrar', 'Quitar la foto', toque('quitar-foto-fuera', { iso, h }))}
    </figure>
  `;
}

/** What was typed in the sheet stays: only the photograph's own place is painted. */
function repinta(iso: string, h: HuecoId) {
  const sitio = $('#fuera-foto');
  if (sitio?.dataset.de !== clave(iso, h)) return;
  pon(sitio, pintaFotoFuera(iso, h));
  void cargarFotos(sitio);
}

export async function fotoDeFuera(iso: string, h: HuecoId) {
  const nombre = await hazFoto(CARPETA_FUERA, `${iso}-${h}`, 'foto-fuera');
  if (!nombre) return;
  olvidarFotoFuera();
  V.fotoFuera = { k: clave(iso, h), nombre };
  repinta(iso, h);
}

export function quitarFotoFuera({ iso = '', h: cual = '' }: Ctx) {
  const h = cual as HuecoId;
  const apuntada = S.plan[iso]?.[h]?.foto;
  if (pendiente(iso, h)) olvidarFotoFuera();
  else if (apuntada) {
    const paso = recordar('quitar la foto de lo que comiste fuera', ['plan'], ['hoy', 'comida']);
    paso.alDeshacer = () => repinta(iso, h);
    delete S.plan[iso]?.[h]?.foto;
    borrarFotoFuera(ficheroDeFoto(apuntada));
    guardar();
    invalidar('hoy', 'comida');
    toast('Quitada', { conDeshacer: paso });
  }
  repinta(iso, h);
}
