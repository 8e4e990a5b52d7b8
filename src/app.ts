import { avisos } from './areas/avisos';
import { bienvenida } from './areas/bienvenida';
import { hoy } from './areas/hoy';
import { instalar } from './areas/instalar';
import { viajes } from './areas/viajes';
import type { Area } from './cascara';
import { empezar } from './cascara/inicio';

/**
 * What the first screen needs, in the order in which areas that share a section paint. Everything else stands in
 * `resto.ts`: before that screen a browser fetches no more than 150 KB.
 */
const AREAS: readonly Area[] = [avisos, viajes, hoy, bienvenida, instalar];

void empezar(AREAS, async () => (await import('./resto')).RESTO);
