/*
 * Checks the car and paper modules from the screen down to the stored document, on a pretend phone
 * whose clock stands at 15 February 2026. The tests share one running app, and each gets its page
 * from en, which seeds a household and goes straight to a module. From there they tap and type as
 * a user would, then compare the toasts, the document in memory and the phone's files. Some make
 * the phone fail or dawdle when it writes a file, to see what the app keeps.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { type App, levanta, lista } from './app';
import { conMovil } from './movil';
import { CONOCIDA, estado, guardada, toast } from './pagina';

let app: App;
beforeAll(async () => {
  app = await levanta();
});
afterAll(() => app.cierra());

const modulos = { papeles: true, suministros: true, coche: true, finanzas: true };
/**
 * Opens the app on one screen with doc laid over the seeded household; a perfil in doc would
 * replace the one that turns the modules on.
 */
async function en(pantalla: string, doc: object = {}) {
  const abierta = await app.abre({
    guardado: guardada({ ...CONOCIDA, perfil: { modulos }, ...doc }),
    antes: async page => {
      // The clock is set before the page loads, so that the start already sees this day. Only the
      // date stands still: timers go on running, and toasts and delays with them.
      await page.clock.setFixedTime(new Date('2026-02-15T10:00+01:00'));
      await conMovil(page);
    },
  });
  await lista(abierta.page);
  await abierta.page.evaluate(id => (__olva.abrirPantalla as (id: string) => void)(id), pantalla);
  return abierta;
}
/**
 * The readings give the pace: 10000 km on 1 January and 11000 on the 31st are 1000 km in 30 days.
 * By 15 February that makes about 11500, and the 500 left until the oil at 12000 take 15 days
 * more.
 */
const coche = {
  id: 'v1',
  nombre: 'El coche',
  marca: '',
  modelo: '',
  anio: '2018',
  matricula: '',
  km: 11000,
  kmFecha: '2026-01-31',
  proximos: [{ tipo: 'aceite', fecha: '', km: 12000, aviso: 30 }],
  hitos: [{ id: 'h1', fecha: '2026-01-01', tipo: 'revision', km: 10000, coste: 0, taller: '', nota: '' }],
};

test('the oil is due by how much one drives, and a refuel finds its charge', async () => {
  const cargo = { id: 'm1', fecha: '2026-02-14', cents: -7243, concepto: 'REPSOL', sub: 'gasolina' };
  const { page, quejas } = await en('mod-coche', { vehiculos: [coche], fin: { movimientos: [cargo] } });
  await page.waitForSelector('#coche-cuerpo >> text=Toca en 15 días');
  await page.click('[data-accion="cola-litros"]');
  // Saying there were no litres takes the charge out of the queue. The undo has to bring it back,
  // or the refuel below would find no charge to match.
  await page.click('#hoja [data-accion="litros-no"]');
  await toast(page, 'sin litros');
  await page.click('#toast [data-accion="deshacer"]');
  await page.click('[data-accion="nuevo-repostaje"]');
  await page.click('[data-accion="guardar-repostaje"]');
  await toast(page, 'Pon al menos los litros o los euros');
  // What is refused shows where, until one writes there.
  const litros = page.locator('#re-litros');
  expect(await litros.evaluate(el => el === document.activeElement)).toBe(true);
  expect(await litros.getAttribute('aria-invalid')).toBe('true');
  // A point before three digits is a decimal one here: 40.500 is kept as 40.5 litres, not as forty
  // thousand.
  await litros.fill('40.500');
  expect(await litros.getAttribute('aria-invalid')).toBeNull();
  await page.fill('#re-eur', '70');
  // The last reading was rounded up.
  await page.fill('#re-km', '10980');
  await page.click('[data-accion="guardar-repostaje"]');
  await toast(page, '1,788 €/litro · cuadrado con el cargo del extracto');
  const { vehiculos } = await estado(page);
  // The charge wins over the 70 euros typed: 72.43 € over 40.5 litres give the 1,788 €/litro of
  // the toast. The 10980 km stay as written, though they are below the 11000 already noted.
  expect(vehiculos[0]?.repostajes).toMatchObject([{ litros: 40.5, cents: 7243, km: 10980, movId: 'm1' }]);
  expect(await page.locator('[data-accion="cola-litros"]').count()).toBe(0);
  expect(quejas).toEqual([]);
});

test('whoever hears the page of two vehicles is told what each button is for', async () => {
  const proximos = ['aceite', 'itv'].map(tipo => ({ tipo, fecha: '2026-03-01', km: 0, aviso: 30 }));
  const vehiculos = ['El coche', 'La furgo'].map(nombre => ({ ...coche, id: nombre, nombre, proximos }));
  const { page } = await en('mod-coche', { vehiculos });
  await page.waitForSelector('#coche-cuerpo >> text=Lo que viene');
  const dichos = await page
    .locator('#coche-cuerpo .btn')
    .evaluateAll(botones => botones.map(boton => boton.ariaLabel ?? boton.textContent));
  expect(dichos).toContain('Ya está hecho: ITV, La furgo');
  // A repeated label would make the set shorter than the list, so this fails as soon as two
  // buttons sound the same.
  expect([...new Set(dichos)]).toEqual(dichos);
});

test('a contract keeps its file, and one that the phone refuses says so', async () => {
  const { page } = await en('mod-papeles');
  const fibra = { name: 'fibra.pdf', mimeType: 'application/pdf', buffer: Buffer.from('%PDF-1.4') };
  const ficheros = () =>
    page.evaluate(() => [...movilFalso.ficheros.keys()].filter(f => f.includes('papeles-docs')));
  await page.click('[data-accion="nuevo-contrato"]');
  await page.fill('#ct-nombre', 'Fibra');
  await page.fill('#ct-perm', '2026-02-25');
  await page.setInputFiles('#pp-doc', fibra);
  await page.click('[data-accion="guardar-contrato"]');
  await toast(page, 'Fibra: la permanencia acaba el 25 feb');
  expect(await ficheros()).toHaveLength(1);
  await page.click('[data-accion="ver-contrato"]');
  await page.fill('#ct-notas', 'Router nuevo');
  await page.click('#hoja [data-accion="quitar-doc-pap"]');
  await toast(page, 'Quitado');
  // What was typed stays, and so does the file: the record may come back.
  expect(await page.inputValue('#ct-notas')).toBe('Router nuevo');
  expect(await ficheros()).toHaveLength(1);
  // The write fails from here on, but the contract must still be saved: its document keeps the
  // name, with a null ruta.
  await page.evaluate(() => movilFalso.falla('archivos', 'writeFile'));
  await page.setInputFiles('#pp-doc', fibra);
  await page.click('[data-accion="guardar-contrato"]');
  await toast(page, 'queda solo su nombre');
  expect((await estado(page)).papeles).toMatchObject({
    contratos: [{ nombre: 'Fibra', notas: 'Router nuevo' }],
    documentos: [{ nombre: 'fibra.pdf', ruta: null }],
  });
});

test('while the phone writes a file something else may be noted, and each is taken back by itself', async () => {
  const { page } = await en('mod-papeles');
  const apunta = async (nombre: string, fichero?: string) => {
    await page.click('[data-accion="nuevo-contrato"]');
    await page.fill('#ct-nombre', nombre);
    if (fichero)
      await page.setInputFiles('#pp-doc', {
        name: fichero,
        mimeType: 'application/pdf',
        buffer: Buffer.of(1),
      });
    await page.click('[data-accion="guardar-contrato"]');
  };
  // Fibra's file takes 1.5 seconds to write, which leaves time to note Luz in between. The toast
  // awaited below is Fibra's, so its undo has to take out Fibra and its document and leave Luz,
  // although Luz was noted later.
  await page.evaluate(() => movilFalso.tarda('archivos', 'writeFile', 1500));
  await apunta('Fibra', 'fibra.pdf');
  await apunta('Luz');
  await toast(page, 'Fibra: apuntado');
  await page.click('#toast [data-accion="deshacer"]');
  expect((await estado(page)).papeles).toMatchObject({ contratos: [{ nombre: 'Luz' }], documentos: [] });
});
