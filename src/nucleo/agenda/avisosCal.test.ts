import { expect, it } from 'vitest';
import type { EventoCal } from '../tipos/casa';
import { avisosDeCalendario } from './avisosCal';
import { unEvento } from './muestras';

const HOY = '2026-03-02';
const ev = (hora: string, campos: Partial<EventoCal> = {}) =>
  unEvento('Dentista', HOY, { id: `g:${hora}`, hora, ...campos });

it('rings ahead, once an event, and never for what has no hour', () => {
  const eventos = [
    ev('10:30', { hastaDia: '2026-03-03' }),
    ev('', { todoElDia: true }),
    ev('12:00', { nota: 'Calle Mayor, 3' }),
  ];
  const avisos = (antes: number) => avisosDeCalendario(eventos, { dias: [HOY, '2026-03-03'], antes });
  expect(avisos(15).map(a => [a.title, a.body, a.at])).toEqual([
    ['En 15 min: Dentista', 'A las 10:30', new Date(`${HOY}T10:15+01:00`)],
    ['En 15 min: Dentista', 'Calle Mayor, 3', new Date(`${HOY}T11:45+01:00`)],
  ]);
  expect(avisos(0)[0]).toMatchObject({ title: 'Dentista', extra: { ir: { sub: 'mes', iso: HOY } } });
});
