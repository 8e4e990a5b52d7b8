import { expect, it } from 'vitest';
import { ponerS, S } from '../../cascara';
import { S_VACIO } from '../../estado';
import { mv } from '../../nucleo/dinero/finanzas/muestras';
import { hoyISO } from '../../nucleo/fechas';
import { fundirPagos } from './fundir';

it('a receipt that comes after its charge was split leaves the parts to tell what it paid for', () => {
  ponerS(S_VACIO());
  const cargo = mv('2026-06-03', -5000, 'LIDL', { sub: 'liquidacion-tarjeta', desglosado: true });
  const parte = mv('2026-06-03', -5000, 'LIDL', { sub: 'ropa', padre: cargo.id });
  const recibo = mv('2026-06-03', -5000, 'Ticket', { sub: 'super', provisional: true, deTicket: true });
  S.fin.movimientos = [cargo, parte, recibo];
  fundirPagos();
  expect(S.fin.movimientos.map(m => m.sub)).toEqual(['liquidacion-tarjeta', 'ropa']);
});

it('a payment that was given up is found in the statement that comes months later, with its category', () => {
  ponerS(S_VACIO());
  const visto = mv('2026-01-10', -5000, 'BAZAR', { sub: 'regalos', subManual: true, provisional: true });
  S.fin.movimientos = [{ ...visto, deCaptura: true }];
  fundirPagos();
  expect(S.fin.movimientos).toMatchObject([{ caducada: true }]);
  S.fin.movimientos.push(mv('2026-01-12', -5000, 'COMPRA BAZAR SOL', { sub: 'otros', origen: 'extracto' }));
  fundirPagos();
  expect(S.fin.movimientos).toMatchObject([{ concepto: 'COMPRA BAZAR SOL', sub: 'regalos' }]);
});

it('a payment that was given up takes no bank movement from one that still waits', () => {
  ponerS(S_VACIO());
  const hoy = hoyISO();
  const visto = (id: string, caducada: boolean) =>
    mv(hoy, -150, 'BAR', { id, provisional: true, deCaptura: true, caducada });
  S.fin.movimientos = [
    visto('dado por perdido', true),
    visto('espera', false),
    mv(hoy, -150, 'BAR', { id: 'banco' }),
  ];
  fundirPagos();
  expect(S.fin.movimientos.map(m => m.id)).toEqual(['dado por perdido', 'banco']);
});

it('a shop that the bank names may have changed a little what the phone saw, and no receipt', () => {
  ponerS(S_VACIO());
  const hoy = hoyISO();
  const visto = (cents: number, comercio: string, mas: object = { deCaptura: true }) =>
    mv(hoy, cents, comercio, { comercio, provisional: true, ...mas });
  S.fin.movimientos = [
    visto(-4000, 'Asador Norte'),
    visto(-4000, 'BAZAR'),
    visto(-2000, 'Frutas Sol', { deTicket: true }),
    mv(hoy, -4400, 'COMPRA TARJ. ASADOR NORTE MADRID'),
    mv(hoy, -9000, 'BAZAR'),
    mv(hoy, -2100, 'FRUTAS SOL'),
  ];
  fundirPagos();
  expect(S.fin.movimientos.map(m => [m.concepto, m.cents])).toEqual([
    ['BAZAR', -4000],
    ['Frutas Sol', -2000],
    ['COMPRA TARJ. ASADOR NORTE MADRID', -4400],
    ['BAZAR', -9000],
    ['FRUTAS SOL', -2100],
  ]);
});
