import { beforeEach, expect, it, vi } from 'vitest';
import datos from '../../../public/data/categorias_gasto.json';
import { D, ponerS, S } from '../../cascara';
import { enPasada, vaciarMemo } from '../../cascara/memo';
import { S_VACIO } from '../../estado';
import { mv } from '../../nucleo/dinero/finanzas/muestras';
import { centimos } from '../../nucleo/tipos/dinero';
import { parteMetas } from './metas';

beforeEach(() => {
  vi.useFakeTimers({ now: new Date('2026-05-10T10:00:00Z') });
  ponerS(S_VACIO());
  vaciarMemo();
  Object.assign(D, { categorias_gasto: datos });
});

it.each([
  ['the rent', 600_000, '600 € al mes de gastos fijos, aguantarías <b>10 meses</b>'],
  ['nothing out of an overdraft', -20_000, 'aguantarías <b>0 meses</b>'],
  ['who knows how much while no cash is noted', null, 'Todavía falta alguna'],
])('the cushion pays %s', (_, cents, frase) => {
  if (cents !== null)
    S.fin.posiciones = [{ id: 'c', nombre: 'Cuenta', clase: 'efectivo', cents: centimos(cents) }];
  S.fin.movimientos = ['2026-02', '2026-03', '2026-04'].map(mes =>
    mv(`${mes}-03`, -60_000, 'ALQUILER', { sub: 'hipoteca' }),
  );
  enPasada(() => expect(parteMetas().replace(/\s+/g, ' ')).toContain(frase));
});
