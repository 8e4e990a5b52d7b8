import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { type App, levanta, lista } from './app';
import { conMovil } from './movil';
import { CONOCIDA, estado, guardada, toast } from './pagina';

let app: App;
beforeAll(async () => {
  app = await levanta();
});
afterAll(() => app.cierra());

const HOY = '2026-03-02';
const perfil = { modulos: { deporte: true } };

async function abre({ hora = '10:00', movil = true, doc = {} } = {}) {
  const { page, quejas } = await app.abre({
    guardado: guardada({ ...CONOCIDA, perfil, ...doc }),
    antes: async una => {
      await una.clock.install({ time: new Date(`${HOY}T${hora}:00+01:00`) });
      if (movil) await conMovil(una);
    },
  });
  await lista(page);
  return { page, quejas };
}

const alCuerpo = (page: Page, subtab: string) =>
  page.click('#tab-salud').then(() => page.click(`#cuerpo-tabs [data-t="${subtab}"]`));

/** Nights from 23:40 to 7:30, the last one ended today, each with a siesta after it but today's. */
const conNoches = (page: Page) =>
  page.evaluate(hoy => {
    const en = (dias: number, hora: string) =>
      new Date(Date.parse(`${hoy}T${hora}:00+01:00`) - dias * 86_400_000).toISOString();
    const noches = [0, 1, 2, 3, 4, 5].flatMap(i => [
      { startDate: en(i + 1, '23:40'), endDate: en(i, '07:30') },
      ...(i ? [{ startDate: en(i, '15:00'), endDate: en(i, '16:00') }] : []),
    ]);
    movilFalso.responde('salud', 'readSamples', async ({ dataType }) => ({
      samples: dataType === 'sleep' ? noches : [],
    }));
  }, HOY);

test('the evening says when to go to bed: by habit, or by the first thing of tomorrow', async () => {
  const { page, quejas } = await abre({ hora: '20:00' });
  await conNoches(page);
  await alCuerpo(page, 'salud');
  await page.click('[data-accion=salud-conectar]');
  await toast(page, 'Conectado. Leyendo…');
  await page.click('#tab-hoy');
  const tarjeta = page.locator('#hoy-cuerpo .card:has(h3:text-is("Esta noche"))');
  expect(await tarjeta.textContent()).toContain(
    '23:30Para dormir 8 h y levantarte a las 07:30, como sueles.',
  );
  await page.evaluate(() => {
    Object.assign(__olva.vecinos as object, { eventosDe: () => [{ que: 'Dentista', hora: '08:00' }] });
    __olva.invalidar('hoy');
  });
  await page.waitForSelector('#hoy-cuerpo >> text=mañana lo primero es Dentista, 30 min antes de lo tuyo');
  expect(await tarjeta.textContent()).toContain('23:00');
  expect(quejas).toEqual([]);
});

test('an energy of 80 lets in more housework, once the user wants that', async () => {
  const salud = { on: true, ajustaCasa: false, datos: null, cuando: '', agua: {}, energiaManual: {} };
  const { page } = await abre({ doc: { salud } });
  // The question of the morning.
  await page.waitForSelector('#seg-banda');
  await page.fill('#en-valor', '101');
  await page.click('[data-accion=guardar-energia]');
  await toast(page, 'Un número del 1 al 100');
  await page.click('#seg-banda >> text=Buena');
  await page.click('[data-accion=guardar-energia]');
  await toast(page, 'Energía de hoy: 80 · Buena');
  await page.click('#tab-casa');
  await page.click('#sub-casa [data-s="tareas"]');
  const caben = () => page.textContent('#tareas >> text=Hoy caben');
  expect(await caben()).toContain('Hoy caben 30 min');
  await page.evaluate(() => (__olva.abrirPantalla as (id: string) => void)('aj-salud'));
  // A reading may end while one types.
  await page.fill('#energia-manual', '9');
  await page.evaluate(() => __olva.invalidar('aj-salud'));
  await page.waitForTimeout(200);
  expect(await page.inputValue('#energia-manual')).toBe('9');
  await page.fill('#energia-manual', '80');
  await page.click('#seg-casa-salud [data-casasalud=si]');
  await toast(page, 'El sueño ajustará las tareas de casa');
  await page.click('#aj-salud [data-cerrar-pantalla]');
  await page.waitForSelector('#tareas >> text=Hoy caben 35 min');
});

test('without a phone the app says so; a weight typed by hand moves the meals to the goal', async () => {
  const { page, quejas } = await abre({ movil: false });
  await alCuerpo(page, 'salud');
  await page.waitForSelector('text=Los datos de salud solo funcionan dentro de la app instalada.');
  await page.click('#cuerpo-tabs [data-t=peso]');
  await page.click('[data-accion=apuntar-peso]');
  await page.fill('#peso-kg', '300');
  await page.click('[data-accion=guardar-peso]');
  await toast(page, 'Ese peso no vale');
  await page.fill('#peso-kg', '80,0');
  await page.click('[data-accion=guardar-peso]');
  await toast(page, 'Guardado');
  await page.fill('#dep-obj-kg', '72.1');
  await page.click('[data-accion=dep-peso-ajusta]');
  const tarjeta = page.locator('#cuerpo-vista .card', { hasText: 'kcal al día' });
  expect(await tarjeta.textContent()).toContain('−440 kcal al día20 semanasDe 2.400 a 1.960 kcal');
  await page.click('#tab-casa');
  await page.waitForSelector('#h-sub >> text=1.960 kcal');
  expect(quejas).toEqual([]);
});

test('refused, silent or cut off, a reading says so, loses nothing and brings nothing back', async () => {
  const datos = { cuando: '', pasos: { [HOY]: 4321 }, ejercicio: [] };
  const { page } = await abre({
    doc: { salud: { on: true, datos, cuando: `${HOY}T08:59:00Z`, preguntarEnergia: false } },
  });
  await alCuerpo(page, 'salud');
  const releer = () => page.click('[data-accion=salud-sincronizar]');
  const pasos = async () => (await estado(page)).salud.datos?.pasos[HOY];
  const lecturas = ['readSamples', 'queryAggregated', 'queryWorkouts'] as const;
  const todas = (que: 'falla' | 'tarda', con: string | number) =>
    page.evaluate(
      ([metodos, guion, valor]) => {
        for (const metodo of metodos)
          (movilFalso[guion] as (...a: unknown[]) => void)('salud', metodo, valor);
      },
      [lecturas, que, con] as const,
    );

  // What is asked for during a reading is read after it.
  await todas('tarda', 300);
  await releer();
  await releer();
  await toast(page, 'Al día');
  await page.waitForFunction(() => movilFalso.llamado('salud', 'queryWorkouts').length === 2);
  await todas('tarda', 0);

  await todas('falla', 'sin permiso');
  await releer();
  await toast(page, 'No he podido leer de Health Connect: sin permiso');
  await todas('tarda', Number.POSITIVE_INFINITY);
  await releer();
  await toast(page, 'Leyendo…');
  await page.clock.fastForward(20_000);
  await toast(page, 'Health Connect no ha contestado en veinte segundos');
  expect(await pasos()).toBe(4321);

  await releer();
  await page.evaluate(() => (__olva.abrirPantalla as (id: string) => void)('aj-salud'));
  const desconectar = page.locator('[data-accion=salud-desconectar]');
  await desconectar.click();
  await page.clock.fastForward(1000);
  await desconectar.click();
  await toast(page, 'Desconectado y borrado del móvil');
  await page.clock.fastForward(30_000);
  expect((await estado(page)).salud).toEqual({
    on: false,
    ajustaCasa: false,
    cuando: '',
    datos: null,
    permisos: null,
    energiaManual: {},
    agua: {},
  });
});
