import { difDias, sumaDias } from '../../fechas';
import { paquetesPara, redondeoA } from '../../redondeo';
import { porRacion } from '../../similitud';
import type { Macros, Receta } from '../../tipos/comida';
import { seEstropea } from '../caducidad';
import { cantidadDe } from '../ingredientes';
import { puntosTemporada } from '../temporada';
import { type CtxPlanificador, PESO_FAV } from './contexto';
import { puntosEquilibrio, puntosLado } from './equilibrio';

const TOPE_TAMANIO = 24;
const TOPE_COMPOSICION = 24;
const TOPE_DESPENSA = 45;
const TOPE_PAQUETE = 24;
const TOPE_PRECIO = 20;
/** Grams per 100 kcal of an ordinary dish. */
const DENS_NORMAL = { prot: 5, carb: 11 };

const acota = (valor: number, tope: number): number => Math.max(-tope, Math.min(tope, valor));

/** The energy that the slot should hold, of what is left of the day; null when it cannot be told. */
export function cupoDelHueco(ctx: CtxPlanificador): number | null {
  const { objKcal, reparto, hueco } = ctx;
  if (!(objKcal > 0) || !reparto) return null;
  const pendientes = ctx.huecosPendientes.length ? ctx.huecosPendientes : [hueco];
  const parte = reparto[hueco] ?? 0;
  const peso = pendientes.reduce((suma, id) => suma + (reparto[id] ?? 0), 0) || parte || 1;
  const queda = Math.max(objKcal / 10, objKcal - ctx.acumKcal);
  const cupo = (queda * parte) / peso;
  return cupo > 0 ? cupo : null;
}

/** How far a dish is from that energy, as a fraction of it. */
export function desvioDeCupo(receta: Receta, ctx: CtxPlanificador): number | null {
  const cupo = cupoDelHueco(ctx);
  const kcal = porRacion(receta).kcal * (ctx.porcion || 1);
  return cupo !== null && kcal > 0 ? (kcal - cupo) / cupo : null;
}

/** Out of this range of energy a day the dishes of the ordinary size do not do, and size weighs more. */
const [POCAS_KCAL, MUCHAS_KCAL] = [1800, 2600];

const puntosDeDesvio = (desvio: number | null, { equilibrio, objKcal }: CtxPlanificador): number => {
  if (desvio === null) return 0;
  const sobra = Math.max(0, Math.abs(desvio) - 0.15);
  const apura = objKcal < POCAS_KCAL ? 4 : objKcal > MUCHAS_KCAL ? 8 : 1;
  const peso = equilibrio ? apura : 1;
  return sobra ? -peso * Math.min(TOPE_TAMANIO, sobra * (desvio > 0 ? 16 : 8)) : 0;
};

export const puntosTamanio = (receta: Receta, ctx: CtxPlanificador): number =>
  puntosDeDesvio(desvioDeCupo(receta, ctx), ctx);

export function puntosComposicion(receta: Receta, ctx: CtxPlanificador): number {
  const pedido = ctx.composicion?.[ctx.hueco];
  if (!pedido || !receta.nutricion) return 0;
  const racion = porRacion(receta);
  const termino = (macro: 'prot' | 'carb', peso: number) => {
    const signo = pedido[macro] === 'mas' ? 1 : pedido[macro] === 'menos' ? -1 : 0;
    const densidad = racion.kcal > 0 ? (racion[macro] / racion.kcal) * 100 : 0;
    return acota(signo * (densidad - DENS_NORMAL[macro]) * peso, TOPE_COMPOSICION / 2);
  };
  return acota(termino('prot', 2.4) + termino('carb', 0.9), TOPE_COMPOSICION);
}

export function puntosTupper(receta: Receta, ctx: CtxPlanificador): number {
  if (!ctx.tupper) return 0;
  return (
    (receta.etiquetas?.includes('tupper') ? 25 : 0) + (receta.sobras ? 8 : 0) + (receta.minutos <= 10 ? 4 : 0)
  );
}

/** Uses what is at home, and first what is about to go off. */
export function puntosDespensa(receta: Receta, { urgeGastar, tengo }: CtxPlanificador): number {
  if (!urgeGastar && !tengo) return 0;
  let puntos = 0;
  for (const ingrediente of receta.ingredientes) {
    const cant = cantidadDe(ingrediente);
    const dias =
      urgeGastar && Object.hasOwn(urgeGastar, ingrediente.p) ? urgeGastar[ingrediente.p] : undefined;
    const hay = tengo?.(ingrediente.p) ?? 0;
    if (dias !== undefined)
      puntos += (dias <= 0 ? 26 : dias <= 2 ? 18 : 10) * (tengo && cant ? Math.min(1, hay / cant) : 1);
    else if (tengo && hay >= cant) puntos += 6;
  }
  return Math.min(TOPE_DESPENSA, puntos);
}

const abiertoEn = (ctx: CtxPlanificador, p: string, iso: string) => {
  const abierto = ctx.abiertos.get(p);
  return abierto && abierto.hasta >= iso && abierto.resto > 0 ? abierto : null;
};

/** Price counts only when there is a cost, something to compare it with, and a tight month. */
const apriete = ({ coste, costeRef, aprieta }: CtxPlanificador): number =>
  coste && costeRef > 0 && aprieta > 0 ? aprieta : 0;

/** Finishes the packages that the week itself opened, rather than opening others. */
export function puntosPaquete(receta: Receta, ctx: CtxPlanificador): number {
  const { abiertos, producto, iso, lunes } = ctx;
  if (!producto || !abiertos || ctx.paquetes === false) return 0;
  let puntos = 0;
  for (const ingrediente of receta.ingredientes) {
    const ficha = producto(ingrediente.p);
    const dura = ficha?.dura;
    if (!dura || !seEstropea(ficha)) continue;
    const cant = cantidadDe(ingrediente, ctx.factorRac);
    const abierto = abiertoEn(ctx, ingrediente.p, iso);
    if (abierto) {
      if (abierto.resto < cant) {
        puntos += 10;
        continue;
      }
      const vida = difDias(iso, abierto.hasta);
      puntos += 6 + 6 * Math.min(1, cant / abierto.resto) + (vida <= 1 ? 4 : vida === 2 ? 2 : 0);
      continue;
    }
    const formato = ficha.formato || 1;
    if (dura > 7 || formato <= 2 * cant) continue;
    const sobra = Math.ceil(cant / formato) * formato - cant;
    const pasaDeSemana = lunes && dura > difDias(iso, lunes) + 6;
    puntos -=
      (4 + 4 * Math.min(1, sobra / formato)) *
      (pasaDeSemana ? 2 : 1) *
      (1 - 0.75 * Math.min(1, apriete(ctx)));
  }
  return acota(puntos, TOPE_PAQUETE);
}

/** Notes the packages that a dish placed on a date opens and uses. */
export function apuntaPaquetes(ctx: CtxPlanificador, receta: Receta, iso: string, factor = 1): void {
  if (!ctx.producto || !ctx.abiertos) return;
  for (const ingrediente of receta.ingredientes) {
    const { p } = ingrediente;
    const ficha = ctx.producto(p);
    const dura = ficha?.dura;
    if (!dura || !seEstropea(ficha)) continue;
    let cant = cantidadDe(ingrediente, factor);
    const abierto = abiertoEn(ctx, p, iso);
    if (abierto) {
      const cogido = Math.min(abierto.resto, cant);
      abierto.resto = redondeoA(abierto.resto - cogido, 6);
      cant = redondeoA(cant - cogido, 6);
      if (!cant) continue;
    }
    const formato = ficha.formato || 1;
    const paquetes = Math.max(1, paquetesPara(cant, formato));
    ctx.abiertos.set(p, { resto: Math.max(0, paquetes * formato - cant), hasta: sumaDias(iso, dura) });
  }
}

const puntosDeCoste = (receta: Receta, ctx: CtxPlanificador, desvio: number | null): number => {
  const presion = apriete(ctx);
  const coste = presion ? ctx.coste?.(receta) : null;
  if (coste == null) return 0;
  const puntos = acota((ctx.costeRef - coste) / ctx.costeRef, 1) * TOPE_PRECIO * presion;
  if (puntos <= 0 || desvio === null || desvio >= 0) return puntos;
  // Cheap because it is small is not cheap.
  const corto = Math.min(1, Math.max(0, (-desvio - 0.15) / 0.5));
  return puntos * (1 - corto);
};

export const puntosPrecio = (receta: Receta, ctx: CtxPlanificador): number =>
  puntosDeCoste(receta, ctx, desvioDeCupo(receta, ctx));

function puntosRepeticion({ id }: Receta, ctx: CtxPlanificador): number {
  const veces = ctx.vecesSemana.get(id) ?? 0;
  if (ctx.habitual) return -40 * veces;
  if (!ctx.usadas.has(id)) return 0;
  return ctx.suave ? -40 * Math.max(1, veces) : -500;
}

function puntosGusto({ id }: Receta, { gustos, pesoFav }: CtxPlanificador): number {
  const gusto = gustos[id];
  if (!gusto) return 0;
  const cansa = gusto.fav && pesoFav > PESO_FAV ? 0 : Math.min(12, 4 * (gusto.veces ?? 0));
  return (gusto.fav ? pesoFav : 0) - cansa;
}

function puntosMacros({ prot, carb }: Macros, { falta }: CtxPlanificador): number {
  return (
    Math.min(12, 0.22 * prot) +
    (falta.prot ? Math.min(30, 1.4 * prot) : 0) +
    carb * (falta.carb ? 0.22 : 0.02)
  );
}

function puntosTiempo(receta: Receta, { apurado, congela }: CtxPlanificador): number {
  if (apurado) return receta.minutos <= 15 ? 22 : 0;
  return (receta.minutos >= 25 ? 8 : 0) + (congela && receta.congela && receta.sobras ? 14 : 0);
}

/** The score of a dish for the slot being placed, chance included. */
export function puntua(receta: Receta, ctx: CtxPlanificador): number {
  const desvio = desvioDeCupo(receta, ctx);
  return (
    puntosGusto(receta, ctx) +
    puntosRepeticion(receta, ctx) +
    ((ctx.carnes.get(receta.carne) ?? 0) >= 3 ? -25 : 0) +
    (receta.usa_base?.length ? 18 : 0) +
    puntosTiempo(receta, ctx) +
    puntosMacros(porRacion(receta), ctx) +
    puntosDeDesvio(desvio, ctx) +
    (ctx.sangrando ? 3 * (ctx.pistaHierro?.(receta) ?? 0) : 0) +
    puntosTemporada(receta, ctx) +
    puntosDespensa(receta, ctx) +
    puntosComposicion(receta, ctx) +
    puntosTupper(receta, ctx) +
    puntosPaquete(receta, ctx) +
    puntosDeCoste(receta, ctx, desvio) +
    puntosEquilibrio(receta, ctx) +
    20 * ctx.azar()
  );
}

/** The score of an accompaniment for a slot that still lacks `cupoMas`. */
export function puntuaComponente(receta: Receta, ctx: CtxPlanificador): number {
  const { kcal, prot, carb } = porRacion(receta);
  const cupo = Math.max(1, ctx.cupoMas);
  return (
    16 * Math.min(1, kcal / cupo) -
    (kcal > cupo ? 32 * Math.min(1, (kcal - cupo) / cupo) : 0) +
    (ctx.falta.prot ? Math.min(12, prot) : 0) +
    (ctx.falta.carb ? Math.min(8, 0.2 * carb) : 0) +
    puntosTemporada(receta, ctx) +
    puntosDespensa(receta, ctx) +
    puntosPaquete(receta, ctx) +
    puntosLado(receta, ctx) -
    40 * (ctx.vecesMas.get(`${ctx.hueco}:${receta.id}`) ?? 0) +
    20 * ctx.azar()
  );
}

/** The best by its score, each scored once; of equals, the first. */
export function laMejor(recetas: readonly Receta[], puntos: (receta: Receta) => number): Receta | undefined {
  let mejor: Receta | undefined;
  let masPuntos = Number.NEGATIVE_INFINITY;
  for (const receta of recetas) {
    const suma = puntos(receta);
    if (mejor && !(suma > masPuntos)) continue;
    mejor = receta;
    masPuntos = suma;
  }
  return mejor;
}
