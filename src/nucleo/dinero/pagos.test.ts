import { expect, test } from 'vitest';
import type { Movimiento } from '../tipos/dinero';
import {
  casaCon,
  casarConRecibos,
  comercioDe,
  conciliar,
  importeDe,
  interpretar,
  nombreDePaquete,
  yaVisto,
} from './pagos';

test.each([
  ['Has pagado 12,40 €. Te queda 1.000,00 €', 1240],
  ['EUR 12.40', 1240],
  ['1.234,56 €', 123456],
  ['12 345,67EUR', 1234567],
  ['Visa 1234 125,00 €', 12500],
  ['El 05.03.2026 has pagado 12,40 €', 1240],
  ['El 05.03.26 has pagado 12,40 €', 1240],
  ['Pago de 1.234 € en Sol', 123400],
  ['€1.234 en Sol', 123400],
  ['Has pagado 5 € en Bar 7. Saldo: 100,25 €', 500],
  ['Pago de €12,40 en BAR SOL. Disponible 300,00 €', 1240],
  ['Compra de 12,40 en BAR SOL. Disponible 300,00 €', 1240],
  ['Compra 12.40 en BAR SOL, Disponible 300.00 EUR', 1240],
  ['Compra del 23.05 con un 1,25 % de regalo: 12,40 €', 1240],
  ['Compra a las 10,45 h: 12,40 €', 1240],
  ['Compra 28/05 200,00 EUR FNAC', 20000],
  ['Compra de 12,00 USD (11,02 €) en UBER', 1102],
  ['Has pagado 12,50 $ en Sol (11,60 €)', 1160],
  ['Has pagado 84,20 zł (19,92 €) en Sol', 1992],
  ['Has pagado 84,20 zł en Sol. Tienes euros', null],
  ['You spent €1,036.80 at Sol', 103680],
  ['Tu saldo es de 2.000,00 €. Has pagado 3,80 € en Bar Sol', 380],
  ['Compra de 12 euros en Sol', 1200],
  ['Acabas de enviar 165.5 EUR desde tu cuenta **4533', 16550],
  ["Compra de 12'40 € en Sol", null],
  ['Pago de 12,40 en Europa', null],
  ['0,00 €', null],
  ['€', null],
])('amount of %j', (texto, cents) => expect(importeDe(texto)).toBe(cents));

test.each([
  ['Compra en TIENDA SOL con tu tarjeta ···1234', 'TIENDA SOL'],
  ['Pago de 12,40 €   en  BAR CENTRAL', 'BAR CENTRAL'],
  ['Belén: compra en Comercio Sol | Madrid', 'Sol'],
  ['Pago con tu tarjeta terminada en 1234 en ZARA', 'ZARA'],
  ['Pago en Farmacia Sol por 3,20 €', 'Farmacia Sol'],
  ['Pago en Farmacia Sol con tarjeta por un importe de 3,20 €', 'Farmacia Sol'],
  ['Compra con tu tarjeta terminada en 1234 por importe de 45,00 EUR en BAR SOL el 12/03/2026', 'BAR SOL'],
  ['Compra de 3,20 EUR en BAR SOL a las 14:35 con tu tarjeta', 'BAR SOL'],
  ['Has pagado 3,20 € en BAR SOL con Visa ··1234', 'BAR SOL'],
  ['Compra 3,20 EUR en BAR SOL con tarj. *1234', 'BAR SOL'],
  ['Tu pago de 3,20 € en Bar Sol se ha realizado', 'Bar Sol'],
  ['Compra en BAR SOL: 3,20 €', 'BAR SOL'],
  ['Has pagado 3 € en Bar Sol\nRevolut', 'Bar Sol'],
  ['Pago de 3,20 EUR en CAFETERIA LA PLA…', 'CAFETERIA LA PLA'],
  ['Has pagado 9 € en BAR SOL ❤️ 💳', 'BAR SOL'],
  ['Compra de 60,00 EUR en GAS E.S. SOL con la tarjeta *2231', 'GAS E.S. SOL'],
  ['Compra en SOL.COM. Gracias', 'SOL.COM'],
  ['Paid €28.90 at H&M. Spent today: €28.90', 'H&M'],
  ['Payment of €5.60 at SOL was successful', 'SOL'],
  ['Payment of €5.60 at SOL with your card', 'SOL'],
  ['Compra en internet: 29,99 € en SOL', 'SOL'],
  ['Se ha cargado en tu cuenta *9665 un recibo de 38,00 EUR', null],
  ['Has pagado 8.50 EUR en  con tu tarjeta **1111. Puedes entrar en tu App para ver el detalle.', null],
  ['Se ha cargado un recibo de 38,00 EUR en tu cuenta', null],
  ['Se ha adeudado un recibo de 38,00 EUR en su cuenta ***9665', null],
  ['Compra de 2,99 € en APP STORE', 'APP STORE'],
  ['Pago en AB. Gracias', null],
  ['Pago de 12,40 €', null],
])('merchant of %j', (texto, comercio) => expect(comercioDe(texto)).toBe(comercio));

test('only payments are taken', () => {
  expect(interpretar({ texto: 'Pago de 12,40 € en BAR SOL', paquete: 'com.rsi', cuando: 7 })).toEqual({
    cents: -1240,
    comercio: 'BAR SOL',
    paquete: 'com.rsi',
    cuando: 7,
    texto: 'Pago de 12,40 € en BAR SOL',
  });
  const ajenos = [
    'Has recibido 20,00 € de Luis',
    'Nómina: 1.200,00 €',
    'El día 5 se cargará un recibo de 20,00 €',
    'Mañana te cargaremos el recibo de 20,00 € de SEGUROS SOL',
    'Próximo recibo: LUZ SOL, 20,00 €',
    'Ofertas desde 9,99 €',
    'Pago de 12,40 € en BAR SOL rechazado',
    'Operación denegada: 12,40 €',
    'Te han pagado 20,00 €',
    'Tu compra de 30,00 € en ZARA ha sido devuelta',
    'Transferencia recibida de ACME SL por 1.850,00 €',
    'Transferencia de 300,00 € a tu favor de Luis',
    'Ana te ha enviado 20 €',
    'Tienes un Bizum de 35,00 €\nTe lo ha enviado Ana',
    'Tu extracto de tarjeta ya está disponible. Importe: 386,15 €',
    'Ana te ha pedido 20 € por Bizum',
    'Confirma tu compra de 120,00 € en AMAZON',
    'Pago fallido: 12,40 € en ZARA',
    'Tienes un préstamo preconcedido de 6.000 €',
    'Retenido importe de 150,00 EUR para realizar tu pago en GASOLEOS SOL',
    'Pulsa para poder confirmar el pago de 20,00 EUR realizado con tu tarjeta en ZARA',
    'Confirma\u00a0tu\u00a0compra\u00a0en\u00a0ZARA\u00a0por\u00a020\u00a0EUR',
    'Compra por internet en ZARA de 46,44 EUR. Clave 327044. No la compartas',
    'Compra anulada de 12,40 EUR en ZARA',
    'Tu pago de 12,40 € en ZARA no se ha completado',
    'El saldo de tu cuenta terminada en 5040 es inferior a 100,00 EUR',
    'Tienes 100,00 € de saldo disponible',
    'Ha habido un movimiento de 350.0 EUR en tu cuenta **1234',
    'Este mes has gastado 1.234,56 €, un 12 % más que el anterior',
    'Has añadido 200,00 € a tu cuenta',
    'ACME SL\n+350,00 €',
    'Ana te pide 12,00 € por Bizum',
    '¿Quieres pagar en 3 plazos tu compra de 120,00 € en ZARA?',
    'Consigue 40 € de regalo',
    'Entradas con 15 € de descuento',
    'Televisor Sol por 24,90 €/mes',
    'En los próximos días podrías tener un cargo de LUZ SOL de unos 58 €',
    'Cargo de tu tarjeta *2086: 412,77 EUR. Liquidación del mes de marzo',
    'Se ha cargado la liquidación mensual de tus tarjetas: 412,77 EUR',
    'Liquidación del 01/05 al 31/05 de tu Mastercard: 412,77 EUR',
    'Has traspasado 1.000,00 € a tu cuenta de ahorro',
    'La suscripción del fondo SOL por 500,00 EUR ha sido ejecutada',
    '¿Autorizas el pago de 67,00 EUR a SOL.COM? Caduca en 5 min',
    'Autorice en la app la compra de 29,90 EUR en SOL',
    'Hemos bloqueado un pago de 89,00 € en SOL',
    'Ana te ha mandado 12,50 €',
    'Your €9.99 payment to Sol was declined',
    'Confirm your payment\nTap to approve €45.50 to Sol',
    'Se ha guardado 1,00 € de cambio en tu bolsillo',
    'Ana requested €14.20 from you',
    'You received €250.00 from Ana',
    'Ana sent you €25',
    'Has rebut un Bizum de 20,00 € d’Ana',
    'T’han enviat 15,00 € per Bizum',
    'Ja tens la nòmina al teu compte: 1.684,32 €',
    'Demà et cobrarem el rebut de LLUM SOL de 20,00 EUR',
    'Autoritza la compra de 59,90 EUR a ZARA',
    'Ana et demana 8,50 € per Bizum',
    'Has ingresado 500,00 € en un cajero',
    'Pensión ingresada: 1.130,20 €',
    'Se ha ingresado en su cuenta una transferencia de 300,00 €',
    'Transferencia de 300,00 € ingresada en su cuenta',
    'Bizum enviado por Ana: 15,00 € ingresados en tu cuenta',
    'Traspaso realizado de 500,00 € a tu cuenta ···9921',
    'Orden de compra ejecutada: 0,51 Sol por 100,00 €',
    'Has comprado 1 acción de SOL por 14,20 €',
    'Intereses de abril: 5,12 €',
    'Liquidación de intereses: 5,12 €',
    'Liquidación de tu depósito: 5,12 €',
    'Tu pago de 14,99 € a SOL vence mañana',
    'Hemos guardado 5,00 € en tu meta Viaje',
    'El 05/04 se adeudarán 234,50 EUR de su tarjeta',
    'Upcoming payment\nYour Sol subscription of €13.99 is due tomorrow',
    '',
  ];
  expect(ajenos.map(texto => interpretar({ texto }))).toEqual(ajenos.map(() => null));
  const pagos = [
    'Compra autorizada de 12,40 € en ZARA. Fracciona tu compra',
    'Compra de 12,40 € en ZARA. ¿Quieres aplazarla? Si no has sido tú, bloquéala',
    'Has pagado 12,40 € en HASTA LUEGO. Has ganado 12 puntos este mes',
    'Compra de 12,40 € en ZARA. Si no la reconoces, solicita su devolución. Si no has sido tú, será anulada',
    'Se ha cargado la cuota de tu préstamo: 12,40 €',
    'Recibo de tu hipoteca (capital e intereses): 12,40 €',
    'Intereses de demora: 12,40 €',
    'Intereses por descubierto: 12,40 €',
    'Transferencia ejecutada: 12,40 € a Ana',
    'Bizum enviado: 12,40 € a Ana. Ya está ingresado en su cuenta',
    'Compra en ACCION SPORT por 12,40 €',
    'Compra de 12,40 € en BAR EL VENCEJO',
    'Has pagado 12,40 € en LIQUIDACIONES SUR',
    'Compra de 12,40 € en OUTLET LIQUIDACION SUR',
    'Cargo de tu AYUNTAMIENTO: 12,40 €. Liquidación del IBI',
    'S’ha carregat el rebut de LLUM SOL de 12,40 EUR',
    'Pago aceptado de 12,40 EUR en ZARA. Saldo disponible: 230,10 EUR',
    'Pago de 12.40 EUR en ZARA con Tarjeta **5258 + info. Llama al +34 900 000 000',
    'Retención en tu tarjeta\nSe ha realizado una retención de 12.40 EUR en ZARA con tu tarjeta **1111',
  ];
  expect(pagos.map(texto => interpretar({ texto })?.cents)).toEqual(pagos.map(() => -1240));
});

test('a long notice takes no long', () => {
  const texto = `Has pagado 12,40 € en SOL. ${'Zumo en el bar y limón en la calle. '.repeat(600)}`;
  const antes = performance.now();
  expect(interpretar({ texto })?.cents).toBe(-1240);
  expect(performance.now() - antes).toBeLessThan(1000);
});

const mov = (id: string, fecha: string, concepto = '', mas: Partial<Movimiento> = {}): Movimiento =>
  ({ id, fecha, concepto, cents: -1240, ...mas }) as Movimiento;

test('the bank dates a payment from one day before to four after', () => {
  const captura = mov('cp', '2026-03-10');
  const dias = ['2026-03-08', '2026-03-09', '2026-03-14', '2026-03-15'];
  expect(dias.map(dia => casaCon(captura, mov('b', dia)))).toEqual([false, true, true, false]);
  expect(casaCon(captura, mov('b', '2026-03-10', '', { cents: -1241 as never }))).toBe(false);
});

test('each payment takes its best movement, and each movement one payment', () => {
  const capturas = [
    mov('cp1', '2026-03-10', '', { comercio: 'Tienda Sol' }),
    mov('cp2', '2026-03-10', '', { comercio: 'Bar' }),
    mov('cp3', '2026-03-10'),
  ];
  const banco = [
    mov('b1', '2026-03-12', 'Otra cosa'),
    mov('b2', '2026-03-11', 'Bar'),
    mov('b3', '2026-03-14', 'COMPRA TARJ. TIENDA SOL, MADRID'),
    mov('b4', '2026-03-10', 'Tienda Sol', { deCaptura: true }),
    mov('b5', '2026-03-10', 'Tienda Sol', { deTicket: true, deCaptura: true }),
  ];
  const { fundidas, pendientes } = conciliar([...capturas, mov('cp4', '2026-03-10')], banco);
  expect(fundidas.map(f => [f.captura.id, f.movimiento.id])).toEqual([
    ['cp1', 'b3'],
    ['cp2', 'b2'],
    ['cp3', 'b1'],
  ]);
  expect(pendientes.map(m => m.id)).toEqual(['cp4']);
});

test('a bank movement takes in one payment and one receipt', () => {
  const banco = (mas = {}) => [mov('b', '2026-03-10', '', mas)];
  const pares = (captura: object, mas: object) =>
    conciliar([mov('c', '2026-03-10', '', captura)], banco(mas)).fundidas.length;
  expect([
    pares({ deCaptura: true }, { deTicket: true }),
    pares({ deTicket: true }, { deCaptura: true }),
  ]).toEqual([1, 1]);
  expect([
    pares({ deCaptura: true }, { deCaptura: true }),
    pares({ deTicket: true }, { deTicket: true }),
  ]).toEqual([0, 0]);
});

test('a receipt takes in the payment of its day, or of the day beside it', () => {
  const provisional = { provisional: true };
  const recibo = mov('r', '2026-03-10', '', { ...provisional, deTicket: true });
  const pares = [
    mov('lejos', '2026-03-08', '', provisional),
    mov('uno', '2026-03-09', '', provisional),
    mov('otro', '2026-03-10', '', provisional),
  ];
  expect(casarConRecibos([...pares, recibo]).map(p => p.captura.id)).toEqual(['uno']);
});

test('a wallet and a bank tell of one payment; two coffees are two', () => {
  const minuto = 60_000;
  const cafe = (cuando: number) => mov('w', '2026-03-10', '', { paquete: 'cartera', cuando });
  const delBanco = (cuando: number, paquete = 'banco') => ({ cents: cafe(0).cents, cuando, paquete });
  const uno = cafe(minuto);
  expect(yaVisto(delBanco(9 * minuto), [uno])).toBe(uno);
  expect(yaVisto(delBanco(12 * minuto), [uno])).toBeUndefined();
  expect(yaVisto(delBanco(2 * minuto, 'cartera'), [uno])).toBeUndefined();
  expect(yaVisto(delBanco(2 * minuto), [{ ...uno, otrasApps: ['banco'] }])).toBeUndefined();
});

test('an app is called by its name', () => {
  expect(['com.rsi', 'org.otra', ''].map(nombreDePaquete)).toEqual(['Openbank', 'org.otra', 'una app']);
});
