// Where the strings of a page stand. A form may draw its headings first and its figures last, or the other way
// round: only their places tell which go together.

type Matriz = readonly [a: number, b: number, c: number, d: number, e: number, f: number];

const IDENTIDAD: Matriz = [1, 0, 0, 1, 0, 0];
const desplaza = (x: number, y: number): Matriz => [1, 0, 0, 1, x, y];

/** The first matrix within the second. */
const por = ([a, b, c, d, e, f]: Matriz, [A, B, C, D, E, F]: Matriz): Matriz => [
  a * A + b * C,
  a * B + b * D,
  c * A + d * C,
  c * B + d * D,
  e * A + f * C + E,
  e * B + f * D + F,
];

const aMatriz = (numeros: readonly number[]): Matriz =>
  numeros.length >= 6 ? (numeros.slice(-6) as unknown as Matriz) : IDENTIDAD;

interface Trozo {
  texto: string;
  /** What its letters take, in thousandths of their height. */
  deLetras: number;
  /** Along its own direction, and across it: a note up the margin is no part of the lines that it crosses. */
  desde: number;
  hasta: number;
  linea: number;
  alto: number;
  /** In steps of ten degrees: a stamp across the page is on none of its lines. */
  giro: number;
}

/** Nobody nests more; a broken file may. */
const HONDO = 100;

/** In points. Narrow enough for no cell to reach into the place of the next. */
const COLUMNA = 2.5;
const ANCHO = 1000;
const ES_CIFRA = /^[-+]?\d[\d.]*,\d/;
const ACABA_IMPORTE = /,\d\d$/;

/** Of the height of a letter: how far apart two pieces of a word may be, two words of a cell, and two of one line. */
const MISMA_PALABRA = 0.12;
const MISMA_CELDA = 0.9;
const MISMA_LINEA = 0.35;

export class Pluma {
  private pagina = IDENTIDAD;
  private guardadas: ReturnType<Pluma['estado']>[] = [];
  private texto = IDENTIDAD;
  private linea = IDENTIDAD;
  private trozos: Trozo[] = [];
  private cuerpo = 1;
  private interlinea = 0;
  private trasLetra = 0;
  private trasBlanco = 0;
  /** How much narrower the letters are drawn. */
  private estrecho = 1;
  /** How far above its line a note's mark is drawn. */
  private alza = 0;

  /** What the page can put aside and take up again. */
  private estado() {
    const { pagina, cuerpo, interlinea, trasLetra, trasBlanco, estrecho, alza } = this;
    return { pagina, cuerpo, interlinea, trasLetra, trasBlanco, estrecho, alza };
  }

  /** What an operator does, by the numbers before it; most say nothing of where. */
  opera(operador: string, numeros: readonly number[] = []) {
    const [x = 0, y = 0] = numeros.slice(-2);
    const ultimo = numeros.at(-1) ?? 0;
    switch (operador) {
      case 'q':
        if (this.guardadas.length < HONDO) this.guardadas.push(this.estado());
        break;
      case 'Q':
        Object.assign(this, this.guardadas.pop());
        break;
      case 'cm':
        this.pagina = por(aMatriz(numeros), this.pagina);
        break;
      case 'Tf':
        this.cuerpo = ultimo || this.cuerpo;
        break;
      case 'Tc':
        this.trasLetra = ultimo;
        break;
      case 'Tw':
        this.trasBlanco = ultimo;
        break;
      case 'Tz':
        this.estrecho = (ultimo || 100) / 100;
        break;
      case 'Ts':
        this.alza = ultimo;
        break;
      case 'TL':
        this.interlinea = ultimo;
        break;
      case 'BT':
        this.empieza(IDENTIDAD);
        break;
      case 'Tm':
        this.empieza(aMatriz(numeros));
        break;
      case 'TD':
        this.interlinea = -y;
        this.empieza(por(desplaza(x, y), this.linea));
        break;
      case 'Td':
        this.empieza(por(desplaza(x, y), this.linea));
        break;
      case 'T*':
        this.empieza(por(desplaza(0, -this.interlinea), this.linea));
    }
  }

  private empieza(linea: Matriz) {
    this.linea = linea;
    this.texto = linea;
  }

  private avanza(milesimas: number) {
    const x = (milesimas / 1000) * this.cuerpo * this.estrecho;
    const [a, b, c, d, e, f] = this.texto;
    this.texto = [a, b, c, d, e + x * a, f + x * b];
  }

  /** Shows a string, `atras` thousandths of a letter nearer to the one before. */
  escribe(texto: string, deLetras: number, atras = 0) {
    if (atras) this.avanza(-atras);
    const aparte = this.trasLetra * texto.length + this.trasBlanco * (texto.split(' ').length - 1);
    const ancho = deLetras + (aparte / this.cuerpo) * 1000;
    const letra: Matriz = [this.cuerpo * this.estrecho, 0, 0, this.cuerpo, 0, this.alza];
    const [a, b, c, d, e, f] = por(letra, por(this.texto, this.pagina));
    const largo = Math.hypot(a, b) || 1;
    const [ux, uy] = [a / largo, b / largo];
    const desde = e * ux + f * uy;
    this.trozos.push({
      texto,
      deLetras,
      desde,
      hasta: desde + (ancho / 1000) * largo,
      linea: e * uy - f * ux,
      alto: Math.hypot(c, d),
      giro: (Math.round((Math.atan2(uy, ux) * 18) / Math.PI) + 36) % 36,
    });
    this.avanza(ancho);
  }

  /** The last string was to be shown a line further down. */
  baja() {
    const ultimo = this.trozos.pop();
    this.opera('T*');
    if (ultimo) this.escribe(ultimo.texto, ultimo.deLetras);
  }

  /** The lines from the top, each with blanks up to where its cells stand. */
  hoja(): string {
    const enOrden = this.trozos
      .filter(t => t.texto.trim())
      .sort((s, t) => s.giro - t.giro || s.linea - t.linea);
    const lineas: Trozo[][] = [];
    // What runs leftwards or down the page has its places below zero.
    const margenes = Array<number>(36).fill(0);
    for (const trozo of enOrden) {
      if (trozo.giro && trozo.desde < margenes[trozo.giro]!) margenes[trozo.giro] = trozo.desde;
      const [primero] = lineas.at(-1) ?? [];
      const juntos =
        primero?.giro === trozo.giro &&
        trozo.linea - primero.linea < MISMA_LINEA * Math.min(primero.alto, trozo.alto);
      if (juntos) lineas.at(-1)!.push(trozo);
      else lineas.push([trozo]);
    }
    return lineas.map(linea => enColumnas(linea, margenes[linea[0]!.giro]!)).join('\n');
  }
}

function enColumnas(linea: Trozo[], margen: number): string {
  const celdas: Pick<Trozo, 'texto' | 'desde' | 'hasta'>[] = [];
  let anterior: Trozo | undefined;
  for (const trozo of linea.sort((s, t) => s.desde - t.desde)) {
    const { texto, desde, hasta, alto } = trozo;
    // What is to look bold may be written twice, a hair apart.
    if (anterior?.texto === texto && desde - anterior.desde < MISMA_PALABRA * alto) continue;
    const celda = celdas.at(-1);
    const hueco = celda && (desde - celda.hasta) / alto;
    // Of a font that does not say its widths, two amounts may seem to touch.
    const importes = ES_CIFRA.test(texto) && ACABA_IMPORTE.test(anterior?.texto ?? '');
    if (!celda || hueco! >= MISMA_CELDA || importes) celdas.push({ texto, desde, hasta });
    else {
      celda.texto += (hueco! >= MISMA_PALABRA ? ' ' : '') + texto;
      celda.hasta = Math.max(celda.hasta, hasta);
    }
    anterior = trozo;
  }
  // Figures stand one above the other by their ends.
  return celdas.reduce((escrita, { texto, desde, hasta }) => {
    const columna = ES_CIFRA.test(texto)
      ? (hasta - margen) / COLUMNA - texto.length
      : (desde - margen) / COLUMNA;
    return (escrita && `${escrita}  `).padEnd(Math.min(ANCHO, Math.round(columna))) + texto;
  }, '');
}
