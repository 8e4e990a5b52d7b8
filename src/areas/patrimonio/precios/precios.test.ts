import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { ponerS, S } from '../../../cascara';
import { S_VACIO } from '../../../estado';
import { hayRegistro } from '../../../nucleo/registro';
import type { Posicion } from '../../../nucleo/tipos/dinero';
import { ponAlmacenFalso } from '../../../plataforma/almacenFalso';
import { precios, usarBase } from './cotizaciones';
import { acciones, refrescarPrecios } from './refrescar';

const pide = vi.fn<typeof fetch>();
const contesta = (cuerpo: unknown) => async () => Response.json(cuerpo);

beforeEach(() => {
  vi.useFakeTimers({ now: new Date('2026-03-02T10:00:00Z') });
  ponAlmacenFalso();
  // Screens ask for the page; here there is none.
  vi.stubGlobal('document', { querySelector: () => null, getElementById: () => null });
  vi.stubGlobal('fetch', pide.mockReset());
  usarBase('https://puente.test/');
  ponerS(S_VACIO());
  S.perfil.modulos = {};
});
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

test.each([
  ['it is slow', () => new Promise<Response>(() => {})],
  ['there is no network', () => Promise.reject(new TypeError('Failed to fetch'))],
  ['it fails', async () => new Response('{"precios":{"X":1}}', { status: 502 })],
  ['it says something else', contesta([1])],
])('an empty answer, and no incident, when %s', async (_, hace) => {
  pide.mockImplementation(hace);
  const respuesta = precios(['X']);
  await vi.advanceTimersByTimeAsync(4000);
  expect((await respuesta).size).toBe(0);
  expect(hayRegistro()).toBe(false);
});

const accion = (mas: Partial<Posicion>): Posicion => ({ id: 'p', nombre: 'Acciones', ...mas });

test('after a failure nobody asks for five minutes, save by hand; after a success, for an hour', async () => {
  S.fin.posiciones = [accion({ simbolo: 'X' })];
  S.fin.cotiz = { X: { cents: 5, cuando: '2026-01-01' } };
  // An index that answers alone says nothing of what one holds.
  pide.mockImplementation(contesta({ precios: { X: null, '^IBEX': { cents: 9 } } }));
  await refrescarPrecios();
  await refrescarPrecios();
  expect(pide).toHaveBeenCalledTimes(1);
  await refrescarPrecios({ aMano: true });
  expect(pide).toHaveBeenCalledTimes(2);
  expect(S.fin.cotiz.X).toEqual({ cents: 5, cuando: '2026-01-01' });

  pide.mockImplementation(contesta({ precios: { X: { cents: 7, moneda: 'EUR' }, Z: { cents: 1 } } }));
  vi.setSystemTime(Date.now() + 300_000);
  await refrescarPrecios();
  expect(S.fin.cotiz).toMatchObject({ X: { cents: 7, cuando: '2026-03-02', moneda: 'EUR' } });
  expect(S.fin.cotiz).not.toHaveProperty('Z');
  vi.setSystemTime(Date.now() + 59 * 60_000);
  await refrescarPrecios();
  expect(pide).toHaveBeenCalledTimes(3);
});

test('a symbol typed while theirs are looked up stays, in the document that is there by then', async () => {
  S.fin.posiciones = ['A', 'B', 'C'].map(isin => accion({ id: isin, isin }));
  pide.mockImplementationOnce(async () => {
    const otro = structuredClone(S);
    otro.fin.posiciones[0]!.simbolo = 'MIO';
    ponerS(otro);
    return Response.json({
      isins: { A: { simbolo: 'SUYO' }, B: { simbolo: 'B.MC', mercado: 'Madrid' }, C: null },
    });
  });
  pide.mockImplementation(contesta({}));
  await acciones['buscar-simbolos']();
  expect(S.fin.posiciones.map(({ simbolo, mercado }) => [simbolo, mercado])).toEqual([
    ['MIO', undefined],
    ['B.MC', 'Madrid'],
    [undefined, undefined],
  ]);
});
