import { expect, it } from 'vitest';
import {
  aplicar,
  contiene,
  ficherosDelEstado,
  fusionar3,
  fusionarBloque,
  type Llegada,
  partir,
  planDeSincro,
  siguiente,
  unir,
} from './sincro';

type Suelto = Record<string, unknown>;
const mov = (id: string, fecha?: string, mas: Suelto = {}) => ({
  id,
  fecha,
  cents: -100,
  concepto: id,
  ...mas,
});

it('sends neither what belongs to the device nor all years for one movement', () => {
  const S = {
    v: 49,
    cuenta: { uid: 'u1' },
    cal: { token: { accessToken: 'x' }, cals: ['a'] },
    avisos: { on: true, ssids: ['Casa'], luego: {} },
    fin: { visto: '', movimientos: [mov('a', '2024-05-03'), mov('b', '2025-01-01'), mov('c')] },
    algoNuevo: 1,
    nada: undefined,
  };
  expect(partir(S)).toEqual({
    ajustes: { avisos: { on: true } },
    agenda: { cal: { cals: ['a'] } },
    dinero: { fin: { visto: '' } },
    'dinero-mov-2024': { lista: [mov('a', '2024-05-03')] },
    'dinero-mov-2025': { lista: [mov('b', '2025-01-01')] },
    'dinero-mov-sin': { lista: [{ id: 'c', cents: -100, concepto: 'c' }] },
    otros: { algoNuevo: 1 },
  });
});

it('puts pieces in their place and leaves the rest, with what is the device’s own', () => {
  const S = {
    cal: { token: 't', cals: [] as string[] },
    bote: { apuntes: [] },
    extra: 1,
    fin: { visto: 'x', movimientos: [mov('a', '2024-02-01'), mov('b', '2025-01-01')] },
  };
  const nuevo = aplicar(S as Suelto, {
    agenda: { cal: { token: 'ajeno', cals: ['c'] } },
    casa: { tareas: {} },
    dinero: {},
    'dinero-mov-2024': { lista: [mov('n', '2024-12-31'), mov('m', '2024-01-01')] },
    otros: {},
  });
  expect(nuevo).toEqual({
    cal: { token: 't', cals: ['c'] },
    tareas: {},
    fin: {
      visto: 'x',
      movimientos: [mov('m', '2024-01-01'), mov('n', '2024-12-31'), mov('b', '2025-01-01')],
    },
  });
  expect(
    aplicar({} as Suelto, { agenda: { cal: { token: 'ajeno' } }, 'dinero-mov-2024': { lista: [] } }),
  ).toEqual({
    cal: {},
  });
  expect(S.bote).toEqual({ apuntes: [] });
});

const linea = (nombre: string, mas: Suelto = {}) => ({
  p: null,
  nombre,
  tanda: '2026-03-02',
  hecho: false,
  ...mas,
});
const hecha = { hecho: true };

it.each<[string, unknown, unknown, unknown, unknown, string[]?]>([
  ['fields of one record', { a: 1, b: 1 }, { a: 2, b: 1 }, { a: 1, b: 3 }, { a: 2, b: 3 }],
  ['what was emptied is not what was removed', { a: 1, b: 1 }, { a: null, b: 1 }, { a: 1 }, { a: null }],
  ['the same field', { a: 1 }, { a: 2 }, { a: 3 }, { a: 2 }, ['x.a']],
  ['records added on both', [], [{ id: 1 }], [{ id: 2 }], [{ id: 1 }, { id: 2 }]],
  [
    'one removed',
    [{ id: 1 }, { id: 2 }],
    [{ id: 2 }],
    [{ id: 1 }, { id: 2 }, { id: 3 }],
    [{ id: 2 }, { id: 3 }],
  ],
  ['one removed and edited', [{ id: 1 }], [], [{ id: 1, q: 1 }], [{ id: 1, q: 1 }], ['x.1']],
  ['a repeated id', [], [{ id: 1 }, { id: 1 }], [{ id: 2 }], [{ id: 1 }, { id: 1 }], ['x']],
  [
    'records of which one has no id',
    [{ id: 1 }, { q: 1 }],
    [{ id: 1 }, { q: 1 }, { id: 2 }],
    [{ q: 1 }, { id: 3 }],
    [{ q: 1 }, { id: 2 }, { id: 3 }],
  ],
  ['a set', ['a', 'b'], ['b'], ['a', 'b', 'c'], ['b', 'c']],
  [
    'doses of a day, one taken back',
    { hecho: { d: ['comida'] } },
    { hecho: {} },
    { hecho: { d: ['cena', 'comida'] } },
    { hecho: { d: ['cena'] } },
  ],
  [
    'days, newest first',
    ['2026-01-02', '2026-01-01'],
    ['2026-01-04', '2026-01-02', '2026-01-01'],
    ['2026-01-05', '2026-01-02', '2026-01-01'],
    ['2026-01-05', '2026-01-04', '2026-01-02', '2026-01-01'],
  ],
  [
    'readings of a day',
    [{ fecha: '2026-01-01', valor: 5 }],
    [{ fecha: '2026-01-01', valor: 6 }],
    [
      { fecha: '2026-01-01', valor: 5 },
      { fecha: '2026-02-01', valor: 9 },
    ],
    [
      { fecha: '2026-01-01', valor: 6 },
      { fecha: '2026-02-01', valor: 9 },
    ],
  ],
  [
    // The words of a record stay out of the log.
    'two notes on one weighing',
    [{ fecha: '2026-01-01', nota: 'en ayunas', kg: 60 }],
    [{ fecha: '2026-01-01', nota: 'en ayunas', kg: 61 }],
    [{ fecha: '2026-01-01', nota: 'en ayunas', kg: 62 }],
    [{ fecha: '2026-01-01', nota: 'en ayunas', kg: 61 }],
    ['x.2026-01-01.kg'],
  ],
  [
    'the usual week',
    [{ d: 1 }],
    [{ d: 1, libre: true }],
    [{ d: 1 }, { d: 2 }],
    [{ d: 1, libre: true }],
    ['x'],
  ],
])('joins %s', (_, base, local, remoto, sale, conflictos = []) => {
  const ctx = { conflictos: [] };
  expect(fusionar3(base, local, remoto, ['x'], ctx)).toEqual(sale);
  expect(ctx.conflictos).toEqual(conflictos);
});

it('counts what both phones have used of the month’s cap', () => {
  const uso = (n: number) => ({ asistente: { uso: { '2026-03': n } } });
  expect(fusionarBloque(uso(100), uso(150), uso(130))).toEqual({ valor: uso(180), conflictos: [] });
});

it('keeps what was written of one day on two devices, once', () => {
  const pagina = (texto: string) => ({ diario: { '2026-03-02': { texto } } });
  const junta = (antes: Suelto, aqui: string, alli: string) =>
    fusionarBloque(antes, pagina(aqui), pagina(alli)).valor;
  expect(junta({ diario: {} }, 'Tren.\n\nCena.', 'Tren.\n\nPlaya.')).toEqual(
    pagina('Tren.\n\nPlaya.\n\nCena.'),
  );
  // A slip that was put right on one of them does not come back from the other.
  expect(junta(pagina('Trén.'), 'Tren.', 'Trén.\n\nPlaya.')).toEqual(pagina('Playa.\n\nTren.'));
});

it('keeps the milk ticked in the shop and the garlic added at home, and both bottles', () => {
  const compra = [linea('Leche'), linea('Leche'), linea('Pan')];
  const { valor, conflictos } = fusionarBloque(
    { compra, gasto: { '2026-03': 30 } },
    {
      compra: [linea('Leche', hecha), linea('Leche'), linea('Pan')],
      gasto: { '2026-03': 31.1, '2026-04': 5 },
    },
    { compra: [linea('leche '), linea('Leche'), linea('Ajo')], gasto: { '2026-03': 32.2, '2026-04': 7 } },
  );
  expect(valor).toEqual({
    compra: [linea('leche ', hecha), linea('Leche'), linea('Ajo')],
    gasto: { '2026-03': 33.3, '2026-04': 12 },
  });
  expect(conflictos).toEqual([]);
});

it('takes a meal whole where both have planned another', () => {
  const plan = (cena: Suelto) => ({ plan: { '2026-03-02': { cena } } });
  const [lentejas, pollo] = [{ r: 'lentejas', rac: 4, congelar: 2 }, { r: 'pollo' }];
  const junta = (gana: 'local' | 'remoto') =>
    fusionarBloque(undefined, plan(lentejas), plan(pollo), { gana }).valor;
  expect(junta('remoto')).toEqual(plan(pollo));
  expect(junta('local')).toEqual(plan(lentejas));
  // What a new device has planned by itself adds no bread to the chicken of the others.
  const conPan = { ...pollo, mas: [{ r: 'pan' }] };
  for (const comido of [{}, { comido: true }])
    expect(
      fusionarBloque(undefined, plan(conPan), plan({ ...pollo, ...comido }), { gana: 'remoto' }).valor,
    ).toEqual(plan({ ...pollo, ...comido }));
  expect(
    fusionarBloque(plan(pollo), plan({ ...pollo, comido: true }), plan({ ...pollo, rac: 2 })).valor,
  ).toEqual(plan({ ...pollo, comido: true, rac: 2 }));
});

it('brings what changed there, and takes what changed here or was lost there', () => {
  const meta = Object.fromEntries(['a', 'b', 'c', 'd', 'e'].map(b => [b, { huella: 'h', etag: '1' }]));
  const huellas = { a: 'h', b: 'otra', c: 'h', d: 'h', nuevo: 'h' };
  const indice = {
    a: { etag: '1' },
    b: { etag: '1' },
    c: { etag: '2' },
    e: { etag: '1' },
    ajeno: { etag: '1' },
  };
  expect(planDeSincro(huellas, meta, indice)).toEqual({ bajar: ['ajeno', 'c'], subir: ['b', 'd', 'nuevo'] });
});

it('knows a version that was made without one that is here', () => {
  const a1 = siguiente('a', 10);
  const b1 = siguiente('b', 5, a1);
  expect(b1).toEqual({ a: 10, b: 5 });
  expect([contiene(b1, a1), contiene(a1, b1), contiene(siguiente('a', 9, a1), b1)]).toEqual([
    true,
    false,
    false,
  ]);
});

it('lists the files that the document names, and nothing outside their folders', () => {
  expect(
    ficherosDelEstado({
      fin: {
        documentos: [{ ruta: 'fin-docs/n.pdf' }, { ruta: null }, { ruta: '../../x' }, { ruta: '/etc/x' }],
      },
      diario: { '2026-01-01': { fotos: ['a.jpg', { nombre: 'b.jpg' }, 'otra/c.jpg'] } },
      plan: { '2026-01-01': { cena: { foto: 'f.jpg' }, comida: null } },
      fotosRecetas: { r1: 'r.jpg' },
      armario: { prendas: [{ foto: 'p.jpg' }, { foto: '' }, { foto: 'p.jpg' }] },
    }),
  ).toEqual([
    'armario/p.jpg',
    'diario/a.jpg',
    'diario/b.jpg',
    'fin-docs/n.pdf',
    'fuera/f.jpg',
    'otra/c.jpg',
    'recetas/r.jpg',
  ]);
});

const llegan = (S: object, base?: object, posterior = false): Record<string, Llegada> => {
  const antes = base && partir(base);
  return Object.fromEntries(
    Object.entries(partir(S)).map(([bloque, valor]) => [bloque, { valor, base: antes?.[bloque], posterior }]),
  );
};

it('removes nothing without a version that both know, and the cloud has the last word', () => {
  const aqui = { tema: 'claro', tareas: { t1: {} }, eventos: [{ id: 'e1' }] };
  const alli = { tema: 'oscuro', tareas: {}, eventos: [{ id: 'e2' }] };
  expect(unir(aqui, llegan(alli)).S).toEqual({
    tema: 'oscuro',
    tareas: { t1: {} },
    eventos: [{ id: 'e1' }, { id: 'e2' }],
  });
  expect(unir(aqui, llegan(alli, aqui)).S).toEqual(alli);
});

it('lets who spoke last decide what both have changed', () => {
  const [antes, aqui, alli] = ['pasta', 'arroz', 'pizza'].map(r => ({
    plan: { '2026-03-04': { cena: { r } } },
  }));
  expect(unir(aqui!, llegan(alli!, antes, true))).toEqual({
    S: alli,
    conflictos: ['comida:plan.2026-03-04.cena'],
  });
  expect(unir(aqui!, llegan(alli!, antes, false)).S).toEqual(aqui);
});

it('leaves the menu of the others alone where this device has only made proposals', () => {
  const dia = (cena: unknown, comida: unknown) => ({ plan: { '2026-03-09': { cena, comida } } });
  const [propuesta, elegida] = [{ r: 'arroz' }, { r: 'pizza', fijo: true }];
  const alli = dia({ r: 'sopa' }, { r: 'pollo' });
  for (const posterior of [true, false])
    expect(unir(dia(propuesta, elegida), llegan(alli, { plan: {} }, posterior))).toEqual({
      S: dia({ r: 'sopa' }, elegida),
      conflictos: [],
    });
});

it('leaves alone what only a newer version of the app understands', () => {
  const nueva = { valor: { tareas: {}, loNuevo: [1] }, posterior: false };
  const { S } = unir({ tareas: { t1: {} } } as Suelto, { casa: { ...nueva, base: { tareas: { t1: {} } } } });
  expect(S).toEqual({ tareas: {} });
});

it('counts a dinner once that one device has moved to January and the other has filed', () => {
  const [antes, mudada, anotada] = [
    mov('a', '2025-12-31'),
    mov('a', '2026-01-02'),
    mov('a', '2025-12-31', { sub: 'bares' }),
  ].map(uno => ({ fin: { movimientos: [uno, mov('b', '2025-12-31'), mov('c', '2026-01-01')] } }));
  const junta = {
    fin: {
      movimientos: [mov('b', '2025-12-31'), mov('c', '2026-01-01'), mov('a', '2026-01-02', { sub: 'bares' })],
    },
  };
  expect(unir(anotada!, llegan(mudada!, antes)).S).toEqual(junta);
  expect(unir(mudada!, llegan(anotada!, antes)).S).toEqual(junta);
  // The piece of December alone, as who moved it hears of it.
  const { 'dinero-mov-2025': diciembre } = llegan(anotada!, antes);
  expect(unir(mudada!, { 'dinero-mov-2025': diciembre! }).S).toEqual(junta);
});

it('takes a coffee of New Year’s Eve for none of January', () => {
  const cafe = (id: string, fecha: string) =>
    mov(id, fecha, { concepto: 'CAFE', cuenta: 'ct', origen: 'extracto' });
  const S = { fin: { movimientos: [cafe('a', '2025-12-31')] } };
  const enero = { lista: [cafe('b', '2026-01-01')] };
  const llega = { 'dinero-mov-2026': { valor: enero, base: { lista: [] }, posterior: false } };
  expect(unir(S as Suelto, llega).S).toEqual({
    fin: { movimientos: [...S.fin.movimientos, ...enero.lista] },
  });
});

it('counts once the statement and the payslip that both devices have read', () => {
  const lee = (d: string) => ({
    fin: {
      cuentas: [{ id: `ct${d}`, nombre: 'Mi banco', iban: '1234' }],
      saldos: { [`ct${d}`]: [{ iso: '2026-02-28', cents: 181_650 }] },
      posiciones: [{ id: `po${d}`, clase: 'efectivo', nombre: 'Mi banco', cuenta: `ct${d}`, cents: 181_650 }],
      movimientos: [
        mov(`nomina${d}`, '2026-02-27', {
          cents: 181_650,
          concepto: 'NOMINA',
          cuenta: `ct${d}`,
          origen: 'extracto',
        }),
        mov(`cafe${d}`, '2026-02-28', { concepto: 'CAFE', cuenta: `ct${d}`, origen: 'extracto' }),
        mov(`otro${d}`, '2026-02-28', { concepto: 'CAFE', cuenta: `ct${d}`, origen: 'extracto' }),
        mov(`mano${d}`, '2026-02-28', { concepto: 'Pan', origen: 'mano' }),
      ],
      nominas: [{ id: `nm${d}`, mes: '2026-02', netoCents: 181_650, movId: `nomina${d}`, docId: `doc${d}` }],
      documentos: [
        { id: `doc${d}`, tipo: 'nomina', movId: `nomina${d}`, nominaId: `nm${d}` },
        {
          id: `ex${d}`,
          tipo: 'extracto',
          nombre: 'marzo.csv',
          n: 3,
          cuenta: `ct${d}`,
          ruta: null as unknown,
        },
      ],
    },
  });
  const aqui = lee('A');
  Object.assign(aqui.fin.documentos[1]!, { cuenta: 'marzo', ruta: 'fin-docs/marzo.csv' });
  Object.assign(aqui.fin.movimientos[1]!, { sub: 'bares', subManual: true });
  const alli = lee('B');
  const { S } = unir(aqui as Suelto, llegan(alli));
  const cafe = { ...alli.fin.movimientos[1], sub: 'bares', subManual: true };
  expect(S).toEqual({
    fin: {
      ...alli.fin,
      documentos: [alli.fin.documentos[0], { ...alli.fin.documentos[1], ruta: 'fin-docs/marzo.csv' }],
      movimientos: [
        alli.fin.movimientos[0],
        cafe,
        alli.fin.movimientos[2],
        ...[aqui, alli].map(x => x.fin.movimientos[3]),
      ],
    },
  });
});
