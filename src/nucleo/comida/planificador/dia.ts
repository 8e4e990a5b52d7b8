import { difDias, mesDe } from '../../fechas';
import type { DiaPlan, HuecoId, HuecoPlan, Plan, Receta } from '../../tipos/comida';
import { yaCocinada } from '../dieta';
import { enCasaOFijo, escalaDe, esPrincipal, HUECOS, macrosDe, yaPaso } from '../huecos';
import { comensalesDe } from '../raciones';
import { apuntaMacros, apuntaMas, rellenar, sumaMacros } from './acompanar';
import { antesDeLaCompra, apunta, apuntaUso, comidasDe, enStock } from './apuntar';
import { type ConfigPlanificador, type CtxPlanificador, suma1 } from './contexto';
import { apuntaComidas, apuntaDia } from './equilibrio';
import { esPosible, faltaParaReceta, type Reglas, sePuedeComer } from './filtro';
import { type Fecha, opcionesDe, raciones } from './opciones';
import { laMejor, puntua } from './puntos';
import { buscaCongelado, buscaSobra } from './sobras';

/** Below this many cooking minutes a day is rushed. */
const DIA_APURADO = 25;
const CARNE_ROJA = 2;

/** Counts a slot that stays as it was. What was eaten away neither opens packages nor empties the pantry. */
function conservaHueco(
  hueco: HuecoPlan,
  id: HuecoId,
  { iso, comensales, totales }: Fecha,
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
  } else if (hueco.fuera && !hueco.porHabitual) {
    sumaMacros(totales, macrosDe(hueco, cfg.receta));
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
  return {
    r: receta.id,
    ...(restantes > 0 && { restantes }),
    ...(rac !== escritas && { rac }),
    ...(porcion !== 1 && { porcion }),
    ...(congelar && !pasada && { congelar: sobrantes }),
  };
}

/** Tells the context which date comes now. */
function empiezaFecha(
  { iso, objetivos, minutos }: Fecha,
  ctx: CtxPlanificador,
  cfg: ConfigPlanificador,
): void {
  ctx.iso = iso;
  ctx.mes = mesDe(iso);
  ctx.parteSemana = ctx.lunes ? (difDias(ctx.lunes, iso) + 1) / 7 : 1;
  ctx.objKcal = objetivos.kcal || 0;
  ctx.objProt = objetivos.proteina || 0;
  ctx.objGras = objetivos.gras || 0;
  ctx.sangrando = !!cfg.sangrandoEn?.(iso);
  ctx.apurado = minutos < DIA_APURADO;
}

/** Tells it which slot comes now, with what the day has had so far and still lacks. */
function empiezaHueco(
  id: HuecoId,
  { iso, objetivos, totales }: Fecha,
  ctx: CtxPlanificador,
  cfg: ConfigPlanificador,
): void {
  const pendientes = HUECOS.slice(HUECOS.indexOf(id));
  const umbral = pendientes.length === 1 ? 0.82 : pendientes.length === 2 ? 0.6 : 0;
  ctx.falta = {
    prot: totales.prot < objetivos.proteina * umbral,
    carb: !!objetivos.carb && totales.carb < objetivos.carb * umbral,
  };
  ctx.acumKcal = totales.kcal;
  ctx.acumProt = totales.prot;
  ctx.acumGras = totales.gras;
  ctx.huecosPendientes = pendientes;
  ctx.hueco = id;
  ctx.tupper = !!cfg.esTupper?.(iso, id);
  ctx.suave = !esPrincipal(id);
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
    pasada: false,
    totales: { kcal: 0, prot: 0, carb: 0, gras: 0 },
  };
  const { comensales, totales } = fecha;
  const previos = cfg.planPrevio?.[iso] ?? {};
  const conservar = cfg.conservar ?? true;
  const respetar = cfg.respetar ?? enCasaOFijo;
  const seQueda = (hueco: HuecoPlan | null | undefined) => conservar && !!hueco && !!respetar(hueco);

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

  /** A leftover of the fridge, or a frozen portion. */
  const yaHecho = (id: HuecoId): HuecoPlan | null => {
    if (ctx.suave || fecha.pasada) return null;
    const { apurado, tupper } = ctx;
    const sobra =
      buscaSobra(plan, iso, id, cfg.receta, comensales, ctx.usadasHoy, apta) ??
      buscaCongelado(ctx, iso, id, cfg.receta, comensales, { apurado, tupper }, apta);
    if (!sobra) return null;
    const plato = cfg.receta(sobra.r!)!;
    ctx.usadasHoy.add(plato.id);
    apuntaMacros(totales, plato);
    // The cooking that a fridge leftover comes from has counted it.
    if (sobra.congelada) apuntaComidas(ctx, plato);
    return sobra;
  };
  /** What the user put beside the dish that was there; what came with a lunch bought at work goes with it. */
  const ladosAMano = (previo: HuecoPlan | null | undefined) =>
    previo?.fuera
      ? []
      : (previo?.mas ?? []).filter(({ r, auto }) => {
          const lado = cfg.receta(r);
          return !auto && !!lado && laComen(lado);
        });

  empiezaFecha(fecha, ctx, cfg);
  // What stays for dinner is not served for lunch either.
  const quedan = HUECOS.flatMap(id => (seQueda(previos[id]) ? previos[id]! : []));
  ctx.usadasHoy = new Set(quedan.flatMap(hueco => [hueco, ...(hueco.mas ?? [])]).flatMap(({ r }) => r ?? []));

  const dia: DiaPlan = {};
  for (const id of HUECOS) {
    empiezaHueco(id, fecha, ctx, cfg);
    fecha.pasada = iso < ctx.hoy || (iso === ctx.hoy && yaPaso(id, cfg.ahora ?? 0));
    const previo = previos[id];
    if (previo && seQueda(previo)) {
      conservaHueco(previo, id, fecha, ctx, cfg);
      dia[id] = previo;
      continue;
    }
    const comprado = compradoEnElTrabajo(id, fecha, ctx, cfg);
    if (comprado) {
      dia[id] = comprado;
      continue;
    }

    if (ctx.equilibrio) apuntaDia(ctx, cfg.receta);
    const reglas: Reglas = { componentes: ctx.suave && !!cfg.ademas?.activo };
    const nuevo =
      yaHecho(id) ?? cocina(opcionesDe(id, previo, reglas, fecha, ctx, delDia), id, fecha, ctx, delDia);
    dia[id] = nuevo;
    if (!nuevo) {
      ctx.vacios++;
      continue;
    }
    // A lunchbox was cooked the evening before.
    if (id === 'comida' && !ctx.tupper && !nuevo.sobras) fecha.gastados = cfg.receta(nuevo.r!)?.minutos ?? 0;
    const aMano = ladosAMano(previo);
    if (aMano.length) {
      nuevo.mas = aMano;
      apuntaMas(ctx, nuevo, iso, cfg.receta, totales, id);
    }
    rellenar(dia, id, ctx, delDia, totales, reglas, comensales);
  }
  plan[iso] = dia;
  return dia;
}
