import { expect, test } from 'vitest';
import { ponerS } from '../../../cascara';
import { S_VACIO } from '../../../estado';
import { sumaDias } from '../../../nucleo/fechas';
import { ciclo } from './estado';

test('after three months without a period it is still late, and no phase is told', () => {
  const reglas = [0, 28, 56, 84].map(dias => sumaDias('2026-01-05', dias));
  ponerS({ ...S_VACIO(), ciclo: { ...S_VACIO().ciclo, reglas } });
  const alDia = (dia: number) => ciclo(sumaDias(reglas[3]!, dia - 1));
  expect(alDia(90)).toMatchObject({ atrasada: true, fase: 'lutea' });
  expect(alDia(91)).toMatchObject({ atrasada: true, fase: null });
});
