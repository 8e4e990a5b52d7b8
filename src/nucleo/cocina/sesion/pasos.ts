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

/** A recipe's steps in structured form; those written by hand share out its minutes. */
export function pasosDe(receta: Receta): PasoReceta[] {
  const pasos = Array.isArray(receta.pasos) ? receta.pasos : [];
  const equipo = equipoDeReceta(receta);
  const min = Math.max(1, Math.round((Number(receta.minutos) || 0) / (pasos.length || 1)));
  return pasos.map(paso =>
    typeof paso === 'string'
      ? { que: paso, min, equipo }
      : {
          ...paso,
          que: textoPaso(paso),
          min: Math.max(0, Math.round(Number(paso?.min) || 0)),
          equipo: esEquipoPaso(paso?.equipo) ? paso.equipo : equipo,
        },
  );
}
