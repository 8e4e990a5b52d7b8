import type { TareaCola } from '../../tipos/casa';
import type { EquipoPaso } from './pasos';

// At every instant the dish that can take its next step goes: first whoever uses the oven as it is (hot and
// empty it is wasted time), then the one with most work left.

type Recurso = 'horno' | 'olla' | 'fuegos' | 'microondas' | 'airfryer';

export const RECURSO: Partial<Record<EquipoPaso, Recurso>> = {
  horno: 'horno',
  olla: 'olla',
  sarten: 'fuegos',
  cazuela: 'fuegos',
  wok: 'fuegos',
  microondas: 'microondas',
  airfryer: 'airfryer',
};
export const CAPACIDAD: Record<Recurso, number> = {
  horno: 2,
  olla: 1,
  fuegos: 2,
  microondas: 1,
  airfryer: 1,
};

export const PRECALENTAR = 10;
export const CAMBIO_TEMP = 5;
/** Two oven steps share the oven when their temperatures are no further apart. */
export const DELTA_TEMP = 20;
const TEMP_HORNO = 180;
const TOPE_PASADAS = 10_000;

/** One step of a dish, in one of its batches. */
export interface TareaSesion {
  clave: string;
  plato: string;
  que: string;
  min: number;
  equipo: EquipoPaso;
  temp: number | null;
  pasivo: boolean;
  tanda: number;
  idx: number;
}

export interface PasoSesion {
  min: number;
  fin: number;
  que: string;
  plato: string;
  clave: string;
  equipo: EquipoPaso;
  temp: number | null;
  pasivo: boolean;
  /** It is done while the one before it runs by itself. */
  mientras?: boolean;
  /** Added here, not by a recipe: the oven and the tail. */
  sintetico: boolean;
  tanda: number;
  idx: number;
  id: string;
  icono?: string;
}

interface TandaHorno {
  temp: number;
  desde: number;
  hasta: number;
  platos: string[];
}

export interface Coreografia {
  pasos: PasoSesion[];
  minutos: number;
  horno: { encendidos: number; tandas: TandaHorno[] };
}

/** The same for a step each time the schedule is made again. */
export const idPaso = ({ clave, tanda = 0, idx = 0 }: { clave: string; tanda?: number; idx?: number }) =>
  `${clave}#${tanda}#${idx}`;

/** A step that no recipe has. */
const anadido = (
  clave: string,
  idx: number,
  paso: Pick<PasoSesion, 'min' | 'fin' | 'que' | 'equipo' | 'temp' | 'pasivo' | 'icono'>,
): PasoSesion => ({ ...paso, clave, idx, id: idPaso({ clave, idx }), plato: '', tanda: 0, sintetico: true });

type Tarea = TareaSesion & Pick<PasoSesion, 'mientras'>;

export interface PlatoPorOrdenar {
  nombre: string;
  tareas: readonly Tarea[];
}

interface Plato extends PlatoPorOrdenar {
  siguiente: number;
  restante: number;
}

/** Of the tasks for the oven, the one whose dish gets to it first. */
function primeraAlHorno(platos: readonly Plato[]): TareaSesion | null {
  let antes = Number.POSITIVE_INFINITY;
  let primera: TareaSesion | null = null;
  for (const { tareas } of platos) {
    const i = tareas.findIndex(({ equipo }) => RECURSO[equipo] === 'horno');
    const espera = tareas.slice(0, i).reduce((suma, { min }) => suma + min, 0);
    if (i >= 0 && espera < antes) [antes, primera] = [espera, tareas[i]!];
  }
  return primera;
}

/**
 * `apartar`: before anything else is taken up, what is ready to run by itself is set going, as a pot that is filled, and
 * what is done on the heat comes off it.
 */
export function ordenar(
  platosSesion: readonly PlatoPorOrdenar[],
  { cola = [], apartar = false }: { cola?: readonly TareaCola[]; apartar?: boolean } = {},
): Coreografia {
  const platos = platosSesion
    .filter(({ tareas }) => tareas.length)
    .map(
      ({ nombre, tareas }): Plato => ({
        nombre,
        tareas,
        siguiente: 0,
        restante: tareas.reduce((suma, { min }) => suma + min, 0),
      }),
    );
  const pasos: PasoSesion[] = [];
  const tandas: TandaHorno[] = [];
  const usos: Record<Recurso, number> = { horno: 0, olla: 0, fuegos: 0, microondas: 0, airfryer: 0 };
  let enMarcha: { fin: number; recurso: Recurso | undefined; plato: Plato; pasivo: boolean }[] = [];
  let tempHorno: number | null = null;
  let hornoListo = 0;
  let cocinero = 0;
  let t = 0;

  const enciende = (min: number, temp: number) => {
    const idx = tandas.length;
    const fin = min + (idx ? CAMBIO_TEMP : PRECALENTAR);
    const que = `${idx ? 'Horno' : 'Enciende el horno'} a ${temp} °C`;
    pasos.push(anadido('horno', idx, { min, fin, que, equipo: 'horno', temp, pasivo: true }));
    tandas.push({ temp, desde: min, hasta: fin, platos: [] });
    tempHorno = temp;
    hornoListo = fin;
  };
  const tempDe = (tarea: TareaSesion): number => tarea.temp ?? tempHorno ?? TEMP_HORNO;
  const casaConElHorno = (tarea: TareaSesion): boolean =>
    tempHorno !== null && Math.abs(tempDe(tarea) - tempHorno) <= DELTA_TEMP;

  /** Starts the dish's next task if it can be; tells whether it took the cook. */
  const intenta = (plato: Plato): boolean => {
    const tarea = plato.tareas[plato.siguiente]!;
    const recurso = RECURSO[tarea.equipo];
    if (!tarea.pasivo && cocinero > t) return false;
    if (recurso && usos[recurso] >= CAPACIDAD[recurso]) return false;
    let min = t;
    if (recurso === 'horno') {
      if (!casaConElHorno(tarea)) {
        if (usos.horno) return false;
        enciende(t, tempDe(tarea));
      }
      min = Math.max(t, hornoListo);
    }
    const fin = min + tarea.min;
    if (recurso) usos[recurso]++;
    if (!tarea.pasivo) cocinero = fin;
    if (recurso === 'horno') {
      const tanda = tandas.at(-1)!;
      tanda.hasta = Math.max(tanda.hasta, fin);
      if (!tanda.platos.includes(plato.nombre)) tanda.platos.push(plato.nombre);
    }
    pasos.push({ ...tarea, min, fin, sintetico: false, id: idPaso(tarea) });
    enMarcha.push({ fin, recurso, plato, pasivo: tarea.pasivo });
    plato.siguiente++;
    plato.restante -= tarea.min;
    return !tarea.pasivo || (!!plato.tareas[plato.siguiente]?.mientras && intenta(plato));
  };

  // The oven heats from minute 0, at the temperature of whoever gets to it first.
  const primera = primeraAlHorno(platos);
  if (primera) enciende(0, tempDe(primera));

  const quedan = () => platos.some(({ siguiente, tareas }) => siguiente < tareas.length);
  /** Its step before is done, or runs by itself and the next one is for meanwhile. */
  const listo = (plato: Plato): boolean => {
    const tarea = plato.tareas[plato.siguiente];
    return !!tarea && enMarcha.every(paso => paso.plato !== plato || (paso.pasivo && tarea.mientras));
  };
  for (let pasada = 0; pasada < TOPE_PASADAS && quedan(); pasada++) {
    const listos = platos
      .filter(listo)
      .map(plato => {
        const tarea = plato.tareas[plato.siguiente]!;
        const previa = plato.tareas.slice(0, plato.siguiente).findLast(({ mientras }) => !mientras);
        return {
          plato,
          aSuAire: apartar && !!previa && tarea.pasivo,
          alHorno: RECURSO[tarea.equipo] === 'horno' && casaConElHorno(tarea),
          alFuego: apartar && !!previa?.pasivo && !!RECURSO[previa.equipo],
        };
      })
      .sort(
        (a, b) =>
          Number(b.aSuAire) - Number(a.aSuAire) ||
          Number(b.alHorno) - Number(a.alHorno) ||
          Number(b.alFuego) - Number(a.alFuego) ||
          b.plato.restante - a.plato.restante,
      );
    for (const { plato } of listos) if (intenta(plato)) break;

    const ahora = t;
    const fines = enMarcha.map(({ fin }) => fin).filter(fin => fin > ahora);
    t = fines.length ? Math.min(...fines) : t + 1;
    const acaban = enMarcha.filter(({ fin }) => fin <= t);
    enMarcha = enMarcha.filter(({ fin }) => fin > t);
    for (const { recurso } of acaban) if (recurso) usos[recurso]--;
  }

  // A rest at the end of a dish runs out by itself and holds nobody back.
  let fin = Math.max(
    0,
    ...pasos.filter(({ pasivo, equipo }) => !pasivo || RECURSO[equipo]).map(paso => paso.fin),
  );
  cola.forEach(({ que, min, icono }, idx) => {
    const desde = fin;
    fin += Math.max(0, Math.round(Number(min) || 0));
    pasos.push(
      anadido('cola', idx, { min: desde, fin, que, equipo: 'ninguno', temp: null, pasivo: false, icono }),
    );
  });

  pasos.sort((a, b) => a.min - b.min || Number(b.sintetico) - Number(a.sintetico));
  return { pasos, minutos: fin, horno: { encendidos: tandas.length, tandas } };
}
