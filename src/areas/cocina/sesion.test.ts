import { beforeEach, expect, it, vi } from 'vitest';
import { datosDeSerie } from '../../../pruebas/datos';
import { ponerS, S } from '../../cascara';
import { ponerDatos } from '../../cascara/datos';
import { vaciarMemo } from '../../cascara/memo';
import { S_VACIO } from '../../estado';
import { coreografiaSesion } from './sesion';

const LUNES = '2026-10-12';
const MARTES = '2026-10-13';

/** The Sunday of a session, at ten. */
beforeEach(() => {
  vi.stubGlobal('requestAnimationFrame', () => 0);
  vi.useFakeTimers({ now: new Date('2026-10-11T10:00:00+02:00') });
  ponerDatos(datosDeSerie());
  ponerS(S_VACIO());
  vaciarMemo();
});

it('cooks no base that the kitchen has no device for', () => {
  S.plan = {
    [LUNES]: { comida: { r: 'espinacas-con-garbanzos' } },
    [MARTES]: { comida: { r: 'lentejas-con-arroz' } },
  };
  const bases = () => {
    vaciarMemo();
    return coreografiaSesion().bases.map(({ id }) => id);
  };
  expect(bases()).toEqual(['garbanzos-cocidos', 'lentejas-cocidas']);
  S.equipo = { olla: false };
  expect(bases()).toEqual(['lentejas-cocidas']);
});
