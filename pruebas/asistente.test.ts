import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { type App, levanta, lista } from './app';
import { CONOCIDA, guardada } from './casa';
import { levantaProveedor } from './proveedorFalso';

let app: App;
let proveedor: Awaited<ReturnType<typeof levantaProveedor>>;
beforeAll(async () => {
  proveedor = await levantaProveedor();
  app = await levanta({ args: proveedor.args });
});
afterAll(async () => {
  await app.cierra();
  proveedor.cierra();
});

const CLAVE = 'sk-ant-secretisima-de-prueba-0001';

async function chat(asistente: object = {}, casa: object = {}) {
  const abierta = await app.abre({
    guardado: {
      ...guardada({ ...CONOCIDA, perfil: { modulos: { asistente: true } }, asistente, ...casa }),
      'olva-asistente-claves': JSON.stringify({ anthropic: CLAVE, gemini: CLAVE, groq: CLAVE }),
    },
  });
  await lista(abierta.page);
  await abierta.page.click('#abrir-asistente');
  return abierta;
}
async function pregunta(page: Page, texto: string) {
  await page.fill('#as-pregunta', texto);
  await page.press('#as-pregunta', 'Enter');
}

test.each(['anthropic', 'gemini', 'groq'])('%s answers while one reads', async cual => {
  proveedor.responde({ dice: ['Ceno ', '**sopa**', ' y pan.'], cada: 150, tokens: 5000 });
  const { page, quejas } = await chat({ proveedor: cual });
  await pregunta(page, '¿Qué ceno hoy?');
  await page.waitForSelector('#as-parcial >> text=Ceno');
  await page.waitForSelector('#as-charla .burbuja:not(.mia) b >> text=sopa');
  expect(quejas).toEqual([]);
  expect(proveedor.pedidas).toHaveLength(1);
});
