// What changes one meal of the stored plan, and what that does to the others. Nothing here paints or tells anybody.

import { guardar, receta, S } from '../../cascara';
import { alNoComer } from '../../nucleo/comida/congelador';
import * as planificador from '../../nucleo/comida/planificador';
import { comidasQueCaben } from '../../nucleo/comida/raciones';
import type { CambioDespensa } from '../../nucleo/compra/despensa';
import { hoyISO, lunesDe, minutosAhora } from '../../nucleo/fechas';
import type { HuecoId, HuecoPlan } from '../../nucleo/tipos/comida';
import { gastarLoComido } from '../despensa/servicios';
import { comensalesDelDia, llevaVetado, loComenHecha } from './hogar';
import { racDe } from './planeado';

const enCasa = () => ({ receta, comensalesDe: comensalesDelDia, apta: loComenHecha });

/**
 * An allergy knows no exception: before a day is made anew, a dish that breaks one is no longer pinned, and no side
 * that does stays beside another dish.
 */
export function soltarVetados(iso: string) {
  const minutos = minutosAhora();
  for (const hueco of planificador.HUECOS) {
    const celda = S.plan[iso]?.[hueco];
    const hecho = iso < hoyISO() || (iso === hoyISO() && planificador.yaPaso(hueco, minutos));
    if (!celda || hecho || celda.comido || (celda.fuera && !celda.porHabitual)) continue;
    const llevaLoVetado = (id: string | undefined) => {
      const plato = receta(id);
      // No guest eats what is bought at work.
      return !!plato && llevaVetado(plato, celda.porHabitual ? '' : iso);
    };
    if (llevaLoVetado(celda.r)) {
      delete celda.fijo;
      delete celda.cocinado;
    }
    const mas = celda.mas?.filter(({ r }) => !llevaLoVetado(r));
    if (mas?.length) celda.mas = mas;
    else delete celda.mas;
  }
}

/** Fills the main slots of a week that nobody has touched, from a date on, with leftovers that it has. */
export function reajustar(desde: string) {
  const solo = planificador
    .diasDe7(lunesDe(desde))
    .flatMap(iso => planificador.HUECOS.map(hueco => ({ iso, hueco })))
    .filter(({ iso, hueco }) => S.plan[iso]?.[hueco] === undefined);
  planificador.reajustar(S.plan, desde, { ...enCasa(), solo });
  guardar();
}

/** Nobody cooks any more in a slot that has been switched off: what was to be left over from it goes. */
export function soltarSobrasDe(hueco: HuecoId) {
  for (const [iso, dia] of Object.entries(S.plan))
    if (iso >= hoyISO()) planificador.soltarSobras(S.plan, iso, dia[hueco], enCasa());
}

/** Cooks the pinned dishes of some dates for those who eat then. The caller saves. */
export const ajustarFijados = (fechas: readonly string[]): void =>
  planificador.ajustarFijados(S.plan, fechas, enCasa());

/** What changing a meal may touch: an undo step that covers it takes all of that back. */
export const LO_DE_UNA_COMIDA = ['plan', 'despensa', 'despensaFalto', 'congelador', 'compra'] as const;

/** Gives back what a meal took of pantry and freezer, ticked or not. Tells what the pantry got. The caller saves. */
export function desmarcar(iso: string, hueco: HuecoId): CambioDespensa[] {
  const celda = S.plan[iso]?.[hueco];
  if (!celda?.comido && !celda?.tomado) return [];
  const hoy = hoyISO();
  const cambios = celda.comido ? gastarLoComido(celda, -1, { iso, h: hueco }) : [];
  S.congelador = alNoComer(S.congelador, celda, { iso, comensales: comensalesDelDia(iso), hoy });
  delete celda.comido;
  // For a day gone by that is an answer: nobody supposes again that it was eaten.
  if (iso < hoy) celda.tomado = {};
  else delete celda.tomado;
  return cambios;
}

/**
 * Puts something in a slot. What was going to be cooked there takes its later leftovers along; a leftover is
 * back in the fridge for another day, unless one eats out instead of it.
 */
export function ponerEnHueco(iso: string, hueco: HuecoId, celda: HuecoPlan | null) {
  desmarcar(iso, hueco);
  const dia = (S.plan[iso] ??= {});
  const quitado = dia[hueco];
  const seQueda = (otra: HuecoPlan) => otra !== quitado || otra.comido || celda?.fuera;
  planificador.devuelveSobras(S.plan, [iso], seQueda, () => true, enCasa());
  dia[hueco] = celda;
  planificador.soltarSobras(S.plan, iso, quitado, enCasa());
}

/**
 * Puts a dish in a slot by hand, cooked for those who eat that day unless its own sheet says how much. Tells
 * what fits no meal: portions for the freezer, or loose ones. The caller saves.
 */
export function ponerPlato(
  iso: string,
  hueco: HuecoId,
  id: string,
  { fijar = true }: { fijar?: boolean } = {},
): { congelar: number; sueltas: number } {
  const plato = receta(id)!;
  const diners = comensalesDelDia(iso);
  const cocinadas = racDe(plato, diners);
  const comidas = Math.max(1, Math.min(Math.floor(cocinadas / diners), comidasQueCaben(plato)));
  const sueltas = cocinadas - comidas * diners;
  const congelar = sueltas > 0 && plato.congela ? sueltas : 0;
  const aMano = (S.plan[iso]?.[hueco]?.mas ?? []).filter(({ r, auto }) => {
    const lado = receta(r);
    return !auto && !!lado && loComenHecha(lado, iso);
  });
  ponerEnHueco(iso, hueco, {
    r: id,
    ...(fijar && { fijo: true }),
    rac: cocinadas,
    restantes: (comidas - 1) * diners,
    ...(congelar > 0 && { congelar }),
    ...(aMano.length && { mas: aMano }),
  });
  const gusto = S.gustos[id];
  S.gustos[id] = { ...gusto, veces: (gusto?.veces ?? 0) + 1 };
  return { congelar, sueltas };
}

/** Marks a slot as eaten out, or empties it; a meal out frees room for leftovers. */
export function marcarFuera(iso: string, hueco: HuecoId, fuera: boolean, detalles: HuecoPlan = {}) {
  const { aSolas } = S.plan[iso]?.[hueco] ?? {};
  ponerEnHueco(iso, hueco, fuera ? { fuera: true, ...(aSolas && { aSolas }), ...detalles } : null);
  guardar();
  if (fuera) reajustar(iso);
}
