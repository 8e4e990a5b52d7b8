type Mapa = Record<string, unknown>;

const esObjeto = (x: unknown): x is object => typeof x === 'object' && x !== null;

/**
 * A copy of a part of the document that shares with an older one whatever is still as it was there: it takes a fraction
 * of the time and the room of its text. Nobody may change it.
 */
export function fotoDe(valor: unknown, vieja?: unknown): unknown {
  if (!esObjeto(valor)) return valor;
  if (Array.isArray(valor)) {
    const antes: readonly unknown[] = Array.isArray(vieja) ? vieja : [];
    const lista = valor.map((uno, i) => fotoDe(uno, antes[i]));
    return lista.length === antes.length && lista.every((uno, i) => uno === antes[i]) ? antes : lista;
  }
  const antes = (esObjeto(vieja) && !Array.isArray(vieja) ? vieja : {}) as Mapa;
  const copia: Mapa = { ...valor };
  let iguales = 0;
  for (const clave in copia) {
    if (esObjeto(copia[clave])) copia[clave] = fotoDe(copia[clave], antes[clave]);
    if (clave in antes && copia[clave] === antes[clave]) iguales++;
  }
  return iguales === Object.keys(copia).length && iguales === Object.keys(antes).length ? antes : copia;
}
