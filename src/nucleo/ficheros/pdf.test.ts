import { deflateSync } from 'node:zlib';
import { expect, test } from 'vitest';
import {
  aTexto,
  deASCII85,
  deASCIIHex,
  descodificar,
  leeCadena,
  leeCMap,
  lineasDe,
  objetosDeObjStm,
  textoDePdf,
} from './pdf';
import { bytesDe, flujo, MUESTRAS, objeto, pdf } from './pdf/muestras';

test.each(MUESTRAS)('%s', async (_, bytes, texto, paginas) => {
  expect(await textoDePdf(bytes)).toEqual({ texto, paginas, aviso: null });
});

test('as it is seen: a form filled in later with other letters, its headings upside down, a note up its margin', async () => {
  const recursos = '/Resources <</Font <</F1 4 0 R /F2 5 0 R /F3 6 0 R>> /XObject <</Fm 8 0 R>>>>';
  const formulario = pdf(
    objeto(2, `<</Type /Page /Contents 3 0 R ${recursos}>>`),
    flujo(
      3,
      '',
      `q 1 0 0 -1 0 800 cm BT /F1 10 Tf 1 0 0 -1 0 100 Tm (CONCEPTO) Tj 75 0 Td (IMPORTE) Tj ET Q
      BT /F1 10 Tf 14 TL 0 686 Td (Sueldo) Tj (Plus) ' T* [(To) 20 (tal) -300 (bruto)] TJ ET
      BT 0 1 -1 0 20 0 Tm (Registro Mercantil) Tj ET /Fm Do`,
    ),
    objeto(4, '<</Type /Font /Subtype /Type1 /BaseFont /Helvetica>>'),
    objeto(5, '<</Type /Font /Subtype /TrueType /FirstChar 44 /Widths 7 0 R>>'),
    objeto(6, '<</Type /Font /Subtype /Type0 /ToUnicode 10 0 R /DescendantFonts [9 0 R]>>'),
    objeto(7, `[${'300 0 300 0 '}${'600 '.repeat(10)}]`),
    flujo(
      8,
      `/Subtype /Form /Matrix [1 0 0 1 70 0] ${recursos}`,
      `BT /F2 10 Tf 11 686 Td (900,00) Tj 6 -14 Td (50,00) Tj ET
      BT /F3 10 Tf 11 658 Td <000100020003000400020002> Tj ET`,
    ),
    objeto(9, '<</DW 600 /W [2 [600 600] 4 4 300]>>'),
    flujo(
      10,
      '',
      'begincodespacerange <0000> <FFFF> endcodespacerange 4 beginbfchar <0001> <0039> <0002> <0030> <0003> <0035> <0004> <002C> endbfchar',
    ),
  );
  expect((await textoDePdf(formulario, { comoSeVe: true })).texto.split('\n')).toEqual([
    'CONCEPTO                      IMPORTE',
    'Sueldo                                  900,00',
    'Plus                                     50,00',
    'Total bruto                             905,00',
    'Registro Mercantil',
  ]);
});

const conTexto = (texto: string) =>
  pdf(objeto(2, '<</Type/Page/Contents 3 0 R>>'), flujo(3, '', `BT ${texto} ET`));
const MIB = 1024 * 1024;

test.each([
  [
    'turned, with a font that is named like an operator',
    `0 -1 1 0 100 700 Tm /F1 10 Tf (Sueldo) Tj 0 -1 1 0 100 600 Tm /ABTC 10 Tf (900,00) Tj
    0 -1 1 0 86 700 Tm (Plus) Tj 0 -1 1 0 86 595 Tm (50,00) Tj`,
    [
      'Sueldo                                        900,00',
      'Plus                                           50,00',
    ],
  ],
  [
    'two amounts that seem to touch, written twice to look bold',
    '/F1 10 Tf (900,00) Tj 1 0 0 1 .4 0 Tm (900,00) Tj 1 0 0 1 29 0 Tm (50,00) Tj',
    ['      900,00     50,00'],
  ],
  [
    'a size that ends with its block, the mark of a note, and a gap before the first string',
    `/F1 10 Tf ET q BT /F1 40 Tf ET Q BT (Total) Tj [-4000 (12,50)] TJ /F1 6 Tf 4 Ts (1) Tj`,
    ['                                    1', 'Total                          12,50'],
  ],
  [
    'a stamp across the page, on none of its lines',
    `/F1 10 Tf 1 0 0 1 0 321 Tm (Total) Tj 370 0 Td (12,50) Tj /F1 60 Tf .77 .64 -.64 .77 100 500 Tm (COPIA) Tj`,
    [`Total${' '.repeat(148)}12,50`, `${' '.repeat(159)}COPIA`],
  ],
])('as it is seen: %s', async (_, texto, lineas) => {
  const visto = await textoDePdf(conTexto(texto), { comoSeVe: true });
  expect(visto.texto.split('\n')).toEqual(lineas);
});

// Looking for the end of each would take minutes.
test('widths that never end are passed over at once', { timeout: 20_000 }, async () => {
  const bytes = pdf(
    objeto(2, '<</Type /Page /Contents 3 0 R /Resources <</Font <</F1 4 0 R>>>>>>'),
    flujo(3, '', 'BT /F1 9 Tf (texto) Tj ET'),
    objeto(4, '<</Subtype /TrueType /Widths 5 0 R>>'),
    flujo(6, '/Type /ObjStm /First 4', `5 0 ${'[1 '.repeat(400_000)}`),
  );
  expect((await textoDePdf(bytes, { comoSeVe: true })).texto).toBe('texto');
});

test.each([
  ['no PDF', bytesDe(' %PDF-1.7'), /^Eso no parece un PDF$/],
  ['a scan', conTexto('/Im0 Do'), /^No he encontrado texto/],
  ['a protected file', pdf('trailer <</Encrypt 9 0 R>>'), /^Este PDF está protegido/],
  ['nothing but amounts', conTexto('(12,50) Tj'), /^He leído el PDF pero/],
])('%s ends in its warning', async (_, bytes, aviso) => {
  expect((await textoDePdf(bytes)).aviso).toMatch(aviso);
});

test('failed attempts have a budget of their own', async () => {
  const roto = new Uint8Array(deflateSync(new Uint8Array(4 * MIB))).subarray(0, -9);
  const resto = { queda: 64 * MIB, fallido: 250 * MIB };
  expect(await descodificar(roto, ['FlateDecode'], resto)).toBeNull();
  expect(resto.queda).toBe(64 * MIB);
  await expect(descodificar(roto, ['FlateDecode'], resto)).rejects.toThrow('desmesurado');
});

test.each([
  ['<~87cURD]i,"Ebo80~> x', 'Hello World!'],
  ['z!!', '\0\0\0\0\0'],
  ['8 7\ncU', 'Hel'],
  ['!', ''],
])('ASCII85 %j', (texto, salida) => expect(deASCII85(bytesDe(texto))).toEqual(bytesDe(salida)));

test('hexadecimal data may end in half a byte', () => {
  expect([...deASCIIHex(bytesDe('A 1\nB>00'))]).toEqual([0xa1, 0xb0]);
});

test('packed objects are cut by the header of their own stream', () => {
  const textos = (cabecera: string, texto = '5 0 6 4 7 8 /A1 /B2 /First 3') =>
    Object.fromEntries([...objetosDeObjStm(texto, cabecera)].map(([n, o]) => [n, o.texto]));
  expect(textos('/N 3 /First 12')).toEqual({ 5: '/A1 ', 6: '/B2 ', 7: '/First 3' });
  expect(textos('/N 2 /First 12')).toEqual({ 5: '/A1 ', 6: '/B2 ' });
  expect(textos('/N 3')).toEqual({});
  expect(textos('/First 16')).toEqual({});
});

test.each([
  ['(a(b)c)d', 'a(b)c', 7],
  ['(\\0533\\q\\n\\\n\\))', '+3q\n)', 15],
  ['(\\777)', '\u00ff', 6],
  ['<AB C>', '\u00ab\u00c0', 6],
  ['<<A>>', null, 0],
  ['(a(b)', null, 0],
  ['<AB', null, 0],
  ['(a\\', null, 0],
])('string %j', (texto, leido, fin) => {
  expect(leeCadena(texto, 0)).toEqual(leido === null ? null : { bytes: [...bytesDe(leido)], fin });
});

test('a blank that its font calls a tab is a blank', () => {
  expect(lineasDe('(Certificado\\tde\\tsaldo)')).toBe('Certificado de saldo');
});

test('a string that never closes does not hide those after it', () => {
  expect(lineasDe('(perdida (\\(a) (b) <41> < (c(d)')).toBe('(abAd');
});

// Looking for the end of each would take minutes.
test('pictures that never end are passed over at once', { timeout: 20_000 }, () => {
  expect(lineasDe(`${'BI /W 1 ID '.repeat(200_000)}(texto) Tj`)).toBe('texto');
});

test.each([
  ['that was said', "12 TL (uno) Tj T* (dos) Tj (tres) ' (cuatro) '"],
  ['of the last move', '9 0 0 9 72 700 Tm (uno) Tj 0 -1.2 TD (dos) Tj T* (tres) Tj T* (cuatro) Tj'],
  [
    'of its own block',
    '.1 0 0 .1 72 700 Tm (uno) Tj ET BT 72 90 Td (dos) Tj 0 -12 Td (tres) Tj 0 -12 Td (cuatro) Tj',
  ],
])('a new line is as far down as the height %s', (_, texto) => {
  expect(lineasDe(`BT ${texto} ET`)).toBe('uno\ndos\ntres\ncuatro');
});

test('glyph maps', () => {
  const lee = (texto: string) => {
    const { mapa, bytes } = leeCMap(texto);
    return [bytes, ...mapa];
  };
  expect(lee('beginbfrange <03> <05> <0041> <58> <5A> [<0042> <D83DDE00>] endbfrange')).toEqual([
    1,
    [0x58, 'B'],
    [0x59, '😀'],
    [3, 'A'],
    [4, 'B'],
    [5, 'C'],
  ]);
  expect(lee('beginbfchar <1F0> <41> endbfchar')).toEqual([2, [0x1f0, '']]);
  expect(leeCMap('beginbfrange <0000> <FFFFFF> <0020> endbfrange').mapa.size).toBe(65_536);
  const muchos = 'beginbfrange <000000> <FFFFFF> <0020> <100000> <FFFFFF> <0020> endbfrange ';
  expect(leeCMap(muchos.repeat(9)).mapa.size).toBe(2 * 65_536);
  expect(aTexto([0, 3, 0, 9, 0], leeCMap('beginbfchar <0003> <0041> <1000> <0042> endbfchar'))).toBe('A');
  expect(aTexto([0x80, 0x93, 0x81, 0xe9, 0x41])).toBe('€“éA');
});
