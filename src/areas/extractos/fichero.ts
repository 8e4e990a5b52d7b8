// From a chosen file to its text. Nothing of it leaves the device.

import { leer } from '../../nucleo/documentos/extracto';
import { diasCuadrados } from '../../nucleo/documentos/extracto/cuadrado';
import { esListadoTarjeta, leerListadoTarjeta } from '../../nucleo/documentos/extracto_tarjeta';
import { claseDeFichero, textoDeBytes } from '../../nucleo/ficheros/letras';
import { textoDePdf } from '../../nucleo/ficheros/pdf';
import { aTabulado, leerXlsx } from '../../nucleo/ficheros/xlsx';
import { anotar } from '../../nucleo/registro';
import { esDeCuenta } from '../finanzas/servicios';
import { tieneLector } from './reconocer';
import type { DeTarjeta } from './vista';

/** By type and by extension; any bytes at all come last, for files that lost theirs on the way to the phone. */
export const ACEPTA_DOCS = [
  'application/pdf',
  '.pdf',
  'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet',
  '.xlsx',
  'application/vnd.ms-excel',
  '.xls',
  'text/csv',
  '.csv',
  'text/plain',
  '.txt',
  'application/octet-stream',
].join(',');

/** A year of statements takes less than a tenth. */
const TOPE = 64 * 1024 * 1024;

export interface Abierto {
  texto: string;
  /** The card listing of a workbook: it may stand on any of its sheets. */
  tj: DeTarjeta['tj'] | null;
  /** Why there is no text. */
  aviso?: string | null;
}
const sinTexto = (aviso: string): Abierto => ({ texto: '', tj: null, aviso });

async function abreExcel(bytes: Uint8Array): Promise<Abierto> {
  const { hojas, aviso } = await leerXlsx(bytes);
  for (const { filas } of hojas) {
    const tj = esListadoTarjeta(filas) ? leerListadoTarjeta(filas) : null;
    if (!tj?.movimientos.length) continue;
    const { movimientos, cuenta } = leer(aTabulado(filas));
    // An account may tell no balance, but it does tell its number, or of a salary. What pays a card may be printed with a
    // minus.
    if (!(cuenta && !tj.contrato) && !esDeCuenta(movimientos)) return { texto: '', tj };
  }
  return { texto: aTabulado(hojas.flatMap(hoja => hoja.filas)), tj: null, aviso };
}

/**
 * Whether a statement that adds up was drawn row by row: as it is seen, the lines of a concept may stand above and below
 * its day, among those of other rows. Which of two days counts is seen better.
 */
function vaPorFilas(dibujado: string, visto: string): boolean {
  const [dibujados, vistos] = [diasCuadrados(dibujado), diasCuadrados(visto)];
  return dibujados.length > vistos.length || (vistos.length > 0 && `${dibujados}` === `${vistos}`);
}

export async function leerUnFichero(f: File): Promise<Abierto> {
  if (f.size > TOPE) return sinTexto('pesa demasiado para ser un documento del banco');
  const bytes = new Uint8Array(await f.arrayBuffer());
  switch (claseDeFichero(bytes)) {
    case 'pdf': {
      const { texto, aviso } = await textoDePdf(bytes);
      if (aviso) return sinTexto(aviso);
      if (tieneLector(texto)) return { texto, tj: null };
      const { texto: visto } = await textoDePdf(bytes, { comoSeVe: true });
      return { texto: vaPorFilas(texto, visto) ? texto : visto, tj: null };
    }
    case 'xlsx':
      return abreExcel(bytes);
    case 'xls':
      return sinTexto('es un Excel antiguo: ábrelo y guárdalo como .xlsx o CSV');
    case 'otro':
      return sinTexto('no es un PDF, ni un Excel, ni un texto');
    default:
      return { texto: deTablaWeb(textoDeBytes(bytes)), tj: null };
  }
}

/** Some banks hand out a web page and call it an Excel. */
function deTablaWeb(texto: string): string {
  if (!/<table[\s>]/i.test(texto)) return texto;
  const filas = new DOMParser()
    .parseFromString(texto, 'text/html')
    .querySelectorAll<HTMLTableRowElement>('tr:not(:has(table))');
  return aTabulado(Array.from(filas, fila => Array.from(fila.cells, celda => celda.textContent.trim())));
}

/** The same, for one that may do anything: a failure is a reason too. */
export const abrirFichero = (f: File): Promise<Abierto> =>
  leerUnFichero(f)
    .then(abierto =>
      abierto.texto.trim() || abierto.tj
        ? abierto
        : { ...abierto, texto: '', aviso: abierto.aviso || 'está vacío o no he sacado texto' },
    )
    .catch(error => {
      anotar('leer-fichero', error, f.name);
      return sinTexto('no he podido abrirlo');
    });

export interface Abiertos {
  texto: string;
  /** One line for each file that gave nothing. */
  fallos: string[];
  tarjetas: DeTarjeta[];
}
export async function leerFicheros(lista: readonly File[]): Promise<Abiertos> {
  const textos: string[] = [];
  const fallos: string[] = [];
  const tarjetas: DeTarjeta[] = [];
  for (const fichero of lista) {
    const { texto, tj, aviso } = await abrirFichero(fichero);
    if (tj) tarjetas.push({ tj, fichero });
    else if (texto) textos.push(texto);
    else fallos.push(`${fichero.name}: ${aviso}`);
  }
  return { texto: textos.join('\n'), fallos, tarjetas };
}
