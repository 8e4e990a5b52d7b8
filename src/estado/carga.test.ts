import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { hoyISO, sumaDias } from '../nucleo/fechas';
import { registro } from '../nucleo/registro';
import { type AlmacenFalso, ponAlmacenFalso } from '../plataforma/almacenFalso';
import { loDeOtraLejos } from './almacen';
import { cambiosDe } from './cambios';
import { abrirEstado, cargarEstado, documentoDe, guardarEstado } from './carga';
import { type Documento, S_VACIO } from './documento';
import { pareceSano } from './forma';
import { deOtraPestana } from './pestanas';

let almacen: AlmacenFalso;
beforeEach(() => {
  almacen = ponAlmacenFalso();
  vi.spyOn(console, 'error').mockImplementation(() => {});
});
afterEach(() => vi.restoreAllMocks());

const lugares = () => registro().map(i => i.donde);

test('nothing, an empty object and null give a fresh document, without a word in the log', () => {
  for (const texto of ['', '{}', 'null']) {
    almacen.setItem('olva-v1', texto);
    expect(cargarEstado()).toEqual(S_VACIO());
  }
  expect(registro()).toEqual([]);
});

test('stored keys replace their defaults whole, known or not', () => {
  const perfil = { genero: 'mujer', comensales: 2, modulos: {} };
  almacen.setItem('olva-v1', JSON.stringify({ v: 49, perfil, deMañana: [1] }));
  const S = cargarEstado();
  expect(S.perfil).toEqual(perfil);
  expect(S).toMatchObject({ deMañana: [1], tema: 'sistema' });
  // Everything that plans, cooks or shops reads the profile.
  expect(documentoDe({ v: 49, perfil: null }).perfil).toEqual(S_VACIO().perfil);
});

test('a document without version is of the first schema only when it has no profile either', () => {
  expect(documentoDe({ despensa: { arroz: true } }).despensa).toEqual({ arroz: { n: 1, desde: hoyISO() } });
  expect(documentoDe({ perfil: {}, despensa: {} }).perfil.modulos).toBeUndefined();
});

test('what is of another kind than the app walks counts as missing, and what is judged on saving is left', () => {
  const linea = { id: 'c', r: 'arroz', raciones: 2, desde: '2026-03-01', de: '2026-03-01' };
  const doc = documentoDe({
    v: 49,
    perfil: {
      alergias: 5,
      huecos: ['cena', null],
      tupper: { comida: true },
      comensales: 3,
      modulos: {},
      nacimiento: '1985-03-02',
    },
    plan: { a: null, b: { cena: { r: 'arroz' }, comida: 5, merienda: null } },
    congelador: [null, linea],
    recetas: [{ id: 'mia', momento: null }],
    tareas: { toallas: { ultima: 'ayer' } },
    frec: { lavadora: 4, toallas: 'a veces' },
    fuera: [{ desde: 'ayer', hasta: '2026-03-04' }],
    ciclo: { reglas: ['', '20266-03-01', '2026-03-01'] },
    botiquin: { tratamientos: [{ id: 'a', momentos: null }, { id: 'b' }] },
    salud: { datos: { ejercicio: [null] } },
    papeles: { contratos: [null, { id: 'luz' }], garantias: null },
    vehiculos: [{ id: 'leon' }],
    plantas: [{ id: 'ficus', riegos: null }],
    mascotas: [{ id: 'toby', tareas: ['paseo', null] }],
    armario: { prendas: [{ id: 'polo' }] },
    suministros: { contadores: [{ tipo: 'luz' }] },
    cumples: { avisoDias: 7 },
    fin: { posiciones: [{ lotes: {}, ventas: [null, { unidades: 2 }] }] },
    gustos: null,
    noRepongo: null,
    semana: 5,
    tipo: {},
    compra: {},
    despensa: null,
  });
  expect(doc).toMatchObject({
    perfil: { alergias: [], huecos: ['cena'], tupper: {}, comensales: 3, nacimiento: '1985' },
    plan: { b: { cena: { r: 'arroz' }, merienda: null } },
    congelador: [linea],
    recetas: [{ id: 'mia', equipo: [], momento: [], ingredientes: [], nutricion: { kcal: 0 } }],
    tareas: { toallas: { ultima: '' } },
    frec: { lavadora: 4 },
    fuera: [{ desde: '', hasta: '2026-03-04' }],
    ciclo: { reglas: ['2026-03-01'] },
    botiquin: { tratamientos: [{ momentos: [] }, { momentos: [] }] },
    salud: { datos: { ejercicio: [] } },
    papeles: { contratos: [{ id: 'luz' }], garantias: [] },
    vehiculos: [{ id: 'leon', hitos: [], proximos: [] }],
    plantas: [{ id: 'ficus', riegos: [], abonos: [] }],
    mascotas: [{ id: 'toby', tareas: ['paseo'], sanidad: [], peso: [] }],
    armario: { prendas: [{ id: 'polo', usos: [] }] },
    suministros: { contadores: [{ tipo: 'luz', lecturas: [] }] },
    cumples: { avisoDias: 7, personas: [] },
    fin: { posiciones: [{ lotes: [], ventas: [{ unidades: 2 }] }] },
    gustos: {},
    noRepongo: [],
    semana: '',
    tipo: null,
    compra: {},
    despensa: {},
  });
  expect(doc.plan).not.toHaveProperty('a');
});

test('a key __proto__ does not reach the prototype', () => {
  const S = documentoDe(JSON.parse('{"v":49,"__proto__":{"presentado":true}}'));
  expect(S.presentado).toBeUndefined();
});

test.each([
  ['cut short', '{"despensa":{"arr'],
  ['with a list that is none', '{"v":49,"perfil":{},"compra":{"a":1}}'],
])('a document %s stops the start, and is kept aside until its room is needed', (_, danado) => {
  almacen.setItem('olva-v1', danado);
  for (const _vez of [1, 2]) expect(() => cargarEstado()).toThrow('está dañado');
  expect(almacen.getItem('olva-v1')).toBe(danado);
  const S = S_VACIO();
  expect(guardarEstado(S)).toBe(true);
  expect(almacen.getItem('olva-v1-ilegible')).toBe(danado);

  almacen.tope = almacen.ocupado() + 20 - danado.length;
  S.vistoCambios = '1.0.0 de prueba';
  expect(guardarEstado(S)).toBe(true);
  expect(almacen.getItem('olva-v1-ilegible')).toBeNull();
});

test('an unreadable document that fills half the storage is kept all the same', () => {
  const roto = `{"diario":"${'a'.repeat(20_000)}`;
  almacen.setItem('olva-v1', roto);
  almacen.tope = 30_000;
  expect(() => cargarEstado()).toThrow();
  guardarEstado(S_VACIO());
  expect(almacen.getItem('olva-v1-ilegible')).toBe(roto);
});

test('a start that reads a sound text after a damaged one does not set the sound one aside', async () => {
  almacen.setItem('olva-v1', '{"despensa":');
  await expect(abrirEstado()).rejects.toThrow('dañado');
  almacen.setItem('olva-v1', JSON.stringify({ ...S_VACIO(), tema: 'oscuro' }));
  const S = await abrirEstado();
  expect(S.tema).toBe('oscuro');
  S.tema = 'claro';
  expect(guardarEstado(S)).toBe(true);
  expect(almacen.getItem('olva-v1-ilegible')).toBeNull();
});

test('what does not fit leaves the last good text in place', () => {
  const S = { ...S_VACIO(), vistoMes: 'cabe' };
  guardarEstado(S);
  const antes = almacen.getItem('olva-v1');
  almacen.tope = antes!.length + 3000;
  S.vistoCambios = 'x'.repeat(4000);
  expect(guardarEstado(S)).toBe(false);
  expect(almacen.getItem('olva-v1')).toBe(antes);
  expect(lugares()).toEqual(['estado:guardar']);
});

test('a document that does not fit takes the room of the talk, then of the copies, the oldest first', () => {
  const S = S_VACIO();
  S.vistoMes = 'con copias';
  guardarEstado(S);
  const copias = ['a', 'b', 'c'].map(id => ({ id, cuando: '', datos: 'x'.repeat(2000) }));
  almacen.setItem('olva-copias', JSON.stringify(copias));
  almacen.setItem('olva-asistente-charla', 'x'.repeat(500));
  almacen.tope = almacen.ocupado() + 100;
  const quedan = () => JSON.parse(almacen.getItem('olva-copias') ?? '[]').map((c: { id: string }) => c.id);
  S.vistoCambios = 'x'.repeat(500);
  expect(guardarEstado(S)).toBe(true);
  expect([almacen.getItem('olva-asistente-charla'), quedan()]).toEqual([null, ['a', 'b', 'c']]);
  S.vistoCambios = 'x'.repeat(3500);
  expect(guardarEstado(S)).toBe(true);
  expect(quedan()).toEqual(['c']);
  S.vistoCambios = 'x'.repeat(30_000);
  expect(guardarEstado(S)).toBe(false);
  expect(quedan()).toEqual(['c']);
});

test.each([
  [true, {}],
  [true, { vehiculos: undefined, plantas: null, cafe: null }],
  [false, { vehiculos: {} }],
  [false, { cafe: { granos: [] } }],
  [false, { despensa: null }],
  [false, { tareas: undefined }],
  [false, { compra: {} }],
])('sound: %s with %j', (sano, cambio) => {
  expect(pareceSano({ ...S_VACIO(), ...cambio })).toBe(sano);
});

test('the demo lives for its day under a key of its own', async () => {
  vi.stubGlobal('location', { search: '?x=1&demo' });
  vi.resetModules();
  const demo = await import('.');
  vi.unstubAllGlobals();
  almacen.setItem('olva-v1', 'lo de verdad');

  const S = await demo.abrirEstado();
  expect(S).toMatchObject({ demoDe: hoyISO(), presentado: true, v: 49 });
  expect(await demo.abrirEstado()).toEqual(S);
  S.vistoCambios = 'hoy';
  demo.guardarEstado(S);
  expect((await demo.abrirEstado()).vistoCambios).toBe('hoy');
  S.demoDe = sumaDias(hoyISO(), -1);
  demo.guardarEstado(S);
  expect(await demo.abrirEstado()).toMatchObject({ demoDe: hoyISO(), vistoCambios: '' });
  expect(await demo.copiaDiaria(S)).toBe(false);
  expect(almacen.getItem('olva-v1')).toBe('lo de verdad');
});

test('what another tab tells of a home that fills the storage is known before the disk has it', async () => {
  const S = { ...S_VACIO(), vistoMes: 'antes' };
  guardarEstado(S);
  const vez = Number(/"_vez":"([\d.]+)/.exec(almacen.getItem('olva-v1')!)![1]);
  const [comun, suyo] = [S, { ...S, vistoMes: 'ahora' }].map(doc => JSON.stringify(doc)) as [string, string];
  const cambios = [{ sobre: vez, vez: vez + 1, partes: cambiosDe(comun, suyo) }];
  almacen.setItem('olva-v1-lejos', `${vez + 1} ${vez} ${JSON.stringify(cambios)}`);
  expect(await loDeOtraLejos()).toEqual({ texto: suyo, comun, aLaVez: false });
});

/* The last one: after it this module saves nothing any more. */
test('what another tab saved comes in, under what it did not know of', () => {
  const S = S_VACIO();
  S.noRepongo = ['arroz', 'pan'];
  guardarEstado(S);
  expect(deOtraPestana(S, false)).toBeNull();
  const vez = () => Number(/"_vez":"([\d.]+)/.exec(almacen.getItem('olva-v1') ?? '')?.[1]);
  const escribe = (texto: string, sobre: number) =>
    almacen.setItem('olva-v1', `${texto.slice(0, -1)},"_vez":"${vez() + 1} ${sobre}"}`);
  const comun = vez();
  const suyo = JSON.stringify({ ...S, noRepongo: ['pan', 'ajo'], tema: 'oscuro' });
  escribe(suyo, comun);
  S.noRepongo.push('sal');
  S.vistoMes = '2026-03';
  const juntos = { noRepongo: ['pan', 'ajo', 'sal'], tema: 'oscuro', vistoMes: '2026-03' };
  expect(deOtraPestana(S, true)).toMatchObject({ doc: juntos, conAlgoMas: true });

  // Both at once: the other one wrote over what both had, not over what was written here.
  guardarEstado({ ...S_VACIO(), ...juntos } as Documento);
  escribe(suyo, comun + 1);
  expect(deOtraPestana({ ...S_VACIO(), ...juntos } as Documento, false)).toMatchObject({ doc: juntos });
  expect(deOtraPestana(S, true)).toBeNull();

  // A third one, which had heard of neither: what came from the other stays too, and nothing is spent twice.
  const gastado = { ...S_VACIO(), ...juntos, gasto: { '2026-03': 5 } } as Documento;
  guardarEstado(gastado);
  const tercera = { noRepongo: ['arroz', 'pan'], vistoCambios: '1.0.0', gasto: { '2026-03': 3 } };
  escribe(JSON.stringify({ ...S_VACIO(), ...tercera }), comun);
  expect(deOtraPestana(gastado, false)).toMatchObject({
    doc: { ...juntos, vistoCambios: '1.0.0', gasto: { '2026-03': 5 } },
  });

  almacen.removeItem('olva-v1');
  expect(deOtraPestana(S, true)).toBe('borrado');
  expect(guardarEstado(S)).toBe(true);
  expect(almacen.getItem('olva-v1')).toBeNull();
});
