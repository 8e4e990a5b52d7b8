import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { productos } from '../public/data/productos.json';
import { recetas } from '../public/data/recetas.json';
import { sumaDias } from '../src/nucleo/fechas';
import type { Producto } from '../src/nucleo/tipos/comida';
import { type App, levanta, lista } from './app';
import { conMovil } from './movil';
import { CONOCIDA, estado, guardada, toast } from './pagina';

let app: App;
beforeAll(async () => {
  app = await levanta();
});
afterAll(() => app.cierra());

const LUNES = '2026-03-02';
const [MIERCOLES, JUEVES, VIERNES, SABADO] = [2, 3, 4, 5].map(n => sumaDias(LUNES, n)) as [
  string,
  string,
  string,
  string,
];
/** What is taken when, by the clock of the place. */
const TOMAS = {
  '08:30': 'Amoxicilina · Enalapril',
  '14:30': 'Amoxicilina',
  '21:00': 'Amoxicilina',
  '23:00': 'Simvastatina',
};
const tratamientos = [
  { id: 't1', que: 'Amoxicilina', momentos: ['desayuno', 'comida', 'cena'], hasta: sumaDias(LUNES, 6) },
  { id: 't2', que: 'Enalapril', momentos: ['desayuno'], hasta: '' },
  { id: 't3', que: 'Simvastatina', momentos: ['noche'], hasta: '' },
].map(t => ({ ...t, desde: LUNES, aviso: true, notas: '', hecho: {} }));

async function nuevoEvento(page: Page, dia: string, tipo: string) {
  await page.click(`#mes .calendario [data-iso="${dia}"]`);
  await page.click('[data-accion="nuevo-evento"]');
  await page.fill('#ev-que', 'Cena con Luis');
  await page.fill('#ev-hora', '21:00');
  await page.selectOption('#ev-tipo', tipo);
}

/** The doses that the phone asks for right now. On a trip it also says that the hour has changed. */
const pedidas = (page: Page) =>
  page.evaluate(() =>
    movilFalso.bandeja.filter(({ extra }) => extra?.trat).map(({ body }) => body.split('. ')[0]),
  );

test('a week of medicines with a dinner out, a trip, and a guest who cannot eat nuts', async () => {
  let ahora = Date.parse(`${LUNES}T07:00+01:00`);
  const { page, quejas } = await app.abre({
    guardado: guardada({
      ...CONOCIDA,
      perfil: { modulos: { botiquin: true } },
      botiquin: { items: [], documentos: [], tratamientos },
    }),
    antes: async page => {
      await page.clock.install({ time: ahora });
      await conMovil(page);
    },
  });
  await lista(page);
  await page.click('#sub-hoy [data-s="mes"]');
  await nuevoEvento(page, MIERCOLES, 'cena-fuera');
  await page.click('[data-accion="guardar-evento"]');
  await toast(page, 'He quitado esa cena del menú');
  await nuevoEvento(page, SABADO, 'en-casa');
  await page.click('#ev-alergias [data-id="frutos-cascara"]');
  await page.click('[data-accion="guardar-evento"]');
  await page.click('#hoja [data-accion="rehacer-dia"]');
  await toast(page, 'Día rehecho');
  await page.keyboard.press('Escape');
  await page.evaluate(() => (__olva.abrirPantalla as (id: string) => void)('mod-fuera'));
  await page.click('[data-accion="nuevo-viaje"]');
  await page.fill('#vj-desde', JUEVES);
  await page.fill('#vj-hasta', VIERNES);
  await page.selectOption('#vj-zona', 'Atlantic/Canary');
  await page.click('[data-accion="guardar-viaje"]');
  await toast(page, '2 días fuera');

  const espera = async (hasta: number) => {
    await page.clock.fastForward(hasta - ahora);
    ahora = hasta;
  };
  for (let n = 0; n < 7; n++) {
    const dia = sumaDias(LUNES, n);
    for (const [hora, que] of Object.entries(TOMAS)) {
      const toca = Date.parse(`${dia}T${hora}${[JUEVES, VIERNES].includes(dia) ? 'Z' : '+01:00'}`);
      await espera(toca - 60_000);
      expect(await pedidas(page), `${dia}, before ${hora}`).toEqual([]);
      await espera(toca + 60_000);
      // The night's may wait until after midnight.
      await espera(toca + 90 * 60_000);
      expect(await pedidas(page), `${dia}, after ${hora}`).toEqual([que]);
      await page.evaluate(() =>
        movilFalso.emite('avisos', 'localNotificationActionPerformed', {
          actionId: 'f:tomado',
          notification: movilFalso.bandeja.find(({ extra }) => extra?.trat),
        }),
      );
      await expect.poll(() => pedidas(page)).toEqual([]);
    }
  }

  const { plan } = await estado(page);
  const conFrutosSecos = (productos as Producto[]).flatMap(({ id, alergenos }) =>
    alergenos?.includes('frutos-cascara') ? id : [],
  );
  const platos = Object.values(plan[SABADO]!).flatMap(celda => [celda, ...(celda?.mas ?? [])]);
  const llevan = recetas.filter(
    ({ id, ingredientes }) =>
      platos.some(plato => plato?.r === id) && ingredientes.some(({ p }) => conFrutosSecos.includes(p)),
  );
  expect([platos.length > 4, conFrutosSecos.length > 4, llevan]).toEqual([true, true, []]);
  expect(plan[MIERCOLES]?.cena).toMatchObject({ fuera: true });
  expect(quejas).toEqual([]);
});
