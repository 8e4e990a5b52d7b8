import { expect, it } from 'vitest';
import { comoSeVive, MOMENTOS_SUPL } from './tomas';

const [HOY, AYER] = ['2026-03-02', '2026-03-01'];
const grupos = () => MOMENTOS_SUPL.map(m => ({ m, hora: m.hora, dentro: [] }));

it.each([
  ['in the small hours the night is still that of yesterday', HOY, '04:59', AYER],
  ['from five on it is that of today', HOY, '05:00', HOY],
  ['another day is as it was', AYER, '04:59', AYER],
])('%s', (_, dia, ahora, noche) => {
  const vividos = comoSeVive(grupos, dia, HOY, ahora);
  expect(vividos).toHaveLength(MOMENTOS_SUPL.length);
  const diaDe = Object.fromEntries(vividos.map(({ m, iso }) => [m.id, iso]));
  expect(diaDe).toMatchObject({ desayuno: dia, comida: dia, cena: noche, noche });
});
