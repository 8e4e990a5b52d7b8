import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, it } from 'vitest';
import { type App, levanta, lista } from './app';
import { CONOCIDA, escrito, estado, guardada, toast } from './pagina';

let app: App;
beforeAll(async () => {
  app = await levanta();
});
afterAll(() => app.cierra());

interface Apunte {
  id: string;
  fecha: string;
  cents: number;
  concepto: string;
  sub?: string;
  cuenta?: string;
}
const HOY = '2026-06-20';

/** Money, open, with these movements. */
async function conDinero(movimientos: Apunte[], mas: object = {}) {
  const doc = {
    ...CONOCIDA,
    perfil: { comensales: 2, modulos: { finanzas: true, coche: true } },
    fin: { movimientos: movimientos.map(m => ({ origen: 'extracto', ...m })), reglas: {}, ...mas },
  };
  const { page, quejas } = await app.abre({
    guardado: guardada(doc),
    antes: page => page.clock.setFixedTime(new Date(`${HOY}T10:00:00+02:00`)),
  });
  await lista(page);
  await page.click('#tab-finanzas');
  await page.waitForSelector('#fin-cuerpo');
  return { page, quejas };
}
const sub = (page: Page) => page.textContent('#h-sub');
const movs = async (page: Page) => (await estado(page)).fin.movimientos;
const boton = (page: Page, texto: string) => page.getByRole('button', { name: texto, exact: true }).click();

/** Taps a button that some other screen has. */
const pulsa = (page: Page, datos: Record<string, string>) =>
  page.evaluate(datos => {
    const b = document.createElement('button');
    Object.assign(b.dataset, datos);
    document.body.append(b);
    b.click();
    b.remove();
  }, datos);

it('a new home switches Money on and notes an expense in two taps, without network; a reload loses nothing', async () => {
  const { page, quejas } = await app.abre({ guardado: guardada(CONOCIDA) });
  await lista(page);
  await page.click('#tab-finanzas');
  await expect.poll(() => sub(page)).toBe('Sin encender');
  await page.context().setOffline(true);
  await boton(page, 'Empezar a usarlo');
  await boton(page, 'Apuntar un gasto');
  await page.fill('#gr-importe', '0,004');
  await boton(page, 'Supermercado');
  await toast(page, 'Pon el importe primero');
  await page.fill('#gr-importe', '12,50');
  await boton(page, 'Supermercado');
  await toast(page, 'en Supermercado');
  await expect.poll(() => sub(page)).toBe('Este mes: 13 € de gasto');
  await expect.poll(async () => (await escrito(page))?.fin.movimientos).toMatchObject([{ cents: -1250 }]);
  await page.context().setOffline(false);
  await page.reload();
  await lista(page);
  expect(await movs(page)).toMatchObject([{ cents: -1250, sub: 'super', subManual: true }]);
  expect(quejas).toEqual([]);
});

it('money that changes account counts nowhere; a salary and a rent of one amount both count', async () => {
  const { page } = await conDinero([
    { id: 'a', fecha: '2026-06-03', cents: -50000, concepto: 'TRANSFERENCIA', cuenta: 'A', sub: 'otros' },
    { id: 'b', fecha: '2026-06-04', cents: 50000, concepto: 'TRANSFERENCIA', cuenta: 'B', sub: 'otros-ing' },
    { id: 'c', fecha: '2026-06-01', cents: 180000, concepto: 'NOMINA', sub: 'nomina' },
    { id: 'd', fecha: '2026-06-03', cents: -180000, concepto: 'ALQUILER', sub: 'hipoteca' },
    // Between accounts that are not known it is only proposed.
    { id: 'e', fecha: '2026-06-03', cents: -7000, concepto: 'TRANSFERENCIA', sub: 'otros' },
    { id: 'f', fecha: '2026-06-03', cents: 7000, concepto: 'TRANSFERENCIA', sub: 'otros-ing' },
  ]);
  await expect.poll(() => sub(page)).toBe('Este mes: 1.870 € de gasto · ahorras el 0 %');
  // A pair that the app marked counts again once somebody says that it is none.
  await page.click('[data-accion="hoja-cuadrar"]');
  await page.click('[data-accion="par-dejar"][data-a="a"]');
  await toast(page, 'Los dejo como están: siguen contando');
  await expect.poll(() => sub(page)).toBe('Este mes: 2.370 € de gasto · ahorras el 0 %');
});

it('fourteen movements of a shop are placed with one tap and brought back with another', async () => {
  const panes = Array.from({ length: 14 }, (_, i) => ({
    id: `p${i}`,
    fecha: `2026-0${1 + (i % 6)}-10`,
    cents: -1250 - i,
    concepto: 'COMPRA TARJ 4921 PANADERIA LA ESPIGA',
    sub: 'otros',
  }));
  const { page } = await conDinero([
    ...panes,
    { id: 'x', fecha: HOY, cents: -900, concepto: 'BAR LUNA', sub: 'otros', sinCat: true } as Apunte,
  ]);
  const puestos = async () => (await movs(page)).filter(m => m.sub === 'mercado').length;
  await page.click('[data-accion="hoja-sin-clasificar"]');
  await page.click('[data-accion="cola-poner"][data-sub="mercado"]');
  await toast(page, '14 movimientos a Mercado y tiendas');
  expect(await puestos()).toBe(14);
  await page.waitForFunction(() => !document.querySelector('#hoja')?.textContent?.includes('ESPIGA'));
  await page.click('#toast >> text=Deshacer');
  await page.waitForSelector('#hoja >> text=PANADERIA LA ESPIGA');
  expect(await puestos()).toBe(0);
  expect((await estado(page)).fin.reglas).toEqual({});

  // The same, from one of them: the others are offered.
  await page.click('#hoja [data-accion="cola-otra"]');
  await page.selectOption('#mo-sub', 'mercado');
  await boton(page, 'Guardar');
  await page.click('#toast >> text=Los otros 13 también');
  await toast(page, '13 movimientos a Mercado y tiendas');
  expect(await puestos()).toBe(14);
});

it('a price needs no minus where an expense is noted; elsewhere money that comes back is told as such', async () => {
  const { page } = await conDinero([
    { id: 'a', fecha: '2026-05-30', cents: -900, concepto: 'BAR LUNA', sub: 'restaurante' },
  ]);
  const apunta = async (categoria = 'mercado') => {
    await page.fill('#mo-concepto', 'Puesto del mercado');
    await page.fill('#mo-importe', '32,40');
    await page.selectOption('#mo-sub', categoria);
    await boton(page, 'Guardar');
  };
  await boton(page, 'Apuntar un gasto');
  await boton(page, 'Apuntarlo con todo el detalle');
  await apunta();
  await expect.poll(() => sub(page)).toBe('Este mes: 32 € de gasto');
  await boton(page, 'Apuntar un gasto');
  await boton(page, 'Apuntarlo con todo el detalle');
  await apunta('venta');
  await boton(page, 'Apuntar un gasto');
  expect(await page.locator('#hoja [data-k="mercado"]').count()).toBe(1);
  await pulsa(page, { accion: 'nuevo-movimiento' });
  await apunta();
  await toast(page, 'Apuntado como devolución');
  expect((await movs(page)).map(m => m.cents)).toEqual([-900, -3240, 3240, 3240]);
});

it('an insurance is a cost of the car once it is filed there, and none while its box stays empty', async () => {
  const { page } = await conDinero([
    { id: 'm', fecha: HOY, cents: -52000, concepto: 'RECIBO MUTUA', sub: 'comunidad' },
  ]);
  await page.evaluate(() => {
    const S = (__olva.estado as () => { vehiculos: object[] })();
    S.vehiculos = [{ id: 'v', nombre: 'Furgoneta' }];
  });
  const noEsDelCoche = async (sub: string) => {
    await pulsa(page, { accion: 'ver-movimiento', id: 'm' });
    expect(await page.isChecked('#mo-v-uno')).toBe(false);
    await page.selectOption('#mo-sub', sub);
    await boton(page, 'Guardar');
    return (await movs(page))[0]?.noEsDelCoche;
  };
  expect(await noEsDelCoche('coche-gasto')).toBe(undefined);
  await page.click('#toast >> text=Deshacer');
  expect(await noEsDelCoche('comunidad')).toBe(true);
});

it('a split charge counts by its parts, and its sheet cannot count it twice', async () => {
  const { page } = await conDinero([
    { id: 'c', fecha: '2026-06-16', cents: -52000, concepto: 'LIQUIDACION TARJETA', sub: 'otros' },
  ]);
  const abre = () => pulsa(page, { accion: 'ver-movimiento', id: 'c' });
  await abre();
  await boton(page, 'Repartirlo en categorías');
  await page.fill('#desg-eur-0', '300');
  await page.fill('#desg-eur-1', '220,01');
  await boton(page, 'Repartirlo');
  await toast(page, 'Te has pasado');
  await page.fill('#desg-eur-1', '100');
  await page.fill('#desg-eur-2', '-50');
  await page.selectOption('#desg-sub-1', 'ropa');
  await boton(page, 'Repartirlo');
  await toast(page, 'Repartido · quedan 120\u00a0€ sin clasificar');
  expect((await movs(page)).map(m => [m.id, m.cents, m.sub])).toEqual([
    ['c', -52000, 'liquidacion-tarjeta'],
    ['c-d1', -30000, 'super'],
    ['c-d2', -10000, 'ropa'],
    ['c-resto', -12000, 'otros'],
  ]);
  await expect.poll(() => sub(page)).toBe('Este mes: 520 € de gasto');
  await abre();
  expect(await page.locator('#mo-sub, #mo-importe').count()).toBe(0);
  await boton(page, 'Guardar');
  await toast(page, 'Guardado');
  await expect.poll(() => sub(page)).toBe('Este mes: 520 € de gasto');
  await abre();
  await boton(page, 'Quitarlo');
  await toast(page, 'Quitado');
  // Left behind, its parts would count beside the charge once the next statement brings it back.
  expect(await movs(page)).toEqual([]);
});

it.each([
  ['that has none', undefined],
  ['that the tree lost', 'loteria'],
])('correcting the day of a movement leaves the category %s as it was', async (_, antes) => {
  const { page } = await conDinero([
    { id: 'm', fecha: '2026-06-16', cents: -900, concepto: 'BAR LUNA', sub: antes, sinCat: true } as Apunte,
  ]);
  await page.click('#fin-cuerpo [data-accion="ver-movimiento"]');
  await page.fill('#mo-fecha', '2026-06-15');
  await boton(page, 'Guardar');
  await toast(page, 'Guardado');
  const [m] = await movs(page);
  expect(m).toMatchObject({ fecha: '2026-06-15', comoVino: { fecha: '2026-06-16' } });
  expect([m?.sub, m?.subManual]).toEqual([antes, undefined]);
  expect((await estado(page)).fin.reglas).toEqual({});
});

it('an alert given up stays away until its cause changes', async () => {
  const copias = (n: number) =>
    Array.from({ length: 10 }, (_, i) => ({
      id: `t${n}-${i}`,
      fecha: `2026-0${n}-${20 + i}`,
      cents: -700 - i,
      concepto: `TIENDA ${'ABCDEFGHIJ'[i]?.repeat(5)}`,
      sub: 'casa-otros',
    }));
  const dos = (n: number) => [...copias(n), ...copias(n).map(m => ({ ...m, id: `${m.id}-bis` }))];
  const { page } = await conDinero(dos(5));
  await page.click('[data-accion="aviso-ignorar"]');
  await page.waitForSelector('text=Nada que mirar');
  await page.evaluate(nuevos => {
    (__olva.estado as () => { fin: { movimientos: unknown[] } })().fin.movimientos.push(...nuevos);
  }, dos(4));
  await page.click('#tab-todo');
  await page.click('#tab-finanzas');
  await page.waitForSelector('text=20 movimientos distorsionan las cuentas');
  await page.click('[data-accion="hoja-cuadrar"]');
  await boton(page, 'Quitar las 20 copias de los 2 meses');
  await toast(page, '20 copias quitadas de 2 meses');
  expect(await movs(page)).toHaveLength(20);
});
