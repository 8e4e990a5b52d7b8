import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import type { LineaCompra } from '../src/nucleo/tipos/compra';
import { type App, levanta, lista } from './app';
import { CONOCIDA, dobleToque, escrito, estado, guardada, toast } from './pagina';

// A Wednesday. Fish keeps two days and rice a year, so that Saturday's fish is for another shop.
const [LUNES, HOY, SABADO, MARTES] = ['2026-05-11', '2026-05-13', '2026-05-16', '2026-05-19'];
const MES = '2026-05';

const articulo = (id: string, pasillo: string, formato: number, dura: number) => ({
  id,
  nombre: id,
  pasillo,
  formato,
  dura,
  unidad: 'g',
  tienda: 'mercadona',
  propio: true,
  alergenos: [],
});
const PRODUCTOS = [articulo('Arroz bomba', 'despensa', 1000, 365), articulo('Rape', 'pescaderia', 300, 2)];
const PLATO = {
  id: 'mia-arroz',
  nombre: 'Arroz con rape',
  mia: true,
  momento: ['comida', 'cena'],
  minutos: 30,
  raciones: 2,
  equipo: [],
  pasos: ['Se hace.'],
  nutricion: { kcal: 900, prot: 40, carb: 90, gras: 20 },
  ingredientes: [
    { p: 'Arroz bomba', c: 600, u: 'g' },
    { p: 'Rape', c: 300, u: 'g' },
  ],
};
const PLAN = Object.fromEntries(
  Array.from({ length: 14 }, (_, i) => {
    const iso = `2026-05-${11 + i}`;
    const cocina = [HOY, SABADO, MARTES].includes(iso);
    return [iso, cocina ? { cena: { r: PLATO.id, rac: 2 } } : { cena: { fuera: true } }];
  }),
);
const precio = (euros: number, tiendas = {}) => ({ precio: euros, desde: HOY, tienda: 'mercadona', tiendas });
const PRECIOS = { 'Arroz bomba': precio(1.2), Rape: precio(4) };
const SIN_COBRAR = { provisional: true, caducada: true };
const linea = (nombre: string, mas: Partial<LineaCompra> = {}): LineaCompra => ({
  p: null,
  nombre,
  cant: 1,
  u: 'ud',
  hecho: false,
  pasillo: 'hogar',
  tienda: 'mercadona',
  ...mas,
});

let app: App;
beforeAll(async () => {
  app = await levanta();
});
afterAll(() => app.cierra());

async function enCasa(doc: object = {}, hoy = HOY) {
  const abierta = await app.abre({
    guardado: guardada({
      ...CONOCIDA,
      semana: LUNES,
      plan: PLAN,
      prodProp: PRODUCTOS,
      recetas: [PLATO],
      precios: PRECIOS,
      ...doc,
    }),
    antes: page => page.clock.setFixedTime(new Date(`${hoy}T13:00:00+02:00`)),
  });
  await lista(abierta.page);
  await abierta.page.click('#tab-casa');
  return abierta;
}
async function enLaLista(doc: object) {
  const abierta = await enCasa(doc);
  await abierta.page.click('#sub-casa [data-s="compra"]');
  return abierta;
}
const enFila = (page: Page, accion: string, n = 0) =>
  page.locator(`#lista [data-accion="${accion}"]`).nth(n).click();
const nombres = (page: Page) =>
  page.locator('#lista .fila-a b').evaluateAll(filas => filas.map(b => b.firstChild?.textContent?.trim()));
const alturas = (page: Page) =>
  page.locator('#lista .fila').evaluateAll(filas => filas.map(fila => fila.getBoundingClientRect().top));

test('the menu becomes a list, and the shop is done offline without a row moving', async () => {
  const { page, quejas } = await enCasa();
  await page.click('#c-semana [data-accion="compra-desde-plan"]');
  await page.click('#hoja >> text=Lo que queda de esta semana');
  await toast(page, '3 productos a la lista (lo que queda de semana)');
  // As one walks the shop; what would not last waits in its own fold.
  await page.waitForSelector('#lista >> text=Lo fresco, sábado');
  expect(await nombres(page)).toEqual(['Rape', 'Arroz bomba']);
  expect(await page.textContent('#h-sub')).toBe('3 cosas · 10,40 €');

  await page.context().setOffline(true);
  const antes = await alturas(page);
  await enFila(page, 'marcar-compra', 1);
  await page.waitForSelector('#lista .hecha >> text=Arroz bomba');
  await enFila(page, 'marcar-compra', 0);
  await page.waitForSelector('#lista .hecha >> text=Rape');
  expect(await alturas(page)).toEqual(antes);
  expect(await page.textContent('#lista')).toContain('1 de 3 pendientes · llevas 6,40\u00a0€ este mes');
  const { despensa, gasto, compradoEl } = await estado(page);
  expect([despensa['Arroz bomba']?.n, despensa.Rape?.n, gasto]).toEqual([2, 1, { [MES]: 6.4 }]);
  expect(compradoEl).toEqual({ 'Arroz bomba': [HOY], Rape: [HOY] });

  // A slip of the thumb, taken back by the same tap.
  await enFila(page, 'marcar-compra', 0);
  await page.waitForSelector('#lista .fila:not(.hecha) >> text=Rape');
  expect((await estado(page)).gasto).toEqual({ [MES]: 2.4 });
  await enFila(page, 'marcar-compra', 0);

  await page.click('text=Quitar lo comprado');
  await toast(page, 'Lista limpia');
  const cierre = { iso: HOY, estimado: 6.4, lineas: 2, sinPrecio: 0 };
  await expect.poll(async () => (await escrito(page))?.compras).toMatchObject([cierre]);

  // Two weeks on, there is rice enough: only the fish of the other days is missing.
  await page.click('#sub-casa [data-s="cocina"]');
  await page.waitForSelector('#c-semana >> text=ya los tienes en casa');
  await page.click('#c-semana [data-accion="compra-desde-plan"]');
  await page.click('#hoja >> text=Las dos semanas');
  await toast(page, '1 línea ampliada (dos semanas)');
  expect((await estado(page)).compra.map(l => [l.p, l.cant, l.tanda])).toEqual([['Rape', 600, SABADO]]);

  // Emptied whole, the list still tells what was bought of it.
  await enFila(page, 'marcar-compra', 0);
  await page.click('text=Vaciar la lista');
  await toast(page, 'Lista vacía');
  expect((await estado(page)).compras).toMatchObject([
    cierre,
    { lineas: 1, traido: { Rape: { cant: 600 } } },
  ]);
  expect(quejas).toEqual([]);
});

test('every control reaches its own line, whatever it is called and however often it is there', async () => {
  const malo = '<img src=x onerror="document.title=1">';
  const { page, quejas } = await enLaLista({
    compra: [
      linea('Pilas'),
      linea('Pilas'),
      linea(malo),
      linea('Rape', { p: 'Rape', cant: 300, u: 'g', tanda: HOY, para: [{ iso: LUNES, r: PLATO.id }] }),
      linea('Rape', { p: 'Rape', cant: 300, u: 'g', tanda: SABADO }),
    ],
  });
  expect(await page.textContent('#lista')).toContain('ya pasó: era para el lunes');
  const hechas = async () => (await estado(page)).compra.flatMap((l, i) => (l.hecho ? i : []));
  await page.click('#lista [data-accion="tanda-plegar"] >> text=Lo fresco');
  for (const nombre of ['Pilas', 'Rape'])
    await page.locator('#lista .fila-a', { hasText: nombre }).nth(1).click();
  expect(await hechas()).toEqual([1, 4]);
  expect(await nombres(page)).toContain(malo);

  await page.locator('#lista [aria-label="Más de Rape"]').first().click();
  await page.click('#lista >> text=Ya lo tengo');
  await toast(page, 'Rape: en la despensa, sin contarlo como compra');
  const { compra, despensa, gasto } = await estado(page);
  expect([compra.length, despensa.Rape?.n, gasto]).toEqual([4, 2, { [MES]: 4 }]);

  await page.fill('#add-compra', 'arroz BOM');
  await page.press('#add-compra', 'Enter');
  await toast(page, 'Arroz bomba, a la lista');
  expect(await page.inputValue('#add-compra')).toBe('');
  await page.click('#lista [aria-label="Más de Arroz bomba"]');
  await page.click('#lista [aria-label="Quitar Arroz bomba de la lista"]');
  await page.click('#toast >> text=Deshacer');
  await toast(page, 'Deshecho: quitar de la lista');
  expect((await estado(page)).compra.at(-1)).toMatchObject({ p: 'Arroz bomba', cant: 1000, manual: true });
  expect(quejas).toEqual([]);
});

test('a double tap refuses one product, not the one that takes its place', async () => {
  const fechas = ['2026-04-01', '2026-04-15', '2026-04-29'];
  const { page } = await enLaLista({ compradoEl: { 'papel-higienico': fechas, 'bolsas-basura': fechas } });
  await dobleToque(page, '#lista [data-accion="no-repongo"] >> nth=0');
  expect((await estado(page)).noRepongo).toHaveLength(1);
});

test('prices: what the bank says corrects the estimate, and a cheaper shop takes the line', async () => {
  const dia = (n: number) => `2026-04-${String(n).padStart(2, '0')}`;
  const cargo = (n: number, mas = {}) => ({
    id: `m${n}${'caducada' in mas}`,
    fecha: dia(n),
    cents: -5500,
    sub: 'super',
    ...mas,
  });
  const { page } = await enLaLista({
    perfil: { menuPrecio: true, modulos: { finanzas: true } },
    compra: [linea('Arroz bomba', { p: 'Arroz bomba', cant: 2000, u: 'g', pasillo: 'despensa' })],
    compras: [1, 10, 20].map(n => ({ iso: dia(n), estimado: 50, lineas: 9, sinPrecio: 0 })),
    // Captures that the bank never confirmed were not paid.
    fin: {
      presupuesto: { comida: 31000 },
      movimientos: [
        ...[1, 10, 20].flatMap(n => [cargo(n), cargo(n, SIN_COBRAR)]),
        cargo(0, { fecha: HOY, cents: -15325 }),
        cargo(0, { fecha: HOY, cents: -9000, ...SIN_COBRAR }),
      ],
    },
  });
  expect(await page.textContent('#lista')).toContain('2,64\u00a0€ lo que queda por comprar');
  expect(await page.textContent('#lista')).toContain(
    'tus últimas 3 compras salieron un 10 % más caras que lo estimado. Sin corregir serían 2,40\u00a0€',
  );

  await page.evaluate(() => (__olva.abrirPantalla as (id: string) => void)('aj-comida'));
  await page.waitForSelector('#aj-comida >> text=Este mes aprieta (50 %)');
  await page.keyboard.press('Escape');

  const pon = async (euros: string, tienda?: string) => {
    await page.click('#lista .precio');
    await page.fill('#precio-euros', euros);
    if (tienda) await page.selectOption('#precio-tienda', tienda);
    await page.click('#hoja >> text=Guardar');
  };
  await pon('0');
  await toast(page, 'Ese precio no vale');
  await page.keyboard.press('Escape');
  await pon('2');
  await pon('1.504', 'dia');
  await page.click('#lista [aria-label="Más de Arroz bomba"]');
  await page.click('#lista >> text=−0,50 € en Día');
  await toast(page, 'Arroz bomba: en Día');
  const { precios, compra } = await estado(page);
  expect(precios['Arroz bomba']).toMatchObject({ precio: 1.5, tienda: 'dia', desde: HOY });
  expect(compra[0]?.tienda).toBe('dia');
  expect(await page.isVisible('#lista >> text=Mover lo que sale más barato')).toBe(false);
});

test('the list of one shop is chosen in view, and stays at hand for the next', async () => {
  const { page } = await enLaLista({ compra: [linea('Pilas'), linea('Velas', { tienda: 'dia' })] });
  await page.locator('#seg-tienda >> text=Día').press('Enter');
  await expect.poll(() => nombres(page)).toEqual(['Velas']);
  expect(await page.evaluate(() => document.activeElement?.textContent?.trim())).toBe('Día');
});

test('the day of the big shop: until then the menu says what it lacks, and one week can differ', async () => {
  const { page, quejas } = await enCasa();
  await page.evaluate(() => (__olva.abrirPantalla as (id: string) => void)('aj-compra'));
  await page.click('#compra-dia .fila');
  await page.click('#hoja >> text=Los sábados');
  await page.waitForSelector('#compra-dia >> text=La próxima, sábado.');
  for (const tienda of ['Alcampo', 'Día', 'Amazon', 'Mercadona'])
    await page.click(`#tiendas .fila >> text=${tienda}`);
  await toast(page, 'Deja al menos un supermercado');
  expect((await estado(page)).tiendas).toEqual(['mercadona']);
  await page.keyboard.press('Escape');

  await page.click('#tab-hoy');
  const tarjeta = page.locator('#hoy-cuerpo .card', { hasText: 'Antes de la compra del sáb' });
  expect(await tarjeta.textContent()).toContain('pide lo que no hay en casa: arroz bomba, rape.');
  await tarjeta.getByText('Añadirlo a la lista').click();
  // Rice for today is bought today; Saturday's waits for the big shop.
  await toast(page, '4 productos a la lista (lo que queda de semana)');
  await page.waitForSelector('#lista >> text=La compra, sábado');
  await page.click('#tab-hoy');
  expect(await tarjeta.textContent()).toContain('Ya está en la lista.');

  await tarjeta.getByText('Cambiar el día').click();
  await page.click('#hoja >> text=hoy');
  await toast(page, 'La compra, hoy');
  await page.waitForSelector('#hoy-cuerpo >> text=Hoy toca la compra');
  expect(await tarjeta.count()).toBe(0);
  expect(quejas).toEqual([]);
});

test('a dinner out noted in next week is no menu: nothing of it can go to the list', async () => {
  const { page } = await enCasa({ plan: { [HOY]: PLAN[HOY], [MARTES]: { cena: { fuera: true } } } });
  await page.click('#c-semana [data-accion="compra-desde-plan"]');
  expect(await page.locator('#hoja [data-accion="compra-alcance"]').allInnerTexts()).toEqual([
    expect.stringContaining('Lo que queda de esta semana'),
  ]);
});

test('on the last day of the week, what next week lacks before the big shop reaches the list', async () => {
  const doc = {
    semana: '2026-05-04',
    perfil: { modulos: {}, compra: { dia: 6 } },
    plan: { [HOY]: PLAN[HOY] },
  };
  const { page } = await enCasa(doc, '2026-05-10');
  await page.click('#tab-hoy');
  await page.click('#hoy-cuerpo >> text=Añadirlo a la lista');
  await toast(page, '2 productos a la lista (dos semanas)');
});
