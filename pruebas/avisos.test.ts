/*
 * Drives the app in a browser page with a fake phone, `movilFalso`, and a clock the tests set, to
 * check which notices are pending, which lie in the tray and what pressing them changes. One `app`
 * serves the whole run, and each test opens a page of its own through `abre`, which seeds the
 * document, the hour and the phone before the app starts. The app sets its notices in its own
 * time, so tests first wait with `queSuene` and only then read them with `pendientes`. Presses are
 * emitted as plugin events, and their effect is read from the tray, the pending notices or
 * `estado`.
 */
import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { S_VACIO } from '../src/estado';
import type { Aviso } from '../src/plataforma';
import { type App, levanta, lista } from './app';
import { conMovil } from './movil';
import { CONOCIDA, escrito, estado, guardada, toast } from './pagina';

const HOY = '2026-03-02';
const AYER = Date.parse('2026-03-01T12:00+01:00');
/**
 * Hours carry a fixed +01:00, Madrid's winter offset, so that they mean the same instant whatever
 * the time zone of the machine.
 */
const a = (cuando: string) => Date.parse(`${HOY}T${cuando}:00+01:00`);
const evento = (id: string, hora: string, avisos: number[]) => ({
  id,
  fecha: HOY,
  hora,
  que: 'Dentista',
  nota: '',
  tipo: 'otro',
  repite: '',
  avisos,
});

/**
 * Runs from 11:30 to 12:30, so at the default opening hour of 12:00 half of it is still to go.
 */
const HORNO = {
  id: 1,
  tipo: 'cuenta',
  min: 60,
  etiqueta: 'Horno',
  plato: '',
  paso: null,
  ir: null,
  avisado: false,
  inicio: Date.parse(`${HOY}T11:30+01:00`),
  fin: Date.parse(`${HOY}T12:30+01:00`),
};

let app: App;
beforeAll(async () => {
  app = await levanta();
});
afterAll(() => app.cierra());

interface Casa {
  hora?: string;
  /** What the phone is like, as a script that has `movilFalso`. */
  movil?: string;
}
/**
 * The spread is shallow: a top-level key in `doc` replaces the whole of that key in `CONOCIDA`, so
 * a test that gives `avisos` has to give all it needs of it.
 */
const abre = (doc: object, { hora = '12:00', movil = '' }: Casa = {}) =>
  app.abre({
    guardado: guardada({ ...CONOCIDA, ...doc }),
    antes: async page => {
      // From this hour the page's clock runs on by itself, and a test can jump it ahead without
      // really waiting.
      await page.clock.install({ time: new Date(`${HOY}T${hora}:00+01:00`) });
      await conMovil(page);
      // Init scripts run before the page's own, so the phone already answers as the case wants
      // when the app first asks it something.
      if (movil) await page.addInitScript(movil);
    },
  });

const pendientes = (page: Page) =>
  page.evaluate(() => [...movilFalso.pendientes.values()]) as Promise<Aviso[]>;
/**
 * Waits until these ids are all set at once; others may be there too. It tells that a notice is
 * scheduled, not that it has rung, and returns immediately for an id that was pending already.
 */
const queSuene = (page: Page, ...ids: number[]) =>
  page.waitForFunction(ids => ids.every(id => movilFalso.pendientes.has(id)), ids);
/**
 * Throws for a notice without `schedule.at`, such as those the scripts put in the phone, so filter
 * before mapping. The day is lost, and es-ES writes no leading zero: 09:15 gives '9:15'.
 */
const hora = ({ schedule }: Aviso) =>
  new Date(schedule!.at!).toLocaleTimeString('es-ES', { timeZone: 'Europe/Madrid', timeStyle: 'short' });

test('an event waits at each of its hours; a done task no longer rings; what others set stays', async () => {
  const { page, quejas } = await abre(
    {
      eventos: [evento('e1', '18:00', [60, 0]), evento('e2', '19:00', [])],
      avisos: { tareas: true, puestos: [{ id: 777, title: 'De antes', body: '', at: AYER }] },
      horasTarea: { lavavajillas: '21:00' },
      temporizadores: [HORNO],
    },
    { movil: `movilFalso.pendientes.set(1355, { id: 1355, title: '¿En qué va?', body: '' });` },
  );
  // The lead times [60, 0] of `e1` make two notices, 300 at 18:00 less 60 minutes and 301 at 18:00
  // itself; the empty list of `e2` makes none.
  await queSuene(page, 300, 301, 500);
  const suyos = (await pendientes(page)).filter(({ extra }) => extra?.tipo === 'evento');
  expect(suyos.map(uno => [uno.id, uno.title, uno.body, hora(uno)])).toEqual([
    [300, 'Dentista · 1 h antes', 'hoy a las 18:00', '17:00'],
    [301, 'Dentista', 'hoy a las 18:00', '18:00'],
  ]);
  const tareas = async () =>
    (await pendientes(page)).filter(({ extra }) => extra?.tarea === 'lavavajillas').map(hora);
  // `hora` drops the day, so the three notices of the task look alike. Marking it done has to take
  // away one and leave the other two.
  expect(await tareas()).toEqual(['21:00', '21:00', '21:00']);
  await page.evaluate(() =>
    movilFalso.emite('avisos', 'localNotificationActionPerformed', {
      actionId: 'f:hecho',
      notification: [...movilFalso.pendientes.values()].find(({ extra }) => extra?.tarea === 'lavavajillas'),
    }),
  );
  await toast(page, 'hecha');
  await expect.poll(tareas).toHaveLength(2);
  // 1355 was put in the phone by the script and not by the app, so it has to survive each time the
  // app rearranges its own.
  expect((await pendientes(page)).map(({ id }) => id)).toEqual(expect.arrayContaining([30, 1355]));
  // 777 was noted as set for noon yesterday, which has gone by, so it now belongs among the latest
  // ones.
  expect((await estado(page)).avisos.ultimos?.map(({ title }) => title)).toContain('De antes');
  expect(quejas).toEqual([]);
});

test('a dose that rang waits in the tray until it is taken, whatever else one does in the app', async () => {
  const t = {
    momentos: ['desayuno', 'cena'],
    desde: '2026-03-01',
    hasta: HOY,
    aviso: true,
    notas: '',
    hecho: {},
  };
  // Both share the same meals, so their doses ring as one notice that names the two.
  const tratamientos = ['Amoxicilina', 'Enalapril'].map((que, i) => ({ ...t, id: `t${i}`, que }));
  const { page } = await abre(
    {
      perfil: { modulos: { botiquin: true } },
      avisos: { ...S_VACIO().avisos },
      botiquin: { items: [], documentos: [], tratamientos },
    },
    { hora: '08:00' },
  );
  const enBandeja = () => page.evaluate(() => movilFalso.bandeja.map(({ largeBody }) => largeBody));
  // A new `getPending` call shows that the app has gone over its notices after the click. Without
  // that wait, a check that the tray is unchanged would pass merely because nothing had happened
  // yet.
  const toca = async (accion: string) => {
    const antes = await page.evaluate(() => movilFalso.llamado('avisos', 'getPending').length);
    await page.locator(`#hoy-cuerpo [data-accion="${accion}"]`).first().click();
    await page.waitForFunction(n => movilFalso.llamado('avisos', 'getPending').length > n, antes);
  };
  await queSuene(page, 650, 651);
  // Takes the clock from 08:00 to about 08:45, past the hour of the breakfast dose.
  await page.clock.fastForward('45:00');
  expect(await enBandeja()).toContain('Amoxicilina · Enalapril');
  await toca('hacer-tarea');
  expect(await enBandeja()).toContain('Amoxicilina · Enalapril');
  await toca('toma-trat');
  await expect.poll(enBandeja).not.toContain('Amoxicilina · Enalapril');
  // The other one is asked for again; so is one that was not taken after all.
  await page.clock.fastForward('16:00');
  // It is now a little after 09:01, and only the dose not yet taken should be asked for.
  expect(await enBandeja()).toContain('Enalapril');
  // Looks in the tray, not among the pending, and compares the whole body or title: 'Enalapril'
  // does not match the notice that names both medicines.
  const pulsa = (actionId: string, que = 'Enalapril') =>
    page.evaluate(
      ([actionId, que]) =>
        movilFalso.emite('avisos', 'localNotificationActionPerformed', {
          actionId,
          notification: movilFalso.bandeja.find(({ body, title }) => [body, title].includes(que!)),
        }),
      [actionId, que],
    );
  await pulsa('f:tomado');
  await expect.poll(enBandeja).not.toContain('Enalapril');
  await page.click('#toast [data-accion="deshacer"]');
  // Undoing makes the dose due again; its notices must be set before the clock jumps, or there
  // would be nothing to ring.
  await queSuene(page, 650, 651);
  await page.clock.fastForward('16:00');
  expect(await enBandeja()).toContain('Enalapril');
  // Nor is it taken because its notice was opened, or the line that it was folded under.
  for (const que of ['Enalapril', 'El cuerpo']) {
    // 'tap' opens the notice, whereas 'f:tomado' is its button. Opening clears the tray but leaves
    // the dose untaken, so it rings again 16 minutes later, which also leaves the tray ready for
    // the next round.
    await pulsa('tap', que);
    expect(await enBandeja()).not.toContain('Enalapril');
    // Its other doses of the day do not light up beside it.
    expect(await page.locator('.destello').count()).toBeLessThan(2);
    await queSuene(page, 650, 651);
    await page.clock.fastForward('16:00');
    expect(await enBandeja()).toContain('Enalapril');
  }
});

test('a dose whose alarm the phone ended with the app rings after all once the app is opened', async () => {
  const t = {
    id: 't0',
    que: 'Enalapril',
    momentos: ['desayuno'],
    desde: HOY,
    aviso: true,
    notas: '',
    hecho: {},
  };
  // Both the document and the phone hold this alarm for 08:30 while the app opens at 09:00: its
  // hour passed without it ringing.
  const puesto = { id: 650, title: 'Con el desayuno', body: 'Enalapril', at: a('08:30') };
  const { page } = await abre(
    {
      perfil: { modulos: { botiquin: true } },
      avisos: { ...S_VACIO().avisos, puestos: [puesto] },
      botiquin: { items: [], documentos: [], tratamientos: [t] },
    },
    { hora: '09:00', movil: `movilFalso.pendientes.set(650, ${JSON.stringify(puesto)});` },
  );
  // 650 is in the phone from the start, so waiting for it would prove nothing; 1 appears only once
  // the app has set its own.
  await queSuene(page, 1);
  // The script's copy has no `schedule`, so an hour can be read only if the app has set 650 anew:
  // a quarter of an hour after opening at 09:00.
  expect((await pendientes(page)).filter(({ id }) => id === 650).map(hora)).toEqual(['9:15']);
});

test('a week without opening the app leaves one line of its mornings in the tray', async () => {
  const { page } = await abre({}, { hora: '20:00' });
  await queSuene(page, 1, 7);
  const mananas = async (cuales: 'bandeja' | 'lineas') =>
    (await page.evaluate(cuales => movilFalso[cuales], cuales)).filter(
      ({ group }) => group === 'olva-diario',
    );
  // Days count from 20:00 of `HOY`, not from the last call, so `pasan(7)` is one week after
  // opening and not eight days. Setting the system time fires no page timers, as if the app were
  // not running.
  const pasan = (dias: number) => page.clock.setSystemTime(a('20:00') + dias * 86_400_000);
  await pasan(1);
  expect(await mananas('lineas')).toMatchObject([{ id: 1, title: 'Olva' }]);
  await pasan(7);
  // Seven mornings fall between 2 March at 20:00 and 9 March at 20:00. The group holds eight
  // entries by then, yet shows as one line.
  expect(await mananas('bandeja')).toHaveLength(8);
  expect(await mananas('lineas')).toHaveLength(1);
  // Stands for coming back to the app, which clears the mornings from the tray.
  await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')));
  await expect.poll(() => mananas('bandeja')).toEqual([]);
});

test('training that one wrote down too rings as long ahead as that says, and at its hour; paying the gym is an errand', async () => {
  // 2 March 2026 is a Monday, day 1, so the routine has its session today.
  const rutina = { dias: [1], sesiones: [{ dia: 1, nombre: 'Torso', ejercicios: [] }], faltan: [] };
  const { page } = await abre({
    perfil: { modulos: { deporte: true } },
    deporte: { aviso: true, gim: { hora: '18:00', rutina } },
    eventos: [
      { ...evento('e1', '13:30', [10]), que: 'Pagar el gimnasio' },
      { ...evento('e2', '19:00', [10]), que: 'Gimnasio' },
    ],
  });
  await queSuene(page, 300, 301, 800);
  const deHoy = (await pendientes(page)).filter(({ extra }) => extra?.iso === HOY && extra.tipo !== 'grupo');
  // The written 19:00 wins over the 18:00 of `gim`, so nothing rings at 18:00, and its lead of 10
  // gives 18:50. Paying stays a plain event: 13:30 less 10 is 13:20, with no ring at 13:30 itself.
  expect(deHoy.map(uno => [uno.title, hora(uno)])).toEqual([
    ['Pagar el gimnasio · 10 min antes', '13:20'],
    ['Gimnasio · Torso · 10 min antes', '18:50'],
    ['Gimnasio · Torso', '19:00'],
  ]);
});

test('a tap leads to what the notice is about, wherever the app was left', async () => {
  const { page } = await abre({});
  await lista(page);
  // The id and texts are the same for each tap, so only `extra` can decide where it leads.
  const toca = (extra: object) =>
    page.evaluate(
      extra =>
        movilFalso.emite('avisos', 'localNotificationActionPerformed', {
          actionId: 'tap',
          notification: { id: 1, title: '', body: '', extra },
        }),
      extra,
    );
  const seVe = (id: string) => page.waitForSelector(`#${id}`, { state: 'visible' });
  await page.click('#sub-hoy [data-s="mes"]');
  await toca({ tipo: 'diario', ir: { panel: 'hoy' } });
  await seVe('hoy-cuerpo');
  await toca({ tipo: 'tarea', tarea: 'cama', ir: { panel: 'casa', destello: 't:cama' } });
  await seVe('tareas');
  await page.waitForSelector('#tareas .destello');
  await toca({ tipo: 'evento', ir: { panel: 'hoy', sub: 'mes', iso: '2026-04-09' } });
  await seVe('mes');
  expect(await page.evaluate(() => (__olva.vista as () => { diaSel: string })().diaSel)).toBe('2026-04-09');
  // As another version left them in the tray.
  await toca({ ir: { panel: 'casa', sub: 'desvan' } });
  // A `sub` such as 'desvan' does not keep the tap from reaching its panel, and a panel such as
  // 'jardin' ends in `hoy`, so an old notice still leads somewhere.
  await seVe('tareas');
  await toca({ ir: { panel: 'jardin' } });
  await seVe('hoy-cuerpo');
  await toca({ ir: { panel: 'agenda' } });
  await seVe('mes');
  await toca({ abrirFin: 'resumen' });
  await seVe('finanzas-cuerpo');
});

/**
 * Last done on 2025-05-01, it is due 365 days later, on 2026-05-01; 60 days before that is
 * 2026-03-02, so today is the first day it is announced.
 */
const rec = { id: 'r1', nombre: 'Renovar el DNI', icono: 'campana', nota: '', frecuencia: 365, aviso: 60 };
const pulsadas = (...acciones: object[]) =>
  `movilFalso.responde('botones', 'recoger', { acciones: ${JSON.stringify(acciones)} });`;

test.each([
  ['in time', ''],
  ['late', `movilFalso.tarda('botones', 'recoger', 4000);`],
])('what was pressed with the app closed counts, with one toast and one undo: %s', async (_, tarda) => {
  const { page } = await abre(
    { recProp: [{ ...rec, ultima: '2025-05-01' }], avisos: { luego: {} } },
    {
      hora: '09:10',
      movil:
        tarda +
        pulsadas(
          { accion: 'f:posponer', extra: { tipo: 'rec', rec: 'r1' }, titulo: rec.nombre, cuando: a('09:04') },
          {
            accion: 'f:luego',
            extra: { tipo: 'dormir', clave: 'x', luegoMin: 60 },
            titulo: 'Toma',
            cuando: a('09:05'),
          },
          { accion: 'f:hecho', extra: { tipo: 'tarea', tarea: 'no-existe' }, cuando: a('09:06') },
          // Of a dose of yesterday: that of today keeps its hour.
          { accion: 'f:luego', extra: { clave: 'trat:cena', iso: '2026-03-01' }, cuando: a('09:07') },
        ),
    },
  );
  await toast(page, 'Desde los avisos: Renovar el DNI: te avisaré mañana · Toma: en una hora');
  // The errand waits until 09:00 tomorrow, whatever the minute it was pressed. The dose counts
  // from the press and not from opening: 09:05 plus 60 minutes is 10:05. Neither the unknown task
  // nor yesterday's dose leaves a key.
  expect((await estado(page)).avisos.luego).toEqual({ 'rec:r1': a('09:00') + 86_400_000, x: a('10:05') });
  expect((await escrito(page))?.avisos.luego).toHaveProperty('x');
  // Postponing is not doing: the date of the last time stays.
  expect((await estado(page)).recProp[0]?.ultima).toBe('2025-05-01');
  await page.click('#toast [data-accion="deshacer"]');
  expect((await estado(page)).avisos.luego).toEqual({});
});

test('the phone that refuses is told of, and asked again on switching notices on', async () => {
  const { page } = await abre(
    {},
    {
      movil: `
    movilFalso.responde('avisos', 'requestPermissions', { display: 'denied' });
    // After a first no it may be asked once more.
    movilFalso.responde('avisos', 'checkPermissions', { display: 'prompt-with-rationale' });`,
    },
  );
  await lista(page);
  await page.click('#abrir-ajustes');
  await page.click('#ajustes [data-pantalla="aj-avisos"]');
  await page.waitForSelector('#aj-avisos >> text=El móvil no deja que Olva te avise');
  expect(await pendientes(page)).toEqual([]);
  // `checkPermissions` still answers as before, so notices can only come if the app asks once
  // more.
  await page.evaluate(() => movilFalso.responde('avisos', 'requestPermissions', { display: 'granted' }));
  await page.click('#aj-avisos >> text="Activados"');
  await queSuene(page, 1);
});
