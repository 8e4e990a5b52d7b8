import { describe, expect, it, test } from 'vitest';
import type { HuecoPlan, Plan } from '../tipos/comida';
import type { LineaCompra } from '../tipos/compra';
import type { HuellasDelHogar } from '../tipos/hogar';
import type { Planta, Vehiculo } from '../tipos/modulos';
import * as F from './fusion';
import { type Compartible, clavesDeHogar, DOMINIOS } from './hogar';
import { aCampos, deCampos } from './valores';

it('gives a new phone back what the account knows, and takes nothing from one in use', () => {
  const nuevo = {
    tema: 'sistema',
    perfil: { alergias: [], modulos: { ciclo: true }, dieta: '' },
    ocio: { titulos: [] },
  };
  const nube = {
    tema: 'oscuro',
    gustos: { sopa: { fav: true } },
    obj: null,
    suministros: null,
    perfil: { alergias: ['gluten'], modulos: { ciclo: false, plantas: true }, nacimiento: '1980' },
    ocio: { titulos: [{ id: 'a' }, { id: 'b', nota: 5 }] },
  };
  const claves = ['tema', 'perfil', 'ocio', 'obj', 'gustos', 'suministros'];
  expect(F.fusionar(nuevo, nube, claves, nuevo)).toMatchObject({
    tema: 'oscuro',
    gustos: nube.gustos,
    ocio: nube.ocio,
    perfil: { alergias: ['gluten'], modulos: { ciclo: false, plantas: true }, nacimiento: '1980', dieta: '' },
  });
  const enUso = {
    tema: 'claro',
    gustos: { sopa: {} },
    obj: { kcal: 2000 },
    perfil: { alergias: ['soja'], modulos: { ciclo: false, papeles: true } },
    ocio: { titulos: [{ id: 'b', nota: 8 }] },
  };
  expect(F.fusionar(enUso, nube, claves, nuevo)).toMatchObject({
    perfil: { alergias: ['soja'], modulos: { ciclo: false, papeles: true, plantas: true } },
    ocio: { titulos: [{ id: 'a' }, { id: 'b', nota: 8 }] },
  });
  expect(F.fusionar(enUso, nube, claves, nuevo)).not.toHaveProperty('tema');
});

const [AYER, HOY, MANANA] = ['2026-10-05', '2026-10-06', '2026-10-07'];
const CLAVES = DOMINIOS.flatMap(({ claves }) => claves);
const TODO = { dominios: Object.fromEntries(DOMINIOS.map(({ id }) => [id, true])) };

const linea = (p: string, mas: Partial<LineaCompra> = {}): LineaCompra => ({
  p,
  nombre: p,
  cant: 1,
  u: 'ud',
  hecho: false,
  ...mas,
});

/** Phones that share all, and write the home's document by turns, each from what it has read. */
function comparten(...telefonos: Compartible[]) {
  let nube: Record<string, unknown> = {};
  const acuerdos: HuellasDelHogar[] = telefonos.map(() => ({}));
  const pasa = (n: number, { hoy = HOY, hogar = TODO } = {}) => {
    const S = telefonos[n]!;
    const { cambios, avisos, acordado } = F.fusionarHogar(S, nube, clavesDeHogar(hogar), {
      hoy,
      remotoGana: true,
      acordado: acuerdos[n],
    });
    Object.assign(S, cambios);
    const { datos, huellas } = F.paraElHogar(S, nube, hogar, { hoy, acordado });
    nube = { ...nube, ...deCampos(aCampos(datos)) };
    acuerdos[n] = { ...acordado, ...huellas };
    return { avisos, escribe: Object.keys(datos) };
  };
  for (const n of telefonos.keys()) pasa(n);
  return { pasa, acuerdos, nube: () => nube };
}

it('lets nobody undo what another one did', () => {
  const ana: Compartible = {
    plan: { [HOY]: { cena: { r: 'sopa' }, comida: { r: 'arroz' } } },
    compra: [linea('pan'), linea('leche'), linea('ajo')],
    asignaciones: { bano: 'A' },
    mascotas: [{ id: 'm', nombre: 'Luna', sanidad: [], vet: '' } as never],
  };
  const luis: Compartible = {};
  const { pasa } = comparten(ana, luis);
  expect(luis).toMatchObject(ana);

  ana.plan![HOY]!.cena = { r: 'pizza' };
  ana.mascotas![0]!.sanidad.push({ que: 'rabia', fecha: HOY });
  luis.compra!.shift();
  luis.compra![0]!.hecho = true;
  luis.asignaciones!.bano = 'B';
  luis.mascotas![0]!.vet = 'Sol';
  pasa(0);
  expect(pasa(1).avisos).toEqual([{ que: 'menu', iso: HOY, hueco: 'cena' }]);
  pasa(0);
  for (const S of [ana, luis]) {
    expect(S.plan![HOY]).toEqual({ cena: { r: 'pizza' }, comida: { r: 'arroz' } });
    expect(S.compra).toMatchObject([
      { p: 'leche', hecho: true },
      { p: 'ajo', hecho: false },
    ]);
    expect(S.asignaciones).toEqual({ bano: 'B' });
    expect(S.mascotas).toMatchObject([{ vet: 'Sol', sanidad: [{ que: 'rabia' }] }]);
  }
  const nada = { avisos: [], escribe: [] };
  expect([pasa(0), pasa(1)]).toEqual([nada, nada]);
});

it('cooks for as many and for the same guests on each phone, and carries nothing else of a profile', () => {
  const perfil = { genero: '', modulos: {} };
  const vetosDia = { [HOY]: { alergias: ['sesamo' as const], dieta: '' as const } };
  const ana: Compartible = {
    perfil: {
      ...perfil,
      comensales: 4,
      comensalesDia: { [HOY]: 6, [MANANA]: 5 },
      vetosDia: { ...vetosDia, [MANANA]: { alergias: [], dieta: 'vegano' } },
      alergias: ['soja'],
    },
  };
  const luis: Compartible = { perfil: { ...perfil, comensales: 1, alergias: ['gluten'] } };
  const { pasa, nube } = comparten(ana, luis);
  expect(JSON.stringify(nube())).not.toContain('soja');
  delete ana.perfil!.comensalesDia![MANANA];
  delete ana.perfil!.vetosDia![MANANA];
  luis.perfil!.comensales = 3;
  // Both invite for one evening before their phones have met.
  const [dia, suya] = ['2026-10-08', { alergias: ['gluten' as const], dieta: 'vegano' as const }];
  ana.perfil!.vetosDia![dia] = vetosDia[HOY]!;
  luis.perfil!.vetosDia![dia] = suya;
  ana.perfil!.comensalesDia![dia] = 5;
  luis.perfil!.comensalesDia![dia] = 4;
  for (const n of [0, 1, 0]) pasa(n);
  const deTodos = { ...vetosDia, [dia]: { ...suya, alergias: ['gluten', 'sesamo'] } };
  const mesa = { comensales: 3, comensalesDia: { [HOY]: 6, [dia]: 5 }, vetosDia: deTodos };
  expect(ana.perfil).toEqual({ ...perfil, ...mesa, alergias: ['soja'] });
  expect(luis.perfil).toEqual({ ...perfil, ...mesa, alergias: ['gluten'] });
  expect(pasa(1).escribe).toEqual([]);
});

it('tells a phone that was off what there was for dinner, in place of what it supposes afterwards', () => {
  const cena = { r: 'sopa', comido: true };
  const [ana, luis]: Compartible[] = [{ plan: { [HOY]: { cena, comida: { r: 'pan' } } } }, {}];
  const { pasa } = comparten(ana!, luis!);
  luis!.plan = { [HOY]: { cena: { r: 'pizza', tarde: true }, comida: { r: 'arroz' } } };
  pasa(1, { hoy: MANANA });
  expect(luis!.plan).toEqual({ [HOY]: { cena, comida: { r: 'arroz' } } });
  expect(pasa(0, { hoy: MANANA }).escribe).toEqual([]);
});

it('buys for one menu where two have planned the same week and passed theirs to the list', () => {
  const leche = linea('leche', { manual: true, cant: 2, sinMenu: 1, necesito: 2 });
  const [ana, luis]: Compartible[] = [{ plan: {}, compra: [linea('sal'), leche] }, {}];
  const { pasa } = comparten(ana!, luis!);
  const planea = (S: Compartible, r: string, ...lineas: string[]) => {
    S.plan![MANANA] = { cena: { r } };
    const para = [{ iso: MANANA, r }];
    S.compra!.push(...lineas.map(p => linea(p, { para, tanda: HOY, cant: lineas.length })));
  };
  planea(ana!, 'pizza', 'queso');
  planea(luis!, 'sopa', 'queso', 'fideos', 'puerro');
  luis!.compra!.at(-1)!.hecho = true;
  luis!.compra!.push(linea('pilas', { manual: true }));
  // His menu takes no milk but what somebody wrote down.
  const mucha = { ...leche, cant: 5, necesito: 5 };
  ana!.compra![1] = mucha;
  luis!.compra![1] = linea('leche', { manual: true });
  for (const n of [0, 1, 0]) pasa(n);
  for (const { plan, compra } of [ana!, luis!]) {
    expect(plan![MANANA]).toEqual({ cena: { r: 'pizza' } });
    expect(compra!.find(({ p }) => p === 'leche')).toEqual(mucha);
    expect(compra!.map(({ p, cant }) => [p, cant]).toSorted()).toEqual([
      ['leche', 5],
      ['pilas', 1],
      ['puerro', 3],
      ['queso', 1],
      ['sal', 1],
    ]);
  }

  // Each plans it anew: what hers has no use for stays away, though his would have.
  const nuevo = (S: Compartible, r: string, queda: string) => {
    S.plan![MANANA] = { cena: { r } };
    const lineas = S.compra!.filter(({ p }) => p !== 'queso');
    S.compra = [...lineas, linea(queda, { para: [{ iso: MANANA, r }], tanda: HOY })];
  };
  nuevo(ana!, 'tortilla', 'huevos');
  nuevo(luis!, 'pasta', 'queso');
  for (const n of [0, 1, 0]) pasa(n);
  for (const { plan, compra } of [ana!, luis!]) {
    expect(plan![MANANA]).toEqual({ cena: { r: 'tortilla' } });
    expect(compra!.map(({ p }) => p).toSorted()).toEqual(['huevos', 'leche', 'pilas', 'puerro', 'sal']);
  }
});

it('leaves dinner to those at home while one travels alone, and gives it back to who stays after all', () => {
  const ana: Compartible = { plan: { [HOY]: { cena: { r: 'sopa' } }, [AYER]: { cena: { r: 'pan' } } } };
  const luis: Compartible = {};
  const { pasa, acuerdos } = comparten(ana, luis);
  ana.plan![HOY]!.cena = { fuera: true, porViaje: true };
  ana.plan![AYER] = {};
  pasa(0);
  pasa(1);
  expect([luis.plan, ana.plan![HOY]!.cena]).toEqual([
    { [HOY]: { cena: { r: 'sopa' } } },
    { fuera: true, porViaje: true },
  ]);
  delete ana.plan![HOY]!.cena;
  F.olvidaHuella(acuerdos[0]!.plan, HOY, 'cena');
  pasa(0);
  expect(ana.plan).toEqual({ [HOY]: { cena: { r: 'sopa' } }, [AYER]: {} });
});

it.each([
  ['a kitchen that they share', true],
  ['no other kitchen', false],
])('tells who cooked, and slept since, that the dinner was eaten, out of %s', (_, compra) => {
  const hogar = { dominios: { ...TODO.dominios, compra } };
  const ana: Compartible = { plan: { [HOY]: { cena: { r: 'sopa' }, comida: { r: 'arroz' } } } };
  const luis: Compartible = {};
  const { pasa } = comparten(ana, luis);
  const comida = { comido: true, tomado: { despensa: { ajo: 1 } } };
  Object.assign(ana.plan![HOY]!.cena!, comida);
  ana.plan![HOY]!.comida = { r: 'pizza' };
  luis.plan![HOY]!.cena!.cocinado = true;
  pasa(0, { hogar });
  pasa(1, { hogar, hoy: MANANA });
  // What was on the table of a day gone by is another matter.
  expect(luis.plan).toEqual({
    [HOY]: { cena: { r: 'sopa', cocinado: true, ...(compra && comida) }, comida: { r: 'arroz' } },
  });
  expect([pasa(1, { hogar, hoy: MANANA }).escribe, pasa(0, { hogar, hoy: MANANA }).escribe]).toEqual([
    [],
    [],
  ]);
  expect(ana.plan![HOY]).toEqual({
    cena: { r: 'sopa', ...comida, ...(compra && { cocinado: true }) },
    comida: { r: 'pizza' },
  });
});

it.each([
  ['keeps the meals to come in the home, whatever day a phone takes it for', HOY, [HOY, '2027-03-01']],
  ['drops from it those that are long over', '2027-03-01', ['2027-03-01']],
])('%s', (_, escrito, quedan) => {
  const cena: HuecoPlan = { r: 'sopa' };
  const S = { plan: { [HOY]: { cena }, '2027-03-01': { cena } } };
  const remoto = { plan: { [HOY]: { cena } } };
  const { datos } = F.paraElHogar(S, remoto, TODO, { hoy: '2027-03-01', escrito });
  expect(Object.keys(datos.plan as Plan)).toEqual(quedan);
});

it('keeps this week, whatever week it is on a phone whose date is wrong', () => {
  const [ana, luis]: Compartible[] = [{ semana: AYER }, { semana: AYER }];
  const { pasa } = comparten(ana!, luis!);
  luis!.semana = '2026-11-02';
  pasa(1, { hoy: '2026-11-06' });
  expect([pasa(0).escribe, ana!.semana]).toEqual([[], AYER]);
});

it('takes the week that the other phone planned by itself, but for what one chose, and announces nothing', () => {
  const plan = (r: string): Plan => ({
    [HOY]: { comida: { r }, cena: { r: `${r}2` } },
    [MANANA]: { comida: { r: `${r}2`, sobras: true, de: HOY } },
  });
  const [ana, luis]: Compartible[] = [{ plan: {} }, { plan: {} }];
  const { pasa } = comparten(ana!, luis!);
  ana!.plan = plan('a');
  luis!.plan = plan('b');
  luis!.plan[HOY]!.cena!.fijo = true;
  pasa(0);
  expect(pasa(1).avisos).toEqual([]);
  // Nobody cooks what that leftover was to be of.
  const juntas = { [HOY]: { comida: { r: 'a' }, cena: { r: 'b2', fijo: true } }, [MANANA]: {} };
  expect(luis!.plan).toEqual(juntas);
  expect(pasa(0).avisos).toEqual([{ que: 'menu', iso: HOY, hueco: 'cena' }, expect.anything()]);
});

it('takes a car that is private for a while and then given again as the others have kept it', () => {
  const coche = { id: 'v', compartido: true, hitos: [], repostajes: [{ id: 'r1' }] } as never as Vehiculo;
  const [ana, luis]: Compartible[] = [{ vehiculos: [coche] }, { vehiculos: [] }];
  const { pasa } = comparten(ana!, luis!);
  for (const [compartido, id] of [
    [false, 'r2'],
    [true, 'r3'],
  ] as const) {
    ana!.vehiculos = [{ ...ana!.vehiculos![0]!, compartido }];
    luis!.vehiculos![0]!.repostajes!.push({ id } as never);
    luis!.vehiculos![0]!.matricula = id;
    for (const n of [1, 0, 1]) pasa(n);
  }
  for (const { vehiculos } of [ana!, luis!])
    expect(vehiculos).toMatchObject([
      { matricula: 'r3', repostajes: [{ id: 'r1' }, { id: 'r2' }, { id: 'r3' }] },
    ]);
});

it('keeps with each person what is theirs', () => {
  const persona = { id: 'q', nombre: 'Luis', regalo: 'una bici', regaloPara: HOY };
  const cena = { fuera: true, nombre: 'Casa Pepe', cents: 2500, movId: 'm', foto: 'f.jpg' } as HuecoPlan;
  const coche = { id: 'v', compartido: true, hitos: [], repostajes: [{ id: 'r1' }] };
  const ana = {
    plan: { [HOY]: { cena, comida: { r: 'mia-1' } } },
    recetas: [{ id: 'mia-1', nombre: 'Migas' }],
    cumples: { personas: [persona], avisoDias: 7 },
    vehiculos: [{ id: 'moto' }, coche],
  } as unknown as Compartible;
  const luis = { cumples: { personas: [], avisoDias: 3 }, vehiculos: [] } as never as Compartible;
  const { pasa, nube } = comparten(ana, luis);
  expect(JSON.stringify(nube())).not.toMatch(/bici|2500|f\.jpg|moto/);
  expect(luis.plan![HOY]!.comida).toEqual({ r: 'mia-1', nombre: 'Migas' });
  expect(luis.cumples).toEqual({ personas: [{ id: 'q', nombre: 'Luis', regalo: '' }], avisoDias: 3 });

  luis.cumples!.personas[0]!.nombre = 'Luis Gil';
  luis.plan![HOY]!.cena!.nombre = 'Casa Paco';
  luis.vehiculos = [];
  pasa(1);
  pasa(0);
  expect(ana.cumples).toEqual({ personas: [{ ...persona, nombre: 'Luis Gil' }], avisoDias: 7 });
  expect(ana.plan![HOY]!.cena).toEqual({ ...cena, nombre: 'Casa Paco' });
  // He eats at home after all; where she was, and what it cost, is still hers.
  luis.plan![HOY]!.cena = { r: 'sopa' };
  pasa(1);
  pasa(0);
  expect(pasa(0).escribe).toEqual([]);
  expect(ana.plan![HOY]!.cena).toEqual({ ...cena, nombre: 'Casa Paco', aSolas: true });
  pasa(1);
  expect(luis.plan![HOY]!.cena).toEqual({ r: 'sopa' });
  // Whoever does away with a vehicle does so on their own phone, and for good.
  expect([ana.vehiculos!.length, pasa(1).escribe, luis.vehiculos]).toEqual([2, [], []]);
});

it('does not quarrel over the name of a recipe that two phones call otherwise', () => {
  const con = (nombre: string, plan: Plan) =>
    ({ plan, recetas: [{ id: 'mia-1', nombre }] }) as never as Compartible;
  const { pasa } = comparten(con('Migas', { [HOY]: { cena: { r: 'mia-1' } } }), con('Migas viejas', {}));
  expect([pasa(0).escribe, pasa(1).escribe, pasa(0).escribe]).toEqual([[], [], []]);
});

it('believes the home the first time, and nothing that a new phone made up', () => {
  const perfil = { genero: '', modulos: {}, comensales: 3 };
  const hecha = { ultima: AYER, hechas: [AYER] };
  const ana: Compartible = {
    tareas: { bano: hecha, coche: { ultima: AYER } },
    despensa: { arroz: { n: 3, desde: AYER } },
    perfil: { ...perfil, comensalesDia: { [HOY]: 2 } },
  };
  const luis: Compartible = {
    perfil: { ...perfil, comensalesDia: { [HOY]: 6, [MANANA]: 4 } },
    tareas: { bano: { ultima: HOY }, coche: { ultima: HOY }, suelo: { ultima: HOY } },
    despensa: { arroz: { n: 1, desde: HOY }, sal: { n: 1, desde: HOY }, miel: { n: 2, desde: HOY } },
  };
  comparten(ana, luis);
  expect(luis.tareas).toEqual({ ...ana.tareas, suelo: { ultima: HOY } });
  expect(luis.despensa).toEqual({ arroz: { n: 3, desde: AYER }, miel: { n: 2, desde: HOY } });
  expect(luis.perfil!.comensalesDia).toEqual({ [HOY]: 2, [MANANA]: 4 });
});

it('survives what others may have written', () => {
  const nube = JSON.parse(`{
    "compra": [null, { "p": "pan", "nombre": "Pan", "para": null, "hecho": false }], "despensa": [], "semana": null,
    "tareas": { "bano": null, "suelo": { "ultima": "${AYER}" } }, "plan": { "${HOY}": { "cena": null, "comida": 7 }, "x": 1 },
    "bote": "nada", "vehiculos": {}
  }`);
  const S: Compartible = {
    compra: [],
    despensa: { sal: { n: 1 } },
    tareas: {},
    plan: {},
    bote: { apuntes: [] },
  };
  const { cambios } = F.fusionarHogar(S, nube, CLAVES, { hoy: HOY, remotoGana: true, acordado: {} });
  expect(cambios).toEqual({
    compra: [{ p: 'pan', nombre: 'Pan', hecho: false }],
    tareas: { suelo: { ultima: AYER } },
    plan: { [HOY]: { cena: null } },
  });
});

describe('where nobody knows who has changed what', () => {
  const milk = [linea('leche', { hecho: true }), linea('leche')];
  const car = (hitos: number, repostajes: number) =>
    [
      {
        id: 'v',
        nombre: `${hitos}`,
        hitos: Array.from({ length: hitos }, (_, id) => ({ id: `h${id}` })),
        repostajes: Array.from({ length: repostajes }, (_, id) => ({ id: `r${id}` })),
      },
    ] as never as Vehiculo[];
  const dias = (...cuales: number[]) => cuales.map(dia => `2026-10-0${dia}`);
  const planta = (riegos: string[]) => [{ id: 'p', riegos, abonos: [] }] as never as Planta[];

  test.each<[string, unknown, unknown]>([
    ['one milk bought and one missing', F.fusionarCompra(milk, milk), milk],
    [
      'a name written otherwise',
      F.fusionarCompra([linea('Arroz')], [linea('arroz ', { hecho: true })]),
      [linea('Arroz', { hecho: true })],
    ],
    ['refuels here, milestones there', F.fusionarVehiculos(car(3, 10), car(4, 0)), car(4, 10)],
    ['waterings of both', F.fusionarPlantas(planta(dias(1, 3)), planta(dias(3, 2))), planta(dias(3, 2, 1))],
    [
      'a task done after it was put off',
      F.fusionarTareasHogar(
        { t: { ultima: AYER, hechas: [], movida: true } },
        { t: { ultima: HOY, hechas: [HOY] } },
      ),
      { t: { ultima: HOY, hechas: [HOY] } },
    ],
    [
      'the same meal in another order',
      F.fusionarPlan(
        { [HOY]: { cena: { r: 'a', rac: 2 } } },
        { [HOY]: { cena: { rac: 2, mas: null, r: 'a' } as never } },
        { remotoGana: true },
      ).cambios,
      [],
    ],
    [
      'another lunch, and one of yesterday',
      F.fusionarPlan(
        { [AYER]: { comida: { r: 'a' } }, [HOY]: { comida: { r: 'a' } } },
        { [AYER]: { comida: { r: 'b' } }, [HOY]: { comida: { r: 'b' }, cena: { r: 'c' } } },
        { remotoGana: true, hoy: HOY },
      ),
      {
        plan: { [AYER]: { comida: { r: 'a' } }, [HOY]: { comida: { r: 'b' }, cena: { r: 'c' } } },
        cambios: [{ iso: HOY, hueco: 'comida', antes: { r: 'a' }, ahora: { r: 'b' } }],
      },
    ],
  ])('%s', (_, unido, esperado) => expect(unido).toEqual(esperado));
});
