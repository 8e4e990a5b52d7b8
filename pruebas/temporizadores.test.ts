import { afterAll, beforeAll, expect, test } from 'vitest';
import { type App, levanta, lista } from './app';
import { conMovil } from './movil';
import { CONOCIDA, estado, guardada, toast } from './pagina';

let app: App;
beforeAll(async () => {
  app = await levanta();
});
afterAll(() => app.cierra());

const RECETA = 'ensalada-de-pasta-con-pollo';

async function abre({ movil = false } = {}) {
  const { page, quejas } = await app.abre({
    guardado: guardada(CONOCIDA),
    antes: async una => {
      await una.clock.install({ time: new Date('2026-03-02T10:00:00+01:00') });
      if (movil) await conMovil(una);
    },
  });
  await lista(page);
  await page.waitForFunction(() => !!__olva.ponerTemporizador);
  const pon = (datos: object) =>
    page.evaluate(
      uno => (__olva.ponerTemporizador as (d: object) => { id: number }).call(null, uno).id,
      datos,
    );
  return { page, quejas, pon };
}

test('one minute shows on every screen and rings within half a second of its end', async () => {
  const { page, quejas, pon } = await abre();
  await pon({ min: 1, etiqueta: 'El arroz' });
  for (const panel of ['salud', 'casa', 'finanzas', 'todo', 'hoy']) {
    await page.click(`#tab-${panel}`);
    expect(await page.isVisible('#tira-temp')).toBe(true);
  }
  const { fin } = (await estado(page)).temporizadores[0]!;
  await page.clock.pauseAt(fin! - 100);
  expect(await page.locator('#toast.on').count()).toBe(0);
  await page.clock.runFor(600);
  await toast(page, 'Ya está: el arroz');
  expect(await page.innerText('#tira-temp .reloj')).toBe('0:00');
  await page.click('#toast >> text=+1 min');
  await page.clock.runFor(1000);
  expect(await page.innerText('#tira-temp .reloj')).toMatch(/^0:5\d$/);

  // One that ends while the app is away has rung on the phone: coming back does not say it again.
  const seVe = (como: string) =>
    page.evaluate(valor => {
      Object.defineProperty(document, 'visibilityState', { value: valor, configurable: true });
      document.dispatchEvent(new Event('visibilitychange'));
    }, como);
  await seVe('hidden');
  await page.clock.runFor(90_000);
  await seVe('visible');
  await page.clock.runFor(1000);
  expect(await page.locator('#toast.on').count()).toBe(0);
  await page.click('#tira-temp >> text=Vale');
  expect(await page.isVisible('#tira-temp')).toBe(false);
  expect(quejas).toEqual([]);
});

test('its alarm waits on the phone, and is gone once stopped, however soon', async () => {
  const { page, pon } = await abre({ movil: true });
  const alarmas = () =>
    page.evaluate(() => [...movilFalso.pendientes.keys()].filter(id => id >= 30 && id < 50));
  await page.evaluate(() => {
    movilFalso.responde('botones', 'recursos', { alarma: true });
    movilFalso.tarda('avisos', 'requestPermissions', 2000);
  });
  await pon({ min: 10, etiqueta: 'El horno' });
  await page.click('#tira-temp >> text=Parar');
  await page.clock.runFor(5000);
  expect(await alarmas()).toEqual([]);

  await pon({ min: 10, etiqueta: 'El horno' });
  await page.clock.runFor(5000);
  expect(await alarmas()).toEqual([30]);
  const canales = await page.evaluate(() => movilFalso.llamado('avisos', 'createChannel'));
  expect(canales).toContainEqual(expect.objectContaining({ id: 'olva-cocina', sound: 'alarma_olva' }));

  // The button of a notice that belonged to an earlier timer stops nothing.
  const pulsa = (inicio: number) =>
    page.evaluate(
      suyo =>
        movilFalso.emite('avisos', 'localNotificationActionPerformed', {
          actionId: 'f:parar',
          notification: {
            id: 30,
            title: '',
            body: '',
            extra: { tipo: 'temporizador', temp: 1, inicio: suyo },
          },
        }),
      inicio,
    );
  await pulsa(1);
  expect((await estado(page)).temporizadores).toHaveLength(1);
  await pulsa((await estado(page)).temporizadores[0]!.inicio);
  await page.clock.runFor(1000);
  expect([(await estado(page)).temporizadores.length, await alarmas()]).toEqual([0, []]);
});

test('a step keeps the time that one gives it, and the recipe its place', async () => {
  const { page } = await abre();
  await page.evaluate(receta => (__olva.irADestino as (d: object) => void)({ receta }), RECETA);
  const alto = () => page.evaluate(() => document.querySelector('#hoja .hoja-caja')!.scrollTop);
  const chip = page.locator('#hoja .pasos li').nth(1).locator('.chip');
  await chip.click();
  const leyendo = await alto();
  expect(leyendo).toBeGreaterThan(100);
  await chip.click();
  await page.click('#hoja >> text=+1 min');
  await page.click('#hoja >> text=Usar siempre 11 min en este paso');
  await page.click('#hoja >> text=Volver a la receta');
  expect(await alto()).toBe(leyendo);
  await chip.click();
  await page.click('#hoja .pie-fijo >> text=Parar');
  expect(await chip.innerText()).toBe('11′*');
  expect(await alto()).toBe(leyendo);
});
