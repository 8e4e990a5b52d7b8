// Barcodes are learned from the user. For a new one an open product database is asked for a name to propose.

import { conPlazo } from '../conPlazo';
import { hoyISO } from '../fechas';
import { deXml } from '../ficheros/referencias';
import { sinTildes } from '../formato';
import type { Alergeno, Nutrientes, Producto } from '../tipos/comida';
import type { CodigoAprendido, CodigosAprendidos } from '../tipos/compra';

const SERVIDOR = 'https://world.openfoodfacts.org';
const CAMPOS =
  'product_name,product_name_es,brands,quantity,product_quantity,product_quantity_unit,nutriments,' +
  'nutriscore_grade,nova_group,allergens_tags';

export const ALERGENOS_OFF: ReadonlyMap<unknown, Alergeno> = new Map([
  ['en:gluten', 'gluten'],
  ['en:crustaceans', 'crustaceos'],
  ['en:eggs', 'huevos'],
  ['en:fish', 'pescado'],
  ['en:peanuts', 'cacahuetes'],
  ['en:soybeans', 'soja'],
  ['en:milk', 'lacteos'],
  ['en:nuts', 'frutos-cascara'],
  ['en:celery', 'apio'],
  ['en:mustard', 'mostaza'],
  ['en:sesame-seeds', 'sesamo'],
  ['en:sulphur-dioxide-and-sulphites', 'sulfitos'],
  ['en:lupin', 'altramuces'],
  ['en:molluscs', 'moluscos'],
]);

const NUTRIENTES_OFF: Record<keyof Nutrientes, string> = {
  kcal: 'energy-kcal_100g',
  prot: 'proteins_100g',
  carb: 'carbohydrates_100g',
  gras: 'fat_100g',
  azucar: 'sugars_100g',
  sal: 'salt_100g',
  fibra: 'fiber_100g',
};

export const conocido = (codigos: CodigosAprendidos, codigo: string): CodigoAprendido | null =>
  Object.hasOwn(codigos, codigo) ? (codigos[codigo] ?? null) : null;

export function aprender(
  codigos: CodigosAprendidos,
  codigo: string,
  p: string,
  desde = hoyISO(),
): CodigoAprendido {
  const value: CodigoAprendido = { p, desde };
  // A code is any text: assigning "__proto__" would store nothing.
  Object.defineProperty(codigos, codigo, { value, enumerable: true, configurable: true, writable: true });
  return value;
}

/** What the database knows of a product. Null is not known. */
export interface FichaOFF {
  nombre: string;
  marca: string;
  /** As printed, "400 g". */
  cuanto: string;
  formato: number | null;
  unidad: 'g' | 'ml' | null;
  nutrientes: Nutrientes | null;
  nutriscore: string | null;
  nova: number | null;
  alergenos: Alergeno[];
}

type Respuesta = Record<string, unknown>;

/** It keeps quotation marks as references: Queso &quot;El Prado&quot;. */
const texto = (valor: unknown): string => (typeof valor === 'string' ? deXml(valor).trim() : '');
function numero(valor: unknown): number | null {
  const esNumero = typeof valor === 'number' || texto(valor) !== '';
  return esNumero && Number.isFinite(Number(valor)) ? Number(valor) : null;
}

function fichaDe(producto: Respuesta): FichaOFF | null {
  const nombre = texto(producto.product_name_es) || texto(producto.product_name);
  if (!nombre) return null;
  const nutriments = (producto.nutriments ?? {}) as Respuesta;
  const valores = Object.entries(NUTRIENTES_OFF).map(([clave, campo]) => [clave, numero(nutriments[campo])]);
  const unidad = producto.product_quantity_unit;
  const nutriscore = texto(producto.nutriscore_grade).toLowerCase();
  const nova = numero(producto.nova_group);
  const etiquetas = Array.isArray(producto.allergens_tags) ? producto.allergens_tags : [];
  return {
    nombre,
    marca: texto(producto.brands),
    cuanto: texto(producto.quantity),
    formato: numero(producto.product_quantity),
    unidad: unidad === 'g' || unidad === 'ml' ? unidad : null,
    nutrientes: valores.some(([, valor]) => valor !== null) ? Object.fromEntries(valores) : null,
    nutriscore: /^[a-e]$/.test(nutriscore) ? nutriscore : null,
    nova: nova !== null && [1, 2, 3, 4].includes(nova) ? nova : null,
    alergenos: etiquetas.flatMap(etiqueta => ALERGENOS_OFF.get(etiqueta) ?? []),
  };
}

async function pregunta(codigo: string, servidor: string, signal: AbortSignal): Promise<FichaOFF | null> {
  const url = `${servidor}/api/v2/product/${encodeURIComponent(codigo)}.json?fields=${CAMPOS}`;
  const respuesta = await fetch(url, { signal, headers: { 'User-Agent': 'Olva (app personal)' } });
  if (!respuesta.ok) return null;
  const { status, product } = (await respuesta.json()) as { status?: unknown; product?: Respuesta };
  return status === 1 && product ? fichaDe(product) : null;
}

/** Asks for a barcode. Null for any trouble, and never later than `tiempo` milliseconds. */
export async function nombreDeOFF(
  codigo: string,
  { tiempo = 4000, servidor = SERVIDOR }: { tiempo?: number; servidor?: string } = {},
): Promise<FichaOFF | null> {
  try {
    return await conPlazo(tiempo, signal => pregunta(codigo, servidor, signal));
  } catch {
    return null;
  }
}

const palabrasDe = (nombre: string): string[] =>
  sinTildes(nombre)
    .split(/[^a-z0-9]+/)
    .filter(palabra => palabra.length > 2);

/** The products whose names most resemble a name, best first. */
export function parecidos(nombre: string, productos: readonly Producto[], cuantos = 6): Producto[] {
  const buscadas = palabrasDe(nombre);
  return productos
    .map(producto => {
      const palabras = palabrasDe(producto.nombre);
      const comunes = buscadas.filter(a => palabras.some(b => a.startsWith(b) || b.startsWith(a)));
      return { producto, puntos: comunes.length };
    })
    .filter(({ puntos }) => puntos > 0)
    .sort((a, b) => b.puntos - a.puntos)
    .slice(0, cuantos)
    .map(({ producto }) => producto);
}

/** Brand and size, as plain text. */
export const marcaLegible = ({ marca, cuanto }: Pick<FichaOFF, 'marca' | 'cuanto'>): string =>
  [marca, cuanto].filter(Boolean).join(' · ');

/** A product of the user's own from a scanned code. Its allergens wait for someone to confirm them. */
export function productoDeCodigo(ficha: FichaOFF, codigo: string, ahora = Date.now()): Producto {
  const { nombre, unidad, formato, alergenos, nutrientes, nutriscore, nova, marca } = ficha;
  return {
    id: `pp-${ahora.toString(36)}`,
    nombre,
    propio: true,
    deCodigo: codigo,
    pasillo: 'despensa',
    tienda: 'mercadona',
    unidad: unidad ?? 'ud',
    // A size without its unit says nothing: "400" is not 400 pieces.
    formato: unidad ? Math.max(1, Math.round(formato ?? 1)) : 1,
    dura: 365,
    basico: false,
    alergenos,
    sinRevisar: true,
    ...(nutrientes && { nutrientes }),
    ...(nutriscore && { nutriscore }),
    ...(nova && { nova }),
    ...(marca && { marca }),
  };
}
