import { readFileSync } from 'node:fs';
import type { Page } from 'playwright-core';
import { transformWithOxc } from 'vite';
import type { MovilFalso } from '../src/plataforma/movilFalso';

declare global {
  /** The pretend phone of the page: `pagina.evaluate(() => movilFalso.llamado('compartir', 'share'))`. */
  var movilFalso: MovilFalso;
}

const carpeta = new URL('../src/plataforma/', import.meta.url);

/** Makes the page run as the installed phone app. Call it before going anywhere. */
export async function conMovil(pagina: Page) {
  const fuentes = ['facilidades.ts', 'movilFalso.ts'].map(f => readFileSync(new URL(f, carpeta), 'utf8'));
  const { code } = await transformWithOxc(
    fuentes.join('\n').replace(/^import [^;]*;$/gm, ''),
    'movilFalso.ts',
  );
  const guion = code.replace(/^export (?=class|const|function)/gm, '').replace(/^export \{.*\};?$/gm, '');
  await pagina.addInitScript(`{${guion}\nglobalThis.movilFalso = ponMovilFalso();}`);
}
