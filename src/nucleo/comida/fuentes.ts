import { sinTildes } from '../formato';
import type { Alergeno } from '../tipos/comida';

/** Milk, butter or cheese "de soja" and the like hold no milk. */
const NO_DE_VACA =
  '(?:e?s)?(?![a-z])(?! (?:de )?(?:coco|soja|avena|arroz|almendra|avellana|anacardo|cacahuete|cacao|vegetal|vegan))';
const LECHE = `(?:leche|queso|nata|mantequilla|yogurt?|requeson|cuajada|kefir|mozzarella|parmesano)${NO_DE_VACA}`;

/** Nor "pasta de arroz" or "masa de maíz" any gluten. */
const NO_DE_TRIGO = '(?:e?s)?(?![a-z])(?! de (?:arroz|maiz|garbanzo|lenteja|almendra|coco|tomate|curry))';
const PASTA = `(?:${[
  'pasta|harina|masa|oblea|fideo|noodle|tallarin|noqui|gnocchi|macarron|e?spagh?u?etti|lasana|canelon',
  'penne|fusilli|tagliatelle|fettuccine|linguine|rigatoni|farfalle|pajarita|lazo|helice|espiral',
].join('|')})${NO_DE_TRIGO}`;

const REBOZADO = 'rebozad[oa]|(?<!masa de )empanad[oa]|a la romana|cachopo|flamenquin';

/* What one buys made holds more than its name says: these are the usual brands */

const CALDO = 'caldo|consome|avecrem|sopa de sobre|sobre de sopa';
const SURIMI = 'surimi|txaka|gula|palitos? de (?:cangrejo|mar)';
const DEL_MAR = [
  'marisco|frutos? del? mar|preparado (?:de|para) paella|fumet|kimchi',
  'zarzuela|(?<!para |(?:arroz|fideos?) de )(?:paella|fideua)',
].join('|');
const CARNE_PREPARADA = 'hamburguesa|burger|albondiga|salchicha|butifarra|longaniza|chistorra';
const EMBUTIDO = [
  CARNE_PREPARADA,
  'frankfurt|chorizo|salchichon|fuet|salami|mortadela|sobrasada|morcilla|pate|fiambre|lacon|bacon|beicon',
  'jamon(?! (?:serrano|iberico|curado))',
].join('|');
const PAN = [
  'pan(?!e?s? sin gluten)|panecillo|panko|mollete|bocadillo|sandwich|chapata|baguette|barra(?! de)',
  'hogaza|bocata|montadito|bagel|tosta|naan|colin|regana|picos|migas(?! de)|(?<!(?:almendra|avellana|semilla|pipa)s )tostada(?!s? sin gluten)',
].join('|');
const BOLLERIA = [
  'brioche|bollo|bizcocho|soletilla|magdalena|sobao|cruasan|croissant|galleta|tarta|brownie|muffin|donut',
  'rosquilla|roscon|crepe|gofre|quiche|tiramisu|cheesecake|oreo|bunuelo',
  'profiterol|milhoja|palmera|coulant|carrot cake|cupcake|donette|waffle|torrija|pudin|puding',
  'ensaimada|panettone|polvoron|mantecado|torta(?!s? de(?:l| arroz| maiz))',
].join('|');
const CHOCOLATE =
  'chocolate|bombon|conguito|kinder|ferrero|kit ?kat|nocilla|nutella|cola ?cao|nesquik|cacao (?:soluble|en polvo)';
const SALSA_ORIENTAL = 'teriyaki|hoisin|ponzu|gochujang|yakisoba|tamari|miso|salsa de ostras';
const SALSA_INGLESA = 'worcester|worcestershire|perrins|salsa inglesa|barbacoa';
const SALSA_DE_HUEVO = 'mayonesa|mahonesa|mayo|salsa rosa|salsa tartara|salsa cesar|ensaladilla';

/** How the usual sources of each allergen are written, in the singular and without accents. */
const FUENTES: Record<Alergeno, readonly string[]> = {
  gluten: [
    'trigo(?! sarraceno)|cebada|centeno|espelta|kamut|farro|malta|avena|salvado|semola|bulgur|seitan|cerveza',
    'empanad[oa]|empanadilla|tempura|nugget|san jacobo|croqueta|churro|torrija|gyoza|falafel|(?:varita|palito)s? de (?:merluza|pescado)',
    'focaccia|pita|pizza|picatoste|biscote|cracker|barquillo|wrap|fajita|burrito',
    'tortilla(?!s? (?:de (?!trigo|harina|avena|espelta)|francesa|espanola))|rollitos? de primavera',
    'cereal|corn ?flakes|muesli|granola|cous ?cous|cus ?cus|ravioli|tortellini|fideua|ramen|udon|soba',
    'kebab|durum|quesadilla|digestive|weetabix|dumpling|wonton|orzo|tartaleta|volovan|crouton|cruton',
    '(?:salsa|chorro|cucharada)s? de soja|bechamel|besamel|salmorejo|avecrem|sopa de sobre|sobre de sopa',
    '(?:pastilla|cubito)s? de caldo|caldo (?:en|de) (?:pastilla|cubito|polvo)',
    ...[PAN, BOLLERIA, PASTA, REBOZADO, SURIMI, CARNE_PREPARADA, CHOCOLATE, SALSA_ORIENTAL, SALSA_INGLESA],
  ],
  crustaceos: [
    'gamba|gambon|langostino|langosta|cigala|cangrejo|bogavante|camaron|carabinero|necora|centoll[oa]|galera',
    'buey de mar|percebe|quisquilla|krill|pasta de curry',
    ...[DEL_MAR, SURIMI],
  ],
  huevos: [
    'huevo|yema|clara|merengue|tortillas? de patata|tortillas? francesa|revuelto(?! de tofu)|al ?i ?oli|flan|natilla|hellmann|albumina',
    'crema (?:pastelera|catalana)|holandesa|bearnesa|carbonara|croqueta|turron|tempura|san jacobo|sufle|souffle',
    'pasta fresca|tagliatelle|ravioli|tortellini|huevina|tortilla(?![a-z]| de (?:trigo|maiz)| mexicana)',
    ...[BOLLERIA, REBOZADO, SALSA_DE_HUEVO, CALDO, SURIMI],
  ],
  pescado: [
    'pescado|pescadilla|pez|atun|bonito|salmon|merluza|bacalao|bacaladilla|abadejo|maruca|anchoa|boqueron',
    'sardina|caballa|trucha|rape|lubina|dorada|lenguado|filetes? de gallo|gallineta|platija|fletan|halibut',
    'besugo|pargo|sargo|salmonete|cabracho|rosada|rodaballo|mero|emperador|marrajo|panga|perca|tilapia',
    'jurel|chicharro|verdel|ventresca|angula|anguila|arenque|palometa|cazon|melva|congrio|corvina|mojama',
    'sardinilla|pescaito|chanquete|raya|(?<!de )gallo|brandada|marmitako|aceitunas? rellena',
    'empanada gallega|(?<!(?:oblea|masa)s? (?:de|para) )empanadilla|gilda|bocarte|cococha|kokotxa',
    'lucio|carpa|esturion|tintorera|faneca|hueva|caviar|dashi|sushi|sashimi|nigiri|poke|ceviche|salsa cesar|ensaladilla|pasta de curry',
    ...[SALSA_INGLESA, DEL_MAR, SURIMI],
  ],
  cacahuetes: [
    'cacahuete|cacahuate|cacaguete|panchito|manis?|peanut|snickers|satay|pad thai|frutos? seco|barritas? energetica',
    CHOCOLATE,
  ],
  soja: [
    'soja|soya|shoyu|tofu|tempeh|edamame|heura|margarina|galleta|kimchi',
    ...[CHOCOLATE, SALSA_ORIENTAL, EMBUTIDO, CALDO, SURIMI],
  ],
  lacteos: [
    'bechamel|besamel|flan|natilla|crema (?:pastelera|catalana|agria|fresca)|creme fraiche|holandesa|bearnesa|carbonara|croqueta',
    'san jacobo|cachopo|margarina|ricotta|mascarpone|feta|burrata|manchego|brie|camembert|gorgonzola|roquefort',
    'gruyere?|emm?enth?al|edam|gouda|cheddar|havarti|provolone|pecorino|grana padano|cabrales|idiazabal',
    'halloumi|paneer|scamorza|raclette|stracciatella|philadelphia|cottage|tranchete|semicurado|tetilla|rulo de cabra|torta del casar|skyr|quark|petit suisse|danone|danonino|actimel|caseina|panna cotta|tzatziki|ghee|helado|lactosa',
    '(?<!para |(?:masa|base)s?(?: de)? )pizza(?!s? (?:vegan|sin queso))|(?:lasana|canelone)s? (?:congelad[oa]|bolonesa|de carne)|quesadilla|musaka|babybel',
    'salsa cesar|cacao|pesto|toffee|whey|proteina (?:en polvo|de suero)',
    ...[LECHE, BOLLERIA, CHOCOLATE, EMBUTIDO, CALDO, SURIMI],
  ],
  'frutos-cascara': [
    'almendra|almendrad[oa]|marcona|avellana|nuez(?! moscada)|nuece|anacardo|pistacho|pacana|pecana|macadamia|praline|turron|mazapan',
    'polvoron|mantecado|peladilla|guirlache|tarta de santiago|pesto|romesco|ajo ?blanco|muesli|granola|cacao|frutos? seco',
    'panellet|baklava|brownie|carrot cake|garrapinad[oa]|amaretto|barritas? (?:energetica|de cereale)',
    CHOCOLATE,
  ],
  apio: ['apio|apionabo|curry|ketchup|barbacoa|pate', CALDO],
  mostaza: ['mostaza|curry|vinagreta|barbacoa', SALSA_DE_HUEVO],
  sesamo: [
    'sesamo|ajonjoli|tahini|tahin|tahina|hummus|humus|falafel|halva|gomasio|zaatar|baba ganoush|semillas variada',
    PAN,
  ],
  sulfitos: [
    'vino|vinagre|sidra|cava|champan|champagne|vermut|vinagreta|balsamic[oa]|orejon|pasa|datil|higos? seco',
    'jerez|oporto|brandy|conac|cognac|moscatel|martini|prosecco|sangria|tinto de verano|mosto|encurtido|pepinillo|alcaparra',
    '(?:deshidratad|escarchad|confitad)[oa]|gamba|gambon|langostino|cigala|carabinero|camaron',
    CARNE_PREPARADA,
  ],
  altramuces: ['altramuz|altramuce|chocho|lupino'],
  moluscos: [
    'mejillon|almeja|calamar|chipiron|sepia|jibia|pulpo|pulpito|berberecho|vieira|zamburina|navaja|ostra',
    'arroz negro|choco|chopito|puntillita|raba|pota|coquina|chirla|bigaro|caracol|tallarina|clochina',
    ...[DEL_MAR, SURIMI],
  ],
};

/** Who speaks Catalan, Galician or Basque at home writes their lists in it. */
const EN_SU_LENGUA: Record<Alergeno, string> = {
  gluten:
    'blat|farina(?! de (?:arros|cigro|millo))|galete|pa (?:torrat|amb|de (?:pages|motlle))|ogia?|irina?',
  crustaceos:
    'gambete|llagosti|llagostin|escamarlan|llamantol|cranc|lubrigante|izkirak?|otarrainxkak?|txangurro',
  huevos: 'ou|ovo|arrautzak?|maionesa|truita de patat[ae]',
  pescado:
    'peix|peixe|arraina?|lluc|pescada|legatza?|bacalla|bakailaoa?|tonyina|hegaluzea?|salmo|izokina?|anxove|antxoak?|seiton|xouba|llobarro|robaliza',
  cacahuetes: 'cacauet|kakahueteak?',
  soja: 'soia',
  lacteos:
    'llet|leite|esnea?|formatge|queixo|gazta|mantega|manteiga|gurina?|iogurt|jogurta?|mato|mamia|beixamel|requeixon',
  'frutos-cascara':
    'nou|noce|intxaurrak?|ametlla|ametlle|avellane|amendoa|abela|hurrak|anacard|pistatxo|fruits secs|froitos secos|fruitu lehorrak',
  apio: 'api|apioa|aipo',
  mostaza: 'mostassa|mostarda|ziapea?',
  sesamo: 'sesam|sesamoa',
  sulfitos: 'vi (?:blanc|negre)|ardoa?|txakoli|txakolina|sagardoa?|albarino',
  altramuces: 'tramusso|entremozo',
  moluscos:
    'musclo|mexillon|muskuiluak?|cloisse|ameixa|txirlak?|escopinye|lura|txipiroiak?|txipiron|sipia|polbo|olagarroa?|ostre|cargol|navalle|navalla|longueiron',
};

/** "Huebos", "mozarela" and "gambitas" are read as what they sound like. */
const comoSuena = (texto: string): string =>
  texto
    .replace(/([a-z])\1/g, '$1')
    .replaceAll('v', 'b')
    .replace(/(?<!c)h/g, '')
    .replace(/([a-z]{3})it([oa]s?)(?![a-z])/g, '$1$2');

const PALABRAS = Object.entries(FUENTES).map(
  ([id, fuentes]) =>
    [
      id as Alergeno,
      new RegExp(
        `(?<![a-z]|sin )(?:${comoSuena([...fuentes, EN_SU_LENGUA[id as Alergeno]].join('|'))})(?:e?s)?(?![a-z])`,
      ),
    ] as const,
);

/** The allergens that a text names, or whose source it names. */
export function alergenosEscritos(texto: string): Alergeno[] {
  const limpio = sinTildes(texto).replaceAll('-', ' ');
  const sonido = comoSuena(limpio);
  return PALABRAS.filter(([id, fuente]) => fuente.test(sonido) && !limpio.includes(`sin ${id}`)).map(
    ([id]) => id,
  );
}
