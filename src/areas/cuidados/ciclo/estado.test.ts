import { expect, test } from 'vitest';
import { ponerS } from '../../../cascara';
import { S_VACIO } from '../../../estado';
import { sumaDias } from '../../../nucleo/fechas';
import { ciclo } from './estado';

test('no phase is told once the period of the longest cycle is late, as when with child', () => {
  const reglas = [0, 40, 80, 120].map(dias => sumaDias('2026-01-05', dias));
  ponerS({ ...S_VACIO(), ciclo: { ...S_VACIO().ciclo, reglas } });
  const alDia = (dia: number) => ciclo(sumaDias(reglas[3]!, dia - 1));
  expect(alDia(44)).toMatchObject({ atrasada: false, fase: 'lutea' });
  expect(alDia(45)).toMatchObject({ atrasada: true, fase: null });
});
