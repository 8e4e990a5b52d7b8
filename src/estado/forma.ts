// The kinds that the app walks: a document may come from an old version, from a file or from a damaged disk.

import { esDia, hoyISO } from '../nucleo/fechas';
import { esMapa, esObjeto, type Mapa } from '../nucleo/mapa';
import { type Documento, S_VACIO } from './documento';

/** A mould is an example: "*" stands for every key of a map, and the one entry of a list for all of its entries. */
const REGISTROS = [{}];
const TEXTOS = [''];
/** A meal of the plan, or null where someone emptied it: that is not the same as one that nobody has planned. */
const HUECO = { mas: [{ r: '' }] };
/** What the phone has measured, or null while it has told nothing. */
const MEDIDO = { ejercicio: REGISTROS };
/** A day, or the time of one: what is no date would stop every screen that counts from it. */
const DIA = new Date(0);
/**
 * What the app asks of every record of a kind. Without it a dish would stop the start, a treatment silence all the others,
 * and anything else take its screen away.
 */
const RECETA = {
  equipo: TEXTOS,
  momento: TEXTOS,
  ingredientes: REGISTROS,
  nutricion: { kcal: 0, prot: 0, carb: 0, gras: 0 },
};
const TRATAMIENTO = { momentos: TEXTOS };
const VEHICULO = { hitos: REGISTROS, proximos: REGISTROS };
const PLANTA = { riegos: [DIA], abonos: [DIA] };
const MASCOTA = { tareas: TEXTOS, sanidad: [{ fecha: DIA }], peso: REGISTROS };
const PRENDA = { usos: [DIA] };
const CONTADOR = { lecturas: REGISTROS };
const PAPELES = { contratos: REGISTROS, garantias: REGISTROS, documentos: REGISTROS };
const CUMPLES = { personas: [{ nombre: '' }] };
const POR_DENTRO = {
  perfil: {
    alergias: TEXTOS,
    huecos: TEXTOS,
    vetosDia: { '*': { alergias: TEXTOS } },
    tupper: { '*': [0] },
    tupperDia: { '*': {} },
    composicion: { '*': {} },
    ademas: { siempre: { '*': TEXTOS } },
  },
  plan: { '*': { '*': HUECO } },
  congelador: [{ r: '', de: DIA, desde: DIA }],
  habituales: { '*': [] },
  recetas: [RECETA],
  prodProp: REGISTROS,
  despensa: { '*': { desde: DIA } },
  compradoEl: { '*': TEXTOS },
  noRepongo: TEXTOS,
  compra: [{ nombre: '', para: REGISTROS }],
  compras: REGISTROS,
  antojos: REGISTROS,
  temporizadores: REGISTROS,
  tareas: { '*': { ultima: DIA } },
  tareasProp: [{ frecuencia: 7 }],
  frec: { '*': 0 },
  listas: [{ items: REGISTROS }],
  eventos: REGISTROS,
  recProp: REGISTROS,
  fuera: [{ desde: DIA, hasta: DIA }],
  cal: { cals: TEXTOS, eventos: REGISTROS, cumples: REGISTROS },
  botiquin: { items: REGISTROS, tratamientos: [TRATAMIENTO], documentos: REGISTROS },
  salud: { datos: MEDIDO, agua: { '*': 0 }, energiaManual: { '*': 0 } },
  habitos: { lista: REGISTROS },
  fin: {
    movimientos: [{ fecha: '', concepto: '', cents: 0 }],
    cuentas: [{ nombre: '' }],
    saldos: { '*': [{ iso: '' }] },
    instantaneas: [{ iso: '' }],
    posiciones: [{ lotes: REGISTROS, ventas: REGISTROS, rentas: REGISTROS }],
    deudas: REGISTROS,
    nominas: REGISTROS,
  },
  cafe: { granos: REGISTROS },
  papeles: PAPELES,
  ocio: { titulos: REGISTROS },
  armario: { prendas: [PRENDA] },
  cumples: CUMPLES,
  suministros: { contadores: [CONTADOR] },
  vehiculos: [{ ...VEHICULO, repostajes: REGISTROS, lecturas: REGISTROS }],
  plantas: [PLANTA],
  ciclo: { reglas: [DIA] },
  deporte: { sesiones: REGISTROS, strava: { visto: DIA, sesiones: REGISTROS } },
  avisos: { ultimos: REGISTROS, puestos: REGISTROS },
  mascotas: [MASCOTA],
  bote: { apuntes: REGISTROS },
  ramitas: { apuntes: REGISTROS },
};

const deSuClase = (x: unknown, molde: unknown): boolean => {
  if (molde === DIA) return typeof x === 'string' && /^\d{4}-/.test(x) && !Number.isNaN(Date.parse(x));
  if (!esObjeto(molde)) return typeof x === typeof molde;
  if (Array.isArray(molde)) return Array.isArray(x);
  return esMapa(x) || (x === null && (molde === HUECO || molde === MEDIDO));
};

/** What stands in for a value of another kind. */
const enSuLugar = (molde: unknown): unknown => {
  if (molde === DIA) return '';
  return esObjeto(molde) ? (Array.isArray(molde) ? [] : {}) : molde;
};

/**
 * Drops the entries of another kind than the mould's, and gives such fields what the mould has; the value itself is of
 * its kind. Every start walks tens of thousands of records here.
 */
function moldea(valor: unknown, molde: unknown): unknown {
  if (!esObjeto(molde) || !esObjeto(valor)) return valor;
  if (Array.isArray(valor)) {
    const [moldeDeCada] = molde as unknown as unknown[];
    if (moldeDeCada === undefined) return valor;
    const entradas = valor.filter(x => deSuClase(x, moldeDeCada));
    return esObjeto(moldeDeCada) ? entradas.map(x => moldea(x, moldeDeCada)) : entradas;
  }
  const moldeComun = molde['*'];
  for (const clave in moldeComun === undefined ? molde : valor) {
    const dentro = valor[clave];
    const suMolde = moldeComun ?? molde[clave];
    if (dentro === undefined) continue;
    if (deSuClase(dentro, suMolde)) {
      if (esObjeto(suMolde)) valor[clave] = moldea(dentro, suMolde);
    } else if (moldeComun === undefined) valor[clave] = enSuLugar(suMolde);
    else delete valor[clave];
  }
  return valor;
}

/** Lists and records of another kind than by default count as missing. Figures and texts may be of several kinds. */
function comoElDefecto(valor: unknown, defecto: unknown): unknown {
  if (!esObjeto(defecto)) return esObjeto(valor) && defecto !== null ? defecto : valor;
  if (!deSuClase(valor, defecto)) return defecto;
  if (esMapa(valor) && esMapa(defecto))
    for (const clave of Object.keys(defecto))
      if (Object.hasOwn(valor, clave)) valor[clave] = comoElDefecto(valor[clave], defecto[clave]);
  return valor;
}

function completa(registros: unknown, molde: object) {
  if (!Array.isArray(registros)) return;
  for (const registro of registros)
    for (const [clave, suMolde] of Object.entries(molde))
      if (!Object.hasOwn(registro, clave)) registro[clave] = Array.isArray(suMolde) ? [] : { ...suMolde };
}

/** Brings each slice into its kind, once, so that no reader has to ask. What `pareceSano` judges is left to it. */
export function darForma(doc: Documento) {
  const trozos = doc as unknown as Mapa;
  for (const [clave, defecto] of Object.entries(S_VACIO()))
    if (!JUZGADAS.has(clave)) trozos[clave] = comoElDefecto(trozos[clave], defecto);
  for (const [clave, molde] of Object.entries(POR_DENTRO))
    if (deSuClase(trozos[clave], molde)) trozos[clave] = moldea(trozos[clave], molde);
  completa(doc.recetas, RECETA);
  completa(doc.botiquin.tratamientos, TRATAMIENTO);
  completa(doc.vehiculos, VEHICULO);
  completa(doc.plantas, PLANTA);
  completa(doc.mascotas, MASCOTA);
  completa(doc.armario.prendas, PRENDA);
  completa(doc.suministros.contadores, CONTADOR);
  completa([doc.papeles], PAPELES);
  completa([doc.cumples], CUMPLES);
  for (const plato of doc.congelador) if (!plato.de && !plato.desde) plato.desde = hoyISO();
  doc.cal = { ...S_VACIO().cal, ...doc.cal };
  // Old ones hold the whole date of birth.
  if (doc.perfil.nacimiento) doc.perfil.nacimiento = String(doc.perfil.nacimiento).slice(0, 4);
  if (!esDia(doc.semana)) doc.semana = '';
  if (!Array.isArray(doc.tipo) || !doc.tipo.length || !doc.tipo.every(esMapa)) doc.tipo = null;
}

const LISTAS = ['compra', 'eventos', 'recetas', 'recProp'];
const LISTAS_O_NADA = ['vehiculos', 'plantas', 'mascotas'];
const JUZGADAS = new Set([...LISTAS, ...LISTAS_O_NADA, 'cafe', 'despensa', 'tareas']);

/**
 * Whether the collections that every screen walks are what they claim to be. Not a validation: it keeps
 * a broken document from taking the place of a sound one.
 */
export function pareceSano(S: unknown): S is Documento {
  return (
    esObjeto(S) &&
    LISTAS.every(k => Array.isArray(S[k])) &&
    LISTAS_O_NADA.every(k => S[k] == null || Array.isArray(S[k])) &&
    (S.cafe == null || (esObjeto(S.cafe) && Array.isArray(S.cafe.tiros))) &&
    esObjeto(S.despensa) &&
    esObjeto(S.tareas)
  );
}
