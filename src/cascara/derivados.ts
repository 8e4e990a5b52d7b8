import { configurarHuecos } from '../nucleo/comida/huecos';
import { refrescarProductos } from './catalogo';
import { vaciarMemo } from './memo';
import { llega } from './momentos';
import { S } from './mundo';
import type { Clave } from './pila';
import { vecinos } from './vecinos';

/** What the own-product index and the composed task list are computed from; the profile switches the pets. */
const CLAVES_CON_INDICE: readonly Clave[] = [
  'perfil',
  'prodProp',
  'tareasProp',
  'tareasAjustes',
  'mascotas',
  'tareas',
  'frec',
  'cadenasProp',
  'plantas',
];

/**
 * Brings everything that is computed from the document in line with it. Call it with the keys that came back or were
 * changed for another area, and without any whenever the document was replaced or merged.
 */
export function rehacerDerivados(claves?: readonly Clave[]) {
  const toca = (...fuentes: Clave[]) => !claves || fuentes.some(clave => claves.includes(clave));
  vaciarMemo();
  if (toca('perfil')) configurarHuecos(S.perfil?.huecos);
  if (toca('fuera')) vecinos.ajustarZona?.({ repintar: false });
  if (toca(...CLAVES_CON_INDICE)) {
    refrescarProductos();
    vecinos.refrescarTareas?.();
  }
  llega('alRehacer');
}
