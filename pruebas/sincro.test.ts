import { readFileSync } from 'node:fs';
import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import type { Documento } from '../src/estado';
import { type App, levanta, lista } from './app';
import { conMovil } from './movil';
import { CONFIG_NUBE, NubeFalsa } from './nubeFalsa';
import { CONOCIDA, estado, guardada, toast } from './pagina';
import { PUENTE, PuenteFalso } from './puenteFalso';

let app: App;
beforeAll(async () => {
  app = await levanta();
});
afterAll(() => app.cierra());

const nube = new NubeFalsa();
const puente = new PuenteFalso();
nube.entra = 'ana';
nube.personas.ana = { nombre: 'Ana' };

async function enLaRed(page: Page) {
  await nube.enPagina(page);
  await puente.enPagina(page);
  await page.route('**/data/juntos-primero.json', async ruta => {
    const todos = await (await ruta.fetch()).json();
    await ruta.fulfill({ json: { ...todos, nube: { ...CONFIG_NUBE, puente: PUENTE } } });
  });
}
const FUERA = /^https:/;
const sinRed = (page: Page) => page.route(FUERA, ruta => ruta.abort());
const conRed = (page: Page) => page.unroute(FUERA);

const enAjustes = (page: Page) =>
  page.evaluate(() => (__olva.abrirPantalla as (id: string) => void)('ajustes'));
const pulsa = (page: Page, accion: string) => page.click(`#ajustes [data-accion="${accion}"]`);
/** A change that is saved. */
const cambia = (page: Page, hace: (S: Documento) => unknown) =>
  page.evaluate(`(${hace})(__olva.estado()); __olva.guardar(); __olva.invalidar('hoy', 'compra', 'comida')`);
async function sincroniza(page: Page) {
  await enAjustes(page);
  await pulsa(page, 'sincro-ahora');
  await toast(page, 'Al día');
}
async function activa(page: Page) {
  await enAjustes(page);
  await pulsa(page, 'sincro-activar');
  for (const campo of ['#si-frase', '#si-otra']) await page.fill(campo, 'mañana llueve');
  await page.click('[data-accion="sincro-activar-ok"]');
  const codigo = (await page.textContent('.codigo')) ?? '';
  await page.click('[data-accion="sincro-codigo-ok"]');
  return codigo;
}
const saldo = ({ fin }: Documento) => fin.movimientos.reduce((suma, { cents }) => suma + cents, 0);

const PDF = '%PDF-1.4 la nomina de marzo';
const hogar = {
  ...CONOCIDA,
  cuenta: { uid: 'ana', email: 'ana@x.es', nombre: 'Ana', foto: '', hogar: null },
  compra: [{ p: null, nombre: 'Leche', cant: 1, u: 'ud', hecho: false, pasillo: 'otros', manual: true }],
  tareas: { bano: { ultima: '2026-03-01', hechas: ['2026-03-01'] } },
  diario: { '2026-03-01': { texto: 'En la playa', fotos: ['playa.jpg'] } },
  fin: {
    movimientos: Array.from({ length: 4 * 365 }, (_, i) => ({
      id: `mv${i}`,
      fecha: new Date(Date.UTC(2022, 3, 1 + i)).toISOString().slice(0, 10),
      cents: (i % 30 ? -1 : 50) * (1000 + i),
      concepto: `Movimiento ${i}`,
      origen: 'extracto',
    })),
    documentos: [
      { id: 'doc1', tipo: 'nomina', nombre: 'marzo.pdf', ruta: 'fin-docs/marzo.pdf' },
      { id: 'perdido', tipo: 'nomina', nombre: 'abril.pdf', ruta: 'fin-docs/abril.pdf' },
    ],
  },
};

test('a home lives on phone and computer, and neither can empty the other', async () => {
  const { page: movil } = await app.abre({
    serviceWorkers: 'block',
    guardado: guardada(hogar),
    antes: async page => {
      await conMovil(page);
      await page.addInitScript(pdf => {
        movilFalso.responde('google', 'getIdToken', { token: 'de:ana' });
        movilFalso.ficheros.set('DATA/fin-docs/marzo.pdf', btoa(pdf));
        movilFalso.ficheros.set('DATA/diario/playa.jpg', btoa('una foto'));
      }, PDF);
      await enLaRed(page);
    },
  });
  await lista(movil);
  // The start has saved, and nobody has changed anything: a phone from the drawer must not count as the last to speak.
  expect((await estado(movil)).cuenta?.tocado).toBeUndefined();
  const codigo = await activa(movil);
  await sincroniza(movil);
  const nubeDe = puente.cuenta('ana');
  expect(nubeDe.ficheros.size).toBe(2);

  const { page: ordenador } = await app.abre({
    serviceWorkers: 'block',
    guardado: guardada(CONOCIDA),
    async antes(page) {
      await enLaRed(page);
      // Some show a PDF in a tab, and some download it.
      await page.addInitScript(() => Object.defineProperty(navigator, 'pdfViewerEnabled', { value: false }));
    },
  });
  await lista(ordenador);
  const recupera = async () => {
    await enAjustes(ordenador);
    await pulsa(ordenador, 'entrar-google');
    await pulsa(ordenador, 'sincro-recuperar');
    await ordenador.fill('#si-frase', codigo.toLowerCase());
    await ordenador.click('#si-recordar');
    await Promise.all([
      ordenador.waitForEvent('load'),
      ordenador.click('[data-accion="sincro-recuperar-ok"]'),
    ]);
    await lista(ordenador);
  };
  await recupera();
  expect(saldo(await estado(ordenador))).toBe(saldo(await estado(movil)));
  const abreDoc = (id: string) =>
    ordenador.evaluate(id => {
      const boton = document.createElement('button');
      Object.assign(boton.dataset, { accion: 'abrir-doc', id });
      document.body.append(boton);
      boton.click();
    }, id);
  const [nomina] = await Promise.all([ordenador.waitForEvent('download'), abreDoc('doc1')]);
  expect(nomina.suggestedFilename()).toBe('marzo.pdf');
  expect(readFileSync(await nomina.path(), 'latin1')).toBe(PDF);
  await abreDoc('perdido');
  await toast(ordenador, 'No lo encuentro ni aquí ni en la nube');

  // Each without the other.
  const martes = Object.keys((await estado(movil)).plan)
    .sort()
    .at(-1)!;
  await Promise.all([movil, ordenador].map(sinRed));
  await cambia(movil, S => {
    S.compra[0]!.hecho = true;
  });
  await cambia(ordenador, S => {
    const { compra, plan } = S;
    compra.push({ ...compra[0]!, nombre: 'Ajo' });
    const dias = Object.keys(plan).sort();
    const [lunes, martes] = [plan[dias.at(-2)!]!, plan[dias.at(-1)!]!];
    lunes.cena = { r: 'pizza-casera', fijo: true };
    martes.cena = null;
  });
  await Promise.all([movil, ordenador].map(conRed));
  for (const page of [ordenador, movil, ordenador]) await sincroniza(page);
  for (const page of [movil, ordenador]) {
    const { compra, plan } = await estado(page);
    expect(compra.map(({ nombre, hecho }) => [nombre, hecho])).toEqual([
      ['Leche', true],
      ['Ajo', false],
    ]);
    expect(plan[martes]?.cena).toBeNull();
  }

  // Switched off in the middle of sending, and begun anew.
  const todo = await estado(movil);
  let enviando = () => {};
  const aMedias = new Promise<void>(ya => {
    enviando = ya;
  });
  puente.percance = ({ metodo }) => {
    if (metodo !== 'PUT') return undefined;
    enviando();
    return 'perdida';
  };
  await cambia(ordenador, S => {
    S.noRepongo.push('pan');
    S.eventos.push({ id: 'ev1', fecha: '2026-04-01', hora: '', que: 'Dentista' } as never);
  });
  await aMedias;
  await ordenador.reload();
  puente.percance = () => undefined;
  await lista(ordenador);
  await ordenador.evaluate(() => (__olva.abrirPantalla as (id: string) => void)('aj-datos'));
  await ordenador.click('[data-accion="borrar-todo"]');
  await Promise.all([ordenador.waitForEvent('load'), ordenador.click('[data-accion="borrar-todo"]')]);
  await lista(ordenador);
  await ordenador.click('[data-accion="bien-saltar"]');
  expect(
    await ordenador.evaluate(() => Object.keys(localStorage).filter(k => k.startsWith('olva-llave'))),
  ).toEqual([]);
  await recupera();
  await sincroniza(ordenador);
  await sincroniza(movil);
  // Nor does the date that a new home supposes of a task.
  for (const page of [ordenador, movil]) expect((await estado(page)).tareas.bano).toEqual(hogar.tareas.bano);
  const { compra, fin, diario } = await estado(movil);
  expect({ compra, fin, diario }).toEqual({ compra: todo.compra, fin: todo.fin, diario: todo.diario });
  expect(saldo(await estado(ordenador))).toBe(saldo(todo));
  expect(nubeDe.ficheros.size).toBe(2);
});

test('without its phrase a device sends nothing readable, and who stops synchronising stops at once', async () => {
  const fotos = Array.from({ length: 9 }, (_, i) => `f${i}.jpg`);
  const { page } = await app.abre({
    serviceWorkers: 'block',
    guardado: guardada({
      ...CONOCIDA,
      cuenta: { uid: 'eva', email: 'eva@x.es', nombre: 'Eva', foto: '', hogar: null },
    }),
    antes: async pagina => {
      await conMovil(pagina);
      await pagina.addInitScript(nombres => {
        movilFalso.responde('google', 'getIdToken', { token: 'de:eva' });
        for (const nombre of nombres) movilFalso.ficheros.set(`DATA/diario/${nombre}`, btoa(nombre));
      }, fotos);
      await enLaRed(pagina);
    },
  });
  await lista(page);
  await activa(page);
  await sincroniza(page);
  const clave = await page.evaluate(() => {
    const suya = localStorage.getItem('olva-llave:eva')!;
    localStorage.removeItem('olva-llave:eva');
    return suya;
  });
  await cambia(page, S => {
    S.gustos = { sopa: 1 } as never;
  });
  await page.evaluate('__olva.pasar()');
  expect(nube.documentos.has('usuarios/eva')).toBe(false);

  await page.evaluate(suya => localStorage.setItem('olva-llave:eva', suya), clave);
  let contesta = () => {};
  const subiendo = new Promise<void>(ya => {
    puente.percance = ({ ruta }) => {
      if (!ruta.startsWith('ficheros/')) return;
      puente.espera ??= new Promise<void>(sigue => {
        contesta = sigue;
      });
      ya();
    };
  });
  await page.evaluate(suyas => {
    const S = (__olva.estado as () => Documento)();
    S.diario = { '2026-03-01': { texto: '', fotos: suyas } };
    (__olva.guardar as () => void)();
  }, fotos);
  await subiendo;
  await pulsa(page, 'sincro-olvidar');
  await toast(page, 'Este dispositivo deja de sincronizar');
  contesta();
  await page.waitForTimeout(500);
  expect(puente.cuenta('eva').ficheros.size).toBeLessThan(3);
  expect((await estado(page)).cuenta?.sincro).toBeUndefined();
  await page.evaluate('__olva.pasar()');
  expect(nube.documentos.has('usuarios/eva')).toBe(false);

  // Taken up again on a bad network: the readable copy goes all the same, once there is a good one.
  nube.pon('usuarios/eva', { tema: 'oscuro' });
  puente.percance = ({ ruta }) => (ruta === 'indice' ? 'muerto' : undefined);
  await pulsa(page, 'sincro-recuperar');
  await page.fill('#si-frase', 'mañana llueve');
  await page.click('[data-accion="sincro-recuperar-ok"]');
  await toast(page, 'No hay conexión');
  await page.click('[data-cerrar-hoja]');
  puente.percance = () => undefined;
  await sincroniza(page);
  expect(nube.documentos.has('usuarios/eva')).toBe(false);
});
