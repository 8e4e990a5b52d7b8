// The last step of a build: the worker that keeps the app working without a network, with the list of what
// the build put out. Its cache takes its name from their content, so any change reaches every browser.

import { createHash } from 'node:crypto';
import { readdirSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { type Plugin, transformWithOxc } from 'vite';

const TRABAJADOR = 'sw.js';
/** Pictures of the app for the browser's install dialog: the app itself never shows them. */
const SIN_GUARDAR = /^medios\/|\.map$/;

export function ficherosDe(carpeta: string): string[] {
  const todos = readdirSync(carpeta, { recursive: true, withFileTypes: true })
    .filter(uno => uno.isFile())
    .map(uno =>
      join(uno.parentPath, uno.name)
        .slice(carpeta.length + 1)
        .replaceAll('\\', '/'),
    );
  return todos.filter(fichero => fichero !== TRABAJADOR && !SIN_GUARDAR.test(fichero)).sort();
}

export async function escribeTrabajador(carpeta: string, fuente: string) {
  const huella = createHash('sha256').update(fuente);
  const ficheros = ficherosDe(carpeta).map(fichero => {
    const suya = createHash('sha256')
      .update(readFileSync(join(carpeta, fichero)))
      .digest('base64');
    huella.update(fichero).update(suya);
    return [fichero, suya];
  });
  const cabeza = [
    `const CACHE = ${JSON.stringify(`olva-${huella.digest('hex').slice(0, 12)}`)};`,
    `const ASSETS = ${JSON.stringify(ficheros.filter(([fichero]) => fichero !== 'index.html'))};`,
  ];
  const { code } = await transformWithOxc(fuente, 'sw.ts');
  writeFileSync(join(carpeta, TRABAJADOR), [...cabeza, code].join('\n'));
}

export const sinRed = (): Plugin => ({
  name: 'sin-red',
  apply: 'build',
  writeBundle: {
    order: 'post',
    sequential: true,
    handler: ({ dir = 'dist' }) =>
      escribeTrabajador(dir, readFileSync(new URL('../src/sw.ts', import.meta.url), 'utf8')),
  },
});
