import { describe, expect, test } from 'vitest';
import type {
  Alergeno,
  Dieta,
  HuecoId,
  HuecoPlan,
  Ingrediente,
  Momento,
  Plan,
  Producto,
  Receta,
} from '../tipos/comida';
import {
  antelacionDe,
  apuntaPaquetes,
  buscaCongelado,
  type ConfigPlanificador,
  type CtxPlanificador,
  candidatas,
  colocaDia,
  combinaDietas,
  ctxVacio,
  encajaDieta,
  faltaParaReceta,
  generarSemana,
  generarSemanaDetallada,
  huecosEscasos,
  intercambiar,
  nuncaSalieron,
  puntosComposicion,
  puntosDespensa,
  puntosPaquete,
  puntosPrecio,
  puntosTamanio,
  puntua,
  puntuaComponente,
  regenerarDia,
  regenerarSemana,
  semanaPlaneada,
} from './planificador';

const macros = (kcal: number, prot = 0, carb = 0) => ({ kcal, prot, carb, gras: 0 });
const plato = (id: string, momento: string, resto: Partial<Receta> = {}): Receta => ({
  id,
  nombre: id,
  momento: momento.split(' ') as Momento[],
  minutos: 10,
  equipo: [],
  carne: 'veg',
  ingredientes: [],
  nutricion: macros(500),
  ...resto,
});
const usa = (p: string, c = 1, resto: Partial<Ingrediente> = {}): Ingrediente => ({
  p,
  c,
  u: 'ud',
  ...resto,
});

const [LUN, MAR, MIE, JUE, VIE] = [
  '2026-03-02',
  '2026-03-03',
  '2026-03-04',
  '2026-03-05',
  '2026-03-06',
] as const;

/** Chance is still unless a test moves it, so that the scores alone decide. */
const config = (lista: Receta[], resto: Partial<ConfigPlanificador> = {}): ConfigPlanificador => ({
  lista,
  receta: id => lista.find(receta => receta.id === id),
  tipoDe: () => ({ minutos_cocina: 45 }),
  objetivos: { kcal: 2000, proteina: 0 },
  azar: () => 0,
  ...resto,
});
const contexto = (resto: Partial<CtxPlanificador>): CtxPlanificador => ({
  ...ctxVacio(config([])),
  iso: LUN,
  ...resto,
});
const coloca = (cfg: ConfigPlanificador, iso: string = LUN, plan: Plan = {}) => {
  const ctx = ctxVacio(cfg);
  ctx.lunes = LUN;
  return { dia: colocaDia(iso, ctx, plan, cfg), ctx, plan };
};

describe('what may be proposed', () => {
  const alergenos: Record<string, Alergeno[] | undefined> = { pan: ['gluten'], jabon: undefined };
  const reglas = { alergenosDe: (p: string) => alergenos[p] };
  test.each<[string, Partial<Receta>, HuecoId, Parameters<typeof candidatas>[3], boolean]>([
    ['a base', { base: true }, 'comida', {}, false],
    ['as many minutes as there are', { minutos: 20 }, 'comida', {}, true],
    ['a minute too many', { minutos: 21 }, 'comida', {}, false],
    [
      'an appliance that is missing',
      { equipo: ['wok'] },
      'comida',
      { tieneEquipo: id => id !== 'wok' },
      false,
    ],
    ['a dish never to propose', {}, 'comida', { gustos: { x: { no: true } } }, false],
    ['breakfast in mid-morning', { momento: ['desayuno'] }, 'almuerzo', {}, true],
    ['a snack at breakfast', { momento: ['extra'] }, 'desayuno', {}, false],
    ['a vetoed allergen', { ingredientes: [usa('pan')] }, 'comida', { vetados: new Set(['gluten']) }, false],
    ['what nobody wrote down', { mia: true }, 'comida', { vetados: new Set(['gluten']) }, false],
    ['what somebody else cooks', { ajena: true }, 'comida', { vetados: new Set(['gluten']) }, false],
    ['what is not food', { ingredientes: [usa('jabon')] }, 'comida', { vetados: new Set(['gluten']) }, true],
    ['no stated diet, for a vegetarian', {}, 'comida', { dieta: 'vegetariano' }, false],
    ['a side as the dish', { componente: true }, 'comida', { componentes: true }, false],
    ['a side beside a dish', { componente: true }, 'comida', { acompanando: true }, true],
    ['a dish beside a dish', {}, 'comida', { acompanando: true }, false],
    [
      'fruit alone in the afternoon',
      { componente: true, momento: ['extra'] },
      'merienda',
      { componentes: true },
      true,
    ],
    ['the same with sides off', { componente: true, momento: ['extra'] }, 'merienda', {}, false],
  ])('%s', (_, resto, hueco, opciones, entra) => {
    const lista = [plato('x', 'comida', resto)];
    expect(candidatas(lista, hueco, 20, { ...reglas, ...opciones })).toHaveLength(entra ? 1 : 0);
  });

  test('diets, from least to most strict', () => {
    const dietas: Dieta[] = ['todo', 'pescetariano', 'vegetariano', 'vegano'];
    for (const [i, suya] of dietas.entries())
      for (const [j, pedida] of dietas.entries()) {
        expect(encajaDieta(plato('x', 'cena', { dieta: suya }), pedida)).toBe(i >= j);
        expect(combinaDietas(suya, pedida)).toBe(Math.max(i, j) ? dietas[Math.max(i, j)] : '');
      }
  });

  test('five candidates are few, six are not', () => {
    const lista = [1, 2, 3, 4, 5, 6].map(n =>
      plato(`r${n}`, n < 6 ? 'comida cena desayuno extra' : 'comida'),
    );
    expect(huecosEscasos(lista)).toEqual({ desayuno: 5, almuerzo: 5, merienda: 5, cena: 5 });
  });

  test('what the stock lacks, and what must be bought ahead', () => {
    const tortilla = plato('t', 'cena', {
      ingredientes: [usa('huevo', 4), usa('libre:200 g de algo', 200, { u: 'g' })],
    });
    const stock = (p: string) => (p === 'huevo' ? 6 : undefined);
    expect(faltaParaReceta(tortilla, { stock, factor: 2 })).toEqual([
      { p: 'huevo', cant: 2, u: 'ud' },
      { p: 'libre:200 g de algo', cant: 2, u: 'ud' },
    ]);
    const sopa = plato('s', 'cena', { ingredientes: [usa('pan', 1, { antes: 2 })] });
    expect(antelacionDe(sopa)).toBe(2);
    expect(antelacionDe(sopa, () => 1)).toBe(0);
  });
});

describe('scores', () => {
  const DIA = { objKcal: 2000, reparto: ctxVacio(config([])).reparto, hueco: 'desayuno' } as const;
  const pendientes: HuecoId[] = ['desayuno', 'almuerzo', 'comida', 'merienda', 'cena'];
  test.each([
    [400, 0],
    [450, -1.6],
    [900, -21.6],
    [150, -3.4667],
  ])('a breakfast of %i kcal where 360 fit', (kcal, puntos) => {
    const ctx = contexto({ ...DIA, huecosPendientes: pendientes });
    expect(puntosTamanio(plato('x', 'desayuno', { nutricion: macros(kcal) }), ctx)).toBeCloseTo(puntos, 3);
  });

  test('a day already served keeps a tenth of its energy', () => {
    const ctx = contexto({ ...DIA, hueco: 'cena', huecosPendientes: ['cena'], acumKcal: 1900 });
    expect(puntosTamanio(plato('x', 'cena', { nutricion: macros(200) }), ctx)).toBe(0);
  });

  test('repetition and taste', () => {
    const x = plato('x', 'cena', { nutricion: macros(0) });
    const usada = { usadas: new Set(['x']), vecesSemana: new Map([['x', 3]]) };
    const base = puntua(x, contexto({}));
    const puntos = (resto: Partial<CtxPlanificador>) => puntua(x, contexto(resto)) - base;
    expect(puntos(usada)).toBe(-500);
    expect(puntos({ ...usada, suave: true })).toBe(-120);
    expect(puntos({ ...usada, habitual: true })).toBe(-120);
    expect(puntos({ gustos: { x: { fav: true, veces: 5 } } })).toBe(18);
    expect(puntos({ gustos: { x: { fav: true, veces: 5 } }, pesoFav: 60 })).toBe(60);
    expect(puntos({ gustos: { x: { veces: 2 } } })).toBe(-8);
  });

  test.each([
    [45, 6],
    [12, -7.2],
  ])('%i g of protein in 600 kcal, where more was asked for', (prot, puntos) => {
    const ctx = contexto({ hueco: 'comida', composicion: { comida: { prot: 'mas' } } });
    expect(puntosComposicion(plato('x', 'comida', { nutricion: macros(600, prot) }), ctx)).toBeCloseTo(
      puntos,
    );
  });

  test('what goes off at home comes first, up to a cap', () => {
    const ctx = contexto({ urgeGastar: { a: 0, b: -1 }, tengo: () => 1 });
    const con = (...ids: string[]) => plato('x', 'cena', { ingredientes: ids.map(id => usa(id)) });
    expect(puntosDespensa(con('a'), ctx)).toBe(26);
    expect(puntosDespensa(con('a', 'b', 'c'), ctx)).toBe(45);
    expect(puntosDespensa(con('constructor'), contexto({ urgeGastar: {} }))).toBe(0);
  });

  test('packages that the week opened are finished, and fresh ones spared', () => {
    const producto = (id: string): Producto =>
      ({ id, formato: 600, dura: id === 'pollo' ? 3 : 365, unidad: 'g' }) as Producto;
    const guiso = plato('x', 'cena', { ingredientes: [usa('pollo', 150, { u: 'g' }), usa('arroz', 100)] });
    const abre = (resto: Partial<CtxPlanificador>) =>
      puntosPaquete(guiso, contexto({ producto, lunes: LUN, ...resto }));
    expect(abre({})).toBe(-7);
    expect(abre({ iso: VIE })).toBe(-14);
    expect(abre({ coste: () => 1, costeRef: 1, aprieta: 1 })).toBe(-1.75);
    expect(abre({ aprieta: 1 })).toBe(-7);

    const ctx = contexto({ producto, lunes: LUN, abiertos: new Map() });
    apuntaPaquetes(ctx, guiso, LUN);
    expect([...ctx.abiertos]).toEqual([['pollo', { resto: 450, hasta: JUE }]]);
    expect(puntosPaquete(guiso, { ...ctx, iso: MIE })).toBe(12);
    apuntaPaquetes(ctx, guiso, MAR, 4);
    expect(ctx.abiertos.get('pollo')).toEqual({ resto: 450, hasta: VIE });
  });

  test.each([
    [2, 500, 10],
    [2, 300, 5],
    [8, 300, -20],
    [null, 500, 0],
  ])('a dish of %j euros against 4, with %i kcal of the 500 that fit', (coste, kcal, puntos) => {
    const cupo = { objKcal: 500, hueco: 'cena', reparto: { cena: 1 } } as const;
    const ctx = contexto({ ...cupo, coste: () => coste, costeRef: 4, aprieta: 1 });
    expect(puntosPrecio(plato('x', 'cena', { nutricion: macros(kcal) }), ctx)).toBeCloseTo(puntos);
  });

  test('an accompaniment that overshoots loses', () => {
    const fruta = plato('f', 'cena', { nutricion: macros(120) });
    expect(puntuaComponente(fruta, contexto({ cupoMas: 100 }))).toBeCloseTo(9.6);
  });
});

describe('a day', () => {
  test('red meat stops at its cap, pinned dishes included', () => {
    const roja = { carne: 'roja', nutricion: macros(700, 60) } as const;
    const lista = [plato('filete', 'comida cena', roja), plato('acelgas', 'comida cena', { minutos: 90 })];
    const fijo: HuecoPlan = { r: 'filete', fijo: true };
    const planPrevio = { [LUN]: { comida: fijo } };
    const con = (carne_roja_semana: number) =>
      coloca(config(lista, { planPrevio, objetivos: { kcal: 2000, proteina: 0, carne_roja_semana } })).dia;
    expect(con(1).comida).toBe(fijo);
    expect(con(1).cena).toMatchObject({ r: 'acelgas' });
    expect(con(2).cena).toMatchObject({ r: 'filete' });
  });

  test('with what there is at home, for those who eat and after the other meals of the day', () => {
    const crema = (id: string, guisantes: number) =>
      plato(id, 'comida cena', { raciones: 2, ingredientes: [usa('guisantes', guisantes)] });
    const lista = [crema('espesa', 450), crema('clara', 300), crema('sopa', 200), plato('huevo', 'cena')];
    const cfg = config(lista, {
      soloConDespensa: true,
      cubierta: () => true,
      tengo: () => 700,
      comensales: 4,
    });
    expect(coloca(cfg).dia).toMatchObject({ comida: { r: 'clara' }, cena: { r: 'huevo' } });
  });

  test('a dish comes twice on a date only when there is no other', () => {
    const a = plato('a', 'comida cena', { nutricion: macros(600, 50) });
    expect(coloca(config([a, plato('b', 'cena')])).dia.cena?.r).toBe('b');
    expect(coloca(config([a])).dia.cena?.r).toBe('a');
  });

  test('until the big shop it cooks what is at home, and tells what is missing', () => {
    const tortilla = (id: string, huevos: number) =>
      plato(id, 'cena', { ingredientes: [usa('huevo', huevos)] });
    const tengo = () => 6;
    const cfg = config([tortilla('grande', 4), tortilla('normal', 3)], { hoy: LUN, compras: [JUE], tengo });
    const { ctx, plan } = coloca(cfg);
    expect(plan[LUN]!.cena!.r).toBe('grande');
    expect(colocaDia(MAR, ctx, plan, cfg).cena!.r).toBe('normal');
    expect(ctx.faltan).toEqual([{ p: 'huevo', cant: 1, u: 'ud', iso: MAR, hueco: 'cena', r: 'normal' }]);
    expect(ctx.apretado).toBe(1);
  });

  test.each<[string, Partial<Receta>, string[]]>([
    ['bought', { ingredientes: [usa('pan', 1, { antes: 2 })] }, ['otra', 'otra', 'sopa']],
    ['begun', { vispera: 'Pon en remojo los garbanzos.' }, ['otra', 'sopa', 'sopa']],
  ])('what has to be %s ahead waits until it can be', (_, resto, cenas) => {
    const sopa = plato('sopa', 'cena', { ...resto, nutricion: macros(500, 50) });
    const cfg = config([sopa, plato('otra', 'cena')], { hoy: LUN });
    expect([LUN, MAR, MIE].map(iso => coloca(cfg, iso).dia.cena!.r)).toEqual(cenas);
    expect(coloca({ ...cfg, lista: [sopa] }).dia.cena!.r).toBe('sopa');
  });

  test('lunches bought at work take turns and obey the person, not the guests', () => {
    const lista = [
      plato('casa', 'comida', { dieta: 'vegano' }),
      plato('kebab', 'comida'),
      plato('poke', 'comida', { dieta: 'pescetariano', nutricion: macros(600.4) }),
      plato('pizza', 'comida', { dieta: 'vegetariano' }),
      plato('queso', 'comida', { dieta: 'vegetariano', componente: true }),
    ];
    const cfg = config(lista, {
      dieta: 'pescetariano',
      dietaDe: () => 'vegano',
      esOficina: iso => iso !== MIE,
      habitualesFuera: { comida: [{ r: 'kebab' }, { r: 'poke', mas: ['queso', 'kebab'] }, { r: 'pizza' }] },
    });
    const { ctx, plan } = coloca(cfg);
    for (const iso of [MAR, MIE]) colocaDia(iso, ctx, plan, cfg);
    expect([LUN, MAR, MIE].map(iso => plan[iso]!.comida!.r)).toEqual(['poke', 'pizza', 'casa']);
    expect(plan[LUN]!.comida).toMatchObject({
      fuera: true,
      mas: [{ r: 'queso' }],
      nutricion: { kcal: 1100 },
    });
  });

  test('dinner is sized after the lunch that was noted by hand', () => {
    const lista = [
      plato('ligera', 'cena', { nutricion: macros(300) }),
      plato('normal', 'cena', { nutricion: macros(900) }),
    ];
    const cena = (comida: HuecoPlan) =>
      coloca(config(lista, { planPrevio: { [LUN]: { comida } } })).dia.cena!.r;
    expect(cena({ fuera: true, nutricion: macros(1700) })).toBe('ligera');
    expect(cena({ fuera: true })).toBe('normal');
    expect(cena({ fuera: true, porViaje: true })).toBe('normal');
  });

  test('a side put by hand stays beside the new dish; the planner and the lunch at work take theirs away', () => {
    const lista = [
      plato('a', 'comida'),
      plato('b', 'cena'),
      plato('fruta', 'comida cena', { componente: true }),
    ];
    const mas = [{ r: 'fruta' }, { r: 'fruta', auto: true }];
    const planPrevio: Plan = {
      [LUN]: {
        comida: { r: 'x', fuera: true, porHabitual: true, mas: [{ r: 'fruta' }] },
        cena: { r: 'x', mas },
      },
    };
    const { dia } = coloca(config(lista, { planPrevio }));
    expect(dia.comida!.mas).toBeUndefined();
    expect(dia.cena!.mas).toEqual([{ r: 'fruta' }]);
    const vetos = { vetados: new Set(['gluten' as const]), alergenosDe: () => ['gluten' as const] };
    const conGluten = lista.map(una => (una.componente ? { ...una, ingredientes: [usa('pan')] } : una));
    expect(coloca(config(conGluten, { planPrevio, ...vetos })).dia.cena!.mas).toBeUndefined();
  });

  test('a small dish is filled up, and a wanted role is served even when it is not', () => {
    const lado = (id: string, kcal: number, papel: Receta['papel']) =>
      plato(id, 'comida', { componente: true, nutricion: macros(kcal), papel });
    const lista = [plato('plato', 'comida', { nutricion: macros(400) }), lado('pan', 250, 'guarnicion')];
    const mas = (kcal: number, siempre = {}, ...otros: Receta[]) =>
      coloca(
        config([...lista, ...otros], {
          // Lunch is the first slot with a dish: the day's energy goes to it, the snack and dinner.
          objetivos: { kcal: (kcal * 0.69) / 0.32, proteina: 0 },
          ademas: { activo: true, siempre },
          comensales: 2,
        }),
      ).dia.comida!.mas;
    expect(mas(600)).toEqual([{ r: 'pan', auto: true, rac: 2 }]);
    expect(mas(580)).toBeUndefined();
    expect(mas(400)).toBeUndefined();
    const postres = [lado('tarta', 300, 'postre'), lado('fruta', 90, 'postre')];
    expect(mas(400, { comida: ['bebida', 'postre'] }, ...postres)).toEqual([
      { r: 'fruta', auto: true, rac: 2 },
    ]);
  });
});

describe('leftovers and frozen portions', () => {
  const guiso = plato('guiso', 'comida', { raciones: 2, sobras: true, aguanta: 2, congela: true });
  const verdura = plato('verdura', 'comida cena desayuno', { dieta: 'vegano', nutricion: macros(0) });
  const sobra = { r: 'guiso', sobras: true, de: LUN };

  test('a stew is eaten again while it keeps, by those who can eat it', () => {
    const cfg = config([guiso, verdura]);
    const martes = (resto: Partial<ConfigPlanificador>) =>
      generarSemana(LUN, { ...cfg, ...resto })[MAR]!.comida;
    expect(martes({})).toEqual(sobra);
    expect(martes({ dietaDe: iso => (iso === MAR ? 'vegano' : '') })).toMatchObject({ r: 'verdura' });
    expect(martes({ comensalesDe: iso => (iso === MAR ? 2 : 1) })!.sobras).toBeUndefined();
  });

  test('an own recipe, which does not say its diet, is eaten again by the vegetarians who cooked it', () => {
    const martes = (invitados: Dieta) =>
      generarSemana(LUN, {
        ...config([guiso, verdura]),
        planPrevio: { [LUN]: { comida: { r: 'guiso', fijo: true, restantes: 1 } } },
        dieta: 'vegetariano',
        dietaDe: iso => (iso === MAR ? invitados : 'vegetariano'),
      })[MAR]!.comida;
    expect(martes('vegetariano')).toEqual(sobra);
    expect(martes('vegano')).toMatchObject({ r: 'verdura' });
  });

  test('a breakfast is not served again for lunch, nor cooked for it', () => {
    const tortitas = plato('tortitas', 'desayuno', { raciones: 4, sobras: true, congela: true });
    const semana = generarSemana(LUN, config([tortitas], { congela: true }));
    expect(semana[LUN]!.desayuno).toEqual({ r: 'tortitas', rac: 1 });
    expect(semana[MAR]!.comida).toBeNull();
  });

  test('days gone by are filled without leftovers, and leave none', () => {
    const semana = generarSemana(LUN, config([guiso], { hoy: JUE, congela: true }));
    expect([LUN, MAR, MIE].map(iso => semana[iso]!.comida)).toEqual(
      Array.from({ length: 3 }, () => ({ r: 'guiso', rac: 1 })),
    );
    expect(semana[VIE]!.comida).toEqual({ ...sobra, de: JUE });
  });

  test('a lunch that is over when the menu is made leaves nothing for tomorrow', () => {
    const semana = generarSemana(LUN, config([guiso], { hoy: JUE, ahora: 20 * 60 }));
    expect(semana[JUE]!.comida).toEqual({ r: 'guiso', rac: 1 });
    expect(semana[VIE]!.comida?.sobras).toBeUndefined();
  });

  test.each([
    ['an ordinary day, three weeks on', '2026-02-10', {}, undefined, false],
    ['a month on', '2026-01-31', {}, undefined, true],
    ['a rushed day', '2026-02-10', { apurado: true }, undefined, true],
    ['a lunchbox', '2026-02-10', { tupper: true }, undefined, true],
    ['past its life', '2025-12-01', { apurado: true }, undefined, false],
    ['guests who cannot eat it', '2026-01-31', {}, () => false, false],
  ])('a frozen stew, %s', (_, de, opciones, apta, sale) => {
    const { lista, receta } = config([guiso]);
    const ctx = ctxVacio(config([...lista], { congelador: new Map([['guiso', { raciones: 3, de }]]) }));
    const puesta = buscaCongelado(ctx, LUN, 'cena', receta, 2, opciones, apta);
    expect(puesta).toEqual(sale ? { r: 'guiso', sobras: true, congelada: true, de } : null);
    expect(ctx.congelador!.get('guiso')!.raciones).toBe(sale ? 1 : 3);
  });

  test('a leftover that was refused there does not come back', () => {
    const plan: Plan = {
      [LUN]: { comida: { r: 'guiso', restantes: 0, comido: true } },
      [MAR]: { comida: { ...sobra } },
    };
    const lista = [guiso, verdura, plato('otro', 'comida')];
    const cfg = { ...config(lista, { rechazadas: new Set(['guiso']) }), lunes: LUN, plan };
    expect(regenerarDia(MAR, cfg).dia.comida).toEqual({ r: 'otro' });
  });

  test('redoing a day gives its leftovers back, and only as many as were cooked', () => {
    const origen: HuecoPlan = { r: 'guiso', restantes: 0, comido: true };
    const plan: Plan = { [LUN]: { comida: origen }, [MAR]: { comida: { ...sobra } } };
    const cfg = { ...config([guiso, verdura], { otra: true }), lunes: LUN, plan };
    expect(regenerarDia(MAR, cfg).dia.comida).toEqual(sobra);
    expect(origen.restantes).toBe(0);
    const cuatro = { ...cfg, comensalesDe: (iso: string) => (iso === MAR ? 4 : 1) };
    expect(regenerarDia(MAR, cuatro).dia.comida!.sobras).toBeUndefined();
    expect(origen.restantes).toBe(1);
  });

  test('a dish that goes leaves its fridge leftovers orphaned, not the frozen ones nor the eaten ones', () => {
    const plan: Plan = {
      [LUN]: { comida: { r: 'guiso', restantes: 0 } },
      [MAR]: { comida: { ...sobra }, cena: { ...sobra, congelada: true } },
      [MIE]: { comida: { ...sobra, comido: true } },
    };
    const cfg = { ...config([guiso, verdura], { otra: true }), lunes: LUN, plan };
    expect(regenerarDia(LUN, cfg).sobrasHuerfanas).toEqual([{ iso: MAR, hueco: 'comida' }]);
    plan[LUN]!.comida!.fijo = true;
    expect(regenerarDia(LUN, cfg).sobrasHuerfanas).toEqual([]);
  });

  test('a new week gives a pinned dish back what it drops', () => {
    const origen: HuecoPlan = { r: 'guiso', restantes: 0, fijo: true };
    const planPrevio: Plan = { [LUN]: { comida: origen }, [MIE]: { comida: { ...sobra } } };
    const { plan } = generarSemanaDetallada(LUN, config([guiso, verdura], { planPrevio }));
    expect(plan[LUN]!.comida).toBe(origen);
    expect(plan[MAR]!.comida).toEqual(sobra);
    expect(origen.restantes).toBe(0);
  });
});

test('redoing a week from a date keeps what came before, was eaten or is pinned, and serves none of it twice', () => {
  const lista = ['a', 'b', 'c', 'd', 'e', 'f', 'g', 'h'].map(id => plato(id, 'comida'));
  const planPrevio: Plan = {
    [LUN]: { comida: { r: 'a' } },
    [MAR]: { comida: { r: 'b', comido: true } },
    [MIE]: { comida: { r: 'c' } },
    [JUE]: { comida: { r: 'd', fijo: true } },
  };
  const { plan } = regenerarSemana(LUN, { ...config(lista, { planPrevio, otra: true }), desde: MAR });
  expect(plan[LUN]).toBe(planPrevio[LUN]);
  expect(plan[MAR]!.comida).toBe(planPrevio[MAR]!.comida);
  expect(plan[JUE]!.comida).toBe(planPrevio[JUE]!.comida);
  expect(plan[MIE]!.comida!.r).not.toBe('c');
  expect(new Set(Object.values(plan).map(({ comida }) => comida!.r)).size).toBe(7);
});

describe('swapping', () => {
  const lista = [
    plato('guiso', 'comida cena', { sobras: true, aguanta: 2 }),
    plato('pasta', 'comida cena'),
    plato('tostada', 'desayuno'),
  ];
  const { receta } = config(lista);
  const semana = (): Plan => ({
    [LUN]: { desayuno: { r: 'tostada' }, comida: { r: 'pasta' }, cena: { r: 'pasta', comido: true } },
    [MAR]: { comida: { r: 'guiso' }, cena: null },
    [JUE]: { comida: { r: 'guiso', sobras: true, de: MAR }, cena: { fuera: true, porViaje: true } },
    [VIE]: { cena: { r: 'pasta' } },
  });
  const cambia = (plan: Plan, a: string, b: string) => {
    const ref = (texto: string) => {
      const [iso, hueco] = texto.split(' ');
      return { iso, hueco: hueco as HuecoId };
    };
    return intercambiar(plan, ref(a), ref(b), { hoy: LUN, receta });
  };
  test.each([
    [LUN, `${MAR} cena`, 'faltan los dos huecos'],
    [`${LUN} comida`, `${LUN} comida`, 'es el mismo hueco'],
    ['2026-03-01 comida', `${MAR} cena`, 'lo de días pasados no se mueve'],
    [`${MAR} cena`, `${MIE} cena`, 'los dos huecos están vacíos'],
    [`${LUN} cena`, `${MAR} comida`, 'lo ya comido no se mueve'],
    [`${MAR} comida`, `${JUE} cena`, 'una comida fuera va con su día: cámbiala desde ahí'],
    [`${LUN} comida`, `${LUN} desayuno`, 'pasta no es un plato de desayuno'],
    [`${JUE} comida`, `${LUN} comida`, 'una sobra no puede ir antes del día en que se cocinó'],
    [`${JUE} comida`, `${VIE} cena`, 'ahí la sobra ya no aguanta'],
    [`${MAR} comida`, `${VIE} cena`, 'primero mueve la sobra, que quedaría antes que el plato'],
    [`${MAR} comida`, `${JUE} comida`, 'primero mueve la sobra, que quedaría antes que el plato'],
    [`${MAR} comida`, `${LUN} comida`, 'ahí la sobra ya no aguanta'],
  ])('%s with %s: %s', (a, b, motivo) => {
    const plan = semana();
    expect(cambia(plan, a, b)).toEqual({ ok: false, motivo });
    expect(plan).toEqual(semana());
  });

  test('a moved dish is pinned, and its leftovers follow it', () => {
    const plan = semana();
    expect(cambia(plan, `${MAR} comida`, `${MIE} cena`)).toEqual({ ok: true });
    expect(plan[MAR]!.comida).toBeNull();
    expect(plan[MIE]!.cena).toEqual({ r: 'guiso', fijo: true });
    expect(plan[JUE]!.comida!.de).toBe(MIE);
    expect(cambia(plan, `${JUE} comida`, `${MIE} comida`)).toEqual({ ok: true });
    expect(plan[MIE]!.comida).toEqual({ r: 'guiso', sobras: true, de: MIE });
  });
});

test('a planned week has something decided every day', () => {
  const dia = { cena: null, comida: { fuera: true } };
  const plan: Plan = Object.fromEntries([2, 3, 4, 5, 6, 7, 8].map(n => [`2026-03-0${n}`, dia]));
  expect(semanaPlaneada(plan, LUN)).toBe(true);
  expect(semanaPlaneada({ ...plan, [JUE]: { cena: null } }, LUN)).toBe(false);
});

test('what has not come up for a year', () => {
  const lista = [
    plato('a', 'cena'),
    plato('b', 'cena'),
    plato('c', 'cena'),
    plato('base', 'base', { base: true }),
  ];
  const plan: Plan = {
    '2025-03-01': { cena: { r: 'a' } },
    '2025-03-02': { cena: { r: 'b', mas: [{ r: 'c' }] } },
  };
  expect(nuncaSalieron(lista, plan, LUN)).toEqual(['a', 'c']);
});
