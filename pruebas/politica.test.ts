import { afterAll, beforeAll, expect, test } from 'vitest';
import { type App, levanta, lista } from './app';
import { CONOCIDA, guardada, TODOS } from './pagina';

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

test('markup that somebody slips in is text where a number was expected, and no script of it runs', async () => {
  const malo = '"><img src="no" alt="colado">';
  const { page, quejas } = await app.abre({
    guardado: guardada({
      ...CONOCIDA,
      perfil: { modulos: TODOS },
      botiquin: { items: [{ id: 'b1', nombre: 'Ibuprofeno', n: malo }] },
      temporizadores: [{ id: malo, tipo: 'cuenta', etiqueta: 'Arroz', fin: Date.now() + 600_000 }],
    }),
  });
  await lista(page);
  await page.evaluate(() => (__olva.abrirPantalla as (id: string) => void)('mod-botiquin'));
  await page.click('text=Ibuprofeno');
  await page.waitForSelector('#bi-n');
  expect(await page.locator('[alt="colado"]').count()).toBe(0);

  // The page's own first script passes; it names its fingerprint.
  expect(quejas.filter(queja => queja.includes('Content Security Policy'))).toEqual([]);
  const corre = await page.evaluate(async () => {
    document.body.insertAdjacentHTML('beforeend', '<img src="data:," onerror="window.name = \'colado\'">');
    await new Promise(ya => setTimeout(ya, 200));
    return window.name;
  });
  expect(corre).toBe('');

  // Nor does it fetch anything from elsewhere, by which it could tell what it stands beside.
  const pedidos: string[] = [];
  page.on('response', respuesta => pedidos.push(respuesta.url()));
  await page.route(/^https:/, ruta => ruta.fulfill({ body: '' }));
  await page.evaluate(async () => {
    document.body.insertAdjacentHTML(
      'beforeend',
      '<link rel="stylesheet" href="https://otro.test/a.css"><iframe src="https://otro.test/b"></iframe>' +
        '<style>@font-face { font-family: x; src: url(https://otro.test/c) }</style><p style="font-family: x">a',
    );
    await new Promise(ya => setTimeout(ya, 500));
  });
  expect(pedidos).toEqual([]);
});
