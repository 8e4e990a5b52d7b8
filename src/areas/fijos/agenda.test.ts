import { expect, it, vi } from 'vitest';
import datos from '../../../public/data/categorias_gasto.json';
import { D, ponerS, S } from '../../cascara';
import { vaciarMemo } from '../../cascara/memo';
import { S_VACIO } from '../../estado';
import { mv } from '../../nucleo/dinero/finanzas/muestras';
import { emparejarInternos } from '../finanzas/servicios';
import { tarjetaAgendaFin } from './agenda';

it('what the broker invests each month is expected once, also before its last statement is in', () => {
  vi.useFakeTimers({ now: new Date('2026-06-10T10:00:00Z') });
  Object.assign(D, { categorias_gasto: datos });
  ponerS(S_VACIO());
  const alMes = (dia: string, euros: number, concepto: string, cuenta: string, sub: string) =>
    [2, 3, 4, 5].map(mes => mv(`2026-0${mes}-${dia}`, euros * 100, concepto, { cuenta, sub }));
  const ingresos = alMes('24', 200, 'INGRESO', 'broker', 'otros-ing');
  const movimientos = [
    ...alMes('23', -200, 'TRANSFERENCIA AL BROKER', 'banco', 'aportacion'),
    ...alMes('26', -200, 'SAVINGS PLAN EXECUTION', 'broker', 'valores'),
    ...ingresos.slice(0, -1),
  ];
  const espera = () => {
    vaciarMemo();
    emparejarInternos();
    return String(tarjetaAgendaFin()).match(/<b>(\S+)\s€<\/b> de salida/)?.[1];
  };
  S.fin.movimientos = movimientos;
  const antes = espera();
  S.fin.movimientos = [...movimientos, ingresos.at(-1)!];
  expect([antes, espera()]).toEqual(['-200,00', '-200,00']);
  vi.useRealTimers();
});
