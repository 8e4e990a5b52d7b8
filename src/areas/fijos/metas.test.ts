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

const alquiler = ['2026-02', '2026-03', '2026-04'].map(mes =>
  mv(`${mes}-03`, -60_000, 'ALQUILER', { sub: 'hipoteca' }),
);
const comida = ['MERCADONA', 'LIDL', 'ALDI'].map((tienda, i) =>
  mv(alquiler[i]!.fecha, -40_000, tienda, { sub: 'super' }),
);

it.each([
  ['the rent alone', 600_000, alquiler, '600 € al mes de gastos fijos, aguantarías <b>10 meses</b>'],
  [
    'the food, too',
    600_000,
    [...alquiler, ...comida],
    '1.000 € al mes de gastos, aguantarías <b>6 meses</b>',
  ],
  [
    'the food, too, where older months have only their payslips',
    600_000,
    [
      ...alquiler,
      ...comida,
      ...['2025-10', '2025-11', '2025-12', '2026-01'].map(mes =>
        mv(`${mes}-28`, 150_000, 'Nómina', { sub: 'nomina' }),
      ),
    ],
    'aguantarías <b>6 meses</b>',
  ],
  ['nothing out of an overdraft', -20_000, alquiler, 'aguantarías <b>0 meses</b>'],
])('the cushion pays %s', (_, cents, movimientos, frase) => {
  S.fin.posiciones = [{ id: 'c', nombre: 'Cuenta', clase: 'efectivo', cents: centimos(cents) }];
  S.fin.movimientos = movimientos;
  enPasada(() => expect(parteMetas().replace(/\s+/g, ' ')).toContain(frase));
});
