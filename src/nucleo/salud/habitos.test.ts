import { expect, test } from 'vitest';
import { alternar, avanceSemana, diasTexto, metaTexto, nuevo, tocaEl } from './habitos';

test('the week counts the due days that were done, and begins anew on Monday', () => {
  // Monday, Wednesday and Friday, from a Wednesday on.
  const h = nuevo({ nombre: 'Leer', dias: [4, 0, 2, 2, 9] }, '2026-03-04', 1);
  const hoy = '2026-03-07';
  let marcas = {};
  for (const dia of ['2026-03-04', hoy, '2026-03-08']) marcas = alternar(marcas, h.id, dia, hoy);
  expect(marcas).toEqual({ [h.id]: { '2026-03-04': true, [hoy]: true } });
  expect(avanceSemana(h, marcas, hoy, hoy)).toEqual({ tocan: 2, hechos: 1 });
  expect(avanceSemana(h, marcas, '2026-03-09', '2026-03-09')).toEqual({ tocan: 3, hechos: 0 });
  expect(tocaEl({ ...h, archivado: true }, '2026-03-09')).toBe(false);
  expect(alternar(marcas, h.id, hoy, hoy)).toEqual({ [h.id]: { '2026-03-04': true } });
});

test.each([
  [[], 'todos los días'],
  [[0, 1, 2, 3, 4], 'de lunes a viernes'],
  [[5, 6], 'los fines de semana'],
  [[6], 'los domingos'],
  [[0], 'los lunes'],
  [[1, 3, 5], 'M, J y S'],
])('weekdays %j', (dias, texto) => expect(diasTexto(dias)).toBe(texto));

test('all seven days are every day; an empty amount is no goal', () => {
  const h = nuevo({ dias: [0, 1, 2, 3, 4, 5, 6], meta: { n: 0, u: 'km' }, hora: '25:00' }, '2026-03-04', 1);
  expect(h).toMatchObject({ nombre: 'Hábito', dias: [], meta: null, hora: '' });
  expect(
    [
      { n: 1, u: 'veces' },
      { n: 2.5, u: 'km' },
    ].map(metaTexto),
  ).toEqual(['1 vez', '2,5 km']);
});
