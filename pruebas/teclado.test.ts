// Going through a day with the keyboard alone: each key leaves the focus somewhere that says where one is.

import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { type App, levanta, lista } from './app';
import { estado } from './pagina';

let app: App;
beforeAll(async () => {
  app = await levanta();
});
afterAll(() => app.cierra());

const enfocado = (page: Page) =>
  page.evaluate(() => {
    const activo = document.activeElement as HTMLElement;
    return activo === document.body
      ? ''
      : (activo.getAttribute('aria-label') ?? activo.textContent ?? '').trim();
  });

test('after a key the focus is on what was pressed, or on the tab that it led to', async () => {
  const { page } = await app.abre({ ruta: '?demo' });
  await lista(page);
  const pulsa = async (selector: string) => {
    await page.locator(`${selector}:visible`).first().press('Enter');
    await page.evaluate(() => __olva.pintado());
  };

  await pulsa('#tab-casa');
  await pulsa('[data-accion="ir-sesion"]');
  await expect.poll(() => enfocado(page)).toBe('Sesión de cocina');

  await pulsa('#tab-hoy');
  await pulsa('[data-accion="tambien-hoy"]');
  await pulsa('[data-accion="agua"]');
  await expect.poll(() => page.textContent('#cuantos')).toBe('1');

  await pulsa('#tab-finanzas');
  expect(await page.textContent('#cuantos')).toBe('');
  await pulsa('#fin-tabs [data-t="flujo"]');
  // The strip of months moves with the chosen one.
  const mes = page.locator('#fin-meses [data-mes]').nth(2);
  const cual = await mes.getAttribute('data-mes');
  await mes.press('Enter');
  await expect
    .poll(() => page.evaluate(() => (document.activeElement as HTMLElement).dataset.mes))
    .toBe(cual);

  // Past all that a screen holds, the tabs are one key away, and the arrows go along them.
  await page.keyboard.press('Escape');
  await expect.poll(() => enfocado(page)).toBe('Hoy');
  await page.keyboard.press('ArrowRight');
  await expect.poll(() => enfocado(page)).toBe('Finanzas');

  await pulsa('#tab-todo');
  await pulsa('[data-accion="ir-modulo"][data-id="mod-seres"], [data-pantalla="mod-seres"]');
  await pulsa('#seres-tabs-seg [data-t="animales"]');
  await expect.poll(() => enfocado(page)).toBe('Animales');

  // Its row in the settings has changed meanwhile, and those of the modules too.
  await page.keyboard.press('Escape');
  await pulsa('[data-pantalla="ajustes"]');
  await pulsa('[data-pantalla="aj-perfil"]');
  await pulsa('[data-accion="modulo"][data-id="asistente"]');
  await page.keyboard.press('Escape');
  await expect.poll(() => enfocado(page)).toContain('Perfil');
});

test('the same key once more presses no button of the row that takes the place of the one answered', async () => {
  const { page } = await app.abre({ ruta: '?demo' });
  await lista(page);
  await page.click('#tab-finanzas');
  await page.click('#sub-finanzas [data-s="papeles"]');
  const contestados = async () => Object.keys((await estado(page)).papeles.ignora).length;
  await page.locator('[data-accion="contrato-fijo-no"]').first().press('Enter');
  await expect.poll(contestados).toBe(1);
  await page.evaluate(() => __olva.pintado());
  await page.keyboard.press('Enter');
  expect(await contestados()).toBe(1);
});

test('out of the welcome one comes to the week that it has made', async () => {
  const { page } = await app.abre();
  await page.locator('[data-accion="bien-saltar"]').press('Enter');
  await expect.poll(() => enfocado(page)).toBe('La semana');
});

test('what one tabs to in a form does not stay under its title or its buttons', async () => {
  const { page } = await app.abre({ ruta: '?demo', viewport: { width: 360, height: 480 } });
  await lista(page);
  await page.click('#sub-hoy [data-s="mes"]');
  await page.click('[data-accion="nuevo-evento"]');
  const tapados: string[] = [];
  for (const tecla of [...Array(24).fill('Tab'), ...Array(24).fill('Shift+Tab')]) {
    await page.keyboard.press(tecla);
    const tapado = await page.evaluate(() => {
      const activo = document.activeElement as HTMLElement;
      const { left, top, height } = activo.getBoundingClientRect();
      return activo.contains(document.elementFromPoint(left + 12, top + height / 2)) ? '' : activo.outerHTML;
    });
    if (tapado) tapados.push(tapado);
  }
  expect(tapados).toEqual([]);
});

test('copying, and stopping a timer, leave the keyboard within the sheet', async () => {
  const { page } = await app.abre({ ruta: '?demo' });
  await lista(page);
  const abre = (accion: string) => page.locator(`[data-accion="${accion}"]:visible`).first().press('Enter');
  const dentro = () => page.evaluate(() => !!document.activeElement?.closest('#hoja'));
  await page.evaluate(() => (__olva.abrirPantalla as (id: string) => void)('aj-datos'));
  await abre('diagnostico');
  await abre('compartir-diagnostico');
  await page.waitForSelector('#toast.on >> text=Copiado');
  expect(await dentro()).toBe(true);
  await page.keyboard.press('Escape');
  await page.keyboard.press('Escape');

  await abre('ver-receta');
  await abre('temp-hoja');
  await abre('temp-libre');
  await abre('temp-hoja');
  await page.locator('#hoja [data-accion="temp-parar"]').press('Enter');
  await page.waitForSelector('#hoja [data-accion="temp-parar"]', { state: 'detached' });
  await page.keyboard.press('Tab');
  expect(await dentro()).toBe(true);
});
