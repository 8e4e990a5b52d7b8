import { beforeEach, describe, expect, it } from 'vitest';
import { diaSemana, sumaDias } from '../fechas';
import type { Ingrediente, Plan, Producto } from '../tipos/comida';
import type { AjusteCompra, CompraCerrada, LineaCompra, Tienda } from '../tipos/compra';
import {
  agrupaCompra,
  agrupaPorTandas,
  aplicarLineas,
  calcularCompra,
  cantidad,
  cerrarLineas,
  compraDesdePlan,
  comprasHasta,
  cruzaConLaLista,
  cuantoDeLinea,
  desperdicioDe,
  diasDeCompra,
  type EstadoCompra,
  encargoDe,
  faltanAntesDe,
  faltanAntesDeCompra,
  type Hogar,
  lineasDeCompra,
  lineasEnTandas,
  listaEnTexto,
  loDeSiempre,
  marcarCompra,
  necesarioDeLaSemana,
  ponerAlDia,
  productoEscrito,
  repartirEnTandas,
  ritmoDeCompra,
  sinLoDelTicket,
  tandaDeHoy,
  tiendaEnlace,
  tiendaPara,
  tocadasPorOtros,
  type Uso,
} from './compra';
import { unProducto as prod, unaReceta } from './compra/muestras';
import { gastar } from './despensa';

// A week from Monday 9 to Sunday 15 March 2026.
const [LUN, MAR, MIE, JUE, VIE, SAB, DOM] = [9, 10, 11, 12, 13, 14, 15].map(
  d => `2026-03-${String(d).padStart(2, '0')}`,
) as [string, string, string, string, string, string, string];

const catalogo = [
  prod('arroz', { dura: 365 }),
  prod('pescado', { formato: 500, dura: 2, congelado: 'pescado-congelado' }),
  prod('pescado-congelado', { formato: 400 }),
  prod('lechuga', { formato: 300, dura: 2 }),
  prod('pan', { formato: 500, dura: 1 }),
  prod('queso', { formato: 300, dura: 20 }),
];
const producto = (id: string): Producto =>
  catalogo.find(p => p.id === id) ?? prod(id, { unidad: 'ud', formato: 1 });

const receta = (id: string, ...ingredientes: Ingrediente[]) => unaReceta(id, { ingredientes });
const g = (p: string, c: number, antes?: number): Ingrediente => ({ p, c, u: 'g', ...(antes && { antes }) });
const recetario = [
  receta('paella', g('arroz', 800)),
  receta('merluza', g('pescado', 300)),
  receta('congelada', g('pescado-congelado', 300)),
  receta('ensalada', g('lechuga', 200)),
  receta('sopa', g('pan', 200, 2)),
  receta('tostada', g('pan', 100)),
  receta('fondue', g('queso', 150)),
  receta('mia', { p: 'libre:200 g de pollo', c: 200, u: 'g', libre: '200 g de pollo' }),
];
const buscaReceta = (id: string) => recetario.find(r => r.id === id);

/** One dish for lunch on each of those days. */
const menu = (platos: Record<string, string>): Plan =>
  Object.fromEntries(Object.entries(platos).map(([dia, r]) => [dia, { comida: { r } }]));
const base = {
  lunes: LUN,
  hoy: LUN,
  receta: buscaReceta,
  producto,
  despensa: {},
  compra: [] as LineaCompra[],
};

describe('what the plan still has to cook', () => {
  const suma = (plan: Plan, opciones = {}) => necesarioDeLaSemana({ ...base, plan, ...opciones });

  it('skips what is eaten, out, cooked, left over or past, but not what goes beside a leftover', () => {
    const plan: Plan = {
      [LUN]: { comida: { r: 'paella' } },
      [MAR]: { comida: { r: 'paella', comido: true }, cena: { r: 'paella', cocinado: true } },
      [MIE]: {
        comida: { r: 'paella', fuera: true },
        cena: { r: 'paella', sobras: true, mas: [{ r: 'ensalada' }] },
      },
    };
    expect(suma(plan, { hoy: MAR })).toEqual({
      lechuga: { cant: 200, u: 'g', usos: [{ iso: MIE, cant: 200, rs: ['ensalada'] }] },
    });
  });

  it('needs what the session cooks on its day, and adds up the uses of one day', () => {
    const plan: Plan = {
      [MIE]: { comida: { r: 'sopa' }, cena: { r: 'sopa', rac: 2 } },
      [JUE]: { comida: { r: 'paella', enSesion: true } },
    };
    const { arroz, pan } = suma(plan, { sesionIso: MAR });
    expect(arroz?.usos[0]?.iso).toBe(MAR);
    expect(pan?.usos).toEqual([{ iso: MIE, cant: 600, rs: ['sopa'], antes: 2 }]);
  });

  it('takes an id that every object has for what it is', () => {
    const rara = receta('rara', g('constructor', 100), g('__proto__', 50));
    const plan: Plan = { [MAR]: { comida: { r: 'rara' } } };
    const pide = Object.entries(suma(plan, { receta: () => rara })).map(([id, { cant }]) => [id, cant]);
    expect(pide).toEqual([
      ['constructor', 100],
      ['__proto__', 50],
    ]);
    expect(({} as Record<string, unknown>).usos).toBeUndefined();
  });

  it('counts an ingredient that is only text as one piece', () => {
    const lineas = calcularCompra({ ...base, plan: { [MAR]: { comida: { r: 'mia', rac: 2 } } } });
    expect(lineas).toMatchObject([{ p: 'libre:200 g de pollo', cant: 2, u: 'ud' }]);
  });
});

describe('lines without shopping days', () => {
  const lineas = (falta: number, tengo: number, compra: LineaCompra[] = []) =>
    lineasDeCompra({ arroz: { cant: falta, u: 'g' } }, { ...base, compra, tengo: () => tengo });

  it('buys whole packages of what is missing', () => {
    expect(lineas(800, 150)).toMatchObject([{ cant: 1000, necesito: 650, hecho: false }]);
    expect(lineas(800, 900)).toEqual([]);
    expect(lineas(0.1 + 0.2, 0.3)).toEqual([]);
    expect(lineas(1000.1 + 999.9, 0)).toMatchObject([{ cant: 2000 }]);
  });

  it('raises the pending line, and leaves alone one without amount', () => {
    const compra: LineaCompra[] = [{ p: 'arroz', nombre: 'arroz', cant: 1000, u: 'g', hecho: false }];
    expect(aplicarLineas(compra, lineas(2500, 0, compra))).toEqual({ nuevas: 0, ampliadas: 1 });
    expect(compra).toMatchObject([{ cant: 3000, necesito: 2500 }]);
    expect(lineas(2500, 0, [{ ...compra[0]!, cant: 0 }])).toEqual([]);
  });
});

describe('spreading over the shopping days', () => {
  const uso = (iso: string, antes?: number): Uso => ({ iso, cant: 100, rs: ['x'], ...(antes && { antes }) });
  it.each<[string, Uso[], number | undefined, string[], string[], object[]]>([
    ['fresh, bought on the day', [uso(JUE)], 2, [LUN, JUE], [], [{ compra: JUE }]],
    ['fresh, no later shop', [uso(JUE)], 2, [LUN], [], [{ compra: LUN, noLlega: true }]],
    [
      'keeps: the big shop that reaches it',
      [uso(MAR), uso(SAB)],
      365,
      [LUN, JUE],
      [JUE],
      [{ compra: LUN }, { compra: JUE }],
    ],
    ['two days ahead', [uso(JUE, 2)], 1, [MIE, LUN], [], [{ compra: LUN, antes: 2 }]],
    ['two days ahead, too late', [uso(JUE, 2)], 1, [MIE], [], [{ compra: MIE, antes: 2, tarde: true }]],
    [
      'what does not last goes last',
      [uso(VIE), uso(MAR)],
      2,
      [LUN],
      [],
      [{ usos: [MAR] }, { usos: [VIE], noLlega: true }],
    ],
    ['no shopping day', [uso(VIE)], 2, [], [], []],
  ])('%s', (_, usos, dura, dias, grandes, tandas) => {
    const resultado = repartirEnTandas({ usos, dura, diasDeCompra: dias, grandes });
    expect(resultado).toMatchObject(tandas);
    expect(resultado).toHaveLength(tandas.length);
  });
});

describe('lines in batches', () => {
  /** Bought whole today. */
  const pasa = (plan: Plan, compra: LineaCompra[], datos: Partial<Hogar> = {}) =>
    compraDesdePlan(
      compra,
      { lunes: LUN },
      { ...base, plan, ajuste: { fresco: 'no' }, sesionDesde: dia => dia, ...datos },
    );

  it('buys frozen what would not last fresh, apart from the frozen product itself', () => {
    const compra: LineaCompra[] = [];
    pasa(menu({ [MAR]: 'congelada', [VIE]: 'merluza', [SAB]: 'ensalada' }), compra);
    expect(compra).toMatchObject([
      { p: 'pescado-congelado', cant: 400, tanda: LUN },
      { p: 'pescado-congelado', cant: 400, tanda: LUN, porFresco: 'pescado', hasta: VIE },
      { p: 'lechuga', tanda: LUN, noLlega: true, hasta: SAB },
    ]);
    expect(compra[0]).not.toHaveProperty('porFresco');
  });

  it('does not buy the frozen twin again once it is at home', () => {
    const plan = menu({ [MAR]: 'congelada', [VIE]: 'merluza' });
    const lineasCon = (n: number) => {
      const compra: LineaCompra[] = [];
      pasa(plan, compra, { despensa: { 'pescado-congelado': { n, desde: LUN } } });
      return compra;
    };
    expect(lineasCon(2)).toEqual([]);
    expect(lineasCon(1)).toMatchObject([{ porFresco: 'pescado', necesito: 200 }]);
  });

  it.each<[string, LineaCompra[]]>([
    ['an empty list', []],
    [
      'lines written by hand',
      ['pan', 'pescado-congelado'].map(p => ({ p, nombre: p, cant: 100, u: 'g', hecho: false })),
    ],
  ])('asks for no more when the same plan is passed again, from %s', (_, compra) => {
    const plan: Plan = {
      ...menu({ [MAR]: 'congelada', [JUE]: 'sopa', [VIE]: 'merluza', [SAB]: 'ensalada' }),
      [LUN]: { comida: { r: 'tostada' }, cena: { r: 'paella' } },
    };
    pasa(plan, compra);
    const primera = structuredClone(compra);
    expect(pasa(plan, compra)).toEqual({ nuevas: 0, ampliadas: 0, quitadas: 0 });
    expect(compra).toEqual(primera);
    const deGemelo = compra.filter(l => l.p === 'pescado-congelado').reduce((n, l) => n + l.cant, 0);
    expect(deGemelo).toBe(800);
  });

  it('buys on the day of the last pass, and once', () => {
    const compra: LineaCompra[] = [];
    pasa(menu({ [MIE]: 'paella' }), compra);
    pasa(menu({ [MIE]: 'paella' }), compra, { hoy: MAR });
    expect(compra.map(l => l.tanda)).toEqual([MAR]);
  });

  it('counts the pantry day by day', () => {
    const usos = (...dias: [string, number?][]) =>
      dias.map(([iso, antes]) => ({ iso, cant: 100, rs: ['x'], ...(antes && { antes }) }));
    const faltan = (lista: Uso[]) =>
      lineasEnTandas(
        { pan: { cant: 0, u: 'g', usos: lista } },
        { ...base, despensa: { pan: { n: 1, desde: LUN } }, diasDeCompra: [LUN, MAR, MIE, JUE] },
      ).flatMap(l => l.para ?? []);
    expect(faltan(usos([MAR], [JUE]))).toEqual([{ iso: JUE, r: 'x' }]);
    // Stale bread is what the soup of Wednesday asks for; Tuesday's would be too fresh, and stays for toast.
    expect(faltan(usos([MIE, 2]))).toEqual([]);
    expect(faltan(usos([LUN, 2], [MAR]))).toEqual([{ iso: LUN, r: 'x' }]);
  });
});

describe('passing the menu to the list', () => {
  const pasa = (plan: Plan, compra: LineaCompra[], datos: Partial<Hogar> = {}, alcance = {}) =>
    compraDesdePlan(compra, { lunes: LUN, ...alcance }, { ...base, plan, sesionDesde: dia => dia, ...datos });
  const lista = (compra: LineaCompra[]) => compra.map(l => [l.p, l.cant, l.tanda]);

  it('leaves one list however often it is passed, whatever the day and the dishes', () => {
    const compra: LineaCompra[] = [
      { p: 'arroz', nombre: 'arroz', cant: 500, u: 'g', hecho: false, manual: true },
    ];
    const plan = menu({ [MIE]: 'paella', [JUE]: 'sopa', [VIE]: 'ensalada' });
    expect(pasa(plan, compra)).toEqual({ nuevas: 2, ampliadas: 1, quitadas: 0 });
    compra[1]!.tienda = 'dia';
    expect(pasa(plan, compra, { hoy: MAR })).toEqual({ nuevas: 0, ampliadas: 0, quitadas: 0 });
    expect(lista(compra)).toEqual([
      ['arroz', 1000, undefined],
      ['pan', 500, MAR],
      ['lechuga', 300, VIE],
    ]);
    expect(compra[1]?.tienda).toBe('dia');
    expect(pasa(menu({ [VIE]: 'ensalada' }), compra, { hoy: MIE })).toMatchObject({ quitadas: 1 });
    expect(lista(compra)).toEqual([
      ['arroz', 500, undefined],
      // Wednesday is no day to shop: the lettuce stays for Friday.
      ['lechuga', 300, VIE],
    ]);
  });

  it('follows a menu that changes, and leaves the rest as somebody left it', () => {
    const compra: LineaCompra[] = [
      { p: 'arroz', nombre: 'arroz', cant: 500, u: 'g', hecho: false, manual: true },
    ];
    const platos = { [MAR]: 'paella', [MIE]: 'paella', [JUE]: 'ensalada', [VIE]: 'fondue', [SAB]: 'sopa' };
    const casa = { ...base, sesionDesde: (dia: string) => dia };
    const alcance = { lunes: LUN };
    const antes = encargoDe(alcance, { ...casa, plan: menu(platos) });
    pasa(menu(platos), compra);
    const deLaLista = (p: string) => compra.findIndex(l => l.p === p);
    compra[deLaLista('queso')]!.hecho = true;
    compra.splice(deLaLista('pan'), 1);

    const { [MIE]: _, [JUE]: __, [VIE]: ___, ...quedan } = platos;
    ponerAlDia(compra, antes, alcance, { ...casa, plan: menu({ ...quedan, [DOM]: 'merluza' }) });
    expect(compra.map(l => [l.p, l.cant, l.hecho])).toEqual([
      ['arroz', 1000, false],
      ['queso', 300, true],
      ['pescado', 500, false],
    ]);
  });

  it('drops what nobody bought for a meal that is over, with the next change of the menu', () => {
    const compra: LineaCompra[] = [];
    const platos = { [LUN]: 'merluza', [MIE]: 'paella' };
    pasa(menu(platos), compra);
    const casa = { ...base, hoy: MAR, sesionDesde: (dia: string) => dia };
    const antes = encargoDe({ lunes: LUN }, { ...casa, plan: menu(platos) });
    ponerAlDia(compra, antes, { lunes: LUN }, { ...casa, plan: menu({ ...platos, [JUE]: 'fondue' }) });
    expect(compra.map(({ p }) => p)).toEqual(['arroz', 'queso']);
  });

  it.each<[string, Partial<AjusteCompra>, string, string]>([
    ['what keeps from the first', {}, DOM, VIE],
    ['what was to wait for Friday', { dia: 6 }, JUE, MIE],
  ])('sends nobody to the shop a second time for %s', (_, ajuste, dia, tanda) => {
    const compra: LineaCompra[] = [];
    pasa(menu({ [VIE]: 'ensalada' }), compra, { ajuste });
    pasa(menu({ [VIE]: 'ensalada', [dia]: 'merluza' }), compra, { ajuste, hoy: MIE });
    expect(lista(compra).sort()).toEqual([
      ['lechuga', 300, VIE],
      ['pescado', 500, tanda],
    ]);
  });

  it('keeps on one line what waits for Friday, though today’s would last until its first dish', () => {
    const compra: LineaCompra[] = [];
    const plan = menu({ [VIE]: 'ensalada', [DOM]: 'ensalada' });
    pasa(plan, compra);
    expect(pasa(plan, compra, { hoy: MIE })).toEqual({ nuevas: 0, ampliadas: 0, quitadas: 0 });
    expect(lista(compra)).toEqual([['lechuga', 600, VIE]]);
    expect(compra[0]).toMatchObject({ necesito: 400, hasta: DOM, para: [{ iso: VIE }, { iso: DOM }] });
  });

  it('opens one package for three shops that take a little of it each', () => {
    const compra: LineaCompra[] = [];
    const tapa = () => receta('tapa', g('queso', 90));
    const plan = menu({ [MAR]: 'tapa', [DOM]: 'tapa', [sumaDias(DOM, 7)]: 'tapa' });
    pasa(plan, compra, { receta: tapa, ajuste: { dia: 6 } }, { semanas: 2 });
    expect(lista(compra)).toEqual([['queso', 300, LUN]]);
  });

  it('asks for no fresh fish beside the frozen one bought in its place, though its dish has moved', () => {
    const compra: LineaCompra[] = [];
    pasa(menu({ [VIE]: 'merluza' }), compra, { ajuste: { fresco: 'no' } });
    compra[0]!.hecho = true;
    const despensa = { 'pescado-congelado': { n: 1, desde: LUN } };
    const comprado = { despensa, helados: ['pescado'] };
    for (const dia of [VIE, SAB]) pasa(menu({ [dia]: 'merluza' }), compra, { hoy: JUE, ...comprado });
    expect(compra.map(({ p }) => p)).toEqual(['pescado-congelado']);
  });

  it('keeps what the list already had for another week', () => {
    const compra: LineaCompra[] = [];
    const plan = menu({ [MIE]: 'paella', [sumaDias(MIE, 7)]: 'merluza' });
    pasa(plan, compra);
    pasa(plan, compra, {}, { desdeSemana: 1 });
    expect(compra.map(l => l.p)).toEqual(['arroz', 'pescado']);
    pasa(plan, compra);
    expect(compra.map(l => l.p)).toEqual(['arroz', 'pescado']);
  });
});

describe('when to shop', () => {
  const hogar = (ajuste: Partial<AjusteCompra>, datos: Partial<Hogar> = {}): Hogar => ({
    ...base,
    plan: {},
    ajuste,
    // The cooking session is on Sundays.
    sesionDesde: dia => sumaDias(dia, (7 - diaSemana(dia)) % 7),
    ...datos,
  });
  const [LUN2, DOM2] = [sumaDias(DOM, 1), sumaDias(DOM, 7)];

  it.each<[string, Partial<AjusteCompra>, string, string[]]>([
    ['whenever the list is made', {}, LUN, []],
    ['once on Thursday', { proxima: JUE }, LUN, [JUE]],
    ['a one-off day that has passed', { proxima: '2026-03-01' }, LUN, []],
    ['on Thursdays', { dia: 4 }, LUN, [JUE, sumaDias(JUE, 7)]],
    ['on Wednesday for once', { dia: 4, proxima: MIE, enVezDe: JUE }, LUN, [MIE, sumaDias(JUE, 7)]],
    ['after that Wednesday', { dia: 4, proxima: MIE, enVezDe: JUE }, JUE, [sumaDias(JUE, 7)]],
    ['on the eve of the session', { dia: 'sesion' }, LUN, [SAB, sumaDias(SAB, 7)]],
    ['on the eve, when the session is today', { dia: 'sesion' }, DOM, [DOM, sumaDias(SAB, 7)]],
  ])('%s', (_, ajuste, hoy, dias) => {
    expect(comprasHasta(DOM2, hogar(ajuste, { hoy }))).toEqual(dias);
  });

  it('adds a day for what would not last, or the chosen weekday', () => {
    const plan = menu({ [MAR]: 'ensalada', [VIE]: 'ensalada' });
    const dias = (ajuste: Partial<AjusteCompra>) => diasDeCompra({ lunes: LUN }, hogar(ajuste, { plan }));
    expect(dias({})).toEqual([LUN, VIE]);
    expect(dias({ fresco: 'no' })).toEqual([LUN]);
    expect(dias({ fresco: 3 })).toEqual([LUN, MIE]);
    expect(dias({ fresco: 1 })).toEqual([LUN]);
    expect(dias({ dia: 4 })).toEqual([LUN, JUE]);
  });

  it.each<[string, Plan, Partial<Hogar>, object[]]>([
    [
      'this week eats first of what is at home',
      menu({ [DOM]: 'paella', [LUN2]: 'paella' }),
      { despensa: { arroz: { n: 1 } } },
      [{ p: 'arroz', cant: 1000, necesito: 600, para: [{ iso: LUN2, r: 'paella' }] }],
    ],
    [
      'a lunchbox is cooked the evening before',
      menu({ [sumaDias(LUN2, 3)]: 'tostada' }),
      { esTupper: () => true, ajuste: { fresco: 3 } },
      [{ p: 'pan', tanda: sumaDias(LUN2, 2) }],
    ],
    [
      'the first package reaches the second shop',
      menu({ [LUN2]: 'fondue', [sumaDias(LUN2, 4)]: 'fondue' }),
      { ajuste: { fresco: 3 } },
      [{ p: 'queso', cant: 300 }],
    ],
    [
      'no frozen twin for who cannot eat it',
      menu({ [sumaDias(LUN2, 4)]: 'merluza' }),
      { ajuste: { fresco: 'no' }, sirve: p => p !== 'pescado-congelado' },
      [{ p: 'pescado', noLlega: true }],
    ],
  ])('on Saturday for next week: %s', (_, plan, datos, lineas) => {
    const compra: LineaCompra[] = [];
    compraDesdePlan(compra, { lunes: LUN, desdeSemana: 1 }, hogar({}, { hoy: SAB, plan, ...datos }));
    expect(compra).toMatchObject(lineas);
  });

  it('buys for the breakfast of the fresh day the day before', () => {
    const plan: Plan = { [VIE]: { desayuno: { r: 'ensalada' }, cena: { r: 'ensalada' } } };
    const compra: LineaCompra[] = [];
    for (const _ of [1, 2]) compraDesdePlan(compra, { lunes: LUN }, hogar({}, { plan }));
    expect(compra).toMatchObject([{ p: 'lechuga', cant: 600, tanda: JUE }]);
    expect(compra[0]).not.toHaveProperty('noLlega');

    // Not on Thursday itself either, for who always goes then.
    const losJueves: LineaCompra[] = [];
    const desayuno = { [JUE]: { desayuno: { r: 'ensalada' } } };
    compraDesdePlan(losJueves, { lunes: LUN }, hogar({ fresco: 4 }, { plan: desayuno }));
    expect(losJueves).toMatchObject([{ p: 'lechuga', tanda: LUN }]);
  });

  it('does not ask for the meals that today has left behind', () => {
    const plan = { [LUN]: { comida: { r: 'tostada' }, cena: { r: 'paella' } } };
    const compra: LineaCompra[] = [];
    compraDesdePlan(compra, { lunes: LUN }, hogar({}, { plan, minutos: 19 * 60 }));
    expect(compra).toMatchObject([{ p: 'arroz' }]);
  });

  it('says what the menu needs before the shop', () => {
    const plan = menu({ [MAR]: 'paella', [JUE]: 'ensalada', [VIE]: 'sopa' });
    const antes = (compra: string) =>
      faltanAntesDe({ ...base, plan, compra, despensa: { arroz: { n: 1, usado: 0.5 } } });
    expect(antes(JUE)).toEqual([
      { p: 'arroz', cant: 300, u: 'g', usos: [{ iso: MAR, rs: ['paella'] }] },
      { p: 'pan', cant: 200, u: 'g', usos: [{ iso: VIE, rs: ['sopa'], antes: 2 }] },
    ]);
    expect(antes(LUN)).toEqual([]);
    // The breakfast of that day is at home from the eve on: so long the lettuce lasts.
    const lechuga = { n: 1, desde: LUN };
    const desayuno = { [JUE]: { desayuno: { r: 'ensalada' } } };
    const casa = { ...base, plan: desayuno, compra: JUE, compras: [JUE] };
    expect(faltanAntesDe({ ...casa, despensa: { lechuga } })).toEqual([]);
  });

  it('lacks no fresh fish before the shop where the frozen one was bought for it', () => {
    const casa = hogar({ dia: 6 }, { plan: menu({ [JUE]: 'merluza' }), helados: ['pescado'] });
    const faltan = (n: number, sirve?: () => boolean) =>
      faltanAntesDeCompra({ ...casa, sirve, despensa: { 'pescado-congelado': { n } } }).faltan.map(
        ({ p }) => p,
      );
    expect([faltan(1), faltan(0)]).toEqual([[], ['pescado']]);
    // A guest of that day cannot eat what the frozen one may carry.
    expect(faltan(1, () => false)).toEqual(['pescado']);
  });
});

it('leaves on a shared list what only the others can ask for', () => {
  const compra: LineaCompra[] = [];
  const pasa = (pide: string, plato: string) =>
    compraDesdePlan(
      compra,
      { lunes: LUN },
      {
        ...base,
        plan: menu({ [MIE]: plato }),
        sesionDesde: (dia: string) => dia,
        pide,
        deOtros: (l: LineaCompra) => l.pide !== pide,
      },
    );
  pasa('A', 'paella');
  pasa('B', 'sopa');
  expect(pasa('B', 'ensalada')).toEqual({ nuevas: 1, ampliadas: 0, quitadas: 1 });
  expect(compra.map(l => [l.p, l.pide])).toEqual([
    ['lechuga', 'B'],
    ['arroz', 'A'],
  ]);
});

it('does not buy twice what a shared list has for the others, and for oneself on another day', () => {
  const compra: LineaCompra[] = [];
  const hogar = { ...base, sesionDesde: (dia: string) => dia };
  compraDesdePlan(compra, { lunes: LUN }, { ...hogar, plan: menu({ [MAR]: 'paella', [VIE]: 'paella' }) });
  const deOtros = ({ para = [] }: LineaCompra) => para.some(({ iso }) => iso === MAR);
  const plan = menu({ [VIE]: 'paella', [SAB]: 'paella' });
  compraDesdePlan(compra, { lunes: LUN }, { ...hogar, plan, deOtros });
  expect(compra.map(l => [l.p, l.cant])).toEqual([
    ['arroz', 1000],
    ['arroz', 2000],
  ]);
});

describe('in the shop', () => {
  let estado: EstadoCompra;
  const mostrador = {
    producto,
    precioPara: (id: string) => (id === 'arroz' ? { precio: 1.2 } : null),
    hoy: LUN,
  };
  const linea = (datos: Partial<LineaCompra> = {}): LineaCompra => ({
    p: 'arroz',
    nombre: 'Arroz',
    cant: 3000,
    u: 'g',
    hecho: false,
    ...datos,
  });
  beforeEach(() => {
    estado = {
      compra: [linea({ tanda: LUN }), linea({ tanda: JUE })],
      despensa: {},
      compradoEl: {},
      gasto: {},
    };
  });

  it('ticks one batch: packages, day and price; unticking undoes it', () => {
    marcarCompra(estado, 'arroz', JUE, mostrador);
    expect(estado).toMatchObject({
      compra: [{ hecho: false }, { hecho: true }],
      despensa: { arroz: { n: 3, desde: LUN } },
      compradoEl: { arroz: [LUN] },
      gasto: { '2026-03': 3.6 },
    });
    marcarCompra(estado, 'arroz', JUE, mostrador);
    expect(estado).toMatchObject({ despensa: {}, compradoEl: {}, gasto: {} });
    expect(marcarCompra(estado, 'arroz', MIE, mostrador)).toBeNull();
  });

  it('renews the date of a stock that was about to spoil, not one printed on the package', () => {
    estado.compra = [linea({ p: 'lechuga', cant: 400 }), linea({ p: 'pan', cant: 500 })];
    const vieja = { n: 1, desde: '2026-03-07', usado: 0.5 };
    estado.despensa = { lechuga: { ...vieja }, pan: { ...vieja, caduca: MAR } };
    marcarCompra(estado, 'lechuga', '', mostrador);
    marcarCompra(estado, 'pan', '', mostrador);
    expect(estado.despensa).toMatchObject({
      lechuga: { n: 3, desde: LUN, usado: 0.5 },
      pan: { n: 2, desde: '2026-03-07', usado: 0.5, caduca: MAR },
    });
  });

  it('asks once for what is eaten after the rest has spoiled, and does not count on the rest', () => {
    estado.compra = [];
    estado.despensa = { queso: { n: 3, desde: sumaDias(JUE, -20) } };
    const pide = (...dias: string[]) => {
      const plan = menu(Object.fromEntries(dias.map(dia => [dia, 'fondue'])));
      const hogar = { ...base, despensa: estado.despensa, plan, sesionDesde: (dia: string) => dia };
      compraDesdePlan(estado.compra, { lunes: LUN }, hogar);
      return estado.compra.filter(l => !l.hecho).map(l => l.cant);
    };
    expect(pide(JUE, DOM)).toEqual([300]);
    marcarCompra(estado, 'queso', LUN, mostrador);
    expect(pide(JUE, DOM)).toEqual([]);
    expect(pide(JUE, VIE, SAB, DOM)).toEqual([300]);
  });

  it('unticking gives back what the tick brought, later and after a meal too', () => {
    estado.despensa = { arroz: { n: 1, desde: '2026-03-01', usado: 0.5 } };
    marcarCompra(estado, 'arroz', LUN, mostrador);
    gastar(estado.despensa, { arroz: 200 }, { producto, hoy: LUN });
    marcarCompra(estado, 'arroz', LUN, {
      ...mostrador,
      hoy: '2026-04-01',
      precioPara: () => ({ precio: 9 }),
    });
    expect(estado).toMatchObject({ compradoEl: {}, gasto: {} });
    expect(estado.despensa).toEqual({ arroz: { n: 1, desde: '2026-03-01', usado: 0.7 } });
  });

  it('gives the money back to whoever spent it', () => {
    estado.gasto = { '2026-03': 30 };
    const [ana, luis] = ['A', 'B'].map(uid => ({ ...mostrador, yo: uid, quien: { uid, cuando: 0 } }));
    marcarCompra(estado, 'arroz', LUN, ana!);
    marcarCompra(estado, 'arroz', LUN, luis!);
    expect(estado).toMatchObject({ despensa: {}, gasto: { '2026-03': 33.6 } });
    marcarCompra(estado, 'arroz', LUN, luis!);
    marcarCompra(estado, 'arroz', LUN, luis!);
    expect(estado.gasto).toEqual({ '2026-03': 33.6 });
  });

  it('knows what somebody else unticked or cleared away of what was bought here', () => {
    for (const tanda of [LUN, JUE])
      marcarCompra(estado, 'arroz', tanda, { ...mostrador, yo: 'A', quien: { uid: 'A', cuando: 0 } });
    const [lunes, jueves] = estado.compra;
    const ahora = [linea({ tanda: LUN })];
    const tocadas = { devueltas: [lunes], quitadas: [jueves] };
    expect(tocadasPorOtros(estado.compra, ahora, { ...estado, yo: 'A' })).toEqual(tocadas);
    // Another phone of the same person spent nothing.
    const nada = { devueltas: [], quitadas: [] };
    expect(tocadasPorOtros(estado.compra, ahora, { compradoEl: {}, yo: 'A' })).toEqual(nada);
    expect(tocadasPorOtros(estado.compra, estado.compra, { ...estado, yo: 'A' })).toEqual(nada);
  });

  const cruza = (entra: Record<string, number>, dia = LUN, compras: CompraCerrada[] = []) =>
    cruzaConLaLista(entra, dia, { ...estado, compras }, producto);

  it('counts once what was ticked by hand and then comes on the receipt', () => {
    const enElSuper = marcarCompra(estado, 'arroz', LUN, mostrador)!;
    const entra = { arroz: 4000, pan: 500 };
    expect(cruza(entra)).toEqual({
      entra: { arroz: 1000, pan: 500 },
      contado: 3.6,
      // Thursday's rice is still to be bought.
      tacha: [],
      aMano: [enElSuper],
    });
    expect(cruza({ arroz: 1000 }).entra).toEqual({ arroz: 0 });
    expect(cruza(entra, MAR)).toMatchObject({ entra, contado: 0 });
    // A second receipt of the day brings more of it.
    enElSuper.porTicket = true;
    expect(cruza(entra)).toMatchObject({ entra, contado: 0 });
  });

  it('remembers what a cleared line brought home, for the one receipt that speaks for it', () => {
    marcarCompra(estado, 'arroz', LUN, mostrador);
    const coste = () => ({ euros: 3.6, sinPrecio: [] });
    const cierres = cerrarLineas([estado.compra[0]!], JUE, producto, coste);
    expect(cierres).toMatchObject([{ iso: LUN, estimado: 3.6, lineas: 1 }]);
    estado = { ...estado, compra: [], despensa: {} };
    expect(cruza({ arroz: 4000 }, LUN, cierres)).toMatchObject({ entra: { arroz: 1000 }, contado: 3.6 });
    expect(cruza({ arroz: 4000 }, JUE, cierres)).toMatchObject({ entra: { arroz: 4000 }, contado: 0 });
    expect(sinLoDelTicket(cierres, LUN, { arroz: 4000 }, true)).toEqual([]);
  });

  it('what is ticked the day after a shop is of that shop, and the day after that begins another', () => {
    const lineas = [LUN, MAR, MIE].map(dia => ({ ...estado.compra[0]!, compro: { dia } }) as LineaCompra);
    const cierres = cerrarLineas(lineas, JUE, producto, () => ({ euros: 1, sinPrecio: [] }));
    expect(cierres.map(c => [c.iso, c.lineas])).toEqual([
      [LUN, 2],
      [MIE, 1],
    ]);
  });

  it.each([
    [500, [LUN]],
    [5999, [LUN]],
    [6000, [LUN, JUE]],
  ])('a receipt with %d g of rice ticks the lines that it is enough for', (arroz, tandas) => {
    estado.compra.reverse();
    const { tacha } = cruza({ arroz });
    expect(tacha.map(l => l.tanda)).toEqual(tandas);
  });
});

describe('words and groups', () => {
  it.each([
    [1500, 'g', '1,5 kg', '1,5 kg'],
    [2000, 'ml', '2 l', '2 l'],
    [0.13, 'g', '0,1 g', 'una pizca'],
    [2.5, 'ml', '2,5 ml', '2,5 ml'],
    [12.5, 'g', '13 g', '13 g'],
    [1, 'ud', '', ''],
    [3, 'ud', '×3', '×3'],
    [1.5, 'ud', '×1,5', '×1,5'],
  ])('%d %s', (cant, u, lista, cocina) => {
    expect([cantidad({ cant, u }), cantidad({ cant, u }, { cocina: true })]).toEqual([lista, cocina]);
  });

  const linea = (nombre: string, datos: Partial<LineaCompra> = {}): LineaCompra => ({
    p: null,
    nombre,
    cant: 2,
    u: 'ud',
    hecho: false,
    ...datos,
  });

  it('writes what is left, aisle by aisle; an unknown aisle is not lost', () => {
    const pasillos = [
      { id: 'lacteos', nombre: 'Lácteos', icono: 'x' },
      { id: 'despensa', nombre: 'Despensa', icono: 'x' },
    ];
    const lineas = [
      linea('Pilas', { pasillo: 'raro' }),
      linea('Leche', { pasillo: 'lacteos' }),
      linea('Sal', { hecho: true }),
    ];
    expect(listaEnTexto(agrupaCompra(lineas, pasillos), LUN)).toBe(
      'Lista de la compra · lunes 9 de marzo\n\nLÁCTEOS\n- Leche (×2)\n\nDESPENSA\n- Pilas (×2)',
    );
    expect(agrupaCompra(lineas, pasillos.slice(0, 1)).map(grupo => grupo.pasillo.id)).toEqual([
      'lacteos',
      'otros',
    ]);
  });

  it('does not count the pieces of a package as packages', () => {
    const doce = { cant: 12, u: 'ud' };
    expect(cuantoDeLinea(doce, { formato: 12 })).toBe('12 ud');
    expect(cuantoDeLinea(doce, { formato: 1 })).toBe('×12');
  });

  it('groups by shopping day, loose lines first, and finds the batch of today', () => {
    const lineas = [linea('b', { tanda: JUE }), linea('a', { tanda: LUN, hecho: true }), linea('suelta')];
    expect(agrupaPorTandas(lineas).map(t => t.lineas.map(l => l.nombre))).toEqual([['suelta', 'a'], ['b']]);
    expect(agrupaPorTandas([linea('x')])).toMatchObject([{ tanda: '' }]);
    expect(tandaDeHoy(lineas, JUE, [])).toMatchObject({ grande: false, lineas: [{ nombre: 'b' }] });
    expect(tandaDeHoy(lineas, LUN, [])).toBeNull();
    expect(tandaDeHoy(lineas, LUN, [LUN])).toMatchObject({ grande: true, lineas: [{ nombre: 'suelta' }] });
  });

  it('finds the shop of a line and that of a link', () => {
    const tiendas = [
      { id: 'dia', nombre: 'Día', verificada: true, web: 'https://www.dia.es' },
      { id: 'alcampo', nombre: 'Alcampo', verificada: true, web: 'https://compra.example/' },
      { id: 'farmacia', nombre: 'Farmacia', verificada: false, fisica: true },
    ] satisfies Tienda[];
    const activas = ['alcampo'];
    expect(['dia', 'alcampo', 'farmacia', undefined].map(id => tiendaPara(id, { tiendas, activas }))).toEqual(
      ['alcampo', 'alcampo', 'farmacia', 'alcampo'],
    );
    const enlaces = [
      'https://www.media.example/x',
      'https://tienda.dia.example',
      'https://compra.example/a',
      'nada',
    ];
    expect(enlaces.map(enlace => tiendaEnlace(enlace, tiendas))).toEqual([null, 'dia', 'alcampo', null]);
  });
});

it.each([
  ['agua', 'Agua mineral'],
  ['te', undefined],
  ['cola', undefined],
  ['jamon', 'Jamón serrano'],
  ['PATATAS', 'Patata'],
  ['pan de mol', 'Pan de molde'],
  ['pan', 'Pan (80 g)'],
  ['tomate de rama', undefined],
  ['hamburguesas', undefined],
  ['pollo, jamón', undefined],
  ['', undefined],
])('what is typed as "%s" means %s', (texto, nombre) => {
  const nombres =
    'Aguacate,Agua mineral,Tomate,Chocolate negro,Jamoncitos de pollo,Jamón serrano,Patata,Pan de molde,Pan rallado,Pan (80 g),Pan de hamburguesa';
  const productos = nombres.split(',').map(uno => prod(uno));
  expect(productoEscrito(texto, productos)?.nombre).toBe(nombre);
});

it('of dry and cooked lentils, who types neither means those that go by that name alone', () => {
  const productos = ['lentejas-secas', 'lentejas'].map(id => prod(id, { nombre: `Lentejas ${id.length}` }));
  expect(productoEscrito('lentejas', productos)?.id).toBe('lentejas');
});

describe('habits', () => {
  it('measures the rhythm and proposes what is due', () => {
    const dias = (...ns: number[]) => ns.map(n => sumaDias('2026-01-01', n));
    expect(ritmoDeCompra(dias(0, 6, 13, 21, 30))?.dias).toBe(8);
    expect(ritmoDeCompra(dias(0, 7, 7))).toBeNull();
    const comprado = { agua: dias(0, 7, 14), sal: dias(0, 7, 12) };
    const proponer = (hoy: number, margen?: number) =>
      loDeSiempre([prod('agua'), prod('sal'), prod('gel')], {
        comprado,
        hoy: dias(hoy)[0]!,
        enLista: () => false,
        noRepongo: id => id === 'gel',
        margen,
      }).map(({ id, retraso }) => [id, retraso]);
    expect(proponer(18)).toEqual([['sal', 0]]);
    expect(proponer(19)).toEqual([
      ['sal', 1],
      ['agua', -2],
    ]);
    expect(proponer(19, 0)).toEqual([['sal', 1]]);
  });

  it.each([
    [VIE, 300],
    [MIE, 100],
  ])('foresees what will spoil of a package opened on Monday and used again on %s', (otro, tirado) => {
    const suma = { pollo: { cant: 400, u: 'g', usos: [LUN, otro].map(iso => ({ iso, cant: 200, rs: [] })) } };
    const pollo = prod('pollo', { formato: 500, dura: 3 });
    const resultado = desperdicioDe({
      suma,
      producto: () => pollo,
      precioPara: () => ({ precio: 5 }),
      hasta: DOM,
    });
    expect(resultado).toEqual({
      lineas: [{ p: 'pollo', cant: tirado, u: 'g', euros: tirado / 100 }],
      euros: tirado / 100,
    });
  });
});
