import type { Producto } from '../tipos/comida';

/** Beyond so many spoonfuls one weighs. */
const TOPE = 8;

/** An amount as the product is measured in a kitchen: "2 dientes", "1 cucharada y media". Nothing when one weighs it. */
export function enMedidas(cantidad: number, { medida }: Pick<Producto, 'medida'>): string {
  if (!medida || cantidad <= 0) return '';
  const mitades = Math.round((2 * cantidad) / medida.cant);
  if (mitades > 2 * TOPE) return '';
  if (!mitades) return 'una pizca';
  const media = medida.nombre.endsWith('a') ? 'media' : 'medio';
  const enteras = Math.floor(mitades / 2);
  if (!enteras) return `${media} ${medida.nombre}`;
  return `${enteras} ${medida.nombre}${enteras > 1 ? 's' : ''}${mitades % 2 ? ` y ${media}` : ''}`;
}

const PARTES: readonly [hasta: number, texto: string][] = [
  [0.18, 'un trozo'],
  [0.29, 'un cuarto'],
  [0.41, 'un tercio'],
  [0.59, 'medio'],
  [0.7, 'dos tercios'],
  [0.9, 'tres cuartos'],
];
/** Pieces as one takes them: "2", "1 y medio", "media" of a lettuce. */
export function enPiezas(cantidad: number, nombre: string): string {
  const medio = /^\S*as?(?!\S)/i.test(nombre) ? 'media' : 'medio';
  const parte = PARTES.find(([hasta]) => cantidad < hasta);
  if (parte) return parte[1] === 'medio' ? medio : parte[1];
  const mitades = Math.round(2 * cantidad);
  return `${Math.floor(mitades / 2)}${mitades % 2 ? ` y ${medio}` : ''}`;
}

/** Spoons and glasses, in millilitres. */
const COMUNES: Record<string, number> = { cucharadita: 5, cucharada: 15, vaso: 200, taza: 250 };

/** What a measure ("cucharada", "diente") is of a product, in its unit; nothing when it cannot be told. */
export function cuantoEs(medida: string, { unidad, medida: propia, basico }: Producto): number | null {
  // Bay is counted by its leaves, a lettuce is not.
  if (unidad === 'ud') return medida === 'hoja' && basico ? 1 : null;
  if (propia?.nombre === medida) return propia.cant;
  const cabe = COMUNES[medida];
  const cabeLaPropia = COMUNES[propia?.nombre ?? ''];
  // A cup of flour weighs what its spoonfuls do.
  if (cabe && propia && cabeLaPropia) return (propia.cant * cabe) / cabeLaPropia;
  // One of oats or of spinach weighs nothing like water.
  if (cabe) return unidad === 'ml' || cabe <= COMUNES.cucharada! ? cabe : null;
  if (!basico) return null;
  const suya = propia?.cant ?? 1;
  return medida === 'pizca' ? suya / 5 : suya;
}
