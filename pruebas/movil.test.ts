import { afterAll, beforeAll, expect, test } from 'vitest';
import { type App, levanta } from './app';
import { conMovil } from './movil';

let app: App;
beforeAll(async () => {
  app = await levanta();
});
afterAll(() => app.cierra());

test('on the phone, back on an app with nothing open leaves it', async () => {
  const { page } = await app.abre({ antes: conMovil, ruta: '?demo' });
  await page.waitForSelector('html.listo');
  await page.evaluate(() => movilFalso.emite('app', 'backButton'));
  expect(await page.evaluate(() => movilFalso.llamado('app', 'exitApp'))).toHaveLength(1);
});

test('the updater hears that the bundle started, even when the start fails', async () => {
  const { page } = await app.abre({
    antes: async una => {
      await conMovil(una);
      for (const f of ['juntos-primero', 'recetas'])
        await una.route(`**/data/${f}.json`, ruta => ruta.fulfill({ status: 404 }));
    },
  });
  await page.waitForSelector('#fallo');
  expect(await page.evaluate(() => movilFalso.llamado('actualizador', 'notifyAppReady'))).toHaveLength(1);
  expect(await page.textContent('#version')).toBe('Olva · versión 1.0.0');
});
