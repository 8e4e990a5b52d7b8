import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { type App, levanta, lista } from './app';
import { CONOCIDA, estado, guardada, toast } from './pagina';

let app: App;
beforeAll(async () => {
  app = await levanta();
});
afterAll(() => app.cierra());

const [DOMINGO, LUNES, MARTES] = ['2026-03-08', '2026-03-09', '2026-03-10'] as const;
const fuera = { comida: { fuera: true } };
const plan = {
  ...Object.fromEntries([11, 12, 13, 14, 15].map(dia => [`2026-03-${dia}`, fuera])),
  [LUNES]: { comida: { r: 'ensalada-de-pasta-con-pollo', rac: 2 } },
  [MARTES]: { cena: { r: 'pizza-de-verduras-y-mozzarella', rac: 2 } },
};

async function abre(hora: string, doc: object) {
  const { page, quejas } = await app.abre({
    guardado: guardada({ ...CONOCIDA, v: 49, semana: '2026-03-02', ...doc }),
    antes: una => una.clock.install({ time: new Date(`${DOMINGO}T${hora}:00+01:00`) }),
  });
  await lista(page);
  await page.click('#tab-casa');
  return { page, quejas };
}
async function aLaSesion(page: Page) {
  await page.click('#tab-casa');
  await page.click('#sub-casa [data-s="cocina"]');
  await page.click('[data-s="domingo"]');
}
const necesito = async (page: Page) =>
  Object.fromEntries((await estado(page)).compra.map(({ p, necesito: n }) => [p, n]));

test('the bases of a week take one oven, and reach the list once', async () => {
  const { page, quejas } = await abre('18:00', { plan, despensa: {} });
  await page.click('[data-accion="semana-adelante"]');
  await page.click('#c-semana [data-accion="compra-desde-plan"] >> visible=true');
  // Raw chicken for the salad, and a courgette for the pizza.
  expect(await necesito(page)).toMatchObject({ 'contramuslo-pollo': 200, calabacin: 0.5, macarrones: 160 });

  await aLaSesion(page);
  expect(await page.locator('#c-domingo .card-cab .pill').allInnerTexts()).toContain('87′');
  expect(await page.innerText('#c-domingo')).toContain('El horno se enciende una vez');
  for (const _ of [1, 2]) {
    await page.click('[data-accion="bases-a-compra"]');
    // The menu passed again leaves them as they are.
    expect(await necesito(page)).toMatchObject({
      'contramuslo-pollo': 600,
      calabacin: 2,
      macarrones: 160,
      oregano: 3.7,
    });
  }
  expect(await necesito(page)).not.toHaveProperty('champinones');
  await toast(page, 'Ya lo tenías todo');
  expect(quejas).toEqual([]);
});

test('a session lives through a reload and through midnight', async () => {
  const { page } = await abre('22:30', {
    plan,
    despensa: { 'contramuslo-pollo': { n: 3, desde: DOMINGO } },
  });
  await aLaSesion(page);
  await page.click('[data-accion="sesion-empezar"]');
  await toast(page, 'Hora cero. Enciende el horno a 200 °C: 10 min');
  // The first step by hand: the cook starts the oven's timer for the chicken before marking what comes before it.
  const paso = (texto: string) => page.locator('.pasos.de-sesion li', { hasText: texto });
  await paso('Ásalos 35 minutos').locator('[data-accion="temp-paso"]').click();
  await paso('Pon los contramuslos').locator('[data-accion="sesion-paso-hecho"]').click();
  expect((await estado(page)).temporizadores.map(t => [t.plato, t.min])).toEqual([
    ['', 10],
    ['Pollo asado', 35],
  ]);

  await page.clock.fastForward(2 * 3_600_000);
  await page.reload();
  await lista(page);
  await aLaSesion(page);
  expect(await page.innerText('.ahora')).toMatch(/Minuto\s12\d\sde 87 · 1 de 9 pasos/);
  await page.click('#c-domingo [data-accion="sesion-hecha"]');
  await toast(page, 'Apuntado');
  const { plan: despues, sesion, despensa } = await estado(page);
  // 600 g, in packages of 300.
  expect(despensa['contramuslo-pollo']?.n).toBe(1);
  expect([despues[LUNES]?.comida?.bases, sesion.enCurso]).toEqual([['pollo-asado'], null]);

  // Who shares that menu is not asked to cook it again.
  const { page: otra } = await abre('18:00', { plan: despues });
  await aLaSesion(otra);
  expect(await otra.locator('[data-accion="sesion-hecha"]').count()).toBe(0);
});

test('a short bitter shot asks for a finer grind', async () => {
  const { page, quejas } = await abre('09:00', { perfil: { modulos: { cafe: true } } });
  await page.click('[data-s="cafe"]');
  await page.click('[data-accion="cafe-nuevo-grano"]');
  await page.fill('#cg-nombre', 'Etiopía');
  await page.click('#hoja >> text=Guardar');
  await page.click('[data-accion="cafe-nuevo-tiro"]');
  await page.fill('#ct-molienda', '12');
  await page.fill('#ct-tiempo', '21');
  await page.fill('#ct-salida', '');
  await page.click('#seg-cafe-valor >> text=Amargo');
  await page.click('#hoja >> text=Guardar');
  await toast(page, 'Apuntado: corto');
  expect((await estado(page)).cafe.tiros).toMatchObject([{ molienda: 12, salida: null, valor: 'amargo' }]);
  await page.click('[data-accion="cafe-nuevo-tiro"]');
  expect(await page.inputValue('#ct-molienda')).toBe('11');
  expect(quejas).toEqual([]);
});
