import { porRacion } from '../../similitud';
import type { BuscaReceta, DiaPlan, HuecoId, HuecoPlan, Macros, Papel, Receta } from '../../tipos/comida';
import { escalaDe, PAPELES } from '../huecos';
import { comensalesDe } from '../raciones';
import { type ConfigPlanificador, type CtxPlanificador, suma1 } from './contexto';
import { apuntaComidas, esLacteo, pega } from './equilibrio';
import { candidatas, type Reglas } from './filtro';
import { apuntaPaquetes, cupoDelHueco, laMejor, puntuaComponente } from './puntos';

/** Accompaniments up to which the planner fills a slot, and the minutes each may take. */
export const MAX_MAS = 2;
export const MINUTOS_LIGERO = 15;
/** A slot this close to its share of the day is full; an addition may pass it by a little. */
const FALTA_POCO = 0.12;
const FALTA_MUCHO = 0.35;
const SOBRA_POCO = 0.1;

/** Adds to what one person has been given so far on a date. */
export function sumaMacros(totales: Macros, { kcal, prot, carb, gras }: Macros, factor = 1): void {
  totales.kcal += kcal * factor;
  totales.prot += prot * factor;
  totales.carb += carb * factor;
  totales.gras += gras * factor;
}

/** Adds a serving of a recipe to the day's totals. */
export const apuntaMacros = (totales: Macros, receta: Receta, factor = 1): void =>
  sumaMacros(totales, porRacion(receta), factor);

/** Counts the accompaniments of a slot that stays as it was. */
export function apuntaMas(
  ctx: CtxPlanificador,
  hueco: HuecoPlan,
  iso: string,
  receta: BuscaReceta,
  totales: Macros | null,
  id: HuecoId | null,
  { paquetes = true }: { paquetes?: boolean } = {},
): void {
  for (const entrada of hueco.mas ?? []) {
    const plato = receta(entrada.r);
    if (!plato) continue;
    if (totales) {
      apuntaMacros(totales, plato);
      ctx.usadasHoy.add(plato.id);
    }
    if (paquetes) apuntaPaquetes(ctx, plato, iso, escalaDe(entrada, plato));
    if (id) suma1(ctx.vecesMas, `${id}:${plato.id}`);
    apuntaComidas(ctx, plato);
  }
}

/** Adds accompaniments to a dish that falls short of its slot, and the roles that are always wanted. */
export function rellenar(
  dia: DiaPlan,
  id: HuecoId,
  ctx: CtxPlanificador,
  cfg: ConfigPlanificador,
  totales: Macros,
  reglas: Reglas,
  comensales: unknown = 1,
): void {
  const hueco = dia[id];
  const principal = hueco?.r ? cfg.receta(hueco.r) : null;
  const cupo = cupoDelHueco(ctx);
  if (!cfg.ademas?.activo || !hueco || hueco.fuera || !principal || !cupo) return;

  const n = comensalesDe(comensales);
  const kcalDe = (receta: Receta) => porRacion(receta).kcal;
  const mas = (hueco.mas ?? []).filter(entrada => cfg.receta(entrada.r));
  const puestas = mas.map(entrada => cfg.receta(entrada.r)!);
  const papeles = new Set<Papel | undefined>(puestas.map(({ papel }) => papel));
  let kcal = puestas.reduce((suma, r) => suma + kcalDe(r), kcalDe(principal) * (hueco.porcion || 1));
  /** The part of the slot that is still empty. */
  const falta = () => (cupo - kcal) / cupo;
  const queridos = (cfg.ademas.siempre[id] ?? []).filter(
    papel => PAPELES.includes(papel) && !papeles.has(papel),
  );
  const fondo = candidatas(cfg.lista, id, MINUTOS_LIGERO, { ...reglas, acompanando: true }).filter(
    r => r.id !== principal.id && (!ctx.equilibrio || pega(r, principal, ctx, falta() > FALTA_MUCHO)),
  );

  /** What may go there now; of a wanted role, when nothing fits, the lightest. */
  const queCaben = (querido: Papel | undefined): Receta[] => {
    const hayLacteo = ctx.equilibrio && mas.some(({ r }) => esLacteo(cfg.receta(r)!, ctx));
    const opciones = fondo.filter(
      r =>
        !(r.papel && papeles.has(r.papel)) &&
        !ctx.usadasHoy.has(r.id) &&
        !mas.some(entrada => entrada.r === r.id) &&
        !(hayLacteo && esLacteo(r, ctx)) &&
        // An infusion fills nobody.
        (querido ? r.papel === querido : kcalDe(r) > 0),
    );
    const caben = opciones.filter(r => (kcal + kcalDe(r) - cupo) / cupo <= SOBRA_POCO);
    if (!caben.length) {
      const ligera = querido && laMejor(opciones, r => -kcalDe(r));
      return ligera ? [ligera] : [];
    }
    // Bread or rice first: with two apples a big eater stays hungry.
    const llenan =
      ctx.equilibrio && falta() > FALTA_MUCHO ? caben.filter(r => kcalDe(r) >= (cupo - kcal) / 3) : [];
    return llenan.length ? llenan : caben;
  };
  const anade = (lado: Receta) => {
    mas.push({ r: lado.id, auto: true, ...(n > 1 && { rac: n }) });
    papeles.add(lado.papel);
    if (lado.papel && queridos.includes(lado.papel)) queridos.splice(queridos.indexOf(lado.papel), 1);
    kcal += kcalDe(lado);
    apuntaPaquetes(ctx, lado, ctx.iso, n);
    apuntaMacros(totales, lado);
    ctx.usadasHoy.add(lado.id);
    suma1(ctx.vecesMas, `${id}:${lado.id}`);
    apuntaComidas(ctx, lado);
  };

  ctx.factorRac = n;
  while (mas.length < MAX_MAS && (queridos.length || falta() > FALTA_POCO)) {
    const caben = queCaben(queridos[0]);
    ctx.cupoMas = cupo - kcal;
    const elegida = laMejor(caben, r => puntuaComponente(r, ctx));
    if (elegida) anade(elegida);
    else if (!queridos.shift()) break;
  }
  ctx.factorRac = 1;
  if (mas.length) hueco.mas = mas;
  else delete hueco.mas;
}
