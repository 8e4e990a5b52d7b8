// The small part of Markdown in which answers are written.

import { type Html, marcado } from '../html';

/** Over text that is escaped already: whatever the model writes, it puts no element of its own into the page. */
const enLinea = (escapado: Html): string =>
  escapado
    .replace(/\*\*(.+?)\*\*/g, '<b>$1</b>')
    .replace(/__(.+?)__/g, '<b>$1</b>')
    .replace(/(^|[^*\w])\*([^*]+)\*(?!\w)/g, '$1<i>$2</i>')
    .replace(/`([^`]+)`/g, '<code>$1</code>');

const LISTAS = [
  ['ul', /^[-*•]\s+(.+)$/],
  ['ol', /^\d+[.)]\s+(.+)$/],
] as const;

export function aHtml(texto: string, escapa: (texto: string) => Html): Html {
  let [salida, abierta] = ['', ''];
  const pasaA = (lista: string) => {
    if (lista === abierta) return;
    salida += (abierta && `</${abierta}>`) + (lista && `<${lista}>`);
    abierta = lista;
  };
  for (const linea of texto
    .replaceAll('\r', '')
    .split('\n')
    .map(una => una.trim())) {
    const [lista, punto] = LISTAS.flatMap(([etiqueta, forma]) => {
      const contenido = forma.exec(linea)?.[1];
      return contenido ? [etiqueta, contenido] : [];
    });
    pasaA(lista ?? '');
    if (punto) salida += `<li>${enLinea(escapa(punto))}</li>`;
    else if (linea) {
      const titulo = /^#{1,6}\s+(.+)$/.exec(linea)?.[1];
      salida += titulo ? `<p><b>${enLinea(escapa(titulo))}</b></p>` : `<p>${enLinea(escapa(linea))}</p>`;
    }
  }
  pasaA('');
  return marcado(salida);
}
