import { describe, expect, it } from 'vitest';
import type { Producto } from '../tipos/comida';
import type { LineaTicket } from '../tipos/compra';
import { centimos } from '../tipos/dinero';
import { unProducto as prod } from './compra/muestras';
import {
  aCents,
  aDespensa,
  aNumero,
  casarLinea,
  casarTicket,
  cuentaDudosa,
  huellaTicket,
  leerLinea,
  leerTicket,
  pareceTicket,
  precioCorregido,
  precioPorPaquete,
  recuentaTicket,
} from './ticket';

const TICKET = `MERCADONA, S.A.
C/ MAYOR 12  39001 SANTANDER
TELEFONO: 942 123 456
12/03/2026 19:42  OP: 123456
FACTURA SIMPLIFICADA: 1234-567
Descripción   P. Unit   Importe
2 LECHE SEMI DESNAT   0,89   1,78
1 TOMATE RAMA

0,684 kg x 2,49 €/kg   1,70
1 PAÑUELOS 4 CAP 10X10   1,20
CHAMPÚ LÍQUIDO 3,00
1 AJO 0,9
DTO. SEGUNDA UNIDAD 0,30
1,10 PAN INTEGRAL
TOTAL (€)  7,38
TARJETA BANCARIA 7,38
IVA BASE IMPONIBLE CUOTA
10% 6,00 0,60
TOTAL 6,78 0,60`;

describe('leerTicket', () => {
  it('reads items, discount, weighed line, day, store and total of a whole receipt', () => {
    const ticket = leerTicket(TICKET);
    expect(ticket.lineas.map(l => [l.descripcion, l.cantidad, l.unidad, l.cents, l.precioUnidad])).toEqual([
      ['LECHE SEMI DESNAT', 2, 'ud', 178, 89],
      ['TOMATE RAMA', 684, 'g', 170, 249],
      ['PAÑUELOS CAP', 1, 'ud', 120, null],
      ['CHAMPÚ LÍQUIDO', 1, 'ud', 300, null],
      ['DTO. SEGUNDA UNIDAD', 1, 'ud', -30, null],
    ]);
    expect(ticket.descartadas).toEqual(['1 AJO 0,9', '1,10 PAN INTEGRAL']);
    expect(ticket).toMatchObject({ tienda: 'MERCADONA', fecha: '2026-03-12', total: 738, cuadra: true });
    expect(pareceTicket(TICKET)).toBe(true);
  });

  it.each([
    ['31/04/2026', null],
    ['12/03/202', null],
    ['1.3.26', '2026-03-01'],
    ['0l/O3/2026', '2026-03-01'],
    ['I8-03-2026', null],
    ['Nº 41197-51-71878 12/03/2026', '2026-03-12'],
  ])('the day of "%s" is %s', (linea, fecha) => {
    expect(leerTicket(linea).fecha).toBe(fecha);
  });

  it('does not believe a day that is still to come, or long past', () => {
    const lineas = '13/05/2062\n13/05/2024\n12/03/2026';
    expect(leerTicket(lineas, { hoy: '2026-03-13' }).fecha).toBe('2026-03-12');
  });

  it.each([
    ['SUPERMERCADOS DIA', 'DIA'],
    ['CONSUM, S.COOP.V.', 'CONSUM'],
    ['ALDI SUPERMERCADOS', 'ALDI'],
    ['PAN DEL DIA 0,60', null],
    ['Día : 12/03/2026', null],
    ['Último día para cambios', null],
    ['ATENCION AL CONSUMIDOR', null],
  ])('the store of "%s" is %s', (linea, tienda) => {
    expect(leerTicket(linea).tienda).toBe(tienda);
  });

  it('takes neither a sum before the discounts nor theirs for the total', () => {
    const ticket = leerTicket('PAN 1,00\nSUB-TOTAL 1,00\nDTO 0,20\nTOTAL DESCUENTOS 0,20\nTOTAL 0,80');
    expect(ticket).toMatchObject({ total: 80, cuadra: true });
  });

  it.each([
    ['the weight below', 'Salmón 5,40 B\n0,450 kg x 12,00 EUR/kg', 'Salmón', 450, 1200],
    ['the weight below, with a label', 'Salmón 5,40\nPeso neto 0,450 kg 12,00', 'Salmón', 450, 1200],
    ['the count above', '2 x 0,89\nLECHE 1,78', 'LECHE', 2, 89],
    ['the name above', 'CERVEZA 0,33L\n6 x ( 0,72 ) 4,32', 'CERVEZA', 6, 72],
    ['a scale', 'TOMATE PERA\n0,845 1,99 1,68', 'TOMATE PERA', 845, 199],
    ['a weak reader', 'LECHE 2 x 1,O5 2, 10', 'LECHE', 2, 105],
    ['a reader that sees letters', 'l PAN l,8S 1,8S B', 'PAN', 1, 185],
    ['a weight above', '0,514 kg x 8,95 €/kg\nFUET 4,60', 'FUET', 514, 895],
    ['a weaker one', 'TERNERA 7,59\n0, 345 kg a 22,00 €/kg', 'TERNERA', 345, 2200],
  ])('reads how many or how heavy: %s', (_, texto, descripcion, cantidad, precioUnidad) => {
    const { lineas, descartadas } = leerTicket(texto);
    expect(lineas).toMatchObject([{ descripcion, cantidad, precioUnidad }]);
    expect(descartadas).toEqual([]);
  });

  it.each([
    ['less a voucher', 'PAN 1,00\nSAL 0,50\nTOTAL 1,50\nCHEQUE AHORRO -0,30\nTOTAL A PAGAR 1,20', 120, 3],
    [
      'in a summary',
      'Total a pagar 1,50\nDESCRIPCIÓN CANTIDAD TOTAL\nPAN 1,00\nSAL 0,50\nTotal venta 1,50',
      150,
      2,
    ],
    ['under a misread one', 'PAN 1,00\nSAL 0,50\nTOTAI 1,50', 150, 2],
    ['under another word', 'Fecha 12/03/26 Hora 20.59\nPAN 1,00\nSAL 0,50\nSUMA 2 ART. 1,50', 150, 2],
    ['beside a toothpaste', 'PAN 1,00\nCOLGATE TOTAL 2,85\nSAL 0,50\nTOTAL 4,35', 435, 3],
    ['below a sum that is no item', 'PAN 1,00\nSAL 0,50\nSUMA 1,50\nDTO PAN 0,20\nTOTAL 1,30', 130, 3],
    ['beside cheese with its weight', 'PAN 1,00\nQUESO 0,250 KG 1,21\nTOTAL 2,21', 221, 2],
    ['and what was given back', 'PAN -1,00\nSAL -0,50\nTOTAL -1,50\nTOTAL A DEVOLVER 1,50', -150, 2],
    ['of the first of two', 'PAN 1,00\nTOTAL 1,00\nDescripción Importe\nSAL 0,50\nTOTAL 0,50', 100, 1],
  ])('finds what was paid: %s', (_, texto, total, lineas) => {
    const ticket = leerTicket(texto);
    expect(ticket).toMatchObject({ total, cuadra: true });
    expect(ticket.lineas).toHaveLength(lineas);
  });

  it.each([
    [705, [100, 605], []],
    [532, [100], ['0,714 AGUACATE 6,05']],
  ])('what was weighed cost the one figure it shows if the receipt adds up: to %i', (total, cents, fuera) => {
    const ticket = leerTicket(`PAN 1,00\n0,714 AGUACATE 6,05\nTOTAL ${total / 100}`);
    expect(ticket.lineas.map(l => l.cents)).toEqual(cents);
    expect(ticket).toMatchObject({ total, descartadas: fuera, cuadra: !fuera.length });
  });

  it.each([
    'PAN 1,00\nTOTAL SIN DESCUENTOS 3,20\nTOTAL PROMOCION -0,20\nTOTAL 3,00\nTARJETA 3,00\nTOTAL BASE 2,70',
    'PA# 1,\nDTO PAN -0,20\nTOTAL PROMOCION -0,20\nSAL 0,50\nTOTAL 3,00',
    'POLLO 0,510 kg 2,10\nPA# 1,\nDTO PAN -0,20\nTOTAL PROMOCION -0,20\nTOTAL 3,00',
  ])('keeps the total of a receipt that lacks a line: %j', texto => {
    expect(leerTicket(texto)).toMatchObject({ total: 300, cuadra: false });
  });

  it('reads to the end without a total, and gives no verdict', () => {
    expect(leerTicket('LECHE 1,00\nSUBTOTAL 1,00\nPAN 0,80')).toMatchObject({
      suma: 180,
      total: null,
      cuadra: null,
    });
    expect(leerTicket('')).toMatchObject({ lineas: [], descartadas: [], fecha: null, suma: 0 });
  });

  it('forgives two cents a line', () => {
    const lineas = Array.from({ length: 10 }, () => 'LECHE 1,00').join('\n');
    expect(leerTicket(`${lineas}\nTOTAL 10,20`).cuadra).toBe(true);
    expect(leerTicket(`${lineas}\nTOTAL 10,21`)).toMatchObject({ cuadra: false, diferencia: 21 });
  });
});

it.each([
  ['1 LS TORTILLA 1/2 P/CA 4,50', 'LS TORTILLA P/CA', 1, 450],
  ['LECHE 1,5 L 0,95', 'LECHE', 1, 95],
  ['VALE DEVOLUCION -2,00', 'VALE DEVOLUCION', 1, -200],
  ['0.684 kg x 2.49 1.70 TOMATE', 'TOMATE', 684, 170],
  ['1.500 g x 2,49 3,74 HARINA', 'HARINA', 1500, 374],
  ['PLATANO 0,616 kg 2,45 €/kg 1,51', 'PLATANO', 616, 151],
  ['LECHE 1,00 21%', 'LECHE', 1, 100],
  ['ARROZ 1,20 X 3 3,60', 'ARROZ', 3, 360],
  ['ARROZ 3 x 1,20 € 3,60', 'ARROZ', 3, 360],
  ['MANTEL 1,20 X 3 9,95', 'MANTEL', 1, 995],
  ['ARROZ 6 ud 0,85 € 5,10 € A', 'ARROZ', 6, 510],
  ['0,684 TOMATE 1,99 1,36', 'TOMATE', 684, 136],
  ['094 TOMATE 1,36', 'TOMATE', 1, 136],
  ['AUCHAN LECHE 2x1,05 2,10', 'AUCHAN LECHE', 2, 210],
  ['0,684 TOMATE 1,93 1,36', 'TOMATE', 684, 136],
  ['ATUN 80G X3 2,35', 'ATUN', 1, 235],
  ['FREGONA 0,17-', 'FREGONA', 1, -17],
  ['PAÑALES PACK AHORRO 12,95', 'PAÑALES PACK AHORRO', 1, 1295],
  ['CHEQUE AHORRO 2,00', 'CHEQUE AHORRO', 1, -200],
  ['2ª ud 50% -0,60', '', 1, -60],
  ['50% 2ª UNIDAD -0,60', '% ª UNIDAD', 1, -60],
])('reads "%s"', (linea, descripcion, cantidad, cents) => {
  expect(leerLinea(linea)).toMatchObject({ descripcion, cantidad, cents });
});

it.each([
  'ATIENDE TEL. 961 974 050',
  'FECHA 08.12.2026',
  'CERVEZA 0,33L',
  '1 PARKING 0,00',
  '0,450 kg x 12,00 EUR/kg',
  '0,714 AGUACATE 6,05',
])('finds no amount in "%s"', linea => {
  expect(leerLinea(linea)).toBeNull();
});

it('tells points that group from points that part', () => {
  const casos = ['1.234,56', '1.234', '2,49', '0,684', '1 . 5', 'abc', '1,2,3'];
  expect(casos.map(aCents)).toEqual([123456, 123400, 249, 68, 150, null, null]);
  expect(aNumero('0,684')).toBe(0.684);
});

it.each([
  ['TOTAL (€) 3 IVA SALDO ANTERIOR', false],
  ['MERCADONA', false],
  ['IVA TOTAL € LÍQUIDO A PERCIBIR', false],
  ['SALARIO BASE 1.200,00\nTOTAL DEVENGADO 1.200,00\nIVA\nLÍQUIDO TOTAL A PERCIBIR 1.000,00', false],
  ['PAN 1,20\nLECHE 1,05\nTOTAL 2,25\nIVA INCLUIDO', true],
  ['PAN 1,20\nLECHE 1,05\nTOTAL 9,99\nIVA INCLUIDO', false],
  ['SPAR\nCHICLES 1,20\nTOTAL A PAGAR 1,20\nIVA INCLUIDO', true],
  ['GASOLINA 95 31,39 1,529 48,00\nTOTAL A PAGAR 48,00\nIVA INCLUIDO', false],
  ['S/PLOMO 95 31,39 1,529 48,00\nTOTAL 48,00\nIVA INCLUIDO', false],
  ['ALCAMPO\nPAN 1,20\nTOTAL A PAGAR 1,20\nIVA INCLUIDO\nAHORRA 8 CTS/L EN GASOLEO', true],
  ['12/03/2026 15:37 Mesa: 5\nDescripción Importe\nPAN 1,20\nTOTAL 1,20 €\nIVA INCLUIDO', false],
  ['Descripción Importe\nNARANJA MESA 0,984\nPAN 1,20\nTOTAL 1,20 €\nIVA INCLUIDO', true],
])('whether %j is a receipt: %s', (texto, es) => {
  expect(pareceTicket(texto)).toBe(es);
});

it.each([
  ['PAN 1,20\nSAL 0,50\nTOTAL 1,70', ['Pan', 'Sal'], true],
  ['PAN 1,20\nSAL 0,50\nTOTAL 1,70\nAHORRA EN GASOLINA', ['Pan', 'Sal'], true],
  ['PAN 1,20\nSAL 0,50\nTOTAL 1,70', ['Leche'], false],
])('whether %j, which tells nothing of itself, is a receipt where one knows %j: %s', (texto, conocen, es) => {
  const productos = conocen.map(nombre => prod(nombre));
  expect(pareceTicket(texto, casarTicket(leerTicket(texto), { productos }))).toBe(es);
});

describe('casarLinea', () => {
  it.each([
    ['LECHE FRESCA DES', ['Espinacas frescas', 'Leche'], 'Leche', false],
    ['PAPEL HIGIENICO', ['Papel higiénico'], 'Papel higiénico', true],
    ['AGUA FRIO', ['Aguacate'], undefined, undefined],
    ['PAÑUELOS', ['Pan de molde integral'], undefined, undefined],
    ['TOMATE', ['Tomate cherry'], 'Tomate cherry', false],
    ['TOMATE', ['Tomate'], 'Tomate', true],
    ['TOMATE', ['Tomate cherry', 'Tomate'], 'Tomate cherry', false],
    ['TOMATE FRITO', ['Tomate', 'Tomate frito'], 'Tomate frito', false],
    ['TOMATE FRESCO', ['Tomate', 'Tomate frito'], 'Tomate', false],
  ])('%s among %j', (descripcion, nombres, id, seguro) => {
    const casa = casarLinea({ descripcion }, { productos: nombres.map(n => prod(n)) });
    expect([casa?.id, casa?.seguro]).toEqual([id, seguro]);
  });

  it('believes what it was told, while that product exists', () => {
    const productos = [prod('Leche'), prod('Batido')];
    const aprendidas = { [huellaTicket('Leche semi desnat. 1L')]: 'Batido' };
    const linea = { descripcion: 'LECHE SEMI DESNAT' };
    expect(casarLinea(linea, { productos, aprendidas })).toEqual({
      id: 'Batido',
      como: 'aprendido',
      seguro: true,
    });
    expect(casarLinea(linea, { productos: [prod('Leche')], aprendidas })?.id).toBe('Leche');
  });
});

it('counts a receipt again when a line is taken out', () => {
  const ticket = casarTicket(leerTicket('LECHE 1,00\nCOSA RARA 2,00\nDTO LECHE 0,10\nTOTAL 0,90'), {
    productos: [prod('Leche')],
  });
  expect(ticket).toMatchObject({ casadas: 1, sinCasar: 1, dudosas: 0, cuadra: false });
  ticket.lineas[1]!.quitada = true;
  expect(recuentaTicket(ticket)).toMatchObject({ casadas: 1, sinCasar: 0, cuadra: true });
});

it('doubts a count without its price, but for a box that holds just as many', () => {
  const productos = [
    prod('Huevos', { unidad: 'ud', formato: 12 }),
    prod('Yogur', { unidad: 'ud', formato: 4 }),
  ];
  const ticket = casarTicket(leerTicket('12 HUEVOS M 2,35\n12 YOGUR 2,35\n2 YOGUR 0,50 1,00'), { productos });
  expect(ticket.lineas.map(({ cantidad }) => cantidad)).toEqual([1, 12, 2]);
  expect(ticket.lineas.map(cuentaDudosa)).toEqual([false, true, false]);
  ticket.lineas[1]!.cantidadAMano = true;
  expect(ticket.lineas.map(cuentaDudosa)).toEqual([false, false, false]);
});

describe('what a line brings', () => {
  const casada = (texto: string): LineaTicket => ({
    ...leerLinea(texto)!,
    casa: { id: 'x', como: 'amano', seguro: true },
  });
  const PESO = 'TOMATE 0,684 kg x 2,49 1,70';
  it.each<[string, Partial<Producto>, number | undefined, number | null]>([
    ['2 LECHE 0,89 1,78', { unidad: 'ml' }, 2000, 89],
    ['3 YOGUR 1,35', { unidad: 'ud', formato: 4 }, 12, 45],
    [PESO, { formato: 500 }, 684, 125],
    [PESO, { unidad: 'ud', formato: 1, peso: 150 }, 4.56, 37],
    [PESO, { unidad: 'ud', formato: 1 }, undefined, null],
    ['ACEITE 2 l x 4,00 8,00', {}, undefined, null],
    ['PATATA 3 KG 2 ud 3,79 7,58', { formato: 2000 }, 6000, 253],
    ['LIMON 1KG 1,45', { unidad: 'ud', formato: 1, peso: 125 }, 8, 18],
    ['HUEVOS L 30U 6,00', { unidad: 'ud', formato: 12 }, 30, 240],
    ['HUEVOS 2 ud 2,10 4,20', { unidad: 'ud', formato: 12 }, 24, 210],
    ['AGUA 1.5L P-6 1,68', { unidad: 'ml', formato: 9000 }, 9000, 168],
  ])('%s as %j', (texto, datos, cantidad, precio) => {
    const producto = prod('x', datos);
    const sinConvertir: LineaTicket[] = [];
    const linea = casada(texto);
    expect(aDespensa([linea], () => producto, { sinConvertir }).x).toBe(cantidad);
    expect(sinConvertir).toHaveLength(cantidad === undefined ? 1 : 0);
    expect(precioPorPaquete(linea, producto)).toBe(precio);
  });
});

it.each([
  ['2 LECHE 0,89 1,78', 200, 100],
  ['PATATA 2 kg x 1,00 2,00', 300, 150],
])('an amount corrected by hand on "%s" corrects what a package costs', (texto, cents, precio) => {
  const linea = leerLinea(texto)!;
  const corregida = { ...linea, ...precioCorregido(linea, centimos(cents)) };
  expect(precioPorPaquete(corregida, prod('x'))).toBe(precio);
});

it('a corrected discount subtracts, with its minus or without', () => {
  const linea = leerLinea('DTO. SEGUNDA UNIDAD 0,30')!;
  expect([50, -50].map(cents => precioCorregido(linea, centimos(cents)).cents)).toEqual([-50, -50]);
});
