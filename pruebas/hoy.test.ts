import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { type App, levanta, lista } from './app';
import { conMovil } from './movil';
import { CONOCIDA, estado, guardada, toast } from './pagina';

let app: App;
beforeAll(async () => {
  app = await levanta();
});
afterAll(() => app.cierra());

async function abre(cuando: string, doc = {}, { movil = true } = {}) {
  const { page } = await app.abre({
    guardado: guardada({ ...CONOCIDA, ...doc }),
    antes: async una => {
      await una.clock.install({ time: new Date(`${cuando}:00+01:00`) });
      if (movil) await conMovil(una);
    },
  });
  await lista(page);
  return page;
}
const titulos = (page: Page) => page.locator('#hoy-cuerpo h3:visible').allInnerTexts();
const fichero = async (page: Page, nombre: string) =>
  JSON.parse((await page.evaluate(n => movilFalso.ficheros.get(`DATA/${n}`), nombre)) ?? 'null');
/** The page goes out of sight, or comes back. */
const seVe = (page: Page, visible: boolean) =>
  page.evaluate(v => {
    Object.defineProperty(document, 'visibilityState', {
      value: v ? 'visible' : 'hidden',
      configurable: true,
    });
    document.dispatchEvent(new Event('visibilitychange'));
  }, visible);

test('in the evening dinner stands whole, and the widget tells what comes next and what is left to do', async () => {
  const eventos = [{ id: 'c', fecha: '2026-03-02', que: 'Cine', hora: '22:00', tipo: 'ocio' }];
  const page = await abre('2026-03-02T20:00', { eventos });
  const enteras = page.locator('#hoy-cuerpo .comida.toca .rotulo');
  expect(await enteras.allTextContents()).toEqual(['Cena']);
  expect(await page.locator('#hoy-cuerpo [data-accion=abrir-hueco]').count()).toBe(4);
  await page.clock.runFor(1000);
  const antes = await fichero(page, 'widget.json');
  expect(antes).toMatchObject({ alerta: '22:00 · Cine', prox_que: 'Cine · en 2 h', agenda: '22:00 Cine' });

  // Ticked and gone at once: nothing may wait.
  await page.locator('#hoy-cuerpo [data-accion=hacer-tarea]').first().click();
  await seVe(page, false);
  const [hechas, todas] = [/\d+/, /\d+$/].map(n => Number(n.exec(antes.casa_resto)));
  expect((await fichero(page, 'widget.json')).casa_resto).toBe(`Quedan ${hechas! - 1} de ${todas}`);
});

test('a touch on a widget leads there for a moment, over whatever was open', async () => {
  const page = await abre('2026-03-02T10:00');
  const toca = async (panel: string, hace: number) => {
    await page.evaluate(
      ([p, ms]) =>
        void movilFalso.ficheros.set(
          'DATA/lanzar.json',
          JSON.stringify({ panel: p, cuando: Date.now() - ms }),
        ),
      [panel, hace] as const,
    );
    await seVe(page, true);
    await page.waitForFunction(() => !movilFalso.ficheros.has('DATA/lanzar.json'));
  };
  await page.locator('#hoy-cuerpo [data-accion=ver-tarea]').first().click();
  await toca('compra', 20_000);
  expect(await page.isVisible('#hoja')).toBe(true);
  await toca('compra', 2000);
  await page.waitForSelector('#lista', { state: 'attached' });
  expect(await page.isVisible('#cx-compra')).toBe(true);
  expect(await page.isVisible('#hoja')).toBe(false);
});

test('a broken record costs one card; away from home only what has a date is overdue', async () => {
  const dni = { id: 'dni', nombre: 'Renovar el DNI', icono: 'campana', frecuencia: 30, aviso: 7 };
  const page = await abre('2026-03-02T10:00', {
    recProp: [{ ...dni, ultima: '2026-01-10' }],
    tareas: { banyo: { ultima: '2025-06-01' } },
    fuera: [{ id: 'v', que: 'Lisboa', desde: '2026-03-01', hasta: '2026-03-02' }],
  });
  expect(await titulos(page)).toEqual(expect.arrayContaining(['Lisboa', 'Qué comer', 'Casa', 'Vence']));
  await page.click('#aviso >> text=Hay algo urgente');
  expect(await page.textContent('#hoja-titulo')).toBe('Renovar el DNI');
  await page.keyboard.press('Escape');
  await page.evaluate(() => {
    const S = (__olva.estado as () => { recProp: unknown[] })();
    S.recProp = [null];
    __olva.invalidar('hoy');
  });
  await page.waitForSelector('#hoy-cuerpo >> text=No he podido pintar lo que vence');
  expect(await titulos(page)).toEqual(expect.arrayContaining(['Lisboa', 'Qué comer', 'Casa']));
});

test('what is due stands in one order, the rest is named; last month is not told as this one', async () => {
  const cada = { icono: 'campana', frecuencia: 30, aviso: 7 };
  const contrato = {
    tipo: 'movil',
    proveedor: '',
    desde: '',
    renueva: '',
    renuevaEl: '',
    huella: '',
    notas: '',
  };
  const page = await abre('2026-03-01T10:00', {
    perfil: { modulos: { papeles: true, cumples: true, finanzas: true, mascotas: true } },
    mascotas: [
      {
        id: 'g',
        nombre: 'Toby',
        tipo: 'gato',
        tareas: [],
        sanidad: [{ que: 'pipeta', fecha: '2026-01-30' }],
        peso: [],
      },
    ],
    recProp: [
      { ...cada, id: 'a', nombre: 'Mañana', ultima: '2026-01-31' },
      { ...cada, id: 'b', nombre: 'Pasado', ultima: '2026-01-20' },
    ],
    papeles: {
      contratos: [{ ...contrato, id: 'c', nombre: 'Fibra', permanenciaHasta: '2026-03-20' }],
    },
    cumples: { personas: [{ id: 'p', nombre: 'Rosa', dia: 1, mes: 3, anio: 1990, regalo: '', notas: '' }] },
    fin: {
      movimientos: [
        { id: 'm', fecha: '2026-02-10', cents: -185_000, concepto: 'Obra', sub: 'hogar' },
        { id: 'n', fecha: '2026-01-28', cents: 200_000, concepto: 'Nómina', sub: 'nomina' },
      ],
    },
  });
  const vence = page.locator('#hoy-cuerpo .card', { has: page.locator('h3:text-is("Vence")') });
  expect(await vence.locator('.fila b').allInnerTexts()).toEqual([
    'Pasado',
    'Rosa',
    'Antiparásitos externo · Toby',
  ]);
  expect(await vence.locator('.que').innerText()).toBe('2 cosas más: recordatorios, papeles');
  const dinero = page.locator('#hoy-cuerpo .card', { has: page.locator('h3:text-is("El dinero")') });
  expect(await dinero.locator('b').allInnerTexts()).toEqual(['Cierra febrero de 2026']);
  await page.click('[data-id=hoy-vence]');
  await page.click('[data-accion=abrir-papeles]');
  await page.waitForSelector('#contratos-cuerpo >> text=Fibra');
});

test('coming home is told once the network is known and the phone watches it', async () => {
  const page = await abre('2026-03-02T10:00', { salud: { energiaManual: { '2026-03-02': 42 } } });
  await page.evaluate(() => (__olva.abrirPantalla as (id: string) => void)('aj-presencia'));
  const llegada = page.locator('#aj-presencia [data-accion=presencia-on]');
  await llegada.click();
  await toast(page, 'Primero dime cuál es la red de casa');
  await page.evaluate(() => void movilFalso.responde('presencia', 'ssidActual', { ssid: '"><b>Mi wifi' }));
  await page.click('[data-accion=anadir-esta-red]');
  await page.waitForSelector('#aj-presencia >> text=Ahora estás en "><b>Mi wifi.');
  expect((await estado(page)).avisos.llegada).toBe(false);

  await page.evaluate(() => void movilFalso.falla('presencia', 'arrancar'));
  await llegada.click();
  await toast(page, 'No he podido empezar a vigilar el wifi');
  expect((await estado(page)).avisos.llegada).toBe(false);
});

test('what is told on coming home: not the meal that is eaten, a short task for whom is tired', async () => {
  const page = await abre('2026-03-02T10:00', {
    salud: { energiaManual: { '2026-03-02': 42 } },
    avisos: { llegada: true, ssids: ['Casa'] },
  });
  await page.evaluate(() => {
    const { plan } = (
      __olva.estado as () => { plan: Record<string, Record<string, { comido?: boolean } | null>> }
    )();
    plan['2026-03-02']!.comida!.comido = true;
    plan['2026-03-02']!.cena = null;
    __olva.invalidar('hoy');
  });
  await page.clock.runFor(2000);
  const { dia, franjas } = await fichero(page, 'presencia.json');
  expect(dia).toBe('2026-03-02');
  expect(franjas.map((f: { desde: number; titulo: string }) => [f.desde, f.titulo])).toEqual([
    [7, 'Si te queda cuerpo'],
    [16, 'Si te queda cuerpo'],
  ]);
  expect(await page.evaluate(() => movilFalso.llamado('presencia', 'arrancar'))).toEqual([
    { ssids: ['Casa'] },
  ]);
});

test('a window in view over midnight goes on to the new day, and no day is done while a dose waits', async () => {
  const amoxi = { id: 't', que: 'Amoxizeta', momentos: ['noche'], desde: '2026-03-01', hasta: '2026-03-05' };
  const botiquin = {
    items: [],
    documentos: [],
    tratamientos: [{ ...amoxi, aviso: true, notas: '', hecho: {} }],
  };
  const page = await abre('2026-03-01T23:57', { botiquin, perfil: { modulos: { botiquin: true } } });
  const tareas = page.locator('#hoy-cuerpo [data-accion=hacer-tarea][aria-pressed=false]');
  while (await tareas.count()) await tareas.first().click();
  expect(await page.textContent('.avance-dia')).toMatch(/^(\d+) de \1 hechas/);
  expect(await page.textContent('#h-fecha')).toContain('Domingo');
  await page.clock.runFor(5 * 60_000);
  await page.waitForSelector('#h-fecha >> text=Lunes');
  expect(await page.textContent('.avance-dia')).toMatch(/^0 de /);
  // Until five the pill is that of yesterday; from then on it is tonight's that is asked for.
  const pastilla = page.locator('#hoy-cuerpo [data-accion=toma-trat]');
  expect(await pastilla.getAttribute('data-iso')).toBe('2026-03-01');
  await page.clock.fastForward('05:00:00');
  await page.clock.runFor(20_000);
  await expect.poll(() => pastilla.getAttribute('data-iso')).toBe('2026-03-02');
});
