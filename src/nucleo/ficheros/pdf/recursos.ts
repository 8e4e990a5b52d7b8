// What pages draw with: fonts, and forms that hold more of their text.

import { anchosDe } from './anchos';
import { type Fuentes, lineasDe } from './contenido';
import { TOPE_INFLADO } from './filtros';
import { leeCMap, type MapaGlifos } from './glifos';
import { aLatin1 } from './objetos';
import type { Pluma } from './pluma';

/** The most codes that the glyph maps of one file hold together. */
const CODIGOS = 2_000_000;

/** What the objects of a file say, and their streams, decoded. */
export interface Objetos {
  /** An object that was written again is there twice. */
  todos: readonly [numero: number, texto: string][];
  buscaObjeto: (numero: number) => string;
  plano: ReadonlyMap<number, Uint8Array>;
}

const conMemoria = <C, T>(f: (clave: C) => T): ((clave: C) => T) => {
  const vistos = new Map<C, T>();
  return clave => {
    if (!vistos.has(clave)) vistos.set(clave, f(clave));
    return vistos.get(clave) as T;
  };
};

export const referencia = (texto: string, clave: string): number | null => {
  const numero = new RegExp(`/${clave}\\s+(\\d+)\\s+\\d+\\s+R`).exec(texto)?.[1];
  return numero ? Number(numero) : null;
};

/** The name and the object of each entry of a dictionary. */
const entradas = (diccionario: string): [string, number][] =>
  Array.from(diccionario.matchAll(/\/([^\s/]+)\s+(\d+)\s+\d+\s+R/g), m => [m[1]!, Number(m[2])]);

type Clase = 'Font' | 'XObject';

/** The dictionary of that class, written where it is used or in an object of its own. */
function buscador(clase: Clase, buscaObjeto: Objetos['buscaObjeto']): (dueno: string) => [string, number][] {
  const hasta = (texto: string, inicio: number): [string, number][] | null => {
    const fin = inicio < 0 ? -1 : texto.indexOf('>>', inicio);
    return fin < 0 ? null : entradas(texto.slice(inicio + 2, fin));
  };
  const abre = new RegExp(`/${clase}\\s*(?=<<)`);
  const enLinea = (texto: string) => {
    const clave = abre.exec(texto);
    return clave && hasta(texto, clave.index + clave[0].length);
  };
  const suelto = conMemoria((numero: number) => {
    const texto = buscaObjeto(numero);
    return hasta(texto, texto.indexOf('<<'));
  });
  const aparte = (texto: string) => {
    const numero = referencia(texto, clase);
    return numero === null ? null : suelto(numero);
  };
  const comunes = conMemoria((numero: number) => {
    const texto = buscaObjeto(numero);
    return { enLinea: enLinea(texto), aparte: aparte(texto) };
  });
  return dueno => {
    const numero = referencia(dueno, 'Resources');
    const recursos = numero === null ? null : comunes(numero);
    return enLinea(dueno) ?? recursos?.enLinea ?? aparte(dueno) ?? recursos?.aparte ?? [];
  };
}

const ES_SIMPLE = /\/Subtype\s*\/(?:TrueType|MMType1|Type[13])\b/;
const ES_FORMA = /\/Subtype\s*\/Form\b/;
/** Forms can draw one another: how deep, and what each time costs beside its bytes. */
const HONDO = 4;
const COSTE_FORMA = 1000;

/** Reads the text of what a page, or a form, draws. */
export function lectorDeTexto({
  buscaObjeto,
  plano,
}: Objetos): (dueno: string, contenidos: number[], pluma?: Pluma) => string {
  let codigos = CODIGOS;
  // Some programs give every font the same map of all codes.
  const glifosDe = conMemoria((cmap: string): MapaGlifos => {
    const glifos = leeCMap(cmap, Math.min(1_000_000, codigos));
    codigos -= glifos.mapa.size;
    return glifos;
  });
  const cmapDe = conMemoria((fuente: number): MapaGlifos | null => {
    const texto = buscaObjeto(fuente);
    const datos = plano.get(referencia(texto, 'ToUnicode') ?? -1);
    const glifos = datos ? glifosDe(aLatin1(datos)) : null;
    // A simple font has one byte a code, whatever its map declares; without a map its codes are letters.
    const simple = ES_SIMPLE.test(texto);
    const ancho = anchosDe(texto, simple, buscaObjeto);
    return simple ? { mapa: glifos?.mapa ?? new Map(), bytes: 1, ancho } : glifos && { ...glifos, ancho };
  });
  /** A page without resources has those of the branch it hangs from. */
  const conRecursos = (dueno: string): string => {
    let texto = dueno;
    for (let i = 0; i < HONDO && !/\/Resources\b/.test(texto); i++)
      texto = buscaObjeto(referencia(texto, 'Parent') ?? -1);
    return texto || dueno;
  };
  const fuentesDe = buscador('Font', buscaObjeto);
  const formasDe = buscador('XObject', buscaObjeto);
  let quedan = TOPE_INFLADO;

  const lee = (dueno: string, contenidos: number[], hondo: number, pluma?: Pluma): string => {
    const fuentes: Fuentes = new Map(
      fuentesDe(dueno).flatMap(([nombre, numero]) => {
        const glifos = cmapDe(numero);
        return glifos ? [[nombre, glifos]] : [];
      }),
    );
    let formas: Map<string, number> | null = null;
    const dibuja = (nombre: string): string => {
      formas ??= new Map(formasDe(dueno));
      const numero = formas.get(nombre) ?? -1;
      const datos = plano.get(numero);
      const cabecera = buscaObjeto(numero);
      if (!datos || hondo >= HONDO || !ES_FORMA.test(cabecera)) return '';
      quedan -= datos.length + cabecera.length + COSTE_FORMA;
      if (quedan < 0) return '';
      pluma?.opera('q');
      pluma?.opera('cm', /\/Matrix\s*\[([^\]]*)/.exec(cabecera)?.[1]?.trim().split(/\s+/).map(Number));
      const dibujado = lee(cabecera, [numero], hondo + 1, pluma);
      pluma?.opera('Q');
      return dibujado;
    };
    const contenido = contenidos.map(numero => aLatin1(plano.get(numero)!)).join('\n');
    return lineasDe(contenido, fuentes, dibuja, pluma);
  };
  return (dueno, contenidos, pluma) => lee(conRecursos(dueno), contenidos, 0, pluma);
}
