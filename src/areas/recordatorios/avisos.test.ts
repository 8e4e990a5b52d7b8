import { afterEach, expect, it, vi } from 'vitest';
import { D, ponerS } from '../../cascara';
import { S_VACIO } from '../../estado/documento';
import { instanteEn } from '../../nucleo/fechas';
import { avisosDeRecordatorios } from './avisos';
import { recordatoriosActivos } from './estado';

afterEach(() => {
  ponerS(S_VACIO());
  vi.useRealTimers();
});

it('rings as long ahead as it says, and on the day itself when that is over', () => {
  vi.useFakeTimers({ now: new Date('2026-03-02T10:00:00+01:00') });
  D.recordatorios = { recordatorios: [] } as unknown as typeof D.recordatorios;
  const cada = { icono: 'campana', nota: '', ultima: '2026-02-10', frecuencia: 30 };
  const recProp = [3, 15].map(aviso => ({ ...cada, id: `r${aviso}`, nombre: `${aviso} días antes`, aviso }));
  ponerS({ ...S_VACIO(), recProp });
  const calendario = {
    ahora: Date.now(),
    hoy: '2026-03-02',
    dias: () => [],
    noches: () => [],
    en: (iso: string, hora?: string | null) => instanteEn(iso, hora!, 'Europe/Madrid'),
  };
  const suenan = [...avisosDeRecordatorios.suenan!(calendario)].map(({ title, at }) => [title, at]);
  expect(suenan).toEqual([
    ['3 días antes', new Date('2026-03-09T09:00:00+01:00')],
    ['15 días antes', new Date('2026-03-12T09:00:00+01:00')],
  ]);
});

it('a weekly one with a week of warning is silent once done', () => {
  vi.useFakeTimers({ now: new Date('2026-03-02T10:00:00+01:00') });
  const cesped = { id: 'r', nombre: 'Césped', icono: '', nota: '', frecuencia: 7, aviso: 7 };
  ponerS({ ...S_VACIO(), recProp: [{ ...cesped, ultima: '2026-03-02' }] });
  expect(recordatoriosActivos()).toEqual([]);
});
