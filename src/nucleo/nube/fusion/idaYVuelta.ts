// The home's slices as this device shows them to the others, and how what the others say comes back into its document.
// What is none of the home's business stands there as the home has it.

import { comensalesDe } from '../../comida/raciones';
import { sumaDias } from '../../fechas';
import { esMapa } from '../../mapa';
import type { HuecoId, HuecoPlan, Plan } from '../../tipos/comida';
import type { Huellas, HuellasDelHogar, Mesa } from '../../tipos/hogar';
import type { Cumples, Vehiculo } from '../../tipos/modulos';
import type { Perfil } from '../../tipos/perfil';
import { type ClaveHogar, type Compartible, loQueSale } from '../hogar';
import { esDeUno, loDeUno } from '../hogar/sale';
import { dice } from './contenido';
import { hija } from './entradas';
import { type Celda, porHuecos } from './plan';

export interface Contexto {
  S: Compartible;
  hoy: string;
  acordado: HuellasDelHogar;
  /** Whether this device shares its pantry and its freezer. */
  mismaCocina: boolean;
}

const LISTAS: readonly ClaveHogar[] = ['compra', 'congelador', 'plantas', 'mascotas', 'vehiculos'];
/** Where those of the others hold their records. */
const CON_LISTA: Partial<Record<ClaveHogar, string>> = {
  cumples: 'personas',
  bote: 'apuntes',
  ramitas: 'apuntes',
};

function limpio(v: unknown): unknown {
  if (Array.isArray(v)) return v.map(limpio);
  if (!esMapa(v)) return v;
  return Object.fromEntries(Object.entries(v).flatMap(([k, x]) => (dice(k, x) ? [[k, limpio(x)]] : [])));
}

const sinDiasVacios = (plan: Plan): Plan =>
  Object.fromEntries(Object.entries(plan).filter(([, dia]) => Object.keys(dia).length));

/** What the home's document holds under a key, without what is no use to anybody; undefined when it is not of that kind. */
export function loQueLlega(clave: ClaveHogar, valor: unknown): unknown {
  if (clave === 'semana') return typeof valor === 'string' ? valor : undefined;
  if (LISTAS.includes(clave)) return Array.isArray(valor) ? valor.filter(esMapa).map(limpio) : undefined;
  if (!esMapa(valor)) return undefined;
  const lista = CON_LISTA[clave];
  if (lista) {
    const registros = valor[lista];
    return Array.isArray(registros) ? { [lista]: registros.filter(esMapa).map(limpio) } : undefined;
  }
  if (clave !== 'plan') return limpio(valor);
  const dias = Object.entries(valor).flatMap(([iso, dia]) => {
    if (!esMapa(dia)) return [];
    const huecos = Object.entries(dia).filter(([, x]) => x === null || esMapa(x));
    return [[iso, Object.fromEntries(huecos.map(([hueco, x]) => [hueco, limpio(x)]))]];
  });
  return sinDiasVacios(Object.fromEntries(dias));
}

const mismoPlato = (una: Celda, otra: Celda): boolean =>
  !!una?.r && una.r === otra?.r && !una.fuera && !otra.fuera;

/** A meal is ticked against a pantry: where each has their own, each ticks for themselves. */
function conMarcasDe(celda: HuecoPlan, marcada: Celda): HuecoPlan {
  const { comido: _, tomado: __, ...plato } = celda;
  const { comido, tomado } = (mismoPlato(celda, marcada) && marcada) || {};
  return { ...plato, ...(comido && { comido }), ...(tomado && { tomado }) };
}

/**
 * Whether both sides speak of one meal. No day gone by gets another dish, but what became of the one that was there goes
 * round: by it each phone reckons what is left in the kitchen that they share. Later on one may eat elsewhere alone.
 */
const esDeTodos = (iso: string, aqui: Celda, alli: Celda, { hoy, mismaCocina }: Contexto): boolean =>
  !esDeUno(aqui) && (iso >= hoy || (mismaCocina && mismoPlato(aqui, alli)));

/** The menu of this device as the others see it: where it speaks of another meal than they, theirs stands. */
function vistaDelPlan(sale: Plan, hogar: Plan, ctx: Contexto): Plan {
  const plan = porHuecos(sale, hogar, (iso, hueco) => {
    const alli = hogar[iso]?.[hueco];
    if (!esDeTodos(iso, ctx.S.plan?.[iso]?.[hueco], alli, ctx)) return alli;
    const aqui = sale[iso]?.[hueco];
    if (!aqui) return aqui;
    // Two phones may call the same recipe otherwise: a dish keeps the name that it has at home.
    const plato = aqui.r && aqui.r === alli?.r && alli.nombre ? { ...aqui, nombre: alli.nombre } : aqui;
    return ctx.mismaCocina ? plato : conMarcasDe(plato, alli);
  });
  return sinDiasVacios(plan);
}

/** The home's vehicles that are private here, or were taken away here: for the others they are still there. */
const vehiculosAjenos = (hogar: readonly Vehiculo[], { S, acordado }: Contexto): Vehiculo[] =>
  hogar.filter(({ id }) => {
    const aqui = S.vehiculos?.find(v => v.id === id);
    return aqui ? !aqui.compartido : Object.hasOwn(Object(acordado.vehiculos), id);
  });

/** What this device shows the others under a key, beside what `hogar` holds there. */
export function vistaDe(clave: ClaveHogar, hogar: unknown, ctx: Contexto): unknown {
  if (clave === 'plan') {
    const delHogar = (hogar ?? {}) as Plan;
    const dias = Object.entries(ctx.S.plan ?? {}).filter(([iso]) => iso >= ctx.hoy || delHogar[iso]);
    const sale = loQueSale({ ...ctx.S, plan: Object.fromEntries(dias) }, clave);
    return vistaDelPlan(sale as Plan, delHogar, ctx);
  }
  // Among those who have agreed on a week, one that has not begun here is that of a phone whose date is ahead.
  if (clave === 'semana' && ctx.acordado.semana && ctx.hoy && (hogar as string) > ctx.hoy) return hogar;
  const sale = loQueSale(ctx.S, clave);
  if (clave === 'vehiculos')
    return [...(sale as Vehiculo[]), ...vehiculosAjenos((hogar ?? []) as Vehiculo[], ctx)];
  return sale;
}

function vuelvePlan(unido: Plan, vista: Plan, ctx: Contexto): Plan {
  const { S, hoy, mismaCocina } = ctx;
  const { plan = {} } = S;
  const porVenir = Object.fromEntries(Object.entries(unido).filter(([iso]) => iso >= hoy));
  return porHuecos(plan, porVenir, (iso, hueco) => {
    const [aqui, llega] = [plan[iso]?.[hueco], unido[iso]?.[hueco]];
    if (!esDeTodos(iso, aqui, llega, ctx)) return aqui;
    if (llega === vista[iso]?.[hueco] && aqui !== undefined) return aqui;
    const plato = llega && !mismaCocina ? conMarcasDe(llega, aqui) : llega;
    const apuntado = aqui?.fuera ? loDeUno(aqui) : {};
    if (plato?.fuera) return { ...plato, ...apuntado };
    // Who has noted what they ate out did eat out, whatever the others do.
    return Object.keys(apuntado).length ? { ...aqui, aSolas: true } : plato;
  });
}

function vuelvenCumples({ personas }: Pick<Cumples, 'personas'>, aqui: Cumples | undefined): Cumples {
  return {
    ...(aqui as Cumples),
    personas: personas.map(persona => {
      const { regalo = '', regaloPara } = aqui?.personas.find(({ id }) => id === persona.id) ?? {};
      return { ...persona, nombre: persona.nombre ?? '', regalo, ...(regaloPara && { regaloPara }) };
    }),
  };
}

const vuelveLaMesa = ({ comensales, comensalesDia = {}, vetosDia = {} }: Mesa, { S }: Contexto): Perfil => ({
  ...(S.perfil as Perfil),
  comensales: comensalesDe(comensales),
  comensalesDia: Object.fromEntries(
    Object.entries(comensalesDia).map(([iso, cuantos]) => [iso, comensalesDe(cuantos)]),
  ),
  vetosDia,
});

/** What the document holds once `vista` has become `unido`. */
export function deVuelta(clave: ClaveHogar, unido: unknown, vista: unknown, ctx: Contexto): unknown {
  if (clave === 'plan') return vuelvePlan(unido as Plan, vista as Plan, ctx);
  if (clave === 'mesa') return vuelveLaMesa(unido as Mesa, ctx);
  if (clave === 'cumples') return vuelvenCumples(unido as Cumples, ctx.S.cumples);
  if (clave !== 'vehiculos') return unido;
  const ajenos = vehiculosAjenos(unido as Vehiculo[], ctx);
  return [
    ...(ctx.S.vehiculos ?? []).filter(({ compartido }) => !compartido),
    ...(unido as Vehiculo[]).filter(v => !ajenos.includes(v)),
  ];
}

/**
 * Days that the home's menu keeps once they are over. A phone that has been off for longer never hears what was eaten
 * then, and takes it from the pantry once more.
 */
const GUARDADOS = 21;
export const alSubir = (clave: ClaveHogar, vista: unknown, hoy: string): unknown =>
  clave === 'plan' && hoy
    ? Object.fromEntries(Object.entries(vista as Plan).filter(([iso]) => iso >= sumaDias(hoy, -GUARDADOS)))
    : vista;

/**
 * On the meals of who is away alone nobody has agreed. Of a vehicle that is private here, what was agreed before stands: given
 * to the home again, it would take away all that the others have noted meanwhile.
 */
export function soloLoDeTodos(
  clave: ClaveHogar,
  huellas: Huellas | undefined,
  { S, acordado }: Contexto,
): Huellas | undefined {
  if (typeof huellas !== 'object') return huellas;
  if (clave === 'vehiculos') {
    const privados = (S.vehiculos ?? []).filter(({ id, compartido }) => !compartido && huellas[id]);
    const deAntes = privados.map(({ id }) => [id, hija(acordado.vehiculos, id) ?? {}]);
    return { ...huellas, ...Object.fromEntries(deAntes) };
  }
  if (clave !== 'plan') return huellas;
  return Object.fromEntries(
    Object.entries(huellas).map(([iso, dia]) => {
      const deTodos = Object.entries(dia).filter(([hueco]) => !esDeUno(S.plan?.[iso]?.[hueco as HuecoId]));
      return [iso, Object.fromEntries(deTodos)];
    }),
  );
}
