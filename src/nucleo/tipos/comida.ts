import type { Centimos } from './dinero';

/* Recipes and products */

export type Unidad = 'g' | 'ml' | 'ud';
export type Carne = 'veg' | 'blanca' | 'pescado' | 'roja';
export type Papel = 'guarnicion' | 'postre' | 'bebida';
export type HuecoId = 'desayuno' | 'almuerzo' | 'comida' | 'merienda' | 'cena';
/** What a recipe is for; "extra" is either of the two light slots between meals, "base" is never a dish. */
export type Momento = HuecoId | 'extra' | 'base';
/** From least to most strict; the empty text means the same as "todo". */
export type Dieta = '' | 'todo' | 'pescetariano' | 'vegetariano' | 'vegano';

export type Alergeno =
  | 'gluten'
  | 'crustaceos'
  | 'huevos'
  | 'pescado'
  | 'cacahuetes'
  | 'soja'
  | 'lacteos'
  | 'frutos-cascara'
  | 'apio'
  | 'mostaza'
  | 'sesamo'
  | 'sulfitos'
  | 'altramuces'
  | 'moluscos';

/** Kilocalories and grams. */
export interface Macros {
  kcal: number;
  prot: number;
  carb: number;
  gras: number;
}

export interface Ingrediente {
  /** A product, or "libre:" and the line as typed. */
  p: string;
  /** In the product's unit, for the whole recipe. */
  c: number;
  u: Unidad;
  /** Days before cooking by which it must have been bought. */
  antes?: number;
  /** The line as typed, on a free ingredient only. */
  libre?: string;
}

export interface Paso {
  que: string;
  min: number;
  equipo: string;
  temp?: number;
  /** The cook is free while it runs. */
  pasivo?: boolean;
  /** Done the evening before. */
  antes?: boolean;
}

export interface Receta {
  id: string;
  nombre: string;
  minutos: number;
  equipo: string[];
  momento: Momento[];
  carne?: Carne;
  dieta?: Dieta;
  base?: boolean;
  congela?: boolean;
  sobras?: boolean;
  /** Days in the fridge once cooked; read only when it leaves leftovers. */
  aguanta?: number;
  etiquetas?: string[];
  ingredientes: Ingrediente[];
  /** Of the whole recipe: divide by `raciones` (`porRacion`) for one person. */
  nutricion: Macros;
  raciones?: number;
  pasos?: (string | Paso)[];
  usa_base?: string[];
  /** Of a base: the products that its dishes list in its place. */
  vale_por?: string[];
  mia?: boolean;
  /** Of somebody else of the home: only its name is known here. */
  ajena?: true;
  /** An accompaniment, never the main dish of a main slot. */
  componente?: boolean;
  papel?: Papel;
  vispera?: string;
  /** Only `false` counts: cooked in whole batches. */
  divisible?: boolean;
  foto?: string;
}

/** Per 100 g or 100 ml; null is not known. */
export interface Nutrientes {
  kcal: number | null;
  prot: number | null;
  carb: number | null;
  gras: number | null;
  azucar: number | null;
  sal: number | null;
  fibra: number | null;
}

export interface Producto {
  id: string;
  nombre: string;
  pasillo: string;
  unidad: Unidad;
  /** Package size in `unidad`. */
  formato: number;
  tienda: string;
  /** Days it keeps from purchase; 365 or more, or absent, never expires. */
  dura?: number;
  basico?: boolean;
  /** Absent: not food. Empty: reviewed, and free of all of them. */
  alergenos?: Alergeno[];
  /** The strictest diet that eats it; absent: all of them. */
  dieta?: Dieta;
  ref?: string;
  compra_suelta?: boolean;
  /** Months in season, 1 to 12; absent or empty: all year. */
  meses?: number[];
  /** Grams of one piece. */
  peso?: number;
  /** How one measures it in a kitchen: a clove, a spoon; `cant` in `unidad`. */
  medida?: { nombre: string; cant: number };
  dura_congelado?: number;
  /** The frozen twin. */
  congelado?: string;
  /** Set on the stand-in of an ingredient that is only text. */
  libre?: boolean;

  propio?: boolean;
  /** Allergens looked up and not confirmed by anyone yet. */
  sinRevisar?: boolean;
  deCodigo?: string;
  nutrientes?: Partial<Nutrientes>;
  nutriscore?: string;
  nova?: number;
  marca?: string;
}

export type BuscaReceta = (id: string) => Receta | null | undefined;
export type BuscaProducto = (id: string) => Producto | null | undefined;

/* The plan */

export interface Acompanamiento {
  r: string;
  /** Portions cooked; absent: the recipe as written. */
  rac?: number;
  /** Added by the planner, which may also take it away. */
  auto?: boolean;
}

export interface Tomado {
  /** Product to the amount taken out of the pantry, in the product's unit. */
  despensa?: Record<string, number>;
  /** Portions taken out of the freezer. */
  sacadas?: Pick<Congelado, 'raciones' | 'desde' | 'de'>[];
  /** Portions put into it. */
  metidas?: number;
}

/**
 * What a slot of a date holds, in one of four shapes: a dish cooked that day (`r`), a leftover (`sobras`),
 * a frozen portion (`sobras` and `congelada`) or a meal away (`fuera`). Fields at their default are absent.
 */
export interface HuecoPlan {
  r?: string;
  /** Portions of this cooking still in the fridge for later dates. */
  restantes?: number;
  /** Portions cooked; absent: the recipe as written. */
  rac?: number;
  /** Size of the serving on the cooking day, above 1. */
  porcion?: number;
  /** Portions that go into the freezer once eaten. */
  congelar?: number;
  /** Pinned: redoing keeps it. */
  fijo?: boolean;
  comido?: boolean;
  /** Planned once its day was gone: it took nothing from the kitchen. */
  tarde?: true;
  /** What marking it eaten really moved, so that taking the mark back undoes that and no more. */
  tomado?: Tomado;
  mas?: Acompanamiento[];
  enSesion?: boolean;
  cocinado?: boolean;
  /** The bases that a cooking session made for it. */
  bases?: string[];

  sobras?: boolean;
  congelada?: boolean;
  /** The date on which a leftover or frozen portion was cooked. */
  de?: string;

  fuera?: boolean;
  porViaje?: boolean;
  /** All who live here are on that trip: nobody eats at home. */
  deTodos?: boolean;
  /** The others eat at home after all. */
  aSolas?: true;
  /** The habitual dish bought at work. */
  porHabitual?: boolean;
  tipo?: string;
  /** Of a meal away; of a dish, where its recipe is one that not everybody at home has. */
  nombre?: string;
  /** What one person ate away. */
  nutricion?: Partial<Macros>;
  foto?: string;
  cents?: Centimos;
  movId?: string;
}

export type DiaPlan = Partial<Record<HuecoId, HuecoPlan | null>>;
/** Date to day; an absent day, an absent slot and null all mean no dish. Null was emptied by somebody, and stays so. */
export type Plan = Record<string, DiaPlan>;

export interface RefHueco {
  iso: string;
  hueco: HuecoId;
}

/** Portions of a cooked dish kept in the freezer. */
export interface Congelado {
  id: string;
  r: string;
  raciones: number;
  /** The day they went in. */
  desde: string;
  /** The day they were cooked, from which they expire. */
  de: string;
}

/* Tastes and food settings of the household */

export interface Gusto {
  /** Times put in the plan by hand. */
  veces?: number;
  no?: boolean;
  fav?: boolean;
}
export type Gustos = Record<string, Gusto>;

export interface HabitualFuera {
  r: string;
  fuera: true;
  cuando: 'oficina';
  cents?: Centimos;
  mas?: string[];
}
/** A recipe eaten at home, or one bought at work. */
export type Habitual = string | HabitualFuera;
export type Habituales = Partial<Record<HuecoId, Habitual[]>>;

export interface ComposicionHueco {
  /** Share of the day's energy, in per cent. */
  kcal?: number;
  prot?: 'menos' | 'normal' | 'mas';
  carb?: 'menos' | 'normal' | 'mas';
}
export type Composicion = Partial<Record<HuecoId, ComposicionHueco>>;

export interface Ademas {
  activo: boolean;
  /** Roles wanted in a slot whatever its dish gives. */
  siempre: Partial<Record<HuecoId, Papel[]>>;
}

export type NivelFav = 'normal' | 'mas' | 'mucho';

/** What the guests of a date cannot eat. */
export interface VetosDia {
  alergias: Alergeno[];
  dieta: Dieta;
}

/** Daily targets of one person. */
export interface Objetivos {
  kcal: number;
  proteina: number;
  carb?: number;
  gras?: number;
  carne_roja_semana?: number;
  /** The weight they were computed from. */
  dePeso?: number;
  /** What the weight goal has added to the energy, or taken from it. */
  ajustePeso?: number;
  manual?: boolean;
  extraKcal?: number;
  extraProt?: number;
}

/** Bigger servings on days that ask for more energy. */
export interface Porciones {
  nota?: string;
  huecos?: HuecoId[];
  escalones?: { desde?: number; factor: number }[];
}

export interface Equipo {
  id: string;
  nombre: string;
  tiene: boolean;
  icono: string;
}

export interface TipoFuera extends Macros {
  id: string;
  nombre: string;
  icono: string;
  /** Euros; 0 is a meal one does not pay for. */
  precio: number;
}

/* Data files */

/** What replaces a retired recipe; with `mas`, the accompaniments it was split into. */
export type AliasReceta = string | { r: string; mas: string[] };

export interface DatosRecetas {
  nota?: string;
  alias: Record<string, AliasReceta>;
  recetas: Receta[];
}

export interface DatosProductos {
  nota?: string;
  productos: Producto[];
}

export interface DatosFuera {
  nota?: string;
  tipos: TipoFuera[];
}
