import { expect, test } from 'vitest';
import { centimos, type Movimiento } from '../tipos/dinero';
import * as S from './suministros';

const lecturas = [
  { fecha: '2026-03-01', valor: 1590 },
  { fecha: '2026-01-01', valor: 999 },
  { fecha: '2026-01-01', valor: 1000 },
  { fecha: '2026-02-01', valor: 1310 },
  { fecha: 'ayer', valor: 1 },
];
const recibo = (fecha: string, cents = 5000): Movimiento => ({ id: fecha, fecha, cents: centimos(-cents) });

test('each month has what its days took, and one that is not covered is unknown', () => {
  expect(S.serieConsumo(lecturas, '2026-03', 4).map(m => m.consumo)).toEqual([null, 310, 280, null]);
  expect(
    S.consumoEntre(
      [
        { fecha: '2020-01-01', valor: 0 },
        { fecha: '2026-01-01', valor: 9 },
      ],
      '2024-01-01',
      '2025-02-05',
    ),
  ).toBeNull();
});

test('a meter that went back is no consumption, and counting goes on from there', () => {
  const cambiado = [...lecturas, { fecha: '2026-03-05', valor: 3 }, { fecha: '2026-03-15', valor: 13 }];
  expect(S.tramos(cambiado).map(t => t.consumo)).toEqual([310, 280, 10]);
});

test('against last year, with bills that come every other month', () => {
  const bimestral = [
    recibo('2025-01-31'),
    recibo('2025-03-31'),
    recibo('2026-02-02'),
    recibo('2026-03-31', 6000),
  ];
  expect(S.comparaAnual([], bimestral, '2026-03')).toMatchObject({ eurosPct: 10, consPct: null });
  // January's bill came in February: the window from February on has one more.
  const corta = S.comparaAnual([], bimestral, '2026-03', { ventana: 2 })!;
  expect([corta.eurosPct, S.mismosRecibos(bimestral, corta)]).toEqual([120, false]);
});

test.each([
  [25, 5, 'tarifa'],
  [12, 8, null],
  [0, 10, 'consumo'],
  [30, 15, 'consumo'],
  [-10, -10, 'baja'],
  [null, 50, null],
])('bills %s %%, consumption %s %%: %s', (eurosPct, consPct, dice) =>
  expect(S.veredicto({ eurosPct, consPct })).toBe(dice),
);

test('the latest bill and the price of a unit', () => {
  expect(S.ultimoRecibo([recibo('2026-01-05'), recibo('2026-02-05', 700)])).toEqual({
    fecha: '2026-02-05',
    cents: 700,
    concepto: '',
  });
  expect([S.costeUnitario(310, 4650), S.costeUnitario(0, 100)]).toEqual([15, null]);
  expect([S.porDiaEnCasa(100, 30, 10), S.porDiaEnCasa(100, 5, 5)]).toEqual([5, null]);
});
