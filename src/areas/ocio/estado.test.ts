import { expect, test } from 'vitest';
import { librePorLaTardeCon } from './estado';

test.each([
  ['nothing on', [], '18:00', 240],
  ['one that began before eight', [{ que: 'Curso', hora: '19:30', hasta: '21:00' }], '18:00', 180],
  ['an hour for one without end', [{ que: 'Llamada', hora: '22:00' }], '18:00', 180],
  ['a party past midnight', [{ que: 'Fiesta', hora: '21:00', hasta: '00:30' }], '18:00', 60],
  ['late in the evening', [], '23:15', 45],
  ['what lasts the whole day', [{ que: 'Feria', hora: '20:00', todoElDia: true }], '18:00', 240],
])('free minutes tonight: %s', (_, eventos, ahora, libres) =>
  expect(librePorLaTardeCon(eventos, ahora)).toBe(libres),
);
