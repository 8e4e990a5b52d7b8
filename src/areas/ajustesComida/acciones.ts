import { type Ctx, equipoDe, guardar, invalidar, numeroDe, type Repintable, S, toast } from '../../cascara';
import { visitaDe } from '../../nucleo/agenda/eventos';
import { configurarHuecos, ET_HUECO, HUECOS, PESOS_FAV, tieneVetado } from '../../nucleo/comida/planificador';
import { comensalesDe } from '../../nucleo/comida/raciones';
import { hoyISO, losDias, sumaDias } from '../../nucleo/fechas';
import { cuantos } from '../../nucleo/formato';
import type { Alergeno, ComposicionHueco, HuecoId, NivelFav, Papel } from '../../nucleo/tipos/comida';
import {
  ademasVivo,
  ajustarFijados,
  alergenosDeProducto,
  comensales,
  decirComensales,
  diasDe7,
  ET_PAPEL,
  lunesBase,
  objetivos,
  platosQueComo,
  REPARTO,
  soltarSobrasDe,
} from '../comida/servicios';
import { conLaLista } from '../compra/servicios';

/** Every change here is saved at once and shown on this screen; it has no undo. */
function listo(...tambien: Repintable[]) {
  guardar();
  invalidar('aj-comida', ...tambien);
}

/* The targets */

const CAMPOS_OBJETIVO = { kcal: 'kcal', proteina: 'prot', carb: 'carb', gras: 'gras' } as const;

/** Out of these, a figure of energy for a day is a slip of the finger. */
const [KCAL_MIN, KCAL_MAX] = [800, 6000];

/** A change in one of the four fields keeps all four. An emptied one goes back to what it was. */
export function ponerObjetivos() {
  const antes = objetivos();
  const cifra = (clave: keyof typeof CAMPOS_OBJETIVO): number => {
    const valor = numeroDe(`obj-${CAMPOS_OBJETIVO[clave]}`) ?? -1;
    const vale = clave === 'kcal' ? valor >= KCAL_MIN && valor <= KCAL_MAX : valor >= 0;
    return vale ? valor : (antes[clave] ?? 0);
  };
  const nuevos = {
    kcal: cifra('kcal'),
    proteina: cifra('proteina'),
    carb: cifra('carb'),
    gras: cifra('gras'),
  };
  // What was refused leaves the targets as they were worked out.
  if ((['kcal', 'proteina', 'carb', 'gras'] as const).some(cual => nuevos[cual] !== antes[cual]))
    S.obj = { ...antes, ...nuevos, manual: true };
  listo('hoy', 'comida', 'ajustes', 'mod-cuerpo', 'aj-salud');
}

function volverAlPeso() {
  S.obj = null;
  listo('hoy', 'comida', 'agenda');
  toast('Objetivos otra vez desde el peso');
}

/* The meals of the day */

function alternarHueco({ id }: Ctx) {
  const hueco = id as HuecoId;
  const enciende = !HUECOS.includes(hueco);
  const elegidos = enciende ? [...HUECOS, hueco] : HUECOS.filter(uno => uno !== hueco);
  if (elegidos.length < 2) {
    toast('Al menos dos comidas al día');
    return;
  }
  conLaLista(() => {
    S.perfil.huecos = configurarHuecos(elegidos);
    if (!enciende) soltarSobrasDe(hueco);
  });
  listo('ajustes', 'hoy', 'comida', 'compra', 'agenda', 'cabecera');
  const nombre = ET_HUECO[hueco];
  const o = nombre.endsWith('a') ? 'a' : 'o';
  toast(
    enciende
      ? `${nombre} encendid${o}: esta semana sale «Sin plan» hasta que rehagas el día`
      : `${nombre} apagad${o}`,
  );
}

const PASO_KCAL = 5;
function cambiarParte({ h, n }: Ctx) {
  const hueco = h as HuecoId;
  const puesta = S.perfil.composicion?.[hueco]?.kcal ?? 0;
  const ahora = puesta > 0 ? puesta : Math.round(100 * (REPARTO()[hueco] ?? 0));
  const kcal = Math.min(70, Math.max(5, ahora + PASO_KCAL * Number(n)));
  const composicion = (S.perfil.composicion ??= {});
  composicion[hueco] = { ...composicion[hueco], kcal };
  listo('comida');
}

function pedirMacro({ h, k, n }: Ctx) {
  const hueco = h as HuecoId;
  const macro = k as 'prot' | 'carb';
  const composicion = (S.perfil.composicion ??= {});
  const pedido: ComposicionHueco = { ...composicion[hueco] };
  if (n === 'normal') delete pedido[macro];
  else pedido[macro] = n as 'menos' | 'mas';
  if (Object.keys(pedido).length) composicion[hueco] = pedido;
  else delete composicion[hueco];
  listo('comida');
}

function alternarTupper({ h, n }: Ctx) {
  const hueco = h as HuecoId;
  const dia = Number(n);
  const tupper = (S.perfil.tupper ??= {});
  const antes = tupper[hueco] ?? [];
  const dias = antes.includes(dia) ? antes.filter(uno => uno !== dia) : [...antes, dia].sort();
  if (dias.length) tupper[hueco] = dias;
  else delete tupper[hueco];
  listo('comida', 'hoy', 'agenda');
  const nombre = ET_HUECO[hueco];
  if (!dias.length) {
    toast(`${nombre} ya no es de tupper`);
    return;
  }
  const veces = dias.length === 7 ? 'todos los días' : cuantos(dias.length, 'día', 'días');
  toast(`${nombre} de tupper ${veces}: rehaz la semana para que lo tenga en cuenta`);
}

/* What the home likes */

function pesarFavoritas({ n = '' }: Ctx) {
  const nivel = Object.hasOwn(PESOS_FAV, n) ? (n as NivelFav) : 'normal';
  S.perfil.favoritas = nivel;
  listo('comida');
  toast(nivel === 'normal' ? 'Las favoritas, como una más' : 'Rehaz la semana para que lo tenga en cuenta');
}

function alternarAdemas() {
  const { activo, siempre } = ademasVivo();
  S.perfil.ademas = { activo: !activo, siempre };
  listo('comida');
  toast(
    activo
      ? 'El menú ya no añade nada al lado del plato'
      : 'El menú completará con algo al lado el plato que se quede corto',
  );
}

function alternarSiempre({ h, k }: Ctx) {
  const hueco = h as HuecoId;
  const papel = k as Papel;
  const { activo, siempre } = ademasVivo();
  const antes = siempre[hueco] ?? [];
  const quita = antes.includes(papel);
  const papeles = quita ? antes.filter(uno => uno !== papel) : [...antes, papel];
  if (papeles.length) siempre[hueco] = papeles;
  else delete siempre[hueco];
  S.perfil.ademas = { activo, siempre };
  listo('comida');
  const [nombre, que] = [ET_HUECO[hueco], ET_PAPEL[papel] ?? papel];
  toast(
    quita
      ? `${nombre}: ${que} solo cuando haga falta`
      : `${nombre}: siempre ${que}. Rehaz el día o la semana para verlo`,
  );
}

/* The home and its kitchen */

const cambiarComensales = (de: number) => () => {
  const antes = comensales();
  const ahora = comensalesDe(antes + de);
  S.perfil.comensales = ahora;
  // Whoever lives here sits down with the guests too, but where somebody counted the plates.
  const dias = S.perfil.comensalesDia ?? {};
  for (const [iso, n] of Object.entries(dias)) {
    const vienen = iso >= hoyISO() && visitaDe(S.eventos, iso)?.n;
    if (vienen && n === comensalesDe(antes + vienen)) dias[iso] = comensalesDe(ahora + vienen);
  }
  conLaLista(() => ajustarFijados(diasDelPlan()));
  listo('ajustes', 'hoy', 'comida', 'compra');
  if (ahora !== antes) decirComensales();
};

function alternarEquipo({ id = '' }: Ctx) {
  S.equipo = { ...S.equipo, [id]: !equipoDe(id) };
  listo('ajustes', 'comida');
}

/** A switch of the profile that tells what it does from now on. */
const alternarAjuste = (cual: 'congela' | 'menuPrecio', encendido: string, apagado: string) => () => {
  S.perfil[cual] = !S.perfil[cual];
  listo();
  toast(S.perfil[cual] ? encendido : apagado);
};

function ponerDiaDeSesion({ n }: Ctx) {
  const dia = Number(n);
  S.sesion = { ...(S.sesion ?? { visto: '' }), dia };
  listo('comida', 'casa', 'hoy');
  toast(`La sesión, ${losDias(dia)}`);
}

export const acciones = {
  'obj-auto': volverAlPeso,
  'hueco-dia': alternarHueco,
  'comp-kcal': cambiarParte,
  'comp-macro': pedirMacro,
  'comp-borrar': () => {
    S.perfil.composicion = {};
    listo('comida');
    toast('Reparto de fábrica');
  },
  'tupper-dia': alternarTupper,
  'fav-nivel': pesarFavoritas,
  ademas: alternarAdemas,
  'ademas-siempre': alternarSiempre,
  'comensales-mas': cambiarComensales(1),
  'comensales-menos': cambiarComensales(-1),
  equipo: alternarEquipo,
  congela: alternarAjuste(
    'congela',
    'El menú cocinará tandas enteras y congelará lo que no quepa',
    'El menú cocina solo lo que aguanta en la nevera',
  ),
  'menu-precio': alternarAjuste(
    'menuPrecio',
    'El menú mirará el presupuesto cuando el súper apriete',
    'El menú deja de mirar el precio',
  ),
  'sesion-dia': ponerDiaDeSesion,
};

/** The days still to come of the two planned weeks. */
const diasDelPlan = (): string[] =>
  [lunesBase(), sumaDias(lunesBase(), 7)].flatMap(diasDe7).filter(iso => iso >= hoyISO());

/**
 * Dishes still to come of the two planned weeks that contain an allergen, or may. What is left over of one is the same
 * dish, also where that one has been eaten.
 */
export function platosDelPlanCon(alergeno: Alergeno): number {
  const platos = diasDelPlan().flatMap(iso =>
    HUECOS.flatMap(hueco => {
      const celda = S.plan[iso]?.[hueco];
      return platosQueComo(celda?.comido ? null : celda)
        .filter(({ r }) => tieneVetado(r, new Set([alergeno]), alergenosDeProducto))
        .map(({ r, sobra }) => ({ sobra, cual: `${(sobra && celda?.de) || iso} ${r.id}` }));
    }),
  );
  const porCocinar = platos.filter(({ sobra }) => !sobra).map(({ cual }) => cual);
  const cocinados = new Set(platos.map(({ cual }) => cual).filter(cual => !porCocinar.includes(cual)));
  return porCocinar.length + cocinados.size;
}
