import { existsSync } from 'node:fs';
import { delimiter, join } from 'node:path';

/** The shell without windows starts and runs twice as fast. */
const NOMBRES = [
  'chromium-headless-shell',
  'chromium',
  'chromium-browser',
  'google-chrome',
  'google-chrome-stable',
];

/** Path of a Chromium: the setting CHROMIUM, else the first one on PATH, else undefined. */
export function buscaChromium() {
  if (process.env.CHROMIUM) return process.env.CHROMIUM;
  for (const nombre of NOMBRES)
    for (const carpeta of (process.env.PATH ?? '').split(delimiter))
      if (existsSync(join(carpeta, nombre))) return join(carpeta, nombre);
  return undefined;
}
