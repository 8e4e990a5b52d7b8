import { expect, test } from 'vitest';
import { centimos, type Movimiento } from '../../tipos/dinero';
import {
  aprender,
  candidatasPara,
  categoriza,
  colaSinClasificar,
  esISIN,
  esOperacionDeValores,
  huellaDe,
  normaliza,
} from '../finanzas';
import { CATS, mv } from './muestras';

test.each([
  ['COMPRA TARJETA 4B MERCADONA SEVILLA 03/11', 'compra tarjeta 4b mercadona sevilla', 'mercadona'],
  ['PAGO MERCADONA GIJON', 'pago mercadona gijon', 'mercadona'],
  ['COMPRA TARJ. BAR SOL 28', 'compra tarj. bar sol', 'bar sol'],
  ['Recibo GAS NATURAL sur 1.234,56', 'recibo gas natural sur', 'gas natural'],
  ['TARJ. 1234', 'tarj.', 'tarj.'],
  ['Café & Té 3x2', 'cafe & te 3x2', 'cafe'],
  ['Peña', 'peña', 'peña'],
  ['GÜELL Ágora', 'guell agora', 'guell'],
  ['Pen\u0303a', 'peña', 'peña'],
  ['Pena', 'pena', 'pena'],
  ['CUOTA MENSUAL GIMNASIO', 'cuota mensual gimnasio', 'cuota gimnasio'],
  ['TRANSFERENCIA RECIBIDA DE ANA GIL', 'transferencia recibida de ana gil', 'recibida ana'],
  ['NOMINA OCTUBRE', 'nomina octubre', 'nomina'],
  ['Transferencia a favor de', 'transferencia a favor de', 'transferencia a favor de'],
  ['12/08 99', '', ''],
  [undefined, '', ''],
])('%j reads %j and is known by %j', (concepto, limpio, huella) => {
  expect([normaliza(concepto), huellaDe(concepto)]).toEqual([limpio, huella]);
});

test.each([
  ['REPSOL BUTANO', -1, 'gas', 'pista'],
  ['TRANSFERENCIA RECIBIDA NOMINA', 1, 'autonomo', 'pista'],
  ['LIQUIDACION TARJETA CREDITO', -1, 'liquidacion-tarjeta', 'pista'],
  ['LIQUIDACION INTERESES', -1, 'comisiones', 'pista'],
  ['LIQUIDACION PERIODICA PRESTAMO 0049', -1, 'prestamos', 'pista'],
  ['LIQUIDACION DE PRESTAMO HIPOTECARIO', -1, 'hipoteca', 'pista'],
  ['RECIBO SANTANDER CONSUMER FINANCE', -1, 'prestamos', 'pista'],
  ['DIVIDENDO', 1, 'intereses', 'pista'],
  ['RETROCESION', 1, 'devolucion', 'pista'],
  ['RETROCESION', -1, 'anulado', 'pista'],
  ['HACIENDA', 1, 'devolucion', 'pista'],
  ['HACIENDA', -1, 'impuestos', 'pista'],
  ['COMPRA TARJETA FONDO NORTE', -1, 'valores', 'pista'],
  ['COMPRA TARJ. FONDO NORTE', -1, 'otros', 'nada'],
  ['ABONO PENSION INSS', 1, 'otros-ing', 'pista'],
  ['TRASPASO A LIBRETA AHORRO', -1, 'ahorro-cta', 'pista'],
  ['BAR LA SALSA', -1, 'otros', 'nada'],
  ['Compra En Netflix, Madrid, Tarjeta 5489 , Comision 0,00', -1, 'suscrip', 'pista'],
  ['XYZ', 1, 'otros-ing', 'nada'],
  ['XYZ', 0, 'otros', 'nada'],
  ['Constructor', -1, 'otros', 'nada'],
])('%s (%d) goes to %s', (concepto, cents, sub, de) => {
  expect(categoriza({ concepto, cents: centimos(cents) }, {}, CATS)).toEqual({ sub, de });
});

test('what was learned wins, unless the catalogue lost it', () => {
  const reglas = aprender(aprender({}, 'PAGO MERCADONA GIJON', 'regalos'), '99', 'super');
  expect(reglas).toEqual({ mercadona: 'regalos' });
  const compra = mv('2026-01-01', 500, 'Mercadona Cádiz');
  expect(categoriza(compra, reglas, CATS)).toEqual({ sub: 'regalos', de: 'aprendida' });
  expect(categoriza({ ...compra, cents: centimos(-5) }, { mercadona: 'vieja' }, CATS).sub).toBe('super');
});

test('a trade needs a true ISIN or the words of one, and is never a card payment', () => {
  expect(['US0378331005', 'US0378331006', 'MERCADO28001'].map(esISIN)).toEqual([true, false, false]);
  expect(esOperacionDeValores('Orden US0378331005')).toBe(true);
  expect(esOperacionDeValores('Pago con tarjeta US0378331005')).toBe(false);
  expect(esOperacionDeValores('COMPRA ZAPATOS')).toBe(false);
});

test('candidates come from the shop first, then from similar amounts, and end in "otros"', () => {
  const vistos = [
    mv('2026-01-02', -1000, 'BAR SOL', { sub: 'restaurante' }),
    mv('2026-01-03', -990, 'XYZ', { sub: 'salir' }),
    mv('2026-01-03', 1000, 'XYZ', { sub: 'venta' }),
  ];
  const hoy = '2026-01-10';
  expect(candidatasPara(mv(hoy, -1000, 'BAR SOL 2'), {}, CATS, vistos, { hoy })).toEqual({
    subs: ['restaurante', 'salir', 'otros'],
    directa: false,
    de: 'nada',
  });
  expect(candidatasPara(mv(hoy, 5, 'NADIE'), {}, CATS, vistos, { hoy }).subs).toEqual(['otros-ing']);
  expect(candidatasPara(mv(hoy, -5, 'LIDL'), {}, CATS, vistos, { hoy }).directa).toBe(true);
  expect(candidatasPara(mv(hoy, 5, 'NOMINA'), {}, CATS, vistos, { hoy }).directa).toBe(false);
});

test('what a rule or a hint calls "otros" is no riddle', () => {
  const movs = [
    mv('2026-01-03', -12000, 'REINTEGRO CAJERO 4512', { sub: 'otros' }),
    mv('2026-01-05', -11900, 'XYZ', { sub: 'restaurante' }),
    mv('2026-01-25', 118460, 'ABONO PENSION INSS', { sub: 'otros-ing' }),
    mv('2026-01-26', -900, 'LOTERIA', { sub: 'otros' }),
  ];
  const cola = colaSinClasificar(movs, { loteria: 'otros' }, CATS, { hoy: '2026-01-30' });
  expect(cola.map(g => [g.huella, g.sugerencias.map(s => s.sub)])).toEqual([['reintegro', ['restaurante']]]);
});

test('the queue groups by shop, says why it suggests, and leaves out what a person decided', () => {
  const movs: Movimiento[] = [
    mv('2026-01-09', -700, 'ZUMBIDO 2', { sub: 'otros' }),
    mv('2026-01-02', -500, 'ZUMBIDO 1', { sub: 'super', sinCat: true }),
    mv('2026-01-03', -600, 'ZUMBIDO', { sub: 'regalos' }),
    mv('2026-01-04', -90000, 'ZANJA'),
    mv('2026-01-04', -90000, 'ZANJA', { sub: 'otros', subManual: true }),
  ];
  const [zumbido, zanja] = colaSinClasificar(movs, {}, CATS, { hoy: '2026-01-10' });
  expect(zumbido).toMatchObject({
    huella: 'zumbido',
    concepto: 'ZUMBIDO 2',
    n: 2,
    cents: -1200,
    desde: '2026-01-02',
    hasta: '2026-01-09',
    sugerencias: [{ sub: 'regalos', porque: '1 movimiento igual va ahí' }],
  });
  expect(zumbido!.movs).toEqual([movs[1], movs[0]]);
  expect(zanja).toMatchObject({
    n: 1,
    sugerencias: [{ sub: 'regalos', porque: 'es donde más sueles gastar' }],
  });
});
