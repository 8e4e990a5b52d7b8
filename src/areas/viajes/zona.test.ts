import { expect, test } from 'vitest';
import { ponerS } from '../../cascara';
import { S_VACIO } from '../../estado';
import { zonaDeDia } from './zona';

test.each([
  ['2026-03-04', '08:30', 'Europe/Madrid'],
  ['2026-03-05', '08:30', 'Europe/Madrid'],
  ['2026-03-05', '14:30', 'Europe/Madrid'],
  ['2026-03-05', '23:00', 'Asia/Tokyo'],
  ['2026-03-06', '08:30', 'Asia/Tokyo'],
])('leaving for Tokyo at noon on the 5th, %s at %s is an hour of %s', (iso, hora, zona) => {
  const viaje = { id: 'vj1', desde: '2026-03-05', hasta: '2026-03-12', que: '', origen: 'mano' as const };
  ponerS({ ...S_VACIO(), fuera: [{ ...viaje, salgo: '12:00', vuelvo: '15:00', zona: 'Asia/Tokyo' }] });
  expect(zonaDeDia(iso, hora)).toBe(zona);
});
