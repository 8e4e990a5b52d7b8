import { afterEach, expect, it, vi } from 'vitest';
import { datosDeSerie } from '../../../pruebas/datos';
import { ponerS, S } from '../../cascara';
import { ponerDatos } from '../../cascara/datos';
import { vaciarMemo } from '../../cascara/memo';
import { S_VACIO } from '../../estado';
import { unaReceta } from '../../nucleo/compra/compra/muestras';
import { cubreDespensa, llegaACasa, tengoEnCasa, urgeGastar } from './servicios';

afterEach(() => {
  vi.useRealTimers();
});

const plato = unaReceta('plato', { ingredientes: [{ p: 'merluza', c: 100, u: 'g' }] });

it.each([
  ['of this evening, nothing', '2026-03-03', 200],
  ['of yesterday, lunch but not breakfast', '2026-03-02', 100],
])('of what a receipt brings home, the meals of its day take %s', (_, dia, quedan) => {
  vi.useFakeTimers({ now: Date.parse('2026-03-03T20:00+01:00') });
  ponerDatos(datosDeSerie());
  ponerS({ ...S_VACIO(), recetas: [plato] });
  S.plan[dia] = { desayuno: { r: 'plato' }, comida: { r: 'plato' } };
  llegaACasa('merluza', 200, { hoy: dia });
  vaciarMemo();
  expect(tengoEnCasa('merluza')).toBe(quedan);
});

it.each([
  ['on its last day', '2026-03-03', true],
  ['two weeks past its date', '2026-03-17', false],
])('a dish can be cooked with the hake that is there: %s', (_, dia, sirve) => {
  vi.useFakeTimers({ now: Date.parse(`${dia}T20:00+01:00`) });
  ponerDatos(datosDeSerie());
  ponerS({ ...S_VACIO(), despensa: { merluza: { n: 1, desde: '2026-03-01' } } });
  vaciarMemo();
  expect([cubreDespensa()(plato), 'merluza' in urgeGastar()]).toEqual([sirve, sirve]);
});
