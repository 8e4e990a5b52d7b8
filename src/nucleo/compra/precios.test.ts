import { describe, expect, it } from 'vitest';
import type { Receta } from '../tipos/comida';
import type { CompraCerrada, PreciosPropios } from '../tipos/compra';
import { centimos } from '../tipos/dinero';
import { unaReceta, unProducto } from './compra/muestras';
import {
  acierto,
  aprieto,
  apuntarPrecio,
  type CompraCuadrada,
  casaContraFuera,
  conAcierto,
  costeDeLineas,
  costeDelPlan,
  costeDeReceta,
  costeReferencia,
  cuadrarCompra,
  gastoDelSuper,
  loQueSeTiro,
  masBarataDe,
  masViejos,
  precioDe,
  racionPorPersona,
} from './precios';

const HOY = '2026-03-10';
const producto = (id: string) => unProducto(id, { formato: 500 });
const receta = (id: string, ps: string[], raciones = 2) =>
  unaReceta(id, { raciones, ingredientes: ps.map(p => ({ p, c: 250, u: 'g' })) });
/** Only what begins with "c" has a price: 1.20 € for 500 g. */
const precioPara = (id: string) => (id.startsWith('c') ? { precio: 1.2 } : null);

describe('prices of a product', () => {
  it('believes the user over the data, but for a price of nothing', () => {
    const deFuera = { a: { precio: 2, desde: HOY }, b: { precio: 3, desde: HOY } };
    const mios = { a: { precio: 1, desde: HOY }, b: { precio: 0, desde: HOY } };
    const precios = ['a', 'b', 'c'].map(id => precioDe(id, { deFuera, mios }));
    expect(precios).toMatchObject([{ precio: 1, mio: true }, { precio: 3, mio: false }, null]);
  });

  it.each([
    [2, 2.4, HOY, { tienda: 'dia', ahorro: 0.4, contra: 'lidl', tiendas: 2 }],
    [2, 2.3, HOY, null],
    [2, 2.4, '2025-12-10', { ahorro: 0.4 }],
    [2, 2.4, '2025-12-09', null],
  ])('%d € against %d € of %s', (dia, lidl, desde, resultado) => {
    const mios: PreciosPropios = {};
    apuntarPrecio(mios, 'arroz', lidl, 'lidl', desde);
    apuntarPrecio(mios, 'arroz', dia, 'dia', HOY);
    const barata = masBarataDe('arroz', { mios, hoy: HOY });
    if (resultado) expect(barata).toMatchObject(resultado);
    else expect(barata).toBeNull();
    expect(mios.arroz).toMatchObject({ precio: dia, tienda: 'dia', desde: HOY });
  });

  it('takes the price of an unknown shop for estimates, and compares no shop by it', () => {
    const mios: PreciosPropios = {};
    apuntarPrecio(mios, 'arroz', 3, 'lidl', HOY);
    apuntarPrecio(mios, 'arroz', 1, null, HOY);
    expect(precioDe('arroz', { deFuera: {}, mios })?.precio).toBe(1);
    expect(mios.arroz?.tienda).toBeUndefined();
    expect(masBarataDe('arroz', { mios, hoy: HOY })).toBeNull();
  });

  it('reviews what has no price first, then the oldest', () => {
    const deFuera = { b: { precio: 1, desde: '2026-01-01' }, a: { precio: 1, desde: '2026-02-01' } };
    const lista = masViejos(['a', 'z', 'b', 'c'], { deFuera, mios: {}, hoy: HOY, cuantos: 3 });
    expect(lista.map(({ id, dias }) => [id, dias])).toEqual([
      ['c', Number.POSITIVE_INFINITY],
      ['z', Number.POSITIVE_INFINITY],
      ['b', 68],
    ]);
  });
});

describe('costs', () => {
  it('pays whole packages in the list, and says what it could not price', () => {
    const linea = (p: string | null, cant: number, formatoProducto?: number) => ({
      p,
      cant,
      formatoProducto,
    });
    const lineas = [
      linea('c', 1500, 500),
      linea('c', 1600, 500),
      linea('c', 1),
      linea('x', 1, 1),
      linea(null, 1, 1),
    ];
    expect(costeDeLineas(lineas, precioPara)).toEqual({
      euros: 8.4,
      contadas: 2,
      sinPrecio: ['c', 'x', null],
    });
  });

  it('prices a portion only when at least half of the recipe has a price', () => {
    const coste = (...ps: string[]) => costeDeReceta(receta('r', ps), { producto, precioPara });
    expect([coste('c1', 'c2', 'x', 'y'), coste('c1', 'x', 'y'), coste('x')]).toEqual([0.6, null, null]);
    const recetas = Array.from({ length: 10 }, (_, i) => receta(String(i + 1), []));
    const porId = ({ id }: Receta) => Number(id);
    expect([costeReferencia(recetas, porId), costeReferencia(recetas.slice(1), porId)]).toEqual([6, null]);
  });

  it('counts the share of each package that the week uses, and what of it is at home', () => {
    const recetas = [receta('guiso', ['c', 'x'])];
    const plan = {
      [HOY]: { comida: { r: 'guiso', rac: 4 }, cena: { r: 'guiso', sobras: true } },
      '2026-03-16': { comida: { r: 'guiso' } },
    };
    const busca = (id: string) => recetas.find(r => r.id === id);
    const datos = { lunes: '2026-03-09', plan, receta: busca, producto, precioPara, tengo: () => 100 };
    expect(costeDelPlan(datos)).toEqual({ euros: 1.2, contados: 1, sin: 1, enCasa: 0.24 });
  });
});

describe('against the bank', () => {
  const cargo = (id: string, fecha: string, euros: number, sub = 'super') => ({
    id,
    fecha,
    cents: centimos(-100 * euros),
    sub,
  });
  const cerrada = (iso: string, datos: Partial<CompraCerrada> = {}): CompraCerrada => ({
    iso,
    estimado: 50,
    lineas: 1,
    sinPrecio: 0,
    ...datos,
  });

  it('pairs each closing with the free charges from the day before to three days after', () => {
    const movimientos = [
      cargo('antes', '2026-03-07', 1),
      cargo('vispera', '2026-03-08', 10),
      cargo('jueves', '2026-03-12', 20),
      cargo('bar', '2026-03-10', 30, 'restaurante'),
      cargo('tarde', '2026-03-14', 40),
    ];
    const compras = [
      cerrada('2026-03-09'),
      cerrada('2026-03-13'),
      cerrada('2026-03-10', { real: 7 }),
      cerrada('2026-01-01'),
    ];
    expect(cuadrarCompra(compras, movimientos).map(c => [c.iso, c.real, c.cargos])).toEqual([
      ['2026-03-13', 60, ['jueves', 'tarde']],
      ['2026-03-10', 7, undefined],
      ['2026-03-09', 10, ['vispera']],
      ['2026-01-01', null, undefined],
    ]);
  });

  it('leaves each of two shops in a row its own charge', () => {
    const compras = ['2026-03-13', '2026-03-14'].map(iso => cerrada(iso));
    const movimientos = [cargo('a', '2026-03-13', 80), cargo('b', '2026-03-14', 10)];
    expect(cuadrarCompra(compras, movimientos).map(c => c.real)).toEqual([10, 80]);
  });

  it.each([
    [[55, 65], null, 50],
    [[47.5, 55, 65], { desvio: 10, bueno: false, n: 3 }, 55],
    [[50, 54, 60], { desvio: 8, bueno: false }, 54],
    [[50, 53.95, 60], { desvio: 7.9, bueno: true }, 50],
  ])('paid %j for estimates of 50 €', (pagado, sesgo, corregido) => {
    const compras = pagado.map((real): CompraCuadrada => ({ ...cerrada(HOY), real }));
    const resultado = acierto([...compras, { ...cerrada(HOY), real: null }]);
    if (sesgo) expect(resultado).toMatchObject(sesgo);
    else expect(resultado).toBeNull();
    expect(conAcierto(50, resultado).euros).toBe(corregido);
  });

  it.each([
    [150, 300, 15, 0],
    [172.5, 300, 15, 0.5],
    [400, 300, 15, 1],
    [400, null, 15, null],
    [400, 300, 0, null],
  ])('%d € spent of %s on day %d', (gastado, tope, dia, presion) => {
    expect(aprieto({ gastado, tope, dia, diasDelMes: 30 })).toBe(presion);
  });

  it('tells a month without shopping from one without data', () => {
    const movimientos = [cargo('a', '2026-03-01', 10), cargo('b', '2026-02-01', 10, 'bar')];
    expect(gastoDelSuper(movimientos, '2026-03')?.cents).toBe(1000);
    expect(gastoDelSuper(movimientos, '2026-02')).toEqual({ cents: 0, movimientos: 1 });
    expect(gastoDelSuper(movimientos, '2026-01')).toBeNull();
  });
});

it('sets eating in against eating out, and does not make up what it does not know', () => {
  const comido = true;
  const plan = {
    [HOY]: {
      desayuno: { r: 'caro', comido },
      almuerzo: { r: 'raro', comido },
      comida: { fuera: true, cents: centimos(1200) },
      merienda: { r: 'caro' },
      cena: { fuera: true, porViaje: true },
    },
  };
  const comun = { dias: Object.keys(plan), plan, receta: (id: string) => receta(id, []) };
  const costeDeHueco = ({ r }: { r?: string }) => (r === 'caro' ? 150 : null);
  expect(casaContraFuera({ ...comun, costeDeHueco, precioFuera: h => h.cents })).toEqual({
    enCasa: 2,
    fuera: 2,
    centsCasa: 150,
    contados: 1,
    sinPrecio: 1,
    racion: 150,
    centsFuera: 1200,
    fueraConPrecio: 1,
    centsCasaDeLosDeFuera: 300,
  });
  expect(casaContraFuera({ ...comun, costeDeHueco: () => null })).toMatchObject({
    enCasa: 2,
    racion: null,
    centsFuera: null,
    centsCasaDeLosDeFuera: null,
  });
});

it('a portion costs what one person eats, however many sit at the table', () => {
  const plato = { r: 'c', comido: true };
  const plan = {
    '2026-03-01': { comida: plato, cena: { r: 'c' } },
    '2026-03-02': { comida: plato, cena: { fuera: true, comido: true } },
  };
  const comun = { dias: Object.keys(plan), plan, receta: () => receta('c', ['c']) };
  const comensalesDe = (iso: string) => (iso === '2026-03-01' ? 1 : 3);
  expect(racionPorPersona({ ...comun, comensalesDe, costeDeHueco: () => 400 })).toBe(200);
  expect(racionPorPersona({ ...comun, comensalesDe, costeDeHueco: () => null })).toBeNull();
});

it('lists what expired, starting with what no recipe uses', () => {
  const despensa = { b: { n: 1 }, a: { n: 2 }, c: { n: 1 }, bien: { n: 1 } };
  const caducado = (_: unknown, id: string) => id !== 'bien';
  const lista = loQueSeTiro(despensa, { producto, caducado, usadoPor: id => (id === 'a' ? 3 : 0) });
  expect(lista.map(({ id, paquetes }) => [id, paquetes])).toEqual([
    ['b', 1],
    ['c', 1],
    ['a', 2],
  ]);
});
