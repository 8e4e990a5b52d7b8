import { beforeEach, expect, test, vi } from 'vitest';
import { hoyISO } from '../nucleo/fechas';
import { registro } from '../nucleo/registro';
import { ponAlmacenFalso } from '../plataforma/almacenFalso';
import { documentoDe } from './carga';
import { S_VACIO, VERSION_ESQUEMA } from './documento';
import { pareceSano } from './forma';
import { MIGRACIONES, migrar } from './migraciones';

beforeEach(() => {
  ponAlmacenFalso();
  vi.spyOn(console, 'error').mockImplementation(() => {});
});

test('one step for each version, up to the current one', () => {
  expect(MIGRACIONES.map(m => m.v)).toEqual(Array.from({ length: VERSION_ESQUEMA - 1 }, (_, i) => i + 2));
});

test.each([
  [undefined, 48, 49],
  [null, 48, 49],
  ['12', 37, 49],
  [47, 2, 49],
  [49, 0, 49],
  [52, 0, 52],
])('from version %j: %i steps, up to %i', (v, pasos, hasta) => {
  const S = { v };
  expect(migrar(S)).toHaveLength(pasos);
  expect(S.v).toBe(hasta);
});

test('the log tells what ran', () => {
  migrar({ v: 47 });
  migrar({ v: 49 });
  expect(registro()).toMatchObject([
    {
      donde: 'migracion',
      que: '',
      extra: '48: los acompañamientos del menú; 49: el diario de café, apagado de fábrica',
    },
  ]);
});

test('a failing step stops the run and is tried again at the next start', () => {
  const S = { v: 6, tareas: null };
  expect(migrar(S).map(m => m.v)).toEqual([7]);
  expect(migrar(S)).toEqual([]);
  expect(S.v).toBe(7);
  expect(registro().map(i => i.donde)).toEqual(['migracion:8', 'migracion', 'migracion:8']);
});

test('a document of the first schema arrives whole', () => {
  const S = documentoDe({
    despensa: { arroz: true, sal: false, leche: 3 },
    tareas: { tender: { ultima: 'x' } },
  });
  expect(S.despensa).toEqual({ arroz: { n: 1, desde: hoyISO() }, leche: { n: 3, desde: hoyISO() } });
  expect(S.tareas).toEqual({});
  expect(pareceSano(S)).toBe(true);
  // Beyond the empty document, only what migrations alone create.
  const nuevas = { suscripciones: [], vistoRenovacion: '', avisoRenovDias: 3 };
  expect(S).toEqual({
    ...S_VACIO(),
    despensa: S.despensa,
    perfil: S.perfil,
    supl: { ...S_VACIO().supl, ciclos: {} },
    fin: { ...S_VACIO().fin, ...nuevas },
    avisos: { ...S_VACIO().avisos, ultimos: [] },
    deporte: { registro: {}, strava: { on: false, atleta: null, visto: '', sesiones: [] } },
  });
});

const paso = (v: number, S: object) => {
  MIGRACIONES.find(m => m.v === v)!.fn(S);
  return S;
};
const hoy = hoyISO();
const modulos = (m: object, resto = {}) => ({ perfil: { modulos: m, ...resto } });

// Version, before, after, and a key that must be gone.
test.each<[number, object, object, string?]>([
  [
    4,
    { equipo: { crudo: true, horno: true }, tiendas: ['x'] },
    { equipo: { horno: true }, tiendas: ['x', 'dia'] },
    'equipo.crudo',
  ],
  [4, { tiendas: null }, { tiendas: null }],
  [6, modulos({}, { genero: 'hombre' }), modulos({ ciclo: false, suplementos: false, diario: true })],
  [6, modulos({ suplementos: 1 }, { genero: '' }), modulos({ ciclo: true, suplementos: true })],
  [7, { avisos: { ssid: 'Casa', ssids: [] } }, { avisos: { ssids: ['Casa'] } }, 'avisos.ssid'],
  [7, { avisos: { ssid: 'Casa', ssids: ['Casa'] } }, { avisos: { ssids: ['Casa'] } }, 'avisos.ssid'],
  [
    16,
    { fin: { banco: { req: 'r', cuentas: null } } },
    { fin: { bancos: [{ id: expect.stringMatching(/^bk/), nombre: 'Mi banco', req: 'r', cuentas: [] }] } },
  ],
  [16, { fin: { banco: { nombre: 'Uno', cuentas: [] } } }, { fin: { bancos: [] } }, 'fin.banco'],
  [
    17,
    { supl: { toma: ['constructor'] }, tareas: { fregar: { ultima: hoy }, barrer: {} } },
    {
      supl: { ciclos: { constructor: { fase: 'tomando', desde: hoy, historial: [] } } },
      tareas: { fregar: { hechas: [hoy] }, barrer: { hechas: [] } },
    },
  ],
  [
    20,
    { fin: { posiciones: [{ cents: 900 }, { auto: true, cents: 5 }, { lotes: [], divisa: 'USD' }] } },
    {
      fin: {
        posiciones: [
          {
            lotes: [{ iso: null, unidades: 1, precioCents: 900, comisionCents: 0 }],
            ventas: [],
            divisa: 'EUR',
          },
          { auto: true, cents: 5 },
          { lotes: [], divisa: 'USD' },
        ],
      },
    },
  ],
  [25, { hogar: { miembros: [1, 2, 3] } }, { perfil: { comensales: 3 } }],
  [25, { hogar: { miembros: Array(10).fill(1) } }, { perfil: { comensales: 8 } }],
  [25, { perfil: { comensales: 2 }, hogar: { miembros: [1, 2, 3] } }, { perfil: { comensales: 2 } }],
  [28, { asistente: { clave: 'secreta', menu: false } }, { asistente: { menu: false } }, 'asistente.clave'],
  [
    29,
    {
      plan: {
        a: { extra: { r: 'x' } },
        b: { extra: { r: 'x' }, merienda: { r: 'y', congelar: true }, cena: { congelar: 2 } },
      },
      tipo: [{ d: 1 }, { d: 6, bloques: [{ tipo: 'cocina' }] }],
    },
    {
      plan: { a: { merienda: { r: 'x' } }, b: { merienda: { r: 'y' }, cena: { congelar: 2 } } },
      sesion: { visto: '', dia: 6 },
    },
    'plan.a.extra',
  ],
  [31, { deporte: { carrera: { plan: 'x' } }, ...modulos({}) }, modulos({ deporte: true })],
  [31, { deporte: { gim: {} }, ...modulos({ deporte: false }) }, modulos({ deporte: false })],
  [
    32,
    {
      fin: {
        movimientos: [{ provisional: true, deCaptura: true, sub: 'otros' }, { provisional: true }, null],
      },
    },
    { fin: { movimientos: [{ sinCat: true }, { provisional: true }, null], caducidadCapturas: 45 } },
  ],
  [
    35,
    { fin: { movimientos: [{ delBanco: true }, { deCaptura: true }, {}, { origen: 'ticket' }] } },
    { fin: { movimientos: ['banco', 'captura', 'mano', 'ticket'].map(origen => ({ origen })) } },
  ],
  [
    38,
    { salud: { on: true, aviso: null }, ...modulos({}, { compra: { fresco: null } }) },
    {
      salud: { on: true, aviso: null, horasSueno: 8 },
      pesoManual: null,
      perfil: { compra: { fresco: 'no' } },
    },
  ],
  [
    39,
    {
      fin: {
        cuentas: [{ id: 'ya' }],
        bancos: [
          {
            nombre: 'Banco',
            cuentas: [{ id: '1', nombre: 'Nómina', iban: 'ES', tipo: '' }, { id: 'ya' }, {}],
          },
          { cuentas: [{ id: '1' }, { id: '2' }] },
        ],
        posiciones: [{ auto: true }, { auto: false }],
      },
    },
    {
      fin: {
        cuentas: [
          { id: 'ya' },
          { id: '1', nombre: 'Banco · Nómina', iban: 'ES' },
          { id: '2', nombre: 'Cuenta' },
        ],
        posiciones: [{ aMano: true }, { auto: false }],
      },
    },
    'fin.bancos',
  ],
  [
    40,
    {
      fin: {
        posiciones: [
          { unidades: 9, lotes: [{ iso: null, unidades: 1, precioCents: 900 }] },
          { unidades: 3, lotes: [{ iso: null, unidades: 1, precioCents: 1000 }], ventas: [] },
          { unidades: 9, lotes: [{ iso: hoy, unidades: 1, precioCents: 900 }] },
          { unidades: 9, lotes: [{ iso: null, unidades: 1, precioCents: 900 }], ventas: [{}] },
          { unidades: 1, lotes: [{ iso: null, unidades: 1, precioCents: 900 }] },
        ],
      },
    },
    {
      fin: {
        posiciones: [
          [9, 100],
          [3, 333],
          [1, 900],
          [1, 900],
          [1, 900],
        ].map(([unidades, precioCents]) => ({ lotes: [{ unidades, precioCents }] })),
      },
    },
  ],
  [
    47,
    modulos({}, { compra: { dia: 7, proxima: '2026-1-5' } }),
    { perfil: { compra: { dia: 'lista', proxima: '' } } },
  ],
  [
    47,
    modulos({}, { compra: { dia: 3, proxima: '2020-01-05' } }),
    { perfil: { compra: { dia: 3, proxima: '2020-01-05' } } },
  ],
])('step %i, case %#', (v, antes, despues, retirada = 'nada') => {
  const S = paso(v, structuredClone(antes));
  expect(S).toMatchObject(despues);
  expect(S).not.toHaveProperty(retirada);
});
