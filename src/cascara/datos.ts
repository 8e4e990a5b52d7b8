// The data files: each loads on its own, so that a broken one empties its section and nothing else.

import { anotar } from '../nucleo/registro';
import { D, type Datos } from './mundo';

interface Fichero {
  f: string;
  /** Without it there is nothing to show. */
  esencial?: true;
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
  { f: 'recetas', esencial: true, vacio: { recetas: [] }, nombre: 'el recetario' },
  { f: 'productos', esencial: true, vacio: { productos: [] }, nombre: 'el catálogo de productos' },
  { f: 'disponibilidad', esencial: true, vacio: null, nombre: 'la semana tipo' },
  { f: 'tareas', vacio: { zonas: [], tareas: [] }, nombre: 'las tareas de casa' },
  { f: 'pasillos', vacio: { pasillos: [] }, nombre: 'los pasillos del súper' },
  { f: 'tiendas', vacio: { tiendas: [], activas_por_defecto: [] }, nombre: 'los supermercados' },
  { f: 'recordatorios', vacio: { recordatorios: [] }, nombre: 'los recordatorios' },
  { f: 'consejos', vacio: { bloques: [] }, nombre: 'los consejos' },
  { f: 'platos_base', vacio: { sesion: null, consejos: [] }, nombre: 'la sesión del domingo' },
  { f: 'precios', vacio: { precios: {} }, nombre: 'los precios' },
  { f: 'fuera', vacio: { tipos: [] }, nombre: 'lo que se come fuera' },
  { f: 'suplementos', vacio: { suplementos: [] }, nombre: 'los suplementos' },
  { f: 'nube', vacio: { projectId: '' }, nombre: 'la configuración de la cuenta' },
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
  { f: 'festivos', vacio: { fijos: [] }, nombre: 'los festivos' },
  {
    f: 'contratos_tipos',
    vacio: { tipos: [], garantia_pistas: [], garantia_meses: 36, garantia_minimo_cents: 15000 },
    nombre: 'los tipos de contrato',
  },
  { f: 'botiquin_tipos', vacio: { tipos: [] }, nombre: 'los tipos del botiquín' },
  { f: 'habitos', vacio: { unidades: ['min'], sugerencias: [] }, nombre: 'las ideas de hábitos' },
  { f: 'cafe', vacio: UNA_CAFETERA, nombre: 'el diario de café' },
];

async function unFichero({ f, vacio }: Fichero): Promise<{ f: string; ok: boolean; valor: unknown }> {
  try {
    const respuesta = await fetch(`data/${f}.json`);
    if (!respuesta.ok) throw new Error(`HTTP ${respuesta.status}`);
    const valor: unknown = await respuesta.json();
    if (typeof valor !== 'object' || valor === null) throw new Error('no es un objeto');
    return { f, ok: true, valor };
  } catch (error) {
    anotar(`datos:${f}`, error);
    return { f, ok: false, valor: structuredClone(vacio) };
  }
}

const indice = <T extends { id: string }>(lista: readonly T[] | undefined) =>
  new Map((lista ?? []).map(uno => [uno.id, uno]));

/** Starts reading every file. It never fails. */
export const leerDatos = () => Promise.all(FICHEROS.map(unFichero));

/** Fills `D` and gives the files that failed; fails itself only when an essential one did. */
export async function cargarDatos(leyendo = leerDatos()): Promise<Fichero[]> {
  const leidos = await leyendo;
  Object.assign(D, Object.fromEntries(leidos.map(({ f, valor }) => [f, valor])));
  const fallidos = FICHEROS.filter((_, i) => !leidos[i]?.ok);
  const faltan = fallidos.filter(fichero => fichero.esencial);
  if (faltan.length)
    throw new Error(`Faltan datos que la app necesita: ${faltan.map(({ nombre }) => nombre).join(', ')}.`);
  const { tareas, zonas } = D.tareas;
  Object.assign(D, {
    iProd: indice(D.productos.productos),
    // The first of a repeated id wins, as when walking the list.
    iReceta: indice([...D.recetas.recetas].reverse()),
    iPasillo: indice(D.pasillos.pasillos),
    iAlias: new Map(
      Object.entries(D.recetas.alias ?? {}).map(([vieja, a]) => [vieja, typeof a === 'string' ? a : a?.r]),
    ),
    tareasBase: tareas ?? [],
    iTarea: indice(tareas),
    iTienda: indice(D.tiendas.tiendas),
    iZona: indice(zonas),
  } satisfies Partial<Datos>);
  return fallidos;
}

/** Address of the app's own bridge service; empty switches off whatever needs it. */
export const basePuente = (): string => D.nube?.puente || D.nube?.puenteBanco || '';
