import { beforeEach, expect, it } from 'vitest';
import datos from '../../../public/data/categorias_gasto.json';
import { D, ponerS, S } from '../../cascara';
import { S_VACIO } from '../../estado';
import { desglosar } from '../../nucleo/dinero/finanzas';
import type { ExtractoTarjeta } from '../../nucleo/documentos/extracto_tarjeta';
import { centimos, type Movimiento } from '../../nucleo/tipos/dinero';
import { reconocerRecibos } from './recibos';
import { previoTarjeta, traerTarjeta } from './tarjeta';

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
  Object.assign(D, { categorias_gasto: datos });
  S.fin.documentos = [
    { id: 'd', tipo: 'tarjeta', fecha: '2026-01-02', cuenta: 'tc', importeCents: centimos(-11000) },
  ];
});

it.each([
  ['a bank', { concepto: 'ADEUDO TARJETA' }],
  ['a shop', { concepto: 'DOMICILIACION CARREFOUR PASS', sub: 'super' }],
])('the charge that comes after its purchases stops counting, and an equal one does not: of %s', (_, mas) => {
  S.fin.movimientos = [cargo('suyo', mas)];
  reconocerRecibos();
  S.fin.movimientos.push(cargo('otro'));
  reconocerRecibos();
  expect(S.fin.movimientos.map(m => m.sub)).toEqual(['liquidacion-tarjeta', 'otros']);
});

it('a charge that is called by its card stops counting where it is the sum of the purchases, to the cent', () => {
  S.fin.cuentas = [{ id: 'tc', nombre: 'Visa', tipo: 'credito' }];
  const compra = (id: string, fecha: string, cents: number) =>
    cargo(id, { fecha, cents: centimos(cents), concepto: 'ZARA', cuenta: 'tc', sub: 'ropa' });
  const visa = { concepto: 'ADEUDO VISA ORO', cents: centimos(-9000) };
  S.fin.documentos = [];
  S.fin.movimientos = [
    compra('a', '2026-01-05', -5000),
    compra('b', '2026-01-09', -4000),
    compra('del mes siguiente', '2026-01-30', -1500),
    cargo('suyo', { ...visa, fecha: '2026-01-31' }),
    compra('c', '2026-02-09', -4000),
    cargo('otro', { ...visa, fecha: '2026-02-28' }),
  ];
  reconocerRecibos();
  expect(S.fin.movimientos.filter(m => m.sub !== 'ropa').map(m => [m.id, m.sub])).toEqual([
    ['suyo', 'liquidacion-tarjeta'],
    ['otro', 'otros'],
  ]);
});

it('a bill that comes a week late is not announced as that of the statement, and counts no more beside its purchases', () => {
  const suyo = cargo('suyo', { fecha: '2026-01-09', concepto: 'RECIBO TARJETA VISA' });
  const movimientos = [{ fecha: '2025-12-10', concepto: 'ZARA', cents: suyo.cents }];
  const tj = { importeCents: suyo.cents, dif: 0, fechaCargo: '2026-01-02', hasta: '', movimientos };
  const tarjeta = tj as unknown as ExtractoTarjeta;
  S.fin.documentos = [];
  S.fin.movimientos = [suyo];
  expect(previoTarjeta(tarjeta).cargo).toBeUndefined();
  traerTarjeta({ tj: tarjeta, fichero: null });
  reconocerRecibos();
  expect(suyo.sub).toBe('liquidacion-tarjeta');
});

it.each([
  ['RECIBO WIZINK BANK', 'otros', [-5000, -4000, -2000], 'liquidacion-tarjeta'],
  ['RECIBO CETELEM', 'prestamos', [-5000, -4000, -2000], 'liquidacion-tarjeta'],
  ['CARGO TARJETA CREDITO', 'otros', [-5000, -4000, -2000], 'liquidacion-tarjeta'],
  ['RECIBO DEL CLUB', 'otros', [-11000], 'otros'],
  ['RECIBO ENDESA', 'luz', [-5000, -4000, -2000], 'luz'],
])(
  '%s, filed under «%s», beside purchases of %j in the month before: %s',
  (concepto, antes, compras, sub) => {
    S.fin.cuentas = [{ id: 'tc', nombre: 'Visa', tipo: 'credito' }];
    S.fin.documentos = [];
    S.fin.movimientos = [
      ...compras.map((cents, i) =>
        cargo(`c${i}`, { fecha: `2025-12-1${i}`, cents: centimos(cents), concepto: 'ZARA', cuenta: 'tc' }),
      ),
      cargo('suyo', { concepto, sub: antes }),
    ];
    reconocerRecibos();
    expect(S.fin.movimientos.at(-1)?.sub).toBe(sub);
  },
);

it('a settlement is spent until the purchases that it pays are there', () => {
  const compra = cargo('c', { fecha: '2025-12-10', cents: centimos(-9000), concepto: 'ZARA', cuenta: 'tc' });
  S.fin.documentos = [];
  S.fin.movimientos = [cargo('suyo', { concepto: 'LIQUIDACION TARJETA', sub: 'liquidacion-tarjeta' })];
  reconocerRecibos();
  expect(S.fin.movimientos[0]?.sub).toBe('otros');
  S.fin.cuentas = [{ id: 'tc', nombre: 'Visa', tipo: 'credito' }];
  S.fin.movimientos.push(compra);
  reconocerRecibos();
  expect(S.fin.movimientos[0]?.sub).toBe('liquidacion-tarjeta');
});

it('a purchase that cost as much as the card charged those days is spent all the same', () => {
  const compra = cargo('compra', { fecha: '2026-01-01', concepto: 'COMPRA TARJ ZARA' });
  const suyo = cargo('suyo', { concepto: 'LIQUIDACION TARJETA', sub: 'liquidacion-tarjeta' });
  for (const movimientos of [[compra], [compra, suyo]]) {
    S.fin.movimientos = movimientos;
    reconocerRecibos();
    expect(compra.sub).toBe('otros');
  }
});

it('what a person said of a charge holds', () => {
  S.fin.movimientos = [cargo('suyo', { sub: 'viajes', subManual: true })];
  reconocerRecibos();
  expect(S.fin.movimientos[0]?.sub).toBe('viajes');
});

it('the purchases take the place of what the charge was split into', () => {
  const { padre, hijos } = desglosar(cargo('suyo'), [{ cents: centimos(6000), sub: 'super' }]);
  S.fin.movimientos = [padre, ...hijos];
  const tj = { importeCents: padre.cents, dif: 0, fechaCargo: '2026-01-02', hasta: '', contrato: '5678' };
  const movimientos = [{ fecha: '2025-12-10', concepto: 'ZARA', cents: padre.cents }];
  traerTarjeta({ tj: { ...tj, movimientos } as ExtractoTarjeta, fichero: null });
  expect(S.fin.movimientos.map(m => [m.concepto, m.sub])).toEqual([
    ['ADEUDO', 'liquidacion-tarjeta'],
    ['ZARA', 'otros'],
  ]);
});
