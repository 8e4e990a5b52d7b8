import { escalaDe, HUECOS, loQueToma, type Plato, platosDe, yaPaso } from '../../comida/huecos';
import { cantidadDe, esLibre } from '../../comida/ingredientes';
import { sumaDias } from '../../fechas';
import { porIso } from '../../listas';
import type { BuscaReceta, HuecoId, HuecoPlan, Ingrediente, Plan, Receta } from '../../tipos/comida';

/** What a product is needed for on one day. */
export interface Uso {
  iso: string;
  cant: number;
  /** Recipes. */
  rs: string[];
  /** Days ahead that it must have been bought. */
  antes?: number;
}

export interface Necesidad {
  cant: number;
  u: string;
  usos: Uso[];
}
export type Necesidades = Record<string, Necesidad>;

/** A map by id in which nothing is there from the start: a product may be called "constructor". */
export const sinHerencia = <T>(): Record<string, T> => Object.create(null);

const unidadDe = ({ p, u }: Ingrediente): string => (esLibre(p) ? 'ud' : u);

/** Adds an ingredient to what its product is needed for that day. */
export function sumaUso(
  suma: Necesidades,
  iso: string,
  receta: Receta,
  ingrediente: Ingrediente,
  factor: number,
): void {
  const cant = cantidadDe(ingrediente, factor);
  const necesidad = (suma[ingrediente.p] ??= { cant: 0, u: unidadDe(ingrediente), usos: [] });
  necesidad.cant += cant;
  let uso = necesidad.usos.find(u => u.iso === iso);
  if (!uso) necesidad.usos.push((uso = { iso, cant: 0, rs: [] }));
  uso.cant += cant;
  if (!uso.rs.includes(receta.id)) uso.rs.push(receta.id);
  const antes = Math.max(uso.antes ?? 0, ingrediente.antes ?? 0);
  if (antes > 0) uso.antes = antes;
}

/** A slot whose dishes are still to be cooked from what is at home. */
const porCocinar = (hueco: HuecoPlan | null | undefined): hueco is HuecoPlan =>
  !!hueco && !hueco.fuera && !hueco.comido && !hueco.cocinado && !hueco.tarde;

/** What tells when a meal is really cooked. Without it, on its own day, however late it is. */
export interface Reloj {
  hoy: string;
  /** Minutes since midnight: the meals of today that they have left behind are not cooked any more. */
  minutos?: number;
  esTupper?: (iso: string, hueco: HuecoId) => boolean;
  /** The big shops to come: breakfast is over by then. */
  compras?: readonly string[];
}

/** The lunch that one takes along is cooked the evening before. */
const seCocinaLaVispera = (iso: string, id: HuecoId, { esTupper, compras }: Reloj): boolean =>
  id === 'desayuno' ? !!compras?.includes(iso) : id === 'comida' && !!esTupper?.(iso, id);
export const yaNoSeCocina = (iso: string, id: HuecoId, { hoy, minutos }: Reloj): boolean =>
  iso < hoy || (iso === hoy && minutos !== undefined && yaPaso(id, minutos));

/** What the meals of a day still have cooked for them, and when: that day, or the evening before. */
export const porCocinarPara = (
  dia: string,
  plan: Plan,
  receta: BuscaReceta,
  reloj: Reloj,
): (Plato & { hueco: HuecoPlan; seCocinaEl: string })[] =>
  HUECOS.flatMap(id => {
    const hueco = plan[dia]?.[id];
    if (!porCocinar(hueco) || yaNoSeCocina(dia, id, reloj)) return [];
    const seCocinaEl = dia > reloj.hoy && seCocinaLaVispera(dia, id, reloj) ? sumaDias(dia, -1) : dia;
    return platosDe(hueco, receta).flatMap(plato => (plato.sobra ? [] : { ...plato, hueco, seCocinaEl }));
  });

export interface Alcance {
  lunes: string;
  /** How many weeks, and from which one. */
  semanas?: number;
  desdeSemana?: number;
}

/** What a cooking session makes for several dishes, and its day. */
export interface BasesPorComprar {
  iso: string;
  lotes: readonly { r: Receta; tandas: number }[];
}

/** What the plan still has to cook, product by product, on the day on which it is cooked. */
export function necesarioDeLaSemana({
  lunes,
  plan,
  receta,
  semanas = 1,
  desdeSemana = 0,
  sesionIso = null,
  bases,
  ...reloj
}: Alcance &
  Reloj & {
    plan: Plan;
    receta: BuscaReceta;
    sesionIso?: string | null;
    bases?: BasesPorComprar;
  }): Necesidades {
  const { hoy } = reloj;
  const suma: Necesidades = sinHerencia();
  for (let d = 7 * desdeSemana; d < 7 * (desdeSemana + semanas); d++) {
    const dia = sumaDias(lunes, d);
    for (const { r, factor, ingredientes, hueco, seCocinaEl } of porCocinarPara(dia, plan, receta, reloj)) {
      const iso = hueco.enSesion && sesionIso && sesionIso < seCocinaEl ? sesionIso : seCocinaEl;
      if (iso >= hoy) for (const ingrediente of ingredientes) sumaUso(suma, iso, r, ingrediente, factor);
    }
    if (dia === bases?.iso && dia >= hoy)
      for (const { r, tandas } of bases.lotes)
        for (const ingrediente of r.ingredientes) sumaUso(suma, dia, r, ingrediente, tandas);
  }
  for (const { usos } of Object.values(suma)) usos.sort(porIso);
  return suma;
}

/** What cooking one slot takes of each product. */
export function ingredientesDe(
  hueco: HuecoPlan | null | undefined,
  principal: Receta | null | undefined,
  receta?: BuscaReceta,
): Record<string, number> {
  const suma: Record<string, number> = sinHerencia();
  if (!hueco || hueco.fuera) return suma;
  const anadir = (r: Receta | null | undefined, entrada: { rac?: number }, toma = r?.ingredientes) => {
    for (const ingrediente of toma ?? []) {
      suma[ingrediente.p] = (suma[ingrediente.p] ?? 0) + cantidadDe(ingrediente, escalaDe(entrada, r!));
    }
  };
  if (!hueco.sobras && principal)
    anadir(principal, hueco, receta ? loQueToma(hueco, principal, receta) : principal.ingredientes);
  if (receta) for (const mas of hueco.mas ?? []) anadir(receta(mas.r), mas);
  return suma;
}
