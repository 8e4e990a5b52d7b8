import { expect, it } from 'vitest';
import datos from '../../../public/data/recordatorios.json';
import { sumaDias } from '../fechas';
import type { Recordatorio } from '../tipos/casa';
import { recordatoriosActivos, recordatoriosVivos } from './recordatorios';

const HOY = '2026-03-02';
const CATALOGO = datos.recordatorios as Recordatorio[];

it('warns of what is about to come back, the most overdue first', () => {
  const vivos = (hace: number, modulo = false) =>
    recordatoriosVivos(
      CATALOGO,
      {
        pelo: { ultima: sumaDias(HOY, -hace) },
        itv: { ultima: '2020-01-01', off: true },
        contadores: { ultima: '2025-01-01' },
      },
      [{ ...CATALOGO[0]!, id: 'r1', ultima: sumaDias(HOY, -35) }],
      () => modulo,
    );
  const activos = (hace: number, modulo?: boolean) =>
    recordatoriosActivos(vivos(hace, modulo), HOY).map(({ r, e }) => `${r.id} ${e.estado} ${e.dias}`);
  expect(activos(30)).toEqual(['r1 pronto 0']);
  expect(activos(32)).toEqual(['r1 pronto 0', 'pelo pronto 3']);
  expect(activos(36)).toEqual(['pelo urgente -1', 'r1 pronto 0']);
  expect(activos(30, true)[0]).toMatch(/^contadores urgente/);
});
