import { describe, expect, test } from 'vitest';
import { sumaDias } from '../../fechas';
import { centimos, type Documento, type Movimiento } from '../../tipos/dinero';
import {
  evolucion,
  fusionCuentas,
  novedades,
  posiblesDuplicados,
  sonElMismo,
  tandasRepetidas,
} from '../finanzas';
import { CATS, mv } from './muestras';

const dias = (desde: string, n: number): string[] => Array.from({ length: n }, (_, i) => sumaDias(desde, i));

describe('what a file brings', () => {
  test('two equal coffees are two, also when one is stored', () => {
    const cafe = mv('2026-03-01', -150, 'BAR SOL');
    expect(novedades([], [cafe, cafe]).entran).toHaveLength(2);
    const { entran, repes } = novedades([cafe], [cafe, cafe], { dias: 3 });
    expect([entran.length, repes.length]).toEqual([1, 1]);
  });

  test('a charge shown on one day and booked on another is one, only with a window', () => {
    const [guardado, nuevo] = [mv('2026-03-02', -900, 'LIDL'), mv('2026-03-04', -900, 'LIDL')];
    expect(novedades([guardado], [nuevo], { dias: 3 }).repes).toEqual([nuevo]);
    expect(novedades([guardado], [nuevo]).entran).toEqual([nuevo]);
  });

  test('daily tickets from before the stored ones are not swallowed', () => {
    const billete = (fecha: string) => mv(fecha, -150, 'METRO BILLETE');
    const guardados = dias('2026-10-04', 28).map(billete);
    const fichero = dias('2026-10-01', 10).map(billete);
    const { entran, repes } = novedades(guardados, fichero, { dias: 3 });
    expect(entran).toEqual(fichero.slice(0, 3));
    expect(repes).toEqual(fichero.slice(3));
  });

  test('what one pays every few days is another one in the next statement, unless that shows other days', () => {
    const cafe = (fecha: string) => mv(fecha, -150, 'BAR SOL');
    const guardados = [cafe('2026-03-20'), cafe('2026-03-30'), mv('2026-03-31', -4210, 'LIDL')];
    const abril = [cafe('2026-04-01'), mv('2026-04-09', -900, 'CINE')];
    const entran = (fichero: Movimiento[]) => novedades(guardados, fichero, { dias: 3 }).entran;
    expect(entran(abril)).toEqual(abril);
    expect(entran([...abril, mv('2026-04-02', -4210, 'LIDL')])).toEqual(abril.slice(1));
  });

  test('a row that a person renamed and corrected is known again as the bank wrote it', () => {
    const banco = mv('2026-03-02', -4550, 'COMPRA TARJ 4921 BAR LUNA');
    const { fecha, cents, concepto } = banco;
    const corregido = mv('2026-03-01', -2275, 'Cena del viernes', { comoVino: { fecha, cents, concepto } });
    expect(novedades([corregido], [banco], { dias: 3 }).repes).toEqual([banco]);
  });

  test('a purchase told with card and town in a table and by its shop in a PDF is one', () => {
    const tabla = mv('2026-03-02', -1250, 'COMPRA EN H&M, MADRID, TARJETA 5489XXXXXXXX1234');
    const pdf = mv('2026-03-02', -1250, 'H&M');
    expect(novedades([tabla], [pdf]).repes).toEqual([pdf]);
  });

  test.each([
    ['a captured payment', { provisional: true, origen: 'captura' }],
    ['the income of a payslip', { deNomina: true }],
    ['a part of a split charge', { padre: 'otro' }],
  ] as const)('%s never keeps a bank row out', (_, mas) => {
    const [suyo, delBanco] = [mv('2026-03-02', 900, 'NOMINA', mas), mv('2026-03-02', 900, 'NOMINA')];
    expect(novedades([suyo], [delBanco], { dias: 3 }).entran).toHaveLength(1);
  });

  test('five years in one file or in sixty that overlap, in any order, are the same; twice, nothing more', () => {
    const todo = dias('2021-01-01', 1826).flatMap((dia, i): Movimiento[] => {
      const [anio, numero] = [Number(dia.slice(0, 4)), Number(dia.slice(8))];
      return [
        mv(dia, -150, 'METRO BILLETE'),
        ...(i % 2 ? [mv(dia, -150, 'METRO BILLETE')] : []),
        ...(numero === 28
          ? [mv(dia, 200000 + (anio - 2021) * 5000, 'NOMINA EMPRESA', { sub: 'nomina' })]
          : []),
        ...(numero === 1 ? [mv(dia, -(1299 + (anio > 2023 ? 300 : 0)), 'NETFLIX', { sub: 'suscrip' })] : []),
        ...(i % 3 === 0 ? [mv(dia, -1000 - ((i * 37) % 900), 'MERCADONA', { sub: 'super' })] : []),
        ...(i % 50 === 0 ? [mv(dia, 1000, 'MERCADONA', { sub: 'super' })] : []),
      ];
    });
    const ficheros = Array.from({ length: 60 }, (_, k) => {
      const mes = `${2021 + Math.floor(k / 12)}-${String((k % 12) + 1).padStart(2, '0')}`;
      const hasta = sumaDias(`${mes}-01`, 33);
      return todo.filter(m => m.fecha >= `${mes}-01` && m.fecha <= hasta).map(m => ({ ...m }));
    });
    const cifras = (movs: Movimiento[]) => evolucion(movs, '2025-12', 60, CATS);
    const trae = (guardados: Movimiento[], fichero: Movimiento[]) => [
      ...guardados,
      ...novedades(guardados, fichero, { dias: 3 }).entran,
    ];
    const seguidos = ficheros.reduce(trae, []);
    const revueltos = ficheros.map((_, k) => ficheros[(k * 23) % 60]!).reduce(trae, []);
    expect(seguidos).toHaveLength(todo.length);
    expect(cifras(seguidos)).toEqual(cifras(todo));
    expect(cifras(revueltos)).toEqual(cifras(todo));
    expect(ficheros.reduce(trae, revueltos)).toHaveLength(todo.length);
    expect(trae(revueltos, todo)).toHaveLength(todo.length);
  });
});

const mano = (cents: number, concepto: string, mas = {}) => mv('2026-01-01', cents, concepto, mas);
const banco = (cents: number, concepto: string, mas = {}) =>
  mv('2026-01-02', cents, concepto, { origen: 'extracto', cuenta: 'a', ...mas });

test.each([
  ['two manual entries', mano(-160, 'CAFE'), mano(-160, 'CAFE'), false],
  ['a hold settled for a little more', mano(-2000, 'LIDL'), banco(-2015, 'COMPRA LIDL'), true],
  ['beyond the margin', mano(-2000, 'LIDL'), banco(-2101, 'COMPRA LIDL'), false],
  ['a large equal amount under another name', mano(-15000, 'ALQUILER'), banco(-15000, 'TRF 99 PEREZ'), true],
  ['a small one', mano(-9000, 'ALQUILER'), banco(-9000, 'TRF 99 PEREZ'), false],
  ['two accounts', banco(-500, 'LIDL', { cuenta: 'b', origen: 'banco' }), banco(-500, 'LIDL'), false],
  [
    'one source, one of them without account',
    banco(-500, 'LIDL', { cuenta: undefined }),
    banco(-500, 'LIDL'),
    true,
  ],
])('one payment brought twice: %s', (_, a, b, si) => expect(sonElMismo(a, b)).toBe(si));

test('a manual entry does not bind two real charges into one group', () => {
  const [a, b, c] = [mano(-2000, 'LIDL'), banco(-2000, 'LIDL'), banco(-2000, 'LIDL')];
  expect(posiblesDuplicados([c, b, a])).toEqual([{ quedar: c, sobrar: a }]);
});

test('a statement imported twice shows as one batch; a few repeats do not', () => {
  const lineas = dias('2026-01-01', 30).map(d => mv(d, -500, 'LIDL'));
  expect(tandasRepetidas([...lineas, ...lineas])).toMatchObject([{ mes: '2026-01', firmas: 30 }]);
  expect(tandasRepetidas([...lineas, ...lineas])[0]!.sobran).toHaveLength(30);
  expect(tandasRepetidas([...lineas, ...lineas.slice(0, 4)])).toEqual([]);
  // In the wrong account first, with two coffees on one day.
  const en = (cuenta: string) => [lineas[0]!, ...lineas].map(m => ({ ...m, cuenta }));
  expect(tandasRepetidas([...en('no era'), ...en('suya')])[0]!.sobran).toEqual(en('no era'));
  // Two coffees on each of five days, among all else.
  const cafes = dias('2026-01-01', 5).flatMap(d => [mv(d, -150, 'BAR'), mv(d, -150, 'BAR')]);
  const otras = dias('2026-01-01', 5).flatMap(d => [1, 2].map(n => mv(d, -n, `TIENDA ${n}`)));
  expect(tandasRepetidas([...cafes, ...otras])).toEqual([]);
});

test('merging keeps the balances of the account that stays; removing leaves no empty account', () => {
  const foto = (iso: string, cents: number) => ({ iso, cents: centimos(cents) });
  const libro = {
    movimientos: [mv('2026-01-01', -1, 'X', { cuenta: 'vieja' }), mv('2026-01-01', -1)],
    saldos: { vieja: [foto('2026-01-01', 1), foto('2026-01-02', 2)], nueva: [foto('2026-01-02', 9)] },
    documentos: [{ id: 'd', tipo: 'extracto', cuenta: 'vieja' }] as Documento[],
  };
  const junta = fusionCuentas(libro, 'vieja', 'nueva');
  expect(junta).toMatchObject({
    n: 1,
    movimientos: [{ cuenta: 'nueva' }, {}],
    documentos: [{ cuenta: 'nueva' }],
  });
  expect(junta.saldos).toEqual({ nueva: [foto('2026-01-01', 1), foto('2026-01-02', 9)] });

  const fuera = fusionCuentas(libro, 'vieja');
  expect(fuera.movimientos[0]).not.toHaveProperty('cuenta');
  expect(fuera.documentos[0]!.cuenta).toBe('');
  expect(fuera.saldos).toEqual({ nueva: libro.saldos.nueva });
  expect(libro.movimientos[0]!.cuenta).toBe('vieja');
});
