import { expect, test } from 'vitest';
import { enCuanto, proximoConHora } from './proximo';

test('the earliest that is not past, the first one given of several at once', () => {
  const cosas = [
    { hora: '8:00', que: 'Ya pasó' },
    { hora: '21:30', que: 'Cena' },
    { hora: '9:05', que: 'Dentista' },
    { hora: '09:05', que: 'Barrer' },
  ];
  expect(proximoConHora(cosas, 9 * 60 + 5)).toEqual({ hora: '09:05', que: 'Dentista', min: 0 });
  expect(proximoConHora(cosas, 22 * 60)).toBeNull();
});

test.each([
  [5, 'ahora'],
  [6, 'en 6 min'],
  [119, 'en 1 h'],
  [120, 'en 2 h'],
])('%i minutes: %s', (min, texto) => expect(enCuanto(min)).toBe(texto));
