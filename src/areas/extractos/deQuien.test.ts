import { beforeEach, describe, expect, it } from 'vitest';
import datos from '../../../public/data/categorias_gasto.json';
import { D, ponerS, S } from '../../cascara';
import { S_VACIO } from '../../estado';
import { type Leido, leer } from '../../nucleo/documentos/extracto';
import { centimos } from '../../nucleo/tipos/dinero';
import { eraTarjeta, ordenarTraspasos } from '../finanzas/servicios';
import { NUEVA } from './cuentas';
import { apartarLosDeOtra, extractoDe, ponSuCuenta } from './deQuien';
import { apartarCuentas, cuentasNuevas } from './lote/nuevas';
import { apuntarExtracto } from './previa';
import type { Extracto } from './vista';

beforeEach(() => {
  ponerS(S_VACIO());
  Object.assign(D, { categorias_gasto: datos });
  S.fin.cuentas = ['corriente', 'ahorro'].map(id => ({ id, nombre: id }));
});

/** Rows such as "05 BAR" or "05 BAR 20", as they were read. */
function lee(...filas: string[]): Leido {
  const movimientos = filas.map(fila => {
    const [, dia, concepto, euros = -1.5] = /^(\d\d) (.+?)(?: (-?\d+))?$/.exec(fila)!;
    return { fecha: `2026-03-${dia}`, concepto, cents: centimos(Number(euros) * 100) };
  });
  return {
    movimientos,
    descartadas: [],
    cabecera: [],
    cols: {},
    desde: movimientos[0]?.fecha,
    hasta: '2026-03-31',
  } as unknown as Leido;
}
/** About to be brought into an account. */
function extracto(cuenta: string, ...filas: string[]): Extracto {
  const abierto = extractoDe(lee(...filas), null, null);
  ponSuCuenta(abierto, cuenta);
  return abierto;
}
/** Brings them in, and says how many were new. */
const trae = (cuenta: string, ...filas: string[]): number => apuntarExtracto(extracto(cuenta, ...filas)).n;
const en = (cuenta: string) => S.fin.movimientos.filter(m => m.cuenta === cuenta).length;

it('what two accounts receive and pay alike stays with each of them', () => {
  const iguales = ['01 PAGA', '08 PAGA', '15 PAGA', '22 PAGA'];
  trae('corriente', ...iguales);
  expect(trae('ahorro', ...iguales)).toBe(4);
  expect([en('corriente'), en('ahorro')]).toEqual([4, 4]);
});

it('a file that shares some fees with an account is not taken for its own, and loses none of them', () => {
  const cuotas = ['01 PAGA', '08 PAGA', '15 PAGA', '22 PAGA'];
  trae('corriente', ...cuotas, '10 BAR', '11 BAR', '12 BAR', '13 BAR', '14 BAR');
  const otro = extracto('', ...cuotas, '03 CINE', '04 LIDL', '05 METRO', '06 ZARA', '07 IKEA');
  expect(extractoDe(otro.leido, null, null).cuenta).toBe(NUEVA);
  expect(apuntarExtracto(otro).n).toBe(9);
});

it.each([
  ['the rest of the month', ['01 PAGA', '05 BAR'], ['06 LIDL', '09 CINE'], 2],
  ['one row more of its last day', ['05 BAR'], ['05 BAR', '05 LIDL'], 1],
])('%s is of the account that nobody has named yet', (_, antes, ahora, n) => {
  trae('', ...antes);
  const sigue = extractoDe(lee(...ahora), null, null);
  apartarLosDeOtra(sigue);
  expect([apuntarExtracto(sigue).n, S.fin.cuentas.length]).toEqual([n, 2]);
});

it('an account that pays what a credit card pays is not taken for it, nor the card for a debit card', () => {
  S.fin.cuentas = [{ id: 'visa', tipo: 'credito', nombre: 'Tarjeta de crédito' }];
  trae('visa', '05 BAR -33');
  trae('corriente', '05 LIDL -33', '06 METRO');
  expect(en('visa')).toBe(1);

  trae('visa', '10 BAR', '11 METRO', '12 CINE');
  const cuenta = { ...lee('20 BAR', '21 METRO', '22 CINE', '23 ZARA'), cols: { saldo: 3 } };
  expect(extractoDe(cuenta, null, null).cuenta).not.toBe('visa');
});

it('what a file tells again of two accounts comes in only once somebody says which of them it is of', () => {
  const [unas, otras] = [
    ['01 BAR', '02 LIDL', '03 ZARA', '04 CINE'],
    ['11 METRO', '12 IKEA', '13 FNAC', '14 PAGA'],
  ];
  trae('corriente', ...unas);
  trae('ahorro', ...otras);
  expect(apuntarExtracto(extractoDe(lee(...unas, ...otras), null, null)).n).toBe(0);
  expect(trae('corriente', ...unas, ...otras)).toBe(4);
});

it("an account that went while its statement was looked at takes nothing in, nor what was nobody's", () => {
  trae('', '05 BAR');
  const abierto = extracto('ahorro', '05 BAR', '06 LIDL');
  S.fin.cuentas = [];
  apuntarExtracto(abierto);
  expect(S.fin.movimientos).toHaveLength(2);
  for (const m of S.fin.movimientos) expect(m).not.toHaveProperty('cuenta');
});

it('of one bank, files of the same days that tell differently go into new accounts of their own', () => {
  const ficheros = [
    extracto('', '01 PAGA', '03 BAR', '05 LIDL', '09 LIDL'),
    extracto('', '01 PAGA', '02 CINE', '06 CINE', '08 METRO'),
    extracto('', '08 METRO', '20 BAR'),
    extracto('', '09 LIDL', '12 BAR'),
  ];
  apartarCuentas(ficheros);
  expect([...cuentasNuevas(ficheros).values()]).toEqual(['+0', '+1', '+1', '+0']);

  const [fin, otra, principio] = [
    extracto(NUEVA, '15 BAR', '16 LIDL', '20 ZARA'),
    extracto(NUEVA, '01 PAGA', '02 CINE', '06 CINE', '08 METRO'),
    extracto(NUEVA, '01 PAGA', '03 BAR', '05 LIDL', '15 BAR', '16 LIDL'),
  ];
  const cuentas = cuentasNuevas([fin, otra, principio]);
  expect(cuentas.get(fin)).toBe(cuentas.get(principio));
  expect(cuentas.get(otra)).not.toBe(cuentas.get(fin));
});

it('what a credit card lists without a sign was spent, and what it was paid is no income', () => {
  S.fin.cuentas = [{ id: 'visa', tipo: 'credito' }];
  trae('visa', '05 BAR 1', '06 LIDL 1', '07 SU PAGO. GRACIAS -2');
  ordenarTraspasos();
  expect(S.fin.movimientos.map(m => [m.cents, m.sub])).toEqual([
    [-100, 'otros'],
    [-100, 'super'],
    [200, 'liquidacion-tarjeta'],
  ]);
});

it('of files that nobody says whose they are, each keeps what it pays, and money between them counts nowhere', () => {
  S.fin.cuentas = [];
  const ficheros = [
    ['01 PAGA 900', '02 TRANSFERENCIA A LUZ -300', '05 GIMNASIO', '08 BAR', '09 CINE'],
    ['01 PENSION 700', '02 TRANSFERENCIA DE PAZ 300', '05 GIMNASIO', '08 METRO', '10 ZARA'],
    ['02 TRANSFERENCIA A LUZ -300', '05 GIMNASIO', '08 BAR', '09 CINE', '20 BAR'],
  ];
  const nuevos = ficheros.map(filas => {
    const abierto = extractoDe(lee(...filas), null, null);
    apartarLosDeOtra(abierto);
    return apuntarExtracto(abierto).n;
  });
  ordenarTraspasos();
  expect([nuevos, S.fin.cuentas.length]).toEqual([[5, 5, 1], 2]);
  expect(S.fin.movimientos.filter(m => m.sub === 'entre-cuentas')).toHaveLength(2);
});

it.each(['2,50', '-2,50'])(
  'a list of shops with %s beside them goes into a credit card, and is spent',
  cents => {
    S.fin.cuentas = [];
    apuntarExtracto(extractoDe(leer(`Fecha;Comercio;Importe\n05/03/2026;BAR;${cents}`), null, null));
    expect([S.fin.cuentas[0]?.tipo, S.fin.movimientos[0]?.cents]).toEqual(['credito', -250]);
  },
);

describe('purchases without a sign', () => {
  const compras = ['05 MERCADONA 20', '06 REPSOL 30', '07 IKEA 10', '08 BAZAR 5', '09 SU PAGO. GRACIAS -60'];
  const importes = () => S.fin.movimientos.map(m => m.cents / 100);

  it.each([
    ['a card', compras, [-20, -30, -10, -5, 60]],
    ['an account with a salary', ['01 NOMINA 900', ...compras], [900, 20, 30, 10, 5, -60]],
  ])('are taken for those of %s', (_, filas, quedan) => {
    apuntarExtracto(extractoDe(lee(...filas), null, null));
    expect(importes()).toEqual(quedan);
  });

  it('are spent where a PDF lists them too', () => {
    const filas = ['MERCADONA', 'REPSOL', 'IKEA'].map(
      (tienda, i) => `0${i + 5}/03/2026\n${tienda}\n${i + 1},00 €`,
    );
    apuntarExtracto(extractoDe(leer(filas.join('\n')), null, null));
    expect(importes()).toEqual([-1, -2, -3]);
  });

  it('are spent once the account that they went into is said to be a card', () => {
    trae('corriente', ...compras);
    trae('ahorro', '01 TRASPASO 100', '02 TRASPASO 200', '03 TRASPASO 300');
    for (const id of ['corriente', 'ahorro']) eraTarjeta(id);
    expect(importes()).toEqual([-20, -30, -10, -5, 60, 100, 200, 300]);
    expect(S.fin.movimientos[0]?.sub).toBe('super');
  });
});
