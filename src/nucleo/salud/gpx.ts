// Activity files as text (GPX, TCX), and what each run in them is called.

import { type Punto, type Resumen, resumir } from './gpx/recorrido';

export * from './gpx/recorrido';

export interface SalidaLeida extends Resumen {
  id: string;
  /** As Strava names it. */
  deporte: string;
  nombre: string;
  origen: 'fichero';
}

export const pareceGpx = (texto: string): boolean => /<gpx[\s>]/i.test(texto) && /<trkpt/i.test(texto);
export const pareceTcx = (texto: string): boolean =>
  /<TrainingCenterDatabase/i.test(texto) && /<Trackpoint>/i.test(texto);

const buscadas = new Map<string, RegExp>();
/** The text of the first element of that name that holds nothing but text. */
function etiqueta(texto: string, nombre: string): string | null {
  let busca = buscadas.get(nombre);
  if (!busca) {
    busca = new RegExp(`<${nombre}(?:\\s[^<>]*)?>(?:<!\\[CDATA\\[)?([^<]*?)(?:\\]\\]>)?</${nombre}>`, 'i');
    buscadas.set(nombre, busca);
  }
  return busca.exec(texto)?.[1]?.trim() ?? null;
}
const numero = (texto: string | null | undefined): number | null =>
  texto && Number.isFinite(Number(texto)) ? Number(texto) : null;

/** The text of each element, in one pass: a route of points that never close would be read over and over. */
const trozos = (texto: string, abre: RegExp, cierra: RegExp): string[] =>
  texto
    .split(abre)
    .slice(1)
    .flatMap(trozo => {
      const fin = trozo.search(cierra);
      return fin < 0 ? [] : [trozo.slice(0, fin)];
    });

const instante = (texto: string | null): number => (texto ? Date.parse(texto) : Number.NaN);

export const puntosGpx = (texto: string): Punto[] =>
  trozos(texto, /<trkpt(?=[\s>])/i, /<\/trkpt>/i).flatMap(trozo => {
    const cabeza = trozo.slice(0, trozo.indexOf('>') + 1);
    const lat = numero(/\blat="([^"]*)"/i.exec(cabeza)?.[1]);
    const lon = numero(/\blon="([^"]*)"/i.exec(cabeza)?.[1]);
    const t = instante(etiqueta(trozo, 'time'));
    if (lat === null || lon === null || Number.isNaN(t)) return [];
    const pulso = etiqueta(trozo, '(?:\\w+:)?(?:hr|heartrate)');
    return [{ t, lat, lon, ele: numero(etiqueta(trozo, 'ele')), hr: numero(pulso) }];
  });

export const puntosTcx = (texto: string): Punto[] =>
  trozos(texto, /<Trackpoint>/i, /<\/Trackpoint>/i).flatMap(trozo => {
    const t = instante(etiqueta(trozo, 'Time'));
    const de = (nombre: string) => numero(etiqueta(trozo, nombre));
    const pulso = /<HeartRateBpm(?:\s[^<>]*)?>\s*<Value>([^<]*)<\/Value>/i.exec(trozo)?.[1]?.trim();
    return Number.isNaN(t)
      ? []
      : [
          {
            t,
            lat: de('LatitudeDegrees'),
            lon: de('LongitudeDegrees'),
            ele: de('AltitudeMeters'),
            dist: de('DistanceMeters'),
            hr: numero(pulso),
          },
        ];
  });

const DEPORTE: Readonly<Record<string, string>> = {
  running: 'Run',
  run: 'Run',
  9: 'Run',
  trail_running: 'TrailRun',
  biking: 'Ride',
  cycling: 'Ride',
  ride: 'Ride',
  1: 'Ride',
  hiking: 'Hike',
  4: 'Hike',
  walking: 'Walk',
  walk: 'Walk',
  10: 'Walk',
  swimming: 'Swim',
  swim: 'Swim',
  5: 'Swim',
  other: 'Workout',
};
const FRAGMENTOS: readonly (readonly [RegExp, string])[] = [
  [/run|carrera|correr/, 'Run'],
  [/bik|bici|cicl|ride|cycl/, 'Ride'],
  [/hik|sender/, 'Hike'],
  [/walk|camin/, 'Walk'],
  // «Natalia» is no swim.
  [/swim|nata(?!l)/, 'Swim'],
];
export function deporteDe(palabra: string | null | undefined): string {
  const limpia = (palabra ?? '').trim().toLowerCase();
  if (Object.hasOwn(DEPORTE, limpia)) return DEPORTE[limpia]!;
  return FRAGMENTOS.find(([busca]) => busca.test(limpia))?.[1] ?? 'Workout';
}

/** Many apps name the sport only in the title, where a word has to begin with it: «Brunete» is no run. */
function deporteDicho(tipo: string | null | undefined, titulo: string | null): string {
  const palabras = (titulo ?? '').toLowerCase().split(/[^\p{L}]+/u);
  const delTitulo = FRAGMENTOS.find(([busca]) => palabras.some(palabra => palabra.search(busca) === 0));
  const deporte = deporteDe(tipo);
  return deporte === 'Workout' && delTitulo ? delTitulo[1] : deporte;
}

const ENTIDADES: Readonly<Record<string, string>> = { amp: '&', lt: '<', gt: '>', quot: '"', apos: "'" };
const sinEntidades = (texto: string): string =>
  texto.replace(/&(?:#(\d{1,7})|#x([\da-f]{1,6})|(\w+));/gi, (todo, decimal, hexa, nombre) => {
    if (nombre) return ENTIDADES[nombre.toLowerCase()] ?? todo;
    const signo = decimal ? Number(decimal) : Number.parseInt(hexa, 16);
    return signo <= 0x10ffff ? String.fromCodePoint(signo) : '';
  });

/** A name that is only the number of an activity names nothing. */
const nombreDe = (dicho: string | null | undefined, fichero: string): string =>
  [sinEntidades(dicho ?? '').trim(), fichero.replace(/\.(?:gpx|tcx|fit)(?:\.gz)?$/i, '').trim()].find(
    nombre => nombre && !/^(?:activity_)?\d+(?:_activity)?$/i.test(nombre),
  ) ?? '';

/** The run of a list of points; null with fewer than two that have a time. */
export function salidaDePuntos(
  puntos: readonly Punto[],
  {
    deporte = 'Workout',
    nombre = '',
    dicho,
  }: { deporte?: string; nombre?: string; dicho?: string | null } = {},
): SalidaLeida | null {
  const resumen = resumir(puntos);
  return (
    resumen && {
      id: `fichero-${resumen.inicio.replace(/\D/g, '').slice(0, 14)}`,
      deporte,
      nombre: nombreDe(dicho, nombre),
      ...resumen,
      origen: 'fichero',
    }
  );
}

/** A longer pause lies between two activities that came in one file. */
const ENTRE_SALIDAS = 6 * 3_600_000;

interface Pista {
  puntos: readonly Punto[];
  deporte: string;
  dicho?: string | null;
}
/** The runs of a file, each named as the track in which it begins. */
function salidasDePistas(pistas: readonly Pista[], nombre: string): SalidaLeida[] {
  const salidas: { pista: Pista; puntos: Punto[] }[] = [];
  let antes = Number.NEGATIVE_INFINITY;
  const orden = pistas
    .flatMap(pista => pista.puntos.map(punto => ({ pista, punto })))
    .sort((a, b) => a.punto.t - b.punto.t);
  for (const { pista, punto } of orden) {
    if (punto.t - antes > ENTRE_SALIDAS) salidas.push({ pista, puntos: [] });
    salidas.at(-1)!.puntos.push(punto);
    antes = punto.t;
  }
  return salidas.flatMap(
    ({ pista: { deporte, dicho }, puntos }) => salidaDePuntos(puntos, { deporte, dicho, nombre }) ?? [],
  );
}

/** The text from each opening of a track on. */
const enPistas = (texto: string, abre: RegExp): string[] => texto.split(abre).slice(1);

/** Cut short on its way, a file would tell a shorter run. */
const estaEntero = (texto: string): boolean => /<\/(?:gpx|TrainingCenterDatabase)\s*>/i.test(texto);

export function leerSalidas(texto: string, { nombreFichero = '' } = {}): SalidaLeida[] {
  if (!estaEntero(texto)) return [];
  if (pareceTcx(texto))
    // Points of no activity are a course to follow.
    return enPistas(texto, /(?=<Activity[\s>])/i).flatMap(pista => {
      const dicho = etiqueta(pista, 'Notes');
      const deporte = deporteDicho(/<Activity\s+Sport="([^"]*)"/i.exec(pista)?.[1], dicho);
      return salidaDePuntos(puntosTcx(pista), { deporte, dicho, nombre: nombreFichero }) ?? [];
    });
  if (!pareceGpx(texto)) return [];
  // Read once: a file may hold thousands of tracks that tell neither.
  const delFichero = { type: etiqueta(texto, 'type'), name: etiqueta(texto, 'name') };
  return salidasDePistas(
    enPistas(texto, /(?=<trk[\s>])/i).map(pista => {
      const cabecera = pista.slice(0, Math.max(0, pista.search(/<trkseg/i)));
      const de = (nombre: 'type' | 'name') => etiqueta(cabecera, nombre) ?? delFichero[nombre];
      const dicho = de('name');
      return { puntos: puntosGpx(pista), deporte: deporteDicho(de('type'), dicho), dicho };
    }),
    nombreFichero,
  );
}

/** The first run of a text; null for one that holds none. */
export const leerSalida = (texto: string, opciones?: { nombreFichero?: string }): SalidaLeida | null =>
  leerSalidas(texto, opciones)[0] ?? null;
