// FIT files, as watches write them: a list of messages, each of a form defined before it.

import { type Punto, type SalidaLeida, salidaDePuntos } from './gpx';

/** Seconds of the epoch at 1989-12-31 00:00 UTC. */
const EPOCA_FIT = 631_065_600;
const enMs = (segundos: number): number => (segundos + EPOCA_FIT) * 1000;
const SEMI = 180 / 2 ** 31;
const SPORT: Readonly<Record<number, string>> = {
  1: 'Run',
  2: 'Ride',
  5: 'Swim',
  10: 'WeightTraining',
  11: 'Walk',
  17: 'Hike',
};
/** The kind of file that tells a way to follow, which nobody has gone yet. */
const RUTA = 6;
/** Between two sports of a triathlon. */
const TRANSICION = 3;
/** Yoga and exercises for the heart are training, too: it is weights where its kind says so, or says nothing. */
const ENTRENAMIENTO = 10;
const CLASES_DE_PESAS = [undefined, 0, 20];

interface TipoBase {
  tam: number;
  lee?: (v: DataView, i: number, le: boolean) => number;
  invalido?: number;
}
const u8: TipoBase['lee'] = (v, i) => v.getUint8(i);
const u16: TipoBase['lee'] = (v, i, le) => v.getUint16(i, le);
const u32: TipoBase['lee'] = (v, i, le) => v.getUint32(i, le);
/** By number; those without `lee` are passed over. */
const TIPOS: readonly TipoBase[] = [
  { tam: 1, lee: u8, invalido: 0xff },
  { tam: 1, lee: (v, i) => v.getInt8(i), invalido: 0x7f },
  { tam: 1, lee: u8, invalido: 0xff },
  { tam: 2, lee: (v, i, le) => v.getInt16(i, le), invalido: 0x7fff },
  { tam: 2, lee: u16, invalido: 0xffff },
  { tam: 4, lee: (v, i, le) => v.getInt32(i, le), invalido: 0x7fffffff },
  { tam: 4, lee: u32, invalido: 0xffffffff },
  { tam: 1 },
  // All bits set read as no number.
  { tam: 4, lee: (v, i, le) => v.getFloat32(i, le) },
  { tam: 8, lee: (v, i, le) => v.getFloat64(i, le) },
  { tam: 1, lee: u8, invalido: 0 },
  { tam: 2, lee: u16, invalido: 0 },
  { tam: 4, lee: u32, invalido: 0 },
  { tam: 1, lee: u8, invalido: 0xff },
  ...[{ tam: 8 }, { tam: 8 }, { tam: 8 }],
];

interface Definicion {
  mensaje: number;
  le: boolean;
  campos: { n: number; tam: number; base: number }[];
  /** Bytes of the fields that only the maker of the watch knows. */
  propios: number;
}

export const esFit = (bytes: Uint8Array): boolean =>
  bytes.length > 12 && [0x2e, 0x46, 0x49, 0x54].every((byte, i) => bytes[8 + i] === byte);

interface SesionFit {
  /** Milliseconds since the epoch. */
  desde: number;
  codigo?: number;
  metros: number;
}
export function leerFit(
  bytes: Uint8Array,
): { puntos: Punto[]; deporte: string; sesiones: SesionFit[] } | null {
  if (!esFit(bytes)) return null;
  const v = new DataView(bytes.buffer, bytes.byteOffset, bytes.byteLength);
  const definiciones = new Map<number, Definicion>();
  const puntos: Punto[] = [];
  const sesiones: SesionFit[] = [];
  let deporte = 'Workout';
  let segundos: number | null = null;
  let i = v.getUint8(0);
  const fin = Math.min(bytes.length, i + v.getUint32(4, true));

  const define = (local: number, conPropios: boolean) => {
    const le = v.getUint8(i + 1) === 0;
    const mensaje = v.getUint16(i + 2, le);
    const n = v.getUint8(i + 4);
    i += 5;
    const campos = Array.from({ length: n }, () => {
      const campo = { n: v.getUint8(i), tam: v.getUint8(i + 1), base: v.getUint8(i + 2) & 0x1f };
      i += 3;
      return campo;
    });
    let propios = 0;
    if (conPropios) {
      const m = v.getUint8(i++);
      for (let k = 0; k < m; k++, i += 3) propios += v.getUint8(i + 1);
    }
    definiciones.set(local, { mensaje, le, campos, propios });
  };

  /** The fields that are there, by number. */
  const lee = ({ campos, le, propios }: Definicion): Map<number, number> => {
    const valores = new Map<number, number>();
    for (const { n, tam, base } of campos) {
      const tipo = TIPOS[base];
      if (tipo?.lee && tipo.tam === tam) {
        const valor = tipo.lee(v, i, le);
        if (valor !== tipo.invalido && !Number.isNaN(valor)) valores.set(n, valor);
      }
      i += tam;
    }
    i += propios;
    if (i > bytes.length) throw new RangeError('el fichero FIT está cortado');
    return valores;
  };

  while (i < fin) {
    const cabecera = v.getUint8(i++);
    const comprimida = (cabecera & 0x80) !== 0;
    if (!comprimida && cabecera & 0x40) {
      define(cabecera & 0x0f, (cabecera & 0x20) !== 0);
      continue;
    }
    const definicion = definiciones.get(comprimida ? (cabecera >> 5) & 3 : cabecera & 0x0f);
    if (!definicion) break;
    const de = lee(definicion);
    const { mensaje } = definicion;
    if (mensaje === 0 && de.get(0) === RUTA) break;
    const [codigo, clase] =
      mensaje === 18 ? [de.get(5), de.get(6)] : mensaje === 12 ? [de.get(0), de.get(1)] : [];
    if (codigo === ENTRENAMIENTO && !CLASES_DE_PESAS.includes(clase)) deporte = 'Workout';
    else if (codigo !== undefined && SPORT[codigo]) deporte = SPORT[codigo];
    const desde = mensaje === 18 ? de.get(2) : undefined;
    if (desde !== undefined) sesiones.push({ desde: enMs(desde), codigo, metros: (de.get(9) ?? 0) / 100 });

    let cuando: number | null = de.get(253) ?? null;
    if (cuando === null && comprimida && segundos !== null) {
      cuando = segundos - (segundos % 32) + (cabecera & 0x1f);
      if (cuando < segundos) cuando += 32;
    }
    if (cuando === null) continue;
    segundos = cuando;
    if (mensaje !== 20) continue;

    const por = (n: number, factor: number, menos = 0) => {
      const valor = de.get(n);
      return valor === undefined ? null : valor * factor - menos;
    };
    puntos.push({
      t: enMs(cuando),
      lat: por(0, SEMI),
      lon: por(1, SEMI),
      ele: por(78, 1 / 5, 500) ?? por(2, 1 / 5, 500),
      hr: por(3, 1),
      dist: por(5, 1 / 100),
    });
  }
  return { puntos, deporte, sesiones };
}

/** The activities of a file: a triathlon is one of each sport. */
export function salidasFit(bytes: Uint8Array, nombre: string): SalidaLeida[] {
  const leido = leerFit(bytes);
  if (!leido) return [];
  const sesiones = leido.sesiones.sort((a, b) => a.desde - b.desde);
  const partes = sesiones.map(({ codigo = 0, metros }, i) => {
    const desde = i ? sesiones[i]!.desde : Number.NEGATIVE_INFINITY;
    const hasta = sesiones[i + 1]?.desde ?? Number.POSITIVE_INFINITY;
    const puntos = leido.puntos.filter(({ t }) => t >= desde && t < hasta);
    // The last length of a pool is only in the total.
    const ultimo = puntos.at(-1);
    if (ultimo?.dist && ultimo.dist < metros) ultimo.dist = metros;
    return { puntos: codigo === TRANSICION ? [] : puntos, deporte: SPORT[codigo] };
  });
  return (partes.length > 1 ? partes : [leido]).flatMap(
    ({ puntos, deporte }) => salidaDePuntos(puntos, { deporte, nombre }) ?? [],
  );
}
