import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, it } from 'vitest';
import { type App, levanta, lista } from './app';
import { estado, toast } from './pagina';

let app: App;
beforeAll(async () => {
  app = await levanta();
});
afterAll(() => app.cierra());

/** The household of the demo on a day in March, at its money, without network. */
async function enDinero() {
  const { page, quejas } = await app.abre({
    ruta: '?demo',
    antes: page => page.clock.setFixedTime(new Date('2026-03-15T10:00:00+01:00')),
  });
  await lista(page);
  await page.click('#tab-finanzas');
  await page.waitForSelector('#fin-tabs [data-t="sueldo"]');
  await page.context().setOffline(true);
  return { page, quejas };
}
const GRAFICO = 'svg[data-rango="super"]';
const columnas = (page: Page) => page.getAttribute(GRAFICO, 'data-n');
const cents = (texto: string) => Math.round(Number(texto.replace(/[^\d,-]/g, '').replace(',', '.')) * 100);

it('a drag narrows the chart, a tap lists the movements that add up to the month, and the way back restores all', async () => {
  const { page, quejas } = await enDinero();
  expect(await columnas(page)).toBe('15');
  await page.locator(GRAFICO).scrollIntoViewIfNeeded();
  const caja = (await page.locator(GRAFICO).boundingBox())!;
  const x = (columna: number) => caja.x + (caja.width * 0.86 * columna) / 14;
  await page.mouse.move(x(4), caja.y + 40);
  await page.mouse.down();
  await page.mouse.move(x(7), caja.y + 40, { steps: 3 });
  await page.mouse.move(x(9), caja.y + 40);
  await page.mouse.up();
  await expect.poll(() => columnas(page)).toBe('6');
  expect(await page.getAttribute(GRAFICO, 'data-desde')).toBe('4');

  await page.click('text=Ver los 15 meses');
  expect(await columnas(page)).toBe('15');

  await page.click('[data-accion="super-vista"][data-k="gastos"]');
  await page.click('[data-accion="super-bajar"][data-k="comida"]');
  await page.click('[data-accion="super-mes"][data-i="10"]');
  const detalle = page.locator('section.card', { hasText: 'Los apuntes de detrás' });
  const mas = detalle.locator('[data-accion="super-ops-mas"]');
  while (await mas.count()) await mas.click();
  const suma = async (donde: string) =>
    (await detalle.locator(donde).allTextContents()).reduce((total, texto) => total + cents(texto), 0);
  expect(await detalle.textContent()).toContain('Noviembre de 2025');
  expect(await suma('.pares dd')).toBeGreaterThan(0);
  expect(await suma('.lista .importe')).toBe(-(await suma('.pares dd')));

  await page.click('[data-accion="super-vista"][data-k="total"]');
  expect(await detalle.count()).toBe(0);
  expect(quejas).toEqual([]);
});

it('a payslip is corrected with its rate in step, and undo brings back what it was', async () => {
  const { page } = await enDinero();
  const fin = async () => JSON.stringify((await estado(page)).fin);
  await page.click('#fin-tabs [data-t="sueldo"]');
  await page.click('#fin-meses [data-mes="2026-02"]');
  const antes = await fin();
  await page.click('[data-accion="ver-nomina"]');
  await page.click('[data-accion="corregir-nomina"]');
  await page.fill('#no-neto', '');
  await page.click('[data-accion="confirmar-nomina"]');
  await toast(page, 'Sin el líquido no hay nómina que apuntar');
  await page.fill('#no-neto', '1.500');
  await page.fill('#no-bruto', '2.000,,');
  await page.click('[data-accion="confirmar-nomina"]');
  await toast(page, 'No entiendo «2.000,,»');
  await page.fill('#no-bruto', '2.000');
  await page.fill('#no-irpf', '300');
  expect(await page.inputValue('#no-irpf-pct')).toBe('15');
  await page.fill('#no-irpf-pct', '12,5');
  expect(await page.inputValue('#no-irpf')).toBe('250');
  await page.click('[data-accion="confirmar-nomina"]');
  await toast(page, 'Nómina corregida');
  const { nominas, movimientos } = (await estado(page)).fin;
  const nomina = nominas.find(n => n.mes === '2026-02')!;
  expect(nomina).toMatchObject({ netoCents: 150000, irpfCents: 25000, irpfPct: 12.5 });
  // What the bank told of stays as it told it.
  expect(movimientos.find(m => m.id === nomina.movId)?.cents).toBe(248605);
  await page.click('#toast >> text=Deshacer');
  await expect.poll(fin).toBe(antes);
});
