import { beforeAll, expect, it, vi } from 'vitest';
import { datosDeSerie } from '../../../pruebas/datos';
import { ponerS, rehacerDerivados, S } from '../../cascara';
import { ponerDatos } from '../../cascara/datos';
import { S_VACIO } from '../../estado';
import { hoyISO, sumaDias } from '../../nucleo/fechas';
import { acciones, platosDelPlanCon } from './acciones';

vi.useFakeTimers({ now: new Date('2027-01-05T09:00') });
const [ayer, hoy, manana] = [-1, 0, 1].map(n => sumaDias(hoyISO(), n)) as [string, string, string];
beforeAll(() => {
  vi.stubGlobal('requestAnimationFrame', () => 0);
  vi.stubGlobal('document', { querySelector: () => null });
  ponerDatos(datosDeSerie());
});

it('gives the lunch that was to be left over from a dinner a dish of its own once nobody has dinner at home', () => {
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

it('counts among the dishes that hold an allergen what is left over of an eaten one, and what nobody has said', () => {
  const r = 'macarrones-con-atun-y-tomate';
  const sobra = { r, sobras: true, de: ayer };
  for (const [plan, cuantos] of [
    [{ [ayer]: { comida: { r, comido: true } }, [hoy]: { comida: sobra }, [manana]: { cena: sobra } }, 1],
    [{ [hoy]: { comida: { r } }, [manana]: { comida: { ...sobra, de: hoy } } }, 1],
    [{ [hoy]: { comida: { r, comido: true } } }, 0],
    [{ [hoy]: { comida: { r: 'mia' }, cena: { r: 'una-pera' } } }, 1],
  ] as const) {
    ponerS({ ...S_VACIO(), plan, recetas: [{ id: 'mia', mia: true, ingredientes: [] } as never] });
    expect(platosDelPlanCon('gluten')).toBe(cuantos);
  }
});
