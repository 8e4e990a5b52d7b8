// Takes the three pictures that a browser shows when it offers to install the app, from the demo household.
// Run it after `npm run build`: node herramientas/capturas.mjs

import { mkdir, writeFile } from 'node:fs/promises';
import { chromium } from 'playwright-core';
import { preview } from 'vite';
import { buscaChromium } from './chromium.mjs';

const FOTOS = {
  hoy: [],
  compra: ['#tab-casa', '#c-semana [data-accion="compra-desde-plan"]', '[data-accion="compra-alcance"]'],
  finanzas: ['#tab-finanzas'],
};

const servidor = await preview({
  logLevel: 'error',
  build: { outDir: process.env.OLVA_DIST ?? 'dist' },
  preview: { port: 0, host: '127.0.0.1' },
});
const navegador = await chromium.launch({ executablePath: buscaChromium() });
const page = await navegador.newPage({
  viewport: { width: 412, height: 915 },
  locale: 'es-ES',
  reducedMotion: 'reduce',
});
await page.clock.setFixedTime('2027-01-12T12:30+01:00');
await page.goto(`${servidor.resolvedUrls.local[0]}?demo`);
await page.waitForSelector('html.listo');
await page.evaluate(() => document.querySelector('#aviso-demo')?.remove());
await mkdir('public/medios', { recursive: true });
for (const [nombre, toques] of Object.entries(FOTOS)) {
  for (const boton of toques) await page.click(boton);
  await page.waitForTimeout(400);
  await page.evaluate(() => document.querySelector('#toast')?.classList.remove('on'));
  await page.waitForTimeout(300);
  const png = (await page.screenshot()).toString('base64');
  // The browser itself turns them into WebP.
  const webp = await page.evaluate(async datos => {
    const foto = await createImageBitmap(await (await fetch(`data:image/png;base64,${datos}`)).blob());
    const lienzo = Object.assign(document.createElement('canvas'), {
      width: foto.width,
      height: foto.height,
    });
    lienzo.getContext('2d').drawImage(foto, 0, 0);
    return lienzo.toDataURL('image/webp', 0.85).split(',')[1];
  }, png);
  await writeFile(`public/medios/${nombre}.webp`, Buffer.from(webp, 'base64'));
}
await navegador.close();
await servidor.close();
