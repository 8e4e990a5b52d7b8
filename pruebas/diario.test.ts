import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { textoDePdf } from '../src/nucleo/ficheros/pdf';
import type { Camara } from '../src/plataforma';
import { type App, levanta, lista } from './app';
import { conMovil } from './movil';
import { CONOCIDA, estado, guardada, toast } from './pagina';

let app: App;
beforeAll(async () => {
  app = await levanta();
});
afterAll(() => app.cierra());

async function abre(doc: object = {}) {
  const abierta = await app.abre({
    guardado: guardada({ ...CONOCIDA, perfil: { modulos: { diario: true } }, ...doc }),
    antes: async page => {
      await page.clock.install({ time: new Date('2026-03-05T21:00+01:00') });
      await conMovil(page);
      // The pretend phone forgets its files when the page goes: they are handed to the next one.
      await page.addInitScript(() => {
        const { ficheros, carpetas } = movilFalso;
        const { suyos = [], suyas = [] } = JSON.parse(sessionStorage.getItem('disco') ?? '{}');
        for (const [ruta, datos] of suyos) ficheros.set(ruta, datos);
        for (const carpeta of suyas) carpetas.add(carpeta);
        addEventListener('pagehide', () =>
          sessionStorage.setItem('disco', JSON.stringify({ suyos: [...ficheros], suyas: [...carpetas] })),
        );
      });
    },
  });
  await lista(abierta.page);
  return abierta;
}
async function escribe(page: Page) {
  const boton = page.locator('#p-hoy [data-accion="escribir-diario"]');
  if (!(await boton.isVisible())) await page.click('[data-accion="tambien-hoy"]');
  await boton.click();
}
const fotos = (page: Page) =>
  page.evaluate(() => [...movilFalso.ficheros].filter(([ruta]) => /\.jpg$/.test(ruta)));
async function recarga(page: Page) {
  await page.clock.runFor(3000);
  await page.reload();
  await lista(page);
}

test('a photograph is made small, comes back when undone, and goes only when nobody noted it', async () => {
  const { page, quejas } = await abre();
  const grande = await page.evaluate(() => {
    const lienzo = Object.assign(document.createElement('canvas'), { width: 4000, height: 3000 });
    lienzo.getContext('2d')?.fillRect(0, 0, 2000, 3000);
    return lienzo.toDataURL('image/jpeg').split(',')[1];
  });
  await page.evaluate(foto => movilFalso.responde('camara', 'getPhoto', { base64String: foto }), grande);
  await escribe(page);
  await page.fill('#di-texto', 'A medias');
  await page.click('[data-accion="foto-diario"]');
  const foto = page.locator('#di-fotos img[src]');
  await foto.waitFor();
  expect(
    await foto.evaluate((img: HTMLImageElement) =>
      img.decode().then(() => [img.naturalWidth, img.naturalHeight]),
    ),
  ).toEqual([1200, 900]);
  await page.click('[data-accion="quitar-foto"]');
  await foto.waitFor({ state: 'detached' });
  await page.click('#toast [data-accion="deshacer"]');
  await foto.waitFor();
  // Closed without saving: the photograph is kept, and so is what was being written.
  await page.keyboard.press('Escape');
  await escribe(page);
  expect(await page.inputValue('#di-texto')).toBe('A medias');
  await page.click('[data-accion="guardar-diario"]');
  await toast(page, 'Guardado');

  // Taken for a meal that nobody noted.
  await page.click('[data-accion="fuera"][data-h="cena"]');
  await page.click('#hoja [data-accion="foto-fuera"]');
  await page.waitForSelector('#fuera-foto img');
  await page.keyboard.press('Escape');
  expect(await fotos(page)).toHaveLength(2);
  await recarga(page);
  await expect
    .poll(async () => (await fotos(page)).map(([ruta]) => ruta))
    .toEqual([`DATA/diario/${(await estado(page)).diario['2026-03-05']?.fotos?.[0]}`]);
  // After midnight a new page begins.
  await page.clock.setSystemTime(new Date('2026-03-06T00:40+01:00'));
  await escribe(page);
  await page.waitForSelector('#hoja >> text=Viernes 6 de marzo');
  expect(quejas).toEqual([]);
});

test('wiped, by hand or by the phone, a home comes back from its copy with its pictures and notices', async () => {
  const { page } = await abre();
  await escribe(page);
  await page.fill('#di-texto', 'Con foto');
  await page.click('[data-accion="foto-diario"]');
  await page.waitForSelector('#di-fotos img[src]');
  await page.click('[data-accion="guardar-diario"]');
  await toast(page, 'Guardado');
  const entero = async () => {
    await expect.poll(() => page.evaluate(() => movilFalso.pendientes.size)).toBeGreaterThan(0);
    const { texto, fotos: suyas } = (await estado(page)).diario['2026-03-05'] ?? {};
    return [texto, (await fotos(page)).map(([ruta]) => ruta), suyas?.map(foto => `DATA/diario/${foto}`)];
  };
  const [texto, ficheros] = await entero();
  expect(ficheros).toHaveLength(1);
  const vuelve = async () => {
    await Promise.all([page.waitForEvent('load'), page.click('#bienvenida >> text=Volver a esa copia')]);
    await lista(page);
    await recarga(page);
    expect(await entero()).toEqual([texto, ficheros, ficheros]);
  };

  await page.click('#abrir-ajustes');
  await page.click('#ajustes [data-pantalla="aj-datos"]');
  const borrar = page.locator('[data-accion="borrar-todo"]');
  await borrar.click();
  await page.clock.runFor(1000);
  await borrar.click();
  await page.waitForSelector('#bienvenida:not([hidden])');
  expect(await page.evaluate(() => movilFalso.pendientes.size)).toBe(0);
  await vuelve();

  await page.goto(`${app.url}privacypolicy.html`);
  await page.evaluate(async () => {
    localStorage.clear();
    for (const { name } of await indexedDB.databases()) indexedDB.deleteDatabase(name ?? '');
  });
  await page.goto(app.url);
  await vuelve();
});

test('three days in two months become a book that reads back, whatever the storage does', async () => {
  const diario = {
    '2026-02-27': { texto: 'Mañana de niebla: 12,50 € en churros.', animo: 'bien', fotos: [] },
    '2026-02-28': { texto: 'Nada que contar.' },
    '2026-03-01': { texto: '', fotos: ['campo.jpg', 'perdida.jpg'] },
  };
  const { page } = await abre({ diario });
  await page.evaluate(async () => {
    const camara = movilFalso.puente.Plugins.Camera as Camara;
    const { base64String = '' } = await camara.getPhoto({ resultType: 'base64' } as never);
    movilFalso.ficheros.set('DATA/diario/campo.jpg', base64String);
  });
  const cuaderno = async () => {
    await page.click('#p-hoy [data-accion="cuaderno"]');
    await page.click('[data-rango="todo"]');
    await page.click('[data-accion="cuaderno-pdf"]');
    await toast(page, 'Guardado en Documentos/Olva/diario-2026-02-27-a-2026-03-05.pdf');
    const datos = await page.evaluate(() =>
      movilFalso.ficheros.get('DOCUMENTS/Olva/diario-2026-02-27-a-2026-03-05.pdf'),
    );
    return Buffer.from(datos ?? '', 'base64');
  };
  await page.click('[data-accion="tambien-hoy"]');
  const libro = await cuaderno();
  const { texto } = await textoDePdf(libro);
  expect(texto.split(/\s*\n\s*/).filter(Boolean)).toEqual([
    ...['Diario', 'Del viernes 27 de febrero de 2026', 'al jueves 5 de marzo de 2026', '3 días · 2 fotos'],
    ...['febrero de 2026', 'Viernes 27 de febrero', 'Bien', 'Mañana de niebla: 12,50 € en churros.'],
    ...['Sábado 28 de febrero', 'Nada que contar.', '1', 'marzo de 2026', 'Domingo 1 de marzo', '2'],
  ]);
  const fotosDe = (pdf: Buffer) => pdf.toString('latin1').match(/DCTDecode/g)?.length ?? 0;
  expect(fotosDe(libro)).toBe(1);
  await page.evaluate(() => movilFalso.tarda('archivos', 'readFile', Number.POSITIVE_INFINITY));
  const sinFotos = cuaderno();
  await page.clock.runFor(9000);
  expect(fotosDe(await sinFotos)).toBe(0);
});

test('the readable copy dates everything with its year, and says nothing that nobody did', async () => {
  const { page } = await abre({
    perfil: { modulos: { diario: true, mascotas: true, finanzas: true } },
    diario: { '2025-03-02': { texto: 'Un año ya' } },
    mascotas: [
      {
        id: 'm',
        nombre: 'Miga',
        tipo: 'gato',
        tareas: [],
        peso: [],
        sanidad: [{ que: 'desparasita', fecha: '2026-01-25' }],
      },
    ],
    fin: {
      movimientos: [{ id: 'a', fecha: '2025-12-30', cents: -1250, concepto: 'CHURROS' }],
      posiciones: [
        { id: 'p', nombre: 'Fondo vivo', cents: 100 },
        { id: 'q', nombre: 'Fondo vendido', cents: 100, cerrada: '2021-01-01' },
      ],
    },
  });
  await page.evaluate(() => (__olva.abrirPantalla as (id: string) => void)('aj-datos'));
  await page.click('[data-accion="copia-legible"]');
  for (const id of ['diario', 'dinero']) await page.click(`[data-dominio="${id}"]`);
  await page.click('[data-accion="copia-legible-ok"]');
  await toast(page, 'Guardado en Documentos/Olva/olva-2026-03-05.pdf');
  const datos = await page.evaluate(() => movilFalso.ficheros.get('DOCUMENTS/Olva/olva-2026-03-05.pdf'));
  const { texto } = await textoDePdf(Buffer.from(datos ?? '', 'base64'));
  for (const dicho of [
    'jueves 5 de marzo de 2026',
    '25 ene 2026 - Desparasitación interna',
    'domingo 2 de marzo de 2025',
    '30 dic 2025 - CHURROS',
    'Fondo vivo',
  ])
    expect(texto).toContain(dicho);
  expect(texto).not.toMatch(/Fondo vendido|la última vez|\b(?:lun|mar|mié|jue|vie|sáb|dom) \d/);
});
