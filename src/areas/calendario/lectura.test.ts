import { createServer, type IncomingMessage, type Server } from 'node:http';
import type { AddressInfo } from 'node:net';
import { afterAll, afterEach, beforeAll, beforeEach, expect, it, vi } from 'vitest';
import { vecinos } from '../../cascara';
import type { Cal } from '../../nucleo/tipos/casa';
import { ponMovilFalso, quitaMovilFalso } from '../../plataforma/movilFalso';
import { listarCalendarios, sincronizar } from './lectura';
import { conectar, renovar } from './permiso';
import { usarBase, usarTiempo } from './red';

const HOY = '2026-03-02';
type Contesta = (peticion: IncomingMessage, busca: URLSearchParams) => object | number | null;

/** Google and the bridge, on this machine. A number is a status, null no answer at all. */
let servidor: Server;
let contesta: Contesta;
let pedidas: string[];
/** A busy machine may take its time to answer; only silence is not waited for. */
const CALLA: Contesta = () => null;
function responde(dice: Contesta) {
  contesta = dice;
  usarTiempo(dice === CALLA ? 200 : 0);
}
beforeAll(async () => {
  servidor = createServer((peticion, respuesta) => {
    const [ruta = '', busca] = (peticion.url ?? '').split('?');
    pedidas.push(decodeURIComponent(ruta));
    const dice = contesta(peticion, new URLSearchParams(busca));
    if (dice === null) return;
    respuesta.statusCode = typeof dice === 'number' ? dice : 200;
    respuesta.end(JSON.stringify(dice));
  }).listen(0, '127.0.0.1');
  await new Promise(listo => servidor.once('listening', listo));
  const aqui = `http://127.0.0.1:${(servidor.address() as AddressInfo).port}`;
  usarBase(`${aqui}/`, aqui);
});
afterAll(() => {
  servidor.closeAllConnections();
  servidor.close();
});
beforeEach(() => {
  pedidas = [];
  usarTiempo(0);
  ponMovilFalso();
  Object.assign(vecinos, { haySesion: () => true, tokenActual: async () => 'identidad' });
  vi.spyOn(console, 'error').mockReturnValue();
});
afterEach(() => {
  quitaMovilFalso();
  for (const servicio of ['haySesion', 'tokenActual'] as const) delete vecinos[servicio];
  vi.restoreAllMocks();
});

const cal = (campos: Partial<Cal> = {}): Cal => ({
  token: { accessToken: 'vivo', expira: Date.now() + 60_000, largo: false },
  cals: ['a@b', 'caido', 'ido'],
  eventos: [],
  cumples: [],
  visto: '',
  vistoCumples: '',
  ignora: {},
  opciones: { avisos: true, fuera: true, casa: true },
  ...campos,
});
const dia = (id: string, date = HOY) => ({ id, summary: id, start: { date } });
const deQuien = ({ url = '' }: IncomingMessage) => decodeURIComponent(url.split('/')[2] ?? '');

it('reads what answers, and tells what is gone from what failed', async () => {
  contesta = (peticion, busca) => {
    expect(peticion.headers.authorization).toBe('Bearer vivo');
    expect(busca.get('timeMin')).toBe('2026-03-01T00:00:00Z');
    const estado = { caido: 503, ido: 404 }[deQuien(peticion)];
    return estado ?? { items: [dia('ayer', '2026-03-01'), dia('hoy')] };
  };
  expect(await sincronizar(cal(), { hoy: HOY })).toMatchObject({
    estado: 'ok',
    eventos: [{ id: 'g:hoy', cal: 'a@b' }],
    leidos: ['a@b', 'ido'],
    fallos: ['caido', 'ido'],
    cumples: [{ id: 'g:hoy' }],
    leidosLargo: ['a@b', 'ido'],
  });
  // The only one, gone, takes its events along.
  expect(await sincronizar(cal({ cals: ['ido'] }), { hoy: HOY })).toMatchObject({
    estado: 'ok',
    eventos: [],
    leidos: ['ido'],
  });
});

it.each<[string, Contesta, object]>([
  ['a refused permission stops all', p => (deQuien(p) === 'caido' ? 403 : {}), { estado: 'caducado' }],
  ['silence everywhere is no empty calendar', CALLA, { estado: 'fallo', token: { accessToken: 'vivo' } }],
  [
    'a year that fails leaves the days to come',
    (_, busca) => (busca.get('timeMax')! > '2026-05' ? 500 : {}),
    { estado: 'ok', eventos: [], cumples: null },
  ],
])('%s', async (_, dice, resultado) => {
  responde(dice);
  expect(await sincronizar(cal(), { hoy: HOY })).toMatchObject(resultado);
});

it('stops at six pages', async () => {
  contesta = () => ({ items: [dia(`${pedidas.length}`)], nextPageToken: 'otra' });
  const pasada = await sincronizar(cal({ cals: ['a@b'] }), { hoy: HOY });
  expect(pasada.estado === 'ok' && pasada.eventos).toHaveLength(6);
});

it.each([
  ['after a good pass', {}, false, 'al-dia'],
  ['after a failure', { fallo: 'red' as const }, false, 'ok'],
  ['when asked for', {}, true, 'ok'],
  ['without calendars', { cals: [] }, true, 'apagado'],
])('half an hour of rest: %s', async (_, campos, forzar, estado) => {
  contesta = () => ({});
  const visto = new Date(Date.now() - 600_000).toISOString();
  expect((await sincronizar(cal({ visto, ...campos }), { forzar })).estado).toBe(estado);
  if (estado !== 'ok') expect(pedidas).toEqual([]);
});

it('renews a permission that ran out, where there is a bridge', async () => {
  const muerto = cal({ token: { accessToken: 'muerto', expira: 0, largo: true } });
  contesta = ({ url }) => (url?.startsWith('/google/') ? { ok: true, access: 'nuevo', expira: 3600 } : {});
  const pasada = await sincronizar(muerto);
  expect(pasada).toMatchObject({ estado: 'ok', token: { accessToken: 'nuevo', largo: true } });
  const vive = (await renovar())!.expira - Date.now();
  expect(Math.round(vive / 1000)).toBe(3300);

  contesta = () => 501;
  expect((await sincronizar(muerto)).estado).toBe('caducado');
  responde(CALLA);
  expect((await sincronizar(muerto)).estado).toBe('fallo');
  // Nobody is signed in: there is nothing to renew, and no failure either.
  vecinos.haySesion = () => false;
  expect(await renovar()).toBeNull();
});

it('connects for an hour, or for good when the bridge keeps the permission', async () => {
  contesta = () => ({ ok: true });
  expect(await conectar()).toMatchObject({ accessToken: 'permiso', largo: true });
  responde(CALLA);
  expect(await conectar()).toMatchObject({ accessToken: 'permiso', largo: false });
  ponMovilFalso().responde('google', 'signInWithGoogle', { credential: null });
  await expect(conectar()).rejects.toThrow('Google no ha dado permiso');
});

it('names the calendars as their owner does', async () => {
  contesta = () => ({
    items: [{ id: 'a', summary: 'A', summaryOverride: 'Mío', primary: true }, { id: 'b' }],
  });
  expect(await listarCalendarios('vivo')).toMatchObject([
    { id: 'a', nombre: 'Mío', principal: true },
    { id: 'b', nombre: 'b', principal: false },
  ]);
});
