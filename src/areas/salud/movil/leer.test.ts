import { afterEach, expect, test, vi } from 'vitest';
import { aISOMadrid, difDias } from '../../../nucleo/fechas';
import type { DatosSalud } from '../../../nucleo/tipos/cuidados';
import { ponMovilFalso, quitaMovilFalso } from '../../../plataforma/movilFalso';
import { sincronizar } from './leer';

afterEach(() => {
  quitaMovilFalso();
  vi.useRealTimers();
});

test('what has hundreds of records a day is read from the last stored day on, after a first whole reading', async () => {
  const movil = ponMovilFalso();
  vi.useFakeTimers({ now: new Date('2026-03-20T10:00:00Z'), toFake: ['Date'] });
  const dias = async (guardado: Partial<DatosSalud> | null) => {
    movil.llamadas.length = 0;
    await sincronizar([], guardado as DatosSalud | null);
    const lecturas = [
      ...movil.llamado('salud', 'readSamples'),
      ...movil.llamado('salud', 'queryWorkouts').map(o => ({ ...(o as object), dataType: 'workouts' })),
    ] as { dataType: string; startDate: string }[];
    // What is read in parts begins with the oldest one.
    return Object.fromEntries(
      lecturas
        .reverse()
        .map(({ dataType, startDate }) => [dataType, difDias(aISOMadrid(new Date(startDate)), '2026-03-20')]),
    );
  };
  const todo = { heartRate: 60, workouts: 120, totalCalories: 60, weight: 400 };
  expect(await dias(null)).toMatchObject(todo);
  const pulso = { '2025-06-01': 60, '2026-03-17': 62 };
  const ejercicio = [{ dia: '2026-03-19' }] as DatosSalud['ejercicio'];
  expect(await dias({ pulso, ejercicio })).toMatchObject({ ...todo, heartRate: 5, workouts: 31 });
});
