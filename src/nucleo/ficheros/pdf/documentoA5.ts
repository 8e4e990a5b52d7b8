// An A5 document that is read like a book: a cover, text that flows from page to page, numbers at the foot.

import { type ColorPdf, EscritorPdf, type Estilo, type FuentesPdf, medidasJpeg } from './escribe';

/** In millimetres: width, height and margin of the page. */
export const CUAD = { W: 148, H: 210, M: 14 } as const;
const { W, H, M } = CUAD;
const ANCHO_TEXTO = W - 2 * M;
/** The tallest photograph. */
const ALTO_FOTO = 92;

export const SALVIA: ColorPdf = [106, 127, 99];
export const TERRA: ColorPdf = [181, 106, 74];
export const TINTA: ColorPdf = [31, 29, 27];
export const GRIS: ColorPdf = [122, 116, 108];
const HUESO: ColorPdf = [250, 247, 242];
const RAYA: ColorPdf = [220, 214, 204];

/** Plain dashes, quotes and dots. */
export const limpioPDF = (valor: unknown): string =>
  String(valor ?? '')
    .replace(/[–—]/g, '-')
    .replace(/[“”]/g, '"')
    .replace(/[‘’]/g, "'")
    .replace(/…/g, '...');

export interface Parrafo extends Pick<Estilo, 'fuente' | 'cuerpo' | 'color'> {
  /** From one line to the next, and above the first, in millimetres. */
  paso?: number;
  antes?: number;
}

export class DocumentoA5 {
  readonly pdf: EscritorPdf;
  /** Where the next thing goes. */
  y = 0;

  constructor(fuentes?: FuentesPdf) {
    this.pdf = new EscritorPdf(W, H, fuentes);
  }

  nueva() {
    this.pdf.nuevaPagina();
    this.y = M + 4;
  }
  /** Turns the page unless so much room is left. */
  sitio(alto: number) {
    if (this.y + alto > H - 16) this.nueva();
  }

  parrafo(texto: unknown, { paso = 5, antes = 0, color = TINTA, ...letra }: Parrafo = {}) {
    const estilo = { color, ...letra };
    this.y += antes;
    for (const linea of this.pdf.parte(limpioPDF(texto), ANCHO_TEXTO, estilo)) {
      this.sitio(paso);
      this.pdf.texto(M, this.y, linea, estilo);
      this.y += paso;
    }
  }

  /** `pie` is as many lines as it needs, the last one always at the same height. */
  portada(titulo: string, cuerpo: number, lineas: readonly string[], pie: string) {
    this.nueva();
    this.pdf.rectangulo(-1, -1, W + 2, H + 2, SALVIA);
    this.pdf.rectangulo(M, 52, ANCHO_TEXTO * 0.3, 2.2, TERRA);
    this.pdf.texto(M, 84, titulo, { fuente: 'media', cuerpo, color: HUESO });
    lineas.forEach((linea, i) => {
      this.pdf.texto(M, 98 + 7 * i, limpioPDF(linea), { cuerpo: 11, color: HUESO });
    });
    const estilo = { cuerpo: 9.5, color: HUESO };
    const lineasDelPie = this.pdf.parte(limpioPDF(pie), ANCHO_TEXTO, estilo);
    lineasDelPie.forEach((linea, i) => {
      this.pdf.texto(M, H - M - 4 - 5 * (lineasDelPie.length - 1 - i), linea, estilo);
    });
  }

  /** A part that begins its own page, under a rule. */
  mes(titulo: string) {
    this.nueva();
    this.pdf.texto(M, this.y + 6, limpioPDF(titulo), { fuente: 'media', cuerpo: 16, color: SALVIA });
    this.pdf.linea(M, this.y + 9.5, W - M, this.y + 9.5, 0.3, RAYA);
    this.y += 20;
  }

  /** The same, under a short bar. */
  titulo(texto: string) {
    this.nueva();
    this.pdf.rectangulo(M, this.y - 4, ANCHO_TEXTO * 0.22, 1.6, TERRA);
    this.parrafo(texto, { fuente: 'media', cuerpo: 18, paso: 8, antes: 6 });
    this.y += 2;
  }

  /** As wide as the text, unless it is too tall for that. Anything but a JPEG is left out. */
  foto(jpeg: Uint8Array) {
    const medidas = medidasJpeg(jpeg);
    if (!medidas?.ancho || !medidas.alto) return;
    const ratio = medidas.alto / medidas.ancho;
    const alto = Math.min(ANCHO_TEXTO * ratio, ALTO_FOTO);
    this.sitio(alto + 4);
    this.pdf.foto(jpeg, M, this.y, alto / ratio, alto);
    this.y += alto + 4;
  }

  /** Numbers all pages but the cover, once nothing more comes, and gives the document. */
  async termina(titulo: string): Promise<Blob> {
    for (let i = 1; i < this.pdf.cuantas; i++) {
      this.pdf.irAPagina(i);
      this.pdf.texto(W / 2, H - 8, String(i), { cuerpo: 8, color: GRIS, alinea: 'centro' });
    }
    const bytes = await this.pdf.bytes(titulo);
    return new Blob([bytes as Uint8Array<ArrayBuffer>], { type: 'application/pdf' });
  }
}
