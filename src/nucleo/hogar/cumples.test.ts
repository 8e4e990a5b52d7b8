import { expect, it } from 'vitest';
import { esCalendarioDeCumples, esFestivoDePersona, pareceCumple } from './cumples';

it.each([
  ['addressbook#contacts@group.v.calendar.google.com', true],
  [{ id: 'x', nombre: ' Cumpleaños ' }, true],
  [{ id: 'x', nombre: 'Geburtstage' }, true],
  [{ id: 'x', nombre: 'Cumpleaños y fiestas' }, false],
  ['cumpleaños', false],
])('a calendar of birthdays: %j', (cal, es) => {
  expect(esCalendarioDeCumples(cal)).toBe(es);
});

it.each([
  ['Ana: cumple', true, false],
  ['Santo de Juan', true, true],
  ['🎂 Luis', true, false],
  ['Espíritu santo', false, true],
  ['Boda de Ana', false, true],
  ['Cena de aniversario', false, true],
  ['Comunion de Leo', false, true],
  ['Bodas de sangre', false, false],
])('%s', (que, cumple, festivo) => {
  const ev = { que, tipoEvento: 'default', todoElDia: true };
  expect([pareceCumple(ev), esFestivoDePersona(ev)]).toEqual([cumple, festivo]);
  expect(pareceCumple({ ...ev, todoElDia: false })).toBe(false);
  expect(esFestivoDePersona({ ...ev, tipoEvento: 'birthday' })).toBe(false);
});
