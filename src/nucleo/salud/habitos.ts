// Habits: what one wants to do often. The week is counted and nothing else. Weekdays go from Monday, 0, to Sunday, 6.

import { diaSemana, losDias, lunesDe, sumaDias } from '../fechas';
import { cuantos, num } from '../formato';
import type { Habito, Habitos, PorDia } from '../tipos/cuidados';

export const LETRAS = ['L', 'M', 'X', 'J', 'V', 'S', 'D'] as const;
export const diaDe = (dia: string): number => (diaSemana(dia) + 6) % 7;

type Marcas = Habitos['hechos'] | null | undefined;
type Suelto = { [clave in keyof Habito]?: Habito[clave] | undefined };

const HORA = /^([01]\d|2[0-3]):[0-5]\d$/;

export function normaliza(h: Suelto): Habito {
  const n = Number(h.meta?.n);
  const dias = [...new Set(h.dias)].filter(d => Number.isInteger(d) && d >= 0 && d <= 6).sort();
  return {
    id: h.id ?? '',
    nombre: h.nombre?.trim() || 'Hábito',
    icono: h.icono || 'repetir',
    meta: n > 0 ? { n, u: h.meta?.u || 'min' } : null,
    hora: HORA.test(h.hora ?? '') ? h.hora! : '',
    dias: dias.length === 7 ? [] : dias,
    ocio: h.ocio || null,
    desde: h.desde ?? '',
    archivado: !!h.archivado,
  };
}

export const nuevo = (idea: Suelto, dia: string, instante: number): Habito =>
  normaliza({ ...idea, id: `hb${instante.toString(36)}`, desde: dia, archivado: false });

export const tocaEl = (h: Habito | null | undefined, dia: string): boolean =>
  !!h && !h.archivado && dia >= h.desde && (!h.dias.length || h.dias.includes(diaDe(dia)));

export const hechoEl = (marcas: Marcas, id: string, dia: string): boolean => !!marcas?.[id]?.[dia];

export interface HabitoDeHoy {
  h: Habito;
  hecho: boolean;
}
export const deHoy = (lista: readonly Habito[], marcas: Marcas, dia: string): HabitoDeHoy[] =>
  lista.filter(h => tocaEl(h, dia)).map(h => ({ h, hecho: hechoEl(marcas, h.id, dia) }));

export interface DiaDeHabito {
  iso: string;
  letra: string;
  toca: boolean;
  hecho: boolean;
  futuro: boolean;
}
/** The week that holds the day, from Monday to Sunday. */
export const semana = (h: Habito, marcas: Marcas, dia: string, hoy: string): DiaDeHabito[] =>
  LETRAS.map((letra, i) => {
    const iso = sumaDias(lunesDe(dia), i);
    return { iso, letra, toca: tocaEl(h, iso), hecho: hechoEl(marcas, h.id, iso), futuro: iso > hoy };
  });

/** Of the days due in that week, those done: more is welcome and does not count. */
export function avanceSemana(h: Habito, marcas: Marcas, dia: string, hoy: string) {
  const tocan = semana(h, marcas, dia, hoy).filter(({ toca }) => toca);
  return { tocan: tocan.length, hechos: tocan.filter(({ hecho }) => hecho).length };
}

/** The marks with that day switched; a day to come cannot be. */
export function alternar(marcas: Marcas, id: string, dia: string, hoy: string): Habitos['hechos'] {
  if (!id || !dia || dia > hoy) return marcas ?? {};
  const { [dia]: estaba, ...otras }: PorDia<true> = marcas?.[id] ?? {};
  return { ...marcas, [id]: estaba ? otras : { ...otras, [dia]: true } };
}

export function metaTexto(meta: Habito['meta']): string {
  if (!meta) return '';
  return meta.u === 'veces' ? cuantos(meta.n, 'vez', 'veces') : `${num(meta.n, 2)} ${meta.u}`;
}

export function diasTexto(dias: readonly number[]): string {
  const cuales = dias.join('');
  if (!cuales) return 'todos los días';
  if (cuales === '01234') return 'de lunes a viernes';
  if (cuales === '56') return 'los fines de semana';
  if (dias.length === 1) return losDias((dias[0]! + 1) % 7);
  const letras = dias.map(d => LETRAS[d]);
  return `${letras.slice(0, -1).join(', ')} y ${letras.at(-1)}`;
}
