import { expect, test } from 'vitest';
import type { TituloOcio } from '../tipos/modulos';
import * as O from './ocio';

const HOY = '2026-03-02';
const titulo = (nombre: string, mas: Partial<TituloOcio> = {}) =>
  O.normaliza({ id: nombre, nombre, desde: HOY, ...mas });
const nombres = (titulos: TituloOcio[], opciones: O.OpcionesHoy = {}) =>
  O.queVerHoy(titulos, { hoy: HOY, ...opciones }).lista.map(t => t.nombre);

test('what is half way comes first, then what has waited longest, books last', () => {
  const lista = [
    titulo('libro', { tipo: 'libro', desde: '2026-01-31' }),
    titulo('un mes', { desde: '2026-01-31' }),
    titulo('dos meses', { desde: '2025-01-01' }),
    titulo('a medias', { estado: 'enCurso' }),
  ];
  expect(nombres(lista, { n: 9 })).toEqual(['a medias', 'dos meses', 'un mes', 'libro']);
  const suyo = titulo('de Eva', { quien: 'eva' });
  expect(nombres([...lista, suyo], { canje: { uid: 'eva' }, n: 1 })).toEqual(['de Eva']);
});

test.each([
  [[titulo('x', { estado: 'visto' })], 240, 'nada apuntado'],
  [[titulo('x', { minutos: 300 })], 240, 'no cabe'],
  [[titulo('x')], O.minutosLibres({ ocupadosTarde: 300 }), 'no cabe'],
  [[titulo('x')], 120, ''],
])('%# with %d minutes free: "%s"', (titulos, libres, porque) =>
  expect(O.queVerHoy(titulos, { libres }).porque).toBe(porque),
);

test('a record is brought into shape', () =>
  expect(O.normaliza({ tipo: 'juego', nota: 7, minutos: 0, nombre: ' Dune ', con: 'eva' }, 36)).toEqual({
    id: 'oc10',
    tipo: 'peli',
    estado: 'quiero',
    nombre: 'Dune',
    nota: null,
    progreso: '',
    minutos: null,
    desde: '',
    hasta: '',
    con: [],
    notas: '',
    quien: '',
  }));

test.each([
  ['nothing on', [], '18:00', 240],
  ['one that began before eight', [{ que: 'Curso', hora: '19:30', hasta: '21:00' }], '18:00', 180],
  ['an hour for one without end', [{ que: 'Llamada', hora: '22:00' }], '18:00', 180],
  ['none for one that began before eight', [{ que: 'Compra', hora: '19:30' }], '18:00', 240],
  ['a party past midnight', [{ que: 'Fiesta', hora: '21:00', hasta: '00:30' }], '18:00', 60],
  [
    "a dinner of Google's past midnight",
    [{ que: 'Cena', hora: '21:30', hasta: null, inicioMs: 0, finMs: 3 * 3_600_000 }],
    '18:00',
    90,
  ],
  ['late in the evening', [], '23:15', 45],
  ['what lasts the whole day', [{ que: 'Feria', hora: '20:00', todoElDia: true }], '18:00', 240],
])('free minutes tonight: %s', (_, eventos, ahora, libres) =>
  expect(O.librePorLaTardeCon(eventos, ahora)).toBe(libres),
);
