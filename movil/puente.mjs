// Starts the built app under the web half of the real bridge, with the methods that the installed plugins declare.
// The pretend phone answers behind it, so all that crosses is text, as on a phone. Says how the start went.

import { globSync, readFileSync } from 'node:fs';
import { chromium } from 'playwright-core';
import { preview, transformWithOxc } from 'vite';
import { buscaChromium } from '../herramientas/chromium.mjs';

const lee = ruta => readFileSync(new URL(ruta, import.meta.url), 'utf8');
const plugins = JSON.parse(lee('android/app/src/main/assets/capacitor.plugins.json')).map(
  ({ pkg, classpath }) => {
    const [fuente] = globSync(
      `node_modules/${pkg}/android/src/main/**/${classpath.split('.').at(-1)}.{java,kt}`,
    );
    const texto = lee(fuente);
    const metodos = texto.matchAll(/@PluginMethod(?:\(.*\))?\s+(?:(?:override|public) )*(?:fun|void) (\w+)/g);
    return {
      name: /@CapacitorPlugin\([^"]*"(\w+)"/.exec(texto)[1],
      methods: ['checkPermissions', 'requestPermissions', ...[...metodos].map(([, metodo]) => metodo)],
    };
  },
);
const falso = ['facilidades', 'movilFalso'].map(f =>
  lee(`../src/plataforma/${f}.ts`).replace(/^import [^;]*;$/gm, ''),
);
const { code } = await transformWithOxc(falso.join('\n'), 'falso.ts');
const guion = `{
${code.replace(/^export (?=class|const|function)|^export \{.*\};?$/gm, '')}
const falso = (globalThis.movilFalso = new MovilFalso());
const di = dicho => androidBridge.onmessage({ data: JSON.stringify(dicho) });
globalThis.androidBridge = { async postMessage(texto) {
  const { callbackId, pluginId, methodName, options } = JSON.parse(texto);
  if (methodName === 'addListener') return falso.puente.Plugins[pluginId].addListener(options.eventName, data =>
    di({ callbackId, success: true, save: true, data }));
  try { di({ callbackId, success: true, data: await falso.puente.Plugins[pluginId][methodName](options) }); }
  catch (error) { di({ callbackId, success: false, error: { message: error.message } }); }
} };
globalThis.Capacitor = { Plugins: {} };
${lee('node_modules/@capacitor/android/capacitor/src/main/assets/native-bridge.js')}
for (const { name, methods } of ${JSON.stringify(plugins)})
  Capacitor.Plugins[name] = Object.fromEntries([
    ['addListener', (suceso, oir) => Capacitor.addListener(name, suceso, oir)],
    ...methods.map(metodo => [metodo, datos => Capacitor.nativePromise(name, metodo, datos)]),
  ]);
}`;

const servidor = await preview({
  root: '..',
  logLevel: 'error',
  preview: { port: Number(process.env.PORT ?? 0), host: '127.0.0.1' },
});
const navegador = await chromium.launch({ executablePath: buscaChromium() });
try {
  const page = await navegador.newPage({ viewport: { width: 412, height: 915 }, locale: 'es-ES' });
  const errores = [];
  page.on('pageerror', error => errores.push(error.stack));
  await page.addInitScript(guion);
  await page.goto(`${servidor.resolvedUrls.local[0]}?demo`);
  const avisos = page.waitForFunction(() => movilFalso.pendientes.size);
  const dicho = await Promise.any([
    avisos.then(async cuantos => `arranca, ${await cuantos.jsonValue()} avisos`),
    page.locator('#fallo:visible').innerText(),
  ]);
  console.log([dicho, ...errores].join('\n\n'));
  process.exitCode = dicho.startsWith('arranca') && !errores.length ? 0 : 1;
} finally {
  await navegador.close();
  await servidor.close();
}
