import { describe, expect, it } from 'vitest';
import { centimos, type Operacion, type Posicion, type Renta } from '../../tipos/dinero';
import { conLoGuardado, fundirRentas, noListadas, vendida } from './fundir';
import type { PosicionLeida } from './posiciones';

const op = (iso: string, unidades: number) => ({ iso, unidades, precioCents: 1000 });
const pos = (lotes: Operacion[], mas: Partial<Posicion> = {}): Posicion => ({
  id: 'p',
  nombre: 'Acme',
  isin: 'A',
  lotes,
  ventas: [],
  ...mas,
});
const leida = (...lotes: ReturnType<typeof op>[]) =>
  ({ isin: 'A', nombre: 'Acme', lotes, ventas: [], rentas: [] }) as unknown as PosicionLeida;

describe('the operations of a document', () => {
  const SEGUNDO = { desde: '2026-07-01', hasta: '2026-12-31' };
  const unidades = ({ lotes }: PosicionLeida) => lotes.map(l => [l.iso, l.unidades]);

  it('take the place of those of its own days only', () => {
    const guardada = pos([op('2026-02-01', 5), op('2026-08-01', 9), op('2027-01-02', 1)]);
    expect(unidades(conLoGuardado(leida(op('2026-08-02', 3)), guardada, [], SEGUNDO))).toEqual([
      ['2026-02-01', 5],
      ['2026-08-02', 3],
      ['2027-01-02', 1],
    ]);
  });

  it('go through the splits that are noted, each with what came before it', () => {
    const split = { id: 's', posId: 'p', iso: '2026-09-01', factor: 10, tipo: 'split' as const };
    const fresca = leida(op('2026-08-01', 1), op('2026-10-01', 2));
    expect(unidades(conLoGuardado(fresca, pos([op('2026-08-01', 10)]), [split], SEGUNDO))).toEqual([
      ['2026-08-01', 10],
      ['2026-10-01', 2],
    ]);
  });

  // Three became thirty. With one known, 27 more made it 28 for 1; two of them may also have been taken off since.
  it.each([28, 10])(
    'leave a split at ten for one, noted as %s, once the purchases before it are there',
    factor => {
      const split = { id: 's', posId: 'p', iso: '2027-03-01', factor, tipo: 'split' as const, extra: 27 };
      const guardada = pos([op('2027-01-02', factor)]);
      const junta = conLoGuardado(leida(op('2026-08-01', 2)), guardada, [split], SEGUNDO);
      expect([unidades(junta), junta.splits]).toEqual([
        [
          ['2026-08-01', 20],
          ['2027-01-02', 10],
        ],
        [{ ...split, factor: 10 }],
      ]);
    },
  );
});

it.each<[string, Posicion, boolean]>([
  ['nothing is left of what was bought', pos([op('2026-01-01', 5)], { ventas: [op('2026-03-01', 5)] }), true],
  [
    'the broker still lists it later',
    pos([op('2026-01-01', 5)], { ventas: [op('2026-03-01', 5)], unidades: 2, visto: '2026-04-01' }),
    false,
  ],
  [
    'the first purchases are not known',
    pos([], { ventas: [op('2026-03-01', 5)], unidades: 9, visto: '2026-02-01' }),
    false,
  ],
  [
    'the last snapshot had dropped it',
    pos([op('2026-01-01', 5)], { unidades: 0, visto: '2026-04-01' }),
    true,
  ],
  ['it was bought again since', pos([op('2026-05-01', 5)], { unidades: 0, visto: '2026-04-01' }), false],
  ['only its value is known', pos([]), false],
])('whether a position is gone when %s', (_, una, si) => expect(vendida(una)).toBe(si));

it('a snapshot drops what it does not list only if it was read whole and is the latest word', () => {
  const suya = pos([], { unidades: 5, visto: '2026-03-01' });
  const deOtro = pos([op('2026-01-01', 5)], { id: 'otro', isin: 'B' });
  const faltan = (cuadra: boolean, fecha: string) =>
    noListadas([suya, deOtro], { posiciones: [], cuadra, fecha }).map(p => p.id);
  expect([faltan(true, '2026-04-01'), faltan(false, '2026-04-01'), faltan(true, '2026-02-01')]).toEqual([
    ['p'],
    [],
    [],
  ]);
});

it('two equal payments of one day stay two, and the same document adds none', () => {
  const renta = (iso: string): Renta => ({ iso, cents: centimos(300), clase: 'dividendo' });
  const nuevas = [renta('2026-03-02'), renta('2026-03-02')];
  const una = fundirRentas([renta('2026-01-02')], nuevas);
  expect(una).toHaveLength(3);
  expect(fundirRentas(una, nuevas)).toEqual(una);
});
