// Opens the built app in Chromium, for the browser tests and for the bench.

import { type BrowserContextOptions, chromium, type Page } from 'playwright-core';
import { build, preview } from 'vite';
import { buscaChromium } from '../herramientas/chromium.mjs';

export interface Abrir extends BrowserContextOptions {
  /** What storage holds before the app starts for the first time. */
  guardado?: Record<string, string>;
  /** Runs before the page loads: to intercept files. */
  antes?: (page: Page) => Promise<unknown>;
  /** What follows the address: "?demo". */
  ruta?: string;
}

export type App = Awaited<ReturnType<typeof levanta>>;

interface Levantar {
  /** The same page, started by that module in place of `src/app.ts`. */
  entrada?: string;
  /** Of the browser. */
  args?: string[];
}
export async function levanta({ entrada, args }: Levantar = {}) {
  const outDir = entrada
    ? `node_modules/.pruebas/${entrada.replace(/\W/g, '-')}`
    : (process.env.OLVA_DIST ?? 'dist');
  if (entrada)
    await build({
      logLevel: 'error',
      build: { outDir, emptyOutDir: true },
      plugins: [
        {
          name: 'otra-entrada',
          transformIndexHtml: {
            order: 'pre',
            handler: pagina => pagina.replace('/src/app.ts', `/${entrada}`),
          },
        },
      ],
    });
  const servidor = await preview({
    logLevel: 'error',
    build: { outDir },
    preview: { port: 0, strictPort: false, host: '127.0.0.1' },
  });
  const url = servidor.resolvedUrls?.local[0] ?? '';
  const navegador = await chromium.launch({ executablePath: buscaChromium(), args });

  return {
    url,
    /** Opens a clean profile. What the console complains about gathers in `quejas`. */
    async abre({ guardado = {}, antes, ruta = '', ...opciones }: Abrir = {}) {
      const contexto = await navegador.newContext({
        viewport: { width: 412, height: 915 },
        locale: 'es-ES',
        reducedMotion: 'reduce',
        ...opciones,
      });
      const page = await contexto.newPage();
      esperaLoPintado(page);
      const quejas: string[] = [];
      page.on('console', m => ['error', 'warning'].includes(m.type()) && quejas.push(m.text()));
      page.on('pageerror', error => quejas.push(String(error)));
      await page.addInitScript(entradas => {
        if (sessionStorage.getItem('sembrado')) return;
        sessionStorage.setItem('sembrado', '1');
        for (const [clave, valor] of Object.entries(entradas)) localStorage.setItem(clave, valor);
      }, guardado);
      await antes?.(page);
      await page.goto(url + ruta);
      return { page, quejas };
    },
    async cierra() {
      await navegador.close();
      await servidor.close();
    },
  };
}

const TRAS_PINTAR = [
  'click',
  'tap',
  'press',
  'textContent',
  'innerText',
  'inputValue',
  'getAttribute',
  'isVisible',
  'isHidden',
  'isDisabled',
  'isEnabled',
  'isChecked',
  'count',
  'allTextContents',
  'allInnerTexts',
  'boundingBox',
];
const preparadas = new WeakSet<object>();

/** Clicks and reads of any page wait for what is still to be painted: on a busy machine frames come late. */
function esperaLoPintado(page: Page) {
  const prepara = (objeto: object, paginaDe: (yo: never) => Page) => {
    const clase = Object.getPrototypeOf(objeto);
    if (preparadas.has(clase)) return;
    preparadas.add(clase);
    for (const nombre of TRAS_PINTAR) {
      const hace = clase[nombre];
      if (!hace) continue;
      clase[nombre] = async function (this: never, ...datos: unknown[]) {
        const pintado = paginaDe(this).evaluate(() => globalThis.__olva?.pintado());
        // A test that holds the page's clock still holds its painting too.
        await Promise.race([pintado.catch(() => {}), new Promise(ya => setTimeout(ya, 1000))]);
        return hace.apply(this, datos);
      };
    }
  };
  prepara(page, yo => yo);
  prepara(page.locator('html'), (yo: { page(): Page }) => yo.page());
}

export const lista = (page: Page) => page.waitForSelector('html.listo');
