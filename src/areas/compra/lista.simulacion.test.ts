import { afterEach, expect, it, vi } from 'vitest';
import { datosDeSerie } from '../../../pruebas/datos';
import { ponerS, S } from '../../cascara';
import { ponerDatos } from '../../cascara/datos';
import { vaciarMemo } from '../../cascara/memo';
import { S_VACIO } from '../../estado';
import { azarDe } from '../../nucleo/azar';
import { HUECOS } from '../../nucleo/comida/huecos';
import { hoyISO, sumaDias } from '../../nucleo/fechas';
import type { AjusteCompra } from '../../nucleo/tipos/compra';
import {
  comerEnCasa,
  comerFuera,
  diasDe7,
  planearDias,
  ponerPlato,
  regenerarDia,
  regenerarHueco,
} from '../comida/servicios';
import { cambiarMenu, compraDesdePlan, marcarLinea } from './servicios';

afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});

it.each<[string, Partial<AjusteCompra>]>([
  ['whenever the list is made', {}],
  ['on Saturdays', { dia: 6 }],
  ['all at once', { fresco: 'no' }],
  ['on the eve of the session, and fresh on Thursdays', { dia: 'sesion', fresco: 4 }],
])('whoever shops %s has on the list what a changing menu needs, and no more', (_, ajuste) => {
  vi.useFakeTimers({ now: Date.parse('2026-03-02T09:00+01:00') });
  vi.stubGlobal('requestAnimationFrame', () => 0);
  vi.stubGlobal('document', { querySelector: () => null });
  vi.spyOn(console, 'error').mockReturnValue();
  const azar = azarDe(7);
  vi.spyOn(Math, 'random').mockImplementation(azar);
  ponerDatos(datosDeSerie());
  ponerS({ ...S_VACIO(), semana: '2026-03-02' });
  S.perfil.compra = ajuste as AjusteCompra;
  for (const lunes of ['2026-03-02', '2026-03-09']) planearDias(diasDe7(lunes));

  const enLista = () =>
    S.compra.map(l => `${l.p} ${l.cant} ${l.porFresco ?? ''} ${l.tanda} ${l.hecho}`).sort();
  const pasaElMenu = () => {
    vaciarMemo();
    compraDesdePlan(2);
    return enLista();
  };
  const uno = <T>(de: readonly T[]): T => de[Math.floor(azar() * de.length)]!;
  expect(pasaElMenu().length).toBeGreaterThan(50);
  for (let paso = 0; paso < 20; paso++) {
    const [iso, hueco] = [sumaDias(hoyISO(), Math.floor(azar() * 14)), uno(HUECOS)];
    const cambios = {
      'eat out': () => comerFuera([{ iso, hueco }]),
      'eat at home': () => comerEnCasa(iso, hueco),
      'redo the day': () => regenerarDia(iso),
      'something else': () => regenerarHueco(iso, hueco),
      'cook it in the session': () => {
        const celda = S.plan[iso]?.[hueco];
        if (celda?.r) celda.enSesion = !celda.enSesion;
      },
      'a dish by hand': () => ponerPlato(iso, hueco, 'pollo-al-curry-con-leche-de-coco'),
    };
    const [cual, cambio] = uno(Object.entries(cambios));
    cambiarMenu<unknown>(cual, cambio);
    const lista = enLista();
    expect(lista, `${cual}, ${hueco} of ${iso}`).toEqual(pasaElMenu());
    marcarLinea(S.compra.find(l => !l.hecho)!);
    pasaElMenu();
  }
});
