// The text of a long document, made a little at a time: whole, it would keep the next tap waiting.

import { pocoAPoco } from '../nucleo/respiro';

/** How many entries of a list go at once. */
const TANDA = 1000;

/** The pieces of what `JSON.stringify` writes. The large lists of a document stand two levels deep. */
export function* trozosDe(valor: unknown, hondo = 2): Generator<string> {
  if (Array.isArray(valor) && valor.length > TANDA) {
    for (let i = 0; i < valor.length; i += TANDA)
      yield (i ? ',' : '[') + JSON.stringify(valor.slice(i, i + TANDA)).slice(1, -1);
    yield ']';
  } else if (hondo && typeof valor === 'object' && valor && !Array.isArray(valor)) {
    let antes = '{';
    for (const [clave, suyo] of Object.entries(valor)) {
      if (suyo === undefined) continue;
      yield `${antes}${JSON.stringify(clave)}:`;
      yield* trozosDe(suyo, hondo - 1);
      antes = ',';
    }
    yield antes === '{' ? '{}' : '}';
  } else yield JSON.stringify(valor);
}

function* unTexto(valor: object): Generator<unknown, string> {
  let texto = '';
  for (const trozo of trozosDe(valor)) {
    texto += trozo;
    yield;
  }
  return texto;
}

/** Null as soon as `vale` says that what it tells is out of date. */
export const textoConCalma = (valor: object, vale: () => boolean): Promise<string | null> =>
  pocoAPoco(unTexto(valor), vale);
