// A home of several people, each with a phone of their own, over a cloud in memory.

import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import catalogo from '../public/data/tareas.json';
import type { Documento } from '../src/estado';
import type { LineaCompra } from '../src/nucleo/tipos/compra';
import { type App, levanta, lista } from './app';
import { CONFIG_NUBE, NubeFalsa } from './nubeFalsa';
import { CONOCIDA, escrito, estado, guardada, toast } from './pagina';

let app: App;
beforeAll(async () => {
  app = await levanta();
});
afterAll(() => app.cierra());

const HOY = '2026-03-04';
const ANTEAYER = '2026-03-02';
const VIERNES = '2026-03-06';
const PIZZA = 'pizza-de-verduras-y-mozzarella';
const LECHE: LineaCompra = { p: null, nombre: 'Leche', cant: 1, u: 'ud', hecho: false, manual: true };

/** The phone of somebody who is signed in, that day at ten. */
async function movil(nube: NubeFalsa, uid: string, doc: object = {}) {
  nube.personas[uid] = {};
  const { page } = await app.abre({
    serviceWorkers: 'block',
    guardado: {
      ...guardada({ ...CONOCIDA, cuenta: { uid, email: '', nombre: uid, foto: '', hogar: null }, ...doc }),
      'olva-sesion-web': JSON.stringify({ uid, refresh: `sigue:${uid}` }),
    },
    antes: async page => {
      await page.clock.setFixedTime(new Date(`${HOY}T10:00:00+01:00`));
      await page.route('**/data/juntos-*.json', async ruta => {
        const response = await ruta.fetch();
        const datos = await response.json();
        await ruta.fulfill({ response, json: { ...datos, ...(datos.nube && { nube: CONFIG_NUBE }) } });
      });
      await nube.enPagina(page);
    },
  });
  await lista(page);
  return page;
}

const enCasa = async (page: Page, tab: string) => {
  await page.evaluate(() => (__olva.abrirPantalla as (id: string) => void)('mod-hogar'));
  await page.click(`#hogar-tabs [data-t="${tab}"]`);
};
/** What is changed goes up two seconds later. */
const texto = (page: Page, donde: string) => async () => (await page.innerText(donde)).replace(/\s+/g, ' ');
/** The app comes back into view: it asks the home what is new. */
const mira = (page: Page) => page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')));

async function funda(page: Page, empieza = 'todo'): Promise<string> {
  await enCasa(page, 'casa');
  await page.click('#casa-cuerpo [data-accion="crear-hogar"]');
  await page.fill('#ho-nombre', 'El <b>piso</b>');
  await page.dblclick('[data-accion="crear-hogar-ok"]');
  await page.click(`#hoja [data-accion="arranque-hogar"][data-id="${empieza}"]`);
  return (await estado(page)).cuenta!.hogar!.codigo;
}
async function entra(page: Page, codigo: string, empieza = 'todo') {
  await enCasa(page, 'casa');
  await page.click('#casa-cuerpo [data-accion="unirse-hogar"]');
  await page.fill('#ho-codigo', `Entra en nuestra casa de Olva con el código ${codigo.toLowerCase()} `);
  await page.click('[data-accion="unirse-hogar-ok"]');
  await toast(page, 'Ya estáis en la misma casa');
  await page.click(`#hoja [data-accion="arranque-hogar"][data-id="${empieza}"]`);
}

test('three share a flat: what one paid is owed and settled once, and what is removed is gone everywhere', async () => {
  const nube = new NubeFalsa();
  const lola = { id: 'lola', nombre: 'Lola', tipo: 'perro', tareas: ['paseo'], sanidad: [], peso: [] };
  const ana = await movil(nube, 'ana', { plan: { [VIERNES]: { cena: { r: PIZZA } } }, mascotas: [lola] });
  const codigo = await funda(ana);
  expect([...nube.documentos.keys()].filter(ruta => /^hogares.[^/]+$/.test(ruta))).toHaveLength(1);
  const berto = await movil(nube, 'berto');
  await entra(berto, codigo);
  // The dog is his to walk, and the menu that they share is for both.
  await expect
    .poll(async () => (await estado(berto)).perfil)
    .toMatchObject({
      modulos: { mascotas: true },
      comensales: 2,
    });
  const carla = await movil(nube, 'carla', {
    plan: { [VIERNES]: { cena: { r: 'curry-rapido-de-lentejas' } } },
  });
  await entra(carla, codigo);
  await expect.poll(async () => (await estado(carla)).plan[VIERNES]?.cena?.r).toBe(PIZZA);
  await mira(ana);
  await expect.poll(async () => (await estado(ana)).hogar.miembros.length).toBe(3);
  expect((await estado(ana)).plan[VIERNES]?.cena?.r).toBe(PIZZA);

  await enCasa(ana, 'bote');
  await ana.click('#bote-cuerpo [data-accion="nuevo-apunte"]');
  await ana.click('#hoja [data-accion="guardar-apunte"]');
  await toast(ana, 'Falta el importe');
  await ana.fill('#bo-cuanto', '9,00');
  await ana.fill('#bo-que', 'Pan <i>y</i> leche');
  await ana.click('#hoja [data-accion="guardar-apunte"]');
  await toast(ana, 'Apuntado: 9,00');
  expect(await texto(ana, '#bote-cuerpo')()).toContain('Berto → Tú 3,00 € Saldar Carla → Tú 3,00 €');

  const enLaNube = () => nube.lee<{ bote: { apuntes: object[] } }>(`hogares/${codigo}`)?.bote.apuntes.length;
  await expect.poll(enLaNube).toBe(1);
  // Both write the payment down before they hear of each other.
  await mira(berto);
  await enCasa(berto, 'bote');
  await expect.poll(texto(berto, '#bote-cuerpo')).toContain('Tú → ana 3,00 €');
  for (const page of [ana, berto]) await page.click('#bote-cuerpo [data-accion="saldar"][data-id="berto"]');
  await expect.poll(enLaNube).toBe(2);
  await mira(ana);
  await mira(berto);
  for (const page of [ana, berto]) {
    await expect.poll(texto(page, '#bote-cuerpo')).toMatch(/(Tú|Berto) en paz/);
    expect((await estado(page)).bote.apuntes).toHaveLength(2);
  }

  // Who moves out is on nobody's list any more, and still owes what was not settled.
  await carla.click('#mod-hogar [data-cerrar-pantalla]');
  await carla.click('#tab-todo');
  for (const _ of [1, 2]) await carla.click('#todo-cuenta [data-accion="salir-hogar"]');
  await toast(carla, 'Fuera de la casa compartida');
  await expect.poll(() => nube.documentos.has(`hogares/${codigo}/miembros/carla`)).toBe(false);
  await mira(ana);
  await expect.poll(texto(ana, '#bote-cuerpo')).toContain('La otra persona en paz');
  expect((await estado(ana)).perfil.comensales).toBe(2);
  expect(await texto(ana, '#bote-cuerpo')()).toContain('Carla → Tú 3,00 € Saldar');

  const gasto = (await estado(ana)).bote.apuntes.find(({ que }) => que.startsWith('Pan'))!.id;
  await ana.click(`#bote-cuerpo [data-accion="quitar-apunte"][data-id="${gasto}"]`);
  await expect.poll(enLaNube).toBe(1);
  await berto.reload();
  await lista(berto);
  await expect.poll(async () => (await estado(berto)).bote.apuntes.map(({ id }) => id)).not.toContain(gasto);
});

test('what went up as one left the app, and is gone since, does not come back with the next start', async () => {
  const nube = new NubeFalsa();
  const page = await movil(nube, 'ana');
  const codigo = await funda(page, 'compra');
  const enLaNube = () =>
    nube.lee<{ compra?: LineaCompra[] }>(`hogares/${codigo}`)?.compra?.map(({ nombre }) => nombre);
  await expect.poll(enLaNube).toEqual([]);
  // The phone ends the app while the milk is on its way.
  let quedo: Documento | null = null;
  nube.red = async ({ metodo, ruta }) => {
    if (metodo === 'PATCH' && ruta.endsWith(codigo)) quedo = await escrito(page);
    return 'bien' as const;
  };
  await page.evaluate(leche => {
    (__olva.estado as () => Documento)().compra.push(leche);
    (__olva.guardar as () => void)();
    Object.defineProperty(document, 'hidden', { get: () => true });
    Object.defineProperty(document, 'visibilityState', { get: () => 'hidden' });
    document.dispatchEvent(new Event('visibilitychange'));
  }, LECHE);
  await expect.poll(enLaNube).toEqual(['Leche']);
  expect(quedo).toMatchObject({ compra: [LECHE] });
  await page.close();
  nube.pon(`hogares/${codigo}`, { compra: [] });
  const otra = await movil(nube, 'ana', quedo!);
  await expect.poll(async () => (await estado(otra)).compra).toEqual([]);
});

test('a diary and a kitty that have grown too long for the cloud say so', async () => {
  const que = 'x'.repeat(900_000);
  const page = await movil(new NubeFalsa(), 'ana', {
    perfil: { nubeSensible: true, modulos: { diario: true } },
    diario: { [ANTEAYER]: { texto: que } },
  });
  await funda(page);
  await page.evaluate(
    apuntes => {
      Object.assign((__olva.estado as () => object)(), { bote: { apuntes } });
      __olva.guardar();
    },
    [{ id: 'g', iso: HOY, cents: 900, quien: 'ana', que }],
  );
  await expect.poll(texto(page, '#casa-cuerpo')).toContain('El bote ya no cabe en la casa compartida');
  await page.click('#mod-hogar [data-cerrar-pantalla]');
  await page.click('#tab-todo');
  await expect.poll(texto(page, '#todo-cuenta')).toMatch(/El diario ya no cabe .* El bote ya no cabe/);
});

/** Of her own: the others do not have it. */
const DE_ANA = {
  id: 'tpjaula',
  nombre: 'La jaula',
  minutos: 60,
  zona: 'general',
  icono: 'casa',
  carga: 1,
  importancia: 2,
  frecuencia: 7,
};
/** 30, 20, 10 and 20 minutes. */
const COMUNES = ['bano', 'polvo', 'reciclaje', 'desagues'];
/** A home with Ana and Berto, and four chores that both have. */
const DE_DOS = {
  cuenta: {
    uid: 'ana',
    email: '',
    nombre: 'Ana',
    foto: '',
    hogar: { codigo: 'CASA22', nombre: '', miembros: 2 },
  },
  hogar: {
    dominios: { ramitas: true },
    miembros: ['ana', 'berto'].map(uid => ({ uid, nombre: uid, desde: '' })),
    visto: '',
  },
  tareasAjustes: Object.fromEntries(
    catalogo.tareas.filter(({ id }) => !COMUNES.includes(id)).map(({ id }) => [id, { off: true }]),
  ),
  tareasProp: [DE_ANA],
  asignaciones: { desagues: 'ana' },
  hechasPor: { bano: { [ANTEAYER]: 'ana' }, tpjaula: { [ANTEAYER]: 'ana' } },
};

test('chores are shared out by their minutes, and a chip hands one on without ticking it', async () => {
  const nube = new NubeFalsa();
  nube.pon('hogares/CASA22', { hechasPor: { reciclaje: { [ANTEAYER]: 'berto' } } });
  for (const uid of ['ana', 'berto']) nube.pon(`hogares/CASA22/miembros/${uid}`, { nombre: uid });
  const page = await movil(nube, 'ana', DE_DOS);
  // 30 minutes against 10: had it not asked the home first, it would have been two twigs.
  await expect
    .poll(async () => (await estado(page)).ramitas.apuntes)
    .toMatchObject([{ iso: ANTEAYER, uid: 'ana', n: 1 }]);
  await enCasa(page, 'casa');
  await page.click('[data-accion="repartir"]');
  expect(await texto(page, '#hoja-cuerpo')()).toMatch(
    /^La otra persona · 40 min Limpiar el baño 30 min Llevar el reciclaje 10 min Tú · 20 min Quitar el polvo 20 min Es/,
  );
  await page.click('[data-accion="repartir-ok"]');
  await toast(page, '3 tareas repartidas');
  expect((await estado(page)).asignaciones).toEqual({
    bano: 'berto',
    polvo: 'ana',
    reciclaje: 'berto',
    desagues: 'ana',
  });
  expect(await texto(page, '#casa-cuerpo')()).toContain('Los minutos repartidos están iguales.');

  await page.click('#mod-hogar [data-cerrar-pantalla]');
  await page.click('#tab-casa');
  await page.click('#sub-casa [data-s="tareas"]');
  const chip = page.locator('#tareas [data-accion="pasar-tarea"][data-id="bano"]');
  expect(await chip.textContent()).toBe('la otra persona');
  await page.click('[data-dequien="mias"]');
  expect(await chip.count()).toBe(0);
  await page.click('[data-dequien="todas"]');
  await chip.click();
  await toast(page, 'Ahora es de los dos');
  expect(await page.getAttribute('#tareas [data-accion="hacer-tarea"][data-id="bano"]', 'aria-pressed')).toBe(
    'false',
  );
  // Given back to the home it stays there: the home knows, and does not return it.
  await expect
    .poll(() => nube.lee<{ asignaciones: object }>('hogares/CASA22')?.asignaciones)
    .toMatchObject({
      bano: '',
    });

  // Leaving takes the code along: one tap is not enough.
  await page.click('#tab-todo');
  for (const hogar of [{ codigo: 'CASA22' }, null]) {
    await page.click('#todo-cuenta [data-accion="salir-hogar"]');
    await expect
      .poll(async () => (await estado(page)).cuenta?.hogar)
      .toEqual(hogar && expect.objectContaining(hogar));
  }
  await page.click('#tab-casa');
  expect(await chip.count()).toBe(0);
});

test('alone, signed out and without network, the month tells its figures and is marked as seen once', async () => {
  const hechas = ['2026-01-05', '2026-02-01', '2026-03-01'];
  const { page, quejas } = await app.abre({
    guardado: guardada({ ...CONOCIDA, tareas: { bano: { ultima: '2026-03-01', hechas } } }),
    antes: page => page.clock.setFixedTime(new Date(`${HOY}T10:00:00+01:00`)),
  });
  await lista(page);
  await page.context().setOffline(true);
  await page.evaluate(() => (__olva.abrirPantalla as (id: string) => void)('mod-hogar'));
  expect(await texto(page, '#mes-cuerpo')()).toContain('cada 28 d');
  await expect.poll(async () => (await estado(page)).vistoMes).toBe('2026-02');
  await page.click('#hogar-tabs [data-t="casa"]');
  expect(await texto(page, '#casa-cuerpo')()).toContain('Hace falta entrar con una cuenta');
  expect(quejas).toEqual([]);
});
