// What the app costs with a heavy household: npm run bench

import { cpus } from 'node:os';
import type { Page } from 'playwright-core';
import { levanta, lista } from '../pruebas/app';
import { hogarGrande } from '../pruebas/hogarGrande';
import type { Repintable } from '../src/cascara/area';

const FOTOGRAMA = 1000 / 60;
const VECES = 11;
/** How much slower than this machine a middling phone is. */
const MOVIL = 4;

/** What a handler marks, by what the user did. Each area adds its own. */
const PASADAS: readonly { que: string; en?: string; marca: readonly Repintable[] }[] = [
  { que: 'tick a task', marca: ['casa', 'hoy', 'cabecera'] },
  { que: 'tick a shopping line', en: 'casa', marca: ['compra', 'cabecera'] },
  { que: 'change a dish', en: 'casa', marca: ['comida', 'hoy', 'compra'] },
  { que: 'note an expense', en: 'finanzas', marca: ['mod-finanzas', 'hoy'] },
  {
    que: 'repaint it all',
    marca: ['cabecera', 'hoy', 'comida', 'casa', 'compra', 'agenda', 'todo', 'mod-finanzas', 'mod-cuerpo'],
  },
];

const mediana = (cifras: number[]) => cifras.toSorted((a, b) => a - b)[cifras.length >> 1] ?? 0;

/** Callbacks of one frame run in the order in which they were asked for: the pass stands between the two clocks. */
const pasada = (page: Page, marca: readonly Repintable[]) =>
  page.evaluate(
    claves =>
      new Promise<number>(listo => {
        let antes = 0;
        requestAnimationFrame(() => {
          antes = performance.now();
        });
        __olva.invalidar(...claves);
        requestAnimationFrame(() => {
          // Reading a size makes the browser lay the page out, which is part of the cost.
          void document.body.offsetHeight;
          listo(performance.now() - antes);
        });
      }),
    marca,
  );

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

const guardado = (page: Page) =>
  page.evaluate(
    () =>
      new Promise<number>(listo => {
        let antes = 0;
        setTimeout(() => {
          antes = performance.now();
        }, 120);
        __olva.guardar();
        setTimeout(() => listo(performance.now() - antes), 120);
      }),
  );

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
    // The first load also put the document into storage.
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
  for (const { que, en = 'hoy', marca } of PASADAS) {
    await page.click(`#tab-${en}`);
    await page.waitForTimeout(200);
    cifras.set(`pass: ${que}`, await repite(() => pasada(page, marca)));
  }
  cifras.set('plan two weeks', await repite(() => dosSemanas(page)));
  cifras.set('save', await repite(() => guardado(page)));
  return cifras;
}

const documento = JSON.stringify(hogarGrande());
const app = await levanta();
const aqui = await mide(1);
const lento = await mide(MOVIL);
await app.cierra();

const celda = (ms = 0) => `${ms.toFixed(1).padStart(7)} ms ${(ms / FOTOGRAMA).toFixed(1).padStart(5)} frames`;
console.log(`Document of ${(documento.length / 1e6).toFixed(1)} MB · ${cpus()[0]?.model ?? ''}\n`);
console.log(`${''.padEnd(30)}${'this machine'.padStart(24)}${`${MOVIL} times slower`.padStart(26)}`);
for (const [que, ms] of aqui) console.log(`${que.padEnd(30)}${celda(ms)}  ${celda(lento.get(que))}`);
