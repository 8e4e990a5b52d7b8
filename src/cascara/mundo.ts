// The three holders that every screen reads.

import type { Documento } from '../estado/documento';
import type {
  DatosCafe,
  DatosConsejos,
  DatosDisponibilidad,
  DatosFestivos,
  DatosPlatosBase,
  DatosRecordatorios,
  DatosTareas,
  Tarea,
  Zona,
} from '../nucleo/tipos/casa';
import type { DatosFuera, DatosProductos, DatosRecetas, Producto, Receta } from '../nucleo/tipos/comida';
import type { DatosPasillos, DatosPrecios, DatosTiendas, Pasillo, Tienda } from '../nucleo/tipos/compra';
import type { CategoriasGasto } from '../nucleo/tipos/dinero';
import type { Panel, Tira } from './area';

/**
 * The user's document. Loading, importing, restoring and syncing replace it as a whole: keep no reference to
 * it, nor to a record of it, across an `await`.
 */
export let S: Documento = undefined as unknown as Documento;
export const ponerS = (documento: Documento) => {
  S = documento;
};

/** The data files. An area whose file has no type here adds it: see `vista.ts` in src/areas/LEEME.md. */
export interface Datos {
  recetas: DatosRecetas;
  /** Of the recipes: they come apart from them. */
  pasos: { recetas: Pick<Receta, 'id' | 'pasos'>[] };
  productos: DatosProductos;
  disponibilidad: DatosDisponibilidad;
  tareas: DatosTareas;
  pasillos: DatosPasillos;
  tiendas: DatosTiendas;
  recordatorios: DatosRecordatorios;
  consejos: DatosConsejos;
  platos_base: DatosPlatosBase;
  precios: DatosPrecios;
  fuera: DatosFuera;
  categorias_gasto: CategoriasGasto;
  festivos: DatosFestivos;
  cafe: DatosCafe;
  nube: { projectId: string; apiKey?: string; clientIdWeb?: string; puente?: string; puenteBanco?: string };
  // Built from them at each start.
  iProd: Map<string, Producto>;
  iReceta: Map<string, Receta>;
  iPasillo: Map<string, Pasillo>;
  iAlias: Map<string, string | undefined>;
  iTarea: Map<string, Tarea>;
  iTienda: Map<string, Tienda>;
  iZona: Map<string, Zona>;
  tareasBase: Tarea[];
}
export const D = {} as Datos;
/** Taps and returns can come while the data is on its way, or after a start that failed for want of it. */
export const hayDatos = (): boolean => !!D.iProd;

/** What belongs to the view only; never saved. Areas add fields of their own: see src/areas/LEEME.md. */
export interface Vista {
  panel: Panel;
  sub: Partial<Record<Tira, string>>;
  mes: string;
  diaSel: string;
  destello: string | null;
  semana: number;
  abierto: Record<string, boolean>;
  seresTab: string;
  hogarTab: string;
  cuidadosTab: string;
  papelesTab?: string;
  cuerpoTab?: string;
  botiquinTab?: string;
  buscaDest: string;
  rac: Record<string, number>;
}
export const V = {
  panel: 'hoy',
  sub: {},
  mes: '',
  diaSel: '',
  destello: null,
  semana: 0,
  abierto: {},
  seresTab: '',
  hogarTab: '',
  cuidadosTab: '',
  buscaDest: '',
  rac: {},
} as Vista;
