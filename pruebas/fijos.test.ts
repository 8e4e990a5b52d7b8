import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, it } from 'vitest';
import { leerXlsx } from '../src/nucleo/ficheros/xlsx';
import type { Aviso } from '../src/plataforma';
import { type App, levanta, lista } from './app';
import { conMovil } from './movil';
import { CONOCIDA, escrito, estado, guardada, toast } from './pagina';

let app: App;
beforeAll(async () => {
  app = await levanta();
});
afterAll(() => app.cierra());

const HOY = '2026-06-10';
const mensual = (dia: number, concepto: string, euros: number, sub: string) =>
  ['01', '02', '03', '04', '05'].map(mes => ({
    id: `${concepto}${mes}`,
    fecha: `2026-${mes}-${String(dia).padStart(2, '0')}`,
    cents: -euros * 100,
    concepto,
    sub,
    origen: 'extracto',
  }));
const MOVIMIENTOS = [
  ...mensual(1, 'ALQUILER PISO', 800, 'hipoteca'),
  ...mensual(3, 'GIMNASIO BARRIO', 30, 'gimnasio'),
  ...mensual(6, 'TRASPASO A AHORRO', 400, 'ahorro-cta'),
];

async function conFijos(mas: object = {}) {
  const { page, quejas } = await app.abre({
    guardado: guardada({
      ...CONOCIDA,
      perfil: { comensales: 2, modulos: { finanzas: true } },
      fin: { movimientos: MOVIMIENTOS, reglas: { gimnasio: 'gimnasio' }, ...mas },
    }),
    antes: page => page.clock.setFixedTime(new Date(`${HOY}T10:00:00+02:00`)),
  });
  await lista(page);
  await page.click('#tab-finanzas');
  await page.waitForSelector('#fin-cuerpo');
  return { page, quejas };
}
const tab = (page: Page, texto: string) => page.click(`#fin-tabs button:text-is("${texto}")`);
const accion = (page: Page, cual: string) => page.click(`[data-accion="${cual}"]`);
const cifra = (page: Page) => page.textContent('#fin-cuerpo .cifra');

it('what is given up leaves the fixed costs, what is no subscription stays, and savings never count', async () => {
  const { page, quejas } = await conFijos();
  await accion(page, 'sub-nunca');
  await toast(page, 'No volveré a preguntar por ese cargo');
  await tab(page, 'Fijos');
  await expect.poll(() => cifra(page)).toBe('830\u00a0€ al mes');
  await page.click('[data-accion="fijo-baja"][data-k="gimnasio"]');
  await expect.poll(() => cifra(page)).toBe('800\u00a0€ al mes');
  await accion(page, 'fijo-alta');
  await expect.poll(() => cifra(page)).toBe('830\u00a0€ al mes');
  await page.click('[data-accion="fijo-suscribir"][data-k="gimnasio"]');
  await page.click('[data-periodo="anio"]');
  await accion(page, 'su-guardar');
  await toast(page, '«GIMNASIO BARRIO» apuntada');
  await expect.poll(() => cifra(page)).toBe('803\u00a0€ al mes');
  expect(quejas).toEqual([]);
});

it('a price that rose behind a subscription is told', async () => {
  const cuotas = [30, 30, 30, 35, 35, 35].map((euros, i) => ({
    id: `g${i}`,
    fecha: `2026-0${i + 1}-03`,
    cents: -euros * 100,
    concepto: 'GIMNASIO BARRIO',
    sub: 'gimnasio',
    origen: 'extracto',
  }));
  const { page } = await conFijos({
    movimientos: cuotas,
    suscripciones: [{ id: 's', nombre: 'Gimnasio', cents: 3000, periodo: 'mes', proxima: '2026-07-03' }],
  });
  await tab(page, 'Fijos');
  expect(await page.textContent('#fin-cuerpo')).toMatch(/De 30,00\s€ a 35,00\s€/);
});

it('until the end of the month a pension comes in, and what stays at home does not go out', async () => {
  const { page } = await conFijos({
    movimientos: [
      ...mensual(25, 'ABONO PENSION INSS', -1000, 'otros-ing'),
      ...mensual(20, 'GIMNASIO BARRIO', 30, 'gimnasio'),
      ...mensual(21, 'TRASPASO ENTRE CUENTAS', 1300, 'entre-cuentas'),
      ...mensual(22, 'LIQUIDACION TARJETA', 73, 'liquidacion-tarjeta'),
    ],
    cuentas: [{ id: 'visa', nombre: 'Visa', tipo: 'credito' }],
  });
  expect(await page.textContent('#fin-cuerpo')).toMatch(
    /esperas\s+1\.000,00\s€ de entrada y\s+[-−]30,00\s€ de salida/,
  );
});

it('a month is closed, reopened and undone', async () => {
  const { page } = await conFijos();
  await page.click('[data-accion="plegar"][data-id="fin-cierre"]');
  const cierres = async () => Object.keys((await estado(page)).fin.cierres ?? {});
  const pide = () => page.locator('#fin-cuerpo >> text=Cierra mayo de 2026').count();
  expect(await pide()).toBe(1);
  await accion(page, 'cerrar-mes');
  await toast(page, 'Mayo de 2026: cerrado');
  expect([await cierres(), await pide()]).toEqual([['2026-05'], 0]);
  await accion(page, 'cerrar-mes');
  await toast(page, 'Mayo de 2026: reabierto');
  expect([await cierres(), await pide()]).toEqual([[], 1]);
  await page.click('#toast button');
  await expect.poll(cierres).toEqual(['2026-05']);
});

it('a month that still runs is not closed, and the one before it is one tap away', async () => {
  const { page } = await conFijos({
    movimientos: [...MOVIMIENTOS, { ...MOVIMIENTOS[0], id: 'hoy', fecha: HOY }],
  });
  await page.click('[data-accion="plegar"][data-id="fin-cierre"]');
  expect(await page.locator('[data-accion="cerrar-mes"]').count()).toBe(0);
  await page.click('text=Cerrar mayo de 2026');
  await accion(page, 'cerrar-mes');
  await toast(page, 'Mayo de 2026: cerrado');
});

it('the workbook holds what the app holds', async () => {
  const { page } = await conFijos();
  const [fichero] = await Promise.all([page.waitForEvent('download'), accion(page, 'exportar-excel')]);
  expect(fichero.suggestedFilename()).toBe(`olva-dinero-${HOY}.xlsx`);
  const trozos: Uint8Array[] = [];
  for await (const trozo of await fichero.createReadStream()) trozos.push(trozo as Uint8Array);
  const { hojas } = await leerXlsx(new Uint8Array(Buffer.concat(trozos)));
  const filas = hojas.find(({ nombre }) => nombre === 'Movimientos')!.filas.slice(1);
  expect(filas.reduce((total, fila) => total + Number(fila[2]), 0)).toBe(-6150);
  await toast(page, 'en olva-dinero-');
});

it('without a copy nothing is deleted; the wipe takes a word and two taps, and its copy holds all of it', async () => {
  const { page } = await conFijos();
  const cuantos = async () => (await estado(page)).fin.movimientos.length;
  await accion(page, 'sub-nunca');
  // The kitty belongs to all who share it, before one has read who they are.
  await page.evaluate(() => {
    Object.assign((__olva.estado as () => object)(), {
      cuenta: { uid: 'ana', hogar: { codigo: 'CASA22' } },
      hogar: { dominios: { bote: true }, miembros: [] },
      bote: { apuntes: [{ id: 'b1' }] },
    });
  });
  await accion(page, 'borrar-dinero-abrir');
  expect(await page.textContent('#hoja')).not.toContain('bote');
  const escribir = await page.evaluateHandle(() => Storage.prototype.setItem);
  await page.evaluate(() => {
    Storage.prototype.setItem = () => {
      throw new Error('no cabe');
    };
  });
  await accion(page, 'borrar-dinero-copia');
  await toast(page, 'No he podido guardar la copia, así que no borro nada');
  await page.evaluate(antes => {
    Storage.prototype.setItem = antes;
  }, escribir);
  await accion(page, 'borrar-dinero-copia');
  await page.fill('#bd-palabra', 'BORRA');
  expect(await page.isDisabled('#bd-borrar')).toBe(true);
  await page.fill('#bd-palabra', ' borrar ');
  await page.click('#bd-borrar');
  expect(await cuantos()).toBe(15);
  await page.click('#bd-borrar');
  await toast(page, 'Dinero vacío');
  expect(await cuantos()).toBe(0);
  expect((await estado(page)).bote.apuntes).toHaveLength(1);
  const copias = await page.evaluate(() => JSON.parse(localStorage.getItem('olva-copias') ?? '[]'));
  expect(JSON.parse(copias.at(-1).datos).fin.movimientos).toHaveLength(15);
});

it('a renewal rings once, at ten: three days ahead though the app stays closed, or on the next day left', async () => {
  const suscripcion = { id: 'su1', nombre: 'Netflix', cents: 1299, periodo: 'mes', proxima: '2026-06-13' };
  const prueba = { ...suscripcion, id: 'su2', nombre: 'Prueba', proxima: '2026-06-25' };
  const { page } = await app.abre({
    guardado: guardada({
      ...CONOCIDA,
      perfil: { comensales: 2, modulos: { finanzas: true } },
      fin: { movimientos: [], suscripciones: [suscripcion, prueba] },
    }),
    antes: async page => {
      await page.clock.install({ time: new Date(`${HOY}T12:00:00+02:00`) });
      await conMovil(page);
    },
  });
  const renovaciones = () =>
    page.evaluate(() =>
      ([...movilFalso.pendientes.values()] as Aviso[])
        .filter(({ extra }) => String(extra?.clave).startsWith('renov:'))
        .map(({ title, body, schedule }) => [title, body, new Date(schedule!.at!).toISOString()]),
    );
  const suya = ['Netflix se renueva el sábado', '13 € · cada mes', '2026-06-11T08:00:00.000Z'];
  const laOtra = ['Prueba se renueva el jueves', suya[1], '2026-06-22T08:00:00.000Z'];
  const puesta = (id: number) => page.waitForFunction(id => movilFalso.pendientes.has(id), id);
  await puesta(1300);
  expect(await renovaciones()).toEqual([suya, laOtra]);
  await expect.poll(async () => Object.keys((await escrito(page))?.avisos.unaVez ?? {})).toHaveLength(2);
  await page.clock.setSystemTime(new Date('2026-06-11T12:00:00+02:00'));
  await page.reload();
  await lista(page);
  // What the month lacks waits for the 1st, made ahead.
  await puesta(1298);
  expect(await renovaciones()).toEqual([laOtra]);
});

it.each([
  ['of whom the bank has told since', '2026-07-02', ['Las nóminas no han llegado']],
  ['whose bank was last seen in May', '2026-05-31', []],
])('two late salaries ring as one, %s', async (_, hasta, avisos) => {
  const paga = (dia: number, concepto: string, euros: number) =>
    mensual(dia, concepto, -euros, 'nomina').slice(2);
  const ultimo = { id: 'u', fecha: hasta, cents: -100, concepto: 'PAN', sub: 'mercado', origen: 'extracto' };
  const { page } = await app.abre({
    guardado: guardada({
      ...CONOCIDA,
      perfil: { comensales: 2, modulos: { finanzas: true } },
      fin: { movimientos: [...paga(28, 'NOMINA ALBA', 1479), ...paga(30, 'NOMINA HOSPITAL', 1860), ultimo] },
    }),
    antes: async page => {
      await page.clock.install({ time: new Date('2026-07-04T12:00:00+02:00') });
      await conMovil(page);
    },
  });
  await page.waitForFunction(() => movilFalso.pendientes.has(1298));
  const titulos = await page.evaluate(() =>
    ([...movilFalso.pendientes.values()] as Aviso[])
      .filter(({ extra }) => extra?.clave === 'nomina:2026-06')
      .map(({ title }) => title),
  );
  expect(titulos).toEqual(avisos);
});
