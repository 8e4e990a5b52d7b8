import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import type { Documento } from '../src/estado';
import { type App, levanta, lista } from './app';
import { NubeFalsa } from './nubeFalsa';
import { CONOCIDA, estado, guardada, toast } from './pagina';

let app: App;
beforeAll(async () => {
  app = await levanta();
});
afterAll(() => app.cierra());

/** The app over a cloud. With a `uid`, that person is signed in. */
async function abre(nube: NubeFalsa, doc: object = {}, uid = '') {
  const sesion = { refresh: `sigue:${uid}`, uid };
  if (uid) nube.personas[uid] = { nombre: uid };
  const { page } = await app.abre({
    serviceWorkers: 'block',
    guardado: {
      ...guardada({ ...CONOCIDA, ...doc }),
      ...(uid && { 'olva-sesion-web': JSON.stringify(sesion) }),
    },
    antes: page => nube.enPagina(page),
  });
  await lista(page);
  return page;
}

/** What two seconds without a change, a start or a return do. */
const pasa = (page: Page) => page.evaluate(() => (__olva.pasar as () => Promise<void>)());
/** A change that is saved, and goes up if there is a network. */
async function cambia(page: Page, hace: (S: Documento, dato: string) => unknown, dato = '') {
  await page.evaluate(`(${hace})(__olva.estado(), ${JSON.stringify(dato)}); __olva.guardar()`);
  await pasa(page);
}
async function reinicia(page: Page) {
  await page.reload();
  await lista(page);
  await pasa(page);
}

test('what one changes at home and what the other changes on the way without network both stay', async () => {
  const nube = new NubeFalsa();
  nube.pon('hogares/CASA22', { nombre: 'La guarida' });
  for (const uid of ['ana', 'luis']) nube.pon(`hogares/CASA22/miembros/${uid}`, { nombre: uid });
  const dominios = { tareas: true, compra: true, menu: true, cuidados: true, bote: true, vehiculos: true };
  const miembro = (uid: string) => ({
    cuenta: { uid, email: '', nombre: uid, foto: '', hogar: { codigo: 'CASA22', nombre: '', miembros: 2 } },
    hogar: { dominios, miembros: [], visto: '' },
  });
  const linea = (p: string) => ({ p, nombre: p, cant: 1, u: 'ud', hecho: false, pasillo: 'otros' });
  const ana = await abre(nube, { ...miembro('ana'), compra: [linea('pan'), linea('leche')] }, 'ana');
  await pasa(ana);
  const luis = await abre(nube, miembro('luis'), 'luis');
  await pasa(luis);
  const martes =
    Object.keys((await estado(luis)).plan)
      .sort()
      .at(-1) ?? '';
  expect((await estado(luis)).compra.map(({ p }) => p)).toEqual(['pan', 'leche']);

  nube.red = ({ quien }) => (quien === 'luis' ? 'muerta' : 'bien');
  await cambia(luis, S => {
    S.compra = S.compra.filter(({ p }) => p !== 'pan');
    S.asignaciones.bano = 'ana';
  });
  await cambia(
    ana,
    ({ plan }, dia) => {
      plan[dia]!.cena = { r: 'pizza-de-verduras-y-mozzarella', fijo: true };
    },
    martes,
  );
  nube.red = () => 'bien';
  for (const page of [luis, ana]) await reinicia(page);
  for (const page of [ana, luis]) {
    const { plan, compra, asignaciones, hogar } = await estado(page);
    expect(plan[martes]?.cena?.r).toBe('pizza-de-verduras-y-mozzarella');
    expect(compra.map(({ p }) => p)).toEqual(['leche']);
    expect(asignaciones.bano).toBe('ana');
    expect(hogar.miembros).toHaveLength(2);
  }
  const escrituras = nube.escrituras().length;
  for (const page of [luis, ana]) await reinicia(page);
  expect(nube.escrituras().slice(escrituras)).toEqual([]);
});

test('what the home brings is shown even while nothing can go up', async () => {
  const nube = new NubeFalsa();
  nube.pon('hogares/CASA22', { nombre: 'La guarida' });
  for (const uid of ['ana', 'luis']) nube.pon(`hogares/CASA22/miembros/${uid}`, { nombre: uid });
  const miembro = (uid: string) => ({
    cuenta: { uid, email: '', nombre: uid, foto: '', hogar: { codigo: 'CASA22', nombre: '', miembros: 2 } },
    hogar: { dominios: { cuidados: true, compra: true }, miembros: [], visto: '' },
  });
  const eva = { id: 'c1', nombre: 'Eva', dia: 3, mes: 4, anio: null, regalo: '', notas: '' };
  await pasa(await abre(nube, { ...miembro('ana'), cumples: { personas: [eva] } }, 'ana'));
  nube.red = ({ metodo, quien }) => (metodo === 'PATCH' && quien === 'luis' ? 'muerta' : 'bien');
  const pan = { p: 'pan', nombre: 'Pan', cant: 1, u: 'ud', hecho: false, pasillo: 'otros' };
  const luis = await abre(nube, { ...miembro('luis'), compra: [pan] }, 'luis');
  await pasa(luis);
  const { cumples, perfil } = await estado(luis);
  expect(cumples.personas).toMatchObject([{ nombre: 'Eva' }]);
  expect(perfil.modulos.cumples).toBe(true);
});

const enAjustes = (page: Page) =>
  page.evaluate(() => (__olva.abrirPantalla as (id: string) => void)('ajustes'));
const pulsa = (page: Page, accion: string) => page.click(`#ajustes [data-accion="${accion}"]`);

test('a new browser on a slow network gets the allergy back, and takes nothing from the cloud', async () => {
  const nube = new NubeFalsa();
  nube.entra = 'ana';
  nube.pon('usuarios/ana', { perfil: { alergias: ['gluten'], comensales: 3 }, tema: 'oscuro' });
  // Longer than changes wait before they go up.
  nube.red = () => new Promise(ya => setTimeout(() => ya('bien'), 2500));
  const page = await abre(nube);
  await enAjustes(page);
  await pulsa(page, 'entrar-google');
  await toast(page, 'Hola, ana');
  await pasa(page);
  const { perfil, tema } = await estado(page);
  expect([perfil.alergias, perfil.comensales, tema]).toEqual([['gluten'], 3, 'oscuro']);
  expect(nube.lee('usuarios/ana')).toMatchObject({ perfil: { alergias: ['gluten'] }, tema: 'oscuro' });
});

test('who comes back finds the home, who is somebody else is asked, and who goes takes the cloud along', async () => {
  const nube = new NubeFalsa();
  nube.entra = 'ana';
  nube.pon('hogares/CASA22', { nombre: 'La guarida' });
  nube.pon('hogares/CASA22/miembros/ana', { nombre: 'ana' });
  const casa = { codigo: 'CASA22', nombre: 'La guarida', miembros: 1 };
  const deAna = {
    cuenta: { uid: 'ana', email: 'ana@x.es', nombre: 'ana', foto: '', hogar: casa },
    hogar: { de: 'ana', codigo: 'CASA22', dentro: true, dominios: {}, miembros: [], visto: '' },
  };
  const page = await abre(nube, deAna, 'ana');
  await enAjustes(page);
  await pulsa(page, 'salir-google');
  await toast(page, 'Sesión cerrada; tus datos siguen en el móvil');
  expect((await estado(page)).cuenta).toBeNull();

  nube.entra = 'luis';
  await pulsa(page, 'entrar-google');
  await page.waitForSelector('#hoja >> text=Lo que hay aquí es de otra cuenta');
  await page.click('#hoja [data-accion="entrar-no"]');
  await pasa(page);
  expect((await estado(page)).cuenta).toBeNull();
  expect(nube.pedidos.filter(({ quien }) => quien === 'luis')).toEqual([]);

  nube.entra = 'ana';
  await pulsa(page, 'entrar-google');
  await toast(page, 'Hola, ana');
  expect(await page.textContent('#aj-cuenta')).toContain('La guarida1 persona · código CASA22');

  // A session that the cloud no longer takes is told, and mended in one tap.
  nube.caducados.add('ana');
  await page.reload();
  await lista(page);
  await enAjustes(page);
  await page.waitForSelector('#aj-cuenta >> text=La sesión ha caducado');
  nube.entra = 'luis';
  await pulsa(page, 'entrar-google');
  await page.waitForSelector('#hoja >> text=Lo que hay aquí es de otra cuenta');
  // Nothing of hers is asked for in his name, whatever he answers.
  await pasa(page);
  expect(nube.pedidos.filter(({ quien }) => quien === 'luis')).toEqual([]);
  await page.click('#hoja [data-accion="entrar-no"]');
  nube.entra = 'ana';
  await pulsa(page, 'entrar-google');
  await toast(page, 'Hola, ana');
  expect((await estado(page)).cuenta?.hogar).toMatchObject(casa);

  await pulsa(page, 'borrar-cuenta');
  await page.fill('#borrar-palabra', 'BORRA');
  await page.click('#hoja [data-accion="borrar-cuenta-ok"]');
  await toast(page, 'Escribe BORRAR para confirmarlo');
  await page.fill('#borrar-palabra', ' borrar ');
  nube.red = ({ metodo, ruta }) => (metodo === 'DELETE' && ruta === 'usuarios/ana' ? 'muerta' : 'bien');
  await page.click('#hoja [data-accion="borrar-cuenta-ok"]');
  await toast(page, 'No he podido borrar las preferencias: vuelve a entrar y repítelo');
  // Only as the same person can one delete what is left.
  expect(nube.personas.ana).toBeDefined();
  nube.red = () => 'bien';
  await pulsa(page, 'entrar-google');
  await toast(page, 'Hola, ana');
  const ordenador = await abre(nube, deAna, 'ana');
  await pulsa(page, 'borrar-cuenta');
  await page.fill('#borrar-palabra', 'borrar');
  await page.dblclick('#hoja [data-accion="borrar-cuenta-ok"]');
  await toast(page, 'Cuenta borrada. Lo de este dispositivo sigue aquí');
  await pasa(page);
  expect([...nube.documentos.keys()]).toEqual(['hogares/CASA22']);
  expect(nube.personas.ana).toBeUndefined();

  // On her other devices she is nobody else when she begins anew.
  await ordenador.reload();
  await lista(ordenador);
  await enAjustes(ordenador);
  await ordenador.waitForSelector('#aj-cuenta >> text=La sesión ha caducado');
  await pulsa(ordenador, 'entrar-google');
  await toast(ordenador, 'Hola, ana');
});
