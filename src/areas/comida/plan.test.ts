import { expect, it, vi } from 'vitest';
import { datosDeSerie } from '../../../pruebas/datos';
import { ponerS, S, V } from '../../cascara';
import { ponerDatos } from '../../cascara/datos';
import { S_VACIO } from '../../estado';
import { hoyISO, sumaDias } from '../../nucleo/fechas';
import { platos } from './acciones/platos';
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

it('what a session cooked is not moved to a day up to which it does not keep', () => {
  vi.stubGlobal('requestAnimationFrame', () => 0);
  vi.stubGlobal('document', { querySelector: () => null });
  vi.useFakeTimers({ now: new Date('2026-10-12T08:00:00+02:00') });
  ponerDatos(datosDeSerie());
  const alViernes = (r: string) => {
    ponerS({ ...S_VACIO(), plan: { '2026-10-12': { comida: { r, cocinado: true } } } });
    V.swap = { iso: '2026-10-12', hueco: 'comida' };
    platos['intercambiar-ok']!({ iso: '2026-10-16', h: 'comida' } as never);
    return S.plan['2026-10-16']?.comida?.r;
  };
  expect(alViernes('marmitako')).toBeUndefined();
  expect(alViernes('espinacas-con-garbanzos')).toBe('espinacas-con-garbanzos');
});
