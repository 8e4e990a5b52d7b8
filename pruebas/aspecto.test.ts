// What one sees of a screen, on small phones, lying down, and in large text.

import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import type { Vista } from '../src/cascara';
import type { Documento } from '../src/estado';
import type { Producto } from '../src/nucleo/tipos/comida';
import { type App, levanta, lista } from './app';
import { CONOCIDA, guardada } from './pagina';

let app: App;
beforeAll(async () => {
  app = await levanta();
});
afterAll(() => app.cierra());

const enDemo = async (width: number, height: number, mas = {}) => {
  const { page, quejas } = await app.abre({ ruta: '?demo', viewport: { width, height }, ...mas });
  await lista(page);
  await page.evaluate(() => document.getElementById('aviso-demo')?.remove());
  return { page, quejas };
};
/** How many rows stand whole between the strips and the tab bar. */
const filasALaVista = (page: Page, caja: string) =>
  page.evaluate(caja => {
    const nav = document.getElementById('nav')!.getBoundingClientRect();
    const fondo = nav.width > nav.height ? nav.top : innerHeight;
    return [...document.querySelectorAll(`${caja} .fila`)].filter(fila => {
      const { top, bottom, height } = fila.getBoundingClientRect();
      return height > 0 && top >= 0 && bottom <= fondo;
    }).length;
  }, caja);

test('a small phone shows at least four lines of the list, and one lying down shows meals', async () => {
  const { page } = await enDemo(360, 640);
  await page.evaluate(() => {
    const verduras = (__olva.productos as () => Producto[])().filter(p => p.pasillo === 'verduleria');
    (__olva.estado as () => Documento)().compra = verduras
      .slice(0, 9)
      .map(p => ({ p: p.id, nombre: p.nombre, cant: p.formato ?? 1, u: p.unidad ?? 'ud', hecho: false }));
  });
  await page.click('#tab-casa');
  await page.click('#sub-casa [data-s="compra"]');
  await page.waitForSelector('#lista .fila');
  expect(await filasALaVista(page, '#lista')).toBeGreaterThanOrEqual(4);

  await page.setViewportSize({ width: 640, height: 360 });
  await page.click('#sub-casa [data-s="cocina"]');
  await page.waitForSelector('#semana .dia.hoy .comida');
  await page.evaluate(() => scrollTo(0, 0));
  expect(await filasALaVista(page, '#semana')).toBeGreaterThanOrEqual(1);
});

test('with text twice as large on a narrow phone, no screen is wider than the phone', async () => {
  const { page, quejas } = await enDemo(360, 640);
  await page.evaluate(() => {
    document.documentElement.style.fontSize = '200%';
  });
  await page.click('#tab-todo');
  const anchas = await page.evaluate(async () => {
    await __olva.pintado();
    const { destinos } = (__olva.vista as () => Vista)();
    const muestra = new Map(
      destinos!.map(uno => [/^(Receta|Tarea)/.test(uno.donde) ? uno.donde : uno.que, uno]),
    );
    const mal: string[] = [];
    for (const [nombre, { ir }] of muestra) {
      (__olva.irA as (panel: string) => void)('todo');
      await ir();
      await __olva.pintado();
      const delante =
        document.querySelector('#hoja:not([hidden]) .hoja-caja') ??
        [...document.querySelectorAll('.pantalla.abierto .pantalla-cuerpo')].at(-1) ??
        document.documentElement;
      const ancha = () => delante.scrollWidth > delante.clientWidth + 1;
      // On a busy machine the screen may still be on its way.
      if (ancha()) await new Promise(ya => setTimeout(ya, 300));
      if (ancha()) mal.push(nombre);
      for (const cierra of document.querySelectorAll<HTMLElement>(
        '#hoja:not([hidden]) .hoja-x, .pantalla.abierto [data-cerrar-pantalla]',
      ))
        cierra.click();
    }
    return mal;
  });
  expect(anchas).toEqual([]);
  expect(quejas).toEqual([]);
});

test('in the large text of a phone the name of each meal stays on one line', async () => {
  const { page } = await enDemo(412, 915, { isMobile: true });
  await page.addStyleTag({ content: 'html { text-size-adjust: 130% !important }' });
  const renglones = await page.locator('#hoy-cuerpo .rotulo').evaluateAll(rotulos =>
    rotulos.map(rotulo => {
      const texto = document.createRange();
      texto.selectNodeContents(rotulo.firstChild!);
      return texto.getClientRects().length;
    }),
  );
  expect(Math.max(...renglones)).toBe(1);
});

test('in large text on a narrow phone a message with a long button is still read in words', async () => {
  const { page } = await enDemo(320, 568);
  await page.evaluate(() => {
    document.documentElement.style.fontSize = '150%';
  });
  await page.click('#tab-casa');
  await page.click('#sub-casa [data-s="tareas"]');
  await page.click('#sub-tareas [data-s="estancias"]');
  await page.click('[data-accion="estancia-sitio"]');
  await page.waitForSelector('#toast.on >> text=Apagar sus');
  const [toast, boton] = await Promise.all(
    ['#toast', '#toast button'].map(async cual => (await page.locator(cual).boundingBox())!),
  );
  expect(toast!.height).toBeLessThan(200);
  expect(boton!.x).toBeGreaterThan(toast!.x);
  expect(boton!.x + boton!.width).toBeLessThanOrEqual(toast!.x + toast!.width);
});

test('in high contrast one sees which allergens are on, and which chip and day are chosen', async () => {
  const { page } = await enDemo(412, 915, { forcedColors: 'active' });
  const distintos = async (uno: string, otro: string, pseudo?: string) => {
    for (const cual of [uno, otro]) await page.waitForSelector(cual, { state: 'attached' });
    return page.evaluate(
      ([pseudo, ...cuales]) => {
        const [a, b] = cuales.map(
          cual => getComputedStyle(document.querySelector(cual!)!, pseudo).backgroundColor,
        );
        return a !== b;
      },
      [pseudo, uno, otro] as const,
    );
  };
  await page.click('#sub-hoy [data-s="mes"]');
  expect(await distintos('.calendario > .on', '.calendario > button:not(.on)')).toBe(true);
  await page.click('#tab-casa');
  await page.click('#sub-cocina [data-s="recetario"]');
  expect(await distintos('.chip[data-filtro="todas"]', '.chip[data-filtro="mias"]')).toBe(true);
  await page.evaluate(() => (__olva.abrirPantalla as (id: string) => void)('aj-perfil'));
  await page.click('[data-accion="alergia"]');
  const interruptor = (puesto: boolean) => `#perfil-alergias [aria-checked="${puesto}"] .interruptor`;
  await page.waitForSelector(interruptor(true));
  expect(await distintos(interruptor(true), interruptor(false), '::before')).toBe(true);
});

test('under an empty list the tab bar stays on the screen of a phone', async () => {
  const { page } = await app.abre({
    guardado: guardada(CONOCIDA),
    viewport: { width: 360, height: 740 },
    isMobile: true,
    hasTouch: true,
  });
  await lista(page);
  await page.click('#tab-casa');
  await page.click('#sub-casa [data-s="compra"]');
  // What stands out makes the page wider than the screen, and the bar lies below it.
  expect(await page.evaluate(() => [innerWidth, innerHeight])).toEqual([360, 740]);
});

test('a sheet drawn down far enough closes; less, and it springs back', async () => {
  const { page } = await enDemo(412, 915, { hasTouch: true });
  await page.click('#tab-casa');
  await page.click('#semana .dia.hoy .fila-a');
  const tira = (hasta: number) =>
    page.evaluate(hasta => {
      const sitio = document.querySelector('#hoja-titulo')!;
      const toca = (tipo: string, y: number, cuando: number) => {
        const dedo = new Touch({ identifier: 1, target: sitio, clientX: 200, clientY: 200 + y });
        const evento = new TouchEvent(tipo, {
          bubbles: true,
          cancelable: true,
          touches: tipo === 'touchend' ? [] : [dedo],
          changedTouches: [dedo],
        });
        Object.defineProperty(evento, 'timeStamp', { value: cuando });
        sitio.dispatchEvent(evento);
      };
      toca('touchstart', 0, 0);
      for (let i = 1; i <= 10; i++) toca('touchmove', (hasta * i) / 10, i * 60);
      toca('touchend', hasta, 600);
      return document.querySelector<HTMLElement>('#hoja')!.hidden;
    }, hasta);
  expect([await tira(60), await tira(-200), await tira(160)]).toEqual([false, false, true]);
});

test('on a narrow phone each chore of a shared home is read beside its tick box', async () => {
  const miembros = ['ana', 'luis'].map(uid => ({ uid, nombre: uid, desde: '2026-01-01' }));
  const hogar = { codigo: 'CASA22', nombre: 'Casa', miembros: 2 };
  const { page } = await app.abre({
    guardado: guardada({
      ...CONOCIDA,
      cuenta: { uid: 'ana', email: '', nombre: 'Ana', foto: '', hogar },
      hogar: { dominios: { tareas: true }, miembros, visto: '', codigo: 'CASA22', dentro: true, de: 'ana' },
    }),
    viewport: { width: 360, height: 640 },
  });
  await lista(page);
  await page.waitForSelector('#hoy-cuerpo [data-accion="pasar-tarea"]');
  const sitios = await page.locator('#hoy-cuerpo [data-accion="hacer-tarea"]').evaluateAll(filas =>
    filas.map(fila => {
      const [casilla, nombre] = ['.casilla', 'b'].map(c => fila.querySelector(c)!.getBoundingClientRect());
      return nombre!.left > casilla!.right ? 'al lado' : 'debajo';
    }),
  );
  expect(new Set(sitios)).toEqual(new Set(['al lado']));
});
