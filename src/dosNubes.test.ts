// Ana's phone and computer have two ways to hear of each other: the home that she shares with Luis, and her own copy.

import { beforeEach, expect, test, vi } from 'vitest';
import { CONFIG_NUBE, NubeFalsa } from '../pruebas/nubeFalsa';
import { PuenteFalso } from '../pruebas/puenteFalso';
import { documentosDe } from './areas/cuenta/firestore';
import { ponHogar } from './areas/cuenta/mudanza';
import { pasarPorHogar } from './areas/cuenta/pasada/hogar';
import { usarConfig } from './areas/cuenta/sesion';
import { contexto } from './areas/sincro/cliente/contexto';
import { sincronizar } from './areas/sincro/cliente/pasada';
import { acomodar } from './areas/sincro/llegada';
import { D, ponerS } from './cascara';
import { type Documento, documentoDe, S_VACIO } from './estado';
import { claveNueva } from './nucleo/nube/cifrado';
import type { LineaCompra } from './nucleo/tipos/compra';

const CLAVE = claveNueva();
const CASA = { codigo: 'CASA22', nombre: 'Casa', miembros: 1 };
const nube = new NubeFalsa();
const puente = new PuenteFalso();
let reloj = Date.UTC(2026, 9, 5);
const ahora = () => new Date((reloj += 1000)).toISOString();

function aparato(uid: string, hogar: typeof CASA | null = CASA) {
  const yo = { S: { ...S_VACIO(), cuenta: { uid, email: '', nombre: uid, foto: '', hogar } } as Documento };
  if (hogar)
    yo.S.hogar = {
      de: uid,
      codigo: 'CASA22',
      dentro: true,
      dominios: { compra: true },
      miembros: [],
      visto: '',
    };
  const bases = new Map<string, unknown>();
  const fundir = (une: (S: Documento) => Documento) => {
    yo.S = documentoDe(structuredClone(une(yo.S)));
    return true;
  };
  const ctx = contexto({
    puente: 'http://puente',
    uid,
    token: async () => uid,
    version: 49,
    ahora,
    pide: puente.pide,
    estado: () => yo.S,
    fundir,
    acomodar,
    llavero: { leer: () => CLAVE, guardar: () => {}, olvidar: () => {} },
    almacen: {
      leer: async (_, clave) => bases.get(clave),
      guardar: async (_, clave, valor) => void bases.set(clave, structuredClone(valor)),
      borrar: async (_, clave) => void bases.delete(clave),
      claves: async () => [...bases.keys()],
    },
  });
  const porCasa = () =>
    pasarPorHogar({
      doc: () => yo.S,
      fundir,
      hoy: () => '2026-10-05',
      ahora,
      nube: documentosDe(async () => `de:${uid}`),
    });
  const porCopia = () => sincronizar(ctx);
  return Object.assign(yo, {
    porCasa,
    porCopia,
    pasa: async () => {
      await porCasa();
      await porCopia();
    },
  });
}
type Aparato = ReturnType<typeof aparato>;

const linea = (p: string, hecho = false): LineaCompra => ({ p, nombre: p, cant: 1, u: 'ud', hecho });
const lista = ({ S }: Aparato) => S.compra.map(({ p }) => p).join(' ');
const pasan = async (...todos: Aparato[]) => {
  for (const uno of [...todos, ...todos]) await uno.pasa();
};

beforeEach(() => {
  D.iProd = new Map();
  usarConfig(CONFIG_NUBE);
  vi.stubGlobal('fetch', nube.fetch);
  nube.documentos.clear();
  nube.pon('hogares/CASA22', { nombre: 'Casa' });
  nube.pon('hogares/NIDO44/miembros/eva', {});
  for (const uid of ['ana', 'luis', 'eva', 'sol', 'bea', 'mar', 'zoe', 'iris']) {
    nube.pon(`hogares/CASA22/miembros/${uid}`, { nombre: uid });
    puente.cuenta(uid).llaves = { etag: 'llaves', bytes: new TextEncoder().encode('{}') };
  }
});

test('what the home carries goes through the home alone, and a new device moves in with what it holds', async () => {
  const [movil, ordenador, luis] = [aparato('ana'), aparato('ana'), aparato('luis')];
  movil.S.compra = [linea('leche'), linea('pan')];
  await pasan(movil, ordenador, luis);
  expect(lista(ordenador)).toBe('leche pan');

  // The computer sleeps through the tick, which the copy tells, and the end of the shop, which the home tells.
  movil.S.compra = [linea('leche', true), linea('pan')];
  await movil.pasa();
  movil.S.compra = [linea('pan')];
  await movil.porCasa();
  await ordenador.porCopia();
  await pasan(ordenador, movil, luis);
  expect([movil, ordenador, luis].map(lista)).toEqual(['pan', 'pan', 'pan']);
  const [enviados, escritos] = [puente.pedidos.length, nube.escrituras().length];
  await pasan(movil, ordenador, luis);
  expect(puente.pedidos.slice(enviados).filter(pedido => pedido.startsWith('PUT'))).toEqual([]);
  expect(nube.escrituras()).toHaveLength(escritos);

  luis.S.compra = [linea('ajo')];
  await luis.porCasa();
  const nuevo = aparato('ana', null);
  nuevo.S.compra = [linea('sal')];
  await nuevo.porCopia();
  expect(nuevo.S.cuenta?.hogar?.codigo).toBe('CASA22');
  await pasan(nuevo, movil, ordenador, luis);
  expect([nuevo, movil, ordenador, luis].map(uno => lista(uno).split(' ').sort())).toEqual(
    Array(4).fill(['ajo', 'sal']),
  );
});

test('what one will give for a birthday is known on the computer, also once one has left the home', async () => {
  const [movil, ordenador] = [aparato('iris'), aparato('iris')];
  for (const { S } of [movil, ordenador]) S.hogar.dominios = { cuidados: true };
  const apunta = (id: string) =>
    movil.S.cumples.personas.push({
      id,
      nombre: id,
      dia: 3,
      mes: 4,
      anio: null,
      regalo: 'Un libro',
      notas: '',
    });
  await pasan(movil, ordenador);
  apunta('eva');
  await movil.pasa();
  // Somebody was at the computer after that.
  ordenador.S.cuenta!.tocado = ahora();
  await pasan(ordenador, movil);

  // The copy alone comes every five minutes, before the home has told of whom it is.
  apunta('luz');
  await movil.pasa();
  await ordenador.porCopia();
  await pasan(ordenador, movil);

  apunta('sol');
  await movil.pasa();
  ponerS(movil.S);
  ponHogar(null);
  for (const uno of [movil, ordenador, movil]) await uno.porCopia();
  for (const { S } of [movil, ordenador])
    expect(S.cumples.personas.map(({ regalo }) => regalo)).toEqual(Array(3).fill('Un libro'));
});

test('a car that one gives to the home on one device is as one has left it on the other', async () => {
  const [movil, ordenador] = [aparato('ana'), aparato('ana')];
  for (const { S } of [movil, ordenador]) S.hogar.dominios = { vehiculos: true };
  const coche = (id: string, compartido: boolean, ...hitos: string[]) =>
    ({ id, nombre: id, compartido, hitos: hitos.map(hito => ({ id: hito })), proximos: [] }) as never;
  movil.S.vehiculos = ['polo', 'ibiza'].map(id => coche(id, false, 'itv', 'error'));
  await pasan(movil, ordenador);
  movil.S.vehiculos = [coche('polo', true, 'itv', 'error'), coche('ibiza', false, 'itv', 'aceite')];
  ordenador.S.vehiculos = [coche('polo', false, 'itv', 'aceite'), coche('ibiza', true, 'itv', 'error')];
  await pasan(movil, ordenador, movil);
  for (const { S } of [movil, ordenador])
    expect(S.vehiculos).toEqual(['polo', 'ibiza'].map(id => coche(id, true, 'itv', 'aceite')));
});

test('what the phone has noted without a network is not lost when one enters a home on the computer', async () => {
  const [movil, ordenador] = [aparato('eva', null), aparato('eva', null)];
  movil.S.compra = [linea('pan')];
  await pasan(movil, ordenador);
  movil.S.compra.push(linea('leche'));
  ponerS(ordenador.S);
  ponHogar({ ...CASA, codigo: 'NIDO44' });
  ordenador.S.hogar.dominios = { compra: true };
  await pasan(ordenador, movil, ordenador);
  expect([movil, ordenador].map(lista)).toEqual(['pan leche', 'pan leche']);
});

test('nor when the phone hears of the move before all that the computer sends has gone up', async () => {
  const [movil, ordenador] = [aparato('bea', null), aparato('bea', null)];
  movil.S.compra = [linea('ajo')];
  await pasan(movil, ordenador);
  movil.S.compra.push(linea('sal'));
  ponerS(ordenador.S);
  ponHogar(CASA);
  ordenador.S.hogar.dominios = { compra: true };
  puente.percance = ({ ruta }) => (ruta === 'estado/compra' ? 'muerto' : undefined);
  await expect(ordenador.pasa()).rejects.toThrow('No hay conexión');
  puente.percance = () => undefined;
  await pasan(movil, ordenador);
  expect([movil, ordenador].map(lista)).toEqual(['ajo sal', 'ajo sal']);
});

test('who has left a home on both devices lives where they have gone since on one of them', async () => {
  const [movil, ordenador] = [aparato('mar'), aparato('mar')];
  await pasan(movil, ordenador);
  nube.pon('hogares/OTRA33/miembros/mar', {});
  for (const { S } of [movil, ordenador]) {
    ponerS(S);
    ponHogar(null);
  }
  await ordenador.pasa();
  ponerS(ordenador.S);
  ponHogar({ ...CASA, codigo: 'OTRA33' });
  await pasan(ordenador, movil);
  expect([movil, ordenador].map(({ S }) => S.cuenta?.hogar?.codigo)).toEqual(['OTRA33', 'OTRA33']);
});

test('who leaves a home on the phone loses nothing that the computer had left to it, and finds nothing removed again', async () => {
  const [movil, ordenador] = [aparato('zoe'), aparato('zoe')];
  movil.S.compra = [linea('ajo')];
  await pasan(movil, ordenador);
  movil.S.compra.push(linea('sal'));
  await movil.porCopia();
  await ordenador.pasa();
  await movil.pasa();
  // The computer sleeps through this.
  movil.S.compra = [linea('sal')];
  await movil.pasa();
  ponerS(movil.S);
  ponHogar(null);
  for (const uno of [movil, ordenador, movil]) await uno.porCopia();
  expect([movil, ordenador].map(lista)).toEqual(['sal', 'sal']);
});

test('what one notes while moving out on the phone and in again on the computer is not lost', async () => {
  const [movil, ordenador] = [aparato('sol'), aparato('sol')];
  for (const { S } of [movil, ordenador]) S.hogar.dominios = { compra: true, bote: true };
  const muda = ({ S }: Aparato, hogar: typeof CASA | null) => {
    ponerS(S);
    ponHogar(hogar);
  };
  /** The phone hears what the computer notes before the home does. */
  const seVaTrasOir = async (nuevo: string) => {
    ordenador.S.compra.push(linea(nuevo));
    await ordenador.porCopia();
    await movil.pasa();
    muda(movil, null);
  };
  await pasan(movil, ordenador);
  await seVaTrasOir('leche');
  movil.S.compra.push(linea('pan'));
  for (const uno of [movil, ordenador]) await uno.porCopia();
  expect(lista(ordenador)).toBe('pan leche');

  muda(ordenador, CASA);
  await ordenador.pasa();
  movil.S.bote = {
    apuntes: [{ id: 'luz', iso: '2026-10-05', cents: 900, quien: 'sol', entre: [] } as never],
  };
  await pasan(movil, ordenador);
  for (const { S } of [movil, ordenador]) expect(S.bote.apuntes).toMatchObject([{ id: 'luz' }]);

  await seVaTrasOir('sal');
  for (const uno of [movil, ordenador]) await uno.pasa();
  muda(ordenador, CASA);
  ordenador.S.compra.push(linea('ajo'));
  await pasan(ordenador, movil);
  expect([movil, ordenador].map(lista)).toEqual(Array(2).fill('pan leche ajo sal'));
});

test('an expense that one of two devices has heard of comes neither back into its home nor into the next', async () => {
  const [movil, ordenador, luis] = [aparato('ana'), aparato('ana'), aparato('luis')];
  const todos = [movil, ordenador, luis];
  const BOTE = { bote: true };
  for (const { S } of todos) S.hogar.dominios = BOTE;
  const muda = (codigo?: string) => {
    ponerS(movil.S);
    ponHogar(codigo ? { ...CASA, codigo } : null);
  };
  /** Of Ana's devices only the computer hears of it before she moves. */
  const gasta = async (id: string) => {
    luis.S.bote = { apuntes: [{ id, iso: '2026-10-05', cents: 900, quien: 'luis', entre: [] } as never] };
    for (const uno of [luis, ordenador]) await uno.pasa();
  };
  await pasan(...todos);

  await gasta('uno');
  muda();
  await pasan(movil, ordenador);
  luis.S.bote = { apuntes: [] };
  await luis.pasa();
  muda('CASA22');
  await pasan(...todos);
  expect(todos.map(({ S }) => S.bote.apuntes)).toEqual([[], [], []]);

  await gasta('dos');
  muda();
  nube.pon('hogares/OTRA33/miembros/ana', {});
  nube.pon('hogares/OTRA33', {});
  muda('OTRA33');
  await movil.pasa();
  movil.S.hogar.dominios = BOTE;
  await pasan(movil, ordenador);
  expect([movil, ordenador].map(({ S }) => S.bote.apuntes)).toEqual([[], []]);
});
