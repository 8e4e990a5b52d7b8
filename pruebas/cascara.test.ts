import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { type App, levanta, lista } from './app';
import { dobleToque } from './pagina';

let app: App;
beforeAll(async () => {
  app = await levanta({ entrada: 'pruebas/maqueta.ts' });
});
afterAll(() => app.cierra());

const enLista = async () => {
  const abierta = await app.abre();
  await lista(abierta.page);
  await abierta.page.click('#tab-casa');
  await abierta.page.click('#sub-casa [data-s="compra"]');
  return abierta;
};
const pasada = (page: Page) => page.evaluate(() => new Promise(ya => setTimeout(ya, 150)));
const olva = <T>(page: Page, fn: string) =>
  page.evaluate(`(() => { const o = __olva; return ${fn}; })()`) as Promise<T>;
const registro = (page: Page) => page.evaluate(() => localStorage.getItem('olva-registro') ?? '');

test('a change is shown, undone, done again and still there after a reload', async () => {
  const { page, quejas } = await enLista();
  await page.click('[data-accion="anadir"]');
  await page.waitForSelector('#lista >> text=Pan & <b>leche</b>');
  expect(await page.textContent('#h-sub')).toBe('1 cosa');
  expect(await page.textContent('#nav .badge')).toBe('1');

  await page.click('#toast [data-accion="deshacer"]');
  await page.waitForSelector('#toast >> text=Deshecho: el pan');
  expect(await page.locator('#lista .fila').count()).toBe(0);

  await page.click('[data-accion="anadir"]');
  // Gone before the save's pause is over: closing the app loses nothing.
  await page.reload();
  await lista(page);
  expect(await olva(page, 'o.estado().compra.length')).toBe(1);
  expect(quejas).toEqual([]);
});

test('the offer to undo takes back the change that it names, and leaves a later one', async () => {
  const { page } = await enLista();
  await page.click('[data-accion="anadir"]');
  await olva(page, 'o.recordar("otra cosa", ["compra"], ["compra"])');
  await olva(page, '(o.estado().compra.push({ p: "sal", nombre: "Sal" }), o.guardar())');
  await page.click('#toast [data-accion="deshacer"]');
  await page.waitForSelector('#toast >> text=Deshecho: el pan');
  expect(await page.locator('#lista .fila').allTextContents()).toEqual(['Salver']);
});

test('the list of changes loses the one that was undone, and offers the next', async () => {
  const { page } = await enLista();
  await page.click('[data-accion="anadir"]');
  // A double tap ticks it, and leaves it ticked.
  await dobleToque(page, '#lista .fila');
  await page.waitForSelector('#lista .fila[aria-pressed="true"]');
  await page.click('[data-accion="ver-deshacer"]');
  const filas = page.locator('#hoja .fila-t b');
  expect(await filas.allTextContents()).toEqual(['lo tachado', 'el pan']);
  for (const quedan of [['el pan'], []]) {
    await page.click('#hoja [data-accion="deshacer"]');
    expect(await filas.allTextContents()).toEqual(quedan);
  }
  expect(await olva(page, 'o.estado().compra.length')).toBe(0);
});

test('a double tap on undo does not press what the toast covered', async () => {
  const { page } = await enLista();
  await page.click('[data-accion="anadir"]');
  await page.evaluate(() =>
    document
      .querySelector('#lista')
      ?.insertAdjacentHTML(
        'afterend',
        '<button data-accion="anadir" style="position: fixed; inset: 50% 0 0"></button>',
      ),
  );
  await dobleToque(page, '#toast [data-accion="deshacer"]');
  await pasada(page);
  expect(await olva(page, 'o.estado().compra.length')).toBe(0);
});

test('undone by keyboard, the focus goes back to where the change was made', async () => {
  const { page } = await enLista();
  await page.focus('[data-accion="anadir"]');
  await page.keyboard.press('Enter');
  await page.focus('#toast button');
  await page.keyboard.press('Enter');
  await page.waitForSelector('#toast >> text=Deshecho: el pan');
  expect(await page.evaluate(() => document.activeElement?.getAttribute('data-accion'))).toBe('anadir');
});

test('the innermost action wins, with the parameters of its own element, by finger and by key', async () => {
  const { page } = await enLista();
  await page.click('[data-accion="anadir"]');
  await page.click('#lista .chip i');
  expect(await page.textContent('#visto')).toBe('c0');
  expect(await page.getAttribute('#lista .fila', 'aria-pressed')).toBe('false');
  await page.keyboard.press('Escape');
  expect(await page.isVisible('#hoja')).toBe(false);

  await page.focus('#lista .chip');
  await page.keyboard.press('Space');
  expect(await page.textContent('#visto')).toBe('c0');
});

test('a repaint keeps the focus on the control and flashes the row once', async () => {
  const { page } = await enLista();
  await page.click('[data-accion="anadir"]');
  await page.focus('#lista .fila');
  await page.keyboard.press('Enter');
  await page.waitForSelector('#lista .fila.destello[aria-pressed="true"]');
  expect(await page.evaluate(() => document.activeElement?.getAttribute('data-accion'))).toBe('tachar');
  await olva(page, 'o.invalidar("compra")');
  await pasada(page);
  expect(await page.locator('.destello').count()).toBe(0);
});

test('what comes out as it was is left alone, save for what was typed or touched', async () => {
  const { page } = await app.abre();
  await lista(page);
  const campo = await page.$('#anio');
  const repinta = async () => {
    await olva(page, 'o.invalidar("hoy")');
    await pasada(page);
    return campo!.evaluate(el => el.isConnected);
  };
  expect(await repinta()).toBe(true);
  await page.fill('#anio', '2050');
  await repinta();
  expect(await page.inputValue('#anio')).toBe('0');
  await page.evaluate(() => document.querySelector('#hoy-cuerpo p')!.classList.add('on'));
  await repinta();
  expect(await page.getAttribute('#hoy-cuerpo p', 'class')).toBeNull();
});

test('marks of one handler give one pass, in the order of the page', async () => {
  const { page } = await enLista();
  await pasada(page);
  await olva(page, 'o.pintadas()');
  await olva(page, 'o.invalidar("compra")');
  await olva(page, '(o.invalidar("compra"), o.invalidar("hoy"), o.pintadas())');
  await pasada(page);
  expect(await olva(page, 'o.pintadas()')).toEqual(['hoy', 'compra']);
});

test('what costs is painted only in view, and each time that it comes into view', async () => {
  const { page } = await enLista();
  await pasada(page);
  await olva(page, 'o.pintadas()');
  const pintadas = async () => {
    await pasada(page);
    return olva(page, 'o.pintadas()');
  };
  await olva(page, 'o.invalidar("agenda")');
  expect(await pintadas()).toEqual([]);
  await page.click('#tab-hoy');
  expect(await pintadas()).toEqual([]);
  await page.click('#sub-hoy [data-s="mes"]');
  expect(await pintadas()).toEqual(['mes']);
  await page.click('#tab-casa');
  await page.click('#tab-hoy');
  expect(await pintadas()).toEqual(['mes']);
});

test('a painter that throws leaves a retry card and the rest alive', async () => {
  const { page } = await enLista();
  await page.click('[data-accion="romper"]');
  await page.waitForSelector('#lista >> text=No he podido pintar la compra');
  expect(await registro(page)).toContain('pintar:compra');
  await page.click('#tab-hoy');
  expect(await page.textContent('#hoy-cuerpo p')).toBe('Hoy 0');

  await page.click('#tab-casa');
  await page.click('[data-accion="arreglar"]');
  await page.click('#lista [data-accion="repintar"]');
  expect(await page.textContent('#lista')).toBe('');
});

test('a screen whose painter failed comes back with the next opening', async () => {
  const { page } = await enLista();
  await page.click('[data-accion="romper"]');
  await olva(page, '(o.abrirPantalla("aj-datos"), 0)');
  expect(await page.textContent('#aj-datos')).toContain('No he podido pintar esta pantalla');
  await page.click('#aj-datos [data-cerrar-pantalla]');
  await page.click('[data-accion="arreglar"]');
  await olva(page, '(o.abrirPantalla("aj-datos"), 0)');
  expect(await page.textContent('#aj-datos .pantalla-cuerpo')).toBe('0');
});

test('a handler that fails says so, is logged, and the next tap works', async () => {
  const { page } = await enLista();
  await page.click('[data-accion="anadir"]');
  await page.click('#lista .chip');
  await page.click('[data-accion="falla"]');
  await page.waitForSelector('#toast >> text=No he podido hacer eso');
  expect(await registro(page)).toContain('clic:falla');
  await page.click('.hoja-x');
  await page.waitForSelector('#hoja', { state: 'hidden' });
});

test('with the dark theme on the root, segmented controls and actions still get their taps', async () => {
  const { page } = await enLista();
  await page.click('#tema');
  await page.click('#tema');
  expect(await page.getAttribute('html', 'data-tema')).toBe('oscuro');
  await page.click('#seg-tienda button');
  expect(await olva(page, 'o.vista().tienda')).toBe('una');
  await page.click('[data-accion="anadir"]');
  expect(await olva(page, '[o.estado().compra.length, o.estado().tema]')).toEqual([1, 'oscuro']);
});

test('dragging over a long chart chooses a range, and a press that hardly moves stays a tap', async () => {
  const { page } = await enLista();
  await page.click('#sub-compra [data-s="antojos"]');
  const caja = (await page.locator('#largo').boundingBox())!;
  const arrastra = async (desde: number, hasta: number) => {
    await page.mouse.move(caja.x + desde, caja.y + 60);
    await page.mouse.down();
    await page.mouse.move(caja.x + hasta, caja.y + 60);
    const bandas = await page.locator('.graf-banda').count();
    await page.mouse.up();
    expect(await page.locator('.graf-banda').count()).toBe(0);
    return [bandas, ...(await olva<string[]>(page, 'o.tramos()'))];
  };
  expect(await arrastra(270, 60)).toEqual([1, 'super 2 9']);
  expect(await arrastra(150, 600)).toEqual([1, 'super 5 10']);
  expect(await arrastra(145, 155)).toEqual([1]);
  expect(await arrastra(145, 153)).toEqual([0, 'mes']);
});

test('with two screens open each keeps its own scroll position through a repaint', async () => {
  const { page } = await enLista();
  await olva(page, '(o.abrirPantalla("aj-salud"), 0)');
  const rueda = (id: string, y?: number) =>
    page.evaluate(
      ([sel, alto]) => {
        const caja = document.querySelector(`${sel} .pantalla-cuerpo`)!;
        if (alto !== undefined) caja.scrollTop = alto as number;
        return caja.scrollTop;
      },
      [`#${id}`, y] as const,
    );
  await rueda('aj-salud', 400);
  await olva(page, '(o.abrirPantalla("aj-datos"), 0)');
  await rueda('aj-datos', 900);
  await olva(page, '(o.estado().compra.push({ id: "x" }), o.invalidar("aj-datos", "aj-salud"))');
  await pasada(page);
  expect(await page.textContent('#fondo')).toBe('1');
  expect([await rueda('aj-salud'), await rueda('aj-datos')]).toEqual([400, 900]);
});

const enfocado = (page: Page) =>
  page.evaluate(() => document.activeElement?.id || document.activeElement?.getAttribute('aria-label'));

test('a screen opens on its way back, where a second Enter changes nothing, and Tab stays inside', async () => {
  const { page } = await enLista();
  // While it still slides in.
  await page.emulateMedia({ reducedMotion: 'no-preference' });
  await olva(page, '(o.abrirPantalla("aj-salud"), 0)');
  const vuelta = [await enfocado(page)];
  for (const tecla of ['Tab', 'Tab', 'Shift+Tab']) {
    await page.keyboard.press(tecla);
    vuelta.push(await enfocado(page));
  }
  expect(vuelta).toEqual(['Volver', 'campo', 'boton', 'campo']);
});

test('back from what lay over it, a screen keeps its control: no field is passed, which would call a keyboard', async () => {
  const { page } = await enLista();
  await olva(page, '(o.abrirPantalla("aj-salud"), 0)');
  await page.focus('#boton');
  await olva(page, '(o.abrirPantalla("aj-datos"), 0)');
  const pasados = await page.evaluate(async () => {
    const ids: string[] = [];
    document.addEventListener('focusin', ({ target }) => ids.push((target as Element).id));
    document.querySelector<HTMLElement>('#aj-datos [data-cerrar-pantalla]')?.click();
    await new Promise(requestAnimationFrame);
    return ids;
  });
  expect(pasados).toEqual(['boton']);
});

test('one step back closes the top layer, and focus returns to what opened it', async () => {
  const { page } = await enLista();
  await page.click('[data-accion="anadir"]');
  await page.focus('#abrir-ajustes');
  await page.keyboard.press('Enter');
  await olva(page, '(o.abrirPantalla("aj-datos"), 0)');
  expect(await olva(page, 'o.pantallasAbiertas()')).toBe(2);
  for (const quedan of [1, 0]) {
    await page.keyboard.press('Escape');
    expect(await olva(page, 'o.pantallasAbiertas()')).toBe(quedan);
  }
  expect(await page.evaluate(() => document.activeElement?.id)).toBe('abrir-ajustes');
  await page.keyboard.press('Escape');
  expect(await olva(page, 'o.vista().panel')).toBe('hoy');
});

test("in a browser, the phone's back button goes one step back in place of leaving", async () => {
  const { page } = await enLista();
  await page.click('#abrir-ajustes');
  // With the app's own key out of the way, the key asks the browser for what the phone's button asks.
  await page.evaluate(() => addEventListener('keydown', e => e.stopImmediatePropagation(), true));
  for (const quedan of [
    [0, 'casa'],
    [0, 'hoy'],
  ]) {
    await page.keyboard.press('Escape');
    await pasada(page);
    expect(await olva(page, '[o.pantallasAbiertas(), o.vista().panel]')).toEqual(quedan);
  }
});

test.each([
  { clave: 'tareasAjustes', rehace: ['tareas'] },
  { clave: 'eventos', rehace: [] },
  { clave: 'fuera', rehace: ['zona'] },
])('undoing $clave brings back what hangs on it', async ({ clave, rehace }) => {
  const { page } = await enLista();
  await olva(page, `(o.recordar("algo", ["${clave}"], []), o.llamadas())`);
  await olva(page, 'o.deshacer()');
  expect(await olva(page, 'o.llamadas()')).toEqual([...rehace, 'subir', 'avisos']);
});

test('undoing the profile brings the meal slots back', async () => {
  const { page } = await enLista();
  await olva(page, '(o.recordar("la comida", ["perfil"], []), o.HUECOS.splice(2))');
  await olva(page, 'o.deshacer()');
  expect(await olva(page, 'o.HUECOS.length')).toBe(5);
});

test('a broken document is neither written nor uploaded; with storage full it is uploaded', async () => {
  const { page } = await enLista();
  await olva(page, 'o.llamadas()');
  await page.evaluate(() => {
    Storage.prototype.setItem = IDBObjectStore.prototype.put = () => {
      throw new Error('lleno');
    };
  });
  await olva(page, '(o.estado().vistoMes = "otro", o.guardar())');
  await page.waitForSelector('#toast >> text=No he podido guardar los cambios');
  expect(await olva(page, 'o.llamadas()')).toEqual(['subir', 'avisos']);
  await olva(page, '(o.estado().compra = {}, o.guardar())');
  expect(await olva(page, 'o.llamadas()')).toEqual([]);
});

test('a sheet that opens by itself waits for the one the user has open, and for what is being typed', async () => {
  const { page } = await enLista();
  await olva(page, 'o.hoja("Mía", "", "")');
  await olva(page, 'o.cuandoHojaLibre(() => o.hoja("Sola", "", ""))');
  expect(await page.textContent('#hoja-titulo')).toBe('Mía');
  await page.click('.hoja-x');
  await page.waitForSelector('#hoja-titulo >> text=Sola');
  await page.click('.hoja-x');

  await page.click('#tab-todo');
  await page.click('#busca-dest');
  await olva(page, 'o.cuandoHojaLibre(() => o.hoja("Otra", "", ""))');
  await page.keyboard.type('leche de avena');
  expect(await page.inputValue('#busca-dest')).toBe('leche de avena');
  await page.locator('#busca-dest').blur();
  await page.waitForSelector('#hoja:not([hidden]) >> text=Otra');
});

test('coming back during the welcome leaves the week for its answers', async () => {
  const { page } = await enLista();
  const vuelve = (conBienvenida: boolean) =>
    page.evaluate(abierta => {
      document.getElementById('bienvenida')!.hidden = !abierta;
      document.dispatchEvent(new Event('visibilitychange'));
    }, conBienvenida);
  await olva(page, 'o.llamadas()');
  await vuelve(true);
  expect(await olva(page, 'o.llamadas()')).not.toContain('semana');
  await vuelve(false);
  expect(await olva(page, 'o.llamadas()')).toContain('semana');
});

test('a block painted again is what it would be painted fresh, and keeps in place what did not change', async () => {
  const { page } = await enLista();
  const fallos = await page.evaluate(() => {
    const pon = __olva.pon as (donde: Element, marcado: string) => void;
    let semilla = 7;
    const azar = (n: number) => (semilla = (semilla * 48271) % 2147483647) % n;
    const relleno = `<p hidden>${'.'.repeat(1000)}</p>`;
    const fila = (id: number) =>
      `<div class="fila${azar(3) ? '' : ' hecha'}"${azar(4) ? '' : ' title="x"'}><button data-accion="ver" data-id="${id}"><b>Cosa ${id}</b>${azar(3) ? '<small>algo</small>' : ''}</button>${azar(5) ? '' : `<input value="${azar(9)}">`}${azar(9)}</div>`;
    const lista = () =>
      Array.from({ length: 12 }, (_, i) => i)
        .filter(() => azar(5))
        .sort(() => azar(7) - 1)
        .map(fila)
        .join('') + relleno;
    const caja = document.body.appendChild(document.createElement('div'));
    const limpia = document.createElement('div');
    const mal: string[] = [];
    for (let i = 0; i < 400; i++) {
      const marcado = lista();
      pon(caja, marcado);
      limpia.innerHTML = marcado;
      if (!caja.isEqualNode(limpia)) mal.push(caja.innerHTML);
    }
    pon(caja, `<b id="uno">1</b><i>2</i>${relleno}`);
    const uno = caja.firstChild;
    pon(caja, `<b id="uno">1</b><i>3</i>${relleno}`);
    if (caja.firstChild !== uno) mal.push('no se quedó');
    return mal.slice(0, 2);
  });
  expect(fallos).toEqual([]);
});
