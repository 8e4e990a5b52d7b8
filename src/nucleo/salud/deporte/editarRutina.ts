// Changes to one exercise of a routine. Each gives a new routine, or the same one when there is nothing to change.

import type { CatalogoGim, EjercicioFuerza, Entrada, Rutina } from '../../tipos/gimnasio';
import { dosis } from './dosis';
import { candidatos, nivelDe } from './rutina';

interface AlAlcance {
  material?: readonly string[];
  nivel?: number;
}
type Catalogo = Pick<CatalogoGim, 'ejercicios'>;

const ejercicio = (catalogo: Catalogo, id: string | undefined) =>
  catalogo.ejercicios.find(ej => ej.id === id);

/** Several joints first, then the more demanding. */
const porPeso = (a: EjercicioFuerza, b: EjercicioFuerza): number =>
  Number(b.compuesto) - Number(a.compuesto) || nivelDe(b) - nivelDe(a);

export function sustitutos(
  catalogo: Catalogo,
  rut: Rutina,
  si: number,
  ei: number,
  { material = [], nivel = 1 }: AlAlcance = {},
): EjercicioFuerza[] {
  const sesion = rut.sesiones[si];
  const entrada = sesion?.ejercicios[ei];
  const actual = ejercicio(catalogo, entrada?.id);
  if (!sesion || !actual) return [];
  return candidatos(catalogo, {
    patron: actual.patron,
    grupo: entrada?.grupo,
    material,
    nivel,
    en: sesion,
  }).sort((a, b) => porPeso(a, b) || a.nombre.localeCompare(b.nombre, 'es'));
}

function conEntrada(
  rut: Rutina,
  si: number,
  ei: number,
  cambia: (ejercicios: Entrada[], entrada: Entrada) => void,
): Rutina {
  if (!rut.sesiones[si]?.ejercicios[ei]) return rut;
  const copia = structuredClone(rut);
  const { ejercicios } = copia.sesiones[si]!;
  cambia(ejercicios, ejercicios[ei]!);
  return copia;
}

export function sustituir(catalogo: Catalogo, rut: Rutina, si: number, ei: number, nuevoId: string): Rutina {
  const nuevo = ejercicio(catalogo, nuevoId);
  if (!nuevo) return rut;
  return conEntrada(rut, si, ei, (_, entrada) =>
    Object.assign(entrada, { id: nuevo.id, ...dosis(nuevo, rut.objetivo), fijo: true }),
  );
}

export const fijar = (rut: Rutina, si: number, ei: number, valor = true): Rutina =>
  conEntrada(rut, si, ei, (_, entrada) => {
    if (valor) entrada.fijo = true;
    else delete entrada.fijo;
  });

export const quitar = (rut: Rutina, si: number, ei: number): Rutina =>
  conEntrada(rut, si, ei, ejercicios => ejercicios.splice(ei, 1));

export function mover(rut: Rutina, si: number, ei: number, delta: number): Rutina {
  if (!rut.sesiones[si]?.ejercicios[ei + delta]) return rut;
  return conEntrada(rut, si, ei, (ejercicios, entrada) => {
    ejercicios[ei] = ejercicios[ei + delta]!;
    ejercicios[ei + delta] = entrada;
  });
}

export function anadir(
  catalogo: Catalogo,
  rut: Rutina,
  si: number,
  patron: string,
  { material = [], nivel = 1, grupo = null }: AlAlcance & { grupo?: string | null } = {},
): { rutina: Rutina; id: string | null } {
  const sesion = rut.sesiones[si];
  const [mejor] = sesion
    ? candidatos(catalogo, { patron, grupo, material, nivel, en: sesion }).sort(porPeso)
    : [];
  if (!mejor) return { rutina: rut, id: null };
  const copia = structuredClone(rut);
  copia.sesiones[si]!.ejercicios.push({
    id: mejor.id,
    ...dosis(mejor, rut.objetivo),
    fijo: true,
    ...(grupo && { grupo }),
  });
  return { rutina: copia, id: mejor.id };
}
