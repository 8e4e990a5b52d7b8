/** "Media cebolla", "un cuarto de kilo", "un par de huevos". */
const PARTES = (
  [
    ['2', 'un par de'],
    ['0,25', '(?:un )?cuarto de'],
    ['0,375 kg', 'cuarto y mitad'],
    ['0,5', 'medi[oa]'],
    ['0,75', 'tres cuartos de'],
  ] as const
).map(([cifra, letra]) => [cifra, new RegExp(`^(?:${letra})(?=\\s)`, 'i')] as const);
/** Numbers in words, which add up: "doscientos cincuenta gramos". */
const deA = (paso: number, palabras: string): [string, number][] =>
  palabras.split(' ').map((palabra, i) => [palabra, (i + 1) * paso]);
const NUMEROS = new Map([
  ...deA(1, 'un dos tres cuatro cinco seis siete ocho nueve diez once doce trece catorce quince'),
  ...deA(10, 'diez veinte treinta cuarenta cincuenta sesenta setenta ochenta noventa'),
  ...deA(100, 'cien doscientos trescientos cuatrocientos quinientos seiscientos setecientos ochocientos'),
  ['una', 1],
  ['ciento', 100],
  ['novecientos', 900],
]);
const EN_LETRA = new RegExp(`^(?:(?:${[...NUMEROS.keys()].join('|')})\\s+)+`, 'i');
const suman = (letra: string): number =>
  letra
    .toLowerCase()
    .split(/\s+/)
    .reduce((suma, palabra) => suma + (NUMEROS.get(palabra) ?? 0), 0);
/** "½ taza", "1⅓ tazas", "3/4 de kilo", "1 y 1/2 kg". */
const SIGNOS: Record<string, string> = { '¼': '1/4', '½': '1/2', '¾': '3/4', '⅓': '1/3', '⅔': '2/3' };
const QUEBRADO = /^(?:(\d+)\s+(?:y\s+)?)?([1-3])\/([2-4])(?:\s+de)?(?=[^\d/])/;
/** "2/3 huevos" are two or three, as are "2-3" and "2 o 3"; "2/3 tazas" are less than one. */
const DOS_O_TRES = /^(?:2\/3 (?=(?!tazas)\S+s(?!\S))|(\d+)(?: ?[-–] ?| [oóa] )\d+(?=[^\d/]))/i;
/** "Kilo y medio", "2 tazas y media", "1 kg y cuarto". */
const Y_MEDIO =
  /^(\d*)\s*((?:kilo|kg|litro|l|docena|cucharad(?:it)?a|taza|vaso)s?)\s+y\s+(medi[oa]|cuarto)(?=\s)/i;
const CUANTO = [
  'gramos?|gr?|kilos?|kilogramos?|kg|mililitros?|ml|cl|cc|dl|litros?|l',
  'dientes?|cucharad(?:it)?as?|vasos?|tazas?|pizcas?|rebanadas?|latas?|botes?|bolsas?|paquetes?|cdas?|cdtas?|uds?|unidad(?:es)?',
].join('|');
const EN_PALABRA = 'una?|medi[oa]|dos|tres|cuatro';
const CANTIDAD = `(?:[\\d.,]+|${EN_PALABRA})\\s*(?:${CUANTO})\\.?|[1-9]\\d?`;
/** "Harina 100 g", "Arroz: 300 g", "Huevos: 3", "Ajo, dos dientes", "Una pechuga de pollo 300 g". */
const DETRAS = new RegExp(`^(\\D+?)(?<! y)[:,]?\\s+(${CANTIDAD})$`, 'i');
/** "Huevos (3)"; not "Un vaso de leche (200 ml)". */
const ENTRE_PARENTESIS = new RegExp(`^(?!(?:${EN_PALABRA}) )(\\D+?)\\s+\\((${CANTIDAD})\\)$`, 'i');
/** "Zumo de 2 limones", "la piel de un limón": one buys them whole. */
const LO_DE_DENTRO =
  /^(?:el |la )?(?:zumo|jugo|piel|cáscara|ralladura|corteza) de (?=[\d¼½]|(?:una?|medi[oa]|dos|tres) )/i;

/** What a list that was pasted has before each line: "- 200 g de arroz", "• 2 huevos", "3. 1 cebolla". */
const VINETA = /^[^\p{L}\p{N}]+|^\d{1,2}[.)] (?=[\d¼½¾])/u;

/** A line of ingredients with its amount in figures, and before the rest: "250 gramos de patatas". */
export function enCifras(linea: string): string {
  const delante = linea
    .replaceAll('**', '')
    .replace(/\s+/g, ' ')
    .replace(VINETA, '')
    // "1'5 kg".
    .replace(/(?<=^\d+)['’´`](?=\d)/, ',')
    .replace(DETRAS, '$2 de $1')
    .replace(ENTRE_PARENTESIS, '$2 de $1')
    .replace(LO_DE_DENTRO, '')
    .replace(/[¼½¾⅓⅔]/g, signo => ` ${SIGNOS[signo]}`)
    .trimStart()
    .replace(DOS_O_TRES, (_, menos = '2 ') => menos)
    .replace(QUEBRADO, (_, enteros = 0, a, b) => (Number(enteros) + a / b).toFixed(2).replace('.', ','));
  const parte = PARTES.find(([, letra]) => letra.test(delante));
  if (parte) return delante.replace(parte[1], parte[0]);
  return delante
    .replace(EN_LETRA, letra => `${suman(letra)} `)
    .replace(
      Y_MEDIO,
      (_, n: string, que: string, parte: string) => `${n || 1},${/^m/i.test(parte) ? 5 : 25} ${que}`,
    );
}
