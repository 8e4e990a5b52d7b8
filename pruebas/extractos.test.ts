import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, it } from 'vitest';
import { CABECERA_CSV } from '../src/nucleo/documentos/extracto/muestras';
import { type App, levanta, lista } from './app';
import { conMovil } from './movil';
import { CONOCIDA, estado, guardada, toast } from './pagina';

let app: App;
beforeAll(async () => {
  app = await levanta();
});
afterAll(() => app.cierra());

const HOY = '2026-01-15T10:00:00+01:00';

async function conDinero(fin: object = {}, antes?: (page: Page) => Promise<unknown>) {
  const doc = { ...CONOCIDA, perfil: { comensales: 2, modulos: { finanzas: true } }, fin };
  const { page, quejas } = await app.abre({
    guardado: guardada(doc),
    antes: async page => {
      await page.clock.install({ time: new Date(HOY) });
      await antes?.(page);
    },
  });
  await lista(page);
  // A payment may have opened over it.
  await page.dispatchEvent('#tab-finanzas', 'click');
  return { page, quejas };
}

const fichero = (name: string, texto: string | Buffer) => ({
  name,
  mimeType: 'application/octet-stream',
  buffer: Buffer.from(texto),
});
async function elige(page: Page, ...ficheros: ReturnType<typeof fichero>[]) {
  await page.click('[data-accion="importar-extracto"] >> visible=true');
  await page.setInputFiles('#ex-fichero', ficheros);
  await page.click('[data-accion="leer-extracto"]');
}
const hoja = (page: Page) => page.locator('#hoja');
const movs = async (page: Page) => (await estado(page)).fin.movimientos;

const MESES = Array.from({ length: 12 }, (_, i) => String(i + 1).padStart(2, '0'));
const EXTRACTO = `Fecha;Concepto;Importe
${MESES.map(mes => `28/${mes}/2025;TRANSFERENCIA DE LO SUYO;1.118,${mes}\n10/${mes}/2025;COMPRA MERCADONA;-5${mes},40`).join('\n')}
02/01/2026;ADEUDO MASTERCARD;-110,00
03/01/2026;HOTEL;-90 USD`;
const TARJETA = `Extracto de movimientos
Periodo de liquidación
21/11/2025 A 20/12/2025
IMPORTE A PAGAR
110,00 €
Contrato número 0049 1111 5678
Fecha de cargo 02 DE ENERO
22-11-202524-11-2025Bar Luna 120,00 €
23-11-202523-11-2025Devolución Sol −10,00`;
const nomina = (mes: string) => `MINISTERIO DE LO SUYO
NOMINA ORDINARIA
01/${mes}/25 A 28/${mes}/25
Fecha de pago: 28/${mes}/25
RETRIBUCIONES
01 SUELDO 1.400,${mes}
DEDUCCIONES
70 I.R.P.F. 282,00 1.400,00 20,00
Líquido a percibir: 1.118,${mes}`;

it('a year of statement, card and payslips comes in together, once, and is undone as one', async () => {
  const { page, quejas } = await conDinero();
  const antes = JSON.stringify(await estado(page));
  const todos = [
    fichero('tarjeta.txt', TARJETA),
    ...MESES.map(mes => fichero(`nomina-2025-${mes}.txt`, nomina(mes))),
    fichero('2025.csv', EXTRACTO),
    fichero('roto.pdf', '%PDF-1.4\nnada'),
  ];
  await elige(page, ...todos);
  await hoja(page).getByText('roto.pdf: No he encontrado texto').waitFor();
  await hoja(page).getByText('1 línea que no he sabido leer').waitFor();
  await page.click('text=Traerlo todo · 27 movimientos y 12 nóminas');
  await toast(page, 'importados. Y el recibo de la tarjeta ya no cuenta como gasto');
  const { fin } = await estado(page);
  expect(fin.movimientos).toHaveLength(27);
  expect(fin.movimientos.filter(m => m.sub === 'nomina')).toHaveLength(12);
  expect(new Set(fin.nominas.map(n => n.movId)).size).toBe(12);
  expect(fin.movimientos.find(m => m.concepto === 'ADEUDO MASTERCARD')?.sub).toBe('liquidacion-tarjeta');
  expect(fin.documentos).toHaveLength(14);

  const deshacer = await page.getAttribute('#toast [data-accion="deshacer"]', 'data-id');
  await elige(page, todos[0]!);
  await hoja(page).getByText('ya está en tus movimientos, y no cuenta').waitFor();
  await page.keyboard.press('Escape');
  await elige(page, ...todos);
  await page.click('#hoja [data-accion="confirmar-lote"]');
  await toast(page, '12 nóminas importadas');
  const otra = (await estado(page)).fin;
  expect([otra.movimientos.length, otra.nominas.length, otra.documentos.length]).toEqual([27, 12, 14]);
  expect(otra.cuentas).toHaveLength(1);

  await page.click('#toast [data-accion="deshacer"]');
  await page.evaluate(id => (__olva.deshacer as (ctx: object) => void)({ id }), deshacer);
  expect(JSON.parse(JSON.stringify(await estado(page))).fin).toEqual(JSON.parse(antes).fin);
  expect(quejas).toEqual([]);
});

it('a table is read by the columns that the user names, into the account that the user names', async () => {
  const { page } = await conDinero({
    cierres: { '2026-01': { cerrado: HOY } },
    cuentas: [
      { id: 'a', nombre: 'Común' },
      { id: 'b', nombre: 'Mía' },
    ],
    movimientos: [
      { id: 'x', fecha: '2026-01-02', concepto: 'COMISION', cents: -1000, cuenta: 'b', origen: 'extracto' },
    ],
  });
  // Windows letters, and headings that no bank has.
  const csv = Buffer.from(
    'Qué;Cuánto;Cuándo;Más\nCOMISION;-10,00;02/01/2026;\nPANADERÍA;-2,50;03/01/2026;',
    'latin1',
  );
  await elige(page, fichero('movimientos', csv));
  await hoja(page).getByText('Dime tú qué columna es cada cosa').waitFor();
  for (const [columna, valor] of [
    ['fecha', '2'],
    ['concepto', '0'],
    ['importe', '1'],
  ] as const)
    await page.selectOption(`[data-columna="${columna}"]`, valor);
  await page.click('text=Volver a mirar');
  await hoja(page).getByText('1 para importar · 1 ya los tenías').waitFor();
  await page.selectOption('#ex-cuenta', 'a');
  await page.click('text=Importar los 2');
  await toast(page, 'importados; uno o más caen en enero de 2026, que ya habías dado por cerrado');
  expect((await movs(page)).map(m => [m.concepto, m.cuenta])).toEqual([
    ['COMISION', 'b'],
    ['COMISION', 'a'],
    ['PANADERÍA', 'a'],
  ]);
});

const MES = (mes: string) => [
  [`02/${mes}/2025`, 'MERCADONA', '-45,20'],
  [`05/${mes}/2025`, 'ENDESA', '-60,00'],
  [`28/${mes}/2025`, 'NOMINA EMPRESA SL', '1.500,00'],
];
/** As a PDF tells it: one cell a line, under the number of the account. */
const enPdf = (mes: string) =>
  `ES00 1111 2222 3333 4444 5678\n${MES(mes)
    .map(([dia, que, cuanto]) => `${dia}\n${que}\n${cuanto} EUR\n1.000,00 EUR`)
    .join('\n')}`;

it('a month as a table and as a PDF is there once, and the next one knows its account', async () => {
  const { page } = await conDinero({ cuentas: [{ id: 'n', nombre: 'Cuenta nómina' }] });
  const trae = async (texto: string, elegida?: string) => {
    await elige(page, fichero('extracto.txt', texto));
    await hoja(page).getByText('Esto es lo que he entendido').waitFor();
    if (elegida) await page.selectOption('#ex-cuenta', elegida);
    const pregunta = await page.locator('#ex-cuenta').count();
    await page.click('[data-accion="confirmar-importe"]');
    return pregunta;
  };
  // A web page, which banks call an Excel.
  const filas = [['Fecha', 'Concepto', 'Importe'], ...MES('11')].map(fila => `<tr><td>${fila.join('<td>')}`);
  const tabla = `<table>${filas.join('')}</table>`;
  expect([await trae(tabla, 'n'), await trae(enPdf('11')), await trae(enPdf('12'))]).toEqual([1, 1, 0]);
  const { fin } = await estado(page);
  expect(fin.cuentas).toEqual([{ id: 'n', nombre: 'Cuenta nómina', iban: '5678' }]);
  expect(fin.movimientos.map(m => m.cuenta)).toEqual(Array(6).fill('n'));
});

it("the broker's file joins the portfolio once, however often it comes, and only its record is kept", async () => {
  const { page } = await conDinero({}, conMovil);
  const antes = (await estado(page)).fin;
  const ficheros = [
    fichero('banco.csv', 'Fecha;Concepto;Importe\n03/11/2025;PARA INVERTIR;-1.000,00'),
    fichero(
      'transacciones.csv',
      `${CABECERA_CSV}
1,2025-11-03,TRANSFER_INBOUND,CASH,,,,1000,,,,EVA SUR
2,2025-11-04,BUY,TRADING,IE00B4L5Y983,Mundo,5,-450,-1,,FUND,
3,2025-12-15,SPLIT,CORPORATE_ACTION,IE00B4L5Y983,Mundo,5,,,,FUND,`,
    ),
  ];
  for (const dicho of ['2 movimientos de la cuenta y 1 posición nueva', '1 actualizada']) {
    await elige(page, ...ficheros);
    await page.click('[data-accion="confirmar-lote"]');
    await page.click('[data-accion="confirmar-cartera"]');
    await toast(page, dicho);
    const { movimientos, posiciones, documentos } = (await estado(page)).fin;
    expect(movimientos.map(m => [m.cents, m.sub])).toEqual([
      [-100_000, 'entre-cuentas'],
      [100_000, 'entre-cuentas'],
      [-45_100, 'valores'],
    ]);
    expect(posiciones).toMatchObject([{ lotes: [{ unidades: 10, importeCents: 45_100 }] }]);
    expect(documentos.map(doc => [doc.cuenta, !!doc.ruta])).toEqual([
      ['banco', true],
      ['Trade Republic', false],
    ]);
  }
  for (let n = 4; n > 0; n--) await page.evaluate(() => (__olva.deshacer as () => void)());
  expect((await estado(page)).fin).toEqual(antes);
});

const PAGO = {
  texto: 'Has pagado 12,40 € en TIENDA RARA',
  paquete: 'es.openbank.mobile',
  cuando: Date.parse(HOY),
};

const GASTOS = ['ropa', 'belleza', 'mercado'].map((sub, i) => ({
  id: sub,
  fecha: `2026-01-0${i + 1}`,
  concepto: `TIENDA ${sub}`,
  cents: -2000,
  sub,
  origen: 'extracto',
}));

/** The phone has kept these notices, and the app is behind others. */
const conPagos = (capturas: object[], visible = false) =>
  conDinero({ movimientos: GASTOS }, async page => {
    await conMovil(page);
    await page.addInitScript(
      ({ capturas, visible }) => {
        if (!visible) Object.defineProperty(document, 'visibilityState', { get: () => 'hidden' });
        let cola = capturas;
        movilFalso.responde('pagos', 'estado', {
          permiso: true,
          activo: true,
          paquetes: ['es.openbank.mobile'],
          pendientes: 0,
        });
        movilFalso.responde('pagos', 'recoger', () => {
          const capturas = cola;
          cola = [];
          return { capturas } as never;
        });
      },
      { capturas, visible },
    );
  });
const preguntas = (page: Page) =>
  page.evaluate(() => [...movilFalso.pendientes.values()].filter(a => a.id >= 1349 && a.id < 1370));

it('a payment in an unknown shop is asked for on the phone, and its bank row takes its place', async () => {
  const { page } = await conPagos([PAGO]);
  await expect.poll(() => preguntas(page)).toMatchObject([{ id: 1350, actionTypeId: 'PAGO3' }]);
  await page.evaluate(() => {
    const [notification] = [...movilFalso.pendientes.values()].filter(a => a.id === 1350);
    movilFalso.emite('avisos', 'localNotificationActionPerformed', { actionId: 'cat1', notification });
  });
  await toast(page, 'TIENDA RARA →');
  const capturado = (await movs(page)).at(-1);
  await elige(
    page,
    fichero('enero.csv', 'Fecha;Concepto;Importe\n16/01/2026;COMPRA TARJ TIENDA RARA;-12,40'),
  );
  await page.click('[data-accion="confirmar-importe"]');
  await toast(page, '1 movimiento importado');
  expect((await movs(page)).slice(3)).toMatchObject([
    { concepto: 'COMPRA TARJ TIENDA RARA', sub: capturado!.sub, subManual: true, origen: 'extracto' },
  ]);
});

it('four payments at once give one notice', async () => {
  const { page } = await conPagos(
    [1, 2, 3, 4].map(n => ({ ...PAGO, texto: `Has pagado 1${n},40 € en TIENDA RARA` })),
  );
  await expect.poll(() => preguntas(page)).toMatchObject([{ id: 1349, title: '4 pagos sin categoría' }]);
});

it('what a late phone hands over is kept', async () => {
  const { page } = await conDinero({}, async page => {
    await conMovil(page);
    await page.addInitScript(pago => {
      movilFalso.tarda('pagos', 'recoger', 5000).responde('pagos', 'recoger', { capturas: [pago] } as never);
    }, PAGO);
  });
  await page.clock.runFor(6000);
  await expect.poll(async () => (await movs(page)).length).toBe(1);
});

it('a wallet and its bank tell of one payment, which opens at once; with Money off nobody listens', async () => {
  const deLaCartera = { ...PAGO, texto: 'Pago de 12,40 €', paquete: 'com.samsung.android.spay' };
  const { page, quejas } = await conPagos([deLaCartera, PAGO], true);
  await expect.poll(() => page.textContent('#hoja')).toContain('TIENDA RARA');
  expect((await movs(page)).slice(3)).toMatchObject([
    { cents: -1240, comercio: 'TIENDA RARA', sinCat: true },
  ]);
  await page.keyboard.press('Escape');
  await page.evaluate(() => (__olva.abrirPantalla as (id: string) => void)('aj-perfil'));
  await page.click('#aj-perfil [data-accion="modulo"][data-id="finanzas"]');
  await expect
    .poll(() => page.evaluate(() => movilFalso.llamado('pagos', 'configurar')))
    .toEqual([{ paquetes: ['es.openbank.mobile'], activo: false }]);
  expect(quejas).toEqual([]);
});
