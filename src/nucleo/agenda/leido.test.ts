import { expect, it } from 'vitest';
import type { Cal, EventoCal } from '../tipos/casa';
import { elegirCalendarios, podarLargo, ponerAlDia } from './leido';
import { unEvento } from './muestras';

const HOY = '2026-03-02';
const ev = (que: string, fecha: string, campos: Partial<EventoCal> = {}) =>
  unEvento(que, fecha, { cal: 'yo', ...campos });
const titulos = (eventos: readonly EventoCal[] = []) => eventos.map(({ que }) => que);

it('keeps of a year only what is worth it', () => {
  const dia = { todoElDia: true };
  const eventos = [
    ev('Reunión', HOY),
    ev('Cumpleaños de Ana', HOY, dia),
    ev('Congreso', HOY, { ...dia, hastaDia: '2026-03-04' }),
    ev('Vuelo a Roma', HOY),
    ev('Luis', HOY, { ...dia, cal: 'c' }),
    ev('Dentista', HOY, dia),
  ];
  const calendarios = [{ id: 'c', nombre: 'Cumpleaños' }];
  expect(titulos(podarLargo(eventos, calendarios))).toEqual([
    'Cumpleaños de Ana',
    'Congreso',
    'Vuelo a Roma',
    'Luis',
  ]);
});

it('a calendar that could not be read keeps what is still to come, one that is gone or off keeps nothing', () => {
  const de = (cal: string) => [ev(`ayer ${cal}`, '2026-03-01', { cal }), ev(cal, HOY, { cal })];
  const cal = {
    cals: ['yo', 'caido', 'ido'],
    eventos: ['yo', 'caido', 'ido', 'apagado'].flatMap(de),
    cumples: [ev('Vuelo a Roma', HOY, { cal: 'caido' }), ev('Vuelo a París', HOY)],
    pasados: [ev('hace un mes', '2026-02-01'), ev('hace una semana', '2026-02-23')],
  } as Partial<Cal> as Cal;
  ponerAlDia(
    cal,
    { eventos: [ev('nuevo', HOY)], leidos: ['yo', 'ido'], cumples: [], leidosLargo: ['yo', 'ido'] },
    HOY,
  );
  expect(titulos(cal.eventos)).toEqual(['nuevo', 'caido']);
  expect(titulos(cal.cumples)).toEqual(['Vuelo a Roma']);
  expect(titulos(cal.pasados)).toEqual(['hace una semana', 'ayer yo', 'ayer caido', 'ayer ido']);

  ponerAlDia(cal, { eventos: [], leidos: ['yo', 'caido', 'ido'], cumples: null, leidosLargo: [] }, HOY);
  expect([titulos(cal.eventos), titulos(cal.cumples)]).toEqual([[], ['Vuelo a Roma']]);
});

it.each([
  ['at first, the own one and the birthdays', [], ['yo', 'c']],
  ['what was chosen, and the birthdays', ['trabajo'], ['trabajo', 'c']],
  ['another account has lost the old ones', ['viejo'], ['yo', 'c']],
])('reads %s', (_, antes, elegidos) => {
  const todos = [{ id: 'c', nombre: 'Cumpleaños' }, { id: 'yo', principal: true }, { id: 'trabajo' }];
  expect(elegirCalendarios(antes, todos)).toEqual(elegidos);
});
