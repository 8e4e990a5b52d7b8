import { sinTildes } from '../formato';
import type { Alergeno } from '../tipos/comida';
import { ALERGENOS } from './dieta';

/**
 * What a word tells that an ingredient holds: the allergens of a row are in everything that it lists, in the singular
 * and without accents. What stands in several rows holds those of all. What one buys made holds what the usual brands do.
 */
type Fila = readonly [lleva: readonly Alergeno[], escritas: readonly string[]];

/** Milk, butter or cheese "de soja" and the like hold no milk. */
const NO_DE_VACA =
  '(?:e?s)?(?![a-z])(?! (?:de |d.)?(?:coco|so[ij]a|avena|civada|avea|arro[sz]|almendra|ametll|amendoa|avellana|anacard|cacahuete|cacauet|cacao|vegetal|vegan))';
/** Nor "pasta de arroz", "harina fina de maíz" or "pasta de ajo" any gluten. */
const NO_DE_TRIGO = `(?:e?s)?(?![a-z])(?!(?: blanca| fina| integral| precocida| concentrada)* de (?:${[
  'arro[sz]|maiz|blat de moro|panis|millo|fajol|garbanzo|cigro|lenteja|almendra|avellana|cacahuete|pistacho|sesamo|coco',
  'tomate|curry|ajo|aji|achiote|tamarindo|jengibre',
].join('|')}))`;
/** What one makes them with has none of their filling, and no egg. */
const YA_HECHA = '(?<!(?:masa|tapa|disco|oblea)s? (?:de|para) )';
const PASTA = [
  'fideo|noodle|tallarin|noqui|gnocchi|macarron|e?spagh?u?etti(?:ni)?|lasana|canelon|penne|fusilli|tagliatelle|fettuccine',
  'linguine|rigatoni|farfalle|pajarita|lazo|helice|espiral|tortiglioni|pappardelle|orecchiette|conchiglie|bucatini',
  'cappelletti|galet|codito|corbatita|vermicelli|capellini',
].join('|');

/** What stands before a noun: "dos tostadas", "fideos con gallo". */
const ANTE_NOMBRE =
  'un|(?:alg)?unas?|el|l[ao]s?|de|con|y|o|en|sobre|para|mini|media|dos|tres|cuatro|cinco|seis|ocho|diez|otras?|varias';

const FUENTES: readonly Fila[] = [
  /* Cereals, bread and cakes */
  [
    ['gluten'],
    [
      'trigo(?! sarraceno)|cebada|centeno|espelta|kamut|farro|malta|avena|salvado|semola|bulgur|burgul|freekeh|tabule',
      'gofio(?! de (?:millo|maiz))|seitan|cerveza|cereal|corn ?flakes|porridge|weetabix|cous ?cous|cus ?cus',
      `(?:harina(?! pan|s? de (?:trigo sarraceno|quinoa|amaranto|mijo|yuca|tapioca|algarroba|castana))|masa|oblea)${NO_DE_TRIGO}`,
      `(?:(?<!en )pasta|pasta(?= filo| brick)|${PASTA})${NO_DE_TRIGO}|fideua|ramen|udon|soba|orzo`,
      'tortilla(?!s? (?:de (?!trigo|harina|avena|espelta)|francesa|espanola))|wrap|fajita|burrito|kebab|durum|pita|bao',
      'pizza|calzone|focaccia|empanad[oa]|empanadilla|enharinad[oa]|a la andaluza|nugget|(?:varita|palito)s? de (?:merluza|pescado)',
      'churro|porra|barquillo|cucurucho|digestive|tartaleta|volovan|picatoste|crouton|cruton|biscote|cracker|salmorejo',
      'gyoza|dumpling|wonton|rollitos? de primavera',
    ],
  ],
  [
    ['gluten', 'sesamo'],
    [
      '(?<!(?:maiz|harina) )pan(?!e?s? sin gluten)|panecillo|panko|mollete|bocadillo|(?<!(?:tipo|queso para) )sandwich|chapata',
      'baguette|(?<!en )barra(?!s? de)|hogaza|bocata|montadito|bagel|tosta|naan|colin|regana|picos|piquito|migas(?! de)|bolillo|birote',
      'telera|marraqueta|falafel',
      // Not what is only toasted: "almendras tostadas".
      `(?<=^|[^a-z ] ?|(?<![a-z])(?:${ANTE_NOMBRE}|rebanadas?) )tostada(?!s? (?:sin gluten|de maiz))`,
    ],
  ],
  [
    ['gluten', 'huevos', 'lacteos'],
    [
      'hojaldr[eo]|brioche|bollo|bizcocho|bizcochuelo|soletilla|magdalena|sobao|cruasan|croissant|gallet[ae]|tarta|brownie|muffin',
      'donut|donas|rosquilla|roscon|crepe|panqueque|panqueca|gofre|waffle|quiche|tiramisu|[a-z]*cake|queque|oreo|bunuelo|alfajor',
      'strudel|profiterol|petisu|milhoja|palmera|coulant|donette|torrija|[pb]uding?|pastel|pastelito|quesada|filloa|fri[xs]uelo',
      'ensaimada|paneton|panettone|polvoron|mantecad[oa]|pestino|speculoos|crumble|melindro|torta(?!s? de(?:l| arroz| maiz))',
      'croqueta|san ?jacobo|cachopo',
    ],
  ],
  [
    ['gluten', 'huevos'],
    [
      `rebozad[oa]|${YA_HECHA}empanad[oa]|a la romana|milanesa|flamenquin|tempura|leche frita`,
      'pasta fresca|tagliatelle|ravioli|tortellini',
    ],
  ],
  [['soja'], ['galleta|oreo|digestive']],

  /* Milk and eggs */
  [
    ['lacteos'],
    [
      `(?:leche|queso|nata|mantequilla|yogurt?|requeson|cuajada|kefir|m[ou]zzarella|parmesano)${NO_DE_VACA}`,
      // Of milk, unless it says of what: "crema ácida" and "media crema", not "crema de cacahuete". In Argentina butter is "manteca".
      'crema(?!s? (?:de (?!orujo|licor|whisky)|vegetal|vegan|balsamic))|manteca(?!s? (?:de (?!vaca)|vegetal|vegan|iberic|colora))',
      'ricotta|mascarpone|feta|burrata|manchego|brie|camembert|gorgonzola|roquefort|gruyere?|emm?enth?al|edam|gouda|cheddar|havarti',
      'provolone|provoleta|pecorino|grana padano|parmigiano|cabrales|idiazabal|halloumi|paneer|scamorza|raclette|stracciatella',
      'comte|maasdam|stilton|taleggio|fontina|labneh|raita|lassi|philadelphia|cream cheese|cottage|tranchete|semicurado|tetilla|babybel',
      'rulo de cabra|torta del casar|skyr|quark|petit suisse|danone|danonino|actimel|buttermilk|creme fraiche|chantilly|ghee',
      'panna cotta|tzatziki|toffee|cajeta|arequipe|manjar|ba[iy]leys|caseina|lactosa|lactonesa|whey|proteina (?:en polvo|de suero)',
      '(?<!para |(?:masa|base)s?(?: de)? )pizza(?!s? (?:vegan|sin queso))|(?:lasana|canelone)s? (?:congelad[oa]|bolonesa|de carne)|musaka',
    ],
  ],
  [['gluten', 'lacteos'], ['bechamel|besamel|quesadilla|naan|sobres? de crema']],
  [['lacteos', 'huevos'], ['helado|flan|natilla|holandesa|bearnesa|carbonara|rompope']],
  [
    ['huevos'],
    [
      'huevo|yema|clara|merengu[eo]|huevina|albumina|revuelto(?! de tofu)|frittata|crema (?:pastelera|catalana)|lemon curd',
      'tortilla(?![a-z]| de (?:trigo|maiz)| mexicana)|tortillas? (?:de patata|francesa)|sufle|souffle|mousse|pavlova|sabayon',
      'tocin(?:o|illo) de cielo|al ?i ?oli|hellmann',
    ],
  ],
  [['huevos', 'mostaza'], ['mayonesa|mahonesa|mayo|salsa rosa|salsa tartara']],
  [['huevos', 'pescado', 'mostaza'], ['ensaladilla']],
  [['huevos', 'pescado', 'lacteos', 'mostaza'], ['(?:salsa|ensalada|alino) cesar']],

  /* Fish and seafood */
  [
    ['pescado'],
    [
      'pescado|pescadilla|pescaito|pez|atun|bonito|salmon|merluza|bacalao|bacaladilla|abadejo|maruca|anchoa|boqueron|bocarte|sardina',
      'sardinilla|caballa|trucha|rape|lubina|dorada|lenguado|gallineta|platija|fletan|halibut|besugo|pargo|sargo|salmonete|cabracho',
      '(?<!(?:papa|patata|pimienta)s? )rosada|rodaballo|mero|emperador|marrajo|panga|perca|tilapia|jurel|chicharro|verdel|ventresca',
      'angula|anguila|arenque|palometa|cazon|melva|congrio|corvina|mojama|chanquete|raya|brandada|marmitako|gilda|cococha|kokotxa',
      'lamprea|pejerrey|skrei|mujol|breca|japuta|lucio|carpa|esturion|tintorera|faneca|acedia|pijota|hueva|caviar|garum|nam pla|katsuobushi',
      // A cock's beak is a salad, and its name one on packets of pasta.
      `(?<!(?:pico|cresta)s? de |(?:pasta|${PASTA})(?:e?s)? (?:[a-z]+ )*(?<! (?:${ANTE_NOMBRE}) ))gallo`,
      `dashi|(?<!para )(?:sushi|sashimi|nigiri|poke|ceviche)|aceitunas? rellena|empanada gallega|${YA_HECHA}empanadilla`,
    ],
  ],
  [
    ['crustaceos'],
    [
      'langosta|cangrejo|bogavante|necora|centoll[oa]|galera|buey(?:es)? de mar|jaiba|percebe|quisquilla|krill|alistado|chatka',
    ],
  ],
  [['crustaceos', 'sulfitos'], ['gamba|gambon|langostino|cigala|carabinero|camaron']],
  [
    ['moluscos'],
    [
      'mejillon|almeja|calamar|chipiron|sepia|sepion|sepionet|jibia|pulpo|pulpito|berberecho|vieira|zamburina|navaja|(?<!setas? (?:de )?)ostra|ostion',
      'conchas? (?:de abanico|fina)|choro(?! de)|arroz negro|choco|chopito|puntillita|raba|pota|coquina|chirla|bigaro|canailla|poton',
      'caracol|tallarina|tellina|clochina|(?<!(?:uva|alubia|judia)s? )tinta',
    ],
  ],
  [
    ['crustaceos', 'pescado', 'moluscos'],
    [
      'marisco|frutos? del? mar|preparado (?:de|para) paella|fumet|zarzuela',
      '(?<!para |(?:arroz|fideos?) de )(?:paella|fideua)',
    ],
  ],
  [
    ['gluten', 'crustaceos', 'huevos', 'pescado', 'soja', 'lacteos', 'moluscos'],
    ['surimi|txaka|gula|palitos? de (?:cangrejo|mar)'],
  ],

  /* Meat and stock */
  [
    ['soja', 'lacteos'],
    [
      'frankfurt|chorizo|salchichon|fuet|salam[ei]|pepperoni|mortadela|sobrasada|morcilla|pate|fiambre|lacon|bacon|beicon|tocineta',
      '(?<!huesos? de )jamon(?! (?:serrano|iberico|curado))|margarina',
    ],
  ],
  [
    ['gluten', 'soja', 'lacteos', 'sulfitos'],
    ['hamburguesa|burger|albondiga|salchicha|butifarra|longaniza|chistorra'],
  ],
  [
    ['huevos', 'soja', 'lacteos', 'apio'],
    [
      // Bones and vegetables "para caldo" are none yet.
      '(?<!(?<!(?:pastilla|cubito)s? )para (?:el )?)caldo|brou|consome|avecrem|sazonador de pollo|fondo de (?:pollo|ave|res|carne|pescado)|sopa de sobre|sobre de sopa',
    ],
  ],
  [
    ['gluten'],
    [
      'avecrem|sopa de sobre|sobre de sopa|(?:pastilla|cubito)s? (?:de|para) (?:el )?caldo|caldo (?:en|de) (?:pastilla|cubito|polvo)',
    ],
  ],

  /* Nuts, seeds and chocolate */
  [
    ['frutos-cascara'],
    [
      'almendra|almendrad[oa]|marcona|avellana|nuez(?! (?:moscada|de mantequilla))|nuece|anacardo|caju|pistacho|pacana|pecana|macadamia',
      'praline|turron|mazapan|marzipan|nougat|gianduja|frangipane|crocanti|guirlache|peladilla|garrapinad[oa]|amaretti|amaretto',
      'tarta de santiago|polvoron|mantecado|panellet|carquinyoli|baklava|brownie|carrot cake|barritas? (?:energetica|de cereale)|romesco',
    ],
  ],
  [['huevos'], ['turron']],
  [
    ['cacahuetes'],
    ['cacahuete|cacahuate|cacaguete|panchito|manis?|peanut|snickers|satay|pad thai|barritas? energetica'],
  ],
  [['cacahuetes', 'frutos-cascara'], ['frutos? seco']],
  [['gluten', 'frutos-cascara'], ['muesli|granola|ajo ?blanco']],
  [['lacteos', 'frutos-cascara'], ['cacao|pesto']],
  [['gluten', 'soja', 'lacteos'], ['cola ?cao|nesquik|cacao (?:soluble|en polvo)']],
  [['gluten', 'soja', 'lacteos', 'frutos-cascara'], ['kinder|ferrero']],
  [
    ['gluten', 'cacahuetes', 'soja', 'lacteos', 'frutos-cascara'],
    ['chocolate|xocolata|txokolate|bombon|conguito|lacasito|kit ?kat|nocilla|nutella'],
  ],
  [
    ['sesamo'],
    [
      'sesamo|ajonjoli|tahini|tahin|tahina|hummus|humus|halva|gomasio|furikake|za.?a?tar|dukkah|baba ganoush',
      '(?:mix|mezcla) de semilla|semillas variada',
    ],
  ],
  [['gluten', 'cacahuetes', 'sesamo'], ['mole']],
  [['altramuces'], ['altramuz|altramuce|chocho|lupino']],

  /* Soya, sauces and spices */
  [['soja'], ['soja|soya|soy sauce|shoyu|tofu|tempeh|edamame|heura|natto']],
  [
    ['gluten', 'soja'],
    [
      'teriyaki|hoisin|ponzu|gochujang|yakisoba|tamari|miso|sillao|salsa de (?:ostra|ostion)|magg[iy]|jugo sazonador',
      '(?:salsa|chorro|cucharada|cdi?ta|cda|ml)s?\\.? (?:de )?so[jy]a(?! texturizada)|soy sauce',
    ],
  ],
  [['soja', 'crustaceos', 'pescado', 'moluscos'], ['kimchi']],
  [['gluten', 'pescado'], ['worcester|worcestershire|perrins|salsa inglesa']],
  [['gluten', 'pescado', 'apio', 'mostaza'], ['barbacoa|bbq']],
  [['apio', 'mostaza'], ['curry']],
  [['crustaceos', 'pescado'], ['pasta de curry']],
  [['apio'], ['apio|apionabo|para (?:el )?caldo|ketchup|catsup|pate|fumet']],
  [['mostaza'], ['mostaza|vinagreta|wasabi']],

  /* Wine, and what is kept in vinegar or dried */
  [
    ['sulfitos'],
    [
      'vino|vinagre|vinagreta|balsamic[oa]|sidra|cava|champan|champagne|vermut?|jerez|oporto|pedro ximenez|brand[yi]|conac|cognac',
      'moscatel|martini|prosecco|sangria|tinto de verano|mosto|encurtido|pepinillo|alcaparra|alcaparron|orejon|pasa|datil|(?:higo|albaricoque)s? seco',
      '(?:deshidratad|escarchad|confitad)[oa]|modena|banderilla|pure de patatas? (?:en copos|instantaneo)|copos de pure',
    ],
  ],
];

/** Prawns and the like, which hold sulphites too. */
const GAMBAS = 'gambe|gambete|llagosti|llagostin|lagostino|escamarlan|izkira|otarrainxka';

/** Who speaks Catalan, Galician or Basque at home writes their lists in it. Basque nouns stand without their article. */
const EN_SU_LENGUA: Record<Alergeno, string> = {
  gluten: [
    `farina${NO_DE_TRIGO}|blat(?! (?:de moro|sarrai))|pa(?!k| sin gluten| [a-z]+[aei]r)|civada|ordi|segol|centeo|avea|fideu`,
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
    'froitos secos|intxaurr?(?! muskatu)|hurr?|arbendol|fruitu lehor',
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

/** The words of each allergen, from all of its rows. */
const escritasDe = (alergeno: Alergeno): string =>
  FUENTES.flatMap(([lleva, escritas]) => (lleva.includes(alergeno) ? escritas : [])).join('|');

const palabra = (escritas: string, final: string): RegExp =>
  new RegExp(`(?<![a-z]|\\b(?:sin|ni) )(?:${escritas})(?:${final})?(?![a-z])`);

const PALABRAS = ALERGENOS.map(({ id }) => ({
  id,
  fuente: palabra(comoSuena(escritasDe(id)), 'e?s'),
  // As it is written: "polbo" is octopus, and "polvo" sounds the same.
  enSuLengua: palabra(EN_SU_LENGUA[id], 'e?s|ak?|k'),
}));

/** The allergens that a text names, or whose source it names. */
export function alergenosEscritos(texto: string): Alergeno[] {
  const limpio = sinTildes(texto)
    .replaceAll('-', ' ')
    .replaceAll('sense ', 'sin ')
    // "Harina P.A.N.".
    .replace(/(?<=\b[a-z])\.(?=[a-z]\b)/g, '');
  const sonido = comoSuena(limpio);
  return PALABRAS.flatMap(({ id, fuente, enSuLengua }) =>
    (fuente.test(sonido) || enSuLengua.test(limpio)) && !limpio.includes(`sin ${id}`) ? id : [],
  );
}
