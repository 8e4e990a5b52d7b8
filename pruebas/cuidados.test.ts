/*
 * Walks through the care part of the app in a browser page: treatments, supplements, medicine kit,
 * doctor's appointments, cycle and habits. One running app serves all the tests, while `abre`
 * gives each its own page, with a saved document, the modules switched on and a clock set to the
 * moment that matters. From there a test reaches a section through `alChip` or a card of Today
 * through `tarjeta`, acts by clicks, and checks the painted text, the toast or the stored state.
 * Tests about reminders also ask for the fake phone and read its notices from `movilFalso` inside
 * the page. They let the clock run, or wait for notices to be pending, before they rely on them.
 */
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

/**
 * `cuando` is written without an offset, because +01:00 is appended to it: '2026-08-10T10:00:00'
 * means 09:00 UTC, in summer too. `doc` is spread last and only at the top level, so a `perfil` in
 * it would replace the one built from `modulos` and switch those modules off.
 */
async function abre(cuando: string, modulos: string[], doc = {}, movil = false) {
  const perfil = { modulos: Object.fromEntries(modulos.map(id => [id, true])) };
  const { page, quejas } = await app.abre({
    guardado: guardada({ ...CONOCIDA, perfil, ...doc }),
    antes: async una => {
      // Installing the clock puts Date and the timers of the page under the test's control, which
      // the later `runFor`, `fastForward` and `setSystemTime` build on.
      await una.clock.install({ time: new Date(`${cuando}+01:00`) });
      if (movil) await conMovil(una);
    },
  });
  await lista(page);
  return { page, quejas };
}

/**
 * `chip` is the `data-t` value of the section, such as 'tratamientos'. A chip is there only while
 * its module is on, so `abre` must have been given that module.
 */
const alChip = async (page: Page, chip: string) => {
  await page.click('#tab-salud');
  await page.click('#tab-cuidados');
  await page.click(`#cuidados-tabs [data-t=${chip}]`);
};
/** They are folded in Today. */
const tambienHoy = (page: Page) => page.click('[data-accion=tambien-hoy]');
/**
 * `text-is` compares the whole title, so 'Tratamiento' does not match a longer one. The locator is
 * looked up again at each use, which lets a test keep it in a variable across repaints.
 */
const tarjeta = (page: Page, titulo: string) =>
  page.locator(`#hoy-cuerpo .card:has(h3:text-is("${titulo}"))`);

test('a form put aside by a slip never ends in the record that was opened after it', async () => {
  const habito = { meta: { n: 1, u: 'veces' }, hora: '', dias: [] };
  // This `lista` hides the imported helper inside the test only; `abre` goes on calling the
  // imported one.
  const lista = ['Leer', 'Nadar'].map(nombre => ({ ...habito, id: nombre, nombre }));
  const { page } = await abre('2026-03-04T10:00:00', ['habitos'], { habitos: { lista, hechos: {} } });
  await alChip(page, 'habitos');
  await page.click('[data-accion=hab-editar][data-id=Leer]');
  await page.fill('#hab-nombre', 'Leer en la cama');
  // Escape closes the form with its changed name unsaved, and the toast then offers to go on with
  // it. That offer is the danger: it still belongs to Leer when Nadar is opened.
  await page.keyboard.press('Escape');
  await page.waitForSelector('#toast.on >> text=Seguir');
  await page.clock.runFor(300);
  await page.click('[data-accion=hab-editar][data-id=Nadar]');
  await page.clock.runFor(300);
  expect(await page.isVisible('#toast >> text=Seguir')).toBe(false);
  // Nadar is saved untouched. Had the draft leaked into it, the list would read 'Leer', 'Leer en
  // la cama'.
  await page.click('[data-accion=hab-guardar]');
  const { habitos } = await estado(page);
  expect(habitos.lista.map(({ nombre }) => nombre)).toEqual(['Leer', 'Nadar']);
});

test('an antibiotic for seven days shows in Today, counts its doses and archives itself on the eighth', async () => {
  const { page, quejas } = await abre('2026-03-02T10:00:00', ['botiquin']);
  await alChip(page, 'tratamientos');
  await page.click('[data-accion=nuevo-tratamiento]');
  await page.fill('#tr-que', 'Amoxicilina');
  // The form starts with cena chosen, so this tap takes it away and the next one adds noche.
  // Breakfast and night remain, which makes the two doses a day of the toast below.
  await page.click('#tr-momentos [data-momento=cena]');
  await page.click('#tr-momentos [data-momento=noche]');
  // One day before the start, 2 March. The refusal leaves the form open, so the next lines correct
  // the same field and save again.
  await page.fill('#tr-hasta', '2026-03-01');
  await page.click('[data-accion=guardar-tratamiento]');
  await toast(page, 'Acaba antes de empezar');
  // Both ends count: 2 to 8 March is seven days, and two doses on each give the 14 of the final
  // tally.
  await page.fill('#tr-hasta', '2026-03-08');
  await page.click('[data-accion=guardar-tratamiento]');
  await toast(page, '2 tomas al día');
  await page.click('#tab-hoy');
  // Breakfast was before it was written down.
  await tarjeta(page, 'Tratamiento').getByText('1 sin tomar').waitFor();
  // The one missing dose is tonight's. Breakfast can still be ticked, but since it was not counted
  // as missing, the card says 1 both before and after.
  await tarjeta(page, 'Tratamiento').locator('button', { hasText: 'anterior a apuntarlo' }).click();
  await tarjeta(page, 'Tratamiento').getByText('1 sin tomar').waitFor();

  // After midnight the night is still that of the day before.
  const a = async (instante: string) => {
    // `setSystemTime` moves the date without firing timers, so nothing in the page notices the
    // jump. The two views are therefore invalidated by hand, and the paint awaited.
    await page.clock.setSystemTime(new Date(`${instante}+01:00`));
    await page.evaluate(() => {
      __olva.invalidar('hoy', 'cuidados');
      return __olva.pintado();
    });
  };
  // The course ended on the 8th, yet at a quarter past midnight its last night dose is still open.
  // Ticking it must write under 2026-03-08, not under the 9th.
  await a('2026-03-09T00:15:00');
  const noche = tarjeta(page, 'Tratamiento');
  await noche.getByText('1 sin tomar').waitFor();
  await noche.locator('button').click();
  await noche.getByText('al día').waitFor();
  await alChip(page, 'tratamientos');
  await a('2026-03-09T09:00:00');
  await page.waitForSelector('#tratamientos-cuerpo >> text=2 de 14 tomas');
  const [t] = (await estado(page)).botiquin.tratamientos;
  // Nobody archives it: the morning after the last day is enough. The two ticks are the first
  // breakfast and the last night, hence 2 of 14.
  expect(t).toMatchObject({
    archivado: true,
    hecho: { '2026-03-02': ['desayuno'], '2026-03-08': ['noche'] },
  });
  expect(quejas).toEqual([]);
});

test('a pill of the night that is ticked in the morning may be that of yesterday: tonight it rings all the same', async () => {
  const t = { id: 't', que: 'Enalapril', momentos: ['noche'], desde: '2026-03-01', hasta: '', notas: '' };
  const botiquin = { items: [], documentos: [], tratamientos: [{ ...t, aviso: true, hecho: {} }] };
  const { page } = await abre('2026-03-05T08:00:00', ['botiquin'], { botiquin }, true);
  const toma = tarjeta(page, 'Tratamiento').locator('button');
  // At eight in the morning the tick goes to tonight's dose, and the toast names the hour so that
  // a mistake is noticed. The second tap takes both the tick and the toast back, and the third
  // sets them again.
  await toma.click();
  await toast(page, 'Enalapril: tomada la de hoy a las 23:00');
  // By mistake: nothing goes on saying that it was taken.
  await toma.click();
  expect(await page.isVisible('#toast.on')).toBe(false);
  await toma.click();
  await toast(page, 'Enalapril: tomada la de hoy a las 23:00');
  await page.clock.runFor(1000);
  await page.click('#toast >> text=Era la de ayer');
  await tarjeta(page, 'Tratamiento').getByText('1 sin tomar').waitFor();
  // The mark is moved, not copied: only the 4th is left, so the 5th counts as untaken and keeps
  // its reminder.
  expect((await estado(page)).botiquin.tratamientos[0]?.hecho).toEqual({ '2026-03-04': ['noche'] });
  await page.clock.runFor(5000);
  await page.waitForFunction(() => movilFalso.pendientes.get(650)?.extra?.iso === '2026-03-05');
});

test('what a day takes is ticked in Today; the pill of the night rings, and its button marks its own day', async () => {
  // Zinc has been taken since 5 January. Up to 30 March that is 84 days, or 12 weeks, which is
  // when the card proposes a rest.
  const supl = {
    toma: ['zinc', 'magnesio', 'melatonina'],
    pauta: {},
    hecho: {},
    historial: {},
    ciclos: { zinc: { fase: 'tomando', desde: '2026-01-05', historial: [] } },
  };
  const { page } = await abre('2026-03-30T00:15:00', ['suplementos'], { supl }, true);
  // Gives the supplement notices as 'day title: body', in the order in which the map holds them.
  // The check on the first two therefore depends on the order of scheduling as well as on the
  // texts.
  const suyos = () =>
    page.evaluate(() =>
      [...movilFalso.pendientes.values()]
        .filter(({ extra }) => extra?.tipo === 'supl')
        .map(({ title, body, extra }) => `${extra?.iso} ${title}: ${body}`),
    );
  await tambienHoy(page);
  await page.click('#hoy-cuerpo [data-accion=tomado][data-id=magnesio]');
  await tarjeta(page, 'Suplementos').getByText('1 sin tomar').waitFor();
  // A quarter past midnight on the 30th still belongs to the night of the 29th, so the tick is
  // stored there.
  expect((await estado(page)).supl.hecho).toEqual({ '2026-03-29': ['magnesio'] });
  await tarjeta(page, 'Suplementos').getByText('Llevas 12 semanas seguidas: toca descansar').waitFor();
  await page.clock.runFor(5000);
  await page.waitForFunction(() => movilFalso.pendientes.size > 5);
  // Melatonin is only taken when it helps.
  expect((await suyos()).slice(0, 2)).toEqual([
    '2026-03-30 Con la comida: Zinc',
    '2026-03-30 Al acostarte: Magnesio',
  ]);
  // `find` takes the first bedtime notice, the one for 30 March checked just above. It is kept
  // here because its button is pressed a day later.
  const deAnoche = await page.evaluate(() =>
    [...movilFalso.pendientes.values()].find(({ title }) => title === 'Al acostarte'),
  );
  await page.click('text=Empezar el descanso');
  await toast(page, 'Zinc: de descanso. Vuelve en 4 semanas');
  // Written with the summer offset, +02:00, unlike the moments given to `abre`.
  await page.clock.setSystemTime(new Date('2026-03-31T00:30:00+02:00'));
  // Plays the tap on the notice's own button, with no click in the page. The calendar already says
  // 31 March, but the mark has to land on the 30th, the day that the notice carries.
  await page.evaluate(
    notification =>
      movilFalso.emite('avisos', 'localNotificationActionPerformed', { actionId: 'f:tomado', notification }),
    deAnoche,
  );
  await toast(page, 'Magnesio: tomado');
  expect((await estado(page)).supl.hecho).toEqual({ '2026-03-29': ['magnesio'], '2026-03-30': ['magnesio'] });
});

test('of two supplements that rang together the one left is asked for again, but not what the morning told', async () => {
  const [desayuno, comida] = [{ momento: 'desayuno' }, { momento: 'comida' }];
  const pauta = { creatina: desayuno, hierro: desayuno, magnesio: comida, zinc: comida };
  const supl = { toma: Object.keys(pauta), pauta, hecho: {} };
  const { page } = await abre('2026-03-05T08:00:00', ['suplementos'], { supl }, true);
  await tambienHoy(page);
  // Ticks one of a pair some time after its notice and gives back what the tray holds a quarter of
  // an hour later. The wait comes first, since jumping ahead before anything is scheduled would
  // leave nothing to ring. `fastForward` reads '35:00' as minutes and '06:00:00' as hours.
  const trasTomar = async (id: string, pasa: string) => {
    await page.waitForFunction(() =>
      [...movilFalso.pendientes.values()].some(({ title }) => title === 'Con la comida'),
    );
    await page.clock.fastForward(pasa);
    await page.click(`#hoy-cuerpo [data-accion=tomado][data-id=${id}]`);
    await page.clock.runFor(1000);
    await page.clock.fastForward('16:00');
    return page.evaluate(() => movilFalso.bandeja.map(({ title, body }) => `${title}: ${body}`));
  };
  // Creatina is ticked at about 8:35. Hierro is left over from the same breakfast, but at 8:51
  // nothing has asked for it again.
  expect(await trasTomar('creatina', '35:00')).toEqual([]);
  // Six hours on, at about 14:51, magnesio is ticked. By 15:07 a notice stands for zinc alone, the
  // other half of the pair.
  expect(await trasTomar('magnesio', '06:00:00')).toContain('Con la comida: Zinc');
});

test('a medicine that rang, and waits to be taken, is asked for again when another one moves to its moment', async () => {
  const t = { desde: '2026-03-01', hasta: '', aviso: true, notas: '', hecho: {} };
  const tratamientos = [
    { ...t, id: 'e', que: 'Enalapril', momentos: ['comida'] },
    { ...t, id: 'h', que: 'Hierro', momentos: ['cena'] },
  ];
  const botiquin = { items: [], documentos: [], tratamientos };
  const { page } = await abre('2026-03-05T14:00:00', ['botiquin'], { botiquin }, true);
  await page.waitForFunction(() => movilFalso.pendientes.size > 5);
  // 14:40, so the two o'clock reminder for Enalapril has already gone off and its dose is still
  // open.
  await page.clock.fastForward('40:00');
  await alChip(page, 'tratamientos');
  await page.click('[data-accion=ver-tratamiento][data-id=h]');
  // Adds the midday dose to Hierro; cena is not touched. Both medicines now share a moment, and by
  // 14:56 one notice has to name the two of them.
  await page.click('#tr-momentos [data-momento=comida]');
  await page.click('[data-accion=guardar-tratamiento]');
  await page.clock.runFor(1000);
  await page.clock.fastForward('16:00');
  expect(await page.evaluate(() => movilFalso.bandeja.map(({ body }) => body))).toContain(
    'Enalapril · Hierro',
  );
});

test('in August only omega 3 is proposed, and the other fourteen say why not', async () => {
  const { page } = await abre('2026-08-10T10:00:00', ['suplementos']);
  await alChip(page, 'suplementos');
  // The menu that the app has just made by chance says how much protein there is.
  await page.evaluate(() => {
    // The plan is emptied in the live state, after loading, and the view must then be invalidated
    // to be painted again from it.
    Object.assign((__olva.estado as () => object)(), { plan: {} });
    __olva.invalidar('cuidados');
  });
  const filas = page.locator('#suplementos .card .fila');
  await filas.first().getByText('Omega 3').waitFor();
  // `count` does not wait, so the first row has to be awaited before it. Fifteen is the one
  // proposed plus the fourteen with a reason.
  expect(await filas.count()).toBe(15);
});

test('a supplement that rests for as long as one wants leads to where it is taken up again', async () => {
  // The rest began on 1 March and has no end of its own, so it is ended by hand from the
  // supplement's sheet.
  const creatina = { fase: 'descansando', desde: '2026-03-01', historial: [] };
  const supl = { toma: ['creatina'], pauta: {}, hecho: {}, historial: {}, ciclos: { creatina } };
  const { page } = await abre('2026-03-04T10:00:00', ['suplementos'], { supl });
  await alChip(page, 'suplementos');
  await page.click('#suplementos .fila:has-text("hoy no toca") [data-accion=ver-suplemento]');
  await page.click('[data-accion=supl-fase]');
  await toast(page, 'Creatina monohidrato: otra vez en marcha');
});

test('an expired antiseptic is missing from the kit, and asking for it twice puts one line under the pharmacy', async () => {
  // There is one in the box, but it expired a month before the test's date, so its kind counts as
  // missing.
  const items = [
    { id: 'b1', nombre: 'Povidona', tipo: 'antiseptico', caduca: '2026-02-01', n: 1, viaje: true, notas: '' },
  ];
  const botiquin = { items, tratamientos: [], documentos: [] };
  const { page } = await abre('2026-03-02T10:00:00', ['botiquin'], { botiquin, compra: [] });
  await alChip(page, 'botiquin');
  const reponer = '[data-accion=reponer-botiquin][data-id=antiseptico]';
  await page.click(reponer);
  await toast(page, 'en la lista, en farmacia');
  await page.click(reponer);
  await toast(page, 'ya está en la lista');
  // `toMatchObject` also compares the length of an array, so a second line from the second tap
  // would fail here. The line is named after the kind, not after the expired product.
  expect((await estado(page)).compra).toMatchObject([
    { nombre: 'Antiséptico', p: null, pasillo: 'higiene', tienda: 'farmacia' },
  ]);
});

test('an appointment with the doctor stands in the list that it was written down from', async () => {
  const { page } = await abre('2026-03-02T10:00:00', ['botiquin'], {}, true);
  await alChip(page, 'medico');
  await page.click('[data-accion=nueva-cita-medica]');
  // Catches a condition that was printed as text instead of leaving its place empty.
  expect(await page.innerText('#hoja')).not.toContain('false');
  await page.fill('#ne-que', 'Cardiólogo');
  await page.fill('#ne-fecha', '2026-03-12');
  await page.click('[data-accion=guardar-evento]');
  await page.waitForSelector('#medico-cuerpo >> text=Cardiólogo');
});

test('the cycle tells its day and the next period; switched off, it takes its chip, its card and its effect along', async () => {
  // The gaps are 28, 30 and 26 days, 28 on average. With 26 January as day 1, 5 February is day
  // 11, and the next period falls on 23 February, 18 days ahead.
  const ciclo = {
    reglas: ['2025-11-03', '2025-12-01', '2025-12-31', '2026-01-26'],
    duracion: 28,
    sangrado: 5,
    sintomas: {},
  };
  // Hábitos is on as well, so that one chip is left to compare once Ciclo is gone.
  const { page } = await abre('2026-02-05T10:00:00', ['ciclo', 'habitos'], { ciclo });
  const suya = tarjeta(page, 'Tu ciclo');
  await tambienHoy(page);
  await suya.getByText('día 11').waitFor();
  await suya.getByText('La siguiente, en 18 días').waitFor();
  await suya.getByText('Fue otro día').click();
  // Tomorrow, seen from the test's date, so it must be refused.
  await page.fill('#cr-fecha', '2026-02-06');
  await page.click('[data-accion=guardar-fecha-regla]');
  await toast(page, 'Ese día todavía no ha llegado');
  await page.keyboard.press('Escape');
  await alChip(page, 'ciclo');
  await page.click('#ciclo-cuerpo [data-accion=ir-modulo]');
  await page.click('#aj-perfil [data-accion=modulo][data-id=ciclo]');
  await page.click('#aj-perfil [data-cerrar-pantalla]');
  expect(await page.locator('#cuidados-tabs [data-t]').allTextContents()).toEqual(['Hábitos']);
  await page.click('#tab-hoy');
  await suya.waitFor({ state: 'detached' });
  // Switching the module off hides it but keeps what was written down, and the refused date has
  // not slipped in either.
  expect((await estado(page)).ciclo.reglas).toEqual(ciclo.reglas);
});

test('a habit is added, ticked in Today and counted in its week', async () => {
  const { page } = await abre('2026-03-04T10:00:00', ['habitos']);
  await alChip(page, 'habitos');
  await page.click('[data-accion=hab-sugerencia][data-id=leer]');
  await toast(page, 'Leer: apuntado');
  await page.click('#tab-hoy');
  await tambienHoy(page);
  await tarjeta(page, 'Hábitos').locator('.fila').click();
  await tarjeta(page, 'Hábitos').getByText('todos hechos').waitFor();
  // The chip chosen earlier is still open, so the tab alone leads back to the habits. 4 March is a
  // Wednesday, and Wednesday to Sunday makes the five days of the count.
  await page.click('#tab-salud');
  // From the day on which it was added.
  await page.waitForSelector('#habitos-cuerpo >> text=1 de 5 esta semana');
  expect(await page.textContent('#h-sub')).toBe('Los de hoy, hechos');
});
