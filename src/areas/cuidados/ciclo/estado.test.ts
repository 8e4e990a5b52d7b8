import { afterEach, expect, test, vi } from 'vitest';
import { ponerS } from '../../../cascara';
import { S_VACIO } from '../../../estado';
import { sumaDias } from '../../../nucleo/fechas';
import { ciclo } from './estado';

afterEach(() => vi.useRealTimers());

test('after three months without a period none is late', () => {
  const reglas = [0, 28, 56, 84].map(dias => sumaDias('2026-01-05', dias));
  ponerS({ ...S_VACIO(), ciclo: { ...S_VACIO().ciclo, reglas } });
  const alDia = (dia: number) => {
    const iso = sumaDias(reglas[3]!, dia - 1);
    vi.setSystemTime(`${iso}T12:00Z`);
    return ciclo(iso);
  };
  expect(alDia(60)).toMatchObject({ atrasada: true, fase: 'lutea' });
  expect(alDia(91)).toMatchObject({ atrasada: false, fase: null });
});
