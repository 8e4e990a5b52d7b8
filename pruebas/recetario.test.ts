import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import datos from '../public/data/recetas.json';
import type { Documento } from '../src/estado';
import type { Receta } from '../src/nucleo/tipos/comida';
import { type App, levanta, lista } from './app';
import { CONOCIDA, estado, guardada, toast } from './pagina';

const [HOY, MANANA] = ['2026-05-13', '2026-05-14'];
const recetas = datos.recetas as Receta[];

let app: App;
beforeAll(async () => {
  app = await levanta();
});
afterAll(() => app.cierra());

async function enCasa(mas: object = {}) {
  const abierta = await app.abre({
    guardado: guardada({ ...CONOCIDA, perfil: { genero: '', comensales: 2, modulos: {} }, ...mas }),
    antes: page => page.clock.setFixedTime(new Date(`${HOY}T13:00:00+02:00`)),
  });
  await lista(abierta.page);
  await abierta.page.click('#tab-casa');
  return abierta;
}
const alRecetario = (page: Page) => page.click('#sub-cocina [data-s="recetario"]');
const alCongelador = async (page: Page) => {
  await page.click('#sub-casa [data-s="compra"]');
  await page.click('#sub-compra [data-s="congelador"]');
};
const aLosAjustes = async (page: Page) => {
  await page.click('#abrir-ajustes');
  await page.click('#aj-indice [data-pantalla="aj-comida"]');
};
const toca = (page: Page, accion: string, resto = '') =>
  page.click(`[data-accion="${accion}"]${resto}:visible`);
/** As the eye reads them, each on one line. */
const texto = async (page: Page, selector: string) =>
  (await page.locator(selector).allInnerTexts()).map(uno => uno.replace(/\s+/g, ' ').trim());

test('an own recipe, written by pasting its ingredients, has every figure right', async () => {
  const { page, quejas } = await enCasa();
  await alRecetario(page);
  await toca(page, 'nueva-receta');
  await toca(page, 'guardar-receta');
  await toast(page, 'Ponle un nombre');
  await page.fill('#nr-nombre', 'Arroz de la abuela');
  await page.fill('#nr-raciones', '4');
  await page.selectOption('#nr-carne', 'blanca');
  await page.selectOption('#nr-equipo', 'horno');
  await page.fill('#nr-kcal', '500');
  await page.fill(
    '#nr-ingredientes',
    '1,5 kg de pechuga de pollo\n\n 4 huevos \n300 g de arroz\nun manojo de ajetes\n1 lata de tomate triturado',
  );
  await page.fill('#nr-pasos', 'Cuece el arroz.\nHornéalo con lo demás.');
  await toca(page, 'guardar-receta');
  await toast(page, 'Receta guardada · 1 ingrediente sin catálogo');

  const mia = (await estado(page)).recetas[0]!;
  expect(mia).toMatchObject({
    mia: true,
    raciones: 4,
    equipo: ['horno'],
    momento: ['comida', 'cena'],
    nutricion: { kcal: 2000, prot: 140, carb: 0, gras: 0 },
  });
  // So no menu offers it to who has a diet.
  expect(mia).not.toHaveProperty('dieta');
  expect(mia.ingredientes.map(({ p, c, u }) => [p, c, u])).toEqual([
    ['pechuga-pollo', 1500, 'g'],
    ['huevos', 4, 'ud'],
    ['arroz', 300, 'g'],
    ['libre:un manojo de ajetes', 1, 'ud'],
    ['tomate-triturado', 400, 'g'],
  ]);

  // Its page, for the two of the house: two meals of the four portions.
  await page.click('[data-filtro="mias"]');
  await toca(page, 'ver-receta');
  expect(await texto(page, '.pagina-receta .dato')).toEqual([
    '500 kcal',
    '35 g proteína',
    '0 g hidratos',
    '0 g grasa',
  ]);
  await toca(page, 'rac-menos');
  await toca(page, 'rac-menos');
  expect(await texto(page, '.ingredientes b')).toEqual(['750 g', '2', '150 g', '200 g']);

  // The list asks for whole packages of what is missing for those two portions.
  await toca(page, 'ingredientes-a-compra');
  await toast(page, '5 a la lista');
  await page.waitForSelector('#toast >> text=Deshacer');
  const { compra } = await estado(page);
  expect(compra.find(({ p }) => p === 'pechuga-pollo')).toMatchObject({ necesito: 750, hecho: false });

  // Saving what the form shows changes nothing, but for the diet of a recipe stored long ago: it may hold meat now.
  await page.evaluate(() => {
    (__olva.estado as () => Documento)().recetas[0]!.dieta = 'vegetariano';
  });
  await toca(page, 'ver-receta');
  await toca(page, 'editar-receta');
  await toca(page, 'guardar-receta');
  await toast(page, 'Receta cambiada');
  expect((await estado(page)).recetas).toEqual([mia]);

  await toca(page, 'ver-receta');
  await toca(page, 'borrar-receta');
  await toast(page, 'Borrada');
  expect((await estado(page)).recetas).toEqual([]);
  await page.click('#toast [data-accion="deshacer"]');
  await page.waitForSelector('#recetas >> text=Arroz de la abuela');
  expect(quejas).toEqual([]);
});

test('a vegetarian household of two without an oven sets itself up, and its menu follows', async () => {
  const { page, quejas } = await enCasa({ perfil: { genero: '', comensales: 1, modulos: {} } });
  await aLosAjustes(page);
  await toca(page, 'comensales-mas');
  await toast(page, 'Cocinamos para 2');
  await toca(page, 'equipo', '[data-id="horno"]');
  await toca(page, 'hueco-dia', '[data-id="merienda"]');
  await toast(page, 'Merienda apagada');
  await toca(page, 'comp-kcal', '[data-h="comida"][data-n="1"]');
  await toca(page, 'comp-macro', '[data-h="comida"][data-k="prot"][data-n="mas"]');
  await page.fill('#obj-kcal', '1900');
  await page.press('#obj-kcal', 'Tab');
  await page.waitForSelector('#aj-comida >> text=Los has puesto a mano.');
  await page.fill('#obj-kcal', '190');
  await page.press('#obj-kcal', 'Tab');
  await page.waitForFunction(() => document.querySelector<HTMLInputElement>('#obj-kcal')?.value === '1900');
  await page.keyboard.press('Escape');
  await page.click('#aj-indice [data-pantalla="aj-perfil"]');
  await page.click('[data-dieta="vegetariano"]');
  await page.keyboard.press('Escape');
  await page.keyboard.press('Escape');

  const S = await estado(page);
  expect(S.obj).toMatchObject({ kcal: 1900, proteina: 130, manual: true });
  expect(S.perfil).toMatchObject({
    comensales: 2,
    dieta: 'vegetariano',
    huecos: ['desayuno', 'almuerzo', 'comida', 'cena'],
    composicion: { comida: { kcal: 41, prot: 'mas' } },
  });

  await toca(page, 'regenerar-semana');
  await page.waitForFunction(() => document.querySelector('#toast.on')?.textContent?.includes('nueva'));
  const { plan } = await estado(page);
  const comidas = Object.entries(plan).flatMap(([iso, dia]) => (iso > HOY ? Object.values(dia) : []));
  const platos = comidas.flatMap(celda => recetas.find(({ id }) => id === celda?.r) ?? []);
  expect(platos.length).toBeGreaterThan(15);
  for (const { nombre, dieta, equipo } of platos)
    expect([nombre, dieta, equipo]).toEqual([
      nombre,
      expect.stringMatching(/^veg/),
      expect.not.arrayContaining(['horno']),
    ]);
  for (const celda of comidas) if (celda?.rac) expect(celda.rac % 2).toBe(0);

  expect(quejas).toEqual([]);
});

test('the recipe of a day with guests gives the amounts for them too', async () => {
  const r = 'boniato-con-alubias-y-aguacate';
  const perfil = { genero: '', comensales: 1, comensalesDia: { [MANANA]: 3 }, modulos: {} };
  const { page } = await enCasa({ perfil, plan: { [MANANA]: { cena: { r } } } });
  await toca(page, 'ver-receta', `[data-id="${r}"]`);
  expect(await page.textContent('.pagina-receta')).toContain('se cocina para 3');
});

test('the book says which of its two sieves left nothing', async () => {
  const { page } = await enCasa();
  await alRecetario(page);
  const nada = () => page.textContent('#recetas .vacio');
  await page.fill('#busca-receta', 'Garbanzos');
  const halladas = await page.locator('#recetas .fila').count();
  expect(halladas).toBeGreaterThan(1);
  expect(await page.textContent('#recetas-dicen')).toBe(`${halladas} recetas`);
  await page.click('[data-filtro="pescado"]');
  await page.fill('#busca-receta', 'merengue');
  expect(await nada()).toContain('Nada con «merengue» en pescadoPrueba en «Todas».');
  await page.click('[data-filtro="todas"]');
  expect(await nada()).toContain('Nada con esoPrueba con el nombre de un ingrediente.');
  await page.fill('#busca-receta', '');
  await page.click('[data-filtro="mias"]');
  expect(await nada()).toContain('Nada con ese filtro');

  // From the season strip the search is never narrowed by the filter that was on.
  await page.click('#sub-cocina [data-s="semana"]');
  await toca(page, 'buscar-ingrediente');
  expect(await page.getAttribute('[data-filtro="todas"]', 'aria-pressed')).toBe('true');
  expect(await page.inputValue('#busca-receta')).not.toBe('');
});

test('frozen portions are noted, planned for tomorrow, and thrown away once past', async () => {
  const { page } = await enCasa({
    semana: '2026-05-11',
    congelador: [
      { id: 'a', r: 'lasana-de-carne', raciones: 3, desde: '2026-01-10', de: '2026-01-10' },
      { id: 'b', r: 'lasana-de-carne', raciones: 2, desde: '2026-03-01', de: '2026-03-01' },
    ],
  });
  await alCongelador(page);
  const [fila] = await texto(page, '#congelador .fila-t');
  expect(fila).toBe('Lasaña de carne 5 raciones · la más vieja, de hace 123 días · 3 llevan demasiado');
  await toca(page, 'congelado-tirar');
  await toast(page, '3 raciones tiradas');

  await toca(page, 'congelado-manana');
  await toast(page, 'Sácalo esta noche');
  await page.waitForSelector('#congelador >> text=2 ya puestas en el menú');
  const { plan } = await estado(page);
  expect(Object.values(plan[MANANA]!)).toContainEqual({
    r: 'lasana-de-carne',
    sobras: true,
    congelada: true,
    de: '2026-03-01',
    fijo: true,
  });

  await toca(page, 'congelar-apuntar');
  await page.selectOption('#cg-plato', 'lasana-de-carne');
  await page.fill('#cg-raciones', '4');
  await toca(page, 'congelar-n');
  await toast(page, '4 raciones de lasaña de carne en el congelador');
  await page.click('#toast [data-accion="deshacer"]');
  await page.waitForSelector('#congelador >> text=2 raciones en el congelador');
});

test('what eating costs is told for one person, and captures that never reached the bank are no spend', async () => {
  const { page } = await enCasa({ perfil: { genero: '', comensales: 2, modulos: { finanzas: true } } });
  const racion = async (comensales: number) => {
    await page.evaluate(
      ([hoy, n]) => {
        const S = (__olva.estado as () => Documento)();
        S.perfil.comensales = n;
        S.plan = { [hoy]: { comida: { r: 'lasana-de-carne', rac: 2 * n, comido: true } } };
        const cargo = { concepto: 'Súper', cents: -4000, sub: 'super', fecha: hoy };
        S.fin.movimientos = [
          { ...cargo, id: 'a' },
          { ...cargo, id: 'b', provisional: true, caducada: true },
        ] as unknown as Documento['fin']['movimientos'];
        __olva.invalidar('comida');
      },
      [HOY, comensales] as const,
    );
    await page.waitForTimeout(200);
    return page.textContent('#mes-comer .importe');
  };
  const deUno = await racion(1);
  expect(deUno).toMatch(/^\d,\d\d\u00a0€ la ración$/);
  expect(await racion(4)).toBe(deUno);
  expect(await page.textContent('#mes-comer .lista')).toContain('40,00\u00a0€ de súper');
});

test('a lunch bought at work keeps its price and its company until it is had at home', async () => {
  const { page } = await enCasa();
  await aLosAjustes(page);
  await toca(page, 'elegir-habituales', '[data-h="comida"]');
  const id = await page.locator('[data-accion="habitual-hoja"]').nth(20).getAttribute('data-id');
  const fila = `[data-id="${id}"]`;
  await toca(page, 'habitual-hoja', fila);
  // The row does not run away from the finger.
  expect(await page.locator('[data-accion="habitual-hoja"]').nth(20).getAttribute('data-id')).toBe(id);
  await toca(page, 'habitual-fuera', fila);
  await page.fill('[data-hab-cents]', '7,50');
  await page.locator(`[data-accion="habitual-mas"]${fila}`).first().click();
  await page.waitForFunction(() =>
    document.querySelector('#aj-comida')?.textContent?.includes('7,50\u00a0€ · con '),
  );
  expect((await estado(page)).habituales.comida).toEqual([
    { r: id, fuera: true, cuando: 'oficina', cents: 750, mas: [expect.any(String)] },
  ]);
  await toca(page, 'habitual-fuera', fila);
  expect((await estado(page)).habituales.comida).toEqual([id]);
});
