// Joins the data files, as the app asks for them: the single ones stay beside them, for when that fails.

import { readFileSync } from 'node:fs';
import type { Plugin } from 'vite';
import { ficherosDe, juntos } from '../src/cascara/ficherosDatos.ts';

const leido = (f: string): unknown =>
  JSON.parse(readFileSync(new URL(`../public/data/${f}.json`, import.meta.url), 'utf8'));

export const datosJuntos = (): Plugin => ({
  name: 'datos-juntos',
  apply: 'build',
  generateBundle() {
    for (const primero of [true, false]) {
      const todos = Object.fromEntries(ficherosDe(primero).map(({ f }) => [f, leido(f)]));
      this.emitFile({ type: 'asset', fileName: juntos(primero), source: JSON.stringify(todos) });
    }
  },
});
