import { expect, test } from 'vitest';
import { ponerS, S } from '../../cascara';
import { S_VACIO } from '../../estado/documento';
import { hoyISO, sumaDias } from '../../nucleo/fechas';
import { vence } from './vence';

test('what a vehicle needs says when, and agrees', () => {
  const coche = { id: 'v1', nombre: 'El coche', marca: '', modelo: '', anio: '', matricula: '', hitos: [] };
  const toca = (tipo: string, dias: number) => ({ tipo, fecha: sumaDias(hoyISO(), dias), km: 0, aviso: 30 });
  const proximos = [
    toca('itv', -3),
    toca('neumaticos', -2),
    // One reading tells that it has gone by, and not when.
    { tipo: 'aceite', fecha: '', km: 12_000, aviso: 30 },
    toca('seguro', 1),
  ];
  ponerS(S_VACIO());
  S.vehiculos = [{ ...coche, km: 12_500, kmFecha: hoyISO(), proximos }];
  expect(vence.cosas().map(({ plazo, urge }) => [plazo, urge])).toEqual([
    ['Tocaba hace 3 días', 'ITV: vencida'],
    ['Tocaba hace 2 días', 'Neumáticos: vencidos'],
    ['Tocaba · te quedan 0 km', 'Cambio de aceite: vencido'],
    ['Toca mañana', 'Seguro: toca mañana'],
  ]);
});
