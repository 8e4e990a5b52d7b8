import { expect, it } from 'vitest';
import type { Persona } from '../tipos/modulos';
import * as C from './cumples';

const { esCalendarioDeCumples, esFestivoDePersona, pareceCumple } = C;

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
  ['El santo de Juan', false, true],
  ['Viernes Santo', false, false],
  ['Vuelo a Santo Domingo', false, false],
  ['Comprar regalo cumple Ana', false, false],
  ['¡Feliz cumpleaños!', false, false],
  ['¡Feliz cumpleaños, mamá!', true, false],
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

it.each([
  ['Cumpleaños de Ana', 'Ana'],
  ['Cumple Delia', 'Delia'],
  ['Cumpleaños Ofelia', 'Ofelia'],
  ["Ana's birthday", 'Ana'],
  ['Ana - cumpleaños', 'Ana'],
  ['🎂 Luis', 'Luis'],
  ['Cumple', 'Cumple'],
])('"%s" is of %s', (titulo, nombre) => expect(C.nombreDe(titulo)).toBe(nombre));

const HOY = '2026-12-28';
const evento = (que: string, fecha: string, mas = {}) => ({
  id: que,
  cal: 'mio',
  que,
  fecha,
  todoElDia: true,
  tipoEvento: 'default',
  ...mas,
});
const mano = (nombre: string, dia: number, mes: number, mas: Partial<Persona> = {}): Persona => ({
  id: `cu-${nombre}`,
  nombre,
  dia,
  mes,
  anio: null,
  regalo: '',
  notas: '',
  ...mas,
});

it('the calendar gives one record a person, with a birth year only when it goes back far enough', () => {
  const eventos = [
    evento('Cumpleaños de Ana', '2026-01-03'),
    evento('Cumpleaños de Ana', '1990-01-03'),
    evento('Cumple de Leo', '2026-05-05'),
    evento('Cumple de Eva', '2026-05-05', { todoElDia: false }),
    evento('Juan', '2026-06-06', { cal: 'addressbook#contacts' }),
  ];
  expect(C.deLosEventos(eventos, [], HOY).map(p => [p.nombre, p.anio])).toEqual([
    ['Ana', 1990],
    ['Leo', null],
    ['Juan', null],
  ]);
});

it('what was noted by hand joins the calendar, also after its date was corrected there', () => {
  const google = C.deLosEventos([evento('Cumple de Ana', '2026-01-04')], [], HOY);
  const antes = mano('ana ', 4, 1, { regalo: 'un libro', anio: 1980 });
  const movida = mano('Ana', 3, 1, { enGoogle: 'Ana' });
  expect(C.fusionar([antes], google)).toMatchObject([
    { nombre: 'Ana', regalo: 'un libro', anio: 1980, idMano: antes.id },
  ]);
  for (const delCalendario of [google, []])
    expect(C.fusionar([antes, mano('Ana', 4, 1)], delCalendario)).toMatchObject([{ anio: 1980 }]);
  expect(C.fusionar([movida, mano('Eva', 9, 9)], google).map(p => [p.nombre, p.dia, p.origen])).toEqual([
    ['Ana', 4, 'google'],
    ['Eva', 9, 'mano'],
  ]);
});

it.each([
  [29, 2, '2027-02-10', '2027-03-01'],
  [29, 2, '2027-03-02', '2028-02-29'],
  [3, 1, HOY, '2027-01-03'],
  [28, 12, HOY, HOY],
])('%d/%d seen on %s falls on %s', (dia, mes, hoy, fecha) =>
  expect(C.proximaFecha({ dia, mes }, hoy)).toBe(fecha),
);

it('a year has 29 February, and no 31 April', () =>
  expect([C.esDiaDelAnio(29, 2), C.esDiaDelAnio(31, 4), C.esDiaDelAnio(1.5, 4)]).toEqual([
    true,
    false,
    false,
  ]));

it('warns ahead and on the day, never in the past', () => {
  const avisos = (avisoDias?: number) => C.fechasDeAviso({ dia: 30, mes: 12, avisoDias }, HOY);
  expect([avisos(), avisos(0), avisos(1)]).toEqual([
    ['2026-12-30'],
    ['2026-12-30'],
    ['2026-12-29', '2026-12-30'],
  ]);
});

it('asks for a present once a birthday, and again the year after', () => {
  const preguntas = (p: Persona, resueltos = {}) =>
    C.necesitanRegalo(C.fusionar([p], []), HOY, { resueltos }).map(({ clave }) => clave);
  const ana = mano('Ana', 3, 1);
  expect(preguntas(ana)).toEqual(['ana|1|3|2027']);
  expect(preguntas(ana, { 'ana|1|3|2027': 'no' })).toEqual([]);
  expect(preguntas({ ...ana, regalo: 'un libro', regaloPara: '2027-01-03' })).toEqual([]);
  // The date was corrected since.
  expect(preguntas({ ...ana, regalo: 'un libro', regaloPara: '2027-01-01' })).toEqual([]);
  expect(preguntas({ ...ana, regalo: 'un libro', regaloPara: '2026-01-03' })).toEqual(['ana|1|3|2027']);
});

it('a saint’s day is asked for once, as what it is', () => {
  const eventos = [
    evento('Santo de Ana', '2027-01-02'),
    evento('Boda de Leo', '2026-12-30', { todoElDia: false }),
  ];
  expect(C.necesitanRegalo(C.deLosEventos(eventos, [], HOY), HOY)).toEqual([]);
  expect(
    C.festivosQuePidenRegalo([...eventos, ...eventos], HOY).map(({ p, clave }) => [p.nombre, clave]),
  ).toEqual([
    ['Leo', 'f|leo|2026-12-30'],
    ['Ana', 'f|ana|2027-01-02'],
  ]);
});
