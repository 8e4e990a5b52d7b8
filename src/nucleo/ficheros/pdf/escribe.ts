// Writes a PDF: pages in millimetres from their upper left corner, text, rectangles, rules and photographs.

import { enBytes, helvetica, type Letra, leerLetra } from './letra';

const MM = 72 / 25.4;
const n = (valor: number): string => String(Math.round(valor * 100) / 100 + 0);

export interface FuentesPdf {
  normal?: Uint8Array | null;
  media?: Uint8Array | null;
}
export type NombreFuente = keyof FuentesPdf;
/** Red, green and blue from 0 to 255. */
export type ColorPdf = readonly [number, number, number];

export interface Estilo {
  fuente?: NombreFuente;
  /** In points. */
  cuerpo?: number;
  color?: ColorPdf;
  alinea?: 'izquierda' | 'centro' | 'derecha';
}

interface Objeto {
  cabeza: string;
  datos?: Uint8Array;
}

const latin1 = (texto: string): Uint8Array => Uint8Array.from(texto, letra => letra.charCodeAt(0));

async function comprime(datos: Uint8Array): Promise<Uint8Array | null> {
  if (typeof CompressionStream !== 'function') return null;
  const salida = new Blob([datos as Uint8Array<ArrayBuffer>])
    .stream()
    .pipeThrough(new CompressionStream('deflate'));
  return new Uint8Array(await new Response(salida).arrayBuffer());
}

/** Size and channels of a JPEG; null for anything else. */
export function medidasJpeg(bytes: Uint8Array): { ancho: number; alto: number; canales: number } | null {
  if (bytes[0] !== 0xff || bytes[1] !== 0xd8) return null;
  for (let i = 2; i + 9 < bytes.length; ) {
    if (bytes[i] !== 0xff) return null;
    const marca = bytes[i + 1]!;
    const par = (k: number) => (bytes[i + k]! << 8) | bytes[i + k + 1]!;
    // Padding, then the headers of a frame, which leave out tables and arithmetic conditioning.
    if (marca === 0xff) i++;
    else if (marca >= 0xc0 && marca <= 0xcf && ![0xc4, 0xc8, 0xcc].includes(marca))
      return { alto: par(5), ancho: par(7), canales: bytes[i + 9]! };
    else i += 2 + par(2);
  }
  return null;
}

export class EscritorPdf {
  private readonly letras: Record<NombreFuente, Letra>;
  private readonly paginas: string[][] = [];
  private readonly fotos: { bytes: Uint8Array; ancho: number; alto: number; canales: number }[] = [];
  private actual = -1;

  /** Without a font file that can be read, the viewer's Helvetica serves. */
  constructor(
    private readonly ancho: number,
    private readonly alto: number,
    { normal, media }: FuentesPdf = {},
  ) {
    const lee = (fichero: Uint8Array | null | undefined): Letra => {
      try {
        return fichero ? leerLetra(fichero) : helvetica;
      } catch {
        return helvetica;
      }
    };
    this.letras = { normal: lee(normal), media: lee(media) };
  }

  get cuantas(): number {
    return this.paginas.length;
  }
  nuevaPagina() {
    this.paginas.push([]);
    this.actual = this.paginas.length - 1;
  }
  /** Back to a page, to write more on it. */
  irAPagina(i: number) {
    if (this.paginas[i]) this.actual = i;
  }

  private pinta(orden: string) {
    if (this.actual < 0) this.nuevaPagina();
    this.paginas[this.actual]!.push(orden);
  }

  /** Width of a text in millimetres. */
  mide(texto: string, { fuente = 'normal', cuerpo = 10 }: Estilo = {}): number {
    const letra = this.letras[fuente];
    return (
      (enBytes(texto, letra).reduce((total, byte) => total + letra.anchos[byte]!, 0) * cuerpo) / 1000 / MM
    );
  }

  /** Lines of a text that fit a width, broken at blanks, but none before «€», and inside a word too long for a line. */
  parte(texto: string, ancho: number, estilo: Estilo = {}): string[] {
    const lineas: string[] = [];
    // An emoji on its own leaves nothing, not even its blank.
    const seVe = (palabra: string) => enBytes(palabra, this.letras[estilo.fuente ?? 'normal']).length > 0;
    for (const parrafo of texto.split(/\r?\n/)) {
      let linea = '';
      for (let palabra of parrafo.split(/[^\S\u00a0]+(?!€)/).filter(seVe)) {
        const junta = linea ? `${linea} ${palabra}` : palabra;
        if (this.mide(junta, estilo) <= ancho) {
          linea = junta;
          continue;
        }
        if (linea) lineas.push(linea);
        while (this.mide(palabra, estilo) > ancho) {
          const letras = [...palabra];
          let caben = 1;
          while (caben < letras.length && this.mide(letras.slice(0, caben + 1).join(''), estilo) <= ancho)
            caben++;
          lineas.push(letras.slice(0, caben).join(''));
          palabra = letras.slice(caben).join('');
        }
        linea = palabra;
      }
      lineas.push(linea);
    }
    return lineas;
  }

  /** One line of text, with its baseline at `y`. */
  texto(x: number, y: number, texto: string, estilo: Estilo = {}) {
    const { fuente = 'normal', cuerpo = 10, color = [0, 0, 0], alinea = 'izquierda' } = estilo;
    const sobra = alinea === 'izquierda' ? 0 : this.mide(texto, estilo) / (alinea === 'centro' ? 2 : 1);
    const bytes = enBytes(texto, this.letras[fuente]).map(byte => byte.toString(16).padStart(2, '0'));
    const donde = `${n((x - sobra) * MM)} ${n((this.alto - y) * MM)} Td`;
    this.pinta(`BT /${fuente} ${n(cuerpo)} Tf ${this.tono(color)} rg ${donde} <${bytes.join('')}> Tj ET`);
  }

  private tono = (color: ColorPdf): string => color.map(parte => n(parte / 255)).join(' ');

  rectangulo(x: number, y: number, ancho: number, alto: number, color: ColorPdf) {
    const medidas = [x, this.alto - y - alto, ancho, alto].map(lado => n(lado * MM)).join(' ');
    this.pinta(`${this.tono(color)} rg ${medidas} re f`);
  }

  linea(x1: number, y1: number, x2: number, y2: number, grosor = 0.2, color: ColorPdf = [0, 0, 0]) {
    const punto = (x: number, y: number) => `${n(x * MM)} ${n((this.alto - y) * MM)}`;
    this.pinta(`${n(grosor * MM)} w ${this.tono(color)} RG ${punto(x1, y1)} m ${punto(x2, y2)} l S`);
  }

  /** Puts a JPEG as it is; false when the bytes are no JPEG. */
  foto(bytes: Uint8Array, x: number, y: number, ancho: number, alto: number): boolean {
    const medidas = medidasJpeg(bytes);
    if (!medidas) return false;
    let i = this.fotos.findIndex(foto => foto.bytes === bytes);
    if (i < 0) i = this.fotos.push({ bytes, ...medidas }) - 1;
    const caja = `${n(ancho * MM)} 0 0 ${n(alto * MM)} ${n(x * MM)} ${n((this.alto - y - alto) * MM)}`;
    this.pinta(`q ${caja} cm /F${i} Do Q`);
    return true;
  }

  async bytes(titulo = ''): Promise<Uint8Array> {
    const objetos: Objeto[] = [];
    const anade = (cabeza: string, datos?: Uint8Array): number => objetos.push({ cabeza, datos });
    const chorro = async (datos: Uint8Array, mas = ''): Promise<number> => {
      const menor = await comprime(datos);
      const filtro = menor ? ' /Filter /FlateDecode' : '';
      return anade(`<< /Length ${(menor ?? datos).length}${filtro}${mas} >>`, menor ?? datos);
    };

    const catalogo = anade('<< /Type /Catalog /Pages 2 0 R >>');
    anade('');
    const info = anade(`<< /Title <feff${[...titulo].map(enUtf16).join('')}> /Producer (Olva) >>`);
    const fuentes: string[] = [];
    for (const [nombre, letra] of Object.entries(this.letras))
      fuentes.push(`/${nombre} ${await this.ponLetra(letra, anade, chorro)} 0 R`);
    const fotos = this.fotos.map(({ bytes, ancho, alto, canales }, i) => {
      const colores = canales === 1 ? 'Gray' : canales === 4 ? 'CMYK' : 'RGB';
      const medidas = `/Width ${ancho} /Height ${alto} /ColorSpace /Device${colores} /BitsPerComponent 8`;
      // Four-channel photographs are stored inverted.
      const inversa = canales === 4 ? ' /Decode [1 0 1 0 1 0 1 0]' : '';
      const cabeza = `<< /Type /XObject /Subtype /Image ${medidas}${inversa} /Filter /DCTDecode /Length ${bytes.length} >>`;
      return `/F${i} ${anade(cabeza, bytes)} 0 R`;
    });
    const recursos = anade(`<< /Font << ${fuentes.join(' ')} >> /XObject << ${fotos.join(' ')} >> >>`);
    const hojas: number[] = [];
    for (const ordenes of this.paginas) {
      const contenido = await chorro(latin1(ordenes.join('\n')));
      hojas.push(
        anade(`<< /Type /Page /Parent 2 0 R /Resources ${recursos} 0 R /Contents ${contenido} 0 R >>`),
      );
    }
    const caja = `[0 0 ${n(this.ancho * MM)} ${n(this.alto * MM)}]`;
    const referencias = hojas.map(hoja => `${hoja} 0 R`).join(' ');
    objetos[1]!.cabeza = `<< /Type /Pages /MediaBox ${caja} /Count ${hojas.length} /Kids [${referencias}] >>`;
    return monta(objetos, `/Root ${catalogo} 0 R /Info ${info} 0 R`);
  }

  private async ponLetra(
    { anchos, fichero, descriptor }: Letra,
    anade: (cabeza: string) => number,
    chorro: (datos: Uint8Array, mas: string) => Promise<number>,
  ): Promise<number> {
    if (!fichero)
      return anade('<< /Type /Font /Subtype /Type1 /BaseFont /Helvetica /Encoding /WinAnsiEncoding >>');
    const datos = await chorro(fichero, ` /Length1 ${fichero.length}`);
    const nombre = `/Olva${datos}`;
    const numeroDescriptor = anade(
      `<< /Type /FontDescriptor /FontName ${nombre} ${descriptor} /FontFile2 ${datos} 0 R >>`,
    );
    return anade(
      `<< /Type /Font /Subtype /TrueType /BaseFont ${nombre} /Encoding /WinAnsiEncoding /FontDescriptor ${numeroDescriptor} 0 R /FirstChar 32 /LastChar 255 /Widths [${anchos.slice(32).join(' ')}] >>`,
    );
  }
}

const enUtf16 = (letra: string): string =>
  Array.from({ length: letra.length }, (_, i) => letra.charCodeAt(i).toString(16).padStart(4, '0')).join('');

/** The objects one after the other, with the table that says where each begins. */
function monta(objetos: readonly Objeto[], cola: string): Uint8Array {
  const piezas: Uint8Array[] = [];
  let total = 0;
  const pon = (pieza: Uint8Array) => {
    piezas.push(pieza);
    total += pieza.length;
  };
  pon(latin1('%PDF-1.4\n%\xe2\xe3\xcf\xd3\n'));
  const sitios = objetos.map(({ cabeza, datos }, i) => {
    const aqui = total;
    pon(latin1(`${i + 1} 0 obj\n${cabeza}\n`));
    if (datos) {
      pon(latin1('stream\n'));
      pon(datos);
      pon(latin1('\nendstream\n'));
    }
    pon(latin1('endobj\n'));
    return `${String(aqui).padStart(10, '0')} 00000 n \n`;
  });
  const tabla = total;
  const cuantos = objetos.length + 1;
  pon(
    latin1(
      `xref\n0 ${cuantos}\n0000000000 65535 f \n${sitios.join('')}trailer\n<< /Size ${cuantos} ${cola} >>\nstartxref\n${tabla}\n%%EOF\n`,
    ),
  );
  const salida = new Uint8Array(total);
  let i = 0;
  for (const pieza of piezas) {
    salida.set(pieza, i);
    i += pieza.length;
  }
  return salida;
}
