import { aguantaDe, cabeLaSobra } from '../../comida/raciones';
import { difDias } from '../../fechas';
import type { TareaCola } from '../../tipos/casa';
import type { BuscaReceta, HuecoId, Plan, Receta } from '../../tipos/comida';
import { basesQueHacenFalta, type Congelador, huecosDe, necesariasDe, type PlatoDeBase } from '../bases';
import { type Coreografia, ordenar, type PlatoPorOrdenar, type TareaSesion } from './ordenar';
import { pasosDe } from './pasos';

interface EntradaSesion {
  dias: readonly string[];
  plan: Plan;
  receta: BuscaReceta;
  sesionIso: string;
  congelador?: Congelador | null;
}

export interface BaseCandidata {
  id: string;
  nombre: string;
  r: Receta;
  raciones: number;
  tandas: number;
  platos: PlatoDeBase[];
}

export interface PlatoCandidato {
  iso: string;
  hueco: HuecoId;
  id: string;
  nombre: string;
  r: Receta;
  /** It can be made in the session; if not, `porQue`. */
  puede: boolean;
  porQue: string;
  enSesion: boolean;
  cocinado: boolean;
  /** It only lasts until its day in the freezer. */
  congelar: boolean;
}

interface Vispera {
  clave: string;
  plato: string;
  que: string;
}

type PlatoSesion = { clave: string; nombre: string; tareas: TareaSesion[] } & (
  | { base: true; tandas: number; raciones: number }
  | { base: false; iso: string; hueco: HuecoId; congelar: boolean }
);

const tandasDe = (base: Receta, raciones: number): number =>
  Math.ceil(raciones / Math.max(1, base.raciones ?? 1));

/** What the bases still to be made take, and the plan as it is once they are there. */
export function hacerBases({ plan, receta, ...entrada }: Omit<EntradaSesion, 'sesionIso'>): {
  lotes: { r: Receta; tandas: number }[];
  plan: Plan;
} {
  const necesidades = basesQueHacenFalta({ ...entrada, plan, receta, porHacer: true });
  const despues = { ...plan };
  const lotes = [...necesariasDe(necesidades)].flatMap(id => {
    const r = receta(id);
    if (!r) return [];
    const { raciones, platos } = necesidades.get(id)!;
    for (const { iso, hueco } of platos) {
      const celda = despues[iso]?.[hueco];
      despues[iso] = { ...despues[iso], [hueco]: { ...celda, bases: [...(celda?.bases ?? []), id] } };
    }
    return [{ r, tandas: tandasDe(r, raciones) }];
  });
  return { lotes, plan: despues };
}

export function candidatas({ dias, plan, receta, sesionIso, congelador }: EntradaSesion): {
  bases: BaseCandidata[];
  platos: PlatoCandidato[];
} {
  const necesidades = basesQueHacenFalta({ dias, plan, receta, congelador });
  const bases = [...necesariasDe(necesidades)].flatMap((id): BaseCandidata[] => {
    const r = receta(id);
    if (!r) return [];
    const { raciones, platos } = necesidades.get(id)!;
    return [{ id, nombre: r.nombre, r, raciones, tandas: tandasDe(r, raciones), platos }];
  });

  const platos: PlatoCandidato[] = [];
  for (const { iso, hueco, h } of huecosDe(dias, plan)) {
    if (!h?.r || h.sobras || h.fuera || h.comido) continue;
    const r = receta(h.r);
    if (!r || r.base || r.componente) continue;
    const enNevera = cabeLaSobra(sesionIso, iso, r);
    let porQue = '';
    if (!r.sobras) porQue = 'se hace al momento';
    else if (!enNevera && !r.congela) {
      const aguanta = aguantaDe(r);
      porQue = `aguanta ${aguanta} ${aguanta === 1 ? 'día' : 'días'} y faltan ${difDias(sesionIso, iso)}`;
    }
    platos.push({
      iso,
      hueco,
      id: r.id,
      nombre: r.nombre,
      r,
      puede: !porQue,
      porQue,
      enSesion: !!h.enSesion,
      cocinado: !!h.cocinado,
      congelar: !porQue && !enNevera,
    });
  }
  return { bases, platos };
}

/** The session switches the oven on once, by a step of its own: no dish says so again. */
const sinEncender = (que: string): string =>
  que.replace(/^(Mientras, )?enciende el horno a \d+ °C(?:\.|,| y) (.)/i, (_, mientras = '', letra = '') =>
    mientras ? mientras + letra : letra.toUpperCase(),
  );

export function tareasDe(
  nombre: string,
  receta: Receta,
  { tandas = 1, clave = receta.id }: { tandas?: number; clave?: string } = {},
): { tareas: TareaSesion[]; vispera: Vispera[] } {
  const pasos = pasosDe(receta).map((paso, idx) => ({ ...paso, idx }));
  const enSesion = pasos.filter(paso => !paso.antes);
  const cuantas = Math.max(1, tandas);
  return {
    tareas: Array.from({ length: cuantas }, (_, i) =>
      enSesion.map(({ que, min, equipo, temp, pasivo, idx }) => ({
        clave,
        plato: cuantas > 1 ? `${nombre} (${i + 1}ª tanda)` : nombre,
        que: sinEncender(que),
        min,
        equipo,
        temp: temp ?? null,
        pasivo: !!pasivo,
        tanda: i + 1,
        idx,
      })),
    ).flat(),
    vispera: pasos.filter(paso => paso.antes).map(({ que }) => ({ clave, plato: nombre, que })),
  };
}

interface MenuSesion {
  /** What is cooked: the bases, then the dishes marked to be made ahead. */
  platos: PlatoSesion[];
  vispera: Vispera[];
  candidatas: PlatoCandidato[];
  bases: BaseCandidata[];
}

export function platosDeLaSesion(entrada: EntradaSesion): MenuSesion {
  const { bases, platos: posibles } = candidatas(entrada);
  const platos: PlatoSesion[] = [];
  const vispera: Vispera[] = [];
  for (const { id, nombre, r, tandas, raciones } of bases) {
    const hecho = tareasDe(nombre, r, { tandas, clave: id });
    platos.push({ clave: id, nombre, tareas: hecho.tareas, base: true, tandas, raciones });
    vispera.push(...hecho.vispera);
  }
  for (const { iso, hueco, nombre, r, congelar } of posibles.filter(
    plato => plato.enSesion && plato.puede && !plato.cocinado,
  )) {
    const clave = `${iso}|${hueco}`;
    const hecho = tareasDe(nombre, r, { clave });
    platos.push({ clave, nombre, tareas: hecho.tareas, base: false, iso, hueco, congelar });
    vispera.push(...hecho.vispera);
  }
  return { platos, vispera, candidatas: posibles, bases };
}

/** The recipe of a dish that is made ahead. */
const recetaDe = (plato: PlatoSesion, { plan, receta }: EntradaSesion): Receta | null =>
  (!plato.base && receta(plan[plato.iso]?.[plato.hueco]?.r ?? '')) || null;

/** What some recipes ask for the evening before is none of their steps: thawing. */
const porDescongelar = ({ platos, vispera }: MenuSesion, entrada: EntradaSesion): Vispera[] =>
  platos.flatMap(plato => {
    const { vispera: que } = recetaDe(plato, entrada) ?? {};
    const { clave, nombre } = plato;
    return que && !vispera.some(otra => otra.clave === clave) ? { clave, plato: nombre, que } : [];
  });

const ES_MIENTRAS = /^(Mientras|Entretanto)\b/;

/** Tells what is done while the step before runs by itself. What keeps the hands busy has no meanwhile. */
function conMientras(tareas: readonly TareaSesion[]): PlatoPorOrdenar['tareas'] {
  let vaSola = false;
  return tareas.map(tarea => {
    const mientras = vaSola && ES_MIENTRAS.test(tarea.que);
    if (!mientras) vaSola = tarea.pasivo;
    return { ...tarea, mientras };
  });
}

/** What has to wait stands in one list with what it waits for: the bases of a dish, and the one pressure cooker. */
function enFila({ platos }: MenuSesion, entrada: EntradaSesion): PlatoPorOrdenar[] {
  let filas: PlatoPorOrdenar[] = [];
  for (const plato of platos) {
    const usa = recetaDe(plato, entrada)?.usa_base ?? [];
    const enOlla = plato.tareas.some(({ equipo }) => equipo === 'olla');
    const espera = ({ tareas }: PlatoPorOrdenar) =>
      tareas.some(({ clave, equipo }) => usa.includes(clave) || (enOlla && equipo === 'olla'));
    const antes = filas.filter(espera);
    filas = filas.filter(fila => !espera(fila));
    filas.push({
      nombre: (antes[0] ?? plato).nombre,
      tareas: [...antes.flatMap(({ tareas }) => tareas), ...conMientras(plato.tareas)],
    });
  }
  return filas;
}

/** The menu of the session and its schedule; without dishes there is nothing to schedule, not even the tail. */
export function coreografia(
  entrada: EntradaSesion & { cola?: readonly TareaCola[] },
): MenuSesion & Coreografia & { dias: readonly string[]; sesionIso: string } {
  const menu = platosDeLaSesion(entrada);
  const orden: Coreografia = menu.platos.length
    ? ordenar(enFila(menu, entrada), { cola: entrada.cola, apartar: true })
    : { pasos: [], minutos: 0, horno: { encendidos: 0, tandas: [] } };
  const vispera = [...menu.vispera, ...porDescongelar(menu, entrada)];
  return { ...menu, ...orden, vispera, dias: entrada.dias, sesionIso: entrada.sesionIso };
}
