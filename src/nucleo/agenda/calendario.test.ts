import { afterEach, describe, expect, it } from 'vitest';
import { ponerZona, sumaDias } from '../fechas';
import type { EventoCal, SemanaTipo } from '../tipos/casa';
import * as calendario from './calendario';
import { semanaReal } from './calendario/semanaReal';
import { unEvento } from './muestras';

const DIA = '2026-08-28';
const ev = (hora: string | null, hasta: string | null, campos: Partial<EventoCal> = {}) =>
  unEvento('Reunión', DIA, { id: `g:${hora}`, todoElDia: hora === null, hora, hasta, ...campos });
const deDosDias = ev('22:00', null, { hastaDia: sumaDias(DIA, 1) });

describe('events as Google gives them', () => {
  it.each([
    ['2026-08-29', DIA],
    ['2026-08-31', '2026-08-30'],
    [DIA, DIA],
    [undefined, DIA],
  ])('a whole day until %s', (date, hastaDia) => {
    expect(calendario.normalizar({ id: '1', start: { date: DIA }, end: { date } })).toMatchObject({
      id: 'g:1',
      que: '(sin título)',
      fecha: DIA,
      hastaDia,
      todoElDia: true,
    });
  });

  it('leaves out what is cancelled, declined or without a start', () => {
    const start = { dateTime: `${DIA}T10:00:00+02:00` };
    const items = [
      { id: '1', start, status: 'cancelled' },
      { id: '2', start, attendees: [{ self: true, responseStatus: 'declined' }] },
      { id: '3', start: { dateTime: 'mañana' } },
      { id: '6', start, summary: 'Cancelado: Comité' },
      { id: '4', start, location: ' Sala 2 ' },
      { id: '5', start, description: '<p>Llevar <b>pan</b>&nbsp;&amp; vino</p><br>Piso 3 < 4' },
    ];
    expect(calendario.normalizarTodos(items).map(e => [e.id, e.hora, e.nota])).toEqual([
      ['g:4', '10:00', 'Sala 2'],
      ['g:5', '10:00', 'Llevar pan & vino Piso 3 < 4'],
    ]);
  });

  afterEach(() => ponerZona(null));
  it('tells the hour where one is', () => {
    const [casa] = calendario.normalizarTodos([
      { id: '1', start: { dateTime: `${DIA}T00:30:00+02:00` }, end: { dateTime: `${DIA}T02:00:00+02:00` } },
    ]);
    expect(casa).toMatchObject({ fecha: DIA, hora: '00:30', hasta: '02:00' });
    expect(calendario.enZona([casa!], 'Europe/London')[0]).toMatchObject({
      fecha: '2026-08-27',
      hora: '23:30',
      hasta: null,
      hastaDia: DIA,
    });
  });

  it('from midnight to midnight are whole days, wherever one reads it', () => {
    ponerZona('Atlantic/Canary');
    const dias = (...de: string[]) => {
      const [start, end] = de.map(dia => ({ dateTime: `${dia}T00:00:00+02:00` }));
      return calendario.normalizar({ id: '1', start, end });
    };
    expect(dias(DIA, '2026-08-30')).toMatchObject({ fecha: DIA, hastaDia: '2026-08-29', todoElDia: true });
    expect(dias(DIA, DIA)).toMatchObject({ todoElDia: false });
  });

  it.each([
    ['birthday', true],
    ['self', undefined],
    ['anniversary', undefined],
  ])('of the days that Google keeps as birthdays, %s is one: %s', (type, cumple) => {
    const item = { id: '1', eventType: 'birthday', birthdayProperties: { type }, start: { date: DIA } };
    expect(calendario.normalizar(item)).toMatchObject({ tipoEvento: cumple ? 'birthday' : 'default' });
    expect(calendario.normalizar(item)?.cumple).toBe(cumple);
  });

  it.each([
    ['opaque', 'default', 540],
    ['transparent', 'default', 0],
    ['transparent', 'fromGmail', 540],
  ])('%s and %s, it takes %i minutes', (transparency, eventType, minutos) => {
    const [start, end] = ['09', '18'].map(h => ({ dateTime: `${DIA}T${h}:00:00+02:00` }));
    const evento = calendario.normalizar({ id: '1', transparency, eventType, start, end })!;
    expect(calendario.minutosOcupados([evento], DIA)).toBe(minutos);
  });

  it('drops the copies of an event in other calendars, those marked as free first', () => {
    const eventos = [
      ev('10:00', null, { id: 'z', disponible: true }),
      ev('10:00', null, { id: 'a' }),
      ev('10:00', null, { id: 'b', que: ' REUNIÓN ' }),
      ev('11:00', null, { id: 'c' }),
      ev('12:00', null, { id: 'a', que: 'Otra' }),
    ];
    expect(calendario.unicos(eventos).map(({ id }) => id)).toEqual(['a', 'c']);
  });
});

describe('how busy a day is', () => {
  it('counts each minute once', () => {
    const dos = [ev('10:00', '12:00'), ev('11:00', '13:00'), ev(null, null)];
    expect(calendario.minutosOcupados(dos, DIA)).toBe(180);
    expect(calendario.minutosOcupados([ev('23:30', null)], DIA)).toBe(30);
    expect([0, 1, 2].map(n => calendario.minutosDe(deDosDias, sumaDias(DIA, n)))).toEqual([120, 60, 0]);
  });

  it('a dinner past midnight is not on the next day too', () => {
    const [inicioMs, finMs] = [21.5, 24.5].map(h => Date.parse(`${DIA}T00:00+02:00`) + h * 3_600_000);
    const cena = ev('21:30', null, { hastaDia: '2026-08-29', inicioMs, finMs });
    expect([DIA, '2026-08-29'].map(dia => calendario.expandir([cena], dia).length)).toEqual([1, 0]);
  });

  it('a weekend away takes the meals until its end', () => {
    const [inicioMs, finMs] = ['2026-08-28T18:00+02:00', '2026-08-30T20:00+02:00'].map(t =>
      Date.parse(t),
    ) as [number, number];
    const finde = ev('18:00', null, { hastaDia: '2026-08-30', inicioMs, finMs });
    expect(calendario.sugerenciasFuera([finde], '2026-08-30').map(({ hueco }) => hueco)).toEqual(['comida']);
    const hasta = ['28', '29', '30'].map(d => calendario.expandir([finde], `2026-08-${d}`)[0]?.hasta);
    expect(hasta).toEqual([null, null, '20:00']);
  });

  it('lightens the house and the kitchen, never the other way round', () => {
    expect([undefined, 180, 200, 240, 300, 400].map(calendario.factorAgenda)).toEqual([
      1, 1, 0.942, 0.825, 0.65, 0.65,
    ]);
    const casos = [
      [25, 180],
      [25, 240],
      [25, 600],
      [5, 600],
      [0, 600],
    ] as const;
    expect(casos.map(([b, m]) => calendario.minutosCocina(b, m))).toEqual([25, 18, 10, 5, 0]);
  });

  it.each([
    ['12:00', '13:30', 'comida', false],
    ['12:00', '13:31', 'comida', true],
    ['23:30', null, 'cena', false],
    ['20:30', null, 'cena', true],
    [null, null, 'comida', false],
    ['14:00', '15:00', 'merienda', false],
  ])('from %s to %s gets in the way of %s: %s', (hora, hasta, hueco, pisa) => {
    expect(calendario.pisaHueco(ev(hora, hasta), hueco)).toBe(pisa);
  });

  it('proposes one event for each meal, and the next once dismissed', () => {
    const eventos = [ev('14:30', '15:30'), ev('14:00', '15:00'), ev('21:30', null)];
    const fuera = (opciones = {}) =>
      calendario.sugerenciasFuera(eventos, DIA, opciones).map(({ hueco, ev: e }) => `${hueco} ${e.hora}`);
    expect(fuera()).toEqual(['comida 14:00', 'cena 21:30']);
    expect(fuera({ ignora: { [`${DIA}:comida:g:14:00`]: true }, yaFuera: { cena: true } })).toEqual([
      'comida 14:30',
    ]);
  });

  it('compares the last weeks with the usual one', () => {
    const semana: SemanaTipo = [
      { d: 2, nombre: 'martes', libre: false, minutos_cocina: 40, bloques: [] },
      { d: 6, nombre: 'sábado', libre: true, minutos_cocina: 60, bloques: [] },
    ];
    const ocupa = (dia: string, minutos: number) => {
      const fin = 540 + minutos;
      const hasta = `${Math.floor(fin / 60)}:${String(fin % 60).padStart(2, '0')}`;
      return ev('09:00', hasta, { fecha: dia, hastaDia: dia });
    };
    // Thursday 27 August 2026: the last four Tuesdays and Saturdays.
    const martes = ['04', '11', '18', '25'].map(d => ocupa(`2026-08-${d}`, 300));
    const sabados = ['08', '15', '22'].map((d, i) => ocupa(`2026-08-${d}`, [250, 260, 300][i]!));
    expect(semanaReal([...martes, ...sabados], semana, { hoy: '2026-08-27' })).toEqual([
      { d: 2, nombre: 'martes', que: 'cocina', ahora: 40, propuesto: 25, ocupado: 300 },
      { d: 6, nombre: 'sábado', que: 'libre', ocupado: 255 },
    ]);
    expect(semanaReal(sabados.slice(1), semana, { hoy: '2026-08-27' })).toEqual([]);
  });
});

it('puts hours and ages in words', () => {
  const [, sigue] = [DIA, sumaDias(DIA, 1)].map(dia => calendario.expandir([deDosDias], dia)[0]);
  expect(
    [ev('14:30', '16:00'), ev('14:30', null), ev(null, null), sigue, null].map(calendario.horario),
  ).toEqual(['14:30 – 16:00', '14:30', 'todo el día', 'sigue', '']);
  const ahora = Date.parse(`${DIA}T12:00:00Z`);
  const edad = (minutos: number) =>
    calendario.frescura(new Date(ahora - minutos * 60_000).toISOString(), ahora);
  expect([1, 1.5, 45, 89, 72 * 60].map(edad)).toEqual([
    'ahora mismo',
    'hace 2 min',
    'hace 45 min',
    'hace 1 h',
    'hace 3 días',
  ]);
  expect(calendario.frescura('', ahora)).toBeNull();
});
