import { sinTildes } from '../formato';
import type { Receta } from '../tipos/comida';

/** What kind of dish it is, by the icon that draws it. The first that fits holds. */
const CLASES: readonly (readonly [icono: string, es: RegExp | ((receta: Receta) => boolean)])[] = [
  ['bebida', /^(cafe|te|infusion|manzanilla|zumo|batido|cacao|agua)\b|^un vaso\b/],
  ['hoja', /^(ensalada de (tomate|lechuga)|ensalada (verde|griega)|escalivada)\b/],
  [
    'pan',
    /\b(tostas?|tostadas?|pan|panecillo|bocadillo|sandwich|fajitas|quesadillas|tacos|wrap|pizza|hamburguesa|empanada|quiche|tortitas)\b/,
  ],
  [
    'espiga',
    /\b(pasta|espaguetis?|macarrones|fideos|lasana|tallarines|arroz|risotto|cuscus|quinoa|noquis|fideua|paella|tabule)\b/,
  ],
  ['cuenco', /^(avena|yogur|gachas|muesli|granola|queso fresco|sopa|crema|pure|gazpacho|salmorejo)\b/],
  ['pescado', ({ carne }) => carne === 'pescado'],
  ['carne', ({ carne }) => carne === 'blanca' || carne === 'roja'],
  ['cuenco', ({ etiquetas }) => !!etiquetas?.some(una => una === 'cuchara' || una === 'legumbre')],
  ['huevofrito', ({ etiquetas }) => !!etiquetas?.includes('huevos')],
  ['fruta', ({ etiquetas }) => !!etiquetas?.includes('fruta')],
  ['hoja', ({ etiquetas }) => !!etiquetas?.includes('verdura')],
];

export function iconoDePlato(receta: Receta): string {
  const nombre = sinTildes(receta.nombre);
  return CLASES.find(([, es]) => (es instanceof RegExp ? es.test(nombre) : es(receta)))?.[0] ?? 'comida';
}
