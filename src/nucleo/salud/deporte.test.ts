import { readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import type { EventoDia } from '../tipos/casa';
import type { DatosDeportes, EntrenoHC, Sesion } from '../tipos/cuidados';
import * as deporte from './deporte';

const catalogo: DatosDeportes = JSON.parse(
  readFileSync(new URL('../../../public/data/deportes.json', import.meta.url), 'utf8'),
);
const DIA = '2026-03-02';
const evento = (que: string, hora?: string, hasta?: string): EventoDia => ({ que, hora, hasta });

test.each([
  ['Partido de tenis', 'tenis'],
  ['Partido de baloncesto', 'baloncesto'],
  ['El partido', 'futbol'],
  ['Paddle surf en Tarifa', 'remo'],
  ['PÁDEL con Ana', 'padel'],
  ['Paseo largo por la playa', 'caminar'],
  ['Pulir la superficie del remolque', undefined],
])('the title «%s» tells the sport', (que, id) => {
  expect(deporte.deporteDeEvento(evento(que), catalogo)?.id).toBe(id);
});

test.each([
  ['Natación, llevar el gorro', false],
  ['Taller de yoga', false],
  ['Llevar a Leo a natación', true],
  ['Ir a recoger la bici', true],
  ['Excursión del cole', true],
  ['Natación niños', true],
  ['Bici con los niños', false],
])('«%s» names a sport that one does not do: %s', (que, recado) => {
  expect(deporte.noSeEntrena(evento(que))).toBe(recado);
});

test('an event takes as long as it says, unless that makes no sense', () => {
  const [padel] = deporte.sesionesDeAgenda([evento('Pádel', '18:00', '18:30')], DIA, catalogo);
  expect(padel).toMatchObject({ id: `ag|${DIA}|18:00|padel`, min: 30, met: 6, hc: 'pickleball' });
  for (const [desde, hasta] of [
    ['18:00', '03:00'],
    ['10:00', '19:00'],
    ['10:00', undefined],
  ] as const)
    expect(deporte.minutosDeEvento(evento('Pádel', desde, hasta), { min: 90 })).toBe(90);
});

test('an event of the calendar and the session of the plan that it stands for are one', () => {
  const base = [evento('Pagar el gimnasio', '18:00'), evento('Gimnasio', '19:00', '20:00')];
  const plan = [{ que: 'Gimnasio · Pierna', hora: null, hasta: null, deporte: true as const }];
  expect(deporte.fundirConAgenda(base, plan)).toEqual([
    base[0],
    { que: 'Gimnasio · Pierna', hora: '19:00', hasta: '20:00', deporte: true },
  ]);
});

test.each([
  [{ tipo: 'padel', met: 6, min: 60 }, 70, 420],
  [{ tipo: 'padel', met: 6, min: 60 }, null, 414],
  [{ tipo: 'gimnasio', min: 45 }, 80, 300],
  [{ tipo: 'correr', min: 30 }, 70, 343],
])('energy of %o at %s kg', (sesion, kg, kcal) => {
  expect(deporte.kcalDeSesion(sesion, kg)).toBe(kcal);
});

const entreno = (hora: string, min: number, mas: Partial<EntrenoHC> = {}): EntrenoHC => {
  const inicio = Date.parse(`${DIA}T${hora}:00Z`);
  return {
    dia: DIA,
    hora,
    tipo: 'other',
    inicio: new Date(inicio).toISOString(),
    fin: new Date(inicio + min * 60_000).toISOString(),
    min,
    kcal: null,
    km: null,
    ...mas,
  };
};

test('workouts that two apps wrote are one: the longer, with what only the other knows', () => {
  const reloj = entreno('18:00', 40, { kcal: 300, tipo: 'running' });
  expect(deporte.unicasDeSalud([reloj, entreno('18:39', 45)])).toEqual([
    { ...entreno('18:39', 45), kcal: 300, tipo: 'running' },
  ]);
  // Back to back they are two; without instants the hour decides.
  expect(deporte.unicasDeSalud([reloj, entreno('18:40', 45)])).toHaveLength(2);
  expect(deporte.unicasDeSalud([reloj, entreno('18:10', 45, { fin: null })])).toHaveLength(1);
  expect(deporte.unicasDeSalud([reloj, entreno('18:11', 45, { fin: null })])).toHaveLength(2);
});

const sesion = (tipo: string, mas: Partial<Sesion> = {}): Sesion => ({
  id: `ds-${tipo}`,
  iso: DIA,
  tipo,
  min: 45,
  ...mas,
});
const padelAgenda = sesion('padel', { hora: '19:00', min: 90, hc: 'pickleball', deAgenda: true });

test.each<[string, Sesion[], EntrenoHC[], object[]]>([
  [
    'a session by hand takes the measured energy and keeps its name',
    [sesion('gimnasio', { nombre: 'Pierna' })],
    [entreno('18:00', 70, { tipo: 'strengthTraining', kcal: 410 })],
    [{ nombre: 'Pierna', min: 45, kcal: 410 }],
  ],
  [
    'one marked as done after the watch stopped is the same',
    [sesion('gimnasio', { hora: '19:16', min: 56 })],
    [entreno('18:00', 75, { tipo: 'strengthTraining' })],
    [{ min: 56 }],
  ],
  [
    'what the watch has no name for and was done at that time is the same; a swim right after it is another',
    [sesion('gimnasio', { hora: '19:05', min: 61 })],
    [entreno('19:10', 55, { tipo: 'swimming' }), entreno('18:02', 66, { kcal: 380 })],
    [{ min: 61, kcal: 380 }, { nombre: 'swimming' }],
  ],
  [
    'the agenda takes what was measured',
    [padelAgenda],
    [entreno('19:05', 70, { tipo: 'pickleball', kcal: 500 })],
    [{ tipo: 'padel', min: 70, kcal: 500 }],
  ],
  [
    'a game in the agenda, on Strava and on the watch',
    [padelAgenda, sesion('padel', { id: 'strava|1', hora: '19:04', min: 82, deStrava: true })],
    [entreno('19:05', 81, { tipo: 'pickleball', kcal: 500 })],
    [{ id: 'strava|1', min: 82, kcal: 500 }],
  ],
  [
    'a file that does not tell the sport has it from the watch, unless that was another hour',
    [sesion('otro', { id: 'strava|1', hora: '18:02', deStrava: true })],
    [entreno('18:00', 47, { tipo: 'running' }), entreno('19:00', 45, { tipo: 'strengthTraining' })],
    [{ id: 'strava|1', tipo: 'correr' }, { tipo: 'gimnasio' }],
  ],
  [
    'a walk to the park is not the run that begins there',
    [sesion('correr', { id: 'strava|1', hora: '18:00', deStrava: true })],
    [
      entreno('17:45', 14, { tipo: 'walking', kcal: 46 }),
      entreno('17:59', 47, { tipo: 'running', kcal: 520 }),
    ],
    [{ id: 'strava|1', kcal: 520 }, { nombre: 'walking' }],
  ],
  [
    'a run by hand is the one of a file, unless its kilometres and minutes tell another',
    [
      sesion('correr', { km: 5, min: 30 }),
      sesion('correr', { km: 7, min: 60 }),
      sesion('correr', { id: 'strava|1', hora: '19:00', km: 10.2, min: 60, deStrava: true }),
      sesion('correr', { id: 'strava|2', hora: '08:00', km: 10.4, min: 61, deStrava: true }),
    ],
    [],
    [{ km: 5 }, { id: 'strava|1' }, { id: 'strava|2' }],
  ],
  [
    'hours and lengths far apart are two sessions',
    [sesion('correr', { hora: '08:00', min: 30 })],
    [entreno('19:00', 60, { tipo: 'running' })],
    [{ id: 'ds-correr' }, { id: `hc|${DIA}|19:00|running`, deSalud: true }],
  ],
  [
    'one run by hand without an hour takes only one of the two of that day',
    [sesion('correr')],
    [entreno('08:00', 30, { tipo: 'running' }), entreno('19:00', 60, { tipo: 'running' })],
    [{ id: 'ds-correr' }, { id: `hc|${DIA}|19:00|running` }],
  ],
])('%s', (_, propias, deSalud, salen) => {
  const lista = deporte.fundirSesiones(propias, deSalud);
  expect(lista).toMatchObject(salen);
  expect(lista).toHaveLength(salen.length);
});

test.each([
  [80, 72, 0.5, 2400, -440, 20, 0.4],
  [50, 45, 1, 1400, -350, 16, 0.32],
  [120, 90, 1, 3600, -750, 44, 0.68],
  [60, 65, 0.5, 1680, 198, 28, 0.18],
  [70, 75, 1, 2100, 315, 18, 0.29],
  [70, 69.5, 0.5, 2100, -385, 2, 0.35],
])(
  'from %s kg to %s at %s %% a week with %s kcal',
  (kg, objetivoKg, ritmo, kcal, delta, semanas, kgSemana) => {
    expect(deporte.ajusteKcal({ kg, objetivoKg, ritmo, kcal })).toMatchObject({ delta, semanas, kgSemana });
  },
);

test('a goal within half a kilo, or without a weight, changes nothing', () => {
  expect(deporte.ajusteKcal({ kg: 70, objetivoKg: 69.6, kcal: 2100 })).toBeNull();
  expect(deporte.ajusteKcal({ kg: null, objetivoKg: 69.6, kcal: 2100 })).toBeNull();
  const pequena = { kg: 50, objetivoKg: 45, ritmo: 1, minimo: 1200 };
  expect(deporte.ajusteKcal({ ...pequena, kcal: 1400 })).toMatchObject({ delta: -200, semanas: 28 });
  expect(deporte.ajusteKcal({ ...pequena, kcal: 1180 })).toBeNull();
});
