// The data files, in the order in which a message names them. The build reads this table too.

export interface Fichero {
  f: string;
  /** The file that holds it, when it has none of its own. */
  en?: string;
  /** Without it there is nothing to show. */
  esencial?: true;
  /** The first screen reads it; the others come after that screen. */
  primero?: true;
  /** Stands in for the file when it fails: the shape its readers expect, with nothing inside. */
  vacio: unknown;
  /** As it reads in "No he podido cargar …". */
  nombre: string;
}

const UNA_CAFETERA = {
  ventana: { tiempo: [25, 32], ratio: [1.8, 2.2] },
  tueste: { reposo: [7, 21], viejo: 45 },
  dosis: 18,
  valores: [],
};

export const FICHEROS: readonly Fichero[] = [
  { f: 'recetas', primero: true, esencial: true, vacio: { recetas: [] }, nombre: 'el recetario' },
  // Half of what the recipes weigh, and only who cooks reads them.
  { f: 'pasos', en: 'recetas', vacio: { recetas: [] }, nombre: 'los pasos de las recetas' },
  {
    f: 'productos',
    primero: true,
    esencial: true,
    vacio: { productos: [] },
    nombre: 'el catálogo de productos',
  },
  { f: 'disponibilidad', primero: true, esencial: true, vacio: null, nombre: 'la semana tipo' },
  { f: 'tareas', vacio: { zonas: [], tareas: [] }, nombre: 'las tareas de casa' },
  { f: 'pasillos', vacio: { pasillos: [] }, nombre: 'los pasillos del súper' },
  {
    f: 'tiendas',
    vacio: { tiendas: [], activas_por_defecto: [] },
    nombre: 'los supermercados',
  },
  { f: 'recordatorios', vacio: { recordatorios: [] }, nombre: 'los recordatorios' },
  { f: 'consejos', vacio: { bloques: [] }, nombre: 'los consejos' },
  { f: 'platos_base', vacio: { sesion: null, consejos: [] }, nombre: 'la sesión del domingo' },
  { f: 'precios', vacio: { precios: {} }, nombre: 'los precios' },
  { f: 'fuera', vacio: { tipos: [] }, nombre: 'lo que se come fuera' },
  { f: 'suplementos', vacio: { suplementos: [] }, nombre: 'los suplementos' },
  { f: 'nube', primero: true, vacio: { projectId: '' }, nombre: 'la configuración de la cuenta' },
  { f: 'plantas_tipos', vacio: { tipos: [], luces: [] }, nombre: 'el catálogo de plantas' },
  { f: 'canjes', vacio: { canjes: [] }, nombre: 'los canjes de la casa' },
  {
    f: 'ejercicios',
    vacio: { ejercicios: [], materiales: [], grupos: [], fuentes_generales: [] },
    nombre: 'el catálogo de ejercicios',
  },
  {
    f: 'carrera',
    vacio: { objetivos: [], niveles: [], fuentes: [], sesiones: {}, reglas: {} },
    nombre: 'los planes de carrera',
  },
  { f: 'deportes', vacio: { deportes: [], fuentes: [] }, nombre: 'los deportes' },
  { f: 'mascotas_tipos', vacio: { tipos: [] }, nombre: 'el catálogo de mascotas' },
  { f: 'prendas_tipos', vacio: { tipos: [], colores: [], partes: [] }, nombre: 'el catálogo de ropa' },
  {
    f: 'categorias_gasto',
    vacio: { categorias: [], clases_patrimonio: [] },
    nombre: 'las categorías de gasto',
  },
  { f: 'cambios', vacio: { versiones: [] }, nombre: 'qué ha cambiado' },
  { f: 'festivos', primero: true, vacio: { fijos: [] }, nombre: 'los festivos' },
  {
    f: 'contratos_tipos',
    vacio: { tipos: [], garantia_pistas: [], garantia_meses: 36, garantia_minimo_cents: 15000 },
    nombre: 'los tipos de contrato',
  },
  { f: 'botiquin_tipos', vacio: { tipos: [] }, nombre: 'los tipos del botiquín' },
  { f: 'habitos', vacio: { unidades: ['min'], sugerencias: [] }, nombre: 'las ideas de hábitos' },
  { f: 'cafe', vacio: UNA_CAFETERA, nombre: 'el diario de café' },
];

/** The two files into which the build joins them: two answers instead of some thirty. */
export const juntos = (primero: boolean): string => `data/juntos-${primero ? 'primero' : 'luego'}.json`;
export const ficherosDe = (primero: boolean): Fichero[] => FICHEROS.filter(uno => !!uno.primero === primero);
