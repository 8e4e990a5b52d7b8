// The text of one content stream. Each cell of a table is drawn by itself and no line break is written anywhere:
// a new line is a new height.

import { leeCadena, sinCerrar } from './cadenas';
import { anchoDe, aTexto, type MapaGlifos } from './glifos';
import type { Pluma } from './pluma';

export type Fuentes = ReadonlyMap<string, MapaGlifos>;

/** Heights closer than this are one line. */
const MISMA_LINEA = 1.5;

/** The position after the ">>" that closes the "<<" at `i`. */
export function finDeDiccionario(texto: string, i: number): number {
  let hondo = 0;
  const marcas = /<<|>>/g;
  marcas.lastIndex = i;
  for (let marca = marcas.exec(texto); marca; marca = marcas.exec(texto)) {
    hondo += marca[0] === '<<' ? 1 : -1;
    if (hondo === 0) return marcas.lastIndex;
  }
  return texto.length;
}

const numerosDe = (texto: string): number[] => (texto.match(/-?(?:\d+\.?\d*|\.\d+)/g) ?? []).map(Number);

/**
 * The lines of a content stream, joined by line feeds. `dibuja` gives those of a form that it draws; `pluma` is told
 * where each string stands.
 */
export function lineasDe(
  texto: string,
  fuentes: Fuentes = new Map(),
  dibuja: (nombre: string) => string = () => '',
  pluma?: Pluma,
): string {
  const lineas: string[] = [];
  let linea = '';
  /** Where its last string begins in it, and where that one ends in the stream. */
  let ultima = 0;
  let finCadena = 0;
  let y: number | null = null;
  /** How far down the next line is, in units of the text. */
  let interlinea = 0;
  /** How high such a unit is, until its block of text ends. */
  let escala = 1;
  let glifos: MapaGlifos | null = null;
  let noCierra: ((i: number) => boolean) | null = null;
  const ultimoCierre = texto.lastIndexOf('>');
  const finDeImagen = /\sEI(?=\s)/g;
  let acabanImagenes = true;

  const acaba = () => {
    const limpia = linea.trim();
    if (limpia) lineas.push(limpia);
    linea = '';
  };

  const baja = (unidades: number) => {
    const cuanto = unidades * escala;
    if (Math.abs(cuanto) > MISMA_LINEA) acaba();
    if (y !== null) y -= cuanto;
  };

  /** What an operator that moves the pen does, by the numbers before it. */
  const mueve = (operador: string, antes: string) => {
    if (operador === 'T*') return baja(interlinea);
    const numeros = numerosDe(antes);
    const ultimo = numeros.at(-1)!;
    if (operador === 'Tm' && numeros.length >= 6) {
      if (y !== null && Math.abs(ultimo - y) > MISMA_LINEA) acaba();
      y = ultimo;
      escala = Math.abs(numeros.at(-3)!) || 1;
    } else if (numeros.length >= 2) {
      if (operador === 'TD') interlinea = -ultimo;
      if (y === null) y = ultimo;
      else baja(-ultimo);
    }
  };

  /** Each of these does what begins at `i`, and says where the next thing begins. */
  const cadena = (i: number): number => {
    if (texto.startsWith('<<', i)) return finDeDiccionario(texto, i);
    const abre = texto[i] === '(';
    const perdida = abre ? noCierra?.(i) : i > ultimoCierre;
    const leida = perdida ? null : leeCadena(texto, i);
    if (leida) {
      ultima = linea.length;
      // Some fonts call the blank a tab, which would be taken for the border of a cell.
      const escrito = aTexto(leida.bytes, glifos).replaceAll('\t', ' ');
      linea += escrito;
      if (pluma) {
        const atras = /(?:^|\[)\s*(-?[\d.]+)\s*$/.exec(texto.slice(Math.max(finCadena, i - 40), i))?.[1];
        pluma.escribe(escrito, anchoDe(leida.bytes, glifos), Number(atras) || 0);
        finCadena = leida.fin;
      }
      return leida.fin;
    }
    if (abre) noCierra ??= sinCerrar(texto, i);
    return i + 1;
  };

  /** Goes down a line before it shows the string that stands before it. */
  const bajaYMuestra = (i: number): number => {
    const ultimaCadena = linea.slice(ultima);
    linea = linea.slice(0, ultima);
    baja(interlinea);
    pluma?.baja();
    linea += ultimaCadena;
    acaba();
    return i + 1;
  };

  /** Goes past the bytes of a picture. Once none ends any more, looking for it at each would take minutes. */
  const imagen = (i: number): number => {
    if (!acabanImagenes || !/^BI\s\/[\s\S]*?\sID\s/.test(texto.slice(i, i + 400))) return i + 1;
    finDeImagen.lastIndex = i;
    acabanImagenes = finDeImagen.test(texto);
    return acabanImagenes ? finDeImagen.lastIndex : i + 1;
  };

  /** The name of a font may hold the letters of an operator, which would put its strings elsewhere. */
  const vaSuelto = (i: number): boolean => !/\S/.test(texto[i - 1] ?? '');

  const operador = (i: number): number => {
    const cual = texto.slice(i, i + 2);
    // The most frequent of all, and they move nothing.
    if (cual === 'Tj' || cual === 'TJ') return i + 2;
    const antes = (letras: number) => texto.slice(Math.max(0, i - letras), i);
    if (pluma && vaSuelto(i)) pluma.opera(cual, numerosDe(antes(90)));
    switch (cual) {
      case 'BI':
        return imagen(i);
      case 'BT':
      case 'ET':
        acaba();
        escala = 1;
        break;
      case 'Do': {
        const nombre = /\/([^\s/]+)\s+$/.exec(antes(40))?.[1];
        const dibujado = nombre && dibuja(nombre);
        if (dibujado) {
          acaba();
          lineas.push(dibujado);
        }
        break;
      }
      case 'Tf': {
        const fuente = /\/([^\s/]+)\s+[-+]?[\d.]+\s*$/.exec(antes(40))?.[1];
        glifos = (fuente && fuentes.get(fuente)) || glifos;
        break;
      }
      case 'TL':
        interlinea = Number(/(-?[\d.]+)\s+$/.exec(antes(40))?.[1] ?? interlinea);
        break;
      case 'Tm':
      case 'Td':
      case 'TD':
      case 'T*':
        mueve(cual, antes(90));
        break;
      default:
        return i + 1;
    }
    return i + 2;
  };

  /** What turns, scales or moves all that is drawn after it. */
  const marco = (i: number): number => {
    const cual = /^(?:cm|[qQ])(?=\s|$)/.exec(texto.slice(i, i + 3))?.[0];
    if (!cual || !vaSuelto(i)) return i + 1;
    pluma?.opera(cual, numerosDe(texto.slice(Math.max(0, i - 90), i)));
    return i + cual.length;
  };

  for (let i = 0; i < texto.length; ) {
    const c = texto[i]!;
    if (c === '(' || c === '<') i = cadena(i);
    else if (c === "'" || c === '"') i = bajaYMuestra(i);
    else if (c === 'T' || c === 'B' || c === 'E' || c === 'D') i = operador(i);
    else if (pluma && (c === 'q' || c === 'Q' || c === 'c')) i = marco(i);
    else i++;
  }
  acaba();
  return lineas.join('\n');
}
