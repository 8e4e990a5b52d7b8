// What a line of an own recipe says, and the allergens that it tells of.

import { sinTildes } from '../../formato';
import type { Alergeno, Producto, Unidad } from '../../tipos/comida';
import { unionVetos } from '../dieta';
import { enCifras } from '../enCifras';
import { alergenosEscritos } from '../fuentes';
import {
  buscaProducto,
  contiene,
  delMismoNombre,
  enPalabras,
  type Hallado,
  nadaMas,
  soloComoEsta,
} from '../queProducto';

export const UNIDADES: Partial<Record<string, { u: Unidad; por: number }>> = {
  g: { u: 'g', por: 1 },
  gr: { u: 'g', por: 1 },
  kg: { u: 'g', por: 1000 },
  gramo: { u: 'g', por: 1 },
  kilo: { u: 'g', por: 1000 },
  kilogramo: { u: 'g', por: 1000 },
  ml: { u: 'ml', por: 1 },
  cc: { u: 'ml', por: 1 },
  cl: { u: 'ml', por: 10 },
  dl: { u: 'ml', por: 100 },
  l: { u: 'ml', por: 1000 },
  mililitro: { u: 'ml', por: 1 },
  litro: { u: 'ml', por: 1000 },
  ud: { u: 'ud', por: 1 },
  uds: { u: 'ud', por: 1 },
  u: { u: 'ud', por: 1 },
  unidad: { u: 'ud', por: 1 },
  unidades: { u: 'ud', por: 1 },
};
const CANTIDAD =
  /^([\d.,]+)\s*(?:(uds?|unidad(?:es)?|u|gramo|gr|g|kilogramo|kilo|kg|mililitro|ml|cc|cl|dl|litro|l)s?(?![\p{L}\p{N}_])\.?)?\s*(?:de\s+)?/iu;

/** "1.500 g" is a kilo and a half. In kilos and litres such a point is a decimal: "1.500 kg". */
const EN_MILES = /^[1-9]\d{0,2}(?:\.\d{3})+(?!\d)/;

const ABREVIADAS: Record<string, string> = { cdta: 'cucharadita', cdita: 'cucharadita', cda: 'cucharada' };
const MEDIDA =
  /^(?:(?:buen|gran|pequen[oa]) )?(diente|cucharadita|cucharada|cdi?ta|cda|vaso|taza|pizca|chorro|chorrito|punado|hoja)s?\.?(?: (?:soperas?|rasas?|colmadas?))*(?: de)? +/;

/** A measure at the beginning of a text, and what comes after it. */
function leeMedida(texto: string): { medida: string; resto: string } | null {
  const leida = MEDIDA.exec(sinTildes(texto));
  return leida ? { medida: ABREVIADAS[leida[1]!] ?? leida[1]!, resto: texto.slice(leida[0].length) } : null;
}

const DOCENA = /^docenas? (?:de )?/;

const unEspacio = (texto: string): string => texto.replace(/\s+/g, ' ').trim();
/** What stands in brackets, and the size of a package: "1 lata de tomate 400 g". */
const APARTE = /\([^)]*\)?|\s(?:de )?\d+ ?(?:gr?|ml|cl|kg)\.?$/g;
/** "Para freír", "para la masa": what something is for says little of what it is. */
const PARA_QUE =
  /(?<![a-z])(?:(?:pa(?:ra)?|p\/) ?(?:[a-z]+[aei]r(?:l[aeo]s?)?|el [a-z]+|la [a-z]+)|l[ao] que [a-z]+|al gusto|c\/s)(?![a-z])/g;
/** Several things in one line: "Aceite, sal y pimienta". */
const JUNTO_A = /\s*(?:[,;+]|(?<![a-z])(?:y|e|i|o|u|con)(?![a-z]))\s*/;

/**
 * "Mantequilla de cacahuete" is no butter, and "harina de maíz" no flour of wheat: the line names an allergen that the
 * product has not, or lacks one that the product's own name tells of.
 */
function esOtraCosa(nombre: string, { nombre: delCatalogo, alergenos }: Producto): boolean {
  const entero = contiene(enPalabras(nombre), enPalabras(sinTildes(delCatalogo)));
  const delProducto = alergenosEscritos(delCatalogo);
  const escritos = alergenosEscritos(nombre);
  const sabidos = [...(alergenos ?? []), ...(entero || !alergenos ? delProducto : [])];
  return (
    escritos.some(alergeno => !sabidos.includes(alergeno)) ||
    (entero && delProducto.some(alergeno => !escritos.includes(alergeno)))
  );
}

/** The product of a name, with and without what it is for: "nata para montar" is no "nata para cocinar". */
function halla(dicho: string, nombre: string, productos: readonly Producto[]): Hallado | null {
  const entero = buscaProducto(dicho, productos);
  if (dicho === nombre || (entero && nadaMas(entero, true))) return entero;
  const hallado = buscaProducto(nombre, productos);
  const suNombre = hallado ? enPalabras(sinTildes(hallado.producto.nombre)) : [];
  return hallado?.producto.basico || contiene(enPalabras(nombre), suNombre) ? hallado : null;
}

/** What a line says: how much of what, and the product that its words mean, if any. */
export function leeLinea(linea: string, productos: readonly Producto[]) {
  const cifrada = enCifras(linea);
  const leido = CANTIDAD.exec(cifrada);
  const { u, por } = UNIDADES[leido?.[2]?.toLowerCase() ?? 'ud']!;
  const escrito = leido?.[1] ?? '';
  const enMiles = u !== 'ud' && por === 1 && EN_MILES.test(escrito);
  const numero = Number.parseFloat((enMiles ? escrito.replaceAll('.', '') : escrito).replace(',', '.'));
  const c = (numero > 0 ? numero : 1) * por;
  const escritoAsi = sinTildes(cifrada.slice(leido?.[0].length ?? 0)).trim();
  const medido = u === 'ud' ? leeMedida(escritoAsi) : null;
  const docena = u === 'ud' ? DOCENA.exec(escritoAsi) : null;
  const entero = medido?.resto ?? escritoAsi.slice(docena?.[0].length ?? 0);
  const dicho = unEspacio(entero.replace(APARTE, ' '));
  const nombre = unEspacio(dicho.replace(PARA_QUE, ' '));
  const igual = delMismoNombre(entero, productos);
  const parecido = igual ? null : halla(dicho, nombre, productos);
  // "4 tomates (rellenos de atún)" are no tomatoes.
  const seguro = parecido && !esOtraCosa(entero.replace(PARA_QUE, ' '), parecido.producto) ? parecido : null;
  return { c, u, conCantidad: !!leido, nombre, entero, medido, docena, hallado: igual ?? seguro };
}
export type Leida = ReturnType<typeof leeLinea>;

/** The things that a name tells of, without how they are: "Tomates, pelados". */
export const partesDe = (nombre: string): string[] =>
  nombre.split(JUNTO_A).filter(parte => !soloComoEsta(parte));
export const cosasDe = ({ nombre }: Leida, productos: readonly Producto[]): Leida[] =>
  partesDe(nombre).map(parte => leeLinea(parte, productos));

/** "Para la masa:" holds nothing itself: the lines below do. */
const PARA_LO_QUE_SIGUE = /^\P{L}*para .*:$/iu;

/** The allergens of a line that is only text: those that it names, and those of the products that it means. */
export function alergenosDeLinea(linea: string, productos: readonly Producto[]): Alergeno[] {
  if (PARA_LO_QUE_SIGUE.test(linea)) return [];
  const leida = leeLinea(linea, productos);
  return [leida, ...cosasDe(leida, productos)].reduce<Alergeno[]>(
    (suma, { hallado }) => unionVetos(suma, hallado?.producto.alergenos),
    alergenosEscritos(linea),
  );
}
