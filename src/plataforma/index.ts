import { conTiempo } from '../nucleo/conTiempo';
import { type Facilidades, PLUGINS } from './facilidades';
import { ponMovilFalso } from './movilFalso';

export { baseDatos } from './baseDatos';
export type * from './facilidades';
export { CAMARA_O_GALERIA } from './facilidades';
export * from './navegador';

/** What the phone app leaves in the page before anything of ours runs. */
export interface Puente {
  isNativePlatform?(): boolean;
  Plugins?: Record<string, unknown>;
  PluginHeaders?: { name: string }[];
}

const puente = () => (globalThis as { Capacitor?: Puente }).Capacitor;

// `?movil` opens a development build as if it were the phone; `movilFalso` in the console scripts it.
if (import.meta.env.DEV && globalThis.location && new URLSearchParams(location.search).has('movil'))
  Object.assign(globalThis, { movilFalso: ponMovilFalso() });

/** Whether this is the installed phone app. */
export const enApp = (): boolean => Boolean(puente()?.isNativePlatform?.());

/** A plugin can be in the package without being registered in the web view. */
export const hayPluginNativo = (nombre: string): boolean =>
  Boolean(puente()?.Plugins?.[nombre] || puente()?.PluginHeaders?.some(p => p.name === nombre));

const ESPERA = 5000;
const NADIE = Symbol('no contesta');

/** Files are asked for by buttons that would do nothing for ever: a phone that never answers is one that failed. */
const queConteste = (archivos: object) =>
  new Proxy(archivos, {
    get(suyo, metodo) {
      const hace = Reflect.get(suyo, metodo);
      if (typeof hace !== 'function') return hace;
      return async (...datos: unknown[]) => {
        // A large file takes its time.
        const tope = metodo === 'writeFile' ? 4 * ESPERA : ESPERA;
        const dicho = await conTiempo(Promise.resolve(hace.apply(suyo, datos)), tope, NADIE);
        if (dicho === NADIE) throw new Error(`el móvil no contesta: ${String(metodo)}`);
        return dicho;
      };
    },
  });

/** The phone's facilities, each undefined where it is missing: `movil.barras?.setStyle(…)`. */
export const movil: Readonly<Partial<Facilidades>> = Object.defineProperties(
  {},
  Object.fromEntries(
    Object.entries(PLUGINS).map(([facilidad, plugin]) => [
      facilidad,
      {
        enumerable: true,
        get: () => {
          const suyo = puente()?.Plugins?.[plugin];
          return suyo && facilidad === 'archivos' ? queConteste(suyo) : suyo;
        },
      },
    ]),
  ),
);
