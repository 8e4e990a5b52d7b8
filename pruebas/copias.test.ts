import { readFile } from 'node:fs/promises';
import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { S_VACIO } from '../src/estado/documento';
import { type Abrir, type App, levanta, lista } from './app';
import { conMovil } from './movil';
import { CONOCIDA, dobleToque, escrito, estado, guardada, toast } from './pagina';

let app: App;
beforeAll(async () => {
  app = await levanta();
});
afterAll(() => app.cierra());

const MIA = {
  ...CONOCIDA,
  perfil: { genero: 'mujer', comensales: 3, huecos: ['comida', 'cena'], modulos: { plantas: true } },
  antojos: [{ id: 'a1', nombre: 'Helado & <b>nata</b>' }],
  cal: { ...S_VACIO().cal, token: 'secreto' },
};
const OTRA = { ...CONOCIDA, perfil: { genero: '', comensales: 1, modulos: {} }, vistoMes: 'otra' };

const enDatos = async (opciones: Abrir) => {
  const { page } = await app.abre(opciones);
  await lista(page);
  await page.click('#abrir-ajustes');
  await page.click('#ajustes [data-pantalla="aj-datos"]');
  return page;
};
const elige = (page: Page, texto: string) =>
  page.setInputFiles('#pickjson', {
    name: 'copia.json',
    mimeType: 'application/json',
    buffer: Buffer.from(texto),
  });

test('a copy exported from one browser gives the same household in another', async () => {
  const una = await enDatos({ guardado: guardada(MIA) });
  const [bajada] = await Promise.all([una.waitForEvent('download'), una.click('[data-accion="exportar"]')]);
  expect(bajada.suggestedFilename()).toMatch(/^olva-\d{4}-\d\d-\d\d\.json$/);
  const texto = await readFile(await bajada.path(), 'utf8');
  expect(texto).not.toContain('secreto');

  const otra = await enDatos({ guardado: guardada(OTRA) });
  await elige(otra, texto);
  await toast(otra, 'Copia importada');
  const sinCopias = ({ copias, cal, ...resto }: Awaited<ReturnType<typeof estado>>) => resto;
  expect(sinCopias(await estado(otra))).toEqual(sinCopias(await estado(una)));
  // What hangs on the document came with it, and what it replaced can be had back.
  expect(await otra.evaluate(() => __olva.HUECOS)).toEqual(['comida', 'cena']);
  await otra.click('[data-accion="restaurar-copia"]');
  await otra.locator('[data-accion="restaurar-esta"]').first().click();
  await toast(otra, 'Copia restaurada');
  expect((await escrito(otra))?.vistoMes).toBe('otra');
});

test.each([
  ['text that is no JSON', '{"compra": ['],
  ['nothing', 'null'],
  ['an empty record', '{}'],
  ['another program', '{"name":"agenda","version":2,"items":[]}'],
  ['a shopping list that is no list', JSON.stringify({ ...MIA, compra: 'pan' })],
  ['tasks that are no record', JSON.stringify({ ...MIA, tareas: 3 })],
])('%s is refused and changes nothing', async (_, texto) => {
  const page = await enDatos({ guardado: guardada(OTRA) });
  const antes = await estado(page);
  await elige(page, texto);
  await toast(page, 'Ese fichero no vale');
  await page.evaluate(() => __olva.guardar());
  await page.waitForTimeout(200);
  const { copias, ...despues } = await estado(page);
  expect({ ...despues, copias: antes.copias }).toEqual(antes);
  expect((await escrito(page))?.vistoMes).toBe('otra');
});

test('from the failure screen a good file starts the app, and no copy is taken of the broken document', async () => {
  const { page } = await app.abre({ guardado: guardada({ ...OTRA, tareas: 3 }) });
  await page.waitForSelector('#fallo');
  await page.click('[data-accion="fallo-restaurar"]');
  await toast(page, 'Aún no hay copias automáticas');
  await elige(page, JSON.stringify(MIA));
  await toast(page, 'Copia importada');
  expect(await page.isVisible('#fallo')).toBe(false);
  expect(await page.evaluate(() => (__olva.vista as () => { mes: string })().mes)).toMatch(/^\d{4}-\d\d$/);
  const copias = await page.evaluate(() => localStorage.getItem('olva-copias') ?? '');
  expect(copias).not.toContain('\\"otra\\"');
});

test('a copy that does not hold together is not restored', async () => {
  const datos = JSON.stringify({ ...MIA, tareas: 3 });
  const mala = [{ id: 'mala', cuando: '2026-01-01T10:00:00.000Z', datos }];
  const page = await enDatos({
    guardado: {
      ...guardada({ ...OTRA, copias: { ultima: new Date().toISOString() } }),
      'olva-copias': JSON.stringify(mala),
    },
  });
  await page.click('[data-accion="restaurar-copia"]');
  await page.click('[data-accion="restaurar-esta"]:has-text("1 de enero")');
  await toast(page, 'Esa copia no se sostiene');
  expect((await estado(page)).vistoMes).toBe('otra');
});

test('starting from scratch leaves a copy, and a save in waiting does not bring the household back', async () => {
  const page = await enDatos({ guardado: guardada(MIA) });
  // A double tap is no second thought.
  await dobleToque(page, '[data-accion="borrar-todo"]');
  await page.waitForSelector('text=Toca otra vez para borrarlo todo');
  await page.evaluate(() => __olva.guardar());
  await page.click('[data-accion="borrar-todo"]');
  await page.waitForSelector('#bien-peso');
  expect((await estado(page)).antojos).toEqual([]);
  expect(await page.evaluate(() => localStorage.getItem('olva-copias'))).toContain('Helado');
});

test('on the phone a copy becomes a file, which the import takes, and a failure is told', async () => {
  const page = await enDatos({ antes: conMovil, guardado: guardada(MIA) });
  const exporta = () => page.click('[data-accion="exportar"]');
  await exporta();
  await toast(page, 'Guardado en Documentos/Olva/olva-');
  expect(await page.evaluate(() => [...movilFalso.pendientes.keys()])).toContain(20);

  await page.evaluate(() => movilFalso.reinstala());
  await exporta();
  await toast(page, '/Olva.olva-[\\d-]+ \\d\\d\\.\\d\\d\\.json/');

  await page.evaluate(() => movilFalso.quita('archivos') && 0);
  await exporta();
  await toast(page, 'No he podido guardarlo');
});

test('a text counts as copied only when it was', async () => {
  const incidencia = [{ cuando: '2026-01-01T10:00:00.000Z', donde: 'prueba', que: 'algo' }];
  const page = await enDatos({
    guardado: { ...guardada(MIA), 'olva-registro': JSON.stringify(incidencia) },
  });
  await page.evaluate(() => {
    Object.defineProperty(navigator, 'clipboard', { value: undefined });
    document.execCommand = () => false;
  });
  await page.click('[data-accion="ver-registro"]');
  await page.click('[data-accion="compartir-registro"]');
  await toast(page, 'No he podido copiarlo');
  await page.evaluate(() => {
    document.execCommand = () => true;
  });
  await page.click('[data-accion="compartir-registro"]');
  await toast(page, 'Copiado');
});
