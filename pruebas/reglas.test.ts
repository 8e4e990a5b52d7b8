// Who may read and write what in the cloud, asked by the app's own requests. The pretend cloud of the other tests and the
// database of Google have to answer alike.

import { afterAll, afterEach, beforeAll, expect, test, vi } from 'vitest';
import { type Documentos, documentosDe } from '../src/areas/cuenta/firestore';
import { usarConfig } from '../src/areas/cuenta/sesion';
import { buscaEmulador, levantaEmulador } from './emulador';
import { CONFIG_NUBE, NubeFalsa } from './nubeFalsa';
import { HOY, Telefono } from './telefono';

const EMULADOR = buscaEmulador();
if (!EMULADOR) console.info('Sin el emulador de Firestore, las reglas de acceso quedan sin probar.');

let google: Awaited<ReturnType<typeof levantaEmulador>>;
beforeAll(async () => {
  usarConfig(CONFIG_NUBE);
  if (EMULADOR) google = await levantaEmulador(EMULADOR);
});
afterAll(() => google?.cierra());
afterEach(() => vi.unstubAllGlobals());

const HACE: Record<string, (nube: Documentos, ruta: string) => Promise<unknown>> = {
  lee: ({ leerDoc }, ruta) => leerDoc(ruta),
  lista: ({ pedir }, ruta) => pedir(ruta),
  borra: ({ borrarDoc }, ruta) => borrarDoc(ruta),
  escribe: ({ escribirDoc }, ruta) => escribirDoc(ruta, { km: 1e21, nada: null, vacia: [], vacio: {} }),
  estrena: ({ escribirDoc }, ruta) => escribirDoc(ruta, { nombre: 'x' }, null),
  cambia: async ({ leerDoc, escribirDoc }, ruta) => escribirDoc(ruta, { nombre: 'y' }, await leerDoc(ruta)),
  llegaTarde: ({ escribirDoc }, ruta) =>
    escribirDoc(ruta, { nombre: 'z' }, { version: '2026-01-01T00:00:00.000001Z' }),
  desborda: ({ escribirDoc }, ruta) => escribirDoc(ruta, { diario: Array(2).fill('x'.repeat(2 ** 19)) }),
};

/** One after the other: who does what, and how it ends. */
const PASOS = [
  ['ana', 'lee', 'usuarios/ana', 'no hay'],
  ['ana', 'estrena', 'usuarios/ana', 'bien'],
  ['luis', 'lee', 'usuarios/ana', 'Prohibido'],
  ['luis', 'escribe', 'usuarios/ana', 'Prohibido'],
  ['luis', 'borra', 'usuarios/ana', 'Prohibido'],
  ['ana', 'lista', 'usuarios', 'Prohibido'],

  ['ana', 'estrena', 'usuarios/ana', 'YaNoVale'],
  ['ana', 'llegaTarde', 'usuarios/ana', 'YaNoVale'],
  ['ana', 'cambia', 'usuarios/ana', 'bien'],
  ['ana', 'escribe', 'usuarios/ana', 'bien'],
  ['ana', 'desborda', 'usuarios/ana', 'Error'],
  ['ana', 'borra', 'usuarios/ana', 'bien'],
  ['ana', 'llegaTarde', 'usuarios/ana', 'YaNoVale'],

  ['ana', 'lee', 'hogares/CASA22', 'Prohibido'],
  ['ana', 'escribe', 'hogares/CASA22/miembros/ana', 'Prohibido'],
  ['ana', 'escribe', 'hogares/CASA22', 'bien'],
  ['ana', 'escribe', 'hogares/CASA22/miembros/ana', 'bien'],
  ['ana', 'lee', 'hogares/CASA22', 'bien'],

  ['luis', 'lista', 'hogares', 'Prohibido'],
  ['luis', 'lee', 'hogares/CASA22', 'Prohibido'],
  ['luis', 'escribe', 'hogares/CASA22', 'Prohibido'],
  ['luis', 'lista', 'hogares/CASA22/miembros', 'Prohibido'],
  ['luis', 'escribe', 'hogares/CASA22/miembros/eva', 'Prohibido'],
  ['luis', 'escribe', 'hogares/CASA22/miembros/luis', 'bien'],
  ['luis', 'lista', 'hogares/CASA22/miembros', 'bien'],
  ['luis', 'cambia', 'hogares/CASA22', 'bien'],
  ['luis', 'escribe', 'hogares/CASA22/miembros/ana', 'Prohibido'],
  ['luis', 'borra', 'hogares/CASA22/miembros/ana', 'Prohibido'],
  ['luis', 'borra', 'hogares/CASA22', 'Prohibido'],
  ['luis', 'borra', 'hogares/CASA22/miembros/luis', 'bien'],
  ['luis', 'lee', 'hogares/CASA22', 'Prohibido'],
] as const;
async function recorre() {
  const salen: string[][] = [];
  for (const [uid, que, ruta] of PASOS) {
    const sale = await HACE[que]!(
      documentosDe(async () => `de:${uid}`),
      ruta,
    ).then(
      dado => (dado === null ? 'no hay' : 'bien'),
      (error: Error) => error.constructor.name,
    );
    salen.push([uid, que, ruta, sale]);
  }
  return salen;
}

test('the pretend cloud lets in whom the rules do', async () => {
  vi.stubGlobal('fetch', new NubeFalsa().fetch);
  expect(await recorre()).toEqual(PASOS);
});

test.skipIf(!EMULADOR)('so does the database of Google, where two phones at once lose nothing', async () => {
  vi.stubGlobal('fetch', google.fetch);
  expect(await recorre()).toEqual(PASOS);

  await documentosDe(async () => 'de:luis').escribirDoc('hogares/CASA22/miembros/luis', { nombre: 'luis' });
  const [ana, luis] = [new Telefono('ana', google), new Telefono('luis', google)];
  const linea = (p: string) => ({ p, nombre: p, cant: 1, u: 'ud', hecho: false });
  ana.S.compra = [linea('pan'), linea('leche')];
  for (const uno of [ana, luis]) await uno.pasa();
  ana.S.plan[HOY] = { cena: { r: 'pizza', rac: 2.5 } };
  ana.S.compra = [...ana.S.compra, linea('ajo')];
  luis.S.plan[HOY] = { comida: { r: 'lentejas', mas: [] } };
  luis.S.compra = luis.S.compra.filter(({ p }) => p !== 'pan');
  await Promise.all([ana.pasa(), luis.pasa()]);
  for (const uno of [ana, luis]) await uno.pasa();
  for (const { S } of [ana, luis]) {
    expect(S.plan[HOY]).toMatchObject({ cena: { r: 'pizza', rac: 2.5 }, comida: { r: 'lentejas' } });
    expect(S.compra.map(({ p }) => p).sort()).toEqual(['ajo', 'leche']);
  }
  const antes = google.pedidos.length;
  for (const uno of [ana, luis]) await uno.pasa();
  expect(google.pedidos.slice(antes).filter(({ metodo }) => metodo !== 'GET')).toEqual([]);
});
