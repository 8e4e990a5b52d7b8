// Serves the built app and opens it in Chromium, for browser tests and for the bench.

import { readFile } from 'node:fs/promises';
import { createServer, type Server } from 'node:http';
import type { AddressInfo } from 'node:net';
import { extname, join, normalize } from 'node:path';
import { type Browser, type BrowserContextOptions, chromium, type Page } from 'playwright-core';

const TIPOS: Record<string, string> = {
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript',
  '.css': 'text/css',
  '.json': 'application/json',
  '.svg': 'image/svg+xml',
  '.png': 'image/png',
  '.woff2': 'font/woff2',
};
const DIST = process.env.OLVA_DIST ?? 'dist';

export interface App {
  url: string;
  navegador: Browser;
  /** Opens a clean profile; the console's errors and warnings gather in `quejas`. */
  abre(opciones?: Abrir): Promise<{ page: Page; quejas: string[] }>;
  cierra(): Promise<void>;
}
export interface Abrir extends BrowserContextOptions {
  /** What storage holds before the app starts. */
  guardado?: Record<string, string>;
  /** Runs before the first load: to intercept files. */
  antes?: (page: Page) => Promise<unknown>;
  ruta?: string;
}

const sirve = (): Promise<Server> =>
  new Promise(listo => {
    const servidor = createServer(async (peticion, respuesta) => {
      const ruta = normalize(decodeURIComponent(new URL(peticion.url ?? '/', 'http://x').pathname));
      const fichero = join(DIST, ruta.endsWith('/') ? `${ruta}index.html` : ruta);
      try {
        const datos = await readFile(fichero);
        respuesta.writeHead(200, { 'content-type': TIPOS[extname(fichero)] ?? 'application/octet-stream' }).end(datos);
      } catch {
        respuesta.writeHead(404).end();
      }
    }).listen(0, '127.0.0.1', () => listo(servidor));
  });

export async function levanta(): Promise<App> {
  const servidor = await sirve();
  const url = `http://127.0.0.1:${(servidor.address() as AddressInfo).port}/`;
  const navegador = await chromium.launch({ executablePath: process.env.OLVA_CHROMIUM ?? '/usr/bin/chromium' });
  return {
    url,
    navegador,
    async abre({ guardado = {}, antes, ruta = '', ...opciones } = {}) {
      const contexto = await navegador.newContext({ viewport: { width: 412, height: 915 }, locale: 'es-ES', ...opciones });
      const page = await contexto.newPage();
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
      servidor.close();
    },
  };
}
