/** "Media cebolla", "1/4 de kilo", "un par de huevos". */
const PARTES = (
  [
    ['2', 'un par de'],
    ['0,25', '(?:un )?cuarto de|(?:1/4|¼)(?: de)?'],
    ['0,5', 'medi[oa]|1/2|½'],
    ['0,75', 'tres cuartos de|(?:3/4|¾)(?: de)?'],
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
/** "Kilo y medio", "2 tazas y media", "1 1/2 kg". */
const Y_MEDIO = /^(\d*)\s*((?:kilo|kg|litro|l|docena|cucharad(?:it)?a|taza|vaso)s?)\s+y\s+medi[oa](?=\s)/i;
const MAS_MEDIO = /^(\d+)\s*(?:y\s+)?(?:1\/2|½)(?=\s)/;
/** "Harina 100 g", "Arroz: 300 g", "Huevos: 3". */
const DETRAS =
  /^(\D+?)[:,]?\s+([\d.,]+\s*(?:gramos?|gr?|kilos?|kg|mililitros?|ml|cl|litros?|l)\.?|[1-9]\d?)$/i;

/** A line of ingredients with its amount in figures, and before the rest: "250 gramos de patatas". */
export function enCifras(linea: string): string {
  const delante = linea.replace(DETRAS, '$2 de $1');
  const parte = PARTES.find(([, letra]) => letra.test(delante));
  if (parte) return delante.replace(parte[1], parte[0]);
  return delante
    .replace(EN_LETRA, letra => `${suman(letra)} `)
    .replace(Y_MEDIO, (_, n: string, que: string) => `${n || 1},5 ${que}`)
    .replace(MAS_MEDIO, '$1,5');
}
