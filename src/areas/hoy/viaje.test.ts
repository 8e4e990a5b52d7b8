import { expect, it, vi } from 'vitest';
import { datosDeSerie } from '../../../pruebas/datos';
import { ponerS, rehacerDerivados } from '../../cascara';
import { ponerDatos } from '../../cascara/datos';
import { S_VACIO } from '../../estado';
import { tarjetaAlVolver, tarjetaAntesDeIrte } from './viaje';

it('the fridge is only left to itself when all go away', () => {
  vi.useFakeTimers({ toFake: ['Date'] });
  ponerDatos(datosDeSerie());
  const hogar = { codigo: 'CASA22', nombre: '', miembros: 2 };
  const miembros = ['ana', 'luis'].map(uid => ({ uid, nombre: uid, desde: '' }));
  const tarjetas = (todos?: true) => {
    ponerS({
      ...S_VACIO(),
      cuenta: { uid: 'ana', email: '', nombre: '', foto: '', hogar },
      hogar: { dominios: { menu: true }, miembros, visto: '' },
      despensa: { lechuga: { n: 1, desde: '2027-01-06' } },
      fuera: [{ id: 'v', desde: '2027-01-12', hasta: '2027-01-17', que: '', origen: 'mano', todos }],
    });
    rehacerDerivados();
    vi.setSystemTime('2027-01-11T10:00');
    const antes = `${tarjetaAntesDeIrte()}`;
    vi.setSystemTime('2027-01-18T10:00');
    return [antes, `${tarjetaAlVolver()}`];
  };
  expect(tarjetas(true)).toEqual([expect.stringContaining('Caduca'), expect.stringContaining('La nevera')]);
  expect(tarjetas()).toEqual(['', '']);
  vi.useRealTimers();
});
