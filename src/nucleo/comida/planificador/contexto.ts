import type {
  Ademas,
  Alergeno,
  BuscaProducto,
  BuscaReceta,
  Composicion,
  Dieta,
  Gustos,
  HuecoId,
  HuecoPlan,
  NivelFav,
  Objetivos,
  Plan,
  Receta,
  Unidad,
} from '../../tipos/comida';
import type { Centimos } from '../../tipos/dinero';
import type { Libres } from '../congelador';
import type { AlergenosDe } from '../dieta';
import { repartoDe } from '../huecos';
import { cansancioDe } from './equilibrio';

/** Weight of a favourite, by how often the household wants its favourites. */
export const PESOS_FAV: Record<NivelFav, number> = { normal: 30, mas: 60, mucho: 90 };
export const PESO_FAV = PESOS_FAV.normal;

export interface HabitualTrabajo {
  r: string;
  cents?: Centimos;
  mas?: string[];
}

/** A test on a stored slot: whether redoing leaves it as it is. */
export type Respetar = (hueco: HuecoPlan) => boolean | undefined;

/** Everything that a run has to know of the household; what is absent is simply off. */
export interface ConfigPlanificador {
  lista: readonly Receta[];
  receta: BuscaReceta;
  planPrevio?: Plan;
  tipoDe: (iso: string) => { minutos_cocina: number };
  objetivos: Objetivos;
  objetivosDe?: (iso: string) => Objetivos | null | undefined;

  conservar?: boolean;
  respetar?: Respetar;
  /** Redoing: something other than before. */
  otra?: boolean;
  soloConDespensa?: boolean;
  /** Whether the pantry covers a recipe as written; where `tengo` tells how much there is, that decides. */
  cubierta?: (receta: Receta) => boolean;

  comensales?: number;
  comensalesDe?: (iso: string) => number | null | undefined;
  porcionDe?: (hueco: HuecoId, objetivos: Objetivos) => number;
  esTupper?: (iso: string, hueco: HuecoId) => boolean;
  esOficina?: (iso: string) => boolean;
  habituales?: Partial<Record<HuecoId, string[]>>;
  habitualesFuera?: Partial<Record<HuecoId, HabitualTrabajo[]>>;
  ademas?: Ademas;
  composicion?: Composicion | null;
  congela?: boolean;
  congelador?: Libres | null;

  tieneEquipo?: (id: string) => boolean;
  dieta?: Dieta;
  dietaDe?: (iso: string) => Dieta | null | undefined;
  vetados?: ReadonlySet<Alergeno>;
  vetadosDe?: (iso: string) => ReadonlySet<Alergeno> | null | undefined;
  alergenosDe?: AlergenosDe;

  hoy?: string;
  /** Minutes after midnight: nothing is left over from a meal that today has left behind. */
  ahora?: number;
  /** Dates of the big shop; none given: today. */
  compras?: readonly string[];
  esBasico?: (p: string) => boolean;
  tengo?: (p: string) => number;
  /** Product to the days it has left. */
  urgeGastar?: Readonly<Record<string, number>> | null;
  producto?: BuscaProducto;
  paquetes?: boolean;

  /** Weighs the weeks before, what a week should hold, and what the day has had already. */
  equilibrio?: boolean;
  /** Refused there a moment ago: not as a leftover, and no other way while there is something else. */
  rechazadas?: ReadonlySet<string>;

  gustos?: Gustos;
  pesoFav?: number;
  sangrandoEn?: ((iso: string) => boolean) | null;
  pistaHierro?: (receta: Receta) => number;
  coste?: (receta: Receta) => number | null | undefined;
  costeRef?: number | null;
  aprieta?: number | null;
  azar?: () => number;
}

/** What is missing to cook a dish before the big shop. */
export interface Falta {
  p: string;
  cant: number;
  u: Unidad;
}
export interface FaltaEnPlan extends Falta {
  iso: string;
  hueco: HuecoId;
  r: string;
}

/** The last package that the plan opened of a product: what is left in it, and until when it keeps. */
interface Abierto {
  resto: number;
  hasta: string;
}

/** The memory of one run, from its first date to its last. */
export interface CtxPlanificador {
  usadas: Set<string>;
  vecesSemana: Map<string, number>;
  /** By slot and recipe, joined by a colon. */
  vecesMas: Map<string, number>;
  carnes: Map<string | undefined, number>;
  /** Dishes of red meat. */
  carneRoja: number;
  /** Meals by what they count as, leftovers included. */
  comidasDe: Map<string, number>;
  cansancio: ReadonlyMap<string, number>;
  /** Nobody at home takes milk. */
  sinLeche: boolean;
  sinGluten: boolean;
  sinCarne: boolean;
  /** The virtual pantry: what is left of each product before the big shop. */
  stock: Map<string, number>;
  abiertos: Map<string, Abierto>;
  congelador: Libres | null;
  /** The date on which the last frozen portion was placed. */
  congeladoHoy: string;
  /** Slots left without a dish, slots that need shopping, and what is missing for them. */
  vacios: number;
  apretado: number;
  faltan: FaltaEnPlan[];

  lunes?: string;
  hoy: string;
  compras: string[];
  esBasico: (p: string) => boolean;
  paquetes: boolean;
  equilibrio: boolean;
  soloConDespensa: boolean;
  congela: boolean;
  composicion: Composicion | null;
  reparto: Partial<Record<HuecoId, number>>;
  gustos: Gustos;
  pesoFav: number;
  urgeGastar: Readonly<Record<string, number>> | null;
  tengo: ((p: string) => number) | null;
  coste: ((receta: Receta) => number | null | undefined) | null;
  costeRef: number;
  aprieta: number;
  pistaHierro: ((receta: Receta) => number) | null;
  producto: BuscaProducto | null;
  azar: () => number;

  /* The date being placed */
  iso: string;
  mes: number;
  objKcal: number;
  objProt: number;
  objGras: number;
  sangrando: boolean;
  usadasHoy: Set<string>;
  /** How much of the week has gone by, this date included. */
  parteSemana: number;
  /** The foods that one notices in what the day has had. */
  alimentosHoy: ReadonlySet<string>;
  legumbreHoy: boolean;

  /* The slot being placed */
  hueco: HuecoId;
  huecosPendientes: HuecoId[];
  acumKcal: number;
  acumProt: number;
  acumGras: number;
  falta: { prot?: boolean; carb?: boolean };
  tupper: boolean;
  apurado: boolean;
  suave: boolean;
  habitual: boolean;
  /** Scale of the ingredients while packages are scored. */
  factorRac: number;
  porcion: number;
  /** Energy that the accompaniments still have to give. */
  cupoMas: number;
}

/** One answer a run for each product: every recipe of every slot asks again. */
function deMemoria(tengo: (p: string) => number): (p: string) => number {
  const sabido = new Map<string, number>();
  return p => {
    let hay = sabido.get(p);
    if (hay === undefined) sabido.set(p, (hay = tengo(p)));
    return hay;
  };
}

export function ctxVacio(cfg: ConfigPlanificador, lunes?: string): CtxPlanificador {
  const hoy = cfg.hoy ?? '';
  const composicion = cfg.composicion ?? null;
  return {
    usadas: new Set(),
    vecesSemana: new Map(),
    vecesMas: new Map(),
    carnes: new Map(),
    carneRoja: 0,
    comidasDe: new Map(),
    cansancio: cfg.equilibrio && lunes ? cansancioDe(cfg.planPrevio ?? {}, lunes, cfg.lista) : new Map(),
    sinCarne: cfg.dieta === 'vegano' || cfg.dieta === 'vegetariano',
    sinGluten: !!cfg.vetados?.has('gluten'),
    sinLeche: cfg.dieta === 'vegano' || !!cfg.vetados?.has('lacteos'),
    stock: new Map(),
    abiertos: new Map(),
    congelador: cfg.congelador ? new Map([...cfg.congelador].map(([r, libres]) => [r, { ...libres }])) : null,
    congeladoHoy: '',
    vacios: 0,
    apretado: 0,
    faltan: [],

    lunes,
    hoy,
    compras: cfg.compras?.length ? [...cfg.compras].sort() : hoy ? [hoy] : [],
    esBasico: cfg.esBasico ?? (() => false),
    paquetes: cfg.paquetes !== false,
    equilibrio: !!cfg.equilibrio,
    soloConDespensa: !!cfg.soloConDespensa,
    congela: !!cfg.congela,
    composicion,
    reparto: repartoDe(undefined, composicion),
    gustos: cfg.gustos ?? {},
    pesoFav: cfg.pesoFav ?? PESO_FAV,
    urgeGastar: cfg.urgeGastar ?? null,
    tengo: cfg.tengo ? deMemoria(cfg.tengo) : null,
    coste: cfg.coste ?? null,
    costeRef: cfg.costeRef ?? 0,
    aprieta: cfg.aprieta ?? 0,
    pistaHierro: cfg.pistaHierro ?? null,
    producto: cfg.producto ?? null,
    azar: cfg.azar ?? Math.random,

    iso: '',
    mes: 0,
    objKcal: 0,
    objProt: 0,
    objGras: 0,
    sangrando: false,
    usadasHoy: new Set(),
    alimentosHoy: new Set(),
    parteSemana: 1,
    legumbreHoy: false,

    hueco: 'comida',
    huecosPendientes: [],
    acumKcal: 0,
    acumProt: 0,
    acumGras: 0,
    falta: {},
    tupper: false,
    apurado: false,
    suave: false,
    habitual: false,
    factorRac: 1,
    porcion: 1,
    cupoMas: 0,
  };
}

export const suma1 = <K>(mapa: Map<K, number>, clave: K): void => {
  mapa.set(clave, (mapa.get(clave) ?? 0) + 1);
};
