import { expect, test } from 'vitest';
import { deStrava, fundirStrava } from './strava';

const actividad = (mas: object = {}) =>
  deStrava({
    id: 1,
    inicio: '2026-07-01T07:30:00Z',
    deporte: 'Run',
    km: 10.02,
    min: 50,
    nombre: 'Por el río',
    ...mas,
  })!;
const fichero = (inicio: string, mas: object = {}) =>
  actividad({ id: 'fichero-1', inicio, origen: 'fichero', nombre: '12345', kcal: null, ...mas });

test('a file is dated by the zone one is in, and Strava tells local time; without a start there is no run', () => {
  expect(actividad()).toMatchObject({ iso: '2026-07-01', hora: '07:30', tipo: 'correr' });
  expect(actividad({ inicio: '' })).toBeNull();
  expect(fichero('2026-07-01T23:30:00.000Z')).toMatchObject({ iso: '2026-07-02', hora: '01:30' });
});

test('the same run from a file brings its kilometres and changes nothing else', () => {
  const deStravaYa = actividad({ kcal: 600 });
  const tramos = [{ km: 1, seg: 300 }];
  const suya = fichero('2026-07-01T05:31:00.000Z', { km: 10.1, tramos });
  const { lista, repetidas } = fundirStrava([deStravaYa], [suya]);
  expect(repetidas).toBe(1);
  expect(lista).toEqual([{ ...deStravaYa, tramos }]);
  expect(fundirStrava([deStravaYa], [fichero('2026-07-01T05:33:00.000Z')]).lista).toHaveLength(2);
  const media = (km: number) => fichero('2026-07-01T05:31:00.000Z', { km });
  expect(fundirStrava([actividad({ km: 21.1 })], [media(21.3)]).repetidas).toBe(1);
  // The next refresh knows neither its energy nor its kilometres.
  expect(fundirStrava(lista, [actividad({ kcal: null, nombre: 'Por el parque' })]).lista).toEqual([
    { ...deStravaYa, tramos, nombre: 'Por el parque' },
  ]);
});

test('the newest 200 stay', () => {
  const muchas = Array.from({ length: 210 }, (_, i) => actividad({ id: i + 1, km: i }));
  expect(fundirStrava([], muchas).lista).toHaveLength(200);
});
