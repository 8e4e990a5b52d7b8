import { configurarHuecos } from '../nucleo/comida/huecos';
import { refrescarProductos } from './catalogo';
import { vaciarMemo } from './memo';
import { S } from './mundo';
import type { Clave } from './pila';
import { vecinos } from './vecinos';

/** What the own-product index and the composed task list are computed from; the profile switches the pets. */
const CON_INDICE: readonly Clave[] = [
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
 * Brings everything that is computed from the document in line with it. Call it after undoing (with the
 * keys that came back) and whenever the document was replaced or merged (without any).
 */
export function rehacerDerivados(claves?: readonly Clave[]) {
  const toca = (...unas: Clave[]) => !claves || unas.some(clave => claves.includes(clave));
  vaciarMemo();
  if (toca('perfil')) configurarHuecos(S.perfil?.huecos);
  if (toca('fuera')) vecinos.ajustarZona?.({ repintar: false });
  if (toca(...CON_INDICE)) {
    refrescarProductos();
    vecinos.refrescarTareas?.();
  }
}
