import { sumaDias } from '../../fechas';
import type { Enlace, Esperas, Tarea } from '../../tipos/casa';
import type { EstadoTarea } from './estado';

export { esVerano } from '../../fechas';

type Dispara = Tarea['dispara'] | null;

const minutos = (n: unknown): number => (Number.isFinite(Number(n)) ? Math.round(Number(n)) : 0);
const enlaces = (dispara: Dispara): Enlace[] => [dispara ?? []].flat().filter(enlace => !!enlace?.tarea);

/** What doing the task sets going. */
export const colaDe = (tarea: Pick<Tarea, 'dispara'> | null | undefined): Enlace[] => enlaces(tarea?.dispara);

interface Disparo {
  tarea: string;
  vence: string;
  hora: string;
}

/** When each next task is due, counting from the minute this one is marked done. */
export function disparosDe(
  tarea: Pick<Tarea, 'dispara'>,
  { hoy, ahoraMin = 0, verano = false }: { hoy: string; ahoraMin?: number; verano?: boolean },
): Disparo[] {
  const dos = (n: number) => String(n).padStart(2, '0');
  return colaDe(tarea).map(enlace => {
    const total = minutos(ahoraMin) + minutos((verano ? enlace.minutos_verano : null) ?? enlace.minutos);
    return {
      tarea: enlace.tarea,
      vence: sumaDias(hoy, Math.floor(total / 1440)),
      hora: `${dos(Math.floor((total % 1440) / 60))}:${dos(total % 60)}`,
    };
  });
}

/** A parent's links with that child hooked, once, whatever it had before. */
export const engancha = (dispara: Dispara, hijo: string, espera: number): Enlace[] => [
  ...enlaces(dispara).filter(({ tarea }) => tarea !== hijo),
  { tarea: hijo, minutos: minutos(espera) },
];

/** Hooks the own tasks that come after another to copies of their parents. */
export function engancharPropias(tareas: readonly Tarea[]): readonly Tarea[] {
  const porId = new Map(tareas.map(tarea => [tarea.id, tarea]));
  const copias = new Map<string, Tarea>();
  for (const { id, trasDe } of tareas) {
    const padre = trasDe && (copias.get(trasDe.tarea) ?? porId.get(trasDe.tarea));
    if (padre) copias.set(padre.id, { ...padre, dispara: engancha(padre.dispara, id, trasDe.minutos) });
  }
  return copias.size ? tareas.map(tarea => copias.get(tarea.id) ?? tarea) : tareas;
}

interface Padre {
  tarea: string;
  minutos: number;
  minutos_verano: number | null;
  aMano: boolean;
}

export const padresDe = (id: string, tareas: readonly Tarea[]): Padre[] =>
  tareas.flatMap(padre =>
    colaDe(padre)
      .filter(({ tarea }) => tarea === id)
      .slice(0, 1)
      .map(enlace => ({
        tarea: padre.id,
        minutos: minutos(enlace.minutos),
        minutos_verano: enlace.minutos_verano ?? null,
        aMano: !!enlace.aMano,
      })),
  );

/** The tasks with the waits the user chose, which hold all year; the same list when none changes. */
export function aplicarEsperas(
  tareas: readonly Tarea[],
  esperas: Esperas | null | undefined,
): readonly Tarea[] {
  if (!esperas) return tareas;
  let cambia = false;
  const nuevas = tareas.map(tarea => {
    const elegidas = Object.hasOwn(esperas, tarea.id) ? esperas[tarea.id] : null;
    if (!elegidas || !tarea.dispara) return tarea;
    let cambiada = false;
    const conEspera = (enlace: Enlace): Enlace => {
      const espera = enlace?.tarea && Object.hasOwn(elegidas, enlace.tarea) ? elegidas[enlace.tarea] : null;
      if (typeof espera !== 'number' || !Number.isFinite(espera) || espera < 0) return enlace;
      cambiada = true;
      const { minutos_verano: _, ...resto } = enlace;
      return { ...resto, minutos: espera, aMano: true };
    };
    const { dispara } = tarea;
    const nuevo = Array.isArray(dispara) ? dispara.map(conEspera) : conEspera(dispara);
    if (!cambiada) return tarea;
    cambia = true;
    return { ...tarea, dispara: nuevo };
  });
  return cambia ? nuevas : tareas;
}

/** Waits to choose from, in minutes. */
export const ESPERAS_MIN = [0, 30, 60, 90, 120, 150, 240, 480, 1440, 1680, 2880] as const;

const ESPERAS_DICHAS = new Map([
  [30, 'a la media hora'],
  [60, 'a la hora'],
  [90, 'a la hora y media'],
  [150, 'a las dos horas y media'],
  [1440, 'al día siguiente'],
  [2880, 'a los dos días'],
]);

const horasYMinutos = (m: number): string => `${Math.floor(m / 60)} h${m % 60 ? ` ${m % 60} min` : ''}`;

/** A wait as it follows "después": "a la hora y media". */
export function textoEspera(espera: number): string {
  const m = minutos(espera);
  if (m <= 0) return 'en cuanto la marques';
  const dicha = ESPERAS_DICHAS.get(m);
  if (dicha) return dicha;
  if (m < 60) return `a los ${m} min`;
  if (m < 1440) return `a las ${horasYMinutos(m)}`;
  return m % 1440 ? `a las ${Math.round(m / 60)} h` : `a los ${m / 1440} días`;
}

/** A wait as a length: "2 h 30 min". */
export function esperaEnTexto(espera: number | null | undefined): string {
  const m = minutos(espera);
  if (m <= 0) return 'justo después';
  if (m < 60) return `${m} min`;
  if (m < 1440) return horasYMinutos(m);
  const dias = Math.round(m / 1440);
  return `${dias} ${dias === 1 ? 'día' : 'días'}`;
}

export const ESPERAS: readonly (readonly [number, string])[] = ESPERAS_MIN.map(m => [m, textoEspera(m)]);

interface ConTarea {
  t: Pick<Tarea, 'id' | 'con'>;
}

/** The items with each paired task right after its partner, marked `colgada`. */
export function conParejas<T>(
  items: readonly T[],
  idDe: (item: T) => string = item => (item as ConTarea).t.id,
  parejaDe: (item: T) => string | null | undefined = item => (item as ConTarea).t.con,
): { x: T; colgada: boolean }[] {
  const ids = new Set(items.map(idDe));
  const puestos = new Set<T>();
  const salida: { x: T; colgada: boolean }[] = [];
  const pon = (x: T, colgada: boolean) => {
    puestos.add(x);
    salida.push({ x, colgada });
  };
  for (const item of items) {
    if (puestos.has(item) || ids.has(parejaDe(item) ?? '')) continue;
    pon(item, false);
    for (const otro of items) if (!puestos.has(otro) && parejaDe(otro) === idDe(item)) pon(otro, true);
  }
  for (const item of items) if (!puestos.has(item)) pon(item, false);
  return salida;
}

/** After a chore, a short one of the same zone that is about to come due: there is no extra trip. */
export function yaQueEstoy<T extends { t: Tarea; e?: EstadoTarea | null; hecha?: boolean }>(
  hecha: Pick<Tarea, 'id' | 'zona'>,
  candidatas: readonly T[],
  { maxMin = 10, dias = 2 }: { maxMin?: number; dias?: number } = {},
): T | null {
  if (!hecha.zona) return null;
  const faltan = (c: T) => c.e?.dias ?? Number.POSITIVE_INFINITY;
  return (
    candidatas
      .filter(
        c =>
          c.t &&
          !c.hecha &&
          c.t.id !== hecha.id &&
          c.t.zona === hecha.zona &&
          minutos(c.t.minutos) <= maxMin &&
          !c.t.obligatoria &&
          !c.t.al_despertar &&
          faltan(c) <= dias,
      )
      .sort((a, b) => faltan(a) - faltan(b) || minutos(a.t.minutos) - minutos(b.t.minutos))[0] ?? null
  );
}
