import { expect, it } from 'vitest';
import type { Evento, EventoDia, Invitados, Repite } from '../tipos/casa';
import { caeEn, proximaVez, sinCumplesRepetidos, visitaDe } from './eventos';

it.each([
  ['', '2026-01-31', ['2026-01-31'], ['2026-02-28', '2027-01-31']],
  ['semanal', '2026-03-04', ['2026-03-11', '2027-03-03'], ['2026-02-25', '2026-03-12']],
  [
    'mensual',
    '2026-01-31',
    ['2026-02-28', '2026-03-31', '2026-04-30', '2028-02-29'],
    ['2025-12-31', '2026-03-30'],
  ],
  ['anual', '2024-02-29', ['2028-02-29'], ['2025-02-28', '2025-03-01']],
] as [Repite, string, string[], string[]][])('an event repeated "%s" from %s', (repite, fecha, si, no) => {
  expect(si.filter(dia => !caeEn({ fecha, repite }, dia))).toEqual([]);
  expect(no.filter(dia => caeEn({ fecha, repite }, dia))).toEqual([]);
});

it('a series goes on from today, a single event stays on its date', () => {
  const proxima = (repite: Repite, fecha: string) => proximaVez({ repite, fecha }, '2026-03-02');
  expect(proxima('semanal', '2026-01-09')).toBe('2026-03-06');
  expect(proxima('anual', '2024-02-29')).toBe('2028-02-29');
  expect([proxima('', '2026-01-09'), proxima('semanal', '2026-04-10')]).toEqual(['2026-01-09', '2026-04-10']);
});

it('the table of a date is set for all its guests at once', () => {
  const SABADO = '2026-03-07';
  const visita = (hueco: 'comida' | 'cena', n: number, con: Partial<Invitados> = {}) =>
    ({
      fecha: SABADO,
      invitados: { n, hueco, alergias: [], dieta: '', personas: [], ...con },
    }) as unknown as Evento;
  const comida = visita('comida', 3, { alergias: ['frutos-cascara'], dieta: 'vegetariano' });
  const cena = visita('cena', 1, { alergias: ['gluten'], dieta: 'pescetariano' });
  expect(visitaDe([comida, cena], SABADO)).toEqual({
    n: 3,
    vetos: { alergias: ['frutos-cascara', 'gluten'], dieta: 'vegetariano' },
  });
  expect(visitaDe([visita('cena', 1), visita('cena', 2)], SABADO)).toEqual({ n: 3, vetos: null });
  expect(visitaDe([comida], '2026-03-08')).toBeNull();
});

it('a birthday that the calendar holds too is told once, and a party at night stays', () => {
  const cumples: EventoDia[] = [{ que: 'Cumpleaños de Ana', cumple: true }];
  const quedan = sinCumplesRepetidos(
    [
      { que: 'Cumple de ana', todoElDia: true },
      { que: 'Cumpleaños de Ana', hora: '21:00' },
      { que: 'Boda de Ana', todoElDia: true },
    ],
    cumples,
  );
  expect(quedan.map(({ que }) => que)).toEqual(['Cumpleaños de Ana', 'Boda de Ana']);
});
