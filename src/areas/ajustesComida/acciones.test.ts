import { expect, it, vi } from 'vitest';
import { datosDeSerie } from '../../../pruebas/datos';
import { ponerS, rehacerDerivados, S } from '../../cascara';
import { ponerDatos } from '../../cascara/datos';
import { S_VACIO } from '../../estado';
import { hoyISO, sumaDias } from '../../nucleo/fechas';
import { acciones } from './acciones';

it('gives the lunch that was to be left over from a dinner a dish of its own once nobody has dinner at home', () => {
  vi.useFakeTimers({ now: new Date('2027-01-04T09:00') });
  vi.stubGlobal('requestAnimationFrame', () => 0);
  vi.stubGlobal('document', { querySelector: () => null });
  ponerDatos(datosDeSerie());
  const [hoy, manana] = [hoyISO(), sumaDias(hoyISO(), 1)];
  const r = 'lentejas-con-verduras';
  ponerS({
    ...S_VACIO(),
    plan: { [hoy]: { cena: { r, rac: 2 } }, [manana]: { comida: { r, sobras: true, de: hoy } } },
  });
  rehacerDerivados();
  acciones['hueco-dia']({ id: 'cena' } as never);
  expect(S.plan[manana]?.comida?.r).toBeTruthy();
  expect(S.plan[manana]?.comida?.sobras).toBeUndefined();
});
