import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import catalogo from '../public/data/productos.json';
import datos from '../public/data/recetas.json';
import { alergenosDeReceta, macrosDe, platosDe, sePuedeComer } from '../src/nucleo/comida/planificador';
import type { HuecoId, Producto, Receta } from '../src/nucleo/tipos/comida';
import { type App, levanta, lista } from './app';
import { CONOCIDA, estado, guardada, toast } from './pagina';

const [LUNES, HOY, VIERNES, SABADO] = ['2026-05-11', '2026-05-13', '2026-05-15', '2026-05-16'];
const recetas = datos.recetas as Receta[];
const receta = (id: string) => recetas.find(r => r.id === id);
const productos = catalogo.productos as Producto[];
const alergenosDe = (id: string) => productos.find(p => p.id === id)?.alergenos;

let app: App;
beforeAll(async () => {
  app = await levanta();
});
afterAll(() => app.cierra());

/** Two vegetarians without an oven, with three guests on Saturday; a Wednesday at one. */
async function enCasa(mas: object = {}) {
  const abierta = await app.abre({
    guardado: guardada({
      ...CONOCIDA,
      perfil: {
        genero: '',
        comensales: 2,
        dieta: 'vegetariano',
        comensalesDia: { [SABADO]: 5 },
        modulos: { finanzas: true },
      },
      equipo: { horno: false },
      ...mas,
    }),
    antes: page => page.clock.setFixedTime(new Date('2026-05-13T13:00:00+02:00')),
  });
  await lista(abierta.page);
  return abierta;
}
const aLaSemana = (page: Page) => page.click('#tab-casa');
const abreHueco = (page: Page, iso: string, h: HuecoId) =>
  page.click(`#semana [data-accion="elegir-plato"][data-iso="${iso}"][data-h="${h}"]`);
const enHoja = async (page: Page, accion: string, resto = '') => {
  const boton = page.locator(`#hoja [data-accion="${accion}"]${resto}`).first();
  await boton.waitFor({ state: 'attached' });
  // What is asked for less often lies in a fold.
  if (!(await boton.isVisible())) await page.click('#hoja [data-accion="plegar"]');
  await boton.click();
};
const hueco = async (page: Page, iso: string, h: HuecoId) => (await estado(page)).plan[iso]?.[h];

/** Every figure that the days show is that of what the plan holds. */
async function cuadra(page: Page) {
  const { plan } = await estado(page);
  for (const iso of [HOY, VIERNES, SABADO]) {
    const kcal = Object.values(plan[iso]!).reduce((suma, celda) => suma + macrosDe(celda, receta).kcal, 0);
    const dia = page.locator('#semana .dia', { has: page.locator(`[data-iso="${iso}"]`) });
    const [dicho = ''] = (await dia.locator('.dia-n').textContent())!.split(' ');
    expect(Number(dicho.replace('.', ''))).toBe(Math.round(kcal));
  }
}

test('a household plans its week, changes it, eats out and finds every figure right', async () => {
  const { page, quejas } = await enCasa();
  const { plan, semana } = await estado(page);
  expect(semana).toBe(LUNES);
  const platos = Object.values(plan).flatMap(dia => Object.values(dia).map(celda => receta(celda!.r!)!));
  expect(platos).toHaveLength(35);
  expect(platos.every(r => sePuedeComer(r, { dieta: 'vegetariano' }) && !r.equipo.includes('horno'))).toBe(
    true,
  );

  await aLaSemana(page);
  await cuadra(page);

  // A dish chosen by hand is cooked for those at the table that day.
  await abreHueco(page, SABADO, 'comida');
  expect(await page.textContent('#hoja-titulo')).toBe('Comida del sáb 16');
  await page.locator('#hoja [data-accion="poner-plato"]').nth(3).click();
  await toast(page, 'Puesto');
  const puesta = (await hueco(page, SABADO, 'comida'))!;
  expect(puesta.rac! % 5).toBe(0);
  expect(puesta.fijo).toBeUndefined();

  await abreHueco(page, HOY, 'comida');
  await enHoja(page, 'cambiar-sitio');
  const [deHoy, deJueves] = [await hueco(page, HOY, 'comida'), await hueco(page, '2026-05-14', 'comida')];
  await enHoja(page, 'intercambiar-ok', '[data-iso="2026-05-14"][data-h="comida"]');
  await toast(page, 'Cambiado: comida del mié 13 ↔ comida del jue 14');
  expect((await hueco(page, HOY, 'comida'))?.r).toBe(deJueves?.r);
  expect((await hueco(page, '2026-05-14', 'comida'))?.r).toBe(deHoy?.r);

  await abreHueco(page, VIERNES, 'cena');
  await enHoja(page, 'fuera');
  await enHoja(page, 'fuera-tipo', '[data-id="pizza"]');
  await enHoja(page, 'fuera-ok');
  await toast(page, 'Apuntado');
  // "Como fuera" on a meal already noted keeps the note.
  await abreHueco(page, VIERNES, 'cena');
  await enHoja(page, 'fuera');
  expect(await page.inputValue('#fuera-kcal')).toBe('950');
  await page.keyboard.press('Escape');
  expect(await hueco(page, VIERNES, 'cena')).toMatchObject({ fuera: true, tipo: 'pizza', cents: 1300 });

  await cuadra(page);
  expect(quejas).toEqual([]);
});

test('marking lunch as eaten takes from the pantry, and unmarking it gives back no more than that', async () => {
  const { page } = await enCasa();
  // Of everything that lunch takes there is only a little at home.
  await page.evaluate(hoy => {
    const S = (__olva.estado as () => import('../src/estado').Documento)();
    const { recetas } = (__olva.datos as () => import('../src/cascara').Datos)().recetas;
    const lentejas = recetas.find(r => r.id === S.plan[hoy]!.comida!.r)!;
    S.plan[hoy]!.comida = { r: lentejas.id, rac: 20 };
    for (const { p } of lentejas.ingredientes) S.despensa[p] = { n: 1, desde: hoy, usado: 0.75 };
    __olva.invalidar('hoy');
  }, HOY);
  const despensa = async () => (await estado(page)).despensa;
  const antes = await despensa();
  const marca = `[data-accion="comido"][data-iso="${HOY}"][data-h="comida"]`;

  await page.click(`#hoy-cuerpo ${marca}`);
  await toast(page, 'Se acabó');
  expect(await page.textContent('#hoy-cuerpo .card-cab')).toContain('1/5');
  expect(Object.keys(await despensa()).length).toBeLessThan(Object.keys(antes).length);
  await page.click('#toast [data-accion="deshacer"]');
  await toast(page, 'Deshecho: Marcar la comida');
  expect(await despensa()).toEqual(antes);

  await page.click(`#hoy-cuerpo ${marca}`);
  await page.click(`#hoy-cuerpo .comida.hecha ${marca}`);
  await toast(page, 'Desmarcada, y devuelto a la despensa');
  expect(await despensa()).toEqual(antes);
});

test.each([
  ['vaciar-hueco', 2],
  ['fuera', 0],
])('a leftover that gives way is back in the fridge, unless one eats out: %s', async (accion, restantes) => {
  const JUEVES = '2026-05-14';
  const vacia = { desayuno: null, almuerzo: null, comida: null, merienda: null, cena: null };
  const { page } = await enCasa({
    semana: LUNES,
    plan: {
      [HOY]: { ...vacia, comida: { r: 'espinacas-con-garbanzos', rac: 4, restantes: 0 } },
      [JUEVES]: { ...vacia, comida: { r: 'espinacas-con-garbanzos', sobras: true, de: HOY } },
    },
  });
  await aLaSemana(page);
  await abreHueco(page, JUEVES, 'comida');
  await enHoja(page, accion);
  expect((await hueco(page, HOY, 'comida'))?.restantes).toBe(restantes);
});

test('a dish that goes leaves no hole where its leftovers were, and no other change fills what was left blank', async () => {
  const JUEVES = '2026-05-14';
  const vacia = { desayuno: null, almuerzo: null, comida: null, merienda: null, cena: null };
  const { page } = await enCasa({
    semana: LUNES,
    plan: {
      [HOY]: {
        ...vacia,
        comida: { r: 'lentejas-con-verduras', rac: 4, restantes: 0 },
        merienda: { r: 'una-manzana' },
        cena: { r: 'espinacas-con-garbanzos', rac: 4, restantes: 2 },
      },
      [JUEVES]: { ...vacia, comida: { r: 'lentejas-con-verduras', sobras: true, de: HOY } },
    },
  });
  await aLaSemana(page);
  await abreHueco(page, HOY, 'merienda');
  await enHoja(page, 'rehacer-hueco');
  await toast(page, 'Ahora,');
  expect(await hueco(page, JUEVES, 'cena')).toBeNull();
  await page.evaluate(hoy => {
    (__olva.estado as () => import('../src/estado').Documento)().plan[hoy]!.cena!.restantes = 0;
  }, HOY);
  await abreHueco(page, HOY, 'comida');
  await enHoja(page, 'vaciar-hueco');
  expect((await hueco(page, JUEVES, 'comida'))?.r).toBeTruthy();
  expect([await hueco(page, HOY, 'comida'), await hueco(page, JUEVES, 'cena')]).toEqual([null, null]);
});

test.each(['vaciar-hueco', 'fuera', 'poner-plato'])(
  'a slip over a meal already ticked takes back what it moved, and can be undone: %s',
  async accion => {
    const cazuela = { r: 'espinacas-con-garbanzos', rac: 4, congelar: 2 };
    const { page } = await enCasa({ semana: LUNES, plan: { [HOY]: { comida: cazuela } } });
    await aLaSemana(page);
    await abreHueco(page, HOY, 'comida');
    await enHoja(page, 'comido');
    await toast(page, '2 raciones al congelador');
    const antes = await estado(page);
    await abreHueco(page, HOY, 'comida');
    await enHoja(page, accion);
    expect((await estado(page)).congelador).toEqual([]);
    await page.click('#toast [data-accion="deshacer"]');
    await toast(page, 'Deshecho');
    expect(await page.isVisible('#hoja')).toBe(false);
    const { plan, despensa, congelador } = await estado(page);
    expect({ plan, despensa, congelador }).toEqual({
      plan: antes.plan,
      despensa: antes.despensa,
      congelador: antes.congelador,
    });
  },
);

test('a new allergy changes every week that has a menu, pinned dishes too, and fills no meal left blank', async () => {
  const { page } = await enCasa({
    plan: {
      [VIERNES]: {
        comida: { r: 'lasana-de-espinacas-y-champinones', fijo: true },
        cena: { r: 'crema-de-guisantes', fijo: true, mas: [{ r: 'un-panecillo' }] },
      },
    },
    congelador: [{ id: 'cg', r: 'lasana-de-espinacas-y-champinones', raciones: 4, desde: LUNES, de: LUNES }],
  });
  await aLaSemana(page);
  await abreHueco(page, SABADO, 'cena');
  await enHoja(page, 'vaciar-hueco');
  await page.click('[data-accion="semana-adelante"]');
  await page.click('[data-accion="planear-semana"]');
  await toast(page, 'Menú hecho');
  await page.click('#abrir-ajustes');
  await page.click('#aj-indice [data-pantalla="aj-perfil"]');
  await page.click('[data-accion="alergia"][data-id="gluten"]');
  await page.click('#toast [data-accion="rehacer-menu"]');
  await toast(page, 'Menú nuevo de hoy en adelante');
  const { plan } = await estado(page);
  const porVenir = Object.entries(plan).filter(([iso]) => iso > HOY);
  expect(porVenir).toHaveLength(11);
  const conGluten = porVenir.flatMap(([, dia]) =>
    Object.values(dia).flatMap(celda =>
      platosDe(celda, receta).filter(({ r }) => alergenosDeReceta(r, alergenosDe).includes('gluten')),
    ),
  );
  expect(conGluten).toEqual([]);
  expect(plan[SABADO]!.cena).toBeNull();
  expect(plan[VIERNES]!.cena).toMatchObject({ r: 'crema-de-guisantes', fijo: true });
  await page.click('#aj-perfil [data-cerrar-pantalla]');
  await page.click('#ajustes [data-cerrar-pantalla]');
  await page.click('[data-accion="semana-atras"]');
  await abreHueco(page, VIERNES, 'cena');
  expect(await page.locator('#hoja [data-accion="poner-congelado"]').count()).toBe(0);
});

test('next week is planned when asked, and pinned dishes stay until they are let go', async () => {
  const { page } = await enCasa();
  await aLaSemana(page);
  await page.click('[data-accion="semana-adelante"]');
  await page.waitForSelector('#semana-resumen >> text=Todavía no hay menú');
  expect(await page.isVisible('#btn-otra-semana')).toBe(false);
  await page.click('#c-semana > .acciones [data-accion="compra-desde-plan"]');
  await toast(page, 'La semana que viene no tiene menú todavía');
  await page.click('[data-accion="planear-semana"]');
  await toast(page, 'Menú hecho');

  await abreHueco(page, '2026-05-20', 'cena');
  await enHoja(page, 'fijar-plato');
  await toast(page, 'Fijado: se queda aunque rehagas el día o la semana');
  const { r } = (await hueco(page, '2026-05-20', 'cena'))!;
  await page.click('[data-accion="regenerar-semana"]');
  await toast(page, 'Semana que viene, nueva');
  expect((await hueco(page, '2026-05-20', 'cena'))?.r).toBe(r);
  await page.click('#toast [data-accion="soltar-y-rehacer"]');
  await toast(page, '1 plato suelto y semana nueva');
  expect((await estado(page)).semana).toBe(LUNES);
});

test('the new week keeps the menu that an outing emptied in part, and fills only what nobody touched', async () => {
  const cena = { r: 'crema-de-guisantes' };
  const vacio = { desayuno: null, almuerzo: null, comida: null, merienda: null, cena: null };
  const { page } = await enCasa({
    semana: '2026-05-04',
    plan: { [LUNES]: { cena }, [HOY]: { cena }, [VIERNES]: { cena }, [SABADO]: vacio },
  });
  const { plan, semana } = await estado(page);
  expect(semana).toBe(LUNES);
  for (const iso of [LUNES, HOY, VIERNES]) expect(plan[iso]!.cena).toEqual(cena);
  expect(plan[SABADO]).toEqual(vacio);
  expect(plan[HOY]!.comida?.r).toBeTruthy();
});

test('what somebody cannot eat says so; something else is never what was refused there', async () => {
  const { page } = await enCasa({
    semana: LUNES,
    plan: {
      [HOY]: { cena: { r: 'lasana-de-carne' } },
      [VIERNES]: { comida: { r: 'lasana-de-carne', fijo: true }, cena: { r: 'crema-de-guisantes' } },
    },
    perfil: { comensales: 2, alergias: ['gluten'], modulos: {} },
  });
  // Tonight's too, while its line in Today is still folded.
  await page.waitForSelector('#hoy-cuerpo >> text=Lleva gluten');
  await aLaSemana(page);
  await page.waitForSelector('#semana >> text=lleva gluten');
  const vistas = new Set<string>();
  for (let vez = 0; vez < 4; vez++) {
    vistas.add((await hueco(page, VIERNES, 'cena'))!.r!);
    await abreHueco(page, VIERNES, 'cena');
    await enHoja(page, 'rehacer-hueco');
    await toast(page, 'Ahora, ');
  }
  expect(vistas.size).toBe(4);
});

test('a lunchbox is thawed before it is cooked', async () => {
  const { page } = await enCasa({
    semana: LUNES,
    plan: { '2026-05-08': {}, [VIERNES]: { comida: { r: 'arroz-tres-delicias' } } },
    perfil: { comensales: 2, tupper: { comida: [5] }, modulos: {} },
  });
  await page.waitForSelector('#hoy-cuerpo >> text=Para la comida del viernes: arroz tres delicias');
  await page.clock.setFixedTime(new Date('2026-05-14T20:00:00+02:00'));
  await page.reload();
  await page.waitForSelector('#hoy-cuerpo >> text=Esta noche: cocina arroz tres delicias');
  expect(await page.textContent('#hoy-cuerpo .card:has(h3:text-is("Qué comer"))')).not.toContain('gambas');
});

test('the welcome ends in a planned week', async () => {
  const { page } = await app.abre();
  await page.click('[data-accion="bien-saltar"]');
  await page.waitForSelector('#semana .dia.hoy .comida:not(.vacia)');
  await page.click('#tab-hoy');
  expect(await page.locator('#hoy-cuerpo .comida').count()).toBe(5);
});

test('the kitchen tells what is at home after the shop, and the freezer what the menu let go', async () => {
  const { page } = await enCasa({
    semana: LUNES,
    plan: { '2026-05-14': { comida: { r: 'curry-rapido-de-lentejas' } } },
    congelador: [{ id: 'a', r: 'espinacas-con-garbanzos', raciones: 4, desde: LUNES, de: LUNES }],
    perfil: { genero: '', comensales: 2, compra: { fresco: 'auto', dia: 5, proxima: '' }, modulos: {} },
  });
  await aLaSemana(page);
  const falta = page.locator('#semana-resumen .con-chips', { hasText: 'Hasta la compra' });
  const antes = await falta.textContent();
  await abreHueco(page, VIERNES, 'cena');
  await enHoja(page, 'poner-congelado');
  await page.click('#sub-casa [data-s="compra"]');
  await page.click('#sub-compra [data-s="congelador"]');
  await page.waitForSelector('#congelador >> text=2 ya puestas en el menú');

  // Everything is bought, and the frozen dish leaves the menu.
  await page.evaluate(() => {
    const S = (__olva.estado as () => import('../src/estado').Documento)();
    const productos = (__olva.productos as () => { id: string }[])();
    for (const { id } of productos) S.despensa[id] = { n: 50, desde: '2026-05-13' };
  });
  await page.click('#sub-casa [data-s="cocina"]');
  await falta.locator('text=con lo que hay en casa').waitFor();
  expect(antes).toContain('faltan:');
  await abreHueco(page, VIERNES, 'cena');
  await enHoja(page, 'vaciar-hueco');
  await page.click('#sub-casa [data-s="compra"]');
  expect(await page.textContent('#congelador')).not.toContain('ya puestas');
});

test('whoever has an allergy is told that nobody knows what is in a dish of somebody else', async () => {
  const { page } = await enCasa({
    semana: LUNES,
    perfil: { alergias: ['frutos-cascara'] },
    plan: { [HOY]: { comida: { r: 'mia-de-ana', nombre: 'Tarta de Ana' } } },
  });
  await page.waitForSelector('#hoy-cuerpo .comida.toca >> text=No se sabe qué lleva', { timeout: 5000 });
});

test('a dish that somebody else of the home cooks by a recipe of their own has its name, and its place', async () => {
  const migas = { r: 'mia-de-ana', nombre: 'Migas de Ana' };
  const { page, quejas } = await enCasa({ semana: LUNES, plan: { [HOY]: { comida: migas, cena: migas } } });
  await page.waitForSelector('#hoy-cuerpo .comida.toca >> text=Receta de otra persona de la casa');
  await page.click('#hoy-cuerpo [data-accion="ver-receta"]');
  await page.waitForSelector('#hoja >> text=está en el móvil de quien la escribió');
  await page.keyboard.press('Escape');
  await page.click('#hoy-cuerpo [data-accion="comido"]');
  await toast(page, 'Migas de Ana, hecho');
  await aLaSemana(page);
  expect(await page.locator('#semana .dia.hoy .comida', { hasText: 'Migas de Ana' }).count()).toBe(2);
  expect(quejas).toEqual([]);
});
