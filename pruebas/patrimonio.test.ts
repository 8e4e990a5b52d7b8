/*
 * Follows what a household owns through the finance screen: shares, funds, a flat, a loan and
 * accounts. conPatrimonio seeds the finances, fixes the day at HOY, and stands in for the bridge
 * that gives prices, keeping the symbols of each request. The tests then act on the screen and
 * compare three things: the text shown, the document in memory and, where a reload matters, the
 * one in storage. Amounts are in cents in the document and in euros on the screen.
 */
import type { Page, Route } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { type App, levanta, lista } from './app';
import { CONOCIDA, escrito, estado, guardada, toast } from './pagina';

let app: App;
beforeAll(async () => {
  app = await levanta();
});
afterAll(() => app.cierra());

const HOY = '2026-03-02';
const PUENTE = 'https://puente.test';
const compra = (unidades: number, precioCents: number, iso = '2024-01-10') => ({
  iso,
  unidades,
  precioCents,
});
const acciones = { id: 'p1', nombre: 'Acciones', clase: 'rv', divisa: 'EUR', simbolo: 'SAN.MC' };

/** A home past the welcome, at what it owns. `precios`: what the bridge answers, or null while it does not. */
async function conPatrimonio(fin: object, precios: Record<string, unknown> | null = null) {
  const pedidos: string[][] = [];
  // Requests made by a service worker can slip past page.route, so none may run here: the prices
  // must come from the answers below.
  const abierta = await app.abre({
    serviceWorkers: 'block',
    guardado: guardada({ ...CONOCIDA, perfil: { modulos: { finanzas: true } }, fin }),
    antes: async page => {
      await page.clock.setFixedTime(new Date(`${HOY}T10:00+01:00`));
      await page.route('**/data/juntos-*.json', ruta => ruta.abort());
      // With the juntos files refused, this is what tells the page where the bridge is.
      await page.route('**/data/nube.json', ruta => ruta.fulfill({ json: { puente: `${PUENTE}/` } }));
      await page.route(`${PUENTE}/**`, (ruta: Route) => {
        pedidos.push(ruta.request().postDataJSON()?.simbolos);
        return precios ? ruta.fulfill({ json: { precios } }) : ruta.fulfill({ status: 500, body: 'no' });
      });
    },
  });
  await lista(abierta.page);
  await enTengo(abierta.page);
  return { ...abierta, pedidos };
}
const tab = (page: Page, clave: string) => page.click(`#fin-tabs [data-t="${clave}"]`);
async function enTengo(page: Page) {
  await page.click('#tab-finanzas');
  await tab(page, 'patrim');
}
const abre = (page: Page, pliegue: string) => page.click(`[data-accion="plegar"][data-id="${pliegue}"]`);
/**
 * Amounts are shown with a non-breaking space before the euro sign. It is turned into a plain one
 * so that texts such as '240 €' can be found.
 */
const texto = async (page: Page, donde: string) =>
  (await page.locator(donde).textContent())?.replaceAll('\u00a0', ' ');
const cuerpo = (page: Page) => texto(page, '#fin-cuerpo');

test('shares at their price, a flat and a loan give what is really one’s own, and it stands when the bridge fails', async () => {
  const { page, pedidos } = await conPatrimonio(
    {
      posiciones: [
        { ...acciones, lotes: [compra(10, 9000)] },
        { id: 'p2', nombre: 'Piso', clase: 'inmueble', cents: 15_000_000, visto: '2026-01-01' },
      ],
      // Left by a clock that ran a year ahead.
      instantaneas: [{ iso: '2027-03-02', total: 15_000_000, clases: {}, auto: true }],
    },
    { 'SAN.MC': { cents: 11_000, cuando: HOY, moneda: 'EUR' }, '^IBEX': null },
  );
  // Ten shares at 110 € are 1.100 €, and with the flat at 150.000 € they make 151.100 €. It is
  // polled because the price arrives after the first paint.
  await expect.poll(() => cuerpo(page)).toContain('151.100 €');
  expect(pedidos).toEqual([['SAN.MC', 'EURUSD=X', '^GSPC', '^IXIC', '^IBEX']]);

  await tab(page, 'fijos');
  await abre(page, 'fin-deuda');
  await page.click('[data-accion="hoja-deuda"]');
  for (const [campo, valor] of Object.entries({
    nombre: 'Hipoteca',
    principal: '100.000',
    tasa: '3',
    meses: '360',
    pagadas: '60',
  }))
    await page.fill(`#de-${campo}`, valor);
  await page.click('[data-accion="guardar-deuda"]');
  await page.click('[data-accion="hoja-deuda"][data-id]');
  await page.fill('#de-amortiza', '10.000');
  await page.click('[data-accion="simular-amortizar"]');
  const resultado = await texto(page, '#de-resultado');
  // At 3 % over 360 months the payment is about 421,60 €, and after 60 payments some 88.907 € are
  // owed. Paying 10.000 € leaves 253 months instead of 300. Those 47 fewer, less the 10.000 € put
  // in, save about 9.950 € of interest.
  expect(resultado).toContain('47 meses menos');
  expect(resultado).toContain('9.950 €');
  await page.keyboard.press('Escape');
  await tab(page, 'patrim');
  // The simulation must leave the loan as it was: 151.100 € less the 88.907 € still owed are
  // 62.193 €.
  expect(await cuerpo(page)).toContain('62.193 €');

  await page.unroute(`${PUENTE}/**`);
  await page.route(`${PUENTE}/**`, ruta => ruta.abort());
  await abre(page, 'fin-cartera');
  await page.click('[data-accion="refrescar-precios"]');
  await toast(page, 'No he podido traer los precios ahora mismo');
  expect(await cuerpo(page)).toContain('Precios vistos hoy');
  // The reload below reads from storage, so the loan has to be there first; storage may lag behind
  // memory.
  await expect.poll(async () => (await escrito(page))?.fin.deudas.length).toBe(1);
  // The snapshot dated 2027 is gone and today's is the only one left, so a day still to come
  // cannot pass for the latest.
  expect((await escrito(page))?.fin.instantaneas.map(({ iso }) => iso)).toEqual([HOY]);
  await page.reload();
  await lista(page);
  await enTengo(page);
  // The bridge still refuses after the reload, so this figure can only come from the prices and
  // the loan that were stored.
  expect(await cuerpo(page)).toContain('62.193 €');
});

test('a quote in dollars counts in euros, at a rate that is asked for once it is known to be needed', async () => {
  const { page, pedidos } = await conPatrimonio(
    { posiciones: [{ ...acciones, simbolo: 'AAPL', lotes: [compra(2, 10_000)] }] },
    {
      AAPL: { cents: 15_000, cuando: HOY, moneda: 'USD' },
      'EURUSD=X': { cents: 125, valor: 1.25, cuando: HOY },
    },
  );
  // Two shares at 150 $ are 300 $, and at 1.25 dollars to the euro that is 240 €.
  await expect.poll(() => cuerpo(page)).toContain('240 €');
  // The second request names the rate and the indices but not AAPL, whose quote is not asked for
  // again.
  expect(pedidos[1]).toEqual(['EURUSD=X', '^GSPC', '^IXIC', '^IBEX']);
});

test('one share that became ten is put right in two taps and keeps its worth; undo and removal bring it back', async () => {
  const { page } = await conPatrimonio({
    posiciones: [
      {
        ...acciones,
        simbolo: null,
        unidades: 10,
        cents: 50_000,
        visto: '2026-02-10',
        lotes: [compra(1, 40_000), compra(2, 5000, '2026-02-20')],
        ventas: [],
      },
    ],
  });
  await abre(page, 'fin-cartera');
  const suya = async () => (await estado(page)).fin.posiciones[0]!;
  const antes = await suya();
  await page.click('[data-accion="hoja-societaria"]');
  await page.click('[data-accion="guardar-societaria"]');
  await toast(page, 'Ajustado: los mismos euros en otro número de títulos');
  // What was bought after the broker's figure came in new shares already.
  expect(await suya()).toMatchObject({
    unidades: 10,
    cents: 50_000,
    lotes: [
      { unidades: 10, precioCents: 4000 },
      { unidades: 2, precioCents: 5000 },
    ],
  });
  expect(await cuerpo(page)).not.toContain('Títulos que no cuadran');
  await page.click('[data-accion="valor-abrir"]');
  await page.click('[data-accion="ver-posicion"][data-id="p1"] >> text=Ficha y lotes');
  await page.click('[data-accion="hoja-societaria"]');
  await page.click('[data-accion="quitar-societaria"]');
  await toast(page, 'Quitado');
  // Taking the adjustment away must give back the whole position as it was before, not just the
  // number of shares.
  expect(await suya()).toEqual(antes);
});

test('correcting a name moves neither a value nor its day; undoing under an open sheet shows what is there', async () => {
  const { page } = await conPatrimonio({
    posiciones: [
      { id: 'p1', nombre: 'Fondo', clase: 'mixto', lotes: [compra(3, 10_000), compra(4, 10_000)] },
      { id: 'p2', nombre: 'Piso', clase: 'inmueble', cents: 15_000_000, visto: '2025-01-01' },
    ],
  });
  for (const id of ['p1', 'p2']) {
    await page.click(`[data-accion="ver-posicion"][data-id="${id}"]`);
    await page.fill('#po-nombre', 'Otro');
    await page.click('[data-accion="guardar-posicion"]');
    await toast(page, 'Guardado');
  }
  const [fondo, piso] = (await estado(page)).fin.posiciones;
  // Saving the sheet must not turn a worked-out value into a typed one: the fund still has no
  // cents of its own. Nor may it renew the flat's day, which would make an old valuation look like
  // today's.
  expect([fondo?.cents ?? null, piso?.cents, piso?.visto]).toEqual([null, 15_000_000, '2025-01-01']);

  await page.click('[data-accion="ver-posicion"][data-id="p1"]');
  await page.fill('#po-nombre', 'A medias');
  await page.click('[data-accion="quitar-lote"][data-n="0"]');
  await page.click('#toast >> text=Deshacer');
  // The open sheet has to be drawn again with both lots after the undo, while the name that was
  // typed and not saved stays in its field.
  await expect.poll(() => page.locator('[data-accion="quitar-lote"]').count()).toBe(2);
  expect(await page.inputValue('#po-nombre')).toBe('A medias');
});

test('a fund without a price is asked for its value by the snapshot, and what is no figure changes nothing', async () => {
  const { page } = await conPatrimonio({
    posiciones: [{ id: 'p1', nombre: 'Fondo', clase: 'rv', lotes: [compra(10, 10_000)] }],
  });
  await page.click('[data-accion="foto-patrimonio"]');
  await toast(page, 'Apunta primero dónde tienes el dinero');
  const guarda = async (valor: string) => {
    // Pasted, letters and all.
    await page.locator('#po-cents').evaluate((campo, texto) => {
      (campo as HTMLInputElement).value = texto;
    }, valor);
    await page.click('[data-accion="guardar-posicion"]');
    return (await estado(page)).fin.posiciones[0]?.cents ?? null;
  };
  // The order matters: '1200 aprox' is refused first and leaves no value, and the same sheet then
  // takes '1.200' as 1.200 €, that is 120000 cents.
  expect([await guarda('1200 aprox'), await guarda('1.200')]).toEqual([null, 120_000]);
  await page.click('[data-accion="foto-patrimonio"]');
  await toast(page, 'Foto guardada: 1.200 €');
});

test('an account that only a statement names becomes the card once it is named, and joins another one with all that is its own', async () => {
  const { page } = await conPatrimonio({
    posiciones: [{ id: 'p2', nombre: 'Piso', clase: 'inmueble', cents: 100, visto: HOY }],
    movimientos: [
      { id: 'm1', fecha: '2026-02-10', cents: -500, concepto: 'CAFE', cuenta: 'vieja' },
      { id: 'm2', fecha: '2026-02-28', cents: -500, concepto: 'ADEUDO VISA ORO', sub: 'otros', cuenta: 'c1' },
    ],
    cuentas: [{ id: 'c1', nombre: 'Nómina' }],
    saldos: { vieja: [{ iso: '2026-02-28', cents: -35_000 }] },
  });
  await abre(page, 'fin-cuentas');
  // No entry in cuentas stands for 'vieja': it is known only by a movement and a balance. Its type
  // has nowhere to be kept until saving the name, here the id itself, makes the entry.
  await page.click('[data-accion="cuenta-tipo"][data-id="vieja"]');
  await toast(page, 'Ponle antes un nombre');
  await page.click('[data-accion="editar-cuenta"][data-id="vieja"]');
  await page.click('[data-accion="guardar-cuenta"]');
  await page.click('[data-accion="cuenta-tipo"][data-id="vieja"]');
  await expect
    .poll(async () => (await estado(page)).fin.cuentas)
    .toContainEqual({ id: 'vieja', nombre: 'vieja', tipo: 'credito' });
  await toast(page, 'la liquidación deja de contar');
  // Once 'vieja' is a card, the debit in the other account is the payment of its bill. Counting it
  // as spending too would count purchases such as the café twice.
  expect((await estado(page)).fin.movimientos[1]?.sub).toBe('liquidacion-tarjeta');
  await page.click('[data-accion="quitar-cuenta-abrir"][data-id="vieja"]');
  await page.click('[data-accion="fusionar-cuenta"]');
  await toast(page, 'vieja se ha juntado con Nómina: 1 movimiento cambia de cuenta');
  const { fin } = await estado(page);
  expect(fin.cuentas.map(c => c.id)).toEqual(['c1']);
  // The balances move along with the movement: the list kept under 'vieja' is now under c1, and no
  // key of the old account is left.
  expect([fin.movimientos[0]?.cuenta, fin.saldos]).toEqual([
    'c1',
    { c1: [{ iso: '2026-02-28', cents: -35_000 }] },
  ]);
});
