// The characters that markup writes as references.

const ENTIDADES: Record<string, string> = {
  '&amp;': '&',
  '&lt;': '<',
  '&gt;': '>',
  '&quot;': '"',
  '&apos;': "'",
};

/** Without groups: a text of nothing but references would take ten times the memory. */
const REFERENCIA = /&(?:#\d{1,7}|#x[\da-fA-F]{1,6}|amp|lt|gt|quot|apos);/g;

/** Turns references back into characters. What is no valid reference stays as it is. */
export function deXml(texto: string): string {
  const entero = texto.includes('<![CDATA[') ? texto.replace(/<!\[CDATA\[|\]\]>/g, '') : texto;
  if (!entero.includes('&')) return entero;
  return entero.replace(REFERENCIA, referencia => {
    const entidad = ENTIDADES[referencia];
    if (entidad) return entidad;
    // "&#65;" or "&#x41;": with a zero in front, both are numbers.
    const codigo = Number(`0${referencia.slice(2, -1)}`);
    return codigo <= 0x10ffff ? String.fromCodePoint(codigo) : referencia;
  });
}
