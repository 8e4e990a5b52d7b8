import { afterEach, expect, test, vi } from 'vitest';
import disponibilidad from '../../../public/data/disponibilidad.json';
import { D, ponerS, vecinos } from '../../cascara';
import { S_VACIO } from '../../estado';
import type { DatosSalud } from '../../nucleo/tipos/cuidados';
import { pesoActual, ultimoPeso } from '../salud/servicios';
import { objetivosBase } from './objetivos';

afterEach(() => vi.useRealTimers());

test('who has not been weighed for months goes on eating for that weight, until another one is typed', () => {
  vi.setSystemTime('2026-05-10T08:00Z');
  Object.assign(vecinos, { pesoActual, ultimoPeso });
  Object.assign(D, { disponibilidad });
  const con = (pesoManual: number | null) => {
    const datos = { peso: { '2026-03-01': 50 } as DatosSalud['peso'] } as DatosSalud;
    ponerS({ ...S_VACIO(), pesoManual, salud: { ...S_VACIO().salud, on: true, datos } });
    return objetivosBase().kcal;
  };
  expect([con(null), con(60)]).toEqual([1500, 1800]);
});
