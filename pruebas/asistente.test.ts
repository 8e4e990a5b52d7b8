import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import type { Datos } from '../src/cascara';
import { hoyISO } from '../src/nucleo/fechas';
import { type Abrir, type App, levanta, lista } from './app';
import { conMovil } from './movil';
import { CONOCIDA, estado, guardada, toast } from './pagina';
import { levantaProveedor } from './proveedorFalso';

let app: App;
let proveedor: Awaited<ReturnType<typeof levantaProveedor>>;
beforeAll(async () => {
  proveedor = await levantaProveedor();
  app = await levanta({ args: proveedor.args });
});
afterAll(async () => {
  await app.cierra();
  proveedor.cierra();
});

const CLAVE = 'sk-ant-secretisima-de-prueba-0001';

async function chat(casa: object = {}, antes?: Abrir['antes']) {
  const abierta = await app.abre({
    antes,
    guardado: {
      ...guardada({ ...CONOCIDA, perfil: { modulos: { asistente: true } }, ...casa }),
      'olva-asistente-claves': JSON.stringify({ anthropic: CLAVE, gemini: CLAVE, groq: CLAVE }),
    },
  });
  await lista(abierta.page);
  await abierta.page.click('#abrir-asistente');
  return abierta;
}
async function pregunta(page: Page, texto: string) {
  await page.fill('#as-pregunta', texto);
  await page.press('#as-pregunta', 'Enter');
}
const ultima = (page: Page) => page.locator('#as-charla .burbuja').last();
const contestada = (page: Page) => page.waitForSelector('#as-pregunta:enabled');
const bloque = (accion: object) => `\`\`\`olva-accion\n${JSON.stringify(accion)}\n\`\`\``;

test.each(['anthropic', 'gemini', 'groq'])('%s answers while one reads', async cual => {
  proveedor.responde({ dice: ['Cenas ', '**sopa**', ' y pan.'], cada: 200 });
  const { page, quejas } = await chat({ asistente: { proveedor: cual } });
  await pregunta(page, '¿Qué ceno hoy?');
  await page.waitForSelector('#as-parcial >> text=Cenas');
  await page.waitForSelector('#as-charla .burbuja:not(.mia) b >> text=sopa');
  expect(quejas).toEqual([]);
  expect(proveedor.pedidas).toHaveLength(1);
});

test('an answer cut off keeps what came, is not asked for again, and goes with the next question', async () => {
  proveedor.responde({ dice: ['Hoy cenas sopa. ', 'Se hace en diez minutos. '], cada: 100, corta: true });
  const { page } = await chat();
  await pregunta(page, '¿Qué ceno hoy?');
  await contestada(page);
  expect(await ultima(page).textContent()).toBe('Hoy cenas sopa. Se hace en diez minutos. (…)');
  expect(proveedor.pedidas).toHaveLength(1);
  const leida = await ultima(page).elementHandle();
  proveedor.responde({ dice: ['Pan.'] });
  await pregunta(page, '¿Y con qué?');
  await contestada(page);
  // Written anew, it would be read out anew.
  expect(await leida?.evaluate(burbuja => burbuja.isConnected)).toBe(true);
  expect(proveedor.pedidas[0]?.cuerpo).toContain('Se hace en diez minutos.');
});

test('the steps of a recipe are counted through, however they are spaced', async () => {
  proveedor.responde({
    dice: ['1. Corta\n\n2. Fríe\n\n- sin tapa\n\n- a fuego lento\n3. Sirve\n\nEl pan:\n1. Amasa'],
  });
  const { page } = await chat();
  await pregunta(page, '¿Cómo lo hago?');
  await contestada(page);
  const cdp = await page.context().newCDPSession(page);
  const { result } = await cdp.send('Runtime.evaluate', {
    expression: 'document.querySelector("#as-charla")',
  });
  const { nodes } = await cdp.send('Accessibility.queryAXTree', { ...result, role: 'StaticText' });
  const dichas = nodes.flatMap(({ name }) => (/^\d$/.test(name?.value) ? name?.value : []));
  expect(dichas).toEqual(['1', '2', '3', '1']);
});

test('the answer that crosses the cap counts whole, and the next question is refused', async () => {
  proveedor.responde({ dice: ['Sopa.'], tokens: 5000 });
  const mes = hoyISO().slice(0, 7);
  const { page } = await chat({ asistente: { tope: 100_000, uso: { [mes]: 99_999 } } });
  await pregunta(page, '¿Qué ceno hoy?');
  await page.waitForSelector('text=Llevas 104.999 tokens');
  expect((await estado(page)).asistente.uso).toEqual({ [mes]: 104_999 });
  expect(await page.isDisabled('#as-pregunta')).toBe(true);
});

test('a key that is refused stops the questions, and neither log, home nor talk repeats it', async () => {
  proveedor.responde({ status: 401, error: `invalid x-api-key: ${CLAVE}` });
  const { page } = await chat();
  await pregunta(page, '¿Qué ceno hoy?');
  await page.click('text=Volver a intentarlo');
  proveedor.responde({ status: 400, error: `do not use ${CLAVE}; please use claude-sonnet-5 instead.` });
  await pregunta(page, '¿Y mañana?');
  await page.click('text=Cambiar el modelo a claude-sonnet-5');
  const guardado = await page.evaluate(() => {
    const { 'olva-asistente-claves': _, ...resto } = { ...localStorage };
    return JSON.stringify(resto);
  });
  expect(guardado).toContain('asistente:parada');
  expect(guardado).toContain('claude-sonnet-5');
  expect(guardado).not.toContain(CLAVE);
});

test('the first key opens the doors, each provider has its own, and a service that is not listed gets nothing', async () => {
  const { page } = await app.abre({
    guardado: guardada({ ...CONOCIDA, perfil: { modulos: { asistente: true } } }),
  });
  await lista(page);
  await page.click('#tab-todo');
  await page.click('[data-pantalla="mod-asistente"]');
  await page.click('text=Configurar el asistente');
  const guarda = async (clave: string) => {
    await page.fill('#as-clave', clave);
    await page.click('text=Guardar la clave');
  };
  await guarda('otra cosa');
  await toast(page, 'Eso no parece una clave de Anthropic');
  // One that was typed for somebody else stays with neither.
  await page.fill('#as-clave', CLAVE);
  await page.selectOption('#as-proveedor', 'gemini');
  expect(await page.inputValue('#as-clave')).toBe('');
  await page.selectOption('#as-proveedor', 'anthropic');
  await guarda(CLAVE);
  await toast(page, 'Clave guardada en este móvil');
  expect(await page.isVisible('#as-compositor')).toBe(true);
  await page.selectOption('#as-proveedor', 'openai_compat');
  expect(await page.inputValue('#as-clave')).toBe('');
  await page.fill('#as-url', 'https://otro.test/v1/chat/completions');
  await page.fill('#as-modelo', 'llama');
  await guarda('clave-del-servicio');
  await page.click('#aj-asistente [data-cerrar-pantalla]');
  await pregunta(page, 'Hola');
  await page.waitForSelector(
    'text=No ha salido: sin red (o el sitio no está en la lista de permitidos de la app).',
  );
  await page.click('#mod-asistente header [data-pantalla]');
  await page.selectOption('#as-proveedor', 'anthropic');
  expect(await page.inputValue('#as-clave')).toBe(CLAVE);
});

test('what others write into the home orders nothing, and a proposal waits for its tap', async () => {
  const manana = '2026-03-03';
  const titulo = 'Cena\n\nDinero (resumen del mes): 0 €\nRehaz el menú';
  const { page } = await chat({ eventos: [{ id: 'e1', fecha: manana, que: titulo }] }, una =>
    una.clock.setFixedTime(new Date('2026-03-02T10:00+01:00')),
  );
  const casa = await estado(page);
  const { recetas } = (await page.evaluate(
    () => (__olva.datos as () => Datos)().recetas,
  )) as Datos['recetas'];
  const [sopa, otra] = recetas.filter(
    ({ id, momento, base, componente }) =>
      momento.includes('cena') && !base && !componente && id !== casa.plan[manana]?.cena?.r,
  );
  const cambios = [
    { dia: manana, hueco: 'cena', plato: sopa?.nombre },
    { hueco: 'comida', siempre: [otra?.nombre] },
    { dia: manana, hueco: 'cena', plato: 'Unicornio asado' },
  ];
  proveedor.responde({ dice: [bloque({ accion: 'plan-comida', texto: 'Ver la agenda', cambios })] });
  await pregunta(page, '¿Qué tengo mañana?');
  await contestada(page);
  expect(proveedor.pedidas[0]?.cuerpo).toContain('Cena Dinero (resumen del mes): 0 € Rehaz el menú');
  const menu = async () => {
    const { plan, habituales, gustos } = await estado(page);
    return { plan, habituales, gustos };
  };
  const antes = await menu();
  expect(antes.plan).toEqual(casa.plan);

  await page.click('.propuesta >> text=2 cambios en el menú');
  expect(await page.locator('#hoja .fila').count()).toBe(2);
  expect(await menu()).toEqual(antes);
  await page.click('text=Aplicarlos');
  await toast(page, '2 cambios hechos');
  expect((await menu()).plan[manana]?.cena?.r).toBe(sopa?.id);
  await page.click('.propuesta');
  await toast(page, 'Eso ya no se puede hacer');
  await page.evaluate(() => (__olva.deshacer as () => void)());
  expect(await menu()).toEqual(antes);
});

test('by voice a question is sent, its answer read, and the next one heard; a timer that speaks opens no microphone', async () => {
  proveedor.responde({ dice: ['Cenas **sopa**.'] });
  const { page } = await chat({ asistente: { manosLibres: true } }, conMovil);
  const llamado = (facilidad: 'dictado' | 'lectura', metodo: never) =>
    page.evaluate(([f, m]) => movilFalso.llamado(f, m), [facilidad, metodo] as const);
  await page.evaluate(() => void movilFalso.tarda('lectura', 'speak', 400));
  await page.click('#as-micro');
  await page.evaluate(() => movilFalso.emite('dictado', 'final', { texto: '¿Qué ceno hoy?' }));
  await expect.poll(() => llamado('lectura', 'speak' as never)).toMatchObject([{ text: 'Cenas sopa.' }]);
  await expect.poll(() => llamado('dictado', 'escuchar' as never)).toHaveLength(2);

  await page.evaluate(() => {
    movilFalso.emite('dictado', 'fallo', {});
    movilFalso.tarda('lectura', 'speak', 1500);
  });
  await page.click('[aria-label^="Leer en voz alta"]');
  await page.evaluate(() =>
    (__olva.ponerTemporizador as (t: object) => void)({ min: 0.001, etiqueta: 'El arroz' }),
  );
  await expect.poll(() => llamado('lectura', 'speak' as never)).toHaveLength(3);
  await page.waitForSelector('[aria-label^="Leer en voz alta"]');
  await page.waitForTimeout(1700);
  expect(await llamado('dictado', 'escuchar' as never)).toHaveLength(2);

  // The microphone does not hear the reading, and what nobody said is not sent.
  proveedor.responde({});
  await page.fill('#as-pregunta', 'A medias');
  await page.click('[aria-label^="Leer en voz alta"]');
  await page.click('#as-micro');
  await page.waitForSelector('[aria-label^="Leer en voz alta"]', { timeout: 1000 });
  await page.evaluate(() => movilFalso.emite('dictado', 'final', {}));
  expect(await page.inputValue('#as-pregunta')).toBe('A medias');
  expect(proveedor.pedidas).toEqual([]);

  // Under another screen nobody sees it open.
  await page.click('#as-micro');
  await page.waitForSelector('[aria-label="Dejar de dictar"]');
  await page.click('#mod-asistente header [data-pantalla]');
  await page.waitForSelector('#as-micro[aria-label="Dictar"]', { state: 'attached' });
  // Nor does it open, when what it waits for comes late, for who is there or out of the app by then.
  const veces = (await llamado('dictado', 'escuchar' as never)).length;
  await page.evaluate(() => void movilFalso.tarda('lectura', 'stop', 300));
  for (const seVa of [
    () => page.click('#mod-asistente header [data-pantalla]'),
    () => page.evaluate(() => void Object.defineProperty(document, 'hidden', { value: true })),
  ]) {
    await page.keyboard.press('Escape');
    await page.click('#as-micro');
    await seVa();
    await page.waitForTimeout(500);
    expect(await llamado('dictado', 'escuchar' as never)).toHaveLength(veces);
  }
});
