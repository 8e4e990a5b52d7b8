import { diasSeguidos } from '../fechas';
import { porRacion } from '../similitud';
import type {
  Acompanamiento,
  BuscaReceta,
  Composicion,
  HuecoId,
  HuecoPlan,
  Ingrediente,
  Macros,
  Momento,
  Papel,
  Receta,
} from '../tipos/comida';

export const CATALOGO_HUECOS: readonly HuecoId[] = ['desayuno', 'almuerzo', 'comida', 'merienda', 'cena'];

/**
 * The slots the household eats, in the order of the day. One list for the whole app: it is emptied and
 * refilled in place, so whoever imported it sees the change.
 */
export const HUECOS: HuecoId[] = [...CATALOGO_HUECOS];

export const diasDe7 = (lunes: string): string[] => diasSeguidos(lunes, 7);

type HuecoOMomento = HuecoId | 'extra';

export const ET_HUECO: Record<HuecoOMomento, string> = {
  desayuno: 'Desayuno',
  almuerzo: 'Almuerzo',
  comida: 'Comida',
  merienda: 'Merienda',
  cena: 'Cena',
  extra: 'Algo más',
};

/** To stand in a sentence: "la comida", "el desayuno". */
export function elHueco(hueco: HuecoId): string {
  const nombre = (ET_HUECO[hueco] ?? hueco).toLowerCase();
  return `${nombre.endsWith('o') ? 'el' : 'la'} ${nombre}`;
}

/** The hour from which a slot counts as past. */
export const HORA_HUECO: Record<HuecoId, number> = {
  desayuno: 8,
  almuerzo: 11,
  comida: 14,
  merienda: 17.5,
  cena: 21,
};

export const MOMENTOS_DE: Record<HuecoOMomento, Momento[]> = {
  desayuno: ['desayuno'],
  almuerzo: ['almuerzo', 'extra', 'desayuno'],
  comida: ['comida'],
  merienda: ['merienda', 'extra'],
  cena: ['cena'],
  extra: ['extra'],
};

export const MOMENTOS: readonly Momento[] = [...CATALOGO_HUECOS, 'extra', 'base'];
export const PAPELES: readonly Papel[] = ['guarnicion', 'postre', 'bebida'];

const PESO_HUECO: Record<HuecoOMomento, number> = {
  desayuno: 0.18,
  almuerzo: 0.13,
  comida: 0.32,
  merienda: 0.12,
  cena: 0.25,
  extra: 0.125,
};

const deTabla = <T>(tabla: Record<string, T>, clave: string): T | undefined =>
  Object.hasOwn(tabla, clave) ? tabla[clave] : undefined;

const horaDeHueco = (hueco: string): number => deTabla(HORA_HUECO, hueco) ?? 12;
/** A meal is due until this many minutes after its hour. */
const MARGEN = 90;
/** Whether the day, so many minutes after midnight, has left that meal behind. */
export const yaPaso = (hueco: string, minutos: number): boolean => horaDeHueco(hueco) * 60 + MARGEN < minutos;
export const momentosDe = (hueco: string): Momento[] => deTabla(MOMENTOS_DE, hueco) ?? [hueco as Momento];
/** Whether a recipe may be eaten in that slot. */
export const esDeHueco = ({ momento }: Pick<Receta, 'momento'>, hueco: string): boolean =>
  momento.some(uno => momentosDe(hueco).includes(uno));
export const esPrincipal = (hueco: string): boolean => hueco === 'comida' || hueco === 'cena';

/** Sets the active slots; a choice of fewer than two means all of them. */
export function configurarHuecos(elegidos: unknown): HuecoId[] {
  const lista: unknown[] = Array.isArray(elegidos) ? elegidos : [];
  const activos = CATALOGO_HUECOS.filter(hueco => lista.includes(hueco));
  HUECOS.length = 0;
  HUECOS.push(...(activos.length >= 2 ? activos : CATALOGO_HUECOS));
  return [...HUECOS];
}

/** What the planner leaves alone. */
export const enCasaOFijo = (hueco: HuecoPlan): boolean | undefined =>
  (hueco.fuera && !hueco.porHabitual) || hueco.fijo || hueco.cocinado;
/** Redoing also leaves alone what was eaten. */
export const alRehacer = (hueco: HuecoPlan): boolean | undefined => enCasaOFijo(hueco) || hueco.comido;

/** How much of the recipe is cooked: 1 as written, 2 twice. */
export function escalaDe(entrada: { rac?: number } | null | undefined, receta: Receta): number {
  const escritas = receta.raciones || 1;
  return (entrada?.rac || escritas) / escritas;
}

export interface Plato {
  r: Receta;
  factor: number;
  principal: boolean;
  /** Nothing is cooked or bought for it. */
  sobra: boolean;
  /** What it takes. */
  ingredientes: Ingrediente[];
}

/** What cooking the dish of a slot takes: a base that is made already stands for some of it. */
export function loQueToma(hueco: HuecoPlan, r: Receta, receta: BuscaReceta): Ingrediente[] {
  const hecho = (hueco.bases ?? []).flatMap(id => receta(id)?.vale_por ?? []);
  return hecho.length ? r.ingredientes.filter(({ p }) => !hecho.includes(p)) : r.ingredientes;
}

/** The dishes served in a slot: the principal first, then its accompaniments. Nothing for a meal away. */
export function platosDe(hueco: HuecoPlan | null | undefined, receta: BuscaReceta): Plato[] {
  if (!hueco || hueco.fuera) return [];
  const platos: Plato[] = [];
  const poner = (entrada: HuecoPlan | Acompanamiento, principal: boolean) => {
    const r = entrada.r ? receta(entrada.r) : null;
    if (!r) return;
    const ingredientes = principal ? loQueToma(hueco, r, receta) : r.ingredientes;
    platos.push({
      r,
      factor: escalaDe(entrada, r),
      principal,
      ingredientes,
      sobra: principal && !!hueco.sobras,
    });
  };
  poner(hueco, true);
  for (const mas of hueco.mas ?? []) poner(mas, false);
  return platos;
}

/** What a slot gives one person to eat. */
export function macrosDe(hueco: HuecoPlan | null | undefined, receta: BuscaReceta): Macros {
  const suma: Macros = { kcal: 0, prot: 0, carb: 0, gras: 0 };
  const anadir = (macros: Partial<Macros>, factor: number) => {
    for (const macro of ['kcal', 'prot', 'carb', 'gras'] as const)
      suma[macro] += (macros[macro] || 0) * factor;
  };
  if (hueco?.fuera) anadir(hueco.nutricion ?? {}, 1);
  for (const { r, principal } of platosDe(hueco, receta))
    anadir(porRacion(r), principal ? hueco?.porcion || 1 : 1);
  return suma;
}

/** Each slot's share of the day's energy; the shares add up to 1. */
export function repartoDe(
  huecos: readonly HuecoId[] = HUECOS,
  composicion: Composicion | null = null,
): Partial<Record<HuecoId, number>> {
  const peso = (hueco: HuecoId) => {
    const pedido = composicion?.[hueco]?.kcal ?? 0;
    return pedido > 0 ? pedido / 100 : (deTabla(PESO_HUECO, hueco) ?? 0.1);
  };
  const total = huecos.reduce((suma, hueco) => suma + peso(hueco), 0) || 1;
  return Object.fromEntries(huecos.map(hueco => [hueco, peso(hueco) / total]));
}

function horaDecimal(texto: string | null | undefined): number | null {
  const [horas = '', minutos = ''] = (texto ?? '').split(':');
  const h = horas.trim() ? Number(horas) : Number.NaN;
  return h >= 0 && h <= 23 ? h + (Number(minutos) || 0) / 60 : null;
}

interface SalidaYVuelta {
  desde: string;
  hasta: string;
  salgo?: string | null;
  vuelvo?: string | null;
}

/** The active slots of a date of a trip that are spent away. */
export function huecosFuera(iso: string, viaje: SalidaYVuelta): HuecoId[] {
  const salida = iso === viaje.desde ? horaDecimal(viaje.salgo) : null;
  const vuelta = iso === viaje.hasta ? horaDecimal(viaje.vuelvo) : null;
  return HUECOS.filter(
    hueco =>
      (salida === null || horaDeHueco(hueco) >= salida) && (vuelta === null || horaDeHueco(hueco) <= vuelta),
  );
}
