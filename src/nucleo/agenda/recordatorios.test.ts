import { expect, it } from 'vitest';
import datos from '../../../public/data/recordatorios.json';
import { sumaDias } from '../fechas';
import type { Recordatorio, Repite } from '../tipos/casa';
import { caeEn } from './eventos';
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

it.each([
  ['', '2026-01-31', ['2026-01-31'], ['2026-02-28', '2027-01-31']],
  ['semanal', '2026-03-04', ['2026-03-11', '2027-03-03'], ['2026-02-25', '2026-03-12']],
  [
    'mensual',
    '2026-01-31',
    ['2026-02-28', '2026-03-31', '2026-04-30', '2028-02-29'],
    ['2025-12-31', '2026-03-30'],
  ],
  ['anual', '2024-02-29', ['2028-02-29'], ['2025-02-28', '2025-03-01']],
] as [Repite, string, string[], string[]][])('an event repeated "%s" from %s', (repite, fecha, si, no) => {
  expect(si.filter(dia => !caeEn({ fecha, repite }, dia))).toEqual([]);
  expect(no.filter(dia => caeEn({ fecha, repite }, dia))).toEqual([]);
});
