// Among which recipes a slot chooses, and how much of one is cooked.

import { difDias } from '../../fechas';
import type { HuecoId, HuecoPlan, Macros, Objetivos, Receta } from '../../tipos/comida';
import { esPrincipal } from '../huecos';
import { type PlanRaciones, planDeRaciones } from '../raciones';
import { MINUTOS_LIGERO } from './acompanar';
import { antesDeLaCompra, enStock } from './apuntar';
import type { ConfigPlanificador, CtxPlanificador } from './contexto';
import {
  antelacionDe,
  candidatas,
  esPlatoPrincipal,
  faltaParaReceta,
  type Reglas,
  SIN_PRISA,
} from './filtro';

const MINIMO_COCINA = 12;

/** What the planner knows of the date while it places its slots. */
export interface Fecha {
  iso: string;
  objetivos: Objetivos;
  comensales: number;
  minutos: number;
  /** How many of those minutes lunch takes. */
  gastados: number;
  /** Dishes of red meat that the week may have. */
  carneRoja: number;
  /** Days left in the week, this one included: the meals that one cooking may cover. */
  tope: number;
  /** The slot is already gone by: nobody cooks for it any more, so nothing is left over from it. */
  pasada: boolean;
  totales: Macros;
}

/** How much of a recipe that date cooks. */
export function raciones(
  receta: Receta,
  id: HuecoId,
  { comensales, objetivos, tope, pasada }: Fecha,
  ctx: CtxPlanificador,
  cfg: ConfigPlanificador,
): PlanRaciones & { porcion: number } {
  const porcion = Math.max(1, cfg.porcionDe?.(id, objetivos) ?? 1);
  const paraOtroDia = !pasada && esPlatoPrincipal(receta);
  const plan = planDeRaciones(receta, comensales, {
    tope: paraOtroDia ? tope : 1,
    congela: ctx.congela && paraOtroDia,
    porcion,
  });
  return { ...plan, porcion };
}

/** The narrower list, unless it would leave nothing. */
const conRed = (lista: Receta[], cabe: (receta: Receta) => boolean): Receta[] => {
  const estrecha = lista.filter(cabe);
  return estrecha.length ? estrecha : lista;
};

const sinCarneRoja = ({ carne }: Receta): boolean => carne !== 'roja';

/** What there is time for; where asked, only what is at home, unless that is nothing. */
function lasQueDaTiempo(
  id: HuecoId,
  reglas: Reglas,
  fecha: Fecha,
  ctx: CtxPlanificador,
  cfg: ConfigPlanificador,
): Receta[] {
  const quedan = ctx.equilibrio ? fecha.minutos - fecha.gastados : fecha.minutos;
  const tiempo = esPrincipal(id) ? Math.max(MINIMO_COCINA, quedan) : MINUTOS_LIGERO;
  if (cfg.soloConDespensa && cfg.cubierta) {
    const stock = (p: string) => enStock(ctx, p);
    const esBasico = (p: string) => !!ctx.producto?.(p)?.basico;
    const alcanza = (receta: Receta) => {
      const factor = raciones(receta, id, fecha, ctx, cfg).rac / (receta.raciones || 1);
      return !faltaParaReceta(receta, { stock, esBasico, factor }).length;
    };
    const cubierta = ctx.tengo ? alcanza : cfg.cubierta;
    const enCasa = candidatas(cfg.lista, id, tiempo, { ...reglas, cubierta });
    if (enCasa.length) return enCasa;
    ctx.apretado++;
  }
  return candidatas(cfg.lista, id, tiempo, reglas);
}

/** What one usually has in that slot. Where there is time for none of it, all of it counts. */
function lasDeSiempre(
  lista: readonly Receta[],
  id: HuecoId,
  reglas: Reglas,
  cfg: ConfigPlanificador,
): Receta[] {
  const deSiempre = ({ id: r }: Receta) => !!cfg.habituales?.[id]?.includes(r);
  const aTiempo = lista.filter(deSiempre);
  return aTiempo.length ? aTiempo : candidatas(cfg.lista.filter(deSiempre), id, SIN_PRISA, reglas);
}

/** Those whose ingredients can be there that day: bought ahead of it, or at home until the big shop. */
function lasQueTendranDeTodo(lista: Receta[], { iso, comensales }: Fecha, ctx: CtxPlanificador): Receta[] {
  const { hoy, compras, esBasico } = ctx;
  const stock = (p: string) => enStock(ctx, p);
  const llega = (dias: number) => compras.some(compra => compra >= hoy && difDias(compra, iso) >= dias);
  const aTiempo =
    hoy && compras.length
      ? conRed(lista, receta => {
          const dias = antelacionDe(receta, stock);
          return !dias || llega(dias);
        })
      : lista;
  if (!aTiempo.length || !antesDeLaCompra(ctx, iso)) return aTiempo;
  const enCasa = aTiempo.filter(receta => {
    const factor = Math.max(1, comensales / (receta.raciones || 1));
    return !faltaParaReceta(receta, { stock, esBasico, factor }).length;
  });
  if (enCasa.length) return enCasa;
  ctx.apretado++;
  return aTiempo;
}

/** The recipes among which a slot chooses, once every rule has had its say. */
export function opcionesDe(
  id: HuecoId,
  previo: HuecoPlan | null | undefined,
  reglas: Reglas,
  fecha: Fecha,
  ctx: CtxPlanificador,
  cfg: ConfigPlanificador,
): Receta[] {
  let lista = lasQueDaTiempo(id, reglas, fecha, ctx, cfg);
  const deSiempre = lasDeSiempre(lista, id, reglas, cfg);
  ctx.habitual = deSiempre.length > 0;
  if (ctx.habitual) lista = deSiempre;

  if (ctx.carneRoja >= fecha.carneRoja) lista = lista.filter(sinCarneRoja);
  if (!lista.length) {
    ctx.habitual = false;
    lista = candidatas(cfg.lista, id, SIN_PRISA, reglas).filter(sinCarneRoja);
  }

  lista = conRed(lista, ({ id: r }) => !ctx.usadasHoy.has(r));
  // Last night is over: nothing soaks or thaws in time any more.
  if (fecha.iso === ctx.hoy) lista = conRed(lista, ({ vispera }) => !vispera);
  lista = lasQueTendranDeTodo(lista, fecha, ctx);
  if (cfg.rechazadas) lista = conRed(lista, ({ id: r }) => !cfg.rechazadas?.has(r));
  if (cfg.otra && previo?.r) lista = conRed(lista, ({ id: r }) => r !== previo.r);
  return lista;
}
