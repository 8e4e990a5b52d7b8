import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { type App, levanta, lista } from './app';
import { CONOCIDA, escrito, estado, guardada, toast } from './pagina';

const [LUNES, JUEVES] = ['2026-03-02', '2026-03-05'];

let app: App;
beforeAll(async () => {
  app = await levanta();
});
afterAll(() => app.cierra());

/** A new home on that Monday at ten, at its household tasks. */
async function enTareas(sub = 'tareas') {
  const abierta = await app.abre({
    guardado: guardada(CONOCIDA),
    antes: page => page.clock.setFixedTime(new Date(`${LUNES}T10:00:00+01:00`)),
  });
  await entra(abierta.page, sub);
  return abierta;
}
async function entra(page: Page, sub = 'tareas') {
  await lista(page);
  await page.click('#tab-casa');
  await page.click('#sub-casa [data-s="tareas"]');
  await page.click(`#sub-tareas [data-s="${sub}"]`);
}

const tarjeta = (page: Page, titulo: string) =>
  page.locator('#cx-tareas .sub.on .card', { has: page.locator(`h3:text-is("${titulo}")`) });
const nombres = (page: Page, titulo: string) =>
  tarjeta(page, titulo).locator('.fila-t > b').allTextContents();
const marca = (page: Page, id: string) => page.click(`#tareas [data-accion="hacer-tarea"][data-id="${id}"]`);
const enSuHoja = async (page: Page, id: string, accion: string) => {
  await page.click(`#tareas [data-accion="ver-tarea"][data-id="${id}"]`);
  await page.click(`#hoja [data-accion="${accion}"]`);
};
const deshaz = async (page: Page) => {
  await page.click('#toast [data-accion="deshacer"]');
  await toast(page, 'Deshecho');
};

test('a day of the house: what fits, the washing and what follows, put off, moved, skipped and undone', async () => {
  const { page, quejas } = await enTareas();
  expect(await nombres(page, 'Hoy')).toHaveLength(4);
  expect(await tarjeta(page, 'Hoy').textContent()).toContain('Hoy caben 30 min de casa y la lista lleva 23');
  expect(await nombres(page, 'Esperando hueco')).toHaveLength(1);
  expect(await page.textContent('[data-id="casa-semana"]')).toContain('4 h 20');

  await marca(page, 'lavadora');
  await toast(page, 'Hecho · vuelve a tocar el viernes');
  expect(await tarjeta(page, 'Hoy').textContent()).toContain('sale de poner la lavadora · 11:30');

  const hayTender = async () => (await nombres(page, 'Hoy')).includes('Tender la ropa');
  for (const [accion, dice] of [
    ['posponer-tarea', 'A mañana'],
    ['saltar-tarea', 'Tender la ropa: esta vez no'],
    ['mover-tarea', 'Tender la ropa: toca el jueves'],
  ] as const) {
    await page.click('#tareas [data-accion="ver-tarea"][data-id="tender"]');
    await page.fill('#tarea-dia', JUEVES);
    await page.click(`#hoja [data-accion="${accion}"]`);
    await toast(page, dice);
    expect(await hayTender()).toBe(false);
    await deshaz(page);
    expect(await hayTender()).toBe(true);
  }

  // From its row, which it does not tick.
  await page.click('#tareas [data-accion="posponer-tarea"][data-id="tender"]');
  await toast(page, 'A mañana');
  expect(await nombres(page, 'Aplazadas a mañana')).toEqual(['Tender la ropa']);
  await deshaz(page);

  await enSuHoja(page, 'tender', 'hacer-tarea-hoja');
  await toast(page, 'Hecho');
  await page.waitForTimeout(200);
  const antes = await estado(page);
  await page.reload();
  await entra(page);
  expect((await escrito(page))?.tareas).toEqual(antes.tareas);
  expect(await tarjeta(page, 'Hoy').locator('[aria-pressed="true"]').count()).toBe(2);
  expect(quejas).toEqual([]);
});

test('an own task comes on the day chosen, follows another instead, and is gone without trace', async () => {
  const { page } = await enTareas('frecuencias');
  const guarda = () => page.click('#hoja [data-accion="guardar-tarea-propia"]');
  await page.click('[data-accion="nueva-tarea"]');
  await guarda();
  await toast(page, '¿Qué hay que hacer?');
  await page.fill('#tp-nombre', 'Regar <b>');
  await page.selectOption('#tp-frec', '14');
  await page.fill('#tp-empieza', JUEVES);
  await page.fill('#tp-hora', '20:00');
  await guarda();
  await toast(page, '«Regar <b>» añadida');
  const [{ id } = { id: '' }] = (await estado(page)).tareasProp;
  await page.click('#sub-tareas [data-s="tareas"]');
  const fila = page.locator(`#tareas .fila:has([data-id="${id}"])`);
  expect(await fila.textContent()).toContain('toca el jueves');

  // What was chosen in Frecuencias shows in the form, which decides from then on.
  await page.evaluate(una => {
    const s = (__olva.estado as () => { horasTarea: Record<string, string>; frec: Record<string, number> })();
    s.horasTarea[una] = '09:00';
    s.frec[una] = 21;
  }, id);
  await page.click(`#tareas [data-accion="ver-tarea"][data-id="${id}"]`);
  await page.click('#hoja [data-accion="editar-tarea"]');
  expect([await page.inputValue('#tp-hora'), await page.inputValue('#tp-frec')]).toEqual(['09:00', '21']);
  await page.click('[data-tpcuando="tras"]');
  expect(await page.inputValue('#tp-nombre')).toBe('Regar <b>');
  await page.selectOption('#tp-padre', 'basura');
  await guarda();
  await toast(page, 'Tarea cambiada');
  const { tareasProp, horasTarea, frec } = await estado(page);
  expect(tareasProp[0]).toMatchObject({
    hora: '09:00',
    encadenada: true,
    trasDe: { tarea: 'basura', minutos: 60 },
  });
  expect(Object.keys(tareasProp[0]!)).not.toContain('empieza');
  expect([horasTarea, frec]).toEqual([{}, {}]);
  expect(await fila.count()).toBe(0);
  await marca(page, 'basura');
  expect(await nombres(page, 'Hoy')).toContain('Regar <b>');

  await page.click(`#tareas [data-accion="ver-tarea"][data-id="${id}"]`);
  await page.click('#hoja [data-accion="editar-tarea"]');
  await page.click('#hoja [data-accion="borrar-tarea-propia"]');
  await toast(page, 'Borrada');
  expect(JSON.stringify(await estado(page))).not.toContain(id);
  await deshaz(page);
  expect(await nombres(page, 'Hoy')).toContain('Regar <b>');
});

test('a season is kept, a room is switched off with its tasks and comes back', async () => {
  const { page } = await enTareas('estancias');
  await page.click('[data-accion="estancia-sitio"][data-id="terraza"]');
  await page.click('#toast >> text=Apagar sus 2 tareas');
  await toast(page, '2 tareas apagadas. Están en Frecuencias → Apagadas');
  expect(await tarjeta(page, 'Terraza').count()).toBe(0);
  await page.click('[data-accion="estancia-sitio"][data-id="terraza"]');
  await toast(page, 'Terraza: de vuelta');
  expect(await tarjeta(page, 'Terraza').count()).toBe(0);
  await page.click('#sub-tareas [data-s="frecuencias"]');
  await page.click('[data-accion="plegar"][data-id="frec-apagadas"]');
  await page.click('[data-accion="encender-tarea"][data-id="terraza"]');
  await toast(page, 'Barrer y arreglar la terraza: como viene');
  await page.click('#sub-tareas [data-s="estancias"]');
  expect(await tarjeta(page, 'Terraza').textContent()).toContain('1 de 1 al día');

  // Out of its months a task would not come at all.
  await page.clock.setFixedTime(new Date('2026-10-20T10:00:00+02:00'));
  await page.click('#sub-tareas [data-s="tareas"]');
  await page.evaluate(() => __olva.invalidar('casa'));
  await page.click('#tareas [data-accion="ver-tarea"][data-id="radiadores"]');
  await page.fill('#tarea-dia', '2026-12-03');
  await page.click('#hoja [data-accion="mover-tarea"]');
  await toast(page, 'Solo toca en octubre y noviembre');
  expect(await page.isVisible('#hoja')).toBe(true);
});

test('a pasted list becomes items, one at a time they are struck', async () => {
  const { page } = await enTareas('listas');
  const campo = page.locator('#k-listas textarea').first();
  await campo.fill(`bombillas, tornillos; ${'x'.repeat(300)}\ncola`);
  await campo.press('Enter');
  const textos = () => page.locator('#k-listas .fila-t > b').allTextContents();
  await expect.poll(textos).toEqual(['bombillas', 'tornillos', 'x'.repeat(120), 'cola']);
  await expect.poll(() => page.evaluate(() => document.activeElement?.tagName)).toBe('TEXTAREA');

  // What is half typed outlives the taps beside it.
  await campo.fill('a medias');
  await page.click('#k-listas [aria-label="Tachar tornillos"]');
  await expect.poll(textos).toEqual(['bombillas', 'x'.repeat(120), 'cola', 'tornillos']);
  expect(await campo.inputValue()).toBe('a medias');

  await page.click('[data-accion="lista-nueva"]');
  await page.fill('#lista-nombre', 'Arreglos');
  await page.press('#lista-nombre', 'Enter');
  await expect
    .poll(async () => (await estado(page)).listas.map(l => l.nombre))
    .toEqual(['Pendientes de casa', 'Arreglos']);
});

test('by keyboard a ticked task keeps the focus, and the same key once more presses no neighbour of a button that goes', async () => {
  const { page } = await enTareas();
  const ultima = page.locator('#tareas [data-accion="hacer-tarea"]').last();
  const id = await ultima.getAttribute('data-id');
  await ultima.press('Enter');
  await toast(page, 'Hecho');
  await expect.poll(() => page.evaluate(() => (document.activeElement as HTMLElement).dataset.id)).toBe(id);

  await page.evaluate(() => {
    (__olva.estado as () => { perfil: object })().perfil = { modulos: { habitos: true } };
    __olva.invalidar('cuidados');
  });
  await page.click('#tab-salud');
  await page.click('#sub-salud [data-s="cuidados"]');
  const ideas = page.locator('[data-accion="hab-sugerencia"]');
  const habitos = async () => (await estado(page)).habitos.lista.length;
  await ideas.first().press('Enter');
  await expect.poll(habitos).toBe(1);
  await page.evaluate(() => __olva.pintado());
  await page.keyboard.press('Enter');
  expect(await habitos()).toBe(1);
});
