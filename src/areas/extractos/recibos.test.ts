import { beforeEach, expect, it } from 'vitest';
import { ponerS, S } from '../../cascara';
import { S_VACIO } from '../../estado';
import { centimos, type Movimiento } from '../../nucleo/tipos/dinero';
import { reconocerRecibos } from './recibos';

const cargo = (id: string, mas: Partial<Movimiento> = {}): Movimiento => ({
  id,
  fecha: '2026-01-03',
  cents: centimos(-11000),
  concepto: 'ADEUDO',
  sub: 'otros',
  ...mas,
});
beforeEach(() => {
  ponerS(S_VACIO());
  S.fin.documentos = [
    { id: 'd', tipo: 'tarjeta', fecha: '2026-01-02', cuenta: 'tc', importeCents: centimos(-11000) },
  ];
});

it('the charge that comes after its purchases stops counting, and an equal one does not', () => {
  S.fin.movimientos = [cargo('suyo')];
  reconocerRecibos();
  S.fin.movimientos.push(cargo('otro'));
  reconocerRecibos();
  expect(S.fin.movimientos.map(m => m.sub)).toEqual(['liquidacion-tarjeta', 'otros']);
});

it('what a person said of a charge holds', () => {
  S.fin.movimientos = [cargo('suyo', { sub: 'viajes', subManual: true })];
  reconocerRecibos();
  expect(S.fin.movimientos[0]?.sub).toBe('viajes');
});
