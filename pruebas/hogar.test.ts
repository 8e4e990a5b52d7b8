import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { type App, levanta, lista } from './app';
import { CONOCIDA, estado, guardada, toast } from './pagina';

let app: App;
beforeAll(async () => {
  app = await levanta();
});
afterAll(() => app.cierra());

const LUNES = new Date('2026-03-02T18:00+01:00');
async function en(pantalla: string, doc: object = {}, sinDatos?: string) {
  const abierta = await app.abre({
    guardado: guardada({ ...CONOCIDA, ...doc }),
    antes: async page => {
      await page.clock.setFixedTime(LUNES);
      if (sinDatos) await page.route(new RegExp(`/data/(juntos-luego|${sinDatos})\\b`), ruta => ruta.abort());
    },
  });
  await lista(abierta.page);
  await abre(abierta.page, pantalla);
  return abierta;
}
const abre = (page: Page, pantalla: string) =>
  page.evaluate(id => (__olva.abrirPantalla as (id: string) => void)(id), pantalla);
const modulos = (...ids: string[]) => ({
  perfil: { modulos: Object.fromEntries(ids.map(id => [id, true])) },
});

const prenda = (id: string, tipo: string) => ({
  id,
  tipo,
  nombre: id,
  estado: 'limpia',
  usos: [],
  foto: '',
  color: 'negro',
  marca: '',
  talla: '',
  comprada: '',
  precio: 0,
  favorita: false,
});

test('what is put on goes into the wash with the household laundry, and comes back clean', async () => {
  const ropa = [
    prenda('Camiseta', 'camiseta'),
    prenda('Vaquero', 'vaquero'),
    prenda('Zapatillas', 'zapatilla'),
  ];
  const { page, quejas } = await en('mod-armario', {
    ...modulos('armario'),
    armario: { prendas: ropa },
    tareas: { lavadora: { ultima: '2026-02-10' } },
    cadenas: { 'recoger-ropa': { vence: '2026-03-02' } },
  });
  await page.click('#armario-cuerpo [data-accion="me-lo-pongo"]');
  await toast(page, '3 prendas apuntadas');
  await page.click('#mod-armario [data-cerrar-pantalla]');
  await page.click('#tab-casa');
  await page.click('#sub-casa [data-s="tareas"]');
  const marca = (id: string) => page.click(`#tareas [data-accion="hacer-tarea"][data-id="${id}"]`);
  await marca('lavadora');
  await toast(page, '2 prendas del armario, a la lavadora');
  await marca('recoger-ropa');
  await toast(page, 'otra vez limpias');
  expect((await estado(page)).armario.prendas.map(p => p.estado)).toEqual(['limpia', 'limpia', 'limpia']);
  expect(quejas).toEqual([]);
});

test('without the catalogue of animals, a new telephone changes nothing else', async () => {
  const perro = {
    id: 'ma1',
    nombre: 'Noa',
    tipo: 'perro',
    nacimiento: '2020-05-01',
    raza: '',
    vet: '',
    chip: '',
    peso: [],
    sanidad: [],
    tareas: ['perro-paseo'],
    notas: '',
  };
  const { page } = await en('mod-seres', { ...modulos('mascotas'), mascotas: [perro] }, 'mascotas_tipos');
  await page.click('#mascotas-cuerpo [data-accion="editar-mascota"]');
  await page.fill('#ma-vet', '600 000 000');
  await page.click('#hoja [data-accion="guardar-mascota"]');
  await toast(page, 'Guardado');
  expect((await estado(page)).mascotas).toMatchObject([{ ...perro, vet: '600 000 000' }]);
});

test('without the catalogue of the medicine cabinet, a new note changes nothing else', async () => {
  const cosa = { id: 'bi1', nombre: 'Tiritas', tipo: 'tiritas', caduca: '', n: 1, viaje: true, notas: '' };
  const botiquin = { items: [cosa], tratamientos: [], documentos: [] };
  const { page } = await en('mod-botiquin', { ...modulos('botiquin'), botiquin }, 'botiquin_tipos');
  await page.click('#botiquin-cuerpo [data-accion="ver-item-botiquin"]');
  await page.fill('#bi-notas', 'En el baño');
  await page.click('#hoja [data-accion="guardar-item-botiquin"]');
  await toast(page, 'Tiritas: apuntado');
  expect((await estado(page)).botiquin.items).toEqual([{ ...cosa, notas: 'En el baño' }]);
});
