// Just enough XML for workbooks: walks the tags in order, whatever prefix they carry.

export interface Etiquetas {
  /** Moves on to the next tag; false at the end of the text, or at a tag that never closes. */
  siguiente(): boolean;
  /** Without its prefix. */
  nombre: string;
  /** A closing tag: </x> */
  cierra: boolean;
  /** <x/> */
  vacia: boolean;
  /** Where the tag begins. */
  inicio: number;
  /** What follows the tag. */
  fin: number;
  /** Raw, references and all. */
  atributo(nombre: string): string | null;
}

/** Up to here they all are blanks. */
const BLANCO = 32;
const EXCLAMACION = 33;
const COMILLAS = 34;
const APOSTROFO = 39;
const BARRA = 47;
const DOS_PUNTOS = 58;
const IGUAL = 61;
const MAYOR = 62;
const INTERROGACION = 63;

/** What is no element: comments, CDATA, the declaration. */
const AJENOS: [string, string][] = [
  ['<!--', '-->'],
  ['<![CDATA[', ']]>'],
  ['<!', '>'],
  ['<?', '?>'],
];

export function etiquetas(xml: string): Etiquetas {
  let atributos = 0;

  const e: Etiquetas = {
    nombre: '',
    cierra: false,
    vacia: false,
    inicio: 0,
    fin: 0,

    siguiente() {
      for (;;) {
        const i = xml.indexOf('<', e.fin);
        if (i < 0) return false;
        const c = xml.charCodeAt(i + 1);
        if (c !== EXCLAMACION && c !== INTERROGACION) return lee(i);
        const ajeno = AJENOS.find(([abre]) => xml.startsWith(abre, i))!;
        const cierre = xml.indexOf(ajeno[1], i + ajeno[0].length);
        if (cierre < 0) return false;
        e.fin = cierre + ajeno[1].length;
      }
    },

    atributo(nombre) {
      let i = atributos;
      while (i < e.fin) {
        while (xml.charCodeAt(i) <= BLANCO) i++;
        const desde = i;
        for (let c = xml.charCodeAt(i); c > BLANCO && c !== IGUAL && c !== MAYOR; c = xml.charCodeAt(i)) i++;
        const hasta = i;
        while (i < e.fin && xml.charCodeAt(i) !== COMILLAS && xml.charCodeAt(i) !== APOSTROFO) i++;
        if (i >= e.fin) return null;
        const cierre = xml.indexOf(xml[i]!, i + 1);
        if (cierre < 0) return null;
        if (hasta - desde === nombre.length && xml.startsWith(nombre, desde)) return xml.slice(i + 1, cierre);
        i = cierre + 1;
      }
      return null;
    },
  };

  function lee(i: number): boolean {
    e.inicio = i;
    e.cierra = xml.charCodeAt(i + 1) === BARRA;
    let desde = i + (e.cierra ? 2 : 1);
    let j = desde;
    for (let c = xml.charCodeAt(j); c > BLANCO && c !== MAYOR && c !== BARRA; c = xml.charCodeAt(++j))
      if (c === DOS_PUNTOS) desde = j + 1;
    e.nombre = xml.slice(desde, j);
    atributos = j;
    // A value between quotes may hold a ">".
    for (;;) {
      const c = xml.charCodeAt(j);
      if (c === MAYOR) break;
      if (Number.isNaN(c)) return false;
      if (c === COMILLAS || c === APOSTROFO) {
        j = xml.indexOf(xml[j]!, j + 1);
        if (j < 0) return false;
      }
      j++;
    }
    e.vacia = xml.charCodeAt(j - 1) === BARRA;
    e.fin = j + 1;
    return true;
  }

  return e;
}
