import { expect, test } from 'vitest';
import type { EventoDia } from '../tipos/casa';
import * as sueno from './sueno';

const cita = (min: number) => ({ min, que: 'Dentista' });

test.each<[Parameters<typeof sueno.horaDeAcostarse>[0], object | null]>([
  [{ despertar: '07:30' }, { acostarse: '23:30', levantarse: '07:30', porque: 'despertar', adelanta: 0 }],
  [
    { despertar: '07:30', cita: cita(480) },
    { acostarse: '23:00', levantarse: '07:00', porque: 'cita', que: 'Dentista', adelanta: 30 },
  ],
  // A free morning lets nobody sleep longer than usual.
  [
    { despertar: '07:30', cita: cita(510) },
    { levantarse: '07:30', porque: 'despertar', que: '' },
  ],
  [
    { cita: cita(480), margen: -5 },
    { levantarse: '08:00', adelanta: 0 },
  ],
  [{ despertar: '07:00', objetivoMin: 360 }, { acostarse: '01:00' }],
  [{}, null],
  [{ despertar: '07:00', objetivoMin: Number.NaN }, null],
])('%o', (datos, plan) => {
  const sale = sueno.horaDeAcostarse(datos);
  if (plan) expect(sale).toMatchObject(plan);
  else expect(sale).toBeNull();
});

test('the first appointment is the one that gets one out of bed', () => {
  const eventos: EventoDia[] = [
    { que: 'Fiesta', hora: '0:30' },
    { que: 'Trabajo', hora: '06:00', fijo: true, tipo: 'trabajo' },
    { que: 'Feria', hora: '06:30', todoElDia: true },
    { que: 'Viaje', hora: '06:45', continua: true },
    { que: 'Ana', hora: '06:50', cumple: true },
    { que: 'Cena', hora: '21:00' },
    { que: 'Gimnasio', hora: '7:05', fijo: true, tipo: 'entreno' },
    { que: 'Dentista', hora: '08:00' },
  ];
  expect(sueno.primeraCitaDe(eventos)).toMatchObject({ que: 'Fiesta', min: 30 });
  expect(sueno.primeraCitaDe(sueno.citasDeManana(eventos, 60))).toEqual({
    que: 'Gimnasio',
    min: 425,
    fijo: true,
  });
  expect(sueno.primeraCitaDe(sueno.citasDeManana([eventos[5]!], 60))).toBeNull();
});

test.each([
  [[420, 430, 445, 460], '07:18'],
  [[460, 420, 430, 445, 1000], '07:25'],
  [[420, 430, 445], null],
  [[785, 785, 785, 785], null],
  [[779, 779, 779, 779], '12:59'],
  [[230, 230, 230, 230], null],
  [[510, 510, 870, 870], null],
])('nights that end at %o make a usual wake-up of %s', (noches, hora) => {
  expect(sueno.horaHabitualDespertar(noches)).toBe(hora);
});

test('nobody is sent to bed who works that night', () => {
  const plan = { acostarse: '22:30', levantarse: '06:30' };
  const trabaja = (hora: string, hasta: string | null, manana = false, que = 'Trabajo') => {
    const evento = { que, hora, hasta };
    return sueno.trabajaEsaNoche(manana ? [] : [evento], manana ? [evento] : [], plan);
  };
  expect([
    trabaja('22:00', null),
    trabaja('19:00', '03:00', false, 'Turno de tarde'),
    trabaja('00:00', '08:00', true),
    trabaja('09:00', '18:00'),
    trabaja('22:00', null, false, 'Cine'),
    trabaja('09:00', '18:00', true),
  ]).toEqual([true, true, true, false, false, false]);

  const deGoogle = (que: string, datos: object) => sueno.trabajaEsaNoche([{ que, ...datos }], [], plan);
  const unDia = { hora: '09:00', hasta: null, inicioMs: 0, finMs: 24 * 3_600_000 };
  expect([
    deGoogle('Guardia', unDia),
    deGoogle('Congreso', unDia),
    deGoogle('Turno noche', { todoElDia: true }),
    deGoogle('Turno mañana', { todoElDia: true }),
    deGoogle('N', { todoElDia: true }),
    deGoogle('Turno Iván', { todoElDia: true }),
    deGoogle('Noche', { hora: '22:00', hasta: '08:00' }),
    deGoogle('Noche de cine', { hora: '22:00', hasta: '01:00' }),
  ]).toEqual([true, false, true, false, true, false, true, false]);
});

test('the mean is that of the nights with sleep', () => {
  const noches = { a: { min: 400 }, b: { score: 70 }, c: { min: 430 }, d: { min: 431 } };
  expect(sueno.mediaSueno(noches)).toBe(420);
  expect(sueno.mediaSueno(noches, { noches: 3 })).toBeNull();
});
