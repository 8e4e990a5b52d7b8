/*
 * Tests the calendar screen against a made-up Google that answers inside the browser, with sign-in
 * left to the fake phone. `conCalendario` opens the app on that screen with the clock stopped at
 * 10:00 and sends each request to a handler, `google` unless a test gives another. `conEspera`
 * builds on it to hold a refresh halfway, so that tests can disconnect or switch calendars while
 * answers are still due. Results are read from `cal` in the state and from the toasts.
 */
import type { Page, Route } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { type App, levanta, lista } from './app';
import { conMovil } from './movil';
import { CONOCIDA, estado, guardada, toast } from './pagina';

let app: App;
beforeAll(async () => {
  app = await levanta();
});
afterAll(() => app.cierra());

const HOY = '2026-03-02';
const ev = (id: string, hora: string, hasta: string) => ({
  id,
  summary: id,
  start: { dateTime: `${HOY}T${hora}:00+01:00` },
  end: { dateTime: `${HOY}T${hasta}:00+01:00` },
});

/** The account has a calendar of its own, one of birthdays and one that always fails. */
function google(ruta: Route) {
  const url = new URL(ruta.request().url());
  // In /calendar/v3/calendars/yo%40x/events the fifth piece, index 4, is the calendar's id, which
  // comes encoded and has to be decoded to match the keys below. The list has another path, so it
  // is answered before this is used.
  const cal = decodeURIComponent(url.pathname.split('/')[4] ?? '');
  if (url.pathname.endsWith('calendarList'))
    return ruta.fulfill({
      json: {
        items: [
          { id: 'yo@x', summary: 'Ana', primary: true },
          { id: 'cumples', summary: 'Cumpleaños' },
          { id: 'trabajo', summary: 'Trabajo' },
          { id: 'familia', summary: 'Familia' },
        ],
      },
    });
  if (cal === 'trabajo') return ruta.fulfill({ status: 503, body: '' });
  const items = {
    'yo@x': [ev('Reunión', '13:30', '15:00')],
    cumples: [{ id: 'Luis', summary: 'Luis', start: { date: HOY } }],
    familia: [ev('Cena', '21:30', '23:00')],
  }[cal];
  // For an id not in the table `items` is undefined and JSON leaves it out, so the answer is an
  // empty object.
  return ruta.fulfill({ json: { items } });
}

async function conCalendario(contesta: (ruta: Route) => unknown = google) {
  const abierta = await app.abre({
    guardado: guardada({ ...CONOCIDA, perfil: { modulos: { calendario: true } } }),
    antes: async page => {
      await conMovil(page);
      // Only the date stands still; timers go on, so toasts and waits work as usual.
      await page.clock.setFixedTime(new Date(`${HOY}T10:00+01:00`));
      await page.route('https://www.googleapis.com/**', ruta => contesta(ruta));
    },
  });
  await lista(abierta.page);
  await abierta.page.evaluate(() => (__olva.abrirPantalla as (id: string) => void)('mod-calendario'));
  return abierta;
}
const pulsa = (page: Page, accion: string, resto = '') =>
  page.click(`#calendario-cuerpo [data-accion="${accion}"]${resto}`);
const titulos = async (page: Page) => (await estado(page)).cal.eventos.map(({ que }) => que);

test('two calendars are read, a third one fails, and without network the copy stays', async () => {
  const { page } = await conCalendario();
  await pulsa(page, 'cal-conectar');
  await toast(page, 'Calendario conectado');
  // Connecting picks the main calendar and the birthdays; the other two are read only once they
  // are marked.
  expect((await estado(page)).cal.cals).toEqual(['yo@x', 'cumples']);
  await pulsa(page, 'cal-marcar', '[data-id="trabajo"]');
  await pulsa(page, 'cal-refrescar');
  await toast(page, 'Al día, menos 1 calendario');
  // The failure of one calendar must not cost the events of the others.
  expect(await titulos(page)).toEqual(['Reunión', 'Luis']);

  await page.context().setOffline(true);
  // A route answers from the test even when the context is offline, so it has to go for the
  // request to really fail.
  await page.unroute('https://www.googleapis.com/**');
  await page.clock.setFixedTime(new Date(`${HOY}T10:40+01:00`));
  await pulsa(page, 'cal-refrescar');
  await toast(page, 'No se ha podido mirar ahora');
  // The last good reading was at 10:00 and it is now 10:40. The failed one must neither move that
  // time nor empty the copy.
  expect(await page.textContent('#calendario-cuerpo')).toContain('2 eventos · visto hace 40 min');

  // What the calendar says of lunch is proposed in Today.
  await page.click('#mod-calendario [data-cerrar-pantalla]');
  // The meeting from 13:30 to 15:00 takes up lunch, hence the proposal.
  await page.click('#hoy-cuerpo [data-accion="cal-fuera"]');
  await toast(page, 'Comida marcada como fuera');
  expect((await estado(page)).plan[HOY]?.comida).toMatchObject({ fuera: true });
});

test('a refused permission changes nothing', async () => {
  const { page } = await conCalendario();
  const antes = (await estado(page)).cal;
  await page.evaluate(() => movilFalso.responde('google', 'signInWithGoogle', { credential: null }));
  await pulsa(page, 'cal-conectar');
  await toast(page, 'No se ha podido conectar');
  expect((await estado(page)).cal).toEqual(antes);
});

/** Google holds its answers back from the first pass on, until told to go on. */
async function conEspera() {
  // The promise runs its function at once, so `sigue` is already the real one when it is returned.
  let sigue = () => {};
  const espera = new Promise<void>(ya => {
    sigue = ya;
  });
  // Stays false while connecting, which needs its answers; raised later, it holds back each
  // request from then on.
  let lenta = false;
  const { page } = await conCalendario(async ruta => {
    if (lenta) await espera;
    await google(ruta);
  });
  await pulsa(page, 'cal-conectar');
  await toast(page, 'Calendario conectado');
  lenta = true;
  // Listening begins before the click, or a quick request could be missed. Awaiting it afterwards
  // ensures that the pass is under way when the test goes on.
  const pedida = page.waitForRequest('**/events?*');
  await pulsa(page, 'cal-refrescar');
  await pedida;
  return { page, sigue };
}

test('an answer that comes after disconnecting brings nothing back', async () => {
  const { page, sigue } = await conEspera();
  await pulsa(page, 'cal-desconectar');
  await toast(page, 'Calendario desconectado');
  sigue();
  // The right outcome is that nothing happens, so there is no sign to wait for; this gives the
  // late answer time to show itself.
  await page.waitForTimeout(400);
  expect(await page.textContent('#toast')).toContain('Calendario desconectado');
  const { token, eventos, cals, visto } = (await estado(page)).cal;
  expect({ token, eventos, cals, visto }).toEqual({ token: null, eventos: [], cals: [], visto: '' });
});

test('a calendar switched off goes at once, and one switched on during a pass is read right after it', async () => {
  const { page, sigue } = await conEspera();
  await pulsa(page, 'cal-marcar', '[data-id="yo@x"]');
  expect(await titulos(page)).toEqual(['Luis']);
  await pulsa(page, 'cal-marcar', '[data-id="familia"]');
  sigue();
  await toast(page, 'Al día');
  // The held pass began without `familia`, so its events come with a later reading, and the toast
  // alone does not prove that they are in.
  await page.waitForFunction(() =>
    (__olva.estado as () => import('../src/estado').Documento)().cal.eventos.some(e => e.cal === 'familia'),
  );
  // The held answer still brought the meeting of `yo@x`, which must not come back.
  expect(await titulos(page)).toEqual(['Luis', 'Cena']);
});
