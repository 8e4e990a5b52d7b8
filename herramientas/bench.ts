// What the app costs with a heavy household: npm run bench

import { cpus } from 'node:os';
import type { Page } from 'playwright-core';
import { levanta, lista } from '../pruebas/app';
import { hogarGrande } from '../pruebas/hogarGrande';
import { pesoDelInicio } from '../pruebas/peso';

const FOTOGRAMA = 1000 / 60;
const VECES = 11;
/** How much slower than this machine a middling phone is. */
const MOVIL = 4;

/** What somebody taps, and where. */
const TOQUES: readonly { que: string; en: string; selector: string }[] = [
  { que: 'tick a line of 40', en: 'compra', selector: '#lista [data-accion="marcar-compra"]' },
  { que: 'mark a meal eaten', en: 'hoy', selector: '#hoy-cuerpo [data-accion="comido"]' },
  { que: 'tick a task', en: 'tareas', selector: '#tareas [data-accion="hacer-tarea"]' },
];
const IR: Readonly<Record<string, readonly string[]>> = {
  hoy: ['#tab-hoy'],
  compra: ['#tab-casa', '#sub-casa [data-s="compra"]'],
  tareas: ['#tab-casa', '#sub-casa [data-s="tareas"]'],
};

const mediana = (cifras: number[]) => cifras.toSorted((a, b) => a - b)[cifras.length >> 1] ?? 0;

/** From a tap to the frame that shows what it did. */
const toque = (page: Page, selector: string) =>
  page.evaluate(async cual => {
    const antes = performance.now();
    document.querySelector<HTMLElement>(cual)?.click();
    await new Promise(listo => requestAnimationFrame(listo));
    // Reading a size makes the browser lay the page out, which is part of the cost.
    void document.body.offsetHeight;
    return performance.now() - antes;
  }, selector);

/** All sections at once, as after coming back to the app. */
const todo = (page: Page) =>
  page.evaluate(() => {
    const antes = performance.now();
    document.dispatchEvent(new Event('visibilitychange'));
    void document.body.offsetHeight;
    return performance.now() - antes;
  });

/** How long a save keeps the page from answering. */
const guardado = (page: Page) =>
  page.evaluate(async () => {
    const S = (__olva.estado as () => { vistoMes: string })();
    S.vistoMes = String(Math.random());
    __olva.guardar();
    let parada = 0;
    let antes = performance.now();
    for (const fin = antes + 250; antes < fin; ) {
      await new Promise(sigue => setTimeout(sigue));
      const ahora = performance.now();
      parada = Math.max(parada, ahora - antes);
      antes = ahora;
    }
    return parada;
  });

const dosSemanas = (page: Page) =>
  page.evaluate(() => {
    const { generarSemana, sumaDias } = __olva as unknown as {
      generarSemana: (lunes: string) => unknown;
      sumaDias: (dia: string, n: number) => string;
    };
    const { semana } = (__olva.estado as () => { semana: string })();
    const antes = performance.now();
    for (const dias of [0, 7]) generarSemana(sumaDias(semana, dias));
    return performance.now() - antes;
  });

const repite = async (mide: () => Promise<number>) => {
  const cifras: number[] = [];
  for (let i = 0; i < VECES; i++) cifras.push(await mide());
  return mediana(cifras);
};

async function mide(freno: number): Promise<Map<string, number>> {
  const cifras = new Map<string, number>();
  const arranques: number[] = [];
  let page: Page | undefined;
  for (let i = 0; i < 5; i++) {
    await page?.context().close();
    ({ page } = await app.abre({
      guardado: { 'olva-v1': documento },
      antes: async una => {
        const cdp = await una.context().newCDPSession(una);
        await cdp.send('Emulation.setCPUThrottlingRate', { rate: freno });
      },
    }));
    await lista(page);
    // The first start also planned the week, saved it, and put the app aside for days without a network.
    await page.waitForTimeout(2500 * freno);
    await page.reload();
    await lista(page);
    // Today is on the screen in the frame after the class that start-up puts once it has painted.
    arranques.push(
      await page.evaluate(() => performance.getEntriesByName('olva:pintado')[0]?.startTime ?? Number.NaN),
    );
  }
  if (!page) return cifras;
  cifras.set('start to Today', mediana(arranques));
  await page.waitForTimeout(1500);
  for (const { que, en, selector } of TOQUES) {
    for (const paso of IR[en] ?? []) await page.click(paso);
    await page.waitForTimeout(400);
    cifras.set(
      que,
      await repite(async () => {
        const ms = await toque(page, selector);
        // The save behind it is a figure of its own.
        await page.waitForTimeout(400);
        return ms;
      }),
    );
  }
  cifras.set('come back to the app', await repite(() => todo(page)));
  cifras.set('plan two weeks', await repite(() => dosSemanas(page)));
  cifras.set('save', await repite(() => guardado(page)));
  return cifras;
}

const documento = JSON.stringify(hogarGrande());
const app = await levanta();
const peso = await pesoDelInicio(app, documento);
const aqui = await mide(1);
const lento = await mide(MOVIL);
await app.cierra();

const celda = (ms = 0) => `${ms.toFixed(1).padStart(7)} ms ${(ms / FOTOGRAMA).toFixed(1).padStart(5)} frames`;
console.log(`Document of ${(documento.length / 1e6).toFixed(1)} MB · ${cpus()[0]?.model ?? ''}\n`);
console.log(`${''.padEnd(30)}${'this machine'.padStart(24)}${`${MOVIL} times slower`.padStart(26)}`);
for (const [que, ms] of aqui) console.log(`${que.padEnd(30)}${celda(ms)}  ${celda(lento.get(que))}`);
console.log(`\nFetched before the first screen: ${Math.round(peso)} KB packed, of 150`);
