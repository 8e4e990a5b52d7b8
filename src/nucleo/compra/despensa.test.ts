import { describe, expect, it } from 'vitest';
import type { HuecoPlan, Plan, Producto } from '../tipos/comida';
import type { Despensa } from '../tipos/compra';
import { unProducto as prod, unaReceta } from './compra/muestras';
import {
  ajustar,
  caducidad,
  darPorContado,
  despensaSupuesta,
  gastar,
  gastarLoComido,
  llegaACasa,
  loQueCaduca,
  loQueDeberiaEstarACero,
  mover,
  nutricionDe,
  ponCaduca,
  ponerCantidad,
  procesadoDe,
  quedaria,
  restanDe,
  restanPorVencer,
  sembrarDespensa,
  textoCad,
  textoPaso,
  textoQueda,
} from './despensa';

const HOY = '2026-03-10';
const productos = [
  prod('arroz', { dura: 365 }),
  prod('huevos', { unidad: 'ud', formato: 12, dura: 21 }),
  prod('sal', { basico: true }),
  prod('lejia', { pasillo: 'limpieza' }),
  prod('merluza', { formato: 500, dura: 2, congelado: 'merluza-congelada' }),
  prod('merluza-congelada', { formato: 500 }),
];
const producto = (id: string) => productos.find(p => p.id === id) ?? null;
const huevos = producto('huevos');

describe('amounts', () => {
  it('keeps the open package as a fraction and reads it back exactly', () => {
    const despensa: Despensa = { huevos: { n: 1, desde: '2026-03-01', caduca: '2026-03-20' } };
    ajustar(despensa, 'huevos', -1, { producto: huevos, hoy: HOY });
    expect(restanDe(despensa.huevos, huevos)).toBe(11);
    ponerCantidad(despensa, 'huevos', 5, { producto: huevos, hoy: HOY });
    expect(despensa.huevos).toEqual({
      n: 1,
      usado: 0.583333333,
      desde: '2026-03-01',
      caduca: '2026-03-20',
    });
    ponerCantidad(despensa, 'huevos', 0.001, { producto: huevos, hoy: HOY });
    expect(despensa).toEqual({});
  });

  it('forgets the dates of a stock that ran out, and keeps those of one that lasts', () => {
    const despensa: Despensa = {
      arroz: { n: 3, desde: '2026-01-01', usado: 0.5, caduca: '2026-06-01', congelado: true },
    };
    mover(despensa, 'arroz', 1, HOY);
    expect(despensa.arroz).toMatchObject({ n: 4, usado: 0.5, desde: '2026-01-01', congelado: true });
    mover(despensa, 'arroz', -1, HOY);
    expect(despensa.arroz).toEqual({ n: 3, desde: '2026-01-01', caduca: '2026-06-01', congelado: true });
    mover(despensa, 'arroz', -9, HOY);
    mover(despensa, 'arroz', 1, HOY);
    expect(despensa.arroz).toEqual({ n: 1, desde: HOY });
  });
});

describe('gastar', () => {
  const medio = (): Despensa => ({ arroz: { n: 1, desde: HOY, usado: 0.5 } });
  it.each([
    [300, 0.8, []],
    [800, undefined, [{ id: 'arroz', paquetes: 1, falto: false }]],
    [1600, undefined, [{ id: 'arroz', paquetes: 1, falto: true }]],
  ])('half a kilo left, %d g used', (gramos, usado, cambios) => {
    const despensa = medio();
    expect(gastar(despensa, { arroz: gramos, sal: 5, otro: 5 }, { producto, hoy: HOY })).toEqual(cambios);
    expect(despensa.arroz?.usado).toBe(usado);
    expect(Object.keys(despensa)).toEqual(usado ? ['arroz'] : []);
  });

  it('leaves nothing behind when a package is used up in ten parts', () => {
    const despensa: Despensa = { arroz: { n: 1, desde: HOY } };
    for (let i = 0; i < 10; i++) gastar(despensa, { arroz: 100 }, { producto, hoy: HOY });
    expect(despensa).toEqual({});
  });

  it('gives back what it took', () => {
    const despensa: Despensa = { arroz: { n: 2, desde: '2026-01-01', usado: 0.9 } };
    const comida = { arroz: 300 };
    gastar(despensa, comida, { producto, hoy: HOY });
    gastar(despensa, comida, { producto, hoy: HOY, signo: -1 });
    expect(restanDe(despensa.arroz, producto('arroz'))).toBe(1100);
  });
});

describe('expiry', () => {
  it.each([
    [-1, 'pasado'],
    [0, 'hoy'],
    [2, 'hoy'],
    [3, 'pronto'],
    [7, 'pronto'],
    [8, 'ok'],
  ])('%d days is %s', (dias, estado) => {
    const entrada = { n: 1, desde: HOY };
    expect(caducidad(entrada, prod('x', { dura: 10 }), `2026-03-${20 - dias}`)).toMatchObject({
      dias,
      estado,
    });
  });

  it('believes the package over the catalogue, also for what never spoils', () => {
    const despensa: Despensa = {
      arroz: { n: 1, desde: HOY },
      merluza: { n: 1, desde: HOY, congelado: true },
    };
    expect(caducidad(despensa.arroz, producto('arroz'), HOY)).toBeNull();
    expect(caducidad(despensa.merluza, producto('merluza'), HOY)?.dias).toBe(90);
    ponCaduca(despensa, 'arroz', '2026-03-08');
    ponCaduca(despensa, 'nada', '2026-03-08');
    expect(loQueCaduca(despensa, producto, HOY)).toEqual([
      { id: 'arroz', vence: '2026-03-08', dias: -2, estado: 'pasado', manual: true, n: 1 },
    ]);
  });
});

it('says what is known of the food at home, and what is not', () => {
  const fichas: Record<string, Producto> = {
    pan: prod('pan', { formato: 500, nutrientes: { kcal: 250, azucar: null }, nova: 4 }),
    yogur: prod('yogur', { unidad: 'ud', formato: 4, nutrientes: { kcal: 60 }, nova: 1 }),
    leche: prod('leche', { unidad: 'ml', nutrientes: { kcal: 50, prot: 3 } }),
  };
  const despensa: Despensa = { pan: { n: 1 }, yogur: { n: 1 }, leche: { n: 1, usado: 0.5 } };
  expect(nutricionDe(despensa, id => fichas[id])).toEqual({
    total: { kcal: 1500, prot: 15 },
    con: 2,
    sin: 1,
    sinDato: ['yogur'],
    gramos: 1000,
    por100: { kcal: 150, prot: 1.5 },
  });
  expect(procesadoDe(despensa, id => fichas[id])).toEqual({ conNova: 2, ultra: 1, pct: 50, pctPeso: 100 });
  expect(nutricionDe({ yogur: { n: 1 } }, id => fichas[id])).toBeNull();
  expect(procesadoDe({ yogur: { n: 1 } }, id => fichas[id])?.pctPeso).toBeNull();
});

it('seeds the basics but for those that are not there', () => {
  const despensa: Despensa = { sal: { n: 7 } };
  sembrarDespensa(despensa, [...productos, prod('aceite', { basico: true })], HOY, new Set(['aceite']));
  expect(despensa).toEqual({ sal: { n: 1, desde: HOY } });
});

describe('eaten meals', () => {
  const plato = (id: string, p: string, c: number) =>
    unaReceta(id, { raciones: 2, ingredientes: [{ p, c, u: 'g' }] });
  const recetas = [plato('paella', 'arroz', 200), plato('pescado', 'merluza', 300)];
  const receta = (id: string) => recetas.find(r => r.id === id);
  const cocina = (despensa: Despensa) => ({ despensa, dudas: {}, receta, producto, hoy: HOY });

  it('takes the portions cooked, nothing for a leftover or a dish of the session', () => {
    const casa = cocina({ arroz: { n: 1, desde: HOY } });
    gastarLoComido({ r: 'paella', rac: 4 }, casa);
    gastarLoComido({ r: 'paella', rac: 4, cocinado: true }, casa);
    gastarLoComido({ r: 'paella', sobras: true, mas: [{ r: 'paella' }] }, casa);
    expect(restanDe(casa.despensa.arroz, producto('arroz'))).toBe(400);
  });

  it('takes the frozen twin when only that is at home', () => {
    const casa = cocina({ 'merluza-congelada': { n: 1, desde: HOY } });
    gastarLoComido({ r: 'pescado' }, casa);
    expect(restanDe(casa.despensa['merluza-congelada'], producto('merluza-congelada'))).toBe(200);
  });

  it('gives back what the meal really took; a mark without a record, all that the meal uses', () => {
    const arroz = { n: 1, desde: HOY, usado: 0.9 };
    const casa = cocina({ arroz: { ...arroz } });
    const hueco = { r: 'paella', rac: 4 };
    gastarLoComido(hueco, casa);
    expect(casa.despensa).toEqual({});
    gastarLoComido(hueco, casa, -1);
    expect(restanDe(casa.despensa.arroz, producto('arroz'))).toBe(100);

    const vacia = cocina({});
    const otro = { r: 'paella', rac: 4 };
    gastarLoComido(otro, vacia);
    gastarLoComido(otro, vacia, -1);
    expect(vacia.despensa).toEqual({});
    gastarLoComido({ r: 'paella', rac: 4, comido: true }, vacia, -1);
    expect(restanDe(vacia.despensa.arroz, producto('arroz'))).toBe(400);
  });

  it('doubts a product that fell short, once it is said to be at home again', () => {
    const casa = cocina({ arroz: { n: 1, desde: HOY } });
    gastarLoComido({ r: 'paella', rac: 30 }, casa);
    expect(loQueDeberiaEstarACero(casa)).toEqual([]);
    mover(casa.despensa, 'arroz', 2, HOY);
    expect(loQueDeberiaEstarACero(casa)).toMatchObject([{ id: 'arroz', iso: HOY, queda: 2000 }]);
    expect(loQueDeberiaEstarACero({ ...casa, hoy: '2026-04-09' })).toHaveLength(1);
    expect(loQueDeberiaEstarACero({ ...casa, hoy: '2026-04-10' })).toEqual([]);
  });
});

describe('what nobody marked', () => {
  const [AYER, ANTEAYER, HACE_UN_MES] = ['2026-03-09', '2026-03-08', '2026-02-10'];
  const recetas = [
    unaReceta('paella', {
      ingredientes: [
        { p: 'arroz', c: 400, u: 'g' },
        { p: 'sal', c: 100, u: 'g' },
      ],
    }),
  ];
  const casa = (despensa: Despensa, plan: Plan) => ({
    despensa,
    plan,
    producto,
    hoy: HOY,
    receta: (id: string) => recetas.find(r => r.id === id),
  });
  const queda = (despensa: Despensa, plan: Plan) =>
    restanDe(despensaSupuesta(casa(despensa, plan)).arroz, producto('arroz'));

  it('is presumed eaten since the stock is there, and changes no record', () => {
    const despensa: Despensa = { arroz: { n: 2, desde: ANTEAYER } };
    const plan: Plan = {
      '2026-03-07': { comida: { r: 'paella' } },
      [ANTEAYER]: { comida: { r: 'paella' }, cena: { r: 'paella', comido: true } },
      [AYER]: { comida: { r: 'paella' }, cena: { r: 'paella', fuera: true } },
      [HOY]: { comida: { r: 'paella' } },
    };
    expect(queda(despensa, plan)).toBe(1200);
    expect(despensa).toEqual({ arroz: { n: 2, desde: ANTEAYER } });
    darPorContado(despensa, 'arroz', AYER);
    expect(queda(despensa, plan)).toBe(1600);
  });

  it('is presumed eaten too where whoever marked it does not have the recipe, and taking the mark back gives nothing', () => {
    const despensa: Despensa = { arroz: { n: 1, desde: ANTEAYER } };
    const hueco: HuecoPlan = { r: 'paella', nombre: 'Paella', comido: true };
    const ajena = unaReceta('paella', { ajena: true, ingredientes: [] });
    gastarLoComido(hueco, { ...casa(despensa, {}), dudas: {}, receta: () => ajena });
    expect(queda(despensa, { [AYER]: { comida: hueco } })).toBe(600);
    gastarLoComido(hueco, { ...casa(despensa, {}), dudas: {} }, -1);
    expect(despensa).toEqual({ arroz: { n: 1, desde: ANTEAYER } });
  });

  it('is written off once when more is bought, and its late mark takes nothing of the new', () => {
    const despensa: Despensa = { arroz: { n: 1, desde: HACE_UN_MES, usado: 0.6 } };
    const plan: Plan = { [AYER]: { comida: { r: 'paella' } } };
    llegaACasa(despensa, 'arroz', 1000, {
      producto,
      hoy: HOY,
      queda: () => queda(despensa, plan),
    });
    expect(restanDe(despensa.arroz, producto('arroz'))).toBe(1400);
    expect(queda(despensa, plan)).toBe(1000);
    const hueco = plan[AYER]!.comida!;
    gastarLoComido(hueco, { ...casa(despensa, plan), dudas: {}, iso: AYER });
    hueco.comido = true;
    expect(restanDe(despensa.arroz, producto('arroz'))).toBe(1000);
    expect(queda(despensa, plan)).toBe(1000);
  });

  it('is not taken from what was counted or bought after the meal', () => {
    const plan: Plan = { [HOY]: { comida: { r: 'paella' } } };
    const [trasComer, deNoche] = [17 * 60, 22 * 60];
    const llega = (minutos: number) => {
      const despensa: Despensa = {};
      llegaACasa(despensa, 'arroz', 1000, { producto, hoy: HOY, minutos });
      return despensa;
    };
    const contada = llega(9 * 60);
    darPorContado(contada, 'arroz', HOY, trasComer);
    const quedan = [llega(9 * 60), llega(trasComer), contada].map(despensa =>
      restanDe(despensaSupuesta({ ...casa(despensa, plan), minutos: deNoche }).arroz, producto('arroz')),
    );
    expect(quedan).toEqual([600, 1000, 1000]);
    gastarLoComido(plan[HOY]!.comida, { ...casa(contada, plan), dudas: {}, h: 'comida' });
    expect(restanDe(contada.arroz, producto('arroz'))).toBe(1000);
  });

  it.each([false, true])('of the old part of a fresh stock, what spoiled is gone (marked: %s)', comido => {
    const guiso = unaReceta('guiso', { ingredientes: [{ p: 'merluza', c: 400, u: 'g' }] });
    const despensa: Despensa = { merluza: { n: 2, desde: ANTEAYER } };
    llegaACasa(despensa, 'merluza', 1000, { producto, hoy: AYER, minutos: 600 });
    const plan: Plan = { [HOY]: { comida: { r: 'guiso' } } };
    const hueco = plan[HOY]!.comida!;
    if (comido) gastarLoComido(hueco, { ...casa(despensa, plan), receta: () => guiso, dudas: {}, iso: HOY });
    if (comido) hueco.comido = true;
    const el = (hoy: string) => {
      const supuesta = despensaSupuesta({ ...casa(despensa, plan), receta: () => guiso, hoy, minutos: 1320 });
      return restanDe(supuesta.merluza, producto('merluza'));
    };
    expect([HOY, '2026-03-11'].map(el)).toEqual([1600, 1000]);
    // Until then it is that part which presses.
    const { merluza } = despensaSupuesta({ ...casa(despensa, plan), receta: () => guiso, minutos: 1320 });
    expect(caducidad(merluza, producto('merluza'), HOY)?.vence).toBe(HOY);
    expect(restanPorVencer(merluza, producto('merluza'))).toBe(600);
    // Whoever reads a later date on the package says it of that part too, unless it has spoiled by then.
    ponCaduca(despensa, 'merluza', '2026-03-12', '2026-03-11');
    expect(el('2026-03-11')).toBe(1000);
    ponCaduca(despensa, 'merluza', '2026-03-12', HOY);
    expect(el('2026-03-11')).toBe(1600);
  });

  it('what comes once the typed date is over does not have it', () => {
    const despensa: Despensa = { merluza: { n: 1, desde: ANTEAYER, caduca: AYER } };
    llegaACasa(despensa, 'merluza', 1000, { producto, hoy: HOY });
    expect(despensa.merluza).not.toHaveProperty('caduca');
    expect(restanDe(despensaSupuesta(casa(despensa, {})).merluza, producto('merluza'))).toBe(1000);
  });

  it.each([false, true])('an old tin at the back takes no salt away (marked: %s)', comido => {
    const plan: Plan = { '2025-12-05': { comida: { r: 'paella', comido } } };
    const sal = { n: 1, desde: '2025-12-01' };
    const lata = { n: 2, desde: '2025-12-01' };
    const conLata = despensaSupuesta(casa({ sal, lejia: lata }, plan));
    expect(conLata.sal).toEqual(despensaSupuesta(casa({ sal }, plan)).sal);
  });

  it('buying replaces what no meal counts down', () => {
    const despensa: Despensa = { lejia: { n: 3, desde: AYER } };
    const compra = () => llegaACasa(despensa, 'lejia', 1000, { producto, hoy: HOY });
    compra();
    expect(despensa.lejia?.n).toBe(1);
    compra();
    expect(despensa.lejia?.n).toBe(2);
  });

  it('counts what is always at home down with every meal of the last weeks, but for those planned too late', () => {
    const plan: Plan = {
      '2026-01-05': { comida: { r: 'paella', comido: true } },
      [ANTEAYER]: { comida: { r: 'paella', tarde: true } },
      // A session made what the second dish is built on.
      [AYER]: { comida: { r: 'paella', comido: true }, cena: { r: 'paella', bases: ['paella'] } },
    };
    const { sal } = despensaSupuesta(casa({ sal: { n: 1, desde: '2025-12-01' } }, plan));
    expect(restanDe(sal, producto('sal'))).toBe(700);
  });
});

describe('words', () => {
  it.each([
    [1, 'huevos', '1 unidad'],
    [4.56, 'huevos', '4,6 unidades'],
    [1500, 'arroz', '1,5 kg'],
  ])('%d of %s is "%s"', (n, id, texto) => {
    expect(textoQueda(n, producto(id)!)).toBe(texto);
  });

  it('names the step and the date', () => {
    expect([textoPaso(1, huevos!), textoPaso(500, producto('arroz')!)]).toEqual([
      'una unidad',
      'medio paquete',
    ]);
    const hasta = (caduca: string) => textoCad(caducidad({ n: 1, caduca }, huevos, HOY));
    expect(['2026-03-08', HOY, '2026-03-17', '2026-03-18'].map(hasta)).toEqual([
      'caducó hace 2 d',
      'caduca hoy',
      'caduca en 7 d',
      '18 mar',
    ]);
  });

  it('divides only the open package', () => {
    const { cerrados, opciones } = quedaria(2500, producto('arroz')!);
    expect([cerrados, ...opciones.map(({ total }) => total)]).toEqual([2, 3000, 2750, 2500, 2250, 0]);
  });
});
