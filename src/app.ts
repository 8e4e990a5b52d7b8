import { avisos } from './areas/avisos';
import { bienvenida } from './areas/bienvenida';
import { comida } from './areas/comida';
import { compra } from './areas/compra';
import { despensa } from './areas/despensa';
import { hoy } from './areas/hoy';
import { novedades } from './areas/novedades';
import { recetario } from './areas/recetario';
import { viajes } from './areas/viajes';
import type { Area } from './cascara';
import { empezar } from './cascara/inicio';

/**
 * What the first screen needs, in the order in which areas that share a section paint. Everything else stands in
 * `resto.ts`: before that screen a browser fetches no more than 200 KB.
 */
const AREAS: readonly Area[] = [
  avisos,
  viajes,
  hoy,
  comida,
  recetario,
  compra,
  despensa,
  bienvenida,
  novedades,
];

void empezar(AREAS, async () => (await import('./resto')).RESTO);
