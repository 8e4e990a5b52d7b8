import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { type MovilFalso, ponMovilFalso, quitaMovilFalso } from '../../plataforma/movilFalso';
import { callar, disponible, escuchar, hablar, parar, pedirPermiso } from './servicios';

let movil: MovilFalso;
beforeEach(() => {
  vi.useFakeTimers();
  movil = ponMovilFalso();
});
afterEach(async () => {
  await vi.runAllTimersAsync();
  quitaMovilFalso();
  vi.useRealTimers();
});

test.each<[string, () => unknown, object]>([
  ['the browser', quitaMovilFalso, { dictado: false, motivo: 'el dictado solo funciona dentro de la app' }],
  [
    'an app without the plugin',
    () => movil.quita('dictado'),
    { dictado: false, hablar: true, motivo: 'esta versión de la app todavía no trae el dictado' },
  ],
  [
    'a plugin that never answers',
    () => movil.tarda('dictado', 'disponible', Number.POSITIVE_INFINITY),
    { dictado: false, motivo: 'el micrófono no contesta' },
  ],
  ['a phone that has it all', () => {}, { dictado: true, permiso: true, hablar: true, motivo: '' }],
])('%s says what it can do', async (_, prepara, dice) => {
  prepara();
  const posible = disponible();
  await vi.runAllTimersAsync();
  expect(await posible).toMatchObject(dice);
});

test('a permission that nobody answers is none', async () => {
  movil.tarda('dictado', 'pedirPermiso', Number.POSITIVE_INFINITY);
  const permiso = pedirPermiso();
  await vi.advanceTimersByTimeAsync(59_000);
  movil.responde('dictado', 'pedirPermiso', { permiso: true });
  await vi.advanceTimersByTimeAsync(2000);
  expect(await permiso).toBe(false);
});

test('one listens at a time, and what comes late is nobody’s', async () => {
  const oidos = [1, 2].map(() => ({ oye: vi.fn(), final: vi.fn(), falla: vi.fn(), corta: vi.fn() }));
  for (const { oye, final, falla, corta } of oidos)
    expect(await escuchar(oye, final, falla, corta)).toBe(true);
  const [primero, segundo] = oidos as [(typeof oidos)[0], (typeof oidos)[0]];
  expect(primero.corta).toHaveBeenCalledOnce();
  movil.emite('dictado', 'parcial', { texto: 'qué ce' });
  movil.emite('dictado', 'final', { texto: 'qué ceno' });
  movil.emite('dictado', 'fallo', {});
  expect(segundo.oye.mock.calls).toEqual([['qué ce']]);
  expect(segundo.final.mock.calls).toEqual([['qué ceno']]);
  await parar();
  for (const callado of [primero.oye, primero.final, segundo.falla, segundo.corta])
    expect(callado).not.toHaveBeenCalled();
});

test('a listening that is stopped while the last one still ends never begins', async () => {
  movil.tarda('dictado', 'parar', 500);
  const escucha = escuchar(vi.fn(), vi.fn(), vi.fn());
  void parar();
  await vi.advanceTimersByTimeAsync(1000);
  expect(await escucha).toBe(false);
  expect(movil.llamado('dictado', 'escuchar')).toEqual([]);
});

test('a recogniser that cannot start says why', async () => {
  movil.falla('dictado', 'escuchar', 'el micrófono está ocupado');
  const falla = vi.fn();
  expect(await escuchar(vi.fn(), vi.fn(), falla)).toBe(false);
  expect(falla.mock.calls).toEqual([['el micrófono está ocupado']]);
});

test('only a reading that nobody stopped has ended by itself, and what the app says closes the microphone first', async () => {
  const [una, otra, corta] = [vi.fn(), vi.fn(), vi.fn()];
  movil.tarda('lectura', 'speak', 5000);
  void hablar('Una receta larga', { alFinal: una });
  await vi.advanceTimersByTimeAsync(1000);
  await escuchar(vi.fn(), vi.fn(), vi.fn(), corta);
  void hablar('El arroz está listo', { alFinal: otra });
  expect(una.mock.calls).toEqual([[false]]);
  expect(corta).toHaveBeenCalledOnce();
  await vi.advanceTimersByTimeAsync(6000);
  expect(otra.mock.calls).toEqual([[true]]);
  void hablar('  ');
  void hablar('x'.repeat(10), { alFinal: otra });
  await vi.advanceTimersByTimeAsync(100);
  await callar();
  expect(otra.mock.calls).toEqual([[true], [false]]);
});
