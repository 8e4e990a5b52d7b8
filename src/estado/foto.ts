import { esMapa, esObjeto, type Mapa } from '../nucleo/mapa';

/**
 * A copy of a part of the document that shares with an older one whatever is still as it was there: it takes a fraction
 * of the time and the room of its text. Nobody may change it.
 */
export function fotoDe(valor: unknown, vieja?: unknown): unknown {
  if (!esObjeto(valor)) return valor;
  if (Array.isArray(valor)) return deLista(valor, Array.isArray(vieja) ? vieja : []);
  return deMapa(valor, esMapa(vieja) ? vieja : {});
}

function deLista(valor: readonly unknown[], antes: readonly unknown[]) {
  // Made only once something differs; the same below.
  let nueva: unknown[] | undefined;
  for (const [i, uno] of valor.entries()) {
    const suya = fotoDe(uno, antes[i]);
    if (suya !== antes[i]) nueva ??= antes.slice(0, i);
    nueva?.push(suya);
  }
  return nueva ?? (valor.length === antes.length ? antes : antes.slice(0, valor.length));
}

function deMapa(valor: Mapa, antes: Mapa) {
  let nueva: Mapa | undefined;
  let cuantas = 0;
  for (const clave in valor) {
    const suya = fotoDe(valor[clave], antes[clave]);
    const igual = suya === antes[clave] && (suya !== undefined || clave in antes);
    if (!nueva && !igual) {
      nueva = { ...valor };
      for (const previa of Object.keys(valor).slice(0, cuantas)) nueva[previa] = antes[previa];
    }
    if (nueva && suya !== valor[clave]) nueva[clave] = suya;
    cuantas++;
  }
  if (nueva) return nueva;
  if (cuantas === Object.keys(antes).length) return antes;
  return Object.fromEntries(Object.keys(valor).map(clave => [clave, antes[clave]]));
}
