import { difDias, lunesDe } from '../../fechas';
import type { BuscaReceta, HuecoId, HuecoPlan, Plan, Receta, RefHueco } from '../../tipos/comida';
import { diasDe7, esPrincipal, HUECOS } from '../huecos';
import { AGUANTA_CONGELADO, cabeLaSobra, comensalesDe, esDivisible, planDeRaciones } from '../raciones';
import type { CtxPlanificador } from './contexto';
import { esPlatoPrincipal } from './filtro';

/** On an ordinary day a frozen portion waits for this many days. */
const REPOSO_CONGELADO = 30;

/** A dish cooked for that slot, at home or not: neither a leftover nor a frozen portion. */
export const esPlato = (hueco: HuecoPlan | null | undefined): hueco is HuecoPlan & { r: string } =>
  !!hueco?.r && !hueco.sobras;

/** A leftover from the fridge. */
export const esSobraDeNevera = (
  hueco: HuecoPlan | null | undefined,
): hueco is HuecoPlan & { r: string; de: string } =>
  !!hueco?.r && !!hueco.de && !!hueco.sobras && !hueco.congelada;

/** The cooking that a leftover comes from. */
export const origenDe = (plan: Plan, { r, de }: HuecoPlan): HuecoPlan | undefined =>
  HUECOS.map(id => plan[de ?? '']?.[id]).find(hueco => esPlato(hueco) && hueco.r === r) ?? undefined;

/** The fridge leftovers that the plan has of a dish cooked on a date. */
export const sobrasDe = (plan: Plan, r: string, de: string): (RefHueco & { sobra: HuecoPlan })[] =>
  Object.entries(plan).flatMap(([iso, dia]) =>
    HUECOS.flatMap(hueco => {
      const sobra = dia?.[hueco];
      return esSobraDeNevera(sobra) && sobra.r === r && sobra.de === de ? { iso, hueco, sobra } : [];
    }),
  );

/**
 * A leftover for a slot, taken off the newest earlier cooking that still has a portion for each diner.
 * `apta` says whether those who eat that day can eat the dish.
 */
export function buscaSobra(
  plan: Plan,
  iso: string,
  _hueco: HuecoId,
  receta: BuscaReceta,
  comensales: unknown = 1,
  evitar: ReadonlySet<string> = new Set(),
  apta: (receta: Receta) => boolean = () => true,
): HuecoPlan | null {
  const n = comensalesDe(comensales);
  const anteriores = Object.keys(plan)
    .filter(fecha => fecha < iso)
    .sort()
    .reverse();
  for (const de of anteriores) {
    for (const id of HUECOS) {
      const origen = plan[de]?.[id];
      if (!esPlato(origen) || !((origen.restantes ?? 0) >= n) || evitar.has(origen.r)) continue;
      const plato = receta(origen.r);
      if (!plato || !esPlatoPrincipal(plato) || !cabeLaSobra(de, iso, plato) || !apta(plato)) continue;
      origen.restantes = (origen.restantes ?? 0) - n;
      return { r: origen.r, sobras: true, de };
    }
  }
  return null;
}

interface OpcionesCongelado {
  /** A day with little time to cook. */
  apurado?: boolean;
  tupper?: boolean;
}

/** A frozen portion for a main slot: the oldest, one a day, of nothing already eaten that week. */
export function buscaCongelado(
  ctx: CtxPlanificador,
  iso: string,
  hueco: HuecoId,
  receta: BuscaReceta,
  comensales: unknown = 1,
  { apurado = false, tupper = false }: OpcionesCongelado = {},
  apta: (receta: Receta) => boolean = () => true,
): HuecoPlan | null {
  const { congelador } = ctx;
  if (!congelador?.size || !esPrincipal(hueco) || ctx.congeladoHoy === iso) return null;
  const n = comensalesDe(comensales);
  const reposo = apurado || tupper ? 0 : REPOSO_CONGELADO;
  let elegida: { r: string; de: string; raciones: number } | undefined;
  for (const [r, { raciones, de }] of congelador) {
    if (raciones < n || ctx.usadas.has(r) || (elegida && de >= elegida.de)) continue;
    const dias = difDias(de, iso);
    if (dias < reposo || dias > AGUANTA_CONGELADO) continue;
    const plato = receta(r);
    if (plato && esPlatoPrincipal(plato) && apta(plato)) elegida = { r, de, raciones };
  }
  if (!elegida) return null;
  const { r, de, raciones } = elegida;
  if (raciones === n) congelador.delete(r);
  else congelador.set(r, { raciones: raciones - n, de });
  ctx.congeladoHoy = iso;
  ctx.usadas.add(r);
  return { r, sobras: true, congelada: true, de };
}

interface OpcionesReajuste {
  receta: BuscaReceta;
  comensalesDe: (iso: string) => number;
  /** Whether those who eat that day can eat the dish. */
  apta: (receta: Receta, iso: string) => boolean;
  /** Only these slots; all of them by default. */
  solo?: readonly RefHueco[];
}

/** Fills the empty main slots of a week, from a date on, with the leftovers that its own days have. */
export function reajustar(
  plan: Plan,
  desde: string,
  { receta, comensalesDe: diners, apta, solo }: OpcionesReajuste,
): void {
  const semana: Plan = {};
  for (const iso of diasDe7(lunesDe(desde))) semana[iso] = plan[iso] ??= {};
  for (const [iso, dia] of Object.entries(semana)) {
    if (iso < desde) continue;
    for (const id of HUECOS) {
      if (dia[id] || !esPrincipal(id)) continue;
      if (solo && !solo.some(ref => ref.iso === iso && ref.hueco === id)) continue;
      const servidas = new Set(Object.values(dia).flatMap(hueco => hueco?.r ?? []));
      const sobra = buscaSobra(semana, iso, id, receta, diners(iso), servidas, plato => apta(plato, iso));
      if (sobra) dia[id] = sobra;
    }
  }
}

/**
 * Pinned dishes stay when the diners of some dates change: they are cooked anew for those who eat then, and for
 * the leftovers that the plan has of them.
 */
export function ajustarFijados(
  plan: Plan,
  fechas: readonly string[],
  { receta, comensalesDe: diners }: Pick<OpcionesReajuste, 'receta' | 'comensalesDe'>,
): void {
  for (const iso of fechas) {
    const n = diners(iso);
    for (const id of HUECOS) {
      const hueco = plan[iso]?.[id];
      const plato = esPlato(hueco) ? receta(hueco.r) : null;
      if (!hueco?.fijo || !plato || hueco.fuera || hueco.comido || hueco.cocinado) continue;
      const pedidas = sobrasDe(plan, hueco.r!, iso).reduce((suma, sobra) => suma + diners(sobra.iso), n);
      const escritas = plato.raciones || 1;
      const tandas = esDivisible(plato) ? pedidas : Math.ceil(pedidas / escritas) * escritas;
      hueco.rac = Math.max(planDeRaciones(plato, n).rac, tandas);
      const libres = hueco.rac - pedidas;
      hueco.restantes = plato.sobras ? Math.floor(libres / n) * n : 0;
      delete hueco.congelar;
      if (plato.congela && libres > hueco.restantes) hueco.congelar = libres - hueco.restantes;
      for (const lado of hueco.mas ?? []) lado.rac = n;
    }
  }
}

/**
 * Whether a meal at home has fewer portions than diners: more sit down than it was planned for, or more than that have
 * eaten of the same dish before.
 */
export function faltanRaciones(
  plan: Plan,
  { iso, hueco: id }: RefHueco,
  {
    receta,
    comensalesDe: diners,
    congeladas,
  }: Pick<OpcionesReajuste, 'receta' | 'comensalesDe'> & {
    /** The portions of a dish in the freezer; none where its contents are not known. */
    congeladas: (r: string) => number;
  },
): boolean {
  const hueco = plan[iso]?.[id];
  if (!hueco?.r || hueco.fuera || hueco.comido) return false;
  if (hueco.congelada) return congeladas(hueco.r) > 0 && congeladas(hueco.r) < diners(iso);
  const origen = hueco.sobras ? origenDe(plan, hueco) : hueco;
  const plato = receta(hueco.r);
  // How much somebody else's recipe makes is not known.
  if (!origen || !plato || plato.ajena) return false;
  let quedan = (origen.rac || plato.raciones || 1) - (origen.congelar ?? 0);
  if (esSobraDeNevera(hueco)) {
    quedan -= diners(hueco.de);
    for (const otra of sobrasDe(plan, hueco.r, hueco.de)) if (otra.iso < iso) quedan -= diners(otra.iso);
  }
  return quedan < diners(iso);
}

/**
 * A dish that gives way to something else takes its uneaten leftovers along, unless it was cooked already.
 * Their slots, and no others, look for leftovers again: of another dish, or of the same one cooked anew.
 */
export function soltarSobras(
  plan: Plan,
  iso: string,
  quitado: HuecoPlan | null | undefined,
  opciones: OpcionesReajuste,
): void {
  if (!esPlato(quitado) || quitado.fuera || quitado.comido || quitado.cocinado) return;
  const solo = sobrasDe(plan, quitado.r, iso).filter(({ sobra }) => !sobra.comido);
  for (const ref of solo) delete plan[ref.iso]![ref.hueco];
  for (const lunes of new Set(solo.map(ref => lunesDe(ref.iso))))
    reajustar(plan, lunes, { ...opciones, solo });
}
