/*
 * Runs the app in a page as if it were installed on a phone: conMovil puts a pretend phone in
 * place before the page loads. The tests emit the phone's events through movilFalso, or break the
 * start, and then read which calls the app made to the phone.
 */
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
      // With these two files answered 404 the start ends in #fallo, yet the updater must still be
      // told exactly once.
      for (const f of ['juntos-primero', 'recetas'])
        await una.route(`**/data/${f}.json`, ruta => ruta.fulfill({ status: 404 }));
    },
  });
  await page.waitForSelector('#fallo');
  expect(await page.evaluate(() => movilFalso.llamado('actualizador', 'notifyAppReady'))).toHaveLength(1);
  expect(await page.textContent('#version')).toBe('Olva · versión 1.0.0');
});

test('a touch on a notice opens what was saved for the user, never a file of the private storage', async () => {
  const { page } = await app.abre({ antes: conMovil, ruta: '?demo' });
  await page.waitForSelector('html.listo');
  const abierto = await page.evaluate(async () => {
    for (const abrir of [
      'file:///storage/emulated/0/Documents/Olva/diario%20de%20mayo.pdf',
      'file:///data/user/0/es.olva.app/files/widget.json',
      'file:///storage/emulated/0/Documents/Olva/..%2F..%2Fpresencia.json',
    ])
      movilFalso.emite('avisos', 'localNotificationActionPerformed', {
        actionId: 'tap',
        notification: { id: 20, extra: { abrir, mime: 'application/x-otra' } },
      });
    // The app may go on working after the events are emitted, so its calls are read 100 ms later.
    await new Promise(ya => setTimeout(ya, 100));
    return movilFalso.llamado('abridor', 'open');
  });
  // What gets opened is the last name of each path, put under Olva in Documents:
  // "..%2F..%2Fpresencia.json" ends as presencia.json. The PDF goes out with its own type, not the
  // mime that the notice carried.
  expect(abierto).toMatchObject([
    { filePath: 'file:///DOCUMENTS/Olva/diario%20de%20mayo.pdf', contentType: 'application/pdf' },
    { filePath: 'file:///DOCUMENTS/Olva/widget.json' },
    { filePath: 'file:///DOCUMENTS/Olva/presencia.json' },
  ]);
});
