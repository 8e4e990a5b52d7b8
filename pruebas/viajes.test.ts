import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { type App, levanta, lista } from './app';
import { CONOCIDA, estado, guardada, pasaElMenu, toast } from './pagina';

let app: App;
beforeAll(async () => {
  app = await levanta();
});
afterAll(() => app.cierra());

// Monday 2 March 2026.
const [HOY, VIERNES, SABADO, DOMINGO] = ['2026-03-02', '2026-03-06', '2026-03-07', '2026-03-08'] as const;

const A_LAS_DIEZ = new Date('2026-03-02T10:00+01:00');

async function enCasa(doc: object = {}, antes = (page: Page) => page.clock.setFixedTime(A_LAS_DIEZ)) {
  const abierta = await app.abre({ guardado: guardada({ ...CONOCIDA, ...doc }), antes });
  await lista(abierta.page);
  return abierta;
}
const aFuera = (page: Page) =>
  page.evaluate(() => (__olva.abrirPantalla as (id: string) => void)('mod-fuera'));

async function apunta(
  page: Page,
  campos: Record<string, string>,
  { deVacaciones = false, todos = false } = {},
) {
  await page.click('[data-accion="nuevo-viaje"]');
  for (const [campo, valor] of Object.entries(campos)) await page.fill(`#vj-${campo}`, valor);
  if (deVacaciones) await page.check('#vj-vacaciones');
  if (todos) await page.check('#vj-todos');
  await page.click('[data-accion="guardar-viaje"]');
}

test('a trip takes only the meals it makes one miss, with their shopping, and undo gives all back', async () => {
  const { page, quejas } = await enCasa();
  await pasaElMenu(page);
  const antes = await estado(page);
  const seCompraPara = ({ compra }: typeof antes, iso: string) =>
    compra.some(({ para }) => para?.some(uso => uso.iso === iso));
  expect([HOY, SABADO].map(iso => seCompraPara(antes, iso))).toEqual([true, true]);
  const fuera = ({ plan }: typeof antes, iso: string) =>
    Object.entries(plan[iso]!).flatMap(([hueco, celda]) => (celda?.porViaje ? hueco : []));

  await aFuera(page);
  await apunta(page, { desde: DOMINGO, hasta: VIERNES });
  await toast(page, 'La vuelta es antes de la ida');
  await page.keyboard.press('Escape');
  await apunta(page, { que: 'Boda', desde: VIERNES, hasta: DOMINGO, salgo: '16:00', vuelvo: '19:00' });
  await toast(page, '3 días fuera · sin tareas y sin menú');
  const enViaje = await estado(page);
  expect([VIERNES, SABADO, DOMINGO].map(iso => fuera(enViaje, iso).join(' '))).toEqual([
    'merienda cena',
    'desayuno almuerzo comida merienda cena',
    'desayuno almuerzo comida merienda',
  ]);
  expect([HOY, SABADO].map(iso => seCompraPara(enViaje, iso))).toEqual([true, false]);

  // Shorter, it gives meals back.
  await page.click('#fuera-cuerpo [data-accion="editar-viaje"]');
  await page.fill('#vj-hasta', SABADO);
  await page.click('[data-accion="guardar-viaje"]');
  await toast(page, '2 días fuera · sin tareas y sin menú');
  expect(fuera(await estado(page), DOMINGO)).toEqual([]);

  for (let pasos = 2; pasos; pasos--) await page.evaluate(() => (__olva.deshacer as () => void)());
  const despues = await estado(page);
  expect([despues.plan, despues.compra, despues.fuera]).toEqual([antes.plan, antes.compra, []]);
  expect(quejas).toEqual([]);
});

test('whoever travels alone leaves the others their dinner, its leftovers and its shopping; together they leave none', async () => {
  const linea = {
    p: 'carne-picada',
    nombre: 'Carne picada',
    cant: 500,
    u: 'g',
    hecho: false,
    tanda: HOY,
    para: [{ iso: VIERNES, r: 'lasana-de-carne' }],
  };
  const miembros = ['A', 'B'].map(uid => ({ uid, nombre: uid, desde: '' }));
  const { page } = await enCasa({
    cuenta: {
      uid: 'A',
      nombre: 'Ana',
      email: '',
      foto: '',
      hogar: { codigo: 'BCDFGH', nombre: '', miembros: 2 },
    },
    hogar: { dominios: { menu: true, compra: true }, miembros, visto: '' },
    semana: '2026-03-02',
    plan: {
      [VIERNES]: { cena: { r: 'lasana-de-carne', restantes: 0 } },
      [DOMINGO]: { cena: { r: 'lasana-de-carne', sobras: true, de: VIERNES } },
    },
    compra: [linea],
  });
  const antes = await estado(page);
  await aFuera(page);
  await apunta(page, { que: 'Feria', desde: VIERNES, hasta: SABADO });
  await toast(page, '2 días fuera');
  const { plan, compra } = await estado(page);
  expect([plan[VIERNES]!.cena, plan[DOMINGO], compra]).toEqual([
    { fuera: true, porViaje: true },
    antes.plan[DOMINGO],
    antes.compra,
  ]);

  await page.click('#toast [data-accion="deshacer"]');
  await apunta(page, { desde: VIERNES, hasta: SABADO }, { todos: true });
  await toast(page, '2 días fuera');
  const juntos = await estado(page);
  const paraElViernes = juntos.compra.filter(({ para }) => para?.some(({ iso }) => iso === VIERNES));
  expect([juntos.plan[VIERNES]!.cena, juntos.plan[DOMINGO]!.cena, paraElViernes]).toEqual([
    { fuera: true, porViaje: true, deTodos: true },
    // Back at home, one cooks.
    expect.not.objectContaining({ sobras: true }),
    [],
  ]);
  expect(juntos.plan[DOMINGO]!.cena?.r).toBeTruthy();
});

test('a new week is planned around the trip and the dinner out that are known already', async () => {
  const cena = { fecha: '2026-02-25', hora: '21:00', tipo: 'cena-fuera', repite: 'semanal' };
  const { page } = await enCasa({
    fuera: [{ id: 'v', desde: SABADO, hasta: '2026-05-30', que: '', origen: 'mano', salgo: '16:00' }],
    eventos: [{ id: 'e', que: 'Pizza', nota: '', ...cena }],
  });
  const { plan } = await estado(page);
  const semana = Object.keys(plan).sort();
  expect(
    semana.map(iso =>
      Object.entries(plan[iso]!)
        .flatMap(([hueco, celda]) => (celda?.fuera ? hueco : []))
        .join(' '),
    ),
  ).toEqual(['', '', 'cena', '', '', 'merienda cena', 'desayuno almuerzo comida merienda cena']);
  expect(plan[SABADO]?.comida?.r).toBeTruthy();
});

test('a dinner out that is eaten at home after all gets a dish, and an emptied meal stays empty', async () => {
  const cena = { id: 'e', que: 'Pizza', nota: '', fecha: '2026-03-02', hora: '21:00', tipo: 'cena-fuera' };
  const { page } = await enCasa({ eventos: [cena] });
  await page.evaluate(viernes => {
    const S = (__olva.estado as () => import('../src/estado').Documento)();
    S.plan[viernes]!.comida = null;
  }, VIERNES);
  await page.click('[data-accion="dentro"][data-h="cena"]');
  const { plan } = await estado(page);
  expect([plan['2026-03-02']?.cena?.r, plan[VIERNES]?.comida]).toEqual([expect.any(String), null]);
});

test('the app follows the phone to Mexico and back', async () => {
  let vuela = async (_timezoneId: string, _hora: string) => {};
  // Sunday evening there; Monday at home.
  const fuera = [
    { id: 'vj1', desde: '2026-03-01', hasta: '2026-03-02', que: '', origen: 'mano', zona: 'auto' },
  ];
  const { page } = await enCasa({ fuera }, async una => {
    const movil = await una.context().newCDPSession(una);
    vuela = async (timezoneId, hora) => {
      await movil.send('Emulation.setTimezoneOverride', { timezoneId });
      await una.clock.setFixedTime(new Date(hora));
    };
    await vuela('America/Mexico_City', '2026-03-02T04:00+01:00');
  });
  expect(await page.textContent('#h-fecha')).toBe('Domingo 1 de marzo');
  expect(await page.textContent('#hoy-cuerpo')).toContain('Ciudad de México, −7 h');
  expect(await page.getAttribute('html', 'data-fuera')).toBe('');

  await vuela('Europe/Madrid', '2026-03-03T20:30+01:00');
  await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')));
  await page.waitForSelector('#h-fecha >> text=Martes 3 de marzo');
  expect(await page.textContent('#h-titulo')).toBe('Buenas noches');
  expect(await page.getAttribute('html', 'data-fuera')).toBeNull();
});

test('a holiday trip spends its working days, as many as it has left once corrected', async () => {
  const { page } = await enCasa({ trabajo: { diasAnuales: 23 }, tipoDia: { '2026-10-13': 'libre' } });
  const saldo = async () => {
    await page.click('#sub-hoy [data-s="tipo"]');
    await page.waitForTimeout(150);
    return page.textContent('#y-tipo');
  };
  await aFuera(page);
  // Monday 12 October is a holiday.
  await apunta(page, { desde: '2026-10-12', hasta: '2026-10-18' }, { deVacaciones: true });
  await toast(page, '7 días fuera');
  await page.click('#mod-fuera [data-cerrar-pantalla]');
  expect(await saldo()).toContain('Este año llevas 4 de 23 apuntados (4 por disfrutar) y te quedan 19.');

  await aFuera(page);
  await page.click('[data-accion="editar-viaje"]');
  await page.fill('#vj-hasta', '2026-10-14');
  await page.click('[data-accion="guardar-viaje"]');
  await toast(page, '3 días fuera');
  expect(Object.keys((await estado(page)).tipoDia).sort()).toEqual([
    '2026-10-12',
    '2026-10-13',
    '2026-10-14',
  ]);

  await page.click('[data-accion="editar-viaje"]');
  await page.uncheck('#vj-vacaciones');
  await page.click('[data-accion="guardar-viaje"]');
  await toast(page, '3 días fuera');
  expect((await estado(page)).tipoDia).toEqual({ '2026-10-13': 'libre' });
});

test('a day says what it is, and so does each of a range', async () => {
  const { page } = await enCasa({ tipoDia: { '2026-03-02': 'oficina' } });
  await page.click('#hoy-cuerpo [data-accion="abrir-modo-dia"]');
  await page.fill('#md-hasta', '2026-03-13');
  await page.click('#hoja [data-accion="modo-dia"][data-id="teletrabajo"]');
  await toast(page, '12 días: teletrabajo');
  expect(await page.textContent('#hoy-cuerpo')).toContain('Teletrabajo: 45 min para cocinar');
  // A free day has room for more of the house.
  const tareas = async () => Number.parseInt((await page.textContent('#h-sub')) ?? '', 10);
  const dePoco = await tareas();
  await page.click('#hoy-cuerpo [data-accion="abrir-modo-dia"]');
  await page.click('#hoja [data-accion="modo-dia"][data-id="libre"]');
  await page.waitForSelector('#hoy-cuerpo >> text=/Día libre: 60 min/');
  expect(await tareas()).toBeGreaterThan(dePoco);
  await page.click('#hoy-cuerpo [data-accion="abrir-modo-dia"]');
  await page.click('#hoja [data-accion="modo-dia"][data-id="normal"]');
  await toast(page, 'lun 2: un día de los de siempre');
  expect(await page.getAttribute('#toast [data-accion="rehacer-dia"]', 'data-iso')).toBe('2026-03-02');
});
