import { sinTildes } from '../formato';
import type { Alergeno } from '../tipos/comida';

/** Milk, butter or cheese "de soja" and the like hold no milk. */
const NO_DE_VACA =
  '(?! (?:de )?(?:coco|soja|avena|arroz|almendra|avellana|anacardo|cacahuete|cacao|vegetal|vegan))';

/** How the usual sources of each allergen are written, in the singular and without accents. */
const FUENTES: Partial<Record<Alergeno, string>> = {
  gluten: 'trigo|cebada|centeno|espelta|avena|semola|bulgur|seitan|pan|pasta|galleta|harina de trigo|cerveza',
  crustaceos: 'gamba|gambon|langostino|langosta|cigala|cangrejo|bogavante|camaron|surimi|marisco',
  huevos: 'huevo|yema|merengue|mayonesa|alioli',
  pescado: 'pescado|atun|bonito|salmon|merluza|bacalao|anchoa|boqueron|sardina|caballa|trucha|surimi',
  cacahuetes: 'cacahuete|cacahuate|mani',
  soja: 'soja|tofu|tempeh|edamame|miso|tamari',
  lacteos: `(?:leche|queso|nata|mantequilla|yogur|requeson|cuajada|kefir|mozzarella|parmesano)(?:e?s)?${NO_DE_VACA}`,
  'frutos-cascara':
    'almendra|avellana|nuez(?! moscada)|nuece|anacardo|pistacho|pacana|macadamia|praline|turron|mazapan',
  apio: 'apio',
  mostaza: 'mostaza',
  sesamo: 'sesamo|ajonjoli|tahini|tahin|tahina',
  sulfitos: 'vino|sidra|orejon',
  altramuces: 'altramuz|altramuce',
  moluscos: 'mejillon|almeja|calamar|chipiron|sepia|pulpo|berberecho|vieira|navaja|marisco',
};
const PALABRAS = Object.entries(FUENTES).map(
  ([id, fuentes]) => [id as Alergeno, new RegExp(`(?<![a-z])(?:${fuentes})(?:e?s)?(?![a-z])`)] as const,
);

/** The allergens that a text names, or whose source it names. */
export function alergenosEscritos(texto: string): Alergeno[] {
  const limpio = sinTildes(texto);
  return PALABRAS.filter(([, fuente]) => fuente.test(limpio)).map(([id]) => id);
}
