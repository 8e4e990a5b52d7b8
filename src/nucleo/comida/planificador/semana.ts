import { sumaDias } from '../../fechas';
import type { DiaPlan, HuecoPlan, Plan, Receta, RefHueco } from '../../tipos/comida';
import { alRehacer, diasDe7, enCasaOFijo, escalaDe, HUECOS } from '../huecos';
import { comensalesDe } from '../raciones';
import { apuntaMas } from './acompanar';
import { apuntaUso, comidasDe, gastaStock } from './apuntar';
import {
  type ConfigPlanificador,
  type CtxPlanificador,
  ctxVacio,
  type FaltaEnPlan,
  type Respetar,
} from './contexto';
import { colocaDia } from './dia';
import { apuntaComidas } from './equilibrio';
import { apuntaPaquetes } from './puntos';
import { esPlato, esSobraDeNevera, origenDe, sobrasDe } from './sobras';

/** What a run tells besides the plan. */
export interface Cuentas {
  /** Slots left without a dish. */
  vacios: number;
  /** Slots that need shopping. */
  apretado: number;
  /** What the pantry lacks before the big shop. */
  faltan: FaltaEnPlan[];
}
export interface ResultadoSemana extends Cuentas {
  plan: Plan;
  /** Leftovers of a dish that is no longer cooked, for the caller to empty. */
  sobrasHuerfanas: RefHueco[];
}
export interface ResultadoDia extends Cuentas {
  dia: DiaPlan;
  sobrasHuerfanas: RefHueco[];
}

const cuentasDe = ({ vacios, apretado, faltan }: CtxPlanificador): Cuentas => ({ vacios, apretado, faltan });

/**
 * The leftovers that those dates are about to drop go back to the cooking they came from, when it stays.
 * A date may have other diners by now than when the leftover was taken: what goes back is never more than
 * what that cooking made and nobody else eats.
 */
export function devuelveSobras(
  plan: Plan,
  fechas: readonly string[],
  seQueda: Respetar,
  origenSeQueda: (origen: HuecoPlan, de: string) => boolean | undefined,
  cfg: Pick<ConfigPlanificador, 'receta' | 'comensales' | 'comensalesDe'>,
): void {
  const diners = (iso: string) => comensalesDe(cfg.comensalesDe?.(iso) || cfg.comensales);
  const sueltas = new Set<HuecoPlan>();
  const origenes = new Map<HuecoPlan, { de: string; devueltas: number }>();
  for (const iso of fechas) {
    for (const id of HUECOS) {
      const sobra = plan[iso]?.[id];
      if (!esSobraDeNevera(sobra) || seQueda(sobra)) continue;
      const origen = origenDe(plan, sobra);
      if (!origen || !origenSeQueda(origen, sobra.de)) continue;
      sueltas.add(sobra);
      const { devueltas } = origenes.get(origen) ?? { devueltas: 0 };
      origenes.set(origen, { de: sobra.de, devueltas: devueltas + diners(iso) });
    }
  }
  for (const [origen, { de, devueltas }] of origenes) {
    const restantes = origen.restantes ?? 0;
    let quedan = (origen.rac || cfg.receta(origen.r!)?.raciones || 1) - (origen.congelar ?? 0);
    quedan -= diners(de) * (origen.porcion ?? 1);
    for (const { iso, sobra } of sobrasDe(plan, origen.r!, de))
      if (!sueltas.has(sobra)) quedan -= diners(iso);
    origen.restantes = Math.max(restantes, Math.min(restantes + devueltas, Math.floor(quedan)));
  }
}

/** What stays later in the week is not cooked on the way there as well. */
function apartaLoQueViene(
  ctx: CtxPlanificador,
  plan: Plan,
  fechas: readonly string[],
  seQueda: Respetar,
): void {
  for (const iso of fechas)
    for (const id of HUECOS) {
      const hueco = plan[iso]?.[id];
      if (hueco?.r && (!hueco.sobras || hueco.congelada) && seQueda(hueco)) ctx.usadas.add(hueco.r);
    }
}

/** A whole week from its Monday, around what the stored plan has pinned or away from home. */
export function generarSemanaDetallada(lunes: string, cfg: ConfigPlanificador): Cuentas & { plan: Plan } {
  const ctx = ctxVacio(cfg, lunes);
  const fechas = diasDe7(lunes);
  if (cfg.planPrevio && cfg.conservar !== false) {
    const respetar = cfg.respetar ?? enCasaOFijo;
    const seQueda: Respetar = hueco => hueco.comido || respetar(hueco);
    devuelveSobras(cfg.planPrevio, fechas, seQueda, (origen, de) => de < lunes || respetar(origen), cfg);
    apartaLoQueViene(ctx, cfg.planPrevio, fechas, respetar);
  }
  const plan: Plan = {};
  for (const iso of fechas) colocaDia(iso, ctx, plan, cfg);
  return { plan, ...cuentasDe(ctx) };
}

export const generarSemana = (lunes: string, cfg: ConfigPlanificador): Plan =>
  generarSemanaDetallada(lunes, cfg).plan;

/** Counts what some dates already hold; packages, only those opened before `antesDe`. */
export function apuntaPlan(
  ctx: CtxPlanificador,
  plan: Plan,
  fechas: readonly string[],
  {
    receta,
    antesDe = '',
    ...cfg
  }: Pick<ConfigPlanificador, 'receta' | 'comensales' | 'comensalesDe'> & { antesDe?: string },
): void {
  for (const iso of fechas) {
    const diners = comensalesDe(cfg.comensalesDe?.(iso) || cfg.comensales);
    for (const id of HUECOS) {
      const hueco = plan[iso]?.[id];
      if (!hueco) continue;
      // The free portions leave out those that the plan holds already: here they only count as used.
      if (hueco.congelada && hueco.r && ctx.congelador?.has(hueco.r)) ctx.usadas.add(hueco.r);
      const paquetes = iso < antesDe && !hueco.fuera;
      apuntaMas(ctx, hueco, iso, receta, null, id, { paquetes });
      const plato = hueco.r ? receta(hueco.r) : null;
      if (!plato) continue;
      if (hueco.sobras) {
        apuntaComidas(ctx, plato);
        continue;
      }
      const factor = escalaDe(hueco, plato);
      if (!hueco.comido && !hueco.fuera) gastaStock(ctx, plato, iso, factor);
      if (paquetes) apuntaPaquetes(ctx, plato, iso, factor);
      apuntaUso(ctx, plato, comidasDe(hueco, diners));
    }
  }
}

/** One date again, in the middle of its week. The leftovers of what it no longer cooks are orphans. */
export function regenerarDia(
  iso: string,
  cfg: ConfigPlanificador & { lunes: string; plan: Plan },
): ResultadoDia {
  const { lunes, plan } = cfg;
  const respetar = cfg.respetar ?? alRehacer;
  const ctx = ctxVacio(cfg, lunes);
  const semana = diasDe7(lunes);
  const nuevo: Plan = Object.fromEntries(semana.filter(d => d < iso).map(d => [d, plan[d] ?? {}]));
  devuelveSobras(plan, [iso], respetar, (_, de) => de in nuevo, cfg);
  apuntaPlan(
    ctx,
    plan,
    semana.filter(otra => otra !== iso),
    { ...cfg, antesDe: iso },
  );
  const dia = colocaDia(iso, ctx, nuevo, { ...cfg, planPrevio: plan, respetar });

  const siguen = HUECOS.map(id => dia[id]).filter((hueco, k) => hueco === plan[iso]?.[HUECOS[k]!]);
  const sobrasHuerfanas = semana
    .filter(d => d >= iso)
    .flatMap(d => HUECOS.map(hueco => ({ iso: d, hueco })))
    .filter(ref => {
      // A swap can put a leftover on the very date of its dish.
      const sobra = (ref.iso === iso ? dia : plan[ref.iso])?.[ref.hueco];
      if (!esSobraDeNevera(sobra) || sobra.comido || sobra.de !== iso) return false;
      return !siguen.some(plato => esPlato(plato) && plato.r === sobra.r);
    });
  return { dia, sobrasHuerfanas, ...cuentasDe(ctx) };
}

/** A week again from a date on; the days before it stay, and count. */
export function regenerarSemana(
  lunes: string,
  cfg: ConfigPlanificador & { desde?: string },
): ResultadoSemana {
  const { desde = lunes, planPrevio = {} } = cfg;
  const respetar = cfg.respetar ?? alRehacer;
  const ctx = ctxVacio(cfg, lunes);
  const semana = diasDe7(lunes);
  const [antes, despues] = [semana.filter(iso => iso < desde), semana.filter(iso => iso >= desde)];
  const plan: Plan = Object.fromEntries(antes.map(iso => [iso, planPrevio[iso] ?? {}]));
  devuelveSobras(planPrevio, despues, respetar, (origen, de) => de < desde || respetar(origen), cfg);
  apuntaPlan(ctx, planPrevio, antes, { ...cfg, antesDe: desde });
  apartaLoQueViene(ctx, planPrevio, despues, respetar);
  for (const iso of despues) colocaDia(iso, ctx, plan, { ...cfg, planPrevio, respetar });
  return { plan, sobrasHuerfanas: [], ...cuentasDe(ctx) };
}

/** Whether every day of a week has something decided, a meal away included. */
export const semanaPlaneada = (plan: Plan, lunes: string): boolean =>
  diasDe7(lunes).every(iso => HUECOS.some(id => plan[iso]?.[id]));

/** The recipes that have not come up for a year; what only goes beside a dish does not count. */
export function nuncaSalieron(
  recetas: readonly Receta[],
  plan: Plan,
  hoy: string,
  { dias = 365 }: { dias?: number } = {},
): string[] {
  const desde = sumaDias(hoy, -dias);
  const vistas = new Set<string>();
  for (const [iso, dia] of Object.entries(plan)) {
    if (iso < desde || iso > hoy) continue;
    for (const hueco of Object.values(dia ?? {})) if (hueco?.r) vistas.add(hueco.r);
  }
  return recetas.filter(({ id, base }) => !base && !vistas.has(id)).map(({ id }) => id);
}
