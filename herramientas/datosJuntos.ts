// Joins the data files, as the app asks for them: the single ones stay beside them, for when that fails.

import { readFileSync } from 'node:fs';
import type { Plugin } from 'vite';
import { type Fichero, ficherosDe, juntos } from '../src/cascara/ficherosDatos.ts';
import type { Receta } from '../src/nucleo/tipos/comida.ts';

const leido = (f: string) =>
  JSON.parse(readFileSync(new URL(`../public/data/${f}.json`, import.meta.url), 'utf8'));

/** The recipes come without their steps, and these on their own. */
function deSuFichero({ f, en = f }: Fichero): unknown {
  const datos = leido(en);
  if (f === 'recetas') return { ...datos, recetas: datos.recetas.map(({ pasos, ...una }: Receta) => una) };
  if (f === 'pasos') return { recetas: datos.recetas.map(({ id, pasos }: Receta) => ({ id, pasos })) };
  return datos;
}

export const datosJuntos = (): Plugin => ({
  name: 'datos-juntos',
  apply: 'build',
  // What the first screen reads is on its way while the app itself still comes.
  transformIndexHtml: () => [
    { tag: 'link', attrs: { rel: 'preload', as: 'fetch', crossorigin: true, href: `./${juntos(true)}` } },
  ],
  generateBundle() {
    for (const primero of [true, false]) {
      const todos = Object.fromEntries(ficherosDe(primero).map(uno => [uno.f, deSuFichero(uno)]));
      this.emitFile({ type: 'asset', fileName: juntos(primero), source: JSON.stringify(todos) });
    }
  },
});
