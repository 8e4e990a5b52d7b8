// Small PDFs for the tests, and what is read from them: the units must agree in Node and in the browser, whose
// decompressors do not.

import { deflateRawSync, deflateSync } from 'node:zlib';

type Parte = string | Uint8Array;

export const bytesDe = (...partes: Parte[]): Uint8Array =>
  new Uint8Array(Buffer.concat(partes.map(parte => Buffer.from(parte as string, 'latin1'))));

export const pdf = (...objetos: Parte[]): Uint8Array => bytesDe('%PDF-1.7\n', ...objetos, '\n%%EOF');

interface Opciones {
  /** Between the data and "endstream". */
  cola?: string;
  largo?: string | number;
}

export const flujo = (
  numero: number,
  cabecera: string,
  datos: Parte,
  { cola = '\n', largo = datos.length }: Opciones = {},
): Uint8Array =>
  bytesDe(
    `${numero} 0 obj\n<<${cabecera} /Length ${largo}>>\nstream\r\n`,
    datos,
    `${cola}endstream\nendobj\n`,
  );

export const objeto = (numero: number, texto: string): string => `${numero} 0 obj\n${texto}\nendobj\n`;

const pagina = (numero: number, contenidos: string, resto = '') =>
  objeto(numero, `<< /Type /Page /Parent 1 0 R ${resto} /Contents ${contenidos} >>`);

const linea = (texto: string) => `BT 72 700 Td (${texto}) Tj ET`;
const zlib = (texto: string) => new Uint8Array(deflateSync(texto));
const FLATE = '/Filter /FlateDecode';

/** A stream whose checksum ends in the byte given: it must not be taken for the blank behind it. */
function acabadoEn(byte: number, texto: string): Uint8Array {
  for (let relleno = ''; ; relleno += '\t') {
    const datos = zlib(linea(texto) + relleno);
    if (datos.at(-1) === byte) return datos;
  }
}

const hexa = (datos: Uint8Array) => `${Buffer.from(datos).toString('hex')}>`;

const MAPA = `begincmap 1 begincodespacerange <0000> <FFFF> endcodespacerange
  2 beginbfchar <0003> <0020> <0010> <00660069> endbfchar
  1 beginbfrange <0020> <0029> <0061> endbfrange
  1 beginbfrange <0058> <0059> [<00D1> <20AC>] endbfrange endcmap`;

function flujoDeObjetos(numero: number, objetos: [number, string][]): Uint8Array {
  let posicion = 0;
  const indice = objetos.map(([n, texto]) => {
    const par = `${n} ${posicion}`;
    posicion += texto.length + 1;
    return par;
  });
  const cabecera = `${indice.join(' ')} `;
  return flujo(
    numero,
    `/Type /ObjStm /N ${objetos.length} /First ${cabecera.length} ${FLATE}`,
    zlib(cabecera + objetos.map(([, texto]) => texto).join(' ')),
  );
}

/** [what it is, the file, its text, the pages read] */
export const MUESTRAS: [string, Uint8Array, string, number][] = [
  [
    'lines by their height',
    pdf(
      pagina(2, '3 0 R'),
      flujo(
        3,
        '',
        `/P <</MCID 0 /E (no)>> BDC BT /F1 9 Tf 1 0 0 1 72 700 Tm (Saldo \\(\\101\\) (hoy) ) Tj
        0 -1 Td [(12) -250 (,50)] TJ 0 -14 Td <BF636F6D6F3F> Tj 0 -.5 Td (\\200) Tj T* (!) Tj
        (fin) ' (otra) Tj ET BT (celda) Tj ET`,
      ),
    ),
    'Saldo (A) (hoy) 12,50\n¿como?€!fin\notra\ncelda',
    1,
  ],
  [
    'compressed streams, whatever stands before "endstream"',
    pdf(
      pagina(2, '12 0 R'),
      flujo(12, FLATE, zlib(linea('segunda')), { cola: ' \r\n', largo: '99 0 R' }),
      pagina(4, '8 0 R'),
      flujo(8, FLATE, acabadoEn(10, 'primera'), { cola: '\r\n' }),
      pagina(5, '13 0 R'),
      flujo(13, FLATE, acabadoEn(32, 'tercera'), { cola: '' }),
      pagina(6, '14 0 R'),
      pagina(7, '15 0 R'),
      flujo(15, FLATE, acabadoEn(10, 'cuarta'), { largo: '99 0 R' }),
      flujo(14, '/Filter [/AHx /Fl]', hexa(new Uint8Array(deflateRawSync(linea('en crudo'))))),
    ),
    'primera\nsegunda\ntercera\nen crudo\ncuarta',
    5,
  ],
  [
    'packed objects and two-byte glyphs',
    pdf(
      flujoDeObjetos(9, [
        [3, '<< /Type /Page /Resources 4 0 R /Contents 7 0 R /First 1 >>'],
        [4, '<< /Font 5 0 R >>'],
        [5, '<< /F1 6 0 R /F2 10 0 R >>'],
        [6, '<< /Type /Font /ToUnicode 8 0 R >>'],
      ]),
      flujo(8, FLATE, zlib(MAPA)),
      flujo(7, FLATE, zlib('BT /F1 9 Tf <0020002100030010> Tj /F2 9 Tf <0058 0059 FFFF 0020 00> Tj ET')),
    ),
    'ab fiÑ€a',
    1,
  ],
  [
    'fonts with half a map or none, and letters as large below zero as above',
    pdf(
      pagina(2, '3 0 R', '/Resources <</Font <</F1 4 0 R /F2 5 0 R /F3 6 0 R>>>>'),
      objeto(4, '<</Type /Font /Subtype /TrueType /ToUnicode 7 0 R>>'),
      objeto(5, '<</Type /Font /Subtype /Type1>>'),
      objeto(6, '<</Type /Font /Subtype /Type0 /ToUnicode 8 0 R>>'),
      flujo(
        7,
        '',
        'begincodespacerange <0000> <FFFF> endcodespacerange beginbfchar <02> <00660069> endbfchar',
      ),
      flujo(8, '', 'begincodespacerange <0000> <FFFF> endcodespacerange beginbfchar <0102> <2022> endbfchar'),
      flujo(3, '', 'BT /F3 -9 Tf <0102> Tj /F1 9 Tf (\\002n 12,50) Tj /F2 -9 Tf ( \\200) Tj ET'),
    ),
    '•fin 12,50 €',
    1,
  ],
  [
    'pages in the order of their tree, with the forms that they draw',
    pdf(
      objeto(1, '<</Type /Catalog /Pages 2 0 R>>'),
      objeto(2, '<</Type /Pages /Kids [20 0 R 10 0 R]>>'),
      pagina(10, '11 0 R', '/Resources <</XObject <</Fm0 12 0 R>>>>'),
      flujo(11, '', `${linea('segunda')} q /Fm0 Do Q BI /W 1 /H 1 ID (mancha) Tj EI ${linea('fin')}`),
      flujo(12, '/Subtype /Form /Resources <</XObject <</Fm0 12 0 R>>>>', `${linea('dentro')} /Fm0 Do`),
      pagina(20, '21 0 R'),
      flujo(21, '', linea('primera')),
      // Taken out of the document, one of them with the content of the page in its place.
      pagina(5, '21 0 R'),
      pagina(30, '31 0 R'),
      flujo(31, '', linea('borrada')),
    ),
    'primera\nsegunda\ndentro\ndentro\ndentro\ndentro\nfin',
    2,
  ],
  [
    'a page with the fonts of the branch that it hangs from',
    pdf(
      objeto(1, '<</Type /Pages /Resources <</Font <</F1 4 0 R>>>>>>'),
      pagina(2, '3 0 R'),
      flujo(3, '', 'BT /F1 9 Tf <0020002100220010> Tj ET'),
      objeto(4, '<</Type /Font /ToUnicode 8 0 R>>'),
      flujo(8, FLATE, zlib(MAPA)),
    ),
    'abcfi',
    1,
  ],
  [
    'letters drawn one by one',
    pdf(
      pagina(2, '3 0 R'),
      flujo(
        3,
        '',
        Array.from('Nómina y', (letra, i) => `BT /F1 9 Tf 1 0 0 1 ${5 * i} 700 Tm (${letra}) Tj ET`).join(
          '\n',
        ),
      ),
    ),
    'Nómina y',
    1,
  ],
  [
    'a page in several streams, read once',
    pdf(
      pagina(2, '[3 0 R 4 0 R]'),
      flujo(3, '', 'BT 72 700 Td (uno) Tj'),
      flujo(4, '', '0 -14 Td (dos) Tj ET'),
      pagina(5, '6 0 R'),
      objeto(6, '[7 0 R]'),
      flujo(7, '', linea('tres')),
      pagina(8, '[3 0 R 9 0 R]'),
      flujo(9, '', linea('sello')),
    ),
    'uno\ndos\ntres\nsello',
    3,
  ],
  [
    'text streams without any page, none taken by the object before it',
    pdf(
      objeto(2, '<< /Producer (x) >>'),
      flujo(3, '', linea('vieja')),
      flujo(3, '', linea('suelta')),
      flujo(4, '/Subtype /Image', linea('foto')),
    ),
    'suelta',
    1,
  ],
];
