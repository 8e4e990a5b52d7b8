// The weeks that a routine is built from: the patterns of movement that each session holds, in order.

/** A pattern, or a pattern for one muscle where it serves several. */
export type Hueco = string | readonly [patron: string, grupo: string];

export const FULL_A: readonly Hueco[] = [
  'sentadilla',
  'empuje_horizontal',
  'tiron_horizontal',
  'bisagra',
  'empuje_vertical',
  'core',
];
export const FULL_B: readonly Hueco[] = [
  'bisagra',
  'empuje_vertical',
  'tiron_vertical',
  'unilateral',
  'empuje_horizontal',
  'core',
];
export const FULL_C: readonly Hueco[] = [
  'sentadilla',
  'tiron_horizontal',
  'empuje_horizontal',
  'aislamiento_pierna',
  'aislamiento_hombro',
  'core',
];
export const TORSO: readonly Hueco[] = [
  'empuje_horizontal',
  'tiron_horizontal',
  'empuje_vertical',
  'tiron_vertical',
  'aislamiento_hombro',
  ['aislamiento_brazo', 'biceps'],
  ['aislamiento_brazo', 'triceps'],
];
export const PIERNA: readonly Hueco[] = [
  'sentadilla',
  'bisagra',
  'unilateral',
  'aislamiento_pierna',
  'gemelo',
  'core',
];
export const EMPUJE: readonly Hueco[] = [
  'empuje_horizontal',
  'empuje_vertical',
  'empuje_horizontal',
  'aislamiento_hombro',
  ['aislamiento_brazo', 'triceps'],
];
export const TIRON: readonly Hueco[] = [
  'tiron_vertical',
  'tiron_horizontal',
  'tiron_horizontal',
  ['aislamiento_hombro', 'hombro'],
  ['aislamiento_brazo', 'biceps'],
];

type Plantilla = readonly (readonly [nombre: string, huecos: readonly Hueco[]])[];

/** By the number of training days. */
export const PLANTILLAS: Readonly<Record<number, Plantilla>> = {
  2: [
    ['Cuerpo entero A', FULL_A],
    ['Cuerpo entero B', FULL_B],
  ],
  3: [
    ['Cuerpo entero A', FULL_A],
    ['Cuerpo entero B', FULL_B],
    ['Cuerpo entero C', FULL_C],
  ],
  4: [
    ['Torso A', TORSO],
    ['Pierna A', PIERNA],
    ['Torso B', TORSO],
    ['Pierna B', PIERNA],
  ],
  5: [
    ['Torso', TORSO],
    ['Pierna', PIERNA],
    ['Empuje', EMPUJE],
    ['Tirón', TIRON],
    ['Pierna B', PIERNA],
  ],
  6: [
    ['Empuje A', EMPUJE],
    ['Tirón A', TIRON],
    ['Pierna A', PIERNA],
    ['Empuje B', EMPUJE],
    ['Tirón B', TIRON],
    ['Pierna B', PIERNA],
  ],
};
