import { afterAll, beforeAll, expect, test } from 'vitest';
import type { Datos } from '../src/cascara/mundo';
import { type Documento, VERSION_ESQUEMA } from '../src/estado/documento';
import { type App, levanta, lista } from './app';
import { pesoDelInicio } from './peso';

let app: App;
beforeAll(async () => {
  app = await levanta();
});
afterAll(() => app.cierra());

/** Past the welcome of a first run. */
const CONOCIDO = {
  'olva-v1': JSON.stringify({ v: VERSION_ESQUEMA, presentado: true, despensaSembrada: true }),
};

test.each([
  { como: 'a first run', opciones: {} },
  { como: 'a known household', opciones: { guardado: CONOCIDO } },
  { como: 'the demo', opciones: { ruta: '?demo' } },
])('$como starts with nothing to complain about', async ({ opciones }) => {
  const { page, quejas } = await app.abre(opciones);
  await lista(page);
  await page.waitForTimeout(1500);
  expect(quejas).toEqual([]);
  expect(await page.evaluate(() => localStorage.getItem('olva-registro'))).toBeNull();
  expect(await page.isVisible('#aviso-demo')).toBe('ruta' in opciones);
  expect(await page.evaluate(() => document.documentElement.scrollWidth <= innerWidth)).toBe(true);
});

test('before the first screen no more than 150 KB are fetched', async () => {
  expect(await pesoDelInicio(app, CONOCIDO['olva-v1'])).toBeLessThan(150);
});

test.each(['nothing', 'juntos-luego', 'juntos-(primero|luego)'])(
  'with %s missing the recipes have their steps',
  async falta => {
    const { page } = await app.abre({
      guardado: CONOCIDO,
      antes: una => una.route(new RegExp(`/data/${falta}\\.json`), ruta => ruta.abort()),
    });
    await lista(page);
    const sinPasos = await page.evaluate(() =>
      (__olva.datos as () => Datos)().recetas.recetas.filter(({ pasos }) => !pasos?.length),
    );
    expect(sinPasos).toEqual([]);
  },
);

test.each([{ hasTouch: false }, { hasTouch: true }])(
  'every tab, strip and screen opens and closes (%o)',
  async modo => {
    const { page, quejas } = await app.abre({ guardado: CONOCIDO, ...modo });
    await lista(page);
    const toca = (selector: string) => (modo.hasTouch ? page.tap(selector) : page.click(selector));

    for (const panel of ['salud', 'casa', 'hoy', 'finanzas', 'todo']) {
      await toca(`#tab-${panel}`);
      expect(await page.isVisible(`#p-${panel}`)).toBe(true);
      const tiras = await page.locator(`#p-${panel} > .subtabs:visible [data-s]`).all();
      for (const boton of tiras) {
        await (modo.hasTouch ? boton.tap() : boton.click());
        expect(await boton.getAttribute('aria-selected')).toBe('true');
        const dentro = await page.locator(`#p-${panel} .sub.on .nivel-2:visible [data-s]:visible`).all();
        for (const hijo of dentro) {
          await (modo.hasTouch ? hijo.tap() : hijo.click());
          // Exactly one; it is painted with the next frame.
          await page.locator(`#p-${panel} .sub.on .sub.on:visible`).waitFor();
        }
      }
    }

    const pantallas = await page.$$eval('.pantalla', cajas => cajas.map(caja => caja.id));
    expect(pantallas).toHaveLength(18);
    for (const id of pantallas) {
      await page.evaluate(una => {
        const boton = Object.assign(document.createElement('button'), { id: 'puerta', textContent: una });
        boton.dataset.pantalla = una;
        boton.style.cssText = 'position:fixed;top:0;left:0;z-index:300';
        document.body.append(boton);
      }, id);
      await toca('#puerta');
      await page.waitForSelector(`#${id}.abierto`);
      if (modo.hasTouch) await page.tap(`#${id} [data-cerrar-pantalla]`);
      else await page.keyboard.press('Escape');
      await page.waitForSelector(`#${id}`, { state: 'hidden' });
      await page.evaluate(() => document.querySelector('#puerta')?.remove());
    }
    expect(quejas).toEqual([]);
  },
);

test('a strip fades the edge beyond which it goes on', async () => {
  const { page } = await app.abre({ guardado: CONOCIDO });
  await lista(page);
  await page.click('#tab-casa');
  await page.click('[data-s="recetario"]');
  await page.waitForSelector('#filtros-receta.desborda-der:not(.desborda-izq)');
  await page.evaluate(() => document.querySelector('#filtros-receta')?.scrollTo(9999, 0));
  await page.waitForSelector('#filtros-receta.desborda-izq:not(.desborda-der)');
});

test('without the recipes the failure screen shows, and its retry works once they are back', async () => {
  const { page } = await app.abre({
    guardado: CONOCIDO,
    antes: async una => {
      for (const f of ['juntos-primero', 'recetas'])
        await una.route(`**/data/${f}.json`, ruta => ruta.fulfill({ status: 404 }));
    },
  });
  await page.waitForSelector('#fallo');
  expect(await page.textContent('#fallo-que')).toBe('Faltan datos que la app necesita: el recetario.');
  await page.click('[data-accion="fallo-registro"]');
  await page.waitForSelector('#hoja >> text=datos:recetas');
  await page.keyboard.press('Escape');
  // The keyboard stays on the failure's own buttons.
  await page.keyboard.press('Tab');
  expect(await page.evaluate(() => document.activeElement?.textContent)).toBe('Reintentar');
  // Coming back to it meanwhile plans no week without dishes.
  await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')));
  await page.waitForTimeout(300);
  expect(await page.evaluate(() => (__olva.estado as () => Documento)().plan)).toEqual({});

  await page.unroute('**/data/recetas.json');
  await page.click('[data-accion="fallo-reintentar"]');
  await lista(page);
  expect(await page.isVisible('#fallo')).toBe(false);
});

test.each(['resto', 'resto|data'])(
  'without %s the app does not pass for started, and the retry brings all of it',
  async que => {
    let corta = true;
    const { page } = await app.abre({
      guardado: CONOCIDO,
      antes: pagina =>
        pagina.route(new RegExp(`/(${que})\\b`), ruta => (corta ? ruta.abort() : ruta.continue())),
    });
    await page.waitForSelector('#fallo:not([hidden])');
    expect(await page.isVisible('[data-accion="fallo-restaurar"]')).toBe(true);
    corta = false;
    await page.click('[data-accion="fallo-reintentar"]');
    await lista(page);
    await page.click('#tab-casa');
    await page.waitForSelector('#semana .card:not(.pasado)');
  },
);

test('a lesser file that is missing is named, and the app starts', async () => {
  const { page } = await app.abre({
    guardado: CONOCIDO,
    antes: async una => {
      for (const f of ['juntos-primero', 'juntos-luego', 'consejos', 'precios'])
        await una.route(`**/data/${f}.json`, ruta => ruta.fulfill({ body: 'null' }));
    },
  });
  await lista(page);
  expect(await page.textContent('#toast')).toBe('No he podido cargar los consejos ni los precios');
});
