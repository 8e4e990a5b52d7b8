import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import datos from '../../../public/data/categorias_gasto.json';
import { D, ponerS, S } from '../../cascara';
import { enPasada, vaciarMemo } from '../../cascara/memo';
import { S_VACIO } from '../../estado';
import { desglosar, resumenMes } from '../../nucleo/dinero/finanzas';
import { sumaDias } from '../../nucleo/fechas';
import { idNuevo } from '../../nucleo/ids';
import { type Categoria, centimos, type Movimiento } from '../../nucleo/tipos/dinero';
import { ponAlmacenFalso } from '../../plataforma/almacenFalso';
import { type MovilFalso, ponMovilFalso, quitaMovilFalso } from '../../plataforma/movilFalso';
import {
  claveDePar,
  disponibleDelMes,
  documentoDe,
  emparejarInternos,
  eraTarjeta,
  faltaPorVer,
  guardarDocumento,
  ignora,
  loQueViene,
  movimientos,
  noEraTarjeta,
  ordenarTraspasos,
  ponerCategoriaAMano,
  ponerSaldo,
  quitarCuenta,
  quitarRepetidos,
  recurrentesDeHoy,
  registrarCuenta,
  saldosSinContar,
  situarSaldo,
  tarjetaNeto,
} from './servicios';
import { adelantar, conCalma, mientrasNoCambie } from './servicios/memoria';

const mv = (id: string, euros: number, mas: Partial<Movimiento> = {}): Movimiento => ({
  id,
  fecha: '2026-06-03',
  cents: centimos(euros * 100),
  concepto: `MOVIMIENTO ${id}`,
  ...mas,
});

const lote = (iso: string) => ({ iso, unidades: 1, precioCents: 200_000 });

beforeEach(() => {
  ponerS(S_VACIO());
  Object.assign(D, { categorias_gasto: datos });
});

describe('transfers between the accounts of one home', () => {
  const sale = (mas?: Partial<Movimiento>) => mv('sale', -500, { cuenta: 'A', ...mas });
  const entra = (mas?: Partial<Movimiento>) => mv('entra', 500, { cuenta: 'B', fecha: '2026-06-04', ...mas });

  it('are marked unasked, each side naming the other', () => {
    S.fin.movimientos = [sale(), entra()];
    expect(emparejarInternos()).toBe(1);
    expect(S.fin.movimientos).toMatchObject([
      { sub: 'entre-cuentas', parAuto: 'entra' },
      { sub: 'entre-cuentas', parAuto: 'sale' },
    ]);
    expect(emparejarInternos()).toBe(0);
  });

  it.each([
    ['an account is not known: a salary and a rent', sale({ cuenta: undefined }), entra()],
    ['a person filed one side', sale({ subManual: true }), entra()],
    ['six days lie between', sale(), entra({ fecha: '2026-06-09' })],
  ])('are left alone when %s', (_, ...movimientos) => {
    S.fin.movimientos = movimientos;
    expect(emparejarInternos()).toBe(0);
  });

  it('are not marked again once somebody said that they are none', () => {
    S.fin.movimientos = [sale(), entra()];
    ignora(claveDePar(sale(), entra()));
    expect(emparejarInternos()).toBe(0);
  });
});

it('what a card is expected to cost is what its own statement says', () => {
  vi.useFakeTimers({ now: new Date('2026-06-28T10:00:00Z') });
  const cargo = { concepto: 'LIQUIDACION TARJETA 4321', sub: 'liquidacion-tarjeta' };
  S.fin.movimientos = [4, 5, 6].map(mes => mv(`m${mes}`, -600 - mes, { ...cargo, fecha: `2026-0${mes}-05` }));
  S.fin.documentos = [{ id: 'd', tipo: 'tarjeta', fecha: '2026-07-05', importeCents: centimos(-52_589) }];
  expect(loQueViene(30)).toMatchObject([{ iso: '2026-07-05', cents: -52_589, seguro: 'apuntado' }]);
  vi.useRealTimers();
});

it('a loan of which three instalments were left in March is expected until June', () => {
  const cifras = { principalCents: centimos(120_000), meses: 12, pagadas: 9, pagadasEl: '2026-03-10' };
  S.fin.deudas = [{ id: 'd', nombre: 'Coche', cuotaCents: centimos(10_000), diaPago: 5, ...cifras }];
  const enElDia = (hoy: string) => {
    vi.useFakeTimers({ now: new Date(`${hoy}T10:00:00Z`) });
    return loQueViene().map(({ iso }) => iso);
  };
  expect(['2026-05-20', '2026-06-20'].map(enElDia)).toEqual([['2026-06-05'], []]);
  vi.useRealTimers();
});

it('each instalment is expected once, also after a review and where two loans go by one name', () => {
  vi.useFakeTimers({ now: new Date('2026-06-10T10:00:00Z') });
  const pagos = (euros: number, ...dias: string[]) =>
    dias.map(dia => mv(dia, -euros, { concepto: 'PRESTAMO', sub: 'prestamos', fecha: `2026-${dia}` }));
  S.fin.deudas = [{ id: 'd', nombre: 'Coche', cuotaCents: centimos(20_000), diaPago: 31 }];
  S.fin.movimientos = [...pagos(225, '03-31', '04-30', '06-01'), ...pagos(640, '03-15', '04-15', '05-15')];
  expect(loQueViene(30)).toMatchObject([
    { iso: '2026-06-15', que: 'PRESTAMO', cents: -64_000 },
    { iso: '2026-06-28', que: 'Coche', cents: -22_500 },
  ]);
  // Without its day nobody expects the loan, but its charge comes all the same.
  delete S.fin.deudas[0]!.diaPago;
  S.fin.deudas[0]!.cuotaCents = centimos(22_500);
  expect(loQueViene(30).map(({ cents }) => cents)).toEqual([-64_000, -22_500]);
  vi.useRealTimers();
});

describe('what is left of the month', () => {
  const alMes = (concepto: string, euros: number, dia: string, sub: string) =>
    [3, 4, 5].map(mes => mv(`${concepto}${mes}`, euros, { concepto, sub, fecha: `2026-0${mes}-${dia}` }));
  const casa = [
    ...alMes('NOMINA ACME', 2000, '27', 'nomina'),
    ...alMes('ALQUILER PISO', -800, '05', 'hipoteca'),
  ];

  it.each<[string, Movimiento[], number]>([
    ['has the rent to pay before anything has happened', casa, 1200],
    [
      'has it to pay also where the bank is asked once a quarter',
      casa.map(m => ({ ...m, origen: 'extracto', fecha: sumaDias(m.fecha, -63) })),
      1200,
    ],
    [
      'has the second loan of a bank to pay once the first has been charged',
      [
        ...casa,
        ...alMes('PRESTAMO', -600, '15', 'prestamos'),
        ...alMes('PRESTAMO', -250, '02', 'prestamos'),
        mv('pagado', -250, { concepto: 'PRESTAMO', sub: 'prestamos', fecha: '2026-06-02' }),
      ],
      350,
    ],
    ['lacks what has gone to a fund', [...casa, mv('fondo', -300, { sub: 'aportacion' })], 900],
    [
      'is not in debt for savings that changed places',
      [...casa, mv('fondo', -9000, { sub: 'aportacion' })],
      0,
    ],
    [
      'lacks what is still to go to a fund',
      [...casa, ...alMes('FONDO INDEXADO', -300, '20', 'aportacion'), mv('pan', -1)],
      899,
    ],
    [
      'lacks what should have gone to a fund, where the bank has not told of it yet',
      [...casa, ...alMes('FONDO INDEXADO', -300, '02', 'aportacion'), mv('pan', -1)],
      899,
    ],
  ])('%s', (_, movs, euros) => {
    vi.useFakeTimers({ now: new Date('2026-06-03T10:00:00Z') });
    vaciarMemo();
    S.fin.movimientos = movs;
    expect(disponibleDelMes()).toBe(euros * 100);
    vi.useRealTimers();
  });
});

it('what comes into a card is no income: a shop gives it back, or it pays the card', () => {
  const tarjeta = { cuenta: 'T', origen: 'extracto' } as const;
  S.fin.cuentas = [{ id: 'T', tipo: 'credito' }];
  S.fin.movimientos = [
    mv('compra', -80, { ...tarjeta, concepto: 'H&M', sub: 'ropa' }),
    mv('cargo', -50, { cuenta: 'B', concepto: 'RECIBO TARJETA', sub: 'liquidacion-tarjeta' }),
    mv('vuelve', 30, { ...tarjeta, concepto: 'H&M', sub: 'otros-ing' }),
    mv('paga', 50, { ...tarjeta, concepto: 'PAGO RECIBIDO', sub: 'otros-ing' }),
    mv('elegido', 5, { ...tarjeta, concepto: 'H&M', sub: 'venta', subManual: true }),
    // Of the same amount as the return and as the purchase, in another account: no transfers.
    mv('cena', -30, { cuenta: 'B', concepto: 'BAR LUNA', sub: 'restaurante' }),
    mv('regalo', 80, { cuenta: 'B', concepto: 'TRANSFERENCIA DE ANA', sub: 'otros-ing' }),
  ];
  ordenarTraspasos();
  expect(S.fin.movimientos.map(m => m.sub)).toEqual([
    'ropa',
    'liquidacion-tarjeta',
    'ropa',
    'liquidacion-tarjeta',
    'venta',
    'restaurante',
    'otros-ing',
  ]);
  S.fin.cuentas = [{ id: 'T' }];
  noEraTarjeta('T');
  expect(S.fin.movimientos.slice(2, 4).map(m => m.sub)).toEqual(['otros-ing', 'otros-ing']);
});

it('what a person had put right of a card that tells its purchases without a sign stays right', () => {
  const compra = (concepto: string, mas?: Partial<Movimiento>) =>
    mv(concepto, 10, { cuenta: 'T', origen: 'extracto', concepto, ...mas });
  const comoVino = { fecha: '2026-06-03', concepto: 'ZARA', cents: centimos(1000) };
  const cents = centimos(-1000);
  S.fin.movimientos = [
    ...['LIDL', 'IKEA', 'REPSOL'].map(c => compra(c)),
    compra('ZARA', { comoVino, cents }),
  ];
  eraTarjeta('T');
  expect(S.fin.movimientos.map(m => m.cents)).toEqual([-1000, -1000, -1000, -1000]);
  expect(S.fin.movimientos[3]?.comoVino?.cents).toBe(-1000);
});

it('an account takes over what came in under its digits before anybody had noted them, once', () => {
  S.fin.cuentas = [{ id: 'a', nombre: 'Corriente' }];
  S.fin.movimientos = [
    mv('tabla', -20, { cuenta: 'a', concepto: 'LIDL' }),
    mv('pdf', -20, { cuenta: '···5678', concepto: 'LIDL' }),
    mv('otro', -30, { cuenta: '···5678' }),
  ];
  registrarCuenta('a', { iban: '5678' });
  expect(S.fin.movimientos.map(m => [m.id, m.cuenta])).toEqual([
    ['tabla', 'a'],
    ['otro', 'a'],
  ]);
});

it('the latest balance of an account is money, once', () => {
  S.fin.cuentas = [{ id: 'a', nombre: 'Cuenta nómina' }];
  for (const [dia, cents] of [
    ['2026-06-01', 325_050],
    ['2026-07-01', 200_000],
    ['2026-05-01', 100_000],
  ] as const)
    ponerSaldo('a', dia, centimos(cents));
  expect(S.fin.posiciones).toMatchObject([{ nombre: 'Cuenta nómina', clase: 'efectivo', cents: 200_000 }]);
});

it('a balance in euros is never the cash in another currency, whatever it is called', () => {
  const dolares = { id: 'p', nombre: 'Viajes', clase: 'efectivo', divisa: 'USD', cents: centimos(900) };
  S.fin.cuentas = [{ id: 'a', nombre: 'Viajes' }];
  S.fin.posiciones = [{ ...dolares }];
  ponerSaldo('a', '2026-06-01', centimos(100));
  expect(S.fin.posiciones).toMatchObject([dolares, { divisa: 'EUR', cents: 100 }]);
});

it('a balance beside cash of another name counts once somebody says what it is', () => {
  const suelto = { id: 'p', nombre: 'Ahorro', clase: 'efectivo', cents: centimos(900), visto: '2026-05-01' };
  const queda = (es: string | undefined) => {
    S.fin.cuentas = [{ id: 'a', nombre: 'Cuenta nómina' }];
    S.fin.posiciones = [{ ...suelto }];
    ponerSaldo('a', '2026-06-01', centimos(100));
    expect([S.fin.posiciones.length, saldosSinContar().map(c => c.id)]).toEqual([1, ['a']]);
    situarSaldo(
      'a',
      S.fin.posiciones.find(p => p.id === es),
    );
    expect(saldosSinContar()).toEqual([]);
    return S.fin.posiciones.map(p => [p.nombre, p.cents]);
  };
  expect(queda('p')).toEqual([['Ahorro', 100]]);
  expect(queda(undefined)).toEqual([
    ['Ahorro', 900],
    ['Cuenta nómina', 100],
  ]);
});

it('of two joined accounts one position stays, at the latest balance; that of a removed one is money all the same', () => {
  const [a, b] = [
    { id: 'a', nombre: 'Corriente' },
    { id: 'b', nombre: 'Cuenta ···5678', iban: '5678' },
  ];
  S.fin.cuentas = [a, b];
  ponerSaldo('a', '2026-06-01', centimos(100));
  ponerSaldo('b', '2026-07-01', centimos(200));
  const abiertas = () => S.fin.posiciones.filter(p => !p.cerrada).map(p => [p.nombre, p.cents, p.cuenta]);
  quitarCuenta(b, a);
  expect(abiertas()).toEqual([['Corriente', 200, 'a']]);
  expect(S.fin.cuentas).toEqual([{ ...a, iban: '5678' }]);
  quitarCuenta(a);
  expect(abiertas()).toEqual([['Corriente', 200, undefined]]);
});

it.each<[string, Partial<Movimiento>, boolean]>([
  ['a bank row', { origen: 'extracto' }, true],
  ['a payment whose shop was read', { deCaptura: true, comercio: 'Bar Luna' }, true],
  ['a payment without its shop', { deCaptura: true }, false],
  ['a quick expense', { aMano: true }, false],
  ['a quick expense that a person renamed', { aMano: true, renombrado: true }, true],
  ['a receipt', { deTicket: true, comercio: 'Bazar' }, false],
  ['a part of a split charge', { padre: 'otro' }, false],
])('the category chosen for %s teaches a rule or not', (_, mas, aprende) => {
  const m = mv('m', -10, mas);
  ponerCategoriaAMano(m, 'belleza');
  expect(m).toMatchObject({ sub: 'belleza', subManual: true });
  expect(Object.values(S.fin.reglas)).toEqual(aprende ? ['belleza'] : []);
});

it('a row that a person has renamed teaches its new name and the words of the bank', () => {
  const comoVino = { fecha: '2026-06-03', cents: centimos(-1000), concepto: 'RECIBO AQUALIA' };
  ponerCategoriaAMano(mv('m', -10, { origen: 'extracto', concepto: 'Piscina', comoVino }), 'gimnasio');
  expect(S.fin.reglas).toEqual({ aqualia: 'gimnasio', piscina: 'gimnasio' });
});

it('what named a repeated movement names the one that stays, which keeps what a person said', () => {
  const quedar = mv('banco', -20, { sub: 'otros', origen: 'extracto' });
  const sobrar = mv('mano', -20, { sub: 'ropa', subManual: true, vehiculo: 'v1' });
  S.fin.movimientos = [quedar, sobrar];
  S.fin.nominas = [{ id: 'n', movId: 'mano' }];
  S.plan = { '2026-06-03': { cena: { fuera: true, movId: 'mano' } as never } };
  quitarRepetidos([{ quedar, sobrar }]);
  expect(S.fin.movimientos).toEqual([{ ...quedar, sub: 'ropa', subManual: true, vehiculo: 'v1' }]);
  expect(S.fin.nominas[0]?.movId).toBe('banco');
  expect(S.plan['2026-06-03']?.cena?.movId).toBe('banco');
});

it.each<[string, Movimiento[], number]>([
  [
    'one of them half of a transfer',
    [
      mv('a', -500, { sub: 'otros', origen: 'extracto' }),
      mv('b', -500, { sub: 'entre-cuentas', cuenta: 'A', parAuto: 'c' }),
      mv('c', 500, { sub: 'entre-cuentas', cuenta: 'B', parAuto: 'b' }),
    ],
    0,
  ],
  [
    'the one that stays split',
    [
      mv('a', -500, { sub: 'liquidacion-tarjeta', desglosado: true, origen: 'extracto' }),
      mv('a-d1', -500, { sub: 'ropa', padre: 'a' }),
      mv('b', -500, { sub: 'super', subManual: true }),
    ],
    50_000,
  ],
  [
    'both split',
    ['a', 'b'].flatMap(id => [
      mv(id, -500, { sub: 'liquidacion-tarjeta', desglosado: true }),
      mv(`${id}-d1`, -500, { sub: 'ropa', padre: id }),
    ]),
    50_000,
  ],
  [
    'the one that goes split and rounded',
    [
      mv('a', -49.5, { sub: 'otros', origen: 'extracto' }),
      mv('b', -50, { sub: 'liquidacion-tarjeta', desglosado: true }),
      mv('b-d1', -0.2, { sub: 'ropa', padre: 'b' }),
      mv('b-d2', -49.8, { sub: 'super', padre: 'b' }),
    ],
    4950,
  ],
])('a charge brought twice, %s, counts as one', (_, movimientos, gastos) => {
  S.fin.movimientos = movimientos;
  quitarRepetidos([{ quedar: movimientos[0]!, sobrar: movimientos.find(m => m.id === 'b')! }]);
  expect(resumenMes(S.fin.movimientos, '2026-06', datos.categorias as Categoria[]).gastos).toBe(gastos);
});

describe('a payment that the phone saw, split into parts', () => {
  const pago = mv('pago', -50, { provisional: true, deCaptura: true, sinCat: true, sub: 'super' });
  const gastos = () => resumenMes(movimientos(), '2026-06', datos.categorias as Categoria[]).gastos;
  beforeEach(() => {
    const { padre, hijos } = desglosar(pago, [{ cents: 3000, sub: 'ropa' }]);
    S.fin.movimientos = [padre, ...hijos];
  });

  it('has its categories, and one that is put on it later does not count it twice', () => {
    expect(S.fin.movimientos.filter(m => m.sinCat)).toEqual([]);
    ponerCategoriaAMano(S.fin.movimientos[0], 'super');
    expect(gastos()).toBe(5000);
  });

  it('counts no more in any part once the bank never told of it', () => {
    S.fin.movimientos[0]!.caducada = true;
    expect(gastos()).toBe(0);
  });
});

it('what one account pays has not gone because another one was brought in since', () => {
  vi.useFakeTimers({ now: new Date('2026-11-01T10:00') });
  const deBanco = (fecha: string, cuenta: string, sub: string) =>
    mv(sub, -650, { fecha, cuenta, sub, origen: 'extracto', concepto: sub });
  S.fin.movimientos = [
    ...['07', '08', '09'].flatMap(mes => [
      deBanco(`2026-${mes}-02`, 'comun', 'hipoteca'),
      deBanco(`2026-${mes}-02`, 'visa', 'gimnasio'),
    ]),
    deBanco('2026-09-30', 'comun', 'super'),
    deBanco('2026-10-31', 'visa', 'ropa'),
  ];
  expect(recurrentesDeHoy().map(r => [r.sub, r.vigente])).toEqual([
    ['hipoteca', true],
    ['gimnasio', false],
  ]);
  vi.useRealTimers();
});

it('after a change of bank, the rent that the old one paid is not expected for a whole quarter', () => {
  vi.useFakeTimers({ now: new Date('2026-12-05T10:00') });
  const deBanco = (fecha: string, cuenta: string) =>
    mv(fecha, -650, { fecha, cuenta, origen: 'extracto', concepto: cuenta });
  S.fin.movimientos = [
    ...['07', '08', '09'].map(mes => deBanco(`2026-${mes}-02`, 'vieja')),
    deBanco('2026-12-04', 'nueva'),
  ];
  expect(recurrentesDeHoy().map(r => r.vigente)).toEqual([false]);
  S.fin.movimientos = S.fin.movimientos.slice(0, 3);
  vaciarMemo();
  expect(recurrentesDeHoy().map(r => r.vigente)).toEqual([true]);
  vi.useRealTimers();
});

it('what was found in the ledger holds until a record changes where it stands', () => {
  // From an empty ledger on: it grows.
  mientrasNoCambie('antes', () => 0);
  S.fin.movimientos = [mv('a', -1), mv('b', -2)];
  S.fin.cuentas = [{ id: 'sin iban' }];
  const busca = vi.fn(() => S.fin.movimientos.length);
  mientrasNoCambie('prueba', busca);
  mientrasNoCambie('prueba', busca);
  expect(busca).toHaveBeenCalledTimes(1);
  S.fin.movimientos[1]!.sub = 'super';
  mientrasNoCambie('prueba', busca);
  S.fin.movimientos.pop();
  expect(mientrasNoCambie('prueba', busca)).toBe(1);
  expect(busca).toHaveBeenCalledTimes(3);
});

it('what was found ahead of time counts only if the ledger did not change meanwhile', async () => {
  S.fin.movimientos = [mv('a', -1), mv('b', -2)];
  const cuenta = vi.fn(() => S.fin.movimientos.length);
  await adelantar('cuenta', function* () {
    yield;
    return cuenta();
  });
  expect(mientrasNoCambie('cuenta', cuenta)).toBe(2);
  expect(cuenta).toHaveBeenCalledTimes(1);
  await adelantar('cuenta', function* () {
    const antes = cuenta();
    yield S.fin.movimientos.pop();
    return antes;
  });
  expect(mientrasNoCambie('cuenta', cuenta)).toBe(1);
});

it('in the repaint after a change of a long ledger what was found before stands, and is put right after it', async () => {
  const repinta = vi.fn(() => 0);
  vi.stubGlobal('requestAnimationFrame', repinta);
  const cuantos = () => conCalma('cuántos', () => conCalma('dentro', () => S.fin.movimientos.length));
  for (const largo of [3, 4000]) {
    S.fin.movimientos = Array.from({ length: largo }, (_, i) => mv(`m${i}`, -1));
    cuantos();
    S.fin.movimientos.pop();
    enPasada(() => expect(cuantos()).toBe(largo === 3 ? 2 : 4000));
  }
  await vi.waitFor(() => enPasada(() => expect(cuantos()).toBe(3999)));
  await vi.waitFor(() => expect(repinta).toHaveBeenCalled());
  vi.unstubAllGlobals();
});

describe('documents', () => {
  let movil: MovilFalso;
  const fichero = (nombre: string) => new File(['hola'], nombre);
  beforeEach(() => {
    ponAlmacenFalso();
    movil = ponMovilFalso();
    vi.stubGlobal(
      'FileReader',
      class {
        result = 'data:;base64,aG9sYQ==';
        onload = () => {};
        readAsDataURL = () => queueMicrotask(() => this.onload());
      },
    );
  });
  afterEach(() => {
    vi.useRealTimers();
    vi.unstubAllGlobals();
    quitaMovilFalso();
  });

  it.each([
    ['fin', 'Extracto Marzo.PDF', /^fin-docs\/2026-03-extracto-doc\w+\.pdf$/],
    ['papeles', 'ticket.JPEG', /^papeles-docs\/2026-03-extracto-doc\w+\.jpg$/],
    ['papeles', 'IMG_0142.HEIC', /^papeles-docs\/2026-03-extracto-doc\w+\.heic$/],
    ['botiquin', 'sin extensión', /^salud-docs\/2026-03-extracto-doc\w+\.pdf$/],
  ] as const)('of %s lie in its own folder: %s', async (en, nombre, ruta) => {
    const ids = await Promise.all(
      [0, 1].map(() => guardarDocumento('extracto', { mes: '2026-03' }, fichero(nombre), { en })),
    );
    expect(new Set(ids).size).toBe(2);
    const doc = documentoDe(ids[0]);
    expect(doc).toMatchObject({ nombre, ruta: expect.stringMatching(ruta) });
    expect(movil.ficheros.get(`DATA/${doc?.ruta}`)).toBe('aG9sYQ==');
  });

  it.each([
    ['refuses', () => movil.falla('archivos', 'writeFile')],
    ['never answers', () => movil.tarda('archivos', 'writeFile', Number.POSITIVE_INFINITY)],
  ])('keep their record when the phone %s', async (_, estropea) => {
    vi.useFakeTimers();
    estropea();
    const guardado = guardarDocumento('nomina', { mes: '2026-03' }, fichero('nomina.pdf'));
    await vi.advanceTimersByTimeAsync(20_000);
    expect(documentoDe(await guardado)).toMatchObject({ nombre: 'nomina.pdf', ruta: null });
  });

  it('in place of another keep its id, in a file of their own; what nothing names waits to be deleted', async () => {
    const trae = (nombre: string, enLugarDe?: string) =>
      guardarDocumento('nomina', { mes: '2026-03' }, fichero(nombre), { enLugarDe });
    const id = await trae('una.pdf');
    const vieja = documentoDe(id)?.ruta;
    expect(await trae('otra.pdf', id)).toBe(id);
    const ruta = documentoDe(id)?.ruta;
    expect(ruta).not.toBe(vieja);
    const deshecha = trae('deshecha.pdf');
    S.fin.documentos = [];
    await deshecha;
    const sueltos: string[] = JSON.parse(localStorage.getItem('olva-sueltos') ?? '[]');
    expect(sueltos[0]).toBe(vieja);
    expect([...movil.ficheros.keys()]).toEqual([vieja, ruta, sueltos[1]].map(una => `DATA/${una}`));
  });
});

it.each([
  ['shares bought since then', [lote('2026-02-10')], '+100 % desde ene 2026'],
  ['shares of years ago, noted since', [lote('2021-02-10')], '+1.000 € desde may 2026'],
  ['a flat noted since', [], '+1.000 € desde may 2026'],
])('what one has is compared with when it was all noted: with %s', (_, lotes, cambio) => {
  vi.useFakeTimers({ now: new Date('2026-05-20T10:00:00Z') });
  const euros = (n: number) => centimos(n * 100);
  S.fin.posiciones = [
    { id: 'a', nombre: 'a', cents: euros(2000) },
    { id: idNuevo('po'), nombre: 'p', cents: euros(2000), lotes },
  ];
  S.fin.instantaneas = [
    { iso: '2026-01-31', total: euros(2000) },
    { iso: '2026-05-31', total: euros(3000) },
    // Taken on opening the app, before today's statement came in.
    { iso: '2026-06-30', total: euros(3000) },
  ];
  vi.setSystemTime('2026-06-30T10:00:00Z');
  expect(String(tarjetaNeto()).replace(/\s+/g, ' ')).toContain(cambio);
  vi.useRealTimers();
});

it.each([
  ['nobody knows yet how one lives', [], true],
  ['there is a salary', [mv('sueldo', 2000, { fecha: '2026-01-28', sub: 'nomina' })], true],
  ['one lives on a pension', [mv('pension', 1500, { fecha: '2026-02-28', sub: 'otros-ing' })], false],
  [
    'one has retired since',
    [
      mv('sueldo', 2000, { fecha: '2025-09-28', sub: 'nomina' }),
      mv('pension', 1500, { fecha: '2026-02-28', sub: 'otros-ing' }),
    ],
    false,
  ],
])('where %s, one is asked for a payslip or not', (_, movs, falta) => {
  S.fin.movimientos = movs;
  expect(faltaPorVer('2026-02').some(({ que }) => que === 'nomina')).toBe(falta);
});

it('the balance noted on the 1st, when the app asks for it, is the one that it asked for', () => {
  S.fin.cuentas = [{ id: 'a' }];
  const pideSaldo = (...dias: string[]) => {
    S.fin.saldos = { a: dias.map(iso => ({ iso, cents: centimos(1000) })) };
    return faltaPorVer('2026-02').some(({ que }) => que === 'saldos');
  };
  expect([pideSaldo('2026-01-31'), pideSaldo('2026-01-31', '2026-03-01')]).toEqual([true, false]);
});
