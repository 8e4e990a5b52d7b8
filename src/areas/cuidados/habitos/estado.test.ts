import { afterEach, expect, test, vi } from 'vitest';
import { ponerS } from '../../../cascara';
import { S_VACIO } from '../../../estado';
import { nuevo } from '../../../nucleo/salud/habitos';
import { habitosDeHoy } from './estado';

afterEach(() => vi.useRealTimers());

test('what one did in bed after midnight is ticked on the day that ends, and is due again on the next', () => {
  const leer = nuevo({ nombre: 'Leer' }, '2026-05-01', 0);
  ponerS({ ...S_VACIO(), habitos: { lista: [leer], hechos: { [leer.id]: { '2026-05-04': true } } } });
  const hecho = (hora: string) => {
    vi.setSystemTime(`2026-05-05T${hora}+02:00`);
    return habitosDeHoy('2026-05-05')[0]?.hecho;
  };
  expect([hecho('00:30'), hecho('04:30')]).toEqual([true, false]);
});
