import { expect, it, vi } from 'vitest';
import { sincronizar } from './cliente/pasada';
import { sincronizarTodo } from './pasada';

vi.mock('./cliente/pasada');
vi.mock('../cuenta/servicios', () => ({ enTurno: (fn: () => unknown) => fn() }));
vi.mock('./contexto', () => ({
  sincroActiva: () => true,
  ctxSincro: () => ({ corte: { signal: AbortSignal.abort() } }),
}));

it('looks once more for whatever changes during a pass, also during the one that looks once more', async () => {
  let cambios = 2;
  vi.mocked(sincronizar).mockImplementation(async () => {
    await Promise.resolve();
    if (cambios-- > 0) void sincronizarTodo();
    throw new Error('cortada');
  });
  void sincronizarTodo();
  await vi.waitFor(() => expect(sincronizar).toHaveBeenCalledTimes(3));
  await sincronizarTodo();
  expect(sincronizar).toHaveBeenCalledTimes(4);
});
