import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { CONFIG_NUBE, NubeFalsa } from '../../../pruebas/nubeFalsa';
import { ponAlmacenFalso } from '../../plataforma/almacenFalso';
import { ponMovilFalso, quitaMovilFalso } from '../../plataforma/movilFalso';
import {
  borrarUsuario,
  completarLoginWeb,
  disponible,
  entrar,
  salir,
  sesionCaida,
  tokenActual,
  usarConfig,
} from './sesion';

let nube: NubeFalsa;
let pagina: URL;
/** The page that the browser shows. Leaving for Google ends in the address that it sends one back to. */
function situa(url: string) {
  pagina = new URL(url);
  vi.stubGlobal('location', Object.assign(pagina, { assign: (a: string) => situa(nube.volver(new URL(a))) }));
}
beforeEach(() => {
  vi.useFakeTimers({ toFake: ['Date'] });
  nube = new NubeFalsa();
  nube.entra = 'ana';
  vi.stubGlobal('sessionStorage', ponAlmacenFalso());
  vi.stubGlobal('requestAnimationFrame', () => 0);
  vi.stubGlobal('fetch', nube.fetch);
  vi.stubGlobal('history', { replaceState: (_: unknown, __: string, url: string) => situa(url) });
  situa('https://olva.example/app/?x=1');
  usarConfig(CONFIG_NUBE);
});
afterEach(async () => {
  quitaMovilFalso();
  await salir();
  vi.unstubAllGlobals();
  vi.useRealTimers();
});

test('the browser signs in, keeps its session over a reload and renews it a minute early', async () => {
  expect(await completarLoginWeb()).toBeNull();
  void entrar();
  expect(await completarLoginWeb()).toMatchObject({ uid: 'ana', email: 'ana@x.es' });
  expect(pagina.href).toBe('https://olva.example/app/');
  const renovados = () => nube.pedidos.filter(({ ruta }) => ruta.endsWith('token')).length;
  expect(await tokenActual()).toBe('de:ana');
  vi.advanceTimersByTime(3_539_000);
  await tokenActual();
  expect(renovados()).toBe(0);
  vi.advanceTimersByTime(1000);
  await tokenActual();
  expect(renovados()).toBe(1);

  vi.advanceTimersByTime(3_600_000);
  nube.caducados.add('ana');
  await expect(tokenActual()).rejects.toThrow('La sesión del navegador ha caducado: vuelve a entrar');
  expect(sesionCaida()).toBe(true);
  void entrar();
  await completarLoginWeb();
  await tokenActual();
  expect(sesionCaida()).toBe(false);
  await borrarUsuario();
  expect(nube.personas).toEqual({});
});

test('a sign-in that did not begin here is refused, and its token leaves the address', async () => {
  void entrar();
  sessionStorage.clear();
  await expect(completarLoginWeb()).rejects.toThrow('El login no es de esta página');
  expect(pagina.hash).toBe('');
  nube.entra = '';
  void entrar();
  await expect(completarLoginWeb()).rejects.toThrow('El login se ha cancelado');
  await expect(tokenActual()).rejects.toThrow('Sin sesión');
});

test('on the phone its own facility signs in, and backing out is no failure of the app', async () => {
  const movil = ponMovilFalso();
  usarConfig({ projectId: 'x' });
  expect(disponible()).toEqual({ ok: true });
  movil.responde('google', 'signInWithGoogle', {
    user: { uid: 'luis', email: null, displayName: 'Luis' },
  });
  expect(await entrar()).toEqual({ uid: 'luis', email: '', nombre: 'Luis', foto: '' });
  movil.responde('google', 'signInWithGoogle', { user: null });
  await expect(entrar()).rejects.toThrow('El login se ha cancelado');
  await borrarUsuario();
  await expect(tokenActual()).rejects.toThrow('Sin sesión');
  // Google wanted a fresh sign-in, and the facility keeps that to itself.
  movil.responde('google', 'getIdToken', { token: 'sigue' });
  await expect(borrarUsuario()).rejects.toThrow('Firebase pide entrar otra vez');
  movil.quitaMetodo('google', 'deleteUser');
  await borrarUsuario();
  movil.quita('google');
  expect(disponible()).toMatchObject({ ok: false, motivo: expect.stringContaining('clave web') });
});
