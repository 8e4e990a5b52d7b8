import type { Page } from 'playwright-core';
import type { Documento } from '../src/estado';
import { MODULO_IDS } from '../src/nucleo/modulos';

/** A household that is past the welcome. */
export const CONOCIDA = { presentado: true, despensaSembrada: true };
export const guardada = (doc: object) => ({ 'olva-v1': JSON.stringify(doc) });

/** The document in memory. */
export const estado = (page: Page) =>
  page.evaluate(() => (__olva.estado as () => unknown)()) as Promise<Documento>;
/** The document in storage. */
export const escrito = (page: Page) =>
  page.evaluate(() => JSON.parse(localStorage.getItem('olva-v1') ?? 'null')) as Promise<Documento | null>;

export const toast = (page: Page, texto: string) => page.waitForSelector(`#toast.on >> text=${texto}`);

/** Two taps on one spot in one go, however long the first one keeps a busy machine. */
export const dobleToque = (page: Page, selector: string) =>
  page.locator(selector).evaluate(async el => {
    el.scrollIntoView({ block: 'center' });
    const { x, y, width, height } = el.getBoundingClientRect();
    const [uno, otro] = [1, 2].map(
      detail => new MouseEvent('click', { bubbles: true, cancelable: true, detail }),
    ) as [MouseEvent, MouseEvent];
    // Under a fixed clock an event takes its time when first asked for it.
    Object.defineProperty(otro, 'timeStamp', { value: uno.timeStamp });
    el.dispatchEvent(uno);
    await new Promise(ya => setTimeout(ya, 150));
    document.elementFromPoint(x + width / 2, y + height / 2)?.dispatchEvent(otro);
  });

/** All optional modules, on. */
export const TODOS = Object.fromEntries(MODULO_IDS.map(id => [id, true]));

/** Passes the menu to the list, as far as one chooses; tells what the app says of it. */
export async function pasaElMenu(page: Page, alcance = 'Lo que queda de esta semana') {
  await page.click('#tab-casa');
  await page.click('#sub-casa [data-s="cocina"]');
  await page.click('#c-semana [data-accion="compra-desde-plan"]');
  await page.click(`#hoja >> text=${alcance}`);
  const dicho = await page.waitForSelector('#toast.on >> text=/a la lista|lo tenías todo/');
  return dicho.textContent();
}
