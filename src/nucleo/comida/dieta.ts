import type { Alergeno, Dieta, Receta } from '../tipos/comida';

export const ALERGENOS: readonly { id: Alergeno; nombre: string }[] = [
  { id: 'gluten', nombre: 'Gluten' },
  { id: 'crustaceos', nombre: 'Crustáceos' },
  { id: 'huevos', nombre: 'Huevos' },
  { id: 'pescado', nombre: 'Pescado' },
  { id: 'cacahuetes', nombre: 'Cacahuetes' },
  { id: 'soja', nombre: 'Soja' },
  { id: 'lacteos', nombre: 'Lácteos' },
  { id: 'frutos-cascara', nombre: 'Frutos de cáscara' },
  { id: 'apio', nombre: 'Apio' },
  { id: 'mostaza', nombre: 'Mostaza' },
  { id: 'sesamo', nombre: 'Sésamo' },
  { id: 'sulfitos', nombre: 'Sulfitos' },
  { id: 'altramuces', nombre: 'Altramuces' },
  { id: 'moluscos', nombre: 'Moluscos' },
];

export const ET_ALERGENO: ReadonlyMap<string, string> = new Map(
  ALERGENOS.map(({ id, nombre }) => [id, nombre]),
);
export const etAlergeno = (id: string): string => ET_ALERGENO.get(id) ?? id;

/** From least to most strict. */
export const DIETAS: readonly Dieta[] = ['todo', 'pescetariano', 'vegetariano', 'vegano'];

/** As they follow the word "dieta". */
export const ET_DIETA: Record<Dieta, string> = {
  '': 'de todo',
  todo: 'de todo',
  pescetariano: 'pescetariana',
  vegetariano: 'vegetariana',
  vegano: 'vegana',
};

/** The empty text and anything unknown count as eating everything. */
const rigor = (dieta: Dieta | undefined): number => Math.max(0, DIETAS.indexOf(dieta ?? 'todo'));

export const encajaDieta = (receta: Pick<Receta, 'dieta'>, dieta?: Dieta): boolean =>
  rigor(receta.dieta) >= rigor(dieta);

/**
 * Own recipes do not say their diet, and are not proposed to who has one. Once cooked by hand they suit the
 * household that chose them, though not its guests.
 */
export const yaCocinada = (receta: Receta, deCasa?: Dieta): Receta =>
  receta.dieta || !deCasa ? receta : { ...receta, dieta: deCasa };

/** The stricter of two diets; the empty text when both eat everything. */
export function combinaDietas(a?: Dieta, b?: Dieta): Dieta {
  const estricta = rigor(b) > rigor(a) ? b : a;
  return rigor(estricta) ? estricta! : '';
}

export const unionVetos = (
  a: readonly Alergeno[] | null | undefined,
  b: readonly Alergeno[] | null | undefined,
): Alergeno[] => [...new Set([...(a ?? []), ...(b ?? [])])].sort();

/** The allergens of a product id; nothing for what is not food. */
export type AlergenosDe = (p: string) => readonly Alergeno[] | null | undefined;

export const alergenosDeReceta = (receta: Receta, alergenosDe: AlergenosDe): Alergeno[] =>
  unionVetos(
    receta.ingredientes.flatMap(({ p }) => alergenosDe(p) ?? []),
    [],
  );

/** Somebody else's recipe, or one's own written in a hurry: nobody knows what is in it. */
export const noSeSabeQueLleva = ({ ajena, mia, ingredientes }: Receta): boolean =>
  !!ajena || (!!mia && !ingredientes.length);

/** What nobody knows may have it. */
export function tieneVetado(
  receta: Receta,
  vetados: ReadonlySet<Alergeno> | null | undefined,
  alergenosDe: AlergenosDe | null | undefined,
): boolean {
  if (!vetados?.size || !alergenosDe) return false;
  if (noSeSabeQueLleva(receta)) return true;
  return receta.ingredientes.some(({ p }) => alergenosDe(p)?.some(alergeno => vetados.has(alergeno)));
}
