// The document in pieces that tend to change together: a small change sends one small piece.

import { esMapa, type Mapa } from '../../mapa';
import { compara } from '../../orden';
import { ALCANCE, DEL_MOVIL } from '../alcance';
import { clon, leerRuta, ponerRuta, quitarRuta, type Ruta } from './valores';

/**
 * Each piece with its keys. A key that changes its piece needs a new schema version: until they are updated, the other
 * devices look for it where it was.
 */
export const BLOQUES = {
  ajustes: [
    ...['obj', 'equipo', 'tiendas', 'tema', 'avisos', 'horasTarea', 'perfil', 'asistente', 'tipo', 'tipoDia'],
    ...['modos', 'trabajo', 'frec', 'rec', 'recProp', 'gustos', 'vistoCambios', 'vistoMes'],
    'despensaSembrada',
  ],
  comida: [
    ...['plan', 'semana', 'sesion', 'recetas', 'prodProp', 'fotosRecetas', 'habituales'],
    ...['cafe', 'congelador', 'tiemposPaso'],
  ],
  compra: [
    ...['despensa', 'despensaFalto', 'compradoEl', 'noRepongo', 'compra', 'compras', 'codigos'],
    ...['ticketAprendidas', 'precios', 'gasto', 'antojos'],
  ],
  casa: [
    ...['tareas', 'tareasProp', 'tareasAjustes', 'cadenas', 'pospuestas', 'cadenasProp', 'hechasPor'],
    ...['asignaciones', 'reparto', 'ramitas', 'hogar', 'bote', 'fuera', 'fueraIgnora', 'suministros'],
    ...['plantas', 'mascotas', 'vehiculos', 'listas'],
  ],
  agenda: ['eventos', 'cumples', 'cal'],
  salud: ['salud', 'pesoManual', 'supl', 'deporte'],
  vida: ['diario', 'ciclo', 'armario', 'ocio', 'habitos'],
  papeles: ['papeles', 'botiquin'],
  dinero: ['fin'],
} satisfies Record<string, readonly string[]>;

/** Takes what no table names, such as what a newer version has added. */
export const OTROS = 'otros';

export const LOCALES: readonly string[] = Object.entries(ALCANCE)
  .filter(([, alcance]) => alcance === 'movil')
  .map(([clave]) => clave);
export const RUTAS_LOCALES: readonly Ruta[] = DEL_MOVIL.map(ruta => ruta.split('.'));

/** A list that travels by year. */
export const PARTICIONES = [
  { bloque: 'dinero', ruta: ['fin', 'movimientos'], prefijo: 'dinero-mov', campo: 'fecha' },
] as const;

/** What may be part of an address at the bridge. */
export const NOMBRE_VALIDO = /^[a-z][a-z0-9-]{0,40}$/;

const DE_CADA_CLAVE = new Map(
  Object.entries(BLOQUES).flatMap(([bloque, claves]) => claves.map(clave => [clave, bloque] as const)),
);
export const bloqueDe = (clave: string): string | undefined => DE_CADA_CLAVE.get(clave);

export type Bloques = Record<string, Mapa>;
/** A piece that comes from the cloud. */
export interface Llegada {
  valor: Mapa;
  /**
   * The last version that both know, whole. Without one nothing tells what was removed from what was never there:
   * all stays, and the cloud has the last word.
   */
  base?: Mapa;
  /** It was written after anybody last changed something here. */
  posterior: boolean;
}

type Particion = (typeof PARTICIONES)[number];

export const bloqueDelAnio = ({ prefijo, campo }: Particion, registro: unknown): string =>
  `${prefijo}-${/^\d{4}/.exec(String((esMapa(registro) && registro[campo]) || ''))?.[0] ?? 'sin'}`;

export const esDeAnio = (bloque: string): boolean =>
  PARTICIONES.some(({ prefijo }) => bloque.startsWith(`${prefijo}-`));

/** Shares all values with the document: for who is done with them before anybody changes it. */
export function enBloques(S: object): Bloques {
  const bloques: Bloques = {};
  for (const [clave, valor] of Object.entries(S))
    if (valor !== undefined && !LOCALES.includes(clave))
      (bloques[bloqueDe(clave) ?? OTROS] ??= {})[clave] = valor;
  for (const [clave = '', ...dentro] of RUTAS_LOCALES) {
    const bloque = bloques[bloqueDe(clave) ?? OTROS];
    if (bloque && clave in bloque) bloque[clave] = quitarRuta(bloque[clave], dentro);
  }
  for (const particion of PARTICIONES) {
    const lista = leerRuta(bloques[particion.bloque], particion.ruta);
    if (!Array.isArray(lista)) continue;
    bloques[particion.bloque] = quitarRuta(bloques[particion.bloque], particion.ruta) as Mapa;
    for (const registro of lista) {
      const delAnio = (bloques[bloqueDelAnio(particion, registro)] ??= { lista: [] });
      (delAnio.lista as unknown[]).push(registro);
    }
  }
  return bloques;
}

export const partir = (S: object): Bloques => enBloques(clon(S));

/** What stays as it is in a slice that comes: the device's own, and the lists that travel by themselves. */
const SE_QUEDAN: readonly Ruta[] = [...RUTAS_LOCALES, ...PARTICIONES.map(({ ruta }) => ruta)];

const clavesDe = (bloque: string, S: Mapa, llega: Mapa): readonly string[] =>
  bloque === OTROS
    ? Object.keys({ ...S, ...llega }).filter(clave => !bloqueDe(clave) && !LOCALES.includes(clave))
    : ((BLOQUES as Record<string, readonly string[]>)[bloque] ?? []);

function conLoQueSeQueda(clave: string, aqui: unknown, llega: unknown): unknown {
  let valor = clon(llega);
  for (const [deQue, ...dentro] of SE_QUEDAN) {
    if (deQue !== clave) continue;
    const queda = leerRuta(aqui, dentro);
    valor = queda === undefined ? quitarRuta(valor, dentro) : ponerRuta(valor, dentro, queda);
  }
  return valor;
}

function aplicarBloque(S: Mapa, bloque: string, llega: Mapa) {
  for (const clave of clavesDe(bloque, S, llega))
    if (llega[clave] !== undefined) S[clave] = conLoQueSeQueda(clave, S[clave], llega[clave]);
    else if (!PARTICIONES.some(({ ruta }) => ruta[0] === clave)) delete S[clave];
}

function aplicarAnios(S: Mapa, particion: Particion, bloques: Bloques): Mapa {
  const llegan = Object.keys(bloques)
    .filter(nombre => nombre.startsWith(`${particion.prefijo}-`))
    .sort(compara);
  const nuevos = llegan.flatMap(nombre => clon(bloques[nombre]?.lista as unknown[]) ?? []);
  const lista = leerRuta(S, particion.ruta);
  if (!llegan.length || (!nuevos.length && !Array.isArray(lista))) return S;
  const quedan = (Array.isArray(lista) ? lista : []).filter(
    registro => !llegan.includes(bloqueDelAnio(particion, registro)),
  );
  const dia = (registro: unknown) => String((esMapa(registro) && registro[particion.campo]) || '');
  const todos = [...quedan, ...nuevos].sort((a, b) => compara(dia(a), dia(b)));
  return ponerRuta(S, particion.ruta, todos) as Mapa;
}

/** A new state with those pieces in it. The others stay as they are. */
export function aplicar<T extends object>(S: T, bloques: Bloques): T {
  const nuevo = { ...S } as Mapa;
  for (const [bloque, llega] of Object.entries(bloques))
    if (!esDeAnio(bloque)) aplicarBloque(nuevo, bloque, llega);
  return PARTICIONES.reduce((doc, particion) => aplicarAnios(doc, particion, bloques), nuevo) as T;
}

/** The document that these pieces make up, in whichever of them an older version kept a key. */
export function juntar(bloques: Bloques): Mapa {
  const deAnios = Object.entries(bloques).filter(([bloque]) => esDeAnio(bloque));
  const otros = Object.entries(bloques).filter(([bloque]) => !esDeAnio(bloque));
  return aplicar(Object.assign({}, ...otros.map(([, valor]) => clon(valor))), Object.fromEntries(deAnios));
}

/** A newer version may keep keys there that this one does not know: they stay as they were last seen. */
export function conLoDesconocido(bloque: string, aqui: Mapa, visto: Mapa): Mapa {
  if (esDeAnio(bloque)) return aqui;
  const deAqui = (clave: string) => (bloqueDe(clave) ?? OTROS) === bloque || LOCALES.includes(clave);
  const desconocido = Object.entries(visto).filter(([clave]) => !deAqui(clave));
  return { ...Object.fromEntries(desconocido), ...aqui };
}
