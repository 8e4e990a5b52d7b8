import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { productos } from '../public/data/productos.json';
import { recetas } from '../public/data/recetas.json';
import type { Documento } from '../src/estado';
import type { Producto } from '../src/nucleo/tipos/comida';
import { type App, levanta, lista } from './app';
import { CONOCIDA, escrito, estado, guardada, pasaElMenu, toast } from './pagina';

let app: App;
beforeAll(async () => {
  app = await levanta();
});
afterAll(() => app.cierra());

// Monday 2 March 2026.
const [LUNES, VIERNES, SABADO] = ['2026-03-02', '2026-03-06', '2026-03-07'];
const aLasDiez = (dia: string) => new Date(`${dia}T10:00+01:00`);

async function enHoy(sub: 'mes' | 'tipo', doc: object = {}) {
  const abierta = await app.abre({
    guardado: guardada({ ...CONOCIDA, ...doc }),
    antes: page => page.clock.setFixedTime(aLasDiez(LUNES)),
  });
  await lista(abierta.page);
  await abierta.page.click(`#sub-hoy [data-s="${sub}"]`);
  return abierta;
}
const elige = (page: Page, dia: string) => page.click(`#mes .calendario [data-iso="${dia}"]`);
const detalle = (page: Page) => page.textContent('#mes-detalle');
const deshaz = async (page: Page) => {
  await page.click('#toast [data-accion="deshacer"]');
  await toast(page, 'Deshecho');
};

async function invita(page: Page, hora: string, n: string, alergia?: string) {
  await page.click('[data-accion="nuevo-evento"]');
  await page.fill('#ne-que', `Visita de las ${hora}`);
  await page.fill('#ne-hora', hora);
  await page.selectOption('#ne-tipo', 'en-casa');
  await page.fill('#ne-cuantos', n);
  if (alergia) await page.click(`#ne-alergias [data-alergia="${alergia}"]`);
  await page.click('[data-accion="guardar-evento"]');
  await page.waitForSelector('#hoja-titulo >> text=invitado');
}

test('two visits on one day share its table; menu and cleaning follow with a tap each', async () => {
  const { page, quejas } = await enHoy('mes', {
    perfil: { comensales: 2 },
    tareas: {
      bano: { ultima: '2026-03-01' },
      polvo: { ultima: '2026-02-24' },
      barrer: { ultima: '2026-02-10' },
    },
  });
  await elige(page, SABADO);
  await invita(page, '14:00', '3', 'frutos-cascara');
  expect(await page.textContent('#hoja-sub')).toBe('Ese día coméis 5 · sin frutos de cáscara.');
  await page.click('#hoja [data-accion="rehacer-dia"]');
  await toast(page, 'Día rehecho');
  expect(await page.locator('#hoja [data-accion="rehacer-dia"]').count()).toBe(0);
  const conFrutosSecos = (productos as Producto[]).flatMap(({ id, alergenos }) =>
    alergenos?.includes('frutos-cascara') ? id : [],
  );
  const comidas = Object.values((await estado(page)).plan[SABADO]!);
  const platos = comidas.flatMap(celda => [celda, ...(celda?.mas ?? [])]).map(plato => plato?.r);
  const llevan = recetas.filter(
    ({ id, ingredientes }) => platos.includes(id) && ingredientes.some(({ p }) => conFrutosSecos.includes(p)),
  );
  expect([platos.length > 4, conFrutosSecos.length > 4, llevan]).toEqual([true, true, []]);
  // The bathroom is due on Sunday, and the dust on Tuesday, when there may be no room for it; the floor is two weeks late.
  // The worktop is due each day.
  for (const [id, veces] of Object.entries({ polvo: 1, barrer: 1, encimera: 0 }))
    expect(await page.locator(`#ev-limpieza [data-id="${id}"]`).count()).toBe(veces);
  for (const otra of await page.locator('#ev-limpieza [role="checkbox"]:not([data-id="bano"])').all())
    await otra.click();
  await page.click('[data-accion="adelantar-tareas-ok"]');
  await toast(page, '1 tarea movida al vie 6');
  expect((await estado(page)).tareas.bano?.ultima).toBe('2026-02-27');

  await page.clock.setFixedTime(new Date(`${LUNES}T10:05+01:00`));
  await invita(page, '21:00', '1');
  await page.click('#hoja >> text=Con eso basta');
  const mesa = async () => {
    const { comensalesDia, vetosDia } = (await estado(page)).perfil;
    return [comensalesDia?.[SABADO], vetosDia?.[SABADO]?.alergias];
  };
  expect(await mesa()).toEqual([5, ['frutos-cascara']]);
  await page.click('#mes-detalle [data-accion="borrar-evento"]');
  await toast(page, 'Borrado');
  expect(await mesa()).toEqual([3, undefined]);
  await deshaz(page);
  expect(await mesa()).toEqual([5, ['frutos-cascara']]);
  // Somebody else at home has invited too: neither theirs nor what they cannot eat is this phone's to take away.
  await page.evaluate(dia => {
    const { perfil } = (__olva.estado as () => Documento)();
    perfil.vetosDia = { [dia]: { alergias: ['frutos-cascara', 'gluten'], dieta: '' } };
  }, SABADO);
  for (const _ of ['lunch', 'dinner']) {
    await page.click('#mes-detalle [data-accion="borrar-evento"]');
    expect(await mesa()).toEqual([3, ['frutos-cascara', 'gluten']]);
  }
  expect(quejas).toEqual([]);
});

test('an event keeps what its sheet has no chip for, and a meal noted as eaten out keeps its note', async () => {
  const cena = { fuera: true, nombre: 'Pizza', cents: 1850 };
  const { page } = await enHoy('mes', {
    plan: { [VIERNES]: { cena } },
    eventos: [
      {
        id: 'e1',
        fecha: '2026-01-30',
        hora: '21:00',
        que: 'Cena',
        nota: '',
        tipo: 'cena-fuera',
        repite: 'semanal',
        avisos: [120],
      },
      {
        id: 'e2',
        fecha: '2026-01-31',
        hora: '',
        que: 'Alquiler',
        nota: '',
        tipo: 'otro',
        repite: 'mensual',
        avisos: [],
      },
    ],
  });
  await elige(page, '2026-03-31');
  expect(await detalle(page)).toContain('Alquiler');
  await elige(page, VIERNES);
  await page.click('[data-accion="editar-evento"]');
  await page.fill('#ne-fecha', '');
  await page.click('[data-accion="guardar-evento"]');
  await toast(page, '¿Qué día?');
  await page.fill('#ne-fecha', '2026-01-30');
  await page.click('#ne-avisos [data-antes="1440"]');
  await page.click('[data-accion="guardar-evento"]');
  await toast(page, 'Cambiado · 2 avisos');
  const { eventos, plan } = await estado(page);
  expect(eventos[0]?.avisos).toEqual([1440, 120]);
  expect([plan[VIERNES]?.cena, plan['2026-01-30']]).toEqual([cena, undefined]);

  // The app comes back on another day: the selection left on today goes along.
  await elige(page, LUNES);
  await page.clock.setFixedTime(aLasDiez('2026-04-01'));
  await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')));
  await page.waitForSelector('#mes-dias >> text=Abril de 2026');
  await page.click('[data-accion="nuevo-evento"]');
  expect(await page.inputValue('#ne-fecha')).toBe('2026-04-01');
});

test('a weekly dinner out leaves the menu and its shopping, and gives its place back when it moves', async () => {
  const [OTRO, OTRO_SABADO] = ['2026-03-13', '2026-03-14'];
  const cenas = [VIERNES, SABADO, OTRO, OTRO_SABADO].map((iso, i) => ({
    iso,
    r: i % 2 ? 'espinacas-con-garbanzos' : 'crema-de-guisantes',
  }));
  const nada = { desayuno: null, almuerzo: null, comida: null, merienda: null, cena: null };
  const dias = Array.from({ length: 14 }, (_, i) => `2026-03-${String(i + 2).padStart(2, '0')}`);
  const { page } = await enHoy('mes', {
    semana: LUNES,
    plan: {
      ...Object.fromEntries(dias.map(iso => [iso, nada])),
      ...Object.fromEntries(cenas.map(({ iso, r }) => [iso, { ...nada, cena: { r } }])),
    },
  });
  await pasaElMenu(page, 'Las dos semanas');
  await page.click('#tab-hoy');
  const seCompra = async () => {
    const dias = (await estado(page)).compra.flatMap(({ para = [] }) => para.map(({ iso }) => iso));
    return cenas.flatMap(({ iso }) => (dias.includes(iso) ? iso : []));
  };
  const cenasFuera = async () =>
    Object.entries((await estado(page)).plan).flatMap(([dia, suyo]) => (suyo.cena?.fuera ? dia : []));
  await elige(page, VIERNES);
  await page.click('[data-accion="nuevo-evento"]');
  await page.fill('#ne-que', 'Cena con el club');
  await page.selectOption('#ne-repite', 'semanal');
  await page.fill('#ne-hora', '21:00');
  await page.selectOption('#ne-tipo', 'cena-fuera');
  await page.click('[data-accion="guardar-evento"]');
  await toast(page, 'He quitado esa cena del menú');
  expect(await cenasFuera()).toEqual([VIERNES, OTRO]);
  expect(await seCompra()).toEqual([SABADO, OTRO_SABADO]);
  await page.click('#mes-detalle [data-accion="editar-evento"]');
  await page.fill('#ne-fecha', SABADO);
  await page.click('[data-accion="guardar-evento"]');
  await expect.poll(cenasFuera).toEqual([SABADO, OTRO_SABADO]);
  expect(await seCompra()).toEqual([VIERNES, OTRO]);
  expect(await pasaElMenu(page, 'Las dos semanas')).toContain('Ya lo tenías todo');
});

test('a dinner out written down a day late is undone with the portions that it took out of the freezer', async () => {
  const AYER = '2026-03-01';
  const cena = { r: 'espinacas-con-garbanzos', rac: 4, congelar: 2 };
  const { page } = await enHoy('mes', { semana: LUNES, plan: { [AYER]: { cena } } });
  const antes = await estado(page);
  expect(antes.congelador).toMatchObject([{ raciones: 2 }]);
  await page.click('[data-accion="nuevo-evento"]');
  await page.fill('#ne-que', 'Pizza');
  await page.fill('#ne-fecha', AYER);
  await page.selectOption('#ne-tipo', 'cena-fuera');
  await page.click('[data-accion="guardar-evento"]');
  await toast(page, 'He quitado esa cena del menú');
  const despues = await estado(page);
  expect([despues.plan[AYER]?.cena?.fuera, despues.congelador]).toEqual([true, []]);
  await page.evaluate(() => (__olva.abrirPantalla as (id: string) => void)('aj-datos'));
  await page.click('[data-accion="ver-deshacer"]');
  await page.click('#hoja [data-accion="deshacer"]');
  const { plan, congelador } = await estado(page);
  expect([plan[AYER], congelador]).toEqual([antes.plan[AYER], antes.congelador]);
});

test('the usual week becomes the own one with its first change, and the menu goes by it', async () => {
  const { page } = await enHoy('tipo');
  const martes = page.locator('#y-tipo .card', { has: page.locator('h3:text-is("Martes")') });
  await martes.locator('[data-accion="minutos-cocina"]').click();
  await page.click('#hoja >> text=45 minutos');
  await martes.locator('text=45 min de cocina').waitFor();
  expect(
    await page.evaluate(() => {
      const ctx = (__olva.ctxPlanificador as () => { tipoDe: (iso: string) => { minutos_cocina: number } })();
      return ctx.tipoDe('2026-03-03').minutos_cocina;
    }),
  ).toBe(45);
  await deshaz(page);
  expect((await estado(page)).tipo).toBeNull();
});

test('a form closed by a slip of the finger is taken up where it was', async () => {
  const { page } = await enHoy('mes');
  await page.click('[data-accion="nuevo-evento"]');
  await page.click('#hoja .hoja-fondo', { position: { x: 5, y: 5 } });
  expect(await page.isVisible('#toast.on')).toBe(false);

  await page.click('[data-accion="nuevo-evento"]');
  await page.fill('#ne-que', 'Cardiólogo');
  await page.click('#ne-avisos >> text=el día antes');
  await page.click('#hoja .hoja-fondo', { position: { x: 5, y: 5 } });
  await page.click('#toast >> text=Seguir');
  await page.click('[data-accion="guardar-evento"]');
  await toast(page, 'Apuntado · 2 avisos');
  expect((await estado(page)).eventos.map(({ que }) => que)).toEqual(['Cardiólogo']);
});

test('what the usual week puts into a day is taken away there', async () => {
  const { page } = await enHoy('mes');
  await page.click('#sub-hoy [data-s="tipo"]');
  await page.click('#y-tipo .card:has-text("Lunes") [aria-label^="Borrar"]');
  await page.click('#sub-hoy [data-s="hoy"]');
  await page.waitForSelector('#hoy-cuerpo .fila:has-text("Trabajo")', { state: 'detached' });
});

test('what comes back: late, moved to a day, done by mistake; a reload loses nothing', async () => {
  const { page } = await enHoy('mes', { rec: { pelo: { ultima: '2026-01-25' } } });
  const fila = page.locator('#recordatorios .fila', { hasText: 'Cortarme el pelo' });
  await page.click('[data-id="mes-recordatorios"]');
  expect(await fila.textContent()).toContain('1 día de retraso · desde el 25 ene');
  await fila.locator('[data-accion="mover-rec"]').click();
  await page.fill('#rc-fecha', VIERNES);
  await page.click('[data-accion="guardar-mover-rec"]');
  await toast(page, 'Cortarme el pelo: toca el viernes');
  expect((await estado(page)).rec.pelo).toEqual({ ultima: '2026-01-30', frecuencia: 35, movida: true });
  expect(await fila.textContent()).not.toContain('desde el');
  await deshaz(page);
  expect((await estado(page)).rec.pelo).toEqual({ ultima: '2026-01-25' });

  await fila.locator('[data-accion="hecho-rec"]').click();
  await toast(page, 'Anotado');
  await deshaz(page);
  await fila.locator('[data-accion="hecho-rec"]').click();
  await page.waitForTimeout(300);
  expect((await escrito(page))?.rec.pelo?.ultima).toBe(LUNES);
  await page.reload();
  await lista(page);
  expect((await estado(page)).rec.pelo?.ultima).toBe(LUNES);
});
