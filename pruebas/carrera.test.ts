/*
 * Follows one runner through the running tab in a single test: a race time turned into paces and a
 * plan, GPX files brought in as runs, and the guide that counts a session down. The steps share
 * one page and build on each other, so their order matters. The network is cut once the tab is
 * open, so everything after that has to be worked out on the device.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { type App, levanta, lista } from './app';
import { CONOCIDA, estado, guardada, toast } from './pagina';

let app: App;
beforeAll(async () => {
  app = await levanta();
});
afterAll(() => app.cierra());

/** Two kilometres in ten minutes, a point every five seconds. */
const gpx = `<gpx><trk><name>Por el río</name><type>running</type><trkseg>${Array.from(
  { length: 121 },
  (_, i) =>
    `<trkpt lat="${40 + i * 0.00015}" lon="-3"><time>${new Date(Date.UTC(2026, 2, 1, 9, 0, i * 5)).toISOString()}</time></trkpt>`,
).join('')}</trkseg></trk></gpx>`;

test('a race time gives paces and a plan, a file is one run, and the guide follows the clock, all without network', async () => {
  const { page, quejas } = await app.abre({
    guardado: guardada({ ...CONOCIDA, perfil: { modulos: { deporte: true } } }),
    antes: page => page.clock.install({ time: new Date('2026-03-02T10:00+01:00') }),
  });
  await lista(page);
  await page.evaluate(() => (__olva.abrirPantalla as (id: string) => void)('mod-cuerpo'));
  await page.click('#cuerpo-tabs [data-t="correr"]');
  await page.context().setOffline(true);

  await page.click('[data-accion="dep-carrera-ajustes"]');
  await page.selectOption('#dep-marca-m', '10000');
  await page.fill('#dep-marca-min', '50');
  await page.click('[data-accion="dep-carrera-guardar"]');
  await toast(page, 'Plan montado');
  const pantalla = page.locator('#mod-cuerpo');
  for (const texto of ['VDOT 40', '5:14-5:03', '15 km · 95 min'])
    await pantalla.getByText(texto, { exact: true }).waitFor();

  const fichero = { name: '12345678901.gpx', mimeType: '', buffer: Buffer.from(gpx) };
  // The same file goes in twice; the second time it must be recognised and leave a single run.
  for (const dicho of ['Traída: 2 km en 10 min, 2 parciales', 'Esa salida ya estaba: nada duplicado']) {
    await page.setInputFiles('#sal-fichero', fichero);
    await page.click('[data-accion="traer-salida"]');
    await toast(page, dicho);
  }
  expect((await estado(page)).deporte?.strava?.sesiones).toMatchObject([{ nombre: 'Por el río', km: 2.002 }]);

  // One latitude for every point gives ten minutes with no distance. Moving the hour from 09 to 07
  // makes it another run, or it would count as the one already there.
  const enCinta = gpx.replace(/lat="[^"]*"/g, 'lat="40"').replaceAll('T09', 'T07');
  // Cutting 20 characters breaks the closing tags, so the file cannot be parsed; it must be
  // counted as such without stopping the good one beside it.
  const cortado = { ...fichero, buffer: Buffer.from(gpx.slice(0, -20)) };
  await page.setInputFiles('#sal-fichero', [{ ...fichero, buffer: Buffer.from(enCinta) }, cortado]);
  await page.click('[data-accion="traer-salida"]');
  await toast(page, 'Traída: 0 km en 10 min, 0 parciales · 1 sin entender');
  await page.click('[data-accion="dep-ver-salida"] >> nth=1');
  await page.locator('#hoja >> text=Viene del fichero').waitFor();
  expect(await page.locator('#hoja').innerText()).not.toContain('sin el fichero');
  await page.keyboard.press('Escape');

  await page.click('[data-accion="dep-guia"]');
  await page.click('#guia-btn');
  await page.clock.fastForward(20 * 60_000);
  // Twenty minutes in, 14 or 15 should remain. The pattern leaves the seconds open because the
  // clock keeps running between the click and the reading.
  await expect.poll(() => page.locator('#guia-queda').textContent()).toMatch(/^1[45]:/);
  expect(quejas).toEqual([]);
});
