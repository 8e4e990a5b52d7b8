import { expect, test } from 'vitest';
import { armarZip, aTabulado, columnaDe, crc32, crearXlsx, fechaDeSerie, leerXlsx, nombreHoja } from './xlsx';
import { entradasDeZip } from './zip';

const utf8 = new TextEncoder();
const libro = (partes: Record<string, string>) =>
  armarZip(
    Object.entries(partes).map(([parte, xml]) => ({ nombre: `xl/${parte}.xml`, datos: utf8.encode(xml) })),
  );
const hoja = (filas: string, partes: Record<string, string> = {}) =>
  leerXlsx(
    libro({ 'worksheets/sheet1': `<worksheet><sheetData>${filas}</sheetData></worksheet>`, ...partes }),
  );

test('every cell stands where its reference says', async () => {
  const { hojas } = await hoja(
    '<x:row r="3"><x:c r="C3"><x:v>1</x:v></x:c><x:c r="C3"><x:v>-12.5</x:v></x:c></x:row>' +
      '<row r="4"/><row r="5"><c r="B5" t="b"><v>1</v></c><c t="e"><v>#DIV/0!</v></c><c r="7"><v>9</v></c><c r="E5"/></row>' +
      '<row><c t="inlineStr"><is><r><t>a &amp; </t></r><r><t>b</t></r></is></c><c t="str"><v>&#x41;&#66;</v></c></row>',
  );
  expect(hojas).toEqual([
    {
      nombre: 'Hoja 1',
      filas: [[], [], ['', '', '-12.5'], [], ['', '1', '#DIV/0!', '', ''], ['a & b', 'AB']],
    },
  ]);
});

test('only the style tells a day from an amount', async () => {
  const estilos = `<styleSheet><numFmts>
    <numFmt numFmtId="164" formatCode="dd/mm/yyyy"/><numFmt numFmtId="165" formatCode="[Red]-#,##0.00"/>
    <numFmt numFmtId="166" formatCode="&quot;día&quot; 0.00%"/><numFmt numFmtId="167" formatCode="hh:mm"/>
    <numFmt numFmtId="169" formatCode="yyyy-mm-dd hh:mm:ss.000"/>
    <numFmt numFmtId="168" formatCode="${'['.repeat(1_000_000)}"/></numFmts>
    <cellStyleXfs><xf numFmtId="14"/></cellStyleXfs>
    <cellXfs><xf numFmtId="0"/><xf numFmtId="14"/><xf numFmtId="164"/><xf numFmtId="165"/><xf numFmtId="166"/>
    <xf numFmtId="167"/><xf/><xf numFmtId="169"/></cellXfs><dxfs><xf numFmtId="14"/></dxfs></styleSheet>`;
  const valores = [731, 731, 731, 731, 731, 0.5, 731, 731, 731];
  const celdas = valores.map((v, s) => `<c s="${s}"><v>${v}</v></c>`).join('');
  const { hojas } = await hoja(`<row>${celdas}<c s="1"><v>60001</v></c><c s="1"><v>0</v></c></row>`, {
    styles: estilos,
  });
  expect(hojas[0]!.filas[0]).toEqual(
    '731 1901-12-31 1901-12-31 731 731 1899-12-31 731 1901-12-31 731 60001 0'.split(' '),
  );
});

test.each([
  [1, '1900-01-01'],
  [59, '1900-02-28'],
  [60, '1900-02-28'],
  [61, '1900-03-01'],
  ['731.75', '1901-12-31'],
  [60_000, '2064-04-08'],
  [60_000.5, ''],
  [0, ''],
  ['', ''],
  ['x', ''],
])('serial %j is the day %j', (serie, dia) => expect(fechaDeSerie(serie)).toBe(dia));

test('shared strings keep all their runs, and sheets take their names by position', async () => {
  const { hojas } = await leerXlsx(
    libro({
      workbook: '<sheets><sheet name="A &gt; B"/><sheet name=\'"Dos"\'/><sheet name="Tres"/></sheets>',
      sharedStrings: '<sst><si/><si><r><t>Bar </t></r><r><t xml:space="preserve">Luna</t></r></si></sst>',
      'worksheets/sheet10': '<row><c t="s"><v>1</v></c><c t="s"><v>0</v></c><c t="s"><v>7</v></c></row>',
      'worksheets/sheet2': '<row><c t="s"><v></v></c></row>',
    }),
  );
  expect(hojas).toEqual([
    { nombre: 'A > B', filas: [['']] },
    { nombre: '"Dos"', filas: [['Bar Luna', '', '']] },
  ]);
});

test('cells far out are dropped, and a table too large is refused', async () => {
  const lejos =
    '<row r="1"><c r="XFE1"/><c r="ZZZZZZ1"/><c r="B1"/></row><row r="4000000000"><c r="A1"/></row>';
  expect((await hoja(lejos)).hojas[0]!.filas).toEqual([['', '']]);
  const ancha = Array.from({ length: 611 }, (_, i) => `<row r="${i + 1}"><c r="XFD1"/></row>`).join('');
  expect(await hoja(ancha)).toEqual({ hojas: [], aviso: 'No he podido abrir el Excel' });
});

test('workbooks of other programs: their own names, count of days and letters', async () => {
  const partes = {
    'xl\\workbook.xml': '<workbook><workbookPr date1904="1"/><sheets><sheet name="Mac"/></sheets></workbook>',
    'xl\\styles.xml': '<cellXfs><xf numFmtId="0"/><xf numFmtId="14"/></cellXfs>',
    'xl\\worksheets\\Hoja1.xml': '<row><c s="1"><v>44561</v></c><c t="str"><v>año</v></c></row>',
  };
  const enDos = (texto: string) => new Uint8Array(Buffer.from(`\ufeff${texto}`, 'utf16le'));
  const { hojas } = await leerXlsx(
    armarZip(Object.entries(partes).map(([nombre, xml]) => ({ nombre, datos: enDos(xml) }))),
  );
  expect(hojas).toEqual([{ nombre: 'Mac', filas: [['2026-01-01', 'año']] }]);
});

test('broken tags and a text that swells are left in time', { timeout: 20_000 }, async () => {
  const workbook = '<workbookPr '.repeat(100_000);
  expect((await hoja(`<row r="1"><c ''"r="><v>1</v></c></row>`, { workbook })).hojas).toHaveLength(1);
  const sharedStrings = `<si><t>${'x'.repeat(1_000_000)}</t></si>`;
  const muchas = '<c t="s"><v>0</v></c>'.repeat(200);
  expect((await hoja(`<row>${muchas}</row>`, { sharedStrings })).hojas).toEqual([]);
});

test('what is no workbook says so', async () => {
  const entero = crearXlsx([{ filas: [['x']] }])!;
  expect((await leerXlsx(entero.subarray(0, -99))).aviso).toBe('está dañado o no es un Excel');
  expect((await leerXlsx(utf8.encode('PK nada'))).aviso).toBe('Eso no parece un Excel');
  expect((await leerXlsx(libro({ 'word/document': '<x/>' }))).aviso).toBe('El Excel no trae ninguna hoja');
});

test('rows become text separated by tabs', () => {
  expect(aTabulado([['a\tb\r\nc', 1], [], [null, 'd']])).toBe('a b c\t1\n\n\td');
  expect(['ab12', 'Z9', '12'].map(columnaDe)).toEqual([27, 25, -1]);
});

test('what is written reads back', async () => {
  const bytes = crearXlsx([
    { nombre: 'Vacía', filas: [] },
    null,
    { filas: [['Concepto', 'Importe'], ['a<b & c\u0007\n"d"', 1234.5], null, [null, '', -0, Number.NaN]] },
    { nombre: 'Raros', anchos: [34, 16], cabecera: false, filas: [[1e21, 'x']] },
  ])!;
  expect((await leerXlsx(bytes)).hojas).toEqual([
    {
      nombre: 'Hoja 1',
      filas: [['Concepto', 'Importe'], ['a<b & c\n"d"', '1234.5'], [], ['', '', '0', 'NaN']],
    },
    { nombre: 'Raros', filas: [['1e+21', 'x']] },
  ]);
  const { entradas } = await entradasDeZip(bytes);
  const [uno, dos] = entradas.slice(-2).map(e => new TextDecoder().decode(e.datos));
  expect(uno).toContain('<c r="B1" s="1" t="inlineStr">');
  expect(uno).toContain('<c r="B2" s="2"><v>1234.5</v></c></row><row r="4"><c r="C4"');
  expect(dos).toContain('<cols><col min="1" max="1" width="34" customWidth="1"/><col min="2"');
  expect(dos).toContain('<c r="A1" s="2">');
  expect(crearXlsx([{ filas: [] }])).toBeNull();
  expect(crc32(utf8.encode('123456789'))).toBe(0xcbf43926);
});

test('tab names are valid and never repeat', async () => {
  const largo = 'Movimientos de la cuenta común y nómina';
  const nombres = ['Datos', 'Datos', 'datos', 'Ventas: 1/2 [real]', "'[]'", largo, largo, largo, undefined];
  const { hojas } = await leerXlsx(crearXlsx(nombres.map(nombre => ({ nombre, filas: [['x']] })))!);
  expect(hojas.map(h => h.nombre)).toEqual([
    'Datos',
    'Datos 1',
    'datos 2',
    'Ventas  1 2  real',
    'Hoja',
    'Movimientos de la cuenta común',
    'Movimientos de la cuenta comú 2',
    'Movimientos de la cuenta comú 3',
    'Hoja 9',
  ]);
  expect(nombreHoja('x'.repeat(40))).toHaveLength(31);
  expect(nombreHoja(`${'x'.repeat(30)}🙂`)).toBe('x'.repeat(30));
});
