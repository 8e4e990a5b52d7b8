/*
 * Exercises the shopping side of the app in a browser page: receipts, scanned codes, the pantry,
 * own products and cravings. `enCasa` opens a page for each test with a saved household and a date
 * that stands still, on a fake phone unless the test says otherwise. Where the camera, the text
 * reader or the scanner takes part, a test first tells `movilFalso` what the plugin will answer
 * and only then taps, because the tap sets off the call. Results are read from the toast, from the
 * painted screen and from the stored state. The receipt is built once as text and turned into
 * scattered pieces by `fotografiado`, so the line positions used in the tests follow the order of
 * `ARTICULOS`.
 */
import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import type { Situado, TextoReconocido } from '../src/nucleo/compra/ticket';
import { type App, levanta, lista } from './app';
import { conMovil } from './movil';
import { dobleToque, estado, guardada, toast } from './pagina';

/**
 * A Wednesday, and also the date printed on the receipt. The week in `enCasa`, the planned days
 * and texts such as 'miércoles 13 de mayo' all hang on it, so they change together.
 */
const HOY = '2026-05-13';

let app: App;
beforeAll(async () => {
  app = await levanta();
});
afterAll(() => app.cierra());

interface Casa {
  /**
   * Top-level fields of the saved document, laid over the defaults of `enCasa`; a `perfil` given
   * here replaces the whole default one.
   */
  doc?: object;
  /**
   * False leaves the page a plain browser, where the scan button is hidden and receipts are
   * refused.
   */
  movil?: boolean;
}
/** A home for two with the basics in its pantry, on a Wednesday, on the phone unless told otherwise. */
async function enCasa({ doc = {}, movil = true }: Casa = {}) {
  const abierta = await app.abre({
    guardado: guardada({
      presentado: true,
      semana: '2026-05-11',
      perfil: { comensales: 2, modulos: { finanzas: true } },
      ...doc,
    }),
    antes: async page => {
      // A fixed time stops the date but lets the timers run, so toasts and delays behave as usual
      // while today stays 13 May.
      await page.clock.setFixedTime(new Date(`${HOY}T13:00:00+02:00`));
      if (movil) await conMovil(page);
    },
  });
  await lista(abierta.page);
  return abierta;
}
async function aCompra(page: Page, sub: 'lista' | 'despensa' | 'antojos') {
  await page.click('#tab-casa');
  await page.click('#sub-casa [data-s="compra"]');
  await page.click(`#sub-compra [data-s="${sub}"]`);
}
/**
 * `resto` is glued to the action's selector without a space, so '[data-n="11"]' narrows the same
 * element instead of looking inside it.
 */
const enHoja = (page: Page, accion: string, resto = '') =>
  page.click(`#hoja [data-accion="${accion}"]${resto}`);
const enDespensa = (page: Page, accion: string, id: string) =>
  page.click(`#despensa [data-accion="${accion}"][data-id="${id}"]`);
const cuantoHay = (page: Page, id: string) =>
  page.textContent(`#despensa [data-accion="cuanto-queda"][data-id="${id}"]`);
/**
 * Ticked lines are left out, and `p` is null for a line that stands for no catalogue product.
 */
const enLista = async (page: Page) => (await estado(page)).compra.filter(l => !l.hecho).map(l => l.p);

/**
 * Gives 31 lines, counted from 0: goods sold by weight take two rows, name first and amount after.
 * Three are there to be dealt with by hand: 11 (cheese, 7,75 for 1,75), 19 (a name that says
 * nothing) and 29 (an offer that is no article). As printed they come to 73,23 less the discount
 * of 0,30, which is 72,93, or 8,00 over the total: 6,00 from the cheese and 2,00 from the offer.
 */
const ARTICULOS = `2 LECHE 0,89 1,78
1 HUEVOS 2,35
1 PECHUGA DE POLLO 5,95
1 ATUN 3,20
2 TOMATE FRITO 0,65 1,30
1 ACEITUNAS NEGRAS 1,10
1 PIMIENTO VERDE
0,300 kg x 2,00 €/kg 0,60
1 CEBOLLA
1,000 kg x 1,40 €/kg 1,40
1 AJO 0,95
1 ESPINACAS 1,30
1 YOGUR GRIEGO 1,80
1 QUESO FRESCO 7,75
1 PAN DE MOLDE 1,45
1 ACEITE DE OLIVA 4,95
1 SAL 0,35
1 AZUCAR 1,10
1 CAFE MOLIDO 2,60
1 PAPEL HIGIENICO 3,30
1 LEJIA 1,05
1 XQZT 40 UDS 1,20
1 PLATANO
1,020 kg x 1,89 €/kg 1,93
1 MANZANA
1,200 kg x 2,10 €/kg 2,52
2 ESPAGUETIS 0,75 1,50
1 MERLUZA 6,20
1 BROCOLI 1,55
1 SALMON 7,40
1 CUSCUS 1,15
1 LIMON
0,200 kg x 2,00 €/kg 0,40
1 MIEL 3,10
OFERTA VALIDA HASTA 2,00
DTO SEGUNDA UNIDAD 0,30`;
/**
 * The total is that of the corrected lines: 65,23 less 0,30 is 64,93. Changing an article above
 * means changing it here too.
 */
const TICKET = `MERCADONA, S.A.
13/05/2026 12:42 OP: 123456
Descripción P. Unit Importe
${ARTICULOS}
TOTAL (€) 64,93
IVA BASE IMPONIBLE CUOTA
10% 58,98 5,90`;

/** As a photograph a little askew reads: the amounts apart from their names, a little higher, out of order. */
function fotografiado(texto: string): TextoReconocido {
  // A row that ends in an amount becomes two pieces: '2 LECHE 0,89 1,78' gives '1,78' on the right
  // and '2 LECHE 0,89' on the left. Other rows, such as '1 PIMIENTO VERDE', stay whole. The two
  // kinds also state their position differently, by corner points or by a bounding box, so the
  // reader has to understand both.
  const trozos = texto.split('\n').flatMap((linea, i): Situado[] => {
    const [, nombre, importe] = /^(.*\S)\s+(-?\d+,\d\d)$/.exec(linea) ?? [];
    // Rows are 40 apart and an amount sits 8 above its name, so it is still nearer to its own row
    // than to the one before.
    const y = 100 + i * 40;
    return nombre
      ? [
          { text: importe, cornerPoints: [{ x: 700, y: y - 8 }] },
          { text: nombre, cornerPoints: [{ x: 40, y }] },
        ]
      : [{ text: linea, boundingBox: { left: 40, top: y } }];
  });
  // Even pieces go to one block and odd ones to the other, so only the coordinates can put the
  // rows back in order.
  return { blocks: [0, 1].map(resto => ({ lines: trozos.filter((_, i) => i % 2 === resto) })) };
}
/**
 * Needs the pantry on screen, where the button is. The text is passed as an argument because the
 * function runs inside the page and sees nothing of this module.
 */
async function fotografia(page: Page) {
  await page.evaluate(
    leido => movilFalso.responde('lectorTexto', 'processImage', leido),
    fotografiado(TICKET),
  );
  await page.click('[data-accion="traer-ticket"]');
  await page.waitForSelector('#hoja >> text=Ticket de Mercadona');
}

test('a receipt is read, too, when the phone ended the app while its camera was open', async () => {
  const { page } = await enCasa({});
  // The photograph arrives through the event for a restored app, not through a tap. It comes once
  // as base64 and once as a file path, and the reader's answer is set before either.
  await page.evaluate(leido => {
    movilFalso.responde('lectorTexto', 'processImage', leido);
    for (const data of [{ base64String: 'AAAA' }, { path: 'file:///CACHE/foto.jpg' }])
      movilFalso.emite('app', 'appRestoredResult', { pluginId: 'Camera', data });
  }, fotografiado(TICKET));
  await page.waitForSelector('#hoja >> text=Ticket de Mercadona');
});

test('a receipt of thirty lines is read, corrected and applied once', async () => {
  // Three lines wait on the list: one will be ticked by hand, and the receipt has to find the
  // other two by itself.
  const { page, quejas } = await enCasa({
    doc: {
      compra: ['huevos', 'leche', 'espinacas'].map(p => ({
        p,
        nombre: p,
        cant: { huevos: 12, leche: 1000, espinacas: 300 }[p],
        u: { huevos: 'ud', leche: 'ml', espinacas: 'g' }[p],
        hecho: false,
      })),
    },
  });
  await aCompra(page, 'lista');
  // In the shop, by hand: the receipt must not bring them a second time.
  await page.click('#lista [data-accion="marcar-compra"][data-id="huevos"]');
  await aCompra(page, 'despensa');
  expect(await cuantoHay(page, 'huevos')).toBe('12 unidades');

  await fotografia(page);
  // `n` counts from 0 over all the lines of the sheet, the same number that the buttons carry in
  // `data-n`.
  const linea = (n: number) => page.locator('#hoja [data-accion="ticket-linea"]').nth(n).textContent();
  expect(await page.textContent('#hoja-sub')).toBe('miércoles 13 de mayo · 31 líneas');
  expect(await linea(6)).toContain('Pimiento verde · 300 g');
  expect(await page.textContent('#hoja-cuerpo')).toContain('No cuadra con el total');
  // A misread amount, a line that is no article, and an article that no name gives away.
  await enHoja(page, 'ticket-precio', '[data-n="11"]');
  await page.fill('#hoja input', '1.75');
  await enHoja(page, 'ticket-precio-ok');
  // With the cheese already put right, dropping the offer takes away the last 2,00 of difference,
  // and the sum meets the total.
  await enHoja(page, 'ticket-quitar', '[data-n="29"]');
  expect(await page.textContent('#hoja-sub')).toBe('miércoles 13 de mayo · 30 líneas · 1 quitada');
  expect(await page.textContent('#hoja-cuerpo')).toContain('Cuadra con el total');
  expect(await linea(19)).toContain('Tócalo para decir qué es');
  await enHoja(page, 'ticket-linea', '[data-n="19"]');
  // Closed by mistake halfway: nothing is lost.
  await page.keyboard.press('Escape');
  // The closed receipt is offered again in the pantry, with the corrections made so far.
  await page.click('#despensa [data-accion="ticket-seguir"]');
  await enHoja(page, 'ticket-linea', '[data-n="19"]');
  await enHoja(page, 'ticket-es', '[data-id="bolsas-basura"]');
  expect(await linea(19)).toContain('Bolsas de basura');

  // Taken after the corrections and just before applying, so that the undo further down can be
  // compared with it field by field.
  const antes = await estado(page);
  // Thirty lines are left, but the discount is no thing to store, hence 29.
  await page.click('#hoja >> text=Meter 29 cosas en la despensa');
  await toast(page, '29 cosas a la despensa · 2 tachadas de la lista');
  expect(await page.textContent('#toast')).toContain('64,93\u00a0€ apuntados en Dinero');
  // The eggs are still 12 and not 24, because the line ticked by hand had already brought them in.
  // The two cartons of milk make the 2 l.
  const { gasto, compras, compra, fin, precios, despensa } = await estado(page);
  expect([await cuantoHay(page, 'huevos'), await cuantoHay(page, 'leche')]).toEqual(['12 unidades', '2 l']);
  expect(gasto).toEqual({ '2026-05': 64.93 });
  // It speaks for all three: clearing them must not close the same purchase again.
  expect(compra.map(l => [l.hecho, l.porTicket])).toEqual(Array(3).fill([true, true]));
  // The price that is learned is the corrected one, not the one that was read.
  expect(precios['queso-fresco']).toMatchObject({ precio: 1.75, tienda: 'mercadona', desde: HOY });
  // Money out is stored as negative whole cents. The purchase points to this movement by its id,
  // so the two records stay tied.
  const [movimiento] = fin.movimientos;
  expect(movimiento).toMatchObject({ fecha: HOY, cents: -6493, sub: 'super', provisional: true });
  expect(compras).toEqual([
    expect.objectContaining({ real: 64.93, tienda: 'mercadona', movId: movimiento!.id }),
  ]);
  // Thought to cost what all of it costs, not only what was on the list.
  expect(compras[0]!.estimado).toBeGreaterThan(50);

  // Undoing has to put back everything that one application touched: pantry, month's spending,
  // list, purchases, prices and movements.
  await page.click('#toast >> text=Deshacer');
  await toast(page, 'Deshecho: aplicar el ticket');
  const deshecho = await estado(page);
  for (const clave of ['despensa', 'gasto', 'compra', 'compras', 'precios', 'fin'] as const)
    expect(deshecho[clave]).toEqual(antes[clave]);
  await page.waitForSelector('#despensa >> text=Seguir con el ticket a medias');

  // The next time the name is known, and a receipt already applied is not applied again by one tap.
  const aplica = async () => {
    await fotografia(page);
    expect(await linea(19)).toContain('Bolsas de basura');
    // A double tap is no second thought.
    await dobleToque(page, '#hoja [data-accion="aplicar-ticket"]');
  };
  await aplica();
  await toast(page, 'cosas a la despensa');
  // Typed in capitals, yet it finds 'Bolsas de basura', and a single entry of it.
  await page.fill('#busca-despensa', 'BOLSAS');
  expect(await page.locator('#despensa [data-accion="cuanto-queda"]').count()).toBe(1);
  // The search is cleared first so that the pantry is whole again for what follows.
  await page.fill('#busca-despensa', '');
  // This time the first tap only warns, and the second tap of the pair must not pass for a
  // confirmation. The milk, unchanged since the first application, proves that nothing was added.
  await aplica();
  await toast(page, 'Este ticket ya lo apuntaste el mié 13');
  expect((await estado(page)).despensa.leche).toEqual(despensa.leche);
  expect(await page.textContent('#hoja [data-accion="aplicar-ticket"]')).toBe('Apuntarlo otra vez');
  expect(quejas).toEqual([]);
});

/**
 * Has the shape in which Open Food Facts answers. The tags in the name must appear as plain text,
 * and the celery tag must arrive as an allergen already ticked.
 */
const TARRO = {
  status: 1,
  product: {
    product_name_es: 'Garbanzos <b>con espinacas</b>',
    brands: 'Huerta',
    quantity: '400 g',
    product_quantity: 400,
    product_quantity_unit: 'g',
    nutriments: { 'energy-kcal_100g': 118, proteins_100g: 7.1 },
    nova_group: 4,
    allergens_tags: ['en:celery'],
  },
};

test('scanned jars enter the pantry, and the next list asks only for what is missing', async () => {
  const { page, quejas } = await enCasa({
    doc: {
      plan: {
        [HOY]: { cena: { r: 'ensalada-de-garbanzos-con-atun' } },
        // The rest of next week is eaten out.
        ...Object.fromEntries([19, 20, 21, 22, 23, 24].map(d => [`2026-05-${d}`, { cena: { fuera: true } }])),
        '2026-05-18': { cena: { r: 'espinacas-con-garbanzos' } },
      },
    },
  });
  // The answer is set before the tap, and it stands for whatever code the camera would have seen.
  const escanea = async (codigo: string) => {
    await page.evaluate(
      rawValue => movilFalso.responde('escaner', 'scan', { barcodes: [{ rawValue }] }),
      codigo,
    );
    await page.click('#btn-escanear');
  };
  // Passes the menu of one week to the list, 0 for this week and 1 for the next, and returns what
  // is then still to buy.
  const pasaMenu = async (semana: 0 | 1) => {
    await page.click('#tab-casa');
    await page.click('#sub-casa [data-s="cocina"]');
    await page.click('[data-accion="compra-desde-plan"]');
    await enHoja(page, 'compra-alcance', `[data-n="1"][data-d="${semana}"]`);
    return enLista(page);
  };
  // In alphabetical order, because the result is sorted before the comparison.
  const esta = ['aceitunas', 'atun', 'cebolla', 'garbanzos', 'pimiento-verde', 'tomate'];
  expect((await pasaMenu(0)).sort()).toEqual(esta);

  // Without a network: one says what it is, and it ticks the list. The second one is known.
  await page.context().setOffline(true);
  await aCompra(page, 'despensa');
  // Unknown code and no network to ask, so the sheet shows the number and leaves the answer to the
  // person.
  await escanea('8410000000017');
  await page.waitForSelector('#hoja >> text=Código 8410000000017');
  await enHoja(page, 'es-esto', '[data-id="garbanzos"]');
  await toast(page, 'Aprendido · Garbanzos cocidos: tachado de la lista');
  // The code was learned a moment ago, so it is recognised offline. One package came in then and
  // two come in now: three of 400 g are the 1,2 kg of the toast.
  await escanea('8410000000017');
  await enHoja(page, 'esc-mas');
  await enHoja(page, 'esc-ok');
  await toast(page, '2 paquetes · Garbanzos cocidos, a la despensa · 1,2 kg');
  await page.context().setOffline(false);

  // One that the catalogue lacks comes in as it is, until someone has looked at its allergens.
  await page.route('https://world.openfoodfacts.org/**', ruta =>
    ruta.fulfill({ json: TARRO, headers: { 'access-control-allow-origin': '*' } }),
  );
  // The request goes to another origin, which is why the reply set above carries the header that
  // lets the page read it.
  await escanea('8410000000024');
  await page.click('#hoja >> text=Meterlo tal cual: Garbanzos <b>con espinacas</b>');
  await toast(page, 'a la despensa · 400 g · di si lleva alérgenos cuando puedas');
  await page.click('#despensa >> text=alérgenos sin revisar');
  expect(await page.getAttribute('#hoja [data-id="apio"]', 'aria-checked')).toBe('true');
  // Saying that there are none clears the celery suggested by the tag. The empty list stored below
  // is thus an answer that someone gave.
  await enHoja(page, 'np-ninguno');
  await enHoja(page, 'guardar-alergenos');
  await toast(page, 'alérgenos confirmados');
  expect((await estado(page)).prodProp).toMatchObject([{ formato: 400, unidad: 'g', alergenos: [] }]);

  // Articles of this week are filtered out, so only what the second week adds is compared; a line
  // without a product becomes '' for the search.
  const nuevas = (await pasaMenu(1)).filter(p => !esta.includes(p ?? ''));
  expect(nuevas.sort()).toEqual(['ajo', 'espinacas', 'tomate-triturado']);
  // The stretch without a network leaves its own errors behind; those alone are forgiven.
  expect(quejas.filter(queja => !/ERR_INTERNET_DISCONNECTED/.test(queja))).toEqual([]);
});

test('the pantry is counted, dated, doubted and emptied', async () => {
  // Three boxes of a dozen with half of one used are 2.5 × 12 = 30 eggs, the number behind the
  // quantities checked below.
  const { page } = await enCasa({
    movil: false,
    doc: {
      despensaSembrada: true,
      despensa: { huevos: { n: 3, usado: 0.5, desde: HOY }, arroz: { n: 1, desde: HOY } },
      despensaFalto: { huevos: HOY, arroz: HOY },
    },
  });
  await aCompra(page, 'despensa');
  expect(await page.isVisible('#btn-escanear')).toBe(false);

  // Emptying takes two taps in a row: the first only arms the button.
  const vaciar = () => page.click('[data-accion="vaciar-despensa"]');
  await vaciar();
  // A repaint takes the first tap back.
  await enDespensa(page, 'despensa-menos', 'huevos');
  // One egg less than 30. It is polled because the screen may be painted a little after the click.
  await expect.poll(() => cuantoHay(page, 'huevos')).toBe('29 unidades');
  // The repaint has disarmed the button, so the first round arms it again and both products
  // remain; the second round empties the pantry.
  for (const quedan of [2, 0]) {
    await vaciar();
    expect(Object.keys((await estado(page)).despensa)).toHaveLength(quedan);
  }
  await page.click('#toast >> text=Deshacer');

  await enDespensa(page, 'cuanto-queda', 'huevos');
  await page.fill('#cq-cant', '');
  // Without its sign, a half would be a dozen.
  await page.locator('#cq-cant').pressSequentially('1/2');
  // The field turns the slash into a space, and '1 2' is refused instead of being taken for 12.
  await enHoja(page, 'guardar-cantidad');
  await toast(page, 'No entiendo «1 2»: pon solo la cifra');
  await page.fill('#cq-cant', '');
  // Dictated: without its word, it would be 2.
  await page.keyboard.insertText('2 mil');
  // `insertText` delivers the words in one go, without key presses, so it is at saving that the
  // text has to be refused.
  await enHoja(page, 'guardar-cantidad');
  await toast(page, 'No entiendo «2 mil»: pon solo la cifra');
  expect(await page.textContent('#hoja .hint')).toContain('Los otros 2 siguen cerrados');
  // Only the open box is being asked about: half of it is 6, and the two closed ones add 24.
  await page.click('#hoja >> text=La mitad · 30 unidades');
  await toast(page, 'Huevos: 30 unidades');

  await enDespensa(page, 'fechar', 'huevos');
  await enHoja(page, 'fechar-ok');
  await toast(page, 'Pon una fecha o elige uno de los atajos');
  // Sets 14 May, one day ahead, which both the pantry and the card in Today have to announce.
  await page.click('#hoja >> text=Mañana');
  await page.waitForSelector('#despensa >> text=caduca en 1 d');
  await page.click('#tab-hoy');
  await page.click('#hoy-cuerpo [data-accion="gastar-esto"] >> text=caduca mañana');
  await page.waitForSelector('#hoja >> text=Gastar Huevos');
  await page.keyboard.press('Escape');
  await page.click('#tab-casa');

  // One tap does two things: the rice leaves the pantry and goes on the list. Only the eggs are
  // left, the one thing counted below.
  await enDespensa(page, 'falto-gastado', 'arroz');
  await toast(page, 'a cero y a la lista');
  expect(await enLista(page)).toEqual(['arroz']);
  expect(await page.textContent('#despensa')).toContain('1 cosa en casa');

  await page.click('[data-accion="traer-ticket"]');
  await toast(page, 'Leer un ticket solo funciona dentro de la app instalada');
});

test('a pantry is empty once the menu has presumably taken the last of it', async () => {
  // Dinner for two on 12 May, the day before the test's date. Nobody marked it as cooked; that its
  // day has passed is enough for the only package of chicken to count as used.
  const cena = { r: 'pollo-al-curry-con-leche-de-coco', rac: 2 };
  const doc = {
    despensaSembrada: true,
    despensa: { 'pechuga-pollo': { n: 1, desde: '2026-05-11' } },
    plan: { '2026-05-12': { cena } },
  };
  const { page } = await enCasa({ doc });
  await aCompra(page, 'despensa');
  await page.waitForSelector('#despensa >> text=La despensa está vacía');
});

test('an own product says its allergens, and keeps its unit while a recipe counts on it', async () => {
  const { page } = await enCasa({ movil: false });
  await aCompra(page, 'despensa');
  await page.fill('#add-despensa', 'Seitán raro');
  await page.press('#add-despensa', 'Enter');
  // Saves by default; the same helper is later called with the delete action.
  const guarda = (accion = 'guardar-producto') => enHoja(page, accion);
  await page.fill('#np-formato', '200');
  await guarda();
  await toast(page, 'Marca los alérgenos, o confirma que no lleva ninguno');
  await enHoja(page, 'np-ninguno');
  // None and a particular allergen exclude each other, so choosing gluten has to switch the
  // confirmation off.
  await enHoja(page, 'np-alergeno', '[data-id="gluten"]');
  expect(await page.getAttribute('#hoja [data-accion="np-ninguno"]', 'aria-checked')).toBe('false');
  await enHoja(page, 'np-basico');
  await guarda();
  await toast(page, 'Añadido: Seitán raro');
  const [suyo] = (await estado(page)).prodProp;
  expect(suyo).toMatchObject({ nombre: 'Seitán raro', formato: 200, unidad: 'g', alergenos: ['gluten'] });

  // Writes straight into the live state a recipe that uses the product in grams and a list line of
  // 400 g, which is two packages of 200.
  await page.evaluate(p => {
    const S = (__olva.estado as () => { recetas: object[]; compra: object[] })();
    const ingredientes = [{ p, c: 200, u: 'g' }];
    S.recetas.push({ id: 'mia-1', nombre: 'Seitán frito', ingredientes, momento: ['cena'], nutricion: {} });
    S.compra.push({ p, nombre: 'Seitán raro', cant: 400, u: 'g', hecho: false });
  }, suyo!.id);
  await enDespensa(page, 'editar-producto', suyo!.id);
  await page.selectOption('#np-unidad', 'ud');
  // The recipe counts 200 g, which would mean nothing in units or without the product. Both
  // actions are therefore refused with the same message, and the form stays open.
  for (const accion of ['guardar-producto', 'borrar-producto']) {
    await guarda(accion);
    await toast(page, 'Lo usa Seitán frito: cámbialo ahí antes');
  }
  // Packages of another size are as many as before.
  await page.selectOption('#np-unidad', 'g');
  await page.fill('#np-formato', '250');
  // The list keeps its two packages, not its grams: at 250 g each, 400 becomes 500.
  await guarda();
  await toast(page, 'Seitán raro: cambiado');
  expect((await estado(page)).compra).toMatchObject([{ cant: 500, u: 'g' }]);
});

test('a craving goes from a wish to the list and to the past', async () => {
  const { page } = await enCasa({ movil: false });
  await aCompra(page, 'antojos');
  await page.click('#antojos >> text=Apuntar el primero');
  await page.fill('#an-nombre', 'Unas zapatillas');
  // Spanish notation, with a point for thousands and a comma for cents: one thousand and
  // fifty-five and a half, not one and a bit.
  await page.fill('#an-precio', '1.055,50');
  await page.fill('#an-enlace', 'https://media.amazon.es/z?a=1');
  await enHoja(page, 'antojo-guardar');
  await page.waitForSelector('#antojos >> text=1.055,50 € costaría todo lo que quieres');
  expect(await page.textContent('#antojos')).toContain('De cuánto te queda este mes no tengo datos');
  await page.click('#antojos >> text=A la compra');
  await toast(page, 'Unas zapatillas: en la lista de la compra');
  // No shop was typed in: it is taken from the link. The line has no product behind it, hence the
  // null.
  expect((await estado(page)).compra).toMatchObject([{ p: null, tienda: 'amazon', pasillo: 'hogar' }]);
  await page.click('#antojos >> text=Comprado');
  await page.waitForSelector('#antojos >> text=Nada pendiente: te lo has comprado todo.');
  // Returns it to the wishes, so that its sheet can be opened and the link compared, query
  // included.
  await page.click('#antojos >> text=Devolver a la lista');
  await page.click('#antojos >> text=Unas zapatillas');
  expect(await page.getAttribute('#hoja a', 'href')).toBe('https://media.amazon.es/z?a=1');
  await enHoja(page, 'antojo-quitar');
  await page.waitForSelector('#antojos >> text=Todavía no quieres nada');
});

test('a scan that cannot be says why, and fetching the scanner ends the tap', async () => {
  const { page } = await enCasa();
  await aCompra(page, 'despensa');
  const escaneos = () => page.evaluate(() => movilFalso.llamado('escaner', 'scan').length);
  // Sets up one obstacle, taps to scan and waits for its message. `guion` runs inside the page, so
  // it cannot use variables of the test.
  const con = async (guion: () => unknown, dicho: string) => {
    await page.evaluate(guion);
    await page.click('#btn-escanear');
    await toast(page, dicho);
  };
  await con(
    () => movilFalso.responde('escaner', 'isGoogleBarcodeScannerModuleAvailable', { available: false }),
    'Preparando el escáner por primera vez…',
  );
  // The module becomes available while the app is waiting for it. The person is then asked to tap
  // again, and the count of 0 shows that no camera opened by itself.
  await page.evaluate(() =>
    movilFalso.responde('escaner', 'isGoogleBarcodeScannerModuleAvailable', { available: true }),
  );
  await toast(page, 'Ya está. Vuelve a tocar para escanear.');
  expect(await escaneos()).toBe(0);
  // `void` drops the result, so nothing has to travel back from the page.
  await con(() => void movilFalso.falla('escaner', 'scan', 'sin luz'), 'El escáner ha fallado: sin luz');
  await con(
    () => movilFalso.responde('escaner', 'isSupported', { supported: false }),
    'Este móvil no puede escanear códigos',
  );
  await con(() => movilFalso.quita('escaner'), 'El escáner no está en esta versión de la app');
  // Only the attempt that failed for lack of light got as far as scanning; an unsupported phone
  // and a missing plugin are turned away before the call.
  expect(await escaneos()).toBe(1);
});
