import type { Equipo, Paso, Receta } from '../../tipos/comida';

export const EQUIPOS_PASO = [
  'horno',
  'olla',
  'sarten',
  'cazuela',
  'wok',
  'microondas',
  'airfryer',
  'crudo',
  'sinfuego',
  'ninguno',
] as const;
export type EquipoPaso = (typeof EQUIPOS_PASO)[number];

type PasoReceta = Paso & { equipo: EquipoPaso };

const NOMBRE_EQUIPO = new Map([
  ['horno', 'horno'],
  ['olla', 'olla exprés'],
  ['sarten', 'sartén'],
  ['microondas', 'microondas'],
  ['airfryer', 'freidora de aire'],
  ['crudo', 'sin fuego'],
]);

export const ICO_EQUIPO_PASO: Partial<Record<EquipoPaso, string>> = {
  horno: 'horno',
  olla: 'olla',
  sarten: 'sarten',
  cazuela: 'olla',
  wok: 'sarten',
  microondas: 'microondas',
  airfryer: 'horno',
  crudo: 'crudo',
  ninguno: 'reloj',
};

export const nombreEquipo = (id: string): string => NOMBRE_EQUIPO.get(id) ?? id;

export const icoEquipo = (id: string, equipo: readonly Equipo[] | null | undefined): string =>
  equipo?.find(e => e.id === id)?.icono ?? '';

const esEquipoPaso = (id: unknown): id is EquipoPaso => EQUIPOS_PASO.includes(id as EquipoPaso);

/** The device of the steps that name none. */
export function equipoDeReceta(receta: Pick<Receta, 'equipo'>): EquipoPaso {
  const [primero] = receta.equipo ?? [];
  return esEquipoPaso(primero) && primero !== 'sinfuego' ? primero : 'crudo';
}

export const textoPaso = (paso: string | Partial<Paso> | null | undefined): string =>
  typeof paso === 'string' ? paso : String(paso?.que ?? '');

const HORAS: Record<string, number> = { cuarto: 0.25, media: 0.5, una: 1, dos: 2, tres: 3 };
const TIEMPO =
  /(?<!cada |[\d.,/])\b(?:(\d+|media|una|dos|tres) ?h(?:oras?)?\b(?: y (media|cuarto))?(?: y)? ?)?(?:(\d+) ?(?:min(?:utos?)?\b|['’′]))?/gi;
/** What takes longer is soaked, not cooked. */
const TOPE = 180;

/** The minutes that a step names, the longest of several: "cuece 30 o 40 minutos". Else 0. */
function minutosDichos(paso: string | Partial<Paso>): number {
  if (typeof paso !== 'string') return 0;
  const horas = (n = '0') => HORAS[n.toLowerCase()] ?? Number(n);
  const dichos = [...paso.matchAll(TIEMPO)].map(
    ([, h, parte, min = 0]) => 60 * (horas(h) + horas(parte)) + Number(min),
  );
  return Math.max(0, ...dichos.filter(n => n <= TOPE));
}

/**
 * A recipe's steps in structured form. Those written by hand that name no time share out what is left of its minutes, or
 * all of them where the others take longer than the recipe says.
 */
export function pasosDe(receta: Receta): PasoReceta[] {
  const pasos = Array.isArray(receta.pasos) ? receta.pasos : [];
  const equipo = equipoDeReceta(receta);
  const dichos = pasos.map(minutosDichos);
  const minutos = Number(receta.minutos) || 0;
  const resto = dichos.reduce((queda, n) => queda - n, minutos);
  const suParte = resto > 0 ? resto / dichos.filter(n => !n).length : minutos / pasos.length;
  const parte = Math.max(1, Math.round(suParte));
  return pasos.map((paso, i) =>
    typeof paso === 'string'
      ? { que: paso, min: dichos[i] || parte, equipo }
      : {
          ...paso,
          que: textoPaso(paso),
          min: Math.max(0, Math.round(Number(paso?.min) || 0)),
          equipo: esEquipoPaso(paso?.equipo) ? paso.equipo : equipo,
        },
  );
}
