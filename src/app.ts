import { ajustes } from './areas/ajustes';
import { ajustesComida } from './areas/ajustesComida';
import { antojos } from './areas/antojos';
import { bienvenida } from './areas/bienvenida';
import { codigos } from './areas/codigos';
import { comida } from './areas/comida';
import { compra } from './areas/compra';
import { copias } from './areas/copias';
import { despensa } from './areas/despensa';
import { hoy } from './areas/hoy';
import { instalar } from './areas/instalar';
import { mapa } from './areas/mapa';
import { novedades } from './areas/novedades';
import { recetario } from './areas/recetario';
import { tickets } from './areas/tickets';
import type { Area } from './cascara';
import { empezar } from './cascara/inicio';

/** The areas of the app, in the order in which they paint where several share a section. */
const AREAS: readonly Area[] = [
  hoy,
  comida,
  recetario,
  ajustesComida,
  compra,
  despensa,
  antojos,
  tickets,
  codigos,
  mapa,
  ajustes,
  copias,
  bienvenida,
  novedades,
  instalar,
];

void empezar(AREAS);
