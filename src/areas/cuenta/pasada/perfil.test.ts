import { beforeEach, expect, it, vi } from 'vitest';
import { CONFIG_NUBE, NubeFalsa } from '../../../../pruebas/nubeFalsa';
import { Telefono } from '../../../../pruebas/telefono';
import { usarConfig } from '../sesion';

let nube: NubeFalsa;
let viejo: Telefono;
let nuevo: Telefono;
beforeEach(async () => {
  nube = new NubeFalsa();
  vi.stubGlobal('fetch', nube.fetch);
  usarConfig(CONFIG_NUBE);
  // Somebody else's home: nothing comes from there.
  nube.pon('hogares/CASA22', {});
  [viejo, nuevo] = [new Telefono('ana', nube), new Telefono('ana', nube)];
  viejo.S.perfil = { ...viejo.S.perfil, nubeSensible: true, alergias: ['gluten'] };
  viejo.S.diario = { '2026-10-01': { texto: 'ayer' } } as never;
  viejo.S.recetas = [{ id: 'sopa' }, { id: 'pan' }] as never;
  await viejo.pasa();
});
const suben = () => nube.escrituras().at(-1)?.campos;

it('gives a new phone back what is missing there, what is intimate once its switch has come', async () => {
  nuevo.S.diario = { '2026-10-05': { texto: 'hoy' } } as never;
  await nuevo.pasa();
  expect(nuevo.S.perfil).toMatchObject({ alergias: ['gluten'], nubeSensible: true });
  expect(Object.keys(nuevo.S.diario)).toHaveLength(1);
  expect(Object.keys(nube.lee<{ diario: object }>('usuarios/ana')!.diario)).toEqual(['2026-10-01']);
  await nuevo.pasa();
  expect(Object.keys(nuevo.S.diario)).toHaveLength(2);
  expect(suben()).toEqual(['diario', 'cuando']);
});

it('takes up what one changes or deletes, and nothing else', async () => {
  viejo.S.recetas.pop();
  await viejo.pasa();
  expect(viejo.S.recetas).toHaveLength(1);
  expect(suben()).toEqual(['recetas', 'cuando']);
  const antes = nube.escrituras().length;
  await viejo.pasa();
  // Deleted on another phone, it stays deleted.
  nube.documentos.delete('usuarios/ana');
  viejo.S.tema = 'oscuro';
  await viejo.pasa();
  expect(nube.escrituras()).toHaveLength(antes);
});

it('leaves the diary here where one has said so, whatever the other phone says', async () => {
  Object.assign(viejo.S.perfil, { nubeSensible: false });
  viejo.S.cuenta!.intimoAqui = true;
  await viejo.pasa();
  nube.pon('usuarios/ana', { perfil: { nubeSensible: true, comensales: 4 } });
  await viejo.pasa();
  expect(viejo.S.perfil.nubeSensible).toBe(false);
});

it('hears from the other phone that a car is the home’s, or no longer', async () => {
  const coche = (compartido: boolean, ...hitos: string[]) =>
    [{ id: 'polo', compartido, hitos: hitos.map(id => ({ id })) }] as never;
  viejo.S.vehiculos = coche(false);
  for (const uno of [viejo, nuevo]) await uno.pasa();
  viejo.S.vehiculos = coche(true);
  nuevo.S.vehiculos = coche(false, 'itv');
  for (const uno of [viejo, nuevo, viejo]) await uno.pasa();
  for (const { S } of [viejo, nuevo]) expect(S.vehiculos).toMatchObject(coche(true, 'itv'));
  viejo.S.vehiculos = coche(false, 'itv');
  for (const uno of [viejo, nuevo]) await uno.pasa();
  expect(nuevo.S.vehiculos).toMatchObject(coche(false, 'itv'));
});

it('leads a new phone to the home where one lives, and nobody back into one that they have left', async () => {
  const { hogar } = nuevo.S;
  nuevo.S.cuenta!.hogar = null;
  nuevo.S.hogar = { ...hogar, dominios: {}, codigo: 'OTRA22', dentro: false };
  for (const _ of [1, 2]) await nuevo.pasa();
  expect(nuevo.S.hogar).toMatchObject({ codigo: 'OTRA22', dentro: false });
  nuevo.S.hogar = { ...hogar, dominios: {} };
  delete nuevo.S.cuenta!.espejo;
  await viejo.pasa();
  await nuevo.pasa();
  expect(nuevo.S.hogar).toMatchObject({ codigo: 'CASA22', dentro: true, dominios: viejo.S.hogar.dominios });
});

it('takes the other phone out of the home that one has left, and into the next one', async () => {
  await nuevo.pasa();
  nube.pon('hogares/OTRA22/miembros/ana', {});
  for (const { S } of [viejo, nuevo]) S.hogar.codigo = 'CASA22';
  for (const codigo of ['', 'OTRA22']) {
    const hogar = codigo ? { codigo, nombre: '', miembros: 1 } : null;
    viejo.S.cuenta!.hogar = hogar;
    await viejo.pasa();
    await nuevo.pasa();
    expect(nuevo.S.hogar).toMatchObject({ codigo: codigo || 'CASA22', dentro: !!hogar });
    // The app goes there at once, and is closed before it has told anybody.
    nuevo.S.cuenta!.hogar = hogar;
  }
});

it('names no home to the others where it cannot know whether one still lives there', async () => {
  await nuevo.pasa();
  viejo.S.cuenta!.hogar = null;
  viejo.S.hogar = { ...viejo.S.hogar, codigo: 'CASA22', dentro: false };
  await viejo.pasa();
  nuevo.S.hogar.dominios = {};
  nube.red = ({ ruta }) => (ruta.startsWith('hogares') ? 'muerta' : 'bien');
  await nuevo.pasa();
  expect(nube.lee<{ casa: unknown }>('usuarios/ana')!.casa).toBeNull();
});

it('keeps room in the document for the rest, however many years of diary and sport there are', async () => {
  viejo.S.diario = { '2026-10-02': { texto: 'x'.repeat(840_000) } } as never;
  await viejo.pasa();
  viejo.S.deporte = { notas: 'x'.repeat(400_000) } as never;
  viejo.S.recetas = [{ id: 'x'.repeat(40_000) }] as never;
  await viejo.pasa();
  expect(nube.lee('usuarios/ana')).toMatchObject({
    recetas: [{}],
    diario: { '2026-10-02': {} },
    deporte: null,
  });
  const antes = nube.pedidos.length;
  await viejo.pasa();
  expect(nube.pedidos.slice(antes).filter(({ metodo }) => metodo === 'PATCH')).toEqual([]);

  // Nor do several short things keep everything else from going up.
  const unos = [{ id: 'x'.repeat(55_000) }];
  Object.assign(viejo.S, { tema: 'oscuro', cumples: { personas: unos }, armario: { prendas: unos } });
  Object.assign(viejo.S, { ocio: { titulos: unos }, plantas: unos });
  await viejo.pasa();
  expect(nube.lee('usuarios/ana')).toMatchObject({ tema: 'oscuro' });
});
