// The page of a PDF as it is seen: blanks part its cells, and the headings above a figure say what it is.

import { esSaldo } from './celdas';
import { buscaCabecera, ES_DE_FUERA, esDebe, esHaber } from './columnas';
import { centsDe, esDia, esMonto } from './filas';

export interface Celda {
  texto: string;
  desde: number;
  hasta: number;
}
/** Two blanks or more part them. */
export const celdasDe = (linea: string): Celda[] =>
  [...linea.matchAll(/\S+(?: \S+)*/g)].map(({ 0: texto, index }) => ({
    texto,
    desde: index,
    hasta: index + texto.length,
  }));

/** "12,00-" and "12,00 D" have theirs. */
const sinSigno = (texto: string): boolean => esMonto(texto) && /^\d.*[\d€R]$/i.test(texto);

const aparte = (a: Celda, b: Celda): number => Math.max(0, a.desde - b.hasta, b.desde - a.hasta);
const laDeEncima = (cifra: Celda, titulos: readonly Celda[]): string =>
  [...titulos].sort(
    (a, b) =>
      aparte(a, cifra) - aparte(b, cifra) ||
      Math.abs(a.hasta - cifra.hasta) - Math.abs(b.hasta - cifra.hasta),
  )[0]?.texto ?? '';

/** No page is as wide; there are files whose lines are endless. */
const LARGA = 3000;

/**
 * What stands under "Cargos" went, and what stands under "Abonos" came. What is in other money is left out, as are the
 * currency by itself and, of several days in a row, all but that of the movement.
 */
export function conTitulos(texto: string): string {
  let titulos: Celda[] = [];
  const escribe = (linea: string): string => {
    const celdas = linea.includes('  ') && linea.length < LARGA ? celdasDe(linea) : [];
    // What is owed at first stands under "Cargos" too.
    if (!celdas.length || esSaldo(celdas[0]!.texto)) return linea;
    const conCifras = celdas.some(celda => esMonto(celda.texto));
    if (!conCifras && buscaCabecera([celdas.map(celda => celda.texto)]) === 0) titulos = celdas;
    if (!conCifras) return linea;

    const dias = celdas.filter(celda => esDia(celda.texto));
    const suDia = dias.find(dia => !/valor/i.test(laDeEncima(dia, titulos))) ?? dias[0];
    return celdas.reduce((escrita, celda) => {
      const { texto, desde, hasta } = celda;
      const titulo = sinSigno(texto) ? laDeEncima(celda, titulos) : '';
      if (texto === 'EUR' || ES_DE_FUERA.test(titulo) || (dias.includes(celda) && celda !== suDia))
        return escrita.slice(0, desde) + ' '.repeat(hasta - desde) + escrita.slice(hasta);
      const signo = esDebe(titulo) ? '-' : esHaber(titulo) ? '+' : '';
      return signo && centsDe(texto) ? escrita.slice(0, desde - 1) + signo + escrita.slice(desde) : escrita;
    }, linea);
  };
  return texto.split('\n').map(escribe).join('\n');
}

/** What is under a label may begin, or end, a little beside it. */
const CERCA = 8;

/** What stands in the cells of a label, in the next one, or below them. */
export function* loQueDice(texto: string, etiqueta: RegExp, valor: RegExp): Generator<string> {
  const lineas = texto.split('\n').map(celdasDe);
  for (const [i, celdas] of lineas.entries())
    for (const [j, celda] of celdas.entries()) {
      // What a row says is of its own.
      if (!etiqueta.test(celda.texto) || esDia(celdas[0]!.texto)) continue;
      const debajo = lineas
        .slice(i + 1, i + 5)
        .flatMap(otras => otras.filter(otra => aparte(otra, celda) < CERCA));
      for (const otra of [celda, ...celdas.slice(j + 1, j + 2), ...debajo]) {
        const dicho = valor.exec(otra.texto)?.[0];
        if (dicho) yield dicho;
      }
    }
}
