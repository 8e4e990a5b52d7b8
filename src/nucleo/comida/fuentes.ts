import { sinTildes } from '../formato';
import type { Alergeno } from '../tipos/comida';

/** Milk, butter or cheese "de soja" and the like hold no milk. */
const NO_DE_VACA =
  '(?:e?s)?(?![a-z])(?! (?:de |d.)?(?:coco|so[ij]a|avena|civada|avea|arro[sz]|almendra|ametll|amendoa|avellana|anacard|cacahuete|cacauet|cacao|vegetal|vegan))';
const LECHE = `(?:leche|queso|nata|mantequilla|yogurt?|requeson|cuajada|kefir|m[ou]zzarella|parmesano)${NO_DE_VACA}`;
/** Of milk, unless it says of what: "crema ácida" and "media crema", not "crema de cacahuete". In Argentina butter is "manteca". */
const CREMA =
  'crema(?!s? (?:de (?!orujo|licor|whisky)|vegetal|vegan|balsamic))|manteca(?!s? (?:de (?!vaca)|vegetal|vegan|iberic|colora))|chantilly';

/** Nor "pasta de arroz", "harina fina de maíz" or "pasta de ajo" any gluten. */
const NO_DE_TRIGO = `(?:e?s)?(?![a-z])(?!(?: blanca| fina| integral| precocida| concentrada)* de (?:${[
  'arro[sz]|maiz|blat de moro|panis|millo|fajol|garbanzo|cigro|lenteja|almendra|pistacho|sesamo|coco',
  'tomate|curry|ajo|aji|achiote|tamarindo|jengibre',
].join('|')}))`;
const PASTA = `(?:${[
  'harina(?!s? de (?:trigo sarraceno|quinoa|amaranto|mijo|yuca|tapioca|algarroba|castana))',
  '(?<!en )pasta|pasta(?= filo| brick)|masa|oblea|fideo|noodle|tallarin|noqui|gnocchi|macarron|e?spagh?u?etti|lasana|canelon',
  'penne|fusilli|tagliatelle|fettuccine|linguine|rigatoni|farfalle|pajarita|lazo|helice|espiral',
  'tortiglioni|pappardelle|orecchiette|conchiglie|bucatini|cappelletti|galet|codito|corbatita',
].join('|')})${NO_DE_TRIGO}`;

/** What one makes them with has none of their filling, and no egg. */
const YA_HECHA = '(?<!(?:masa|tapa|disco|oblea)s? (?:de|para) )';
const REBOZADO = `rebozad[oa]|${YA_HECHA}empanad[oa]|a la romana|cachopo|flamenquin`;

/* What one buys made holds more than its name says: these are the usual brands */

const CALDO =
  'caldo|brou|consome|avecrem|sazonador de pollo|fondo de (?:pollo|ave|res|carne|pescado)|sopa de sobre|sobre de sopa';
const SURIMI = 'surimi|txaka|gula|palitos? de (?:cangrejo|mar)';
const DEL_MAR = [
  'marisco|frutos? del? mar|preparado (?:de|para) paella|fumet|kimchi',
  'zarzuela|(?<!para |(?:arroz|fideos?) de )(?:paella|fideua)',
].join('|');
const CARNE_PREPARADA = 'hamburguesa|burger|albondiga|salchicha|butifarra|longaniza|chistorra';
const EMBUTIDO = [
  CARNE_PREPARADA,
  'frankfurt|chorizo|salchichon|fuet|salam[ei]|pepperoni|mortadela|sobrasada|morcilla|pate|fiambre|lacon|bacon|beicon|tocineta',
  'jamon(?! (?:serrano|iberico|curado))',
].join('|');
const PAN = [
  '(?<!maiz )pan(?!e?s? sin gluten)|panecillo|panko|mollete|bocadillo|(?<!(?:tipo|queso para) )sandwich|chapata|baguette|(?<!en )barra(?!s? de)',
  'hogaza|bocata|montadito|bagel|tosta|naan|colin|regana|picos|migas(?! de)|bolillo|birote|telera|marraqueta',
  '(?<!(?:almendra|avellana|nuece|pecana|semilla|pipa|cerveza)s?(?: (?:de )?[a-z]{4,})? )tostada(?!s? (?:sin gluten|de maiz))',
].join('|');
const BOLLERIA = [
  'hojaldr[eo]|brioche|bollo|bizcocho|bizcochuelo|soletilla|magdalena|sobao|cruasan|croissant|gallet[ae]|tarta|brownie|muffin|donut|donas',
  'rosquilla|roscon|crepe|panqueque|panqueca|gofre|quiche|tiramisu|[a-z]*cake|queque|oreo|bunuelo|alfajor|strudel',
  'profiterol|milhoja|palmera|coulant|donette|waffle|torrija|[pb]uding?|pastel|pastelito|quesada|filloa|frixuelo',
  'ensaimada|paneton|panettone|polvoron|mantecad[oa]|pestino|speculoos|torta(?!s? de(?:l| arroz| maiz))',
].join('|');
const CHOCOLATE =
  'chocolate|xocolata|txokolate|bombon|conguito|lacasito|kinder|ferrero|kit ?kat|nocilla|nutella|cola ?cao|nesquik|cacao (?:soluble|en polvo)';
const SALSA_ORIENTAL =
  'teriyaki|hoisin|ponzu|gochujang|yakisoba|tamari|miso|sillao|salsa de (?:ostra|ostion)|magg[iy]|jugo sazonador';
const BARBACOA = 'barbacoa|bbq';
const SALSA_INGLESA = `worcester|worcestershire|perrins|salsa inglesa|${BARBACOA}`;
const SALSA_DE_HUEVO = 'mayonesa|mahonesa|mayo|salsa rosa|salsa tartara|salsa cesar|ensaladilla';

/** How the usual sources of each allergen are written, in the singular and without accents. */
const FUENTES: Record<Alergeno, readonly string[]> = {
  gluten: [
    'trigo(?! sarraceno)|cebada|centeno|espelta|kamut|farro|malta|avena|salvado|semola|bulgur|burgul|gofio(?! de (?:millo|maiz))|seitan|cerveza',
    'empanad[oa]|empanadilla|tempura|nugget|san ?jacobo|croqueta|churro|porra|porridge|torrija|gyoza|falafel|(?:varita|palito)s? de (?:merluza|pescado)',
    'focaccia|pita|pizza|picatoste|biscote|cracker|barquillo|wrap|fajita|burrito',
    'tortilla(?!s? (?:de (?!trigo|harina|avena|espelta)|francesa|espanola))|rollitos? de primavera',
    'mole|cereal|corn ?flakes|muesli|granola|cous ?cous|cus ?cus|ravioli|tortellini|fideua|ramen|udon|soba',
    'kebab|durum|quesadilla|digestive|weetabix|dumpling|wonton|orzo|tartaleta|volovan|crouton|cruton',
    '(?:salsa|chorro|cucharada)s? de soja|bechamel|besamel|salmorejo|ajo ?blanco|leche frita|avecrem|sopa de sobre|sobre de sopa',
    '(?:pastilla|cubito)s? de caldo|caldo (?:en|de) (?:pastilla|cubito|polvo)',
    ...[PAN, BOLLERIA, PASTA, REBOZADO, SURIMI, CARNE_PREPARADA, CHOCOLATE, SALSA_ORIENTAL, SALSA_INGLESA],
  ],
  crustaceos: [
    'gamba|gambon|langostino|langosta|cigala|cangrejo|bogavante|camaron|carabinero|necora|centoll[oa]|galera',
    'buey(?:es)? de mar|jaiba|percebe|quisquilla|krill|alistado|chatka|pasta de curry',
    ...[DEL_MAR, SURIMI],
  ],
  huevos: [
    'huevo|yema|clara|merengu[eo]|helado|tortillas? de patata|tortillas? francesa|revuelto(?! de tofu)|al ?i ?oli|flan|natilla|hellmann|albumina',
    'crema (?:pastelera|catalana)|holandesa|bearnesa|carbonara|croqueta|turron|tempura|san ?jacobo|sufle|souffle',
    'mousse|rompope|pavlova|tocin(?:o|illo) de cielo|leche frita|lemon curd',
    'pasta fresca|tagliatelle|ravioli|tortellini|huevina|tortilla(?![a-z]| de (?:trigo|maiz)| mexicana)',
    ...[BOLLERIA, REBOZADO, SALSA_DE_HUEVO, CALDO, SURIMI],
  ],
  pescado: [
    'pescado|pescadilla|pez|atun|bonito|salmon|merluza|bacalao|bacaladilla|abadejo|maruca|anchoa|boqueron',
    'sardina|caballa|trucha|rape|lubina|dorada|lenguado|filetes? de gallo|gallineta|platija|fletan|halibut',
    'besugo|pargo|sargo|salmonete|cabracho|(?<!(?:papa|patata|pimienta)s? )rosada|rodaballo|mero|emperador|marrajo|panga|perca|tilapia',
    'jurel|chicharro|verdel|ventresca|angula|anguila|arenque|palometa|cazon|melva|congrio|corvina|mojama',
    'sardinilla|pescaito|chanquete|raya|(?<!de )gallo|brandada|marmitako|aceitunas? rellena',
    `empanada gallega|${YA_HECHA}empanadilla|gilda|bocarte|cococha|kokotxa|lamprea|pejerrey|skrei|mujol|breca|japuta`,
    'lucio|carpa|esturion|tintorera|faneca|hueva|caviar|dashi|sushi|sashimi|nigiri|poke|ceviche|salsa cesar|ensaladilla|pasta de curry',
    ...[SALSA_INGLESA, DEL_MAR, SURIMI],
  ],
  cacahuetes: [
    'cacahuete|cacahuate|cacaguete|panchito|manis?|mole|peanut|snickers|satay|pad thai|frutos? seco|barritas? energetica',
    CHOCOLATE,
  ],
  soja: [
    'soja|soya|shoyu|tofu|tempeh|edamame|heura|margarina|galleta|kimchi',
    ...[CHOCOLATE, SALSA_ORIENTAL, EMBUTIDO, CALDO, SURIMI],
  ],
  lacteos: [
    'bechamel|besamel|flan|natilla|creme fraiche|holandesa|bearnesa|carbonara|croqueta',
    'san ?jacobo|cachopo|margarina|ricotta|mascarpone|feta|burrata|manchego|brie|camembert|gorgonzola|roquefort',
    'gruyere?|emm?enth?al|edam|gouda|cheddar|havarti|provolone|pecorino|grana padano|cabrales|idiazabal',
    'halloumi|paneer|scamorza|raclette|stracciatella|philadelphia|cottage|tranchete|semicurado|tetilla|rulo de cabra|torta del casar|skyr|quark|petit suisse|danone|danonino|actimel|caseina|panna cotta|tzatziki|ghee|helado|lactosa',
    '(?<!para |(?:masa|base)s?(?: de)? )pizza(?!s? (?:vegan|sin queso))|(?:lasana|canelone)s? (?:congelad[oa]|bolonesa|de carne)|quesadilla|musaka|babybel',
    'salsa cesar|cacao|pesto|toffee|whey|proteina (?:en polvo|de suero)',
    'parmigiano|buttermilk|cream cheese|cajeta|arequipe|manjar|ba[iy]leys|rompope',
    ...[LECHE, CREMA, BOLLERIA, CHOCOLATE, EMBUTIDO, CALDO, SURIMI],
  ],
  'frutos-cascara': [
    'almendra|almendrad[oa]|marcona|avellana|nuez(?! (?:moscada|de mantequilla))|nuece|anacardo|caju|pistacho|pacana|pecana|macadamia|praline|turron|mazapan',
    'polvoron|mantecado|peladilla|guirlache|tarta de santiago|pesto|romesco|ajo ?blanco|muesli|granola|cacao|frutos? seco',
    'marzipan|nougat|gianduja|frangipane|crocanti|amaretti',
    'panellet|baklava|brownie|carrot cake|garrapinad[oa]|amaretto|barritas? (?:energetica|de cereale)',
    CHOCOLATE,
  ],
  apio: ['apio|apionabo|curry|ketchup|catsup|pate|fumet', BARBACOA, CALDO],
  mostaza: ['mostaza|curry|vinagreta', BARBACOA, SALSA_DE_HUEVO],
  sesamo: [
    'sesamo|ajonjoli|tahini|tahin|tahina|hummus|humus|falafel|halva|gomasio|za.?atar|baba ganoush|mole',
    '(?:mix|mezcla) de semilla|semillas variada',
    PAN,
  ],
  sulfitos: [
    'vino|vinagre|sidra|cava|champan|champagne|vermut|vinagreta|balsamic[oa]|orejon|pasa|datil|higos? seco',
    'jerez|oporto|pedro ximenez|brand[yi]|conac|cognac|moscatel|martini|prosecco|sangria|tinto de verano|mosto|encurtido|pepinillo|alcaparra',
    '(?:deshidratad|escarchad|confitad)[oa]|gamba|gambon|langostino|cigala|carabinero|camaron',
    CARNE_PREPARADA,
  ],
  altramuces: ['altramuz|altramuce|chocho|lupino'],
  moluscos: [
    'mejillon|almeja|calamar|chipiron|sepia|jibia|pulpo|pulpito|berberecho|vieira|zamburina|navaja|(?<!setas? (?:de )?)ostra|ostion',
    'conchas? de abanico|choro(?! de)|arroz negro|choco|chopito|puntillita|raba|pota|coquina|chirla|bigaro|canailla|poton|caracol|tallarina|clochina',
    ...[DEL_MAR, SURIMI],
  ],
};

/** Prawns and the like, which hold sulphites too. */
const GAMBAS = 'gambe|gambete|llagosti|llagostin|lagostino|escamarlan|izkira|otarrainxka';

/** Who speaks Catalan, Galician or Basque at home writes their lists in it. Basque nouns stand without their article. */
const EN_SU_LENGUA: Record<Alergeno, string> = {
  gluten: [
    `farina${NO_DE_TRIGO}|blat(?! (?:de moro|sarrai))|pa(?!k| sin gluten)|civada|ordi|segol|centeo|avea|fideu`,
    'cervesa|cervexa|ogi|irin|garagardo',
  ].join('|'),
  crustaceos: `${GAMBAS}|llagost[ae]|llamantol|cranc|lubrigante|marisc|txangurro`,
  huevos: 'ou|ovo|truita(?! de riu)|maionesa|arrautz',
  pescado: [
    'peix|peixe|lluc|pescada|bacalla|tonyina|salmo|anxov[ae]|seito|seiton|rap|orada|llobarro|truita de riu',
    'xouba|xurelo|troita|robaliza|arrain|legatz|bakailao|hegaluze|izokin|antxoa',
  ].join('|'),
  cacahuetes: 'cacauet|kakahuete',
  soja: 'soia',
  lacteos: `(?:llet|leite|formatge|queixo|mantega|manteiga|iogurt?)${NO_DE_VACA}|parmesa|mato|beixamel|requeixon|esne|gazta|gurin|jogurt|mamia`,
  'frutos-cascara': [
    'nou(?!s? moscad)|noz(?! moscada)|noce|ametll[ae]|avellane|amendoa|abela|anacard|pistatxo|fruits secs',
    'froitos secos|intxaur(?! muskatu)|hurr?|arbendol|fruitu lehor',
  ].join('|'),
  apio: 'api|aipo',
  mostaza: 'mostassa|mostarda|ziape',
  sesamo: 'sesam',
  sulfitos: `${GAMBAS}|vi (?:blanc|negre)|ardo|txakoli|txakolin|sagardo|albarino`,
  altramuces: 'tramusso|entremozo',
  moluscos: [
    'musclo|cloiss[ae]|escopiny[ae]|petxin[ae]|sipia|calamarset|pop(?! ?corn)|ostre|cargol|navall[ae]|marisc',
    'mexillon|ameixa|lura|polbo|longueiron|muskuilu|txirla|txipiroi|txipiron|olagarro',
  ].join('|'),
};

/** "Huebos", "mozarela" and "gambitas" are read as what they sound like. A "chorro" is no "choro", nor a "chícharo" a "chicharro". */
const comoSuena = (texto: string): string =>
  texto
    .replace(/(?<!cho|chicha)([a-z])\1/g, '$1')
    .replaceAll('v', 'b')
    .replace(/(?<!c)h/g, '')
    .replace(/([a-z]{3})it([oa]s?)(?![a-z])/g, '$1$2');

const palabra = (escritas: string, final: string): RegExp =>
  new RegExp(`(?<![a-z]|\\b(?:sin|ni) )(?:${escritas})(?:${final})?(?![a-z])`);

const PALABRAS = Object.entries(FUENTES).map(([id, fuentes]) => ({
  id: id as Alergeno,
  fuente: palabra(comoSuena(fuentes.join('|')), 'e?s'),
  // As it is written: "polbo" is octopus, and "polvo" sounds the same.
  enSuLengua: palabra(EN_SU_LENGUA[id as Alergeno], 'e?s|ak?|k'),
}));

/** The allergens that a text names, or whose source it names. */
export function alergenosEscritos(texto: string): Alergeno[] {
  const limpio = sinTildes(texto).replaceAll('-', ' ').replaceAll('sense ', 'sin ');
  const sonido = comoSuena(limpio);
  return PALABRAS.flatMap(({ id, fuente, enSuLengua }) =>
    (fuente.test(sonido) || enSuLengua.test(limpio)) && !limpio.includes(`sin ${id}`) ? id : [],
  );
}
