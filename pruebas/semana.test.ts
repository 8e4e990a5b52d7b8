import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { sumaDias } from '../src/nucleo/fechas';
import { type App, levanta, lista } from './app';
import { conMovil } from './movil';
import { CONOCIDA, guardada, toast } from './pagina';

let app: App;
beforeAll(async () => {
  app = await levanta();
});
afterAll(() => app.cierra());

const LUNES = '2026-03-02';
const [JUEVES, VIERNES] = [sumaDias(LUNES, 3), sumaDias(LUNES, 4)];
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

/** The doses that the phone asks for right now. On a trip it also says that the hour has changed. */
const pedidas = (page: Page) =>
  page.evaluate(() =>
    movilFalso.bandeja.filter(({ extra }) => extra?.trat).map(({ body }) => body.split('. ')[0]),
  );

test('a week in the running app: each dose is asked for until it is taken, at home and on a trip', async () => {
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

  expect(quejas).toEqual([]);
});
