import { describe, expect, it } from 'vitest';
import { centimos } from '../../tipos/dinero';
import { novedadesDeCuenta } from './entradas';
import { mv } from './muestras';

const fila = (concepto: string, cents = -1000, fecha = '2026-03-02') => ({
  fecha,
  concepto,
  cents: centimos(cents),
});
const guardado = (concepto: string, cuenta?: string, cents = -1000) =>
  mv('2026-03-02', cents, concepto, { origen: 'extracto', ...(cuenta && { cuenta }) });

describe('what a document of one account brings', () => {
  it.each([
    ['the same account, by another of its names', '···1234', 0],
    ['no account known', undefined, 0],
    ['another account', 'b', 1],
  ])('a fee charged on the same day in %s', (_, cuenta, n) => {
    const alias = new Map([['···1234', 'a']]);
    const { entran } = novedadesDeCuenta([guardado('COMISION', cuenta)], [fila('COMISION')], {
      cuenta: 'a',
      alias,
    });
    expect(entran).toHaveLength(n);
  });

  it('rows told in other words are the same by day and amount, one for one', () => {
    const parte = { ...guardado('Otra · parte', 'a', 500), padre: 'otro' };
    const antes = [guardado('Intereses de la cuenta', 'a', 500), guardado('Otra cosa', 'b', 500), parte];
    const filas = [fila('Interés', 500), fila('Bonificación', 500)];
    const { entran, repes } = novedadesDeCuenta(antes, filas, { cuenta: 'a', otrasPalabras: true });
    expect([entran, repes]).toEqual([[filas[1]], [filas[0]]]);
  });

  it.each([
    ['repeats what is stored, in the words of another layout', 'a', ['LIDL', 'NOMINA ACME'], 0],
    ['repeats what nobody has said whose it is', undefined, ['LIDL', 'NOMINA ACME'], 0],
    ['tells only of what is new', 'a', ['TRANSFERENCIA DE ACME'], 1],
  ])('a file that %s', (_, cuenta, conceptos, n) => {
    const antes = ['COMPRA EN LIDL', 'ABONO DE ACME'].map((concepto, i) =>
      guardado(concepto, cuenta, -1000 - i),
    );
    const filas = conceptos.map((concepto, i) => fila(concepto, -1000 - i));
    expect(novedadesDeCuenta(antes, filas, { cuenta: 'a', deFichero: true }).entran).toHaveLength(n);
  });

  it.each(['a', undefined])('the rows of what only payslips have told of are new, in account %s', cuenta => {
    const importes = [900, 901, 902, 903];
    const antes = importes.map(n => mv('2026-03-02', n, 'Nómina', { cuenta: 'a', deNomina: true }));
    const filas = importes.map(n => fila('ABONO', n));
    expect(novedadesDeCuenta(antes, filas, { cuenta, deFichero: true }).entran).toHaveLength(4);
  });
});
