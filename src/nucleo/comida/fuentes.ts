import { sinTildes } from '../formato';
import type { Alergeno } from '../tipos/comida';

/** Milk, butter or cheese "de soja" and the like hold no milk. */
const NO_DE_VACA =
  '(?:e?s)?(?![a-z])(?! (?:de )?(?:coco|soja|avena|arroz|almendra|avellana|anacardo|cacahuete|cacao|vegetal|vegan))';

/** Nor "pasta de arroz" or "masa de maíz" any gluten. */
const NO_DE_TRIGO = '(?:e?s)?(?![a-z])(?! de (?:arroz|maiz|garbanzo|lenteja|almendra|coco|tomate|curry))';

/** How the usual sources of each allergen are written, in the singular and without accents. */
const FUENTES: Record<Alergeno, string> = {
  gluten: `trigo|cebada|centeno|espelta|avena|semola|bulgur|seitan|pan|galleta|cerveza|empanad[oa]|rebozad[oa]|empanadilla|bizcocho|magdalena|croqueta|salsa de soja|teriyaki|hoisin|chapata|baguette|brioche|bollo|cruasan|croissant|focaccia|pita|pizza|picatoste|biscote|cracker|barquillo|churro|torrija|cereal|muesli|granola|couscous|cuscus|ravioli|tortellini|fideua|gyoza|(?:pasta|harina|masa|oblea|fideo|tallarin|noqui|gnocchi|macarron|espagueti|lasana|canelon)${NO_DE_TRIGO}`,
  crustaceos:
    'gamba|gambon|langostino|langosta|cigala|cangrejo|bogavante|camaron|carabinero|necora|centollo|buey de mar|percebe|quisquilla|surimi|marisco',
  huevos:
    'huevo|yema|clara|merengue|mayonesa|mahonesa|salsa rosa|salsa tartara|tortilla de patata|tortilla francesa|brioche|alioli|flan|natilla|bizcocho|magdalena',
  pescado:
    'pescado|atun|bonito|salmon|merluza|bacalao|anchoa|boqueron|sardina|caballa|trucha|rape|lubina|dorada|lenguado|besugo|rodaballo|mero|emperador|pez espada|panga|perca|tilapia|jurel|ventresca|gula|anguila|arenque|palometa|cazon|melva|congrio|corvina|mojama|hueva|caviar|fumet|worcester|worcestershire|perrins|surimi',
  cacahuetes: 'cacahuete|cacahuate|mani|frutos? seco',
  soja: 'soja|tofu|tempeh|edamame|miso|tamari|teriyaki|hoisin',
  lacteos: `bechamel|besamel|flan|natilla|ricotta|mascarpone|feta|burrata|manchego|brie|camembert|gorgonzola|roquefort|gruyere?|emmental|gouda|cheddar|provolone|cabrales|idiazabal|halloumi|skyr|ghee|crema agria|helado|brioche|nocilla|nutella|(?:leche|queso|nata|mantequilla|yogur|requeson|cuajada|kefir|mozzarella|parmesano)${NO_DE_VACA}`,
  'frutos-cascara':
    'almendra|avellana|nuez(?! moscada)|nuece|anacardo|pistacho|pacana|macadamia|praline|turron|mazapan|nocilla|nutella|frutos? seco',
  apio: 'apio',
  mostaza: 'mostaza',
  sesamo: 'sesamo|ajonjoli|tahini|tahin|tahina|hummus|humus',
  sulfitos: 'vino|sidra|orejon',
  altramuces: 'altramuz|altramuce',
  moluscos:
    'mejillon|almeja|calamar|chipiron|sepia|pulpo|berberecho|vieira|zamburina|navaja|ostra|choco|pota|coquina|chirla|bigaro|caracol|marisco',
};
const PALABRAS = Object.entries(FUENTES).map(
  ([id, fuentes]) => [id as Alergeno, new RegExp(`(?<![a-z]|sin )(?:${fuentes})(?:e?s)?(?![a-z])`)] as const,
);

/** The allergens that a text names, or whose source it names. */
export function alergenosEscritos(texto: string): Alergeno[] {
  const limpio = sinTildes(texto);
  return PALABRAS.filter(([id, fuente]) => fuente.test(limpio) && !limpio.includes(`sin ${id}`)).map(
    ([id]) => id,
  );
}
