import { difDias, mesDe } from '../../fechas';
import type {
  BuscaReceta,
  DiaPlan,
  HuecoId,
  HuecoPlan,
  Macros,
  Objetivos,
  Plan,
  Receta,
} from '../../tipos/comida';
import { yaCocinada } from '../dieta';
import { enCasaOFijo, escalaDe, esPrincipal, HUECOS, macrosDe } from '../huecos';
import { cantidadDe } from '../ingredientes';
import { comensalesDe, type PlanRaciones, planDeRaciones } from '../raciones';
import { apuntaMacros, apuntaMas, MINUTOS_LIGERO, rellenar, sumaMacros } from './acompanar';
import { type ConfigPlanificador, type CtxPlanificador, suma1 } from './contexto';
import { apuntaComidas, apuntaDia, noSacaDelPaso, salioHacePoco } from './equilibrio';
import {
  antelacionDe,
  candidatas,
  esPlatoPrincipal,
  esPosible,
  faltaParaReceta,
  type Reglas,
  SIN_PRISA,
  sePuedeComer,
} from './filtro';
import { apuntaPaquetes, laMejor, puntua } from './puntos';
import { buscaCongelado, buscaSobra } from './sobras';

/** Below this many cooking minutes a day is rushed. */
const DIA_APURADO = 25;
const MINIMO_COCINA = 12;
const CARNE_ROJA = 2;

/** A dish whose recipe is gone holds no place, pinned or not, unless it was made already. */
const yaNoExiste = ({ r, fuera, comido, cocinado }: HuecoPlan, receta: BuscaReceta): boolean =>
  !!r && !fuera && !comido && !cocinado && !receta(r);

/* The virtual pantry: what is at home until the big shop, less what the plan uses of it */

const antesDeLaCompra = ({ hoy, compras }: CtxPlanificador, iso: string): boolean =>
  !!hoy && iso >= hoy && !compras.some(compra => compra >= hoy && compra <= iso);

function enStock({ stock, tengo }: CtxPlanificador, p: string): number {
  let queda = stock.get(p);
  if (queda === undefined) stock.set(p, (queda = tengo?.(p) ?? 0));
  return queda;
}

export function gastaStock(ctx: CtxPlanificador, receta: Receta, iso: string, factor: number): void {
  if (!ctx.soloConDespensa && !antesDeLaCompra(ctx, iso)) return;
  for (const ingrediente of receta.ingredientes)
    ctx.stock.set(ingrediente.p, Math.max(0, enStock(ctx, ingrediente.p) - cantidadDe(ingrediente, factor)));
}

/** Counts a recipe as cooked this week. */
export function apuntaUso(ctx: CtxPlanificador, receta: Receta, comidas = 1): void {
  ctx.usadas.add(receta.id);
  suma1(ctx.vecesSemana, receta.id);
  suma1(ctx.carnes, receta.carne);
  apuntaComidas(ctx, receta, comidas);
}

/** The meals of a cooking that are still to come, this one included. */
export const comidasDe = ({ restantes = 0 }: HuecoPlan, comensales: number): number =>
  1 + Math.floor(restantes / comensales);

/** Counts a dish placed or kept on a date; `factor` is how much of the recipe is cooked. */
export function apunta(
  ctx: CtxPlanificador,
  receta: Receta,
  iso: string,
  factor: number,
  totales: Macros,
  { gasta = true, porcion = 1, comidas = 1 }: { gasta?: boolean; porcion?: number; comidas?: number } = {},
): void {
  apuntaPaquetes(ctx, receta, iso, factor);
  apuntaMacros(totales, receta, porcion);
  if (gasta) gastaStock(ctx, receta, iso, factor);
  ctx.usadasHoy.add(receta.id);
  apuntaUso(ctx, receta, comidas);
}

/** Frozen meals beyond which nobody cooks more to freeze it. */
const CONGELADOR_LLENO = 6;
const congeladorLleno = ({ congelador, porCongelar }: CtxPlanificador, comensales: number): boolean => {
  const hay = [...(congelador?.values() ?? [])].reduce((suma, libres) => suma + libres.raciones, porCongelar);
  return hay >= CONGELADOR_LLENO * comensales;
};

/** The narrower list, unless it would leave nothing. */
const conRed = (lista: Receta[], cabe: (receta: Receta) => boolean): Receta[] => {
  const estrecha = lista.filter(cabe);
  return estrecha.length ? estrecha : lista;
};

/** What the planner knows of the date while it places its slots. */
interface Fecha {
  iso: string;
  objetivos: Objetivos;
  comensales: number;
  minutos: number;
  /** Of those minutes, what lunch takes of them. */
  gastados: number;
  /** Meals of red meat that the week may have. */
  carneRoja: number;
  /** Days left in the week, this one included: the meals that one cooking may cover. */
  tope: number;
  /** Already gone by: nobody cooks for it any more, so nothing is left over from it. */
  pasada: boolean;
  totales: Macros;
}

/** Counts a slot that stays as it was. What was eaten away neither opens packages nor empties the pantry. */
function conservaHueco(
  hueco: HuecoPlan,
  id: HuecoId,
  { iso, comensales, objetivos, totales }: Fecha,
  ctx: CtxPlanificador,
  cfg: ConfigPlanificador,
): void {
  const receta = hueco.r ? cfg.receta(hueco.r) : null;
  if (receta && (hueco.sobras || hueco.fuera)) {
    ctx.usadasHoy.add(receta.id);
    apuntaMacros(totales, receta);
    if (hueco.fuera) apuntaUso(ctx, receta);
    else apuntaComidas(ctx, receta);
  } else if (receta) {
    apunta(ctx, receta, iso, escalaDe(hueco, receta), totales, {
      gasta: !hueco.comido,
      porcion: hueco.porcion,
      comidas: comidasDe(hueco, comensales),
    });
  } else if (hueco.nutricion) {
    sumaMacros(totales, macrosDe(hueco, cfg.receta));
  } else if (hueco.fuera) {
    // Nobody knows what it was: whoever has eaten out is as hungry for dinner as on any other day.
    const { kcal, proteina: prot, carb = 0, gras = 0 } = objetivos;
    sumaMacros(totales, { kcal, prot, carb, gras }, ctx.reparto[id]);
  }
  apuntaMas(ctx, hueco, iso, cfg.receta, totales, id, { paquetes: !hueco.fuera });
}

/** The habitual dish bought at work, taking turns; it obeys the person, not the guests at home. */
function compradoEnElTrabajo(
  id: HuecoId,
  { iso, totales }: Fecha,
  ctx: CtxPlanificador,
  cfg: ConfigPlanificador,
): HuecoPlan | null {
  if (!cfg.esOficina?.(iso)) return null;
  const { dieta, vetados, alergenosDe } = cfg;
  const apta = (r: string) => {
    const receta = cfg.receta(r);
    return receta && sePuedeComer(receta, { dieta, vetados, alergenosDe }) ? receta : null;
  };
  const veces = (r: string) => ctx.vecesSemana.get(r) ?? 0;
  const habituales = (cfg.habitualesFuera?.[id] ?? []).filter(({ r }) => apta(r));
  const menos = Math.min(...habituales.map(({ r }) => veces(r)));
  const turno = habituales.filter(({ r }) => veces(r) === menos);
  if (!turno.length) return null;
  const { r, cents, mas = [] } = turno[Math.min(turno.length - 1, Math.floor(ctx.azar() * turno.length))]!;
  const receta = apta(r)!;
  const acompanan = mas.filter(apta).map(otra => ({ r: otra }));
  const macros = macrosDe({ r, mas: acompanan }, cfg.receta);
  const nutricion = {
    kcal: Math.round(macros.kcal),
    prot: Math.round(macros.prot),
    carb: Math.round(macros.carb),
    gras: Math.round(macros.gras),
  };
  sumaMacros(totales, nutricion);
  ctx.usadas.add(receta.id);
  ctx.usadasHoy.add(receta.id);
  suma1(ctx.vecesSemana, receta.id);
  return {
    r: receta.id,
    fuera: true,
    porHabitual: true,
    nombre: receta.nombre,
    tipo: 'trabajo',
    nutricion,
    ...(acompanan.length && { mas: acompanan }),
    ...(cents && { cents }),
  };
}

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

/** What one usually has in that slot; when there is no time for any of it, as if there were. */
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
    return !noSacaDelPaso(receta, ctx) && !faltaParaReceta(receta, { stock, esBasico, factor }).length;
  });
  if (enCasa.length) return enCasa;
  ctx.apretado++;
  return aTiempo;
}

/** The recipes among which a slot chooses, once every rule has had its say. */
function opcionesDe(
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
  lista = lasQueTendranDeTodo(lista, fecha, ctx);
  if (cfg.rechazadas) lista = conRed(lista, ({ id: r }) => !cfg.rechazadas?.has(r));
  if (cfg.otra && previo?.r) lista = conRed(lista, ({ id: r }) => r !== previo.r);
  return lista;
}

/** How much of a recipe that date cooks. Red meat does not feed more meals than its weekly cap leaves. */
function raciones(
  receta: Receta,
  id: HuecoId,
  { comensales, objetivos, carneRoja, tope, pasada }: Fecha,
  ctx: CtxPlanificador,
  cfg: ConfigPlanificador,
): PlanRaciones & { porcion: number } {
  const porcion = Math.max(1, cfg.porcionDe?.(id, objetivos) ?? 1);
  const paraOtroDia = !pasada && esPlatoPrincipal(receta);
  const quedan = receta.carne === 'roja' ? Math.max(1, carneRoja - ctx.carneRoja) : tope;
  const plan = planDeRaciones(receta, comensales, {
    tope: paraOtroDia ? Math.min(tope, quedan) : 1,
    congela: ctx.congela && paraOtroDia && !congeladorLleno(ctx, comensales),
    porcion,
  });
  return { ...plan, porcion };
}

/** Cooks the best of the options. */
function cocina(
  opciones: Receta[],
  id: HuecoId,
  fecha: Fecha,
  ctx: CtxPlanificador,
  cfg: ConfigPlanificador,
): HuecoPlan | null {
  const { iso, comensales, objetivos, pasada, totales } = fecha;
  ctx.factorRac = 1;
  ctx.porcion = Math.max(1, cfg.porcionDe?.(id, objetivos) ?? 1);
  const receta = laMejor(opciones, candidata => puntua(candidata, ctx));
  ctx.porcion = 1;
  if (!receta) return null;

  const escritas = receta.raciones || 1;
  const { rac, comidas, sobrantes, congelar, porcion } = raciones(receta, id, fecha, ctx, cfg);
  const restantes = (comidas - 1) * comensales;
  const factor = rac / escritas;
  if (antesDeLaCompra(ctx, iso)) {
    const stock = (p: string) => enStock(ctx, p);
    for (const falta of faltaParaReceta(receta, { stock, esBasico: ctx.esBasico, factor }))
      ctx.faltan.push({ ...falta, iso, hueco: id, r: receta.id });
  }
  apunta(ctx, receta, iso, factor, totales, { porcion, comidas });
  if (congelar) ctx.porCongelar += sobrantes;
  return {
    r: receta.id,
    ...(restantes > 0 && { restantes }),
    ...(rac !== escritas && { rac }),
    ...(porcion !== 1 && { porcion }),
    ...(congelar && !pasada && { congelar: sobrantes }),
  };
}

/**
 * Decides every active slot of a date: what stays, what is bought at work, a leftover or a frozen portion,
 * or a dish to cook. The day goes into the plan; the records that stay are the same objects.
 */
export function colocaDia(iso: string, ctx: CtxPlanificador, plan: Plan, cfg: ConfigPlanificador): DiaPlan {
  const objetivos = cfg.objetivosDe?.(iso) || cfg.objetivos;
  const fecha: Fecha = {
    iso,
    objetivos,
    comensales: comensalesDe(cfg.comensalesDe?.(iso) || cfg.comensales),
    minutos: cfg.tipoDe(iso).minutos_cocina,
    gastados: 0,
    carneRoja: objetivos.carne_roja_semana ?? CARNE_ROJA,
    tope: ctx.lunes ? Math.max(1, 7 - difDias(ctx.lunes, iso)) : Number.POSITIVE_INFINITY,
    pasada: !!ctx.hoy && iso < ctx.hoy,
    totales: { kcal: 0, prot: 0, carb: 0, gras: 0 },
  };
  const { comensales, minutos, totales } = fecha;
  const previos = cfg.planPrevio?.[iso] ?? {};
  const conservar = cfg.conservar ?? true;
  const respetar = cfg.respetar ?? enCasaOFijo;
  const reglasDia: Reglas = {
    gustos: cfg.gustos,
    tieneEquipo: cfg.tieneEquipo,
    dieta: cfg.dietaDe?.(iso) ?? cfg.dieta,
    vetados: cfg.vetadosDe?.(iso) ?? cfg.vetados,
    alergenosDe: cfg.alergenosDe,
  };
  const delDia = { ...cfg, lista: cfg.lista.filter(receta => esPosible(receta, reglasDia)) };
  const laComen = (receta: Receta) => sePuedeComer(yaCocinada(receta, cfg.dieta), reglasDia);
  const apta = (receta: Receta) => !cfg.rechazadas?.has(receta.id) && laComen(receta);
  const cabeCongelada = (receta: Receta) =>
    apta(receta) &&
    !salioHacePoco(ctx, receta) &&
    (receta.carne !== 'roja' || ctx.carneRoja < fecha.carneRoja);
  const seQueda = (hueco: HuecoPlan | null | undefined) =>
    conservar && !!hueco && !yaNoExiste(hueco, cfg.receta) && !!respetar(hueco);

  // What stays for dinner is not served for lunch either.
  ctx.usadasHoy = new Set(
    HUECOS.flatMap(id => (seQueda(previos[id]) ? [previos[id]!, ...(previos[id]!.mas ?? [])] : [])).flatMap(
      ({ r }) => r ?? [],
    ),
  );
  ctx.iso = iso;
  ctx.mes = mesDe(iso);
  ctx.parteSemana = ctx.lunes ? (difDias(ctx.lunes, iso) + 1) / 7 : 1;
  ctx.objKcal = objetivos.kcal || 0;
  ctx.objProt = objetivos.proteina || 0;
  ctx.objGras = objetivos.gras || 0;
  ctx.sangrando = !!cfg.sangrandoEn?.(iso);
  ctx.apurado = minutos < DIA_APURADO;

  const dia: DiaPlan = {};
  HUECOS.forEach((id, k) => {
    const quedan = HUECOS.length - k;
    const umbral = quedan === 1 ? 0.82 : quedan === 2 ? 0.6 : 0;
    ctx.falta = {
      prot: totales.prot < objetivos.proteina * umbral,
      carb: !!objetivos.carb && totales.carb < objetivos.carb * umbral,
    };
    ctx.acumKcal = totales.kcal;
    ctx.acumProt = totales.prot;
    ctx.acumGras = totales.gras;
    ctx.huecosPendientes = HUECOS.slice(k);
    ctx.hueco = id;
    ctx.tupper = !!cfg.esTupper?.(iso, id);
    ctx.suave = !esPrincipal(id);

    const previo = previos[id];
    if (previo && seQueda(previo)) {
      conservaHueco(previo, id, fecha, ctx, cfg);
      dia[id] = previo;
      return;
    }
    const comprado = compradoEnElTrabajo(id, fecha, ctx, cfg);
    if (comprado) {
      dia[id] = comprado;
      return;
    }

    if (ctx.equilibrio) apuntaDia(ctx, cfg.receta);
    const reglas: Reglas = { componentes: ctx.suave && !!cfg.ademas?.activo };
    let nuevo: HuecoPlan | null = null;
    if (!ctx.suave && !fecha.pasada) {
      const { apurado, tupper } = ctx;
      nuevo =
        buscaSobra(plan, iso, id, cfg.receta, comensales, ctx.usadasHoy, apta) ??
        buscaCongelado(ctx, iso, id, cfg.receta, comensales, { apurado, tupper }, cabeCongelada);
      if (nuevo) {
        const plato = cfg.receta(nuevo.r!)!;
        ctx.usadasHoy.add(plato.id);
        apuntaMacros(totales, plato);
        // The cooking that a fridge leftover comes from has counted it.
        if (nuevo.congelada) apuntaComidas(ctx, plato);
      }
    }
    nuevo ??= cocina(opcionesDe(id, previo, reglas, fecha, ctx, delDia), id, fecha, ctx, delDia);
    dia[id] = nuevo;
    // A lunchbox was cooked the evening before.
    if (id === 'comida' && !ctx.tupper && nuevo && !nuevo.sobras)
      fecha.gastados = cfg.receta(nuevo.r!)?.minutos ?? 0;
    if (!nuevo) {
      ctx.vacios++;
      return;
    }
    // What the user put beside the dish stays; what came with a lunch bought at work goes with it.
    const deLaMesa = (r: string) => {
      const lado = cfg.receta(r);
      return !!lado && laComen(lado);
    };
    const aMano = previo?.fuera ? [] : (previo?.mas ?? []).filter(({ r, auto }) => !auto && deLaMesa(r));
    if (aMano.length) {
      nuevo.mas = aMano;
      apuntaMas(ctx, nuevo, iso, cfg.receta, totales, id);
    }
    rellenar(dia, id, ctx, delDia, totales, reglas, comensales);
  });
  plan[iso] = dia;
  return dia;
}
