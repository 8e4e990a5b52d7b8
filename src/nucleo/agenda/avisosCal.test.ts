import { expect, it } from 'vitest';
import type { EventoCal } from '../tipos/casa';
import { avisosDeCalendario } from './avisosCal';

const HOY = '2026-03-02';
const ev = (hora: string, campos: Partial<EventoCal> = {}): EventoCal => ({
  ...{ id: `g:${hora}`, cal: '', que: 'Dentista', google: true, tipoEvento: 'default', nota: '' },
  ...{ fecha: HOY, hastaDia: HOY, todoElDia: false, hora },
  ...campos,
});
const ahora = Date.parse(`${HOY}T09:50+01:00`);

it('rings ahead, once an event, and never for what has no hour or is too near', () => {
  const eventos = [
    ev('10:00'),
    ev('10:30', { hastaDia: '2026-03-03' }),
    ev('', { todoElDia: true }),
    ev('12:00', { nota: 'Calle Mayor, 3' }),
  ];
  const avisos = (antes: number) => avisosDeCalendario(eventos, { hoy: HOY, ahora, antes });
  expect(avisos(15).map(a => [a.id, a.title, a.body, (a.at - ahora) / 60_000])).toEqual([
    [400, 'En 15 min: Dentista', 'A las 10:30', 25],
    [401, 'En 15 min: Dentista', 'Calle Mayor, 3', 115],
  ]);
  expect(avisos(0)[0]).toMatchObject({ title: 'Dentista', extra: { ir: { sub: 'mes', iso: HOY } } });
});

it('keeps to its own hundred of numbers', () => {
  const muchos = Array.from({ length: 120 }, (_, i) => ev('12:00', { id: `${i}` }));
  const ids = avisosDeCalendario(muchos, { hoy: HOY, ahora, antes: 0 }).map(({ id }) => id);
  expect([ids.length, ids.at(-1)]).toEqual([100, 499]);
});
