import { cp, mkdtemp, readdir, readFile, rename, rm, writeFile } from 'node:fs/promises';
import { createServer, type Server } from 'node:http';
import type { AddressInfo } from 'node:net';
import { tmpdir } from 'node:os';
import { extname, join } from 'node:path';
import { type Browser, type BrowserContext, chromium, type Page } from 'playwright-core';
import { afterAll, afterEach, beforeAll, beforeEach, expect, test } from 'vitest';
import { buscaChromium } from '../herramientas/chromium.mjs';
import { escribeTrabajador } from '../herramientas/sinRed';
import { lista } from './app';
import { conMovil } from './movil';

const TIPOS: Record<string, string> = {
  '.html': 'text/html',
  '.js': 'text/javascript',
  '.css': 'text/css',
  '.json': 'application/json',
  '.svg': 'image/svg+xml',
};

let navegador: Browser;
let contexto: BrowserContext;
let carpeta: string;
let servidor: Server;
let url: string;
let puente = 0;

/** The app in a folder of its own, beside a service that counts its answers. */
beforeEach(async () => {
  carpeta = await mkdtemp(join(tmpdir(), 'olva-'));
  await cp(process.env.OLVA_DIST ?? 'dist', carpeta, { recursive: true });
  servidor = createServer(async ({ url: ruta = '/' }, respuesta) => {
    const { pathname } = new URL(ruta, 'http://x');
    if (pathname === '/sync/indice') return respuesta.end(String(++puente));
    const fichero = pathname.replace(/^\/app\//, '') || 'index.html';
    try {
      const datos = await readFile(join(carpeta, fichero));
      respuesta.setHeader('content-type', TIPOS[extname(fichero)] ?? 'application/octet-stream');
      // As many servers do: the page asks for its modules with an origin, the worker without.
      respuesta.setHeader('vary', 'Origin');
      return respuesta.end(datos);
    } catch {
      respuesta.statusCode = 404;
      return respuesta.end();
    }
  });
  await new Promise<void>(listo => servidor.listen(0, '127.0.0.1', listo));
  url = `http://127.0.0.1:${(servidor.address() as AddressInfo).port}/app/`;
  contexto = await navegador.newContext();
});
const para = () => {
  servidor.closeAllConnections();
  return new Promise(listo => servidor.close(listo));
};
afterEach(async () => {
  await contexto.close();
  await para();
  await rm(carpeta, { recursive: true });
});
beforeAll(async () => {
  navegador = await chromium.launch({ executablePath: buscaChromium() });
});
afterAll(() => navegador.close());

const abre = async (ruta = '') => {
  const page = await contexto.newPage();
  await page.goto(url + ruta);
  await lista(page);
  return page;
};
/** The worker of this version has taken over. */
const instalado = (page: Page) =>
  page.evaluate(async () => {
    const { active } = await navigator.serviceWorker.ready;
    while (active?.state !== 'activated') await new Promise(ya => setTimeout(ya, 50));
    return caches.keys();
  });
const pide = (page: Page, ruta: string) =>
  page.evaluate(async una => {
    const respuesta = await fetch(una);
    return `${respuesta.status} ${await respuesta.text()}`;
  }, ruta);

test('with the server stopped the second visit starts and works, the demo too', async () => {
  await instalado(await abre());
  await para();
  const page = await abre();
  await page.click('[data-accion="bien-saltar"]');
  await page.click('#tab-todo');
  await page.fill('#busca-dest', 'perfil');
  await page.click('#busca-res .fila');
  await page.waitForSelector('#aj-perfil.abierto');
  await (await abre('?demo')).waitForSelector('#aviso-demo:not([hidden])');
});

test('only good answers of the app itself are kept', async () => {
  await instalado(await abre());
  const page = await abre();
  expect([await pide(page, '/sync/indice'), await pide(page, '/sync/indice')]).toEqual(['200 1', '200 2']);
  expect(await pide(page, 'fotos/lentejas.txt')).toBe('404 ');
  await writeFile(join(carpeta, 'nuevo.txt'), 'ya está');
  expect(await pide(page, 'nuevo.txt')).toBe('200 ya está');
  await page.waitForFunction(() => caches.match('nuevo.txt'));
  await rm(join(carpeta, 'nuevo.txt'));
  expect(await pide(page, 'nuevo.txt')).toBe('200 ya está');
  expect(await page.evaluate(async () => (await fetch('nuevo.txt', { method: 'POST' })).status)).toBe(404);
});

test('a change in any file reaches the browser, and the old cache goes', async () => {
  const antes = await instalado(await abre());
  const cambios = join(carpeta, 'data/cambios.json');
  await writeFile(cambios, '{"versiones":[{"version":"9.9.9"}]}');
  await escribeTrabajador(carpeta, await readFile('src/sw.ts', 'utf8'));
  const vieja = await abre();
  await vieja.evaluate(async nombre => {
    const caducado = async () => !(await caches.keys()).includes(nombre);
    while (!(await caducado())) await new Promise(ya => setTimeout(ya, 50));
  }, antes[0] ?? '');
  const nueva = await abre();
  expect(await pide(nueva, 'data/cambios.json')).toContain('9.9.9');
  expect(await instalado(nueva)).toHaveLength(1);
});

test('after an update the app starts whatever page the host sends, and is the new one in the end', async () => {
  await instalado(await abre());
  const [pagina, assets] = [join(carpeta, 'index.html'), join(carpeta, 'assets')];
  const vieja = await readFile(pagina, 'utf8');
  const suya = /index-[\w-]+(?=\.js)/.exec(vieja)![0];
  for (const fichero of [pagina, ...(await readdir(assets)).map(uno => join(assets, uno))])
    await writeFile(fichero, (await readFile(fichero, 'utf8')).replaceAll(suya, 'index-nueva'));
  await rename(join(assets, `${suya}.js`), join(assets, 'index-nueva.js'));
  await escribeTrabajador(carpeta, await readFile('src/sw.ts', 'utf8'));

  const version = (page: Page) =>
    page.evaluate(() => document.querySelector<HTMLScriptElement>('script[type=module]')?.src);
  const nueva = await readFile(pagina, 'utf8');
  await writeFile(pagina, vieja);
  for (const _vez of [1, 2]) {
    const page = await abre();
    expect(await version(page)).toContain(suya);
    // Time for the worker to look for what is new.
    await page.waitForTimeout(500);
  }
  // A host that counts its visits adds a script to every page.
  await writeFile(pagina, nueva.replace('</body>', '<script>globalThis.visitas = 1</script></body>'));
  await expect.poll(async () => version(await abre()), { timeout: 20_000 }).toContain('index-nueva');
});

test('a new version that takes over while the old one is starting does not stop it: the new one starts', async () => {
  const [vieja = ''] = await instalado(await abre());
  const assets = join(carpeta, 'assets');
  const resto = (await readdir(assets)).find(uno => uno.startsWith('resto-'))!;
  for (const fichero of (await readdir(assets)).filter(uno => uno.endsWith('.js')))
    await writeFile(
      join(assets, fichero),
      (await readFile(join(assets, fichero), 'utf8')).replaceAll(resto, 'resto-nuevo.js'),
    );
  await rename(join(assets, resto), join(assets, 'resto-nuevo.js'));
  await escribeTrabajador(carpeta, await readFile('src/sw.ts', 'utf8'));

  const page = await contexto.newPage();
  // A slow phone: its data come once the old files are gone.
  await page.addInitScript(vieja => {
    const pide = fetch;
    globalThis.fetch = async (...datos) => {
      await (await navigator.serviceWorker.getRegistration())?.update();
      while ((await caches.keys()).includes(vieja)) await new Promise(ya => setTimeout(ya, 50));
      return pide(...datos);
    };
  }, vieja);
  await page.goto(url);
  await lista(page);
  expect(await page.isVisible('#fallo')).toBe(false);
});

test('the phone app has no worker', async () => {
  const page = await contexto.newPage();
  await conMovil(page);
  await page.goto(url);
  await lista(page);
  await page.waitForTimeout(300);
  expect(await page.evaluate(async () => (await navigator.serviceWorker.getRegistrations()).length)).toBe(0);
});

test('the card to install shows when the browser offers it, until the answer is no', async () => {
  const page = await abre();
  const ofrece = () =>
    page.evaluate(() => {
      const oferta = Object.assign(new Event('beforeinstallprompt', { cancelable: true }), {
        prompt: async () => void Object.assign(globalThis, { preguntado: true }),
        userChoice: Promise.resolve(),
      });
      dispatchEvent(oferta);
    });
  await page.click('[data-accion="bien-saltar"]');
  await page.click('#tab-todo');
  await ofrece();
  await page.click('text=Instalar Olva');
  await page.waitForSelector('text=Instalar Olva', { state: 'detached' });
  expect(await page.evaluate('preguntado')).toBe(true);
  await ofrece();
  await page.click('[data-accion="instalar-no"]');
  await page.waitForSelector('text=Instalar Olva', { state: 'detached' });
  await ofrece();
  await page.waitForTimeout(200);
  expect(await page.locator('text=Instalar Olva').count()).toBe(0);
});
