import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import type { Datos } from '../src/cascara';
import { MODULO_IDS } from '../src/nucleo/modulos';
import { type App, levanta, lista } from './app';
import { CONOCIDA, estado, guardada, TODOS, toast } from './pagina';

let app: App;
beforeAll(async () => {
  app = await levanta();
});
afterAll(() => app.cierra());

const abre = async (modulos: Record<string, boolean>, mas = {}) => {
  const { page, quejas } = await app.abre({
    guardado: guardada({ ...CONOCIDA, perfil: { genero: '', comensales: 1, modulos }, ...mas }),
  });
  await lista(page);
  return { page, quejas };
};
/** Two people who share a home, and a first movement: all that has a place of its own only then. */
const CONVIVEN = {
  cuenta: {
    uid: 'ana',
    email: '',
    nombre: 'Ana',
    foto: '',
    hogar: { codigo: 'CASA22', nombre: '', miembros: 2 },
  },
  hogar: {
    dominios: { bote: true },
    miembros: ['ana', 'luis'].map(uid => ({ uid, nombre: uid, desde: '' })),
    visto: '',
  },
  fin: { movimientos: [{ id: 'm1', concepto: 'Pan', cents: -120, fecha: '2026-03-01', sub: 'super' }] },
};
const enMapa = async (modulos: Record<string, boolean>, mas = {}) => {
  const { page } = await abre(modulos, mas);
  await page.click('#tab-todo');
  const busca = async (texto: string) => {
    await page.fill('#busca-dest', texto);
    return page.$$eval('#busca-res .fila-t', filas =>
      filas.map(f => [...f.children].map(x => x.textContent).join(' | ')),
    );
  };
  return { page, busca };
};

/** Every name that has a place of its own, whatever it is called today. */
const SITIOS: readonly (readonly [donde: string, ...nombres: string[]])[] = [
  ['Pestaña', 'Salud', 'Casa', 'Finanzas', 'Todo'],
  ['Hoy', 'Hoy', 'Mes', 'Semana tipo', 'Agenda', 'Recordatorios'],
  ['Casa', 'Cocina', 'Compra', 'Tareas', 'Comida'],
  ['Casa · Cocina', 'La semana', 'Recetario', 'Sesión de cocina', 'Espresso'],
  ['Casa · Compra', 'Lista', 'Despensa', 'Congelador', 'Antojos'],
  ['Casa · Tareas', 'Pendientes', 'Estancias', 'Listas', 'Frecuencias', 'Trucos', 'Consejos'],
  ['Casa · Tareas · Listas', 'Pendientes de casa'],
  ['Salud', 'Cuerpo', 'Cuidados'],
  ['Finanzas', 'Dinero', 'Papeles'],
  ['Salud · Cuerpo', 'Datos de salud', 'Deporte', 'Gimnasio', 'Correr'],
  ['Salud · Cuidados', 'Hábitos', 'Suplementos', 'Ciclo', 'Botiquín y médico', 'Botiquín', 'Tratamientos'],
  ['Salud · Cuidados', 'Medicinas', 'Médico', 'Vacunas'],
  ['Finanzas · Papeles', 'Vehículos', 'Coche', 'Contratos', 'Garantías', 'Documentos', 'Papeles'],
  ['Finanzas · Papeles', 'Suministros', 'Luz', 'Gas', 'Agua', 'Contadores'],
  ['Finanzas · Dinero', 'Tendencias', 'Cartera', 'Patrimonio', 'Cierre del mes', 'Presupuesto'],
  ['Finanzas · Dinero', 'Suscripciones', 'Nómina', 'Deudas', 'Cuentas y saldos', 'Metas'],
  ['Finanzas · Dinero', 'Dentro de unos años', 'Jubilación'],
  ['Tus cosas', 'Plantas y animales', 'Armario', 'La casa', 'Fuera de casa', 'Cumpleaños', 'Google Calendar'],
  ['Tus cosas', 'Diario', 'Asistente', 'Entretenimiento'],
  ['Tu casa', 'Plantas', 'Animales', 'El mes', 'El bote'],
  ['Ajustes', 'Ajustes', 'Perfil', 'Ajustes de salud', 'Ajustes de comida', 'Supermercados', 'Avisos'],
  ['Ajustes', 'Ajustes del asistente', 'Al llegar a casa', 'Mis datos'],
];

const delCatalogo = (page: Page) =>
  page.evaluate(() => {
    const D = (__olva.datos as () => Datos)();
    return [
      ['Receta', D.recetas.recetas.at(-1)!.nombre],
      ['Tarea de casa', D.tareas.tareas.at(-1)!.nombre],
    ] as const;
  });

test('the search finds every place by its name, with accents and without', async () => {
  const { page, busca } = await enMapa(TODOS, CONVIVEN);
  const sinTildes = (t: string) => t.normalize('NFD').replace(/\p{M}/gu, '').toUpperCase();
  for (const [donde, ...nombres] of [...SITIOS, ...(await delCatalogo(page))])
    for (const nombre of nombres) {
      expect(await busca(nombre), nombre).toContain(`${nombre} | ${donde}`);
      expect(await busca(sinTildes(nombre)), nombre).toContain(`${nombre} | ${donde}`);
    }
  expect((await busca('a')).length).toBe(12);
  const cocina = await busca('cocina');
  expect(cocina.indexOf('Cocina | Casa')).toBeLessThan(cocina.indexOf('Sesión de cocina | Casa · Cocina'));
  for (const [escrito, donde] of [
    ['precios', 'Supermercados | Ajustes'],
    ['copia de seguridad ', 'Mis datos | Ajustes'],
    ['menú', 'La semana | Casa · Cocina'],
    ['despensa ', 'Despensa | Casa · Compra'],
    ['tema', 'Tema | Todo'],
  ] as const)
    expect(await busca(escrito), escrito).toContain(donde);
  for (const [dicho, donde] of [
    ['gluten', 'Perfil | Ajustes'],
    ['quiero que me avise de la ITV', 'Recordatorios | Hoy'],
    ['mi hijo no come pescado', 'Perfil | Ajustes'],
    ['Mañana ceno fuera', 'La semana | Casa · Cocina'],
    ['añadir un gasto', 'Dinero | Finanzas'],
    ['receta de lentejas', 'Curry rápido de lentejas | Receta'],
    ['viene a cenar una amiga celíaca', 'Mes | Hoy'],
    ['me han mandado un antibiótico', 'Botiquín y médico | Salud · Cuidados'],
    ['se me ha roto el móvil', 'Mis datos | Ajustes'],
  ] as const)
    expect((await busca(dicho))[0], dicho).toBe(donde);
  await page.press('#busca-dest', 'Enter');
  expect(await page.evaluate(() => document.activeElement?.textContent)).toContain('Mis datos');
  expect(await busca('zzz')).toEqual([]);
  await page.waitForSelector('#busca-res >> text=Nada con ese nombre.');
  await busca('');
  expect(await page.isVisible('#busca-res')).toBe(false);
});

test('a module that is off has no doors on the map, and its name leads to its switch', async () => {
  const { page, busca } = await enMapa({});
  expect(await busca('cuidados')).toEqual([]);
  for (const [escrito, nombre] of [
    ['gimnasio', 'Deporte'],
    ['maraton', 'Deporte'],
    ['suplementos', 'Suplementación'],
    ['jubilacion', 'Finanzas'],
    ['pastillas', 'Botiquín y médico'],
  ] as const)
    expect(await busca(escrito), escrito).toEqual([`${nombre} | Apagado · se enciende en Perfil`]);
  await busca('');
  expect(await page.$$eval('#todo-modulos .tablero b', filas => filas.map(f => f.textContent))).toEqual([
    'La casa',
    'Fuera de casa',
  ]);
  await page.click(`text=${MODULO_IDS.length} cosas que la app sabe hacer y tienes apagadas`);
  await page.click('#todo-modulos [data-id="calendario"]');
  expect(await page.evaluate(() => document.activeElement?.getAttribute('data-id'))).toBe('calendario');
});

test('choosing a result goes there', async () => {
  const { page, busca } = await enMapa(TODOS, CONVIVEN);
  const elige = async (nombre: string, donde: string) => {
    await page.click('#tab-todo');
    const n = (await busca(nombre)).indexOf(`${nombre} | ${donde}`);
    await page.click(`#busca-res [data-id="${n}"]`);
  };
  await elige('Jubilación', 'Finanzas · Dinero');
  expect(await page.textContent('#fin-tabs .on')).toBe('Tengo');
  await elige('Despensa', 'Casa · Compra');
  expect(await page.isVisible('#q-despensa')).toBe(true);
  await elige('Diario', 'Tus cosas');
  await page.waitForSelector('#hoja #di-fecha', { state: 'attached' });
  await page.keyboard.press('Escape');
  for (const [donde, nombre] of await delCatalogo(page)) {
    await elige(nombre, donde);
    expect(await page.textContent('#hoja h2')).toBe(nombre);
    await page.keyboard.press('Escape');
  }
  await elige('Animales', 'Tu casa');
  expect(await page.textContent('#seres-tabs .on')).toBe('Animales');
  await page.keyboard.press('Escape');
  expect(await page.inputValue('#busca-dest')).toBe('Animales');
  await elige('El bote', 'Tu casa');
  expect(await page.textContent('#hogar-tabs .on')).toBe('El bote');
});

test('switching a module off and on again keeps what it holds, and its tasks follow', async () => {
  const mascotas = [{ id: 'm1', nombre: 'Nube', tipo: 'perro', tareas: ['agua'] }];
  const { page } = await abre({ mascotas: true }, { mascotas });
  const suyas = () =>
    page.evaluate(
      () => (__olva.datos as () => Datos)().tareas.tareas.filter(({ id }) => id.includes('m1')).length,
    );
  await page.click('#abrir-ajustes');
  await page.click('#ajustes [data-pantalla="aj-perfil"]');
  const toca = async (dice: string) => {
    await page.click('[data-accion="modulo"][data-id="mascotas"]');
    await toast(page, dice);
    return suyas();
  };
  expect(await suyas()).toBe(1);
  expect(await toca('Animales: apagado')).toBe(0);
  expect((await estado(page)).perfil.modulos.mascotas).toBe(false);
  expect(await toca('Animales: encendido')).toBe(1);
  expect((await estado(page)).mascotas).toMatchObject(mascotas);
});

test('the profile: gender, birth year and allergens', async () => {
  const { page } = await abre({ ciclo: true });
  await page.click('#abrir-ajustes');
  await page.click('#ajustes [data-pantalla="aj-perfil"]');
  await page.click('text=Hombre');
  await page.waitForSelector('[data-id="ciclo"][role="switch"]', { state: 'detached' });
  await page.click('text=Mujer');
  await page.waitForSelector('[data-id="ciclo"][aria-checked="false"]');

  for (const [escrito, queda] of [
    ['1985.6', '1986'],
    ['1919', ''],
    ['2021', ''],
    // Letters do not get into a field for a figure: they would make it none.
    ['año 1985', '1985'],
  ] as const) {
    await page.fill('#perfil-nacimiento', '');
    await page.locator('#perfil-nacimiento').pressSequentially(escrito);
    await page.press('#perfil-nacimiento', 'Tab');
    expect((await estado(page)).perfil.nacimiento).toBe(queda);
  }
  await page.click('[aria-label="Vetar Gluten"]');
  await toast(page, 'Gluten vetado.');
  expect((await estado(page)).perfil.alergias).toEqual(['gluten']);
});

test('the header greets by the hour, counts what is left, and says the day on every tab', async () => {
  const linea = (i: number) => ({ p: `p${i}`, nombre: 'Pan', cant: 1, u: 'ud', hecho: i === 0 });
  const { page } = await abre(
    {},
    {
      compra: Array.from({ length: 11 }, (_, i) => linea(i)),
      tareas: { lavadora: { ultima: '2026-02-10' } },
    },
  );
  for (const [hora, saludo] of [
    ['04:59', 'Buenas noches'],
    ['05:00', 'Buenos días'],
    ['12:59', 'Buenos días'],
    ['13:00', 'Buenas tardes'],
    ['19:59', 'Buenas tardes'],
    ['20:00', 'Buenas noches'],
  ] as const) {
    await page.clock.setFixedTime(`2026-03-02T${hora}:00+01:00`);
    await page.evaluate(() => __olva.invalidar('cabecera'));
    await page.waitForTimeout(150);
    expect(await page.textContent('#h-titulo'), hora).toBe(saludo);
  }
  expect(await page.textContent('#h-fecha')).toBe('Lunes 2 de marzo');
  expect(await page.textContent('#h-sub')).toContain('10 en la compra');
  expect(await page.textContent('#nav .badge')).toBe('9+');
  await page.setViewportSize({ width: 320, height: 640 });
  await page.click('#tab-finanzas');
  const [cabe, largo] = await page
    .locator('#h-fecha')
    .evaluate(({ clientWidth, scrollWidth }) => [clientWidth, scrollWidth]);
  expect(cabe).toBeGreaterThan(0);
  expect(largo).toBe(cabe);
});

test('the notes of a version show once, after an update', async () => {
  const { page } = await abre({}, { vistoCambios: '0.1.0' });
  await page.waitForSelector('#hoja >> text=Versión');
  await page.click('#hoja >> text=Verlo');
  await page.waitForSelector('#hoja', { state: 'hidden' });
  await page.reload();
  await lista(page);
  await page.waitForTimeout(1400);
  expect(await page.isVisible('#hoja')).toBe(false);
});
