// The week of strength training: built from the catalogue for the days, the equipment, the goal and the level.

import type { CatalogoGim, EjercicioFuerza, Entrada, Rutina, SesionGim } from '../../tipos/gimnasio';
import { dosis } from './dosis';
import { PLANTILLAS } from './plantillas';

export interface OpcionesRutina {
  dias?: readonly unknown[];
  material?: readonly string[];
  objetivo?: string;
  nivel?: number;
  /** From 0 to just under 1. */
  azar?: () => number;
}

export interface Filtro {
  patron: string;
  grupo?: string | null | undefined;
  material?: readonly string[] | undefined;
  nivel?: number | undefined;
  /** The session that must not get an exercise twice. */
  en?: Pick<SesionGim, 'ejercicios'>;
}

/** What the catalogue has for a slot, in its order. */
export function candidatos(
  catalogo: Pick<CatalogoGim, 'ejercicios'> | undefined,
  { patron, grupo, material = [], nivel = 1, en }: Filtro,
): EjercicioFuerza[] {
  const hay = new Set(['cuerpo', ...material]);
  const puestos = new Set(en?.ejercicios.map(({ id }) => id));
  return (catalogo?.ejercicios ?? []).filter(
    ej =>
      ej.patron === patron &&
      (!grupo || ej.grupo === grupo) &&
      (ej.material ?? []).every(cosa => hay.has(cosa)) &&
      nivelDe(ej) <= nivel &&
      !puestos.has(ej.id),
  );
}

export const nivelDe = ({ nivel }: Pick<EjercicioFuerza, 'nivel'>): number => Number(nivel) || 1;

const diasValidos = (dias: readonly unknown[]): number[] =>
  [...new Set(dias.map(Number))].filter(d => Number.isInteger(d) && d >= 0 && d <= 6).sort((a, b) => a - b);

export function rutina(
  catalogo: Pick<CatalogoGim, 'ejercicios'> | undefined,
  { dias = [], material = [], objetivo = 'hipertrofia', nivel = 1, azar = () => 0.5 }: OpcionesRutina = {},
): Rutina {
  const enOrden = diasValidos(dias);
  const plantilla = PLANTILLAS[Math.min(6, Math.max(2, enOrden.length))]!;
  const veces = new Map<string, number>();
  const faltan: Rutina['faltan'] = [];

  const sesiones = plantilla.map(([nombre, huecos], i) => {
    const sesion: SesionGim = { dia: enOrden[i] ?? null, nombre, ejercicios: [] };
    for (const hueco of huecos) {
      const [patron, grupo = null] = typeof hueco === 'string' ? [hueco] : hueco;
      const nota = (ej: EjercicioFuerza) =>
        (ej.compuesto ? 10 : 0) + 2 * nivelDe(ej) - 6 * (veces.get(ej.id) ?? 0) + 3 * azar();
      const [mejor] = candidatos(catalogo, { patron, grupo, material, nivel, en: sesion })
        .map(ej => ({ ej, nota: nota(ej) }))
        .sort((a, b) => b.nota - a.nota);
      if (!mejor) {
        faltan.push({ sesion: nombre, patron, grupo });
        continue;
      }
      const { ej } = mejor;
      veces.set(ej.id, (veces.get(ej.id) ?? 0) + 1);
      sesion.ejercicios.push({ id: ej.id, ...dosis(ej, objetivo), ...(grupo && { grupo }) });
    }
    return sesion;
  });
  return { objetivo, nivel, dias: enOrden, sesiones, faltan };
}

/**
 * The pins of a session back in their places. One that the new session lacks takes the exercise of its own pattern away,
 * so that no other movement is lost, else the one in its place.
 */
function conFijos(
  catalogo: Pick<CatalogoGim, 'ejercicios'> | undefined,
  nuevos: readonly Entrada[],
  fijos: readonly (readonly [ei: number, fijo: Entrada])[],
): Entrada[] {
  const patronDe = ({ id }: Entrada) => catalogo?.ejercicios.find(ej => ej.id === id)?.patron;
  let lista = nuevos.filter(({ id }) => !fijos.some(([, fijo]) => fijo.id === id));
  for (const [ei, fijo] of fijos) {
    const enSuSitio = nuevos[ei];
    if (!enSuSitio || nuevos.some(({ id }) => id === fijo.id)) continue;
    const suplentes = lista.filter(otro => patronDe(otro) === patronDe(fijo));
    const sobra = suplentes.includes(enSuSitio) ? enSuSitio : (suplentes[0] ?? enSuSitio);
    lista = lista.filter(otro => otro !== sobra);
  }
  for (const [ei, fijo] of fijos) lista.splice(ei, 0, structuredClone(fijo));
  return lista;
}

/** Another proposal, with what the user pinned put back. */
export function regenerar(
  catalogo: Pick<CatalogoGim, 'ejercicios'> | undefined,
  previa: Rutina | null | undefined,
  opciones: OpcionesRutina = {},
): Rutina {
  const nueva = rutina(catalogo, opciones);
  const perdidos: string[] = [];
  (previa?.sesiones ?? []).forEach((antes, si) => {
    const fijos = [...antes.ejercicios.entries()].filter(([, { fijo }]) => fijo);
    const sesion = nueva.sesiones[si];
    if (sesion?.nombre === antes.nombre) sesion.ejercicios = conFijos(catalogo, sesion.ejercicios, fijos);
    else perdidos.push(...fijos.map(([, { id }]) => id));
  });
  return { ...nueva, perdidos };
}

/** Weekdays count from Sunday, 0. */
export const sesionDelDia = (rut: Rutina | null | undefined, dia: number): SesionGim | null =>
  rut?.sesiones?.find(sesion => sesion.dia === dia) ?? null;
