// Plain JSON values, and what may stand in for one that is not there.

import { esMapa, type Mapa } from '../../mapa';

/** Not there at all. Null is a value: something was emptied, and stays so. */
export const AUSENTE: unique symbol = Symbol('ausente');

export const clon = <T>(valor: T): T =>
  valor === undefined ? valor : (JSON.parse(JSON.stringify(valor)) as T);

/** Whether both say the same, whatever order their keys came in. */
export function iguales(a: unknown, b: unknown): boolean {
  if (a === b) return true;
  if (Array.isArray(a) && Array.isArray(b))
    return a.length === b.length && a.every((uno, i) => iguales(uno, b[i]));
  if (!esMapa(a) || !esMapa(b)) return false;
  const deUno = (de: Mapa) => Object.keys(de).filter(clave => de[clave] !== undefined);
  const claves = deUno(a);
  return (
    claves.length === deUno(b).length &&
    claves.every(clave => Object.hasOwn(b, clave) && iguales(a[clave], b[clave]))
  );
}

export type Ruta = readonly string[];
const propio = (de: unknown, clave: string): unknown =>
  esMapa(de) && Object.hasOwn(de, clave) ? de[clave] : undefined;

export const leerRuta = (valor: unknown, ruta: Ruta): unknown => ruta.reduce(propio, valor);

/** A copy with `hoja` at that place; without the place when `hoja` is undefined. */
export function ponerRuta(valor: unknown, [clave, ...resto]: Ruta, hoja: unknown): unknown {
  if (clave === undefined) return hoja;
  const { [clave]: anterior, ...losDemas } = esMapa(valor) ? valor : {};
  const nuevo = ponerRuta(anterior, resto, hoja);
  return nuevo === undefined ? losDemas : { ...losDemas, [clave]: nuevo };
}

/** The same value when there is nothing there. */
export const quitarRuta = (valor: unknown, ruta: Ruta): unknown =>
  leerRuta(valor, ruta) === undefined ? valor : ponerRuta(valor, ruta, undefined);
