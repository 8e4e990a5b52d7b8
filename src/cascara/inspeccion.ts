import { HUECOS, huecosFuera } from '../nucleo/comida/huecos';
import { sumaDias } from '../nucleo/fechas';
import type { Area } from './area';
import { productos } from './catalogo';
import { deshacer, guardar } from './guardado';
import { D, S, V } from './mundo';
import { abrirPantalla, irA, irASub } from './navegacion';
import { PANTALLAS } from './pantallas';
import { invalidar, trasRepintar } from './pintar';
import { vecinos } from './vecinos';

declare global {
  var __olva: {
    invalidar: typeof invalidar;
    guardar: typeof guardar;
    pintado(): Promise<void>;
    [mas: string]: unknown;
  };
}

const ES_LOCAL = /^(localhost$|127\.)/;

/** On the local host, lets the console and other local pages look into the running app and drive it. */
export function publicarInspeccion(areas: readonly Area[]) {
  if (!ES_LOCAL.test(location.hostname)) return;
  const propias = {
    estado: () => S,
    datos: () => D,
    vista: () => V,
    pantallasAbiertas: () => PANTALLAS.length,
    sumaDias,
    HUECOS,
    huecosFuera,
    abrirPantalla,
    guardar,
    invalidar,
    irA,
    irASub,
    productos,
    deshacer,
    vecinos,
    pintado: () => new Promise<void>(trasRepintar),
  };
  window.__olva = Object.assign(window.__olva ?? propias, ...areas.map(area => area.inspeccion));
}
