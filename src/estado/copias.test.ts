import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { registro } from '../nucleo/registro';
import { type AlmacenFalso, ponAlmacenFalso } from '../plataforma/almacenFalso';
import { ponMovilFalso, quitaMovilFalso } from '../plataforma/movilFalso';
import { copiaDiaria, hacerCopia, leerCopia, listarCopias } from './copias';
import { type Documento, S_VACIO } from './documento';

const HORA = 3_600_000;
let almacen: AlmacenFalso;
let S: Documento;
beforeEach(() => {
  vi.useFakeTimers({ now: Date.parse('2026-03-05T08:30:12.345Z'), toFake: ['Date'] });
  vi.spyOn(console, 'error').mockImplementation(() => {});
  almacen = ponAlmacenFalso();
  S = S_VACIO();
});
afterEach(() => {
  quitaMovilFalso();
  vi.useRealTimers();
  vi.restoreAllMocks();
});

async function copias(n: number) {
  for (let i = 0; i < n; i++) {
    await hacerCopia(S);
    vi.setSystemTime(Date.now() + 24 * HORA);
  }
  return listarCopias();
}

test('the phone keeps the seven newest files', async () => {
  const movil = ponMovilFalso();
  S.vistoCambios = 'la copia';
  S.cal.token = { accessToken: 'de este móvil', expira: 1, largo: false };
  const lista = await copias(8);
  expect(lista).toHaveLength(7);
  expect(lista.at(-1)).toEqual({ id: 'olva-2026-03-06T08-30-12-345Z.json', cuando: '2026-03-06 08:30' });
  expect([...movil.ficheros.keys()].every(f => f.startsWith('DATA/copias/olva-'))).toBe(true);
  expect(await leerCopia(lista[0]!.id)).toEqual({ ...S, cal: { ...S.cal, token: null } });
  expect(await leerCopia('otra.json')).toBeNull();
  expect(registro().map(i => i.donde)).toEqual(['copia:leer']);
});

test('a copy that the phone cannot write is told', async () => {
  ponMovilFalso().falla('archivos', 'writeFile', 'sin sitio');
  expect(await copiaDiaria(S)).toBe(false);
  expect(S.copias.ultima).toBe('');
});

test('a phone that never answers ends the wait', async () => {
  vi.useFakeTimers();
  ponMovilFalso()
    .tarda('archivos', 'writeFile', Number.POSITIVE_INFINITY)
    .tarda('archivos', 'readdir', Number.POSITIVE_INFINITY);
  const esperan = Promise.all([hacerCopia(S), listarCopias()]);
  await vi.advanceTimersByTimeAsync(10_000);
  expect(await esperan).toEqual([null, []]);
});

test('while a damaged document is kept aside, new copies push out no old ones', async () => {
  const viejas = await copias(3);
  almacen.setItem('olva-v1-ilegible', '{"despensa":{"arr');
  expect((await copias(2)).slice(1)).toEqual(viejas.slice(1));
});

test('the browser keeps three, or one of a large document', async () => {
  expect((await copias(4)).map(c => c.cuando.slice(0, 10))).toEqual([
    '2026-03-08',
    '2026-03-07',
    '2026-03-06',
  ]);
  const largo = JSON.stringify(S).length;
  S.vistoCambios = 'x'.repeat(1_500_000 - largo);
  expect(await copias(1)).toHaveLength(3);
  S.vistoCambios += 'x';
  expect(await copias(1)).toHaveLength(1);
});

test('when three do not fit, the newest two or one do', async () => {
  await copias(1);
  const una = almacen.getItem('olva-copias')!.length;
  almacen.tope = una * 2 + 1000;
  expect((await copias(2)).map(c => c.cuando.slice(8, 10))).toEqual(['07', '06']);
  almacen.tope = una + 1000;
  expect((await copias(1)).map(c => c.cuando.slice(8, 10))).toEqual(['08']);
  almacen.tope = 1000;
  expect(await hacerCopia(S)).toBeNull();
  expect(await listarCopias()).toHaveLength(1);
});

test('the daily copy waits for 20 hours and marks the document that is live by then', async () => {
  // A clock that ran ahead once does not hold it back.
  S.copias.ultima = '2026-03-30T08:30:12.345Z';
  expect(await copiaDiaria(S)).toBe(true);
  vi.setSystemTime(Date.now() + 19 * HORA);
  expect(await copiaDiaria(S)).toBe(false);
  vi.setSystemTime(Date.now() + 2 * HORA);
  const restaurado = S_VACIO();
  restaurado.vistoCambios = 'restaurado';
  expect(await copiaDiaria(S, () => restaurado)).toBe(true);
  expect(JSON.parse(almacen.getItem('olva-v1')!)).toMatchObject({
    vistoCambios: 'restaurado',
    copias: { ultima: '2026-03-06T05:30:12.345Z' },
  });
});
