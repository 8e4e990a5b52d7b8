import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { type App, levanta, lista } from './app';
import { CONOCIDA, estado, guardada, toast } from './pagina';

let app: App;
beforeAll(async () => {
  app = await levanta();
});
afterAll(() => app.cierra());

/** A Monday. */
const HOY = '2026-03-02';

async function abre(deporte = {}) {
  const { page, quejas } = await app.abre({
    guardado: guardada({ ...CONOCIDA, perfil: { modulos: { deporte: true } }, deporte }),
    antes: una => una.clock.install({ time: new Date(`${HOY}T18:02:00+01:00`) }),
  });
  await lista(page);
  await page.click('#tab-salud');
  return { page, quejas };
}
const subtab = (page: Page, t: string) => page.click(`#cuerpo-tabs [data-t="${t}"]`);

async function monta(page: Page, ...elegidos: string[]) {
  await subtab(page, 'entrenar');
  await page.click('[data-accion=dep-gim-ajustes]');
  for (const elegido of elegidos) await page.click(`#hoja ${elegido}`);
  await page.click('[data-accion=dep-gim-guardar]');
  await toast(page, 'Rutina montada');
}

test('a beginner with only the body gets a routine, keeps what is pinned and loses nothing by a reload', async () => {
  const { page, quejas } = await abre();
  await monta(page);
  const vista = page.locator('#cuerpo-vista');
  for (const texto of ['7 huecos', 'Unos 34 minutos', 'Unos 29 minutos'])
    expect(await vista.textContent()).toContain(texto);
  // The last one, up to the top and pinned: chance may have chosen either of two.
  const sesionA = async () => (await estado(page)).deporte?.gim?.rutina?.sesiones[0]?.ejercicios ?? [];
  const ultimo = (await sesionA())[3]?.id;
  await page.click('[data-accion=dep-abrir][data-k="0:3"]');
  for (let i = 0; i < 3; i++) await page.click('[data-accion=dep-mover][data-d="-1"]');
  await page.click('[data-accion=dep-fijar]');
  await page.click('[data-accion=dep-gim-regenerar]');
  await toast(page, 'Otra rutina, con lo fijo en su sitio');
  const primera = await sesionA();
  expect(primera[0]).toMatchObject({ id: ultimo, fijo: true });
  expect(primera.map(({ id }) => id)).toEqual([ultimo, 'sentadilla_cuerpo', 'flexiones', 'puente_gluteo']);
  await page.reload();
  await lista(page);
  expect(await sesionA()).toEqual(primera);
  expect(quejas).toEqual([]);
});

test('one tap logs a set, what is typed outlives a repaint, and the session closes with its real length', async () => {
  const serie = { reps: 12, kg: 100, hora: '18:00' };
  const registro = { '2026-02-23': { sentadilla_barra: { series: [serie, serie, serie] } } };
  const { page, quejas } = await abre({ registro });
  await monta(page, '[data-material=barra]', '[data-nivel="3"]');
  await subtab(page, 'hoy');
  expect(await page.inputValue('#kg-sentadilla_barra')).toBe('105');
  await page.click('[data-accion=dep-serie][data-id=sentadilla_barra]');
  await page.clock.runFor(38 * 60_000);
  await page.fill('#reps-sentadilla_barra', '8');
  await page.fill('#kg-sentadilla_barra', '102,5');
  await page.evaluate(() => __olva.invalidar('mod-cuerpo'));
  await page.clock.runFor(100);
  await page.click('[data-accion=dep-serie][data-id=sentadilla_barra]');
  expect((await estado(page)).deporte?.registro?.[HOY]?.sentadilla_barra?.series).toEqual([
    { reps: 12, kg: 105, hora: '18:02' },
    { reps: 8, kg: 102.5, hora: '18:40' },
  ]);
  await page.clock.runFor(1000);
  await page.fill('#kg-sentadilla_barra', '90');
  await page.click('[data-accion=dep-serie][data-id=sentadilla_barra]');
  expect(await page.inputValue('#kg-sentadilla_barra')).toBe('105');
  await page.click('[data-accion=dep-gim-hecha]');
  await toast(page, 'Cuerpo entero A: apuntada');
  expect((await estado(page)).deporte?.sesiones).toMatchObject([{ tipo: 'gimnasio', min: 41 }]);
  expect(await page.locator('[data-accion=dep-serie]').count()).toBe(0);
  await page.click('#toast >> text=Deshacer');
  await page.waitForSelector('[data-accion=dep-serie]');
  expect((await estado(page)).deporte?.sesiones ?? []).toEqual([]);
  expect(quejas).toEqual([]);
});
