import { beforeEach, expect, it } from 'vitest';
import { ponerS, S } from '../../../cascara';
import { S_VACIO } from '../../../estado';
import { centimos, type Movimiento } from '../../../nucleo/tipos/dinero';
import type { Vehiculo } from '../../../nucleo/tipos/modulos';
import { apuntaVehiculo, selectorVehiculo } from './vehiculo';

const gasto = (sub: string, mas: Partial<Movimiento> = {}): Movimiento => ({
  id: 'm',
  fecha: '2026-06-01',
  cents: centimos(-300),
  sub,
  ...mas,
});
beforeEach(() => {
  ponerS(S_VACIO());
  S.vehiculos = [{ id: 'v1', nombre: 'Furgoneta' } as Vehiculo];
});

it.each<[string, Movimiento, 'ticked' | 'not ticked' | 'not asked']>([
  ['a parking', gasto('parking'), 'ticked'],
  ['a parking that is not the car’s', gasto('parking', { noEsDelCoche: true }), 'not ticked'],
  ['the road tax', gasto('impuestos'), 'not ticked'],
  ['the road tax of this car', gasto('impuestos', { vehiculo: 'v1' }), 'ticked'],
  ['groceries', gasto('super'), 'not asked'],
  ['a refund of fuel', gasto('gasolina', { cents: centimos(300) }), 'not asked'],
])('whether %s is a cost of the only car', (_, m, es) => {
  const pregunta = selectorVehiculo(m);
  expect(pregunta.includes(' checked') ? 'ticked' : pregunta ? 'not ticked' : 'not asked').toBe(es);
});

it('an answer takes the place of the one before; without a question nothing changes', () => {
  const m = gasto('parking');
  apuntaVehiculo(m, '');
  expect(m.noEsDelCoche).toBe(true);
  apuntaVehiculo(m, 'v1');
  apuntaVehiculo(m, undefined);
  expect(m).toEqual(gasto('parking', { vehiculo: 'v1' }));
});
