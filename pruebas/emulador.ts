// Google's own Firestore, as its emulator plays it, with the access rules of `docs/firestore.rules`. It is started where
// there are Java and the emulator: the setting EMULADOR_FIRESTORE names its jar, else it is looked for in the Google Cloud CLI.

import { spawn, spawnSync } from 'node:child_process';
import { existsSync } from 'node:fs';
import { createServer } from 'node:net';
import { homedir } from 'node:os';
import { CONFIG_NUBE } from './nubeFalsa';

const EN_CLI = 'platform/cloud-firestore-emulator/cloud-firestore-emulator.jar';

/** Its jar, if it can be started here. */
export function buscaEmulador(): string | undefined {
  const cli = ['/usr/lib', '/usr/share', '/opt', homedir()].map(
    donde => `${donde}/google-cloud-sdk/${EN_CLI}`,
  );
  const jar = [process.env.EMULADOR_FIRESTORE ?? '', ...cli].find(ruta => ruta && existsSync(ruta));
  return jar && spawnSync('java', ['-version']).status === 0 ? jar : undefined;
}

const puertoLibre = () =>
  new Promise<number>(ya => {
    const servidor = createServer().listen(0, '127.0.0.1', () => {
      const { port } = servidor.address() as { port: number };
      servidor.close(() => ya(port));
    });
  });

const base64 = (dato: object) => Buffer.from(JSON.stringify(dato)).toString('base64url');
/** It takes tokens that nobody has signed. */
const permisoDe = (uid: string) =>
  `Bearer ${base64({ alg: 'none' })}.${base64({ sub: uid, user_id: uid, aud: CONFIG_NUBE.projectId })}.`;

/** Alone among Google's services it wants a time in the address in two parts. */
function conHora(pregunta: URLSearchParams) {
  const hora = 'currentDocument.updateTime';
  const dicha = pregunta.get(hora);
  if (!dicha) return;
  pregunta.delete(hora);
  pregunta.set(`${hora}.seconds`, String(Math.floor(Date.parse(dicha) / 1000)));
  const [, fraccion = ''] = /\.(\d+)Z$/.exec(dicha) ?? [];
  pregunta.set(`${hora}.nanos`, String(Number(fraccion.padEnd(9, '0'))));
}

/** The true one: tests put this cloud in its place. */
const pide = globalThis.fetch;

export async function levantaEmulador(jar: string) {
  const raiz = `http://127.0.0.1:${await puertoLibre()}`;
  const { hostname, port } = new URL(raiz);
  const clase = 'com.google.cloud.datastore.emulator.firestore.CloudFirestore';
  const donde = [`--host=${hostname}`, `--port=${port}`, '--rules=docs/firestore.rules'];
  const proceso = spawn('java', ['-Duser.language=en', '-cp', jar, clase, ...donde], { stdio: 'ignore' });
  while (!(await pide(raiz).catch(() => null))) {
    if (proceso.exitCode !== null) throw new Error('El emulador no arranca');
    await new Promise(ya => setTimeout(ya, 100));
  }

  const pedidos: { metodo: string; estado: number }[] = [];
  return {
    pedidos,
    /** In the place of the global one: "de:ana" is Ana's token, as in the pretend cloud. */
    fetch: async (url: string | URL | Request, opciones: RequestInit = {}): Promise<Response> => {
      const { pathname, searchParams } = new URL(String(url));
      conHora(searchParams);
      const headers = new Headers(opciones.headers);
      headers.set('authorization', permisoDe(headers.get('authorization')?.replace('Bearer de:', '') ?? ''));
      const respuesta = await pide(`${raiz}${pathname}?${searchParams}`, { ...opciones, headers });
      pedidos.push({ metodo: opciones.method ?? 'GET', estado: respuesta.status });
      return respuesta;
    },
    cierra: () => proceso.kill(),
  };
}
