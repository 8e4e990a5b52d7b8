import { afterAll, beforeAll, expect, test } from 'vitest';
import { type App, levanta, lista } from './app';
import { CONOCIDA, guardada } from './casa';

let app: App;
beforeAll(async () => {
  app = await levanta();
});
afterAll(() => app.cierra());

test('the page calls its own services and those it lists, and nobody else', async () => {
  const { page } = await app.abre({
    serviceWorkers: 'block',
    guardado: guardada(CONOCIDA),
    antes: async page => {
      await page.route(/^https:/, ruta =>
        ruta.fulfill({ body: 'si', headers: { 'access-control-allow-origin': '*' } }),
      );
      await page.route('**/data/juntos-*.json', ruta => ruta.abort());
      await page.route('**/data/nube.json', ruta =>
        ruta.fulfill({ json: { puente: 'https://puente.test/v1/', puenteBanco: 'no; connect-src *' } }),
      );
    },
  });
  await lista(page);
  const llama = (sitio: string) =>
    page.evaluate(async url => (await fetch(url)).text(), sitio).catch(() => 'no');
  expect(await llama('https://api.anthropic.com/v1/messages')).toBe('si');
  expect(await llama('https://puente.test/otra')).toBe('si');
  expect(await llama('data:,si')).toBe('si');
  expect(await llama('https://otro.test/v1/chat/completions')).toBe('no');
});
