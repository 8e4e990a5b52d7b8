import { expect, test } from 'vitest';
import { sumaDias } from '../../fechas';
import { sumaMeses } from '../../meses';
import { casarLiquidacion, combinaQueSuma, desglosar, pareceLiquidacion } from '../finanzas';
import { mv } from './muestras';

const cargo = (fecha: string, cents: number) => mv(fecha, -cents, 'RECIBO TARJETA 1234', { cuenta: 'banco' });
const compra = (fecha: string, cents: number, cuenta = 'visa') => mv(fecha, -cents, 'TIENDA', { cuenta });

test.each([
  ['LIQUIDACION DE LA TARJETA 99', true],
  ['Liquidacion De Las Tarjetas De Credito Del Contrato 1', true],
  ['CARGO RECIBO 1234 TARJETA', true],
  ['COMPRA TARJETA', false],
  ['ADEUDO VISA ORO', true],
  ['COMPRA VISA ORO', false],
])('%s settles a card: %s', (concepto, si) =>
  expect(pareceLiquidacion(mv('2026-01-01', -1, concepto))).toBe(si),
);

test.each([
  [
    'exacta',
    [
      ['2026-01-10', 6000],
      ['2026-01-12', 4000],
    ],
    null,
  ],
  [
    'combinacion',
    [
      ['2026-01-10', 6000],
      ['2026-01-12', 4000],
      ['2026-01-31', 350],
    ],
    { quitar: [2], dif: 350 },
  ],
  [
    'combinacion',
    [
      ['2026-01-10', 9600],
      ['2026-02-03', 400],
    ],
    { anadir: [1], dif: -400 },
  ],
  ['cerca', [['2026-01-10', 9850]], null],
  ['floja', [['2026-01-10', 9500]], null],
] as const)('a charge of 100 euros: %s', (confianza, gastos, ajuste) => {
  const compras = gastos.map(([dia, cents]) => compra(dia, cents));
  const [casada] = casarLiquidacion([...compras, cargo('2026-01-31', 10000)], ['visa']);
  expect(casada).toMatchObject({ confianza, tarjeta: 'visa', desde: '2025-12-17' });
  if (!ajuste) return expect(casada!.ajuste).toBeNull();
  const ids = (l: readonly number[] = []) => l.map(i => compras[i]!.id);
  expect(casada!.ajuste).toMatchObject({
    dif: ajuste.dif,
    quitar: ids('quitar' in ajuste ? ajuste.quitar : []),
    anadir: ids('anadir' in ajuste ? ajuste.anadir : []),
  });
});

test('each charge closes its own card, the one it matches best', () => {
  const casadas = casarLiquidacion(
    [
      compra('2026-01-10', 5000, 'a'),
      compra('2026-01-10', 3000, 'b'),
      compra('2026-02-10', 7000, 'a'),
      cargo('2026-01-31', 3000),
      cargo('2026-02-28', 12000),
    ],
    ['a', 'b'],
  );
  expect(casadas.map(c => [c.tarjeta, c.confianza, c.n])).toEqual([
    ['b', 'exacta', 1],
    ['a', 'combinacion', 1],
  ]);
});

test.each([
  ['on the 20th', '2026-01-20', '2026-02-03'],
  ['with the month', '2026-02-28', '2026-03-10'],
])('a card whose month ends %s finds its purchases, whenever it is charged', (_, hasta, dia) => {
  const compras = [
    compra(sumaMeses(hasta, -1), 2500),
    compra(sumaDias(hasta, -20), 8000),
    compra(hasta, 1230),
    ...[9900, 1111, 2222, 3333].map(cents => compra(sumaDias(hasta, 1), cents)),
  ];
  expect(casarLiquidacion([...compras, cargo(dia, 9230)], ['visa'])).toMatchObject([
    { confianza: 'exacta', n: 2, hasta },
  ]);
});

test.each(['PAGO RECIBIDO', 'COBRO LIQUIDACION ANTERIOR', 'Recibo mensual'])(
  'what comes back to the card is taken off the charge, but not %j',
  pago => {
    const movimientos = [
      compra('2026-01-10', 8000),
      compra('2026-01-12', 4123),
      mv('2026-01-15', 3000, 'TIENDA', { cuenta: 'visa' }),
      mv('2026-01-31', 9000, pago, { cuenta: 'visa' }),
      cargo('2026-01-31', 9123),
    ];
    expect(casarLiquidacion(movimientos, ['visa'])).toMatchObject([{ confianza: 'exacta', n: 3 }]);
  },
);

test('the shortest combination explains a difference', () => {
  const piezas = [100, 200, 300].map(valor => ({ valor }));
  expect(combinaQueSuma(piezas, 300)).toEqual([{ valor: 300 }]);
  expect(combinaQueSuma(piezas, 600)).toHaveLength(3);
  expect(combinaQueSuma(piezas, 0)).toBeNull();
});

test('the pieces of a split charge add up to it', () => {
  const c = cargo('2026-01-31', 10000);
  const { padre, hijos, resto } = desglosar(c, [
    { cents: 3000, sub: 'super' },
    { cents: 0 },
    { cents: 5000 },
  ]);
  expect(padre).toEqual({ ...c, sub: 'liquidacion-tarjeta', desglosado: true });
  expect(resto).toBe(2000);
  expect(hijos.map(h => [h.id.slice(c.id.length), h.cents, h.sub])).toEqual([
    ['-d1', -3000, 'super'],
    ['-d2', -5000, 'otros'],
    ['-resto', -2000, 'otros'],
  ]);
  expect(desglosar(c, [{ cents: 7000 }, { cents: 5000 }])).toMatchObject({ pasado: 2000, resto: 0 });
});
