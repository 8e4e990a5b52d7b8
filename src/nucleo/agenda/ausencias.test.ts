import { describe, expect, it } from 'vitest';
import { sumaDias } from '../fechas';
import type { EventoCal, Viaje } from '../tipos/casa';
import * as ausencias from './ausencias';
import { unEvento } from './muestras';

const viaje = (desde: string, hasta: string, campos: Partial<Viaje> = {}): Viaje => ({
  id: `vj${desde}`,
  desde: `2025-08-${desde}`,
  hasta: `2025-08-${hasta}`,
  que: '',
  origen: 'mano',
  ...campos,
});
const ev = (que: string, fecha: string, campos: Partial<EventoCal> = {}) =>
  unEvento(que, fecha, { id: `g:${fecha}`, ...campos });

describe('deadlines that skip the days away', () => {
  const del3al7 = viaje('03', '07');
  it.each([
    ['one trip', [del3al7], '2025-08-01', 7, '2025-08-13'],
    ['a second one, reached by the stretch', [del3al7, viaje('12', '14')], '2025-08-01', 7, '2025-08-16'],
    ['a daily chore during two weeks', [viaje('01', '15')], '2025-07-31', 1, '2025-08-16'],
    ['overlapping trips count once', [viaje('05', '07'), del3al7], '2025-08-01', 7, '2025-08-13'],
    ['done in the middle of a trip', [del3al7], '2025-08-05', 1, '2025-08-08'],
    ['a trip that starts after it is due', [viaje('09', '20')], '2025-08-01', 7, '2025-08-08'],
    ['no trips', [], '2025-08-01', 7, '2025-08-08'],
  ])('%s', (_, viajes, ultima, frec, vence) => {
    expect(ausencias.venceConAusencias(viajes, ultima, frec)).toBe(vence);
  });

  it('agrees with counting day by day', () => {
    const viajes = [viaje('20', '22'), viaje('03', '05'), viaje('04', '09'), viaje('11', '11')];
    for (let d = 0; d < 25; d++) {
      const [desde, hasta] = ['2025-08-01', sumaDias('2025-08-01', d)];
      const dias = Array.from({ length: d }, (_, i) => sumaDias(desde, i + 1));
      const fuera = dias.filter(dia => ausencias.estaFuera(viajes, dia)).length;
      expect(ausencias.diasFueraEntre(viajes, desde, hasta)).toBe(fuera);
    }
  });

  it('counts back to the last time as it counts on from it', () => {
    const viajes = [viaje('03', '05'), viaje('08', '09'), viaje('20', '22')];
    const [plazo, ultima] = [ausencias.plazoConAusencias(viajes), ausencias.ultimaConAusencias(viajes)];
    const vence = (dia: string, frec: number) => plazo(ultima(dia, frec), frec);
    for (let d = 1; d <= 31; d++) {
      const dia = sumaDias('2025-07-31', d);
      if (ausencias.estaFuera(viajes, dia)) continue;
      expect([1, 4, 7, 30].map(frec => vence(dia, frec))).toEqual([dia, dia, dia, dia]);
    }
    expect(vence('2025-08-21', 7)).toBe('2025-08-23');
  });

  it('stands corrupt dates', () => {
    const eterno = [{ ...viaje('01', '02'), hasta: '9025-08-01' }];
    expect(ausencias.diasFueraEntre(eterno, '2025-07-31', '9000-01-01')).toBe(1830);
    expect(ausencias.venceConAusencias(eterno, '2025-07-31', 1)).toBe(sumaDias('2025-08-01', 1830));
    expect(ausencias.venceConAusencias([viaje('01', '02')], '0001-01-01', 7)).toBe('0001-01-08');
    expect(ausencias.venceConAusencias(eterno, null, 7)).toBeNull();
  });
});

it('merges trips that overlap or touch', () => {
  const boda = viaje('03', '07', { que: 'Boda', vuelvo: '18:00', salgo: '09:00' });
  const puente = viaje('08', '09', { que: 'Puente', zona: 'auto' });
  const fundidos = ausencias.fundir([viaje('11', '12'), puente, boda]);
  expect(fundidos).toEqual([
    {
      ...viaje('03', '09'),
      que: 'Boda · Puente',
      salgo: '09:00',
      zona: 'auto',
      ids: ['vj03', 'vj08'],
    },
    viaje('11', '12'),
  ]);
  // Merged again, no trip is forgotten.
  expect(ausencias.fundir([...fundidos, viaje('01', '02')])[0]!.ids).toEqual(['vj01', 'vj03', 'vj08']);
  expect(boda.hasta).toBe('2025-08-07');
});

describe('proposals from the calendar', () => {
  const HOY = '2025-08-01';
  const vuelos = (dias: string[], opciones = {}) =>
    ausencias
      .sugerenciasDe(
        dias.map((dia, i) => ev('Vuelo a Roma · IB1', dia, { id: `g:${i}` })),
        HOY,
        opciones,
      )
      .map(({ desde, hasta, sinVuelta }) => `${desde} ${hasta}${sinVuelta ? ' one way' : ''}`);

  it('pairs flights, with their connections', () => {
    const ida = ['2025-08-02', '2025-08-02'];
    expect(vuelos([...ida, '2025-08-10', '2025-08-10', '2025-08-20'])).toEqual([
      '2025-08-02 2025-08-10',
      '2025-08-20 2025-08-20 one way',
    ]);
    expect(vuelos(['2025-08-02', '2025-09-02'])).toEqual(['2025-08-02 2025-09-02']);
    expect(vuelos(['2025-08-02', '2025-09-03'])).toHaveLength(2);
  });

  it('flying there and back within a day is a day away, not one until the next flight', () => {
    const vuelo = (fecha: string, sale: number) => {
      const inicioMs = Date.parse(`${fecha}T00:00Z`) + sale * 3_600_000;
      return ev('Vuelo', fecha, {
        id: `g:${inicioMs}`,
        hora: `${sale}:00`,
        inicioMs,
        finMs: inicioMs + 3_600_000,
      });
    };
    const martes = ['2025-08-05', '2025-08-12'].flatMap(dia => [vuelo(dia, 20), vuelo(dia, 10)]);
    expect(ausencias.sugerenciasDe(martes, HOY)).toMatchObject([
      { desde: '2025-08-05', hasta: '2025-08-05', sinVuelta: false },
      { desde: '2025-08-12', hasta: '2025-08-12', sinVuelta: false },
    ]);
  });

  it('does not pair the way back of the trip in course with the next one', () => {
    const ya = [{ ...viaje('01', '05'), desde: '2025-07-28' }];
    expect(vuelos(['2025-08-05', '2025-08-25', '2025-08-28'], { ya })).toEqual(['2025-08-25 2025-08-28']);
  });

  it('proposes days away, not birthdays nor single days', () => {
    const dias = (que: string, desde: string, hasta: string, campos = {}) =>
      ev(que, desde, { hastaDia: hasta, todoElDia: true, ...campos });
    const eventos = [
      dias('Boda en Jaén', '2025-08-20', '2025-08-22'),
      dias('Un día', '2025-08-12', '2025-08-12'),
      dias('Cumple', '2025-08-13', '2025-08-15', { cumple: true }),
      dias('Congreso', '2025-08-03', '2025-08-05'),
      dias('Ya apuntado', '2025-08-27', '2025-08-28'),
      ev('Vuelo a París', '2025-08-02'),
      ev('Flight to Madrid', '2025-08-06'),
    ];
    const ya = [viaje('26', '29')];
    const propuestas = ausencias.sugerenciasDe(eventos, HOY, { ya });
    expect(propuestas.map(p => [p.clave, p.que, p.dias])).toEqual([
      ['vuelo:g:2025-08-02+g:2025-08-06', 'Viaje a París', 5],
      ['g:2025-08-20', 'Boda en Jaén', 3],
    ]);
    const ignora = Object.fromEntries(propuestas.map(p => [p.clave, true]));
    expect(ausencias.sugerenciasDe(eventos, HOY, { ya, ignora }).map(p => p.que)).toEqual(['Congreso']);
  });

  it.each([
    ['✈ LIS', true, '✈ LIS'],
    ['Vuelos para Nueva York (JFK)', true, 'Viaje a Nueva York'],
    ['Volo per Roma', true, 'Viaje a Roma'],
    ['Concierto Frívolo', false, 'Concierto Frívolo'],
  ])('%s', (que, vuela, nombre) => {
    expect(ausencias.esVuelo({ que })).toBe(vuela);
    expect(ausencias.nombreDeVuelo({ que })).toBe(nombre);
  });
});

it('says what to sort out before leaving, only on the last days', () => {
  const antes = (hoy: string) =>
    ausencias.antesDeIrte({
      viaje: viaje('10', '12'),
      hoy: `2025-08-${hoy}`,
      caducaEn: () => ['09', '10', '12', '13'].map(d => ({ vence: `2025-08-${d}` })),
      plantas: [{ id: '08' }, { id: '13' }],
      riegoEn: ({ id }) => `2025-08-${id}`,
      compraEn: '2025-08-13',
    });
  expect(antes('08')).toMatchObject({
    faltan: 2,
    caducan: [{ vence: '2025-08-10' }, { vence: '2025-08-12' }],
    plantas: [{ id: '08', cuando: '2025-08-08' }],
    compra: null,
    hayAlgo: true,
  });
  expect([antes('07'), antes('11')]).toEqual([null, null]);
});

it('notices the return for two days', () => {
  const viajes = [viaje('03', '07')];
  const hace = ['07', '08', '09', '10'].map(d => ausencias.alVolver(viajes, `2025-08-${d}`)?.hace);
  expect(hace).toEqual([undefined, 1, 2, undefined]);
});

it('changes the hour only abroad', () => {
  const zona = (z: string | undefined, movil: string) =>
    ausencias.zonaDeViaje({ zona: z }, movil, 'Europe/Madrid');
  expect(zona('auto', 'Europe/Madrid')).toBeNull();
  expect(zona('auto', 'Europe/London')).toBe('Europe/London');
  expect(zona('America/Bogota', 'Europe/Madrid')).toBe('America/Bogota');
  expect(zona(undefined, 'Europe/London')).toBeNull();
});

it.each([
  ['2025-08-03 08:00', 'Europe/Madrid', 'Europe/Paris'],
  ['2025-08-03 16:00', 'America/Lima', 'Europe/Paris'],
  ['2025-08-07 19:00', 'America/Lima', 'Europe/Paris'],
  ['2025-08-08 02:00', 'Europe/Madrid', 'Europe/Paris'],
])('at %s, from 16:00 on the 3rd to 19:00 on the 7th, the hour is that of %s', (cuando, aMano, auto) => {
  const en = (zona: string) =>
    ausencias.zonaDeViaje(
      viaje('03', '07', { salgo: '16:00', vuelvo: '19:00', zona }),
      'Europe/Paris',
      'Europe/Madrid',
      cuando,
    ) ?? 'Europe/Madrid';
  expect([en('America/Lima'), en('auto')]).toEqual([aMano, auto]);
});
