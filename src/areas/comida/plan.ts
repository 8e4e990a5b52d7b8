// What plans days and weeks. Nothing here paints or tells anybody.

import { comparte, guardar, S, V, vecinos } from '../../cascara';
import { caeEn, comidaDe } from '../../nucleo/agenda/eventos';
import { alPasarDias } from '../../nucleo/comida/congelador';
import { huecosFuera } from '../../nucleo/comida/huecos';
import * as planificador from '../../nucleo/comida/planificador';
import { diasDe7, esPrincipal, HUECOS } from '../../nucleo/comida/planificador';
import { hoyISO, lunesDe, minutosAhora, sumaDias } from '../../nucleo/fechas';
import type { Viaje } from '../../nucleo/tipos/casa';
import type { DiaPlan, HuecoId, HuecoPlan, Plan, RefHueco } from '../../nucleo/tipos/comida';
import { cubreDespensa } from '../despensa/servicios';
import { ctxPlanificador } from './contexto';
import { comensalesDelDia } from './hogar';
import { marcarFuera, reajustar, soltarVetados } from './hueco';
import { fijadosDesde, huecosDeSemana, lunesBase } from './planeado';

export const semanaPlaneada = (lunes: string): boolean => planificador.semanaPlaneada(S.plan, lunes);

interface ConDespensa {
  /** Only what can be cooked with what is at home. */
  soloConDespensa?: boolean;
}
const conDespensa = ({ soloConDespensa = false }: ConDespensa) => ({
  soloConDespensa,
  ...(soloConDespensa && { cubierta: cubreDespensa() }),
});

export const generarSemana = (
  lunes: string,
  { conservar = true, ...opciones }: ConDespensa & { conservar?: boolean } = {},
): Plan => {
  diasDe7(lunes).forEach(soltarVetados);
  return planificador.generarSemana(lunes, { ...ctxPlanificador(), conservar, ...conDespensa(opciones) });
};

/** Writes planned days. What lands on a day already gone was never cooked, and took nothing from the kitchen. */
function escribe(plan: Plan) {
  for (const [iso, dia] of Object.entries(plan)) {
    if (iso < hoyISO())
      for (const hueco of Object.values(dia))
        if (hueco?.r && !Object.values(S.plan[iso] ?? {}).includes(hueco)) hueco.tarde = true;
    S.plan[iso] = dia;
  }
}

export function aplicarSemana(lunes: string, plan: Plan) {
  S.semana = lunes;
  escribe(plan);
  guardar();
}

/** A meal that a trip takes away. */
export const comidaDeViaje = ({ todos }: Viaje): HuecoPlan => ({
  fuera: true,
  porViaje: true,
  ...(todos && { deTodos: true }),
});

/** Marks the meals that trips and dinners out of a week take away, in slots that nobody has touched. */
function ponerAusencias(lunes: string) {
  for (const iso of diasDe7(lunes).filter(dia => dia >= hoyISO())) {
    const viaje = vecinos.viajeDe?.(iso);
    const cenas = S.eventos.filter(ev => ev.tipo === 'cena-fuera' && caeEn(ev, iso));
    const fuera: DiaPlan = {};
    for (const { hora } of cenas) fuera[comidaDe(hora)] = { fuera: true };
    if (viaje) for (const hueco of huecosFuera(iso, viaje)) fuera[hueco] = comidaDeViaje(viaje);
    for (const hueco of HUECOS)
      if (fuera[hueco] && S.plan[iso]?.[hueco] === undefined) (S.plan[iso] ??= {})[hueco] = fuera[hueco];
  }
}

/** Whether a day holds nothing yet but what a trip takes of it, and has a lunch or dinner left. */
function sinPlanear(iso: string): boolean {
  const dia = S.plan[iso] ?? {};
  return (
    HUECOS.every(id => !dia[id] || dia[id].porViaje) &&
    HUECOS.some(id => esPrincipal(id) && dia[id] === undefined)
  );
}

/** Whoever shares menu and freezer hears first what the others have ticked: what they cooked may be long finished. */
const saldaElHogar = (): boolean => comparte('menu') && comparte('compra');

/** What the last days ate and froze without a tick, the freezer knows from the first opening of the next day on. */
export function saldarCongelador({ trasElHogar = false } = {}) {
  if (trasElHogar !== saldaElHogar()) return;
  const queda = alPasarDias(S.congelador, S.plan, { hoy: hoyISO(), comensalesDe: comensalesDelDia });
  if (queda === S.congelador) return;
  S.congelador = queda;
  guardar();
}

/**
 * Keeps a planned week in view: at each start and return, the first time in a new week plans it. Of one that
 * holds anything it only fills what nobody has touched: a slot emptied by hand is empty for a reason.
 */
export function aseguraSemana() {
  saldarCongelador();
  const lunes = lunesDe(hoyISO());
  if (S.semana === lunes) return;
  ponerAusencias(lunes);
  const dias = diasDe7(lunes);
  if (huecosDeSemana(lunes).every(({ celda }) => celda.fuera))
    sinLlenar(dias, () => aplicarSemana(lunes, generarSemana(lunes)));
  else if (dias.some(sinPlanear)) sinLlenar(dias, () => planearDias(dias));
  S.semana = lunes;
  guardar();
}

/** Plans around the slots that somebody emptied: they are empty for a reason, and meanwhile count as eaten out. */
function sinLlenar<T>(dias: readonly string[], planear: () => T): T {
  const vacios = dias.flatMap(iso =>
    HUECOS.filter(hueco => S.plan[iso]?.[hueco] === null).map(hueco => ({ iso, hueco })),
  );
  for (const { iso, hueco } of vacios) S.plan[iso]![hueco] = { fuera: true };
  try {
    return planear();
  } finally {
    for (const { iso, hueco } of vacios) S.plan[iso]![hueco] = null;
  }
}

/** What of today is gone, marked or not: nobody plans it again. */
function yaPasado(): planificador.Respetar {
  const hoy = S.plan[hoyISO()];
  const minutos = minutosAhora();
  const pasadas = new Set(HUECOS.filter(id => planificador.yaPaso(id, minutos)).map(id => hoy?.[id]));
  return hueco => planificador.alRehacer(hueco) || pasadas.has(hueco);
}

/** The meals that redoing a date changes. Of a day gone by, none: that would invent what was eaten. */
export function porRehacer(iso: string): HuecoId[] {
  if (iso < hoyISO()) return [];
  const respetar = yaPasado();
  return HUECOS.filter(id => !S.plan[iso]?.[id] || !respetar(S.plan[iso][id]!));
}

export function regenerarSemana(
  lunes: string,
  {
    desde = lunes,
    respetar,
    ...opciones
  }: ConDespensa & { desde?: string; respetar?: planificador.Respetar } = {},
): planificador.ResultadoSemana {
  ponerAusencias(lunes);
  if (!respetar)
    diasDe7(lunes)
      .filter(iso => iso >= desde)
      .forEach(soltarVetados);
  const resultado = planificador.regenerarSemana(lunes, {
    ...ctxPlanificador(),
    desde,
    otra: true,
    respetar: respetar ?? yaPasado(),
    ...conDespensa(opciones),
  });
  escribe(resultado.plan);
  guardar();
  return resultado;
}

interface DeSemana {
  lunes: string;
  /** The first of its days that counts. */
  desde: string;
}
/** The weeks that have a menu, from today on. */
export const semanasConMenu = (): DeSemana[] => {
  const hoy = hoyISO();
  return [lunesBase(), sumaDias(lunesBase(), 7)]
    .filter(lunes => huecosDeSemana(lunes).some(({ celda }) => celda.r && !celda.fuera))
    .map(lunes => ({ lunes, desde: hoy > lunes ? hoy : lunes }));
};
/** Those weeks again, but for what somebody left blank. */
export const regenerarSemanas = (semanas: readonly DeSemana[]): planificador.Cuentas =>
  juntas(
    semanas.map(({ lunes, desde }) => sinLlenar(diasDe7(lunes), () => regenerarSemana(lunes, { desde }))),
  );

const juntas = (semanas: readonly planificador.Cuentas[]): planificador.Cuentas => ({
  vacios: semanas.reduce((total, { vacios }) => total + vacios, 0),
  apretado: semanas.reduce((total, { apretado }) => total + apretado, 0),
  faltan: semanas.flatMap(({ faltan }) => faltan),
});

function rehaz(iso: string, extra: Partial<planificador.ConfigPlanificador>): planificador.ResultadoDia {
  const resultado = planificador.regenerarDia(iso, {
    ...ctxPlanificador(),
    lunes: lunesDe(iso),
    plan: S.plan,
    otra: true,
    respetar: yaPasado(),
    ...extra,
  });
  S.plan[iso] = resultado.dia;
  for (const huerfana of resultado.sobrasHuerfanas) delete S.plan[huerfana.iso]![huerfana.hueco];
  reajustar(iso);
  return resultado;
}

/** A dish that goes takes its leftovers of other days along: what that leaves empty gets a dish of its own. */
export function sinDejarHuecos<T>(cambio: () => T): T {
  const sobras = Object.entries(S.plan).flatMap(([iso, dia]) =>
    HUECOS.filter(hueco => iso >= hoyISO() && dia[hueco]?.sobras).map(hueco => ({ iso, hueco })),
  );
  const hecho = cambio();
  const dias = sobras.flatMap(({ iso, hueco }) => (S.plan[iso]?.[hueco] === undefined ? iso : []));
  for (const iso of new Set(dias)) sinLlenar([iso], () => rehaz(iso, { respetar: () => true }));
  return hecho;
}

/** Plans a date again; tells how many of its slots need shopping. */
export function regenerarDia(iso: string, opciones: ConDespensa = {}): number {
  soltarVetados(iso);
  return rehaz(iso, conDespensa(opciones)).apretado;
}

/** Something else in one slot, and nothing that was refused there; the rest of its day stays. */
export function regenerarHueco(iso: string, hueco: HuecoId): planificador.ResultadoDia {
  const ahora = S.plan[iso]?.[hueco];
  const rechazadas = ((V.rechazadas ??= {})[`${iso}:${hueco}`] ??= new Set());
  if (ahora?.r) rechazadas.add(ahora.r);
  const rehacer = () => rehaz(iso, { respetar: celda => celda !== ahora, rechazadas });
  return ahora ? sinLlenar([iso], rehacer) : rehacer();
}

/** Fills only the empty slots of some days in a row. */
export function planearDias(dias: readonly string[]): planificador.Cuentas {
  const [primero] = dias;
  const ultimo = dias.at(-1);
  if (!primero || !ultimo) return juntas([]);
  const respetar = () => true;
  const lunes = lunesDe(primero);
  const semanas = [regenerarSemana(lunes, { desde: primero, respetar })];
  if (lunesDe(ultimo) !== lunes) semanas.push(regenerarSemana(lunesDe(ultimo), { respetar }));
  return juntas(semanas);
}

/** Meals that are eaten out after all. */
export function comerFuera(comidas: readonly RefHueco[]) {
  for (const { iso, hueco } of comidas) marcarFuera(iso, hueco, true);
}

/** A meal that was to be out is eaten at home, whatever else says that it is out: its slot alone gets a dish. */
export function comerEnCasa(iso: string, hueco: HuecoId) {
  const lunes = lunesDe(iso);
  delete S.plan[iso]?.[hueco];
  sinLlenar(diasDe7(lunes), () => {
    marcarFuera(iso, hueco, false);
    regenerarSemana(lunes, { desde: iso, respetar: () => true });
  });
}

/** Lets go of what is pinned in a week from a date on; the dishes stay until something redoes them. */
export function soltarFijados(lunes: string, desde: string): number {
  const fijados = fijadosDesde(lunes, desde);
  for (const { iso, h } of fijados) delete S.plan[iso]?.[h]?.fijo;
  return fijados.length;
}
