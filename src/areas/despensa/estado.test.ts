import { afterEach, expect, it, vi } from 'vitest';
import { datosDeSerie } from '../../../pruebas/datos';
import { ponerS, S } from '../../cascara';
import { ponerDatos } from '../../cascara/datos';
import { vaciarMemo } from '../../cascara/memo';
import { S_VACIO } from '../../estado';
import { unaReceta } from '../../nucleo/compra/compra/muestras';
import type { HuecoPlan } from '../../nucleo/tipos/comida';
import { caduquean, cubreDespensa, gastarLoComido, llegaACasa, tengoEnCasa, urgeGastar } from './servicios';

afterEach(() => {
  vi.useRealTimers();
});

const plato = unaReceta('plato', { ingredientes: [{ p: 'merluza', c: 100, u: 'g' }] });

const ponHora = (iso: string) => {
  vi.useFakeTimers({ now: Date.parse(`${iso}T20:00+01:00`) });
  vaciarMemo();
};
/** A home that has just begun, with a dish of 100 g of hake. */
function empieza() {
  ponHora('2026-03-01');
  ponerDatos(datosDeSerie());
  ponerS({ ...S_VACIO(), recetas: [plato] });
}

it.each<[string, string, { habia?: number; marcada?: boolean }, number]>([
  ['of this evening, nothing', '2026-03-03', {}, 200],
  ['of yesterday, lunch but not breakfast', '2026-03-02', {}, 100],
  ['of yesterday, lunch, though somebody marked it before', '2026-03-02', { marcada: true }, 100],
  ['of yesterday, what the old stock gave is taken once', '2026-03-02', { habia: 300 }, 300],
])('of what a receipt brings home, the meals of its day take %s', (_, dia, { habia, marcada }, quedan) => {
  empieza();
  if (habia) llegaACasa('merluza', habia);
  ponHora('2026-03-03');
  const comida: HuecoPlan = { r: 'plato' };
  S.plan[dia] = { desayuno: { r: 'plato' }, comida };
  if (marcada) gastarLoComido(comida, 1, { iso: dia, h: 'comida' });
  if (marcada) comida.comido = true;
  vaciarMemo();
  llegaACasa('merluza', 200, { hoy: dia });
  vaciarMemo();
  expect(tengoEnCasa('merluza')).toBe(quedan);
});

it.each([
  ['on its last day', '2026-03-03', true, 1],
  ['two weeks past its date, which were spent away', '2026-03-17', false, 1],
  ['three weeks past it', '2026-03-24', false, 0],
])('of the hake in the fridge: %s', (_, dia, sirve, seDice) => {
  ponHora(dia);
  ponerDatos(datosDeSerie());
  const fuera = [{ id: 'v', desde: '2026-03-03', hasta: '2026-03-16', que: '', origen: 'mano' as const }];
  ponerS({ ...S_VACIO(), fuera, despensa: { merluza: { n: 1, desde: '2026-03-01' } } });
  vaciarMemo();
  expect([cubreDespensa()(plato), 'merluza' in urgeGastar()]).toEqual([sirve, sirve]);
  expect(caduquean()).toHaveLength(seDice);
});

it('the frozen fish that a meal took is gone, also once there is fresh again', () => {
  empieza();
  llegaACasa('merluza-congelada', 500);
  S.plan['2026-03-02'] = { comida: { r: 'plato' } };
  ponHora('2026-03-03');
  const llegan = ['merluza-congelada', 'merluza'];
  for (const p of llegan) llegaACasa(p, 200);
  vaciarMemo();
  expect(llegan.map(tengoEnCasa)).toEqual([600, 200]);
});
