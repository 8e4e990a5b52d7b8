// Keeps the browser app working without a network. It runs apart from the page and shares only the cache
// with it. The build puts the two constants in front of it: every file it put out, and a name made of them.

declare const CACHE: string;
declare const ASSETS: readonly (readonly [fichero: string, sha256: string])[];

interface Vida extends Event {
  waitUntil(trabajo: Promise<unknown>): void;
}
interface Peticion extends Vida {
  request: Request;
  respondWith(respuesta: Promise<Response>): void;
}
const yo = self as unknown as {
  registration: { scope: string };
  skipWaiting(): Promise<void>;
  addEventListener(suceso: 'install' | 'activate', al: (e: Vida) => void): void;
  addEventListener(suceso: 'fetch', al: (e: Peticion) => void): void;
};

/**
 * All or nothing: when one file fails, the worker before this one stays. A host may add to the page, so that one is told
 * by the scripts that it names.
 */
async function llenar() {
  const pagina = await fetch('./', { cache: 'no-cache' });
  const texto = await pagina.clone().text();
  const estan = ASSETS.every(([fichero]) => !/^assets\/index-/.test(fichero) || texto.includes(fichero));
  if (!pagina.ok || !estan) throw new Error('the page is of another version');
  const cache = await caches.open(CACHE);
  await cache.addAll(
    ASSETS.map(
      ([fichero, sha256]) => new Request(fichero, { cache: 'no-cache', integrity: `sha256-${sha256}` }),
    ),
  );
  await cache.put('./', pagina);
  await yo.skipWaiting();
}

async function vaciarViejos() {
  for (const nombre of await caches.keys())
    if (nombre !== CACHE && nombre.startsWith('olva-')) await caches.delete(nombre);
}

async function guardar(peticion: Request, respuesta: Response) {
  try {
    await (await caches.open(CACHE)).put(peticion, respuesta);
  } catch {
    // No room for it: the network has it.
  }
}

async function atender(e: Peticion): Promise<Response> {
  const peticion = e.request;
  // One page serves every address of the app, whatever follows the question mark. A file is the same file
  // whoever asks: servers that answer "Vary: Origin" would hide the modules from the page.
  const guardada = await caches.match(peticion, {
    ignoreSearch: peticion.mode === 'navigate',
    ignoreVary: true,
  });
  if (guardada) return guardada;
  try {
    const respuesta = await fetch(peticion);
    // A failure that is kept would be served for ever. A part of a file is no file.
    if (respuesta.status === 200) e.waitUntil(guardar(peticion, respuesta.clone()));
    return respuesta;
  } catch (error) {
    const pagina = await caches.match('./');
    if (!pagina) throw error;
    return pagina;
  }
}

yo.addEventListener('install', e => e.waitUntil(llenar()));
yo.addEventListener('activate', e => e.waitUntil(vaciarViejos()));
yo.addEventListener('fetch', e => {
  const { method, url } = e.request;
  // Outside the app's folder lives the bridge service: its answers must never be kept.
  if (method === 'GET' && url.startsWith(yo.registration.scope)) e.respondWith(atender(e));
});
