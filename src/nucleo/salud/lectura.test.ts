import { expect, test } from 'vitest';
import { ZONA_CASA } from '../fechas';
import type { DatosSalud, EntrenoHC } from '../tipos/cuidados';
import * as lectura from './lectura';

/** Times are those of Madrid in winter. */
const en = (texto: string) => new Date(`${texto}:00+01:00`).toISOString();
const muestra = (de: string, a: string, stages: [string, string, string][] = []): lectura.MuestraSalud => ({
  startDate: en(de),
  endDate: en(a),
  stages: stages.map(([stage, desde, hasta]) => ({ stage, startDate: en(desde), endDate: en(hasta) })),
});

test('a night is all the sleep up to its day; going to bed and getting up are those of the longest', () => {
  const noches = lectura.nochesDe(
    [
      muestra('2026-03-03T15:00', '2026-03-03T16:00'),
      // Got up for a glass of water before midnight: it is still the night of the 3rd.
      muestra('2026-03-02T22:30', '2026-03-02T23:30'),
      muestra('2026-03-02T23:40', '2026-03-03T07:10', [
        ['deep', '2026-03-03T01:00', '2026-03-03T02:30'],
        ['rem', '2026-03-03T05:00', '2026-03-03T05:45'],
        ['awake', '2026-03-03T03:00', '2026-03-03T03:10'],
      ]),
      // Another app tells the same night.
      muestra('2026-03-02T23:45', '2026-03-03T07:05'),
      muestra('2026-03-04T01:00', '2026-03-04T03:59'),
      muestra('2026-03-05T08:00', '2026-03-05T07:00'),
    ],
    [],
  );
  expect(noches).toEqual({
    '2026-03-03': {
      min: 60 + 60 + 450 - 10,
      profundo: 90,
      rem: 45,
      despierto: 10,
      finMin: 16 * 60,
      largo: { de: 22 * 60 + 30, a: 7 * 60 + 10 },
      zona: ZONA_CASA,
    },
  });
});

test('two sleeps that overlap by a minute both count', () => {
  const noche = [
    muestra('2026-03-02T23:00', '2026-03-03T03:30'),
    muestra('2026-03-03T03:29', '2026-03-03T07:30'),
  ];
  expect(lectura.nochesDe(noche, [])).toMatchObject({ '2026-03-03': { min: 510 } });
});

test('records keep the clock of their place, wherever they are read', () => {
  const llegada = Date.parse(en('2026-03-05T20:00'));
  const zonas = lectura.conZona([], 'Asia/Tokyo', {
    ahora: llegada,
    ultimaLectura: Date.parse(en('2026-03-05T19:30')),
  });
  const gimnasio = {
    workoutType: 'strengthTraining',
    startDate: en('2026-03-04T19:00'),
    endDate: en('2026-03-04T20:00'),
    duration: 3600,
  };
  expect(lectura.entrenosDe([gimnasio], zonas)).toMatchObject([
    { dia: '2026-03-04', hora: '19:00', min: 60 },
  ]);
  // From 23:30 to 7:00 in Tokyo.
  expect(lectura.nochesDe([muestra('2026-03-06T15:30', '2026-03-06T23:00')], zonas)).toMatchObject({
    '2026-03-07': { finMin: 420, zona: 'Asia/Tokyo' },
  });
  expect(lectura.conZona(zonas, 'Asia/Tokyo', { ahora: llegada, ultimaLectura: 0 })).toEqual(zonas);
  // Back for four days before the app is opened: the nights at home have the clock of home.
  const vuelta = Date.parse(en('2026-03-12T15:00'));
  const deVuelta = lectura.conZona(zonas, ZONA_CASA, {
    ahora: Date.parse(en('2026-03-16T10:00')),
    ultimaLectura: Date.parse(en('2026-03-11T10:00')),
    viajes: [Date.parse(en('2026-03-05T12:00')), vuelta],
  });
  expect(deVuelta.at(-1)).toEqual({ desde: vuelta, zona: ZONA_CASA });
});

test('one value a day, the latest one that can be read', () => {
  const tension = (hora: string, systolic?: number, diastolic?: number) => ({
    ...muestra(`2026-03-02T${hora}`, `2026-03-02T${hora}`),
    systolic,
    diastolic,
  });
  const muestras = [
    { ...tension('22:00', 150, 99), startDate: '' },
    tension('21:00', 130),
    tension('12:00', 121.4, 79.6),
    tension('08:00', 140, 90),
  ];
  expect(lectura.ultimaPorDia(muestras, [], lectura.tensionDe)).toEqual({
    '2026-03-02': { sis: 121, dia: 80 },
  });
  const peso = (hora: string, value: number) => ({
    ...muestra(`2026-03-02T${hora}`, `2026-03-02T${hora}`),
    value,
  });
  expect(lectura.ultimaPorDia([peso('07:20', 70.123), peso('07:25', 7)], [], lectura.pesoDe)).toEqual({
    '2026-03-02': 70.12,
  });
});

test('the sum of a day that begins an hour early is of that day, and no steps are data', () => {
  const sumas = [
    { startDate: '2026-03-28T23:00:00Z', value: 8000.4 },
    { startDate: '2026-03-29T23:00:00Z', value: 0 },
    { startDate: '2026-03-30T23:00:00Z' },
    { startDate: '2026-10-25T22:00:00Z', value: 5 },
  ];
  expect(lectura.sumaPorDia(sumas, [])).toEqual({ '2026-03-29': 8000, '2026-03-30': 0, '2026-10-26': 5 });
});

test('what two apps counted of the same day counts once', () => {
  const gasto = (hora: string, value: number, sourceId: string) => ({
    ...muestra(`2026-03-02T${hora}`, `2026-03-02T${hora}`),
    value,
    sourceId,
  });
  const muestras = [
    gasto('08:00', 900.4, 'reloj'),
    gasto('09:00', 2000, 'móvil'),
    gasto('20:00', 1300, 'reloj'),
  ];
  expect(lectura.sumaDeMuestras(muestras, [])).toEqual({ '2026-03-02': 2200 });
});

test('of a night that two apps wrote, the one that tells the phases knows when one slept', () => {
  const cama = muestra('2026-03-02T22:45', '2026-03-03T07:35', [
    ['asleep', '2026-03-02T22:45', '2026-03-03T07:35'],
  ]);
  const reloj = (hasta: string) =>
    muestra('2026-03-02T23:20', hasta, [['awake', '2026-03-03T01:00', '2026-03-03T01:25']]);
  const otraMitad = muestra('2026-03-03T04:00', '2026-03-03T07:10', [
    ['light', '2026-03-03T04:00', '2026-03-03T07:10'],
  ]);
  const min = (...delReloj: lectura.MuestraSalud[]) =>
    lectura.nochesDe([cama, ...delReloj], [])['2026-03-03']?.min;
  expect(min(reloj('2026-03-03T07:10'))).toBe(445);
  // Up for an hour.
  expect(min(reloj('2026-03-03T03:00'), otraMitad)).toBe(385);
  // Its battery ran out.
  expect(min(reloj('2026-03-03T02:00'))).toBe(505);
});

test('short workouts are left out, and nothing measured is not zero', () => {
  const entreno = (minutos: number) => ({
    workoutType: 'running',
    startDate: en('2026-03-02T08:00'),
    endDate: en('2026-03-02T09:00'),
    duration: minutos * 60,
    totalEnergyBurned: 0,
    totalDistance: 5260,
  });
  expect(lectura.entrenosDe([entreno(4), entreno(5)], [])).toMatchObject([{ min: 5, kcal: null, km: 5.3 }]);
});

test('a workout that the phone has deleted goes, and neither what it no longer reaches nor what another phone told', () => {
  const [lunes, martes, jueves, viernes] = ['2026-03-02', '2026-03-03', '2026-03-05', '2026-03-06'].map(
    dia =>
      lectura.entrenosDe([{ workoutType: 'running', startDate: en(`${dia}T08:00`), duration: 3600 }], [])[0]!,
  ) as [EntrenoHC, EntrenoHC, EntrenoHC, EntrenoHC];
  const guardado = { ejercicio: [lunes, martes, jueves, viernes] } as DatosSalud;
  const dichos = [lunes, martes, jueves].map(({ inicio }) => inicio!);
  expect(lectura.sinBorrados(guardado, dichos, [martes])?.ejercicio).toEqual([lunes, viernes]);
  expect(lectura.sinBorrados(guardado, dichos, [])).toEqual(guardado);
});

test('Samsung wins day by day, and only with what it brings', () => {
  const datos = {
    peso: { a: 80, b: 81 },
    reposo: { a: 55 },
    sueno: { a: { min: 400, rem: 80 }, b: { min: 420 } },
  } as unknown as DatosSalud;
  const samsung = {
    datos: { peso: { b: 79 }, pulsoMin: { a: 48, b: 50 }, suenoScore: { a: 77, c: 60 }, grasa: { b: 18 } },
  };
  expect(lectura.fundirSamsung(datos, samsung)).toEqual({
    peso: { a: 80, b: 79 },
    reposo: { a: 55, b: 50 },
    grasa: { b: 18 },
    sueno: { a: { min: 400, rem: 80, score: 77 }, b: { min: 420 }, c: { score: 60 } },
  });
  expect(lectura.fundirSamsung(datos, { fallos: { todo: 'x' } })).toBe(datos);
});
