import { readdirSync, readFileSync } from 'node:fs';
import type { Datos } from '../src/cascara';

const CARPETA = 'public/data/';
/** The data files as they ship, for unit tests. */
export const datosDeSerie = (): Datos =>
  Object.fromEntries(
    readdirSync(CARPETA).map(f => [f.replace('.json', ''), JSON.parse(readFileSync(CARPETA + f, 'utf8'))]),
  ) as unknown as Datos;
