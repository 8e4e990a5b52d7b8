import { expect, it, vi } from 'vitest';
import { datosDeSerie } from '../../../pruebas/datos';
import { ponerS, S } from '../../cascara';
import { ponerDatos } from '../../cascara/datos';
import { S_VACIO } from '../../estado';
import { hoyISO, sumaDias } from '../../nucleo/fechas';
import { regenerarDia, saldarCongelador } from './plan';

it('leaves the freezer of a shared kitchen alone until the others have said what is left in it', () => {
  vi.stubGlobal('requestAnimationFrame', () => 0);
  // The save that follows each change has no storage here.
  vi.useFakeTimers();
  const ayer = sumaDias(hoyISO(), -1);
  const hogar = { codigo: 'CASA22', nombre: '', miembros: 2 };
  ponerS({
    ...S_VACIO(),
    plan: { [ayer]: { cena: { r: 'sopa', congelar: 2 } } },
    cuenta: { uid: 'ana', email: '', nombre: '', foto: '', hogar },
    hogar: { dominios: { menu: true, compra: true }, miembros: [], visto: '' },
  });
  saldarCongelador();
  expect(S.congelador).toEqual([]);
  saldarCongelador({ trasElHogar: true });
  expect(S.congelador).toMatchObject([{ r: 'sopa', raciones: 2 }]);
});

it('a pinned lunch from work goes too once one is allergic to it', () => {
  vi.stubGlobal('requestAnimationFrame', () => 0);
  vi.useFakeTimers();
  ponerDatos(datosDeSerie());
  const manana = sumaDias(hoyISO(), 1);
  const delTrabajo = { r: 'macarrones-con-atun-y-tomate', fuera: true, porHabitual: true, fijo: true };
  ponerS({ ...S_VACIO(), plan: { [manana]: { comida: delTrabajo } } });
  S.perfil.alergias = ['pescado'];
  regenerarDia(manana);
  expect(S.plan[manana]?.comida?.r).not.toBe(delTrabajo.r);
});
