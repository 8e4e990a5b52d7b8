/*
 * Walks through the welcome that a user without saved data meets, and checks what its four steps
 * leave in the state. `nuevo` opens such a page and hands back `sigue`, which answers one step.
 * The tests go through it whole, with double taps, and skipping part of the way; each ends on the
 * week, whose toast tells that the state can be read.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { type App, levanta, lista } from './app';
import { dobleToque, escrito, estado, toast } from './pagina';

let app: App;
beforeAll(async () => {
  app = await levanta();
});
afterAll(() => app.cierra());

const nuevo = async () => {
  const { page } = await app.abre();
  await lista(page);
  const sigue = () => page.click('[data-accion="bien-siguiente"]');
  return { page, sigue };
};

test('a new user answers, and lands on the week', async () => {
  const { page, sigue } = await nuevo();
  // Escape must not close the welcome, which is left only by finishing or skipping.
  await page.keyboard.press('Escape');
  expect(await page.isVisible('#bienvenida')).toBe(true);

  await page.fill('#bien-peso', '72,,5');
  await sigue();
  await toast(page, 'Ese peso no vale');
  // The refused weight keeps the same step on screen, so the field is still there to be corrected.
  await page.fill('#bien-peso', '72.5');
  await sigue();
  await page.click('[data-accion="bien-dia"][data-n="3"]');
  await page.click('[data-accion="bien-dia"][data-n="0"]');
  await sigue();
  await page.click('[data-accion="bien-equipo"] >> text=Freidora de aire');
  await page.click('[data-accion="bien-equipo"][data-id="horno"]');
  await sigue();
  const sal = page.locator('[data-accion="bien-basico"]', { hasText: /^Sal$/ });
  await sal.click();
  expect(await sal.getAttribute('aria-pressed')).toBe('false');
  await page.click('text=Hacer mi primera semana');

  await toast(page, 'Esta es tu semana. Cámbiala tocando cualquier plato.');
  expect(await page.isVisible('#bienvenida')).toBe(false);
  expect(await page.isVisible('#c-semana')).toBe(true);
  const S = await estado(page);
  expect(S.pesoManual).toBe(72.5);
  // The day buttons toggle: 3 made Wednesday free, while 0 was free beforehand and no longer is.
  expect(S.tipo?.filter(dia => dia.libre).map(dia => dia.nombre)).toEqual(['miércoles', 'sábado']);
  expect(S.tipo?.[0]?.bloques.length).toBeGreaterThan(0);
  // What is switched off stays as `false` and keeps its key.
  expect(S.equipo).toEqual({ sarten: true, horno: false, olla: true, microondas: true, airfryer: true });
  expect(S.despensa.harina?.n).toBe(1);
  // Flour was left as it came and counts as 1; salt was unmarked and has no entry at all.
  expect(S.despensa.sal).toBeUndefined();

  const alergias = page.locator('#nav-semana [data-accion="mirar-alergias"]');
  await alergias.click();
  await page.click('#aj-perfil [data-cerrar-pantalla]');
  // Having opened the screen is enough for the reminder to go, even with nothing filled in.
  await alergias.waitFor({ state: 'detached' });

  await page.reload();
  await lista(page);
  expect(await page.isVisible('#bienvenida')).toBe(false);
  expect((await escrito(page))?.pesoManual).toBe(72.5);
});

test('a double tap answers one step, and nothing of what comes up under the finger', async () => {
  const { page } = await nuevo();
  for (const paso of [2, 3, 4]) {
    await dobleToque(page, '[data-accion="bien-siguiente"]');
    expect(await page.textContent('.bien-cuenta')).toBe(`${paso} de 4`);
  }
  // After the last step the week takes the place of the button, so a second tap that got through
  // could open a dish in `#hoja`.
  await dobleToque(page, '[data-accion="bien-siguiente"]');
  await toast(page, 'Esta es tu semana');
  expect(await page.isVisible('#hoja')).toBe(false);
});

// A step needs only to be reached for its defaults to be kept: after one step the days are on
// screen and `tipo` exists, after two the equipment has its five keys.
test.each([
  { pasos: 0, tipo: false, equipo: 0 },
  { pasos: 1, tipo: true, equipo: 0 },
  { pasos: 2, tipo: true, equipo: 5 },
])('skipping after $pasos steps leaves the rest as it came', async ({ pasos, tipo, equipo }) => {
  const { page, sigue } = await nuevo();
  for (let i = 0; i < pasos; i++) await sigue();
  // A weight typed but not confirmed with `sigue` is dropped on skipping.
  if (!pasos) await page.fill('#bien-peso', '90');
  await page.click('[data-accion="bien-saltar"]');
  await toast(page, 'Esta es tu semana');
  const S = await estado(page);
  expect(S.pesoManual).toBeNull();
  expect(!!S.tipo).toBe(tipo);
  expect(Object.keys(S.equipo)).toHaveLength(equipo);
  expect(S.despensa.sal?.n).toBe(1);
  expect(S.presentado).toBe(true);
});
