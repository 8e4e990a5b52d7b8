import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { VERSION_ESQUEMA } from '../src/estado/documento';
import type { LineaCompra } from '../src/nucleo/tipos/compra';
import { type App, levanta, lista } from './app';
import { CONOCIDA, escrito, estado, guardada, toast } from './pagina';

let app: App;
beforeAll(async () => {
  app = await levanta();
});
afterAll(() => app.cierra());

const enLista = async (page: Page) => {
  await lista(page);
  await page.click('#tab-casa');
  await page.click('#sub-casa [data-s="compra"]');
};
const anade = async (page: Page, que: string) => {
  await page.fill('#add-compra', que);
  await page.press('#add-compra', 'Enter');
  await toast(page, `${que}, a la lista`);
};
/** Waits until IndexedDB has it: what stands there outlives the page, and the browser. */
const enDisco = (page: Page, que: string) =>
  expect
    .poll(
      () =>
        page.evaluate(
          algo =>
            new Promise<boolean>(bien => {
              indexedDB.open('olva').onsuccess = ({ target }) => {
                const { result: base } = target as IDBOpenDBRequest;
                const pide = base.transaction('documento').objectStore('documento').get('olva-v1');
                pide.onsuccess = () => {
                  base.close();
                  bien(pide.result.includes(algo));
                };
              };
            }),
          que,
        ),
      { timeout: 20_000 },
    )
    .toBe(true);
const discoLento = (page: Page, ms = 3500) =>
  page.addInitScript(
    tarda =>
      Object.defineProperty(IDBOpenDBRequest.prototype, 'onsuccess', {
        set(this: IDBOpenDBRequest, oye: (suceso: Event) => void) {
          this.addEventListener('success', suceso => setTimeout(oye, tarda, suceso));
        },
      }),
    ms,
  );
const PEGADO = 'Cordel\u2028fino';
const nombres = ({ compra }: { compra: LineaCompra[] }) => compra.map(({ nombre }) => nombre).sort();

test('two tabs write one list, and neither loses what is being typed', async () => {
  const { page: una } = await app.abre({ guardado: guardada(CONOCIDA) });
  await enLista(una);
  const otra = await una.context().newPage();
  await otra.goto(app.url);
  await enLista(otra);
  await otra.fill('#add-compra', 'Tor');
  await anade(una, 'Clavos');
  await otra.waitForSelector('#lista >> text=Clavos');
  expect(await otra.inputValue('#add-compra')).toBe('Tor');
  await Promise.all([anade(otra, 'Tornillos'), anade(una, 'Cordel')]);
  for (const page of [una, otra]) {
    for (const que of ['Clavos', 'Cordel', 'Tornillos']) await page.waitForSelector(`#lista >> text=${que}`);
    expect(nombres((await estado(page))!)).toEqual(['Clavos', 'Cordel', 'Tornillos']);
  }
});

test('what the browser had not put on its disk yet is there after a crash; what was wiped stays away', async () => {
  const { page } = await app.abre({ guardado: guardada(CONOCIDA) });
  await enLista(page);
  const antes = await page.evaluate(() => ({ ...localStorage }));
  await anade(page, 'Clavos');
  await enDisco(page, 'Clavos');
  // Another page of the same place puts back what the disk held.
  const tras = async () => {
    await page.goto(`${app.url}privacypolicy.html`);
    await page.evaluate(viejo => {
      localStorage.clear();
      for (const [clave, valor] of Object.entries(viejo)) localStorage.setItem(clave, valor);
    }, antes);
    await page.goto(app.url);
    await lista(page);
  };
  await tras();
  expect(nombres((await estado(page))!)).toEqual(['Clavos']);
  // A disk that is too slow for the start counts once it answers.
  await discoLento(page);
  await tras();
  await expect.poll(async () => nombres((await escrito(page))!)).toEqual(['Clavos']);

  await page.click('#abrir-ajustes');
  await page.click('#ajustes [data-pantalla="aj-datos"]');
  for (const _vez of [1, 2]) await page.click('[data-accion="borrar-todo"]');
  await page.waitForSelector('#bienvenida:not([hidden])');
  await tras();
  await page.waitForSelector('#bienvenida:not([hidden])');
});

test('a home that has outgrown localStorage keeps its changes', async () => {
  const { page } = await app.abre({ guardado: guardada(CONOCIDA) });
  await enLista(page);
  await page.evaluate(() => localStorage.setItem('olva-asistente-charla', '[]'));
  for (const largo of [300_000, 5_500_000]) {
    await page.evaluate(n => {
      Object.assign((__olva.estado as () => object)(), { relleno: `${'x'.repeat(n)}${n}` });
      __olva.guardar();
    }, largo);
    await enDisco(page, `x${largo}`);
  }
  // No talk makes room for it.
  const charla = await page.evaluate(() => {
    dispatchEvent(new Event('pagehide'));
    const queda = localStorage.getItem('olva-asistente-charla');
    localStorage.clear();
    return queda;
  });
  expect(charla).toBe('[]');
  await page.reload();
  await enLista(page);
  // The page goes while IndexedDB is busy with the whole, and nothing of that is ever written.
  await page.evaluate(() => {
    const { transaction } = IDBDatabase.prototype;
    IDBDatabase.prototype.transaction = function (donde, modo, ...mas) {
      if (modo !== 'readwrite') return transaction.call(this, donde, modo, ...mas);
      return { objectStore: () => ({ put: () => {} }), commit: () => {} } as unknown as IDBTransaction;
    };
  });
  // What one pastes may hold a line's end of its own kind.
  for (const que of ['Clavos', PEGADO]) await anade(page, que);
  // A disk that takes its time is waited for.
  await discoLento(page);
  await page.reload();
  await lista(page);
  expect(nombres((await estado(page))!)).toEqual(['Clavos', PEGADO]);
  await enDisco(page, PEGADO);
});

test('two tabs over a home that has outgrown localStorage lose nothing either', async () => {
  const { page: una } = await app.abre({ guardado: guardada(CONOCIDA) });
  await enLista(una);
  const otra = await una.context().newPage();
  await otra.goto(app.url);
  await enLista(otra);
  await una.evaluate(() => {
    Object.assign((__olva.estado as () => object)(), { relleno: 'x'.repeat(5_500_000) });
    __olva.guardar();
  });
  await anade(una, 'Clavos');
  await otra.waitForSelector('#lista >> text=Clavos');
  await anade(otra, 'Tornillos');
  await una.waitForSelector('#lista >> text=Tornillos');
  // One goes away as soon as the disk has what it noted, and the other begins anew.
  await anade(una, 'Cordel');
  await enDisco(otra, 'Cordel');
  await una.close();
  await anade(otra, 'Cola');
  await enDisco(otra, 'Cola');
  await otra.reload();
  await lista(otra);
  expect(nombres((await estado(otra))!)).toEqual(['Clavos', 'Cola', 'Cordel', 'Tornillos']);
});

test('a tab that begins anew over a long home finds its own last note as well as that of the other', async () => {
  const { page: una } = await app.abre({
    guardado: guardada({ ...CONOCIDA, relleno: 'x'.repeat(300_000) }),
  });
  await enLista(una);
  const otra = await una.context().newPage();
  await otra.goto(app.url);
  await enLista(otra);
  // Both write at once, and the one that stays has the larger number.
  for (const [page, suerte] of [
    [una, 0.1],
    [otra, 0.9],
  ] as const)
    await page.evaluate(n => {
      Math.random = () => n;
    }, suerte);
  await anade(una, 'Clavos');
  await anade(otra, 'Tornillos');
  await enDisco(otra, 'Tornillos');
  // The other one answers while it starts, and not by way of the disk.
  await discoLento(una, 2500);
  const ocupada = otra.evaluate(() => {
    IDBObjectStore.prototype.put = () => {
      throw new Error('lleno');
    };
    for (const hasta = performance.now() + 1500; performance.now() < hasta; );
  });
  await una.reload();
  await ocupada;
  await enLista(una);
  for (const page of [una, otra])
    await expect.poll(async () => nombres((await estado(page))!)).toEqual(['Clavos', 'Tornillos']);
});

test('what was undone right before the page goes stays undone', async () => {
  const { page } = await app.abre({ guardado: guardada({ ...CONOCIDA, relleno: 'x'.repeat(300_000) }) });
  await enLista(page);
  await anade(page, 'Clavos');
  await enDisco(page, 'Clavos');
  await page.click('#toast [data-accion="deshacer"]');
  await page.reload();
  await lista(page);
  expect(nombres((await estado(page))!)).toEqual([]);
});

test('what another tab noted and this one took off does not come back', async () => {
  const { page: una } = await app.abre({ guardado: guardada(CONOCIDA) });
  await enLista(una);
  await anade(una, 'Clavos');
  await enDisco(una, 'Clavos');
  const otra = await una.context().newPage();
  await otra.goto(app.url);
  await enLista(otra);
  await anade(otra, 'Cordel');
  await una.click('[data-accion="linea-mas"][data-id="Cordel"]');
  await una.click('[data-accion="quitar-linea"][data-id="Cordel"]');
  await toast(una, 'Cordel');
  await una.reload();
  await lista(una);
  expect(nombres((await estado(una))!)).toEqual(['Clavos']);
});

test('a damaged document is told, and one tap brings the last good copy', async () => {
  const copia = (id: string, datos: string) => ({ id, cuando: `${id}T08:30:00.000Z`, datos });
  const casa = { ...CONOCIDA, v: VERSION_ESQUEMA, perfil: { genero: '', comensales: 1, modulos: {} } };
  const { page } = await app.abre({
    guardado: {
      'olva-v1': '{"v":49,"presentado":true,"comp',
      'olva-copias': JSON.stringify([
        copia('2026-01-01', JSON.stringify(casa)),
        copia('2026-01-02', JSON.stringify({ ...casa, noRepongo: ['pan'] })),
        copia('2026-01-03', '{"v":49'),
      ]),
    },
  });
  await page.waitForSelector('#fallo >> text=Lo que tenías guardado está dañado');
  await page.click('#fallo >> text=Volver a esa copia');
  await lista(page);
  await toast(page, 'Copia restaurada');
  expect(await page.isVisible('#bienvenida')).toBe(false);
  expect((await estado(page))?.noRepongo).toEqual(['pan']);
});
