import { afterAll, beforeAll, expect, test } from 'vitest';
import type { Vista } from '../src/cascara';
import { type App, levanta, lista } from './app';
import { CONOCIDA, guardada, TODOS } from './pagina';

let app: App;
beforeAll(async () => {
  app = await levanta();
});
afterAll(() => app.cierra());

test('whatever the search finds leads to a place with something in it', async () => {
  const { page, quejas } = await app.abre({
    guardado: guardada({ ...CONOCIDA, perfil: { genero: '', comensales: 1, modulos: TODOS } }),
  });
  await lista(page);
  await page.click('#tab-todo');
  const vanos = await page.evaluate(async () => {
    await __olva.pintado();
    const { destinos } = (__olva.vista as () => Vista)();
    /** One recipe and one task stand for all. */
    const muestra = new Map(
      destinos!.map(uno => [
        /^(Receta|Tarea)/.test(uno.donde) ? uno.donde : `${uno.que} · ${uno.donde}`,
        uno,
      ]),
    );
    muestra.delete('Todo · Pestaña');
    muestra.delete('Tema · Todo');
    const vano: string[] = [];
    for (const [nombre, { ir }] of muestra) {
      (__olva.irA as (panel: string) => void)('todo');
      await ir();
      await __olva.pintado();
      const delante =
        document.querySelector('#hoja:not([hidden])') ??
        [...document.querySelectorAll('.pantalla.abierto')].at(-1) ??
        document.querySelector('.panel.on:not(#p-todo)');
      const lleno = [...(delante?.querySelectorAll('.card, .vacio, .lista, .pasos, .campo') ?? [])].some(
        parte => parte.getClientRects().length,
      );
      if (!lleno) vano.push(nombre);
      for (const cierra of document.querySelectorAll<HTMLElement>(
        '#hoja:not([hidden]) .hoja-x, .pantalla.abierto [data-cerrar-pantalla]',
      ))
        cierra.click();
    }
    return vano;
  });
  expect(vanos).toEqual([]);
  expect(quejas).toEqual([]);
});
