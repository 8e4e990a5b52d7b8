import { gzipSync } from 'node:zlib';
import { type App, lista } from './app';

/** What a browser fetches before Today is on the screen of a known household, in KB, as servers send it. */
export async function pesoDelInicio(app: App, documento: string): Promise<number> {
  const { page } = await app.abre({ guardado: { 'olva-v1': documento }, serviceWorkers: 'block' });
  await lista(page);
  await page.waitForTimeout(1000);
  // The first start of a week plans it, with every area there.
  await page.reload();
  await lista(page);
  const rutas = await page.evaluate(() => {
    const pintado = performance.getEntriesByName('olva:pintado')[0]?.startTime ?? 0;
    const antes = performance.getEntriesByType('resource').filter(uno => uno.startTime < pintado);
    return [location.href, ...antes.map(uno => uno.name)];
  });
  await page.context().close();
  const pesos = rutas.map(async ruta => {
    const datos = Buffer.from(await (await fetch(ruta)).arrayBuffer());
    return /\.(woff2|png|webp)$/.test(ruta) ? datos.length : gzipSync(datos).length;
  });
  return (await Promise.all(pesos)).reduce((suma, uno) => suma + uno, 0) / 1024;
}
